#pragma once

#include <optional>

#include "core/util/date_time.h"
#include "game/data/db/rows.h"

namespace tarvex::app {
enum class NoticeIntervalUnit : int32_t;
}

namespace tarvex::data {

/// A reminder that the device shows while the game is not running: at fixed times, or when a script says.
class NotifyConfig : public Object {
public:
    static constexpr int FUNCTION_PVELEVEL = 0;
    static constexpr int FUNCTION_SHOP = 1;
    static constexpr int FUNCTION_SKILLPOINT = 2;

    int ID = 0;
    std::string Name;
    int Function = 0;
    bool IsOpen = false;   ///< The player's switch, once the settings are loaded.
    std::string WeekDay;   ///< "1,6" with 0 for Sunday; empty for every day.
    std::string SendTime;  ///< "08:00,20:30"
    std::string Title;
    std::string Content;

    /// Appends its local times of today or the coming week, past ones too, and tells whether `time` holds any.
    /// Malformed entries are logged and skipped.
    bool getTriggerTime(std::vector<DateTime>& time, app::NoticeIntervalUnit& interval) const;
};

/// Decides which reminders the `NoticeManager` holds.
class NotifyConfigManager : public Object {
public:
    static void Describe();

    const Rows<NotifyConfig>& GetAllSettingConfig();
    /// Enters the fixed times of the rows that are switched on, and removes every other local reminder.
    void UpdateFixtimeNotifications();
    /// Has the function's first such row shown once, in `time` seconds.
    void UpdateNotification(int function, int64_t time);
    void RemoveNotification(int function);

private:
    Rows<NotifyConfig> SwitchedOn() { return Where(GetAllSettingConfig(), &NotifyConfig::IsOpen, true); }

    std::optional<Rows<NotifyConfig>> lst_;
};

}  // namespace tarvex::data
