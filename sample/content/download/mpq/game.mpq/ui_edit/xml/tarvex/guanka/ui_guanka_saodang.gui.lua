-- The result of a sweep. The game makes room for more rows of drops, and moves what is below them.
return Window { title = "Sweep", width = 620,
    Row { gap = 48, Cost "lbl_yinbi" { icon = "main/coin" }, Cost "lbl_jingyan" { icon = "icons/spicon/exp" } },
    Well { height = 264,
        Scroll "scl_shezhi" { size = "fill", flow = "free",
            Canvas "cav_diaoluo" { rect = { 8, 0, 500, 100 } },
            Divider "img_wenzidi002" { rect = { 8, 100, 500, 12 } },
            Label "lbl_ewai" { rect = { 8, 112, 500, 28 }, text = "Extra" },
            Canvas "cav_ewai" { rect = { 8, 140, 500, 100 } },
        },
    },
}
