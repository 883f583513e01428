/*
 * Drives a guard that watches its surroundings, hates its enemies and chases the one it hates
 * most. Sight, damage, collisions and calls from allies put enemies into hate_, and
 * followAndAttack turns the choice into a chase. Falling idle is the hub: onStateChanged then
 * takes up the next hated enemy or returns to the path or post. post_ is the spot to go back to,
 * and the leash is measured from it.
 */
#include "zone/sim/kinds/instance_guard.h"

#include "zone/model/geometry/math_vector.h"
#include "zone/model/plugin/instance_zone_factory.h"
#include "zone/model/template_manager.h"
#include "zone/sim/ai/hate_system.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/states/basic_states.h"
#include "zone/sim/states/follow_states.h"
#include "zone/sim/states/state_skill.h"
#include "zone/sim/states/walk_states.h"

namespace tarvex::zone {

InstanceGuard::InstanceGuard(InstanceZone& zone, const UnitInfo& info, std::string name, std::uint8_t force, int level)
    : InstanceUnit(zone, info, std::move(name), force, level),
      hate_(TemplateManager::Factory()->CreateHateSystem(*this)),
      view_(zone, info.GuardRange) {
    view_.setListener(this);
    // Stays off until the unit is activated, when WatchForEnemies is called.
    view_.SetEnable(false);
    OnActivated.Add([this](InstanceUnit&) { WatchForEnemies(); });
}

void InstanceGuard::onAdded() {
    // Set before the base call, so that any state entered from there already has a post to return
    // to.
    post_ = Pos();
    InstanceUnit::onAdded();
}

void InstanceGuard::onUpdate() {
    InstanceUnit::onUpdate();
    if (InstanceUnit* target = chase_.ActiveTarget()) {
        if (IsInState<StateSkill>()) {
            cancelCurrentSkillToTarget(*target, /*autoFocusNearTarget=*/false);
        } else if (!IsWalkingPath()) {
            CheckLeash();
        }
    } else if (IsWalkingPath()) {
        // On a path without a target the post moves along, so a later leash starts where the guard
        // left its way.
        post_ = Pos();
    }
    view_.onLookUpdate(Parent(), X(), Y());
}

void InstanceGuard::CheckLeash() {
    const float length = Info()->GuardRangeLimit;
    // A limit no larger than the guard range means no leash. With range 10 and limit 15, a guard
    // 16 away from its post turns back at the next timed check.
    if (length > Info()->GuardRange && leashCheck_.Update(Parent().UpdateIntervalMS()) &&
        MathVector::getDistance(Pos(), post_) > length) {
        // Has to come before the new state, because it makes the guard idle and would otherwise
        // replace the walk back.
        onResetAI();
        changeState(MakeRef<BackToPosition>(*this, post_));
    }
}

void InstanceGuard::attackTo(ZoneWayPoint* path) {
    // Kept after the state is left, so that the walk can be resumed when a fight ends.
    path_ = MakeRef<StateAttackToZoneWayPoint>(*this, path);
    changeState(path_);
}

bool InstanceGuard::IsWalkingPath() const {
    return path_ && CurrentState() == path_;
}

void InstanceGuard::ResumePath() {
    if (path_ && !path_->isDone()) changeState(path_);
}

void InstanceGuard::followAndAttack(InstanceUnit* src) {
    if (chase_.Start(*this, src)) {
        view_.SetEnable(false);
    } else {
        // No chase came about, so an unfinished path goes on.
        ResumePath();
    }
}

void InstanceGuard::guard() {
    chase_.Drop();
    WatchForEnemies();
    if (path_) {
        ResumePath();
    } else if (hate_->Count() == 0) {
        changeState(MakeRef<GuardInPosition>(*this, post_));
    }
}

void InstanceGuard::onAddEnemy(InstanceUnit& unit) {
    if (hate_->Contains(unit)) return;
    hate_->Add(unit);
    EngageNewEnemy(unit);
}

void InstanceGuard::EngageNewEnemy(InstanceUnit& enemy) {
    // The most hated enemy may be another than the new one, so a newcomer need not change the
    // target.
    followAndAttack(hate_->GetHated());

    // Only knowing the enemy stops the call from echoing between neighbours, and an inactive one is forgotten at once.
    const float earshot = Info()->GuardRangeGroup;
    if (earshot <= 0 || !hate_->Contains(enemy)) return;
    Parent().ForEachNearObjects(X(), Y(), earshot, [&](InstanceZoneObject& neighbour, bool&) {
        auto* ally = dynamic_cast<InstanceGuard*>(&neighbour);
        // The walk may also reach this guard itself; onAddEnemy then returns at once, as the enemy
        // is known.
        if (ally && ally->Force() == Force()) ally->onAddEnemy(enemy);
    });
}

void InstanceGuard::onStateChanged(State* oldState, State& state) {
    if (state.Is<StateIdle>()) {
        if (InstanceUnit* hated = hate_->GetHated()) {
            followAndAttack(hated);
        } else {
            guard();
        }
    }
    const auto& chase = chase_.State();
    // Drops an enemy that cannot be reached, provided the state just left is still the one chase_
    // holds.
    if (chase && chase.get() == oldState && chase->IsNoWay()) hate_->Remove(chase->TargetUnit());
}

void InstanceGuard::onDamaged(InstanceUnit& attacker, AttackSource& source, int reduceHP) {
    if (IsNoneSkill() || !AsEnemyOf(*this, attacker)) return;
    // Must be read before OnHitted, which may add the attacker. Only a newcomer raises the alarm;
    // further hits just feed the hate.
    const bool isNew = !hate_->Contains(attacker);
    hate_->OnHitted(attacker, source, reduceHP);
    if (isNew) EngageNewEnemy(attacker);
}

void InstanceGuard::onMoveBlockWithObject(InstanceZoneObject& obj) {
    if (IsNoneSkill()) return;
    if (InstanceUnit* enemy = AsEnemyOf(*this, obj)) onAddEnemy(*enemy);
}

void InstanceGuard::onResetAI() {
    chase_.Drop();
    hate_->Clear();
    // Comes last, so that onStateChanged finds the list empty and goes on to guard().
    idle();
}

bool InstanceGuard::select(ViewTrigger&, InstanceZoneObject& obj) {
    const InstanceUnit* enemy = AsEnemyOf(*this, obj);
    // Nature units are not attacked on sight, but a hit or a collision can still make them
    // enemies.
    return enemy && !enemy->IsNature();
}

void InstanceGuard::onObjectEnterView(ViewTrigger&, InstanceZoneObject& obj) {
    auto& enemy = dynamic_cast<InstanceUnit&>(obj);
    if (&enemy == TracingTarget()) {
        // onAddEnemy would ignore a target that is already hated, so its chase is started again
        // directly.
        followAndAttack(&enemy);
    } else {
        onAddEnemy(enemy);
    }
}

}  // namespace tarvex::zone
