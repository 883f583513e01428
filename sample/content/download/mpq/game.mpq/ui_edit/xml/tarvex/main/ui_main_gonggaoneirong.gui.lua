local Arrow = Image { size = 24, x = 113, visible = false }

return Canvas { size = { 900, 420 },
    Canvas { rect = { 0, 0, 250, 420 }, skin = "inset", Scroll "scl_biaotihuadong" { size = { 230, 396 } } },
    Arrow "img_shang" { y = -12, skin = "main/more_above" },
    Arrow "img_xia" { bottom = -12, skin = "main/more_below" },
    -- The pattern of a title, which the client takes out.
    Canvas "cav_ggbt" { rect = { 0, 0, 230, 66 },
        Tab "tbn_gganniu" { text = "Title", rect = { 0, 4, 230, 58 } },
        Image "img_new" { rect = { 196, 21, 24, 24 } },
    },
    Canvas { rect = { 264, 0, 636, 420 }, skin = "panel_dark",
        Label "lbl_biaoti" { rect = { 32, 26, 572, 40 }, font = 26, color = "light_gold" },
        Divider { rect = { 32, 70, 572, 12 } },
        Scroll "scl_neironghuadong" { rect = { 36, 94, 560, 296 } },
        RichText "tbh_ggnr" { rect = { 36, 94, 552, 296 } },
        Canvas "cav_bianxian" { rect = { 600, 94, 8, 296 }, Image "img_bar" { rect = { 0, 0, 8, 60 }, skin = Fill("gold") } },
    },
}
