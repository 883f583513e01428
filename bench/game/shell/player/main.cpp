// The process that the client's benchmark measures. It prints its peak memory, and the frames counted with their draw
// calls.
//
//     city_player                          an empty window
//     city_player ASSETS DATA CONFIG       the client, from a first start into the city
//     city_player ASSETS DATA CONFIG battle   and on into a battle of nine a side
//     city_player ASSETS DATA CONFIG duel     or into the exchange of a full duel
//     city_player ASSETS DATA CONFIG loading  or into the campaign's first battle, for a tool that counts each frame

#include <sys/resource.h>
#include <valgrind/callgrind.h>

#include "battles.h"
#include "core/log/engine_log.h"
#include "game/features/duel/full/one_vs_one_local.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/game_session.h"
#include "game/session/services/trade_sessions.h"
#include "game/shell/application.h"
#include "game/shell/login/login_http_agent.h"
#include "game/shell/login/state_login.h"
#include "platform/engine/engine.h"
#include "platform/engine/render/gpu.h"
#include "platform/engine/window/window.h"

namespace tarvex::game {
namespace {

constexpr int kFramesToRest = 120;
constexpr int kCityFrames = 10;
/// Long enough for every unit to strike.
constexpr int kBattleFrames = 60;
/// The same picture with fewer pixels, which cost only the driver.
constexpr int kCountedWidth = 256, kCountedHeight = 144;
constexpr std::chrono::minutes kPatience{5};

void RunFrames(engine::Engine& loop, int count) {
    while (count-- > 0) loop.Step();
}

void RunUntil(engine::Engine& loop, const std::function<bool()>& done) {
    const auto deadline = std::chrono::steady_clock::now() + kPatience;
    for (; !done(); loop.Step()) {
        if (std::chrono::steady_clock::now() > deadline) throw Exception("The client does not get there");
    }
}

/// Does what the login form's enter button does.
void EnterCity(engine::Engine& loop) {
    const LoginSession& login = LoginSession::Instance();
    RunUntil(loop, [&] { return login.ServerCount() > 0; });

    rpc::GameSession& session = rpc::GameSession::Instance();
    session.server = login.ServerList->front();
    session.uid = login.AccountMeta;
    const auto connect = [&session](const std::string& token) {
        session.token = token;
        dynamic_cast<StateLogin&>(*ScreenViewMgr::Instance().currentView()).LoadGame();
    };
    LoginHttpAgent::Select(session.server->ID, login.LoginSessionID, connect,
                           [](const std::string& why) { EngineLog::Error(why); });
    RunUntil(loop, [] {
        const ScreenView* screen = ScreenViewMgr::Instance().currentView();
        return screen->name() == "StateMainMenu" && screen->isRunning();
    });
}

/// As the tavern does it, and on until the first blow of the exchange has landed.
void EnterDuel(engine::Engine& loop) {
    ScreenViewMgr::Instance().NavTo("StateTavern");
    OneVsOneLocal& duels = OneVsOneLocal::Instance();
    duels.switches = {.mustNotSneak = true, .mustNotSec = true};
    rpc::ShopSession::challenge("h1001", [&duels](const Ref<protocol::DuelReportView>& report) {
        const auto record = MakeRef<protocol::SceneDuelView>();
        record->report = report;
        duels.CombatBegin(record, /*inPlayRec=*/false, /*inRecordRec=*/true);
    });
    RunUntil(loop, [&] { return duels.ShownDuel() && duels.ShownDuel()->Left().Info().Sp() > 0; });
}

void CountFrames(engine::Engine& loop, int count) {
    const int64_t before = engine::Gpu::Current().Counters().drawCalls;
    CALLGRIND_START_INSTRUMENTATION;
    CALLGRIND_TOGGLE_COLLECT;
    RunFrames(loop, count);
    CALLGRIND_TOGGLE_COLLECT;
    CALLGRIND_STOP_INSTRUMENTATION;
    fmt::print("frames: {}\ndraw calls: {}\n", count, engine::Gpu::Current().Counters().drawCalls - before);
}

void Play(const ApplicationOptions& options, std::string_view goal) {
    Application client(options);
    const bool loading = goal == "loading";
    // The driver draws in software, which takes callgrind very long.
    if (RUNNING_ON_VALGRIND) {
        client.GetWindow().SetDrawing(loading);
        client.GetWindow().Resize(kCountedWidth, kCountedHeight);
    }
    EnterCity(client.Loop());
    if (loading) {
        RunFrames(client.Loop(), kCityFrames);
        EnterFirstBattle();
        return RunUntil(client.Loop(), IsFighting);
    }
    // A duel goes on undrawn, and its exchange is many seconds away.
    if (goal == "duel") EnterDuel(client.Loop());
    // The interface moves only while it is drawn.
    client.GetWindow().SetDrawing(true);
    if (goal == "battle") {
        EnterCrowdedBattle();
        RunUntil(client.Loop(), IsFighting);
    }
    RunFrames(client.Loop(), kFramesToRest);
    CountFrames(client.Loop(), goal.empty() ? kCityFrames : kBattleFrames);
}

void ShowNothing() {
    engine::Engine loop;
    const engine::Window window(loop, {.offscreen = true});
    RunFrames(loop, kCityFrames);
}

}  // namespace
}  // namespace tarvex::game

int main(int argc, char** argv) {
    using namespace tarvex;
    const bool succeeded = CatchAndLog("city_player", [&] {
        if (argc < 4) return game::ShowNothing();
        game::Play({.assets = argv[1], .data = argv[2], .config = argv[3], .offscreen = true}, argc > 4 ? argv[4] : "");
    });
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    fmt::print("peak KB: {}\n", usage.ru_maxrss);
    return succeeded ? EXIT_SUCCESS : EXIT_FAILURE;
}
