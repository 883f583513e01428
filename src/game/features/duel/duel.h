#pragma once

// Duels between two generals. Scripts start the short one with `UIUtils.challenge`, and the full one with
// `Util.OneVsOneLocal:CombatBegin`.
// The shell and the neighbours include only this header.

#include "core/util/multicast.h"
#include "core/util/ref.h"
#include "core/util/singleton.h"

namespace tarvex::lua {
class LuaFunction;
}

namespace tarvex::game {

/// What battles and scripts tell the duels; scripts do so through `Util`. Frame thread only.
struct DuelCues {
    static DuelCues& Instance() { return Singleton<DuelCues>::Get(); }

    /// Called once each, as a duel outside a battle begins and ends.
    Ref<lua::LuaFunction> callbackInvisilbel, callbackVisible;
    /// A replayed duel cannot be skipped.
    bool notSkipSoloReport = true;
    /// (isPause, isPauseFrame)
    Multicast<bool, bool> BattlePauseEvent;

    /// A handler's error is logged, and ends the call.
    static void ExcBattlePauseEvent(bool isPause, bool isPauseFrame);
};

void RegisterDuel();
/// Subscribes to the lower floors, at each start of the client.
void ConnectDuel();

/// Drops the models of the last duel, and keeps its scene.
void CleanDuelRes();
void CleanDuelSceneInCity();

}  // namespace tarvex::game
