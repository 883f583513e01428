#pragma once

#include <cstdint>
#include <optional>

#include "zone/model/geometry/vector2.h"
#include "zone/sim/unit/unit_part.h"

namespace tarvex::zone {

class InstanceUnit;
class LaunchSkill;
class SkillTemplate;
class StateSkill;

/// What one launch of a skill is aimed at.
struct LaunchSkillParam {
    int TargetUnitID = 0;
    std::optional<Vector2> SpellTargetPos = std::nullopt;
    bool AutoFocusNearTarget = false;
    int LaunchSkillMessageID = 0;  ///< The client's request that the launch answers, or 0.
};

/// A unit's record of one skill: its cool-down and its place in the combo. Always held in a `Ref`, because a running
/// skill keeps its record when the unit's skill set is replaced.
class SkillState : public UnitPart {
public:
    SkillState(Ref<SkillTemplate> data, Ref<zone::LaunchSkill> launch, InstanceUnit& owner);

    int ID() const;
    bool IsCD() const { return isCoolingDown_; }
    /// Milliseconds since the last launch.
    int PassTime() const { return passTime_; }
    float ActionSpeed() const { return actionSpeed_; }
    /// The action that a single-action skill plays.
    std::uint8_t ActionIndex() const { return actionStep_; }
    /// Follows the owner's cast rate, also in the middle of a cool-down.
    int TotalCDTime() const;
    /// The last launch no longer stands in the way of the next.
    bool IsDone() const;
    /// The skill is done and its owner can pay for it.
    bool TryLaunch() const;

    /// Moves the combo on for a launch that is being requested, or starts it over when its window has closed.
    std::uint8_t NextAction();
    void ClearActionIndex() { actionStep_ = 0; }
    /// The action speed becomes the template's plus `rate`.
    void SetFastActionRate(float rate);

    /// The state that plays the skill reports its start, which begins the cool-down, and its stop.
    void Launch(StateSkill& state);
    void Stop();

    void Update(int intervalMS);
    // These only move the time on, and tell no client; the next `Update` sees that the cool-down is over.
    void ClearCD() { passTime_ = TotalCDTime(); }
    void DecreaseSkillCD(int timeMS);
    /// `percent` is a fraction of the whole cool-down: 0.5 takes off half.
    void DecreaseSkillCD_Pct(float percent);

    static void Describe();

    const Ref<SkillTemplate> Data;
    const Ref<zone::LaunchSkill> LaunchSkill;
    InstanceUnit* const Owner;

private:
    /// Longer than any cool-down, so that a new skill is ready at once.
    static constexpr int kLongAgoMS = 0x3FFFFFFF;

    void EndCoolDown();

    int passTime_ = kLongAgoMS;
    int stopTime_ = 0;  // `passTime_` when the last cool-down ended
    std::uint8_t actionStep_ = 0;
    bool isCoolingDown_ = false;
    Weak<StateSkill> state_;
    float actionSpeed_;
};

}  // namespace tarvex::zone
