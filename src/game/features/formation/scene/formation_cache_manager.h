#pragma once

#include <functional>
#include <vector>

#include "core/util/hash_map.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/handle.h"

namespace tarvex::data {
class HeroData;
}

namespace tarvex::game {

/// The hero models of the formation scene, one for each template. It destroys those that it drops. Frame thread only.
class FormationCacheManager {
public:
    using HeroLoadedHandler = std::function<void(engine::Entity& model)>;
    using Heroes = std::vector<Ref<data::HeroData>>;

    static FormationCacheManager& Instance();
    /// Does nothing for a model without a skeleton.
    static void playAnimation(engine::Entity& model, const std::string& clipName, bool loop);

    /// The callback may be empty, and may run inside the call. A failure is only logged.
    void LoadHero(int heroTemplateID, HeroLoadedHandler callback);

    std::vector<int> getUnusedHeroIDs(const Heroes& usedHeros) const;
    void DisposeUnusedHeros(const Heroes& usedHeros);
    void DisposeAll();

private:
    engine::Entity& Keep(int heroTemplateID, engine::Entity& model);
    void Drop(int heroTemplateID);

    HashMap<int, engine::Handle<engine::Entity>> cachedHeros_;
};

}  // namespace tarvex::game
