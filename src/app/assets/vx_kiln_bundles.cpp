/*
 * Fetches whole bundles by name and caches them. A request looks first among the bundles held,
 * then among the adapters under way, and only then starts a new adapter, whose first callback
 * moves the result into the cache. An adapter does not advance by itself: it delivers when a call
 * of `OnUpdateLoad` finds its request done. Load type and root path are shared settings, read
 * while an adapter is constructed, so a later change does not reach loads already started.
 */
#include "app/assets/vx_kiln_bundles.h"

#include "app/assets/vx_kiln_load.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/util/singleton.h"

namespace tarvex::app {
namespace {

struct KitSettings {
    VxKilnLoadType loadType = VxKilnLoadType::WWW;
    std::string rootPath;
};

}  // namespace

void VxKilnAssetBundleLoader::SetLoadType(VxKilnLoadType type) {
    Singleton<KitSettings>::Get().loadType = type;
}

Ref<BundleRequest> VxKilnAssetBundleLoader::Load(const std::string& url, bool async) {
    if (Singleton<KitSettings>::Get().loadType == VxKilnLoadType::WWW) return BundleRequest::FromUrl(url);
    return BundleRequest::FromResource("mpq://" + url, async);
}

void VxKilnABLoadAdapter::SetLoadRootPath(std::string path) {
    Singleton<KitSettings>::Get().rootPath = std::move(path);
}

VxKilnABLoadAdapter::VxKilnABLoadAdapter(const std::string& url, bool async)
    : request_(VxKilnAssetBundleLoader::Load(Singleton<KitSettings>::Get().rootPath + url, async)) {}

void VxKilnABLoadAdapter::OnUpdateLoad() {
    if (hasDone_ || !request_->IsDone()) return;
    // Set before the callbacks run, so that one which updates this adapter again cannot deliver
    // the result twice.
    hasDone_ = true;
    if (request_->Error()) EngineLog::Error("LoadAssetBundle Error: " + *request_->Error());
    // Each callback is guarded separately, so one that throws does not keep the result from the
    // rest.
    onLoad_.ForEach(
        [&](const CallBack& callBack) { CatchAndLog("VxKilnABLoadAdapter", [&] { callBack(request_->Result()); }); });
    onLoad_.Clear();
}

VxKilnAssetBundleManager& VxKilnAssetBundleManager::Instance() {
    return Singleton<VxKilnAssetBundleManager>::Get();
}

Ref<VxKilnABLoadAdapter> VxKilnAssetBundleManager::GetAssetBundle(const std::string& name,
                                                                  VxKilnABLoadAdapter::CallBack callBack, bool async) {
    if (const Ref<engine::Bundle> cached = bundles_.Get(name)) {
        // Runs before this function returns, so the caller must be ready for the answer by then.
        if (callBack) callBack(cached);
        return {};
    }
    if (const Ref<VxKilnABLoadAdapter> underWay = loading_.Get(name)) {
        // The empty return tells this caller that the first one already does the updating.
        underWay->AddCallBack(std::move(callBack));
        return {};
    }
    Ref<VxKilnABLoadAdapter> adapter = loading_.Put(name, MakeRef<VxKilnABLoadAdapter>(name, async));
    // Added ahead of the caller's callback, which therefore finds the bundle in the cache and the
    // name no longer loading. A failed bundle is not cached, so the next request for it starts
    // afresh.
    adapter->AddCallBack([this, name](const Ref<engine::Bundle>& ab) {
        if (ab) AddAssetBundle(name, ab);
        loading_.Remove(name);
    });
    adapter->AddCallBack(std::move(callBack));
    return adapter;
}

bool VxKilnAssetBundleManager::AddAssetBundle(const std::string& name, Ref<engine::Bundle> ab) {
    if (name.empty() || !ab) {
        Debuger::Log("AddAssetBundle needs a name and a bundle");
        return false;
    }
    bundles_.Put(name, std::move(ab));
    return true;
}

void VxKilnAssetBundleManager::UnloadAssetBundle(const std::string& name) {
    VxKilnLoadUpdater::Instance().AddToUnloadAssetBundleList(name);
}

void VxKilnAssetBundleManager::UnloadAssetBundleImmediate(const std::string& name) {
    if (const Ref<engine::Bundle> bundle = bundles_.RemoveByKey(name)) bundle->Unload();
}

void VxKilnAssetBundleManager::CleanAssetBundleMap() {
    // Loads under way are left alone and still enter the cache when they succeed.
    for (const std::string& name : bundles_.Keys()) UnloadAssetBundleImmediate(name);
}

}  // namespace tarvex::app
