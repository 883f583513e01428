/*
 * Carries the lifecycle steps that all states share and registers the state classes and the two
 * motions for reflection. Starting and stopping each run the state's own virtual hook first and
 * raise the public event after it, so handlers meet a state that has already done its part.
 * DescribeStates is the entry point for registration, and the helpers before it hold the long
 * skill entry and the members that both motions offer.
 */
#include "zone/sim/states/state.h"

#include "core/reflection/describe.h"
#include "core/reflection/lifetimes.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/states/basic_states.h"
#include "zone/sim/states/follow_states.h"
#include "zone/sim/states/motions.h"
#include "zone/sim/states/state_damage.h"
#include "zone/sim/states/state_skill.h"
#include "zone/sim/states/walk_states.h"

namespace tarvex::zone {

// Asked of the unit at every call, not stored, so it follows the unit's present parent.
InstanceZone& State::zone() const {
    return unit_.Parent();
}

int State::IntervalMS() const {
    return zone().UpdateIntervalMS();
}

void State::init() {
    // The flag is set before the hook runs, so a repeated call, even one from inside onInit, does
    // nothing. A restarted state keeps what onInit gave it, such as the point a walk is heading
    // for.
    if (!std::exchange(isInitialised_, true)) onInit();
}

void State::start() {
    onStart();
    OnStart(unit_, *this);
}

void State::stop() {
    // This may run on a state that was never started, so an override cannot count on what onStart
    // sets up. It may also request another state, as StateDamage does for a stun, and that request
    // then comes before the OnStop handlers.
    onStop();
    OnStop(unit_, *this);
}

namespace {

std::string FullName(const char* name) {
    // The plus sign joins a nested type to its outer one, as .NET reflection writes it:
    // "StateIdle" ends up as "InstanceUnit+StateIdle" behind the namespace.
    return std::string("VizireVA.Zone.Instance.InstanceUnit+") + name;
}

void DescribeSkillState() {
    using T = StateSkill;
    Class<T, State>(FullName("StateSkill"))
        .Property("Skill", &T::Skill)
        .Property("SkillData", &T::SkillData)
        .Property("IsDone", &T::IsDone)
        .Property("IsMoveable", &T::IsMoveable)
        .Property("IsFaceable", &T::IsFaceable)
        .Property("CurrentActionIndex", &T::CurrentActionIndex)
        .Field("IsCancelableBySkill", &T::IsCancelableBySkill)
        .Field("IsCancelable", &T::IsCancelable)
        .Field("IsNoneBlock", &T::IsNoneBlock)
        .Field("IsNoneTouch", &T::IsNoneTouch)
        .Field("IsFaceToTarget", &T::IsFaceToTarget)
        .Field("ActionSpeed", &T::ActionSpeed)
        .Field("StopFaceTo", &T::StopFaceTo)
        .Field("TotalTimeMS", &T::TotalTimeMS)
        .Method("CanBlockByNewSkill", &T::CanBlockByNewSkill)
        .Method("setMoveTo", &T::setMoveTo)
        .Method("block", &T::block);
}

template <class T>
Class<T>& DescribeMotion(Class<T>&& motion) {
    // The result refers to the caller's temporary, so further calls must be chained in the same
    // statement, as is done for HitMoveSpeed.
    return motion.Property("ZSpeedSEC", &T::ZSpeedSEC)
        .Property("ZLimit", &T::ZLimit)
        .Property("TotalTimeMS", &T::TotalTimeMS)
        .Property("IsEnd", &T::IsEnd)
        .Method("Stop", &T::Stop);
}

}  // namespace

void DescribeStates() {
    // The lambdas turn the references that the accessors return into pointers.
    Class<State>(FullName("State"))
        .Mark(UnsafeWhenGone{})
        .Property("unit", [](State& self) { return &self.unit(); })
        .Property("zone", [](State& self) { return &self.zone(); })
        .Field("OnStart", &State::OnStart)
        .Field("OnStop", &State::OnStop);
    Class<StateIdle, State>(FullName("StateIdle"));
    Class<StateMove, State>(FullName("StateMove"))
        .Property("Target", &StateMove::Target)
        .Property("IsMoveEnd", &StateMove::IsMoveEnd);
    Class<StateStun, State>(FullName("StateStun"));
    Class<StateSpawn, State>(FullName("StateSpawn"));
    Class<StateRebirth, State>(FullName("StateRebirth"));
    Class<StateDead, State>(FullName("StateDead"));
    Class<StateDamage, State>(FullName("StateDamage")).Property("IsInMoveSpeed", &StateDamage::IsInMoveSpeed);
    Class<StatePickObject, State>(FullName("StatePickObject"));
    Class<StateFollow, State>(FullName("StateFollow"))
        .Abstract()
        .Property("Target", &StateFollow::Target)
        .Property("LastInRange", &StateFollow::LastInRange)
        .Property("IsNoWay", &StateFollow::IsNoWay);
    Class<StateFollowObject, StateFollow>(FullName("StateFollowObject"));
    Class<StateFollowAndAttack, StateFollow>(FullName("StateFollowAndAttack"))
        .Property("TargetUnit", &StateFollowAndAttack::TargetUnit)
        .Property("TargetDistance", &StateFollowAndAttack::TargetDistance)
        .Property("IsFollowed", &StateFollowAndAttack::IsFollowed);
    Class<StateAttackTo, State>(FullName("StateAttackTo"))
        .Abstract()
        .Property("Target", &StateAttackTo::Target)
        .Field("LastMovingResult", &StateAttackTo::LastMovingResult)
        .Method("isDone", &StateAttackTo::isDone);
    Class<StateAttackToZoneWayPoint, StateAttackTo>(FullName("StateAttackToZoneWayPoint"));
    // Described directly under State, as is BackToPosition: their C++ base StateWalkToPost gets no
    // entry here.
    Class<GuardInPosition, State>(FullName("GuardInPosition"));
    Class<BackToPosition, State>(FullName("BackToPosition"));
    DescribeSkillState();
    DescribeMotion(Class<FallingDown>(FullName("FallingDown")));
    DescribeMotion(Class<HitMoveSpeed>(FullName("HitMoveSpeed")))
        .Property("IsFly", &HitMoveSpeed::IsFly)
        .Field("IsNoneTouch", &HitMoveSpeed::IsNoneTouch);
}

}  // namespace tarvex::zone
