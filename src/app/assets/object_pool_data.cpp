/*
 * Loads one object from its bundle, hands out instances of it and takes them back for reuse. Load
 * asks ABLoadMgr once; until OnLoaded stores an object or an error, callers wait in two lists, and
 * afterwards they are answered inside their own call. Idle instances sit under an inactive root
 * and are handed out oldest first by Apply, while the ApplyGameObject forms make a new instance
 * each time. The entity's name matters throughout, because ObjectPoolMgr finds the entry of a
 * returned instance by it.
 */
#include "app/assets/object_pool_data.h"

#include "app/assets/ab_load_mgr.h"
#include "app/util/scene_roots.h"
#include "app/util/transform_extensions.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/log/mistake.h"
#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "platform/engine/assets/prefab.h"
#include "platform/engine/audio/sound.h"

namespace tarvex::app {

using engine::Entity;

void ObjectPoolData::Describe() {
    using T = ObjectPoolData;
    using P = ObjectPoolType;
    Enum<P>("ObjectPoolType", {{"CONSTANT", P::CONSTANT}, {"OUR", P::OUR}, {"ENEMY", P::ENEMY}});
    Class<T>("ObjectPoolData")
        .StaticProperty("ObjectPoolRoot", &T::ObjectPoolRoot)
        .Property("resName", &T::ResName)
        .Property("objectPoolType", &T::PoolType)
        .Property("asset", &T::Asset)
        .Property("error", &T::Error)
        .Property("IsLoaded", &T::IsLoaded)
        .Property("IsCanClone", &T::IsCanClone)
        .Method("Apply", &T::Apply)
        .Method("ApplyGameObject", Overload<>(&T::ApplyGameObject))
        .Method("ApplyGameObject", Overload<engine::Vec3, engine::Quat>(&T::ApplyGameObject))
        .Defaults(engine::kNoRotation)
        .Method("ApplyGameObject", Overload<Entity*, bool>(&T::ApplyGameObject))
        .Defaults(true)
        .Method("Release", &T::Release)
        .Method("Load", &T::Load)
        .Method("LoadAsset", &T::LoadAsset)
        .Method("LoadObjectPoolData", &T::LoadObjectPoolData)
        .Method("UnloadMirror", &T::UnloadMirror)
        .Method("Dispose", &T::Dispose);
    Class<ObjectPoolMono, engine::Component>("ObjectPoolMono")
        .Property("mObjectPoolData", &ObjectPoolMono::Data)
        .Method("setup", &ObjectPoolMono::setup)
        .Method("ReleaseObjectData", &ObjectPoolMono::ReleaseObjectData);
}

Entity& ObjectPoolData::ObjectPoolRoot() {
    Entity& root = SceneRoots::GetRoot("ConstantPool");
    root.SetActive(false);
    return root;
}

// The "sound" test reads the member, not the parameter, which has been moved from by then. This
// relies on resName_ being declared before isGameObject_.
ObjectPoolData::ObjectPoolData(std::string resName, ObjectPoolType objectPoolType)
    : resName_(std::move(resName)), poolType_(objectPoolType), isGameObject_(!Contains(resName_, "sound")) {}

bool ObjectPoolData::IsCanClone() const {
    if (error_) {
        EngineLog::Error(*error_);
    } else if (!asset_) {
        EngineLog::Error("not loaded asset is null .");
    } else if (!isGameObject_) {
        EngineLog::Error("type is not GameObject , can't clone .");
    } else {
        return true;
    }
    return false;
}

Ref<Object> ObjectPoolData::Apply() {
    if (!asset_) {
        LogMistake("not instanced or load resource failed asset is null ." + resName_);
        return {};
    }
    if (!isGameObject_) return asset_;
    // Handles whose entity is gone are dropped on the way: with one destroyed and one live entity
    // queued, the first is discarded and the second returned. Only an exhausted queue leads to a
    // new instance.
    while (!bufferList_.empty()) {
        Entity* const idle = bufferList_.front().Get();
        bufferList_.pop_front();
        if (idle) return RefTo(idle);  // Otherwise it was destroyed while it waited.
    }
    return RefTo(&NewInstance(&ObjectPoolRoot()));
}

Entity* ObjectPoolData::ApplyGameObject() {
    if (!IsCanClone()) return nullptr;
    // Under another name than the entry's, so that releasing it destroys it.
    Entity& clone = NewInstance(nullptr);
    clone.SetName(resName_ + "(Clone)");
    return &clone;
}

// The clone keeps the entry's name, so that ObjectPoolMgr::Release puts it among the idle
// instances instead of destroying it.
Entity* ObjectPoolData::ApplyGameObject(engine::Vec3 position, engine::Quat rotation) {
    if (!IsCanClone()) return nullptr;
    Entity& clone = NewInstance(nullptr);
    clone.SetPosition(position);
    clone.SetRotation(rotation);
    return &clone;
}

Entity* ObjectPoolData::ApplyGameObject(Entity* parent, bool isChangeParentName) {
    if (TransformExtensions::IsNull(parent)) {
        EngineLog::Error("parent is null .");
        return nullptr;
    }
    if (!IsCanClone()) return nullptr;
    Entity& clone = NewInstance(parent);
    // Renames the parent, not the clone. A parent passed to ObjectPoolMgr::Release by its name is
    // then matched to this entry.
    if (isChangeParentName) parent->SetName(resName_);
    TransformExtensions::NormalizeReferParent(clone);
    return &clone;
}

void ObjectPoolData::Release(Entity* target) {
    if (!isGameObject_ || TransformExtensions::IsNull(target)) return;
    target->SetParent(&ObjectPoolRoot());
    // A second release would otherwise queue the same entity twice, and Apply would hand it to two
    // callers.
    if (std::ranges::find(bufferList_, target, &engine::Handle<Entity>::Get) == bufferList_.end()) {
        bufferList_.emplace_back(target);
    }
}

void ObjectPoolData::Load() {
    // The flag is not reset, not even by a failure, so an entry makes one request in its life.
    if (std::exchange(isLoading_, true)) return;
    const engine::AssetFilter type =
        isGameObject_ ? &engine::IsAssetOf<engine::Prefab> : &engine::IsAssetOf<engine::SoundClip>;
    // The captured reference keeps the entry alive until the answer, even if the manager has
    // dropped it meanwhile. The answer may also come inside this call, before anyone is on the
    // waiting lists.
    ABLoadMgr::Instance().LoadRes(resName_, type,
                                  [self = RefTo(this)](const ABLoaderCBArg& result) { self->OnLoaded(result); });
}

void ObjectPoolData::LoadAsset(ObjectPoolLoadCallBack callBack) {
    if (!callBack) return;
    if (error_ || asset_) {
        Answer(callBack);
    } else {
        callBackList_.push_back(std::move(callBack));
    }
}

void ObjectPoolData::LoadObjectPoolData(ObjectPoolDataLoadCallBack callBack) {
    if (!callBack) return;
    if (error_ || asset_) {
        callBack(error_, RefTo(this));
    } else {
        callBackObjectPoolDataList_.push_back(std::move(callBack));
    }
}

void ObjectPoolData::UnloadMirror() {
    if (!error_ && !asset_) {
        // The flag stays unset here, so that OnLoaded can still let the bundle go when the load
        // ends.
        Debuger::Log(resName_ + " not instanceed can't UnloadNirror.");
    } else if (!std::exchange(isUnloadMirror_, true)) {
        // Done once per entry: by a later call, a new entry of the same name may have asked for
        // the bundle again, and its loader would be dropped.
        ABLoadMgr::Instance().UnLoadMirror(resName_);
    }
}

void ObjectPoolData::Dispose() {
    UnloadMirror();
    // The list is emptied before the entities are destroyed, so nothing that happens meanwhile can
    // alter the sequence being walked.
    for (const engine::Handle<Entity>& idle : std::exchange(bufferList_, {})) {
        if (idle) idle->Destroy();
    }
    asset_ = nullptr;
}

void ObjectPoolData::OnLoaded(const ABLoaderCBArg& result) {
    error_ = result.error;
    asset_ = result.asset;
    if (asset_) asset_->SetName(resName_);
    // Before the answers: one of them may remove this entry and ask for the bundle afresh.
    UnloadMirror();

    // The list is swapped out before it is walked, and each callback is guarded, so that one that
    // throws does not keep the others from their answer. If one disposes the entry, those after it
    // get an empty target and an error.
    for (const ObjectPoolLoadCallBack& callBack : std::exchange(callBackList_, {})) {
        CatchAndLog(resName_, [&] { Answer(callBack); });
    }
    for (const ObjectPoolDataLoadCallBack& callBack : std::exchange(callBackObjectPoolDataList_, {})) {
        CatchAndLog(resName_, [&] { callBack(error_, RefTo(this)); });
    }
}

void ObjectPoolData::Answer(const ObjectPoolLoadCallBack& callBack) {
    const Ref<Object> target = Apply();
    // The condition is "target or error_". With a target error_ is empty and means success; with
    // neither, as after a Dispose, the text stands in as the error.
    callBack(target || error_ ? error_ : "targert is null .", target);
}

Entity& ObjectPoolData::NewInstance(Entity* parent) const {
    // Needs a loaded prefab; callers check for the object and for isGameObject_ first.
    Entity& instance = Cast<engine::Prefab>(asset_)->Instantiate(parent);
    instance.SetName(resName_);
    return instance;
}

}  // namespace tarvex::app
