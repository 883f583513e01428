#pragma once

#include "app/sound/sound_settings.h"
#include "core/util/date_time.h"
#include "core/util/multicast.h"
#include "game/data/db/rows.h"

namespace tarvex::engine {
class Camera;
}

namespace tarvex::data {

class NotifyConfig;

/// The player's settings on this device. Each is saved in the preferences as it is set. Frame thread only.
class SettingData {
public:
    static constexpr const char* KEY_NOTIFY_PREFIX = "tarvex_sound";
    static constexpr const char* KEY_BATTLE_AUTO = "battle_auto";
    static constexpr const char* KEY_BATTLE_ADD_SPEED = "battle_add_speed";
    static constexpr const char* KEY_MAINCITY_EFFECT = "maincity_effect";

    static SettingData& Instance();

    SettingData();

    bool BackgroundSound() const { return app::SoundSettings::BackgroundSound(); }
    void SetBackgroundSound(bool on) { app::SoundSettings::SetBackgroundSound(on); }
    bool GameSound() const { return app::SoundSettings::GameSound(); }
    void SetGameSound(bool on) { app::SoundSettings::SetGameSound(on); }
    bool MainCityEffect() const { return mainCityEffect_; }
    void SetMainCityEffect(bool on);

    // These two start off at each launch, whatever was saved.
    bool IsBattleAuto() const { return isBattleAuto_; }
    void SetIsBattleAuto(bool on);
    bool IsBattleAddSpeed() const { return isBattleAddSpeed_; }
    void SetIsBattleAddSpeed(bool on);
    /// Switches both off.
    void ResetPrefs();

    /// Applies the saved switches to the current registry's reminders.
    void LoadSettings();
    const Rows<NotifyConfig>& GetSettings() const { return settingList_; }
    /// Saves one reminder's switch.
    void UpdateConfig(const NotifyConfig& config);

    // For the developer panels
    void SetStringKeyValue(const std::string& key, const std::string& text);
    std::string GetStringKeyValue(const std::string& key) const;
    /// Saves text too, which only `GetStringKeyValue` finds.
    void SetIntKeyValue(const std::string& key, const std::string& text) { SetStringKeyValue(key, text); }
    /// -1 when absent.
    int GetIntKeyValue(const std::string& key) const;

    /// The main city listens while it is shown.
    Multicast<bool> OnMainCityEffect;

private:
    bool mainCityEffect_;
    bool isBattleAuto_ = false;
    bool isBattleAddSpeed_ = false;
    Rows<NotifyConfig> settingList_;
};

/// The player's identity on this device. The setters also save it.
struct SavedInfo {
    void SetGuid(int value);
    void SetGuidCode(std::string code);

    int guid = 0;
    std::string guidcode;
};

struct GlobalData {
    static GlobalData& Instance();

    /// Between seconds since 1970 and local time.
    static DateTime TimeFromInt(int64_t seconds);
    static int64_t TimeToInt(DateTime time);

    /// Set at boot.
    Weak<engine::Camera> gameCamera;
    SavedInfo savedInfo;
};

}  // namespace tarvex::data
