#pragma once

#include <string>
#include <vector>

#include "ui/widgets/buttons.h"

namespace tarvex::data {
class TarvexUnitDimic;
}

namespace tarvex::battle {

class GuideReleaseSkill;
class PanelUnitControl;

/// The head of one of our units, with its health and rage. A tap launches its big skill or, for a reinforcement that
/// waits, brings it onto the field. Frame thread only.
class UnitControl final : public engine::Component {
public:
    // From the template.
    engine::Handle<ui::WgtExtraIconButton2> btnHead;
    engine::Handle<widgets::Slider> sliHP, sliMP;
    /// Shown while a tap would do something.
    engine::Handle<widgets::Sprite> sprEffect;
    /// The marks of a duellist and of the dead.
    engine::Handle<widgets::Sprite> sprSingle, sprMask;
    std::vector<engine::Handle<widgets::Sprite>> sprElements;

    static void Describe();
    /// Where the tutorial's hint at a head points on the screen, while its step is due; otherwise (0, 0).
    static engine::Vec2 hasSkillGuid();

    /// Shows that unit, or an empty place, and takes over the unit's four notifications.
    void setup(const Ref<data::TarvexUnitDimic>& xUnitDimic);
    const Ref<data::TarvexUnitDimic>& unitDimic() const { return unitDimic_; }
    void setBtnIndex(PanelUnitControl* parent, int index);
    int getBtnIndex() const { return btnIndex_; }

    // Both are 0 without a unit.
    float HPPercent() const;
    float MPPercent() const;
    /// Whether its unit is fighting.
    bool IsValidate() const;

    void ShowAllElement(bool isShow);
    void ShowElement(int index, const std::string& name);

    void TryAutoLaunchBigSkill();
    void onBtnHeadClicked();

private:
    void OnCreate() override;
    void OnUpdate() override { FreshBars(); }
    void OnDestroy() override;

    void ListenToUnit();
    void ShowUnit();
    void ShowUnitAsText();
    void ShowNobody();
    void FreshBars();

    void OnDead();
    void OnCanFormate();
    void OnCanLaunchBigSkill();
    void OnCanControlChangge();

    // The tutorial; see unit_control_guide.cpp.
    void triggerFormate();
    void triggerMasterSkill(bool canLanuchBigSkill);
    /// `word` names the tip's text among the role's guide words; 0 for none.
    void showGuid(const char* guidType, bool force, int word = 0);
    static void CloseGuide();

    Ref<data::TarvexUnitDimic> unitDimic_;
    engine::Handle<PanelUnitControl> parentUI_;
    int btnIndex_ = -1;
};

}  // namespace tarvex::battle
