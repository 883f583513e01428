/*
 * Destroying later only queues the object in the scene, through a timer if delayed; destroying now
 * runs the last callbacks before anything is released.
 */
#include "platform/engine/scene/scene_object.h"

#include "platform/engine/scene/scene.h"

namespace tarvex::engine {

void SceneObject::Destroy(float delay) {
    if (IsEnding()) return;
    Scene& scene = Scene::Current();
    if (delay > 0) {
        scene.timers_.Add(*this, delay, std::nullopt, [this] { Destroy(); });
    } else {
        scene.doomed_.emplace_back(this);
    }
}

void SceneObject::DestroyNow() {
    if (IsEnding()) return;
    RunLastCallbacks();
    Release();
}

}  // namespace tarvex::engine
