/*
 * Reads the command line and runs the client's main loop. The options are parsed from a reversed
 * and filtered copy of the arguments, while the application itself gets the full list.
 */
#include "command_line.h"
#include "core/text/strings.h"
#include "core/util/error.h"
#include "core/util/install_folder.h"
#include "game/shell/application.h"
#include "platform/engine/engine.h"

namespace {

/// The developers' tools read such an argument for themselves.
constexpr const char* kCustomArguments = "-CustomArgs:";

/// Those that the program itself understands, the last one first, as the parser wants them.
std::vector<std::string> OwnArguments(const std::vector<std::string>& all) {
    // The list must hold at least the program's name, which is dropped here: tarvex --data d
    // becomes d, --data.
    std::vector<std::string> own(all.rbegin(), all.rend() - 1);
    std::erase_if(own, [](const std::string& each) { return tarvex::Contains(each, kCustomArguments); });
    return own;
}

}  // namespace

int main(int argc, char** argv) {
    tarvex::game::ApplicationOptions options{.assets = tarvex::InstallFolder() / "share/tarvex/app"};
    CLI::App arguments("The client of an online Three Kingdoms game.", "tarvex");
    arguments
        .add_option("--assets", options.assets,
                    "The content that ships with the application; by default the sample game's")
        ->type_name("DIR");
    arguments
        .add_option("--data", options.data,
                    "Where downloads, settings and logs go; by default in the user's data folder")
        ->type_name("DIR");
    arguments.add_option("--config", options.config, "The app configuration; by default config.json among the assets")
        ->type_name("FILE");
    arguments.set_version_flag("--version", "tarvex " TARVEX_VERSION);
    arguments.footer(std::string(kCustomArguments) + "NAME=VALUE;... hands values to the developers' tools.");
    // Has to precede the parsing, which takes its own arguments from this list. The tools'
    // arguments stay in it for the application.
    options.arguments.assign(argv, argv + argc);
    // Called in the course of the parsing, once the options above have their values; the capture
    // by reference lets it see them.
    arguments.callback([&] { tarvex::game::Application(options).Loop().Run(); });
    return tarvex::RunCommandLine(arguments, OwnArguments(options.arguments));
}
