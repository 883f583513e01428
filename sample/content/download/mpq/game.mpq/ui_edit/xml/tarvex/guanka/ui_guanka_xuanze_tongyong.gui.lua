-- The campaign: the map of a chapter, and over it the choice of a difficulty. One of the two shows.
local Stamina = require "stamina"

local DIFFICULTIES = {
    { name = "easy", text = "Normal", sight = "stage_101", note = "Where every lord begins.", head = -210 },
    { name = "normal", text = "Hard", sight = "stage_103", note = "Stronger foes, richer spoils.", head = -230 },
    { name = "hard", text = "Heroic", sight = "stage_203", note = "No road leads here yet.", head = -270 },
}
local CARD_WIDTH, CARD_STEP = 340, 384

-- The game lifts the lord's head by `head` from the top of the card that shows, so that card begins as far down.
local function Choice(difficulty, i)
    local x = 86 + (i - 1) * CARD_STEP
    local cardTop = 96 - difficulty.head
    return {
        Panel { rect = { x, 170, CARD_WIDTH, 470 }, pad = { 24, 36 }, gap = 10,
            Canvas { size = { 280, 252 }, Image { size = { 240, 216 }, skin = "icons/guanka/StagePNG/" .. difficulty.sight } },
            Note { text = difficulty.note, font = 20 },
            PlainButton("btn_" .. difficulty.name) { text = difficulty.text, font = 26, size = { 240, 60 }, disabled = "button" },
        },
        Canvas("cav_select_" .. difficulty.name) { rect = { x, cardTop, CARD_WIDTH, 660 - cardTop }, visible = false, touch = false,
            Canvas "cav_head" { size = { 80, 96 }, y = difficulty.head, Image "player_head" { size = "fill" } },
            Label "lbl_stage" { x = 12, right = 12, bottom = 46, height = 28, font = 18, color = "deep_red" },
        },
    }
end

local function Arrow(name, y, picture)
    return Canvas("cav_" .. name) { rect = { 1180, y, 72, 72 }, BareButton("btn_" .. name) { size = "fill", skin = picture } }
end

local Chests = Canvas "cav_tongguanbaoxiang" { skin = "panel_dark", rect = { 380, 596, 520, 112 },
    Image "img_guang" { size = "fill", skin = "icon_focus", visible = false },
    Image { rect = { 30, 38, 36, 36 }, skin = "commontv/ui_gguanqia_xq_xing" },
    Label "lbl_xingshujindu" { rect = { 68, 38, 76, 36 }, font = 22, color = "light_gold", align = "left", sample = "3/10" },
    Gauge "gag_star" { rect = { 148, 72, 330, 20 }, fill = "gauge_gold" },
    Each({ 0.3, 0.6, 0.97 }, function(share, i)
        return Image("img_baoxiang00" .. i) { rect = { 116 + math.floor(330 * share), 12, 64, 64 }, skin = "guanka/ui_guanka_tongguanjiangli001" }
    end),
    Badge "img_baoxiangtixing" { right = 0, y = 0, visible = false },
    BareButton "btn_tongguanbaoxiang" { size = "fill" },
}

local BAR = Image { skin = Three("page_bar", 8), rect = { 0, 0, 1280, 76 } }

return Screen {
    Screen "cav_beijing" { visible = false,
        Scroll "scl_xuanguan" { horizontal = true, rect = { 0, 0, 1280, 720 } },
        Screen "cav_flag" { touch = false },
        BAR,
        Title "lbl_zhang" { y = 11, width = 440, sample = "The Yellow Turbans" },
        Arrow("shangyiye", 240, "guanka/arrow_up"),
        Arrow("xiayiye", 440, "guanka/arrow_down"),
        Chests,
    },
    Screen "cav_select" { skin = "backdrop", BAR, Title { text = "Campaign", y = 11 }, Each(DIFFICULTIES, Choice) },
    BackButton "btn_fanhui" { x = 20, y = 9 },
    Stamina(),
    CloseButton "btn_guanbi" { right = 20, y = 11 },
}
