#pragma once

#include <string>
#include <type_traits>
#include <vector>

#include "core/util/hash_map.h"
#include "zone/sim/support/kept_value.h"

namespace tarvex::zone {

namespace ClientStruct {
struct ZoneEnvironmentVar;
}

/// One named variable of a scene or a unit.
struct EnvironmentVar {
    /// Sends every change of every variable to the clients.
    static inline bool ALWAYS_SYNC_ENVIRONMENT_VAR = false;

    std::string Key;
    bool SyncToClient = false;
    KeptValue Value;
};

/// The variables of one scene or unit, in order of creation. It decides which changes clients must hear of; the
/// owner tells them. An empty key names no variable.
class EnvironmentVarMap {
public:
    /// Creates the variable or, if it exists, does `Set` and ignores `syncToClient`. True: tell the clients.
    [[nodiscard]] bool Add(const std::string& key, const Value& value, bool syncToClient);
    /// Does nothing for an unknown key. True: tell the clients. Only an equal text and the very object that the
    /// variable already holds count as no change, so a number always is one.
    [[nodiscard]] bool Set(const std::string& key, const Value& value);

    /// Null for an unknown key.
    Value Get(const std::string& key) const;

    /// The value if it is exactly a `T`, else the default of `T`. `T` is bool, int, float, std::string, Value, or a
    /// pointer to an `Object` class.
    template <class T>
    T GetAs(const std::string& key) const {
        const Value value = Get(key);
        if constexpr (std::is_same_v<T, Value>) {
            return value;
        } else if constexpr (std::is_pointer_v<T>) {
            return dynamic_cast<T>(value.ToObject());
        } else {
            return PlainOrDefault<T>(value);
        }
    }

    /// For a client that joins.
    std::vector<ClientStruct::ZoneEnvironmentVar> Snapshot() const;
    void Clear() { vars_.Clear(); }

private:
    template <class T>
    static T PlainOrDefault(const Value& value);

    HashMap<std::string, EnvironmentVar> vars_;
};

}  // namespace tarvex::zone
