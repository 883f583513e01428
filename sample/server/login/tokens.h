#pragma once

#include <mutex>
#include <random>
#include <set>
#include <string>

#include <fmt/format.h>

namespace tarvex::server {

/// The login service's name for the one player.
inline constexpr const char* kAccount = "10001";

/// Secrets that have been handed out. They stay good until the server ends. Any thread may call it.
class Tokens {
public:
    std::string Issue() {
        const std::lock_guard lock(mutex_);
        std::string token;
        for (int word = 0; word < 4; ++word) token += fmt::format("{:08x}", entropy_());
        return *issued_.insert(token).first;
    }

    bool Accepts(const std::string& token) const {
        const std::lock_guard lock(mutex_);
        return issued_.contains(token);
    }

private:
    mutable std::mutex mutex_;
    std::random_device entropy_;
    std::set<std::string> issued_;
};

}  // namespace tarvex::server
