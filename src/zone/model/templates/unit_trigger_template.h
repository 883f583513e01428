#pragma once

#include <string>
#include <vector>

#include "zone/model/plugin/rule_properties.h"
#include "zone/model/templates/launch_records.h"
#include "zone/model/templates/template_data.h"
#include "zone/model/templates/trigger_conditions.h"

namespace tarvex::zone {

/// A unit's reaction to attacking or being hurt: when every condition holds, the launches fire and it cools down.
class UnitTriggerTemplate : public ITemplateData {
public:
    int ID = 0;
    std::string Name;
    int CoolDownTimeMS = 10000;
    std::vector<Ref<AbstractTriggerEvent>> Triggers;
    Ref<LaunchSkill> DoSkill;
    Ref<LaunchBuff> DoBuff;
    Ref<LaunchSpell> DoSpell;
    Ref<LaunchEffect> DoEffect;
    /// Only the XML form keeps it: copies and binary reads get a fresh one.
    Ref<IUnitTriggerProperties> Properties = IUnitTriggerProperties::Create();

    /// The trigger in one sentence, for designers.
    std::string FunctionText() const;

    int TemplateID() const override { return ID; }
    Ref<UnitTriggerTemplate> Clone() const;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

}  // namespace tarvex::zone
