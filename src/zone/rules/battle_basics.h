#pragma once

#include <cstdint>

#include "core/util/random.h"

// What all battles have in common, with a screen or without one.

namespace tarvex::battle {

class TarvexScene;

/// The player's side, and the enemy's. Any other force is an enemy too.
inline constexpr std::uint8_t kOurForce = 0, kEnemyForce = 1;

/// How much of the field is in view.
inline constexpr float kFieldWidth = 16.03996f;
/// The zone's far edge. The screen counts the depth of the field from there.
inline constexpr int kZoneHeight = 20;
/// The width of a space cell, in terrain cells.
inline constexpr int kSplitDiv = 4;

/// Gives a new scene its measures.
void LayOutField(TarvexScene& scene, int zoneHeight = kZoneHeight);

/// Starts the battle's scripts afresh, with those that all skills build on.
void StartBattleScripts();

/// Makes the units' choices and the rules' rolls repeat themselves, as long as the clock does too. Whatever else the
/// seed is to decide can be drawn from the generator that this returns.
Random SeedBattle(int seed);

}  // namespace tarvex::battle
