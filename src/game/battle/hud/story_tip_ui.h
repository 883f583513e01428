#pragma once

#include <functional>
#include <string>

#include "platform/engine/audio/sound.h"
#include "platform/engine/scene/handle.h"
#include "ui/core/components/ui_compment.h"

namespace tarvex::ui {
class UECanvas;
class UETextBox;
}  // namespace tarvex::ui

namespace tarvex::battle {

/// The words that end a story battle, typed out over a dark screen while a voice speaks them. They fade when the voice,
/// or without one the typing, is over; a tap ends them at once. It lies on the stage by itself, and is no form.
/// Make it with `MakeRef`. Frame thread only.
class StoryTipUI final : public ui::UICompment {
public:
    /// Called once. It should remove and dispose the dialogue.
    using DelegateStop = std::function<void(const Ref<StoryTipUI>&)>;

    StoryTipUI(std::string story, std::string voice, DelegateStop stopHandler);

    void Show();
    void Dispose() override;

private:
    void InitTextContainer();
    float HeightOfWholeStory() const;
    void ShowBtnNext();
    void ShowText();
    void BeginTyping();
    /// Types one more character, and says whether that was the last.
    bool UpdateText();
    void HideSmooth();
    void EndByTap();
    void Stop();

    std::u32string story_;
    std::string voice_;
    DelegateStop OnStop;
    Ref<ui::UECanvas> txtContainer_;
    Ref<ui::UETextBox> txtArea_;
    size_t typed_ = 0;
    engine::Handle<engine::SoundSource> voiceObj_;
    /// No voice speaks, so the end of the typing closes it.
    bool clickableAfterText_ = false;
    bool isOver_ = false;
};

}  // namespace tarvex::battle
