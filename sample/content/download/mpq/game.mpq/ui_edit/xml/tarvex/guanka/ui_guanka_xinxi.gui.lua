-- A stage before its battle. Big stages have a lettered name, stars and an occupier; small ones have tips instead.
local Stamina = require "stamina"

local Left = Label { font = 20, align = "left" }
local Small = PlainButton { size = { 124, 44 }, font = 20 }
local Box = Canvas { skin = "inset", color = "ink" }

local function Amount(name, x, icon, sample)
    return { Image { rect = { x, 458, 32, 32 }, skin = icon }, Left(name) { rect = { x + 38, 458, 90, 32 }, font = 22, sample = sample } }
end

local Place = Canvas { x = 32, size = { 560, 604 }, skin = "panel", color = "ink",
    Image "img_jieshao01" { rect = { 34, 34, 492, 290 }, sample = "icons/guanka/FortPng/stage_101" },
    Canvas { rect = { 34, 268, 492, 56 }, skin = Fill "C82A211C",
        Image "img_zhongguanming" { size = { 350, 38 } },
        Label "lbl_xiaoguanming" { size = "fill", color = "light_gold" },
    },
    Canvas "cav_buff" { rect = { 454, 42, 64, 64 }, visible = false, Image "img_buff1" { size = "fill" } },
    Image "img_kechufa" { rect = { 42, 42, 48, 48 }, skin = "guanka/ui_guanka_buff", visible = false },
    Canvas "cav_xing" { rect = { 24, 328, 512, 44 } },
    Note "lbl_zhanling_no" { rect = { 24, 328, 512, 44 }, text = "A skirmish on the road, which nobody occupies." },
    Canvas { rect = { 34, 378, 492, 64 }, skin = Nine("commontv/ui_common_danchuang", 16), RichText "tbh_duihua" { rect = { 14, 18, 470, 44 } } },
    Left { rect = { 36, 458, 110, 32 }, text = "Rewards", color = "deep_red" },
    Amount("lbl_jingyan", 170, "icons/spicon/exp", "+60"),
    Amount("lbl_yinbi", 325, "main/coin", "1000"),
    Left { rect = { 36, 520, 130, 44 }, text = "May drop", color = "deep_red" },
    Canvas "cav_diao" { rect = { 232, 520, 298, 48 } },
}

local Occupier = Box "cav_shouman" { rect = { 34, 34, 572, 136 },
    Left { rect = { 20, 14, 100, 40 }, text = "Occupier", color = "deep_red" },
    Left "lbl_wanjiaming" { rect = { 120, 14, 300, 40 }, font = 24, sample = "Liu Bei" },
    Note "lbl_jlts" { rect = { 20, 50, 420, 26 }, align = "left", sample = "The first to win five stars holds it." },
    Small "btn_jiangli" { x = 126, y = 82, text = "Benefits" },
    Small "btn_mingrentang" { x = 260, y = 82, width = 166, text = "Hall of fame" },
    Small "btn_tiaozhanta" { x = 436, y = 82, text = "Levy" },
}

local Repeats = Canvas "cav_kaishi" { rect = { 34, 332, 572, 132 },
    Left { rect = { 20, 10, 150, 44 }, text = "Tries today" },
    Left "lbl_cishu02" { rect = { 170, 10, 80, 44 }, font = 22, color = "deep_red", sample = "10/10" },
    Note { rect = { 260, 10, 90, 44 }, text = "Renewed at", align = "right" },
    Note "lbl_shuaxin02" { rect = { 356, 10, 80, 44 }, align = "left", sample = "05:00" },
    Small "btn_goumai" { x = 436, y = 10, text = "Buy" },
    Left { rect = { 20, 68, 150, 44 }, text = "Sweep orders" },
    Left "lbl_saodangling02" { rect = { 170, 68, 80, 44 }, font = 22, color = "deep_red", sample = "3" },
    Small "btn_saodang" { x = 436, y = 68, text = "Sweep" },
}

local Orders = Canvas { x = 608, size = { 640, 604 }, skin = "panel", color = "ink",
    Occupier,
    Box "cav_tips" { rect = { 34, 34, 572, 136 }, visible = false, RichText "tbh_tips" { rect = { 24, 32, 536, 90 } } },
    Repeats,
    Note "lbl_zhengzhan_no" { rect = { 28, 370, 584, 44 }, font = 20, text = "This stage is fought only once.", visible = false },
    Divider { rect = { 40, 468, 560, 12 } },
    Left { rect = { 48, 516, 50, 40 }, text = "Cost" },
    Image { rect = { 98, 516, 40, 40 }, skin = "main/order" },
    Left "lbl_xhtili" { rect = { 142, 516, 50, 40 }, font = 24, sample = "6" },
    PlainButton "btn_budui" { rect = { 216, 506, 170, 60 }, text = "Formation" },
    Badge "img_buduitixing" { right = 246, y = 498 },
    Button "btn_xiayiye" { rect = { 402, 506, 196, 60 }, text = "Fight", font = 28 },
    -- Last, so that the enemies' cards lie on top.
    Box { rect = { 34, 184, 572, 132 }, Left { rect = { 20, 44, 120, 44 }, text = "Enemies", color = "deep_red" } },
    Canvas "cav_difang" { rect = { 203, 192, 395, 100 } },
}

return Screen { skin = "backdrop",
    Image { skin = Three("page_bar", 8), rect = { 0, 0, 1280, 76 } },
    Title "lbl_zhang" { y = 11, width = 440, sample = "The Yellow Turbans" },
    BackButton "btn_fanhui" { x = 20, y = 9 },
    Stamina(),
    BareButton "btn_tianjiatili" { rect = { 1112, 15, 40, 40 }, skin = "main/plus" },
    CloseButton "btn_guanbi" { right = 20, y = 11 },
    Canvas "cav_xinxi" { rect = { 0, 76, 1280, 644 }, Orders { y = 16 }, Place { y = 16 } },
    Panel "cav_jiangli" { size = { 760, 300 }, visible = false, pad = 48, gap = 24,
        Heading { text = "What an occupier gains" },
        RichText "tbh_jiangli" { height = "fill" },
    },
}
