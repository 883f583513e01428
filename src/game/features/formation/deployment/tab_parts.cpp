/*
 * Fills the labels and carries out the actions that tabs with the deployment layout share: power
 * and head counts, the way to the buff tab, and two edits of the default army. Each edit goes to
 * the session as a request and raises the scene's `NeedRefresh` beforehand, because the tabs
 * rebuild the models after a hero change only while that flag is set.
 */
#include "game/features/formation/deployment/tab_parts.h"

#include "game/features/formation/army.h"
#include "game/features/formation/formation.h"
#include "game/features/formation/scene/formation_3d_manager.h"
#include "game/features/formation/window/zhenfa_ui.h"
#include "game/session/services/formation_session.h"
#include "game/toolkit/controls/counters.h"
#include "game/toolkit/forms/comfirm_pop.h"

namespace tarvex::game {

using data::Formation;

void LetTouchesReachTheScene(ui::FormPanel& tab) {
    tab.SetTouchPassHere(true);
    for (const auto& part : {tab.root, tab.Get("cav_buzhen"), tab.Get("cav_beijing")}) part->SetTouchPassHere(true);
    tab.Get("cav_genhuan")->SetEnable(false);
}

void ShowArmyPower(const ui::Controls& tab, int power) {
    constexpr float kDigitScale = 0.6f;
    tab.SetText("lbl_zhandouli02", power);
    ui::DrawPower(tab.Get("cav_fight"), power, kDigitScale);
}

void ShowHeadcount(const ui::Controls& tab) {
    const Headcount heads = getHeroNum(EditedArmy());
    tab.SetText("lbl_zhujunts", Msg(FORMATION, "f_hero_num", heads.field, Formation::kFieldHeroes));
    tab.SetText("lbl_yuanjunts", Msg(FORMATION, "f_hero_helper_num2", heads.reinforcements, kReserves));
}

void OpenBuffTab(ZhenfaUI& window, const Ref<Formation>& army) {
    window.SetCurrSelectedFormation(army);
    window.CurrSelectedFormationBuff = army ? army->currFormationBuff : nullptr;
    window.currentState = FormationControl::Tabs;
    // One function shows the tab now and is logged in the trail, so both lead to the same place.
    // The window's army and buff are set before it runs.
    const auto showBuffs = window.WhileOpen([&window] { window.ShowTab(ZhenfaUI::TAB_ZHENFA); });
    showBuffs();
    window.Trail().LogNav(showBuffs);
}

void AskToClearScene(ui::FormPanel& tab) {
    const auto answered = [&tab](bool confirmed) {
        if (!confirmed) return;
        Formation3DManager::Instance().NeedRefresh = true;
        rpc::FormationSession::ClearFormation(
            Require(EditedArmy().get()).id, [] { ui::Toast(FORMATION, "f_tip_7"); },
            tab.WhileOpen([] { Formation3DManager::Instance().NeedRefresh = false; }));
    };
    // The scene takes no clicks while the question is open. The second argument of `Adopt` frees
    // it again, whatever the answer was.
    SetFormationClickable(false);
    tab.Adopt(ui::ComfirmPop::Popup(Msg(FORMATION, "f_tip_5"), Msg(FORMATION, "f_tip_6"), tab.WhileOpen(answered)),
              [] { SetFormationClickable(true); });
}

void TakeOffTheField(int pos, std::function<void()> onReply) {
    Formation3DManager::Instance().NeedRefresh = true;
    // The empty hero id is what vacates the position.
    rpc::FormationSession::UpdateHeroPos(Require(EditedArmy().get()).id, data::Constants::HeroPositionType(pos), "",
                                         std::move(onReply), {});
}

}  // namespace tarvex::game
