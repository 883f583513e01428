#pragma once

#include "zone/sim/ai/targeting.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/scene/view_trigger.h"

namespace tarvex::zone {

class HateSystem;
class StateAttackTo;
class ZoneWayPoint;

/// The engine's computer-controlled fighter. It keeps a post or walks a path, attacks the most hated of the enemies
/// that it sees, bumps into or is hit by, calls its neighbours to help, and goes home when it has been lured too far.
/// One without skills never fights.
class InstanceGuard : public InstanceUnit, public ViewTrigger::ViewTriggerListener {
public:
    InstanceGuard(InstanceZone& zone, const UnitInfo& info, std::string name, std::uint8_t force, int level);

    InstanceUnit* TracingTarget() const { return chase_.Target(); }

    /// Walks the path, fighting what it meets. Its post moves along with it.
    void attackTo(ZoneWayPoint* path);
    /// Resumes its path instead when it cannot fight `src`.
    void followAndAttack(InstanceUnit* src);
    /// Stops chasing, and resumes its path or returns to its post.
    void guard();
    /// Takes a unit as an enemy and tells its group, unless it knows the unit already.
    void onAddEnemy(InstanceUnit& unit);

protected:
    void onUpdate() override;
    void onAdded() override;
    void onMoveBlockWithObject(InstanceZoneObject& obj) override;
    void onStateChanged(State* oldState, State& state) override;
    void onDamaged(InstanceUnit& attacker, AttackSource& source, int reduceHP) override;
    void onResetAI() override;

    void onObjectEnterView(ViewTrigger& src, InstanceZoneObject& obj) override;
    void onObjectLeaveView(ViewTrigger&, InstanceZoneObject&) override {}
    bool select(ViewTrigger& src, InstanceZoneObject& obj) override;

private:
    static constexpr int kLeashCheckMS = 500;

    void WatchForEnemies() { view_.SetEnable(!IsNoneSkill()); }
    void EngageNewEnemy(InstanceUnit& enemy);
    bool IsWalkingPath() const;
    void ResumePath();
    void CheckLeash();

    Ref<HateSystem> hate_;
    ViewTriggerRoundBody view_;  // off during a chase
    Ref<StateAttackTo> path_;
    Chase chase_;
    Vector2 post_;
    TimeInterval<> leashCheck_{kLeashCheckMS};
};

/// A guard that a game's factory can tell from the others.
class InstanceHero : public InstanceGuard {
public:
    using InstanceGuard::InstanceGuard;
};

}  // namespace tarvex::zone
