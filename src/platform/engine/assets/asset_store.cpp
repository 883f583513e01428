/*
 * Finds files by name, reuses an asset while it is held, and stops files that need each other in a
 * circle. Load asks Match for paths and takes the first whose asset passes the filter; LoadPath
 * gives the living asset or makes a new one. A loader can call Load again for its dependencies, so
 * `loading_` works as a stack of the files that wait, and shows both circles and chains that grow
 * too long.
 */
#include "platform/engine/assets/asset_store.h"

#include <algorithm>
#include <filesystem>

#include "core/text/strings.h"
#include "core/util/scope_exit.h"
#include "platform/engine/assets/asset_loaders.h"

namespace tarvex::engine {
namespace {

constexpr size_t kLongestDependencyChain = 16;

}  // namespace

Ref<Asset> AssetStore::Load(std::string_view name, const AssetFilter& accepts) {
    bool leadsBack = false;
    for (const std::string& path : Match(name)) {
        // A prefab may well name a mesh that has the prefab's own name.
        if (std::ranges::find(loading_, path) != loading_.end()) {
            leadsBack = true;
            continue;
        }
        Ref<Asset> asset = LoadPath(path);
        if (!accepts || accepts(*asset)) return asset;
    }
    if (leadsBack) throw FormatException("\"" + std::string(name) + "\" depends on itself");
    return {};
}

// "ui/icon" matches "UI/Icon.png", but neither "ui/icons.png" nor "ui/icon.big.png", as at most
// one suffix may follow.
bool AssetStore::IsNameOf(std::string_view name, std::string_view path) {
    if (!StartsWithIgnoreCase(path, name)) return false;
    const std::string_view rest = path.substr(name.size());
    return rest.empty() || (rest.front() == '.' && rest.find_last_of("./") == 0);
}

Ref<Asset> AssetStore::Make(const std::string& path) {
    const Bytes bytes = Read(path);
    return AssetLoaders::Load({*this, path, bytes});
}

Ref<Asset> AssetStore::LoadPath(const std::string& path) {
    if (Ref<Asset> known = loaded_[path].Lock()) return known;
    loading_.push_back(path);
    // Runs on a throw too, so that a failed file is not later taken for one still loading.
    ScopeExit done([this] { loading_.pop_back(); });
    try {
        if (loading_.size() > kLongestDependencyChain) throw FormatException("Too many files depend on each other");
        const Ref<Asset> asset = Make(path);
        asset->SetName(std::filesystem::path(path).stem());
        loaded_[path] = asset;
        return asset;
    } catch (const std::exception& error) {
        throw IOException("Cannot load \"" + path + "\" of " + ToString() + ": " + error.what());
    }
}

}  // namespace tarvex::engine
