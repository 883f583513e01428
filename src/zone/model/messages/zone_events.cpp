/*
 * Gives the zone events their wire bodies and does the conversions around them. Plain events list
 * their fields, while the spell and chat events lead with a mask or a type that decides which
 * fields follow. An effect is swapped for its serial number before writing and looked up again
 * after reading. A new unit travels as its sync info, from which an AddUnit can be rebuilt.
 */
#include "zone/model/messages/zone_events.h"

#include "zone/model/geometry/move_helper.h"
#include "zone/model/messages/message_body.h"
#include "zone/model/messages/serial_reference.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/templates/launch_records.h"
#include "zone/model/templates/spell_template.h"

namespace tarvex::zone {

TARVEX_EXTERNAL_FIELDS(AddUnit, UnitTemplateID, Force, Level, name, x, y, direction, player_uuid)
TARVEX_EXTERNAL_FIELDS(AddUnitEvent, Sync)

int32_t AddUnitEvent::unit_id() const {
    return Sync ? Sync->ObjectID : 0;
}

Ref<AddUnit> AddUnitEvent::Add() const {
    if (!Sync) return nullptr;
    auto add = MakeRef<AddUnit>(Sync->TemplateID, Sync->Force, 0, Sync->Name, Sync->x, Sync->y,
                                MoveHelper::ToDirectionF32(Sync->direction8));
    add->player_uuid = Sync->PlayerUUID;
    return add;
}

AddSpellEvent::AddSpellEvent(int32_t spell_id, const SpellTemplate& spell_template, int32_t sender_unit_id,
                             int32_t launcher_unit_id, int32_t target_obj_id, std::optional<Vector2> targetPos, float x,
                             float y, float direction, float height)
    : spell_id(spell_id),
      spell_template_id(spell_template.ID),
      launcher_unit_id(launcher_unit_id),
      sender_unit_id(sender_unit_id),
      target_obj_id(target_obj_id),
      target_pos(targetPos),
      x(x),
      y(y),
      direction(direction),
      height(height) {
    using enum SpellTemplate::MotionType;
    const auto motion = spell_template.MType;
    const bool followsObject = motion == Missile || motion == BindingTarget || motion == SeekerMissile;
    SetIsLauncherSender(sender_unit_id == launcher_unit_id);
    // A motion is a single value, so at most one of the two target flags is set. A Missile with
    // object 7 sends the object even if a position was passed too; with object 0 it sends neither.
    SetIsTargetPos(motion == Cannon && targetPos);
    SetIsTargetObject(followsObject && target_obj_id != 0);
    // Leaving out a height of 0 loses nothing, because a fresh event already holds 0.
    SetIsHeight(height != 0);
}

TARVEX_CONDITIONAL_BODY(AddSpellEvent) {
    fields(m.mask, m.spell_id, m.spell_template_id);
    if (!m.IsLauncherSender()) fields(m.sender_unit_id);
    fields(m.launcher_unit_id);
    if (m.IsTargetObject()) fields(m.target_obj_id);
    if (m.IsTargetPos()) fields(wire::Point(m.target_pos));
    fields(m.x, m.y, m.direction);
    if (m.IsHeight()) fields(m.height);
    if constexpr (!std::is_const_v<Self>) {  // reading
        // The sender was skipped above and can be filled in only now that the launcher has been
        // read. When writing, the event is const and needs no repair.
        if (m.IsLauncherSender()) m.sender_unit_id = m.launcher_unit_id;
    }
}

TARVEX_EXTERNAL_FIELDS(AddEffectEvent, x, y, effect_sn)

void AddEffectEvent::BeforeWrite(const TemplateManager&) {
    // Has to run before the body is written, as the body sends effect_sn and not the effect.
    StoreSerial(effect, effect_sn);
}

void AddEffectEvent::EndRead(const TemplateManager& templates) {
    ResolveSerial(templates, effect, effect_sn);
}

TARVEX_EXTERNAL_FIELDS(AddItemEvent, objectID, ItemTemplateID, X, Y, Force)
TARVEX_EXTERNAL_FIELDS(RemoveObjectEvent, object_id)
TARVEX_EXTERNAL_FIELDS(DoScriptEvent, ScriptFileName)
TARVEX_EXTERNAL_FIELDS(ScriptCommandEvent, message)
TARVEX_EXTERNAL_FIELDS(GameOverEvent, message, WinForce)
TARVEX_EXTERNAL_FIELDS(DecorationChangedEvent, Name, Enable)
TARVEX_EXTERNAL_FIELDS(SyncEnvironmentVarEvent, Key, wire::Data(Value))

TARVEX_CONDITIONAL_BODY(ChatEvent) {
    using enum ChatMessageType;
    // The type goes first because both sides test it below. PlayerToForce adds the sender and the
    // force, SystemToAll adds nothing.
    fields(wire::Byte(m.To), m.Message);
    if (m.To == PlayerToAll || m.To == PlayerToForce || m.To == PlayerToPlayer) fields(m.FromPlayerUUID);
    if (m.To == SystemToForce || m.To == PlayerToForce) fields(m.Force);
    if (m.To == SystemToPlayer || m.To == PlayerToPlayer) fields(m.ToPlayerUUID);
}

}  // namespace tarvex::zone
