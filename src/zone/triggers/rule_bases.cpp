/*
 * Enters the abstract roots of the rule language in the reflection system under their full names,
 * four of the five with a description; only the variable declaration has a field to describe, its
 * key.
 */
#include "zone/triggers/rule_bases.h"

#include "core/reflection/describe.h"

namespace tarvex::zone {

void DescribeRuleBases() {
    Class<AbstractTrigger>("VizireVA.Zone.ZoneEditor.EventTrigger.AbstractTrigger").Desc("触发事件");
    Class<AbstractCondition>("VizireVA.Zone.ZoneEditor.EventTrigger.AbstractCondition").Desc("条件");
    Class<AbstractAction>("VizireVA.Zone.ZoneEditor.EventTrigger.AbstractAction").Desc("动作");
    Class<IEditorValue>("VizireVA.Zone.ZoneEditor.IEditorValue");
    Class<LocalVar>("VizireVA.Zone.ZoneEditor.EventTrigger.LocalVar").Desc("临时变量").Field("Key", &LocalVar::Key);
}

}  // namespace tarvex::zone
