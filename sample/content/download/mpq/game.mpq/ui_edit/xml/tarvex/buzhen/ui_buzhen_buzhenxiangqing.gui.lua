-- The deployment tab, over the drill ground of art.make/scenery/drill_ground.lua.
local Board = require "board"
local Caption = Label { y = 484, size = { 140, 26 }, font = 20, color = "ivory", outline = "ink" }

-- Over a reserve's place, which opens at the level that the table `formation_poslevel` gives.
local function Lock(number, x, y, level)
    return Canvas("cav_suo0" .. number) { rect = { x, y, 36, 42 }, skin = "buzhen/lock", touch = false,
        Label { text = "Lv." .. level, rect = { -22, -26, 80, 26 }, font = 18, color = "ivory", outline = "ink" } }
end

local Effect = RichText { height = 24, font = 17, color = "parchment", sample = "Reinforcements: Health +2%" }
local Turn = PlainButton { y = 44, size = { 56, 72 }, font = 30 }
local Count = Label { y = 154, size = { 170, 28 }, font = 20, color = "light_gold" }

return Screen "root" {
    Screen "cav_beijing" {
        Caption { text = "Reserve", x = 206 },
        Caption { text = "Rear", x = 426 },
        Caption { text = "Centre", x = 606 },
        Caption { text = "Front", x = 780 },
        Caption "lbl_shiqi" { text = "Morale", x = 882 },
        Lock(1, 306, 208, 5), Lock(2, 282, 313, 10), Lock(3, 258, 418, 15),
    },
    Canvas "cav_buzhen" { rect = { 180, 80, 810, 440 } },

    Label { text = "Might", rect = { 130, 18, 80, 36 }, color = "parchment" },
    Canvas "cav_fight" { rect = { 212, 23, 300, 44 }, touch = false },
    Label "lbl_zhandouli02" { rect = { 212, 18, 120, 36 }, visible = false },

    DarkPanel "cav_bushu" { rect = { 996, 88, 276, 424 }, pad = { 14, 26 }, gap = 6,
        Label "lbl_title" { font = 24, height = 32, sample = "Wedge" },
        Canvas { size = { 116, 100 },
            -- The icon is at full size where this is 116 wide.
            Image "img_tianjia" { size = { 116, 88 }, skin = Centered "buzhen/add" },
            Canvas "cav_genhuan" { rect = { 15, 6, 88, 88 } },
            Image "img_sjtx" { right = -4, bottom = 0, size = 32, skin = "buzhen/raise" },
        },
        Label "lbl_dengji" { font = 20, height = 26, color = "light_gold", sample = "Lv.1" },
        Divider,
        Each({ "tbh_qianjun", "tbh_zhongjun", "tbh_houjun", "tbh_yuanjun" }, function(name) return Effect(name) end),
        Canvas { size = { 190, 52 },
            Button "btn_zhenfa" { text = "Change", size = "fill" },
            Badge "img_genghuantx" { right = -8, y = -8 },
        },
    },
    Image "img_shiqi" { x = 925, y = 428, size = 54, sample = "ui_common_zlss" },

    Canvas "cav_wj" { rect = { 8, 518, 1264, 196 }, skin = Nine("panel_dark", 32),
        -- A tab has its heroes in the pages or in the pane.
        Canvas "cav_shangpin" { rect = { 175, 22, 973, 120 } },
        Scroll "scl_shangpin" { rect = { 212, 16, 840, 136 }, horizontal = true, visible = false },
        Turn "btn_shangyiye" { text = "<", x = 104 },
        Turn "btn_xiayiye" { text = ">", x = 1164 },
        Count "lbl_zhujunts" { x = 182, sample = "Field 4/5" },
        Count "lbl_yuanjunts" { x = 342, sample = "Reserve 0/3" },
        Label { text = "Hold heroes to drag them onto the field, or off it.", rect = { 552, 154, 596, 28 },
                font = 18, align = "right", color = "shade" },
    },
    Board,
    Canvas { rect = { 14, 452, 150, 56 },
        PlainButton "btn_qingkong" { size = "fill" },
        Canvas "img_qingkong" { size = "fill", touch = false, Label { text = "Clear", size = "fill", color = "light_gold" } },
        Canvas "img_save" { size = "fill", touch = false, visible = false, Label { text = "Save", size = "fill", color = "light_gold" } },
    },
}
