#pragma once

#include <string>
#include <vector>

namespace tarvex::ui {

/// Counts the objects of one class that are neither disposed nor destroyed, and lists those made while listing was
/// switched on, so that the developer overlay can show leaks.
template <class T>
class LiveInstances {
public:
    static void Add(T* object, bool listed) {
        ++count_;
        if (listed) list_.push_back(object);
    }

    static void Remove(T* object) {
        --count_;
        std::erase(list_, object);
    }

    static int Count() { return count_; }
    static const std::vector<T*>& List() { return list_; }

    /// One line per listed object, newest first.
    template <class NameOf>
    static std::string Dump(NameOf nameOf) {
        std::string text;
        for (auto it = list_.rbegin(); it != list_.rend(); ++it) text += nameOf(**it) + "\r\n";
        return text;
    }

private:
    static inline int count_ = 0;
    static constinit inline std::vector<T*> list_;
};

}  // namespace tarvex::ui
