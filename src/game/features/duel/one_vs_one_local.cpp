/*
 * Keeps the duel's scene and the root of its models apart, so that the models can go after a duel
 * while the scene waits for the next. The cleaning methods differ in which of the two they drop.
 */
#include "game/features/duel/one_vs_one_local.h"

#include "app/kiln_singleton.h"
#include "core/reflection/describe.h"
#include "game/navigation/guide_util.h"
#include "game/toolkit/scene/util.h"
#include "platform/engine/time.h"

namespace tarvex::game {

void OneVsOneLocal::Describe() {
    using T = OneVsOneLocal;
    Class<T, Component>("OneVsOneLocal")
        .Method("CleanRes", &T::CleanRes)
        .Method("CleanScene", &T::CleanScene)
        .Method("CleanSceneInMainCity", &T::CleanSceneInMainCity);
}

OneVsOneLocal& OneVsOneLocal::Instance() {
    return app::PersistentComponent<OneVsOneLocal>("Systems");
}

void OneVsOneLocal::OnCreate() {
    // Read at creation, before a duel can slow the physics step, so that `CleanRes` has the normal
    // value to put back.
    defaultTimeInterval_ = engine::Time::FixedDelta();
    // That camera draws the duel's effects, and has nothing to do until there is one.
    if (ui::Util::UIEffectCamera()) ui::Util::ShowUIEffectCamera(false);
}

void OneVsOneLocal::KeepScene(engine::Entity& scene) {
    // Handing over the scene already held must not destroy it.
    if (scene_.Get() != &scene) DestroyScene();
    scene_ = scene;
    scene.SetActive(false);
}

engine::Entity& OneVsOneLocal::Root() {
    if (!root_) root_ = engine::Entity::Create("OneVsOne");
    return *root_;
}

void OneVsOneLocal::CleanRes() {
    engine::Time::SetFixedDelta(defaultTimeInterval_);
    if (const auto root = std::exchange(root_, nullptr)) root->Destroy();
}

void OneVsOneLocal::CleanScene() {
    DestroyScene();
    CleanRes();
}

void OneVsOneLocal::CleanSceneInMainCity() {
    // Only the value 0 lets the scene go.
    if (scene_ && GuideUtil::GetGuideConstantsInt("clean_solo_scend") == 0) DestroyScene();
}

void OneVsOneLocal::DestroyScene() {
    if (const auto scene = std::exchange(scene_, nullptr)) scene->Destroy();
}

}  // namespace tarvex::game
