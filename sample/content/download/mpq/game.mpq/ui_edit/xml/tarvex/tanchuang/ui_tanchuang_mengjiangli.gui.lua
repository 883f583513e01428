return Window { title = "Salary", width = 480, gap = 20,
    RichText "tbh_wenzi" { lines = 1, sample = "Your rank pays this every day." },
    Row { gap = 10,
        Image { size = 56, skin = "main/ingot" }, Label "lbl_huodeshuzi1" { width = 90, align = "left", sample = "×20" },
        Canvas "cav_baoxiang" { size = 64 }, Label "lbl_huodeshuzi2" { width = 70, align = "left", sample = "×1" },
    },
    Button "btn_quxiaoanniu" { text = "Collect" },
}
