#include "game/session/reconnector.h"

#include "app/assets/assets_version_checker.h"
#include "core/log/engine_log.h"
#include "game/data/texts.h"
#include "game/session/game_session.h"
#include "game/session/host_access.h"
#include "platform/engine/time.h"

namespace tarvex::rpc {

namespace {

using engine::Time;

constexpr double kDelaySeconds = 2;

}  // namespace

Reconnector::State Reconnector::state() const {
    // A change of screens takes a dialog away without an answer.
    return state_ == State::Asking && !overlay_->IsShown() ? State::Idle : state_;
}

void Reconnector::Enter(State state, Ref<Overlay> overlay) {
    state_ = state;
    if (const auto former = std::exchange(overlay_, std::move(overlay))) former->Close();
}

void Reconnector::Stop() {
    attempt_.Stop();
    Enter(State::Idle);
}

void Reconnector::Reset() {
    Stop();
    reconnectTimes_ = 0;
    lostAnswer_.clear();
    mayShowOldData_ = false;
}

// ---- Trying

void Reconnector::reconnect() {
    using enum GameSession::State;
    const bool isLoggingIn = session_.state() != Disconnected && session_.state() != Loaded;
    if (state() == State::Idle && !isLoggingIn) Begin(State::Trying, 0);
}

void Reconnector::reconnectLater() {
    if (state() == State::Idle) Begin(State::Waiting, kDelaySeconds);
}

void Reconnector::Begin(State state, double delay) {
    Enter(state, Host().StartWaitIndicator());
    attempt_ = session_.StartRoutine(Attempt(delay));
}

void Reconnector::CoverScreen() {
    if (IsReconnecting() && !overlay_->IsShown()) overlay_ = Host().StartWaitIndicator();
}

Routine Reconnector::Attempt(double delay) {
    // At least until the next step: by then, every call that broke off with the connection has heard of it. The game's
    // own time stands still while a battle is paused.
    co_await WaitUntil([due = Time::UnscaledNow() + delay] { return Time::UnscaledNow() >= due; });

    state_ = State::Trying;
    ++reconnectTimes_;
    refusal_.clear();
    CatchAndLog("Reconnecting", [&] { session_.doconnect(false); });
    while (session_.state() == GameSession::State::Connecting) co_await NextStep();
    // Of a failure to connect, `onConnectFailed` has told the player.
    if (session_.state() != GameSession::State::Connected) {
        if (state_ == State::Trying) Enter(State::Idle);
        co_return;
    }

    try {
        co_await session_.initSession(nullptr);
    } catch (...) {
        LogCurrentException("Logging in again");
    }
    // The scripts have logged out meanwhile.
    if (state_ != State::Trying) co_return;
    const bool isLoaded = session_.state() == GameSession::State::Loaded;
    if (!isLoaded) session_.HangUp();
    Enter(State::Idle);
    if (!isLoaded) {
        ConfirmReconnect(Msg(NETWORK, "network_13"));
        co_return;
    }
    mayShowOldData_ = false;
    const std::string& tips = lostAnswer_.empty() ? refusal_ : lostAnswer_;
    if (!tips.empty()) Host().Toast(tips);
    lostAnswer_.clear();
    app::AssetsVersionChecker::checkVersion(false);
    reconnectTimes_ = 0;
}

void Reconnector::retryQueuedTask() {
    if (session_.state() == GameSession::State::Loaded) return session_._requestQueue->DequeueAndRun();
    if (session_.state() != GameSession::State::Disconnected || state() != State::Idle) return;
    // The player, who gave up the connection before, may be about to pay again for what he already has.
    if (mayShowOldData_) session_.StartRoutine(LoseWhatThisTapAsksFor());
    ReconnectIfReachable();
}

/// One tap may make several calls. By the next step all of them wait.
Routine Reconnector::LoseWhatThisTapAsksFor() {
    co_await NextStep();
    if (mayShowOldData_) session_._requestQueue->LoseUnrepeatableTasks();
}

void Reconnector::ReconnectIfReachable() {
    if (GameSession::networkUnreachable()) return ConfirmReconnect(Msg(NETTIPS, "nettips_unreachable"));
    reconnect();
}

// ---- Asking

void Reconnector::ConfirmReconnect(const std::string& tips) {
    if (IsReconnecting()) return;
    if (session_._requestQueue->CanDrop() && GameSession::networkUnreachable()) {
        Host().Toast(tips);
        return session_._requestQueue->cancelQueuedTasks();
    }
    Ask("network_10", tips, &Reconnector::RepeatWhatFailed);
}

void Reconnector::ConfirmRetry(const Ref<AsyncTask>& task, const std::string& tips) {
    if (IsReconnecting()) return ReportLostAnswer(tips);
    if (task) session_._requestQueue->Enqueue(task);
    Ask("network_12", tips, &Reconnector::retryQueuedTask);
}

void Reconnector::Ask(const char* titleKey, const std::string& tips, void (Reconnector::*tryAgain)()) {
    Enter(State::Idle);
    const bool canDrop = session_._requestQueue->CanDrop();
    const auto onAnswer = [this, tryAgain](bool confirmed) {
        Enter(State::Idle);
        confirmed ? (this->*tryAgain)() : GiveUp();
    };
    Enter(State::Asking, Host().Popup({.title = Msg(NETWORK, titleKey),
                                       .text = tips,
                                       .confirmLabel = canDrop ? "" : Msg(NETWORK, "network_relogin"),
                                       .cancelLabel = Msg(NETWORK, "network_11"),
                                       .hasCloseCross = canDrop,
                                       .onAnswer = onAnswer}));
}

void Reconnector::RepeatWhatFailed() {
    // A reconnection only brings the player's data up to date, and the login screen has none yet.
    if (Host().CurrentScreen() == kLoginScreen) return Host().LogInAgain();
    ReconnectIfReachable();
}

void Reconnector::GiveUp() {
    // Asked only now: a battle may have ended behind the dialog.
    const bool canDrop = session_._requestQueue->CanDrop();
    session_._requestQueue->cancelQueuedTasks();
    if (!canDrop) Host().ReplaceScreens(kLoginScreen);
}

void Reconnector::Announce(const std::string& reason, std::function<void()> then) {
    Stop();
    attempt_ = session_.StartRoutine(KeepAnnouncing(reason, std::move(then)));
}

Routine Reconnector::KeepAnnouncing(std::string reason, std::function<void()> then) {
    const auto onAnswer = [this, then](bool) {
        Stop();
        Host().ReplaceScreens(kLoginScreen);
        if (then) then();
    };
    // A change of screens takes the dialog away, and then a call would connect again.
    for (;; co_await NextStep()) {
        if (overlay_ && overlay_->IsShown()) continue;
        Enter(State::Over, Host().Popup({.text = reason, .hasCancelButton = false, .onAnswer = onAnswer}));
    }
}

}  // namespace tarvex::rpc
