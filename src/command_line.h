#pragma once

#include <cstdio>

#include <CLI/CLI.hpp>
#include <fmt/format.h>

#include "core/text/strings.h"
#include "core/util/error.h"

namespace tarvex {

/// Parses a program's arguments, in any form that the parser takes, which runs the callback of the program or of the
/// chosen command. A failure is printed in one line. Gives the program's exit code.
template <class... Arguments>
int RunCommandLine(CLI::App& app, Arguments&&... arguments) {
    try {
        try {
            app.parse(std::forward<Arguments>(arguments)...);
        } catch (const CLI::Success& helpRequest) {
            app.exit(helpRequest);
        } catch (const CLI::RequiredError&) {
            // The parser misses a command before it complains of a wrong one.
            if (const auto unknown = app.remaining(); !unknown.empty()) {
                throw ArgumentException(fmt::format("There is no {} \"{}\"; --help lists them",
                                                    unknown.front().starts_with('-') ? "option" : "command",
                                                    unknown.front()));
            }
            throw;
        }
        if (std::fflush(stdout) != 0 || std::ferror(stdout)) throw IOException("Cannot write the output");
        return 0;
    } catch (const std::exception& failure) {
        fmt::print(stderr, "{}: {}\n", app.get_name(), Join(SplitLines(failure.what()), " "));
        return 1;
    }
}

}  // namespace tarvex
