#pragma once

namespace tarvex::battle {

/// Describes the battle state, the formulas, the buff kinds and what else of them scripts reach.
void RegisterCombatTypes();

}  // namespace tarvex::battle
