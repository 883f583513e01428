-- The movie's camera draws over "cav_screen".
return Window { title = "The ride at dawn", close = "btn_close", width = 944, gap = 14,
    Canvas { size = { 872, 494 }, skin = Fill("dark_gold"), Canvas "cav_screen" { size = { 864, 486 }, skin = Fill("black") } },
    Canvas { size = { 872, 48 },
        Note { text = "Three sworn brothers leave the peach garden to serve the Han." },
        PlainButton "btn_again" { text = "Again", size = { 140, 48 }, right = 0, visible = false },
    },
}
