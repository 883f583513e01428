-- One constructor for each kind of element that the format has.
local Node = require "kit/node"
local Skin = require "kit/skin"

local LINE_HEIGHT = 1.4
-- The font's letters are about this wide for their size. It only sizes texts that are given no width.
local LETTER_WIDTH = 0.58
local EMPTY_TEXT_LETTERS = 8
local PLACEHOLDER = Fill "283070C0"
local ACROSS = { left = "L", center = "C", right = "R" }
local DOWN = { top = "T", center = "C", bottom = "B" }
local DIRECTIONS = { right = "LEFT_2_RIGHT", left = "RIGTH_2_LEFT", down = "TOP_2_BOTTOM", up = "BOTTOM_2_TOP" }

local TEXT = { text = "string", font = "number", valign = "string", outline = "string false" }
local BUTTON = Node.merge(TEXT, { down = "string table false", disabled = "string table false", icon = "string" })

-- What a text shows. In a preview that is its sample, or else its name if it would be blank.
local function shownText(e, blank)
    if not Node.preview then return e.text or "" end
    return type(e.sample) == "string" and e.sample or e.text or blank or e.name or ""
end

local function textAttributes(e, colorName, blank)
    return {
        text = shownText(e, blank), textFont = "Song," .. e.font .. ",0", [colorName] = Skin.color(e, e.color),
        text_anchor = Node.choose(e, "align", ACROSS, e.align or "center") .. "_"
            .. Node.choose(e, "valign", DOWN, e.valign or "center"),
        textBorderAlpha = e.outline and 100 or 0, textBorderColor = e.outline and Skin.color(e, e.outline) or nil,
    }
end

local function sizeByText(e)
    local text = e.text or type(e.sample) == "string" and e.sample
    local letters = text and #text:gsub("[\128-\191]", "") or EMPTY_TEXT_LETTERS
    e.natural = { width = math.ceil(letters * e.font * LETTER_WIDTH), height = math.ceil(e.font * LINE_HEIGHT) }
    e.stretches = true
end

local function sizeByLines(e)
    sizeByText(e)
    e.natural = { width = math.min(e.natural.width, 20 * e.font), height = e.natural.height * e.lines }
end

-- A container that code cannot find, with nothing in it that could be touched, lets touches through to what is behind.
local function wantsTouches(e)
    if e.touch ~= nil then return e.touch end
    if e.kind.touchable or e.name and e.kind.tag == "UECanvas" then return true end
    for _, child in ipairs(e.children) do
        if wantsTouches(child) then return true end
    end
    return false
end

-- Makes a kind of container; `prepare` may add children of its own.
local function container(properties, prepare)
    return Node.kind {
        tag = "UECanvas", properties = Node.merge({ touch = "boolean" }, properties),
        prepare = function(e)
            if prepare then prepare(e) end
            e.stretches = e.flow == "row" or e.flow == "column"
            if Node.preview and e.name and #e.children == 0 and e.skin == nil then e.skin = PLACEHOLDER end
        end,
        write = function(e) return { enable = wantsTouches(e), enable_childs = wantsTouches(e) } end,
    }
end

Canvas = container {}

Scroll = Node.kind {
    tag = "UEScrollPan", touchable = true, properties = { horizontal = "boolean" },
    prepare = function(e)
        e.flow = e.flow or e.columns and "grid" or e.horizontal and "row" or "column"
        if Node.preview and #e.children == 0 and e.skin == nil then e.skin = PLACEHOLDER end
        if #e.children == 0 then return end
        -- The game scrolls only as far as the largest child reaches, so one holds all the others.
        local across = e.horizontal and "height" or "width"
        e.children = { Canvas { x = 0, y = 0, [across] = "fill", touch = true, flow = e.flow, gap = e.gap, pad = e.pad,
                                align = e.align, columns = e.columns, e.children } }
        e.flow, e.pad = "free", nil
    end,
    write = function(e) return { EnableScrollH = e.horizontal == true, EnableScrollV = not e.horizontal, BorderSize = 0 } end,
}

File = Node.kind {
    tag = "UEFileNode", touchable = true, properties = { file = "string" },
    write = function(e) return { fileName = e.file and "xml/tarvex/" .. e.file .. ".gui.xml" or "" } end,
}

Image = Node.kind {
    tag = "UEImageBox", properties = { stretches = "boolean" },
    prepare = function(e)
        if Node.preview and type(e.sample) == "string" then e.skin = e.sample end
        if e.skin == nil then e.skin = Node.preview and PLACEHOLDER or Stretched() end
    end,
    write = function() return {} end,
}

Label = Node.kind {
    tag = "UELabel", properties = TEXT, prepare = sizeByText,
    write = function(e) return textAttributes(e, "textColor") end,
} { font = 20 }

Text = Node.kind {
    tag = "UETextBox", properties = { text = "string", font = "number", outline = "string", lines = "number" },
    prepare = sizeByLines,
    write = function(e)
        return { Text = shownText(e), text_size = e.font, textColor = Skin.color(e, e.color),
                 text_shadow_alpha = e.outline and 0.5 or 0, text_shadow_dcolor = e.outline and Skin.color(e, e.outline) }
    end,
} { font = 20, lines = 2 }

RichText = Node.kind {
    tag = "UETextBoxHtml", properties = { font = "number", lines = "number" }, prepare = sizeByLines,
    write = function(e)
        local markup = '<f size="%d" color="%s">%s</f>'
        return { HtmlText = Node.preview and markup:format(e.font, Skin.color(e, e.color), shownText(e)) or nil }
    end,
} { font = 20, lines = 2 }

Input = Node.kind {
    tag = "UETextInput", touchable = true, properties = { text = "string", font = "number", password = "boolean" },
    prepare = sizeByText,
    write = function(e)
        return { Text = shownText(e), textFontSize = e.font, textColor = Skin.color(e, e.color), isPassword = e.password }
    end,
} { font = 22 }

Gauge = Node.kind {
    tag = "UEGauge", properties = Node.merge(TEXT, { fill = "string table", direction = "string" }),
    prepare = function(e) e.natural, e.stretches = { width = 200 }, true end,
    write = function(e)
        local direction = { render_orientation = Node.choose(e, "direction", DIRECTIONS, e.direction) }
        return Node.merge(textAttributes(e, "textColor", ""), direction), { custom_layout_up = e.fill }
    end,
} { height = 20, skin = "gauge", fill = "gauge_green", direction = "right", font = 14, color = "ivory", outline = "ink" }

local function writeButton(e)
    local icon = e.icon and Skin.file(e.icon) or ""
    local face = { imageTextUp = icon, imageTextDown = icon, imageOffsetX = "", imageOffsetY = "" }
    return Node.merge(textAttributes(e, "unfocusTextColor", ""), face),
           { layout_down = e.down or e.skin, disable_layout = e.disabled }
end

-- These two have no look of their own; see the pieces.
BareButton = Node.kind { tag = "UEButton", touchable = true, properties = BUTTON, write = writeButton } {
    font = 22, color = "light_gold",
}

Toggle = Node.kind {
    tag = "UEToggleButton", touchable = true,
    properties = Node.merge(BUTTON, { checked = "boolean", checked_color = "string" }),
    write = function(e)
        local attributes, skins = writeButton(e)
        attributes.isChecked, attributes.focusTextColor = e.checked == true, Skin.color(e, e.checked_color)
        return attributes, skins
    end,
} { font = 22, color = "light_gold", checked_color = "ivory" }

return { container = container }
