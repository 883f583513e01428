#pragma once

#include "game/session/game_session.h"
#include "support/app/app_test.h"
#include "support/server/local_server.h"

namespace tarvex::test {

/// Stands in for the screens, and remembers what the session asked of them.
class RecordingHost : public rpc::SessionHost {
public:
    struct Shown : rpc::Overlay {
        bool IsShown() const override { return shown; }
        void Close() override { shown = false; }

        bool shown = true;
        rpc::ConfirmDialog dialog;
    };

    int WaitIndicators() const;
    /// Null when none is open.
    const rpc::ConfirmDialog* OpenDialog() const;
    void Answer(bool confirmed);
    /// Without an answer, as a change of screens does.
    void CloseDialogs() {
        for (const Ref<Shown>& dialog : dialogs_) dialog->Close();
    }

    Ref<rpc::Overlay> StartWaitIndicator() override { return indicators_.emplace_back(MakeRef<Shown>()); }
    void StopWaitIndicators() override;
    Ref<rpc::Overlay> Popup(rpc::ConfirmDialog dialog) override;
    void Toast(const std::string& text) override { toasts.push_back(text); }
    std::string CurrentScreen() const override { return screen; }
    void NavigateTo(const std::string& name) override { screen = name; }
    void ReplaceScreens(const std::string& name) override { screen = name; }
    void LogInAgain() override { ++loginsRepeated; }
    void ClearLogin() override { loginCleared = true; }
    void ReplayBattle(rpc::BattleReplay replay) override { replays.push_back(std::move(replay)); }
    void UpdateRedDots(const Array<Ref<protocol::MajorUIRedPointNote>>& notes) override { redDots = notes; }
    void OfferVitality(const protocol::BuyMilitaryOrderView&, std::function<void()> onConfirm) override {
        confirmVitality = std::move(onConfirm);
    }

    std::string screen = "StateMainMenu";
    std::vector<std::string> toasts;
    int loginsRepeated = 0;
    bool loginCleared = false;
    std::vector<rpc::BattleReplay> replays;
    Array<Ref<protocol::MajorUIRedPointNote>> redDots;
    std::function<void()> confirmVitality;

private:
    std::vector<Ref<Shown>> indicators_;
    std::vector<Ref<Shown>> dialogs_;
};

/// A test with a local server, and a game session that is ready to connect to it. The scripts' side of the login does
/// nothing unless the test changes the Lua table `Listener`. Each of the session's texts reads as its own key.
class SessionTest : public AppTest {
protected:
    explicit SessionTest(Ref<RecordingHost> sessionHost = MakeRef<RecordingHost>(), bool newRole = false);

    /// Runs frames until it holds. Throws when the server takes longer than even a busy machine can explain.
    void RunUntil(const std::function<bool()>& holds);
    void RunUntilState(rpc::GameSession::State state);
    /// Connects and runs the whole login.
    void LogIn(Ref<rpc::LoadingProgress> screen = {});
    /// Hangs up, kills the server and starts another with these further options, at which the next login arrives.
    void RestartServer(const std::vector<std::string>& options = {});

    LocalServer server;
    const Ref<RecordingHost> host;
    rpc::GameSession& session;

private:
    void PointAtServer();
};

}  // namespace tarvex::test
