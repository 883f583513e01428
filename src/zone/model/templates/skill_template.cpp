/*
 * Answers questions about a skill's action queue, copies skills and sets out their two outside
 * forms. The field list fixes the binary order, while `Describe` gives the names used in the XML
 * data and by reflection, so a new stored field needs an entry in both. The queue queries keep no
 * cached result: each call walks `ActionQueue` as it stands, and a changed action shows at once in
 * the times they return.
 */
#include "zone/model/templates/skill_template.h"

#include "core/reflection/describe.h"
#include "core/text/format.h"
#include "core/util/numbers.h"
#include "zone/model/templates/absent_if_empty.h"
#include "zone/model/templates/copying.h"
#include "zone/model/templates/marks.h"

namespace tarvex::zone {

// Scans in queue order, so of two actions with the same name the earlier one is returned. The
// result is the queue's own action and not a copy.
Ref<UnitActionData> SkillTemplate::GetActionByName(const std::string& name) const {
    for (const auto& action : ActionQueue) {
        // The queue may hold null entries, so the null test has to come before the name is read.
        if (action && action->ActionName == name) return action;
    }
    return nullptr;
}

// A rate of 0.5 on a cool-down of 1000 ms gives (1 - 0.5) * 1000 = 500. The rate is not clamped
// here: 0 leaves the full time, 1 gives 0 and a negative rate lengthens it. `CoolDownMS` itself
// stays as it was.
int SkillTemplate::ToUnitSkillTotalTime(float fastCastRate) const {
    return ToInt((1.0f - fastCastRate) * static_cast<float>(CoolDownMS));
}

// Actions of 300, 500 and 200 ms give 1000, and an empty queue gives 0. The cool-down is not part
// of the sum.
int SkillTemplate::ActionQueueTimeMS() const {
    int total = 0;
    for (const auto& action : ActionQueue) total += action->TotalTimeMS;
    return total;
}

// Keeps one entry per action in queue order, so that index i here belongs to `ActionQueue[i]`.
// Actions of 300, 500 and 200 ms give {300, 500, 200}.
std::vector<int> SkillTemplate::ActionQueueTimeArray() const {
    std::vector<int> times;
    times.reserve(ActionQueue.size());
    for (const auto& action : ActionQueue) times.push_back(action->TotalTimeMS);
    return times;
}

Ref<SkillTemplate> SkillTemplate::Clone() const {
    auto copy = CopyOf(*this);
    // `CopyOf` alone would leave both skills holding the same actions and properties, and an edit
    // to the clone would show in the original. A new `Ref` member has to be added to this call
    // too.
    Unshare(copy->ActionQueue, copy->Properties);
    return copy;
}

std::string SkillTemplate::ToString() const {
    return FormatText("{0}({1})", Name, ID);
}

// The stored order differs from the declared one.
TARVEX_EXTERNAL_FIELDS(SkillTemplate, ID, wire::AbsentIfEmpty(Name), wire::AbsentIfEmpty(IconName), ActionQueue,
                       IsSingleAction, SingleActionCoolDownMS, IsCoolDownWithAction, IsMoveable, IsFaceable, IsCounter,
                       ActionPriority, CoolDownMS, ActionSpeedRate, BodyScale, AttackRange, AttackAngle, IsLaunchBody,
                       IsSelectRange, SelectRangeType, SelectRangeSize, CostHP, CostMP, ExpectTarget,
                       wire::InPlace(Properties))

void SkillTemplate::Describe() {
    using T = SkillTemplate;
    Enum<CastTarget>("VizireVA.Zone.SkillTemplate+CastTarget", {{"Enemy", CastTarget::Enemy},
                                                                {"Alias", CastTarget::Alias},
                                                                {"Self", CastTarget::Self},
                                                                {"PetForMaster", CastTarget::PetForMaster},
                                                                {"EveryOne", CastTarget::EveryOne},
                                                                {"NA", CastTarget::NA}});
    Enum<SelectRange>("VizireVA.Zone.SkillTemplate+SelectRange", {{"NA", SelectRange::NA},
                                                                  {"Round", SelectRange::Round},
                                                                  {"Line", SelectRange::Line},
                                                                  {"Rect", SelectRange::Rect},
                                                                  {"Fan", SelectRange::Fan}});
    // The order here follows the declaration and has no bearing on the binary form. A `Mark`
    // belongs to the field just before it, so keep the two together when inserting fields. The two
    // queue times are computed and therefore have no setter.
    Class<T, ITemplateData>("VizireVA.Zone.SkillTemplate")
        .TypeId(0x4003)
        .Constructor<int>()
        .Field("ID", &T::ID)
        .Field("Name", &T::Name)
        .Mark(marks::LocalizationText{})
        .Field("IconName", &T::IconName)
        .Field("ActionQueue", &T::ActionQueue)
        .Field("IsSingleAction", &T::IsSingleAction)
        .Field("SingleActionCoolDownMS", &T::SingleActionCoolDownMS)
        .Field("IsCoolDownWithAction", &T::IsCoolDownWithAction)
        .Field("IsMoveable", &T::IsMoveable)
        .Field("IsFaceable", &T::IsFaceable)
        .Field("IsCounter", &T::IsCounter)
        .Field("ActionPriority", &T::ActionPriority)
        .Field("CoolDownMS", &T::CoolDownMS)
        .Field("ActionSpeedRate", &T::ActionSpeedRate)
        .Field("BodyScale", &T::BodyScale)
        .Field("AttackRange", &T::AttackRange)
        .Field("AttackAngle", &T::AttackAngle)
        .Field("IsLaunchBody", &T::IsLaunchBody)
        .Field("ExpectTarget", &T::ExpectTarget)
        .Field("IsSelectRange", &T::IsSelectRange)
        .Field("SelectRangeType", &T::SelectRangeType)
        .Field("SelectRangeSize", &T::SelectRangeSize)
        .Field("CostHP", &T::CostHP)
        .Field("CostMP", &T::CostMP)
        .Field("Properties", &T::Properties)
        .Method("GetActionByName", &T::GetActionByName)
        .Method("ToUnitSkillTotalTime", &T::ToUnitSkillTotalTime)
        .Property("ActionQueueTimeMS", &T::ActionQueueTimeMS)
        .Property("ActionQueueTimeArray", &T::ActionQueueTimeArray)
        .Method("Clone", &T::Clone);
}

}  // namespace tarvex::zone
