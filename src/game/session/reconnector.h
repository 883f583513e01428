#pragma once

#include <string>

#include "core/util/routine.h"
#include "game/session/session_host.h"

namespace tarvex::rpc {

class AsyncTask;

/// Gets a lost connection back, and asks the player when that fails. Each of the session's failures comes here, and
/// does nothing while an earlier one is being dealt with. Frame thread only.
class Reconnector {
public:
    enum class State { Idle, Waiting, Trying, Asking, Over };

    explicit Reconnector(GameSession& session) : session_(session) {}

    State state() const;
    /// Or about to. Until it has succeeded or failed, the player is asked nothing.
    bool IsReconnecting() const { return state_ == State::Waiting || state_ == State::Trying; }
    /// The attempts since the session was last loaded.
    int reconnectTimes() const { return reconnectTimes_; }

    void reconnect();
    void ReconnectIfReachable();
    /// In two seconds.
    void reconnectLater();
    void ConfirmReconnect(const std::string& tips);
    /// Queues the failed call again, if there is one, and asks whether to send it. During a reconnection it only
    /// reports the failure.
    void ConfirmRetry(const Ref<AsyncTask>& task, const std::string& tips);
    /// Sends the calls that wait, as soon as there is a connection.
    void retryQueuedTask();
    /// Tells the player so once the game goes on: what covers the screen until then would hide it.
    void ReportLostAnswer(const std::string& tips) { lostAnswer_ = tips; }
    /// The server has refused a call of the login under way. Tells the player so if that login succeeds all the same,
    /// unless he has to hear of a lost answer.
    void ReportRefusal(const std::string& tips) { refusal_ = tips; }
    /// A call may have changed the player's data without an answer. Until they are loaded again, the screens don't
    /// know.
    void ExpectNewData() { mayShowOldData_ = true; }
    /// Tells why the session is over, until the player has read it. The way on is to log in again.
    void Announce(const std::string& reason, std::function<void()> then = {});

    /// Before each frame is drawn: a failed call or a battle that begins takes every wait indicator away.
    void CoverScreen();
    /// Neither tries nor asks any more, until the next failure.
    void Stop();
    /// For a new login.
    void Reset();

private:
    void Enter(State state, Ref<Overlay> overlay = {});
    void Begin(State state, double delay);
    Routine Attempt(double delay);
    Routine LoseWhatThisTapAsksFor();
    void Ask(const char* titleKey, const std::string& tips, void (Reconnector::*tryAgain)());
    void RepeatWhatFailed();
    void GiveUp();
    Routine KeepAnnouncing(std::string reason, std::function<void()> then);

    GameSession& session_;
    State state_ = State::Idle;
    /// The wait indicator or the dialog of that state.
    Ref<Overlay> overlay_;
    RoutineHandle attempt_;
    int reconnectTimes_ = 0;
    std::string lostAnswer_;
    /// Of the current attempt.
    std::string refusal_;
    bool mayShowOldData_ = false;
};

}  // namespace tarvex::rpc
