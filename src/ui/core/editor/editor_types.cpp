/*
 * Registers the layout editor, its image and atlas loaders and the elements it can build with the
 * reflection layer, for use by scripts. DescribeLayoutFiles is the entry point; it runs the three
 * groups and then adds the parsed layout element and the anchor reader. The elements share one
 * helper that gives each of them the same onRead method, and a few add methods of their own.
 */
#include "core/reflection/describe.h"
#include "ui/core/cell/cpj_atlas.h"
#include "ui/core/cell/cpj_resource.h"
#include "ui/core/editor/elements.h"
#include "ui/core/editor/ui_editor.h"
#include "ui/core/graphics/image.h"

namespace tarvex::ui {
namespace {

void DescribeLoaders() {
    using T = AbstractLoader;
    Class<T>("CommonUI.Editor.AbstractLoader")
        .Property("FileName", &T::FileName)
        .Method("GetImage", &T::GetImage)
        .Method("GetAtlasResource", &T::GetAtlasResource)
        .Method("Dispose", &T::Dispose);
    // Both loaders add only a constructor from a string; the rest of their use goes through the
    // methods of AbstractLoader above.
    Class<ImageLoader, T>("CommonUI.Editor.ImageLoader").Constructor<std::string>();
    Class<AtlasLoader, T>("CommonUI.Editor.AtlasLoader").Constructor<std::string>();
}

void DescribeEditor() {
    using T = UIEditor;
    // The class name constants are taken from UIEditor itself, so scripts and C++ cannot drift
    // apart on their values. FindChild is registered on the editor as a static method, although
    // the search is done by the element passed to it.
    Class<T, UIFactory>("CommonUI.Editor.UIEditor")
        .Constructor<std::string>()
        .Constant("UERoot_ClassName", T::UERoot_ClassName)
        .Constant("UEButton_ClassName", T::UEButton_ClassName)
        .Constant("UEToggleButton_ClassName", T::UEToggleButton_ClassName)
        .Constant("UEImageBox_ClassName", T::UEImageBox_ClassName)
        .Constant("UELabel_ClassName", T::UELabel_ClassName)
        .Constant("UECanvas_ClassName", T::UECanvas_ClassName)
        .Constant("UETextInput_ClassName", T::UETextInput_ClassName)
        .Constant("UETextBox_ClassName", T::UETextBox_ClassName)
        .Constant("UETextBoxHtml_ClassName", T::UETextBoxHtml_ClassName)
        .Constant("UEFileNode_ClassName", T::UEFileNode_ClassName)
        .Constant("UEScrollPan_ClassName", T::UEScrollPan_ClassName)
        .Constant("UEGauge_ClassName", T::UEGauge_ClassName)
        .StaticProperty("Instance", &T::Instance)
        .StaticMethod("FindChild", [](const LayoutElement& e, std::string_view name) { return e.FindChild(name); })
        .Method("GetRoot", &T::GetRoot)
        .Method("CreateFromFile", &T::CreateFromFile)
        .Method("CreateFromXml", &T::CreateFromXml)
        .Method("CreateComponent", &T::CreateComponent)
        .Method("ReadFields", &T::ReadFields)
        .Method("CreateLayout", &T::CreateLayout)
        .Method("CreateLayoutByImg", &T::CreateLayoutByImg)
        .Method("CreateAtlas", &T::CreateAtlas)
        .Method("AddImage", &T::AddImage)
        .Method("AddAtlas", &T::AddAtlas)
        .Method("CleanMap", &T::CleanMap)
        .Method("Dispose", &T::Dispose);
}

// Adds onRead to an element that is already being described. The last argument is dropped and has
// a default, so a call with or without the pass does the same.
template <class T, class Widget>
void DescribeElement(Class<T, Widget>& element) {
    // Scripts may name the reading pass as well, which has nothing to add.
    element
        .Method("onRead", [](T& self, UIEditor& editor, const LayoutElement& e,
                             const Value& /*pass*/) { self.onRead(editor, e); })
        .Defaults(nullptr);
}

template <class T, class Widget>
void DescribeElement(std::string_view name) {
    // The helper takes a non-const reference, which a bare temporary cannot bind to, hence the
    // named variable.
    Class<T, Widget> element(name);
    DescribeElement(element);
}

void DescribeElements() {
    // Each line pairs an element with the widget it is described as deriving from, so the widget's
    // own entries need no repeating here.
    DescribeElement<UERoot, UIRoot>("CommonUI.Editor.UI.UERoot");
    DescribeElement<UECanvas, UICanvas>("CommonUI.Editor.UI.UECanvas");
    DescribeElement<UEScrollPan, UIScrollPan>("CommonUI.Editor.UI.UEScrollPan");
    DescribeElement<UEImageBox, UIImageBox>("CommonUI.Editor.UI.UEImageBox");
    DescribeElement<UEGauge, UIGauge>("CommonUI.Editor.UI.UEGauge");
    DescribeElement<UELabel, UILabel>("CommonUI.Editor.UI.UELabel");
    DescribeElement<UETextBox, UITextBox>("CommonUI.Editor.UI.UETextBox");
    DescribeElement<UETextBoxHtml, UITextBoxHtml>("CommonUI.Editor.UI.UETextBoxHtml");
    DescribeElement<UETextInput, UITextInput>("CommonUI.Editor.UI.UETextInput");
    // Method returns a reference to the temporary Class, which lives until the end of the
    // statement, and so the chain can be passed on without a variable. ParseTextOffset is a free
    // function whose first parameter, the button, takes the place of the object.
    DescribeElement(Class<UEToggleButton, UIToggleButton>("CommonUI.Editor.UI.UEToggleButton")
                        .Method("ParseTextOffset", &ParseTextOffset));
    DescribeElement(Class<UEFileNode, UIFileNode>("CommonUI.Editor.UI.UEFileNode")
                        .Method("GetFileName", &UEFileNode::GetFileName)
                        .Method("GetUERoot", &UEFileNode::GetUERoot));
    DescribeElement(Class<UETextButton, UITextButton>("CommonUI.Editor.UI.UETextButton")
                        .Method("setFocus", &UETextButton::setFocus)
                        .Method("isFocus", &UETextButton::isFocus)
                        .Method("ParseTextOffset", &ParseTextOffset));
}

}  // namespace

void DescribeLayoutFiles() {
    DescribeLoaders();
    DescribeEditor();
    DescribeElements();
    // Scripts only make elements and pass them on.
    Class<LayoutElement>("CommonUI.Editor.LayoutElement").Abstract().StaticMethod("Parse", [](std::string_view xml) {
        // A script passes the XML as text, while GetXml takes bytes. The result is wrapped in the
        // same type that onRead and CreateLayout accept.
        return LayoutElement(XMLTool::GetXml(AsBytes(xml)));
    });
    // The same function reads text_anchor in the elements, so scripts and layout files share one
    // set of anchor names.
    Class<AnchorTool>("CommonUI.Editor.AnchorTool").StaticMethod("FromString", &AnchorTool::FromString);
}

}  // namespace tarvex::ui
