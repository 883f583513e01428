/*
 * Decides what becomes of a failed call or a failed link. A failed call comes to
 * `onSessionException`, where `ReactionTo` sorts it by type into one `Reaction`; a login or a
 * reconnection in progress may change that before it is carried out as an offer, a toast, a
 * question or a reconnection. A failed link comes to `onConnectFailed` or `onRefreshFailed`, and
 * the server's own ending of the session to `close`. These settle the state before `reconnector`
 * asks, announces or tries again.
 */
#include "app/lua/lua_support.h"
#include "app/lua/tarvex_lua_engine.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/text/strings.h"
#include "game/data/texts.h"
#include "game/protocol/user_exceptions.h"
#include "game/session/game_session.h"
#include "game/session/host_access.h"
#include "game/session/session_helper.h"

namespace tarvex::rpc {

namespace {

const char* CallFailureKey(const Ice::Exception& e) {
    if (e.Is<Ice::ProtocolException>()) return "nettips_exp_protocol";
    if (e.Is<Ice::TimeoutException>()) return "nettips_exp_timeout";
    // Ice's `ConnectFailedException` is a kind of `SocketException`, so it must be tested before
    // the line below.
    if (e.Is<Ice::ConnectFailedException>()) return "nettips_connect_fail";
    if (e.Is<Ice::SocketException>() || e.Is<Ice::CommunicatorDestroyedException>()) return "nettips_exp_destroyed";
    return "nettips_exp";
}

const char* ConnectFailureKey(const Ice::Exception& e) {
    if (e.Is<Ice::ConnectionLostException>() || e.Is<Ice::CommunicatorDestroyedException>()) {
        return "nettips_connect_destroyed";
    }
    return e.Is<Ice::TimeoutException>() ? "nettips_connect_timeout" : "nettips_connect_fail";
}

enum class Reaction { None, BuyVitality, SuggestGold, SuggestIngots, Toast, Retry, ReconnectSilently, AskToReconnect };

// The first match wins, so the special cases stand before the broad `UserException`. A shortage of
// anything but `MilitaryOrder` gets no reaction. A `TimeoutException` reconnects without asking,
// while a `ConnectFailedException` falls through to `AskToReconnect`.
Reaction ReactionTo(const Ice::Exception& e, bool hasTask) {
    if (const auto* lack = dynamic_cast<const protocol::NotEnoughException*>(&e)) {
        return lack->type == protocol::CurrencyType::MilitaryOrder ? Reaction::BuyVitality : Reaction::None;
    }
    if (e.Is<Ice::ConnectionLostException>() || e.Is<Ice::TimeoutException>()) return Reaction::ReconnectSilently;
    if (e.Is<protocol::NotEnoughMoneyException>()) return Reaction::SuggestGold;
    if (e.Is<protocol::NotEnoughYuanBaoException>()) return Reaction::SuggestIngots;
    if (e.Is<Ice::UserException>()) return Reaction::Toast;
    if (e.Is<Ice::UnknownException>()) return hasTask ? Reaction::Retry : Reaction::Toast;
    if (e.Is<TaskCanceledException>()) return Reaction::None;
    return Reaction::AskToReconnect;
}

void OfferPurchase(const char* titleKey, const char* questionKey, void (*goShopping)()) {
    Host().Popup(
        {.title = Msg(NETTIPS, titleKey), .text = Msg(ROLE, questionKey), .onAnswer = [goShopping](bool confirmed) {
             if (confirmed) goShopping();
         }});
}

}  // namespace

// ---- Failed calls ----

std::string GameSession::GetExceptionTips(const Ref<Ice::Exception>& e) const {
    if (!e) return Msg(NETTIPS, "nettips_exp");
    // The reason that the exception carries wins over the general texts. It may be empty, which is
    // why the toast checks for that.
    if (const auto note = As<protocol::NoteException>(e)) return note->reason;
    if (e->Is<Ice::UnknownUserException>()) Debuger::Log("Reson::" + e->ToString());
    return Msg(NETTIPS, CallFailureKey(*e));
}

void GameSession::LogFailure(const Ref<Ice::Exception>& e) const {
    const Ref<AsyncTask> task = AsyncTask::Of(*e);
    const std::string failure = "IceException " + std::string(Trim(e->ToString()));
    EngineLog::Error(failure + (task ? ", " + task->operation : "") + ": " + GetExceptionTips(e));
}

void GameSession::onSessionException(const Ref<Ice::Exception>& e, bool force_disconnect) {
    LogFailure(e);
    Host().StopWaitIndicators();
    const Ref<AsyncTask> task = AsyncTask::Of(*e);
    Reaction reaction = ReactionTo(*e, task != nullptr);
    // Unless the player is asked whether to try again, nobody would tell a login's scripts to go on.
    const bool asks = reaction == Reaction::Retry && !reconnector.IsReconnecting();
    // `FailLogin` writes the reason into the login, so it must not be called when the player is
    // asked. Once it has taken the failure, the session adds no message of its own.
    if (!asks && task && task->FailLogin(GetExceptionTips(e))) reaction = Reaction::None;
    // A reconnection already goes on, so no second question is put.
    if (reaction == Reaction::AskToReconnect && reconnector.IsReconnecting()) reaction = Reaction::ReconnectSilently;

    if (reaction == Reaction::BuyVitality) SessionServices::Instance().BuyVitality();
    if (reaction == Reaction::SuggestGold) SuggestGold();
    if (reaction == Reaction::SuggestIngots) SuggestIngots();
    // Comes after the purchase offers, so these are still made, while toasts and reconnections are
    // left out.
    if (force_disconnect) return disconnect();

    const std::string tips = GetExceptionTips(e);
    switch (reaction) {
        case Reaction::Toast:
            if (!tips.empty()) Host().Toast(tips);
            break;
        case Reaction::Retry: reconnector.ConfirmRetry(task, tips); break;
        case Reaction::ReconnectSilently:
            // The failure has no task if the call is sent again.
            if (task) reconnector.ReportLostAnswer(tips);
            reconnector.ReconnectIfReachable();
            break;
        case Reaction::AskToReconnect:
            networkUnreachable() ? reconnector.ReconnectIfReachable() : reconnector.ConfirmReconnect(tips);
            break;
        default: break;
    }
}

void GameSession::SuggestGold() {
    // On this screen a toast replaces the offer, and `OnJumpToVIP` is not raised.
    if (Host().CurrentScreen() == game::kTroopsScreen) return Host().Toast(Msg(NETTIPS, "nettips_exp_money"));
    OnJumpToVIP();
    OfferPurchase("nettips_exp_money", "r_ask_gold2money",
                  [] { app::LuaSupport::CallLuaClassMethod("script.State.StateMain.GoldExchangeUI", "Show"); });
}

void GameSession::SuggestIngots() {
    OnJumpToVIP();
    OfferPurchase("nettips_exp_yuanbao", "r_ask_charge", [] {
        // Set before navigating, so that the scripts of the screen can find it.
        app::TarvexLuaEngine::Lua()->GetTable("DataManager.vip")->Set("vipNoneState", true);
        Host().NavigateTo("StateVIP");
    });
}

// ---- A failed link ----

void GameSession::onConnectFailed(bool background, const Ref<Ice::Exception>& e) {
    SetState(State::Disconnected);
    // Read before `Stop`, whatever that does to the count.
    const int attempts = reconnector.reconnectTimes();
    EngineLog::Info(fmt::format("onConnectFailed {} {} {}", e->ToString(), e->what(), attempts));
    Host().EndTutorial();
    reconnector.Stop();
    if (e->Is<Glacier2::PermissionDeniedException>() || e->Is<Ice::ConnectionRefusedException>()) return RefuseLogin();
    // A background attempt that fails with 0 attempts counted asks the player; with 3 it stays
    // silent. One that is not in the background asks whatever the count.
    if (!background || attempts == 0) reconnector.ConfirmReconnect(Msg(NETTIPS, ConnectFailureKey(*e)));
}

void GameSession::RefuseLogin() {
    if (Host().CurrentScreen() == kLoginScreen) {
        Host().Toast(Msg(NETTIPS, "nettips_connect_denied"));
    } else {
        Host().SetFormationClickable(false);
        reconnector.Announce(Msg(NETTIPS, "nettips_require_relogin"), [] { Host().SetFormationClickable(true); });
    }
    // The session shows nothing for these: `ReactionTo` gives `None` for their
    // `TaskCanceledException`.
    _requestQueue->cancelQueuedTasks();
    Host().ClearLogin();
}

// Once set, `isLinkLost_` stays until `OpenConnection` clears it. If a `SessionNotExistException`
// comes while the state is Loading, nothing happens yet, but the next failed refresh after Loaded
// reconnects, whatever its kind.
void GameSession::onRefreshFailed(const Ref<Ice::Exception>& ex, int32_t time) {
    // A time-out also fails the calls under way.
    isLinkLost_ |= time > _helper->sessionTimeout || ex->Is<Glacier2::SessionNotExistException>() ||
                   ex->Is<Ice::ConnectionLostException>() ||
                   (ex->Is<Ice::TimeoutException>() && !_requestQueue->IsIdle());
    if (_state != State::Loaded || !isLinkLost_) return;
    SetState(State::Disconnected);
    reconnector.reconnectLater();
}

void GameSession::close(const std::string& note) {
    Host().EndTutorial();
    disconnect();
    // After `disconnect`, which stops the reconnector and might take the announcement with it.
    reconnector.Announce(note);
}

}  // namespace tarvex::rpc
