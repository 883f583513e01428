/*
 * Moves a spell between the zone's messages and works out its height. Two positions are kept: the
 * base holds what the zone last said, and the local one is what is shown. When the zone moves
 * everything, placing copies the first to the second; otherwise each AI step flies the local one
 * according to the motion type. Height follows from elapsed time, from distance covered or from
 * the object the spell is bound to.
 */
#include "zone/client/mirror/zone_spell.h"

#include "core/util/cmath.h"
#include "zone/client/mirror/dispatch.h"
#include "zone/client/mirror/zone_layer.h"
#include "zone/client/mirror/zone_unit.h"
#include "zone/model/geometry/math_vector.h"
#include "zone/model/geometry/move_helper.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/templates/spell_template.h"

namespace tarvex::zone {

using Motion = SpellTemplate::MotionType;

ZoneSpell::ZoneSpell(Ref<SpellTemplate> info, int objectID, ZoneLayer& parent, float x, float y, float direction)
    : ZoneObject(objectID, parent, {x, y}),
      Info(std::move(info)),
      localPos_(x, y),
      startPos_(x, y),
      startDirection_(direction) {
    // `direction_` belongs to the base, so it cannot stand in the initializer list. It may turn
    // later, while `startDirection_` keeps the launch heading for straight flight.
    direction_ = direction;
}

std::string ZoneSpell::DisplayName() const {
    return Info->Name;
}

void ZoneSpell::DoEvent(const ObjectEvent& e) {
    // An unknown id clears the target, and a missile then drifts to the zone's position instead.
    if (const auto* lock = MessageAs<SpellLockTargetEvent>(e)) Target = Parent().GetUnit(lock->target_obj_id);
}

void ZoneSpell::Place(Vector2 position, float direction) {
    ZoneObject::Place(position, direction);
    if (Parent().ActorSyncMode == SyncMode::ForceByServer) localPos_ = pos_;
}

void ZoneSpell::UpdateAI(int intervalMS) {
    if (Parent().ActorSyncMode != SyncMode::ForceByServer) updateMotion(intervalMS);
    // Runs after the motion, because the height of aimed spells depends on how far the shown
    // position has come.
    updateZPos();
}

void ZoneSpell::updateMotion(int intervalMS) {
    // A seeker is left out because its direction steers its flight. For straight shots the spin is
    // only shown, as they fly along `startDirection_`.
    if (Info->MType != Motion::SeekerMissile) PreTurnTo(MoveHelper::GetDistance(intervalMS, Info->RotateSpeedSEC));
    switch (Info->MType) {
        case Motion::Immovability:
        case Motion::AOE:
        case Motion::SelectTarget: localPos_ = pos_; break;
        case Motion::Straight:
        case Motion::Cannon: PreFlyTo(startDirection_, Info->MSpeedSEC, intervalMS); break;
        case Motion::Missile: UpdateMissile(intervalMS); break;
        case Motion::SeekerMissile: UpdateSeeker(intervalMS); break;
        case Motion::Binding: updateBinding(Sender.get(), intervalMS); break;
        case Motion::BindingTarget: updateBinding(Target.get(), intervalMS); break;
    }
}

void ZoneSpell::UpdateMissile(int intervalMS) {
    if (!Target) return adjustPos(intervalMS);
    // A missile with a rotation speed keeps its spin; facing the target would overwrite it.
    if (Info->RotateSpeedSEC == 0) PreFaceTo(Target->X(), Target->Y());
    PreFlyTo(Target->X(), Target->Y(), Info->MSpeedSEC, intervalMS);
}

void ZoneSpell::UpdateSeeker(int intervalMS) {
    if (!Target) {
        PreFlyTo(startDirection_, Info->MSpeedSEC, intervalMS);
    } else if (Info->SeekingTurningAngleSEC != 0) {
        FlyToTargetTunning(Target->X(), Target->Y(), Info->MSpeedSEC, Info->SeekingTurningAngleSEC, intervalMS);
    } else {
        PreFaceTo(Target->X(), Target->Y());
        PreFlyTo(Target->X(), Target->Y(), Info->MSpeedSEC, intervalMS);
    }
}

void ZoneSpell::updateBinding(const ZoneObject* holder, int intervalMS) {
    if (!holder) return adjustPos(intervalMS);
    // Starting again from the holder at each step keeps the orbit's offset from adding up. The
    // circle comes from `direction_`, which `updateMotion` has just turned.
    localPos_ = holder->Position();
    // The orbit's radius is scaled by the interval like a speed, because the zone does the same.
    if (Info->IsBindingOrbit) PreFlyTo(direction_, Info->OrbitDistance, intervalMS);
}

void ZoneSpell::adjustPos(int intervalMS) {
    const float step = MoveHelper::GetDistance(intervalMS, Info->MSpeedSEC);
    const float gap = MathVector::getDistance(localPos_, pos_);
    // Far off, it halves the gap: with a step of 5, a gap of 20 shrinks to 10 and then to 5 if the
    // zone's position stays put. Once the step exceeds the gap, the full step is used.
    MathVector::moveTo(localPos_, pos_.x, pos_.y, step > gap ? step : gap / 2);
}

void ZoneSpell::PreFaceTo(float x, float y) {
    // With no offset there is no angle to take, so the old heading stays.
    if (Vector2(x, y) != localPos_) direction_ = MathVector::getDegree(x - localPos_.x, y - localPos_.y);
}

void ZoneSpell::PreFlyTo(float x, float y, float speedSEC, int intervalMS) {
    MathVector::moveTo(localPos_, x, y, MoveHelper::GetDistance(intervalMS, speedSEC));
}

void ZoneSpell::PreFlyTo(float direction, float speedSEC, int intervalMS) {
    MathVector::movePolar(localPos_, direction, MoveHelper::GetDistance(intervalMS, speedSEC));
}

void ZoneSpell::FlyToTargetTunning(float x, float y, float speedSEC, float tunningSpeedSEC, int intervalMS) {
    MoveHelper::MoveToTargetTunning(localPos_.x, localPos_.y, direction_, x, y, speedSEC, tunningSpeedSEC, intervalMS);
}

void ZoneSpell::updateZPos() {
    switch (Info->MType) {
        case Motion::Immovability:
        case Motion::Straight:
        case Motion::AOE:
        case Motion::SelectTarget:
            // The target height equals the launch height, so only the arc lifts the spell over its
            // lifetime.
            localZ_ = HeightAt(DivideOrZero(static_cast<float>(passTimeMS_), Info->LifeTimeMS), startHeight_);
            break;
        case Motion::Missile:
        case Motion::SeekerMissile:
            // Without a target the last height stays.
            if (Target) updateTargetZ(Target->Position(), Target->Z());
            break;
        case Motion::Cannon:
            if (TargetPos) updateTargetZ(*TargetPos, 0);
            break;
        case Motion::Binding:
            if (Sender) localZ_ = Sender->Z();
            break;
        case Motion::BindingTarget:
            if (Target) localZ_ = Target->Z();
            break;
    }
}

void ZoneSpell::updateTargetZ(Vector2 targetPos, float targetZ) {
    const float total = MathVector::getDistance(startPos_, targetPos);
    const float done = MathVector::getDistance(startPos_, localPos_);
    // Progress is the straight distance from the launch point, not the path flown. The clamp holds
    // the height at the target's when the spell is farther out than the target.
    localZ_ = HeightAt(CMath::getInRange(DivideOrZero(done, total), 0.0f, 1.0f), targetZ);
}

float ZoneSpell::HeightAt(float rate, float targetZ) const {
    // The sine is 0 at both ends and 1 halfway. From height 2 to 6 with an arc of 4, a rate of 0.5
    // gives 2 + 2 + 4 = 8.
    const float arc = Info->ParabolaHeight != 0 ? CMath::Sin(rate * CMath::PI_F) * Info->ParabolaHeight : 0;
    return startHeight_ + (targetZ - startHeight_) * rate + arc;
}

}  // namespace tarvex::zone
