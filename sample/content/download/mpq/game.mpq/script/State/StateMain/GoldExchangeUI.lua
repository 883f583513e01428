-- What a player who is short of coins is shown. The sample sells none, so it says how they are earned.
local Notice = require("script.common.Notice")

local GoldExchangeUI = {}

function GoldExchangeUI.new()
    return {}
end

function GoldExchangeUI:Show()
    return Notice.open("Coins", "<br/>Win or sweep stages to earn coins, or sell what you do not need from the bag.", "GoldExchangeUI")
end

GoldExchangeUI.ShowWithParent = GoldExchangeUI.Show

return GoldExchangeUI
