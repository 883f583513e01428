return Canvas { size = { 360, 80 },
    Row { size = { 354, 74 }, skin = "row", pad = { 16, 0 }, gap = 16,
        Image { size = 52, skin = "icons/role/head/male002" },
        Label { text = "A distant lord", width = "fill", align = "left" } },
}
