#pragma once

#include <string>

namespace tarvex::engine {

/// Shows an address in the system's browser. A failure is logged.
void OpenInBrowser(const std::string& url);

}  // namespace tarvex::engine
