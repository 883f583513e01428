/*
 * Keeps one loaded model per hero template, so that a hero can be shown again without another
 * load. LoadHero answers from the cache, or loads the unit's file and passes the instance through
 * Keep, which stores it and starts its idle animation. The cache owns the models: callers may hide
 * them, but they are destroyed here, once their template is missing from the list given to
 * DisposeUnusedHeros.
 */
#include "game/features/formation/scene/formation_cache_manager.h"

#include "app/assets/object_pool_mgr.h"
#include "core/log/debuger.h"
#include "core/text/number_text.h"
#include "core/util/singleton.h"
#include "game/battle/battle.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/hero_tables.h"
#include "platform/skeleton/skeleton.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/template_manager.h"
#include "zone/model/templates/unit_info.h"

namespace tarvex::game {

using engine::Entity;

FormationCacheManager& FormationCacheManager::Instance() {
    return Singleton<FormationCacheManager>::Get();
}

void FormationCacheManager::playAnimation(Entity& model, const std::string& clipName, bool loop) {
    auto* figure = model.Get<skeleton::Skeleton>();
    if (figure && figure->IsReady()) figure->Play(clipName, loop);
}

void FormationCacheManager::LoadHero(int heroTemplateID, HeroLoadedHandler callback) {
    if (const auto cached = cachedHeros_.Get(heroTemplateID)) {
        // Runs before LoadHero returns, whereas a load may answer later; callers must cope with
        // both.
        if (callback) callback(*cached);
        return;
    }
    const auto unit = battle::BattleMgr::Instance().Templates()->Templates()->getUnit(heroTemplateID);
    if (!unit) return Debuger::Log("The unit info is not exists of hero:" + NumberText(heroTemplateID));

    const auto onLoaded = [heroTemplateID, callback](const app::LoadError& error, const Ref<Object>& loaded) {
        // The callback is not told of a failure.
        if (error) return Debuger::Log(*error);
        // Use the result of Keep, not `loaded`, which may just have been destroyed as a duplicate.
        Entity& model = Instance().Keep(heroTemplateID, *Cast<Entity>(loaded));
        if (callback) callback(model);
    };
    app::ObjectPoolMgr::Instance().Load(unit->FileName, onLoaded, app::ObjectPoolType::OUR);
}

Entity& FormationCacheManager::Keep(int heroTemplateID, Entity& model) {
    // Requests that overlap each bring an instance, and only the first has a place here.
    if (const auto cached = cachedHeros_.Get(heroTemplateID)) {
        // If two requests for template 7 overlap, the second instance goes and both callbacks get
        // the first.
        model.Destroy();
        return *cached;
    }
    cachedHeros_.Put(heroTemplateID, model);
    playAnimation(model, "idle", true);
    return model;
}

std::vector<int> FormationCacheManager::getUnusedHeroIDs(const Heroes& usedHeros) const {
    std::vector<int> ids = cachedHeros_.Keys();
    for (const Ref<data::HeroData>& hero : usedHeros) std::erase(ids, hero->heroConfig->ID);
    return ids;
}

void FormationCacheManager::DisposeUnusedHeros(const Heroes& usedHeros) {
    // Formation3DManager::DisposeFormation ends up here, having cleared its models first.
    if (usedHeros.empty()) return DisposeAll();
    for (const int id : getUnusedHeroIDs(usedHeros)) {
        Debuger::Log("Dispose a formation hero:" + NumberText(id));
        Drop(id);
    }
}

void FormationCacheManager::DisposeAll() {
    for (const int id : cachedHeros_.Keys()) Drop(id);
}

void FormationCacheManager::Drop(int heroTemplateID) {
    if (const auto model = cachedHeros_.RemoveByKey(heroTemplateID)) model->Destroy();
}

}  // namespace tarvex::game
