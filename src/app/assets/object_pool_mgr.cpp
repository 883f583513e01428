/*
 * Keeps one ObjectPoolData per resource name and passes requests on to it. Every request goes
 * through Started, which finds or creates the entry and sets its load going, so that asking twice
 * for a name shares one load. Instances come back by name: an entry that is still in the map takes
 * them for reuse, otherwise they are destroyed. Removing an entry takes it out of the map and then
 * disposes it, singly, by list or by type.
 */
#include "app/assets/object_pool_mgr.h"

#include "app/util/list_extensions.h"
#include "app/util/transform_extensions.h"
#include "core/log/debuger.h"
#include "core/reflection/describe.h"
#include "core/util/singleton.h"

namespace tarvex::app {

void ObjectPoolMgr::Describe() {
    using T = ObjectPoolMgr;
    using Name = const std::string&;
    constexpr ObjectPoolType kEnemy = ObjectPoolType::ENEMY;
    // Describes the entry class and the ObjectPoolType enum, which the methods below use in their
    // parameters and defaults.
    ObjectPoolData::Describe();
    Class<T>("ObjectPoolMgr")
        .Abstract()
        .StaticProperty("Instance", &T::Instance)
        .Method("Load", &T::Load)
        .Defaults(nullptr, kEnemy)
        .Method("LoadObjecPoolData", &T::LoadObjecPoolData)
        .Defaults(nullptr, kEnemy)
        .Method("PreLoad", &T::PreLoad)
        .Defaults(kEnemy)
        .Method("PreloadResProgress", &T::PreloadResProgress)
        .Defaults(kEnemy)
        .Method("Release", Overload<engine::Entity*>(&T::Release))
        .Method("Release", Overload<Name, engine::Entity*>(&T::Release))
        .Method("UnLoadMirror", Overload<>(&T::UnLoadMirror))
        .Method("UnLoadMirror", Overload<Name>(&T::UnLoadMirror))
        .Method("UnLoadMirror", Overload<const Names&>(&T::UnLoadMirror))
        .Method("Remove", Overload<Name>(&T::Remove))
        .Method("Remove", Overload<const Names&>(&T::Remove))
        .Method("RemoveType", &T::RemoveType)
        .Defaults(kEnemy)
        .Method("CheckVerify", &T::CheckVerify)
        .Defaults(ObjectPoolType::OUR)
        .Method("Dispose", &T::Dispose)
        .Method("isContain", &T::isContain);
}

ObjectPoolMgr& ObjectPoolMgr::Instance() {
    return Singleton<ObjectPoolMgr>::Get();
}

void ObjectPoolMgr::Load(const std::string& resName, ObjectPoolLoadCallBack callBack, ObjectPoolType objectPoolType) {
    // The load is started before the callback is looked at, so a null callback still loads the
    // resource. If the load has already ended, the callback runs inside this call.
    Started(resName, objectPoolType)->LoadAsset(std::move(callBack));
}

void ObjectPoolMgr::LoadObjecPoolData(const std::string& resName, ObjectPoolDataLoadCallBack callBack,
                                      ObjectPoolType objectPoolType) {
    Started(resName, objectPoolType)->LoadObjectPoolData(std::move(callBack));
}

void ObjectPoolMgr::PreLoad(const std::string& resName, ObjectPoolType objectPoolType) {
    if (!resName.empty()) Started(resName, objectPoolType);
}

void ObjectPoolMgr::PreloadResProgress(Names& resNameList, std::function<void(float)> callbackProgress,
                                       ObjectPoolType objectPoolType) {
    // Works on the caller's own list: duplicates and names the pool already contains are gone from
    // it afterwards, and do not count towards the progress.
    ListExtensions::Unique(resNameList);
    std::erase_if(resNameList, [this](const std::string& name) { return isContain(name); });
    if (resNameList.empty()) {
        if (callbackProgress) callbackProgress(1);
        Debuger::Log("resNameList is empty . ");
        return;
    }

    // The counter sits behind a Ref because every request stores its own copy of this callback,
    // and all copies must count together. Failures count as well, so the end is still reached:
    // with four names, the third answer reports 3 / 4 = 0.75 and the fourth 1.
    const auto onEnded = [report = std::move(callbackProgress), ended = MakeRef<int>(0),
                          count = static_cast<float>(resNameList.size())](const LoadError&,
                                                                          const Ref<ObjectPoolData>&) {
        const float progress = static_cast<float>(++*ended) / count;
        if (report) report(progress);
    };
    // A copy: a report made inside the request may change the caller's list.
    for (const std::string& name : Names(resNameList)) LoadObjecPoolData(name, onEnded, objectPoolType);
}

void ObjectPoolMgr::Release(engine::Entity* target) {
    if (target) Release(target->Name(), target);
}

void ObjectPoolMgr::Release(const std::string& resName, engine::Entity* target) {
    if (resName.empty() || TransformExtensions::IsNull(target)) return;
    if (const Ref<ObjectPoolData> entry = mapDic_.Get(resName)) {
        entry->Release(target);
    } else {
        // Reached by clones named "...(Clone)" and by instances whose entry was removed while they
        // were in use.
        target->Destroy();
    }
}

void ObjectPoolMgr::UnLoadMirror(const std::string& resName) {
    if (const Ref<ObjectPoolData> entry = mapDic_.Get(resName)) entry->UnloadMirror();
}

void ObjectPoolMgr::UnLoadMirror(const Names& resNameList) {
    for (const std::string& name : resNameList) UnLoadMirror(name);
}

void ObjectPoolMgr::Remove(const std::string& resName) {
    // The entry leaves the map first, so that a request made during Dispose gets a fresh one; the
    // local reference keeps the old one alive until Dispose returns.
    if (const Ref<ObjectPoolData> entry = mapDic_.RemoveByKey(resName)) entry->Dispose();
}

void ObjectPoolMgr::Remove(const Names& resNameList) {
    for (const std::string& name : resNameList) Remove(name);
}

void ObjectPoolMgr::RemoveType(ObjectPoolType objectPoolType) {
    RemoveTypeExcept(objectPoolType, {});
}

void ObjectPoolMgr::CheckVerify(const Names& resNameList, ObjectPoolType objectPoolType) {
    // An empty list leaves the pool as it is; passed on, it would remove every entry of the type.
    if (!resNameList.empty()) RemoveTypeExcept(objectPoolType, resNameList);
}

Ref<ObjectPoolData> ObjectPoolMgr::Started(const std::string& resName, ObjectPoolType objectPoolType) {
    Ref<ObjectPoolData> entry = mapDic_.Get(resName);
    // The type is fixed by whoever asks first. A name first loaded as OUR stays OUR when it is
    // asked for as ENEMY, and RemoveType goes by that.
    if (!entry) entry = mapDic_.Put(resName, MakeRef<ObjectPoolData>(resName, objectPoolType));
    // Called for existing entries too, where it does nothing.
    entry->Load();
    return entry;
}

void ObjectPoolMgr::RemoveTypeExcept(ObjectPoolType objectPoolType, const Names& kept) {
    // Names are collected first, since Remove takes entries out of the map that the loop is
    // walking.
    Names doomed;
    for (const auto& [name, entry] : mapDic_) {
        if (entry->PoolType() == objectPoolType && std::ranges::find(kept, name) == kept.end()) doomed.push_back(name);
    }
    Remove(doomed);
}

}  // namespace tarvex::app
