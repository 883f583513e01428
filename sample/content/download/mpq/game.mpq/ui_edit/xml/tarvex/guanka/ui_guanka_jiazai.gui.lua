return Screen {
    Image "imgback" { size = "fill", skin = "backdrop" },
    Image "img_tx" { y = 470, size = 100, skin = false },
    Image "img_tishi" { y = 610, size = { 800, 48 }, skin = Nine("main/plate", 16) },
    Label "lbl_tishi" { y = 610, size = { 800, 48 }, color = "light_gold" },
}
