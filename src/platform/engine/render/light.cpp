/*
 * Lists lights while they are enabled, and turns the last one in the list into the Lighting to
 * draw with.
 */
#include "platform/engine/render/light.h"

#include "core/reflection/describe.h"
#include "platform/engine/render/running.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::engine {

void Light::Describe() {
    Class<Light, Component>("Engine.Light")
        .Field("Sun", &Light::Sun)
        .Field("Sky", &Light::Sky)
        .Field("Ground", &Light::Ground);
}

Lighting Light::Current() {
    if (Running<Light>::All().empty()) return {};
    const Light& light = *Running<Light>::All().back();
    // Fills Lighting by position, so this order has to follow its fields: direction, color, sky,
    // ground.
    return {light.GetEntity().Forward(), light.Sun, light.Sky, light.Ground};
}

void Light::OnEnable() {
    Running<Light>::Enter(this);
}

void Light::OnDisable() {
    Running<Light>::Leave(this);
}

}  // namespace tarvex::engine
