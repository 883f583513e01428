#pragma once

#include "zone/model/geometry/vector2.h"
#include "zone/model/messages/message.h"
#include "zone/model/messages/message_enums.h"

namespace tarvex::zone {

/// Switches the unit's automatic fighting on or off.
class UnitGuardAction final : public ObjectAction {
public:
    UnitGuardAction() = default;
    UnitGuardAction(int32_t unit_id, bool guard) : ObjectAction(unit_id), guard(guard) {}
    TARVEX_HAS_BODY;

    bool guard = false;
};

/// Moves the unit to a point; during a skill the point becomes the skill's move target.
class UnitMoveAction final : public ObjectAction {
public:
    UnitMoveAction() = default;
    UnitMoveAction(int32_t unit_id, float x, float y) : ObjectAction(unit_id), x(x), y(y) {}
    TARVEX_HAS_BODY;

    float x = 0;
    float y = 0;
};

class UnitFaceToAction final : public ObjectAction {
public:
    UnitFaceToAction() = default;
    UnitFaceToAction(int32_t unit_id, float d) : ObjectAction(unit_id), Direction(d) {}
    TARVEX_HAS_BODY;

    float Direction = 0;
};

/// A slide to a point.
class UnitSlipAction final : public ObjectAction {
public:
    UnitSlipAction() = default;
    UnitSlipAction(int32_t unit_id, float x, float y) : ObjectAction(unit_id), x(x), y(y) {}
    TARVEX_HAS_BODY;

    float x = 0;
    float y = 0;
};

/// Follows and attacks another unit.
class UnitFocuseTargetAction final : public ObjectAction {
public:
    UnitFocuseTargetAction() = default;
    UnitFocuseTargetAction(int32_t unit_id, int32_t target_id) : ObjectAction(unit_id), targetUnitID(target_id) {}
    TARVEX_HAS_BODY;

    int32_t targetUnitID = 0;
};

/// Asks for a skill. The zone answers with a UnitLaunchSkillResponse.
class UnitLaunchSkillAction final : public ActorRequest {
public:
    UnitLaunchSkillAction() = default;
    UnitLaunchSkillAction(int32_t unit_id, int32_t skill_id, bool autoFocuseTarget, int32_t targetObjID,
                          std::optional<Vector2> spellTargetPos);
    TARVEX_HAS_BODY;

    TARVEX_MASK_FLAG(IsAutoFocusNearTarget, mask, 0)
    bool IsTargetID() const { return TargetObjID != 0; }
    bool IsTargetPos() const { return SpellTargetPos.has_value(); }

    uint8_t mask = 0;  ///< On the wire, the bits of the two targets always follow their fields.
    int32_t SkillID = 0;
    int32_t TargetObjID = 0;
    std::optional<Vector2> SpellTargetPos;
};

/// Steers the unit along a joystick vector; zero stops it.
class UnitAxisAction final : public ObjectAction {
public:
    UnitAxisAction() = default;
    explicit UnitAxisAction(int32_t unit_id) : ObjectAction(unit_id) {}
    TARVEX_HAS_BODY;

    bool IsZero() const { return dx8 == 0 && dy8 == 0; }
    bool AxisEquals(const UnitAxisAction* other) const { return other && dx8 == other->dx8 && dy8 == other->dy8; }

    int8_t dx8 = 0;
    int8_t dy8 = 0;
};

class UnitStopMoveAction final : public ObjectAction {
public:
    UnitStopMoveAction() = default;
    explicit UnitStopMoveAction(int32_t unit_id) : ObjectAction(unit_id) {}
};

/// Uses `Count` items of the bag slot `Index`.
class UnitUseItemAction final : public ObjectAction {
public:
    UnitUseItemAction() = default;
    UnitUseItemAction(int32_t unit_id, int32_t index, int32_t count)
        : ObjectAction(unit_id), Index(index), Count(count) {}
    TARVEX_HAS_BODY;

    int32_t Index = 0;
    int32_t Count = 0;
};

class UnitPickObjectAction final : public ObjectAction {
public:
    UnitPickObjectAction() = default;
    UnitPickObjectAction(int32_t unit_id, int32_t item_obj_id) : ObjectAction(unit_id), PickableObjectID(item_obj_id) {}
    TARVEX_HAS_BODY;

    int32_t PickableObjectID = 0;
};

class UnitSetSyncModeAction final : public ObjectAction {
public:
    UnitSetSyncModeAction() = default;
    UnitSetSyncModeAction(int32_t unit_id, SyncMode mode) : ObjectAction(unit_id), Mode(mode) {}
    TARVEX_HAS_BODY;

    SyncMode Mode = SyncMode::ForceByServer;
};

/// The zone turns it into a ChatEvent.
class ChatAction final : public ObjectAction {
public:
    TARVEX_HAS_BODY;

    WireText Message;
    ChatMessageType To = ChatMessageType::SystemToAll;
    WireText TargetPlayerUUID;
};

}  // namespace tarvex::zone
