#pragma once

#include "ui/core/editor/elements.h"

namespace tarvex::ui {

/// A canvas that fades in and out over five frames, whatever the frame rate. Starting either fade ends the other.
class FadingCanvas : public UECanvas {
public:
    void Update(float deltaTime) override;

protected:
    /// From nothing.
    void Appear();
    void Disappear() { fade_ = Fade::Out; }
    /// Called once nothing is left to see.
    virtual void OnVanished() = 0;
    /// Leaves the tree for good.
    void End();

private:
    enum class Fade { None, In, Out };

    void ShowStep(int step);

    Fade fade_ = Fade::None;
    int step_ = 0;  ///< The alpha, in steps: a sum of floats would miss the ends.
};

}  // namespace tarvex::ui
