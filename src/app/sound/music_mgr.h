#pragma once

#include <functional>
#include <string>

#include "app/assets/object_pool_data.h"
#include "platform/engine/audio/sound.h"

namespace tarvex::app {

/// Plays the looping background music and one-shot sounds, whose clips come through the `ObjectPoolMgr`. A sound that
/// cannot be loaded is only logged. The player's switches reach it through `SoundSettings`. Frame thread only.
class MusicMgr final : public Object {
public:
    using StartCallback = std::function<void(float length, engine::SoundSource* source)>;

    static void Describe();
    static MusicMgr& Instance();

    MusicMgr();

    bool IsPlayBg() const { return isPlayBg_; }
    bool IsPlayEffect() const { return isPlayEffect_; }
    void SetBgMusicOnOff(bool isPlay);
    void SetEffectMusicOnOff(bool isPlay) { isPlayEffect_ = isPlay; }
    /// False pauses the background music and true lets it go on, whatever the switch says.
    void PauseBg(bool isPlay);
    void SetBgMusicVolumn(float volumn);

    /// The built-in music that plays before any package is mounted.
    void PlayBackgroundLogin();
    /// By full resource name, or by bare name from the folder "bg". Only the full name finds it already playing.
    void PlayBackgroundMusic(const std::string& resName);

    // However many ask for a sound in one frame, it is heard once.

    /// By full resource name.
    void PlayEffectMusic(const std::string& resName, ObjectPoolType objectPoolType = ObjectPoolType::ENEMY);
    // By bare name, from the folders "common", "fight" and "hero".
    void PlayUIEffectMusic(const std::string& musicName, ObjectPoolType objectPoolType = ObjectPoolType::ENEMY);
    void PlayFightEffectMusic(const std::string& musicName);
    void PlayHeroVoiceMusic(const std::string& musicName);

    /// A spoken line, for which the background music is turned down. False when nothing will be played; the callbacks
    /// are not called then, nor when the clip turns out to be missing.
    bool PlayMusic(const std::string& folder, const std::string& musicName, StartCallback startCallback = {},
                   std::function<void()> completeCallback = {});
    /// Cuts a line short. Null is ignored.
    void PauseMusic(engine::SoundSource* audioSource);

private:
    /// Whether the background clip has that name; if so it is made to play, as far as the switch allows.
    bool KeepBackground(const std::string& clipName);
    void SetBackground(Ref<engine::SoundClip> clip);
    /// Whether no effect of that name has begun in this frame. From then on one has.
    bool IsFirstInFrame(const std::string& resName);
    engine::SoundSource& PlayOnce(const Ref<engine::SoundClip>& clip);
    void PlayLine(const Ref<engine::SoundClip>& clip, const StartCallback& onStart, std::function<void()> onComplete);

    engine::Handle<engine::Entity> entity_;
    engine::Handle<engine::SoundSource> bgLoopSource_;
    bool isPlayBg_;
    bool isPlayEffect_ = true;
    /// The effects that began in the frame of that number.
    std::vector<std::string> begun_;
    int64_t begunFrame_ = 0;
};

}  // namespace tarvex::app
