#pragma once

#include <memory>
#include <string>

namespace tarvex::ui {

/// The hook for interface sounds, silent until the game installs its own. A button takes the default sound when it is
/// constructed, so install before building screens.
class SoundManager {
public:
    virtual ~SoundManager() = default;

    static SoundManager& GetInstance();
    static void Install(std::unique_ptr<SoundManager> manager);
    /// Goes back to the silent manager.
    static void Dispose() { Install(nullptr); }

    virtual void PlaySound(const std::string& /*name*/) {}
    /// Empty for no sound.
    virtual std::string GetDefaultBtnSound() const { return {}; }
};

}  // namespace tarvex::ui
