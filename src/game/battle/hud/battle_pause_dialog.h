#pragma once

#include "game/toolkit/forms/form.h"

namespace tarvex::battle {

/// Lies over a paused battle, and offers to quit, to go on, and to switch the sound.
class BattlePauseDialog final : public ui::Form {
public:
    /// Keeps the battle's `Hold` until the player goes on or the dialog is gone.
    explicit BattlePauseDialog(std::shared_ptr<void> hold);

    /// Whether music or effects are on.
    static bool IsSoundPlaying();
    /// From the player's choice to quit until the dialog has faded out, which ends the battle.
    static bool IsQuitting();

    using Form::Show;
    /// The first action runs only once the dialog has faded out.
    void Show(Action battleExitHandler, Action battleContinueHandler);

private:
    void OnInit() override;
    void OnFadeoutEnd() override;
    void OnEscape() override { Continue(); }

    void Quit();
    void Continue();
    void SwitchSound();
    void ShowSound();

    Action OnBattleExitSelected, OnBattleContinueSelected;
    std::shared_ptr<void> hold_;
    bool mFadeExit = false;
};

}  // namespace tarvex::battle
