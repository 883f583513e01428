-- The hero list. The client captions the side tabs anew for each section.
local HeroList = require "hero_list"

local GRID = { x = 290, y = 180, width = 2 * HeroList.CELL[1], height = 2 * HeroList.CELL[2] }
-- The client counts the focus frame's place from a point this far before the grid.
local FOCUS = { x = 187, y = 43 }
local SECTIONS = { { "tbn_wjttd", "My heroes" }, { "tbn_wjtj", "Atlas" }, { "tbn_jxlb", "Awakening" }, { "tbn_tjwj", "Line-ups" } }

local function Member(n)
    return Canvas { size = { 160, 132 },
        Canvas("cav_touxiang" .. n) { y = 4, size = 88 },
        Image("img_leixing" .. n) { rect = { 14, 60, 34, 34 } },
        Label("lbl_dengji" .. n) { y = 98, size = { 160, 30 }, font = 20, sample = "Sun Shangxiang" },
        BareButton("btn_wujiang" .. n) { size = "fill" },
    }
end

local function Rank(caption, first, last)
    return Row { justify = "start", pad = { 20, 0 },
        Heading { text = caption, width = 110, align = "left" },
        Each(last - first + 1, function(i) return Member(first + i - 1) end) }
end

local GridWell = Well { rect = { GRID.x - 6, GRID.y - 6, GRID.width + 12, GRID.height + 12 } }

local LineUps = Canvas "cav_tuijianwujiang" { size = "fill", visible = false,
    GridWell,
    HeroList.SideTabs { { "tbn_zhenrong1", "Brothers of Shu" }, { "tbn_zhenrong2", "Five Tigers" }, { "tbn_zhenrong3", "Red Cliffs" } },
    Column { rect = { GRID.x, GRID.y + 16, 680, 450 }, gap = 20, Rank("Leader", 1, 1), Rank("Core", 2, 4), Rank("Support", 5, 7) },
    RichText "tbh_zlsm" { rect = { 620, 226, 340, 90 }, sample = "Strong arms in front, wits behind." },
    DarkPanel { rect = { 980, GRID.y + 16, 216, 448 }, pad = { 16, 48 }, gap = 14, color = "light_gold",
        Label { text = "You own" },
        Label "lbl_shuliang" { font = 44, height = 56, sample = "5" },
        Canvas "cav_5xingbaoxiang" { size = 140,
            Image "img_effect" { size = 140, skin = "wujiang/glow", visible = false },
            Image "img_5xingbaoxiang" { size = 104, skin = "wujiang/chest_shut", visible = false },
            Image "img_kai" { size = 104, skin = "wujiang/chest_open", visible = false },
        },
        Note { text = "Gather five", color = "parchment" },
        Note { text = "to open the chest", color = "parchment" },
    },
}

local Edge = Image { size = { GRID.width, 12 }, x = GRID.x, skin = Three("divider", 12), visible = false }

return Page { title = "Heroes", close = "btn_guanbi",
    Panel { rect = { 32, 140, 1216, 564 } },
    GridWell,
    Heading "lbl_noitem" { rect = { GRID.x, GRID.y, GRID.width, GRID.height }, text = "Nobody", color = "soft_ink", visible = false },
    LineUps { x = 0, y = 0 },
    Row { x = GRID.x, y = 90, gap = 8, Each(SECTIONS, function(tab) return Tab(tab[1]) { size = { 190, 52 }, text = tab[2] } end) },
    HeroList.SideTabs { { "tbn_shangzhen", "In the field" }, { "tbn_suicong", "Attendants" }, { "tbn_huoban", "Partners" },
                        { "tbn_weiyong", "Idle" }, { "tbn_weide", "Not yet won" } },
    Badge "img_wytixing" { right = 1010, y = 406, visible = false },
    Scroll "scl_wujiang" { rect = { GRID.x, GRID.y, GRID.width, GRID.height } },
    Label "lbl_tishi" { rect = { GRID.x - 6, GRID.y - 6, GRID.width + 12, GRID.height + 12 }, skin = "inset", color = "ink", text = "Partners would lend the army their strength. The sample has none.", visible = false },
    Edge "img_zhezhao1" { y = GRID.y - 12 },
    Edge "img_zhezhao2" { y = GRID.y + GRID.height },
    Canvas { rect = { GRID.x - FOCUS.x, GRID.y - FOCUS.y, 1, 1 }, touch = false,
        HeroList.Frame "img_xuanzhong" { rect = { FOCUS.x, FOCUS.y, HeroList.CELL[1], HeroList.CELL[2] } } },
}
