-- Offers the break that follows a hero's last advance.
local Notice = require("script.common.Notice")

local LAYOUT = "/ui_edit/xml/tarvex/tanchuang/ui_tanchuang_danxuan.gui.xml"
local TERMS = "%s%s needs level %d, %d coins, %d Advancement Pills and %d Breakthrough Elixir%s."

local SoldierBreak = {}

function SoldierBreak.new()
    return {}
end

--- `args` holds the break's row, the hero, the attributes page and, unless the player has all that it takes, a hint.
function SoldierBreak:Show(args)
    local row, hero, page, obstacle = args[0], args[1], args[2], args[3]
    local window
    local function confirm()
        window:Close()
        if obstacle then return end
        HeroSession.heroColorUp(hero.heroView.id, function() page:showJinjieEffect(hero.heroView) end)
    end
    window = Notice.show(LAYOUT, nil, confirm)

    local terms = TERMS:format(row.name_pre, hero.heroConfig.Name, row.need_level, row.need_money, row.need_med,
                               row.need_ted, row.need_ted == 1 and "" or "s")
    local warning = obstacle and "<br/><f color='FFD34141'>" .. Notice.escape(obstacle) .. "</f>" or ""
    window:setText("Break", Notice.escape(terms) .. warning)
    if not obstacle then window.form.root:GetUI("btn_queding"):SetButtonText("Break") end
    return window
end

return SoldierBreak
