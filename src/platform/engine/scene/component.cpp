/*
 * Moves a component through its life and keeps it on the scene's phase lists only while it has
 * work there. Create permits running, Refresh compares what should run with running_ and acts on a
 * difference, and UpdateLists derives list membership from running_ and ignored_. At the end
 * RunLastCallbacks must come before Release, which cuts the link to the entity.
 */
#include "platform/engine/scene/component.h"

#include <memory_resource>
#include <utility>

#include "core/reflection/type.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/guarded.h"
#include "platform/engine/scene/scene.h"

namespace tarvex::engine {
namespace {

/// Never destroyed, since a static may hold a component until the very end.
std::pmr::memory_resource& ComponentMemory() {
#ifdef __SANITIZE_ADDRESS__
    return *std::pmr::new_delete_resource();  // A pool would hide leaks and stale pointers from the sanitizer.
#else
    static auto* pool = new std::pmr::synchronized_pool_resource();
    return *pool;
#endif
}

}  // namespace

void* Component::operator new(size_t size) {
    return ComponentMemory().allocate(size);
}

void Component::operator delete(void* block, size_t size) {
    ComponentMemory().deallocate(block, size);
}

Component::Component() {
    slots_.fill(PhaseList::kAbsent);
}

void Component::SetEnabled(bool enabled) {
    enabled_ = enabled;
    Refresh();
}

RoutineHandle Component::StartRoutine(Routine routine) {
    // One that a script made by its constructor has no entity to keep it alive meanwhile.
    if (IsGone() || !entity_) return {};
    const RoutineHandle started = Scene::Current().routines_.Start(std::move(routine));
    // Finished handles are dropped here, so the list does not grow with each routine ever started.
    std::erase_if(routines_, [](const RoutineHandle& each) { return !each.IsRunning(); });
    routines_.push_back(started);
    // The first step may have destroyed its own host.
    if (IsGone()) StopRoutines();
    return started;
}

void Component::StopRoutines() {
    // The member is emptied first, so a Stop that reaches back into this component cannot change
    // the vector being walked.
    for (const RoutineHandle& routine : std::exchange(routines_, {})) routine.Stop();
}

void Component::CallLater(float seconds, std::function<void()> action) {
    Scene::Current().timers_.Add(*this, seconds, "", std::move(action));
}

void Component::CallLater(float seconds, const std::string& method) {
    Scene::Current().timers_.Add(*this, seconds, method, [this, method] { Value(this).Call(method); });
}

void Component::CancelCalls(const std::string& method) {
    Scene::Current().timers_.Cancel(*this, method);
}

void Component::CancelCalls() {
    Scene::Current().timers_.Cancel(*this, std::nullopt);
}

std::string Component::ToString() const {
    return GetType().Name() + (entity_ ? " on " + entity_->ToString() : " (destroyed)");
}

void Component::Create() {
    if (IsEnding()) return;
    created_ = true;
    Guarded(*this, [this] { OnCreate(); });
}

void Component::Refresh() {
    const bool shouldRun = created_ && enabled_ && !IsEnding() && entity_->IsActive();
    if (shouldRun == running_) return;
    // State and lists are settled before the callback: an OnEnable that calls SetEnabled(false)
    // finds running_ true, so OnDisable follows.
    running_ = shouldRun;
    UpdateLists();
    Guarded(*this, [&] { shouldRun ? OnEnable() : OnDisable(); });
}

void Component::UpdateLists() {
    // Start is ignored once it has run, so its flag doubles as the sign that the component has
    // started. Until then it stands on the Start list alone; afterwards on the others, less those
    // ignored.
    const bool started = ignored_[static_cast<size_t>(Phase::Start)];
    for (size_t i = 0; i < kPhaseCount; ++i) {
        const auto phase = static_cast<Phase>(i);
        PhaseList& list = Scene::Current().List(phase);
        if (running_ && !ignored_[i] && (started || phase == Phase::Start)) {
            list.Add(*this);
        } else {
            list.Remove(*this);
        }
    }
}

void Component::Run(Phase phase) {
    Guarded(*this, [&] {
        switch (phase) {
            // Marked before the call, so an OnStart that fails is not run again.
            case Phase::Start: Ignore(Phase::Start); return OnStart();
            case Phase::FixedUpdate: return OnFixedUpdate();
            case Phase::Update: return OnUpdate();
            case Phase::LateUpdate: return OnLateUpdate();
            case Phase::Gui: return OnGui();
        }
    });
}

void Component::Ignore(Phase phase) {
    ignored_[static_cast<size_t>(phase)] = true;
    UpdateLists();
}

void Component::RunLastCallbacks() {
    if (IsEnding()) return;
    // Makes shouldRun false, so Refresh calls OnDisable if the component was running, while
    // entity_ is still set.
    life_ = Life::Ending;
    Refresh();
    if (created_) Guarded(*this, [this] { OnDestroy(); });
}

// The erase comes last because it drops the entity's reference to this component.
void Component::Release() {
    if (IsGone()) return;
    life_ = Life::Gone;
    Scene::Current().Bury(*this);
    StopRoutines();
    // One that a script made by its constructor never had an entity.
    if (Entity* entity = std::exchange(entity_, nullptr))
        std::erase_if(entity->components_, [this](const Ref<Component>& each) { return each.get() == this; });
}

}  // namespace tarvex::engine
