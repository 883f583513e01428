#include "core/log/mistake.h"

#include <atomic>
#include <mutex>

#include "core/log/engine_log.h"
#include "core/util/clock.h"
#include "core/util/hash_map.h"
#include "core/util/singleton.h"

namespace tarvex {
namespace {

/// How often each error has come of late.
struct Repeats {
    struct Error {
        int times = 0;
        Ticks last{};
    };

    std::mutex mutex;
    HashMap<std::string, Error> errors;
};

Repeats& TheRepeats() {
    static auto* repeats = new Repeats;
    return *repeats;
}

/// After a pause an error counts as new: whoever tries again a little later wants to see it again.
int TimesInARow(const std::string& text) {
    constexpr auto kPause = std::chrono::seconds(5);
    constexpr size_t kMostErrors = 1000;
    Repeats& repeats = TheRepeats();
    const std::lock_guard lock(repeats.mutex);
    OnResetSingletons([] { TheRepeats().errors.Clear(); });
    if (repeats.errors.size() >= kMostErrors) repeats.errors.Clear();
    Repeats::Error& error = repeats.errors[text];
    const Ticks now = Clock::Monotonic();
    if (now - error.last > kPause) error.times = 0;
    error.last = now;
    return ++error.times;
}

bool IsPowerOfTen(int number) {
    while (number % 10 == 0) number /= 10;
    return number == 1;
}

std::atomic<ScriptLineFinder> scriptLineFinder = nullptr;

}  // namespace

void LogRecurring(const std::string& line, std::string_view details) {
    // Others may fail at the same line, that of a helper, and only the details tell them apart.
    const int times = TimesInARow(line + '\n' + std::string(details));
    if (times == 1) {
        EngineLog::Error(details.empty() ? line : line + '\n' + std::string(details));
    } else if (IsPowerOfTen(times)) {
        EngineLog::Error(line + " (" + std::to_string(times) + " times)");
    }
}

void LogMistake(const std::string& mistake) {
    LogRecurring(WithScriptLine(mistake));
}

std::string& LastScriptError() {
    thread_local std::string message;
    return message;
}

std::string WithScriptLine(const std::string& message) {
    const ScriptLineFinder find = scriptLineFinder;
    const std::string line = find ? find() : "";
    return line.empty() ? message : line + ": " + message;
}

void SetScriptLineFinder(ScriptLineFinder finder) {
    scriptLineFinder = finder;
}

}  // namespace tarvex
