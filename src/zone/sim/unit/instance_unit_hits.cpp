// What a unit does when it is hit, dies and is reborn.

#include "core/util/cmath.h"
#include "core/util/numbers.h"
#include "core/util/scope_exit.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/unit_events.h"
#include "zone/model/messages/zone_events.h"
#include "zone/model/plugin/formula.h"
#include "zone/model/templates/item_template.h"
#include "zone/sim/attack_source.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/states/basic_states.h"
#include "zone/sim/states/state_damage.h"

namespace tarvex::zone {

namespace {

Ref<UnitHitEvent> HitEvent(const InstanceUnit& victim, const InstanceUnit& attacker, int reduceHP) {
    auto event = MakeRef<UnitHitEvent>(victim.ID());
    event->senderId = attacker.ID();
    event->hp = reduceHP;
    // Read at this moment, so the HP has to be taken off before the event is made, or a deadly hit
    // would be shown as survived.
    event->SetisDead(victim.IsDead());
    return event;
}

// Copies the Out values of the source, so it may be called only after the formula's OnHit has had
// its chance to set them.
Ref<UnitHitEvent> HitEvent(const InstanceUnit& victim, const InstanceUnit& attacker, int reduceHP,
                           const AttackSource& source) {
    auto event = HitEvent(victim, attacker, reduceHP);
    event->SetisCritical(source.OutIsCritical);
    event->SetisDamage(source.OutIsDamage);
    event->SetHasFly(source.OutHasFly);
    event->SetHasKnockOut(source.OutHasKnockDown);
    event->SetEffect(source.OutHitEffect);
    event->SetSourceAttack(source.Attack);
    return event;
}

}  // namespace

void InstanceUnit::doHitAttack(InstanceUnit& attacker, AttackSource& source) {
    if (IsInvincible()) return;
    if (IsDead()) {
        // A body can still be thrown about for a while after death. It loses no HP, and the buff
        // and spell of the attack are not applied.
        if (Moveable() && CanWhiplashDeadBody()) {
            source.Begin(*this);
            Stagger(attacker, source);
        }
        return;
    }

    source.Begin(*this);
    const int reduceHP = formula_->OnHit(&attacker, source, *this);
    // A negative result heals: -30 adds 30 HP. The hit event is sent in that case too, but the
    // damage hooks below are not run.
    AddHP(-reduceHP);
    UnitStatistic::onHitAttack(*this, attacker, reduceHP);
    queueEvent(HitEvent(*this, attacker, reduceHP, source));
    if (reduceHP > 0) {
        onDamaged(attacker, source, reduceHP);
        Parent().unitDamageCallBack(*this, &attacker, reduceHP, source);
    }

    // If one of the hooks above has killed the unit, that death stands.
    if (!isDeathAnnounced_) {
        if (IsDead() && reduceHP > 0) {
            DieOfHit(attacker, source);
        } else if (source.OutIsDamage && Moveable()) {
            Stagger(attacker, source);
        }
    }
    doHitAttackEndEffect(attacker, source);
}

bool InstanceUnit::Stagger(InstanceUnit& attacker, const AttackSource& source) {
    return changeState(MakeRef<StateDamage>(*this, source, attacker));
}

// The time of death is noted first, because CanWhiplashDeadBody measures from it. The death is
// announced before the state changes, so the hooks run while the unit is not yet in its dead
// state.
void InstanceUnit::DieOfHit(InstanceUnit& attacker, AttackSource& source) {
    deadTimeMS_ = Parent().PassTimeMS();
    onDead(attacker);
    AnnounceDeath(attacker, source.OutIsCrush);

    if (source.OutIsCrush) {
        Parent().queueEvent(MakeRef<AddEffectEvent>(X(), Y(), source.Attack->CrushEffect));
    } else if (Moveable() && (source.OutHasKnockDown || source.OutHasFly) && Stagger(attacker, source)) {
        return;  // The damage state hands over to the dead state when the body has landed.
    }
    // Also reached when the damage state was refused, so that the unit does not stay without a
    // dead state.
    changeState(MakeRef<StateDead>(*this, &attacker, source.OutIsCrush));
}

// Runs after a deadly hit as well. The spell starts at the victim's position. If the spell unit
// that brought the hit still exists, it launches the new one; once it is gone, the attacker does.
void InstanceUnit::doHitAttackEndEffect(InstanceUnit& attacker, const AttackSource& source) {
    const AttackProp& attack = *source.Attack;
    if (attack.Buff) addBuff(*attack.Buff, &attacker);
    if (!attack.Spell) return;
    if (const auto spell = source.FromSpellUnit.Lock()) {
        Parent().spellLaunchSpell(*spell, attack.Spell, X(), Y(), ID());
    } else {
        Parent().unitLaunchSpell(attacker, attack.Spell, X(), Y(), ID());
    }
}

void InstanceUnit::ReduceHP(int hp, InstanceUnit* attacker) {
    if (IsDead()) return;
    // Without an attacker the unit counts as its own, and so also as its own killer.
    if (!attacker) attacker = this;
    AddHP(-hp);
    queueEvent(HitEvent(*this, *attacker, hp));
    if (!IsDead()) return;
    changeState(MakeRef<StateDead>(*this, attacker, false));
    AnnounceDeath(*attacker, false);
}

void InstanceUnit::AddHP_Pct(float percent, InstanceUnit* sender) {
    // With 200 maximum HP, 25 percent adds 50. The share is of the maximum, not of the current HP.
    AddHP(ToInt(percent / 100 * static_cast<float>(MaxHP())), sender);
}

/// Catches HP lost without an author, and asks again for a dead state that was refused.
void InstanceUnit::NoticeDeath() {
    if (!IsDead()) return;
    if (!IsStateDead()) changeState(MakeRef<StateDead>(*this, this, false));
    AnnounceDeath(*this, false);
}

void InstanceUnit::AnnounceDeath(InstanceUnit& killer, bool crushed) {
    // The flag is set before the callback, so a hook that brings about the same death again does
    // not announce it twice.
    if (std::exchange(isDeathAnnounced_, true)) return;
    // Whatever fails in the hooks, the clients must see it die.
    const ScopeExit tellClients(
        [&] { queueEvent(MakeRef<UnitDeadEvent>(ID(), killer.ID(), crushed, info_->RebirthTimeMS)); });
    Parent().unitDeadCallBack(*this, &killer);
}

bool InstanceUnit::CanWhiplashDeadBody() const {
    // A unit that died at 10000 with a DeadTimeMS of 3000 can be thrown about up to 12999.
    return Parent().PassTimeMS() < deadTimeMS_ + info_->DeadTimeMS;
}

void InstanceUnit::doDead() {
    Statistic.onDead();
    blocksOthers_ = false;
    clearBuffs();
    ClearAllSkillCD();
    onResetAI();
}

void InstanceUnit::deadDropItems(std::uint8_t force) {
    // The position and direction are drawn anew for each item, so several drops scatter around the
    // body within their own DropPosRange.
    for (const auto& [item, drop] : drops_.Drop(Parent(), RandomN())) {
        Vector2 at;
        CMath::RandomPosInRound(RandomN(), X(), Y(), drop->DropPosRange, at.x, at.y);
        const float direction = CMath::RandomAngle(RandomN());
        Parent().AddItem(item, item->Name, at.x, at.y, direction, force, this);
    }
}

void InstanceUnit::rebirth() {
    // Queued and not entered at once. Several requests can therefore pile up, which is why
    // doRebirth checks again.
    if (IsDead()) queueState(MakeRef<StateRebirth>(*this));
}

void InstanceUnit::doRebirth() {
    if (!IsDead()) return;  // asked for twice in one death
    NoticeDeath();          // the rebirth may have overtaken the announcement
    // Cleared after NoticeDeath, which would otherwise announce the old death a second time. Left
    // set, it would keep the next death silent.
    isDeathAnnounced_ = false;
    RestoreBodyBlocking();
    // Written directly, because SetCurrentHP and AddHP refuse a dead unit. From here on IsDead is
    // false, so the callback below meets a living unit.
    hp_.SetValue(hp_.Max());
    syncFields(UnitFieldChangedEvent::MASK_HP | UnitFieldChangedEvent::MASK_MP);
    Parent().unitRebirthCallBack(*this);
    queueEvent(MakeRef<UnitRebirthEvent>(ID()));
}

}  // namespace tarvex::zone
