return Window { title = "Notices", close = "btn_guanbi", width = 980, gap = 14,
    Canvas "cav_neirongdi" { size = { 900, 420 } },
    PlainButton "btn_fanhui" { text = "Back" },
}
