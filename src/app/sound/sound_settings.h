#pragma once

namespace tarvex::app {

/// The player's two sound switches, kept in the preferences and on at first. Setting one also tells the `MusicMgr`.
class SoundSettings {
public:
    static constexpr const char* KEY_BGSOUND = "bgsound";
    static constexpr const char* KEY_GAMESOUND = "gamesound";

    static bool BackgroundSound();
    static void SetBackgroundSound(bool on);
    static bool GameSound();
    static void SetGameSound(bool on);
};

}  // namespace tarvex::app
