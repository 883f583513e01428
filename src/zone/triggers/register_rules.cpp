/*
 * Runs the describe functions of the rule language in one fixed sequence: the base classes, then
 * the containers and the value families, and after them the concrete kinds that build on those. It
 * holds no state.
 */
#include "zone/triggers/register_rules.h"

#include "zone/model/scene/rule_containers.h"
#include "zone/triggers/kinds/kind.h"

namespace tarvex::zone {

void RegisterRuleTypes() {
    DescribeRuleBases();
    DescribeRuleContainers();
    AbstractValueTypeMap::Describe();

    rules::DescribeTriggers();
    rules::DescribeBooleanValues();
    rules::DescribeIntegerValues();
    rules::DescribeRealAndStringValues();
    rules::DescribeObjectValues();
    rules::DescribeVariables();
    rules::DescribeFieldReaders();
    rules::DescribeFlowActions();
    rules::DescribeClientActions();
    rules::DescribeManualActions();
    rules::DescribeUnitActions();
    rules::DescribeSceneActions();
}

}  // namespace tarvex::zone
