#pragma once

#include "core/reflection/object.h"

namespace tarvex::zone {

/// The engine's tuning constants, stored as "config.xml" in a data root. XML only: it has no binary form.
class Config : public Object {
public:
    int SYSTEM_FPS = 30;  ///< Simulation ticks per second on a server.
    float GLOBAL_GRAVITY = 9.8f;
    float CLIENT_UNIT_MOVE_MODIFY_MAX_RANGE = 10;  ///< A client snaps a unit that has drifted further than this.
    float OBJECT_MOVE_TO_MIN_STEP_SEC = 0.3f;      ///< Units slower than this stand still.
    bool OBJECT_NONE_TOUCH = false;                ///< Turns all unit collisions off.
    bool PLAYER_NONE_TOUCH = false;                ///< Turns collisions off for players.
    float PET_FOLLOW_DISTANCE_MIN = 1;             ///< A following pet halts at this distance.
    float PET_FOLLOW_DISTANCE_MAX = 5;             ///< A waiting pet sets off at this distance.
    float UNIT_TURN_SPEED_SEC = 3.14f;             ///< Radians per second.
    // These five: the flight of a unit knocked up, as in `StartMove`.
    float OBJECT_DAMAGE_FLY_ZSPEED_SEC = 10;
    float OBJECT_DAMAGE_FLY_SPEED_SEC = 10;
    float OBJECT_DAMAGE_FLY_SPEED_ADD = 0;
    float OBJECT_DAMAGE_FLY_SPEED_ACC = 0;
    float OBJECT_DAMAGE_FLY_ARGS_FACTOR_PCT = 0;
    int OBJECT_DAMAGE_TIME_MS = 1000;              ///< Hit state when neither attack nor unit gives a time.
    int AI_FOLLOW_AND_ATTACK_HOLD_TIME_MS = 1000;  ///< Between decisions to chase, so that units do not jitter.
    int AI_VIEW_TRIGGER_CHECK_TIME_MS = 1000;      ///< Between looks around.
    int AI_MOVE_AI_HOLD_TIME_MS = 1000;            ///< Between decisions on the move.
    bool AI_MOVE_ON_BLOCK_BYPASS = true;           ///< Walk around a unit in the way; otherwise push past it.

    static void Describe();
};

}  // namespace tarvex::zone
