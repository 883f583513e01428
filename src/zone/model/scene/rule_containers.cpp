/*
 * Puts the four lists of a scene event into words and describes them for reflection. Empty
 * triggers, conditions or actions show a placeholder in brackets. The joining words follow the
 * logic: "或者" (or) between triggers, "并且" (and) between conditions.
 */
#include "zone/model/scene/rule_containers.h"

#include "core/reflection/describe.h"
#include "core/text/xml_util.h"
#include "zone/model/templates/display_text.h"

namespace tarvex::zone {

// One variable per line, with no placeholder when there are none.
std::string EventLocalVars::ToString() const {
    return JoinTexts(Datas, "\n");
}
std::string EventTriggers::ToString() const {
    return Datas.empty() ? "(无起因)" : JoinTexts(Datas, " 或者 ");
}
std::string EventConditions::ToString() const {
    return Datas.empty() ? "(无条件)" : JoinTexts(Datas, " 并且 ");
}
// The joining word is "and", but the entries are steps, and the text shows them in running order.
std::string EventActions::ToString() const {
    return Datas.empty() ? "(无动作)" : JoinTexts(Datas, " 并且 ");
}

void DescribeRuleContainers() {
    Class<EventLocalVars>("VizireVA.Zone.ZoneEditor.EventLocalVars")
        .Mark(XmlStrictAttribute{})
        .Field("Datas", &EventLocalVars::Datas);
    Class<EventTriggers>("VizireVA.Zone.ZoneEditor.EventTriggers")
        .Mark(XmlStrictAttribute{})
        .Field("Datas", &EventTriggers::Datas);
    Class<EventConditions>("VizireVA.Zone.ZoneEditor.EventConditions")
        .Mark(XmlStrictAttribute{})
        .Field("Datas", &EventConditions::Datas);
    Class<EventActions>("VizireVA.Zone.ZoneEditor.EventActions")
        .Mark(XmlStrictAttribute{})
        .Field("Datas", &EventActions::Datas);
}

}  // namespace tarvex::zone
