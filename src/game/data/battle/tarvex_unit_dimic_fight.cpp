// What a record does once its unit has joined a battle.

#include "core/log/engine_log.h"
#include "core/reflection/convert.h"
#include "core/util/numbers.h"
#include "game/data/battle/k3d_zone_unit.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "zone/client/mirror/zone_unit.h"
#include "zone/model/templates/unit_info.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/properties/unit_properties.h"
#include "zone/rules/records/battle_events.h"
#include "zone/rules/scripts/battle_script.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::data {
namespace {

/// Reinforcements beyond it are the endless ones of the timed campaign, which nobody commands.
constexpr int kLastRescueIndex = 11;
constexpr int kUsualSkillIntervalMS = 2000;
// `AddMaxMP` adds this much in one go, whatever the unit already has.
constexpr int kFullRage = 1000;
/// In `ExtraData1`.
constexpr float kScudOrder = 1;

// Takes a copy, so that a handler which replaces or clears its own field while it runs does not
// destroy the function being executed.
void CallIfSet(std::function<void()> handler) {
    if (handler) handler();
}

void Change(bool& flag, bool value, const std::function<void()>& onChange) {
    // The new value is stored before the handler runs, so the handler can read it from the record.
    // Setting the same value again calls nothing.
    if (std::exchange(flag, value) != value) CallIfSet(onChange);
}

}  // namespace

battle::TarvexUnit* TarvexUnitDimic::Fighter() const {
    // Anything that acts on the unit checks this first; plain reads of HP and MP may use `XUnit`
    // even after its zone has died.
    return XUnit && !XUnit->IsGone() ? XUnit.get() : nullptr;
}

// ---- Binding ----

void TarvexUnitDimic::AddUnit(battle::TarvexUnit* fighter, bool isAutoLaunchBigSkill, bool enableFeature) {
    if (!fighter) return EngineLog::Error("AddUnit error !");
    isFormate = true;
    isRealDead = false;  // A script may send the fallen of one battle into the next.
    XUnit = RefTo(fighter);
    if (InitHP < 1) InitHP = fighter->CurrentHP();
    // `MaxHP` decides which side gives. A record with `InitHP` 300 and `MaxHP` 1000 makes the unit
    // 300 of 1000; with `MaxHP` 0 the unit keeps its own values and the record copies its maximum.
    if (MaxHP < 1) {
        MaxHP = fighter->MaxHP();
    } else {
        fighter->SetMaxHP(MaxHP);
        fighter->SetCurrentHP(InitHP);
    }
    isEnableFeature = enableFeature;
    SetAutoLaunchSkill(isAutoLaunchBigSkill);
    SetEnableFeature(enableFeature);
    SetFormateOffsetSpeed();
}

void TarvexUnitDimic::SetAutoLaunchSkill(bool isAuto) {
    // Index 12 launches by itself even when `isAuto` is false; index 11 still follows `isAuto`.
    if (Fighter()) XUnit->SetAutoLaunchSkill(isAuto || rescueIndex > kLastRescueIndex);
}

void TarvexUnitDimic::SetEnableFeature(bool isEnable) {
    if (Fighter()) XUnit->SetBulletTimeEnable(isEnable);
}

void TarvexUnitDimic::SetFormateOffsetSpeed() {
    // Stores only the difference to the unit's own speed: a wanted 5 with an own speed of 3 gives
    // 2. A `formateSpeed` of 0 leaves the unit alone.
    if (Fighter() && formateSpeed > 0) XUnit->speedFormateOffset = formateSpeed - XUnit->MoveSpeedSEC();
}

void TarvexUnitDimic::SetZoneUnit(zone::ZoneUnit& zoneUnit) {
    // The view receives `XUnit` as it is now, so `AddUnit` has to come first if the view is to
    // know its fighter.
    unit = MakeRef<K3DZoneUnit>(RefTo(&zoneUnit), prop, XUnit);
    // The record owns the view and the view owns these callbacks. A strong reference here would
    // close a circle, and neither would ever be freed.
    const Weak<TarvexUnitDimic> self = RefTo(this);
    unit->OnBigSkillLaunchChange = [self] {
        if (const auto record = self.lock()) record->OnBigSkillLaunchChange();
    };
    unit->OnStatistic = [self](const Ref<battle::TVXStatisticEvent>& evt) {
        if (const auto record = self.lock()) record->OnStatistic(*evt);
    };

    // By now `unit` and its callbacks are in place, so the script can already use the view.
    if (!isEnterAddBuff || !Fighter()) return;
    CatchAndLog("OnUnitEnter", [&] {
        if (const battle::BattleScript script{"ClientBattle"}) script.Call("OnUnitEnter", {ToValue(this)});
    });
}

void TarvexUnitDimic::Reset() {
    XUnit = nullptr;
    unit = nullptr;
}

// ---- State ----

int TarvexUnitDimic::ID() const {
    if (unit) return unit->ID();
    return XUnit ? XUnit->ID() : -1;
}

bool TarvexUnitDimic::IsScudRescue() const {
    // True only before the unit joins. After `Reset` there is no `XUnit` either, but `isFormate`
    // stays set and keeps this false.
    return !XUnit && !isFormate && prop && prop->ExtraData1 == kScudOrder;
}

float TarvexUnitDimic::SkillInterval() const {
    // Without a view, a mirrored unit or properties of this type, the usual 2000 ms apply.
    const auto own =
        unit && unit->zoneUnit ? As<battle::TarvexUnitProperties>(unit->zoneUnit->Info->Properties) : nullptr;
    return static_cast<float>(own ? own->LaunchSkillInterval : kUsualSkillIntervalMS);
}

float TarvexUnitDimic::HPPercent() {
    if (unit) hpPercent_ = unit->HPPercent();
    return hpPercent_;
}

float TarvexUnitDimic::MPercent() {
    if (unit) mpPercent_ = unit->MPPercent();
    return mpPercent_;
}

int TarvexUnitDimic::RemainHP() const {
    // After `Reset` this falls back to what `FreshUnitStatistic` noted, so that has to run before
    // the unit is dropped.
    return XUnit ? XUnit->CurrentHP() : remainHP;
}

int TarvexUnitDimic::RemainMP() const {
    return XUnit ? XUnit->CurrentMP() : remainMP;
}

bool TarvexUnitDimic::IsActive() const {
    return unit && unit->zoneUnit && unit->zoneUnit->IsActive();
}

bool TarvexUnitDimic::IsInFeature() const {
    return unit && unit->IsBigSkillInFeature;
}

bool TarvexUnitDimic::IsCanRebirth() const {
    return unit && unit->IsCanRebirth;
}

bool TarvexUnitDimic::IsCanLaunchBigSkill() const {
    // `IsActive` also proves that `unit` is there, so it must stay ahead of the last test.
    return isCanControl && IsActive() && unit->IsBigSkillCanLaunch;
}

void TarvexUnitDimic::AddMaxMP() {
    if (Fighter()) XUnit->AddMP(kFullRage);
}

void TarvexUnitDimic::AddStageWinData() {
    if (!Fighter()) return;
    XUnit->AddStageHP();
    XUnit->AddStageMP();
}

void TarvexUnitDimic::SaveSyncData() {
    if (!XUnit || !prop) return;
    // Rebirths are used up on the live unit's own properties, so they are copied back while it can
    // be reached. Once the zone has died, the count in `prop` stays.
    if (Fighter() && XUnit->GetVirtual()) prop->rebirthTimes = XUnit->GetVirtual()->mMirrorProp->rebirthTimes;
    if (prop->rebirthTimes < 1) prop->rebirthTimeMS = 0;
    // `InitHP` takes the remaining HP too, so that the next `AddUnit` imposes it: a hero left with
    // 300 of 1000 starts the next stage with 300.
    InitHP = prop->HP = XUnit->CurrentHP();
    prop->MP = XUnit->CurrentMP();
}

// ---- Notifications ----

void TarvexUnitDimic::ExcOnDead() {
    // Settled before the handler runs, so that `OnDead` can tell a final death. Without a view the
    // death counts as final.
    isRealDead = !IsCanRebirth();
    CallIfSet(OnDead);
}

void TarvexUnitDimic::ExcOnCanFormate(bool value) {
    Change(isCanFormate, value, OnCanFormate);
}

void TarvexUnitDimic::ExcOnCanLaunchBigSkill(bool value) {
    Change(isCanLaunchBigSkill, value, OnCanLaunchBigSkill);
}

void TarvexUnitDimic::ExcOnCanControlChanggeEvent(bool value) {
    Change(isCanControl, value, OnCanControlChangge);
}

void TarvexUnitDimic::OnBigSkillLaunchChange() {
    // Stores nothing: `IsCanLaunchBigSkill` reads the view's flag, which has already changed when
    // this is called.
    CallIfSet(OnCanLaunchBigSkill);
}

// ---- Results ----

void TarvexUnitDimic::OnStatistic(const battle::TVXStatisticEvent& evt) {
    // The figures replace the earlier ones and are not added to them.
    selfDamage = evt.selfDamage;
    enemyDamage = evt.enemyDamage;
    generateHealing = evt.generateHealing;
    receiveHealing = evt.receiveHealing;
    killUnitCount = evt.killUnitCount;
}

void TarvexUnitDimic::FreshUnitStatistic() {
    if (!XUnit) return;
    remainHP = XUnit->CurrentHP();
    remainMP = XUnit->CurrentMP();
    remainPercent = DivideOrZero(static_cast<float>(remainHP), static_cast<float>(MaxHP));
    // The remains above can still be read from a unit whose zone has died; only a live one can be
    // asked for its figures.
    if (Fighter()) XUnit->SendStatisticEvent();
}

int TarvexUnitDimic::GetPercent(int hp, int max) {
    // Widened first, since 30,000,000 HP times 100 does not fit an `int`. The result is rounded
    // down: 299 of 1000 gives 29.
    return max < 1 ? 0 : static_cast<int>(int64_t{hp} * 100 / max);
}

bool TarvexUnitDimic::IsContentBossPercent(const std::vector<int>& percentArray) const {
    const int start = GetPercent(InitHP, MaxHP);
    const int current = GetPercent(RemainHP(), MaxHP);
    // A boss that began at 80 and now stands at 45 has met 50 and 45, but not 40. 80 does not
    // count either, because the fight has to start above the mark.
    return isBoss &&
           std::ranges::any_of(percentArray, [&](int percent) { return current <= percent && percent < start; });
}

}  // namespace tarvex::data
