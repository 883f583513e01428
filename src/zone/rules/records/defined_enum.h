#pragma once

#include "core/io/object_stream.h"

namespace tarvex::battle {

/// An adapter for field lists: a described enumeration in four bytes. Reading a value that no member has leaves the
/// field as it is.
template <class T>
struct DefinedEnum32 {
    explicit DefinedEnum32(T& value) : value(value) {}
    void WriteExternal(IOutputStream& output) const { output.Put(static_cast<std::int32_t>(value)); }
    void ReadExternal(IInputStream& input) {
        const auto stored = input.Read<std::int32_t>();
        if (TypeOf<T>().FindEnumerator(stored)) value = static_cast<T>(stored);
    }
    T& value;
};

}  // namespace tarvex::battle
