/*
 * Joins the buttons and heads of the bottom strip to the battle: `starting` enrols the units,
 * hooks the battle's change callbacks, sets both switches and passes clicks on. The keys move one
 * highlight, `currentSelect_`, over numbered places: the auto switch, the enrolled heads and the
 * speed switch. A switch is a pair of buttons, and a replay may show another in its stead, so a
 * place is turned into a button at the moment of use. The tutorial moves the same highlight to the
 * switch that it explains.
 */
#include "game/battle/hud/panel_unit_control.h"

#include <fmt/format.h>

#include "app/sdk/vx_sdk_wrapper.h"
#include "core/log/debuger.h"
#include "core/reflection/describe_fields.h"
#include "core/util/numbers.h"
#include "game/battle/hud/guide_release_skill.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/player/game_data_manager.h"
#include "game/navigation/tutorial_steps.h"
#include "game/toolkit/scene/widget_layer.h"
#include "platform/widgets/window_parts.h"

namespace tarvex::battle {
namespace {

using engine::Key;
using Button = PanelUnitControl::Button;

/// By this the speed buttons make way for a notch, in the world's units.
constexpr engine::Vec3 kNotchShift{0.1f, 0, 0};

Ref<KilnBaseBattle> ClientBattle() {
    return BattleMgr::Instance().clientBattle;
}

void Forward(const Button& button, void (KilnBaseBattle::*handler)(ui::WgtExtraControl*)) {
    // The battle is looked up at the click, not now, so a click after it has gone does nothing.
    button->clickCallbacks.Add([handler](ui::WgtExtraControl* sender) {
        if (const auto battle = ClientBattle()) (*battle.*handler)(sender);
    });
}

void MakeOneControl(const Button& on, const Button& off) {
    off->GetEntity().GetOrAdd<widgets::OtherFace>().Of = on->GetEntity();
}

/// The last one if none shows.
ui::WgtExtraButton* FirstVisible(std::initializer_list<Button> buttons) {
    const auto* found = std::ranges::find_if(buttons, [](const Button& button) { return button->IsVisible(); });
    // The list must not be empty, since the fallback steps back from its end.
    return (found == buttons.end() ? *std::prev(found) : *found).Get();
}

/// Shows the one of a switch's buttons that fits its state.
void ShowSwitch(const Button& on, const Button& off, bool isOn, bool isShown, bool isSelected) {
    on->SetVisible(isShown && isOn);
    off->SetVisible(isShown && !isOn);
    // Both marks are redrawn, because the highlight has to pass to the other button when the
    // switch changes state.
    for (const Button& button : {on, off}) ui::ShowPart(button->sprSelect, isSelected && button->IsVisible());
}

/// A replay shows either the switch as the recorded battle had it, or the player's own control of the replay.
void ShowInReplay(const KilnBaseBattle& battle, const Button& recorded, const Button& other, const Button& control) {
    const bool runsByItself = battle.IsServerReport && battle.IsServerReportAuto();
    other->SetVisible(false);
    recorded->SetVisible(runsByItself);
    // A replay that is no server report gets the control in any case. A server report gets it when
    // it does not run by itself and may be skipped.
    control->SetVisible(!battle.IsServerReport || (!runsByItself && battle.IsServerReportSkip()));
}

}  // namespace

void PanelUnitControl::Describe() {
    using T = PanelUnitControl;
    TARVEX_WITH_FIELDS((Class<T, WgtExtraWidget>("PanelUnitControl")), T, btnAuto, btnMaual, btnAddSpeedActive,
                       btnAddSpeedDeactive, btnSkip, btnPause, formateUnits, rescueUnits);
}

void PanelUnitControl::starting() {
    WgtExtraPanel::starting();
    const auto battle = ClientBattle();
    if (!battle) return;
    // If filling the heads throws, that is logged and the switches below still work.
    CatchAndLog("PanelUnitControl.FillHeads", [this] { FillHeads(); });
    // The callbacks stay with the battle, which may outlast this panel, so they hold a handle that
    // they test instead of `this`.
    const engine::Handle<PanelUnitControl> panel = this;
    battle->OnAutoChange = [panel] {
        if (panel) panel->FreshBtnAuto();
    };
    battle->OnAddSpeedTimesChange = [panel] {
        if (panel) panel->FreshBtnAddSpeed();
    };
    FreshBtnAuto();
    FreshBtnAddSpeed();
    ConnectButtons();
    // Comes after the two refreshes, because the highlight goes to whichever button of a pair is
    // visible by then.
    setBtnSelect(currentSelect_, true);
}

// ---- The heads

void PanelUnitControl::FillHeads() {
    const auto fighters = ClientBattle()->GetFormateUnitDimicList();
    // Heads without a fighter are set up too, with null.
    for (int i = 0; i < Count(formateUnits); ++i) Enlist(*formateUnits[i], i < Count(fighters) ? fighters[i] : nullptr);
    // The rescue heads follow the formation and are enrolled from last to first. With five
    // fighters and two rescue units, rescue head 1 gets place 6 and head 0 place 7.
    for (int i = Count(rescueUnits) - 1; i >= 0; --i) Enlist(*rescueUnits[i], ClientBattle()->GetRescueUnitDimic(i));
}

void PanelUnitControl::Enlist(UnitControl& head, const Ref<data::TarvexUnitDimic>& unit) {
    head.setup(unit);
    // An empty head gets no place, so the keys meet no gaps.
    if (!unit) return;
    btnList_.emplace_back(head);
    // Counted after the head was added, so places start at 1 and place n is `btnList_[n - 1]`.
    head.setBtnIndex(this, Count(btnList_));
}

void PanelUnitControl::TryAutoLaunchBigSkill() {
    for (const Heads* heads : {&formateUnits, &rescueUnits}) {
        for (const auto& head : *heads) head->TryAutoLaunchBigSkill();
    }
}

bool PanelUnitControl::hasAdd(int id) const {
    // Looks at the formation alone; a unit among the rescue heads does not count.
    return std::ranges::any_of(
        formateUnits, [id](const auto& head) { return head->unitDimic() && head->unitDimic()->TemplateID() == id; });
}

// ---- The switches

void PanelUnitControl::ConnectButtons() {
    MakeOneControl(btnAuto, btnMaual);
    MakeOneControl(btnAddSpeedActive, btnAddSpeedDeactive);
    for (const Button& button : {btnAuto, btnMaual}) Forward(button, &KilnBaseBattle::OnBtnAutoClicked);
    for (const Button& button : {btnAddSpeedActive, btnAddSpeedDeactive}) {
        Forward(button, &KilnBaseBattle::OnBtnAddSpeedClicked);
        engine::Entity& entity = button->GetEntity();
        // Both buttons of the pair move, or the switch would jump sideways when it changes state.
        if (data::GameDataManager::Instance().isIphoneX()) entity.SetPosition(entity.Position() + kNotchShift);
    }
    Forward(btnSkip, &KilnBaseBattle::OnBtnSkipClicked);
    btnPause->clickCallbacks.Add([this](ui::WgtExtraControl*) { OnBtnPauseClicked(); });
}

void PanelUnitControl::FreshBtnAuto() {
    const auto battle = ClientBattle();
    if (battle->IsBattleReplay()) return ShowInReplay(*battle, btnAuto, btnMaual, btnSkip);
    ShowSwitch(btnAuto, btnMaual, battle->IsAuto(), battle->isShowAuto, currentSelect_ == kAutoPlace);
    // The skip button shares this place and is for replays, so it is put away here, as the pause
    // button is in `FreshBtnAddSpeed`.
    btnSkip->SetVisible(false);
}

void PanelUnitControl::FreshBtnAddSpeed() {
    const auto battle = ClientBattle();
    // For speed the recorded state is shown by the button for off, while `FreshBtnAuto` uses the
    // one for on.
    if (battle->IsBattleReplay()) return ShowInReplay(*battle, btnAddSpeedDeactive, btnAddSpeedActive, btnPause);
    ShowSwitch(btnAddSpeedActive, btnAddSpeedDeactive, battle->IsAddSpeed(), battle->isShowAddSpeed,
               currentSelect_ == SpeedPlace());
    btnPause->SetVisible(false);
}

void PanelUnitControl::OnBtnPauseClicked() {
    if (const auto battle = ClientBattle()) battle->TryPause();
}

engine::Vec3 PanelUnitControl::GetAutoBtnScreenPos() const {
    return ui::WidgetLayer::GetWgtScreen(btnMaual->GetEntity());
}

// ---- The keys

ui::WgtExtraButton* PanelUnitControl::getTargetBtn(int targetSelect) const {
    // The replay's button is asked first, as it takes the place of the switch when it shows.
    if (targetSelect == kAutoPlace) return FirstVisible({btnSkip, btnAuto, btnMaual});
    if (targetSelect == SpeedPlace()) return FirstVisible({btnPause, btnAddSpeedActive, btnAddSpeedDeactive});
    const bool isHead = targetSelect > kAutoPlace && targetSelect < SpeedPlace();
    // Any place outside the row gives null, which `setBtnSelect` and `OnKeyUp` pass over.
    return isHead ? btnList_[targetSelect - 1]->btnHead.Get() : nullptr;
}

void PanelUnitControl::setBtnSelect(int targetSelect, bool flag) const {
    if (auto* button = getTargetBtn(targetSelect)) button->showSelect(flag);
}

void PanelUnitControl::changeSelectBtn(int target) {
    // The old mark goes before the new one is set, so choosing the same place again leaves it
    // marked.
    setBtnSelect(std::exchange(currentSelect_, target), false);
    setBtnSelect(target, true);
}

int PanelUnitControl::PlaceAfter(Key key) const {
    // With four heads, Left goes from place 3 to 4 and stays there, as Up alone leads to the speed
    // switch. From that switch Left jumps to the first head and Down to the auto switch.
    const bool isOnSpeed = currentSelect_ == SpeedPlace();
    switch (key) {
        case Key::Up: return SpeedPlace();
        case Key::Down: return isOnSpeed ? kAutoPlace : currentSelect_;
        case Key::Right: return std::max(kAutoPlace, currentSelect_ - 1);
        case Key::Left: return isOnSpeed ? 1 : std::min(currentSelect_ + 1, Count(btnList_));
        default: return currentSelect_;
    }
}

void PanelUnitControl::OnKeyUp(Key keyNum) {
    // While a skill hint gives a point, any key becomes a touch there and the highlight stays put.
    // An x of 0 means that there is no hint.
    if (const engine::Vec2 hint = UnitControl::hasSkillGuid(); hint.x != 0) {
        Debuger::Log("self guildTargetPos");
        return app::VxSDKWrapper::Instance().TouchPosition(ToInt(hint.x), ToInt(hint.y), false);
    }
    changeSelectBtn(PlaceAfter(keyNum));
    ui::WgtExtraButton* selected = getTargetBtn(currentSelect_);
    // Space moves nothing, so it clicks the place already highlighted. The visibility test matters
    // because `getTargetBtn` may return a hidden button when none of a switch's buttons shows.
    if (keyNum == Key::Space && selected && selected->IsVisible()) selected->Click();
}

// ---- The tutorial

void PanelUnitControl::showGuide() {
    using game::IsStepDue;
    constexpr const char* kAutoStep = "GUIDE_INDEX_AUTO_FIGHT";
    constexpr const char* kSpeedStep = "GUIDE_INDEX_SPEED_UP";
    const BattleMgr& manager = BattleMgr::Instance();
    if (manager.isRunTimeBattle() || manager.isPVP()) return;
    const auto battle = ClientBattle();
    // A step is shown just while its switch can be used and is still off. If auto is already on,
    // the speed step gets its turn even though the auto step is due.
    if (IsStepDue(kAutoStep) && battle->IsCanBattleAuto() && !battle->IsAuto()) {
        ShowHint(kAutoStep, btnAuto, kAutoPlace);
    } else if (IsStepDue(kSpeedStep) && battle->IsCanBattleAddSpeed() && !battle->IsAddSpeed()) {
        ShowHint(kSpeedStep, btnAddSpeedActive, SpeedPlace());
    }
}

void PanelUnitControl::ShowHint(const char* guideKey, const Button& target, int place) {
    // The hint may close itself at a touch, so `stopGuide` has to cope with one that is gone.
    masterSkillGuid_ = GuideReleaseSkill::ShowAt(target->GetEntity(), guideKey, true);
    // With the highlight on the same switch, Space can answer the hint as well.
    changeSelectBtn(place);
}

void PanelUnitControl::stopGuide() {
    GuideReleaseSkill::CloseAndForget(masterSkillGuid_);
}

}  // namespace tarvex::battle
