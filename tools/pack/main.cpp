// The command-line parser is slow to compile, so only this file includes it.

#include <cstdio>
#include <memory>

#include <CLI/CLI.hpp>
#include <fmt/core.h>

#include "core/text/strings.h"
#include "core/util/error.h"
#include "verb.h"

namespace tarvex::pack {

// In each of these the parser's callback owns the value, which so lives as long as the parser.

const std::string& CommandLine::Argument(const std::string& name, const std::string& help) {
    const auto value = std::make_shared<std::string>();
    command_
        .add_option_function<std::string>(
            name, [value](const std::string& text) { *value = text; }, help)
        ->required();
    return *value;
}

const std::optional<std::string>& CommandLine::Option(const std::string& name, const std::string& help) {
    const auto value = std::make_shared<std::optional<std::string>>();
    command_.add_option_function<std::string>(
        name, [value](const std::string& text) { *value = text; }, help);
    return *value;
}

const bool& CommandLine::Flag(const std::string& name, const std::string& help) {
    const auto value = std::make_shared<bool>(false);
    command_.add_flag_callback(
        name, [value] { *value = true; }, help);
    return *value;
}

namespace {

void Run(int argc, char** argv) {
    CLI::App app("Makes and examines the files that the game only reads.", "tarvex-pack");
    app.require_subcommand(1);
    for (const Verb* verb : Verb::All()) {
        CLI::App* command = app.add_subcommand(verb->name, verb->summary);
        CommandLine line(*command);
        command->callback(verb->declare(line));
    }
    try {
        app.parse(argc, argv);
    } catch (const CLI::Success& helpRequest) {
        app.exit(helpRequest);
    }
    if (std::fflush(stdout) != 0 || std::ferror(stdout)) throw IOException("Cannot write the output");
}

}  // namespace
}  // namespace tarvex::pack

int main(int argc, char** argv) {
    try {
        tarvex::pack::Run(argc, argv);
        return 0;
    } catch (const std::exception& failure) {
        fmt::print(stderr, "tarvex-pack: {}\n", tarvex::Join(tarvex::SplitLines(failure.what()), " "));
        return 1;
    }
}
