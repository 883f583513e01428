-- A stage's hall of fame. The sample's server knows only of its present occupier.
local Notice = require("script.common.Notice")

local PvEStageOccupyListUI = {}

function PvEStageOccupyListUI.ShowFromCSharp(form)
    local record, text = form.data, "Nobody has won all five stars here."
    if record and record.hasAllStar then
        text = ("%s, level %d,<br/>was the first to win all five stars here."):format(
            Notice.escape(record.firstAllStar), record.firstAllStarLvl)
    end
    return Notice.open("Hall of fame", "<br/>" .. text, "PvEStageOccupyListUI")
end

return PvEStageOccupyListUI
