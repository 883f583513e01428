/*
 * Encodes position messages, either packed or at full precision. Where both forms exist, a flag at
 * the start of the body tells the reader which one follows. One transfer routine serves both
 * directions, so reading and writing keep the same field order. SyncPosEvent also sends a 16-bit
 * count ahead of its units.
 */
#include "zone/model/messages/position_messages.h"

#include "zone/model/geometry/move_helper.h"
#include "zone/model/messages/message_body.h"

namespace tarvex::zone {

namespace {

template <class T>
struct Pos16 {
    explicit Pos16(T& value) : value(value) {}
    void WriteExternal(IOutputStream& output) const { output.Put(MoveHelper::ToPos16(value)); }
    void ReadExternal(IInputStream& input) { value = MoveHelper::ToPosF32(input.Read<uint16_t>()); }
    T& value;
};

template <class T>
struct Direction8 {
    explicit Direction8(T& value) : value(value) {}
    void WriteExternal(IOutputStream& output) const { output.Put(MoveHelper::ToDirectionD8(value)); }
    void ReadExternal(IInputStream& input) { value = MoveHelper::ToDirectionF32(input.Read<uint8_t>()); }
    T& value;
};

uint16_t CountOf(const SyncPosEvent& batch) {
    return NarrowCount<uint16_t>(batch.units, "SyncPosEvent");
}

void TransferUnits(auto& batch, auto fields) {
    const bool half = batch.IsHalf();
    const bool withZ = batch.IsSyncZ();
    for (auto& unit : batch.units) {
        fields(unit.ID, unit.ST);
        if (half) {
            fields(Pos16(unit.X), Pos16(unit.Y));
            if (withZ) fields(Pos16(unit.Z));
        } else {
            fields(unit.X, unit.Y);
            if (withZ) fields(unit.Z);
        }
        fields(Direction8(unit.Direction));
    }
}

}  // namespace

SyncPosEvent::SyncPosEvent(bool half, bool sync_z, uint32_t passtime) : pass_time_ms(passtime) {
    SetIsHalf(half);
    SetIsSyncZ(sync_z);
}

void SyncPosEvent::BeforeWrite(const TemplateManager&) {
    // The count is dropped: the call is made for its exception, which comes before anything of the
    // message is written.
    CountOf(*this);
}

void SyncPosEvent::WriteExternal(IOutputStream& output) const {
    output.Put(mask, pass_time_ms, CountOf(*this));
    TransferUnits(*this, [&](const auto&... values) { output.Put(values...); });
}

void SyncPosEvent::ReadExternal(IInputStream& input) {
    uint16_t count = 0;
    input.Get(mask, pass_time_ms, count);
    // Comes before assign, which creates as many units as the count says, up to 65535.
    input.CheckCount(count);
    // Starts from fresh units, so a Z that is not sent reads as 0 and not as a leftover.
    units.assign(count, {});
    TransferUnits(*this, [&](auto&&... values) { input.Get(values...); });
}

TARVEX_EXTERNAL_FIELDS(UnitForceSyncPosEvent, object_id, X, Y)

TARVEX_CONDITIONAL_BODY(UnitUpdatePosAction) {
    fields(m.isHalf);
    if (m.isHalf) {
        fields(Pos16(m.x), Pos16(m.y), Direction8(m.d));
    } else {
        fields(m.x, m.y, m.d);
    }
    fields(m.st);
}

bool UnitUpdatePosAction::DataEquals(const UnitUpdatePosAction* other) const {
    // Floats are compared exactly, object_id is left out, and a null other never matches.
    return other && x == other->x && y == other->y && d == other->d && st == other->st;
}

}  // namespace tarvex::zone
