-- What the hero list, its cells and the pill picker share.
local HeroList = {}

-- The client places the list's focus frame by this size, with two rows in view.
HeroList.CELL = { 460, 240 }

HeroList.Frame = Image { skin = Nine("icon_focus", 20), visible = false }

-- A dark plate, on which the colours of all qualities can be read.
HeroList.Plate = Canvas { skin = Nine("ui_guanka_tongyongbantouming85", 16) }

-- The column of tabs on the left of the panel: {name, caption} for each.
function HeroList.SideTabs(tabs)
    return Column { x = 68, y = 184, width = 196, gap = 12,
        Each(tabs, function(tab) return Tab(tab[1]) { size = { 196, 64 }, text = tab[2] } end) }
end

-- A cell of the list, with a name above a head. `parts` go beside and below the head.
function HeroList.Cell(parts)
    return Canvas "root" { size = HeroList.CELL,
        Canvas "cav_wujiang001" { size = { 448, 230 }, skin = "row",
            Canvas { size = "fill", touch = false,
                HeroList.Plate { rect = { 8, 8, 432, 44 } },
                Image "img_leixing" { rect = { 14, 11, 38, 38 }, sample = "ui_common_roudun" },
                Label "lbl_wujiangming" { rect = { 60, 8, 240, 44 }, font = 24, align = "left", color = "light_gold",
                                          sample = "Sun Shangxiang" },
                Canvas "cav_touxiang" { rect = { 16, 60, 88, 88 } },
                parts,
                HeroList.Frame "img_xuanzhong" { size = "fill" },
            },
        },
    }
end

return HeroList
