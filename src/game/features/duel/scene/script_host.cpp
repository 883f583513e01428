/*
 * Lets a duel hide and bring back the script's screen that started it, and reports a challenge's
 * end before going on.
 */
#include "game/features/duel/scene/script_host.h"

#include "app/sound/music_mgr.h"
#include "core/log/debuger.h"
#include "game/features/duel/duel.h"
#include "game/session/services/trade_sessions.h"
#include "platform/lua/lua_values.h"

namespace tarvex::game {
namespace {

// The slot is emptied before the call, so a script that starts another duel from inside it can
// fill the slot anew without losing that function afterwards.
void CallOnce(Ref<lua::LuaFunction>& slot) {
    if (const auto function = std::exchange(slot, nullptr)) CatchAndLog("The duel's script", [&] { function->Call(); });
}

}  // namespace

void HideScriptScreen() {
    CallOnce(DuelCues::Instance().callbackInvisilbel);
}

void RestoreScriptScreen() {
    app::MusicMgr::Instance().PlayBackgroundMusic("/res/tarvex/sound/bg/music_zhucheng.assetBundles");
    // Dropped uncalled, so that it cannot hide the screen once that is back.
    DuelCues::Instance().callbackInvisilbel = nullptr;
    CallOnce(DuelCues::Instance().callbackVisible);
}

void ForgetScriptScreen() {
    DuelCues::Instance().callbackInvisilbel = DuelCues::Instance().callbackVisible = nullptr;
}

void EndChallenge(protocol::DuelResult result, const ui::Lifetime& life, std::function<void()> then) {
    const auto answered = life.Guard(std::move(then));
    rpc::ShopSession::endchallenge(result, answered, [answered](const Ref<Ice::Exception>& failure) {
        if (!failure->Is<rpc::TaskCanceledException>()) answered();
    });
}

}  // namespace tarvex::game
