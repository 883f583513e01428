#pragma once

#include <vector>

#include "game/battle/hud/unit_control.h"
#include "ui/widgets/manager.h"

namespace tarvex::battle {

/// The bottom strip of a battle: a head for each of our units, and the switches for automatic fighting and speed, or
/// in a replay for skipping and pausing. The battle makes every decision; the panel only shows the outcome.
///
/// The keys select among places: 0 is the automatic switch, 1 to n are the heads, and n + 1 is the speed switch.
/// Frame thread only.
class PanelUnitControl final : public ui::WgtExtraPanel<PanelUnitControl> {
public:
    using Button = engine::Handle<ui::WgtExtraButton>;
    using Heads = std::vector<engine::Handle<UnitControl>>;

    // From the template. A switch is a pair of buttons, for on and for off.
    Button btnAuto, btnMaual;
    Button btnAddSpeedActive, btnAddSpeedDeactive;
    Button btnSkip, btnPause;
    Heads formateUnits, rescueUnits;

    static void Describe();
    /// The panel that is showing, or else a new one. Null when the template is missing.
    static PanelUnitControl* Show() { return CreateShow(true, "PanelUnitControl"); }

    void OnKeyUp(engine::Key keyNum);
    /// Launches every big skill that is ready.
    void TryAutoLaunchBigSkill();
    void FreshBtnAuto();
    void FreshBtnAddSpeed();
    /// Whether a head of the formation shows a unit of that template.
    bool hasAdd(int id) const;

    int currentSelect() const { return currentSelect_; }
    void changeSelectBtn(int target);
    /// The button that shows at that place; null if there is none.
    ui::WgtExtraButton* getTargetBtn(int targetSelect) const;
    engine::Vec3 GetAutoBtnScreenPos() const;

    /// The tutorial's hint at one of the switches, if that is due.
    void showGuide();
    void stopGuide();

    void starting() override;

private:
    static constexpr int kAutoPlace = 0;

    int SpeedPlace() const { return static_cast<int>(btnList_.size()) + 1; }
    void FillHeads();
    void Enlist(UnitControl& head, const Ref<data::TarvexUnitDimic>& unit);
    void ConnectButtons();
    void OnBtnPauseClicked();
    void setBtnSelect(int targetSelect, bool flag) const;
    int PlaceAfter(engine::Key key) const;
    void ShowHint(const char* guideKey, const Button& target, int place);

    /// The heads that hold a unit, in the order of their places.
    Heads btnList_;
    int currentSelect_ = 1;
    Weak<GuideReleaseSkill> masterSkillGuid_;
};

}  // namespace tarvex::battle
