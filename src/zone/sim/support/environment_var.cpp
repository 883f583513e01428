/*
 * Stores named values and works out, on each write, whether clients need to hear of it. Add
 * creates an entry or hands over to Set, which compares the old value with the new one before
 * overwriting it. Reads go through Get, which turns a missing key into null, and the typed reads
 * build on that.
 */
#include "zone/sim/support/environment_var.h"

#include "core/reflection/convert.h"
#include "zone/model/messages/sync_messages.h"

namespace tarvex::zone {

namespace {

bool IsSame(const Value& a, const Value& b) {
    if (a.IsNull() || b.IsNull()) return a.IsNull() && b.IsNull();
    const auto *text = a.To<std::string>(), *other = b.To<std::string>();
    if (text && other) return *text == *other;
    if (a.IsGone() || b.IsGone()) return false;
    // Two values without an address must not match through their null addresses.
    return a.Address() && a.Address() == b.Address();
}

}  // namespace

bool EnvironmentVarMap::Add(const std::string& key, const Value& value, bool syncToClient) {
    // An empty key is never stored, so Set finds nothing and returns false.
    if (key.empty() || vars_.ContainsKey(key)) return Set(key, value);
    vars_.Put(key, {key, syncToClient, value});
    return syncToClient || EnvironmentVar::ALWAYS_SYNC_ENVIRONMENT_VAR;
}

bool EnvironmentVarMap::Set(const std::string& key, const Value& value) {
    EnvironmentVar* var = vars_.Find(key);
    if (!var) return false;
    // The comparison has to come before the assignment, which happens even when no sync is due.
    const bool sync =
        EnvironmentVar::ALWAYS_SYNC_ENVIRONMENT_VAR || (var->SyncToClient && !IsSame(var->Value.Get(), value));
    var->Value = value;
    return sync;
}

Value EnvironmentVarMap::Get(const std::string& key) const {
    const EnvironmentVar* var = vars_.Find(key);
    return var ? var->Value.Get() : Value();
}

template <class T>
T EnvironmentVarMap::PlainOrDefault(const Value& value) {
    // Types must be identical, with no conversion: an int 3 read as float gives 0.
    return !value.IsNull() && &value.GetType() == &TypeOf<T>() ? value.As<T>() : T();
}

// The header's GetAs calls this template without its body, so a type not instantiated here fails
// to link.
template bool EnvironmentVarMap::PlainOrDefault(const Value&);
template int EnvironmentVarMap::PlainOrDefault(const Value&);
template float EnvironmentVarMap::PlainOrDefault(const Value&);
template std::string EnvironmentVarMap::PlainOrDefault(const Value&);

// Includes variables whose SyncToClient is false.
std::vector<ClientStruct::ZoneEnvironmentVar> EnvironmentVarMap::Snapshot() const {
    std::vector<ClientStruct::ZoneEnvironmentVar> snapshot;
    for (const auto& [key, var] : vars_) snapshot.push_back({key, var.Value.Get()});
    return snapshot;
}

}  // namespace tarvex::zone
