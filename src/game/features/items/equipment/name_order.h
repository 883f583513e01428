#pragma once

#include <string>

namespace tarvex::game {

/// Orders as a dictionary does: letters whatever their case and accents, and Chinese characters by their sound.
bool IsNameBefore(const std::string& a, const std::string& b);

}  // namespace tarvex::game
