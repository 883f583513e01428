#include "game/devtools/battle/panel_runtime_control.h"

#include "core/reflection/describe_members.h"
#include "game/battle/battle.h"

namespace tarvex::game {

using battle::BattleMgr;

void PanelRuntimeControl::Describe() {
    using T = PanelRuntimeControl;
    Class<T, WgtExtraWidget> panel("PanelRuntimeControl");
    TARVEX_WITH_FIELDS(panel, T, btnOurAddMP, btnEnemyAddMP, btnBack, togAttack, togBodySize);
    panel TARVEX_METHODS(T, OnOurAddMPClick, OnEnemyAddMPClick, onBtnBack).StaticMethod("Show", &T::Show);
}

void PanelRuntimeControl::starting() {
    WgtExtraPanel::starting();
    btnOurAddMP->clickCallbacks.Add([this](Sender sender) { OnOurAddMPClick(sender); });
    btnEnemyAddMP->clickCallbacks.Add([this](Sender sender) { OnEnemyAddMPClick(sender); });
    btnBack->clickCallbacks.Add([this](Sender sender) { onBtnBack(sender); });
    const auto bind = [](const Toggle& toggle, bool BattleMgr::* isDrawn) {
        toggle->SetOn(BattleMgr::Instance().*isDrawn);
        toggle->Changed.Add([isDrawn](bool isOn) { BattleMgr::Instance().*isDrawn = isOn; });
    };
    bind(togAttack, &BattleMgr::isDrawAttack);
    bind(togBodySize, &BattleMgr::isDrawBody);
}

void PanelRuntimeControl::OnOurAddMPClick(Sender) {
    battle::FillRage(/*isOurs=*/true);
}

void PanelRuntimeControl::OnEnemyAddMPClick(Sender) {
    battle::FillRage(/*isOurs=*/false);
}

void PanelRuntimeControl::onBtnBack(Sender) {
    battle::EndBattleAsWon();
}

}  // namespace tarvex::game
