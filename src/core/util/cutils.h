#pragma once

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/text/format.h"
#include "core/util/bytes.h"
#include "core/util/date_time.h"
#include "core/util/hash_map.h"
#include "core/util/numbers.h"
#include "core/util/random.h"
#include "core/util/ref.h"

/// The general toolbox. A "list" is any container with indexes.
namespace tarvex::CUtils {

/// The local time in milliseconds since 0001-01-01, not since 1970.
std::int64_t CurrentTimeMS();

// Chance. Recorded battles depend on how many draws each of these makes.

/// One draw.
bool RandomPercent(Random& random, double percent);
/// Raises `value` by between a half and one and a half times `factor`. One draw, or none for a factor of 0.
float RandomFactor(Random& random, float value, float factor);

/// Shuffles with one draw for each element, always over the whole length.
template <class List>
void RandomList(Random& random, List& list) {
    for (int i = Count(list) - 1; i >= 0; --i) {
        std::iter_swap(list.begin() + random.Next(Count(list)), list.begin() + i);
    }
}

/// One draw. Throws for an empty list.
template <class List>
decltype(auto) GetRandomInArray(const List& list, Random& random) {
    return At(list, random.Next(Count(list)));
}

// Copies made by the elements' own `Clone()`. Absent stays absent, and a clone of another class throws.

template <class T>
Ref<T> TryClone(const Ref<T>& source) {
    return source ? Cast<T>(source->Clone()) : Ref<T>();
}

template <class List>
List CloneList(List list) {
    for (auto& item : list) item = TryClone(item);
    return list;
}

template <class List>
std::optional<List> CloneList(const std::optional<List>& list) {
    return list ? std::optional<List>(CloneList(*list)) : std::nullopt;
}

template <class K, class V>
HashMap<K, V> CloneMap(const HashMap<K, V>& map) {
    HashMap<K, V> copy;
    for (const auto& [key, value] : map) copy.Put(key, TryClone(value));
    return copy;
}

// Text

/// Malformed bytes become U+FFFD; a byte-order mark stays in the text.
std::string DecodeUTF8(ByteView data);
/// Two lower-case digits a byte.
std::string ToHexString(ByteView data);
/// Two upper-case digits a byte.
std::string BinToHex(ByteView bin);
/// An odd number of digits is read with a 0 in front. Throws `FormatException` for any other character.
Bytes HexToBin(std::string_view hex);
/// "12.500m" is 12 MiB and 500 KiB: what follows the point counts the next smaller unit.
std::string ToBytesSizeString(std::int64_t bytes);

/// Fills in YY (four digits), MM, DD, hh, mm and ss.
std::string FormatTime(DateTime time, std::string_view format);
/// Fills in hh (as many digits as it takes), mm and ss.
std::string FormatTime(std::int64_t seconds, std::string_view format);

/// `split` comes before `suffix`: "[a,][b]".
template <class List>
std::string ListToString(const List& list, std::string_view split = ", ", std::string_view prefix = "",
                         std::string_view suffix = "") {
    std::string text;
    std::size_t left = std::size(list);
    for (const auto& item : list)
        text.append(prefix).append(ToText(item)).append(--left > 0 ? split : "").append(suffix);
    return text;
}

template <class Map>
std::string MapToString(const Map& map, std::string_view kv_split, std::string_view line_split,
                        std::string_view prefix = "", std::string_view suffix = "") {
    std::string text;
    std::size_t left = map.size();
    for (const auto& [key, value] : map) {
        text.append(prefix).append(ToText(key)).append(kv_split).append(ToText(value)).append(suffix);
        if (--left > 0) text += line_split;
    }
    return text;
}

// Collections

template <class Source, class Destination>
void ArrayCopy(const Source& source, Destination& destination) {
    destination.insert(destination.end(), std::begin(source), std::end(source));
}

template <class List>
List ArrayLink(List a, const List& b) {
    ArrayCopy(b, a);
    return a;
}

/// The element nearest to `index`; a default one for an empty list.
template <class List>
typename List::value_type GetMinOrMax(const List& list, int index) {
    if (list.empty()) return {};
    return list[static_cast<std::size_t>(std::clamp(index, 0, Count(list) - 1))];
}

/// Tests every element, last first, before it removes any. Each hit then takes out the first element equal to it.
template <class List, std::predicate<const typename List::value_type&> TestRemove>
void RemoveAll(List& list, TestRemove test) {
    std::vector<typename List::value_type> hits;
    std::copy_if(list.rbegin(), list.rend(), std::back_inserter(hits), test);
    for (auto hit = hits.rbegin(); hit != hits.rend(); ++hit) {
        if (const auto found = std::ranges::find(list, *hit); found != list.end()) list.erase(found);
    }
}

/// Removes the elements that `unwanted` holds, except empty references.
template <class List>
List& RemoveAll(List& list, const List& unwanted) {
    RemoveAll(list, [&](const typename List::value_type& item) {
        if constexpr (requires { item.get(); } || std::is_pointer_v<typename List::value_type>) {
            if (!item) return false;
        }
        return std::ranges::find(unwanted, item) != unwanted.end();
    });
    return list;
}

// Arrays of several dimensions, whose lengths are `ranks`. The last index varies fastest.

/// The flat index. Bounds are not checked.
int GetArrayTotalIndex(std::span<const int> ranks, std::span<const int> indices);
/// The index in each dimension. Bounds are checked only beyond four dimensions.
std::vector<int> GetArrayRankIndex(std::span<const int> ranks, int total_index);
/// The same, always checked.
std::vector<int> GetArrayIndex(std::span<const int> ranks, int index);

}  // namespace tarvex::CUtils
