/*
 * Picks the function that makes an asset by the suffix of its file, and keeps a list of what was
 * made. Loaders have to be registered with Add before files of their kind are loaded. Load notes
 * its assets as weak references, so the list keeps none of them alive, and Alive gives those that
 * are still held.
 */
#include "platform/engine/assets/asset_loaders.h"

#include <filesystem>

#include "core/text/strings.h"
#include "core/util/singleton.h"
#include "platform/engine/assets/resources.h"

namespace tarvex::engine {
namespace {

auto& Loaders() {
    return Singleton<std::map<std::string, AssetLoaders::Loader>>::Get();
}

std::vector<Weak<Asset>>& Loaded() {
    return Singleton<std::vector<Weak<Asset>>>::Get();
}

Ref<Asset> LoadData(const AssetFile& file) {
    // Copied because the view points into a buffer that AssetStore::Make frees when it returns.
    return MakeRef<DataAsset>(Bytes(file.bytes.begin(), file.bytes.end()));
}

}  // namespace

Ref<Asset> AssetFile::Dependency(std::string_view name, const AssetFilter& accepts) const {
    // In "models/hero.prefab", the name "../skins/red" becomes "skins/red". The dots have to go,
    // since stores compare paths as text.
    const std::string beside = (std::filesystem::path(path).parent_path() / name).lexically_normal();
    Ref<Asset> found = store.Load(beside, accepts);
    if (!found) found = store.Load(name, accepts);
    if (!found) found = Resources::Instance().Load(name, accepts);
    if (!found) throw IOException("There is no asset \"" + std::string(name) + "\" of the kind needed");
    return found;
}

void AssetLoaders::Add(const std::string& suffix, Loader loader) {
    Loaders()[suffix] = std::move(loader);
}

Ref<Asset> AssetLoaders::Load(const AssetFile& file) {
    const auto loader = Loaders().find(ToLower(std::filesystem::path(file.path).extension().string()));
    const Ref<Asset> asset = loader != Loaders().end() ? loader->second(file) : LoadData(file);
    auto& loaded = Loaded();
    // Only when the list would have to grow, so that a load stays cheap.
    if (loaded.size() == loaded.capacity()) std::erase_if(loaded, [](const Weak<Asset>& each) { return !each.Lock(); });
    loaded.emplace_back(asset);
    return asset;
}

std::vector<Ref<Asset>> AssetLoaders::Alive() {
    std::vector<Ref<Asset>> alive;
    for (const Weak<Asset>& each : Loaded()) {
        if (Ref<Asset> asset = each.Lock()) alive.push_back(std::move(asset));
    }
    return alive;
}

}  // namespace tarvex::engine
