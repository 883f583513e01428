#pragma once

#include <cstdint>
#include <string>

#include "core/util/ref.h"

namespace tarvex::engine {
class Entity;
}
namespace tarvex::widgets {
class ImageBox;
}

namespace tarvex::ui {

class Image;

/// Puts the interface's images and texts on widgets and models. Scripts find these functions in `Util`. Frame thread
/// only.
class WidgetPictures {
public:
    static void SetWgtTextureForString(widgets::ImageBox* widget, const std::string& text, float size,
                                       uint32_t fontcolor, uint32_t borderColor);
    /// Without an image the widget is emptied.
    static void SetWgtTexture(widgets::ImageBox* widget, const Ref<Image>& image);
    static void SetMainTexture(engine::Entity* target, const Ref<Image>& image);
};

}  // namespace tarvex::ui
