#pragma once

#include <cstdint>

namespace tarvex::zone {

class InstanceZoneObject;

/// What one movement step ran into: a set of MOVE_RESULT bits, and the object in the way, if any.
struct MoveBlockResult {
    static constexpr uint8_t MOVE_RESULT_ARRIVED = 0x01;
    static constexpr uint8_t MOVE_RESULT_BLOCK_OBJ = 0x02;
    static constexpr uint8_t MOVE_RESULT_BLOCK_MAP = 0x04;
    static constexpr uint8_t MOVE_RESULT_MIN_STEP = 0x08;  ///< The step was shorter than the minimum step.
    static constexpr uint8_t MOVE_RESULT_TOUCH_MAP_X = 0x10;
    static constexpr uint8_t MOVE_RESULT_TOUCH_MAP_Y = 0x20;
    static constexpr uint8_t MOVE_RESULT_HOLD = 0x40;    ///< The mover is holding still.
    static constexpr uint8_t MOVE_RESULT_NO_WAY = 0x80;  ///< No path leads to the target.

    static constexpr uint8_t MOVE_RESULT_TOUCH_MAP_ALL = MOVE_RESULT_TOUCH_MAP_X | MOVE_RESULT_TOUCH_MAP_Y;
    static constexpr uint8_t MOVE_RESULT_BLOCK_ANY = MOVE_RESULT_BLOCK_OBJ | MOVE_RESULT_BLOCK_MAP;
    static constexpr uint8_t MOVE_RESULT_MOVE_END = MOVE_RESULT_ARRIVED | MOVE_RESULT_BLOCK_ANY | MOVE_RESULT_NO_WAY;

    uint8_t result = 0;
    InstanceZoneObject* obj = nullptr;

    bool HasAny(uint8_t bits) const { return (result & bits) != 0; }
};

}  // namespace tarvex::zone
