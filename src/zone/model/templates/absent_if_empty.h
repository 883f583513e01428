#pragma once

#include "core/io/external_fields.h"

namespace tarvex::wire {

/// A text or array of a template or scene that is absent until a designer fills it in. In memory absent is empty, so
/// empty is stored as absent.
template <class T>
struct AbsentIfEmpty {
    explicit AbsentIfEmpty(T& field) : field(field) {}
    void WriteExternal(IOutputStream& output) const {
        field.empty() ? output.Put(std::optional<std::remove_const_t<T>>()) : output.Put(field);
    }
    void ReadExternal(IInputStream& input) { input.Get(field); }
    T& field;
};

}  // namespace tarvex::wire
