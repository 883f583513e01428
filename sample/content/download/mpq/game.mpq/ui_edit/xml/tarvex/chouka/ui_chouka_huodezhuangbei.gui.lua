-- A piece that has been drawn, or a preview. Code moves the lines of properties up where there are few.
local Shelf = require "common/shelf"

local Line = Shelf.Small { height = 30, width = 130 }

local function Property(stem, number, y)
    return { Line(stem .. "0" .. number) { x = 130, y = y, sample = "Attack" },
             Line(stem .. "0" .. number + 1) { x = 260, y = y, sample = "+ 35" } }
end

return Window { width = 560, gap = 8,
    Canvas "cav_lines" { width = "fill", height = 310,
        Canvas "cav_zhuangbei" { rect = { 0, 0, 108, 108 } },
        Shelf.Name "lbl_zhuangbeiming" { rect = { 130, 0, 350, 36 }, font = 26 },
        Line "lbl_leixing02" { x = 130, y = 42, sample = "Weapon" },
        Line { x = 290, y = 42, text = "Level" }, Line "lbl_dengji02" { x = 360, y = 42, width = 100, sample = "1" },
        Line { x = 130, y = 76, text = "Power" }, Line "lbl_zhandouli02" { x = 210, y = 76, sample = "340" },
        Line { x = 0, y = 122, text = "Main", color = "deep_red" },
        Property("lbl_zhushuxing", 2, 122), Property("lbl_zhushuxing", 4, 154),
        Line "lbl_fushuxing01" { x = 0, y = 186, text = "Secondary", color = "deep_red" },
        Property("lbl_fushuxing", 2, 186), Property("lbl_fushuxing", 4, 218),
        RichText "tbh_zhushuxingchengzhang" { rect = { 0, 250, 480, 56 }, sample = "Attack grows by 3.5 a level" },
    },
    Well { Text "tbx_jianjie" { lines = 2, sample = "A famous weapon." } },
    Button "btn_queding" { text = "OK" },
}
