#pragma once

#include <optional>

#include "zone/model/templates/skill_template.h"
#include "zone/sim/ai/move_ai.h"
#include "zone/sim/states/state.h"

namespace tarvex::zone {

class SkillState;

/// Keeps within range of an object, and goes idle once that is gone or cannot be reached.
class StateFollow : public State {
public:
    enum class MoveState { Hold, Move };

    InstanceZoneObject& Target() const { return target_; }
    /// As of the end of the last update.
    bool LastInRange() const { return isInRange_; }
    bool IsNoWay() const { return mover_ && mover_->IsNoWay; }
    /// The target is still worth following.
    virtual bool IsActive() const;

    bool onBlock(State&) override { return true; }

protected:
    StateFollow(InstanceUnit& unit, InstanceZoneObject& target) : State(unit), target_(target) {}

    void onStart() override;
    void onUpdate() override;

    virtual bool CheckTargetInRange() = 0;
    /// Every tick in range.
    virtual void onFollowed(InstanceZoneObject& /*target*/) {}
    /// The unit sets off again.
    virtual void onStartMove(InstanceZoneObject& /*target*/) {}
    /// The unit has come into range.
    virtual void onStartFollow(InstanceZoneObject& /*target*/) {}

    bool IsTargetWithin(float distance) const;
    /// The distance at which the two bodies touch.
    float TouchDistance() const;

private:
    void Hold();
    void Approach();

    InstanceZoneObject& target_;
    std::optional<MoveAI> mover_;
    bool isInRange_ = false;
    MoveState moveState_ = MoveState::Move;
};

/// Follows until the bodies touch, then keeps facing the object.
class StateFollowObject : public StateFollow {
public:
    StateFollowObject(InstanceUnit& unit, InstanceZoneObject& obj) : StateFollow(unit, obj) {}

protected:
    void onStart() override;
    bool CheckTargetInRange() override { return IsTargetWithin(distance_); }

private:
    float distance_ = 0;
};

/// Chases a unit until a skill reaches it, and launches that. The skill replaces this state, so the unit's AI must
/// request it again for the next blow.
class StateFollowAndAttack : public StateFollow {
public:
    using CastTarget = SkillTemplate::CastTarget;

    /// Uses only skills meant for `expectTarget`.
    StateFollowAndAttack(InstanceUnit& unit, InstanceUnit& target, CastTarget expectTarget = CastTarget::Enemy,
                         bool autoFocusNearTarget = false);

    InstanceUnit& TargetUnit() const { return targetUnit_; }
    /// It has been in range at some time.
    bool IsFollowed() const { return isFollowed_; }
    /// How near the unit must come.
    float TargetDistance() const;
    bool IsActive() const override;

protected:
    void onStart() override;
    bool CheckTargetInRange() override;
    void onFollowed(InstanceZoneObject& target) override;

private:
    InstanceUnit& targetUnit_;
    CastTarget expectTarget_;
    bool autoFocusNearTarget_;
    TimeInterval<> recheck_{0};
    Ref<SkillState> chosenSkill_;
    bool isFollowed_ = false;
};

}  // namespace tarvex::zone
