/*
 * Loads layouts from a designer's folder and points the driver's image redirect at texture
 * containers lying beside the named pictures.
 */
#include "ui/render/driver/default_ui_editor.h"

#include "ui/render/driver/kiln_driver.h"

namespace tarvex::ui {

DefaultUIEditor::DefaultUIEditor(const std::string& uieditroot)
    : UIEditor(uieditroot + "/res/"), editorRoot_(uieditroot + "/") {
    KilnDriver::KilnInstance().RedirectImage = &RedirectImage;
}

std::string DefaultUIEditor::RedirectImage(const std::string& src) {
    if (!src.ends_with(".png") && !src.ends_with(".jpg")) return src;
    const std::string stem = src.substr(0, src.rfind('.'));
    // G3Z is tried before V3Z: "a.png" becomes "a.etc.g3z" if that exists, then "a.etc.v3z".
    for (const auto& [enabled, suffix] : {std::pair(EnableG3Z, ".etc.g3z"), std::pair(EnableV3Z, ".etc.v3z")}) {
        if (enabled && Resource::ExistData(stem + suffix)) return stem + suffix;
    }
    return src;
}

Ref<UICompment> DefaultUIEditor::CreateFromFile(const std::string& path) {
    return UIEditor::CreateFromFile(editorRoot_ + path);
}

}  // namespace tarvex::ui
