#pragma once

#include <functional>

#include "game/battle/hud/open_form.h"
#include "game/toolkit/forms/form_base.h"

namespace tarvex::battle {

/// Lies over a paused battle, and offers to quit, to go on, and to switch the sound. The HUD beneath takes no touches
/// meanwhile.
class BattlePauseDialog final : public ui::VxUIFormBase, public OpenForm<BattlePauseDialog> {
public:
    using Action = std::function<void()>;

    BattlePauseDialog();

    /// Whether music or effects are on.
    static bool IsSoundPlaying();

    using VxUIFormBase::Show;
    /// The first action runs only once the dialog has faded out.
    void Show(Action battleExitHandler, Action battleContinueHandler);
    void OnKeyUp(engine::Key keyNum) override;
};

}  // namespace tarvex::battle
