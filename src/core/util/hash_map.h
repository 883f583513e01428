#pragma once

#include <algorithm>
#include <cstddef>
#include <functional>
#include <initializer_list>
#include <iterator>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "core/util/error.h"

namespace tarvex {

/// The map of the whole client. It walks in slot order, and a new entry takes the most recently freed slot; without
/// removals that is insertion order. Battles depend on this order.
///
/// Iterators stay usable while entries come and go. Pointers and references to entries last until the next insertion.
template <class K, class V, class Hash = std::hash<K>, class Equal = std::equal_to<K>>
class HashMap {
    template <class Map, class Entry>
    class Iterator;

public:
    using key_type = K;
    using mapped_type = V;
    using value_type = std::pair<const K, V>;
    using iterator = Iterator<HashMap, value_type>;
    using const_iterator = Iterator<const HashMap, const value_type>;

    HashMap() = default;
    HashMap(std::initializer_list<value_type> entries) {
        for (const auto& [key, value] : entries) Put(key, value);
    }
    /// The copy walks in the same order but has no free slots.
    HashMap(const HashMap& other) {
        for (const auto& [key, value] : other) Put(key, value);
    }
    HashMap(HashMap&& other) noexcept { swap(other); }
    HashMap& operator=(HashMap other) noexcept {
        swap(other);
        return *this;
    }

    /// The value, or a default one when the key is absent.
    V Get(const K& key) const {
        const V* value = Find(key);
        return value ? *value : V();
    }

    const V* Find(const K& key) const {
        const int slot = SlotOf(key);
        return slot == kNone ? nullptr : &slots_[slot].entry->second;
    }
    V* Find(const K& key) { return const_cast<V*>(std::as_const(*this).Find(key)); }

    /// Throws `OutOfRangeException` when the key is absent.
    const V& At(const K& key) const {
        if (const V* value = Find(key)) return *value;
        throw OutOfRangeException("The key is not in the map" + KeyText(key));
    }
    V& At(const K& key) { return const_cast<V&>(std::as_const(*this).At(key)); }

    bool ContainsKey(const K& key) const { return SlotOf(key) != kNone; }

    /// Inserts, or replaces the value in its slot.
    V& Put(K key, V value) {
        V* existing = Find(key);
        return existing ? *existing = std::move(value) : Insert(std::move(key), std::move(value));
    }

    /// Inserts; throws `ArgumentException` when the key is there already.
    V& Add(K key, V value) {
        if (ContainsKey(key)) throw ArgumentException("The key is in the map already" + KeyText(key));
        return Insert(std::move(key), std::move(value));
    }

    /// The value, inserting a default one first when the key is absent.
    V& operator[](const K& key) {
        V* existing = Find(key);
        return existing ? *existing : Insert(key, V());
    }

    bool Remove(const K& key) { return Take(key).has_value(); }

    /// Removes the entry and gives its value, or a default one when the key is absent.
    V RemoveByKey(const K& key) {
        std::optional<V> value = Take(key);
        return value ? std::move(*value) : V();
    }

    /// The map is empty before the first value is destroyed.
    void Clear() { HashMap().swap(*this); }

    /// Snapshots in walking order.
    std::vector<K> Keys() const {
        std::vector<K> keys;
        keys.reserve(size());
        for (const auto& entry : *this) keys.push_back(entry.first);
        return keys;
    }
    std::vector<V> Values() const {
        std::vector<V> values;
        values.reserve(size());
        for (const auto& entry : *this) values.push_back(entry.second);
        return values;
    }

    int Count() const { return count_; }
    std::size_t size() const { return static_cast<std::size_t>(count_); }
    bool empty() const { return count_ == 0; }
    std::size_t SlotCount() const { return slots_.size(); }

    iterator begin() { return {this, 0}; }
    iterator end() { return {this, kEnd}; }
    const_iterator begin() const { return {this, 0}; }
    const_iterator end() const { return {this, kEnd}; }
    /// For walking on from an entry; `end()` when the key is absent.
    const_iterator find(const K& key) const {
        const int slot = SlotOf(key);
        return slot == kNone ? end() : const_iterator(this, slot);
    }

    void swap(HashMap& other) noexcept {
        slots_.swap(other.slots_);
        buckets_.swap(other.buckets_);
        std::swap(firstFree_, other.firstFree_);
        std::swap(count_, other.count_);
    }

private:
    static constexpr int kNone = -1;
    static constexpr std::size_t kEnd = static_cast<std::size_t>(-1);
    static constexpr std::size_t kMinBuckets = 4;

    struct Slot {
        Slot() = default;
        // Spelt out so that a growing vector moves values instead of copying them.
        Slot(Slot&& other) noexcept : entry(std::move(other.entry)), next(other.next) {}

        std::optional<value_type> entry;
        int next = kNone;  ///< In the bucket's chain, or in the free list.
    };

    template <class Map, class Entry>
    class Iterator {
    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = std::remove_const_t<Entry>;
        using difference_type = std::ptrdiff_t;
        using pointer = Entry*;
        using reference = Entry&;

        Iterator() = default;
        Iterator(Map* map, std::size_t slot) : map_(map), slot_(slot) { SkipFree(); }

        Entry& operator*() const { return *map_->slots_[slot_].entry; }
        Entry* operator->() const { return &**this; }
        bool operator==(const Iterator& other) const { return slot_ == other.slot_; }
        /// Rises along the walk. An entry's is below `SlotCount()`; the end's is above all.
        std::size_t SlotIndex() const { return slot_; }

        Iterator& operator++() {
            ++slot_;
            SkipFree();
            return *this;
        }
        Iterator operator++(int) { return std::exchange(*this, {map_, slot_ + 1}); }

    private:
        void SkipFree() {
            const auto& slots = map_->slots_;
            while (slot_ < slots.size() && !slots[slot_].entry) ++slot_;
            if (slot_ >= slots.size()) slot_ = kEnd;
        }

        Map* map_ = nullptr;
        std::size_t slot_ = kEnd;
    };

    static std::string KeyText([[maybe_unused]] const K& key) {
        if constexpr (std::is_integral_v<K>) {
            return ": " + std::to_string(key);
        } else if constexpr (std::is_same_v<K, std::string>) {
            return ": " + key;
        } else {
            return {};
        }
    }

    std::size_t BucketOf(const K& key) const {
        // Integers and pointers hash to themselves; the multiplication spreads their patterns over the upper bits.
        return (Hash()(key) * 0x9E3779B97F4A7C15ull >> 32) & (buckets_.size() - 1);
    }

    int SlotOf(const K& key) const {
        if (count_ == 0) return kNone;
        int slot = buckets_[BucketOf(key)];
        while (slot != kNone && !Equal()(slots_[slot].entry->first, key)) slot = slots_[slot].next;
        return slot;
    }

    void Link(int slot) { slots_[slot].next = std::exchange(buckets_[BucketOf(slots_[slot].entry->first)], slot); }

    V& Insert(K key, V value) {
        if (firstFree_ == kNone) Grow();
        const int slot = firstFree_;
        slots_[slot].entry.emplace(std::move(key), std::move(value));
        firstFree_ = slots_[slot].next;
        Link(slot);
        ++count_;
        return slots_[slot].entry->second;
    }

    /// Adds one free slot. Only called when every slot is taken.
    void Grow() {
        if (slots_.size() == buckets_.size()) {
            buckets_.assign(std::max(kMinBuckets, 2 * buckets_.size()), kNone);
            for (int slot = 0; slot < count_; ++slot) Link(slot);
        }
        firstFree_ = count_;
        slots_.emplace_back();
    }

    /// The value outlives the bookkeeping, so its destructor may use the map.
    std::optional<V> Take(const K& key) {
        const int slot = SlotOf(key);
        if (slot == kNone) return std::nullopt;
        int* link = &buckets_[BucketOf(key)];
        while (*link != slot) link = &slots_[*link].next;
        *link = std::exchange(slots_[slot].next, std::exchange(firstFree_, slot));
        --count_;
        std::optional<V> value(std::in_place, std::move(slots_[slot].entry->second));
        slots_[slot].entry.reset();
        return value;
    }

    std::vector<Slot> slots_;
    std::vector<int> buckets_;
    int firstFree_ = kNone;
    int count_ = 0;
};

}  // namespace tarvex
