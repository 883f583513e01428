/*
 * Builds a Job for each kind of tween and hands it to the entity's Runner, which is added on first
 * use. Moves, scales and turns read their starting point in begin, which runs after the delay and
 * returns the function that shows each step. Values and colours share Report, and a timer is a
 * value tween. Stop, Pause, Resume and Count look for a Runner without adding one, so on an entity
 * that has none they do nothing or give 0.
 */
#include "platform/tween/tween.h"

#include "core/reflection/convert.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/services/chance.h"
#include "platform/tween/runner.h"

// A job may hold its entity by reference: the runner that owns the job is destroyed before the entity.
namespace tarvex::tween {
namespace {

using Setter = void (Entity::*)(Vec3);

void Start(Entity& entity, Job job) {
    entity.GetOrAdd<Runner>().Start(std::move(job));
}

Job::Show Between(Entity& entity, Setter set, Vec3 from, Vec3 to) {
    return [&entity, set, from, to](float progress) {
        (entity.*set)(glm::mix(from, to, progress));
        return Value();
    };
}

/// A tween that changes nothing itself, and reports `valueAt(progress)`.
template <class T, class ValueAt>
void Report(Entity& entity, Options options, ValueAt valueAt, std::function<void(T)> onUpdate) {
    // Noted before options is moved into the job. The value is converted only when a message is
    // there to carry it. The job's channel stays None, so several such tweens can run side by
    // side.
    const bool sendsValue = !options.updateMessage.empty();
    const auto show = [=](float progress) {
        const T value = valueAt(progress);
        if (onUpdate) onUpdate(value);
        return sendsValue ? ToValue(value) : Value();
    };
    Start(entity, {.options = std::move(options), .begin = [show](Job&) { return show; }});
}

/// An offset on top of wherever others put the entity.
class Jolt {
public:
    explicit Jolt(Entity& entity) : entity_(entity) {}

    void Set(Vec3 offset) {
        // A position other than the last one shown means that something else moved the entity, and
        // that place becomes the new rest. With rest 5 and offset 1 it shows 6: finding 6 next
        // time keeps 5, finding 8 makes it 8. The first call always takes the present position,
        // since nothing has been shown yet.
        if (entity_.LocalPosition() != shown_) rest_ = entity_.LocalPosition();
        shown_ = rest_ + offset;
        entity_.SetLocalPosition(*shown_);
    }

private:
    Entity& entity_;
    Vec3 rest_{0};
    std::optional<Vec3> shown_;
};

Vec3 RandomOffset(Vec3 limit) {
    for (int axis = 0; axis < 3; ++axis) limit[axis] *= engine::Chance::Range(-1.0f, 1.0f);
    return limit;
}

}  // namespace

void MoveTo(Entity& entity, Vec3 position, Options options) {
    const auto begin = [&entity, position](Job& job) {
        const bool local = job.options.local;
        const Vec3 from = local ? entity.LocalPosition() : entity.Position();
        // At 4 units a second, a distance of 10 takes 2.5 seconds. The distance is known only now,
        // which is why the job is passed in to be changed. An entity already at the goal gets a
        // time of 0 and finishes in this update.
        if (job.options.speed > 0) job.options.time = glm::distance(from, position) / job.options.speed;
        return Between(entity, local ? &Entity::SetLocalPosition : &Entity::SetPosition, from, position);
    };
    Start(entity, {Channel::Position, std::move(options), begin});
}

void ScaleTo(Entity& entity, Vec3 localScale, Options options) {
    const auto begin = [&entity, localScale](Job&) {
        return Between(entity, &Entity::SetLocalScale, entity.LocalScale(), localScale);
    };
    Start(entity, {Channel::Scale, std::move(options), begin});
}

void ScaleFrom(Entity& entity, Vec3 localScale, Options options) {
    // The goal is the present scale, so it has to be read before the next line overwrites it.
    // ScaleTo only queues the job, and its begin will later read the scale set here as the start.
    ScaleTo(entity, entity.LocalScale(), std::move(options));
    entity.SetLocalScale(localScale);
}

void RotateTo(Entity& entity, Vec3 degrees, Options options) {
    const auto begin = [&entity, degrees](Job& job) {
        const bool local = job.options.local;
        const Vec3 from = local ? entity.LocalAngles() : entity.Angles();
        Vec3 to = from;
        // The goal may leave the usual range of angles: from 350 to 10 it becomes 370, so that the
        // mix moves on by 20 degrees instead of sweeping back by 340.
        for (int axis = 0; axis < 3; ++axis) to[axis] += engine::AngleBetween(from[axis], degrees[axis]);
        return Between(entity, local ? &Entity::SetLocalAngles : &Entity::SetAngles, from, to);
    };
    Start(entity, {Channel::Rotation, std::move(options), begin});
}

void Shake(Entity& entity, Vec3 amount, Options options) {
    // Shared by show and abandon, so that both know the same place of rest. At progress 1 the
    // offset is 0, which returns the entity there; a shake that is stopped or replaced after it
    // began returns through abandon.
    const auto jolt = MakeRef<Jolt>(entity);
    const auto show = [jolt, amount](float progress) {
        jolt->Set(RandomOffset(amount * (1 - progress)));
        return Value();
    };
    Start(entity, {Channel::Shake, std::move(options), [show](Job&) { return show; }, [jolt] { jolt->Set(Vec3(0)); }});
}

void ValueTo(Entity& entity, float from, float to, Options options, std::function<void(float)> onUpdate) {
    const auto valueAt = [from, to](float progress) { return glm::mix(from, to, progress); };
    Report(entity, std::move(options), valueAt, std::move(onUpdate));
}

void ColorTo(Entity& entity, Color from, Color to, Options options, std::function<void(Color)> onUpdate) {
    const auto valueAt = [from, to](float progress) { return engine::Mix(from, to, progress); };
    Report(entity, std::move(options), valueAt, std::move(onUpdate));
}

void Timer(Entity& entity, Options options, std::function<void(float)> onUpdate) {
    // Only a linear curve makes the value equal the seconds passed: half a second into a time of
    // 2, the progress is 0.25 and the value 0.5. The time is copied first because options is moved
    // in the same call.
    options.ease = Ease::Linear;
    const float seconds = options.time;
    ValueTo(entity, 0, seconds, std::move(options), std::move(onUpdate));
}

void Stop(Entity& entity) {
    if (auto* runner = entity.Get<Runner>()) runner->StopAll();
}

void Pause(Entity& entity) {
    if (auto* runner = entity.Get<Runner>()) runner->SetPaused(true);
}

void Resume(Entity& entity) {
    if (auto* runner = entity.Get<Runner>()) runner->SetPaused(false);
}

void PauseTree(Entity& entity) {
    entity.Walk(engine::Search::All, Pause);
}

void ResumeTree(Entity& entity) {
    entity.Walk(engine::Search::All, Resume);
}

int Count(const Entity& entity) {
    const auto* runner = entity.Get<Runner>();
    return runner ? runner->Count() : 0;
}

}  // namespace tarvex::tween
