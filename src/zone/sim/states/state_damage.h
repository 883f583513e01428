#pragma once

#include "zone/sim/attack_source.h"
#include "zone/sim/states/state.h"
#include "zone/sim/support/timers.h"

namespace tarvex::zone {

class HitMoveSpeed;

/// The reaction to a hit: the unit is thrown, if the hit does that, and then reels for a time. Until then it gives way
/// only to another hit, to death and to a counter skill.
class StateDamage : public State {
public:
    /// Copies `source`, whose outcome the next victim of an area attack overwrites.
    StateDamage(InstanceUnit& unit, const AttackSource& source, InstanceUnit& attacker);

    bool IsInMoveSpeed() const { return hitMove_ != nullptr; }

    bool onBlock(State& newState) override;

protected:
    void onStart() override;
    void onUpdate() override;
    void onStop() override;

private:
    float AwayFromHitter() const;
    int ReactionTimeMS() const;
    Ref<HitMoveSpeed> StartThrow(int reactionTimeMS);
    void Land();
    void end();

    AttackSource source_;
    InstanceUnit& attacker_;
    float startDirection_;
    float rotateSpeedSEC_ = 0;
    Ref<HitMoveSpeed> hitMove_;
    TimeExpire<> reaction_{0};
    bool isEnd_ = false;
};

}  // namespace tarvex::zone
