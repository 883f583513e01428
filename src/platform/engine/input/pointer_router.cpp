/*
 * Turns the pointer's state into at most one kind of listener call per frame. A press casts a ray
 * and stores the entity it hits; drags and the release go to that stored entity without a new ray.
 * A press that hits nothing therefore silences the rest of its gesture.
 */
#include "platform/engine/input/pointer_router.h"

#include "platform/engine/input/collider.h"
#include "platform/engine/input/input.h"
#include "platform/engine/input/input_focus.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/guarded.h"

namespace tarvex::engine {

void PointerRouter::Update(const std::function<std::optional<Ray>(Vec2)>& screenRay) {
    InputFocus::Instance().FollowTouches();
    if (Input::PointerWentDown()) {
        // A press off the scene casts no ray but still clears pressed_, so the previous target
        // hears nothing of it.
        const std::optional<Ray> ray =
            screenRay && InputFocus::IsOnScene() ? screenRay(Input::PointerPosition()) : std::nullopt;
        const std::optional<RayHit> hit = ray ? Raycast(*ray) : std::nullopt;
        pressed_ = hit ? hit->entity : nullptr;
        Tell(&PointerListener::OnPointerDown);
    } else if (Input::IsPointerHeld()) {
        Tell(&PointerListener::OnPointerDrag);
    } else if (Input::PointerWentUp() || Input::PointerWasCanceled()) {
        Tell(&PointerListener::OnPointerUp);
    }
}

void PointerRouter::Tell(void (PointerListener::*callback)()) const {
    if (!pressed_) return;
    for (Component* component : pressed_->GetAll<Component>()) {
        auto* listener = dynamic_cast<PointerListener*>(component);
        if (listener && component->IsRunning()) Guarded(*component, [&] { (listener->*callback)(); });
    }
}

}  // namespace tarvex::engine
