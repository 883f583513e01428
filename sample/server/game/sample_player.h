#pragma once

#include <role.h>

namespace tarvex::server {

namespace wire = com::Tarvex::Protocol;

/// The player, who owns some of all that the sample's "config.db" has. A new role is the same, but has no name and has
/// completed no tutorial step.
wire::RoleView SamplePlayer(bool newRole);
/// Two stages into the first chapter.
wire::BigCopyView SampleProgress();

/// What it takes to get from a level to the next, as the sample's table has it.
constexpr int ExpToLevelUp(int level) {
    return 50 * level;
}

}  // namespace tarvex::server
