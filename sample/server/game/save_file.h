#pragma once

#include <string>

#include "server/rules/player.h"

namespace tarvex::server {

/// Throws for anything but a whole player, as JSON.
Player ParsePlayer(const std::string& text);
/// Replaces the file in one step, so that a crash leaves either the old player or the new one.
void WritePlayer(const std::string& path, const Player& player);

}  // namespace tarvex::server
