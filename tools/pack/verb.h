#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace CLI {
class App;
}

namespace tarvex::pack {

/// Where a verb declares its command line. Each call returns the place that will hold the value when the verb runs.
class CommandLine {
public:
    explicit CommandLine(CLI::App& command) : command_(command) {}

    /// A required word, by position: "DIR".
    const std::string& Argument(const std::string& name, const std::string& help);
    /// A named value that may be left out: "--date".
    const std::optional<std::string>& Option(const std::string& name, const std::string& help);
    const bool& Flag(const std::string& name, const std::string& help);

private:
    CLI::App& command_;
};

/// One thing that the tool does. Defining a constant in any file of this folder adds it:
///
///     const Verb kSize("size", "Prints the size of a file", [](CommandLine& line) -> Verb::Action {
///         const auto& file = line.Argument("FILE", "The file to measure");
///         return [&] { fmt::print("{}\n", File::ReadAllBytes(file).size()); };
///     });
///
/// An action fails by throwing; the message becomes the one line on standard error.
struct Verb {
    using Action = std::function<void()>;
    using Declare = Action (*)(CommandLine& line);

    Verb(const char* name, const char* summary, Declare declare);

    /// In order of name.
    static std::vector<const Verb*> All();

    const char* name;
    const char* summary;
    Declare declare;
};

}  // namespace tarvex::pack
