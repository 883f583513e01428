#pragma once

namespace tarvex::zone {

/// Describes every class that the rules of a scene file may name.
void RegisterRuleTypes();

}  // namespace tarvex::zone
