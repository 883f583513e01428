#pragma once

#include <cstdint>

namespace tarvex::engine {

/// The clocks of the frame loop, in seconds. Scaled time follows `Scale`; unscaled time ignores it; both stand still
/// during a frame. Frame thread only.
class Time {
public:
    static constexpr float kMaxScale = 100;
    /// A longer frame (a stall, a debugger) counts as this long, so that the game does not jump.
    static constexpr float kLongestFrame = 1.0f / 3;
    /// Moments closer than this count as the same.
    static constexpr float kSlack = 1e-5f;

    /// The scaled length of this frame; inside a fixed step, the length of that step.
    static float Delta();
    static float UnscaledDelta();
    /// Scaled time since the engine started.
    static double Now();
    /// Whether scaled time has come to `moment`, forgiving the rounding of the frames that add up to it.
    static bool HasReached(double moment);
    static double UnscaledNow();
    /// Time since the engine started, stalls included. It also moves during a frame, unless frames are simulated.
    static double RealNow();
    /// The number of frames begun.
    static int64_t FrameCount();

    static float Scale();
    /// Takes effect in the next frame. Limited to 0..kMaxScale.
    static void SetScale(float scale);

    /// The scaled time between two fixed steps.
    static float FixedDelta();
    static void SetFixedDelta(float seconds);

    /// The frames a second that the loop aims for.
    static int FrameRate();
    /// A rate of 0 or less brings the default back.
    static void SetFrameRate(int framesPerSecond);

private:
    friend class Engine;

    static void Reset();
    static void BeginFrame(float realSeconds, bool simulated);
    /// Enters the next fixed step of this frame; false when none is left.
    static bool NextFixedStep();
};

}  // namespace tarvex::engine
