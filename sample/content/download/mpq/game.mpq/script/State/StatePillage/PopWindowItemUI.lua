-- Announces what the player has composed.
local Notice = require("script.common.Notice")

local PopWindowItemUI = {}

function PopWindowItemUI.new()
    return PopWindowItemUI
end

function PopWindowItemUI.announce(text)
    return Notice.open("Composed", "<br/>" .. Notice.escape(text), "PopWindowItemUI").form
end

--- `args` is an array of the kind, the row, the text and the new id. Returns the form.
function PopWindowItemUI:Show4Charp(args)
    return PopWindowItemUI.announce(args[2])
end

return PopWindowItemUI
