/*
 * Reads the command line, then runs the game server, its router and the web service until a signal
 * ends them. They are built in the order in which they need each other, and leaving Serve takes
 * them down in reverse.
 */
#include <csignal>
#include <optional>

#include "command_line.h"
#include "core/io/file_lock.h"
#include "core/util/install_folder.h"
#include "server/game/game_server.h"
#include "server/game/router.h"
#include "server/login/web_service.h"

using namespace tarvex::server;

namespace {

/// Threads inherit this, so call it before any starts.
sigset_t BlockEndingSignals() {
    sigset_t signals;
    sigemptyset(&signals);
    for (const int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&signals, signal);
    // A blocked signal stays pending instead of ending the process, so one that comes during the
    // start is still found by sigwait.
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);
    return signals;
}

void Serve(WebService::Settings settings, const World::Settings& world) {
    const sigset_t endingSignals = BlockEndingSignals();
    // Each would write over what the other has saved.
    std::optional<tarvex::FileLock> lock;
    // Without a save file there is nothing to protect. Declared before the servers, the lock is
    // released after they are gone.
    if (const std::string& save = world.saveFile; !save.empty())
        lock.emplace(save + ".lock", "Another server is using the save file " + save);
    Tokens tokens;
    const GameServer game(tokens, world);
    const Router router(game.Verifier(), game.SessionManager());
    // Known only once the router runs, and the web service copies it when constructed.
    settings.routerPort = router.Port();
    const WebService web(settings, tokens);

    fmt::print(R"({{"LoginUrl":"{}","UpdateUrl":"{}","RouterPort":{},"RouterPid":{}}})"
               "\n",
               web.LoginUrl(), web.UpdateUrl(), router.Port(), router.Pid());
    // Output to a pipe is buffered, so a program waiting for this line would not see it otherwise.
    std::fflush(stdout);

    int received = 0;
    sigwait(&endingSignals, &received);
}

}  // namespace

int main(int argc, char** argv) {
    WebService::Settings settings;
    World::Settings world;
    // Set before parsing, so that --tables can replace it.
    world.tables = tarvex::InstallFolder() / "share/tarvex/download/config.db";
    CLI::App arguments("A login service, an update site and a game server, on this machine only.", "tarvex-server");
    arguments.add_option("--site", settings.site, "The folder to serve as the update site");
    arguments.add_option("--site-rate", settings.siteRate, "Kilobytes a second for each download; by default no limit")
        ->check(CLI::Range(0, std::numeric_limits<int>::max()));
    arguments.add_option("--port", settings.port, "The HTTP port; by default a free one")->check(CLI::Range(0, 65535));
    arguments.add_option("--tables", world.tables, "The game's config.db; by default the sample's");
    arguments.add_option("--save", world.saveFile, "The file that keeps the player from run to run");
    arguments.add_flag("--new-role", world.newRole, "Start over with a player who has yet to choose a name");
    // CLI11 calls this after parsing has succeeded, so --help or a bad option starts no server.
    arguments.callback([&] { Serve(settings, world); });
    return tarvex::RunCommandLine(arguments, argc, argv);
}
