/*
 * Runs a unit that shoots from a fixed place. The view and the target take turns: finding a target
 * switches the view off, and losing it switches the view on again.
 */
#include "zone/sim/kinds/instance_building.h"

#include "zone/sim/ai/targeting.h"
#include "zone/sim/space/collider.h"
#include "zone/sim/states/state_skill.h"

namespace tarvex::zone {

InstanceBuilding::InstanceBuilding(InstanceZone& zone, const UnitInfo& info, std::string name, std::uint8_t force,
                                   int level)
    : InstanceUnit(zone, info, std::move(name), force, level), view_(zone, info.GuardRange) {
    view_.setListener(this);
    view_.SetEnable(!IsNoneSkill());
}

void InstanceBuilding::onUpdate() {
    InstanceUnit::onUpdate();
    // Runs before the view looks, so a target lost in this update can be replaced in the same one.
    if (target_) KeepShooting();
    view_.onLookUpdate(Parent(), X(), Y());
}

void InstanceBuilding::KeepShooting() {
    if (!target_->IsActive() || !Collider::ObjectBlockBodyTouchRound(*target_, X(), Y(), Info()->GuardRange)) {
        ForgetTarget();
    } else if (!IsInState<StateSkill>()) {
        faceTo(target_->X(), target_->Y());
        launchRandomSkill(CastTarget::Enemy, AimedAt(*target_));
    }
}

void InstanceBuilding::ForgetTarget() {
    target_ = nullptr;
    view_.SetEnable(!IsNoneSkill());
}

void InstanceBuilding::onResetAI() {
    ForgetTarget();
    idle();
}

bool InstanceBuilding::select(ViewTrigger&, InstanceZoneObject& obj) {
    return !IsDead() && AsEnemyOf(*this, obj);
}

void InstanceBuilding::onObjectEnterView(ViewTrigger&, InstanceZoneObject& obj) {
    // One look may report several enemies; the first active one is kept.
    if (target_ && target_->IsActive()) return;
    target_ = &dynamic_cast<InstanceUnit&>(obj);
    view_.SetEnable(false);
}

}  // namespace tarvex::zone
