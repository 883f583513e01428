#pragma once

#include "game/protocol/enums.h"
#include "game/toolkit/helpers/lifetime.h"

// Outside a battle a duel is started by a script's screen, which leaves two functions in `DuelCues`: one to hide
// itself, and one to come back. Each is called at most once. Frame thread only.
namespace tarvex::game {

void HideScriptScreen();
/// Also brings the city's music back.
void RestoreScriptScreen();
void ForgetScriptScreen();

/// Tells the server how the trader's challenge has ended. Whatever it answers, `then` runs, unless `life` has ended. It
/// doesn't if the call is given up, since that leads to the login.
void EndChallenge(protocol::DuelResult result, const ui::Lifetime& life, std::function<void()> then);

}  // namespace tarvex::game
