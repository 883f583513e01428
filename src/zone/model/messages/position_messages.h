#pragma once

#include <vector>

#include "zone/model/messages/message.h"
#include "zone/model/messages/message_enums.h"

namespace tarvex::zone {

/// The positions of up to 65535 objects: the bulk of a zone's traffic. Directions always travel packed into a byte,
/// coordinates into 16 bits when IsHalf (see MoveHelper).
class SyncPosEvent final : public ZoneEvent {
public:
    struct UnitPos {
        int32_t ID = 0;
        uint8_t ST = 0;  ///< A UnitActionStatus.
        float Direction = 0;
        float X = 0;
        float Y = 0;
        float Z = 0;  ///< Sent when IsSyncZ.
    };

    SyncPosEvent() = default;
    SyncPosEvent(bool half, bool sync_z, uint32_t passtime);
    TARVEX_HAS_BODY;
    void BeforeWrite(const TemplateManager& templates) override;

    TARVEX_MASK_FLAG(IsHalf, mask, 0)
    TARVEX_MASK_FLAG(IsSyncZ, mask, 1)
    /// The zone's elapsed time when the batch was taken.
    uint32_t PassTimeMS() const { return pass_time_ms; }
    bool IsEmpty() const { return units.empty(); }

    uint8_t mask = 0;
    uint32_t pass_time_ms = 0;
    std::vector<UnitPos> units;
};

/// The unit was put directly at a new point.
class UnitForceSyncPosEvent final : public ObjectEvent, public ActorMessage {
public:
    UnitForceSyncPosEvent() = default;
    UnitForceSyncPosEvent(int32_t unit_id, float x, float y) : ObjectEvent(unit_id), X(x), Y(y) {}
    TARVEX_HAS_BODY;

    float X = 0;
    float Y = 0;
};

/// A client that moves its own unit reports where it is. With `isHalf` the position and direction travel packed.
class UnitUpdatePosAction final : public ObjectAction {
public:
    UnitUpdatePosAction() = default;
    UnitUpdatePosAction(int32_t unit_id, bool isHalf, float x, float y, float d, UnitActionStatus s)
        : ObjectAction(unit_id), isHalf(isHalf), x(x), y(y), d(d), st(s) {}
    TARVEX_HAS_BODY;

    /// Whether `other` reports the same state, packed or not.
    bool DataEquals(const UnitUpdatePosAction* other) const;

    bool isHalf = false;
    float x = 0;
    float y = 0;
    float d = 0;
    UnitActionStatus st = UnitActionStatus::Pause;
};

}  // namespace tarvex::zone
