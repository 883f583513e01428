/*
 * Turns a scene's orders into states that wait in the unit's queue, where each state's onBlock
 * decides when another may take over. Idle, action and move steps carry the caller's callback in
 * OnStop, while a skill step keeps it until it can pass it to the skill that it launches. The
 * timed wait lives outside the states and is advanced by onUpdate. A living unit also obeys a few
 * client actions, which go through the ordinary state changes and not through the queue.
 */
#include "zone/sim/kinds/instance_manual.h"

#include <algorithm>

#include "core/util/numbers.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/messages/unit_actions.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/states/follow_states.h"
#include "zone/sim/states/state_skill.h"

namespace tarvex::zone {

namespace {

// The timers count in milliseconds, so 1.5 seconds becomes 1500.
int ToMilliseconds(float seconds) {
    return ToInt(seconds * 1000.0f);
}

class QueueStateIdleTime : public State {
public:
    QueueStateIdleTime(InstanceUnit& unit, float timeSEC) : State(unit), timer_(ToMilliseconds(timeSEC)) {}

    bool onBlock(State&) override { return unit().IsDead() || timer_.IsEnd(); }

private:
    void onStart() override { unit().SendIdle(); }

    void onUpdate() override {
        // Update comes before idle(), so that onBlock already sees the timer ended and lets the
        // idle state in.
        if (timer_.Update(IntervalMS())) unit().idle();
    }

    TimeExpire<> timer_;
};

// Timing and blocking are those of the idle step; only the start differs, announcing the action
// instead of the idle status.
class QueueStateActionTime : public QueueStateIdleTime {
public:
    QueueStateActionTime(InstanceUnit& unit, float timeSEC, std::string actionName)
        : QueueStateIdleTime(unit, timeSEC), actionName_(std::move(actionName)) {}

private:
    void onStart() override { unit().queueEvent(MakeRef<UnitDoActionEvent>(unit().ID(), actionName_)); }

    std::string actionName_;
};

class QueueStateMoveTo : public State {
public:
    QueueStateMoveTo(InstanceUnit& unit, Vector2 target) : State(unit), target_(target) {}

    bool onBlock(State&) override { return unit().IsDead() || isEnd_; }

private:
    void onStart() override {
        unit().SendMove();
        // Built when the step starts, so a step still in the queue has no mover. onUpdate uses it
        // unchecked and relies on onStart having run.
        mover_.emplace(unit());
        mover_->SetTarget(target_);
    }

    void onUpdate() override {
        if (isEnd_) return;
        unit().faceTo(target_.x, target_.y);
        mover_->Update();
        // A small or zero guard range still leaves a tolerance of one step: with a MinStep of 0.5
        // and a GuardRange of 0.2, the unit has arrived within 0.5.
        const float nearEnough = std::max(unit().MinStep(), unit().Info()->GuardRange);
        isEnd_ = Collider::ObjectPosIncludeInRound(unit(), target_.x, target_.y, nearEnough);
        // isEnd_ must be set before this call, because onBlock turns the idle state away while it
        // is false.
        if (isEnd_) unit().idle();
    }

    Vector2 target_;
    std::optional<MoveAI> mover_;
    bool isEnd_ = false;
};

/// Hands its callback on to the skill that it launches, or calls it itself if it never gets that far.
class QueueStateLaunchSkill : public State {
public:
    QueueStateLaunchSkill(InstanceUnit& unit, int skillID, bool random, StateStopHandler over)
        : State(unit), skillID_(skillID), isRandom_(random), skillOver_(std::move(over)) {}

    // hasLaunched_ is set only after the launch call has returned, so a skill state is let in by
    // its type.
    bool onBlock(State& newState) override { return unit().IsDead() || hasLaunched_ || newState.Is<StateSkill>(); }

private:
    void onUpdate() override {
        const Ref<StateSkill> skill = isRandom_ ? unit().launchRandomSkillForAll({}) : unit().launchSkill(skillID_, {});
        if (!skill) return;
        hasLaunched_ = true;
        // The exchange leaves skillOver_ empty, so a later onStop of this step does not call the
        // callback as well.
        skill->OnStop.Add(std::exchange(skillOver_, nullptr));
    }

    void onStop() override {
        // The callback is still here if the step ends before a launch, for instance by death.
        if (const StateStopHandler over = std::exchange(skillOver_, nullptr)) over(unit(), *this);
    }

    int skillID_;
    bool isRandom_;
    StateStopHandler skillOver_;
    bool hasLaunched_ = false;
};

}  // namespace

std::string InstanceManual::PlayerUUID() const {
    return SyncInfo().PlayerUUID.value_or("");
}

void InstanceManual::SetPlayerUUID(std::string uuid) {
    SyncInfo().PlayerUUID = std::move(uuid);
}

void InstanceManual::queueIdle(float timeSEC, StateStopHandler over) {
    QueueStep(MakeRef<QueueStateIdleTime>(*this, timeSEC), std::move(over));
}

void InstanceManual::queueDoAction(float timeSEC, std::string actionName, StateStopHandler over) {
    QueueStep(MakeRef<QueueStateActionTime>(*this, timeSEC, std::move(actionName)), std::move(over));
}

void InstanceManual::queueMoveTo(float x, float y, StateStopHandler over) {
    QueueStep(MakeRef<QueueStateMoveTo>(*this, Vector2(x, y)), std::move(over));
}

// Does not use QueueStep, which would tie the callback to the end of this step, when the skill has
// only begun.
void InstanceManual::queueLaunchSkill(int skillID, bool random, StateStopHandler over) {
    queueState(MakeRef<QueueStateLaunchSkill>(*this, skillID, random, std::move(over)));
}

void InstanceManual::QueueStep(Ref<State> step, StateStopHandler over) {
    step->OnStop.Add(std::move(over));
    queueState(std::move(step));
}

void InstanceManual::focuseAttack(InstanceUnit& target) {
    changeState(MakeRef<StateFollowAndAttack>(*this, target));
}

void InstanceManual::wait(float timeSEC, WaitTimeHandler over) {
    ReplaceWait(Wait(std::move(over), ToMilliseconds(timeSEC)));
}

// Both a finished and a replaced wait leave through here. After wait(2, a), a wait(3, b) one
// second later calls a at once, and b three seconds after that.
void InstanceManual::ReplaceWait(std::optional<Wait> next) {
    // The old wait is out of the way before it calls back, because its callback may well start another.
    const std::optional<Wait> ended = std::exchange(wait_, std::move(next));
    if (ended && ended->Tag) ended->Tag();
}

void InstanceManual::onUpdate() {
    InstanceUnit::onUpdate();
    if (wait_ && wait_->Update(Parent().UpdateIntervalMS())) ReplaceWait(std::nullopt);
}

void InstanceManual::onAction(ObjectAction& action) {
    if (IsDead()) return;
    if (dynamic_cast<UnitStopMoveAction*>(&action)) return idle();
    if (const auto* move = dynamic_cast<UnitMoveAction*>(&action)) return moveTo(move->x, move->y);
    if (const auto* face = dynamic_cast<UnitFaceToAction*>(&action)) return SetDirection(face->Direction);
    if (const auto* launch = dynamic_cast<UnitLaunchSkillAction*>(&action)) {
        launchSkill(launch->SkillID, {launch->TargetObjID, launch->SpellTargetPos, launch->IsAutoFocusNearTarget()});
    }
}

// Drops a pending wait without calling it back, unlike ReplaceWait.
void InstanceManual::Dispose() {
    wait_.reset();
    InstanceUnit::Dispose();
}

}  // namespace tarvex::zone
