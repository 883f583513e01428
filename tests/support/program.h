#pragma once

#include <string>
#include <vector>

namespace tarvex::test {

struct ProgramResult {
    /// -1 when a signal ended the program.
    int status = 0;
    std::string out;
    std::string err;
};

/// Runs one of the project's programs, such as "tarvex-pack", to its end. No shell is involved.
ProgramResult RunProgram(const std::string& name, std::vector<std::string> arguments);

}  // namespace tarvex::test
