#pragma once

#include "core/reflection/object.h"
#include "platform/engine/scene/handle.h"

namespace tarvex::engine {

/// What entities and components share: the scene owns them, and they end by being destroyed.
///
/// A destroyed object stays in memory until the frame ends, so plain pointers and references are safe within a frame.
/// Whatever is kept for longer is a `Handle`. Frame thread only.
class SceneObject : public Object {
public:
    SceneObject() = default;
    SceneObject(const SceneObject&) = delete;
    SceneObject& operator=(const SceneObject&) = delete;

    /// Destroys this after the updates of the frame in which `delay` scaled seconds have passed. Twice is harmless.
    void Destroy(float delay = 0);
    void DestroyNow();

    bool IsGone() const final { return life_ == Life::Gone; }

protected:
    /// True from the moment that destruction begins.
    bool IsEnding() const { return life_ != Life::Alive; }

private:
    friend class Component;
    friend class Entity;

    enum class Life { Alive, Ending, Gone };

    // Destruction takes two passes, so that every last callback still finds its neighbours. Each may be repeated.
    virtual void RunLastCallbacks() = 0;
    virtual void Release() = 0;

    Life life_ = Life::Alive;
};

}  // namespace tarvex::engine
