#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/util/hash_map.h"
#include "core/util/multicast.h"
#include "zone/triggers/editor_value_adapter.h"

namespace tarvex::zone {

class TimeTaskMS;
namespace editor {
class ZoneEvent;
}

/// Runs one event of a scene: its triggers call `Fire`, which tests the conditions and runs the actions. The scene
/// holds it in a `Ref` for as long as it lives, so nothing ever unsubscribes. Zone thread only.
///
/// Rules are a designer's data: an error in one ends that firing, is logged, and lets the tick go on.
class EventTriggerAdapter final : public Object, public IEditorValueAdapter {
public:
    /// How deep firings may nest, through chaining or through what their actions cause.
    static constexpr int kMaxNesting = 32;

    EventTriggerAdapter(EditorScene& scene, Ref<editor::ZoneEvent> event);

    /// Subscribes the triggers. Call it once, when all events of the scene exist.
    void Start();

    const std::string& Name() const;
    /// An inactive event fails every test and its timers stand still, but a run that is already due still happens.
    bool IsActive() const { return active_; }
    void SetIsActive(bool active);

    /// Tests, and acts if the test passes.
    void Fire();
    /// Fires with the context of the event that this one is chained to.
    void BeginInvoke(const EventTriggerAdapter& other);
    /// Runs a piece of this event's rules and logs its error, if any.
    void Contain(const std::function<void()>& step);
    /// The same later on, in whatever context there is by then, and whether or not the event is still active.
    void ContainAfter(int delayMS, std::function<void()> step);

    Value GetLocalVar(const std::string& key) const override { return localVars_.Get(key); }
    /// Lasts until the next test. An empty key is ignored.
    void SetLocalVar(const std::string& key, Value value);

    // Timers that fire the event.
    void listenTimeDelaySEC(float seconds);
    void listenTimePeriodicSEC(float seconds);
    void listenTimeTaskSEC(float everySeconds, float delaySeconds, int repeat);

    Multicast<EventTriggerAdapter&> OnActionBegin;
    Multicast<EventTriggerAdapter&> OnActionEnd;

private:
    bool Test();
    void InitLocalVars();
    void DoAction();
    void Run();
    bool MayNest() const;
    void SyncTimers();

    Ref<editor::ZoneEvent> data_;
    HashMap<std::string, Value> localVars_;
    std::vector<Ref<TimeTaskMS>> timers_;
    bool active_;
    int firings_ = 0;  // of this event, under way
};

}  // namespace tarvex::zone
