#pragma once

#include <limits>
#include <optional>
#include <string_view>
#include <type_traits>

#include "core/io/external_fields.h"
#include "zone/model/geometry/vector2.h"

// For the source files that give messages their binary bodies. A fixed list of fields needs only
// TARVEX_EXTERNAL_FIELDS; this file adds bodies with conditions, and the encodings that only messages use.

/// Defines Class::WriteExternal and Class::ReadExternal from the block that follows, which runs in both directions.
/// In it `m` is the message (a `Self`, const when writing), and `fields(...)` writes or reads its arguments:
///
///     TARVEX_CONDITIONAL_BODY(UnitLaunchBuffEvent) {
///         fields(m.object_id, m.bitMask);
///         if (!m.IsEquip()) fields(m.buffTimeMS);
///     }
#define TARVEX_CONDITIONAL_BODY(Class)                                                       \
    template <class Self, class Fields>                                                      \
    static void Transfer##Class(Self& m, Fields fields);                                     \
    void Class::WriteExternal(::tarvex::IOutputStream& output) const {                       \
        Transfer##Class(*this, [&output](const auto&... values) { output.Put(values...); }); \
    }                                                                                        \
    void Class::ReadExternal(::tarvex::IInputStream& input) {                                \
        Transfer##Class(*this, [&input](auto&&... values) { input.Get(values...); });        \
    }                                                                                        \
    template <class Self, class Fields>                                                      \
    static void Transfer##Class(Self& m, Fields fields)

// More adapters for field lists, like those of external_fields.h.
namespace tarvex::wire {

/// The MessageID of a message.
template <class T>
struct IdOf {
    explicit IdOf(T& message) : message(message) {}
    void WriteExternal(IOutputStream& output) const { output.Put(message.MessageID()); }
    void ReadExternal(IInputStream& input) { message.SetMessageID(input.Read<int32_t>()); }
    T& message;
};

/// An enumeration as a plain byte, which keeps values that have no name.
template <class T>
struct Byte {
    explicit Byte(T& value) : value(value) {}
    void WriteExternal(IOutputStream& output) const { output.PutEnum8(value); }
    void ReadExternal(IInputStream& input) { value = static_cast<std::remove_const_t<T>>(input.Read<uint8_t>()); }
    T& value;
};

/// An optional point that a flag has announced, so it has to be there.
template <class T>
struct Point {
    explicit Point(T& point) : point(point) {}
    void WriteExternal(IOutputStream& output) const { output.Put(Require(point ? &*point : nullptr)); }
    void ReadExternal(IInputStream& input) { point = input.Read<zone::Vector2>(); }
    T& point;
};

}  // namespace tarvex::wire

namespace tarvex::zone {

[[noreturn]] void ThrowCountOverflow(std::string_view what, size_t size);

/// The size of a list as a narrow count field. Throws OverflowException when it does not fit.
template <class Field, class List>
Field NarrowCount(const List& list, std::string_view what) {
    if (list.size() > std::numeric_limits<Field>::max()) ThrowCountOverflow(what, list.size());
    return static_cast<Field>(list.size());
}

}  // namespace tarvex::zone
