/*
 * Writes and reads numbers, text and blocks straight to and from a byte stream. SetStream also
 * checks whether the stream is a MemoryStream; if so, numbers and text use its memory directly,
 * and otherwise they go through the stream's general calls. Both ways have to agree on the bytes.
 * Text carries a 16-bit size and blocks a 32-bit one, each with a reserved value for null, and the
 * getters mirror the putters.
 */
#include "core/io/binary_stream.h"

#include <array>

#include "core/io/io_util.h"
#include "core/text/unicode.h"
#include "core/util/error.h"

namespace tarvex {

namespace {

constexpr std::uint16_t kNullText = 0xFFFF;
constexpr std::int32_t kNullBlock = -1;

template <class T>
using Raw = std::array<std::uint8_t, sizeof(T)>;

// Turns an unset stream into an exception instead of a null dereference.
Stream& Bound(Stream* stream) {
    if (!stream) throw IOException("No byte stream is set");
    return *stream;
}

}  // namespace

OutputStream::OutputStream(Stream* stream, const IExternalizableFactory* factory) : IOutputStream(factory) {
    SetStream(stream);
}

void OutputStream::SetStream(Stream* stream) {
    stream_ = stream;
    // Has to change together with stream_, or numbers would still go to the former stream. The
    // cast gives null for any other kind of stream and for a null one.
    memory_ = dynamic_cast<MemoryStream*>(stream);
}

template <class T>
void OutputStream::WriteNumber(T value) {
    // The general path keeps the machine's own byte order, which matches the little-endian form on
    // a little-endian machine.
    if (memory_)
        Put(value);
    else
        Bound(stream_).Write(std::bit_cast<Raw<T>>(value));
}

void OutputStream::PutBool(bool value) {
    WriteNumber(value);
}
void OutputStream::PutU8(std::uint8_t value) {
    WriteNumber(value);
}
void OutputStream::PutS8(std::int8_t value) {
    WriteNumber(value);
}
void OutputStream::PutU16(std::uint16_t value) {
    WriteNumber(value);
}
void OutputStream::PutS16(std::int16_t value) {
    WriteNumber(value);
}
void OutputStream::PutU32(std::uint32_t value) {
    WriteNumber(value);
}
void OutputStream::PutS32(std::int32_t value) {
    WriteNumber(value);
}
void OutputStream::PutU64(std::uint64_t value) {
    WriteNumber(value);
}
void OutputStream::PutS64(std::int64_t value) {
    WriteNumber(value);
}
void OutputStream::PutF32(float value) {
    WriteNumber(value);
}
void OutputStream::PutF64(double value) {
    WriteNumber(value);
}

void OutputStream::PutUTF(std::optional<std::string_view> text) {
    if (!text) return PutU16(kNullText);
    // A size of 65535 is refused too, because it would read back as null.
    if (text->size() >= kNullText) ThrowOverflow("PutUTF", *text, text->size());
    Put(static_cast<std::uint16_t>(text->size()));
    if (memory_)
        std::ranges::copy(AsBytes(*text), memory_->Claim(text->size()));
    else
        stream_->Write(AsBytes(*text));
}

void OutputStream::PutBytes(std::optional<ByteView> bytes) {
    if (!bytes) return PutS32(kNullBlock);
    PutS32(static_cast<std::int32_t>(bytes->size()));
    // With no stream set, PutS32 has already thrown, so stream_ is not null here.
    stream_->Write(*bytes);
}

InputStream::InputStream(Stream* stream, const IExternalizableFactory* factory) : IInputStream(factory) {
    SetStream(stream);
}

void InputStream::SetStream(Stream* stream) {
    stream_ = stream;
    memory_ = dynamic_cast<MemoryStream*>(stream);
}

std::optional<std::size_t> InputStream::Remaining() const {
    return Bound(stream_).Remaining();
}

template <class T>
T InputStream::ReadNumber() {
    if (memory_) return Read<T>();
    Raw<T> raw;
    IOUtil::ReadToEnd(Bound(stream_), raw);
    return std::bit_cast<T>(raw);
}

bool InputStream::GetBool() {
    // Any nonzero byte reads as true.
    return GetU8() != 0;
}
std::uint8_t InputStream::GetU8() {
    return ReadNumber<std::uint8_t>();
}
std::int8_t InputStream::GetS8() {
    return ReadNumber<std::int8_t>();
}
std::uint16_t InputStream::GetU16() {
    return ReadNumber<std::uint16_t>();
}
std::int16_t InputStream::GetS16() {
    return ReadNumber<std::int16_t>();
}
std::uint32_t InputStream::GetU32() {
    return ReadNumber<std::uint32_t>();
}
std::int32_t InputStream::GetS32() {
    return ReadNumber<std::int32_t>();
}
std::uint64_t InputStream::GetU64() {
    return ReadNumber<std::uint64_t>();
}
std::int64_t InputStream::GetS64() {
    return ReadNumber<std::int64_t>();
}
float InputStream::GetF32() {
    return ReadNumber<float>();
}
double InputStream::GetF64() {
    return ReadNumber<double>();
}

std::optional<std::string> InputStream::GetUTF() {
    const std::uint16_t size = GetU16();
    if (size == kNullText) return std::nullopt;
    // The size counts bytes, and all of them are consumed before the repair, so malformed text
    // does not shift the values after it.
    if (memory_) return RepairUtf8(AsText(ByteView(memory_->Consume(size), size)));
    return RepairUtf8(AsText(IOUtil::ReadExpect(*stream_, size)));
}

void InputStream::GetText(std::string& text) {
    if (!memory_) return IInputStream::GetText(text);
    const auto size = Read<std::uint16_t>();
    // Null and empty text both end up as an empty string here, unlike in GetUTF.
    if (size == kNullText) return text.clear();
    const std::string_view bytes = AsText(ByteView(memory_->Consume(size), size));
    // Valid text is copied into the caller's string, which can reuse its storage; only malformed
    // text needs the repaired copy.
    if (IsValidUtf8(bytes))
        text.assign(bytes);
    else
        text = RepairUtf8(bytes);
}

std::optional<Bytes> InputStream::GetBytes() {
    const std::int32_t size = GetS32();
    // Every negative size counts as null, not just the -1 that PutBytes writes.
    if (size < 0) return std::nullopt;
    return IOUtil::ReadExpect(*stream_, static_cast<std::size_t>(size));
}

}  // namespace tarvex
