/*
 * Defines the bodies of the combat events and keeps their mask bits in step with the optional
 * fields. A conditional body handles the mask ahead of the fields it governs, so a reader going
 * through the same list knows which of them follow. Template objects are swapped for serial
 * numbers before writing and looked up again after reading.
 */
#include "zone/model/messages/combat_events.h"

#include "zone/model/messages/message_body.h"
#include "zone/model/messages/serial_reference.h"
#include "zone/model/templates/attack_prop.h"
#include "zone/model/templates/launch_records.h"

namespace tarvex::zone {

// With an effect but no source attack, bit 3 is set and bit 6 is clear, so biteffect_sn follows
// the mask and sourceAttack_sn is left out.
TARVEX_CONDITIONAL_BODY(UnitHitEvent) {
    fields(m.object_id, m.senderId, m.hp, m.bitMask);
    if (m.HasEffect()) fields(m.biteffect_sn);
    if (m.HasSourceAttack()) fields(m.sourceAttack_sn);
}

void UnitHitEvent::SetEffect(Ref<LaunchEffect> effect) {
    biteffect = std::move(effect);
    // The flag follows the reference, so passing null also withdraws the serial number from the
    // body.
    SetHasEffect(biteffect != nullptr);
}

void UnitHitEvent::SetSourceAttack(Ref<AttackProp> attack) {
    sourceAttack = std::move(attack);
    SetHasSourceAttack(sourceAttack != nullptr);
}

void UnitHitEvent::BeforeWrite(const TemplateManager&) {
    StoreSerial(biteffect, biteffect_sn);
    StoreSerial(sourceAttack, sourceAttack_sn);
}

void UnitHitEvent::EndRead(const TemplateManager& templates) {
    // Without its flag the serial number was not in the body, so there is nothing to look up.
    if (HasEffect()) ResolveSerial(templates, biteffect, biteffect_sn);
    if (HasSourceAttack()) ResolveSerial(templates, sourceAttack, sourceAttack_sn);
}

UnitDamageEvent::UnitDamageEvent(int32_t unit_id, int32_t keepTimeMS, float zspeed, float zlimit, WireText actionName)
    : ObjectEvent(unit_id),
      DamageTimeMS(keepTimeMS),
      DamageActionName(std::move(actionName)),
      ZSpeedSEC(zspeed),
      ZLimit(zlimit) {
    // This tests the member, because the parameter has been moved from. An absent name and an
    // empty one both count as no action.
    SetHasDamageAction(DamageActionName && !DamageActionName->empty());
    // A speed or limit of 0 or less is treated as absent: zspeed 5 with zlimit 0 sends ZSpeedSEC
    // alone of the two.
    SetHasFly(zspeed > 0);
    SetHasZLimit(zlimit > 0);
}

TARVEX_CONDITIONAL_BODY(UnitDamageEvent) {
    fields(m.object_id, m.mask, m.DamageTimeMS);
    if (m.HasFly()) fields(m.ZSpeedSEC);
    if (m.HasZLimit()) fields(m.ZLimit);
    if (m.HasDamageAction()) fields(m.DamageActionName);
}

TARVEX_EXTERNAL_FIELDS(UnitDeadEvent, object_id, Crushed, attacker_id, RebirthTimeMS)

UnitLaunchBuffEvent::UnitLaunchBuffEvent(int32_t unit_id, int32_t buffID, int32_t timeMS, bool equip,
                                         uint8_t overlayLevel)
    : ObjectEvent(unit_id), buffTemplateID(buffID), buffTimeMS(timeMS), overlayLevel(overlayLevel) {
    SetIsEquip(equip);
    SetIsOverlayLevel(overlayLevel != 0);
}

TARVEX_CONDITIONAL_BODY(UnitLaunchBuffEvent) {
    fields(m.object_id, m.bitMask, m.buffTemplateID);
    // An equipment buff with overlay level 3 has both bits set, a mask of 3, and sends
    // buffTemplateID and then overlayLevel.
    if (!m.IsEquip()) fields(m.buffTimeMS);
    if (m.IsOverlayLevel()) fields(m.overlayLevel);
}

TARVEX_EXTERNAL_FIELDS(UnitStopBuffEvent, object_id, buffTemplateID)
TARVEX_EXTERNAL_FIELDS(SpellLockTargetEvent, object_id, target_obj_id)
TARVEX_EXTERNAL_FIELDS(UnitEffectEvent, object_id, effect_sn)

void UnitEffectEvent::BeforeWrite(const TemplateManager&) {
    StoreSerial(effect, effect_sn);
}

void UnitEffectEvent::EndRead(const TemplateManager& templates) {
    ResolveSerial(templates, effect, effect_sn);
}

}  // namespace tarvex::zone
