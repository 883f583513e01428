#pragma once

#include "game/toolkit/register.h"
#include "support/screen/screen_test.h"

namespace tarvex::test {

/// A screen on which the toolkit has been described.
class FormsTest : public ScreenTest {
protected:
    static constexpr const char* kNoteLayout = "/ui_edit/xml/tarvex/gallery/note.gui.xml";
    /// Longer than a form takes to scale in or out.
    static constexpr float kScaleSeconds = 0.5f;

    explicit FormsTest(int width = 1280, int height = 720) : ScreenTest(width, height) { ui::RegisterUIToolkitTypes(); }

    /// Puts a layout of bare elements at "/test.gui.xml". Each is a kind and a name.
    std::string PutLayout(std::initializer_list<std::pair<std::string, std::string>> elements,
                          const std::string& path = "/test.gui.xml", int rootX = 0) {
        const auto open = [](const std::string& kind, const std::string& name, const char* size, int x = 0) {
            return "<com.quorvel.studio.ui.edit.gui." + kind + " name='" + name + "' x='" + std::to_string(x) +
                   "' y='0' " + size +
                   " visible='true' userData='' userTag='0' enable='true' enable_childs='true' text='' "
                   "textFont='Song,22,0' text_anchor='C_C' unfocusTextColor='FFFFFFFF' textBorderAlpha='0' "
                   "isChecked='false' "
                   "imageTextUp='' imageTextDown='' imageOffsetX='' imageOffsetY=''";
        };
        std::string text = open("UERoot", "test", "width='1280' height='720'", rootX) + "><childs>";
        for (const auto& [kind, name] : elements) text += open(kind, name, "width='100' height='50'") + "/>";
        PutResource(path, text + "</childs></com.quorvel.studio.ui.edit.gui.UERoot>");
        return path;
    }

    static const Ref<ui::DisplayNode>& AlertLayer() { return ui::UIStage::Instance().GetUIAlertLayer(); }
};

}  // namespace tarvex::test
