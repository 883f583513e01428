#pragma once

#include <string>
#include <utility>

#include "core/util/singleton.h"

namespace tarvex::ui {

/// The hook for interface sounds, silent until the game installs its own. A button takes the default sound when it is
/// constructed, so install before building screens.
class SoundManager {
public:
    virtual ~SoundManager() = default;

    static SoundManager& GetInstance() { return Singleton<SoundManager>::Get(); }
    static void Install(Ref<SoundManager> manager) { Singleton<SoundManager>::Set(std::move(manager)); }
    /// Goes back to the silent manager.
    static void Dispose() { Singleton<SoundManager>::Reset(); }

    virtual void PlaySound(const std::string& /*name*/) {}
    /// Empty for no sound.
    virtual std::string GetDefaultBtnSound() const { return {}; }
};

}  // namespace tarvex::ui
