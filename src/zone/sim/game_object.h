#pragma once

#include <string>

#include "core/util/hash_map.h"
#include "zone/sim/support/kept_value.h"

namespace tarvex::zone {

/// A bag of named values, in which scenes and rules hang a designer's data on a zone, its objects and its flags.
class GameObject : public Object {
public:
    bool IsAttribute(const std::string& key) const { return attributes_.ContainsKey(key); }
    void SetAttribute(const std::string& key, Value value) { attributes_.Put(key, std::move(value)); }
    /// Null when the key was never set.
    Value GetAttribute(const std::string& key) const { return attributes_.Get(key).Get(); }

    // The same, by the names that scripts use.
    bool is_attribute(const std::string& key) const { return IsAttribute(key); }
    void set_attribute(const std::string& key, Value value) { SetAttribute(key, std::move(value)); }
    Value get_attribute(const std::string& key) const { return GetAttribute(key); }

    static void Describe();

protected:
    GameObject() = default;
    GameObject(const GameObject&) = delete;
    GameObject& operator=(const GameObject&) = delete;

    void ClearAttributes() { attributes_.Clear(); }

private:
    HashMap<std::string, KeptValue> attributes_;
};

}  // namespace tarvex::zone
