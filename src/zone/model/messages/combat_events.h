/*
 * Declares the messages that report hits, damage reactions, deaths, buffs, effects and spell
 * locks. Where a message has a mask, its bits decide which optional fields travel, so the bits and
 * the fields must be changed together. Where it refers to a template object, it holds both the
 * object and a serial number: BeforeWrite fills the number on the sending side, and EndRead finds
 * the object again on the receiving side.
 */
#pragma once

#include "zone/model/messages/message.h"

namespace tarvex::zone {

class AttackProp;
class LaunchEffect;

/// The unit was hit by an attack. The effect and the attack travel as their serial numbers.
class UnitHitEvent final : public ObjectEvent {
public:
    UnitHitEvent() = default;
    explicit UnitHitEvent(int32_t unit_id) : ObjectEvent(unit_id) {}
    TARVEX_HAS_BODY;
    void BeforeWrite(const TemplateManager& templates) override;
    void EndRead(const TemplateManager& templates) override;

    // The last argument is the bit's index, so a critical hit that does damage has 2 + 4 = 6 in
    // the mask. Both ends must agree on the indexes. HasEffect and HasSourceAttack also decide
    // whether a serial number is sent; the other flags add no field.
    TARVEX_MASK_FLAG(isDead, bitMask, 0)
    TARVEX_MASK_FLAG(isDamage, bitMask, 1)
    TARVEX_MASK_FLAG(isCritical, bitMask, 2)
    TARVEX_MASK_FLAG(HasEffect, bitMask, 3)
    TARVEX_MASK_FLAG(HasKnockOut, bitMask, 4)
    TARVEX_MASK_FLAG(HasFly, bitMask, 5)
    TARVEX_MASK_FLAG(HasSourceAttack, bitMask, 6)

    const Ref<LaunchEffect>& effect() const { return biteffect; }
    // Sets HasEffect to match; null clears it. Changing that flag on its own would make the body
    // disagree with the reference.
    void SetEffect(Ref<LaunchEffect> effect);
    const Ref<AttackProp>& SourceAttack() const { return sourceAttack; }
    void SetSourceAttack(Ref<AttackProp> attack);

    int32_t senderId = 0;  ///< The attacker.
    int32_t hp = 0;        ///< What the hit took away.
    uint8_t bitMask = 0;
    // Derived from `biteffect` by BeforeWrite, so set the effect and not this number.
    uint32_t biteffect_sn = 0;
    uint32_t sourceAttack_sn = 0;

private:
    // Private, so that a change goes through SetEffect and the flag stays right.
    Ref<LaunchEffect> biteffect;
    Ref<AttackProp> sourceAttack;
};

/// The unit enters its damage reaction.
class UnitDamageEvent final : public ObjectEvent {
public:
    UnitDamageEvent() = default;
    // Works out the three flags from the arguments. The fields are public, and assigning one later
    // does not update its flag: a new ZSpeedSEC also needs SetHasFly.
    UnitDamageEvent(int32_t unit_id, int32_t keepTimeMS, float zspeed, float zlimit, WireText actionName);
    TARVEX_HAS_BODY;

    // Fly and limit together give 2 + 4 = 6, and the body then carries both numbers but no action
    // name.
    TARVEX_MASK_FLAG(HasDamageAction, mask, 0)
    TARVEX_MASK_FLAG(HasFly, mask, 1)
    TARVEX_MASK_FLAG(HasZLimit, mask, 2)

    uint8_t mask = 0;
    int32_t DamageTimeMS = 0;
    WireText DamageActionName;
    float ZSpeedSEC = 0;
    float ZLimit = 0;
};

// It has no mask, so its fields are sent whatever they hold, zeros included.
class UnitDeadEvent final : public ObjectEvent, public KeyMessage {
public:
    UnitDeadEvent() = default;
    UnitDeadEvent(int32_t unit_id, int32_t attacker_id, bool crushed, int32_t rebirthTimeMS)
        : ObjectEvent(unit_id), Crushed(crushed), attacker_id(attacker_id), RebirthTimeMS(rebirthTimeMS) {}
    TARVEX_HAS_BODY;

    bool Crushed = false;
    int32_t attacker_id = 0;
    int32_t RebirthTimeMS = 0;
};

// Declares no body or fields of its own, so the unit's id from ObjectEvent is what it has to tell.
class UnitRebirthEvent final : public ObjectEvent, public KeyMessage {
public:
    UnitRebirthEvent() = default;
    explicit UnitRebirthEvent(int32_t unit_id) : ObjectEvent(unit_id) {}
};

class UnitStunEvent final : public ObjectEvent {
public:
    UnitStunEvent() = default;
    explicit UnitStunEvent(int32_t unit_id) : ObjectEvent(unit_id) {}
};

/// A buff began on the unit. One that comes from equipment has no duration.
class UnitLaunchBuffEvent final : public ObjectEvent, public KeyMessage {
public:
    UnitLaunchBuffEvent() = default;
    // `equip` keeps `timeMS` off the wire, and an `overlayLevel` of 0 is not sent either.
    UnitLaunchBuffEvent(int32_t unit_id, int32_t buffID, int32_t timeMS, bool equip, uint8_t overlayLevel);
    TARVEX_HAS_BODY;

    TARVEX_MASK_FLAG(IsEquip, bitMask, 0)
    TARVEX_MASK_FLAG(IsOverlayLevel, bitMask, 1)

    uint8_t bitMask = 0;
    int32_t buffTemplateID = 0;
    // For an equipment buff the receiver sees the default 0, whatever the sender stored here.
    int32_t buffTimeMS = 0;
    uint8_t overlayLevel = 0;
};

class UnitStopBuffEvent final : public ObjectEvent, public KeyMessage {
public:
    UnitStopBuffEvent() = default;
    UnitStopBuffEvent(int32_t unit_id, int32_t buffID) : ObjectEvent(unit_id), buffTemplateID(buffID) {}
    TARVEX_HAS_BODY;

    int32_t buffTemplateID = 0;
};

/// Plays an effect on the unit. The effect travels as its serial number.
class UnitEffectEvent final : public ObjectEvent {
public:
    UnitEffectEvent() = default;
    UnitEffectEvent(int32_t unit_id, Ref<LaunchEffect> effect) : ObjectEvent(unit_id), effect(std::move(effect)) {}
    TARVEX_HAS_BODY;

    void BeforeWrite(const TemplateManager& templates) override;
    void EndRead(const TemplateManager& templates) override;

    // Public and without a setter, unlike the effect of UnitHitEvent, because no flag depends on
    // it.
    Ref<LaunchEffect> effect;
    // Sent unconditionally, as the message has no mask to announce it.
    uint32_t effect_sn = 0;
};

/// The spell `object_id` locked on a target. The point is not sent.
class SpellLockTargetEvent final : public ObjectEvent, public PositionMessage {
public:
    SpellLockTargetEvent() = default;
    SpellLockTargetEvent(int32_t spell_id, int32_t target_obj_id, float x, float y)
        : ObjectEvent(spell_id), target_obj_id(target_obj_id), x(x), y(y) {}
    TARVEX_HAS_BODY;

    // These are of use before sending: on a decoded message both give the default 0.
    float X() const override { return x; }
    float Y() const override { return y; }

    int32_t target_obj_id = 0;
    float x = 0;
    float y = 0;
};

}  // namespace tarvex::zone
