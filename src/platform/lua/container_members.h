#pragma once

#include <string_view>

#include "core/reflection/value.h"

namespace tarvex::lua {

/// A method that scripts find on every list and array, every map, or every event.
struct ContainerMethod {
    std::string_view name;
    size_t parameterCount;
    Value (*body)(const Value& self, Arguments arguments);

    Value Call(const Value& self, Arguments arguments) const;
};

/// Whether it is a list or a map of plain pointers.
bool HoldsPointers(const Type& container);

/// The class of a list's `First` and `Last`.
void DescribeListNode();

const ContainerMethod* FindContainerMethod(const Type& type, const Value& key);

Value CountOf(const Value& container);
/// `container[key]`: an element, the count under "Count" or "Length", or a node under "First" or "Last".
Value ReadContainer(const Value& container, const Value& key);
void WriteContainer(const Value& container, const Value& key, const Value& item);

}  // namespace tarvex::lua
