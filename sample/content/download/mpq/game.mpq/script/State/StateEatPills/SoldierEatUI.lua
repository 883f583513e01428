-- Feeds a hero with the arts of war.
local PillWindow = require("script.State.StateEatPills.PillWindow")

local SoldierEatUI = {}

function SoldierEatUI.new()
    return {}
end

--- `args` begins with the hero.
function SoldierEatUI:Show(args)
    local hero = args[0]
    local level = hero.heroView.level
    return PillWindow.open{
        property = "exp_general",
        source = "Stages and chests give more.",
        id = hero.heroView.id,
        -- Each change brings a new view.
        state = function()
            local view = hero.heroView
            return view.name, view.level, view.exp, view.levelupExp
        end,
        advice = function()
            local highest = GameDataManager.Instance.roleData:GetMaxHeroLevel()
            if hero.heroView.level < highest then return PillWindow.HOW_TO_RISE, true end
            return ("Your own level holds your heroes at level %d."):format(highest), false
        end,
        onFed = function()
            level = PillWindow.announceLevel(level, hero.heroView.level)
        end,
    }
end

return SoldierEatUI
