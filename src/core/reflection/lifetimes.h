#pragma once

// How scripts get at what an object holds, and find out when it has ended. See platform/lua/README.md.

#include <functional>
#include <memory>

#include "core/reflection/value.h"

namespace tarvex {

/// Gives scripts the list or map itself where a description would give a copy:
///
///     .Method("GetEnemies", [](T& self) { return Live(self.GetEnemies()); })
///
/// It must stay where it is for as long as `self` lives. Scripts can then change it, so native code that calls them
/// while it walks the container must walk a copy.
template <class Container>
Container* Live(const Container& container) {
    return const_cast<Container*>(&container);
}
template <class Container>
void Live(const Container&&) = delete;

/// Marks a class whose objects are left with dangling pointers once they say `IsGone`. Such an object is then refused
/// as an argument too, and the lists and records inside it are gone with it.
struct UnsafeWhenGone {};

namespace detail {

/// An owner for `Value::Shared` that holds on to `kept`. The value is gone whenever `isGone` says so.
std::shared_ptr<const void> Tether(std::shared_ptr<const void> kept, std::function<bool()> isGone);
bool IsTether(const std::shared_ptr<const void>& owner);
/// Whether the owner is a tether that says so.
bool IsCut(const std::shared_ptr<const void>& owner);

/// The objects that a list, a map or a record refers to by plain pointers.
std::vector<Value> Pointees(const Value& value);

/// Throws for a value that is gone, unless it is an object that native code can still look at.
void RequireUsable(const Value& value);

}  // namespace detail

}  // namespace tarvex
