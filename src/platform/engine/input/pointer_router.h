#pragma once

#include <functional>
#include <optional>

#include "platform/engine/math.h"
#include "platform/engine/scene/handle.h"

namespace tarvex::engine {

class Entity;

/// A component that implements this hears of the pointer being pressed on its entity's collider, as seen through the
/// main camera. The drags and the release go to the same entity, wherever the pointer is by then.
class PointerListener {
public:
    virtual void OnPointerDown() {}
    /// In every frame between the press and the release, moved or not.
    virtual void OnPointerDrag() {}
    /// Also when the touch was taken away: see `Input::PointerWasCanceled`.
    virtual void OnPointerUp() {}

protected:
    ~PointerListener() = default;
};

/// Turns the pointer's state into calls of `PointerListener`, once a frame. Only the scene's presses are for them.
class PointerRouter {
public:
    void Update(const std::function<std::optional<Ray>(Vec2)>& screenRay);

private:
    void Tell(void (PointerListener::*callback)()) const;

    Handle<Entity> pressed_;
};

}  // namespace tarvex::engine
