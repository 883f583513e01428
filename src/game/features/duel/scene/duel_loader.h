#pragma once

#include "game/features/duel/scene/scene_effect.h"
#include "game/toolkit/helpers/lifetime.h"

namespace tarvex::app {
class ObjectPoolData;
}
namespace tarvex::ui {
class Loading;
}

namespace tarvex::game {

/// Asks the object pool for a resource. `onLoaded` gets its entry, maybe at once, unless `life` has ended by then. A
/// failure is logged and goes to `onFailed`.
void LoadWithin(const ui::Lifetime& life, const std::string& resName,
                std::function<void(app::ObjectPoolData&)> onLoaded, std::function<void()> onFailed = {});
/// The length of a loaded sound, with a breath after it.
float SpokenSeconds(const app::ObjectPoolData& entry);

/// A hidden parent for the fighters' models, on the layer that the duel's cameras see.
engine::Entity& NewDuelRoot();
/// It takes its parent's layer.
engine::Entity& CopyUnder(engine::Entity& parent, const engine::Entity& model);
/// The same for an instance of a loaded prefab. Null for a sound.
engine::Entity* InstanceUnder(engine::Entity& parent, app::ObjectPoolData& entry);

/// Gets together what one duel after another needs, behind the wait indicator: the scene, which it keeps hidden between
/// duels so that the next one starts sooner, and whatever else its controller asks for. Frame thread only.
class DuelLoader {
public:
    /// Shows the indicator, and loads the scene unless that is kept.
    void Begin();
    /// For what the duel cannot do without.
    void Load(const std::string& resName, std::function<void(app::ObjectPoolData&)> onLoaded);
    void Fail(const std::string& why);
    /// Something could not be loaded, or it has taken too long.
    bool HasFailed() const { return failed_; }
    /// Hides the indicator, and forgets the loads that are under way.
    void End();

    /// Null until they have arrived.
    engine::Entity* Scene() const { return scene_.Get(); }
    Scene_Effect* SceneEffect() const { return sceneEffect_.Get(); }
    /// Takes over an instance of the scene, in place of any earlier one, and hides it.
    void KeepScene(engine::Entity& scene);
    void ShowScene(bool show);
    void DestroyScene();

private:
    class CoveredCamera;

    Routine GiveUpInTime();
    void OnLoadResScene(app::ObjectPoolData& entry);

    engine::Handle<engine::Entity> scene_;
    engine::Handle<Scene_Effect> sceneEffect_;
    engine::Handle<ui::Loading> loading_;
    /// While the scene shows.
    std::shared_ptr<CoveredCamera> covered_;
    bool failed_ = false;
    ui::Lifetime loads_;
};

}  // namespace tarvex::game
