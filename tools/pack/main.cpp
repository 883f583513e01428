// The command-line parser is slow to compile, so only this file includes it.

#include <memory>

#include "command_line.h"
#include "verb.h"

namespace tarvex::pack {

// In each of these the parser's callback owns the value, which so lives as long as the parser.

const std::string& CommandLine::Argument(const std::string& name, const std::string& help) {
    const auto value = std::make_shared<std::string>();
    command_.add_option_function<std::string>(
                name, [value](const std::string& text) { *value = text; }, help)
        ->required();
    return *value;
}

const std::optional<std::string>& CommandLine::Option(const std::string& name, const std::string& help) {
    const auto value = std::make_shared<std::optional<std::string>>();
    command_.add_option_function<std::string>(name, [value](const std::string& text) { *value = text; }, help);
    return *value;
}

const bool& CommandLine::Flag(const std::string& name, const std::string& help) {
    const auto value = std::make_shared<bool>(false);
    command_.add_flag_callback(name, [value] { *value = true; }, help);
    return *value;
}

namespace {

int Run(int argc, char** argv) {
    CLI::App app("Makes and examines the files that the game only reads.", "tarvex-pack");
    app.require_subcommand(1);
    for (const Verb* verb : Verb::All()) {
        CLI::App* command = app.add_subcommand(verb->name, verb->summary);
        CommandLine line(*command);
        command->callback(verb->declare(line));
    }
    return RunCommandLine(app, argc, argv);
}

}  // namespace
}  // namespace tarvex::pack

int main(int argc, char** argv) {
    return tarvex::pack::Run(argc, argv);
}
