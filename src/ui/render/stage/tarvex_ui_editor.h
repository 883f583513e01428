#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "ui/core/editor/ui_editor.h"

namespace tarvex::ui {

/// The game's layout manager. It parses each layout file once, and shares images and cell projects by name between all
/// trees until the screen flow releases them. Resources in the static folders and those that scripts hold outlast a
/// change of screens. No release asks whether a tree still uses a resource. Frame thread only.
class TarvexUIEditor final : public UIEditor {
public:
    static constexpr const char* RES_PARENT_PATH = "/tarvex";
    /// Gets the names that are spared, and may add to them. A script would get a plain list as a copy.
    using DelegateOnCleanRes = std::function<void(const Ref<std::vector<std::string>>& excludeList)>;

    std::string XmlPathEmotion = "tarvex/effect/emotion/output/emotion.xml";
    /// How often each name is held.
    HashMap<std::string, int> mHoldonRes;
    /// Called before the dynamic resources are released.
    DelegateOnCleanRes onCleanRes;

    static void Describe();
    /// The one that `VxUISystem::Start` made; throws before that.
    static TarvexUIEditor& Instance();
    explicit TarvexUIEditor(std::string resRoot);
    ~TarvexUIEditor() override;

    // Layouts, by paths such as "/ui_edit/xml/tarvex/yindao/ui_yindao_hua.gui.xml"

    /// A file that is missing or no XML is logged and gives nothing. One that is XML but no sound layout throws.
    Ref<UICompment> CreateFromFile(const std::string& xmlFile) override;
    /// The file's root element, from the cache if it is there. A failure is logged and not remembered.
    std::optional<LayoutElement> Preload(const std::string& xmlFile);
    void CleanXMLCache() { layouts_.Clear(); }

    // Resources, by names such as "tarvex/common/panel.png"

    Ref<AbstractLoader> AddImage(const std::string& name) override;
    Ref<AbstractLoader> AddAtlas(const std::string& name) override;
    using UIEditor::CreateAtlas;
    Ref<CPJResource> CreateAtlas(const std::string& path);
    /// The emoticons. Ask again after a release rather than keeping them.
    Ref<CPJResource> CpjEmotion() { return CreateAtlas(XmlPathEmotion); }

    // Releasing. A `resource` stands for every name that contains it.

    /// A name that contains one of these is static; any other is dynamic.
    void setStaticResPaths(std::vector<std::string> paths) { staticResPaths_ = std::move(paths); }
    void CleanMap() override;
    /// With `cleanStatic` releases everything and drops the holds. Without, it releases the dynamic resources that are
    /// not held, whatever `cleanDynamic` says.
    void CleanResourceMap(bool cleanDynamic, bool cleanStatic);
    void CleanResource(const std::string& resource);
    /// The heroes' pictures of the story scenes.
    void CleanStoryMap();
    /// Holds only what is loaded now.
    void HoldonRes(const std::string& resource);
    void UnHoldRes(const std::string& resource);
    /// Drops all holds. With `dispose` the held resources are also forgotten, but stay usable for their trees.
    void CleanHoldonRes(bool dispose);

    // Diagnostics

    int GetMapCount(bool countDynamic, bool countStatic) const;
    void DumpDynamicMapInfo() const { Dump(false); }
    void DumpStaticMapInfo() const { Dump(true); }

private:
    bool isStaticResource(const std::string& name) const;
    void CleanDynamicMap();
    void ReleaseIf(const std::function<bool(const std::string& name)>& matches);
    void Dump(bool staticOnes) const;

    HashMap<std::string, LayoutElement> layouts_;
    HashMap<std::string, Ref<AbstractLoader>> map_;
    std::vector<std::string> staticResPaths_ = {"tarvex/common",  "tarvex/newcommon", "tarvex/main",
                                                "tarvex/newmain", "tarvex/newlogin",  "tarvex/effect/emotion"};
};

}  // namespace tarvex::ui
