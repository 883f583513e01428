local Piece = require "piece"

local Bound = Label { font = 17, y = 30, size = { 52, 24 }, sample = "12.5" }

-- A main property's value, and how the last reforging has changed it.
local function Value(n, y)
    return Canvas("cav_zhushuxing" .. n) { rect = { 8, y, 320, 32 },
        Piece.Small("lbl_zhushuxing" .. n) { rect = { 0, 0, 140, 32 }, sample = "  Attack：" },
        Piece.Small("lbl_zhi" .. n .. "01") { rect = { 140, 0, 76, 32 }, color = "deep_red", sample = "120" },
        Image("img_jiantou" .. n) { rect = { 216, 2, 28, 28 } },
        Piece.Small("lbl_zhi" .. n .. "02") { rect = { 248, 0, 70, 32 }, sample = "12" },
    }
end

-- Its growth, between the bounds of the piece's star.
local function Growth(n, y)
    return Canvas("cav_chengzhang" .. n) { rect = { 8, y, 320, 56 },
        Piece.Small("lbl_chengzhang" .. n) { rect = { 0, 0, 320, 28 }, sample = "  Attack growth：" },
        Bound("lbl_chengzhangzhi" .. n .. "01") { x = 4 },
        Gauge("gag_chengzhang" .. n) { rect = { 58, 32, 204, 20 }, fill = "gauge_green", text = "0" },
        Bound("lbl_chengzhangzhi" .. n .. "02") { x = 264 },
    }
end

return Piece.Panel { title = "Reforge",
    Canvas "cav_xing" { size = { 130, 32 } },
    Well { height = 226, flow = "free", Value("01", 12), Value("02", 48), Growth("01", 88), Growth("02", 154) },
    Note { text = "It may also come out weaker." },
    Space,
    Row { Canvas "cav_jinglianshi" { size = 76 },
        Column { width = 170, gap = 6, Stat "lbl_xuyao02" { text = "Takes" }, Stat "lbl_yongyou02" { text = "You have" } } },
    Space,
    Row "cav_zhuangbeishuxing" {
        PlainButton "btn_return" { text = "Back", width = 150 }, Button "btn_chongzhu" { text = "Reforge", width = 150 } },
    Piece.Sparks "img_tx" { x = 200, y = 355 },
    Canvas "img_success" { rect = { 70, 326, 260, 48 }, skin = Three("title", 40), visible = false, touch = false,
        Label { size = "fill", text = "Reforged", font = 26, color = "light_gold" } },
}
