-- What the bag, the smithy and their popups are made of.
local Shelf = {}

Shelf.Small = Label { font = 20, align = "left" }
-- Code gives it a quality's colour, which needs the outline on parchment.
Shelf.Name = Label { font = 24, align = "left", outline = "ink", sample = "Green Dragon Blade" }

-- The client places the rows 127 apart.
local CELL = { 477, 127 }

-- A page with `tabs`, each a name, a caption and perhaps a child, beside a grid of two columns.
function Shelf.Page(title, grid, tabs, nothing)
    return Page { title = title, close = "btn_guanbi",
        Column { x = 32, y = 116, width = 170, gap = 10, Each(tabs, function(tab)
            return Canvas { size = { 170, 60 },
                Toggle(tab[1]) { size = "fill", text = tab[2], skin = "button_plain", down = "button", disabled = "button_down" },
                tab[3] or false }
        end) },
        Panel { rect = { 210, 92, 1038, 612 }, flow = "free",
            Image { rect = { 32, 32, 974, 548 }, skin = "inset" },
            Scroll(grid) { rect = { 42, 42, 2 * CELL[1], 528 } },
            Divider "img_zhezhao1" { rect = { 369, 28, 300, 12 }, visible = false },
            Divider "img_zhezhao2" { rect = { 369, 572, 300, 12 }, visible = false },
            Heading "lbl_noitem" { rect = { 42, 280, 954, 40 }, text = nothing, color = "soft_ink" },
            Image "bag_select" { rect = { 30, 30, 978, 552 }, skin = Nine("cell_focus", 16), visible = false },
            Image "img_select" { x = 0, y = 0, size = CELL, skin = Nine("cell_focus", 16), visible = false },
        },
        Image "img_mask" { rect = AroundPage(76), skin = Fill("70000000"), visible = false },
    }
end

-- A cell of that grid. Code puts the icon at its left.
function Shelf.Cell(parts)
    return Canvas { size = CELL, color = "ink",
        Canvas "cav_jiangli" { rect = { 4, 2, CELL[1] - 8, CELL[2] - 8 }, skin = "row", touch = true,
            Canvas { size = "fill", touch = false, Shelf.Name "lbl_name" { rect = { 104, 8, 350, 34 } }, parts } },
    }
end

-- The icon, name, count and price of a stack.
function Shelf.StackHead()
    return Canvas { width = "fill", height = 104,
        Frame { x = 0, y = 0, size = 96, Canvas "cav_wupin" { rect = { 8, 8, 80, 80 } } },
        Shelf.Name "lbl_wupinming" { rect = { 112, 0, 290, 34 }, font = 26 },
        Shelf.Small { rect = { 112, 38, 120, 28 }, text = "You have" },
        Shelf.Small "lbl_yongyou02" { rect = { 232, 38, 160, 28 }, color = "deep_red", sample = "12" },
        -- Its texts begin with a space.
        Shelf.Small "lbl_chushoudanjia01" { rect = { 107, 68, 280, 28 }, text = " Sells for" },
        Image "img_jinbi" { rect = { 232, 68, 28, 28 }, skin = "main/coin" },
        Shelf.Small "lbl_chushoudanjia02" { rect = { 266, 68, 126, 28 }, sample = "200" },
    }
end

return Shelf
