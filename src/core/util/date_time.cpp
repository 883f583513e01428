/*
 * Converts between calendar fields, Unix seconds, text and the one value a DateTime stores, its
 * ticks since year 1. Going in, the date is checked and turned into days around 1970, then shifted
 * by UnixEpoch. Coming out, DayOf yields the calendar day for the date fields, while TimeOfDay
 * yields the rest for the clock fields. ToString cuts its format into runs and has FieldText
 * render each.
 */
#include "core/util/date_time.h"

#include <algorithm>

#include <fmt/core.h>

#include "core/util/error.h"

namespace tarvex {
namespace {

namespace chrono = std::chrono;

constexpr std::int64_t kFirstUnixSecond = -62'135'596'800;
constexpr std::int64_t kLastUnixSecond = 253'402'300'799;

// Rounds down, not toward zero, so a time before 1970 still falls on its own day.
chrono::sys_days DayOf(DateTime time) {
    return chrono::sys_days(chrono::floor<chrono::days>(time - DateTime::UnixEpoch()));
}

std::string FieldText(DateTime time, char letter, std::size_t length) {
    const auto padded = [length](int value) { return fmt::format("{:0{}}", value, length); };
    switch (letter) {
        case 'y': return padded(length == 2 ? time.Year() % 100 : time.Year());
        case 'M': return padded(time.Month());
        case 'd': return padded(time.Day());
        case 'H': return padded(time.Hour());
        case 'm': return padded(time.Minute());
        case 's': return padded(time.Second());
        // The ticks within the second are padded to seven digits before the cut: 50 ms is
        // "0500000", and "fff" shows "050". A longer run still gives seven digits.
        case 'f': return fmt::format("{:07}", (time.TimeOfDay() % chrono::seconds(1)).count()).substr(0, length);
        default: return std::string(length, letter);
    }
}

}  // namespace

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second) {
    const chrono::year_month_day date = chrono::year(year) / month / day;
    // The range check can't be left to ok(): std::chrono keeps month and day in a byte, so a month
    // of 257 could pass as 1. Hours, minutes and seconds are simply added, so hour 24 is the next
    // midnight.
    const bool inRange = year >= 1 && year <= 9999 && month >= 1 && month <= 12 && day >= 1 && day <= 31;
    if (!inRange || !date.ok()) throw ArgumentException(fmt::format("No such date: {}-{}-{}", year, month, day));
    ticks_ = UnixEpoch().ticks_ + chrono::sys_days(date).time_since_epoch() + chrono::hours(hour) +
             chrono::minutes(minute) + chrono::seconds(second);
}

DateTime DateTime::FromUnixSeconds(std::int64_t seconds) {
    // Clamping comes before the conversion to ticks, which multiplies by ten million and could
    // overflow.
    return UnixEpoch() + chrono::seconds(std::clamp(seconds, kFirstUnixSecond, kLastUnixSecond));
}

std::int64_t DateTime::UnixSeconds() const {
    // Half a second before 1970 is -1, not 0.
    return chrono::floor<chrono::seconds>(*this - UnixEpoch()).count();
}

int DateTime::Year() const {
    return static_cast<int>(chrono::year_month_day(DayOf(*this)).year());
}
int DateTime::Month() const {
    return static_cast<int>(unsigned{chrono::year_month_day(DayOf(*this)).month()});
}
int DateTime::Day() const {
    return static_cast<int>(unsigned{chrono::year_month_day(DayOf(*this)).day()});
}
int DateTime::Hour() const {
    return static_cast<int>(TimeOfDay() / chrono::hours(1));
}
int DateTime::Minute() const {
    return static_cast<int>(TimeOfDay() / chrono::minutes(1) % 60);
}
int DateTime::Second() const {
    return static_cast<int>(TimeOfDay() / chrono::seconds(1) % 60);
}
int DateTime::DayOfWeek() const {
    return static_cast<int>(chrono::weekday(DayOf(*this)).c_encoding());
}
DateTime DateTime::Date() const {
    return DateTime(chrono::floor<chrono::days>(ticks_));
}

std::string DateTime::ToString(std::string_view format) const {
    std::string text;
    while (!format.empty()) {
        // When the rest of the format is one repeated letter, the search finds nothing and returns
        // npos; min turns that into the remaining length.
        const std::size_t run = std::min(format.find_first_not_of(format[0]), format.size());
        text += FieldText(*this, format[0], run);
        format.remove_prefix(run);
    }
    return text;
}

}  // namespace tarvex
