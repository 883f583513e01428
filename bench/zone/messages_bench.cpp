/*
 * Sends the same batch of 24 positions through the battle codec and through a plain packer, and
 * reports the codec's time as a multiple of the packer's. Both sides write to memory that is
 * reused between runs and build a new event from it, so the work is comparable. EncodeByHand and
 * DecodeByHand agree on the layout by their order of statements alone: a field added, moved or
 * resized in one must change in the other too.
 */
#include <cstring>

#include "support/bench.h"
#include "zone/model/geometry/move_helper.h"
#include "zone/model/messages/battle_codec.h"
#include "zone/model/messages/position_messages.h"
#include "zone/model/plugin/simple_plugin.h"
#include "zone/model/template_manager.h"

namespace tarvex::zone {
namespace {

constexpr int kUnits = 24;

// The baseline knows only the packed form without heights, and checks nothing.
void EncodeByHand(const SyncPosEvent& batch, uint8_t* out) {
    // Copies the value's bytes and moves on by its size. The copy goes through memcpy because
    // fields are not aligned: the time follows 4 bytes of type and 1 of mask, at offset 5. By the
    // widths the reader uses, a batch takes 11 bytes and 10 for each unit, 251 for 24 units, and
    // the buffer must hold them.
    const auto put = [&](auto value) {
        out = static_cast<uint8_t*>(std::memcpy(out, &value, sizeof value)) + sizeof value;
    };
    put(int32_t{0x8006});
    put(batch.mask);
    put(batch.pass_time_ms);
    put(static_cast<uint16_t>(batch.units.size()));
    for (const auto& unit : batch.units) {
        put(unit.ID);
        put(unit.ST);
        put(MoveHelper::ToPos16(unit.X));
        put(MoveHelper::ToPos16(unit.Y));
        put(MoveHelper::ToDirectionD8(unit.Direction));
    }
}

Ref<SyncPosEvent> DecodeByHand(const uint8_t* in) {
    // The argument matters for its type alone, which sets how many bytes are taken. The exchange
    // moves the cursor on and hands memcpy the old place.
    const auto get = [&](auto value) {
        std::memcpy(&value, std::exchange(in, in + sizeof value), sizeof value);
        return value;
    };
    auto batch = MakeRef<SyncPosEvent>();
    get(int32_t{});
    batch->mask = get(uint8_t{});
    batch->pass_time_ms = get(uint32_t{});
    batch->units.resize(get(uint16_t{}));
    for (auto& unit : batch->units) {
        unit.ID = get(int32_t{});
        unit.ST = get(uint8_t{});
        unit.X = MoveHelper::ToPosF32(get(uint16_t{}));
        unit.Y = MoveHelper::ToPosF32(get(uint16_t{}));
        unit.Direction = MoveHelper::ToDirectionF32(get(uint8_t{}));
    }
    return batch;
}

}  // namespace

TARVEX_BENCH(PositionMessage) {
    TemplateManager::setFactory(MakeRef<SimpleInstanceZoneFactory>());
    const TemplateManager templates;
    BattleCodec codec(templates);
    const auto batch = MakeRef<SyncPosEvent>(true, false, 1000);
    for (int i = 0; i < kUnits; ++i) {
        const auto f = static_cast<float>(i);
        batch->units.push_back({.ID = i + 1, .ST = 2, .Direction = f / 4, .X = f * 3.3f, .Y = 100 - f});
    }

    MemoryStream stream;
    const auto throughCodec = [&] {
        stream.SetLength(0);
        codec.doEncode(stream, batch);
        // Writing left the position at the end of the message, and the decoder has to begin at its
        // first byte.
        stream.SetPosition(0);
        Ref<Object> decoded;
        codec.doDecode(stream, decoded);
        bench::DoNotOptimize(decoded);
    };
    Bytes buffer(SynchronizedBattleCodec::DEFAULT_BUFFER_SIZE);
    const auto byHand = [&] {
        EncodeByHand(*batch, buffer.data());
        // Makes the compiler assume that the buffer may have been read or changed, so it cannot
        // drop the writes or pass the values straight to the decoder.
        bench::ClobberMemory();
        bench::DoNotOptimize(DecodeByHand(buffer.data()));
    };
    bench::Report("zone: 24 positions through the codec / by hand", bench::Ratio(throughCodec, byHand), 4);
}

}  // namespace tarvex::zone
