/*
 * Keeps at most one backdrop, loaded by name through the object pool. A request drops the old map
 * at once, and the result is matched against the latest request when it arrives. Visibility is
 * remembered separately and applied on arrival.
 */
#include "game/battle/view/runtime_bg_map.h"

#include "app/assets/object_pool_mgr.h"
#include "core/log/engine_log.h"
#include "core/util/singleton.h"

namespace tarvex::battle {

using engine::Entity;

RuntimeBgMap& RuntimeBgMap::Instance() {
    return Singleton<RuntimeBgMap>::Get();
}

void RuntimeBgMap::SetVisible(bool visible) {
    visible_ = visible;
    if (map_) map_->SetActive(visible);
}

void RuntimeBgMap::PreLoadBgMap(const std::string& resName) {
    if (resName.empty() || (resName == resName_ && (map_ || isLoading_))) return;
    if (Entity* old = std::exchange(map_, nullptr).Get()) old->Destroy();
    resName_ = resName;
    isLoading_ = true;
    const auto onLoaded = [resName](const app::LoadError& error, const Ref<Object>& target) {
        Entity* const map = As<Entity>(target).get();
        if (!map) EngineLog::Error(error.value_or(resName + " is not a scene object ."));
        Instance().OnLoaded(resName, map);
    };
    app::ObjectPoolMgr::Instance().Load(resName, onLoaded, app::ObjectPoolType::CONSTANT);
}

void RuntimeBgMap::OnLoaded(const std::string& resName, Entity* map) {
    // The name is compared first, so a late result for another map leaves the flag of the awaited
    // one alone. If A, B and A are requested in turn, the first A to arrive is kept and the second
    // is destroyed. A failed load clears the flag too, so the same name can be tried again.
    const bool isWanted = resName == resName_ && std::exchange(isLoading_, false);
    if (!map) return;
    if (!isWanted) return map->Destroy();
    map_ = map;
    map->SetParent(nullptr);
    map->SetActive(visible_);
}

}  // namespace tarvex::battle
