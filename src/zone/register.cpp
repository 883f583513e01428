/*
 * Runs the registration steps of the zone library in a fixed sequence, from stream types and data
 * templates through messages to the simulation and the rules, and keeps no state itself.
 */
#include "zone/register.h"

#include "core/io/externalizable.h"
#include "core/util/formula_helper.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/messages/register.h"
#include "zone/model/register_data.h"
#include "zone/sim/register.h"
#include "zone/triggers/register_rules.h"

namespace tarvex::zone {

void RegisterZoneTypes() {
    RegisterStreamTypes();
    FormulaHelper::Describe();
    RegisterDataTypes();
    EditorTemplates::Describe();
    RegisterZoneMessages();
    RegisterRoomMessages();
    RegisterSimulationTypes();
    RegisterRuleTypes();
}

}  // namespace tarvex::zone
