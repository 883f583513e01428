return Window { title = Title "lbl_title" { sample = "Victory" }, width = 520, gap = 16,
    Label "lbl_outcome" { font = 26, height = 44, color = "deep_red", sample = "3 heroes hold the field." },
    Note "lbl_detail" { height = 28, sample = "Time ran out, and the count of heroes decided." },
    Button "btn_leave" { text = "Continue", size = { 200, 54 } },
}
