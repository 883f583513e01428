local Use = Button { rect = { 288, 19, 120, 48 }, font = 20 }

return Canvas { size = { 420, 86 }, skin = "row",
    Image "img_touxiang" { rect = { 18, 11, 64, 64 } },
    RichText "tbh_shuoming" { rect = { 100, 18, 184, 56 }, sample = "A young lord" },
    Use "btn_shiyong" { text = "Use" },
    Use "btn_noshiyong" { text = "Locked", skin = "button_disabled", down = "button_disabled", visible = false },
}
