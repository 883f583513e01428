#pragma once

#include "core/reflection/describe.h"
#include "game/battle/modes/battle_mgr.h"

namespace tarvex::battle {

/// Adds the ways into a battle to what scripts see of the manager.
void DescribeEntries(Class<BattleMgr, engine::Component>& manager);

}  // namespace tarvex::battle
