-- A country, beside which code writes its heroes' names.
return Canvas { size = { 466, 48 },
    Label "lbl_guojia" { rect = { 0, 0, 76, 48 }, font = 24, align = "left", color = "ink", sample = "Shu:" },
    Canvas "cav_wujiang" { rect = { 76, 0, 390, 48 } },
}
