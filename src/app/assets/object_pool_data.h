#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "platform/engine/scene/entity.h"

namespace tarvex::engine {
class Asset;
}

namespace tarvex::app {

class ObjectPoolData;
struct ABLoaderCBArg;

/// Groups the pool's entries, so that they can be dropped together.
enum class ObjectPoolType { CONSTANT, OUR, ENEMY };

/// What went wrong. None when the load has succeeded.
using LoadError = std::optional<std::string>;
/// `target` is an `engine::Entity` or an `engine::SoundClip`, and empty after an error.
using ObjectPoolLoadCallBack = std::function<void(const LoadError& error, const Ref<Object>& target)>;
using ObjectPoolDataLoadCallBack =
    std::function<void(const LoadError& error, const Ref<ObjectPoolData>& objectPoolData)>;

/// One entry of the `ObjectPoolMgr`: the object of one bundle, and its idle instances. A name that holds "sound" means
/// a sound clip, any other a prefab. An entry that has failed stays failed. Frame thread only.
class ObjectPoolData final : public Object {
public:
    static void Describe();
    /// The inactive entity under which idle instances wait.
    static engine::Entity& ObjectPoolRoot();

    ObjectPoolData(std::string resName, ObjectPoolType objectPoolType);

    const std::string& ResName() const { return resName_; }
    ObjectPoolType PoolType() const { return poolType_; }
    const Ref<engine::Asset>& Asset() const { return asset_; }
    const LoadError& Error() const { return error_; }
    bool IsLoaded() const { return asset_ != nullptr; }
    /// Whether instances can be made. When they cannot, the log says why.
    bool IsCanClone() const;

    /// The clip itself, or an idle or new instance, which is hidden until the caller gives it a parent.
    Ref<Object> Apply();
    // A new instance; null unless `IsCanClone`.
    engine::Entity* ApplyGameObject();
    engine::Entity* ApplyGameObject(engine::Vec3 position, engine::Quat rotation = engine::kNoRotation);
    engine::Entity* ApplyGameObject(engine::Entity* parent, bool isChangeParentName = true);
    /// Takes an instance back. A second time does nothing.
    void Release(engine::Entity* target);

    /// Starts loading. Later calls do nothing.
    void Load();
    // These answer at once when the load has ended, and otherwise when it does.
    void LoadAsset(ObjectPoolLoadCallBack callBack);
    void LoadObjectPoolData(ObjectPoolDataLoadCallBack callBack);
    /// Lets the bundle go; the object stays.
    void UnloadMirror();
    /// Drops the object and destroys the idle instances. Requests that are waiting still get their answer.
    void Dispose();

private:
    void OnLoaded(const ABLoaderCBArg& result);
    void Answer(const ObjectPoolLoadCallBack& callBack);
    engine::Entity& NewInstance(engine::Entity* parent) const;

    std::string resName_;
    ObjectPoolType poolType_;
    bool isGameObject_;
    bool isLoading_ = false;
    bool isUnloadMirror_ = false;
    Ref<engine::Asset> asset_;
    LoadError error_;
    /// Oldest first.
    std::deque<engine::Handle<engine::Entity>> bufferList_;
    std::vector<ObjectPoolLoadCallBack> callBackList_;
    std::vector<ObjectPoolDataLoadCallBack> callBackObjectPoolDataList_;
};

/// Ties a pooled instance to its entry.
class ObjectPoolMono : public engine::Component {
public:
    void setup(Ref<ObjectPoolData> objectPoolData) { objectPoolData_ = std::move(objectPoolData); }
    const Ref<ObjectPoolData>& Data() const { return objectPoolData_; }
    /// A hook: whoever destroys a tree calls it first on each of these in the tree.
    virtual void ReleaseObjectData() {}

private:
    Ref<ObjectPoolData> objectPoolData_;
};

}  // namespace tarvex::app
