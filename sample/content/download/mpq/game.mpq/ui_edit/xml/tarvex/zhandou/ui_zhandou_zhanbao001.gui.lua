-- The two sides of a recorded battle. Before it is played only "Watch" shows; after it, the other two.
local Side = Canvas { size = { 480, 232 }, touch = false }

return Window { title = "Battle report", width = 1100, close = "btn_guanbi",
    Row { gap = 6,
        Side "cav_wofang" { sample = { File { file = "zhandou/ui_zhandou_zhanbao002", size = { 480, 232 } } } },
        Label { text = "VS", font = 30, color = "vermilion", width = 48 },
        Side "cav_difang",
    },
    Canvas { width = "fill", height = 52,
        Row { Button "btn_zaikan" { text = "Watch again" }, PlainButton "btn_tongji" { text = "Statistics" } },
        Button "btn_chakan" { text = "Watch" },
        PlainButton "btn_tuichu" { text = "Leave", right = 0 },
    },
    Note { text = "Tap outside to leave" },
}
