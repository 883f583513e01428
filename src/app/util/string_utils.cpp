/*
 * Converts between texts and numbers, for configuration lists and for display. The integer lists
 * differ in how they treat a bad piece: `SplitToIntArray`, `ParseIntArray` and
 * `ParseIntArrayFirst` go through `ParseAll` and give up the whole list, whereas `ParseIntList`
 * keeps what came before it. `Describe` registers the functions of `StringUtils` by name for
 * reflection.
 */
#include "app/util/string_utils.h"

#include <limits>

#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"

namespace tarvex::app {
namespace {

constexpr int64_t kKilobyte = 1024;

int64_t ByteCount(int64_t num, bool isBit) {
    // Whole bytes only: 15 bits count as 1 byte.
    return isBit ? num / 8 : num;
}

// All or nothing: the first bad piece discards the values before it. No pieces at all give an
// empty array, which is not the same as none.
std::optional<Array<int32_t>> ParseAll(const std::vector<std::string>& pieces) {
    Array<int32_t> values;
    for (const std::string& piece : pieces) {
        const std::optional<int32_t> value = TryParse<int32_t>(piece);
        if (!value) return std::nullopt;
        values.push_back(*value);
    }
    return values;
}

template <class T>
bool Holds(const std::vector<T>& list, const T& item) {
    return std::ranges::find(list, item) != list.end();
}

}  // namespace

int32_t StringExtensions::ParseToInt(std::string_view text) {
    if (const std::optional<int32_t> value = TryParse<int32_t>(text)) return *value;
    EngineLog::Error(fmt::format("转换数据格式错误 value={}", text));
    // The text "-2147483648" gives this number too, so only the log tells the two cases apart.
    return std::numeric_limits<int32_t>::min();
}

bool StringExtensions::TryGetSurfixNum(std::string_view text, int32_t& num) {
    text = Trim(text);
    num = 0;
    size_t length = 0;
    // Tries ever longer endings until one is no integer. For "ab12" these are "2", "12" and "b12";
    // the last one fails, so `num` stays 12 and `length` 2.
    for (; length < text.size(); ++length) {
        const std::optional<int32_t> value = TryParse<int32_t>(text.substr(text.size() - length - 1));
        if (!value) break;
        num = *value;
    }
    return length > 0;
}

std::vector<int32_t> StringExtensions::SplitToIntArray(std::string_view data, std::string_view separators) {
    // "1,,2" gives 1 and 2, while "1,x" gives an empty list. Empty separators stand for the comma.
    return ParseAll(SplitAny(data, separators.empty() ? "," : separators, EmptyPieces::Drop))
        .value_or(Array<int32_t>());
}

bool StringExtensions::Contain(std::string_view a, std::string_view b) {
    return Contains(a, b) || Contains(b, a);
}

std::string StringExtensions::ToMB(int64_t num, bool isBit) {
    // The division drops the remainder: 1572864 bytes, which are one and a half megabytes, give
    // "1MB".
    return num < 0 ? "" : NumberText(ByteCount(num, isBit) / (kKilobyte * kKilobyte)) + "MB";
}

std::string StringExtensions::ToKB(int32_t num, bool isBit) {
    return num < 0 ? "" : NumberText(ByteCount(num, isBit) / kKilobyte) + "KB";
}

// The type of the argument picks the overload, and with it the format: 1536 gives "1.50000KB" as
// an `int64_t`, but "1KB" as an `int32_t`.
std::string StringExtensions::ToKB(int64_t num, bool isBit) {
    return num < 0 ? "" : NumberText(static_cast<float>(ByteCount(num, isBit)) / kKilobyte, "F5") + "KB";
}

std::string StringExtensions::GetClassName(const Object& object) {
    return object.GetType().Name();
}

std::string StringExtensions::GetFullClassName(const Object& object) {
    return object.GetType().FullName();
}

void StringUtils::Describe() {
    using T = StringUtils;
    // Each `Defaults` belongs to the method just before it and repeats the default of that
    // method's last parameter, which a function pointer does not carry. A default changed in the
    // header must be changed here as well.
    Class<T>("StringUtils")
        .Abstract()
        .StaticMethod("FormatMoney", &T::FormatMoney)
        .StaticMethod("FormatDoubleDisplay", &T::FormatDoubleDisplay)
        .StaticMethod("FormatIntArray", &T::FormatIntArray)
        .StaticMethod("ParseIntArray", &T::ParseIntArray)
        .StaticMethod("ParseIntArrayFirst", &T::ParseIntArrayFirst)
        .StaticMethod("ParseNumberArray", &T::ParseNumberArray)
        .StaticMethod("ParseString", &T::ParseString)
        .StaticMethod("ParseIntList", &T::ParseIntList)
        .Defaults(false)
        .StaticMethod("ParseListToString", &T::ParseListToString)
        .StaticMethod("UnitqueList", &T::UnitqueList)
        .Defaults(false);
}

std::string StringUtils::FormatMoney(int64_t value) {
    return NumberText(value, "#,0");
}

std::string StringUtils::FormatDoubleDisplay(double value) {
    return NumberText(value, "0.##");
}

std::string StringUtils::FormatIntArray(const std::vector<int32_t>& values) {
    return fmt::format("{}", fmt::join(values, ","));
}

std::optional<Array<int32_t>> StringUtils::ParseIntArray(std::string_view text) {
    return ParseAll(Split(text, ','));
}

std::optional<Array<int32_t>> StringUtils::ParseIntArrayFirst(std::string_view text) {
    std::vector<std::string> firsts;
    for (const std::string& group : Split(text, ';')) {
        const size_t comma = group.find(',');
        // A comma at 0 must be turned away, since `comma - 1` would wrap round and take the whole
        // rest of the group.
        if (comma == std::string::npos || comma == 0) return std::nullopt;
        // Skips the opening bracket: in "(3,5)" the comma is at 2, so one character from position
        // 1 is taken, the "3". With "(7,9)" after it the result is 3 and 7.
        firsts.push_back(group.substr(1, comma - 1));
    }
    return ParseAll(firsts);
}

std::optional<Array<double>> StringUtils::ParseNumberArray(std::string_view text) {
    // Without this check the empty text would reach `Parse` as a piece and throw.
    if (text.empty()) return std::nullopt;
    Array<double> values;
    for (const std::string& piece : Split(text, ',')) values.push_back(Parse<double>(piece));
    return values;
}

Array<std::string> StringUtils::ParseString(std::string_view text) {
    return SplitAny(text, ",{}");
}

std::vector<int32_t> StringUtils::ParseIntList(std::string_view text, bool isUnique) {
    std::vector<int32_t> values;
    if (text.empty()) return values;
    // The `try` encloses the loop, so that a bad piece ends it but keeps the earlier values:
    // "4,x,5" gives only 4.
    try {
        for (const std::string& piece : Split(text, ',')) {
            const auto value = Parse<int32_t>(piece);
            if (!isUnique || !Holds(values, value)) values.push_back(value);
        }
    } catch (const FormatException& error) {
        EngineLog::Error(error.what());
    }
    return values;
}

std::string StringUtils::ParseListToString(const std::vector<std::string>& list) {
    std::string joined;
    // The comma depends on whether anything has been joined yet. The texts "", "a", "", "b" give
    // "a,,b": the first is lost, but the one in the middle keeps its place.
    for (const std::string& text : list) joined += joined.empty() ? text : "," + text;
    return joined;
}

std::vector<std::string> StringUtils::UnitqueList(const std::vector<std::string>& list, bool isContainNullEmpty) {
    std::vector<std::string> distinct;
    for (const std::string& text : list) {
        // "a", "", "a", "b" become "a" and "b"; with `isContainNullEmpty` the empty text stays
        // too, once. Each text is compared with all that were kept, so the cost grows with the
        // square of the length.
        if ((isContainNullEmpty || !text.empty()) && !Holds(distinct, text)) distinct.push_back(text);
    }
    return distinct;
}

}  // namespace tarvex::app
