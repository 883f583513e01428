/*
 * Builds a component tree from layout XML by recursion. ReadInternal makes a component by element
 * name, applies the common fields and skin, lets the component read its own attributes, then
 * embeds a named file and adds the children. Skins get their images and projects through loaders
 * kept by name in a single map, so later requests for a name share what is already loaded. A list
 * of live editors stands behind Instance.
 */
#include "ui/core/editor/ui_editor.h"

#include <utility>

#include "core/io/resource.h"
#include "core/text/strings.h"
#include "core/util/scope_exit.h"
#include "ui/core/cell/cpj_resource.h"
#include "ui/core/editor/elements.h"
#include "ui/core/graphics/driver.h"

namespace tarvex::ui {
namespace {

constexpr const char* kLayoutFolder = "/ui_edit/";
/// Far more than any screen needs, so that only a file that embeds itself gets there.
constexpr int kMaxEmbeddingDepth = 16;
constexpr uint32_t kDefaultFill = 0x000000FF;
constexpr size_t kColorDigits = 8;

/// Oldest first. A script may make an editor and drop it, which must not leave the game without one.
constinit std::vector<UIEditor*> editors;

// Gives each component type a function of the same signature, so that the table below can hold
// plain function pointers.
template <class T>
Ref<UICompment> Make() {
    return MakeRef<T>();
}

// Matched against the full element name. UECanvas has no row because CreateComponent falls back to
// it.
constexpr std::pair<std::string_view, Ref<UICompment> (*)()> kElementKinds[] = {
    {UIEditor::UERoot_ClassName, Make<UERoot>},
    {UIEditor::UEButton_ClassName, Make<UETextButton>},
    {UIEditor::UEToggleButton_ClassName, Make<UEToggleButton>},
    {UIEditor::UEImageBox_ClassName, Make<UEImageBox>},
    {UIEditor::UELabel_ClassName, Make<UELabel>},
    {UIEditor::UETextInput_ClassName, Make<UETextInput>},
    {UIEditor::UETextBox_ClassName, Make<UETextBox>},
    {UIEditor::UETextBoxHtml_ClassName, Make<UETextBoxHtml>},
    {UIEditor::UEFileNode_ClassName, Make<UEFileNode>},
    {UIEditor::UEScrollPan_ClassName, Make<UEScrollPan>},
    {UIEditor::UEGauge_ClassName, Make<UEGauge>},
};

// Must run after the children are added, because the scrollable size is taken from the pane's
// contents.
void FitContent(UEScrollPan& pane) {
    const Rectangle2D extent = pane.GetContentsRealSize();
    pane.SetContentWidth(extent.width);
    pane.SetContentHeight(extent.height);
    pane.Initialize();
}

}  // namespace

UIEditor* UIEditor::Instance() {
    return editors.empty() ? nullptr : editors.back();
}

UIEditor::UIEditor(std::string resRoot) : resRoot_(std::move(resRoot)) {
    editors.push_back(this);
}

UIEditor::~UIEditor() {
    // Editors may go in any order: with A and then B constructed, destroying A leaves B current,
    // while destroying B brings A back.
    std::erase(editors, this);
}

void UIEditor::Dispose() {
    resRoot_.clear();
    loaders_.Clear();
}

// ---- Trees ----

Ref<UICompment> UIEditor::CreateFromFile(const std::string& path) {
    if (const std::optional<Bytes> data = Resource::LoadData(path))
        return ReadInternal(LayoutElement(XMLTool::GetXml(*data)));
    Driver::Instance().Assert(false, "UIEditor load error:" + path);
    return {};
}

Ref<UICompment> UIEditor::CreateFromXml(const LayoutElement& xml) {
    return ReadInternal(xml);
}

Ref<UICompment> UIEditor::CreateComponent(const LayoutElement& e) {
    for (const auto& [name, make] : kElementKinds) {
        if (name == e.Name()) return make();
    }
    return Make<UECanvas>();
}

Ref<UICompment> UIEditor::ReadInternal(const LayoutElement& e) {
    const Ref<UICompment> component = CreateComponent(e);
    const auto saved = As<ISavedComponent>(component);
    try {
        ReadFields(e, *component);
        // A component that is not an ISavedComponent, which an overridden CreateComponent may
        // return, is dropped here along with its children.
        if (!saved) return {};
        saved->onRead(*this, e);
    } catch (const Exception& error) {
        // Children and embedded files are read outside this block, so an error already blamed on a
        // nested element is not prefixed again by each of its parents.
        throw FormatException(e.Blame(error.what()));
    }

    // Has to follow onRead, because Embed works from the file name that the node holds by then.
    if (const auto fileNode = As<UEFileNode>(component)) Embed(*fileNode);
    if (const std::optional<LayoutElement> children = e.FindChild("childs")) {
        for (const LayoutElement& each : children->Children()) {
            if (const Ref<UICompment> child = ReadInternal(each)) component->AddChild(child);
        }
    }
    if (const auto pane = As<UEScrollPan>(component)) FitContent(*pane);
    return component;
}

void UIEditor::ReadFields(const LayoutElement& e, UICompment& ui) {
    // A missing or malformed value throws midway and leaves the component partly filled;
    // ReadInternal then gives up on it. Sizes are read as whole numbers, positions as floats.
    const int width = e.Required<int>("width");
    const int height = e.Required<int>("height");
    ui.setSize(static_cast<float>(width), static_cast<float>(height));
    ui.SetVisible(e.Required<bool>("visible"));
    ui.SetEditName(e.RequiredText("name"));
    ui.SetX(e.Required<float>("x"));
    ui.SetY(e.Required<float>("y"));
    ui.SetUserData(e.RequiredText("userData"));
    ui.SetUserTag(e.Required<int>("userTag"));
    if (const std::optional<LayoutElement> skin = e.FindChild("layout")) ui.SetLayout(CreateLayout(*skin));
}

void UIEditor::Embed(UEFileNode& node) {
    if (node.GetFileName().empty()) return;
    // Sixteen embeddings may be open at once; a seventeenth inside them throws.
    if (embeddingDepth_ == kMaxEmbeddingDepth) throw FormatException("A layout embeds itself: " + node.GetFileName());
    ++embeddingDepth_;
    // Runs on an exception as well, so a failed load does not leave the count raised for the next
    // one.
    const ScopeExit leave([this] { --embeddingDepth_; });
    node.AddChild(CreateFromFile(kLayoutFolder + node.GetFileName()));
}

// ---- Skins ----

Ref<UILayout> UIEditor::CreateLayout(const LayoutElement& e) {
    const auto skin = MakeRef<UILayout>();
    // The style has to be set before ReadPicture, which passes it on when it initialises the skin.
    if (const auto style = e.Attribute("style")) skin->SetStyle(UILayoutStyle::FromString(*style));
    const std::string_view fill = e.GetAttribute("bgc");
    // Only a text of exactly eight characters is parsed. A missing or empty one, or one of another
    // length such as "FF00FF", takes the default.
    skin->SetColor(fill.size() == kColorDigits ? Color::toRGBA(ParseHex(fill)) : kDefaultFill);
    ReadPicture(e, *skin);
    return skin;
}

void UIEditor::ReadPicture(const LayoutElement& e, UILayout& skin) {
    const int clipSize = e.IfPresent<int>("clip").value_or(0);
    // The first filled attribute wins, in the order sprite, atlas, img. A sprite of the wrong form
    // returns at once, without trying the other two.
    if (e.IsFilled("sprite")) {
        // "@project|unused|sprite|animation"; any other form shows nothing.
        const std::vector<std::string> fields = Split(e.GetAttribute("sprite"), '|');
        if (!fields[0].starts_with('@') || fields.size() < 4) return;
        // "@hero|x|walk|3" loads the project "hero" and shows animation 3 of its sprite "walk".
        const Ref<CPJResource> project = LoadProject(ReplaceAll(fields[0], "@", ""));
        skin.InitFromSprite(skin.Style(), project->GetSpriteMeta(fields[2]), Parse<int>(fields[3]));
    } else if (e.IsFilled("atlas")) {
        // "#project|atlas|tile"
        const std::vector<std::string> fields = Split(e.GetAttribute("atlas"), '|');
        // "#ui|icons|12" means tile 12 of the atlas "icons" in the project "ui". The tile is
        // parsed first, so a malformed number throws before the project is loaded.
        const int tile = Parse<int>(At(fields, 2));
        const Ref<CPJResource> project = LoadProject(ReplaceAll(fields[0], "#", ""));
        skin.InitFromAtlas(skin.Style(), project->GetAtlas(fields[1]), tile, clipSize);
    } else if (e.IsFilled("img")) {
        skin.InitFromImage(skin.Style(), LoadImage(e.RequiredText("img")), clipSize);
    }
}

Ref<UILayout> UIEditor::CreateLayoutByImg(const std::string& imgName) {
    const auto skin = MakeRef<UILayout>();
    skin->InitFromImage(SkinStyle::IMAGE_STYLE_BACK_4_CENTER, LoadImage(imgName), 0);
    return skin;
}

// ---- Resources ----

Ref<CPJAtlas> UIEditor::CreateAtlas(const std::string& path, const std::string& atlasName) {
    // The path is relative to the root, since LoadProject puts resRoot_ and a slash before it.
    return LoadProject(path)->GetAtlas(atlasName);
}

Ref<Image> UIEditor::LoadImage(const std::string& name) {
    const Ref<Image> image = AddImage(name)->GetImage(resRoot_ + "/" + name);
    // Also reached when the name was first asked for as a project, since an AtlasLoader gives no
    // image.
    if (!image) throw IOException("A layout's image cannot be loaded: " + name);
    return image;
}

Ref<CPJResource> UIEditor::LoadProject(const std::string& name) {
    return AddAtlas(name)->GetAtlasResource(resRoot_ + "/" + name);
}

Ref<AbstractLoader> UIEditor::AddImage(const std::string& name) {
    // Images and projects share this map. A new name gets an empty entry, which the reference lets
    // the next line fill in place.
    Ref<AbstractLoader>& loader = loaders_[name];
    if (!loader) loader = MakeRef<ImageLoader>(name);
    return loader;
}

Ref<AbstractLoader> UIEditor::AddAtlas(const std::string& name) {
    Ref<AbstractLoader>& loader = loaders_[name];
    if (!loader) loader = MakeRef<AtlasLoader>(name);
    return loader;
}

void UIEditor::CleanMap() {
    // Disposing comes before clearing, as the map can no longer reach the loaders afterwards.
    // Later requests make new ones.
    for (const auto& [name, loader] : loaders_) loader->Dispose();
    loaders_.Clear();
}

}  // namespace tarvex::ui
