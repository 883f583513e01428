-- The partners' page of the army's window, which the sample leaves out.
local LeftOut = require("script.common.LeftOut")

local StatePartner = {}
StatePartner.__index = StatePartner

function StatePartner.new()
    return setmetatable({uiOpen = false}, StatePartner)
end

function StatePartner:OnInit(window)
    self.panel = LeftOut.page("friends",
        "This is where heroes who stay at home would lend the army their strength. The sample has no partners: attendants, on a hero's own page, do the same for one hero.")
    window:GetUI("cav_neirong"):AddChild(self.panel)
    return self
end

function StatePartner:OnExit()
    self.panel:RemoveFromParent(true)
end

return StatePartner
