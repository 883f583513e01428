return Canvas { size = { 880, 88 }, skin = "row", color = "ink",
    Image "img_face" { rect = { 14, 8, 72, 72 }, sample = "icons/spicon/guanyu" },
    Label "lbl_name" { rect = { 104, 10, 560, 36 }, font = 24, align = "left", sample = "Yuan Shao" },
    Note "lbl_note" { rect = { 104, 48, 580, 28 }, align = "left", sample = "Level 6" },
    Button "btn_go" { rect = { 700, 17, 160, 54 }, text = "Fight" },
}
