#pragma once

#include "game/data/formation/master_skill_config.h"
#include "game/toolkit/lists/vx_ui_collection.h"
#include "ui/core/editor/elements.h"

// The pieces with which screens list the lord's own skills.

namespace tarvex::ui {

using MasterSkillRow = Ref<data::MasterSkillConfig>;

/// An entry of the picker: a skill's icon, name and cost.
class MasterSkillIconItem final : public DisplayNode {
public:
    /// Throws when its layout lacks a part.
    MasterSkillIconItem();

    void SetMasterSkill(const MasterSkillRow& skill);
    void SetSelectState(bool selected) { btnState_->SetIsSelect(selected); }
    const Ref<UECanvas>& ClickableNode() const { return clickableNode_; }
    Ref<DisplayNode> Clone() override;

private:
    Ref<UERoot> root_;
    Ref<UEToggleButton> btnState_;
    Ref<UECanvas> clickableNode_;
    MasterSkillRow skill_;
};

/// Sorts skills by the stars that unlock them.
class MasterSkillsByStars : public VxUICollectionAdapter<MasterSkillRow> {
public:
    using Node = const Ref<DisplayNode>&;

    int Compare(const MasterSkillRow& item1, const MasterSkillRow& item2) override { return item1->Star - item2->Star; }
};

/// Fills the picker. Skills for which the player lacked the stars when this was made are grey.
class MasterSkillAdapter final : public MasterSkillsByStars {
public:
    MasterSkillAdapter();

    Ref<DisplayNode> CreateItem() override { return MakeRef<MasterSkillIconItem>(); }
    void ParseData(Node item, const MasterSkillRow& data, int dataIndex) override;
    Ref<DisplayNode> GetClickableNode(Node item) override { return Cast<MasterSkillIconItem>(item)->ClickableNode(); }
    void OnSelect(Node item, int /*index*/) override { Cast<MasterSkillIconItem>(item)->SetSelectState(true); }
    void OnUnSelect(Node item, int /*index*/) override { Cast<MasterSkillIconItem>(item)->SetSelectState(false); }

private:
    int starNum_;
};

/// Fills the lord's page of the hero screens.
class MainHeroSKillAdapter final : public MasterSkillsByStars {
public:
    Ref<DisplayNode> CreateItem() override;
    void ParseData(Node item, const MasterSkillRow& data, int dataIndex) override;
    Ref<DisplayNode> GetClickableNode(Node item) override;
};

/// One slot of the screen before a battle, and the skill in it.
struct MasterSkillItem {
    Ref<UECanvas> CavSkill;
    Ref<UEImageBox> ImgSkill;
    Ref<UEImageBox> ImgSkillPos;
    Ref<UELabel> LblMasterSkillName;
    Ref<UEToggleButton> BtnSkill;
    MasterSkillRow MasterSkill;
    int Pos = 0;
};

}  // namespace tarvex::ui
