#pragma once

#include <utility>

namespace tarvex {

/// While one of these lives, resources that this thread loads come from the game's packages and built-in resources, or
/// from the folder that stands in for them in developer mode, and from no other file of the machine. It is for names
/// that come from outside, such as those in a notice's markup.
class PackagedOnly {
public:
    PackagedOnly() = default;
    PackagedOnly(const PackagedOnly&) = delete;
    ~PackagedOnly() { active_ = wasActive_; }

    static bool IsActive() { return active_; }

private:
    static inline thread_local bool active_ = false;
    const bool wasActive_ = std::exchange(active_, true);
};

}  // namespace tarvex
