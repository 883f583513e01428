#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// Conversions between UTF-8, in which text is kept, and UTF-16, in which lengths and indexes count.
// None fails: a malformed sequence or a lone surrogate becomes U+FFFD.

namespace tarvex {

inline constexpr char32_t kReplacementCharacter = 0xFFFD;
inline constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";

std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);
// For cutting between whole characters.
std::u32string ToUtf32(std::string_view text);
std::string ToUtf8(std::u32string_view text);

std::size_t Utf16Length(std::string_view text);
/// `count` UTF-16 units from unit `start` on, or as many as there are.
std::string Utf16Substring(std::string_view text, std::size_t start, std::size_t count = std::string_view::npos);

/// Removes the first character from a text that is not empty, and returns it.
char32_t TakeCodePoint(std::string_view& text);
void AppendCodePoint(std::string& text, char32_t character);
/// Does nothing to an empty text.
void DropLastCharacter(std::string& text);

bool IsValidUtf8(std::string_view bytes);
/// Makes well-formed text of bytes from outside.
std::string RepairUtf8(std::string_view bytes);
std::string_view WithoutByteOrderMark(std::string_view text);

}  // namespace tarvex
