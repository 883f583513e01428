#pragma once

#include <string>

#include "ui/core/display/display_node.h"

namespace tarvex::ui {

/// Markup on a small plate, for as long as something is held. The caller measures it by its bounds, places it, adds it
/// to a parent and removes it again.
class SkillTip final : public DisplayNode {
public:
    static void Describe();

    /// With neither `width` nor `height` above 0 the plate fits the text. `x` and `y` place the text on it.
    SkillTip(std::string htmlTip, int lineWidth, float width, float height, float x, float y);

    /// Builds the plate. The constructor has done so.
    void Init();

private:
    std::string markup_;
    int lineWidth_;
    Size2D size_;
    Point2D textOffset_;
};

}  // namespace tarvex::ui
