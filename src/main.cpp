#include <CLI/CLI.hpp>

#include "core/util/error.h"
#include "game/shell/application.h"
#include "platform/engine/engine.h"

int main(int argc, char** argv) {
    tarvex::game::ApplicationOptions options;
    CLI::App arguments("The client of an online Three Kingdoms game.", "tarvex");
    arguments.add_option("--assets", options.assets, "The content that ships with the application")
        ->type_name("DIR")
        ->capture_default_str();
    arguments
        .add_option("--data", options.data,
                    "Where downloads, settings and logs go; by default in the user's data folder")
        ->type_name("DIR");
    arguments.add_option("--config", options.config, "The app configuration; by default config.json among the assets")
        ->type_name("FILE");
    arguments.set_version_flag("--version", "tarvex " TARVEX_VERSION);
    CLI11_PARSE(arguments, argc, argv);

    try {
        tarvex::game::Application(options).Loop().Run();
        return EXIT_SUCCESS;
    } catch (const std::exception& error) {
        fmt::print(stderr, "tarvex: {}\n", error.what());
        return EXIT_FAILURE;
    }
}
