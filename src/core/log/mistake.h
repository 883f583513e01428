#pragma once

#include <string>
#include <string_view>

// Errors that nobody can take, because the code just goes on without what was wanted.

namespace tarvex {

/// Logs an error line, and below it the details, if any. One that keeps coming is logged once, then counted.
void LogRecurring(const std::string& line, std::string_view details = {});

/// The same for what a data file or a script asked for and does not get, `WithScriptLine`.
void LogMistake(const std::string& mistake);

/// The message of the last script that failed with nobody to take its error, on this thread. Whoever waits for scripts
/// empties it first, and can then tell why they don't go on.
std::string& LastScriptError();

/// Puts the line of the script that is running on this thread, if any, in front of a message, as Lua does:
/// "100203:14: Zhang Fei(1002): There is no SpellTemplate 299".
std::string WithScriptLine(const std::string& message);

/// Tells that line as "100203:14", or nothing.
using ScriptLineFinder = std::string (*)();
/// Each kind of script host installs the same one for all of its states.
void SetScriptLineFinder(ScriptLineFinder finder);

}  // namespace tarvex
