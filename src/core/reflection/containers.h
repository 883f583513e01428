#pragma once

#include <optional>
#include <vector>

#include "core/reflection/type.h"

namespace tarvex {

/// Whether a script would call the two equal: numbers are whenever their values are, whatever their types.
bool Matches(const Value& a, const Value& b);

/// Works on a list or array of any element type. Positions count from 0, row by row, and are checked; items are
/// converted on their way in. `At` copies records and containers out, while `ViewAt` refers to them where they lie and
/// is only good until the sequence changes.
class SequenceView {
public:
    /// Throws unless the value is a list or an array.
    explicit SequenceView(Value sequence);

    size_t Count() const;
    size_t Length(int dimension) const;
    Value At(size_t position) const;
    Value ViewAt(size_t position) const;
    void Set(size_t position, const Value& item) const;
    std::optional<size_t> IndexOf(const Value& item) const;

    // These throw for a fixed length or two dimensions.
    void Add(const Value& item) const { Insert(Count(), item); }
    void Insert(size_t position, const Value& item) const;
    void RemoveAt(size_t position) const;
    void Resize(size_t count) const;

private:
    void CheckPosition(size_t position, size_t limit) const;
    void Store(size_t position, const Value& converted) const;

    Value sequence_;
    const detail::SequenceOps* ops_;
};

/// The same for a map.
class MapView {
public:
    /// Throws unless the value is a map.
    explicit MapView(Value map);

    size_t Count() const;
    /// In the map's order.
    std::vector<Value> Keys() const;
    bool Contains(const Value& key) const;
    /// Null for an absent key.
    Value At(const Value& key) const;
    Value ViewAt(const Value& key) const;
    void Set(const Value& key, const Value& item) const;
    /// Whether the key was there.
    bool Remove(const Value& key) const;
    void Clear() const;

private:
    Value map_;
    const detail::MapOps* ops_;
};

/// Subscribes foreign functions to an event of any signature.
class EventView {
public:
    /// Throws unless the value is an event.
    explicit EventView(Value event);

    void Add(const Ref<Callable>& handler) const;
    void Remove(const Callable& handler) const;
    void Clear() const;

private:
    Value event_;
    const detail::EventOps* ops_;
};

/// Calls a value that is a `std::function` or a `Callable`.
Value CallFunction(const Value& function, Arguments arguments);

}  // namespace tarvex
