#pragma once

#include <functional>
#include <string>

#include "platform/engine/math.h"
#include "platform/engine/scene/handle.h"
#include "platform/tween/easing.h"

namespace tarvex::engine {
class Entity;
}

// Changes that run on an entity over scaled time:
//
//     tween::MoveTo(chest, target, {.time = 0.5f, .ease = Ease::OutQuad, .onComplete = [this] { Collect(); }});
//
// A tween begins after its delay, from where the entity is by then. When a move, scale, turn or shake begins, it
// replaces an earlier one of its kind, which then does not complete. Tweens rest while their entity is inactive and
// die with it; a callback may destroy it. However long a frame is, each tween starts once and completes once.
// Frame thread only.
namespace tarvex::tween {

using engine::Color;
using engine::Entity;
using engine::Vec3;

struct Options {
    /// In seconds.
    float time = 1;
    /// For a move, in units a second. Above 0, it decides the time.
    float speed = 0;
    float delay = 0;
    Ease ease = Ease::Linear;
    /// Whether a move or turn is relative to the parent.
    bool local = false;

    std::function<void()> onStart;
    std::function<void()> onComplete;

    // Messages for `Entity::Send`. That of an update carries the value of a value, colour or timer tween.
    std::string startMessage;
    std::string updateMessage;
    std::string completeMessage;
    /// Gets the messages in place of the tweened entity.
    engine::Handle<Entity> receiver;
};

void MoveTo(Entity& entity, Vec3 position, Options options);
void ScaleTo(Entity& entity, Vec3 localScale, Options options);
/// Takes that scale at once, and goes back to the present one.
void ScaleFrom(Entity& entity, Vec3 localScale, Options options);
/// Each angle goes the shorter way.
void RotateTo(Entity& entity, Vec3 degrees, Options options);
/// Jolts by up to `amount` along each axis, less and less, and leaves the entity where it was.
void Shake(Entity& entity, Vec3 amount, Options options);

void ValueTo(Entity& entity, float from, float to, Options options, std::function<void(float)> onUpdate = {});
void ColorTo(Entity& entity, Color from, Color to, Options options, std::function<void(Color)> onUpdate = {});
/// Only passes the time; `onUpdate` gets the seconds so far.
void Timer(Entity& entity, Options options, std::function<void(float)> onUpdate = {});

// These concern the tweens that the entity has at the time of the call, also those still in their delay.
void Stop(Entity& entity);
void Pause(Entity& entity);
void Resume(Entity& entity);
int Count(const Entity& entity);
// The same for the entity and everything below it.
void PauseTree(Entity& entity);
void ResumeTree(Entity& entity);

/// Describes the above for scripts, as "Engine.Tween".
void RegisterTweenTypes();

}  // namespace tarvex::tween
