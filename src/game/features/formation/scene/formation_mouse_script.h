#pragma once

#include <string>

#include "platform/engine/input/pointer_router.h"
#include "platform/engine/scene/component.h"

namespace tarvex::game {

/// Passes the presses, drags and releases on an anchor of the formation scene to the `Formation3DManager`.
class FormationMouseScript final : public engine::Component, public engine::PointerListener {
public:
    /// "plan07" for 7.
    static std::string AnchorName(int sceneNumber);
    /// The reverse; 0 for an entity that is no anchor.
    static int NumberOf(const engine::Entity& anchor);

    int getIndex() const { return NumberOf(GetEntity()); }

    void OnPointerDown() override;
    void OnPointerDrag() override;
    void OnPointerUp() override;
};

}  // namespace tarvex::game
