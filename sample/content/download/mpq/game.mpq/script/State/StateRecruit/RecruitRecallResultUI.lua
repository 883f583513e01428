-- Shows the portrait of a hero who has just been recruited.
local Notice = require("script.common.Notice")

local RecruitRecallResultUI = {}
RecruitRecallResultUI.__index = RecruitRecallResultUI

local LAYOUT = "/ui_edit/xml/tarvex/wujiang/ui_wujiang_zhaomu.gui.xml"

function RecruitRecallResultUI.new()
    return setmetatable({}, RecruitRecallResultUI)
end

function RecruitRecallResultUI:Show(result, isAwakened)
    local row = GameConfigManager.Instance.heroConfig:QueryAllHeroById(result.heroTemplateId)
    local root = Notice.show(LAYOUT, "RecruitRecallResultUI").form.root
    local portrait = LoaderUtils.LoadImage("/icons/hero/img/", isAwakened and row.AwakenImg or row.img)
    if portrait then root:GetUI("img_portrait"):SetImage(portrait, nil) end
    root:GetUI("lbl_name").Text = row.Name
    root:GetUI("lbl_depict").Text = row.Depict
    MusicMgr.Instance:PlayUIEffectMusic("ui_xinwujiang")
end

return RecruitRecallResultUI
