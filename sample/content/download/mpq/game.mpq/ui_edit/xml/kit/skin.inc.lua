-- The palette and the shared pictures, by name.
local Node = require "kit/node"

local Skin = {}

local PALETTE = {
    ink = "2A211C", soft_ink = "4A3B31", parchment = "EFE2C2", shade = "D9C59A", vermilion = "B8352A", deep_red = "7E2019",
    gold = "D4A94F", light_gold = "F2DB96", dark_gold = "8F6B26", ivory = "FBF6E6", jade = "2F7D4A", white = "FFFFFF",
    black = "000000",
}

-- A name of the palette, RRGGBB or AARRGGBB, as AARRGGBB.
function Skin.color(element, color)
    local digits = PALETTE[color] or color
    if not digits:find("^%x+$") or #digits ~= 6 and #digits ~= 8 then
        Node.fail(element, "there is no colour '" .. color .. "'")
    end
    return #digits == 6 and "FF" .. digits or digits
end

-- "main/coin" is "tarvex/main/coin.png", and a bare name lies in "common".
function Skin.file(picture)
    return "tarvex/" .. (picture:find("/") and "" or "common/") .. picture .. ".png"
end

function Stretched(picture) return { style = "IMAGE_STYLE_BACK_4", img = picture and Skin.file(picture) } end
function Centered(picture) return { style = "IMAGE_STYLE_BACK_4_CENTER", img = picture and Skin.file(picture) } end
function Nine(picture, clip) return { style = "IMAGE_STYLE_ALL_9", img = Skin.file(picture), clip = clip } end
function Three(picture, clip) return { style = "IMAGE_STYLE_H_012", img = Skin.file(picture), clip = clip } end
function Fill(color) return { style = "COLOR", bgc = color } end

local SLICED = {}
for clip, names in pairs { [32] = "panel panel_dark", [20] = "frame", [12] = "inset row input",
                           [16] = "button button_down button_plain button_plain_down button_disabled tab tab_on bubble" } do
    for name in names:gmatch("%S+") do SLICED[name] = Nine(name, clip) end
end
for clip, names in pairs { [40] = "title", [12] = "divider", [10] = "gauge gauge_red gauge_gold gauge_green" } do
    for name in names:gmatch("%S+") do SLICED[name] = Three(name, clip) end
end

-- The attributes of a skin's element in the file.
function Skin.attributes(element, skin)
    if type(skin) == "string" then return SLICED[skin] or Stretched(skin) end
    return Node.merge(skin, { bgc = skin.bgc and Skin.color(element, skin.bgc) })
end

return Skin
