/*
 * Keeps no state: each call asks the reconnector, where any state but `Idle` counts, then the open
 * windows.
 */
#include "game/toolkit/helpers/interruption.h"

#include "game/session/game_session.h"
#include "game/toolkit/forms/confirm_dialog.h"
#include "game/toolkit/forms/key_windows.h"

namespace tarvex::ui {

bool IsInterrupted() {
    return rpc::GameSession::Instance().reconnector.state() != rpc::Reconnector::State::Idle ||
           KeyWindows::Newest<ConfirmDialog>();
}

}  // namespace tarvex::ui
