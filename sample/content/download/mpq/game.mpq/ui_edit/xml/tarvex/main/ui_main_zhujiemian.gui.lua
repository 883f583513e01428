local Plus = BareButton { skin = "main/plus" }
local Arrow = BareButton { size = { 28, 36 }, font = 20, skin = "main/disc" }
local Border = Image { rect = { 0, 0, 104, 104 }, skin = "main/border" }
local Amount = Label { text = "0", rect = { 42, 0, 118, 40 }, color = "white" }

local function Vip(stem)
    local Digit = Image { size = { 13, 18 }, skin = "ui_common_shuzi0" }
    return Canvas("cav_" .. stem) { rect = { 62, 92, 56, 22 }, visible = false, touch = false,
        Image("img_" .. stem .. "_word") { x = 0, size = { 30, 18 }, skin = "main/vip" },
        Digit("img_" .. stem .. "001") { x = 29 },
        Digit("img_" .. stem .. "002") { x = 41 },
    }
end

local function Purse(stem, x, picture, labels)
    return Canvas("cav_" .. stem) { rect = { x, 12, 200, 40 }, skin = Three("main/purse", 18),
        Image("img_" .. stem) { x = 0, size = 40, skin = picture },
        labels or { Amount("lbl_" .. stem), Label("lbl_" .. stem .. "_effect") { rect = { 42, 30, 118, 40 }, visible = false } },
        Plus("btn_tianjia" .. stem) { right = 2, size = 34 },
    }
end

local Lord = Canvas "cav_xinxi" { rect = { 8, 6, 380, 160 },
    Image "img_xinxi" { rect = { 60, 6, 310, 92 }, skin = Nine("main/plate", 16) },
    Image "img_touxiang" { rect = { 8, 8, 88, 88 }, skin = "icons/role/head/male001" },
    Border "img_touxiangkuang",
    Border "img_txkuang",
    Image "img_txjia" { rect = { 32, -4, 40, 16 }, skin = "main/crest" },
    Image "img_dengji" { rect = { -2, 70, 36, 36 }, skin = "main/disc" },
    Label "lbl_dengji" { text = "1", rect = { -2, 70, 36, 36 }, font = 17 },
    BareButton "btn_touxiang" { rect = { 0, 0, 104, 104 } },
    Image "img_lingqufenglu3" { rect = { 80, 2, 22, 22 }, skin = "badge" },
    Label "lbl_name" { rect = { 114, 12, 170, 28 }, font = 22, align = "left", sample = "Liu Bei" },
    Label "lbl_guanjie" { rect = { 256, 14, 100, 26 }, font = 16, align = "right", sample = "Captain" },
    Label "lbl_zhanli" { text = "Might", rect = { 114, 40, 60, 26 }, font = 16, align = "left", color = "shade" },
    Label "lbl_zhanli02" { text = "0", rect = { 166, 39, 140, 26 }, align = "left", color = "FFC860" },
    Gauge "gag_jingyantiao" { text = "0/0", x = 112, y = 68, width = 220, font = 13, fill = "gauge_gold" },
    Plus "btn_wwtianjia" { rect = { 335, 65, 26, 26 } },
    Button "btn_chongzhi" { text = "Top up", rect = { 126, 100, 104, 34 }, font = 16 },
    Image "img_shouchong" { rect = { 214, 96, 26, 26 }, skin = "main/ingot" },
    Vip "vip",
    Vip "vips",
}

return Screen { color = "light_gold",
    Canvas "cav_changjing" { rect = { 0, 0, 400, 170 }, Lord },
    Canvas "cav_dingbu" { rect = { 0, 0, 1280, 60 },
        Purse("tili", 636, "main/order", {
            Amount "lbl_tili" { width = 56, align = "right" },
            Amount "lbl_tili2" { text = "/0", x = 99, width = 60, align = "left", color = "shade" },
        }),
        Purse("jinbi", 852, "main/coin"),
        Purse("yuanbao", 1068, "main/ingot"),
    },
    Canvas "cav_right_move" { rect = { 1178, 60, 230, 80 }, Arrow "btn_suo_new" { text = "›", x = 0, y = 12 } },
    Canvas "cav_suo" { x = 1244, y = 72, visible = false, Arrow "btn_shen_new" { text = "‹" } },
}
