/*
 * Writes a message as a 32-bit type id followed by its body, and reads it back. Encoding runs
 * BeforeWrite ahead of the body, so the serial numbers are ready when the fields are written;
 * decoding runs EndRead after the body, once those numbers have arrived. The synchronized class
 * passes byte arrays through the same two methods, with one reused buffer for each direction.
 */
#include "zone/model/messages/battle_codec.h"

#include <fmt/format.h>

#include "core/io/binary_stream.h"
#include "core/io/message_factory.h"
#include "core/log/logger.h"
#include "core/reflection/convert.h"
#include "zone/model/messages/message.h"
#include "zone/model/template_manager.h"

namespace tarvex::zone {

BattleCodec::BattleCodec(const TemplateManager& templates)
    : templates(templates), codec(TemplateManager::MessageCodec()), log(LoggerFactory::GetLogger("BattleCodec")) {}

BattleCodec::~BattleCodec() = default;

bool BattleCodec::doDecode(Stream& input, Ref<Object>& message) {
    message = nullptr;
    InputStream reader(input, &codec);
    const auto id = reader.Read<int32_t>();
    const Type* type = codec.GetType(id);
    if (!type) {
        log->Error(fmt::format("Unknow Protocol : >>>{}<<<", id));
        return false;
    }
    const auto decoded = Cast<IMessage>(reader.GetBody(*type));
    if (auto* hooks = dynamic_cast<BattleMessage*>(decoded.get())) hooks->EndRead(templates);
    // Assigned last, so the caller's message stays null if reading the body or EndRead throws.
    message = decoded;
    return true;
}

bool BattleCodec::doEncode(Stream& output, const Ref<Object>& message) {
    const Type& type = message->GetType();
    const int32_t id = codec.GetTypeID(type);
    // Id 0 marks a type the codec does not know. Nothing has been written yet, so the stream is
    // unchanged on this return.
    if (id == 0) {
        log->Error(fmt::format("Unknow Protocol : >>>0<<< - {}", type.FullName()));
        return false;
    }
    if (auto* hooks = dynamic_cast<BattleMessage*>(message.get())) hooks->BeforeWrite(templates);
    OutputStream(output, &codec).Put(id, *Cast<IExternalizable>(message));
    return true;
}

bool SynchronizedBattleCodec::doDecodeBin(ByteView input, Ref<Object>& message) {
    const std::lock_guard lock(inMutex_);
    // Emptied first, or a message that was cut short would be completed from the bytes of an earlier one.
    binBufferIn_.SetLength(0);
    binBufferIn_.Write(input);
    // Writing left the position at the end; without the rewind, decoding would start behind the
    // message.
    binBufferIn_.SetPosition(0);
    return doDecode(binBufferIn_, message);
}

bool SynchronizedBattleCodec::doEncodeBin(Bytes& output, const Ref<Object>& message) {
    const std::lock_guard lock(outMutex_);
    binBufferOut_.SetLength(0);
    const bool known = doEncode(binBufferOut_, message);
    output = binBufferOut_.ToArray();
    return known;
}

}  // namespace tarvex::zone
