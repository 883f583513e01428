#pragma once

#include <gmock/gmock.h>

#include "support/log_capture.h"
#include "support/zone/zone_fixture.h"
#include "zone/sim/instance_unit.h"
#include "zone/triggers/event_trigger_adapter.h"

namespace tarvex::test {

inline const std::string kRuleSpace = "VizireVA.Zone.ZoneEditor.EventTrigger.";

/// A scene whose rules are written in a shorthand for their XML, and read by the real reader:
///
///     Kind   Kind(Field=rule, Field=[rule, rule], Field:plain text)
///     3   2.5   'text'   yes   no   <10 20>      literals: integer, real, string, Boolean, position
///     @name   #name   $7                         a unit, a region, an item template
///     !rule                                      a chat message with that text, which `Said` collects
///
/// It holds a "hero" (force 1, 100 HP) in the region "camp", a "foe" (force 2) outside it, the way point "gate" and a
/// pickable item "chest" of template 7. The units do nothing unless told.
class RuleTest : public ZoneTest {
protected:
    RuleTest();

    /// Each text is a list of rules without its brackets.
    zone::editor::ZoneEvent& AddEvent(const std::string& name, const std::string& triggers, const std::string& actions,
                                      const std::string& conditions = "", const std::string& locals = "");
    void DeclareVar(const std::string& key, const std::string& value);

    static Ref<zone::RuleObject> Parse(const std::string& rule);
    /// The text of what a value yields in a running event; objects by their names, and "none" for nothing.
    std::string Eval(const std::string& value);
    /// Runs actions in that same event, and then a tick.
    void Do(const std::string& actions);

    /// The chat messages since the last call, joined by blanks.
    std::string Said();
    zone::InstanceUnit& Unit(const std::string& name) { return Require(Scene().GetEditUnit(name)); }

    LogCapture errors;

private:
    zone::EventTriggerAdapter& Probe();

    std::size_t heard_ = 0;
};

}  // namespace tarvex::test
