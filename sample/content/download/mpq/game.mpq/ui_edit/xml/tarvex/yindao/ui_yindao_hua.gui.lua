local Pointer = Image { size = 24, visible = false }
local Hint = Image { x = 0, y = 0, visible = false }

return Screen "root" {
    Canvas "cav_hua" { rect = { 0, 0, 320, 110 }, skin = "bubble",
        Text "tbx_hua" { size = { 284, 82 }, font = 22 },
        Pointer "img_zuo" { x = -22, skin = "yindao/pointer_left" },
        Pointer "img_you" { right = -22, skin = "yindao/pointer_right" },
        Pointer "img_shang" { y = -22, skin = "yindao/pointer_up" },
        Pointer "img_xia" { bottom = -22, skin = "yindao/pointer_down" },
    },
    -- A battle's hint puts the point (97, 115) of this canvas on its control.
    Canvas "cav_dianji" { rect = { 0, 0, 194, 230 }, touch = false,
        Image "img_tx" { size = { 56, 50 }, skin = "yindao/ring" } },
    Canvas "cav_pos" { rect = { 0, 0, 48, 56 }, skin = "yindao/marker" },
    Hint "img_figure_l" { size = { 64, 48 }, skin = "yindao/arrow_left" },
    Hint "img_figure_r" { size = { 64, 48 }, skin = "yindao/arrow_right" },
    Hint "img_ykq" { size = 72, skin = "yindao/fan" },
}
