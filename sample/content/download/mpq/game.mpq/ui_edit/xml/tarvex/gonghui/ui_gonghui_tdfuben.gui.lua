-- The guild's dungeon before a battle. Code lifts each lord's slot by 8, and lowers the last and larger one by 22.
local Left = Label { font = 20, align = "left" }
local Caption = Left { color = "deep_red" }
local Box = Canvas { skin = "inset" }

local function Fact(y, caption, name, sample)
    return { Caption { rect = { 36, y, 150, 34 }, text = caption }, Left(name) { rect = { 186, y, 300, 34 }, sample = sample } }
end

local function Slot(digits, x, y)
    return Canvas("cav_tu" .. digits) { rect = { x, y, 76, 76 }, visible = digits ~= "10" }
end

local Lords = Box { rect = { 34, 34, 652, 150 },
    Caption { rect = { 16, 8, 200, 30 }, text = "Its lords" },
    Slot("10", 6, 64),
    Each(7, function(i)
        local digits, x = "0" .. (i + 2), 5 + 78 * i
        return { Slot(digits, x, i == 7 and 36 or 64),
                 Image("img_zhan" .. digits) { rect = { x + 50, 36, 36, 36 }, skin = "main/order", visible = false } }
    end),
}

local Place = Canvas { rect = { 24, 92, 504, 604 }, skin = "panel", color = "ink",
    Image "img_tu01" { rect = { 34, 34, 436, 256 }, sample = "icons/guanka/FortPng/dungeon" },
    Gauge "gag_jingyan" { rect = { 34, 304, 436, 24 }, fill = "gauge_red", font = 18, color = "white", outline = "ink", sample = "40%" },
    Fact(350, "Difficulty", "lbl_nan02", "Normal"),
    Fact(388, "Attacks left", "lbl_zi06", "2/3"),
    -- The client fills this in, but the sample's fort never closes.
    Left "lbl_zi08" { visible = false },
    Divider { rect = { 40, 440, 424, 12 } },
    Note { rect = { 34, 460, 436, 34 }, text = "Each attack pays up to 2,000 coins." },
    Note { rect = { 34, 494, 436, 34 }, text = "The garrison keeps its wounds." },
    Note "lbl_jia" { rect = { 34, 528, 436, 34 }, sample = "When it has fallen, a fresh garrison moves in." },
}

local Orders = Canvas { rect = { 536, 92, 720, 604 }, skin = "panel", color = "ink",
    Lords,
    Canvas "cav_touxiang" { rect = { 40, 472, 96, 96 } },
    Image "img_dadou" { rect = { 144, 484, 32, 32 }, skin = "main/order" },
    Left "lbl_zi09" { rect = { 144, 520, 140, 34 }, outline = "ink", sample = "Liu Bei" },
    PlainButton "btn_budui" { rect = { 296, 506, 170, 60 }, text = "Formation" },
    Button "btn_zhandou" { rect = { 482, 506, 196, 60 }, text = "Fight", font = 28 },
    -- Last, and from the top down, since their cards open upward.
    Box { rect = { 34, 198, 652, 132 }, Caption { rect = { 16, 44, 120, 44 }, text = "Enemies" } },
    Canvas "cav_difang" { rect = { 208, 206, 462, 100 } },
    Box { rect = { 34, 344, 652, 96 }, Caption { rect = { 16, 26, 120, 44 }, text = "May drop" } },
    Canvas "cav_diaoluo" { rect = { 232, 368, 438, 48 } },
}

return Screen { skin = "backdrop",
    Image { skin = Three("page_bar", 8), rect = { 0, 0, 1280, 76 } },
    Title "lbl_lueduoding" { y = 11, width = 440, sample = "Bandit Fort" },
    BackButton "btn_fanhui" { x = 20, y = 9 },
    CloseButton "btn_guanbi" { right = 20, y = 12 },
    Place,
    Orders,
}
