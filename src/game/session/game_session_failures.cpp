#include "app/assets/assets_version_checker.h"
#include "app/kiln_singleton.h"
#include "app/lua/lua_support.h"
#include "app/lua/tarvex_lua_engine.h"
#include "app/project_system.h"
#include "app/scheduler.h"
#include "core/log/engine_log.h"
#include "core/reflection/convert.h"
#include "game/data/texts.h"
#include "game/protocol/user_exceptions.h"
#include "game/session/game_session.h"
#include "game/session/session_helper.h"

namespace tarvex::rpc {

namespace {

using app::ProjectSystem;

constexpr const char* kLoginScreen = "StateLogin";
constexpr float kReconnectDelaySeconds = 2;

SessionHost& Host() {
    return SessionHost::Instance();
}

std::string UnreachableTips() {
    return Msg(NETTIPS, "nettips_unreachable");
}

const char* CallFailureKey(const Ice::Exception& e) {
    if (e.Is<Ice::ProtocolException>()) return "nettips_exp_protocol";
    if (e.Is<Ice::TimeoutException>()) return "nettips_exp_timeout";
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

Reaction ReactionTo(const Ice::Exception& e, bool hasTask) {
    if (const auto* lack = dynamic_cast<const protocol::NotEnoughException*>(&e)) {
        return lack->type == protocol::CurrencyType::MilitaryOrder ? Reaction::BuyVitality : Reaction::None;
    }
    if (e.Is<Ice::ConnectionLostException>()) return Reaction::ReconnectSilently;
    if (e.Is<Ice::TimeoutException>()) return Reaction::Retry;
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

/// A dialog that can only be acknowledged.
void Announce(const std::string& text, void (*then)()) {
    Host().Popup({.text = text, .hasCancelButton = false, .onAnswer = [then](bool) { then(); }});
}

void ReturnToLogin() {
    Host().ReplaceScreens(kLoginScreen);
}

}  // namespace

// ---- Failed calls ----

std::string GameSession::GetExceptionTips(const Ref<Ice::Exception>& e) const {
    if (!e) return Msg(NETTIPS, "nettips_exp");
    if (const auto note = As<protocol::NoteException>(e)) return note->reason;
    if (e->Is<Ice::UnknownUserException>()) ProjectSystem::ShowLog("Reson::" + e->ToString());
    return Msg(NETTIPS, CallFailureKey(*e));
}

void GameSession::onSessionException(const Ref<Ice::Exception>& e, bool force_disconnect) {
    ProjectSystem::ShowLogError("IceException " + e->ToString());
    Host().StopWaitIndicators();
    const Ref<AsyncTask> task = AsyncTask::Of(*e);
    const Reaction reaction = ReactionTo(*e, task != nullptr);

    if (reaction == Reaction::BuyVitality) SessionServices::Instance().BuyVitality();
    if (reaction == Reaction::SuggestGold) SuggestGold();
    if (reaction == Reaction::SuggestIngots) SuggestIngots();
    if (force_disconnect) return disconnect();

    if (reaction == Reaction::Retry) ConfirmRetry(task, GetExceptionTips(e));
    if (reaction == Reaction::ReconnectSilently) ReconnectAfterFailure(task, "");
    if (reaction == Reaction::AskToReconnect) ReconnectAfterFailure(task, GetExceptionTips(e));
    if (reaction == Reaction::Toast) {
        if (const std::string tips = GetExceptionTips(e); !tips.empty()) Host().Toast(tips);
    }
}

void GameSession::ReconnectAfterFailure(const Ref<AsyncTask>& task, const std::string& tips) {
    if (task) _requestQueue->Enqueue(task);
    if (tips.empty() || networkUnreachable())
        ReconnectIfReachable();
    else
        ConfirmReconnect(tips);
}

void GameSession::SuggestGold() {
    if (Host().CurrentScreen() == "StateBattleTroops") return Host().Toast(Msg(NETTIPS, "nettips_exp_money"));
    OnJumpToVIP();
    OfferPurchase("nettips_exp_money", "r_ask_gold2money",
                  [] { app::LuaSupport::CallLuaClassMethod("script.State.StateMain.GoldExchangeUI", "Show"); });
}

void GameSession::SuggestIngots() {
    OnJumpToVIP();
    OfferPurchase("nettips_exp_yuanbao", "r_ask_charge", [] {
        app::TarvexLuaEngine::Lua()->GetTable("DataManager.vip")->Set("vipNoneState", true);
        Host().NavigateTo("StateVIP");
    });
}

// ---- A failed link ----

void GameSession::onConnectFailed(const Ref<Ice::Exception>& e) {
    SetState(State::Disconnected);
    ProjectSystem::ShowLog(fmt::format("onConnectFailed {} {} {}", e->ToString(), e->what(), reconnectTimes));
    Host().EndTutorial();
    if (e->Is<Glacier2::PermissionDeniedException>() || e->Is<Ice::ConnectionRefusedException>()) return RefuseLogin();
    if (!connectBackground || reconnectTimes == 0) ConfirmReconnect(Msg(NETTIPS, ConnectFailureKey(*e)));
}

void GameSession::RefuseLogin() {
    if (Host().CurrentScreen() == kLoginScreen) {
        Host().Toast(Msg(NETTIPS, "nettips_connect_denied"));
    } else {
        Host().SetFormationClickable(false);
        Announce(Msg(NETTIPS, "nettips_require_relogin"), [] {
            ReturnToLogin();
            Host().SetFormationClickable(true);
        });
    }
    GiveUpQueuedTasks();
    Host().ClearLogin();
}

void GameSession::onRefreshFailed(const Ref<Ice::Exception>& ex, int32_t time) {
    const bool lost = time > _helper->sessionTimeout || ex->Is<Glacier2::SessionNotExistException>() ||
                      ex->Is<Ice::ConnectionLostException>();
    if (_state != State::Loaded || !lost) return;
    SetState(State::Disconnected);
    // Calls under way are about to fail, and then reconnect by themselves.
    if (!_requestQueue->IsIdle()) return;
    reconnectTimes = 1;
    reconnectLater(kReconnectDelaySeconds, false);
}

void GameSession::close(const std::string& note) {
    Host().EndTutorial();
    disconnect();
    Announce(note, &ReturnToLogin);
}

// ---- Asking the player ----

void GameSession::ConfirmReconnect(const std::string& tips) {
    if (reconnectTimer) return;
    if (_requestQueue->CanDrop() && networkUnreachable()) {
        Host().Toast(tips);
        return _requestQueue->cancelQueuedTasks();
    }
    AskToTryAgain("network_10", tips, &GameSession::ReconnectIfReachable);
}

void GameSession::ConfirmRetry(const Ref<AsyncTask>& task, const std::string& tips) {
    if (reconnectTimer) return;
    if (task) _requestQueue->Enqueue(task);
    AskToTryAgain("network_12", tips, &GameSession::retryQueuedTask);
}

void GameSession::AskToTryAgain(const char* titleKey, const std::string& tips, void (GameSession::*tryAgain)()) {
    const bool canDrop = _requestQueue->CanDrop();
    const auto onAnswer = [canDrop, tryAgain](bool confirmed) {
        GameSession& session = Instance();
        session.comfirmPopReconnect = nullptr;
        if (confirmed) return (session.*tryAgain)();
        session.GiveUpQueuedTasks();
        if (!canDrop) ReturnToLogin();
    };
    if (comfirmPopReconnect) std::exchange(comfirmPopReconnect, nullptr)->Close();
    comfirmPopReconnect = Host().Popup({.title = Msg(NETWORK, titleKey),
                                        .text = tips,
                                        .confirmLabel = canDrop ? "" : Msg(NETWORK, "network_relogin"),
                                        .cancelLabel = Msg(NETWORK, "network_11"),
                                        .hasCloseCross = canDrop,
                                        .onAnswer = onAnswer});
}

void GameSession::GiveUpQueuedTasks() {
    _requestQueue->cancelQueuedTasks();
    _requestQueue->Clear();
}

void GameSession::ShowLoading() {
    if (!loading || !loading->IsShown()) loading = Host().StartWaitIndicator();
}

void GameSession::HideLoading() {
    if (loading) std::exchange(loading, nullptr)->Close();
}

// ---- Reconnecting ----

void GameSession::retryQueuedTask() {
    if (_state == State::Loaded)
        _requestQueue->DequeueAndRun();
    else if (_state == State::Disconnected || networkUnreachable())
        ReconnectIfReachable();
}

void GameSession::ReconnectIfReachable() {
    if (networkUnreachable())
        ConfirmReconnect(UnreachableTips());
    else
        reconnect(false);
}

bool GameSession::MayReconnect() const {
    return !reconnectTimer && !(comfirmPopReconnect && comfirmPopReconnect->IsShown());
}

void GameSession::reconnectLater(float delay, bool inBackground) {
    if (!MayReconnect()) return;
    ShowLoading();
    const auto whenDue = [inBackground] {
        Instance().reconnectTimer = nullptr;
        Instance().reconnect(inBackground);
        return true;
    };
    reconnectTimer = app::Scheduler::Instance().schedule(whenDue, delay, 1);
}

void GameSession::reconnect(bool inBackground) {
    if (!MayReconnect()) return;
    ShowLoading();
    // Calls that fail together share one attempt.
    if (reconnection_.IsRunning() && _state == State::Connecting) return;
    ++reconnectTimes;
    reconnection_.Stop();
    reconnection_ = Require(app::KilnSingleton::Instance()).StartRoutine(Reconnection(inBackground));
}

Routine GameSession::Reconnection(bool inBackground) {
    CatchAndLog("Reconnecting", [&] { doconnect(inBackground); });
    while (_state == State::Connecting) co_await NextStep();
    if (_state != State::Connected) {
        if (!reconnectTimer) HideLoading();
        co_return;
    }

    co_await initSession(nullptr);
    HideLoading();
    if (_state == State::Loaded) {
        _requestQueue->DequeueAndRun();
        app::AssetsVersionChecker::checkVersion(false);
        reconnectTimes = 0;
    } else {
        ProjectSystem::ShowLog(ToValue(_state).ToString());
        if (!connectBackground) ConfirmReconnect(Msg(NETWORK, "network_13"));
    }
}

void GameSession::CancelReconnection() {
    if (reconnectTimer) app::Scheduler::Instance().unschedule(std::exchange(reconnectTimer, nullptr));
    reconnection_.Stop();
    HideLoading();
}

}  // namespace tarvex::rpc
