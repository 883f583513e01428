#pragma once

#include <optional>
#include <vector>

#include "core/io/binary_stream.h"
#include "core/util/clock.h"
#include "zone/model/messages/message.h"

namespace tarvex::zone {

/// What a record says about its battle ahead of the first entry.
struct BattleRecordHead {
    static constexpr const char* VERSION_1_0 = "1.0.0";

    WireText Name;
    WireText Desc;
    int32_t SceneID = 0;
    DateTime Time = Clock::Now();  ///< When the record was made, in local time.
    WireText Version = VERSION_1_0;
    WireText ResVersion;  ///< Of the data root. Serial numbers only resolve against the same data; nobody checks here.
};

/// The events of one battle, each with the time at which it happened. In a file the entries follow the head and run to
/// the end of the data, so whatever precedes a cut or damaged entry is still a record.
class BattleRecordData : public BattleRecordHead {
public:
    /// The bytes "BREC".
    static constexpr uint32_t HEAD = 0x43455242;

    struct EventLog {
        int64_t PassTimeMS = 0;
        Ref<Event> EventData;  ///< May be empty.
    };

    static void EncodeHead(OutputStream& output, const BattleRecordHead& data);
    /// False when the data does not start with a whole head.
    static bool DecodeHead(InputStream& input, BattleRecordHead& data);

    static void EncodeLog(const TemplateManager& templates, OutputStream& output, const EventLog& log);
    static void DecodeLog(const TemplateManager& templates, InputStream& input, EventLog& log);
    /// None, where DecodeLog would throw: at the end of the data and at an entry that cannot be read.
    static std::optional<EventLog> TryDecodeLog(const TemplateManager& templates, InputStream& input);

    static void EncodeToStream(const TemplateManager& templates, Stream& stream, const BattleRecordData& data);
    static Bytes ToBinary(const TemplateManager& templates, const BattleRecordData& data);
    /// Both give none when the head is missing.
    static std::optional<BattleRecordData> DecodeFromStream(const TemplateManager& templates, Stream& stream);
    static std::optional<BattleRecordData> FromBinary(const TemplateManager& templates, ByteView bytes);

    std::vector<EventLog> Events;
};

}  // namespace tarvex::zone
