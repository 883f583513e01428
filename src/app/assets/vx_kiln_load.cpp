/*
 * Loads single objects in two stages, first the bundle and then the object inside it. A load joins
 * the updater's list and asks the bundle manager; in each frame the updater polls it, which drives
 * the bundle's adapter and later notices that the object has arrived. The queue sits on top and
 * starts a load only after the one before it is done, so it needs both its own `Update` and the
 * updater's frames.
 */
#include "app/assets/vx_kiln_load.h"

#include "app/kiln_singleton.h"
#include "core/log/engine_log.h"

namespace tarvex::app {

VxKilnLoad::VxKilnLoad(std::string url, engine::AssetFilter objectType, std::string objectName, CallBack callBack)
    : objectType_(std::move(objectType)), callBack_(std::move(callBack)) {
    result_.url = std::move(url);
    result_.objectName = std::move(objectName);
}

VxKilnLoad::VxKilnLoad(const std::string& url, engine::AssetFilter objectType, CallBack callBack)
    : VxKilnLoad(url, std::move(objectType), BundleObjectName(url), std::move(callBack)) {}

void VxKilnLoad::Load(bool loadABAsync, bool loadKilnObjAsync) {
    // The updater keeps this alive until it is done, and so until the bundle has arrived.
    VxKilnLoadUpdater::Instance().AddToUpdateList(RefTo(this));
    // For a cached bundle `OnBundle` runs inside this call. The adapter stays empty then, and also
    // when another load is already driving the same bundle.
    adapter_ = VxKilnAssetBundleManager::Instance().GetAssetBundle(
        result_.url, [this, loadKilnObjAsync](const Ref<engine::Bundle>& ab) { OnBundle(ab, loadKilnObjAsync); },
        loadABAsync);
}

void VxKilnLoad::OnVxKilnLoadUpdate() {
    // Even when stopped: others may be waiting for the same bundle.
    if (adapter_) adapter_->OnUpdateLoad();
    if (!hasDone_ && request_ && request_->IsDone()) Finish();
}

float VxKilnLoad::GetProgress() const {
    return hasDone_ ? 1 : request_ ? 0.5f : 0;
}

void VxKilnLoad::OnBundle(const Ref<engine::Bundle>& bundle, bool async) {
    result_.assetBundle = bundle;
    // Without a callback, or after `Stop`, no object is requested and the load merely brings the
    // bundle into the cache.
    if (bundle && callBack_) request_ = bundle->LoadLater(result_.objectName, objectType_);
    // Without `async` the result is taken at once instead of waiting for a later frame to see
    // `IsDone`.
    if (!request_ || !async) Finish();
}

void VxKilnLoad::Finish() {
    hasDone_ = true;
    if (request_) {
        result_.asset = request_->Result();
        if (request_->Error()) EngineLog::Error(*request_->Error());
    }
    // The callback is moved out first, so it cannot run twice, and a `Stop` from inside it does
    // not destroy the function being run.
    if (const CallBack callBack = std::exchange(callBack_, nullptr)) callBack(result_);
}

VxKilnLoadUpdater& VxKilnLoadUpdater::Instance() {
    return KilnSingleton::addSingleton<VxKilnLoadUpdater>();
}

void VxKilnLoadUpdater::OnUpdate() {
    // Unloading waits for an idle frame because a running load may still be taking its object out
    // of one of these bundles.
    if (loads_.empty()) {
        for (const std::string& name : std::exchange(unloads_, {})) {
            VxKilnAssetBundleManager::Instance().UnloadAssetBundleImmediate(name);
        }
        return;
    }
    // Newest first, so a load added by a callback waits for the next frame.
    for (size_t i = loads_.size(); i-- > 0;) {
        // A copy, not a reference: a callback may add a load, and the growing vector would move
        // its elements.
        const Ref<VxKilnLoad> load = loads_[i];
        CatchAndLog("VxKilnLoad", [&] { load->OnVxKilnLoadUpdate(); });
    }
    std::erase_if(loads_, [](const Ref<VxKilnLoad>& load) { return load->HasDone(); });
}

VxKilnLoadQueue& VxKilnLoadQueue::Instance() {
    return Singleton<VxKilnLoadQueue>::Get();
}

void VxKilnLoadQueue::Push(Ref<VxKilnLoad> load) {
    loads_.push_back(std::move(load));
}

void VxKilnLoadQueue::StartLoad() {
    // While the queue runs, another start changes nothing and keeps the counts.
    if (std::exchange(isBeginLoad_, true)) return;
    finished_ = 0;
    progress_ = 0;
    StartNext();
}

void VxKilnLoadQueue::StopLoad() {
    // `Stop` only drops the callback; a load already started stays with the updater until it is
    // done.
    for (const Ref<VxKilnLoad>& load : std::exchange(loads_, {})) load->Stop();
    isBeginLoad_ = false;
}

void VxKilnLoadQueue::Update() {
    // `front` is valid because a running queue is never empty here: `StartNext` ends the run when
    // nothing is left.
    if (!isBeginLoad_ || !loads_.front()->HasDone()) return;
    loads_.pop_front();
    ++finished_;
    // With 1 finished and 2 left, 33.3 rounds to 33 and gives 0.33. Loads pushed during the run
    // enlarge the total, so the share can fall.
    progress_ =
        std::round(100.0f * static_cast<float>(finished_) / static_cast<float>(finished_ + loads_.size())) / 100;
    StartNext();
}

void VxKilnLoadQueue::StartNext() {
    if (loads_.empty()) return StopLoad();
    const Ref<VxKilnLoad> next = loads_.front();
    next->Load();
}

}  // namespace tarvex::app
