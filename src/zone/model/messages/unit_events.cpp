/*
 * Lists the wire fields of the unit events in sending order. Most bodies are fixed. The field
 * change event varies: its mask goes first and decides which attributes follow.
 */
#include "zone/model/messages/unit_events.h"

#include "zone/model/messages/message_body.h"

namespace tarvex::zone {

TARVEX_CONDITIONAL_BODY(UnitFieldChangedEvent) {
    // A reader tests the mask it has just received, so the mask must stay ahead of the attributes.
    // Mask 33, which is MASK_HP and MASK_SP, sends currentHP and currentSP and no other attribute.
    // Bits from 256 up select nothing.
    fields(m.object_id, m.mask);
    if (m.Has(m.MASK_HP)) fields(m.currentHP);
    if (m.Has(m.MASK_MP)) fields(m.currentMP);
    if (m.Has(m.MASK_MAX_HP)) fields(m.maxHP);
    if (m.Has(m.MASK_MAX_MP)) fields(m.maxMP);
    if (m.Has(m.MASK_SP)) fields(m.currentSP);  // ahead of the speed, against the order of their bits
    if (m.Has(m.MASK_SPEED)) fields(m.currentSpeed);
    if (m.Has(m.MASK_FCR)) fields(m.currentFCR);
    if (m.Has(m.MASK_MONEY)) fields(m.currentMoney);
}

TARVEX_EXTERNAL_FIELDS(UnitStartMoveEvent, object_id, StartX, StartY, Direction, MoveSpeedSEC)
TARVEX_EXTERNAL_FIELDS(UnitStopMoveEvent, object_id, wire::IdOf(*this))
TARVEX_EXTERNAL_FIELDS(UnitFocuseEvent, object_id, targetUnitID)
TARVEX_EXTERNAL_FIELDS(UnitDoActionEvent, object_id, ActionName)
TARVEX_EXTERNAL_FIELDS(UnitJumpEvent, object_id, ZSpeed, ZLimit)
TARVEX_EXTERNAL_FIELDS(UnitInvisibleEvent, object_id, KeepTimeMS)
TARVEX_EXTERNAL_FIELDS(UnitGotInventoryItemEvent, object_id, ItemTemplateID, Index, Count)
TARVEX_EXTERNAL_FIELDS(UnitLostInventoryItemEvent, object_id, Index, Count)
TARVEX_EXTERNAL_FIELDS(UnitUseItemEvent, object_id, ItemTemplateID)
TARVEX_EXTERNAL_FIELDS(UnitStartPickObjectEvent, object_id, PickTimeMS, PickObjectID)
TARVEX_EXTERNAL_FIELDS(UnitGotInstanceItemEvent, object_id, ItemObjectID)

}  // namespace tarvex::zone
