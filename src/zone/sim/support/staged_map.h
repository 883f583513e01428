#pragma once

#include <ranges>

#include "core/util/hash_map.h"

namespace tarvex::zone {

/// Objects by their `ID()`, with additions and removals held back until `Refresh`, so that both may happen while the
/// live ones are being walked. `Handle` is a pointer or a `Ref`. No id is ever staged both ways.
template <class Handle>
class StagedMap {
public:
    /// Cancels a staged removal of the id, and replaces a staged addition.
    void AddObject(Handle object) {
        const int id = object->ID();
        removing_.Remove(id);
        adding_.Put(id, std::move(object));
    }
    void ReplaceObject(Handle object) { AddObject(std::move(object)); }

    /// The staged addition; else the live object, even if its removal is staged; else none.
    Handle GetObject(int id) const {
        const Handle* staged = adding_.Find(id);
        return staged ? *staged : live_.Get(id);
    }
    bool ContainsObjectByKey(int id) const { return GetObject(id) != nullptr; }
    bool ContainsObject(const Handle& object) const { return ContainsObjectByKey(object->ID()); }
    bool IsRemoving(int id) const { return removing_.ContainsKey(id); }

    /// Stages the removal and cancels a staged addition. Gives what `GetObject` found.
    Handle RemoveObjectByKey(int id) {
        Handle found = GetObject(id);
        if (found) {
            removing_.Put(id, found);
            adding_.Remove(id);
        }
        return found;
    }
    bool RemoveObject(const Handle& object) { return RemoveObjectByKey(object->ID()) != nullptr; }

    /// Forgets what is staged, and stages the removal of everything live.
    void Clear() {
        adding_.Clear();
        removing_ = live_;
    }

    /// Adds before it removes, so a newcomer never takes a slot that the same refresh frees.
    void Refresh() {
        if (adding_.empty() && removing_.empty()) return;
        for (const auto& [id, object] : adding_) live_.Put(id, object);
        adding_.Clear();
        for (const auto& [id, object] : removing_) live_.Remove(id);
        removing_.Clear();
    }

    /// The live objects in slot order, without a copy.
    auto Values() const { return std::views::values(live_); }
    int Count() const { return live_.Count(); }

private:
    HashMap<int, Handle> live_;
    HashMap<int, Handle> adding_;
    HashMap<int, Handle> removing_;
};

}  // namespace tarvex::zone
