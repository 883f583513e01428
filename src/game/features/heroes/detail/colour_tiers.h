#pragma once

#include <cstdint>
#include <string>

// How the hero pages colour and name the tiers 0 to 4 of heroes and relations. Any other counts as 0. Scripts reach
// these as statics of `TabUIHeroValue`.
namespace tarvex::game {

/// As RGBA.
uint32_t GetColorByLevel(int level);
/// As the AARRGGBB of markup.
std::string GetColorStrByLevel(int level);
std::string GetTipByLevel(int level);
/// What stands before the name of a hero of that tier.
std::string GetExtraStr(int level);

}  // namespace tarvex::game
