-- The skin's ready-made pieces, built from the elements.
local Node = require "kit/node"
local container = require("kit/elements").container

local SCREEN = { 1280, 720 }
local PLATE_WIDTH, PLATE_ENDS = 320, 110

-- Calls `make(item, index)` for each item of a list, or for 1 to a count, and gives the list of the results.
function Each(items, make)
    local made = {}
    for i = 1, tonumber(items) or #items do made[i] = make(tonumber(items) and i or items[i], i) end
    return made
end

-- Arranging

Row = Canvas { flow = "row", gap = 16, justify = "center" }
Column = Canvas { flow = "column", gap = 12 }
Grid = Canvas { flow = "grid", gap = 12 }
Space = Canvas { size = "fill" }
Screen = Canvas { size = SCREEN }

-- The `rect` of what dims a page from `top` down, with all that a wider or taller screen shows around the page.
function AroundPage(top)
    local width, height = SCREEN[1], SCREEN[2]
    top = top or -height / 4
    return { -width / 2, top, 2 * width, height * 5 / 4 - top }
end

-- Surfaces

Panel = Column { skin = "panel", pad = 32, color = "ink", touch = true }
DarkPanel = Panel { skin = "panel_dark", color = "light_gold" }
Well = Column { skin = "inset", pad = 12, color = "ink" }
Card = Column { skin = "row", pad = 12, gap = 6, color = "ink" }
Bubble = Column { skin = "bubble", pad = 16, color = "ink" }
Frame = Canvas { skin = "frame", size = 104 }
Divider = Image { skin = "divider", height = 12, stretches = true }
Badge = Image { skin = "badge", size = 24, right = -8, y = -8 }

-- Texts

Heading = Label { font = 24, color = "deep_red" }
Note = Label { font = 17, color = "soft_ink" }

-- Buttons

Button = BareButton { size = { 200, 52 }, skin = "button", down = "button_down", disabled = "button_disabled" }
PlainButton = Button { skin = "button_plain", down = "button_plain_down" }
CloseButton = BareButton { size = 48, skin = "close", down = "close_down" }
BackButton = BareButton { size = { 84, 52 }, skin = "button", down = "button_down", icon = "back" }
Tab = Toggle { size = { 150, 48 }, skin = "tab", down = "tab_on" }
Tabs = Row { gap = 4, justify = "start" }
Check = Toggle { size = 36, skin = "check", down = "check_on" }

-- Pieces whose name goes to the element inside them, which is the one that code wants. What `make` gives lies below the
-- children that the source writes.

local function around(properties, make)
    return container(properties, function(e)
        local made = make(e)
        for _, child in ipairs(e.children) do table.insert(made, child) end
        e.children = made
        e.name, e.sample = nil, nil
    end)
end

-- A caption on the title plate.
Title = around({ text = "string" }, function(e)
    local label = Label { name = e.name, text = e.text, sample = e.sample, font = 26, color = "light_gold", size = "fill" }
    e.width = e.width or math.max(PLATE_WIDTH, #(e.text or e.sample or "") * 15 + PLATE_ENDS)
    return { Image { skin = "title", size = "fill" }, label }
end) { name = "lbl_title", height = 48 }

-- A scroll pane in a well.
List = around({ horizontal = "boolean" }, function(e)
    local pane = Scroll { name = e.name, horizontal = e.horizontal, gap = e.gap, columns = e.columns, size = "fill",
                          e.children }
    e.children = {}
    return { pane }
end) { skin = "inset", pad = 10, gap = 6, size = "fill", color = "ink" }

-- A text input in its box.
Field = around({ text = "string", font = "number", password = "boolean" }, function(e)
    return { Input { name = e.name, text = e.text, sample = e.sample, font = e.font, password = e.password, size = "fill" } }
end) { skin = "input", flow = "row", pad = { 12, 0 }, height = 44, color = "ink" }

-- An amount after its currency's picture.
Cost = around({ icon = "string", text = "string", font = "number" }, function(e)
    return { Image { skin = e.icon, size = 32 },
             Label { name = e.name, text = e.text, sample = e.sample, font = e.font, align = "left" } }
end) { flow = "row", gap = 6, justify = "center", icon = "main/ingot", font = 22, sample = "1000" }

-- A caption on the left and its value on the right.
Stat = around({ text = "string", font = "number" }, function(e)
    return { Label { text = e.text, font = e.font, align = "left" },
             Label { name = e.name, sample = e.sample, font = e.font, align = "right", width = "fill" } }
end) { flow = "row", font = 20, sample = "100" }

-- Whole windows and pages

local FRAME = { title = "string table", close = "string" }

local function addTitle(e, y)
    if not e.title then return end
    table.insert(e.children, (Node.is(e.title) and e.title or Title { text = e.title }) { y = y })
end

Window = container(FRAME, function(e)
    e.width = e.width or 560
    e.pad = e.pad or { 40, e.title and 52 or 36, 40, 36 }
    addTitle(e, -20)
    if e.close then table.insert(e.children, CloseButton(e.close) { right = -14, y = -14 }) end
end) { skin = "panel", flow = "column", gap = 16, color = "ink", touch = true }

Page = container(Node.merge(FRAME, { back = "string false" }), function(e)
    table.insert(e.children, 1, Image { skin = Three("page_bar", 8), x = 0, y = 0, width = "fill", height = 76 })
    addTitle(e, 11)
    if e.back then table.insert(e.children, BackButton(e.back) { x = 20, y = 9 }) end
    if e.close then table.insert(e.children, CloseButton(e.close) { right = 20, y = 11 }) end
end) { size = SCREEN, skin = "backdrop", flow = "column", gap = 12, pad = { 32, 92, 32, 24 }, back = "btn_fanhui" }
