/*
 * Gives a unit template its skill lookup, its copy, its display text, its stored form and its
 * description for reflection. Values come in through the external field list or by the names given
 * in Describe, and code that makes a unit then works on a Clone. The field list fixes the order of
 * values in the stream, while Describe ties each member to a name. A new member that is to be
 * stored, named and copied therefore needs an entry in both lists and, if it is a Ref or a list of
 * Refs, in Clone as well.
 */
#include "zone/model/templates/unit_info.h"

#include "core/reflection/describe.h"
#include "core/text/format.h"
#include "zone/model/templates/absent_if_empty.h"
#include "zone/model/templates/copying.h"
#include "zone/model/templates/marks.h"

namespace tarvex::zone {

Ref<LaunchSkill> UnitInfo::GetSkillByID(int skillID) const {
    // BaseSkillID starts out as a default LaunchSkill but may be set to null, so it is tested
    // before its id is read.
    if (BaseSkillID && BaseSkillID->SkillID == skillID) return BaseSkillID;
    // The walk follows the list order: with the ids 3, 7, 7 a search for 7 gives the second entry
    // and never reaches the third.
    for (const auto& skill : Skills) {
        // Empty slots are passed over. The result is the template's own entry, not a copy, so a
        // change made through it shows in this template.
        if (skill && skill->SkillID == skillID) return skill;
    }
    return nullptr;
}

Ref<UnitInfo> UnitInfo::Clone() const {
    auto copy = CopyOf(*this);
    // These are all the Ref members and lists of Refs of the class. One left out would stay
    // shared, and adjusting the clone would then change the registered template too.
    Unshare(copy->SpawnEffect, copy->DeadEffect, copy->RemovedEffect, copy->CrushEffect, copy->DamageEffect,
            copy->BaseSkillID, copy->Skills, copy->Triggers, copy->DeadLaunchSpell, copy->DropItemsSet,
            copy->InventoryList, copy->Properties);
    return copy;
}

std::string UnitInfo::ToString() const {
    // A unit named Wolf with the ID 12 shows as Wolf(12).
    return FormatText("{0}({1})", Name, ID);
}

// The stored order differs from the declared one.
TARVEX_EXTERNAL_FIELDS(UnitInfo, UType, ID, wire::AbsentIfEmpty(Name), IsElite, wire::AbsentIfEmpty(FileName),
                       SpawnEffect, DeadEffect, RemovedEffect, CrushEffect, DamageEffect, BodyScale, BodyHeight,
                       BodySize, BodyHitSize, GuardRange, GuardRangeLimit, GuardRangeGroup, Weight, MoveSpeedSEC,
                       DamageTimeMS, IsMoveable, IsTurnable, BaseSkillID, Skills, Triggers, LaunchSpellHeight,
                       LaunchSpellRadius, DeadLaunchSpell, HealthPoint, HealthRecoveryPoint, ManaPoint,
                       ManaRecoveryPoint, RecoveryIntervalMS, StaminaPoint, GenExp, DropItemsSet, DropMoney,
                       InventorySize, InventoryList, LifeTimeMS, SpawnTimeMS, DeadTimeMS, RebirthTimeMS,
                       wire::AbsentIfEmpty(UserTag), IsDynamic, wire::InPlace(Properties),
                       wire::AbsentIfEmpty(Attributes))

void UnitInfo::Describe() {
    using T = UnitInfo;
    // The values run from 1 for TYPE_PLAYER to 9 for TYPE_NEUTRALITY. A new enumerator has no name
    // for reflection until it is listed here.
    Enum<UnitType>("VizireVA.Zone.UnitInfo+UnitType", {{"TYPE_PLAYER", UnitType::TYPE_PLAYER},
                                                       {"TYPE_NPC", UnitType::TYPE_NPC},
                                                       {"TYPE_MONSTER", UnitType::TYPE_MONSTER},
                                                       {"TYPE_PET", UnitType::TYPE_PET},
                                                       {"TYPE_SUMMON", UnitType::TYPE_SUMMON},
                                                       {"TYPE_BUILDING", UnitType::TYPE_BUILDING},
                                                       {"TYPE_MANUAL", UnitType::TYPE_MANUAL},
                                                       {"TYPE_TRIGGER", UnitType::TYPE_TRIGGER},
                                                       {"TYPE_NEUTRALITY", UnitType::TYPE_NEUTRALITY}});
    // The strings are the names that data and scripts use, so renaming a C++ member must leave its
    // string alone. Each Mark belongs to the field just before it. The order here follows the
    // header, not the stream: MoveSpeedSEC is stored ahead of IsMoveable but described after
    // IsTurnable.
    Class<T, ITemplateData>("VizireVA.Zone.UnitInfo")
        .TypeId(0x4002)
        .Field("UType", &T::UType)
        .Field("ID", &T::ID)
        .Field("Name", &T::Name)
        .Mark(marks::LocalizationText{})
        .Field("IsElite", &T::IsElite)
        .Field("FileName", &T::FileName)
        .Mark(marks::ResourceID{})
        .Field("SpawnEffect", &T::SpawnEffect)
        .Field("DeadEffect", &T::DeadEffect)
        .Field("RemovedEffect", &T::RemovedEffect)
        .Field("CrushEffect", &T::CrushEffect)
        .Field("DamageEffect", &T::DamageEffect)
        .Field("BodyScale", &T::BodyScale)
        .Field("BodyHeight", &T::BodyHeight)
        .Field("BodySize", &T::BodySize)
        .Field("BodyHitSize", &T::BodyHitSize)
        .Field("GuardRange", &T::GuardRange)
        .Field("GuardRangeLimit", &T::GuardRangeLimit)
        .Field("GuardRangeGroup", &T::GuardRangeGroup)
        .Field("Weight", &T::Weight)
        .Field("IsMoveable", &T::IsMoveable)
        .Field("IsTurnable", &T::IsTurnable)
        .Field("MoveSpeedSEC", &T::MoveSpeedSEC)
        .Field("DamageTimeMS", &T::DamageTimeMS)
        .Field("BaseSkillID", &T::BaseSkillID)
        .Field("Skills", &T::Skills)
        .Field("Triggers", &T::Triggers)
        .Field("LaunchSpellHeight", &T::LaunchSpellHeight)
        .Field("LaunchSpellRadius", &T::LaunchSpellRadius)
        .Field("DeadLaunchSpell", &T::DeadLaunchSpell)
        .Field("HealthPoint", &T::HealthPoint)
        .Field("HealthRecoveryPoint", &T::HealthRecoveryPoint)
        .Field("ManaPoint", &T::ManaPoint)
        .Field("ManaRecoveryPoint", &T::ManaRecoveryPoint)
        .Field("RecoveryIntervalMS", &T::RecoveryIntervalMS)
        .Field("StaminaPoint", &T::StaminaPoint)
        .Field("GenExp", &T::GenExp)
        .Field("DropItemsSet", &T::DropItemsSet)
        .Field("DropMoney", &T::DropMoney)
        .Field("InventorySize", &T::InventorySize)
        .Field("InventoryList", &T::InventoryList)
        .Field("LifeTimeMS", &T::LifeTimeMS)
        .Field("SpawnTimeMS", &T::SpawnTimeMS)
        .Field("DeadTimeMS", &T::DeadTimeMS)
        .Field("RebirthTimeMS", &T::RebirthTimeMS)
        .Field("UserTag", &T::UserTag)
        .Field("IsDynamic", &T::IsDynamic)
        .Field("Properties", &T::Properties)
        .Field("Attributes", &T::Attributes)
        .Property("UTypeAsInt", &T::UTypeAsInt)
        .Method("GetSkillByID", &T::GetSkillByID)
        .Method("Clone", &T::Clone);
}

}  // namespace tarvex::zone
