-- The practice page of the hero detail form, which the sample leaves out.
local LeftOut = require("script.common.LeftOut")

local TabPractice = {}

function TabPractice.Show(form, host, hero)
    form.root:GetUI("tbn_property"):SetButtonText("Practice")
    local frame = host:GetChildAt(0)
    frame:GetUI("img_hero"):SetImage(LoaderUtils.LoadImage("/icons/hero/img/", hero.heroConfig.img), nil)
    frame:GetUI("lbl_hero").Text = hero.heroConfig.Name
    local panel = LeftOut.page("missions",
        "This is where a hero would practise between battles. The sample has no practice: Art of War from the campaign and better equipment make a hero stronger.")
    -- Between the tabs and the hero. The host does not lie at the screen's corner.
    panel:SetLocation(-host.X - 196, -host.Y)
    frame:AddChild(panel)

    local page = {}
    function page:Hide() panel:RemoveFromParent(true) end
    function page:setCurrentBtn(_flag) end
    function page:OnKeyUp(_key) form:subViewBtnSelect(false) end
    return page
end

return TabPractice
