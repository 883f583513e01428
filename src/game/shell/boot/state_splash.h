#pragma once

#include "game/navigation/screen_view.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/handle.h"

namespace tarvex::game {

/// Shows the built-in prefab "splash" for a moment, and goes on to the update.
class StateSplash final : public ScreenView {
public:
    /// Seconds.
    float waitTime = 2;

    ui::Backdrop GetBackdrop() const override { return {.blurred = false}; }
    void OnEnter() override;
    void OnExit() override;

private:
    /// The game goes on without the picture, and has no dialogs yet.
    void OnFailure() override {}
    Routine WaitForSplash();

    engine::Handle<engine::Entity> splash_;
};

}  // namespace tarvex::game
