/*
 * Runs the popup that sums up a hero, in a form with two action buttons and in one that only
 * informs. ShowUI and ShowUIDetail store the callbacks before they call Show, because OnInit goes
 * by onSelect_ to choose the details button's caption. Both adjust the buttons after that, and end
 * with the tutorial hint if one is due.
 */
#include "game/features/formation/deployment/formation_hero_brief_ui.h"

#include "game/navigation/tutorial_steps.h"
#include "game/toolkit/controls/skinning.h"

namespace tarvex::game {
namespace {

/// How far left the details button moves when it is the only one.
constexpr float kLoneButtonShift = 205;

}  // namespace

FormationHeroBriefUI::FormationHeroBriefUI(Ref<data::HeroData> hero)
    : HeroBriefForm("buzhen/ui_buzhen_wujiangjianjie", std::move(hero)) {}

void FormationHeroBriefUI::ShowUI(HeroSelect selectCallback, Action closeCallback, Action downCallback) {
    onSelect_ = std::move(selectCallback);
    onClose_ = std::move(closeCallback);
    onDown_ = std::move(downCallback);
    Show();
    SetShown("btn_xiazhen", true);
    ShowDueStep();
}

void FormationHeroBriefUI::ShowUIDetail(Action closeCallback) {
    onClose_ = std::move(closeCallback);
    Show();
    SetShown("btn_xiazhen", false);
    ui::MoveBy(Get("btn_xiangqing"), -kLoneButtonShift, 0);
    ShowDueStep();
}

void FormationHeroBriefUI::OnClose() {
    Form::OnClose();
    // The callback is taken out before it runs, so it is called once at most, even if it closes
    // the popup again.
    if (const Action onClose = std::exchange(onClose_, {})) onClose();
}

void FormationHeroBriefUI::OnInit() {
    OnTap("btn_guanbi", [this] { Close(); });
    OnTap("btn_xiangqing", [this] {
        Close();
        if (onSelect_) onSelect_(hero_);
    });
    OnTap("btn_xiazhen", [this] {
        if (onDown_) onDown_();
    });
    if (!onSelect_) CaptionAsClosing();
    // The focus starts on the details button, which is there in both forms of the popup.
    Focus().Row({"btn_xiazhen", "btn_xiangqing"}).MoveTo("btn_xiangqing");
    UpdateUI();
}

void FormationHeroBriefUI::CaptionAsClosing() const {
    const auto caption = app::LangManager::Instance().GetMessage(FORMATION, "f_hero_close");
    if (caption) SetText("btn_xiangqing", *caption);
}

void FormationHeroBriefUI::ShowDueStep() {
    // The second step also needs a hero who wears equipment; the first is enough by itself.
    if (IsStepDue("GUIDE_INDEX_EQUIP_STRENGTH") || (IsStepDue("GUIDE_INDEX_SEE_HERO") && GuideUtil::HasEquip(hero_)))
        ShowHint("pve_guide_see_hero_detail", root, root);
}

}  // namespace tarvex::game
