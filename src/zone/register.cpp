#include "zone/register.h"

#include "core/io/externalizable.h"
#include "core/util/formula_helper.h"
#include "zone/model/messages/register.h"
#include "zone/model/register_data.h"
#include "zone/sim/register.h"
#include "zone/triggers/rule_bases.h"
#include "zone/triggers/rule_containers.h"

namespace tarvex::zone {

void RegisterZoneTypes() {
    RegisterStreamTypes();
    FormulaHelper::Describe();
    RegisterDataTypes();
    RegisterZoneMessages();
    RegisterRoomMessages();
    RegisterSimulationTypes();
    DescribeRuleBases();
    DescribeRuleContainers();
}

}  // namespace tarvex::zone
