-- The panel that says what occupying a stage brings.
local PvEFightOtherAwardUI = {}
PvEFightOtherAwardUI.__index = PvEFightOtherAwardUI

local TEXT = "The first lord to win all five stars occupies a stage.<br/><br/>" ..
             "Once a day, its occupier may levy two more tries there."

function PvEFightOtherAwardUI.ShowFromCSharp(canvas)
    canvas:GetUI("tbh_jiangli"):SetHtmlText("<f size='24' color='FF2A211C' anchor='taCENTER'>" .. TEXT .. "</f>")
    return setmetatable({canvas = canvas}, PvEFightOtherAwardUI)
end

function PvEFightOtherAwardUI:Hide()
    self.canvas.Visible = false
end

return PvEFightOtherAwardUI
