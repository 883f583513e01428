#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "core/util/routine.h"
#include "platform/engine/scene/phase.h"
#include "platform/engine/scene/scene_object.h"

namespace tarvex::engine {

class Entity;

/// Marks a described field or property of a component that `Entity::Clone` must leave alone.
struct NotCloned {};

/// A piece of behaviour or data on an entity. Derive from it, override the callbacks that you need and add it with
/// `Entity::Add`. Prefabs, clones, messages and scripts reach a component through its description.
///
/// A component is *running* while it is enabled and its entity is active. An error in a callback is logged and the
/// frame goes on. The constructor runs before there is an entity; set up in `OnCreate`.
class Component : public SceneObject {
public:
    /// Components lie side by side, apart from their entities, so that a frame over many of them reads little memory.
    static void* operator new(size_t size);
    static void operator delete(void* block, size_t size);

    Component();

    /// Throws once the component is destroyed.
    Entity& GetEntity() const { return Require(entity_); }

    bool Enabled() const { return enabled_; }
    void SetEnabled(bool enabled);
    bool IsRunning() const { return running_; }

    // Routines and delayed calls go on whether or not the component is running, and die with it.

    /// Runs the first step at once and the others at the start of later frames. See waits.h.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutines();

    /// Calls `action` after `seconds` of scaled time.
    void CallLater(float seconds, std::function<void()> action);
    /// Calls a described method without parameters.
    void CallLater(float seconds, const std::string& method);
    /// Cancels the delayed calls of one method.
    void CancelCalls(const std::string& method);
    void CancelCalls();

    /// "Class on /Path/Of/Entity".
    std::string ToString() const override;

protected:
    /// When it is added, active or not. In a prefab or clone, the whole tree is in place and every field is set.
    virtual void OnCreate() {}
    /// Whenever it begins to run.
    virtual void OnEnable() {}
    /// Once, before its first update.
    virtual void OnStart() {}
    /// After a camera on the same entity has drawn.
    virtual void OnPostRender() {}
    /// When the application goes to the background or comes back.
    virtual void OnPause(bool /*paused*/) {}
    virtual void OnQuit() {}
    /// Whenever it stops running, also just before `OnDestroy`.
    virtual void OnDisable() {}
    virtual void OnDestroy() {}

private:
    friend class Assembly;
    friend class Entity;
    friend class PhaseList;
    friend class Scene;

    // The callbacks of every frame. The defaults take the component off that list, so idle components cost nothing;
    // they are private so that no override calls them.
    virtual void OnFixedUpdate() { Ignore(Phase::FixedUpdate); }
    virtual void OnUpdate() { Ignore(Phase::Update); }
    virtual void OnLateUpdate() { Ignore(Phase::LateUpdate); }
    /// Draws immediate-mode panels.
    virtual void OnGui() { Ignore(Phase::Gui); }

    void Create();
    /// Begins or stops running, if it should.
    void Refresh();
    void UpdateLists();
    void Run(Phase phase);
    void Ignore(Phase phase);
    void RunLastCallbacks() final;
    void Release() final;

    Entity* entity_ = nullptr;
    bool enabled_ = true;
    bool created_ = false;
    bool running_ = false;
    std::array<bool, kPhaseCount> ignored_{};
    /// Where it stands in each of the scene's lists.
    std::array<int, kPhaseCount> slots_;
    std::vector<RoutineHandle> routines_;
};

}  // namespace tarvex::engine
