#include "game/devtools/consoles/command_line.h"

#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "game/devtools/consoles/console.h"
#include "platform/device/device.h"

namespace tarvex::game::CmdEditor {
namespace {

using Arguments = HashMap<std::string, std::string>;

std::string About(const char* operation, const std::string& what) {
    return fmt::format("CommandLineReader - {}() - {}", operation, what);
}

/// Throws unless there is exactly one.
std::string FindCustomArgument() {
    std::vector<std::string> found = CommandLineReader::GetCommandLineArgs();
    std::erase_if(found,
                  [](const std::string& each) { return !Contains(each, CommandLineReader::CUSTOM_ARGS_PREFIX); });
    if (found.empty()) throw ArgumentException("There is no such argument");
    if (found.size() > 1) throw ArgumentException("There are several such arguments");
    return ReplaceAll(found.front(), CommandLineReader::CUSTOM_ARGS_PREFIX, "");
}

}  // namespace

std::vector<std::string> CommandLineReader::GetCommandLineArgs() {
    return device::Device::Arguments();
}

std::string CommandLineReader::GetCommandLine() {
    const std::vector<std::string> arguments = GetCommandLineArgs();
    if (arguments.empty()) EngineLog::Error(About("GetCommandLine", "Can't find any command line arguments!"));
    return Join(arguments, " ");
}

Arguments CommandLineReader::GetCustomArguments() {
    Arguments values;
    std::string text;
    try {
        text = FindCustomArgument();
    } catch (const ArgumentException& error) {
        EngineLog::Error(
            About("GetCustomArguments",
                  fmt::format("Can't retrieve any custom arguments in the command line [{}]. Exception: {}",
                              GetCommandLine(), error.what())));
        return values;
    }
    for (const std::string& piece : Split(text, CUSTOM_ARGS_SEPARATOR)) {
        const std::vector<std::string> parts = Split(piece, '=');
        if (parts.size() != 2) {
            EngineLog::Warning(
                About("GetCustomArguments", "The custom argument [" + piece + "] seem to be malformed."));
        } else if (values.ContainsKey(parts[0])) {
            throw ArgumentException("The custom argument \"" + parts[0] + "\" is given twice");
        } else {
            values.Put(parts[0], parts[1]);
        }
    }
    return values;
}

std::string CommandLineReader::GetCustomArgument(const std::string& name) {
    const Arguments values = GetCustomArguments();
    if (values.ContainsKey(name)) return values.Get(name);
    EngineLog::Error(About("GetCustomArgument",
                           fmt::format("Can't retrieve any custom argument named [{}] in the command line [{}].", name,
                                       GetCommandLine())));
    return {};
}

void CmdRecv::OnStart() {
    Debuger::Log(CommandLineReader::GetCommandLine());
    Console* console = Console::GetInstance();
    if (!console) return;
    console->Log(CommandLineReader::GetCommandLine());
    for (const char* name : {"Language", "Version"}) console->Log(CommandLineReader::GetCustomArgument(name));
}

void Main::EntryPoint() {
    for (const std::string name : {"Language", "Version"})
        Debuger::Log(name + " ->" + CommandLineReader::GetCustomArgument(name));
}

void DescribeCommandLine() {
    using Reader = CommandLineReader;
    Class<Reader>("CmdEditor.CommandLineReader")
        .Abstract()
        .Constant("CUSTOM_ARGS_PREFIX", std::string(Reader::CUSTOM_ARGS_PREFIX))
        .Constant("CUSTOM_ARGS_SEPARATOR", std::string(1, Reader::CUSTOM_ARGS_SEPARATOR))
        .StaticMethod("GetCommandLineArgs", &Reader::GetCommandLineArgs)
        .StaticMethod("GetCommandLine", &Reader::GetCommandLine)
        .StaticMethod("GetCustomArguments", &Reader::GetCustomArguments)
        .StaticMethod("GetCustomArgument", &Reader::GetCustomArgument);
    Class<CmdRecv, engine::Component>("CmdEditor.CmdRecv");
    Class<Main>("CmdEditor.Main").Abstract().StaticMethod("EntryPoint", &Main::EntryPoint);
}

}  // namespace tarvex::game::CmdEditor
