#pragma once

#include <string>

#include "server/rules/player.h"

namespace tarvex::server {

/// Keeps other servers away from a save file while it lives, since each would write over what the other has saved.
class SaveLock {
public:
    /// Throws when another server has it, or when nothing can be written there.
    explicit SaveLock(const std::string& path);
    ~SaveLock();
    SaveLock(const SaveLock&) = delete;
    SaveLock& operator=(const SaveLock&) = delete;

private:
    int file_ = -1;
};

/// Throws for anything but a whole player, as JSON.
Player ReadPlayer(const std::string& path);
/// Replaces the file in one step, so that a crash leaves either the old player or the new one.
void WritePlayer(const std::string& path, const Player& player);

}  // namespace tarvex::server
