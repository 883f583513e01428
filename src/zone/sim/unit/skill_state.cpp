/*
 * Keeps the clock, the combo step and the action speed of one skill on one unit. Launch sets the
 * clock to zero and marks the skill as cooling down, and Update moves the clock on. The cool-down
 * ends in Update once the total time has passed, or in Stop for a skill that cools down with its
 * action. Whatever shortens a cool-down pushes the same clock forward and leaves the flag to a
 * later Update. NextAction reads that clock too, to decide whether the combo goes on.
 */
#include "zone/sim/unit/skill_state.h"

#include "core/reflection/describe.h"
#include "core/reflection/lifetimes.h"
#include "core/util/numbers.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/states/state_skill.h"

namespace tarvex::zone {

SkillState::SkillState(Ref<SkillTemplate> data, Ref<zone::LaunchSkill> launch, InstanceUnit& owner)
    : UnitPart(owner),
      Data(std::move(data)),
      LaunchSkill(std::move(launch)),
      Owner(&owner),
      actionSpeed_(Data->ActionSpeedRate) {}

int SkillState::ID() const {
    return Data->ID;
}

int SkillState::TotalCDTime() const {
    return Data->ToUnitSkillTotalTime(Owner->FastCastRate());
}

bool SkillState::IsDone() const {
    // A skill that cools down with its action is judged by the state that plays it, not by the
    // clock. The hold on that state is weak, so a state that has been destroyed counts as done.
    if (!Data->IsCoolDownWithAction) return !isCoolingDown_;
    const auto state = state_.Lock();
    return !state || state->IsDone() || state->IsCancelableBySkill;
}

bool SkillState::TryLaunch() const {
    return Owner->CurrentMP() >= Data->CostMP && Owner->CurrentHP() >= Data->CostHP && IsDone();
}

std::uint8_t SkillState::NextAction() {
    const auto& actions = Data->ActionQueue;
    // An empty queue must leave here, because its size is a divisor below.
    if (!Data->IsSingleAction || actions.empty()) return actionStep_;

    const int coolDownMS =
        Data->IsCoolDownWithAction ? actions[actionStep_ % actions.size()]->TotalTimeMS : TotalCDTime();
    const int windowMS = Data->SingleActionCoolDownMS;
    // With a cool-down of 1000 and a window of 500, a request at 1400 goes on, since 1400 < 1500.
    // If the cool-down ended late, at 1200, a request at 1600 still goes on, since 400 < 500, but
    // one at 1700 starts over at action 0.
    const bool comboGoesOn = passTime_ - stopTime_ < windowMS || passTime_ < coolDownMS + windowMS;
    actionStep_ = comboGoesOn ? static_cast<std::uint8_t>((actionStep_ + 1u) % actions.size()) : 0;
    return actionStep_;
}

void SkillState::SetFastActionRate(float rate) {
    // The floor keeps the speed from going negative: a template rate of 1.0 with a `rate` of -1.5
    // gives 0.
    actionSpeed_ = std::max(0.0f, Data->ActionSpeedRate + rate);
}

void SkillState::Launch(StateSkill& state) {
    passTime_ = 0;
    state_ = WeakTo(&state);
    isCoolingDown_ = true;
}

void SkillState::Stop() {
    state_.reset();
    // Other skills go on cooling down after their state has stopped, until Update sees the total
    // time reached.
    if (Data->IsCoolDownWithAction) EndCoolDown();
}

void SkillState::Update(int intervalMS) {
    // The clock moves first, so the update that reaches the total also ends the cool-down: 980
    // plus 33 passes 1000, and the end is noted at 1013.
    DecreaseSkillCD(intervalMS);
    if (isCoolingDown_ && !Data->IsCoolDownWithAction && passTime_ >= TotalCDTime()) EndCoolDown();
}

void SkillState::EndCoolDown() {
    isCoolingDown_ = false;
    stopTime_ = passTime_;
}

void SkillState::DecreaseSkillCD(int timeMS) {
    // Added as doubles, because an idle skill's clock starts high and keeps growing, and a sum of
    // two ints could overflow.
    passTime_ = ToInt(static_cast<double>(passTime_) + timeMS);  // saturates
}

void SkillState::DecreaseSkillCD_Pct(float percent) {
    // A total of 8000 and a `percent` of 0.25 move the clock on by 2000.
    DecreaseSkillCD(ToInt(static_cast<float>(TotalCDTime()) * percent));
}

void SkillState::Describe() {
    using Param = LaunchSkillParam;
    Class<Param>("VizireVA.Zone.Instance.InstanceUnit+LaunchSkillParam")
        .Factory([] { return Param(); })
        .Factory([](int targetUnitID, std::optional<Vector2> targetPos, bool autoFocusNearTarget, int messageID) {
            return Param{targetUnitID, targetPos, autoFocusNearTarget, messageID};
        })
        .Field("TargetUnitID", &Param::TargetUnitID)
        .Field("SpellTargetPos", &Param::SpellTargetPos)
        .Field("AutoFocusNearTarget", &Param::AutoFocusNearTarget)
        .Field("LaunchSkillMessageID", &Param::LaunchSkillMessageID);

    using T = SkillState;
    Class<T>("VizireVA.Zone.Instance.InstanceUnit+SkillState")
        .Mark(UnsafeWhenGone{})
        .Field("Data", &T::Data)
        .Field("LaunchSkill", &T::LaunchSkill)
        .Field("Owner", &T::Owner)
        .Property("ID", &T::ID)
        .Property("IsCD", &T::IsCD)
        .Property("PassTime", &T::PassTime)
        .Property("ActionSpeed", &T::ActionSpeed)
        .Property("ActionIndex", &T::ActionIndex)
        .Property("TotalCDTime", &T::TotalCDTime)
        .Property("IsDone", &T::IsDone)
        .Method("TryLaunch", &T::TryLaunch)
        .Method("ClearActionIndex", &T::ClearActionIndex)
        .Method("SetFastActionRate", &T::SetFastActionRate)
        .Method("ClearCD", &T::ClearCD)
        .Method("DecreaseSkillCD", &T::DecreaseSkillCD)
        .Method("DecreaseSkillCD_Pct", &T::DecreaseSkillCD_Pct);
}

}  // namespace tarvex::zone
