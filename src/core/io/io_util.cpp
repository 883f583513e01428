/*
 * Turns the partial reads of a Stream into exact ones, and copies objects by writing them to a
 * memory stream and reading them back. ReadExpect grows its result and leaves the filling to
 * ReadToEnd, which treats a read of 0 bytes as a premature end.
 */
#include "core/io/io_util.h"

#include <array>

namespace tarvex {

namespace {
constexpr std::size_t kCopyChunk = 16 * 1024;
}

void IOUtil::ReadToEnd(Stream& stream, std::span<std::uint8_t> buffer) {
    while (!buffer.empty()) {
        const std::size_t count = stream.Read(buffer);
        if (count == 0) ThrowEndOfStream();
        buffer = buffer.subspan(count);
    }
}

Bytes IOUtil::ReadExpect(Stream& stream, std::size_t count) {
    const std::optional<std::size_t> remaining = stream.Remaining();
    if (remaining && count > *remaining) ThrowEndOfStream();
    // Where the stream cannot vouch for the count, memory is only taken as the bytes arrive.
    const std::size_t step = remaining ? count : kCopyChunk;
    Bytes bytes;
    // With 40000 bytes wanted and no known remainder, the buffer grows by 16384, 16384 and 7232.
    // With a known remainder it is sized once.
    while (bytes.size() < count) {
        const std::size_t filled = bytes.size();
        bytes.resize(filled + std::min(step, count - filled));
        ReadToEnd(stream, std::span(bytes).subspan(filled));
    }
    return bytes;
}

void IOUtil::ReadToEnd(Stream& source, Stream& destination) {
    std::array<std::uint8_t, kCopyChunk> buffer;
    while (const std::size_t count = source.Read(buffer)) destination.Write(ByteView(buffer).first(count));
}

Bytes IOUtil::ObjectToBin(const IExternalizableFactory* factory, const IExternalizable* object) {
    MemoryStream stream;
    OutputStream(stream, factory).PutExt(object);
    return stream.ToArray();
}

Ref<IExternalizable> IOUtil::BinToObjectAny(const IExternalizableFactory* factory, ByteView bytes) {
    if (bytes.empty()) return nullptr;
    MemoryStream stream(bytes);
    return InputStream(stream, factory).GetExtAny();
}

Ref<IExternalizable> IOUtil::Clone(const IExternalizableFactory* factory, const IExternalizable* object) {
    MemoryStream stream;
    OutputStream(stream, factory).PutExt(object);
    // Reading has to start at the first byte written, not where the writing stopped.
    stream.SetPosition(0);
    return InputStream(stream, factory).GetExtAny();
}

void IOUtil::CopyFields(const IExternalizableFactory* factory, const IExternalizable& from, IExternalizable& to) {
    MemoryStream stream;
    // Unlike PutExt in Clone, this needs no type id, so `to` must exist already and read its
    // fields in the order that `from` writes them.
    OutputStream(stream, factory).Put(from);
    stream.SetPosition(0);
    InputStream(stream, factory).Get(to);
}

}  // namespace tarvex
