/*
 * Works out when reminders are due and hands them to the NoticeManager under the row's ID as text.
 * Fixed times come from the SendTime and WeekDay texts of a row; other reminders get a delay from
 * the caller. The rows are queried once, but IsOpen is tested again on each call, so a changed
 * switch counts from the next one.
 */
#include "game/data/tables/notify_tables.h"

#include "app/sdk/notice_manager.h"
#include "core/log/engine_log.h"
#include "core/reflection/lifetimes.h"
#include "core/text/format.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/clock.h"
#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"

namespace tarvex::data {

namespace {

using app::NoticeIntervalUnit;
using app::NoticeManager;

constexpr int kDaysInWeek = 7;

void LogMalformed(const NotifyConfig& row, const std::string& entry) {
    EngineLog::Error(FormatText("Notification {0} has the malformed time or day \"{1}\"", row.ID, entry));
}

std::vector<Ticks> TimesOfDay(const NotifyConfig& row) {
    std::vector<Ticks> times;
    for (const std::string& entry : Split(row.SendTime, ',', EmptyPieces::Drop)) {
        const std::vector<std::string> parts = Split(entry, ':');
        // The value -1 stands for a part that is not a number, so unreadable and negative parts
        // are both logged.
        const int hour = TryParse<int>(parts.front()).value_or(-1);
        const int minute = TryParse<int>(ElementOr(parts, 1)).value_or(-1);
        if (hour < 0 || minute < 0) {
            LogMalformed(row, entry);
        } else if (hour < 24 && minute < 60) {
            times.push_back(std::chrono::hours(hour) + std::chrono::minutes(minute));
        }
    }
    return times;
}

/// The next date, from today on, of each week day in `entries`.
std::vector<DateTime> NextDates(const NotifyConfig& row, const std::vector<std::string>& entries, DateTime today) {
    std::vector<DateTime> dates;
    for (const std::string& entry : entries) {
        if (const std::optional<int> number = TryParse<int>(entry)) {
            // A number outside 0 to 6 counts as Sunday, so "7" works as well as "0".
            const int day = *number >= 0 && *number < kDaysInWeek ? *number : 0;
            // Adding 7 before the remainder keeps the difference from going negative. On a
            // Wednesday (3), day 1 gives (1 - 3 + 7) % 7 = 5, the coming Monday; today's own day
            // gives 0.
            dates.push_back(today + std::chrono::days((day - today.DayOfWeek() + kDaysInWeek) % kDaysInWeek));
        } else {
            LogMalformed(row, entry);
        }
    }
    return dates;
}

}  // namespace

// Adds to `time` without clearing it, so the caller should pass an empty vector if the answer is
// to be about this row alone.
bool NotifyConfig::getTriggerTime(std::vector<DateTime>& time, NoticeIntervalUnit& interval) const {
    const DateTime today = Clock::Now().Date();
    const std::vector<Ticks> times = TimesOfDay(*this);
    const std::vector<std::string> weekDays = Split(WeekDay, ',', EmptyPieces::Drop);
    // Decided by the entries present, not by those that can be read: if every week day is
    // malformed there are no dates, and the row has no times instead of becoming daily.
    const bool isWeekly = !times.empty() && !weekDays.empty();
    interval = isWeekly ? NoticeIntervalUnit::Week : NoticeIntervalUnit::Day;
    const std::vector<DateTime> dates = isWeekly ? NextDates(*this, weekDays, today) : std::vector{today};
    for (const Ticks timeOfDay : times) {
        // Each time is paired with each date: two times on two week days make four entries.
        for (const DateTime date : dates) time.push_back(date + timeOfDay);
    }
    return !time.empty();
}

const Rows<NotifyConfig>& NotifyConfigManager::GetAllSettingConfig() {
    // The optional marks the query as done, so even an empty table is read only once.
    if (!lst_) lst_ = QueryRows<NotifyConfig>("select * from NotifySetting");
    return *lst_;
}

void NotifyConfigManager::UpdateFixtimeNotifications() {
    NoticeManager& notices = NoticeManager::Instance();
    // Starts with every reminder held and strikes out the rows that are switched on; the rest is
    // cleared at the end.
    std::vector<std::string> unwanted = notices.notifications.Keys();
    for (const auto& row : SwitchedOn()) {
        const std::string key = NumberText(row->ID);
        std::vector<DateTime> times;
        NoticeIntervalUnit interval{};
        if (row->getTriggerTime(times, interval)) {
            notices.add(key, row->Title, row->Content, std::move(times), interval);
        } else {
            notices.update(key, row->Title, row->Content);  // A script may have given it a time.
        }
        // Outside the branches on purpose: a row without fixed times must keep a reminder that
        // UpdateNotification gave it.
        std::erase(unwanted, key);
    }
    notices.clearLocalNotification(unwanted);
}

void NotifyConfigManager::UpdateNotification(int function, int64_t time) {
    const Ref<NotifyConfig> row = FirstWhere(SwitchedOn(), &NotifyConfig::Function, function);
    if (!row) return EngineLog::Warning("No matching notification for function " + NumberText(function));
    // Uses the same key as the fixed times, so UpdateFixtimeNotifications recognises this reminder
    // and spares it while the row is on.
    NoticeManager::Instance().add(NumberText(row->ID), row->Title, row->Content,
                                  Clock::Now() + std::chrono::seconds(time), NoticeIntervalUnit::Zero);
}

void NotifyConfigManager::RemoveNotification(int function) {
    // Covers all the function's rows that are on, though UpdateNotification uses only the first. A
    // row that is off is not found here; its reminder goes with the next
    // UpdateFixtimeNotifications.
    for (const auto& row : Where(SwitchedOn(), &NotifyConfig::Function, function))
        NoticeManager::Instance().remove(NumberText(row->ID));
}

void NotifyConfigManager::Describe() {
    using T = NotifyConfigManager;
    TARVEX_ROW(NotifyConfig, ID, Name, Function, IsOpen, WeekDay, SendTime, Title, Content);
    Class<T>("NotifyConfigManager")
        .Method("GetAllSettingConfig", [](T& self) { return Live(self.GetAllSettingConfig()); })
        .Method("UpdateFixtimeNotifications", &T::UpdateFixtimeNotifications)
        .Method("UpdateNotification", &T::UpdateNotification)
        .Method("RemoveNotification", &T::RemoveNotification);
}

}  // namespace tarvex::data
