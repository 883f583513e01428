#include "support/callgrind.h"

#include <utility>

#include <fmt/format.h>

#include "core/text/strings.h"
#include "support/bench.h"

namespace tarvex::bench {

std::string CallgrindCommand(const std::string& file) {
    return fmt::format(
        "valgrind -q --tool=callgrind --fair-sched=yes --instr-atstart=no --collect-atstart=no --compress-strings=no "
        "--callgrind-out-file='{}'",
        file);
}

/// In uncompressed counts "ob=" names the file of the caller, "cob=" that of the next callee, and the line after
/// "calls=" ends in the cost of that call, with all that it calls in turn.
double InstructionsOf(std::string_view program, const std::string& counts) {
    double driver = 0;
    bool fromUs = false, toDriver = false, costFollows = false;
    for (const std::string& line : Split(counts, '\n')) {
        if (std::exchange(costFollows, false)) {
            if (std::exchange(toDriver, false) && fromUs) driver += NumberAfter(line, " ");
        } else if (line.starts_with("ob=")) {
            fromUs = line.ends_with(program);
        } else if (line.starts_with("cob=")) {
            // The entry points lie in a writable section, for which callgrind finds no file.
            toDriver = Contains(line, "libGL") || line == "cob=???";
        } else {
            costFollows = line.starts_with("calls=");
        }
    }
    return NumberAfter(counts, "totals:") - driver;
}

}  // namespace tarvex::bench
