/*
 * Moves the alpha by one whole step at each Update, and calls OnVanished when a fade out reaches
 * zero.
 */
#include "game/toolkit/controls/fading_canvas.h"

#include <algorithm>

namespace tarvex::ui {
namespace {

constexpr int kFadeSteps = 5;

}  // namespace

void FadingCanvas::Appear() {
    ShowStep(0);
    fade_ = Fade::In;
}

void FadingCanvas::End() {
    // Leaving the tree may drop the last reference, and Dispose still has to run.
    const auto keepAlive = Self();
    RemoveFromParent(false);
    Dispose();
}

void FadingCanvas::ShowStep(int step) {
    step_ = std::clamp(step, 0, kFadeSteps);
    SetAlpha(static_cast<float>(step_) / kFadeSteps);
}

void FadingCanvas::Update(float deltaTime) {
    UECanvas::Update(deltaTime);
    if (fade_ == Fade::In) {
        ShowStep(step_ + 1);
        if (step_ == kFadeSteps) fade_ = Fade::None;
    } else if (fade_ == Fade::Out) {
        ShowStep(step_ - 1);
        if (step_ > 0) return;
        fade_ = Fade::None;
        // Comes last, with the fade already cleared, because the handler may end this canvas.
        OnVanished();
    }
}

}  // namespace tarvex::ui
