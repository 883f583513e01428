#pragma once

#include <cstdint>

namespace tarvex::zone {

/// The coarse activity of a unit, as clients are told it. Objects that are not units report Pause.
enum class UnitActionStatus : uint8_t { Pause, Idle, Move, Skill, Damage, Dead, Stun, Pick };

/// How much of its own unit's behaviour a client works out ahead of the zone.
enum class SyncMode : uint8_t { ForceByServer, PreMoveByClient_SkillByServer, MoveByClient_PreSkillByClient };

enum class SyncUnitType : uint8_t { Unit = 1, Spell, Item };

enum class ChatMessageType : uint8_t {
    SystemToAll,
    SystemToForce,
    SystemToPlayer,
    PlayerToAll,
    PlayerToForce,
    PlayerToPlayer
};

}  // namespace tarvex::zone
