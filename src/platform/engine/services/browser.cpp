/*
 * Hands an address to SDL, which asks the system to open it, and logs SDL's reason on failure.
 */
#include "platform/engine/services/browser.h"

#include <SDL_error.h>
#include <SDL_misc.h>

#include "core/log/engine_log.h"

namespace tarvex::engine {

void OpenInBrowser(const std::string& url) {
    if (SDL_OpenURL(url.c_str()) != 0) EngineLog::Error(fmt::format("Cannot open {}: {}", url, SDL_GetError()));
}

}  // namespace tarvex::engine
