/*
 * Holds all preferences as one JSON object in memory and writes them to a file as a whole. Changes
 * only mark the store, and saving does nothing without that mark, so it can be called often.
 * Opening replaces the entire store, including values set before it.
 */
#include "platform/engine/services/preferences.h"

#include <utility>

#include <nlohmann/json.hpp>

#include "core/io/file.h"
#include "core/log/engine_log.h"
#include "core/util/singleton.h"
#include "platform/engine/assets/fields.h"

namespace tarvex::engine {
namespace {

struct Store {
    std::string path;
    Json values = Json::object();
    bool changed = false;
};

Store& Stored() {
    return Singleton<Store>::Get();
}

// Checks the stored kind before converting, since the JSON library would turn an integer into a
// float without complaint. After SetInt of 3, GetFloat gives the fallback.
template <class T>
T Get(const std::string& key, const T& fallback, bool (Json::*isOfKind)() const noexcept) {
    const Json& values = Stored().values;
    const auto found = values.find(key);
    return found != values.end() && ((*found).*isOfKind)() ? found->get<T>() : fallback;
}

void Set(const std::string& key, Json value) {
    // A missing key is created as null, which equals no number or string, so a new key counts as a
    // change.
    Json& stored = Stored().values[key];
    // JSON equality treats 1 and 1.0 as equal. Without the second test, SetFloat of 1 after SetInt
    // of 1 would be dropped and GetFloat would keep giving the fallback.
    if (stored == value && stored.is_number_float() == value.is_number_float()) return;
    stored = std::move(value);
    Stored().changed = true;
}

}  // namespace

void Preferences::Open(const std::string& path) {
    Stored() = {.path = path};
    if (!File::Exists(path)) return;
    // With exceptions turned off, broken text gives a discarded value, which is not an object.
    Json values = Json::parse(File::ReadAllText(path), nullptr, false);
    if (values.is_object()) {
        Stored().values = std::move(values);
    } else {
        EngineLog::Warning("The preferences in " + path + " are broken; starting without them");
    }
}

void Preferences::Save() {
    Store& store = Stored();
    if (!store.changed || store.path.empty()) return;
    // Invalid UTF-8 is replaced instead of throwing, so one bad string does not block saving the
    // rest.
    const std::string text = store.values.dump(2, ' ', false, Json::error_handler_t::replace);
    File::ReplaceText(store.path, text, store.path + ".new");
    // Only now: what a full disk refuses is saved once there is room.
    store.changed = false;
}

int Preferences::GetInt(const std::string& key, int fallback) {
    return Get(key, fallback, &Json::is_number_integer);
}

float Preferences::GetFloat(const std::string& key, float fallback) {
    return Get(key, fallback, &Json::is_number_float);
}

std::string Preferences::GetString(const std::string& key, const std::string& fallback) {
    return Get(key, fallback, &Json::is_string);
}

void Preferences::SetInt(const std::string& key, int value) {
    Set(key, value);
}
void Preferences::SetFloat(const std::string& key, float value) {
    Set(key, value);
}
void Preferences::SetString(const std::string& key, const std::string& value) {
    Set(key, value);
}
bool Preferences::Has(const std::string& key) {
    return Stored().values.contains(key);
}
void Preferences::Remove(const std::string& key) {
    Stored().changed |= Stored().values.erase(key) > 0;
}

void Preferences::Clear() {
    Stored().values.clear();
    Stored().changed = true;
}

}  // namespace tarvex::engine
