/*
 * Turns a unit trigger into text, copies it, and lists its fields for the stream and for
 * reflection. The conditions and the four optional launches pass through each of these, whereas
 * Properties is described but not streamed.
 */
#include "zone/model/templates/unit_trigger_template.h"

#include "core/reflection/describe.h"
#include "core/text/format.h"
#include "zone/model/templates/absent_if_empty.h"
#include "zone/model/templates/copying.h"
#include "zone/model/templates/display_text.h"
#include "zone/model/templates/marks.h"

namespace tarvex::zone {

std::string UnitTriggerTemplate::FunctionText() const {
    // Without conditions the text stays empty, even if launches are set.
    if (Triggers.empty()) return {};
    std::string text = JoinTexts(Triggers, " 并且 ");
    const ISNData* launches[] = {DoSkill.get(), DoBuff.get(), DoSpell.get(), DoEffect.get()};
    for (const ISNData* launch : launches) {
        // Launches that are not set are skipped. Two conditions and a buff alone read as the
        // first, 并且, the second, a comma and the buff.
        if (launch) text += "，" + launch->ToString();
    }
    return text;
}

Ref<UnitTriggerTemplate> UnitTriggerTemplate::Clone() const {
    auto copy = CopyOf(*this);
    // Replaced outright, so nothing set in the original's Properties reaches the copy.
    copy->Properties = IUnitTriggerProperties::Create();
    Unshare(copy->Triggers, copy->DoSkill, copy->DoBuff, copy->DoSpell, copy->DoEffect);
    return copy;
}

std::string UnitTriggerTemplate::ToString() const {
    return FormatText("{0}({1})", Name, ID);
}

TARVEX_EXTERNAL_FIELDS(UnitTriggerTemplate, ID, wire::AbsentIfEmpty(Name), CoolDownTimeMS, wire::ListAny(Triggers),
                       DoSkill, DoBuff, DoSpell, DoEffect)

void UnitTriggerTemplate::Describe() {
    using T = UnitTriggerTemplate;
    Class<T, ITemplateData>("VizireVA.Zone.UnitTriggerTemplate")
        .TypeId(0x4010)
        .Field("ID", &T::ID)
        .Field("Name", &T::Name)
        .Mark(marks::LocalizationText{})
        .Field("CoolDownTimeMS", &T::CoolDownTimeMS)
        .Field("Triggers", &T::Triggers)
        .Field("DoSkill", &T::DoSkill)
        .Field("DoBuff", &T::DoBuff)
        .Field("DoSpell", &T::DoSpell)
        .Field("DoEffect", &T::DoEffect)
        .Field("Properties", &T::Properties)
        .Method("FunctionText", &T::FunctionText)
        .Method("Clone", &T::Clone);
}

}  // namespace tarvex::zone
