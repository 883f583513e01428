#include "game/data/login_scope.h"

#include <algorithm>
#include <vector>

#include "core/log/engine_log.h"

namespace tarvex::data {
namespace {

/// Like the descriptions of classes, these outlast a restart of the client.
std::vector<void (*)()>& Resets() {
    static std::vector<void (*)()> resets;
    return resets;
}

}  // namespace

void ResetAtLogin(void (*reset)()) {
    if (std::ranges::count(Resets(), reset) == 0) Resets().push_back(reset);
}

void ResetLoginScope() {
    // By index, since a reset may add another.
    for (size_t left = Resets().size(); left > 0; --left) CatchAndLog("Forgetting the last login", Resets()[left - 1]);
}

Multicast<>& PlayerLoaded() {
    struct Event : Multicast<> {};
    return Singleton<Event>::Get();
}

}  // namespace tarvex::data
