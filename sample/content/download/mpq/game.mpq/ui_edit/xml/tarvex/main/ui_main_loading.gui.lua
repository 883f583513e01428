local Left = Label { x = 96, width = 200, align = "left" }
local Right = Label { x = 300, width = 150, align = "right" }

local function Rank(i)
    local y = 32 + 54 * i
    return {
        Canvas("cav_touxiang" .. i) { x = 32, y = y, size = 44 },
        Left("lbl_ming" .. i) { y = y, height = 44, font = 22 },
        Right("lbl_shu" .. i) { y = y, height = 44, font = 22, color = "parchment" },
    }
end

return Screen { color = "light_gold",
    Canvas "cav_top" { y = 80, size = { 480, 262 }, skin = Nine("login/plate", 12), visible = false,
        Label "lbl_biaoti01" { y = 10, height = 40, font = 26 },
        Left "lbl_zi02" { text = "Lord", y = 52, height = 28, font = 18 },
        Right "lbl_zi03" { y = 52, height = 28, font = 18 },
        Each(3, Rank),
    },
    RichText "tbx_tips" { y = 618, size = { 800, 30 } },
    Canvas "scl_jindutiao" { rect = { 240, 646, 880, 48 },
        Canvas "cav_progress" { x = 0, size = { 800, 48 },
            Gauge "gag_jindu" { fill = "gauge_gold" },
            Image "img_faguang" { x = -23, size = 48, skin = "login/spark" },
        },
        Label "lbl_progress" { right = 0, size = { 64, 48 }, align = "left", sample = "50%" },
    },
}
