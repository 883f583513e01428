/*
 * Gives the unit requests their wire bodies. Most are a plain list of fields in sending order. The
 * skill launch is written by hand because its two targets are optional: a mask sent ahead of them
 * tells the reader which ones follow, so writing and reading must keep the same order.
 */
#include "zone/model/messages/unit_actions.h"

#include "zone/model/messages/message_body.h"

namespace tarvex::zone {

TARVEX_EXTERNAL_FIELDS(UnitGuardAction, guard)
TARVEX_EXTERNAL_FIELDS(UnitMoveAction, x, y)
TARVEX_EXTERNAL_FIELDS(UnitFaceToAction, Direction)
TARVEX_EXTERNAL_FIELDS(UnitSlipAction, x, y)
TARVEX_EXTERNAL_FIELDS(UnitFocuseTargetAction, targetUnitID)
TARVEX_EXTERNAL_FIELDS(UnitAxisAction, dx8, dy8)
TARVEX_EXTERNAL_FIELDS(UnitUseItemAction, Index, Count)
TARVEX_EXTERNAL_FIELDS(UnitPickObjectAction, PickableObjectID)
TARVEX_EXTERNAL_FIELDS(UnitSetSyncModeAction, Mode)
TARVEX_EXTERNAL_FIELDS(ChatAction, wire::Byte(To), Message, TargetPlayerUUID)

namespace {
constexpr int kTargetIdBit = 1;
constexpr int kTargetPosBit = 2;
}  // namespace

UnitLaunchSkillAction::UnitLaunchSkillAction(int32_t unit_id, int32_t skill_id, bool autoFocuseTarget,
                                             int32_t targetObjID, std::optional<Vector2> spellTargetPos)
    : ActorRequest(unit_id), SkillID(skill_id), TargetObjID(targetObjID), SpellTargetPos(spellTargetPos) {
    SetIsAutoFocusNearTarget(autoFocuseTarget);
}

void UnitLaunchSkillAction::WriteExternal(IOutputStream& output) const {
    // A copy, because the method is const. Bits 1 and 2 are derived from the targets, whatever the
    // member holds there: flag 0 with a target id and no position sends 1 + 2 = 3.
    BitSet8 flags(mask);
    flags.Set(kTargetIdBit, IsTargetID());
    flags.Set(kTargetPosBit, IsTargetPos());
    output.Put(flags, MessageID(), SkillID);
    if (IsTargetID()) output.Put(TargetObjID);
    if (IsTargetPos()) output.Put(*SpellTargetPos);
}

void UnitLaunchSkillAction::ReadExternal(IInputStream& input) {
    input.Get(mask, wire::IdOf(*this), SkillID);
    const BitSet8 flags(mask);
    // A target whose bit is clear is not read and keeps its old value, 0 or none in a fresh
    // message.
    if (flags.Get(kTargetIdBit)) input.Get(TargetObjID);
    if (flags.Get(kTargetPosBit)) input.Get(wire::Point(SpellTargetPos));
}

}  // namespace tarvex::zone
