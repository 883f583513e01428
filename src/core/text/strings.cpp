/*
 * Cuts, joins, trims, compares and escapes UTF-8 text. Separators and letter case are handled byte
 * by byte, which works because an ASCII byte is never part of a longer UTF-8 sequence. Trimming
 * decodes whole characters instead, as Unicode white space can take several bytes. The three
 * `Split` forms with a separator share one loop and differ in how they find the next cut.
 */
#include "core/text/strings.h"

#include <algorithm>

#include "core/text/unicode.h"

namespace tarvex {
namespace {

constexpr auto kNone = std::string_view::npos;

// Independent of the locale, and leaves bytes from 0x80 up alone, so longer UTF-8 sequences
// survive.
char Lower(char c) {
    return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
}
char Upper(char c) {
    return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c;
}

// `find` gets the remaining text and must return a position within it, or `kNone` to finish. In
// that last case `substr` takes the whole rest, so the final piece needs no code of its own.
// "a,,b" gives "a", "", "b", or "a", "b" with `Drop`.
template <class Find>
std::vector<std::string> SplitWith(std::string_view text, std::size_t separatorSize, EmptyPieces empty, Find find) {
    std::vector<std::string> pieces;
    for (;;) {
        const std::size_t end = find(text);
        const std::string_view piece = text.substr(0, end);
        if (!piece.empty() || empty == EmptyPieces::Keep) pieces.emplace_back(piece);
        if (end == kNone) return pieces;
        text.remove_prefix(end + separatorSize);
    }
}

std::string Padding(std::string_view text, std::size_t width, char fill) {
    // `min` keeps the unsigned subtraction from wrapping when the text is wider than `width`: 3 -
    // min(3, 5) is 0.
    return std::string(width - std::min(width, Utf16Length(text)), fill);
}

}  // namespace

std::vector<std::string> Split(std::string_view text, char separator, EmptyPieces empty) {
    return SplitWith(text, 1, empty, [=](std::string_view rest) { return rest.find(separator); });
}

std::vector<std::string> Split(std::string_view text, std::string_view separator, EmptyPieces empty) {
    // An empty separator would be found at 0 and remove nothing, so the loop would never end.
    // Reporting `kNone` gives the text as one piece.
    return SplitWith(text, separator.size(), empty,
                     [=](std::string_view rest) { return separator.empty() ? kNone : rest.find(separator); });
}

std::vector<std::string> SplitAny(std::string_view text, std::string_view separators, EmptyPieces empty) {
    return SplitWith(text, 1, empty, [=](std::string_view rest) { return rest.find_first_of(separators); });
}

std::vector<std::string> SplitLines(std::string_view text) {
    std::vector<std::string> lines;
    while (!text.empty()) {
        const std::size_t end = text.find_first_of("\r\n");
        lines.emplace_back(text.substr(0, end));
        if (end == kNone) break;
        // CR LF has to go as one, or it would add an empty line: "a\r\n\nb" is "a", "", "b".
        text.remove_prefix(end + (text.substr(end).starts_with("\r\n") ? 2 : 1));
    }
    return lines;
}

std::string Join(std::span<const std::string> pieces, std::string_view separator) {
    std::string joined;
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        if (i > 0) joined += separator;
        joined += pieces[i];
    }
    return joined;
}

bool IsWhiteSpace(char32_t c) {
    if (c < 0x80) return c == ' ' || (c >= '\t' && c <= '\r');
    return c == 0x85 || c == 0xA0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200A) || c == 0x2028 || c == 0x2029 ||
           c == 0x202F || c == 0x205F || c == 0x3000;
}

std::string_view Trim(std::string_view text) {
    // Most texts start and end with a visible ASCII character, which needs no decoding.
    const auto isVisible = [](char c) { return c > ' ' && c <= '~'; };
    if (!text.empty() && isVisible(text.front()) && isVisible(text.back())) return text;
    return TrimEnd(TrimStart(text));
}

std::string_view TrimStart(std::string_view text) {
    // `TakeCodePoint` moves `rest` past the character it returns. `text` follows only if that was
    // white space, and so stops before the first visible character.
    for (std::string_view rest = text; !rest.empty() && IsWhiteSpace(TakeCodePoint(rest));) text = rest;
    return text;
}

std::string_view TrimEnd(std::string_view text) {
    while (!text.empty()) {
        // Steps back over continuation bytes to where the last character should start.
        std::size_t start = text.size() - 1;
        while (start > 0 && (text[start] & 0xC0) == 0x80) --start;
        std::string_view last = text.substr(start);
        // A remainder in `last` means that the bytes are not one whole character, as with a space
        // followed by a stray 0x80. Such an end is kept.
        if (!IsWhiteSpace(TakeCodePoint(last)) || !last.empty()) break;
        text = text.substr(0, start);
    }
    return text;
}

std::string ToLower(std::string_view text) {
    std::string result(text);
    std::ranges::transform(result, result.begin(), Lower);
    return result;
}

std::string ToUpper(std::string_view text) {
    std::string result(text);
    std::ranges::transform(result, result.begin(), Upper);
    return result;
}

bool EqualsIgnoreCase(std::string_view a, std::string_view b) {
    return std::ranges::equal(a, b, {}, Lower, Lower);
}

bool StartsWithIgnoreCase(std::string_view text, std::string_view prefix) {
    // `substr` stops at the end of a short text, and the unequal lengths then make the comparison
    // fail.
    return EqualsIgnoreCase(text.substr(0, prefix.size()), prefix);
}

bool EndsWithIgnoreCase(std::string_view text, std::string_view suffix) {
    // The size test must come first, because the subtraction would wrap for a longer suffix.
    return text.size() >= suffix.size() && EqualsIgnoreCase(text.substr(text.size() - suffix.size()), suffix);
}

// Replacements are not searched again: "aaa" with "aa" replaced by "b" gives "ba".
std::string ReplaceAll(std::string_view text, std::string_view from, std::string_view to) {
    return Join(Split(text, from), to);
}

std::string PadLeft(std::string_view text, std::size_t width, char fill) {
    return Padding(text, width, fill).append(text);
}

std::string PadRight(std::string_view text, std::size_t width, char fill) {
    return std::string(text) + Padding(text, width, fill);
}

// Looks at each input character once, so text that is already escaped gets its ampersands escaped
// again.
std::string EscapeMarkup(std::string_view text) {
    std::string escaped;
    escaped.reserve(text.size());
    for (const char c : text) {
        switch (c) {
            case '&': escaped += "&amp;"; break;
            case '<': escaped += "&lt;"; break;
            case '>': escaped += "&gt;"; break;
            case '"': escaped += "&quot;"; break;
            case '\'': escaped += "&#39;"; break;
            default: escaped += c;
        }
    }
    return escaped;
}

bool HasParentSegment(std::string_view path) {
    // Compares whole segments, so "a\..\b" counts and "a/..b" does not.
    return std::ranges::count(SplitAny(path, "/\\"), "..") > 0;
}

}  // namespace tarvex
