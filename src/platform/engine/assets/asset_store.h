#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/engine/assets/asset.h"

namespace tarvex::engine {

/// Chooses among assets of one name. An empty filter accepts all.
using AssetFilter = std::function<bool(const Asset&)>;

template <class T>
bool IsAssetOf(const Asset& asset) {
    if constexpr (std::is_same_v<T, Asset>) {
        return true;
    } else {
        return dynamic_cast<const T*>(&asset) != nullptr;
    }
}

/// A set of files that are loaded as assets on demand: a bundle, or the built-in resources. A file gives the same asset
/// for as long as anybody holds that. Frame thread only.
class AssetStore : public Object {
public:
    /// The asset of that class whose path is `name`, with or without its suffix and in any letter case; empty when
    /// there is none. Throws an error that names the file when it is broken.
    template <class T = Asset>
    Ref<T> Load(std::string_view name) {
        return As<T>(Load(name, &IsAssetOf<T>));
    }
    Ref<Asset> Load(std::string_view name, const AssetFilter& accepts);

protected:
    /// Whether `name` is `path`, with or without its suffix and in any letter case.
    static bool IsNameOf(std::string_view name, std::string_view path);

    /// The paths that `name` may mean, the best first.
    virtual std::vector<std::string> Match(std::string_view name) const = 0;
    virtual Bytes Read(const std::string& path) const = 0;
    virtual Ref<Asset> Make(const std::string& path);

    Ref<Asset> LoadPath(const std::string& path);
    void ForgetLoaded() { loaded_.clear(); }

private:
    std::map<std::string, Weak<Asset>> loaded_;
    /// The files being loaded, each waiting for the next.
    std::vector<std::string> loading_;
};

}  // namespace tarvex::engine
