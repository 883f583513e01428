#pragma once

#include "game/data/formation/master_skill_config.h"
#include "game/toolkit/forms/form_panel.h"
#include "game/toolkit/lists/recycling_grids.h"

namespace tarvex::game {

/// A page with all the lord's own skills, of which the campaign's stars open one after another. Its host adds it as a
/// child and calls `UpdateUI`.
class TabUIMainHeroSkill final : public ui::FormPanel {
public:
    TabUIMainHeroSkill();

    /// Fills the page a frame later, once. Without the campaign's progress it stays empty.
    void UpdateUI();
    void Dispose() override;

private:
    Routine UpdateUISync();
    void InitSkillList(int totalStar);

    Ref<ui::VxUIVCoolScrollGrid<Ref<data::MasterSkillConfig>>> grid_;
};

}  // namespace tarvex::game
