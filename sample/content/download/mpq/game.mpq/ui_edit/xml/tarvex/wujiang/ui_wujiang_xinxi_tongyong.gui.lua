-- The hero detail form. Its pages cover the whole screen, and let touches through to what lies here.
local SideTab = Toggle { size = { 138, 64 }, skin = "button_plain", down = "button", disabled = "button_down",
    color = "parchment", checked_color = "light_gold", font = 22 }

local function tab(name, text, dot)
    return Canvas { size = { 138, 64 }, SideTab(name) { text = text }, dot and Badge(dot) { right = -6, y = -6, visible = false } or false }
end

local Host = Screen { x = 0, y = 0, visible = false }

return Page { close = "btn_guanbi",
    Toggle "tbn_property" { y = 11, size = { 360, 48 }, skin = "title", down = "title", font = 26, text = "Hero",
        color = "light_gold", checked_color = "light_gold" },
    PlainButton "btn_bangzhu" { right = 84, y = 11, size = 48, text = "?" },
    Column { x = 14, y = 96, width = 138, gap = 10,
        tab("tbn_shuxing", "Attributes"),
        tab("tbn_jineng", "Skills"),
        tab("tbn_yuanfen", "Relations", "img_yftixing"),
        tab("tbn_suicong", "Attendants", "img_sctixing"),
        tab("tbn_xiulian", "Practice"),
        tab("tbn_juexing", "Awaken", "img_jxtixing"),
    },
    Screen "cav_nr" { x = 290, y = 120, Screen "cav_neirong" { sample = { File { file = "wujiang/ui_wujiang_xinxi_neirong003", size = "fill" } } } },
    -- New stars fly to a point that the client measures from this host: its place puts that on the card's stars.
    Host "cav_practice" { x = -237, y = -112 },
    Host "cav_xl01",
    Host "cav_juexing",
    Canvas "cav_star" { rect = { 1190, 206, 32, 140 }, touch = false, visible = false },
    Image "img_shengxingtx" { rect = { 820, 256, 32, 32 }, skin = false, visible = false },
    Canvas "img_zhe" { rect = AroundPage(), skin = Fill("50000000"), visible = false },
}
