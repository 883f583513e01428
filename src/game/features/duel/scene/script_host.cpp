#include "game/features/duel/scene/script_host.h"

#include "app/sound/music_mgr.h"
#include "core/log/debuger.h"
#include "game/session/services/trade_sessions.h"
#include "game/toolkit/scene/util.h"
#include "platform/lua/lua_values.h"

namespace tarvex::game {
namespace {

using ui::Util;

void CallOnce(Ref<lua::LuaFunction>& slot) {
    if (const auto function = std::exchange(slot, nullptr)) CatchAndLog("The duel's script", [&] { function->Call(); });
}

}  // namespace

void HideScriptScreen() {
    CallOnce(Util::State().callbackInvisilbel);
}

void RestoreScriptScreen() {
    app::MusicMgr::Instance().PlayBackgroundMusic("/res/tarvex/sound/bg/music_zhucheng.assetBundles");
    Util::State().callbackInvisilbel = nullptr;
    CallOnce(Util::State().callbackVisible);
}

void ForgetScriptScreen() {
    Util::State().callbackInvisilbel = Util::State().callbackVisible = nullptr;
}

void EndChallenge(protocol::DuelResult result, const ui::Lifetime& life, std::function<void()> then) {
    const auto answered = life.Guard(std::move(then));
    rpc::ShopSession::endchallenge(result, answered, answered);
}

}  // namespace tarvex::game
