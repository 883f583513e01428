#include "support/bench.h"

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <limits>
#include <new>
#include <vector>

#include <fmt/format.h>
#include <malloc.h>
#include <valgrind/callgrind.h>

#include "support/callgrind.h"
#include "support/temp_folder.h"

namespace tarvex::bench {
namespace {

/// Short, so that even on a busy machine many rounds run undisturbed.
constexpr double kRoundSeconds = 0.0005;
constexpr double kBudgetSeconds = 1.0;
constexpr int kMinRounds = 3;

constexpr const char* kCountsVariable = "TARVEX_BENCH_COUNTS";

struct Group {
    std::string_view name;
    void (*measure)();
    bool countsInstructions;
};

std::atomic<std::int64_t> allocationCount = 0;

std::vector<Group>& Groups() {
    static std::vector<Group> groups;
    return groups;
}

double Seconds(const Work& work, std::int64_t calls) {
    const auto start = std::chrono::steady_clock::now();
    for (std::int64_t i = 0; i < calls; ++i) work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

/// Times one piece of work in rounds long enough for the clock, and remembers the quickest.
class Stopwatch {
public:
    explicit Stopwatch(const Work& work) : work_(work) {
        while (Seconds(work_, calls_) < kRoundSeconds) calls_ *= 2;
    }

    double RunRound() {
        const double seconds = Seconds(work_, calls_);
        best_ = std::min(best_, seconds / static_cast<double>(calls_));
        return seconds;
    }

    double BestCall() const { return best_; }

private:
    const Work& work_;
    std::int64_t calls_ = 1;
    double best_ = std::numeric_limits<double>::infinity();
};

std::string FigureText(double value) {
    return fmt::format("{:.{}f}", value, value == std::floor(value) || value >= 1000 ? 0 : 2);
}

/// Has this program measure the group once more, in a process whose instructions are counted.
void MeasureUnderCallgrind(const Group& group) {
    const test::TempFolder folder;
    const std::string counts = folder.Path("counts");
    const std::string command = fmt::format("{}='{}' {} '{}' {}", kCountsVariable, counts, CallgrindCommand(counts),
                                            std::filesystem::read_symlink("/proc/self/exe").string(), group.name);
    if (std::system(command.c_str()) != 0) throw std::runtime_error("Cannot run " + command);
}

}  // namespace

bool Add(const char* name, void (*measure)(), bool countsInstructions) {
    Groups().push_back({name, measure, countsInstructions});
    return true;
}

void Report(std::string_view figure, double measured, double target) {
    fmt::print("{:<72} {:>12} {:>12}  {}\n", figure, FigureText(measured), FigureText(target),
               measured <= target ? "ok" : "MISS");
    std::fflush(stdout);
}

double Ratio(const Work& work, const Work& baseline) {
    Stopwatch measured(work);
    Stopwatch plain(baseline);
    double spent = 0;
    for (int round = 0; round < kMinRounds || spent < kBudgetSeconds; ++round) {
        spent += measured.RunRound();
        spent += plain.RunRound();
    }
    return measured.BestCall() / plain.BestCall();
}

double Instructions(const Work& work) {
    work();  // The first call also pays for lazy linking, and for tidying what was freed before.
    // Each dump ends a count, and goes into a file with the next number.
    static int dumps = 0;
    CALLGRIND_START_INSTRUMENTATION;
    CALLGRIND_TOGGLE_COLLECT;
    work();
    CALLGRIND_TOGGLE_COLLECT;
    CALLGRIND_DUMP_STATS;
    CALLGRIND_STOP_INSTRUMENTATION;
    const char* counts = std::getenv(kCountsVariable);
    if (!counts) throw std::runtime_error("Only a counting group can count instructions");
    return InstructionsOf(program_invocation_short_name, File::ReadAllText(fmt::format("{}.{}", counts, ++dumps)));
}

std::int64_t Allocations(const Work& work) {
    const std::int64_t before = allocationCount;
    work();
    return allocationCount - before;
}

/// malloc counts the freed blocks in its thread cache as in use. A full cache always holds the same amount.
static void FillThreadCache() {
    constexpr std::size_t kSmallest = 24, kLargest = 1032, kStep = 16;
    for (std::size_t size = kSmallest; size <= kLargest; size += kStep) {
        void* blocks[64];
        for (void*& block : blocks) DoNotOptimize(block = std::malloc(size));
        for (void* block : blocks) std::free(block);
    }
}

double NumberAfter(const std::string& text, std::string_view label) {
    const std::size_t at = text.find(label);
    if (at == std::string::npos) throw std::runtime_error(fmt::format("No {} in the output", label));
    return std::atof(text.c_str() + at + label.size());
}

std::int64_t HeapInUse() {
    FillThreadCache();
    const auto heap = mallinfo2();
    return static_cast<std::int64_t>(heap.uordblks + heap.hblkhd);
}

}  // namespace tarvex::bench

void* operator new(std::size_t size) {
    tarvex::bench::allocationCount.fetch_add(1, std::memory_order_relaxed);
    if (void* block = std::malloc(size == 0 ? 1 : size)) return block;
    throw std::bad_alloc();
}

[[gnu::noinline]] void operator delete(void* block) noexcept {
    std::free(block);
}

[[gnu::noinline]] void operator delete(void* block, std::size_t) noexcept {
    std::free(block);
}

/// Measures every group, or with an argument only the group of that name.
int main(int argc, char** argv) {
    int status = EXIT_SUCCESS;
    for (const auto& group : tarvex::bench::Groups()) {
        if (argc > 1 && group.name != argv[1]) continue;
        try {
            if (group.countsInstructions && !RUNNING_ON_VALGRIND) {
                tarvex::bench::MeasureUnderCallgrind(group);
            } else {
                group.measure();
            }
        } catch (const std::exception& error) {
            fmt::print(stderr, "{}: {}\n", group.name, error.what());
            status = EXIT_FAILURE;
        }
    }
    return status;
}
