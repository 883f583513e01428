/*
 * Loads the duel's scene, shows and hides it, and offers helpers for putting loaded things under a
 * duel's root. `Begin` starts the indicator, the time-out and, if no scene is kept, the load;
 * `OnLoadResScene` then stores the scene hidden. Failures meet in `Fail`, which sets a flag that
 * lasts until the next `Begin`. `ShowScene` switches light maps, scene and main camera together,
 * so the scene should be shown and hidden through it alone.
 */
#include "game/features/duel/scene/duel_loader.h"

#include "app/assets/object_pool_mgr.h"
#include "core/log/engine_log.h"
#include "core/util/singleton.h"
#include "game/toolkit/helpers/interruption.h"
#include "game/toolkit/scene/light_maps.h"
#include "platform/engine/audio/sound.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/waits.h"
#include "ui/render/stage/loading.h"

namespace tarvex::game {
namespace {

using app::ObjectPoolData;
using app::ObjectPoolMgr;
using engine::Entity;

constexpr const char* sceneResName = "/res/tarvex/scene/1v1_pingyuan.assetBundles";
/// The city or the battle stays where it is, on other layers, which the duel's cameras do not see.
constexpr int kDuelLayer = 13;
constexpr float kLongestLoad = ui::Loading::kDefaultTimeout;

void SwitchLightMaps(Entity& scene, bool toDuel) {
    using ui::LightMaps;
    // The scene is searched for its maps only if no duel maps are held yet. On the way back
    // nothing happens unless there are some.
    if (toDuel) {
        LightMaps::SetSoloCityLightMap(LightMaps::isHasSoloLightMap()
                                           ? std::nullopt
                                           : LightMaps::FindIn(scene, "LightmapFar-0", "LightmapFar-low"));
    } else if (LightMaps::isHasSoloLightMap()) {
        LightMaps::SetMainCityLightMap();
    }
}

}  // namespace

/// The main one, which is spared its work while a duel's scene covers all that it sees. The two duels can show at the
/// same time, so they share it, and the last one to go gives it back.
class DuelLoader::CoveredCamera {
public:
    static std::shared_ptr<CoveredCamera> Share() {
        // The store holds only a weak pointer, so the loaders own the object and it goes with the
        // last of them. Were each to make its own, the second would save the mask 0 that the first
        // had set, and restore that.
        auto& shared = Singleton<std::weak_ptr<CoveredCamera>>::Get();
        std::shared_ptr<CoveredCamera> covered = shared.lock();
        if (!covered) shared = covered = std::make_shared<CoveredCamera>();
        return covered;
    }

    CoveredCamera() : camera_(engine::Camera::Main()) {
        // A mask of 0 leaves the camera no layer to draw. The old one is kept for the destructor.
        if (camera_) layers_ = std::exchange(camera_->LayerMask, 0);
    }
    ~CoveredCamera() {
        if (camera_) camera_->LayerMask = layers_;
    }

private:
    engine::Handle<engine::Camera> camera_;
    int layers_ = 0;
};

void LoadWithin(const ui::Lifetime& life, const std::string& resName, std::function<void(ObjectPoolData&)> onLoaded,
                std::function<void()> onFailed) {
    const auto answer = [=](const app::LoadError& error, const Ref<ObjectPoolData>& entry) {
        // An answer without an error still counts as failed if the entry is missing or not loaded.
        if (!error && entry && entry->IsLoaded()) return onLoaded(*entry);
        EngineLog::Error(error.value_or("Nothing was loaded for " + resName));
        if (onFailed) onFailed();
    };
    // An empty name is answered at once, so `onFailed` may run before this function returns.
    if (resName.empty()) return answer("A resource of the duel has no name", nullptr);
    ObjectPoolMgr::Instance().LoadObjecPoolData(resName, life.Guard(answer));
}

// Null if the entry yields no entity, which the caller has to handle. The whole tree takes the
// parent's layer, because the duel's cameras draw no other.
Entity* InstanceUnder(Entity& parent, ObjectPoolData& entry) {
    Entity* const instance = As<Entity>(entry.Apply()).get();
    if (!instance) return nullptr;
    instance->SetParent(&parent, engine::Keep::Local);
    instance->SetLayerOfTree(parent.Layer());
    return instance;
}

// The entry must be loaded and hold a sound clip. A clip of 2.4 seconds gives 2.5, which leaves a
// short pause after the words.
float SpokenSeconds(const ObjectPoolData& entry) {
    constexpr float kBreath = 0.1f;
    return Cast<engine::SoundClip>(entry.Asset())->Length() + kBreath;
}

Entity& NewDuelRoot() {
    Entity& root = Entity::Create("OneVsOne");
    root.SetLayer(kDuelLayer);
    // Stays inactive so that nothing put under it shows before the caller activates it.
    root.SetActive(false);
    return root;
}

Entity& CopyUnder(Entity& parent, const Entity& model) {
    Entity& copy = model.Clone(&parent);
    copy.SetLayerOfTree(parent.Layer());
    return copy;
}

void DuelLoader::Begin() {
    // Clears what an earlier attempt left running, before the flag and the indicator are set anew.
    End();
    failed_ = false;
    // Others may stop the indicator, so the time-out is not its own.
    loading_ = ui::Loading::StartLoading(kLongestLoad);
    loads_.Run(GiveUpInTime());
    // A scene kept from an earlier duel is used again, and then only the time-out is started.
    if (!scene_) Load(sceneResName, [this](ObjectPoolData& entry) { OnLoadResScene(entry); });
}

void DuelLoader::Load(const std::string& resName, std::function<void(ObjectPoolData&)> onLoaded) {
    LoadWithin(loads_, resName, std::move(onLoaded), [this, resName] { Fail("cannot load \"" + resName + '"'); });
}

void DuelLoader::Fail(const std::string& why) {
    // Only the first reason is logged, as later failures mostly follow from it.
    if (!std::exchange(failed_, true)) EngineLog::Error("The duel cannot be shown: " + why);
}

/// A duel may also wait for the server. It is not to be decided while the connection is mended, or the player asked.
Routine DuelLoader::GiveUpInTime() {
    // A second spent interrupted adds nothing, so five such seconds put the limit off by five. The
    // loop has no exit for a finished load; `End` has to stop it by restarting `loads_`.
    for (float waited = 0; waited < kLongestLoad; waited += ui::IsInterrupted() ? 0 : 1)
        co_await engine::WaitUnscaledSeconds(1);
    Fail("it takes too long to load");
}

void DuelLoader::End() {
    loads_.Restart();
    // The member is emptied before the stop, so calling `End` twice stops the indicator once.
    if (const auto loading = std::exchange(loading_, nullptr)) loading->Stop();
}

void DuelLoader::OnLoadResScene(ObjectPoolData& entry) {
    KeepScene(Require(entry.ApplyGameObject()));
    try {
        sceneEffect_ = Scene_Effect::SetUp(*scene_);
    } catch (const Exception& error) {
        // A scene whose effects cannot be set up is not kept, so `scene_` is empty again and the
        // next `Begin` loads it afresh.
        DestroyScene();
        Fail(error.what());
    }
}

void DuelLoader::KeepScene(Entity& scene) {
    // The same entity may be handed in again, and must not be destroyed just before it is stored.
    if (scene_.Get() != &scene) DestroyScene();
    scene_ = scene;
    scene.SetLayerOfTree(kDuelLayer);
    for (auto* camera : scene.GetAllInTree<engine::Camera>(engine::Search::All)) camera->LayerMask = 1 << kDuelLayer;
    ShowScene(false);
}

void DuelLoader::ShowScene(bool show) {
    // Has to precede `SetActive`, since the old state tells whether anything changes. Repeated
    // calls with the same value leave the light maps alone.
    if (scene_ && scene_->ActiveSelf() != show) SwitchLightMaps(*scene_, show);
    if (scene_) scene_->SetActive(show);
    if (sceneEffect_ && !show) sceneEffect_->OverState();

    // Hiding drops only this loader's share; the main camera gets its layers back once no other
    // loader holds one.
    covered_ = show ? CoveredCamera::Share() : nullptr;
}

void DuelLoader::DestroyScene() {
    // Hides first, while `scene_` is still set, because `ShowScene` needs it to give the light
    // maps back.
    ShowScene(false);
    sceneEffect_ = nullptr;
    if (const auto scene = std::exchange(scene_, nullptr)) scene->Destroy();
}

}  // namespace tarvex::game
