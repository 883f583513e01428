-- The screen before a battle. Heads fill each row from its last place, which therefore lies at the left.
local Caption = Label { height = 32, align = "left", color = "light_gold" }
local Name = Label { y = 96, size = { 140, 26 }, font = 18, color = "parchment" }
local Box = Canvas { skin = Nine("panel_dark", 32) }
local ARMIES, PITCH = { "First army", "Second army", "Third army" }, 140

local function Places(count, stem, firstName, left)
    return Each(count, function(i)
        return Canvas { rect = { left + (count - i) * PITCH, 70, PITCH, 122 }, touch = true,
            Image(stem .. i) { y = 0, size = 88, skin = "icon_well" },
            Name("lbl_name" .. firstName + i) { sample = "Huang Zhong" },
        }
    end)
end

local function Slot(i)
    return Canvas("cav_zgjkuang0" .. i) { rect = { 20 + (i - 1) * 175, 60, 175, 142 },
        Canvas("cav_shangzhenxuanze0" .. i) { y = 0, size = 112, touch = false,
            Toggle("tbn_jineng0" .. i) { size = 112, skin = "frame", down = Nine("buzhen/cursor", 14) },
            Image("img_jineng0" .. i) { size = 88, skin = "ui_common_tianjia001" },
            Image("img_biankuang0" .. i) { size = 88, skin = "ui_guanka_chengsekuang", visible = false },
        },
        Name("lbl_jinengname0" .. i) { y = 114, sample = "War Drums" },
    }
end

return Screen {
    Image { size = "fill", skin = "backdrop" },
    Image { skin = Three("page_bar", 8), x = 0, y = 0, width = "fill", height = 76 },
    Title "lbl_haoyouliebiao" { text = "To battle", y = 11 },
    BackButton "btn_fanhui" { x = 20, y = 9 },
    CloseButton "btn_guanbi" { right = 20, y = 11 },
    Label { text = "Might", rect = { 130, 18, 80, 36 }, color = "parchment" },
    Caption "lbl_zhandouli02" { rect = { 212, 16, 200, 40 }, font = 30, sample = "2802" },

    Each(ARMIES, function(text, i)
        local x = 28 + (i - 1) * 218
        return {
            Tab("tbn_budui" .. i) { text = "      " .. text, rect = { x, 92, 210, 52 } },
            Image("img_buduitu" .. i) { rect = { x + 14, 102, 32, 32 }, skin = "main/order" },
        }
    end),
    Screen "cav_chuzhandi" { y = 152, height = 568,
        Box { rect = { 28, 0, 740, 220 },
            Caption "lbl_zhenfadangqian" { x = 44, y = 24, width = 300, sample = "Field 4/5" },
            Places(5, "img_shangzhen", 3, 20),
        },
        Box { rect = { 784, 0, 468, 220 },
            Caption "lbl_yuanjun1" { x = 44, y = 24, width = 300, sample = "Reserve 0/3" },
            Places(3, "img_yuanjun", 0, 24),
        },
        Box { rect = { 28, 234, 740, 226 }, Caption { text = "Your own skills", x = 44, y = 24, width = 300 }, Each(4, Slot) },
        Box { rect = { 784, 234, 468, 226 },
            Caption { text = "Tactic", x = 44, y = 24, width = 300 },
            Toggle "tbn_kuang" { y = 60, size = 112, skin = "frame", down = "frame" },
            -- The icon is 5 smaller than this.
            Image "img_tianjiaan" { rect = { 190, 72, 93, 93 } },
            Name "lbl_dianjixuanze" { y = 174, sample = "Wedge" },
        },
        PlainButton "btn_budui" { text = "Arrange", rect = { 784, 482, 200, 60 } },
        Button "btn_zhandou" { text = "Fight", font = 28, rect = { 1000, 482, 252, 60 } },
        Button "btn_queding" { text = "Choose", font = 28, rect = { 1000, 482, 252, 60 }, visible = false },
    },
    -- For the dimming and the picker of lord skills. They have no size, so that they take no touches themselves.
    Canvas "cav_zhezhao" { rect = { 0, 0, 1, 1 } },
    Canvas "cav_zhugongjixuanze" { rect = { 0, 0, 1, 1 } },
}
