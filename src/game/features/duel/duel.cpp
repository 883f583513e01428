/*
 * Connects the duels to the rest of the game: RegisterDuel describes their types and has their
 * scenes cleaned at login, ConnectDuel starts the short duel when the toolkit announces a
 * challenge, and the remaining functions forward pauses and cleaning.
 */
#include "game/features/duel/duel.h"

#include "core/log/engine_log.h"
#include "game/data/login_scope.h"
#include "game/features/duel/full/one_vs_one_local.h"
#include "game/features/duel/full/one_vs_one_ui.h"
#include "game/features/duel/scene/script_host.h"
#include "game/features/duel/short/one_vs_one_local2.h"
#include "game/toolkit/toolkit_events.h"

namespace tarvex::game {

void RegisterDuel() {
    OneVsOneLocal::Describe();
    OneVsOneLocal2::Describe();
    OneVsOneUI::Describe();
    OneVsOneUnit::Describe();
    DuelNamePanel::Describe();
    data::ResetAtLogin([] {
        ForgetScriptScreen();
        OneVsOneLocal::Instance().CleanScene();
        OneVsOneLocal2::Instance().CleanScene();
    });
}

void ConnectDuel() {
    ui::ToolkitEvents::Instance().ChallengeBegun.Add([](const auto& report, const auto& hide, const auto& comeBack) {
        // Both callbacks are stored before CombatBegin, since the first is due as the duel begins.
        // Each challenge replaces those of the one before.
        DuelCues::Instance().callbackInvisilbel = hide;
        DuelCues::Instance().callbackVisible = comeBack;
        OneVsOneLocal2::Instance().CombatBegin(Require(report.first.get()), Require(report.second.get()));
    });
}

void DuelCues::ExcBattlePauseEvent(bool isPause, bool isPauseFrame) {
    CatchAndLog("BattlePauseEvent", [&] { Instance().BattlePauseEvent(isPause, isPauseFrame); });
}

void CleanDuelRes() {
    OneVsOneLocal::Instance().CleanRes();
}

void CleanDuelSceneInCity() {
    OneVsOneLocal::Instance().CleanSceneInMainCity();
}

}  // namespace tarvex::game
