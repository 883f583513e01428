/*
 * Offers the three choices of a paused battle and passes the player's decision to two handlers.
 * Going on closes the dialog, lets go of the hold and calls its handler at once. Quitting only
 * sets `mFadeExit` and closes; `OnFadeoutEnd` calls the exit handler later, and `IsQuitting`
 * reports the time between through a weak reference to the dialog.
 */
#include "game/battle/hud/battle_pause_dialog.h"

#include "app/sound/music_mgr.h"
#include "core/util/singleton.h"
#include "game/data/setting_data.h"

namespace tarvex::battle {
namespace {

/// The dialog in which the player has chosen to quit.
Weak<BattlePauseDialog>& LastQuit() {
    // Being weak, it does not keep the dialog alive, and a dialog that is gone counts as not
    // quitting.
    return Singleton<Weak<BattlePauseDialog>>::Get();
}

}  // namespace

BattlePauseDialog::BattlePauseDialog(std::shared_ptr<void> hold)
    : Form("zhandou/ui_zhandou_zanting", kAlert | kDimmed), hold_(std::move(hold)) {}

bool BattlePauseDialog::IsSoundPlaying() {
    const app::MusicMgr& music = app::MusicMgr::Instance();
    return music.IsPlayBg() || music.IsPlayEffect();
}

bool BattlePauseDialog::IsQuitting() {
    const Ref<BattlePauseDialog> dialog = LastQuit().Lock();
    return dialog && dialog->mFadeExit;
}

void BattlePauseDialog::Show(Action battleExitHandler, Action battleContinueHandler) {
    OnBattleExitSelected = std::move(battleExitHandler);
    OnBattleContinueSelected = std::move(battleContinueHandler);
    Show();
}

void BattlePauseDialog::OnInit() {
    const std::vector<std::string> buttons = {"btn_tui", "btn_shengyin", "btn_jixu"};
    for (const std::string& name : buttons) {
        const auto button = Get<ui::UITextButton>(name);
        // The sound switch shows its state by its face, which the focus must leave alone.
        button->SetSelectNoChange(true);
        button->SetSelectOffsetFlag(false);
    }
    OnTap("btn_tui", [this] { Quit(); });
    OnTap("btn_shengyin", [this] { SwitchSound(); });
    OnTap("btn_jixu", [this] { Continue(); });
    ShowSound();
    Focus().Row(buttons).MoveTo("btn_jixu");
}

void BattlePauseDialog::Quit() {
    // Set before `Close`, so that the end of the fade finds it however soon it comes.
    mFadeExit = true;
    LastQuit() = WeakTo(this);
    Close();
}

void BattlePauseDialog::OnFadeoutEnd() {
    // The flag is cleared before the handler runs, so `IsQuitting` is already false inside it and
    // the handler runs once per choice. After `Continue` the flag was never set, and the fade ends
    // nothing.
    if (std::exchange(mFadeExit, false) && OnBattleExitSelected) OnBattleExitSelected();
}

void BattlePauseDialog::Continue() {
    Close();
    // Released before the handler, which therefore runs without this dialog's hold on the battle.
    hold_ = nullptr;
    if (OnBattleContinueSelected) OnBattleContinueSelected();
}

void BattlePauseDialog::SwitchSound() {
    // Either sound being on counts as playing: with music off and effects on, the first tap turns
    // both off and the second turns both on.
    const bool on = !IsSoundPlaying();
    data::SettingData::Instance().SetBackgroundSound(on);
    data::SettingData::Instance().SetGameSound(on);
    ShowSound();
}

void BattlePauseDialog::ShowSound() {
    Get<ui::UITextButton>("btn_shengyin")->SetBtnSelect(!IsSoundPlaying());
}

}  // namespace tarvex::battle
