#pragma once

#include <algorithm>
#include <mutex>
#include <random>
#include <string>
#include <vector>

#include <fmt/format.h>

namespace tarvex::server {

/// The login service's name for the one player.
inline constexpr const char* kAccount = "10001";

/// Secrets that have been handed out. They stay good until the server ends, or a login ends them. Any thread may call
/// it.
class Tokens {
public:
    std::string Issue() {
        const std::lock_guard lock(mutex_);
        std::string token;
        for (int word = 0; word < 4; ++word) token += fmt::format("{:08x}", entropy_());
        return issued_.emplace_back(token);
    }

    bool Accepts(const std::string& token) const {
        const std::lock_guard lock(mutex_);
        return std::ranges::find(issued_, token) != issued_.end();
    }

    /// Accepts it for a login, which ends all that were handed out before it: a client that another has replaced could
    /// otherwise come back by itself. The token stays good, because the answer may be lost.
    bool LogIn(const std::string& token) {
        const std::lock_guard lock(mutex_);
        const auto found = std::ranges::find(issued_, token);
        if (found == issued_.end()) return false;
        issued_.erase(issued_.begin(), found);
        return true;
    }

private:
    mutable std::mutex mutex_;
    std::random_device entropy_;
    /// The oldest first.
    std::vector<std::string> issued_;
};

}  // namespace tarvex::server
