/*
 * Checks how rows of NotifyConfig turn into fire times and into entries of the NoticeManager, and
 * how SettingData decides which entries stay. The clock stands still on a Wednesday evening, so
 * the expected dates are fixed. In the login test the settings are loaded before the reminders are
 * updated, on both rounds, since the update has to see which are switched off.
 */
#include "game/data/tables/notify_tables.h"

#include "app/sdk/notice_manager.h"
#include "core/util/clock.h"
#include "game/data/setting_data.h"
#include "game/data/tables/game_config_manager.h"
#include "platform/engine/services/preferences.h"
#include "support/data/tables_test.h"

namespace tarvex::data {
namespace {

using app::NoticeIntervalUnit;
using testing::ElementsAre;

class Reminders : public test::TablesTest {
protected:
    ManualClock wednesday{DateTime(2020, 1, 1, 22)};
};

TEST_F(Reminders, FireTimesFallInTheComingWeek) {
    // Weekdays count from Monday as 1 to Sunday as 7, and the times follow the order of the text:
    // 1,6,3,7 gives the 6th, 4th, 1st and 5th. Today's date is kept even for an hour already past,
    // such as 21:00 at ten in the evening. 24:00 and 10:60 lie outside the clock and yield no
    // time.
    const struct {
        const char *sendTime, *weekDay, *expected;
        NoticeIntervalUnit interval;
    } cases[] = {
        {"08:00,,20:30", "", "01 08:00;01 20:30;", NoticeIntervalUnit::Day},
        {"21:00", "1,6,3,7", "06 21:00;04 21:00;01 21:00;05 21:00;", NoticeIntervalUnit::Week},
        {"24:00,10:60", "1", "", NoticeIntervalUnit::Day},
        {"noon,9,-1:00,9:05", "x,4", "02 09:05;", NoticeIntervalUnit::Week},
    };
    for (const auto& c : cases) {
        NotifyConfig row;
        row.SendTime = c.sendTime;
        row.WeekDay = c.weekDay;
        std::vector<DateTime> times;
        NoticeIntervalUnit interval{};
        row.getTriggerTime(times, interval);
        std::string text;
        for (const DateTime time : times) text += time.ToString("dd HH:mm;");
        EXPECT_EQ(text, c.expected);
        EXPECT_EQ(interval, c.interval);
    }
    EXPECT_EQ(log.Count("malformed"), 4);
    log.Clear();
}

TEST_F(Reminders, OneSwitchedOffStaysOffAfterASecondLogin) {
    // A reference to the live entries, so every check below sees the current state.
    const auto& entries = app::NoticeManager::Instance().notifications;
    GameConfigManager& tables = GameConfigManager::Instance();
    SettingData& settings = SettingData::Instance();
    settings.LoadSettings();
    tables.notifyConfig->UpdateFixtimeNotifications();
    // The delay is in seconds: 3600 from 22:00 gives the 23:00 checked further down.
    tables.notifyConfig->UpdateNotification(NotifyConfig::FUNCTION_SKILLPOINT, 3600);
    EXPECT_THAT(entries.Keys(), ElementsAre("1", "2", "3"));

    settings.GetSettings()[0]->IsOpen = false;
    settings.UpdateConfig(*settings.GetSettings()[0]);
    // Dispose and a new LoadSettings play the second login; the switch survives only because
    // UpdateConfig stored it. Entry 3 is not a fixed-time reminder and passes through the update
    // untouched.
    tables.Dispose();
    settings.LoadSettings();
    tables.notifyConfig->UpdateFixtimeNotifications();
    EXPECT_THAT(entries.Keys(), ElementsAre("2", "3"));
    EXPECT_THAT(entries.At("3").time, ElementsAre(DateTime(2020, 1, 1, 23)));
    tables.notifyConfig->RemoveNotification(NotifyConfig::FUNCTION_SKILLPOINT);
    EXPECT_THAT(entries.Keys(), ElementsAre("2"));
}

TEST_F(Reminders, OfTheOtherSwitchesOnlyBattleOnesAreForgottenAtLaunch) {
    // Each SettingData() is a new object, so a value can reach the next one only through the
    // stored preferences. battle_auto is stored as 1, yet a new object starts with it off.
    SettingData().SetIsBattleAuto(true);
    SettingData().SetMainCityEffect(false);
    EXPECT_EQ(engine::Preferences::GetInt("battle_auto"), 1);
    EXPECT_FALSE(SettingData().IsBattleAuto());
    EXPECT_FALSE(SettingData().MainCityEffect());
}

}  // namespace
}  // namespace tarvex::data
