return Window { title = Title "lbl_libaoyulan" { sample = "The chest held" }, close = "btn_guanbi", width = 720,
    Canvas "cav_huode" { width = "fill", height = 28, Note { size = "fill", text = "Tap a prize to learn more." } },
    List "scl_huadongdi" { height = 185 },
    Button "btn_queding" { text = "OK" },
}
