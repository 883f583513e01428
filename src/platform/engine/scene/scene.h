#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/phase.h"
#include "platform/engine/scene/timers.h"

namespace tarvex::engine {

class Prefab;

/// The one tree of entities, and the lists from which its components get their turns. The `Engine` owns and drives it.
/// Scene files are the built-in resources "scenes/<name>.scene". Frame thread only.
class Scene {
public:
    /// Throws unless an engine exists.
    static Scene& Current();

    Scene();
    Scene(const Scene&) = delete;
    Scene& operator=(const Scene&) = delete;
    ~Scene();

    /// Early in the next frame, replaces every entity that is not kept across scenes with those of the file.
    /// Throws at once if the file is missing or broken.
    void Load(const std::string& name);
    /// The same, but destroys nothing.
    void LoadAdditive(const std::string& name);
    void Reload() { Load(name_); }
    /// Of the last `Load`.
    const std::string& Name() const { return name_; }

    std::span<const Ref<Entity>> TopEntities() const { return root_->Children(); }

    /// Visits every active entity, parents first. `visit` must not change the tree.
    template <class Visit>
    void Walk(Visit&& visit) const {
        for (const Ref<Entity>& top : TopEntities()) {
            if (top->IsActive()) top->Walk(Search::Active, visit);
        }
    }

    /// The components of that class on active entities.
    template <class T>
    std::vector<T*> GetAll() const {
        return root_->GetAllInTree<T>();
    }

    /// Calls `OnGui` of the running components; for whoever draws the panels.
    void RunGui() { List(Phase::Gui).Run(); }

private:
    friend class Component;
    friend class Engine;
    friend class Entity;
    friend class SceneObject;

    struct PendingLoad {
        Ref<Prefab> content;
        bool additive;
    };

    PhaseList& List(Phase phase) { return lists_[static_cast<size_t>(phase)]; }
    void QueueLoad(const std::string& name, bool additive);
    void BeginFrame();
    void RunLoads();
    void RunStarts();
    void RunFixedStep();
    void RunUpdates();
    void DestroyDoomed();
    /// Keeps a destroyed object in memory until the frame ends.
    void Bury(SceneObject& object) { graveyard_.push_back(RefTo(&object)); }
    void EndFrame();
    void SendPause(bool paused);
    void SendQuit();
    void DestroyAll();

    Ref<Entity> root_;
    std::string name_;
    std::array<PhaseList, kPhaseCount> lists_{Phase::Start, Phase::FixedUpdate, Phase::Update, Phase::LateUpdate,
                                              Phase::Gui};
    RoutineHost routines_;
    Timers timers_;
    std::vector<PendingLoad> loads_;
    std::vector<Handle<SceneObject>> doomed_;
    std::vector<Ref<SceneObject>> graveyard_;
};

}  // namespace tarvex::engine
