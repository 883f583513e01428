// The state machine of a unit, and the motions that outlast a state.

#include "core/util/cutils.h"
#include "zone/model/messages/unit_events.h"
#include "zone/model/templates/config.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/states/basic_states.h"
#include "zone/sim/states/follow_states.h"
#include "zone/sim/states/motions.h"
#include "zone/sim/states/state_damage.h"

namespace tarvex::zone {

namespace {

bool IsDeathOrDamage(const State* state) {
    return state && state->Is<StateDead, StateDamage, StateRebirth>();
}

/// Advances a motion and drops it once it has ended, unless another has taken its place meanwhile.
template <class Motion>
void Advance(Ref<Motion>& slot, int intervalMS) {
    const Ref<Motion> motion = slot;
    if (motion && motion->Update(intervalMS) && slot == motion) slot = nullptr;
}

}  // namespace

bool InstanceUnit::IsStateDead() const {
    return IsDeathOrDamage(currentState_.get()) || IsDeathOrDamage(nextState_.get());
}

void InstanceUnit::RequireOwn(const Ref<State>& state) const {
    if (&state->unit() != this) throw ArgumentException("State is not Owner unit : " + state->ToString());
}

bool InstanceUnit::changeState(Ref<State> state) {
    RequireOwn(state);
    if (state == currentState_ || state == nextState_) return true;
    state->init();
    if (currentState_ && !currentState_->onBlock(*state)) return false;
    if (nextState_) {
        if (!nextState_->onBlock(*state)) return false;
        // Out of its slot first: stopping it may request a state again.
        std::exchange(nextState_, nullptr)->stop();
    }
    onNewStateBeginChange(currentState_.get(), state);
    nextState_ = std::move(state);
    return true;
}

void InstanceUnit::queueState(Ref<State> state) {
    RequireOwn(state);
    stateQueue_.push_back(std::move(state));
}

void InstanceUnit::updateState() {
    // A state that fails again and again must not keep its unit from dying, or from taking up another state.
    std::exception_ptr failure;
    if (currentState_) {
        try {
            currentState_->update();
        } catch (const std::exception&) {
            failure = std::current_exception();
        }
        NoticeDeath();
    }
    if (!nextState_ && !stateQueue_.empty() && changeState(stateQueue_.front())) stateQueue_.pop_front();
    // `onNewStateBeginChange` may have made the running state pending too. It then simply runs on.
    if (nextState_ && nextState_ != currentState_) StartPendingState();
    if (failure) std::rethrow_exception(failure);
}

void InstanceUnit::StartPendingState() {
    const Ref<State> old = currentState_;
    try {
        // What the old state requests as it stops competes with the pending state, so look at the slot only afterwards.
        if (old) old->stop();
        currentState_ = std::exchange(nextState_, nullptr);
        currentState_->start();
    } catch (...) {
        AbandonState();
        throw;
    }
    onStateChanged(old.get(), *currentState_);
    OnStateChanged(*this, old.get(), *currentState_);
}

/// Drops a state that has failed and cannot run on. What is pending follows, or else idleness.
void InstanceUnit::AbandonState() {
    currentState_ = nullptr;
    if (!nextState_) idle();
}

void InstanceUnit::Stun(int timeMS, const BuffState* buff) {
    stun_.Start(timeMS, buff);
    if (!IsStateDead()) changeState(MakeRef<StateStun>(*this));
}

void InstanceUnit::onInit() {
    syncFields(UnitFieldChangedEvent::MASK_ALL);
    if (info_->SpawnTimeMS > 0) {
        changeState(MakeRef<StateSpawn>(*this, info_->SpawnTimeMS));
    } else {
        changeState(MakeRef<StateIdle>(*this));
        doActivated();
    }
}

void InstanceUnit::idle() {
    if (!currentState_ || !currentState_->Is<StateIdle>()) changeState(MakeRef<StateIdle>(*this));
}

void InstanceUnit::moveTo(float x, float y) {
    changeState(MakeRef<StateMove>(*this, x, y));
}

void InstanceUnit::followTo(InstanceZoneObject& object) {
    changeState(MakeRef<StateFollowObject>(*this, object));
}

void InstanceUnit::pickObject(InstanceZoneObject& item, int timeMS,
                              std::function<void(InstanceUnit&, InstanceZoneObject&)> done) {
    changeState(MakeRef<StatePickObject>(*this, item, timeMS, std::move(done)));
}

Ref<FallingDown> InstanceUnit::StartFly(float speedZ, float zlimit) {
    if (fall_) fall_->Stop();
    fall_ = MakeRef<FallingDown>(*this, speedZ, zlimit, Parent().CFG().GLOBAL_GRAVITY);
    return fall_;
}

Ref<HitMoveSpeed> InstanceUnit::StartHitMove(float factorPCT, float direction, float rotateSpeedSEC, int expectlTimeMS,
                                             float moveSpeedSEC, float moveSpeedAdd, float moveSpeedAcc,
                                             float moveZSpeed, float zlimit) {
    if (hitMove_) hitMove_->Stop();
    for (float* value : {&moveZSpeed, &moveSpeedSEC, &moveSpeedAdd, &moveSpeedAcc, &rotateSpeedSEC}) {
        *value = CUtils::RandomFactor(RandomN(), *value, factorPCT / 100);
    }
    hitMove_ = MakeRef<HitMoveSpeed>(*this, direction, rotateSpeedSEC, expectlTimeMS, moveSpeedSEC, moveSpeedAdd,
                                     moveSpeedAcc, moveZSpeed, zlimit);
    return hitMove_;
}

void InstanceUnit::updatePhysical(int intervalMS) {
    Advance(fall_, intervalMS);
    Advance(hitMove_, intervalMS);
}

}  // namespace tarvex::zone
