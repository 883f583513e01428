-- One attribute of a hero.
return Canvas { size = { 148, 60 },
    Label "lbl_qixue" { rect = { 10, 4, 138, 24 }, font = 16, align = "left", color = "soft_ink", sample = "Health" },
    Label "lbl_qixuezhi" { rect = { 10, 26, 100, 30 }, font = 24, align = "left", sample = "1200" },
    PlainButton "btn_wen" { rect = { 108, 24, 34, 34 }, font = 18, text = "?" },
}
