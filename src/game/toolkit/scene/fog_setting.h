#pragma once

#include "platform/engine/render/render_settings.h"
#include "platform/engine/scene/component.h"

namespace tarvex::ui {

/// Gives the scene its fog as it starts. The fog stays until another one starts.
class FogSetting final : public engine::Component {
public:
    static void Describe();

    bool fog = false;
    engine::Color fogColor{0, 0, 0, 1};
    engine::FogMode fogMode = engine::FogMode::Linear;
    float fogDensity = 0.01f;
    float linerFogStart = 0;
    float linerFogEnd = 100;

    /// For a scene that is shown again after another.
    void Apply() const;

private:
    void OnStart() override { Apply(); }
};

}  // namespace tarvex::ui
