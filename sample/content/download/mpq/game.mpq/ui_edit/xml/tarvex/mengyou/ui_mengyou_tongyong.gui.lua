return Page { title = "Friends", close = "btn_guanbi",
    Column { width = 900, gap = 0,
        Tabs { Tab "tbn_mengyou" { text = "Friends" }, Tab "tbn_zhandou" { text = "Battles" }, Tab "tbn_lueduozhanbao" { text = "Raids" } },
        Canvas { size = { 900, 540 }, skin = "panel", Canvas "cav_neirong" { size = { 820, 460 } } },
    },
}
