#pragma once

#include <deque>

#include "app/assets/vx_kiln_bundles.h"
#include "core/reflection/value.h"
#include "platform/engine/scene/component.h"

// The upper half of the framework's loading kit: loads of single objects. Frame thread only.
namespace tarvex::app {

struct VxKilnLoadCallBackArg {
    bool IsSuccess() const { return asset != nullptr; }

    Ref<engine::Bundle> assetBundle;
    Ref<engine::Asset> asset;
    std::string url;
    std::string objectName;
    Value userData;
};

/// The load of one object from a bundle of the `VxKilnAssetBundleManager`. It calls back once, unless it is stopped.
class VxKilnLoad final : public Object {
public:
    using CallBack = std::function<void(const VxKilnLoadCallBackArg& arg)>;

    VxKilnLoad(std::string url, engine::AssetFilter objectType, std::string objectName, CallBack callBack);
    /// For the object that is named like the bundle.
    VxKilnLoad(const std::string& url, engine::AssetFilter objectType, CallBack callBack);

    void SetUserData(Value userData) { result_.userData = std::move(userData); }
    void Load(bool loadABAsync = true, bool loadKilnObjAsync = true);
    void Stop() { callBack_ = nullptr; }
    void OnVxKilnLoadUpdate();

    bool HasDone() const { return hasDone_; }
    /// 0, then a half once the bundle is there, then 1.
    float GetProgress() const;

private:
    void OnBundle(const Ref<engine::Bundle>& bundle, bool async);
    void Finish();

    engine::AssetFilter objectType_;
    CallBack callBack_;
    VxKilnLoadCallBackArg result_;
    Ref<VxKilnABLoadAdapter> adapter_;
    Ref<engine::Deferred<engine::Asset>> request_;
    bool hasDone_ = false;
};

/// Gives the running loads their turn in each frame, and unloads bundles when there are none.
class VxKilnLoadUpdater final : public engine::Component {
public:
    static VxKilnLoadUpdater& Instance();

    void AddToUpdateList(Ref<VxKilnLoad> load) { loads_.push_back(std::move(load)); }
    void AddToUnloadAssetBundleList(std::string name) { unloads_.push_back(std::move(name)); }

private:
    void OnUpdate() override;

    std::vector<Ref<VxKilnLoad>> loads_;
    std::vector<std::string> unloads_;
};

/// Runs loads one after another. Its user calls `Update` in each frame.
class VxKilnLoadQueue {
public:
    static VxKilnLoadQueue& Instance();

    void Push(Ref<VxKilnLoad> load);
    void StartLoad();
    /// Stops and forgets those that are left.
    void StopLoad();
    void Update();
    /// The share that has finished, to two decimals.
    float GetProgress() const { return progress_; }

private:
    void StartNext();

    std::deque<Ref<VxKilnLoad>> loads_;
    bool isBeginLoad_ = false;
    size_t finished_ = 0;
    float progress_ = 0;
};

}  // namespace tarvex::app
