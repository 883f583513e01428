return Canvas { size = { 296, 60 },
    Card { rect = { 0, 0, 296, 54 }, Label "lbl_laiyuan" { font = 20, sample = "Battles of the campaign" } },
}
