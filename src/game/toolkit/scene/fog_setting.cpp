/*
 * Copies the fog values of a component into the shared render settings, and registers those values
 * by name for reflection.
 */
#include "game/toolkit/scene/fog_setting.h"

#include "core/reflection/describe.h"

namespace tarvex::ui {

void FogSetting::Describe() {
    using T = FogSetting;
    Class<T, engine::Component>("FogSetting")
        .Field("fog", &T::fog)
        .Field("fogColor", &T::fogColor)
        .Field("fogMode", &T::fogMode)
        .Field("fogDensity", &T::fogDensity)
        .Field("linerFogStart", &T::linerFogStart)
        .Field("linerFogEnd", &T::linerFogEnd);
}

void FogSetting::Apply() const {
    // The values are matched by position, so their order must stay that of the settings' fog.
    engine::RenderSettings::Instance().fog = {fog, fogColor, fogMode, fogDensity, linerFogStart, linerFogEnd};
}

}  // namespace tarvex::ui
