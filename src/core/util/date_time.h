#pragma once

#include <chrono>
#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

namespace tarvex {

/// A span of time in units of 100 nanoseconds, the unit of stored dates.
using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;

/// A calendar date and time of day, counted from 0001-01-01 00:00. It carries no time zone: `Clock` converts.
class DateTime {
public:
    constexpr DateTime() = default;
    constexpr explicit DateTime(Ticks sinceYearOne) : ticks_(sinceYearOne) {}
    /// Throws `ArgumentException` for a date that the calendar lacks.
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

    static constexpr DateTime UnixEpoch() { return DateTime(std::chrono::days(719'162)); }
    /// Clamped to the years 1 to 9999.
    static DateTime FromUnixSeconds(std::int64_t seconds);

    constexpr Ticks SinceYearOne() const { return ticks_; }
    std::int64_t UnixSeconds() const;

    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const;
    int Minute() const;
    int Second() const;
    /// 0 is Sunday.
    int DayOfWeek() const;
    /// The midnight at which this day began.
    DateTime Date() const;
    Ticks TimeOfDay() const { return *this - Date(); }

    /// Replaces runs of y, M, d, H, m and s by the field, with at least as many digits as the run is long ("yy" by
    /// the last two), and a run of f by so many decimals of the second.
    std::string ToString(std::string_view format = "yyyy-MM-dd HH:mm:ss") const;

    constexpr DateTime operator+(Ticks span) const { return DateTime(ticks_ + span); }
    constexpr DateTime operator-(Ticks span) const { return DateTime(ticks_ - span); }
    constexpr Ticks operator-(DateTime other) const { return ticks_ - other.ticks_; }
    constexpr auto operator<=>(const DateTime&) const = default;

private:
    Ticks ticks_{0};
};

}  // namespace tarvex
