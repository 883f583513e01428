#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/assets/bundle_request.h"
#include "core/util/hash_map.h"
#include "core/util/multicast.h"

// The lower half of the framework's general loading kit: a cache of whole bundles. vx_kiln_load.h has the upper half.
// The game sets the kit up at boot, but loads its own objects through the `ObjectPoolMgr`. Frame thread only.
namespace tarvex::app {

enum class VxKilnLoadType { MPQ, WWW };

/// Chooses the way by which the kit gets a bundle.
class VxKilnAssetBundleLoader {
public:
    /// `WWW` until it is set.
    static void SetLoadType(VxKilnLoadType type);
    /// `url` is a path in the packages, or an address.
    static Ref<BundleRequest> Load(const std::string& url, bool async);
};

/// One bundle on its way, and those who wait for it. Whoever started it calls `OnUpdateLoad` until it is done.
class VxKilnABLoadAdapter {
public:
    /// The bundle is empty after a failure.
    using CallBack = std::function<void(const Ref<engine::Bundle>& ab)>;

    /// Put in front of every name.
    static void SetLoadRootPath(std::string path);

    VxKilnABLoadAdapter(const std::string& url, bool async);

    /// Callbacks run once, in the order added.
    void AddCallBack(CallBack callBack) { onLoad_.Add(std::move(callBack)); }
    void OnUpdateLoad();

private:
    Ref<BundleRequest> request_;
    Multicast<const Ref<engine::Bundle>&> onLoad_;
    bool hasDone_ = false;
};

/// Keeps bundles by name, and creates each only once however many ask for it meanwhile.
class VxKilnAssetBundleManager {
public:
    static VxKilnAssetBundleManager& Instance();

    /// Answers at once for a bundle that it has. Returns the adapter if this call made one, for the caller to update.
    Ref<VxKilnABLoadAdapter> GetAssetBundle(const std::string& name, VxKilnABLoadAdapter::CallBack callBack,
                                            bool async = true);
    /// Empty unless it has that bundle.
    Ref<engine::Bundle> GetAssetBundle(const std::string& name) const { return bundles_.Get(name); }
    bool ContainsBundle(const std::string& name) const { return bundles_.ContainsKey(name); }
    /// False, with a log line, for an empty name or bundle.
    bool AddAssetBundle(const std::string& name, Ref<engine::Bundle> ab);

    // Objects taken out of an unloaded bundle last as long as they are held.
    /// In the next frame in which no load is running.
    void UnloadAssetBundle(const std::string& name);
    void UnloadAssetBundleImmediate(const std::string& name);
    void CleanAssetBundleMap();

private:
    HashMap<std::string, Ref<engine::Bundle>> bundles_;
    HashMap<std::string, Ref<VxKilnABLoadAdapter>> loading_;
};

}  // namespace tarvex::app
