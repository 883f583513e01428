/*
 * Keeps the engine's clocks, which all live in one shared struct. BeginFrame advances them from
 * the real seconds that have passed and adds the scaled part to a debt. NextFixedStep then pays
 * off that debt one step at a time and has to be called until it returns false, since Delta gives
 * the fixed step's length until then.
 */
#include "platform/engine/time.h"

#include <algorithm>
#include <chrono>
#include <optional>

#include "core/util/singleton.h"

namespace tarvex::engine {
namespace {

using SteadyClock = std::chrono::steady_clock;

constexpr int kDefaultFrameRate = 60;
constexpr float kDefaultFixedDelta = 0.02f;
constexpr float kShortestFixedDelta = 0.0001f;

struct Clocks {
    float delta = 0;
    float unscaledDelta = 0;
    double now = 0;
    double unscaledNow = 0;
    double realAtFrameStart = 0;
    std::optional<SteadyClock::time_point> frameStart;  // none while frames are simulated
    int64_t frameCount = 0;
    float scale = 1;
    float fixedDelta = kDefaultFixedDelta;
    // What is left carries over: a frame of 0.05 s with steps of 0.02 s runs two and leaves 0.01
    // s.
    double owedToFixedSteps = 0;
    bool inFixedStep = false;
    int frameRate = kDefaultFrameRate;
};

Clocks& TheClocks() {
    return Singleton<Clocks>::Get();
}

/// Like std::clamp, but NaN gives `low`.
float Limit(float value, float low, float high) {
    return value > low ? std::min(value, high) : low;
}

}  // namespace

float Time::Delta() {
    return TheClocks().inFixedStep ? TheClocks().fixedDelta : TheClocks().delta;
}
float Time::UnscaledDelta() {
    return TheClocks().unscaledDelta;
}
double Time::Now() {
    return TheClocks().now;
}
bool Time::HasReached(double moment) {
    return Now() + kSlack >= moment;
}
double Time::UnscaledNow() {
    return TheClocks().unscaledNow;
}
int64_t Time::FrameCount() {
    return TheClocks().frameCount;
}
float Time::Scale() {
    return TheClocks().scale;
}
void Time::SetScale(float scale) {
    TheClocks().scale = Limit(scale, 0, kMaxScale);
}
float Time::FixedDelta() {
    return TheClocks().fixedDelta;
}
void Time::SetFixedDelta(float seconds) {
    // The order of arguments matters: for NaN, std::max returns its first. A step of zero would
    // let NextFixedStep return true forever.
    TheClocks().fixedDelta = std::max(kShortestFixedDelta, seconds);
}
int Time::FrameRate() {
    return TheClocks().frameRate;
}

void Time::SetFrameRate(int framesPerSecond) {
    TheClocks().frameRate = framesPerSecond > 0 ? framesPerSecond : kDefaultFrameRate;
}

double Time::RealNow() {
    const Clocks& clocks = TheClocks();
    // In simulated frames this clock moves only from frame to frame.
    if (!clocks.frameStart) return clocks.realAtFrameStart;
    return clocks.realAtFrameStart + std::chrono::duration<double>(SteadyClock::now() - *clocks.frameStart).count();
}

void Time::Reset() {
    TheClocks() = {};
}

void Time::BeginFrame(float realSeconds, bool simulated) {
    Clocks& clocks = TheClocks();
    ++clocks.frameCount;
    clocks.realAtFrameStart += realSeconds;
    clocks.frameStart = simulated ? std::nullopt : std::optional(SteadyClock::now());
    // After a stall the game clocks advance by kLongestFrame at most, which bounds the fixed steps
    // to catch up on, while the real clock above takes the full time.
    clocks.unscaledDelta = Limit(realSeconds, 0, kLongestFrame);
    clocks.delta = clocks.unscaledDelta * clocks.scale;
    clocks.unscaledNow += clocks.unscaledDelta;
    clocks.now += clocks.delta;
    clocks.owedToFixedSteps += clocks.delta;
}

bool Time::NextFixedStep() {
    // Without the slack, rounding would give a frame of exactly n steps sometimes one fewer.
    Clocks& clocks = TheClocks();
    clocks.inFixedStep = clocks.owedToFixedSteps + kSlack >= clocks.fixedDelta;
    // The slack can leave the debt slightly below zero, which the next frame makes up for.
    if (clocks.inFixedStep) clocks.owedToFixedSteps -= clocks.fixedDelta;
    return clocks.inFixedStep;
}

}  // namespace tarvex::engine
