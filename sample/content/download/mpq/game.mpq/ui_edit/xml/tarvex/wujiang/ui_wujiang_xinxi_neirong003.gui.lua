-- A hero's attributes page.
local HeroPage = require "hero_page"
local Slots = require "slots"

local DARK = Nine("ui_guanka_tongyongbantouming85", 16)
local LEFT, RIGHT = { x = 28, width = 344 }, { x = 384, width = 308 }

-- As they are seen. The client's names for the middle four tell of other kinds than the slots take.
local SLOTS = {
    { "head", "cav_tou", "img_toubu", "btn_equip_tou", "cav_toubuc", "img_xuanzhong_tou", 1, "img_toutx" },
    { "clothes", "cav_shi", "img_shipin", "btn_equip_shi", "cavshipinc", "img_xuanzhong_shi", 3, "img_shitx" },
    { "decoration", "cav_yi", "img_yifu", "btn_equip_yifu", "cav_yifuc", "img_xuanzhong_yifu", 2, "img_yitx" },
    { "weapon", "cav_xie", "img_xiezi", "btn_equip_xie", "cav_xiezic", "img_xuanzhong_xie", 5, "img_xietx" },
    { "shoes", "cav_wu", "img_wuqi", "btn_equip_wuqi", "cav_wuqic", "img_xuanzhong_wuqi", 4, "img_wutx" },
    { "treasure", "cav_bao", "img_baowu", "btn_equip_ma", "cav_baoc", "img_xuanzhong_ma", 6, "img_baotx" },
}

local Effect = Image { size = Slots.SIZE, skin = false, visible = false }

local function slot(names)
    local kind, canvas, outline, button, addMark, frame, number, betterMark = unpack(names)
    return {
        Slots.outline(outline, kind),
        kind == "treasure" and Slots.outline("img_mapi", "horse") { visible = false },
        BareButton(button) { size = "fill" },
        Canvas(addMark) { right = 2, bottom = 2, size = 30, skin = "main/plus", touch = false },
        Canvas(canvas) { size = "fill", sample = {} },
        Image(frame) { size = "fill", skin = Nine("icon_focus", 20), visible = false },
        Effect("img_taozhuangtx00" .. number),
        Effect("img_genghuantx00" .. number),
        Badge(betterMark) { right = -6, y = -6, visible = false },
    }
end

local function marked(button, mark)
    return Canvas { button, Badge(mark) { right = -6, y = -6 } }
end

local Growth = PlainButton { size = { 140, 56 } }

return HeroPage { card = "cav_zhangliao", name = "lbl_wujiangshuxing_ming",
    Panel { size = "fill" },

    Heading "lbl_sgyf" { rect = { LEFT.x + 16, 26, 220, 36 }, align = "left", font = 22, sample = "Relations (2/5)" },
    PlainButton "btn_xiangqing" { rect = { LEFT.x + LEFT.width - 100, 24, 100, 40 }, text = "Details", font = 20 },
    Canvas { rect = { LEFT.x, 70, LEFT.width, 160 }, skin = DARK,
        Scroll "scl_yuanfen" { rect = { 6, 8, 332, 144 } },
        Canvas "cav_bianxian" { rect = { 336, 8, 6, 144 }, touch = false,
            Image "img_bar" { y = 0, size = { 6, 40 }, skin = "ui_scrollbar" } },
        Image "img_xuanzhongkuang" { size = "fill", skin = Nine("icon_focus", 20), visible = false },
    },

    Heading { rect = { RIGHT.x + 8, 26, 160, 36 }, align = "left", font = 22, text = "Attributes" },
    PlainButton "btn_bangzhuwjsx" { rect = { RIGHT.x + RIGHT.width - 64, 24, 44, 40 }, text = "?" },
    Canvas { rect = { RIGHT.x, 70, RIGHT.width, 380 }, skin = "inset", Scroll "scl_sxgddi" { rect = { 6, 8, 296, 364 } } },

    Canvas "cav_shuxinglan" { rect = { LEFT.x, 464, LEFT.width, 48 }, skin = "row",
        Label { x = 20, width = 80, align = "left", text = "Level" },
        Label "lbl_zhandouli2" { right = 20, width = 80, align = "right", font = 26, color = "deep_red", sample = "10" },
    },
    Canvas { rect = { RIGHT.x, 464, RIGHT.width, 48 }, skin = "row",
        Label { x = 16, width = 70, align = "left", text = "Souls" },
        Gauge "gag_shengxing" { right = 14, size = { 204, 20 }, font = 16, fill = "gauge_red", sample = "14/40" },
        Label "img_max" { right = 14, width = 204, font = 16, color = "ivory", outline = "ink", text = "MAX", visible = false },
    },
    Row { y = 526, gap = 10,
        marked(Growth "btn_jiajineng" { text = "Train" }, "img_shengji_p"),
        Button "btn_jinjiezi" { size = { 140, 56 }, text = "Advance" },
        Growth "btn_yijianqiang" { text = "Strengthen" },
        marked(Growth "btn_shengxingzi" { text = "Star up" }, "img_shengxing_p"),
        Growth "btn_jiaxing" { width = 56, icon = "main/plus" },
    },

    above = {
        Image "img_jinjietx_effect" { rect = { 1070, 320, 20, 20 }, skin = false, visible = false },
        Canvas "cav_zhuangbeidi" { rect = { 192, 336, 344, 204 }, Slots.grid(SLOTS, slot) },
    },
}
