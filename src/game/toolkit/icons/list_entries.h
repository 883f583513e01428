#pragma once

#include "game/toolkit/forms/form.h"
#include "ui/core/editor/elements.h"

namespace tarvex::data {
class FormationBuffItem;
class HeroData;
class MasterSkillConfig;
}  // namespace tarvex::data

// The entries of the formation, lord-skill and friends lists.
namespace tarvex::ui {

/// A node that holds one layout, and has its size.
class LayoutEntry : public DisplayNode {
public:
    Ref<UICompment> GetUI(std::string_view name) const { return root_->GetUI(name); }

protected:
    explicit LayoutEntry(const std::string& path);

    Ref<UERoot> root_;
};

/// An owned formation buff, with its level and whether a formation uses it.
class VxUIFormationBuffItem final : public LayoutEntry {
public:
    VxUIFormationBuffItem();

    /// One that the tables lack changes nothing.
    void SetFormationBuff(const Ref<data::FormationBuffItem>& buff);
    Ref<UICompment> ClickableNode() const { return GetUI("cav_shiyong01"); }
    void Select() { SetBackground("ui_common_tongyongdi02_g"); }
    void UnSelect() { SetBackground("ui_common_tongyongdi02"); }

private:
    void ShowIcon(const std::string& picture, int quality);
    void SetBackground(const std::string& name);

    Ref<UECanvas> iconHolder_;
    Ref<DisplayNode> icon_;
};

/// A hero on the formation field. It shrinks while pressed, and can be dragged.
class VxUIFormationPosHeroIcon final : public LayoutEntry {
public:
    /// For the caller's use.
    Value UserData;

    explicit VxUIFormationPosHeroIcon(Ref<data::HeroData> hero);

    const Ref<data::HeroData>& Hero() const { return hero_; }
    Ref<UICompment> ClickableNode() const { return GetUI("cav_wujiang01"); }
    Ref<DisplayNode> Clone() override { return MakeRef<VxUIFormationPosHeroIcon>(hero_); }
    void HideName();
    void ResetScale();

private:
    void AddStars(float nameHeight);

    Ref<data::HeroData> hero_;
};

/// A lord's skill, grey while it is locked.
class VxUIMainHeroSkillItem final : public LayoutEntry {
public:
    VxUIMainHeroSkillItem();

    void SetSkill(const Ref<data::MasterSkillConfig>& skill);
};

/// The popup that describes a lord's skill. Any click closes it.
class VxUIMainHeroSkillDetail final : public Form {
public:
    explicit VxUIMainHeroSkillDetail(Ref<data::MasterSkillConfig> item);

private:
    void OnInit() override;

    Ref<data::MasterSkillConfig> skill_;
};

class VxUIBuddyInfoItem final : public LayoutEntry {
public:
    VxUIBuddyInfoItem() : LayoutEntry("/ui_edit/xml/tarvex/mengyou/ui_mengyou_mengyoudandu001.gui.xml") {}
};

}  // namespace tarvex::ui
