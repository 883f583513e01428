/*
 * Reads, writes, checks and repairs UTF-8, and converts it to and from UTF-16 and UTF-32.
 * `TakeCodePoint` and `AppendCodePoint` carry most of it: one takes a character off the front of a
 * view, the other adds one to a string, and both put the replacement character in place of what is
 * malformed. The library's unchecked functions are called only on input that has been checked or
 * repaired first, an order that changes must keep.
 */
#include "core/text/unicode.h"

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <iterator>

#include <utf8.h>

#include "core/text/characters.h"

namespace tarvex {
namespace {

/// The size of the eight ASCII characters, the one, or the plain three-byte sequence that starts a text; otherwise 0.
std::size_t CommonPrefixSize(std::string_view text) {
    constexpr std::uint64_t kTopBits = 0x8080808080808080;
    // Starting with the top bits set makes a text under eight bytes fail the test below without
    // being read.
    std::uint64_t eight = kTopBits;
    if (text.size() >= sizeof eight) std::memcpy(&eight, text.data(), sizeof eight);
    if ((eight & kTopBits) == 0) return sizeof eight;

    const auto lead = static_cast<std::uint8_t>(text[0]);
    if (lead < 0x80) return 1;
    // After a lead byte from 0xE1 to 0xEC, any two continuation bytes are valid. 0xE0 could begin
    // an overlong form and 0xED a surrogate, so those are left to the library.
    const bool threeBytes = lead >= 0xE1 && lead <= 0xEC && text.size() >= 3;
    return threeBytes && (text[1] & 0xC0) == 0x80 && (text[2] & 0xC0) == 0x80 ? 3 : 0;
}

constexpr char32_t kFirstSupplementary = 0x10000;
constexpr char32_t kLastCodePoint = 0x10FFFF;
constexpr std::size_t kLongestSequence = 4;

bool IsLowSurrogate(char32_t unit) {
    return unit >= 0xDC00 && unit <= 0xDFFF;
}

}  // namespace

// The text must not be empty, since its first byte is read at once.
char32_t TakeCodePoint(std::string_view& text) {
    const char* next = text.data();
    const char* windowEnd = next + std::min(text.size(), kLongestSequence);
    // Only the first character matters. The window may cut a later one short, but then the invalid
    // position lies further on and differs from `next`.
    const bool wellFormed = static_cast<unsigned char>(*next) < 0x80 || utf8::find_invalid(next, windowEnd) != next;
    if (!wellFormed) {
        // Dropping a single byte guarantees progress and loses no valid character behind it. A
        // three-byte sequence cut to two bytes gives two replacement characters.
        text.remove_prefix(1);
        return kReplacementCharacter;
    }
    const char32_t character = utf8::unchecked::next(next);
    text.remove_prefix(static_cast<std::size_t>(next - text.data()));
    return character;
}

void AppendCodePoint(std::string& text, char32_t character) {
    if (character > kLastCodePoint || IsHighSurrogate(character) || IsLowSurrogate(character)) {
        character = kReplacementCharacter;
    }
    utf8::unchecked::append(character, std::back_inserter(text));
}

std::u16string ToUtf16(std::string_view text) {
    const std::string repaired = RepairUtf8(text);
    std::u16string units;
    // Enough for any text: up to three bytes become one unit, and four become two.
    units.reserve(repaired.size());
    utf8::unchecked::utf8to16(repaired.begin(), repaired.end(), std::back_inserter(units));
    return units;
}

std::string ToUtf8(std::u16string_view text) {
    std::string bytes;
    bytes.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); ++i) {
        // Only a high half directly followed by a low one is a pair. A half on its own goes to
        // `AppendCodePoint`, which replaces it.
        if (IsHighSurrogate(text[i]) && i + 1 < text.size() && IsLowSurrogate(text[i + 1])) {
            utf8::unchecked::utf16to8(text.begin() + i, text.begin() + i + 2, std::back_inserter(bytes));
            ++i;
        } else {
            AppendCodePoint(bytes, text[i]);
        }
    }
    return bytes;
}

std::size_t Utf16Length(std::string_view text) {
    std::size_t length = 0;
    while (!text.empty()) length += TakeCodePoint(text) >= kFirstSupplementary ? 2 : 1;
    return length;
}

std::string Utf16Substring(std::string_view text, std::size_t start, std::size_t count) {
    const std::u16string units = ToUtf16(text);
    // `substr` throws for a start past the end, hence the `min`. A cut through a surrogate pair
    // leaves a half that becomes the replacement character.
    return ToUtf8(std::u16string_view(units).substr(std::min(start, units.size()), count));
}

std::u32string ToUtf32(std::string_view text) {
    std::u32string characters;
    while (!text.empty()) characters += TakeCodePoint(text);
    return characters;
}

std::string ToUtf8(std::u32string_view text) {
    std::string bytes;
    for (const char32_t character : text) AppendCodePoint(bytes, character);
    return bytes;
}

// Removes the continuation bytes and then the byte before them, so one code point goes; a
// combining accent goes without its base letter.
void DropLastCharacter(std::string& text) {
    const auto continuesCharacter = [](char byte) { return (byte & 0xC0) == 0x80; };
    while (!text.empty() && continuesCharacter(text.back())) text.pop_back();
    if (!text.empty()) text.pop_back();
}

bool IsValidUtf8(std::string_view bytes) {
    // Nearly all our text is ASCII or Chinese, which are stepped over here. The library judges whatever else turns up.
    while (!bytes.empty()) {
        const std::size_t size = CommonPrefixSize(bytes);
        // The first sequence that is not stepped over hands the whole rest to the library, whose
        // answer is final.
        if (size == 0) return utf8::is_valid(bytes.begin(), bytes.end());
        bytes.remove_prefix(size);
    }
    return true;
}

std::string RepairUtf8(std::string_view bytes) {
    if (IsValidUtf8(bytes)) return std::string(bytes);
    std::string text;
    while (!bytes.empty()) AppendCodePoint(text, TakeCodePoint(bytes));
    return text;
}

std::string_view WithoutByteOrderMark(std::string_view text) {
    return text.starts_with(kByteOrderMark) ? text.substr(kByteOrderMark.size()) : text;
}

}  // namespace tarvex
