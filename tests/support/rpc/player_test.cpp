/*
 * Prepares the sample's tables, texts and Lua tables that loading a player needs, on top of the
 * session test's server and login. Loading replaces the player's data and then runs the login with
 * a screen that records failures. The other helpers run frames until the session's request queue
 * is idle, which is how a test knows that its calls have been answered.
 */
#include "support/rpc/player_test.h"

#include "game/data/data_host.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "support/sample/sample_file.h"

namespace tarvex::test {

namespace {

// Ignores progress and keeps the failure texts, which `LoadPlayer` returns; an empty list means
// that none was reported.
struct LoadingScreen : rpc::LoadingProgress {
    void UpdateProgress(float, const std::string&) override {}
    void OnException(const std::string& tips) override { failures.push_back(tips); }

    std::vector<std::string> failures;
};

/// A new level is reported to the channel, together with the player's server.
struct ChosenServerHost : data::DataHost {
    // The same id and name as the server that `SessionTest` points the session at.
    std::optional<Server> ChosenServer() const override { return Server{1, "Local", 1}; }
};

}  // namespace

PlayerTest::PlayerTest(bool newRole) : SessionTest(MakeRef<RecordingHost>(), newRole) {
    folder.Write("config.db", File::ReadAllBytes(SampleFile("download/config.db")));
    PutResource("/lang/data_cn.txt", "data_13=: \ndata_17=\ndata_18=\n");
    for (const char* group : {"config", "hero"}) PutResource(fmt::format("/lang/{}_cn.txt", group), "");
    PutResource("/lang/pve_cn.txt",
                "pve_txt_49=Bought\npve_tip_52=No more today\npve_tip_43=Later\npve_tip_44=See VIP\n");
    PutResource("/lang/pvp_cn.txt", "pvp_tip_76=The ladder is closed\n");
    Lua("DataManager = {pvp = {}, vip = {}}");
    data::DataHost::Install(MakeRef<ChosenServerHost>());
}

std::vector<std::string> PlayerTest::LoadPlayer() {
    // The manager is a singleton, so what an earlier load left there is disposed of before the new
    // role data goes in.
    data::GameDataManager::Instance().Dispose();
    data::GameDataManager::Instance().roleData = MakeRef<data::RoleData>();
    const auto screen = MakeRef<LoadingScreen>();
    LogIn(screen);
    return screen->failures;
}

void PlayerTest::Settle() {
    RunUntil([&] { return session._requestQueue->IsIdle(); });
}

// The server's notes are a growing list, and `callsSeen_` is how many of them were returned
// before. With 3 seen and 5 notes now, the last 2 are returned and the count becomes 5.
std::vector<std::string> PlayerTest::NewCalls() {
    Settle();
    std::vector<std::string> calls;
    ProbeCall("notes").Send(
        [&](const Array<std::string>& notes) { calls.assign(notes.begin() + callsSeen_, notes.end()); });
    // The callback writes to the local `calls`, so it must have run before this method goes on.
    Settle();
    callsSeen_ += std::ssize(calls);
    return calls;
}

}  // namespace tarvex::test
