/*
 * Holds the events that report what happened to one unit: its attributes, movement, target,
 * animation and items. Each passes the unit's id to ObjectEvent and adds its own plain fields,
 * whose wire order is set by the body definitions and not by the order here. The focus event and
 * those for items gained, lost or used are also ActorMessages; the two for the start and stop of a
 * pick are not.
 */
#pragma once

#include "zone/model/messages/message.h"

namespace tarvex::zone {

/// The attributes of a unit that changed. Only those that `mask` names are sent.
class UnitFieldChangedEvent final : public ObjectEvent, public KeyMessage {
public:
    // Single bits, to be combined with a bitwise or. They travel inside `mask`, so both ends must
    // agree on the values.
    static constexpr uint16_t MASK_HP = 1;
    static constexpr uint16_t MASK_MP = 2;
    static constexpr uint16_t MASK_MAX_HP = 4;
    static constexpr uint16_t MASK_MAX_MP = 8;
    static constexpr uint16_t MASK_SPEED = 16;
    static constexpr uint16_t MASK_SP = 32;
    static constexpr uint16_t MASK_FCR = 64;
    static constexpr uint16_t MASK_MONEY = 128;
    // Sets all sixteen bits, though just the lowest eight name a field.
    static constexpr uint16_t MASK_ALL = 0xFFFF;

    UnitFieldChangedEvent() = default;
    // Sets the mask but no values. The caller has to fill the fields it names, since one left
    // alone is sent as 0.
    UnitFieldChangedEvent(int32_t unit_id, uint16_t mask) : ObjectEvent(unit_id), mask(mask) {}
    TARVEX_HAS_BODY;

    // True if at least one bit of `field` is set, so a combination passes on a partial match: mask
    // 2 tested with MASK_HP | MASK_MP gives 2 & 3 = 2.
    bool Has(uint16_t field) const { return (mask & field) != 0; }

    // After reading, says which of the fields below arrived. The others keep their old value, so a
    // 0 there does not mean that the attribute is 0.
    uint16_t mask = 0;
    int32_t currentHP = 0;
    int32_t currentMP = 0;
    int32_t maxHP = 0;
    int32_t maxMP = 0;
    int32_t currentSP = 0;
    float currentSpeed = 0;
    float currentFCR = 0;  ///< The fast cast rate.
    int32_t currentMoney = 0;
};

// Describes a start point, a direction and a speed, but no destination. UnitStopMoveEvent carries
// no position either.
class UnitStartMoveEvent final : public ObjectEvent {
public:
    UnitStartMoveEvent() = default;
    UnitStartMoveEvent(int32_t unit_id, float sx, float sy, float dir, float moveSpeedSec)
        : ObjectEvent(unit_id), StartX(sx), StartY(sy), Direction(dir), MoveSpeedSEC(moveSpeedSec) {}
    TARVEX_HAS_BODY;

    float StartX = 0;
    float StartY = 0;
    float Direction = 0;
    float MoveSpeedSEC = 0;
};

/// Unlike other events, it sends its MessageID.
class UnitStopMoveEvent final : public ObjectEvent {
public:
    UnitStopMoveEvent() = default;
    explicit UnitStopMoveEvent(int32_t unit_id) : ObjectEvent(unit_id) {}
    TARVEX_HAS_BODY;
};

class UnitFocuseEvent final : public ObjectEvent, public ActorMessage {
public:
    UnitFocuseEvent() = default;
    UnitFocuseEvent(int32_t unit_id, int32_t targetUnitID) : ObjectEvent(unit_id), targetUnitID(targetUnitID) {}
    TARVEX_HAS_BODY;

    int32_t targetUnitID = 0;
};

/// The unit plays the named animation.
class UnitDoActionEvent final : public ObjectEvent {
public:
    UnitDoActionEvent() = default;
    UnitDoActionEvent(int32_t unit_id, WireText actionName) : ObjectEvent(unit_id), ActionName(std::move(actionName)) {}
    TARVEX_HAS_BODY;

    WireText ActionName;
};

class UnitJumpEvent final : public ObjectEvent {
public:
    UnitJumpEvent() = default;
    UnitJumpEvent(int32_t unit_id, float zspeed, float zlimit) : ObjectEvent(unit_id), ZSpeed(zspeed), ZLimit(zlimit) {}
    TARVEX_HAS_BODY;

    float ZSpeed = 0;
    float ZLimit = 0;
};

class UnitInvisibleEvent final : public ObjectEvent {
public:
    UnitInvisibleEvent() = default;
    UnitInvisibleEvent(int32_t unit_id, int32_t keepTimeMS) : ObjectEvent(unit_id), KeepTimeMS(keepTimeMS) {}
    TARVEX_HAS_BODY;

    // A duration and not an end time, so the clocks of the two sides need not agree.
    int32_t KeepTimeMS = 0;
};

/// `Count` items arrived in the bag slot `Index`.
class UnitGotInventoryItemEvent final : public ObjectEvent, public ActorMessage {
public:
    UnitGotInventoryItemEvent() = default;
    UnitGotInventoryItemEvent(int32_t unit_id, int32_t itemID, int32_t index, int32_t count)
        : ObjectEvent(unit_id), ItemTemplateID(itemID), Index(index), Count(count) {}
    TARVEX_HAS_BODY;

    int32_t ItemTemplateID = 0;
    int32_t Index = 0;
    int32_t Count = 0;
};

/// `Count` items left the bag slot `Index`.
class UnitLostInventoryItemEvent final : public ObjectEvent, public ActorMessage {
public:
    UnitLostInventoryItemEvent() = default;
    UnitLostInventoryItemEvent(int32_t unit_id, int32_t index, int32_t count)
        : ObjectEvent(unit_id), Index(index), Count(count) {}
    TARVEX_HAS_BODY;

    // Unlike a gain, a loss names no item template, so the receiver must already know what the
    // slot holds.
    int32_t Index = 0;
    int32_t Count = 0;
};

// Names the item by its template. The bag slot and the remaining count are not part of this
// message.
class UnitUseItemEvent final : public ObjectEvent, public ActorMessage {
public:
    UnitUseItemEvent() = default;
    UnitUseItemEvent(int32_t unit_id, int32_t itemID) : ObjectEvent(unit_id), ItemTemplateID(itemID) {}
    TARVEX_HAS_BODY;

    int32_t ItemTemplateID = 0;
};

class UnitStartPickObjectEvent final : public ObjectEvent {
public:
    UnitStartPickObjectEvent() = default;
    UnitStartPickObjectEvent(int32_t unit_id, int32_t pickTimeMS, int32_t pickObjID)
        : ObjectEvent(unit_id), PickTimeMS(pickTimeMS), PickObjectID(pickObjID) {}
    TARVEX_HAS_BODY;

    int32_t PickTimeMS = 0;
    int32_t PickObjectID = 0;
};

// Declares no body of its own and holds no object id. A receiver has to match it by unit with the
// UnitStartPickObjectEvent before it.
class UnitStopPickObjectEvent final : public ObjectEvent {
public:
    UnitStopPickObjectEvent() = default;
    explicit UnitStopPickObjectEvent(int32_t unit_id) : ObjectEvent(unit_id) {}
};

/// The unit took an item that lay in the zone.
class UnitGotInstanceItemEvent final : public ObjectEvent, public ActorMessage {
public:
    UnitGotInstanceItemEvent() = default;
    UnitGotInstanceItemEvent(int32_t unit_id, int32_t itemObjectID)
        : ObjectEvent(unit_id), ItemObjectID(itemObjectID) {}
    TARVEX_HAS_BODY;

    // An object id and not a template id; the kind of item is not in this message.
    int32_t ItemObjectID = 0;
};

}  // namespace tarvex::zone
