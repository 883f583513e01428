-- A page of the hero detail form: the header that they all share, on the right, and the page's own content.
-- The names of the header's controls that differ between pages are `card`, `name`, `gauge` and `tip_area`.
-- The other children go into the room between the tabs and the card, which is 720 x 616.
local CARD = { x = 900, y = 96, width = 360, height = 560 }
local FOOT = CARD.y + CARD.height + 8

local Arrow = BareButton { y = CARD.y + 290, size = { 56, 72 } }

return function(page)
    local content = { rect = { 164, 90, 720, 616 } }
    for i, child in ipairs(page) do content[i] = child end

    -- The form has its pages at (290, 120), since the client's shade over one fits the screen from there.
    return Screen { x = -290, y = -120,
        Canvas(page.card or "cav_wujiangkapaidi") {
            rect = { CARD.x, CARD.y, CARD.width, CARD.height },
            sample = { File { file = "wujiang/ui_wujiang_xinxi_wujiang", size = "fill" } },
        },
        Canvas { rect = { CARD.x + 20, CARD.y + 430, 320, 40 }, touch = false, color = "light_gold",
            Label { rect = { 60, 0, 80, 34 }, text = "Power", font = 22, align = "left" },
            Label "lbl_zhanlizhi" { rect = { 150, 0, 120, 34 }, visible = false },
            Canvas "cav_zhanlizhi" { rect = { 150, 4, 200, 44 } },
        },
        Canvas { rect = { CARD.x, FOOT, CARD.width, 42 }, skin = Nine("ui_guanka_tongyongbantouming85", 16),
            Label(page.name or "lbl_wujiangmingzi") { x = 14, width = 170, font = 20, align = "left", sample = "Guan Yu" },
            Gauge(page.gauge or "gag_exp2") { right = 12, size = { 160, 20 }, font = 16, fill = "gauge_green", sample = "Lv.12" },
        },
        Canvas(page.tip_area or "cav_chumoquyu") { rect = { CARD.x, FOOT - 20, CARD.width, 76 } },
        Arrow "btn_shangyige" { x = CARD.x - 12, icon = "wujiang/previous" },
        Arrow "btn_xiayige" { x = CARD.x + CARD.width - 44, icon = "wujiang/next" },
        Canvas "cav_page" (content),
        page.above or false,
    }
end
