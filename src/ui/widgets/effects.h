#pragma once

#include <string>

#include "ui/widgets/component.h"

namespace tarvex::ui {

class UICompment;

/// Plays an effect of the object pool once, and gives it back when its particles and clips have run.
class UIEffectMono final : public engine::Component {
public:
    /// `resName` is the path of a bundle, or the bare name of one in the effects' folder.
    static void show(const std::string& resName, Vec3 position);

    void oncomplete();
};

/// Effects for the components of the display tree.
class UIEffects {
public:
    /// Swells it around its centre and lets it shrink back. Meanwhile a canvas stands in its place and holds it, and
    /// further calls do nothing.
    static void ZoomInOut(const Ref<UICompment>& ui);
};

}  // namespace tarvex::ui
