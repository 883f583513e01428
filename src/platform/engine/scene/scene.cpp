#include "platform/engine/scene/scene.h"

#include <utility>

#include "platform/engine/assets/prefab.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/engine.h"
#include "platform/engine/scene/guarded.h"
#include "platform/engine/waits.h"

namespace tarvex::engine {

Scene& Scene::Current() {
    return Engine::Current().GetScene();
}

Scene::Scene() : root_(MakeRef<Entity>()) {
    root_->isSceneRoot_ = true;
    root_->active_ = true;
}

Scene::~Scene() = default;

void Scene::Load(const std::string& name) {
    QueueLoad(name, false);
    name_ = name;
}

void Scene::LoadAdditive(const std::string& name) {
    QueueLoad(name, true);
}

void Scene::QueueLoad(const std::string& name, bool additive) {
    Ref<Prefab> content = Resources::Instance().Load<Prefab>("scenes/" + name + ".scene");
    if (!content) throw IOException("There is no scene \"" + name + "\"");
    loads_.push_back({std::move(content), additive});
}

void Scene::BeginFrame() {
    // Routines come first, so that whichever is started later in this frame waits for the next.
    routines_.Step();
    RunLoads();
    RunStarts();
}

void Scene::RunLoads() {
    for (const PendingLoad& load : std::exchange(loads_, {})) {
        for (Entity* top : root_->ChildList()) {
            if (!load.additive && !top->keptAcrossScenes_ && !top->Parent()) top->DestroyNow();
        }
        Guarded(*load.content, [&] { load.content->InstantiateAsScene(); });
    }
}

void Scene::RunStarts() {
    // A start may add components, which have to start before their first update too.
    PhaseList& waiting = List(Phase::Start);
    while (!waiting.IsEmpty()) waiting.Run();
}

void Scene::RunFixedStep() {
    RunStarts();
    List(Phase::FixedUpdate).Run();
    routines_.Step(kFixedStepPhase);
}

void Scene::RunUpdates() {
    RunStarts();
    List(Phase::Update).Run();
    timers_.RunDue();
    RunStarts();
    List(Phase::LateUpdate).Run();
    DestroyDoomed();
    RunStarts();
}

void Scene::DestroyDoomed() {
    // By index: destroying one may doom more.
    for (size_t i = 0; i < doomed_.size(); ++i) {
        if (SceneObject* object = doomed_[i].Get()) object->DestroyNow();
    }
    doomed_.clear();
}

void Scene::EndFrame() {
    DestroyDoomed();
    // A destructor may destroy more, which adds to the graveyard.
    while (!graveyard_.empty()) std::exchange(graveyard_, {});
}

void Scene::SendPause(bool paused) {
    for (Component* component : GetAll<Component>()) {
        if (!component->IsGone()) Guarded(*component, [&] { component->OnPause(paused); });
    }
}

void Scene::SendQuit() {
    for (Component* component : GetAll<Component>()) {
        if (!component->IsGone()) Guarded(*component, [&] { component->OnQuit(); });
    }
}

void Scene::DestroyAll() {
    // With the root ending, a last callback cannot make a new entity that nobody would destroy.
    root_->DestroyNow();
    EndFrame();
}

}  // namespace tarvex::engine
