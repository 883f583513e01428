#pragma once

#include <string>

#include "game/toolkit/forms/form.h"

namespace tarvex::battle {

/// Where a speech bubble stands: at our lord's head, at the enemy's, or between them.
enum class POS_TYPE { POS_LEFT, POS_RIGHT, POS_CENTER, POS_NONE };

/// The texts of the HUD's top strip: the stage's name, the countdown, the chests and the speech bubbles. It belongs to
/// the `PanelBaseBattle`, and takes no touches. A change of screens may dispose it first, after which it ignores all
/// calls.
class BaseBattleUI final : public ui::Form {
public:
    BaseBattleUI();

    void ShowStageName(const std::string& name);
    void ShowTime(float secondsLeft);
    void ShowChests(int count);
    void ShowGroups(bool stage, bool time, bool chests);

    // These bubbles fade by themselves.
    void showLeftTalk(const std::string& text) { showTalk(text, POS_TYPE::POS_LEFT); }
    void showRightTalk(const std::string& text) { showTalk(text, POS_TYPE::POS_RIGHT); }
    /// This one stays until it is closed.
    void showOvOTalk(const std::string& text, POS_TYPE Pos);
    void CloseOvOTalk(POS_TYPE Pos);

private:
    void OnInit() override;
    /// The layout is drawn for 16:9. On any other screen each group stays as near as there to a side, or to the middle.
    void KeepToTheEdges();
    void showTalk(const std::string& text, POS_TYPE pos);

    /// What the countdown shows, so that its text is only made anew once a second.
    int shownSeconds_ = -1;
};

}  // namespace tarvex::battle
