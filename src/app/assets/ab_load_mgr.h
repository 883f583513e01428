#pragma once

#include <functional>
#include <optional>
#include <string>

#include "core/util/hash_map.h"
#include "platform/engine/assets/bundle.h"
#include "platform/engine/scene/component.h"

namespace tarvex::app {

class ABLoaderAssetBundle;

/// The answer to one request: an object, or an error.
struct ABLoaderCBArg {
    std::string resName;
    Ref<engine::Bundle> assetBundle{};
    std::string fileName;
    Ref<engine::Asset> asset{};
    std::optional<std::string> error{};
};

using ABLoaderCallBack = std::function<void(const ABLoaderCBArg& lcba)>;

/// Takes objects out of bundles, creating each bundle once for all who ask for it. Every request is answered exactly
/// once: inside the call when there is nothing to wait for, otherwise in a later frame. `AppHost` says where bundles
/// come from and what is waited for. Frame thread only.
class ABLoadMgr final : public engine::Component {
public:
    static ABLoadMgr& Instance();

    /// Asks for the object that is named like the bundle: "b" of "/res/a/b.assetBundles".
    void LoadRes(const std::string& resName, engine::AssetFilter type, ABLoaderCallBack callBack);
    void Load(const std::string& resName, const std::string& fileName, engine::AssetFilter type,
              ABLoaderCallBack callBack);
    /// Forgets a bundle, which is freed once the requests under way have been answered. Its objects stay usable.
    void UnLoadMirror(const std::string& resName) { resABPool_.Remove(resName); }

private:
    HashMap<std::string, Ref<ABLoaderAssetBundle>> resABPool_;
};

}  // namespace tarvex::app
