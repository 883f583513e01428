// The battle state's life, attributes and listeners.

#include "zone/rules/combat/tarvex_virtual_unit.h"

#include "zone/model/templates/unit_trigger_template.h"
#include "zone/rules/combat/rates.h"
#include "zone/rules/combat/tvx_listener_adapter.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/tarvex_unit.h"
#include "zone/sim/attack_source.h"
#include "zone/sim/unit/trigger_state.h"

namespace tarvex::battle {

TarvexAttackProperties& AttackPropertiesOf(const zone::AttackSource& source) {
    return PropertiesOf(*source.Attack);
}

TarvexVirtualUnit::TarvexVirtualUnit(zone::InstanceUnit& unit, zone::UnitInfo& info, TarvexUnitProperties& prop)
    : mInfo(&info), mUnit(&Require(dynamic_cast<TarvexUnit*>(&unit))), mProp(&prop), owner_(WeakTo(&unit)) {
    // Properties without a maximum take their starting HP as one. It is written back into them
    // before the copy below is made, so the current attributes have it too.
    if (prop.HPMax < 1) prop.HPMax = prop.HP;
    unit.SetMaxHP(prop.HPMax);
    unit.SetMaxMP(prop.MPMax);
    unit.SetCurrentHP(prop.HP);
    unit.SetCurrentMP(prop.MP);
    mUnit->SetVirtual(this);

    // The unit starts at its template's speed, whatever `MoveSpeedRate` says.
    mMirrorProp = prop.Copy();
    // Has to follow the copy, because it writes to mMirrorProp. The copy already holds these two
    // values, so both events carry a change of 0; what matters here is the rebirth time it sets in
    // mInfo.
    SetRebirthTimes(prop.rebirthTimes, prop.rebirthTimeMS);
    UpdateLaunchSkillInterval();
}

TarvexVirtualUnit::~TarvexVirtualUnit() = default;

Ref<TarvexVirtualUnit> TarvexVirtualUnit::CreateForScript(zone::InstanceUnit& unit, zone::UnitInfo& info,
                                                          TarvexUnitProperties& prop) {
    // The state only points to these, so they must live as long as the unit.
    if (&info != unit.Info().get() || &prop != Require(dynamic_cast<TarvexUnit*>(&unit)).tarvexProp.get()) {
        throw ArgumentException("A battle state needs its unit's own template and properties");
    }
    const auto state = MakeRef<TarvexVirtualUnit>(unit, info, prop);
    // The properties must already have a state, as its givers are read next. Buffs, halos and
    // listeners stay with the old state; only the givers move over, and since offeredHalos_ starts
    // empty, their halos count as new to this one.
    state->superseded_ = std::exchange(prop.Virtual, state);
    state->givers_ = state->superseded_->givers_;
    return state;
}

bool TarvexVirtualUnit::IsGone() const {
    // The weak reference is asked first, because mUnit is a bare pointer that must not be followed
    // once the unit is destroyed.
    return owner_.expired() || mUnit->IsGone();
}

TarvexScene* TarvexVirtualUnit::TVXScene() const {
    return mUnit->TVXScene();
}

const std::string& TarvexVirtualUnit::Name() const {
    return mInfo->Name;
}

bool TarvexVirtualUnit::IsRealDead() const {
    // SetRebirthTimes keeps this time at 0 when no rebirths are left, so a dead unit that still
    // has one and a wait above 0 doesn't count as really dead.
    return mUnit->IsDead() && !mUnit->isSummon && mInfo->RebirthTimeMS < 1;
}

void TarvexVirtualUnit::ChangeMoveSpeedRate(int speedRate) {
    if (speedRate == mMirrorProp->MoveSpeedRate) return;
    TVXLogger::Trace(Name(), "移动速度改变为 = ", speedRate);
    mMirrorProp->MoveSpeedRate = speedRate;
    // Turns the rate into a percentage relative to 100 %: 15000 gives 50 and 5000 gives -50.
    mUnit->AddMoveSpeedPct((Single(speedRate) - PERPER) / PERPER * 100);
}

void TarvexVirtualUnit::SetRebirthTimes(int times, int waitTime) {
    // The old values are needed because the events carry the difference, not the new value.
    const int oldTimes = std::exchange(mMirrorProp->rebirthTimes, times);
    const int oldWaitTime = std::exchange(mMirrorProp->rebirthTimeMS, waitTime);
    mUnit->SendValidateUniquePropertyEvent(BaseProperty::RebirthTimeMS, waitTime - oldWaitTime);
    mUnit->SendValidateUniquePropertyEvent(BaseProperty::RebirthTimes, times - oldTimes);
    // The base attributes change along with the current ones, so nothing is left to restore the
    // former values from.
    mProp->rebirthTimes = times;
    mProp->rebirthTimeMS = waitTime;
    mInfo->RebirthTimeMS = times < 1 ? 0 : waitTime;
}

void TarvexVirtualUnit::UpdateLaunchSkillInterval() {
    const float rate = Single(mMirrorProp->LaunchSkillIntervalRate);
    const float base = Single(mProp->LaunchSkillInterval);
    // Starts from the base interval, so repeated calls don't add up. With a base of 1000, a rate
    // of 10000 gives 500 and a rate of -5000 gives 1500. Negative rates have their own formula,
    // since the first would divide by zero at -10000.
    const int interval = ToInt(rate >= 0 ? base * PERPER / (rate + PERPER) : (PERPER - rate) * base / PERPER);
    mMirrorProp->LaunchSkillInterval = interval;
    mUnit->SendSkillSpeed(interval);
    ChangeSkillStatus(interval);
    ChangeLaunchSkillInterval(interval);
}

void TarvexVirtualUnit::ChangeSkillStatus(int newInterval) {
    // The rate is the gain in speed over the base: an interval cut from 1000 to 500 gives 1, an
    // unchanged one gives 0. An interval of 0 or less also gives 0, which avoids the division.
    const float rate = newInterval > 0 ? Single(mProp->LaunchSkillInterval) / Single(newInterval) - 1 : 0;
    for (const auto& skill : mUnit->SkillStatus()) {
        if (PropertiesOf(*skill->Data).SkillType == TarvexSkillType::NormalSkill) skill->SetFastActionRate(rate);
    }
}

void TarvexVirtualUnit::ChangeLaunchSkillInterval(int interval) {
    TVXLogger::Trace(Name(), "技能释放间隔变为： ", interval);
    mUnit->ChangeLaunchSkillInterval(interval);
}

void TarvexVirtualUnit::SetMustCritNextAction() {
    mMirrorProp->mustCritNextAction = true;
    mMirrorProp->needRemoveMustCritNextAction = 1;
}

bool TarvexVirtualUnit::TryLaunchSkill(zone::SkillTemplate& skill) {
    return mUnit->TryLaunchSkill(skill);
}

bool TarvexVirtualUnit::TryAddBuff(zone::InstanceUnit& owner, zone::InstanceUnit* sender,
                                   Ref<zone::BuffTemplate> buff) {
    return mUnit->TryAddBuff(owner, sender, buff);
}

bool TarvexVirtualUnit::TrySummonUnit(zone::InstanceUnit& owner, const zone::SummonUnit& summon,
                                      Ref<zone::UnitInfo>& summonUnit, std::string& name) {
    return mUnit->TrySummonUnit(&owner, summon, summonUnit, name);
}

void TarvexVirtualUnit::OnTriggerStart(zone::InstanceUnit&, zone::TriggerState& trigger, zone::InstanceUnit*) {
    // Only the trigger's template id is passed on; the unit and the target play no part.
    mUnit->ConditionPassiveSkillTrigger(trigger.Data()->TemplateID());
}

void TarvexVirtualUnit::AddSceneListener(int type, int id, int times) {
    const auto& listener = listeners_.emplace_back(MakeRef<TVXListenerAdapter>());
    // The limit is set before the adapter is registered, so it is in place when the first event
    // arrives.
    listener->SetEffectTimes(times);
    listener->AddListener(&mUnit->Parent(), this, type, id);
}

void TarvexVirtualUnit::RemoveSceneListener(int skillID) {
    // Takes out all listeners of the skill, and does nothing if there are none. Each is unhooked
    // before it is disposed of and dropped from the list.
    std::erase_if(listeners_, [&](const Ref<TVXListenerAdapter>& listener) {
        if (listener->SkillID() != skillID) return false;
        listener->RemoveListener();
        listener->Dispose();
        return true;
    });
}

// Each pass removes at least the front listener, so the loop ends. Listeners of the skills 7, 7
// and 9 take two passes.
void TarvexVirtualUnit::ClearSceneListener() {
    while (!listeners_.empty()) RemoveSceneListener(listeners_.front()->SkillID());
}

}  // namespace tarvex::battle
