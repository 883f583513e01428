#pragma once

#include <string>

#include "core/util/hash_map.h"
#include "ui/core/editor/layout_element.h"
#include "ui/core/editor/resource_loaders.h"
#include "ui/core/text/ui_factory.h"

namespace tarvex::ui {

class CPJAtlas;
class UEFileNode;
class UICompment;
class UILayout;

/// Turns layout files (".gui.xml") into trees of components, and keeps the images and cell projects that they name
/// until `CleanMap`. A tree belongs to the caller. Reading goes through the virtual operations, embedded files too, so
/// a subclass can cache or redirect. The editor constructed last serves `Clone` until it is destroyed.
///
/// A malformed file, a missing attribute or a missing image throws, and gives no tree.
class UIEditor : public UIFactory {
public:
    static constexpr std::string_view UERoot_ClassName = "com.quorvel.studio.ui.edit.gui.UERoot";
    static constexpr std::string_view UEButton_ClassName = "com.quorvel.studio.ui.edit.gui.UEButton";
    static constexpr std::string_view UEToggleButton_ClassName = "com.quorvel.studio.ui.edit.gui.UEToggleButton";
    static constexpr std::string_view UEImageBox_ClassName = "com.quorvel.studio.ui.edit.gui.UEImageBox";
    static constexpr std::string_view UELabel_ClassName = "com.quorvel.studio.ui.edit.gui.UELabel";
    static constexpr std::string_view UECanvas_ClassName = "com.quorvel.studio.ui.edit.gui.UECanvas";
    static constexpr std::string_view UETextInput_ClassName = "com.quorvel.studio.ui.edit.gui.UETextInput";
    static constexpr std::string_view UETextBox_ClassName = "com.quorvel.studio.ui.edit.gui.UETextBox";
    static constexpr std::string_view UETextBoxHtml_ClassName = "com.quorvel.studio.ui.edit.gui.UETextBoxHtml";
    static constexpr std::string_view UEFileNode_ClassName = "com.quorvel.studio.ui.edit.gui.UEFileNode";
    static constexpr std::string_view UEScrollPan_ClassName = "com.quorvel.studio.ui.edit.gui.UEScrollPan";
    static constexpr std::string_view UEGauge_ClassName = "com.quorvel.studio.ui.edit.gui.UEGauge";

    /// Null when there is none.
    static UIEditor* Instance();

    /// Images and projects are loaded from `resRoot` + "/" + their name.
    explicit UIEditor(std::string resRoot);
    ~UIEditor() override;
    /// Forgets the root and the loaders, without disposing those.
    virtual void Dispose();

    const std::string& GetRoot() const { return resRoot_; }

    // Trees

    /// A missing file is reported to the driver and gives nothing.
    virtual Ref<UICompment> CreateFromFile(const std::string& path);
    virtual Ref<UICompment> CreateFromXml(const LayoutElement& xml);
    /// An empty component of the element's kind; an unknown kind is a canvas.
    virtual Ref<UICompment> CreateComponent(const LayoutElement& e);
    /// Applies what every element has: size, place, name, user data and skin.
    void ReadFields(const LayoutElement& e, UICompment& ui);

    // Skins and resources

    virtual Ref<UILayout> CreateLayout(const LayoutElement& e);
    /// The image at its own size, centred.
    virtual Ref<UILayout> CreateLayoutByImg(const std::string& imgName);
    /// Empty when the project has no such atlas.
    virtual Ref<CPJAtlas> CreateAtlas(const std::string& path, const std::string& atlasName);
    /// The loader of that name, which is of the kind that was asked for first.
    virtual Ref<AbstractLoader> AddImage(const std::string& name);
    virtual Ref<AbstractLoader> AddAtlas(const std::string& name);
    /// Disposes every loader. Trees that still use their resources draw without them.
    virtual void CleanMap();

private:
    Ref<UICompment> ReadInternal(const LayoutElement& e);
    void Embed(UEFileNode& node);
    Ref<Image> LoadImage(const std::string& name);
    Ref<CPJResource> LoadProject(const std::string& name);
    void ReadPicture(const LayoutElement& e, UILayout& skin);

    std::string resRoot_;
    HashMap<std::string, Ref<AbstractLoader>> loaders_;
    int embeddingDepth_ = 0;
};

}  // namespace tarvex::ui
