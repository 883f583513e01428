/*
 * Holds each switch as an integer preference, where any number above 0 reads as on; a setter
 * stores first, so the preference is already up to date when `MusicMgr` hears of it.
 */
#include "app/sound/sound_settings.h"

#include "app/sound/music_mgr.h"
#include "platform/engine/services/preferences.h"

namespace tarvex::app {

using engine::Preferences;

bool SoundSettings::BackgroundSound() {
    return Preferences::GetInt(KEY_BGSOUND, 1) > 0;
}

void SoundSettings::SetBackgroundSound(bool on) {
    Preferences::SetInt(KEY_BGSOUND, on ? 1 : 0);
    MusicMgr::Instance().SetBgMusicOnOff(on);
}

bool SoundSettings::GameSound() {
    return Preferences::GetInt(KEY_GAMESOUND, 1) > 0;
}

void SoundSettings::SetGameSound(bool on) {
    Preferences::SetInt(KEY_GAMESOUND, on ? 1 : 0);
    MusicMgr::Instance().SetEffectMusicOnOff(on);
}

}  // namespace tarvex::app
