return Canvas { size = { 800, 70 },
    Row { size = { 800, 64 }, skin = "row", pad = { 16, 0 }, gap = 16,
        Image { size = 44, skin = "icons/role/head/male002" },
        Label "lbl_wujiangming1" { width = "fill", align = "left", sample = "Report 0" } },
}
