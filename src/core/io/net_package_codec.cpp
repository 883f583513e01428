/*
 * Converts between a message and its id followed by its fields, using the factory to match ids
 * with classes. Decoding reads the id itself and leaves the fields to GetBody, while encoding
 * leaves both to PutExt.
 */
#include "core/io/net_package_codec.h"

#include <fmt/format.h>

#include "core/io/binary_stream.h"
#include "core/io/net_message.h"
#include "core/log/logger.h"

namespace tarvex {

namespace {

void LogUnknown(std::int32_t id, std::string_view detail) {
    LoggerFactory::GetLogger("SimpleExternalizableCodec")
        ->Error(fmt::format("Unknow Protocol : >>>0x{:X}<<<{}", static_cast<std::uint32_t>(id), detail));
}

}  // namespace

bool SimpleExternalizableCodec::doDecode(Stream& input, Ref<Object>& message) {
    // Cleared first, so the caller sees null even if a read below throws.
    message = nullptr;
    InputStream reader(input, &factory_);
    const std::int32_t id = reader.GetS32();
    const Type* type = factory_.GetType(id);
    if (!type) {
        LogUnknown(id, "");
        return false;
    }
    message = Cast<IMessage>(reader.GetBody(*type));
    return true;
}

bool SimpleExternalizableCodec::doEncode(Stream& output, const Ref<Object>& message) {
    const Ref<IMessage> body = Cast<IMessage>(message);
    // Asked ahead of PutExt, which writes the id before it throws for 0 and so would leave output
    // behind.
    if (factory_.GetTypeID(body->GetType()) == 0) {
        LogUnknown(0, " - " + body->GetType().FullName());
        return false;
    }
    OutputStream(output, &factory_).PutExt(body);
    return true;
}

}  // namespace tarvex
