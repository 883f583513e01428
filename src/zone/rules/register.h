#pragma once

namespace tarvex::battle {

/// Describes every class of the battle rules, and of the zone below them. Harmless to repeat. Making a
/// `TarvexZoneFactory` calls it.
void RegisterBattleRules();

}  // namespace tarvex::battle
