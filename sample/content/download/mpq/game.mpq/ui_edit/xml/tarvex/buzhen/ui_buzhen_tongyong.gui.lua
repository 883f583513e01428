return Screen {
    Screen "cav_beijing" { Image "img_ditu" { size = "fill", skin = "backdrop" } },
    Canvas "cav_neirong" { y = 100, size = { 1000, 500 } },
    PlainButton "btn_fanhui" { text = "Back", x = 24, y = 20, width = 140 },
    CloseButton "btn_guanbi" { right = 24, y = 20 },
    Toggle "tbn_buzhen" { text = "Call a hero", y = 640, size = { 200, 52 }, skin = "button_plain", down = "button" },
}
