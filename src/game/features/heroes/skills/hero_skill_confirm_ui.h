#pragma once

#include "game/toolkit/forms/confirm_dialog.h"

namespace tarvex::game {

/// Offers skill points for ingots, and shows how many purchases are left. Set its `comfirmHandler`.
class HeroSkillConfirmUI final : public ui::ConfirmDialog {
public:
    HeroSkillConfirmUI(int skillPoint, int rmby, int currTimes, int maxTimes);

private:
    void OnShow() override;

    int skillPoint_, rmby_, currTimes_, maxTimes_;
};

}  // namespace tarvex::game
