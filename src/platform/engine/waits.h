#pragma once

#include "core/util/routine.h"
#include "platform/engine/request.h"

// What a component's routine can `co_await`, besides another routine or the handle of one.
namespace tarvex::engine {

inline constexpr RoutinePhase kFixedStepPhase = kDefaultRoutinePhase + 1;

inline Wait NextFrame() {
    return NextStep();
}

inline Wait NextFixedStep() {
    return NextStep(kFixedStepPhase);
}

/// Scaled time, and at least one frame.
Wait WaitSeconds(float seconds);

/// The same, whatever the time scale.
Wait WaitUnscaledSeconds(float seconds);

/// At least one frame. An empty request counts as done.
Wait WaitFor(const Ref<Request>& request);

}  // namespace tarvex::engine
