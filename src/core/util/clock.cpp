/*
 * Reads the time from the newest living ManualClock or, without one, from the system. The manual
 * clocks form a chain through a global pointer, each remembering the one it replaced.
 */
#include "core/util/clock.h"

#include <ctime>

namespace tarvex {
namespace {

namespace chrono = std::chrono;

std::atomic<ManualClock*> gManualClock = nullptr;

Ticks SystemUtcOffset(DateTime utc) {
    const std::time_t moment = utc.UnixSeconds();
    std::tm local{};
    // The offset is the one in force at that moment, daylight saving included; if the lookup
    // fails, local time equals UTC.
    return localtime_r(&moment, &local) ? chrono::seconds(local.tm_gmtoff) : chrono::seconds(0);
}

}  // namespace

DateTime Clock::UtcNow() {
    if (const ManualClock* manual = gManualClock) return manual->start_ + Ticks(manual->elapsed_.load());
    return DateTime::UnixEpoch() + chrono::floor<Ticks>(chrono::system_clock::now().time_since_epoch());
}

DateTime Clock::ToLocal(DateTime utc) {
    const ManualClock* manual = gManualClock;
    return utc + (manual ? manual->utcOffset_ : SystemUtcOffset(utc));
}

DateTime Clock::ToUtc(DateTime local) {
    // The offset depends on the moment sought; a first guess comes close enough to look it up.
    const DateTime guess = local - (ToLocal(local) - local);
    // Say the offset goes from +1 to +2 hours at 01:00 UTC. Local 01:30, read as UTC, finds +2 and
    // guesses 23:30; there the offset is +1, which gives the right 00:30.
    return local - (ToLocal(guess) - guess);
}

Ticks Clock::Monotonic() {
    // Counts from 0 at the manual clock's creation, whatever its start date.
    if (const ManualClock* manual = gManualClock) return Ticks(manual->elapsed_.load());
    return chrono::floor<Ticks>(chrono::steady_clock::now().time_since_epoch());
}

std::int64_t Clock::MonotonicMS() {
    return chrono::floor<chrono::milliseconds>(Monotonic()).count();
}

ManualClock::ManualClock(DateTime utc, Ticks utcOffset)
    : start_(utc), utcOffset_(utcOffset), previous_(gManualClock.exchange(this)) {}

ManualClock::~ManualClock() {
    // Puts back the clock that was replaced, so nested clocks must be destroyed in reverse order
    // of creation.
    gManualClock = previous_;
}

}  // namespace tarvex
