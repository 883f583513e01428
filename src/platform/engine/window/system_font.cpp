/*
 * Picks a path without checking that the file exists; an empty TARVEX_FONT counts as unset.
 */
#include "platform/engine/window/system_font.h"

#include <cstdlib>

namespace tarvex::engine {

std::string SystemFontPath() {
    const char* chosen = std::getenv("TARVEX_FONT");
    return chosen && *chosen ? chosen : "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";
}

}  // namespace tarvex::engine
