/*
 * Ties a unit's record to its head in the HUD and turns taps into orders. setup either subscribes
 * to the record and draws the unit, or blanks the place; after that the bars and the mark of the
 * dead are read from the record at each update, while the record's callbacks switch the ready
 * effect and trigger the tutorial. A tap launches the big skill of a fighting unit or asks the
 * battle to bring in a waiting one. A head can be set up again for another unit.
 */
#include "game/battle/hud/unit_control.h"

#include "core/log/engine_log.h"
#include "core/reflection/describe_fields.h"
#include "core/text/number_text.h"
#include "core/util/numbers.h"
#include "game/battle/hud/heads.h"
#include "game/battle/hud/panel_unit_control.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/battle/modes/signal_slot.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

using ui::ShowPart;

// Writes just a changed value, as this runs at each update of a head.
void SetBar(const engine::Handle<widgets::Slider>& bar, float share) {
    if (bar && bar->Value() != share) bar->SetValue(share);
}

}  // namespace

void UnitControl::Describe() {
    using T = UnitControl;
    TARVEX_WITH_FIELDS((Class<T, Component>("UnitControl")), T, btnHead, sliHP, sliMP, sprEffect, sprSingle, sprMask,
                       sprElements);
}

void UnitControl::OnCreate() {
    ShowAllElement(false);
    // The button is its own or a child's, and dies with it.
    btnHead->clickCallbacks.Add([this](ui::WgtExtraControl*) { onBtnHeadClicked(); });
}

void UnitControl::OnDestroy() {
    // Ends the subscription made in ListenToUnit; the unit's callbacks need no such step, as they
    // test their handle first.
    SignalSlot::Instance().BattleStageWinEvent.RemoveAll(this);
    unitDimic_ = nullptr;
}

// ---- Setting up

void UnitControl::setup(const Ref<data::TarvexUnitDimic>& xUnitDimic) {
    unitDimic_ = xUnitDimic;
    if (unitDimic_) {
        ListenToUnit();
        ShowUnit();
    } else {
        ShowNobody();
    }
    btnHead->showBackground(!unitDimic_);
    btnHead->showFrame(false);
    ShowPart(sprEffect, false);
    if (sprMask) sprMask->SpriteName = "rescueDead";
    FreshBars();
}

void UnitControl::setBtnIndex(PanelUnitControl* parent, int index) {
    parentUI_ = parent;
    btnIndex_ = index;
}

void UnitControl::ListenToUnit() {
    // The unit's record outlives the HUD.
    const auto whileAlive = [head = engine::Handle<UnitControl>(this)](void (UnitControl::*handler)()) {
        return [head, handler] {
            if (head) (*head.*handler)();
        };
    };
    unitDimic_->OnDead = whileAlive(&UnitControl::OnDead);
    unitDimic_->OnCanFormate = whileAlive(&UnitControl::OnCanFormate);
    unitDimic_->OnCanLaunchBigSkill = whileAlive(&UnitControl::OnCanLaunchBigSkill);
    unitDimic_->OnCanControlChangge = whileAlive(&UnitControl::OnCanControlChangge);
    auto& stageWon = SignalSlot::Instance().BattleStageWinEvent;
    // setup may run again for another unit, and a second subscription would call CloseGuide twice
    // for one win.
    if (!stageWon.Has(this)) stageWon.Add(this, &UnitControl::CloseGuide);
}

void UnitControl::ShowUnit() {
    data::TarvexUnitDimic& unit = *unitDimic_;
    btnHead->UserData = unitDimic_;
    try {
        const Ref<ui::Image> picture = unit.IconImage();
        // A missing picture has to count as a failure, so that the head falls back to text.
        Require(picture.get());
        ShowHead(*btnHead, {picture, unit.QualityColorName(), unit.QualityPlusName()});
        btnHead->setText(unit.name);
        if (btnHead->labText) btnHead->labText->Tint = NameColor(unit.qualityColor);
        btnHead->showText(false);
        ShowPart(sprSingle, unit.rescueIndex >= 1 || unit.isShowSoloIcon());
    } catch (const Exception&) {
        // A developer's test battle runs without the tables, and so without pictures.
        if (!BattleMgr::Instance().isRunTimeBattle()) LogCurrentException("UnitControl.setup");
        ShowUnitAsText();
    }
}

void UnitControl::ShowUnitAsText() {
    // The name comes from the fighting unit; a record that is inactive or has no XUnit shows its
    // template number instead.
    const bool hasName = IsValidate() && unitDimic_->XUnit;
    btnHead->setText(hasName ? unitDimic_->XUnit->Info()->Name : NumberText(unitDimic_->TemplateID()));
    btnHead->showText(true);
    btnHead->showQuality(false);
}

void UnitControl::ShowNobody() {
    ShowHead(*btnHead, {});
    btnHead->showText(false);
    ShowPart(sprSingle, false);
}

void UnitControl::ShowAllElement(bool isShow) {
    for (const auto& mark : sprElements) ShowPart(mark, isShow);
}

void UnitControl::ShowElement(int index, const std::string& name) {
    // With three marks, indexes 0 to 2 pass; others, and places without a sprite, are ignored.
    if (index < 0 || index >= Count(sprElements) || !sprElements[index]) return;
    sprElements[index]->SpriteName = name;
    ShowPart(sprElements[index], true);
}

// ---- Following the unit

float UnitControl::HPPercent() const {
    return unitDimic_ ? unitDimic_->HPPercent() : 0;
}

float UnitControl::MPPercent() const {
    return unitDimic_ ? unitDimic_->MPercent() : 0;
}

bool UnitControl::IsValidate() const {
    return unitDimic_ && unitDimic_->IsActive();
}

void UnitControl::FreshBars() {
    // Death overrides the record's shares, and the mask follows the flag both ways, so it goes
    // away if the flag is cleared.
    const bool isDead = unitDimic_ && unitDimic_->isRealDead;
    SetBar(sliHP, isDead ? 0 : HPPercent());
    SetBar(sliMP, isDead ? 0 : MPPercent());
    ShowPart(sprMask, isDead);
}

void UnitControl::OnDead() {
    SetBar(sliHP, 0);
    SetBar(sliMP, 0);
    ShowPart(sprEffect, false);
}

void UnitControl::OnCanFormate() {
    ShowPart(sprEffect, unitDimic_->IsCanFormate());
    triggerFormate();
}

void UnitControl::OnCanLaunchBigSkill() {
    if (!sprEffect) return;
    const bool isReady = unitDimic_->IsCanLaunchBigSkill();
    ShowPart(sprEffect, isReady);
    triggerMasterSkill(isReady);
}

void UnitControl::OnCanControlChangge() {
    // For a unit in the formation, readiness means its big skill; for one that waits, its entry
    // onto the field.
    unitDimic_->isFormate ? OnCanLaunchBigSkill() : OnCanFormate();
}

// ---- Acting

void UnitControl::TryAutoLaunchBigSkill() {
    if (IsValidate() && unitDimic_->XUnit && unitDimic_->IsCanLaunchBigSkill()) unitDimic_->XUnit->LaunchBigSkill();
}

void UnitControl::onBtnHeadClicked() {
    const auto battle = BattleMgr::Instance().clientBattle;
    if (!battle || !unitDimic_ || unitDimic_->isRealDead) return;
    // Returns even if the skill isn't ready, so a fighting unit never reaches the reinforcement
    // branch below.
    if (IsValidate()) return TryAutoLaunchBigSkill();
    if (!unitDimic_->IsCanFormate()) return;
    battle->ManualAddRescueUnit(Ref(unitDimic_));
    // Put out at once, without waiting for the record's next callback.
    ShowPart(sprEffect, false);
}

}  // namespace tarvex::battle
