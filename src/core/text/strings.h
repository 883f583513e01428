#pragma once

#include <cstddef>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Helpers for UTF-8 text. Views that they return point into their argument.

namespace tarvex {

enum class EmptyPieces { Keep, Drop };

/// Cuts at every separator. With `Keep`, n separators give n + 1 pieces, so an empty text gives one empty piece.
std::vector<std::string> Split(std::string_view text, char separator, EmptyPieces empty = EmptyPieces::Keep);
std::vector<std::string> Split(std::string_view text, std::string_view separator,
                               EmptyPieces empty = EmptyPieces::Keep);
/// Cuts at each of the ASCII characters in `separators`.
std::vector<std::string> SplitAny(std::string_view text, std::string_view separators,
                                  EmptyPieces empty = EmptyPieces::Keep);
/// Lines end at LF, CR or CR LF; a final line end starts no further line.
std::vector<std::string> SplitLines(std::string_view text);
std::string Join(std::span<const std::string> pieces, std::string_view separator);

/// White space is that of Unicode, the ideographic space included.
bool IsWhiteSpace(char32_t character);
std::string_view Trim(std::string_view text);
std::string_view TrimStart(std::string_view text);
std::string_view TrimEnd(std::string_view text);

/// Case concerns the ASCII letters only.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoreCase(std::string_view a, std::string_view b);
bool StartsWithIgnoreCase(std::string_view text, std::string_view prefix);
bool EndsWithIgnoreCase(std::string_view text, std::string_view suffix);

inline bool Contains(std::string_view text, std::string_view part) {
    return text.find(part) != std::string_view::npos;
}
/// Replaces from left to right; an empty `from` matches nothing.
std::string ReplaceAll(std::string_view text, std::string_view from, std::string_view to);

/// `width` counts UTF-16 units.
std::string PadLeft(std::string_view text, std::size_t width, char fill = ' ');
std::string PadRight(std::string_view text, std::size_t width, char fill = ' ');

/// Makes text safe inside an HTML or XML element or attribute.
std::string EscapeMarkup(std::string_view text);

/// True when a path has a ".." segment between slashes of either kind. A name from outside must not, before it is
/// joined to a folder.
bool HasParentSegment(std::string_view path);

}  // namespace tarvex
