#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/reflection/array.h"

namespace tarvex {
class Object;
}

namespace tarvex::app {

/// Numbers in texts, and sizes as texts.
class StringExtensions {
public:
    /// A text that is no integer is logged, and gives the lowest integer.
    static int32_t ParseToInt(std::string_view text);
    /// Finds the number that a text ends with; `num` is 0 when there is none.
    static bool TryGetSurfixNum(std::string_view text, int32_t& num);
    /// Empty pieces are dropped. Empty when any other piece is no integer.
    static std::vector<int32_t> SplitToIntArray(std::string_view data, std::string_view separators = ",");
    /// Whether either holds the other.
    static bool Contain(std::string_view a, std::string_view b);

    // `num` counts bytes, or with `isBit` bits. A negative one gives an empty text.
    static std::string ToMB(int64_t num, bool isBit = false);
    static std::string ToKB(int32_t num, bool isBit = false);
    /// With five decimals.
    static std::string ToKB(int64_t num, bool isBit = false);

    static std::string GetClassName(const Object& object);
    static std::string GetFullClassName(const Object& object);
};

/// The comma-separated lists of the configuration tables, and numbers for display.
class StringUtils {
public:
    static void Describe();

    /// "1,234,567"
    static std::string FormatMoney(int64_t value);
    /// At most two decimals, and no zeros at their end.
    static std::string FormatDoubleDisplay(double value);
    static std::string FormatIntArray(const std::vector<int32_t>& values);

    // None for an empty text.
    /// None, too, when a piece is no integer.
    static std::optional<Array<int32_t>> ParseIntArray(std::string_view text);
    /// The first number of each group of "(3,5);(7,9)"; none when a group has none.
    static std::optional<Array<int32_t>> ParseIntArrayFirst(std::string_view text);
    /// Throws when a piece is no number.
    static std::optional<Array<double>> ParseNumberArray(std::string_view text);

    /// Cuts at commas and braces, and keeps empty pieces.
    static Array<std::string> ParseString(std::string_view text);
    /// A piece that is no integer is logged and ends the list.
    static std::vector<int32_t> ParseIntList(std::string_view text, bool isUnique = false);
    /// Joins with commas. Empty texts at the front are left out.
    static std::string ParseListToString(const std::vector<std::string>& list);
    /// Each text once, in order of first occurrence.
    static std::vector<std::string> UnitqueList(const std::vector<std::string>& list, bool isContainNullEmpty = false);
};

}  // namespace tarvex::app
