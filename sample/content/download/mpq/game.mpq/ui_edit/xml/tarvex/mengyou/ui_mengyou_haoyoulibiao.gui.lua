return Screen { Window { title = "Find friends", close = "btn_guanbi", width = 820, gap = 14,
    Row { gap = 12, Field "ipt_shuruwenzi" { width = "fill" }, Button "btn_sousuoanniu" { text = "Search" } },
    Canvas { size = { 740, 340 }, skin = "inset", Scroll "scl_huadongquyu" { size = { 720, 320 } } },
    PlainButton "btn_fanhui" { text = "Back" },
} }
