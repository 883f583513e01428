#pragma once

#include <filesystem>

namespace tarvex {

/// Where the running program's folder lies, which is bin/ unless it is a test's. Beside it, lib/ holds the libraries
/// and share/tarvex/ the content that belong to the program: in the build folder and in an installation alike.
std::filesystem::path InstallFolder();

}  // namespace tarvex
