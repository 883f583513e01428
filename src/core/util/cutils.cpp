/*
 * Holds the parts of the toolbox that need no template: the clock in milliseconds, random rolls,
 * hex and UTF-8 text, size and time formatting, and index arithmetic for arrays of several
 * dimensions. The functions keep no state; random ones advance the generator they are given.
 * GetArrayTotalIndex and Unflatten are each other's inverse for indices within bounds.
 */
#include "core/util/cutils.h"

#include <functional>
#include <numeric>

#include <fmt/format.h>

#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"
#include "core/util/clock.h"
#include "core/util/cmath.h"

namespace tarvex::CUtils {
namespace {

constexpr std::size_t kMostUncheckedDimensions = 4;
/// A size is shown in the largest unit of which it has this many.
constexpr std::int64_t kFewestWholeUnits = 11;

// Peels off dimensions from the last to the first. With ranks {2, 3, 4}, index 17 gives 17 % 4 =
// 1, then 4 % 3 = 1, then 1. The first dimension takes what is left without a remainder, so index
// 30 gives {2, 1, 2} and does not wrap around.
std::vector<int> Unflatten(std::span<const int> ranks, int index) {
    std::vector<int> indices(ranks.size());
    for (std::size_t i = ranks.size(); i-- > 0;) {
        indices[i] = i == 0 ? index : CMath::Remainder(index, ranks[i]);
        index = DivideOrZero(index, ranks[i]);
    }
    return indices;
}

// Fields are replaced one after another in the whole text, so a value must not contain the name of
// a later field. The numbers passed here never do.
std::string FillIn(std::string_view format, std::initializer_list<std::pair<const char*, std::string>> fields) {
    std::string text(format);
    for (const auto& [name, value] : fields) text = ReplaceAll(text, name, value);
    return text;
}

}  // namespace

std::int64_t CurrentTimeMS() {
    return Clock::Now().SinceYearOne() / std::chrono::milliseconds(1);
}

bool RandomPercent(Random& random, double percent) {
    return random.NextDouble() * 100 < percent;
}

// For value 100 and factor 0.2, a draw of 0.5 makes the share 0.1 + 0.1 = 0.2 and the result 120.
float RandomFactor(Random& random, float value, float factor) {
    if (factor == 0) return value;
    const auto share = static_cast<float>(factor * 0.5f + factor * random.NextDouble());
    return value + share * value;
}

std::string DecodeUTF8(ByteView data) {
    return RepairUtf8(AsText(data));
}

std::string ToHexString(ByteView data) {
    return fmt::format("{:02x}", fmt::join(data, ""));
}

std::string BinToHex(ByteView bin) {
    return ToUpper(ToHexString(bin));
}

Bytes HexToBin(std::string_view hex) {
    const std::string digits = std::string(hex.size() % 2, '0').append(hex);
    Bytes bytes;
    for (std::size_t i = 0; i < digits.size(); i += 2)
        bytes.push_back(static_cast<std::uint8_t>(ParseHex(digits.substr(i, 2))));
    return bytes;
}

// Tries the largest unit first. 10 MiB is below the 11 needed for "m" and comes out as "10240.0k".
// Negative sizes fail each test and are shown in bytes.
std::string ToBytesSizeString(std::int64_t bytes) {
    for (const auto& [shift, unit] : {std::pair{40, 't'}, {30, 'g'}, {20, 'm'}, {10, 'k'}}) {
        if (bytes >> shift >= kFewestWholeUnits)
            return fmt::format("{}.{}{}", bytes >> shift, (bytes >> (shift - 10)) % 1024, unit);
    }
    return fmt::format("{}b", bytes);
}

std::string FormatTime(DateTime time, std::string_view format) {
    return FillIn(format, {{"YY", time.ToString("yyyy")},
                           {"MM", time.ToString("MM")},
                           {"DD", time.ToString("dd")},
                           {"hh", time.ToString("HH")},
                           {"mm", time.ToString("mm")},
                           {"ss", time.ToString("ss")}});
}

std::string FormatTime(std::int64_t seconds, std::string_view format) {
    return FillIn(format, {{"hh", NumberText(seconds / 3600)},
                           {"mm", NumberText(seconds / 60 % 60, "D2")},
                           {"ss", NumberText(seconds % 60, "D2")}});
}

// Indices {1, 1, 1} in ranks {2, 3, 4} run through 1, 1 * 3 + 1 = 4 and 4 * 4 + 1 = 17. At throws
// if there are fewer indices than ranks.
int GetArrayTotalIndex(std::span<const int> ranks, std::span<const int> indices) {
    int total = 0;
    for (int i = 0; i < Count(ranks); ++i) total = total * At(ranks, i) + At(indices, i);
    return total;
}

std::vector<int> GetArrayRankIndex(std::span<const int> ranks, int total_index) {
    return ranks.size() <= kMostUncheckedDimensions ? Unflatten(ranks, total_index) : GetArrayIndex(ranks, total_index);
}

std::vector<int> GetArrayIndex(std::span<const int> ranks, int index) {
    // The product starts at 1, so without dimensions only index 0 passes, and its result is empty.
    const int count = std::accumulate(ranks.begin(), ranks.end(), 1, std::multiplies());
    if (index < 0 || index >= count) throw OutOfRangeException(" Array Out of index " + NumberText(index));
    return Unflatten(ranks, index);
}

}  // namespace tarvex::CUtils
