#pragma once

#include <string>

#include "core/util/singleton.h"
#include "ui/core/graphics/draw_types.h"

namespace tarvex::ui {

/// The defaults that widgets read when they create their text.
struct UILayoutManager {
    static UILayoutManager& Instance() { return Singleton<UILayoutManager>::Get(); }

    int DefaultFontSize = 12;
    std::string DefaultFont = "微软雅黑";
    FontStyle DefaultFontStyle = FontStyle::STYLE_PLAIN;
    /// Outline passes of the markup boxes in layout files.
    int RichTextBorderTimes = 0;
};

}  // namespace tarvex::ui
