/*
 * Brings a scene's data to life: it works out the first values of the variables and sets up the
 * events. Variables are evaluated in the order of the data, in a context that has no local
 * variables. Events are all created before the first one starts, and can be switched on and off by
 * name later.
 */
#include "core/log/engine_log.h"
#include "core/reflection/containers.h"
#include "zone/model/scene/scene_data.h"
#include "zone/sim/scene/editor_scene.h"
#include "zone/triggers/event_trigger_adapter.h"

namespace tarvex::zone {

namespace {

/// A faulty rule costs the variable its first value, not the battle its scene.
Value FirstValue(const std::string& key, const IEditorValue& rule, IEditorValueAdapter& context) {
    try {
        return rule.GetValueAs(context);
    } catch (const Exception&) {
        LogCurrentException("Scene variable " + key);
        return {};
    }
}

}  // namespace

void EditorScene::BindZoneVars() {
    BindEnvironmentVarAdapter context(*this);
    for (const auto& var : data_->EnvironmentVars) {
        if (var) BindZoneVar(*var, context);
    }
}

void EditorScene::BindZoneVar(const ZoneVar& var, IEditorValueAdapter& context) {
    if (var.Key.empty() || var.Value.IsNull()) return;
    const auto bind = [&](const std::string& key, const Value& definition) {
        // A definition that is not a rule adds no variable. In a sequence its index is skipped, so
        // a rule, a null and a rule give [0] and [2].
        if (const auto* value = dynamic_cast<const IEditorValue*>(definition.ToObject())) {
            AddEnvironmentVar(key, FirstValue(key, *value, context), var.SyncToClient);
        }
    };
    // A sequence becomes one variable per element, such as "Gate[0]" and "Gate[1]", and none under
    // the bare key.
    if (!var.Value.GetType().IsSequence()) return bind(var.Key, var.Value);
    const SequenceView elements(var.Value);
    for (size_t i = 0; i < elements.Count(); ++i) bind(var.Key + "[" + std::to_string(i) + "]", elements.At(i));
}

void EditorScene::StartEvents() {
    // Of two events with one name only the later runs, in the place of the earlier.
    for (const auto& event : data_->Events) {
        if (event) events_.Put(event->Name, MakeRef<EventTriggerAdapter>(*this, event));
    }
    // A second pass, so that a trigger can find any other event of the scene while it subscribes.
    for (const auto& [name, event] : events_) event->Start();
}

void EditorScene::SetEventActive(const std::string& name, bool active) {
    // An unknown name is ignored.
    if (EventTriggerAdapter* event = GetEditEvent(name)) event->SetIsActive(active);
}

}  // namespace tarvex::zone
