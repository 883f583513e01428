-- The flat board of positions, which one kind of deployment tab shows in place of the drill ground.
local Caption = Label { size = { 170, 28 }, font = 20, color = "light_gold" }
local RESERVE_NAMES = { "lbl_mingzi", "lbl_dianjixuanze", "lbl_xianzhi" }

local function Position(number, x, y, headX, headY)
    return Canvas("cav_" .. number) { rect = { x, y, 96, 122 },
        Image { x = 4 + headX, y = 2 + headY, size = 88, skin = "icon_well" },
        BareButton("btn_" .. number) { x = 4 + headX, y = 2 + headY, size = 88, skin = "ui_common_tianjia001" },
    }
end

return Canvas "cav_wujiangbuzhen" { rect = { 180, 88, 808, 626 }, skin = Nine("panel_dark", 32), visible = false,
    Each({ "First army", "Second army", "Third army" }, function(text, i)
        return Canvas("cav_budui" .. i) { x = 36, y = 62 * i - 26, Tab("tbn_budui" .. i) { text = text, size = { 170, 54 } } }
    end),
    Caption "lbl_shangzhenbudui" { x = 36, y = 380, sample = "Field 4/5" },
    Caption "lbl_xuanzeyuanjun" { x = 36, y = 500, sample = "Reserve 0/3" },
    -- The front rank is at the right.
    Each(9, function(i) return Position(i, 554 - math.floor((i - 1) / 3) * 148, 32 + (i - 1) % 3 * 128, 0, 0) end),
    Divider { x = 36, y = 432, width = 736 },
    Each(RESERVE_NAMES, function(name, i)
        return { Position(9 + i, 124 + 148 * i, 450, -14, 12), Caption(name) { x = 88 + 148 * i, y = 560, width = 140, font = 18 } }
    end),
}
