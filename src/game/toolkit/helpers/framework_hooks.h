#pragma once

#include "platform/engine/scene/component.h"
#include "ui/core/sound/sound_manager.h"

namespace tarvex::widgets {
class Element;
}

namespace tarvex::ui {

class UECanvas;

/// Describes the components below.
void DescribeFrameworkHooks();

/// Gives the interface's buttons the game's click, and plays their sounds through the `MusicMgr`.
class TarvexSoundManager final : public SoundManager {
public:
    /// Installs a new one. Call it before any screen is built.
    static void CreateInstance() { Install(MakeRef<TarvexSoundManager>()); }
    /// Installs one unless that has been done.
    static TarvexSoundManager& SoundInstance();

    std::string GetDefaultBtnSound() const override { return "ui_anniu"; }
    void PlaySound(const std::string& name) override;
};

/// While it runs, keeps touches from whatever was on the stage before.
class StopVxUITouch final : public engine::Component {
public:
    /// The widget over which touches are stopped; without one they are stopped everywhere.
    engine::Handle<widgets::Element> maskArea;

private:
    void OnEnable() override;
    void OnLateUpdate() override;
    void OnDisable() override;

    Ref<UECanvas> canvas_;
};

/// Gives the widget label beside it the built-in text of its key.
class LanguageText final : public engine::Component {
public:
    std::string key;

    void UpdateText();

private:
    void OnStart() override { UpdateText(); }
};

}  // namespace tarvex::ui
