-- What the panels about one piece of equipment are made of.
local Shelf = require "common/shelf"

local Piece = { Small = Shelf.Small, Name = Shelf.Name }

-- It stands beside the piece's card, and is as high.
Piece.Panel = Window { width = 400, height = 590, pad = { 32, 48, 32, 32 }, gap = 12 }

-- The sparks of a success.
Piece.Sparks = Image { size = 2, visible = false,
    skin = { style = "SPRITE", sprite = "@tarvex/effect/ui_zhuangbei_huohua/output/ui_zhuangbei_huohua.xml||ui_zhuangbei_huohua|0" } }

-- The frame of a list of equipment. Code moves "img_select" from row to row, starting at `x`, `y`.
function Piece.ChooseList(x, y, parts)
    return Canvas { size = { x + 416 + 36, y + 480 + 34 }, skin = "panel", touch = true,
        Image { rect = { x - 4, y - 4, 424, 488 }, skin = "inset" },
        Note "lbl_noitem" { rect = { x, y + 60, 416, 40 }, text = "Nothing here. Look under the other tabs.", visible = false },
        Scroll "scl_zhuangbeiliebiao" { rect = { x, y, 416, 480 } },
        Image "img_select" { rect = { x, y, 416, 160 }, skin = Nine("cell_focus", 16), visible = false },
        parts,
        CloseButton "btn_guanbi" { right = -14, y = -14 },
    }
end

Piece.CHOOSE_TABS = { { "tbn_yuanfen", "Fated" }, { "tbn_weizhuang", "Spare" }, { "tbn_zhuang", "Worn" } }

-- The bonuses for some number of a suit's pieces, two to a line.
function Piece.SuitBonuses(lines)
    return Canvas { size = { 316, 54 + 28 * lines }, color = "soft_ink",
        Image { rect = { 0, 0, 316, 48 + 28 * lines }, skin = "row" },
        Piece.Small "lbl_tiaojian05" { rect = { 12, 8, 290, 28 }, sample = "2-piece bonus" },
        Each(2 * lines, function(i)
            local stem, x, y = "lbl_shuxing" .. ("abcdef"):sub(i, i), i % 2 == 1 and 12 or 164, 10 + 28 * math.ceil(i / 2)
            return { Piece.Small(stem .. "0501") { rect = { x, y, 80, 26 }, font = 18, sample = "Attack" },
                     Piece.Small(stem .. "0502") { rect = { x + 80, y, 66, 26 }, font = 18, sample = "+30" } }
        end),
    }
end

return Piece
