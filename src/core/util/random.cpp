/*
 * Adds a fixed step to a 64-bit counter and scrambles the sum into each number. Scripted results
 * wait in a queue, and each replaces one computed result. The draw happens even then, so scripting
 * does not shift the numbers that follow.
 */
#include "core/util/random.h"

#include <limits>

#include <fmt/core.h>

#include "core/util/clock.h"
#include "core/util/error.h"

namespace tarvex {
namespace {

// SplitMix64: a counter with an odd step, scrambled on the way out.
constexpr std::uint64_t kStep = 0x9E3779B97F4A7C15;

std::uint64_t Scramble(std::uint64_t bits) {
    bits = (bits ^ (bits >> 30)) * 0xBF58476D1CE4E5B9;
    bits = (bits ^ (bits >> 27)) * 0x94D049BB133111EB;
    return bits ^ (bits >> 31);
}

}  // namespace

Random::Random() : Random(static_cast<std::int32_t>(Clock::UtcNow().SinceYearOne() / std::chrono::milliseconds(1))) {}

// Through unsigned, so that -1 becomes 0xFFFFFFFF without sign extension to 64 bits.
Random::Random(std::int32_t seed) : state_(Scramble(static_cast<std::uint32_t>(seed))) {}

std::int32_t Random::Next() {
    return Next(std::numeric_limits<std::int32_t>::max());
}

std::int32_t Random::Next(std::int32_t min, std::int32_t max) {
    if (max < min) throw ArgumentException(fmt::format("No random number lies in [{}, {})", min, max));
    const std::uint64_t bits = Draw();
    if (const auto scripted = TakeScripted(min, max)) return static_cast<std::int32_t>(*scripted);
    // Widened before subtracting, because the full range, 2^32 - 1, overflows 32 bits.
    const auto range = static_cast<std::uint64_t>(std::int64_t{max} - min);
    // Scales the upper 32 bits: for [10, 16), 0x80000000 * 6 >> 32 is 3, giving 13.
    return static_cast<std::int32_t>(min + static_cast<std::int64_t>(((bits >> 32) * range) >> 32));
}

double Random::NextDouble() {
    const std::uint64_t bits = Draw();
    // 53 bits fit a double exactly, so the largest result is 1 - 2^-53.
    return TakeScripted(0, 1).value_or(static_cast<double>(bits >> 11) * 0x1p-53);
}

void Random::Script(std::initializer_list<double> results) {
    script_.insert(script_.end(), results);
}

std::uint64_t Random::Draw() {
    ++drawCount_;
    state_ += kStep;
    return Scramble(state_);
}

std::optional<double> Random::TakeScripted(double min, double max) {
    if (script_.empty()) return std::nullopt;
    const double result = script_.front();
    script_.erase(script_.begin());
    // The first test admits `min` when the range is empty; NaN fails both and throws.
    if (result != min && !(result > min && result < max)) {
        throw ArgumentException(fmt::format("The scripted result {} is not in [{}, {})", result, min, max));
    }
    return result;
}

}  // namespace tarvex
