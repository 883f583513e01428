#pragma once

namespace tarvex::zone {

/// Fires an event whose handlers end in a `bool& allow`. Each gets a fresh true, so none can overrule another.
template <class Hook, class... Args>
bool AllAgree(const Hook& hook, Args&... args) {
    bool agreed = true;
    hook.ForEach([&](const typename Hook::Handler& handler) {
        bool allow = true;
        handler(args..., allow);
        agreed = agreed && allow;
    });
    return agreed;
}

}  // namespace tarvex::zone
