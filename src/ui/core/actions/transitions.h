#pragma once

namespace tarvex::ui {

/// The easing curves of timed actions. They are plain numbers because scripts pass them as such.
struct Transitions {
    static constexpr int LINEAR = 0;
    static constexpr int EASE_IN = 1;
    static constexpr int EASE_OUT = 2;
    static constexpr int EASE_IN_OUT = 3;
    static constexpr int EASE_OUT_IN = 4;
    static constexpr int EASE_IN_BACK = 5;
    static constexpr int EASE_OUT_BACK = 6;
    static constexpr int EASE_IN_OUT_BACK = 7;
    static constexpr int EASE_OUT_IN_BACK = 8;
    static constexpr int EASE_IN_ELASTIC = 9;
    static constexpr int EASE_OUT_ELASTIC = 10;
    static constexpr int EASE_IN_OUT_ELASTIC = 11;
    static constexpr int EASE_OUT_IN_ELASTIC = 12;
    static constexpr int EASE_IN_BOUNCE = 13;
    static constexpr int EASE_OUT_BOUNCE = 14;
    static constexpr int EASE_IN_OUT_BOUNCE = 15;
    static constexpr int EASE_OUT_IN_BOUNCE = 16;

    /// Curve `type` at `value`, normally 0..1. An unknown type is linear.
    static float GetTransitionValue(int type, float value);
};

}  // namespace tarvex::ui
