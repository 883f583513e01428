#pragma once

#include "app/assets/object_pool_data.h"
#include "core/util/hash_map.h"

namespace tarvex::app {

/// Where screens, battles and sounds get the objects of bundles. It loads each resource name, such as
/// "/res/tarvex/effect/fire.assetBundles", once, hands out instances and takes them back for reuse. An instance is
/// the caller's until it is released. A callback may run inside the request. Failures reach callbacks as texts and
/// are never thrown. Frame thread only.
class ObjectPoolMgr final : public Object {
public:
    using Names = std::vector<std::string>;

    static void Describe();
    static ObjectPoolMgr& Instance();

    // An entry keeps the type of its first request.
    void Load(const std::string& resName, ObjectPoolLoadCallBack callBack = {},
              ObjectPoolType objectPoolType = ObjectPoolType::ENEMY);
    void LoadObjecPoolData(const std::string& resName, ObjectPoolDataLoadCallBack callBack = {},
                           ObjectPoolType objectPoolType = ObjectPoolType::ENEMY);
    void PreLoad(const std::string& resName, ObjectPoolType objectPoolType = ObjectPoolType::ENEMY);
    /// Starts the names that are new, leaving only those in the list, and reports the share of them that have ended,
    /// failed ones too. The last report is exactly 1.
    void PreloadResProgress(Names& resNameList, std::function<void(float)> callbackProgress,
                            ObjectPoolType objectPoolType = ObjectPoolType::ENEMY);

    /// Takes an instance back by its own name.
    void Release(engine::Entity* target);
    /// Destroys the instance when the name is not in the pool.
    void Release(const std::string& resName, engine::Entity* target);

    void UnLoadMirror(const std::string& resName);
    void UnLoadMirror(const Names& resNameList);
    void UnLoadMirror() { UnLoadMirror(mapDic_.Keys()); }

    void Remove(const std::string& resName);
    void Remove(const Names& resNameList);
    void RemoveType(ObjectPoolType objectPoolType = ObjectPoolType::ENEMY);
    /// Of that type, keeps only the entries listed. An empty list removes nothing.
    void CheckVerify(const Names& resNameList, ObjectPoolType objectPoolType = ObjectPoolType::OUR);
    void Dispose() { Remove(mapDic_.Keys()); }

    bool isContain(const std::string& resName) const { return !resName.empty() && mapDic_.ContainsKey(resName); }

private:
    Ref<ObjectPoolData> Started(const std::string& resName, ObjectPoolType objectPoolType);
    void RemoveTypeExcept(ObjectPoolType objectPoolType, const Names& kept);

    HashMap<std::string, Ref<ObjectPoolData>> mapDic_;
};

}  // namespace tarvex::app
