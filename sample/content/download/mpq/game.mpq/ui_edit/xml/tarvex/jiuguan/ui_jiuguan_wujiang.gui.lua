return Card { size = { 176, 270 }, pad = { 0, 20 }, gap = 4,
    Frame { size = 128, touch = false, Image "img_face" { size = 112, skin = "main/disc" } },
    Label "lbl_name" { font = 22, height = 38, valign = "bottom", sample = "Guan Yu" },
    Label "lbl_stars" { height = 26, color = "vermilion", sample = "★★★" },
    Note "lbl_level" { height = 26, sample = "Level 12" },
}
