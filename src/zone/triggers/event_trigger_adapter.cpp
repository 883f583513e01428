/*
 * Drives one scene event from its triggers to its actions. Start lets the triggers subscribe, and
 * they or the timers call Fire, which checks the active flag and the nesting limits. Test then
 * fills the local variables and asks the conditions, and DoAction runs the actions at once or
 * after a delay. The context and the local variables live in the adapter and are shared by its
 * firings, so a delayed run sees what later firings have left there. Errors of the rules end in
 * Contain.
 */
#include "zone/triggers/event_trigger_adapter.h"

#include "core/log/engine_log.h"
#include "core/util/numbers.h"
#include "core/util/scope_exit.h"
#include "zone/model/scene/scene_event.h"
#include "zone/sim/scene/editor_scene.h"
#include "zone/sim/scene/zone_region.h"
#include "zone/sim/scene/zone_way_point.h"

namespace tarvex::zone {

namespace {

/// The firings on this thread's stack. They are counted across events, since events fire each other.
struct Nesting {
    int depth = 0;
    bool hasOverflowed = false;
};
thread_local Nesting nesting;

int ToMS(float seconds) {
    return ToInt(seconds * 1000);
}

/// A copy, because a script can change the rules while they run. A missing container is an empty one.
template <class Container>
auto EntriesOf(const Ref<Container>& container) {
    return container ? container->Datas : decltype(Container::Datas)();
}

}  // namespace

TemplateManager& IEditorValueAdapter::Templates() const {
    return scene_.Templates();
}

ZoneRegion* IEditorValueAdapter::TriggingRegion() const {
    return dynamic_cast<ZoneRegion*>(TriggingFlag);
}

ZoneWayPoint* IEditorValueAdapter::TriggingPoint() const {
    return dynamic_cast<ZoneWayPoint*>(TriggingFlag);
}

ZoneDecoration* IEditorValueAdapter::TriggingDecoration() const {
    return dynamic_cast<ZoneDecoration*>(TriggingFlag);
}

// `active_` is read through `data_`, which is declared before it and already holds the event that
// was moved in.
EventTriggerAdapter::EventTriggerAdapter(EditorScene& scene, Ref<editor::ZoneEvent> event)
    : IEditorValueAdapter(scene), data_(std::move(event)), active_(data_->Active) {}

void EventTriggerAdapter::Start() {
    for (const auto& trigger : EntriesOf(data_->Triggers)) {
        // Each trigger is contained by itself, so one that throws does not keep the rest from
        // subscribing.
        if (trigger) Contain([&] { trigger->Listen(*this); });
    }
    // Subscribing may have created timers, and those of an event that starts inactive must be
    // paused.
    SyncTimers();
}

const std::string& EventTriggerAdapter::Name() const {
    return data_->Name;
}

void EventTriggerAdapter::SetIsActive(bool active) {
    active_ = active;
    SyncTimers();
}

void EventTriggerAdapter::SyncTimers() {
    for (const auto& timer : timers_) active_ ? timer->Resume() : timer->Pause();
}

void EventTriggerAdapter::Fire() {
    if (!active_ || !MayNest()) return;
    ++nesting.depth;
    ++firings_;
    // Undoes the counts even if an error that Contain does not catch leaves this method. The
    // outermost firing also clears the overflow mark, so the next chain starts afresh.
    const ScopeExit unwind([this] {
        --firings_;
        if (--nesting.depth == 0) nesting.hasOverflowed = false;
    });
    Contain([this] {
        if (Test()) DoAction();
    });
}

// After an overflow no event may re-enter itself until the stack has unwound. With the depth limit alone, an event that
// fires itself twice would still run 2^32 times.
bool EventTriggerAdapter::MayNest() const {
    // After an overflow, an event that is not on the stack may still fire while one that is gets
    // refused, which lets the chain die out.
    if (nesting.depth < kMaxNesting) return !nesting.hasOverflowed || firings_ == 0;
    // The exchange logs the first refusal of an overflow and keeps the later ones quiet.
    if (!std::exchange(nesting.hasOverflowed, true)) {
        EngineLog::Error("Scene event " + Name() + ": events fire each other too deeply");
    }
    return false;
}

// The quest ID, the iterating item, the iterating number and the local variables are not copied.
// The first three keep what this event had before, and Test rebuilds the local variables.
void EventTriggerAdapter::BeginInvoke(const EventTriggerAdapter& other) {
    TriggingUnit = other.TriggingUnit;
    IteratingUnit = other.IteratingUnit;
    TriggingFlag = other.TriggingFlag;
    TriggingItem = other.TriggingItem;
    TriggingItemTemplate = other.TriggingItemTemplate;
    TriggingBuffTemplate = other.TriggingBuffTemplate;
    Fire();
}

void EventTriggerAdapter::Contain(const std::function<void()>& step) {
    try {
        step();
    } catch (const Exception&) {
        LogCurrentException("Scene event " + Name());
    }
}

void EventTriggerAdapter::ContainAfter(int delayMS, std::function<void()> step) {
    // This task is not added to `timers_`, so pausing the event does not hold it back.
    ZoneAPI().AddTimeDelayMS(delayMS, [this, step = std::move(step)](TimeTaskMS&) { Contain(step); });
}

bool EventTriggerAdapter::Test() {
    // Must come before the conditions, which can read the local variables.
    InitLocalVars();
    for (const auto& condition : EntriesOf(data_->Conditions)) {
        if (condition && !condition->Test(*this)) return false;
    }
    return true;
}

void EventTriggerAdapter::InitLocalVars() {
    localVars_.Clear();
    for (const auto& variable : EntriesOf(data_->LocalVars)) {
        // Set one by one, so a variable can use those listed before it.
        if (variable) SetLocalVar(variable->Key, variable->GetValue(*this));
    }
}

void EventTriggerAdapter::SetLocalVar(const std::string& key, Value value) {
    if (!key.empty()) localVars_.Put(key, std::move(value));
}

void EventTriggerAdapter::DoAction() {
    if (data_->DelayTimeMS == 0) {
        Run();
    } else {
        // The delayed run starts after this firing has unwound, so it does not count towards the
        // nesting depth.
        ContainAfter(data_->DelayTimeMS, [this] { Run(); });
    }
}

void EventTriggerAdapter::Run() {
    // An action that throws skips the actions after it and also OnActionEnd, since the error goes
    // straight to Contain.
    OnActionBegin(*this);
    for (const auto& action : EntriesOf(data_->Actions)) {
        if (action) action->DoAction(*this);
    }
    OnActionEnd(*this);
}

void EventTriggerAdapter::listenTimeDelaySEC(float seconds) {
    // Kept in `timers_` so that SyncTimers can pause and resume it with the event.
    timers_.push_back(ZoneAPI().AddTimeDelayMS(ToMS(seconds), [this](TimeTaskMS&) { Fire(); }));
}

void EventTriggerAdapter::listenTimePeriodicSEC(float seconds) {
    timers_.push_back(ZoneAPI().AddTimePeriodicMS(ToMS(seconds), [this](TimeTaskMS&) { Fire(); }));
}

void EventTriggerAdapter::listenTimeTaskSEC(float everySeconds, float delaySeconds, int repeat) {
    timers_.push_back(
        ZoneAPI().AddTimeTask(ToMS(everySeconds), ToMS(delaySeconds), repeat, [this](TimeTaskMS&) { Fire(); }));
}

}  // namespace tarvex::zone
