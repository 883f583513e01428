/*
 * Flies a launched spell through the zone and strikes what it reaches. onAdded puts it at its
 * starting point; after that each tick moves it, lets it strike and checks its lifetime, with the
 * template's motion type choosing the branch in both moving and striking. Victims are gathered by
 * shape and filtered by what the launcher may attack, and then go through Affect, which plays one
 * key frame: effect, attack, follow-up spell and summon. Target, radius and arrival flag are set
 * by the motion and read by the striking, so the motion must run first.
 */
#include "zone/sim/instance_spell.h"

#include "core/reflection/describe.h"
#include "core/util/cutils.h"
#include "zone/model/geometry/math_vector.h"
#include "zone/model/geometry/move_helper.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/messages/zone_events.h"
#include "zone/sim/attack_source.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/support/object_selection.h"

namespace tarvex::zone {

using MotionType = SpellTemplate::MotionType;

InstanceSpell::InstanceSpell(InstanceZone& zone, Ref<SpellTemplate> data, Ref<LaunchSpell> launch,
                             InstanceUnit& launcher, InstanceZoneObject* sender, int chainLevel)
    : InstanceZoneObject(zone),
      info_(std::move(data)),
      launch_(std::move(launch)),
      syncInfo_(MakeRef<SyncUnitInfo>()),
      launcher_(launcher),
      sender_(sender),
      chainLevel_(chainLevel),
      radius_(info_->BodySize),
      keyFrames_(info_->KeyFrames),
      hitInterval_(info_->HitIntervalMS),
      seekingDelay_(info_->SeekingCooldownMS),
      syncPos_(zone.SyncPos()) {
    InstanceZoneObject::SetDirection(launcher.Direction());
    IsAffectNearChange = false;
    syncInfo_->ObjectType = SyncUnitType::Spell;
    syncInfo_->TemplateID = info_->ID;
    syncInfo_->Force = launcher.Force();
}

int InstanceSpell::TargetID() const {
    return target_ ? target_->ID() : 0;
}

float InstanceSpell::LaunchHeightZ() const {
    return launch_->FromUnitBody ? launcher_.Info()->LaunchSpellHeight : launch_->LaunchSpellHeight;
}

void InstanceSpell::setIgnoreTarget(InstanceUnit* ignore) {
    ignored_ = ignore;
    setTarget(target_);
}

// A spell moves, so ID, place and direction are written anew on each call. The object is reused,
// and whoever holds it sees the later values.
Ref<SyncUnitInfo> InstanceSpell::GenSyncInfo() {
    syncInfo_->ObjectID = ID();
    syncInfo_->x = X();
    syncInfo_->y = Y();
    syncInfo_->direction8 = MoveHelper::ToDirectionD8(Direction());
    return syncInfo_;
}

void InstanceSpell::onAdded() {
    // Must come before StartPoint, which steps along it. It stays fixed afterwards, so a spell
    // that spins still flies in the direction of its launch.
    launchDirection_ = Direction();
    PlaceAt(StartPoint());
    if (target_ || targetPos_) ShowEffect(info_->TargetEffect, target_ ? target_->Pos() : *targetPos_);
}

// Spells that fly or stand ahead start at the launch radius from the launcher's side rather than
// at the centre: with radius 2, from (0, 0) towards a target at (10, 0), at (2, 0). SelectTarget
// starts on the target itself. A missile or cannon with nothing to aim at, and the types not
// listed, stay where they were put.
Vector2 InstanceSpell::StartPoint() const {
    const float radius = launch_->FromUnitBody ? launcher_.Info()->LaunchSpellRadius : launch_->LaunchSpellRadius;
    Vector2 start = Pos();
    const auto stepAhead = [&] { MathVector::movePolar(start, launchDirection_, radius); };
    const auto stepTowards = [&](Vector2 point) { MathVector::moveTo(start, point.x, point.y, radius); };

    switch (info_->MType) {
        case MotionType::Immovability:
        case MotionType::Straight: stepAhead(); break;
        case MotionType::Missile:
            if (target_) stepTowards(target_->Pos());
            break;
        case MotionType::SeekerMissile:
            if (target_) {
                stepTowards(target_->Pos());
            } else {
                stepAhead();
            }
            break;
        case MotionType::Cannon:
            if (targetPos_) stepTowards(*targetPos_);
            break;
        case MotionType::SelectTarget:
            if (target_) start = target_->Pos();
            break;
        default: break;
    }
    return start;
}

void InstanceSpell::onUpdate() {
    // A paused spell neither moves nor strikes, and it is not removed for age either.
    if (isPaused_) return;
    const int intervalMS = Parent().UpdateIntervalMS();
    updateMotion(intervalMS);
    updateKeyFrames(intervalMS);
    // Checked last, so the spell can still strike in the tick in which its lifetime ends.
    if (PassTimeMS() >= info_->LifeTimeMS) Remove();
}

void InstanceSpell::Remove() {
    Parent().removeObject(ID());
}

// Motion

void InstanceSpell::updateMotion(int intervalMS) {
    // A seeker is left out because its direction follows its target.
    const bool spins = info_->RotateSpeedSEC != 0 && info_->MType != MotionType::SeekerMissile;
    // GetDistance turns a rate per second into this tick's share, here an angle: a rate of 2 gives
    // 0.1 in a tick of 50 ms.
    if (spins) SetDirection(Direction() + MoveHelper::GetDistance(intervalMS, info_->RotateSpeedSEC));

    switch (info_->MType) {
        case MotionType::Straight: flyTo(launchDirection_, info_->MSpeedSEC, intervalMS); break;
        case MotionType::Missile:
            // A missile without a target stands still until its lifetime is over. One that spins
            // does not face its target, as that would overwrite the spin.
            if (target_) FlyAtTarget(/*face=*/!spins, intervalMS);
            break;
        case MotionType::SeekerMissile: UpdateSeeker(intervalMS); break;
        case MotionType::Cannon:
            // ExplodeOnArrival reads the flag in the same tick. Without a target point it is not
            // set here, and the spell ends by age.
            if (targetPos_) hasArrived_ = flyToTarget(targetPos_->x, targetPos_->y, info_->MSpeedSEC, intervalMS);
            break;
        // The spell stays in place and its radius grows; getAttackable searches with the grown
        // radius.
        case MotionType::AOE: radius_ += MoveHelper::GetDistance(intervalMS, info_->MSpeedSEC); break;
        case MotionType::Binding:
            // A sender has only to be enabled, whereas the target of BindingTarget must also be
            // active.
            if (!sender_ || !sender_->Enable()) return Remove();
            updateBinding(*sender_, intervalMS);
            break;
        case MotionType::BindingTarget:
            if (!target_ || !target_->IsActive()) return Remove();
            updateBinding(*target_, intervalMS);
            break;
        default: break;
    }
}

void InstanceSpell::FlyAtTarget(bool face, int intervalMS) {
    if (face) faceTo(target_->X(), target_->Y());
    flyToTarget(target_->X(), target_->Y(), info_->MSpeedSEC, intervalMS);
}

/// A seeker keeps the target it has locked on, whatever becomes of it.
void InstanceSpell::UpdateSeeker(int intervalMS) {
    if (!target_) {
        if (seekingDelay_.Update(intervalMS)) target_ = seekAttackable(info_->SeekingRange);
        if (target_) {
            // In the tick of locking on, the spell announces its target but does not move; it
            // flies at it from the next tick.
            Parent().queueObjectEvent(*this, MakeRef<SpellLockTargetEvent>(ID(), target_->ID(), X(), Y()));
        } else {
            flyTo(launchDirection_, info_->MSpeedSEC, intervalMS);
        }
    } else if (info_->SeekingTurningAngleSEC == 0) {
        FlyAtTarget(/*face=*/true, intervalMS);
    } else {
        flyToTargetTunning(target_->X(), target_->Y(), info_->MSpeedSEC, info_->SeekingTurningAngleSEC, intervalMS);
    }
}

// On an orbit, Direction() serves as the angle at which the spell stands from its anchor, so
// RotateSpeedSEC is what carries it round.
void InstanceSpell::updateBinding(const InstanceZoneObject& anchor, int intervalMS) {
    Vector2 at = anchor.Pos();
    if (info_->IsBindingOrbit) {
        // The orbit's radius scales with the length of the tick; templates are tuned to that.
        MathVector::movePolar(at, Direction(), MoveHelper::GetDistance(intervalMS, info_->OrbitDistance));
    }
    PlaceAt(at);
}

// Finding victims

bool InstanceSpell::MayStrike(InstanceUnit& unit) const {
    // The launcher's relation to the unit decides, not the spell's own.
    return Parent().IsAttackable(launcher_, unit, info_->ExpectTarget, false);
}

// The hit body has to touch the circle, so a unit whose centre lies outside can still be a victim.
InstanceSpell::Units InstanceSpell::VictimsWithin(float radius) const {
    const auto touches = [&](InstanceUnit& unit, auto... circle) {
        return Collider::ObjectHitBodyTouchRound(unit, circle...) && MayStrike(unit);
    };
    return Parent().getObjectsRoundRange<InstanceUnit>(touches, X(), Y(), radius);
}

/// Unlike a circle, a fan tests the block body.
InstanceSpell::Units InstanceSpell::VictimsInFan() const {
    const auto touches = [&](InstanceUnit& unit, auto... fan) {
        return Collider::ObjectBlockBodyTouchFan(unit, fan...) && MayStrike(unit);
    };
    // The fan is centred on Direction(): an angle of 1 at direction 2 covers 1.5 to 2.5.
    const float half = info_->FanAngle / 2;
    return Parent().getObjectsFanRange<InstanceUnit>(touches, X(), Y(), radius_, Direction() - half,
                                                     Direction() + half);
}

InstanceSpell::Units InstanceSpell::getAttackable() {
    Units found = info_->BodyShape == SpellTemplate::Shape::Fan ? VictimsInFan() : VictimsWithin(radius_);
    // A limit of 0 or less means no limit.
    if (info_->MaxAffectUnit <= 0 || Count(found) <= info_->MaxAffectUnit) return found;

    Units drawn;  // may hold a unit twice
    // Each draw is made from the full list. Drawing ignored_ uses the draw up, so with a limit of
    // 3 and five units found, the result can hold fewer than three.
    for (int draw = 0; draw < info_->MaxAffectUnit; ++draw) {
        InstanceUnit* unit = CUtils::GetRandomInArray(found, RandomN());
        if (unit != ignored_) drawn.push_back(unit);
    }
    return drawn;
}

InstanceUnit* InstanceSpell::seekAttackable(float range) {
    Units found = VictimsWithin(range);
    // With no unit to ignore, ignored_ is null and nothing is erased.
    std::erase(found, ignored_);
    if (found.empty()) return nullptr;

    // One ordering serves both ends: its minimum is the nearest unit, its maximum the farthest.
    // For Random the list is shuffled and its first entry taken.
    const NearObjectSorter<InstanceUnit> nearer{X(), Y()};
    switch (info_->SeekingExpectTarget) {
        case SpellTemplate::SeekingExpect::Nearest: return *std::ranges::min_element(found, nearer);
        case SpellTemplate::SeekingExpect::Farthest: return *std::ranges::max_element(found, nearer);
        case SpellTemplate::SeekingExpect::Random: CUtils::RandomList(RandomN(), found); break;
    }
    return found.front();
}

// Striking

void InstanceSpell::updateKeyFrames(int intervalMS) {
    switch (info_->MType) {
        case MotionType::Missile:
        case MotionType::SeekerMissile: StrikeOnContact(); break;
        case MotionType::Cannon: ExplodeOnArrival(); break;
        default: StrikeArea(intervalMS); break;
    }
}

void InstanceSpell::StrikeOnContact() {
    // Other units that the spell touches on its way are passed over.
    if (!target_ || !InstanceZone::intersectObject2(*this, *target_)) return;
    // A target that is no longer active still stops the spell, but without the frame. The ID aims
    // a follow-up spell at the unit just hit.
    if (target_->IsActive()) Affect({target_}, info_->HitOnExplosionKeyFrame, target_->ID());
    Remove();
}

void InstanceSpell::ExplodeOnArrival() {
    if (!hasArrived_) return;
    // Without a frame there is nothing to play, and the search with its random draws is spared.
    if (info_->HitOnExplosionKeyFrame) Affect(getAttackable(), info_->HitOnExplosionKeyFrame);
    Remove();
}

void InstanceSpell::StrikeArea(int intervalMS) {
    // Both clocks are advanced before the early return, so that neither falls behind in a tick
    // without a strike.
    const auto dueFrames = keyFrames_.PopKeyFrames(PassTimeMS());
    const bool isPeriodDue = hitInterval_.Update(intervalMS);
    const bool strikesEachOnce = info_->HitIntervalMS == 0;
    if (dueFrames.empty() && !isPeriodDue && !strikesEachOnce) return;

    // One search serves the whole tick: each due frame and the strike after them get the same
    // units.
    Units inside = getAttackable();
    for (const auto& frame : dueFrames) inside = Affect(std::move(inside), frame);

    // The spell lies in wait: an empty area leaves it in place, and the first strike uses it up.
    // With an interval of 500 it looks only when a period or key frame is due, with 0 in every
    // tick.
    if (info_->HitOnExplosion) {
        if (inside.empty()) return;
        Affect(std::move(inside), info_->HitOnExplosionKeyFrame);
        Remove();
    } else if (strikesEachOnce) {
        // While anybody is inside, the rest of the frame plays every tick, even with nobody new to attack.
        if (!inside.empty()) Affect(TakeNewcomers(std::move(inside)), info_->HitIntervalKeyFrame);
    } else if (isPeriodDue) {
        Affect(std::move(inside), info_->HitIntervalKeyFrame);
    }
}

// Struck units are remembered for the life of the spell, so one that leaves and comes back is not
// struck again. A unit listed twice in one call stays listed twice, since the list is filtered
// before struck_ grows.
InstanceSpell::Units InstanceSpell::TakeNewcomers(Units units) {
    std::erase_if(units, [&](const InstanceUnit* unit) { return std::ranges::find(struck_, unit) != struck_.end(); });
    struck_.insert(struck_.end(), units.begin(), units.end());
    return units;
}

// Takes the list and gives it back unchanged, so that StrikeArea can pass it on to the next frame.
// A null frame does nothing.
InstanceSpell::Units InstanceSpell::Affect(Units victims, const Ref<KeyFrame>& frame, int nextTargetID) {
    if (!frame) return victims;
    ShowEffect(frame->Effect, Pos());
    // Only the attack needs victims; effect, follow-up spell and summon also happen in an empty
    // area. The victims share one source, made anew for each frame.
    if (frame->Attack && !victims.empty()) {
        Parent().unitAttack(launcher_, MakeRef<AttackSource>(*this, frame->Attack), victims, info_->ExpectTarget);
    }
    if (frame->Spell) Parent().spellLaunchSpell(*this, frame->Spell, X(), Y(), nextTargetID);
    if (frame->Summon) Parent().spellSummonUnit(*this, *frame->Summon);
    return victims;
}

void InstanceSpell::ShowEffect(const Ref<LaunchEffect>& effect, Vector2 at) {
    if (effect) Parent().queueEvent(MakeRef<AddEffectEvent>(at.x, at.y, effect));
}

void InstanceSpell::Describe() {
    using T = InstanceSpell;
    // Of these properties only ChainLevel has a setter; the rest can be read but not replaced
    // through reflection.
    Class<T, InstanceZoneObject>("VizireVA.Zone.Instance.InstanceSpell")
        .Property("Info", &T::Info)
        .Property("Launcher", &T::Launcher)
        .Property("Sender", &T::Sender)
        .Property("SenderID", &T::SenderID)
        .Property("Target", &T::Target)
        .Property("TargetID", &T::TargetID)
        .Property("LaunchHeightZ", &T::LaunchHeightZ)
        .Property("ChainLevel", &T::ChainLevel, &T::SetChainLevel);
}

}  // namespace tarvex::zone
