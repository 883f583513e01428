#pragma once

#include <string>

namespace tarvex::battle {

/// Raises the bus's `TipsEvent` for a unit's script command, "kind,unit id,value". A malformed one is only logged.
void RaiseFloatingTip(const std::string& command);

}  // namespace tarvex::battle
