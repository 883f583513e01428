return Window { title = "The Tavern", close = "btn_guanbi", size = { 1040, 500 }, pad = { 40, 48, 40, 32 }, gap = 8,
    Label "lbl_words" { text = "Your sworn companions are warming the wine.", height = 32, color = "soft_ink" },
    Divider { width = 600 },
    Canvas "cav_heroes" { rect = { 40, 116, 960, 280 } },
    Row { y = 408, gap = 20,
        Button "btn_salary" { text = "Draw salary", size = { 210, 54 } },
        PlainButton "btn_fanhui" { text = "Back to town", size = { 210, 54 } },
    },
}
