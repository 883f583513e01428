/*
 * Writes and reads values as comma-terminated text tokens. On the way out, numbers and words end
 * up in PutNext, which appends to the caller's string. On the way in, the whole text is first
 * turned into UTF-16, and position_ moves forward through it by way of Take, which GetNext and
 * GetUTF share. Values must be read back in the order and with the kinds they were written, as the
 * text holds no type marks.
 */
#include "core/io/text_stream.h"

#include <fmt/format.h>

#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"

namespace tarvex {

namespace {

/// A text may claim this many more units than are left before its length counts as impossible.
constexpr std::size_t kMaxPadding = 0xFFFF;

}  // namespace

void TextOutputStream::PutNext(std::string_view token) {
    text_.append(token).push_back(',');
}

void TextOutputStream::PutF32(float value) {
    PutNext(NumberText(value));
}
void TextOutputStream::PutF64(double value) {
    PutNext(NumberText(value));
}

// The length counts UTF-16 units, not bytes, because the reader steps through UTF-16. Null gives
// "0,,", the same as an empty text.
void TextOutputStream::PutUTF(std::optional<std::string_view> text) {
    PutU64(Utf16Length(text.value_or("")));
    PutNext(text.value_or(""));
}

void TextOutputStream::PutBytes(std::optional<ByteView> bytes) {
    const ByteView block = bytes.value_or(ByteView());
    PutU64(block.size());
    // The joined numbers contain commas, so they go out as a length-led text: the bytes 1 and 20
    // become "2,4,1,20,". An empty block is just "0,", and GetBytes relies on that.
    if (!block.empty()) PutUTF(fmt::format("{}", fmt::join(block, ",")));
}

TextInputStream::TextInputStream(std::string_view text, const IExternalizableFactory* factory)
    : IInputStream(factory), text_(ToUtf16(text)) {}

std::u16string_view TextInputStream::Take(std::size_t count) {
    // substr shortens a count that runs past the end, and position_ never exceeds the size, so
    // this does not throw.
    const std::u16string_view taken = std::u16string_view(text_).substr(position_, count);
    // The extra 1 steps over the separator without looking at it; the minimum holds position_ at
    // the end when none follows.
    position_ = std::min(position_ + taken.size() + 1, text_.size());
    return taken;
}

std::string TextInputStream::GetNext() {
    // Without a further comma, find gives npos, and the difference is still at least what is left,
    // so Take returns the rest.
    return ToUtf8(Take(text_.find(u',', position_) - position_));
}

bool TextInputStream::GetBool() {
    const std::string token = GetNext();
    const std::optional<bool> word = TryParse<bool>(token);
    return word ? *word : Parse<std::uint8_t>(token) != 0;
}

std::uint8_t TextInputStream::GetU8() {
    return Parse<std::uint8_t>(GetNext());
}
std::int8_t TextInputStream::GetS8() {
    return Parse<std::int8_t>(GetNext());
}
std::uint16_t TextInputStream::GetU16() {
    return Parse<std::uint16_t>(GetNext());
}
std::int16_t TextInputStream::GetS16() {
    return Parse<std::int16_t>(GetNext());
}
std::uint32_t TextInputStream::GetU32() {
    return Parse<std::uint32_t>(GetNext());
}
std::int32_t TextInputStream::GetS32() {
    return Parse<std::int32_t>(GetNext());
}
std::uint64_t TextInputStream::GetU64() {
    return Parse<std::uint64_t>(GetNext());
}
std::int64_t TextInputStream::GetS64() {
    return Parse<std::int64_t>(GetNext());
}
float TextInputStream::GetF32() {
    return Parse<float>(GetNext());
}
double TextInputStream::GetF64() {
    return Parse<double>(GetNext());
}

std::optional<std::string> TextInputStream::GetUTF() {
    const std::int32_t length = GetS32();
    // Tested before the resize below, so that a damaged length cannot ask for a huge allocation.
    if (length < 0 || std::cmp_greater(length, *Remaining() + kMaxPadding)) {
        throw IOException(fmt::format("Impossible text length : {}", length));
    }
    std::u16string units(Take(static_cast<std::size_t>(length)));
    units.resize(static_cast<std::size_t>(length));
    return ToUtf8(units);
}

std::optional<Bytes> TextInputStream::GetBytes() {
    const std::int32_t count = GetS32();
    CheckCount(count);
    Bytes block(static_cast<std::size_t>(count));
    // PutBytes writes no text after a zero count, so calling GetUTF here would eat the next value.
    if (block.empty()) return block;
    int next = 0;
    for (const std::string& piece : Split(*GetUTF(), ',')) At(block, next++) = Parse<std::uint8_t>(piece);
    return block;
}

}  // namespace tarvex
