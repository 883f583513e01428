-- What a form's help button opens. The client registers the window for the back key.
local Notice = require("script.common.Notice")

local HelpInfoUINew = {}

--- By the folder of the form's layout.
local TOPICS = {
    buzhen = "Drag a hero onto a place in the formation. Heroes in the middle rank may be called out to duel.",
    wujiang = "Heroes grow stronger with levels, stars and equipment. Tap a card to see its hero.",
}
local GENERAL = "Tap a button to use it, and drag a list to scroll it. The back key closes the window on top."

function HelpInfoUINew.new()
    return {}
end

function HelpInfoUINew:Show(layoutPath)
    local window = Notice.open("Help", "<br/>" .. (TOPICS[layoutPath:match("([^/]+)/[^/]+$")] or GENERAL))
    -- The client has switched the formation's models off for as long as help shows.
    if Formation3DManager and Formation3DManager.IsNeedDispose then
        window.form.eventClose:Add(function() Formation3DManager.Instance.Clickable = true end)
    end
    window.key = "HelpInfoUINew"
    return window
end

return HelpInfoUINew
