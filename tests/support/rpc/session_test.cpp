/*
 * Connects a game session to a local server of the test's own and drives it by running frames. The
 * constructor installs texts, host, dispatcher and Lua before it logs in to the server's login
 * service and hands address and credentials to the session. `LogIn` then connects and runs the
 * session's login routine to its end. Waiting goes through `RunUntil`, so what the session does in
 * frames goes on meanwhile, and a failure carries the captured log.
 */
#include "support/rpc/session_test.h"

#include <thread>

#include "app/async_dispatcher.h"
#include "game/session/register.h"

namespace tarvex::test {

namespace {

constexpr std::chrono::seconds kPatience(60);

// Turns "network_10 network_11" into the lines "network_10=network_10" and
// "network_11=network_11".
std::string KeysAsTexts(std::string_view keys) {
    std::string table;
    for (const std::string& key : Split(keys, ' ')) table += key + "=" + key + "\n";
    return table;
}

// Called from the constructor's initializer list, so that the types are registered before the
// session is first used there.
rpc::GameSession& NewSession() {
    rpc::RegisterRpcTypes();
    return rpc::GameSession::Instance();
}

}  // namespace

int RecordingHost::WaitIndicators() const {
    return static_cast<int>(std::ranges::count_if(indicators_, &Shown::shown));
}

void RecordingHost::StopWaitIndicators() {
    for (const Ref<Shown>& indicator : std::exchange(indicators_, {})) indicator->Close();
}

// Closed dialogs stay in the list, so a reference to one remains good for as long as the host
// lives.
Ref<rpc::Overlay> RecordingHost::Popup(rpc::ConfirmDialog dialog) {
    dialogs_.emplace_back(MakeRef<Shown>())->dialog = std::move(dialog);
    return dialogs_.back();
}

// The oldest dialog that is still shown, if there are several.
const rpc::ConfirmDialog* RecordingHost::OpenDialog() const {
    const auto open = std::ranges::find_if(dialogs_, &Shown::shown);
    return open == dialogs_.end() ? nullptr : &(*open)->dialog;
}

void RecordingHost::Answer(bool confirmed) {
    const rpc::ConfirmDialog& dialog = Require(OpenDialog());
    (*std::ranges::find_if(dialogs_, &Shown::shown))->Close();
    // The dialog is closed before its callback runs, so one that the callback opens is the next
    // that `OpenDialog` finds. The reference survives a growing list, since the list holds only
    // references to the dialogs.
    dialog.onAnswer(confirmed);
}

SessionTest::SessionTest(Ref<RecordingHost> sessionHost, bool newRole)
    : server({}, newRole), host(std::move(sessionHost)), session(NewSession()) {
    PutResource("/lang/nettips_cn.txt",
                KeysAsTexts("nettips_exp nettips_exp_destroyed nettips_exp_protocol nettips_exp_timeout "
                            "nettips_exp_money nettips_exp_yuanbao nettips_connect_fail nettips_connect_denied "
                            "nettips_connect_destroyed nettips_connect_timeout nettips_require_relogin "
                            "nettips_unreachable"));
    PutResource("/lang/network_cn.txt", KeysAsTexts("network_10 network_11 network_12 network_13 network_relogin"));
    PutResource("/lang/role_cn.txt", KeysAsTexts("r_ask_gold2money r_ask_charge fight_get fight_get2"));
    rpc::SessionHost::Install(host);
    app::AsyncDispatcher::CreateInstance();
    StartLua();
    // 60 s divided by 1 ms gives 60000, so the scripts' limit is as long as the test's own.
    Lua(fmt::format("SocketTimeout = {}", kPatience / std::chrono::milliseconds(1)));
    Lua("Listener = {InitSession = function(session, progress) progress(1, '') end}");

    PointAtServer();
}

void SessionTest::RestartServer(const std::vector<std::string>& options) {
    // The session hangs up while the old server still runs. Afterwards it needs the new router
    // port and a new token, which `PointAtServer` fetches.
    session.disconnect();
    server.Restart(options);
    PointAtServer();
}

void SessionTest::PointAtServer() {
    const LocalServer::Credentials credentials = server.LogIn();
    session.server = MakeRef<rpc::ServerInfo>(1, "Local", 1);
    session.server->IP = "127.0.0.1";
    session.server->Port = server.RouterPort();
    session.uid = credentials.account;
    session.token = credentials.token;
}

// The condition is tested before the clock, so one that already holds runs no frame, and one that
// comes true in the last frames still counts.
void SessionTest::RunUntil(const std::function<bool()>& holds) {
    const auto deadline = std::chrono::steady_clock::now() + kPatience;
    while (!holds()) {
        if (std::chrono::steady_clock::now() > deadline) throw Exception("Waited in vain. The log:\n" + log.Text());
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        RunFrames();
    }
}

void SessionTest::RunUntilState(rpc::GameSession::State state) {
    RunUntil([&] { return session.state() == state; });
}

void SessionTest::LogIn(Ref<rpc::LoadingProgress> screen) {
    Lua("GameSession.Instance:SetLuaListener(Listener)");
    session.connect();
    // Connecting can end in failure too, so this waits for the state to change and checks the
    // outcome afterwards.
    RunUntil([&] { return session.state() != rpc::GameSession::State::Connecting; });
    if (session.state() != rpc::GameSession::State::Connected)
        throw Exception("Not connected. The log:\n" + log.Text());
    const RoutineHandle login = session.StartRoutine(session.initSession(std::move(screen)));
    RunUntil([&] { return !login.IsRunning(); });
}

}  // namespace tarvex::test
