/*
 * Follows Linux's link to the running executable, then climbs two levels: /a/bin/x gives /a.
 */
#include "core/util/install_folder.h"

namespace tarvex {

std::filesystem::path InstallFolder() {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
}

}  // namespace tarvex
