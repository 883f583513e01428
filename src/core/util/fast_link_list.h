#pragma once

#include <cstddef>
#include <iterator>

namespace tarvex {

class FastLinkListBase;

/// Base of whatever a `FastLinkList` holds. A node is in at most one list, and leaves it when destroyed.
class FastLinkNode {
public:
    FastLinkNode(const FastLinkNode&) = delete;
    FastLinkNode& operator=(const FastLinkNode&) = delete;

    FastLinkNode* Prev() const { return prev_; }
    FastLinkNode* Next() const { return next_; }

protected:
    FastLinkNode() = default;
    ~FastLinkNode();

private:
    friend class FastLinkListBase;

    FastLinkListBase* list_ = nullptr;
    FastLinkNode* prev_ = nullptr;
    FastLinkNode* next_ = nullptr;
};

/// The part of `FastLinkList` that does not depend on the element type.
class FastLinkListBase {
public:
    FastLinkListBase(const FastLinkListBase&) = delete;
    FastLinkListBase& operator=(const FastLinkListBase&) = delete;

    int Count() const { return count_; }
    bool IsEmpty() const { return count_ == 0; }
    bool Contains(const FastLinkNode& node) const { return node.list_ == this; }
    /// Throws when the node is not in this list.
    void Remove(FastLinkNode& node);
    void Clear();

protected:
    FastLinkListBase() = default;
    ~FastLinkListBase() { Clear(); }

    void Append(FastLinkNode& node);

    FastLinkNode* head_ = nullptr;
    FastLinkNode* last_ = nullptr;

private:
    int count_ = 0;
};

/// A doubly linked list whose links lie in the elements, so that adding and removing allocate nothing. It does not own
/// them. Removing the element at which a walk stands ends that walk.
template <class T>
class FastLinkList : public FastLinkListBase {
public:
    struct Iterator {
        using value_type = T;
        using difference_type = std::ptrdiff_t;

        T& operator*() const { return static_cast<T&>(*node); }
        Iterator& operator++() {
            node = node->Next();
            return *this;
        }
        Iterator operator++(int) {
            const Iterator before = *this;
            ++*this;
            return before;
        }
        bool operator==(const Iterator&) const = default;

        FastLinkNode* node = nullptr;
    };

    T* Head() const { return static_cast<T*>(head_); }
    T* Last() const { return static_cast<T*>(last_); }
    /// Throws when the node is in a list already.
    void Add(T& node) { Append(node); }

    Iterator begin() const { return {head_}; }
    Iterator end() const { return {}; }
};

}  // namespace tarvex
