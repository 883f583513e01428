-- A country, beside which code writes its heroes' names, each from the top of the canvas or of a row below.
return Canvas { size = { 482, 48 },
    Label "lbl_guojia" { rect = { 0, 0, 92, 48 }, font = 24, align = "left", color = "ink", sample = "Shu:" },
    Canvas "cav_wujiang" { rect = { 92, 10, 390, 38 } },
}
