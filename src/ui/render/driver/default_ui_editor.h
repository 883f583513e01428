#pragma once

#include "ui/core/editor/ui_editor.h"

namespace tarvex::ui {

/// A plain layout loader for a designer's folder, which prefers texture containers to the pictures that layouts name.
/// Making one sets the driver's image redirect. The game itself uses `TarvexUIEditor`.
class DefaultUIEditor final : public UIEditor {
public:
    static inline bool EnableG3Z = true;
    static inline bool EnableV3Z = true;

    explicit DefaultUIEditor(const std::string& uieditroot);

    /// The container that exists for a ".png" or ".jpg" path, or else the path itself.
    static std::string RedirectImage(const std::string& src);
    /// `path` is relative to the folder.
    Ref<UICompment> CreateFromFile(const std::string& path) override;

private:
    std::string editorRoot_;
};

}  // namespace tarvex::ui
