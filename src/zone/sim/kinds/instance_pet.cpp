/*
 * Keeps a pet near its master by two distances: beyond the larger it sets off, and within the
 * smaller it goes idle again. Each tick looks at the master first, and then lets an idle pet seek
 * a neighbour for one of its skills.
 */
#include "zone/sim/kinds/instance_pet.h"

#include "zone/model/geometry/math_vector.h"
#include "zone/model/templates/config.h"
#include "zone/sim/ai/targeting.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/states/basic_states.h"
#include "zone/sim/states/follow_states.h"

namespace tarvex::zone {

namespace {

/// Flies straight to the master, and on the way gives way only to death.
class StateFollowMaster : public State {
public:
    StateFollowMaster(InstanceUnit& pet, InstanceZoneObject& master) : State(pet), master_(master) {}

    bool onBlock(State& newState) override { return HasCaughtUp() || newState.Is<StateDead>(); }

private:
    bool HasCaughtUp() const {
        return MathVector::getDistance(unit().Pos(), master_.Pos()) <= zone().CFG().PET_FOLLOW_DISTANCE_MIN;
    }

    void onStart() override { unit().SendMove(); }

    void onUpdate() override {
        if (HasCaughtUp()) return unit().idle();
        unit().faceTo(master_.X(), master_.Y());
        unit().flyToTarget(master_.X(), master_.Y(), unit().Info()->MoveSpeedSEC, IntervalMS());
    }

    InstanceZoneObject& master_;
};

}  // namespace

void InstancePet::SetMaster(InstanceUnit* master) {
    master_ = master;
    // The state is bound to one master by reference, so a new master needs a new state. Without a
    // master there is none, and followMaster does nothing.
    followMaster_ = master ? MakeRef<StateFollowMaster>(*this, *master) : nullptr;
}

void InstancePet::followMaster() {
    if (followMaster_) changeState(followMaster_);
}

void InstancePet::onUpdate() {
    InstanceUnit::onUpdate();
    if (master_) StayWithMaster();
    if (IsInState<StateIdle>()) doSomething();
}

void InstancePet::StayWithMaster() {
    if (master_->IsDead() || !master_->Enable()) {
        kill(this);
    } else if (MathVector::getDistance(Pos(), master_->Pos()) > Parent().CFG().PET_FOLLOW_DISTANCE_MAX) {
        // Between the two distances nothing changes: with a minimum of 2 and a maximum of 8, a pet
        // sets off at 9, flies on until 2, and stays put if the master then moves to 5.
        followMaster();
    }
}

void InstancePet::doSomething() {
    if (IsNoneSkill()) return;
    const auto forMaster = getRandomLaunchableExpectSkill(CastTarget::PetForMaster);
    const auto forAllies = getRandomLaunchableExpectSkill(CastTarget::Alias);
    const auto forEnemies = getRandomLaunchableExpectSkill(CastTarget::Enemy);
    const auto forAnybody = getRandomLaunchableExpectSkill(CastTarget::EveryOne);
    if (!forMaster && !forAllies && !forEnemies && !forAnybody) return;

    for (InstanceUnit* other : ShuffledNeighbours(*this)) {
        // Without a skill meant for the master, the master is treated like any other neighbour
        // below.
        if (other == master_ && tryAutoLaunch(forMaster, *other)) return;
        if (tryAutoLaunch(other->Force() == Force() ? forAllies : forEnemies, *other)) return;
        if (tryAutoLaunch(forAnybody, *other)) return;
    }
}

// True means that there was a skill and a pursuit was asked for, not that anything was cast. The
// pursuit is given the skill's expected target kind, not the skill itself.
bool InstancePet::tryAutoLaunch(const Ref<SkillState>& skill, InstanceUnit& target) {
    if (skill) changeState(MakeRef<StateFollowAndAttack>(*this, target, skill->Data->ExpectTarget));
    return skill != nullptr;
}

}  // namespace tarvex::zone
