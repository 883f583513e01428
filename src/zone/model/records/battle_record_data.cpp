/*
 * Converts battle records to and from a binary stream: one head, then entries of time and event
 * until the data ends. Each decoder reads fields in the order in which its encoder puts them, so
 * the two must change together. The templates take part on both sides, before an event is written
 * and after it is read. A bad head yields no record, while a bad entry only ends the list.
 */
#include "zone/model/records/battle_record_data.h"

#include "core/io/message_factory.h"
#include "zone/model/template_manager.h"

namespace tarvex::zone {

namespace {

// A stored time is a count of ticks under two bits that give its kind. Both kinds with a bit set count in UTC; a time
// with neither belongs to no time zone.
constexpr uint64_t kLocalTimeBit = uint64_t{1} << 63;
constexpr uint64_t kTicksMask = (uint64_t{1} << 62) - 1;

uint64_t PackTime(DateTime local) {
    // The conversion to UTC comes first, so a record made in one time zone shows the right local
    // time in another.
    return kLocalTimeBit | (static_cast<uint64_t>(Clock::ToUtc(local).SinceYearOne().count()) & kTicksMask);
}

DateTime UnpackTime(uint64_t stored) {
    const DateTime time{Ticks(stored & kTicksMask)};
    // Anything above the mask has at least one kind bit set. A stored 5 comes back as tick 5
    // unchanged, while 2^63 + 5 is tick 5 in UTC and is converted to local time.
    return stored > kTicksMask ? Clock::ToLocal(time) : time;
}

}  // namespace

void BattleRecordData::EncodeHead(OutputStream& output, const BattleRecordHead& data) {
    output.Put(HEAD, data.Name, data.Desc, PackTime(data.Time), data.Version, data.SceneID, data.ResVersion);
}

bool BattleRecordData::DecodeHead(InputStream& input, BattleRecordHead& data) {
    try {
        if (input.Read<uint32_t>() != HEAD) return false;
        uint64_t time = 0;
        input.Get(data.Name, data.Desc, time, data.Version, data.SceneID, data.ResVersion);
        // Reached only after the whole head was read, so a failed read leaves `Time` as it was.
        data.Time = UnpackTime(time);
        return true;
    } catch (const IOException&) {
        return false;
    }
}

void BattleRecordData::EncodeLog(const TemplateManager& templates, OutputStream& output, const EventLog& log) {
    // An entry without an event skips the preparation but is still written, which keeps its time.
    if (log.EventData) log.EventData->BeforeWrite(templates);
    output.Put(log.PassTimeMS, log.EventData);
}

void BattleRecordData::DecodeLog(const TemplateManager& templates, InputStream& input, EventLog& log) {
    input.Get(log.PassTimeMS);
    log.EventData = input.GetExtAny<Event>();
    if (log.EventData) log.EventData->EndRead(templates);
}

std::optional<BattleRecordData::EventLog> BattleRecordData::TryDecodeLog(const TemplateManager& templates,
                                                                         InputStream& input) {
    try {
        EventLog log;
        DecodeLog(templates, input, log);
        // A failure drops the half-read entry but does not rewind the input, so callers must stop
        // reading there.
        return log;
    } catch (const Exception&) {
        return std::nullopt;
    }
}

void BattleRecordData::EncodeToStream(const TemplateManager& templates, Stream& stream, const BattleRecordData& data) {
    OutputStream output(stream, &TemplateManager::MessageCodec());
    EncodeHead(output, data);
    for (const EventLog& log : data.Events) EncodeLog(templates, output, log);
}

Bytes BattleRecordData::ToBinary(const TemplateManager& templates, const BattleRecordData& data) {
    MemoryStream stream;
    EncodeToStream(templates, stream, data);
    return stream.ToArray();
}

std::optional<BattleRecordData> BattleRecordData::DecodeFromStream(const TemplateManager& templates, Stream& stream) {
    InputStream input(stream, &TemplateManager::MessageCodec());
    BattleRecordData data;
    // A head with no readable entry after it still gives a record, with `Events` empty.
    if (!DecodeHead(input, data)) return std::nullopt;
    while (auto log = TryDecodeLog(templates, input)) data.Events.push_back(std::move(*log));
    return data;
}

std::optional<BattleRecordData> BattleRecordData::FromBinary(const TemplateManager& templates, ByteView bytes) {
    MemoryStream stream(bytes);
    return DecodeFromStream(templates, stream);
}

}  // namespace tarvex::zone
