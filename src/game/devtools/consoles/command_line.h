#pragma once

#include <string>
#include <vector>

#include "core/util/hash_map.h"
#include "platform/engine/scene/component.h"

namespace tarvex::game::CmdEditor {

/// Reads the values that the program was started with in one argument, as "-CustomArgs:Language=en;Version=2". What is
/// wrong with that goes to the debug log.
class CommandLineReader {
public:
    static constexpr const char* CUSTOM_ARGS_PREFIX = "-CustomArgs:";
    static constexpr char CUSTOM_ARGS_SEPARATOR = ';';

    static std::vector<std::string> GetCommandLineArgs();
    static std::string GetCommandLine();
    /// Throws when a name occurs twice.
    static HashMap<std::string, std::string> GetCustomArguments();
    /// Empty when it is not there.
    static std::string GetCustomArgument(const std::string& name);
};

/// Logs as it starts what the program was started with, also in the console window if there is one.
class CmdRecv final : public engine::Component {
    void OnStart() override;
};

/// Logs the language and the version that the program was started with.
class Main {
public:
    static void EntryPoint();
};

void DescribeCommandLine();

}  // namespace tarvex::game::CmdEditor
