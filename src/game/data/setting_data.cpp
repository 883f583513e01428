/*
 * Keeps the device's switches in memory and writes each through to the preferences when it is set.
 * Reminder switches live on the table rows: `LoadSettings` lays the saved choices over them and
 * has to run again when the tables are replaced. The rest saves the player's identity and converts
 * between seconds and local time.
 */
#include "game/data/setting_data.h"

#include "core/util/clock.h"
#include "core/util/singleton.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/notify_tables.h"
#include "platform/engine/services/preferences.h"

namespace tarvex::data {

namespace {

using engine::Preferences;

// Switches are saved as 1 or 0, and the fallback counts only if the key is absent. Zero and below
// read as off.
bool SavedSwitch(const std::string& key, bool fallback) {
    return Preferences::GetInt(key, fallback) > 0;
}

// The reminder with ID 3 is saved under "tarvex_sound3". A changed prefix or ID would lose the
// saved choice.
std::string KeyOf(const NotifyConfig& config) {
    return SettingData::KEY_NOTIFY_PREFIX + std::to_string(config.ID);
}

// Both conversions start from this same point, which is what makes them inverse. At UTC+8 it is
// 08:00 on the first day of 1970.
DateTime LocalEpoch() {
    return Clock::ToLocal(DateTime::UnixEpoch());
}

}  // namespace

SettingData& SettingData::Instance() {
    return Singleton<SettingData>::Get();
}

// On unless switched off earlier on this device.
SettingData::SettingData() : mainCityEffect_(SavedSwitch(KEY_MAINCITY_EFFECT, true)) {}

void SettingData::SetMainCityEffect(bool on) {
    mainCityEffect_ = on;
    Preferences::SetInt(KEY_MAINCITY_EFFECT, on);
    // Raised on each call, even if the value is the same.
    OnMainCityEffect(on);
}

void SettingData::SetIsBattleAuto(bool on) {
    isBattleAuto_ = on;
    Preferences::SetInt(KEY_BATTLE_AUTO, on);
}

void SettingData::SetIsBattleAddSpeed(bool on) {
    isBattleAddSpeed_ = on;
    Preferences::SetInt(KEY_BATTLE_ADD_SPEED, on);
}

void SettingData::ResetPrefs() {
    SetIsBattleAddSpeed(false);
    SetIsBattleAuto(false);
}

void SettingData::LoadSettings() {
    // The rows are the manager's own, so the switches also decide what it schedules.
    settingList_ = GameConfigManager::Instance().notifyConfig->GetAllSettingConfig();
    // The row's own value is the fallback, so a reminder the player never set keeps the table's
    // default.
    for (const Ref<NotifyConfig>& config : settingList_) config->IsOpen = SavedSwitch(KeyOf(*config), config->IsOpen);
}

// Saves what the row says now, so `IsOpen` must be changed first.
void SettingData::UpdateConfig(const NotifyConfig& config) {
    Preferences::SetInt(KeyOf(config), config.IsOpen);
}

void SettingData::SetStringKeyValue(const std::string& key, const std::string& text) {
    Preferences::SetString(key, text);
}

std::string SettingData::GetStringKeyValue(const std::string& key) const {
    return Preferences::GetString(key);
}

int SettingData::GetIntKeyValue(const std::string& key) const {
    return Preferences::GetInt(key, -1);
}

void SavedInfo::SetGuid(int value) {
    guid = value;
    Preferences::SetInt("guid", guid);
}

void SavedInfo::SetGuidCode(std::string code) {
    guidcode = std::move(code);
    Preferences::SetString("guidcode", guidcode);
}

GlobalData& GlobalData::Instance() {
    return Singleton<GlobalData>::Get();
}

DateTime GlobalData::TimeFromInt(int64_t seconds) {
    return LocalEpoch() + std::chrono::seconds(seconds);
}

// Fractions are cut off towards zero: 1.9 seconds after the start gives 1.
int64_t GlobalData::TimeToInt(DateTime time) {
    return std::chrono::duration_cast<std::chrono::seconds>(time - LocalEpoch()).count();
}

}  // namespace tarvex::data
