#pragma once

#include <functional>

#include "game/toolkit/forms/form.h"

namespace tarvex::game {

class HeadPicker;

/// The lord's profile: name, level, rank and salary, and the way to the lord's other forms.
class PlayerUI final : public ui::Form {
public:
    /// For the opener: the head or its frame has changed; a salary has been collected.
    Action changeHead, changeSalaryStatus;

    static void Describe();

    PlayerUI();

    void ReqLevelUp();
    void ReqGetSalary();
    /// What to do when the server has paid a salary, whether or not this form is still open by then.
    Action SalaryBooking();
    void UpdateSalaryState();
    void UpdateSalaryBtnState();
    /// Redraws the countdown to the next level cap. True when there is none left.
    bool UpdateCD();
    void OpenSettingsUI();
    void stopLongTouch() { pills_.Table().Notify("stopLongTouch"); }

private:
    void OnInit() override;
    void OnShow() override;
    void OnClose() override;

    void BindButtons();
    void BindKeys();
    void ShowLevel();
    void ShowRank();
    void ShowHead();
    void ShowRankTip(bool shown);
    void AskForCatchUpBonus();
    void ShowSalaryChest();

    void OpenPicker(const Ref<HeadPicker>& picker);
    void OpenBoard();
    void Quit();

    ui::ChildWindow pills_, rename_, quitDialog_;
    Ref<ui::DisplayNode> rankTip_;
};

}  // namespace tarvex::game
