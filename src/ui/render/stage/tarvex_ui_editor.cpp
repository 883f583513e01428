/*
 * Caches parsed layouts and the loaders of images and atlases, and releases the loaders in groups.
 * Layouts go through Preload into layouts_, while loaders are kept by name in map_, which the Add
 * methods fill and the Clean methods empty. CleanDynamicMap spares names under a static path,
 * names with a hold count in mHoldonRes and names that the onCleanRes callback adds. Static paths,
 * holds and CleanResource match a name by any part of it, not just its start.
 */
#include "ui/render/stage/tarvex_ui_editor.h"

#include "core/io/resource.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "ui/core/cell/cpj_atlas.h"
#include "ui/core/cell/cpj_resource.h"
#include "ui/core/components/ui_compment.h"

namespace tarvex::ui {
namespace {

constexpr const char* kStoryPictures = "tarvex/icons/hero/dia";

TarvexUIEditor* instance = nullptr;

}  // namespace

void TarvexUIEditor::Describe() {
    using T = TarvexUIEditor;
    Class<T, UIEditor>("TarvexUIEditor")
        .Constant("RES_PARENT_PATH", std::string(RES_PARENT_PATH))
        .StaticProperty("Instance", &T::Instance)
        .Field("XmlPathEmotion", &T::XmlPathEmotion)
        .Field("mHoldonRes", &T::mHoldonRes)
        .Field("onCleanRes", &T::onCleanRes)
        .Property("CpjEmotion", &T::CpjEmotion)
        .Method("LoadCpjEmotion", &T::CpjEmotion)
        .Method("Preload", &T::Preload)
        .Method("CleanXMLCache", &T::CleanXMLCache)
        .Method("CreateAtlas", [](T& self, const std::string& path) { return self.CreateAtlas(path); })
        .Method("CreateAtlas", &UIEditor::CreateAtlas)
        .Method("setStaticResPaths", &T::setStaticResPaths)
        .Method("CleanResourceMap", &T::CleanResourceMap)
        .Method("CleanResource", &T::CleanResource)
        .Method("CleanStoryMap", &T::CleanStoryMap)
        .Method("HoldonRes", &T::HoldonRes)
        .Method("UnHoldRes", &T::UnHoldRes)
        .Method("CleanHoldonRes", &T::CleanHoldonRes)
        .Method("GetMapCount", &T::GetMapCount)
        .Method("DumpDynamicMapInfo", &T::DumpDynamicMapInfo)
        .Method("DumpStaticMapInfo", &T::DumpStaticMapInfo);
}

TarvexUIEditor& TarvexUIEditor::Instance() {
    if (!instance) throw InvalidOperationException("The UI has not been started");
    return *instance;
}

TarvexUIEditor::TarvexUIEditor(std::string resRoot) : UIEditor(std::move(resRoot)) {
    instance = this;
}

TarvexUIEditor::~TarvexUIEditor() {
    // An older editor that dies later must not clear the pointer to a newer one.
    if (instance == this) instance = nullptr;
}

// ---- Layouts ----

Ref<UICompment> TarvexUIEditor::CreateFromFile(const std::string& xmlFile) {
    const std::optional<LayoutElement> xml = Preload(xmlFile);
    if (!xml) return nullptr;
    Ref<UICompment> tree = CreateFromXml(*xml);
    Debuger::Log("CreateFromFile xml:" + xmlFile);
    return tree;
}

std::optional<LayoutElement> TarvexUIEditor::Preload(const std::string& xmlFile) {
    if (const LayoutElement* cached = layouts_.Find(xmlFile)) return *cached;
    try {
        const std::optional<Bytes> data = Resource::LoadData(xmlFile);
        // Thrown so that a missing file takes the same way as a broken one: logged below, answered
        // with nothing and not cached, so the next call tries again.
        if (!data) throw IOException("There is no such file");
        return layouts_.Put(xmlFile, LayoutElement(XMLTool::GetXml(*data)));
    } catch (const Exception& error) {
        EngineLog::Error("Load xml failed " + xmlFile + "\n" + error.what());
        return std::nullopt;
    }
}

// ---- Resources ----

Ref<AbstractLoader> TarvexUIEditor::AddImage(const std::string& name) {
    // Images and atlases share the map, so a name that is already there gives back its existing
    // loader, whichever kind it is.
    return map_.ContainsKey(name) ? map_.At(name) : map_.Put(name, MakeRef<ImageLoader>(name));
}

Ref<AbstractLoader> TarvexUIEditor::AddAtlas(const std::string& name) {
    return map_.ContainsKey(name) ? map_.At(name) : map_.Put(name, MakeRef<AtlasLoader>(name));
}

Ref<CPJResource> TarvexUIEditor::CreateAtlas(const std::string& path) {
    return AddAtlas(path)->GetAtlasResource(GetRoot() + "/" + path);
}

// ---- Releasing ----

bool TarvexUIEditor::isStaticResource(const std::string& name) const {
    return std::ranges::any_of(staticResPaths_, [&](const std::string& folder) { return Contains(name, folder); });
}

void TarvexUIEditor::ReleaseIf(const std::function<bool(const std::string& name)>& matches) {
    // Entries leave the map inside the loop, so Keys must give a list that does not change with
    // it.
    for (const std::string& name : map_.Keys()) {
        if (matches(name)) map_.RemoveByKey(name)->Dispose();
    }
}

void TarvexUIEditor::CleanMap() {
    ReleaseIf([](const std::string&) { return true; });
}

void TarvexUIEditor::CleanDynamicMap() {
    // Starts with the held names; the callback can add more to the shared list before the release
    // reads it.
    const auto spared = MakeRef<std::vector<std::string>>(mHoldonRes.Keys());
    // A copy, since the callback may replace itself.
    if (const DelegateOnCleanRes addSpared = onCleanRes) addSpared(spared);
    ReleaseIf(
        [&](const std::string& name) { return !isStaticResource(name) && std::ranges::count(*spared, name) == 0; });
}

void TarvexUIEditor::CleanResourceMap(bool /*cleanDynamic*/, bool cleanStatic) {
    if (!cleanStatic) return CleanDynamicMap();
    // This releases static and held entries too, so the hold counts lose their meaning and are
    // cleared after it.
    CleanMap();
    mHoldonRes.Clear();
}

void TarvexUIEditor::CleanResource(const std::string& resource) {
    // Hold counts and static paths are not consulted here.
    ReleaseIf([&](const std::string& name) { return Contains(name, resource); });
}

void TarvexUIEditor::CleanStoryMap() {
    CleanResource(kStoryPictures);
}

void TarvexUIEditor::HoldonRes(const std::string& resource) {
    for (const std::string& name : map_.Keys()) {
        // Only names in the map at this moment gain a hold. Two calls bring a count to 2, so one
        // UnHoldRes leaves 1 and the name stays spared.
        if (Contains(name, resource)) ++mHoldonRes[name];
    }
}

void TarvexUIEditor::UnHoldRes(const std::string& resource) {
    for (const std::string& name : mHoldonRes.Keys()) {
        // The name is tested first, so that only matching ones lose a hold; at 0 the entry goes,
        // since its mere presence spares a name.
        if (Contains(name, resource) && --mHoldonRes[name] <= 0) mHoldonRes.Remove(name);
    }
}

void TarvexUIEditor::CleanHoldonRes(bool dispose) {
    if (dispose) {
        for (const std::string& name : mHoldonRes.Keys()) map_.Remove(name);
    }
    mHoldonRes.Clear();
}

// ---- Diagnostics ----

int TarvexUIEditor::GetMapCount(bool countDynamic, bool countStatic) const {
    // Each name falls on one side only, so true and false count the dynamic ones and two trues
    // count the whole map.
    const auto counts = [&](const std::string& name) { return isStaticResource(name) ? countStatic : countDynamic; };
    return static_cast<int>(std::ranges::count_if(map_.Keys(), counts));
}

void TarvexUIEditor::Dump(bool staticOnes) const {
    for (const std::string& name : map_.Keys()) {
        if (isStaticResource(name) == staticOnes) Debuger::Log(name);
    }
}

}  // namespace tarvex::ui
