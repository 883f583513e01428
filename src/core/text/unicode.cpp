#include "core/text/unicode.h"

#include <algorithm>
#include <iterator>

#include <utf8.h>

namespace tarvex {
namespace {

constexpr char32_t kFirstSupplementary = 0x10000;
constexpr char32_t kLastCodePoint = 0x10FFFF;
constexpr std::size_t kLongestSequence = 4;

bool IsHighSurrogate(char32_t unit) {
    return unit >= 0xD800 && unit <= 0xDBFF;
}
bool IsLowSurrogate(char32_t unit) {
    return unit >= 0xDC00 && unit <= 0xDFFF;
}

}  // namespace

char32_t TakeCodePoint(std::string_view& text) {
    const char* next = text.data();
    const char* windowEnd = next + std::min(text.size(), kLongestSequence);
    const bool wellFormed = static_cast<unsigned char>(*next) < 0x80 || utf8::find_invalid(next, windowEnd) != next;
    if (!wellFormed) {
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
    units.reserve(repaired.size());
    utf8::unchecked::utf8to16(repaired.begin(), repaired.end(), std::back_inserter(units));
    return units;
}

std::string ToUtf8(std::u16string_view text) {
    std::string bytes;
    bytes.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); ++i) {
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
    return ToUtf8(std::u16string_view(units).substr(std::min(start, units.size()), count));
}

std::string RepairUtf8(std::string_view bytes) {
    if (utf8::is_valid(bytes.begin(), bytes.end())) return std::string(bytes);
    std::string text;
    while (!bytes.empty()) AppendCodePoint(text, TakeCodePoint(bytes));
    return text;
}

std::string_view WithoutByteOrderMark(std::string_view text) {
    return text.starts_with(kByteOrderMark) ? text.substr(kByteOrderMark.size()) : text;
}

}  // namespace tarvex
