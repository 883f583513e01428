#pragma once

#include <string>

namespace tarvex::engine {

/// The file of the font with Latin and Chinese glyphs: TARVEX_FONT if that is set, else where Debian installs it.
std::string SystemFontPath();

}  // namespace tarvex::engine
