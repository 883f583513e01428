#pragma once

#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/handle.h"

namespace tarvex::game {

/// Owns the stage of the 3D duel: its scene, which is kept hidden between duels so that the next one starts sooner, and
/// the root of the fighters' models. It lives on the persistent entity "Systems". Frame thread only.
class OneVsOneLocal final : public engine::Component {
public:
    static void Describe();
    static OneVsOneLocal& Instance();

    /// Takes over an instance of the duel scene, in place of any earlier one, and hides it until a duel begins.
    void KeepScene(engine::Entity& scene);
    bool sceneExist() const { return static_cast<bool>(scene_); }
    /// The parent of both fighters' models, made on first use.
    engine::Entity& Root();

    /// Drops the models and takes back a slow action's physics step. The scene stays.
    void CleanRes();
    /// The same, and the scene too.
    void CleanScene();
    /// Drops the scene alone, unless the tutorial's constants ask to keep it.
    void CleanSceneInMainCity();

private:
    void OnCreate() override;
    void DestroyScene();

    float defaultTimeInterval_ = 0;
    engine::Handle<engine::Entity> scene_, root_;
};

}  // namespace tarvex::game
