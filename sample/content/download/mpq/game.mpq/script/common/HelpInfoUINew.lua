-- What a form's help button opens. The client registers the window for the back key.
local Notice = require("script.common.Notice")

local HelpInfoUINew = {}

--- By the topic that follows the layout's path, or by the folder of the layout.
local TOPICS = {
    buzhen = "Drag a hero onto a place in the formation. Heroes in the centre rank may be called out to duel.",
    wujiang = "Heroes grow stronger with levels, stars and equipment. The arrows on the card lead to the other heroes.",
    HeroProperty = "Armour protects against attacks, and resistance against strategy. Toughness makes critical strikes rarer. "
        .. "Growth is what each level adds.",
    HeroSkill = "Some heroes ride out to fight a duel. Valour keeps them from fleeing, and calm helps those who do.",
}
local GENERAL = "Tap a button to use it, and drag a list to scroll it. The back key closes the window on top."

function HelpInfoUINew.new()
    return {}
end

function HelpInfoUINew:Show(key)
    local text = TOPICS[key:match(",(.+)$")] or TOPICS[key:match("([^/]+)/[^/]+$")] or GENERAL
    local window = Notice.open("Help", "<br/>" .. text)
    window.key = "HelpInfoUINew"
    return window
end

return HelpInfoUINew
