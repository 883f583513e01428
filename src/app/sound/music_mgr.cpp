/*
 * Plays the game's music and sounds from one lasting entity. Background music has a single looping
 * source whose clip is exchanged, while each effect or spoken line gets a source of its own that
 * goes away at its end. Apart from the login music, clips come from the ObjectPoolMgr, and playing
 * goes on in the callback of the load. A spoken line also lowers the music, and a routine raises
 * it again after the length of the clip.
 */
#include "app/sound/music_mgr.h"

#include "app/assets/object_pool_mgr.h"
#include "app/kiln_singleton.h"
#include "app/sound/sound_settings.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/time.h"
#include "platform/engine/waits.h"

namespace tarvex::app {
namespace {

using engine::SoundClip;
using engine::SoundSource;

// Serves both as the name to load and as the clip name that KeepBackground compares.
constexpr const char* kLoginMusic = "music_login";
/// Skill data names this sound where there is to be none.
constexpr std::string_view kPlaceholderSound = "FrostArrowLaunch1.wav";
constexpr float kVolumeUnderSpeech = 0.3f;

// For example, the folder "bg" and the name "town" give /res/tarvex/sound/bg/town.assetBundles.
std::string SoundResName(std::string_view folder, std::string_view name) {
    return fmt::format("/res/tarvex/sound/{}/{}.assetBundles", folder, name);
}

// Takes its arguments by value, since the routine outlives the call that starts it. The wait is in
// unscaled time, so slowing or stopping the game's clock does not hold back the music.
Routine EndLine(float seconds, std::function<void()> onComplete) {
    co_await engine::WaitUnscaledSeconds(seconds);
    // Before the callback: if that starts the next line, the music is lowered again and stays so.
    MusicMgr::Instance().SetBgMusicVolumn(1);
    if (onComplete) onComplete();
}

}  // namespace

void MusicMgr::Describe() {
    using T = MusicMgr;
    Class<T>("MusicMgr")
        .Abstract()
        .StaticProperty("Instance", &T::Instance)
        .StaticMethod("GetInstance", &T::Instance)
        .Property("IsPlayBg", &T::IsPlayBg)
        .Property("IsPlayEffect", &T::IsPlayEffect)
        .Method("SetBgMusicOnOff", &T::SetBgMusicOnOff)
        .Method("SetEffectMusicOnOff", &T::SetEffectMusicOnOff)
        .Method("PauseBg", &T::PauseBg)
        .Method("SetBgMusicVolumn", &T::SetBgMusicVolumn)
        .Method("PlayBackgroundLogin", &T::PlayBackgroundLogin)
        .Method("PlayBackgroundMusic", &T::PlayBackgroundMusic)
        .Method("PlayEffectMusic", &T::PlayEffectMusic)
        .Defaults(ObjectPoolType::ENEMY)
        .Method("PlayUIEffectMusic", &T::PlayUIEffectMusic)
        .Defaults(ObjectPoolType::ENEMY)
        .Method("PlayFightEffectMusic", &T::PlayFightEffectMusic)
        .Method("PlayHeroVoiceMusic", &T::PlayHeroVoiceMusic)
        .Method("PlayMusic", &T::PlayMusic)
        .Defaults(nullptr, nullptr)
        .Method("PlayMusicLua", &T::PlayMusic)
        .Defaults(nullptr, nullptr)
        .Method("PauseMusic", &T::PauseMusic);
}

MusicMgr& MusicMgr::Instance() {
    return Singleton<MusicMgr>::Get();
}

// The source is added to entity_, so entity_ must be declared before bgLoopSource_ in the class.
MusicMgr::MusicMgr()
    : entity_(PersistentEntity("MusicMgrInstance")),
      bgLoopSource_(entity_->Add<SoundSource>()),
      isPlayBg_(SoundSettings::BackgroundSound()) {
    bgLoopSource_->Loop = true;
}

// Keeps the choice for later tracks and applies it to the present one. PauseBg alone leaves the
// choice as it is.
void MusicMgr::SetBgMusicOnOff(bool isPlay) {
    isPlayBg_ = isPlay;
    PauseBg(isPlay);
}

// The argument says whether to play: false pauses, true goes on. A track that is already sounding
// is left alone.
void MusicMgr::PauseBg(bool isPlay) {
    if (!isPlay) {
        bgLoopSource_->Pause();
    } else if (!bgLoopSource_->IsPlaying()) {
        bgLoopSource_->Play();
    }
}

void MusicMgr::SetBgMusicVolumn(float volumn) {
    bgLoopSource_->SetVolume(volumn);
}

void MusicMgr::PlayBackgroundLogin() {
    if (KeepBackground(kLoginMusic)) return;
    try {
        Ref<SoundClip> clip = engine::Resources::Instance().Load<SoundClip>(kLoginMusic);
        // Thrown so that a missing clip ends in the same log line as a load that fails.
        if (!clip) throw IOException("there is none");
        SetBackground(std::move(clip));
    } catch (const Exception& error) {
        EngineLog::Error(fmt::format("Loading {} as a sound clip failed: {}", kLoginMusic, error.what()));
    }
}

// A name with a slash is taken as a full path; any other is looked up in the folder "bg". The
// comparison with the present track uses the name as it was given.
void MusicMgr::PlayBackgroundMusic(const std::string& resName) {
    if (resName.empty() || KeepBackground(resName)) return;
    const std::string fullName = Contains(resName, "/") ? resName : SoundResName("bg", resName);
    ObjectPoolMgr::Instance().Load(fullName, [fullName](const LoadError& error, const Ref<Object>& target) {
        // The present track stays when the load reports an error.
        if (error) return;
        Ref<SoundClip> clip = As<SoundClip>(target);
        if (!clip) EngineLog::Error("load bg music error,resName=" + fullName);
        Instance().SetBackground(std::move(clip));
    });
}

void MusicMgr::PlayEffectMusic(const std::string& resName, ObjectPoolType objectPoolType) {
    if (resName.empty() || !isPlayEffect_) return;
    const auto play = [resName](const LoadError& error, const Ref<Object>& target) {
        const Ref<SoundClip> clip = As<SoundClip>(target);
        // Without an error text the load did give something, or nothing, but no sound clip, and
        // the message made here is used.
        if (!clip) return EngineLog::Error(error.value_or("load music error , resName=" + resName));
        if (!Instance().entity_) return Debuger::Log(" MusicMgr gameObject is null !");
        // Checked when the clip is ready, not when it is asked for, so several requests that
        // finish in one frame sound once instead of piling up.
        if (!Instance().IsFirstInFrame(resName)) return;
        Instance().PlayOnce(clip);
        Debuger::Log("play effect music " + clip->Name() + " time=" + NumberText(clip->Length()));
    };
    ObjectPoolMgr::Instance().Load(resName, play, objectPoolType);
}

void MusicMgr::PlayUIEffectMusic(const std::string& musicName, ObjectPoolType objectPoolType) {
    PlayEffectMusic(SoundResName("common", musicName), objectPoolType);
}

void MusicMgr::PlayFightEffectMusic(const std::string& musicName) {
    PlayEffectMusic(SoundResName("fight", musicName));
}

void MusicMgr::PlayHeroVoiceMusic(const std::string& musicName) {
    PlayEffectMusic(SoundResName("hero", musicName));
}

// Refuses an empty name, the placeholder, and any line while effects are off; then it gives false
// and neither callback is called. They are not called either if the load brings no clip. Otherwise
// the answer is that of CatchAndLog for the load.
bool MusicMgr::PlayMusic(const std::string& folder, const std::string& musicName, StartCallback startCallback,
                         std::function<void()> completeCallback) {
    const std::string resName = SoundResName(folder, musicName);
    // The name is tested rather than the path, which always has text in it.
    if (musicName.empty() || !isPlayEffect_ || Contains(resName, kPlaceholderSound)) return false;
    const auto play = [resName, onStart = std::move(startCallback), onComplete = std::move(completeCallback)](
                          const LoadError& error, const Ref<Object>& target) {
        const Ref<SoundClip> clip = As<SoundClip>(target);
        if (!clip) return EngineLog::Error(error.value_or("load music error , resName=" + resName));
        Instance().PlayLine(clip, onStart, onComplete);
    };
    return CatchAndLog(resName, [&] { ObjectPoolMgr::Instance().Load(resName, play); });
}

// Does nothing for a source that has already gone, as one does by itself at its end. The routine
// of the line still runs: a line of 5 seconds stopped after 2 brings back the music and calls its
// completion at 5.
void MusicMgr::PauseMusic(SoundSource* audioSource) {
    if (!audioSource || audioSource->IsGone()) return;
    audioSource->Pause();
    audioSource->Destroy();
}

// True means that the wanted track is already set and nothing need be loaded. It is resumed if it
// was paused, but only while background music is on.
bool MusicMgr::KeepBackground(const std::string& clipName) {
    const Ref<SoundClip>& clip = bgLoopSource_->Clip();
    if (!clip || clip->Name() != clipName) return false;
    if (isPlayBg_) PauseBg(true);
    return true;
}

// The clip is set even while background music is off, so that SetBgMusicOnOff can start it later.
void MusicMgr::SetBackground(Ref<SoundClip> clip) {
    bgLoopSource_->SetClip(std::move(clip));
    if (isPlayBg_) bgLoopSource_->Play();
}

// The exchange stores the present frame and gives the one before; if they differ, the list is from
// an older frame and is emptied. A name asked for twice in frame 100 gives true, then false, and
// true again in frame 101.
bool MusicMgr::IsFirstInFrame(const std::string& resName) {
    if (std::exchange(begunFrame_, engine::Time::FrameCount()) != engine::Time::FrameCount()) begun_.clear();
    if (std::ranges::count(begun_, resName) != 0) return false;
    begun_.push_back(resName);
    return true;
}

// A new source for each sound lets several overlap. It destroys itself at the end, so the
// reference must not be kept without asking IsGone.
SoundSource& MusicMgr::PlayOnce(const Ref<SoundClip>& clip) {
    SoundSource& source = entity_->Add<SoundSource>();
    source.SetClip(clip);
    source.DestroyAtEnd = true;
    source.Play();
    return source;
}

// Unlike an effect, a line is not held to once a frame. The start callback gets the length in
// seconds and the source, which can be given to PauseMusic to cut the line short.
void MusicMgr::PlayLine(const Ref<SoundClip>& clip, const StartCallback& onStart, std::function<void()> onComplete) {
    SetBgMusicVolumn(kVolumeUnderSpeech);
    SoundSource& source = PlayOnce(clip);
    // Not the source's own routine: the line may be cut short.
    Require(KilnSingleton::Instance()).StartRoutine(EndLine(clip->Length(), std::move(onComplete)));
    // Last, so that the music comes back even if this fails.
    if (onStart) onStart(clip->Length(), &source);
}

}  // namespace tarvex::app
