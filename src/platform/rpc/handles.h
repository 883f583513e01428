#pragma once

#include <memory>
#include <unordered_map>

#include "platform/rpc/ice_manager.h"

namespace tarvex::icemanager {

/// One series for all kinds of object, so that a handle of one kind never finds another.
inline IceHandle NextHandle() {
    static IceHandle last = 0;
    return ++last;
}

/// The objects of one kind that the caller knows by handle. Caller's thread only.
template <class T>
class Handles {
public:
    /// `owner` is the session with which the object is freed.
    static IceHandle Add(std::shared_ptr<T> object, IceHandle owner = 0) {
        return Entries().emplace(NextHandle(), Entry{std::move(object), owner}).first->first;
    }

    static std::shared_ptr<T> Find(IceHandle handle) {
        const auto found = Entries().find(handle);
        return found == Entries().end() ? nullptr : found->second.object;
    }

    /// 0 when it has none or does not exist.
    static IceHandle OwnerOf(IceHandle handle) {
        const auto found = Entries().find(handle);
        return found == Entries().end() ? 0 : found->second.owner;
    }

    static void Remove(IceHandle handle) { Entries().erase(handle); }
    static void RemoveAllOf(IceHandle owner) {
        std::erase_if(Entries(), [owner](const auto& entry) { return entry.second.owner == owner; });
    }

private:
    struct Entry {
        std::shared_ptr<T> object;
        IceHandle owner;
    };

    // Never destroyed: the caller's own statics may still disconnect at exit.
    static std::unordered_map<IceHandle, Entry>& Entries() {
        static auto* entries = new std::unordered_map<IceHandle, Entry>();
        return *entries;
    }
};

/// A handle that lasts for one callback.
template <class T>
class Lent {
public:
    explicit Lent(T object) : handle_(Handles<T>::Add(std::make_shared<T>(std::move(object)))) {}
    Lent(const Lent&) = delete;
    Lent& operator=(const Lent&) = delete;
    ~Lent() { Handles<T>::Remove(handle_); }

    operator IceHandle() const { return handle_; }

private:
    IceHandle handle_;
};

}  // namespace tarvex::icemanager
