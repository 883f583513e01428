#pragma once

#include <functional>
#include <string>

#include "platform/engine/assets/asset_store.h"

namespace tarvex::engine {

/// The file that a loader turns into an asset.
struct AssetFile {
    AssetStore& store;
    std::string path;
    ByteView bytes;

    /// Another asset that this file names: one beside it, else one of the same store, else a built-in resource.
    /// Throws when there is none.
    template <class T>
    Ref<T> Dependency(std::string_view name) const {
        return Cast<T>(Dependency(name, &IsAssetOf<T>));
    }
    Ref<Asset> Dependency(std::string_view name, const AssetFilter& accepts) const;
};

/// Which function loads the files of each suffix. A loader throws for a broken file; the store adds the file's name.
class AssetLoaders {
public:
    using Loader = std::function<Ref<Asset>(const AssetFile& file)>;

    /// `suffix` is in lower case, as ".png". Replaces an earlier loader.
    static void Add(const std::string& suffix, Loader loader);
    /// A file with an unknown suffix becomes a `DataAsset`.
    static Ref<Asset> Load(const AssetFile& file);
    /// The loaded assets that somebody still holds, oldest first.
    static std::vector<Ref<Asset>> Alive();
};

}  // namespace tarvex::engine
