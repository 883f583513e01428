#pragma once

#include "game/toolkit/forms/form_panel.h"
#include "game/toolkit/lists/grids.h"

namespace tarvex::data {
class Formation;
class MasterSkillConfig;
}  // namespace tarvex::data

namespace tarvex::game {

/// The row of all lord skills, from which a slot is filled. A tap on one shows its tip, and chooses it if the player
/// has the stars. It stays until it is closed.
class LordSkillPicker final : public ui::FormPanel {
public:
    using Skill = Ref<data::MasterSkillConfig>;

    LordSkillPicker();

    /// The first entry that the army does not hold.
    int getBlankPos(const data::Formation& army) const;

    Multicast<Skill> OnChosen;

private:
    /// Above the entry. `place` counts from the first entry in view.
    void AppendTips(const DisplayNode& entry, const data::MasterSkillConfig& skill, int place);

    Ref<ui::VxUIHScrollList<Skill>> list_ = MakeRef<ui::VxUIHScrollList<Skill>>();
    Controls tip_;
};

}  // namespace tarvex::game
