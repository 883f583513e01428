return Canvas "root" { size = { 276, 76 }, skin = Nine("commontv/ui_common_tongyongdi02", 15),
    Label "lbl_mengyou" { text = "Allies", size = "fill", font = 22, color = "light_gold" },
}
