#pragma once

#include "platform/engine/render/gpu.h"
#include "platform/engine/scene/component.h"

namespace tarvex::engine {

/// Lights the lit shaders: a sun that shines along the entity's forward axis, and light from all around.
/// The light that began to run last wins; without any there is plain daylight.
class Light : public Component {
public:
    static void Describe();
    static Lighting Current();

    Color Sun = Lighting().color;
    /// What falls on surfaces that face up, and on those that face down.
    Color Sky = Lighting().sky;
    Color Ground = Lighting().ground;

private:
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace tarvex::engine
