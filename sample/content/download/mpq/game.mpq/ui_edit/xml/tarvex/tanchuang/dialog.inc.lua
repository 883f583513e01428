-- A message over a row of buttons. "cav_tishi" has two more lines, each a caption and its value.
local function Line(y, caption, value)
    return {
        Label(caption) { rect = { 0, y, 326, 28 }, align = "right", color = "soft_ink" },
        RichText(value) { rect = { 338, y, 170, 28 } },
    }
end

return function(buttons)
    return Canvas { size = { 620, 380 },
        Canvas "cav_di" { y = 22, size = "fill", skin = "panel" },
        Title "lbl_tishilan" { text = "Notice", y = 0 },
        RichText "tbx_wenben" { y = 84, size = { 508, 140 } },
        Canvas "cav_tishi" { y = 222, visible = false, Line(0, "lbl_ky001", "tbh_ky002"), Line(28, "lbl_jl001", "tbh_jl002") },
        Row { y = 290, gap = 52, buttons },
        CloseButton "btn_guanbi" { right = -16, y = 6 },
    }
end
