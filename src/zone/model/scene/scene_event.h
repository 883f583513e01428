#pragma once

#include <string>

#include "core/io/externalizable.h"
#include "zone/model/scene/rule_containers.h"

// A namespace of its own, because the messages have a `ZoneEvent` too.

namespace tarvex::zone::editor {

/// One rule of a scene: when a trigger fires and the conditions hold, the actions run. The binary form carries the
/// rule objects as XML, so they need no type ids.
class ZoneEvent : public IExternalizable {
public:
    std::string Name = "Unnamed";
    bool Active = true;
    std::string Comment;
    std::string SavePath;  ///< The editor's folder for it.
    int DelayTimeMS = 0;   ///< Between the test and the actions.
    Ref<EventLocalVars> LocalVars = MakeRef<EventLocalVars>();
    Ref<EventTriggers> Triggers = MakeRef<EventTriggers>();
    Ref<EventConditions> Conditions = MakeRef<EventConditions>();
    Ref<EventActions> Actions = MakeRef<EventActions>();

    /// Fires when the scene starts, always holds, and does nothing.
    ZoneEvent();

    /// The rule in one sentence, for designers.
    std::string FunctionText() const;

    std::string ToString() const override { return Name; }
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

}  // namespace tarvex::zone::editor
