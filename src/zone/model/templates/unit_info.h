#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/reflection/array.h"
#include "zone/model/plugin/rule_properties.h"
#include "zone/model/templates/drop_records.h"
#include "zone/model/templates/launch_records.h"
#include "zone/model/templates/template_data.h"

namespace tarvex::zone {

/// A kind of unit. Whoever makes a unit from it adjusts a `Clone`, never the registered template.
class UnitInfo : public ITemplateData {
public:
    /// Decides which class of unit the factory makes.
    enum class UnitType : std::uint8_t {
        TYPE_PLAYER = 1,
        TYPE_NPC,
        TYPE_MONSTER,
        TYPE_PET,
        TYPE_SUMMON,
        TYPE_BUILDING,
        TYPE_MANUAL,
        TYPE_TRIGGER,
        TYPE_NEUTRALITY
    };

    UnitType UType = UnitType::TYPE_MONSTER;
    int ID = 0;
    std::string Name;
    bool IsElite = false;
    std::string FileName;  ///< The model.

    Ref<LaunchEffect> SpawnEffect;
    Ref<LaunchEffect> DeadEffect;
    Ref<LaunchEffect> RemovedEffect;  ///< When the corpse goes.
    Ref<LaunchEffect> CrushEffect;
    Ref<LaunchEffect> DamageEffect;

    float BodyScale = 1;
    float BodyHeight = 0;
    float BodySize = 1;          ///< Radius for collisions.
    float BodyHitSize = 1;       ///< Radius for being hit.
    float GuardRange = 5;        ///< Notices enemies within this.
    float GuardRangeLimit = 20;  ///< Gives up a chase beyond this.
    float GuardRangeGroup = 5;   ///< Calls allies within this into its fight.
    int Weight = 1;              ///< See `AttackProp::Weight`.
    bool IsMoveable = true;
    bool IsTurnable = true;
    float MoveSpeedSEC = 6;
    int DamageTimeMS = 10;  ///< How long a hit staggers it.

    Ref<LaunchSkill> BaseSkillID = MakeRef<LaunchSkill>();  ///< The basic attack.
    std::vector<Ref<LaunchSkill>> Skills;
    std::vector<Ref<LaunchTrigger>> Triggers;
    float LaunchSpellHeight = 0;  ///< With the radius: where its spells start.
    float LaunchSpellRadius = 0;
    Ref<LaunchSpell> DeadLaunchSpell;

    int HealthPoint = 100;
    int HealthRecoveryPoint = 0;  ///< Per recovery interval.
    int ManaPoint = 100;
    int ManaRecoveryPoint = 0;  ///< Per recovery interval.
    int RecoveryIntervalMS = 5000;
    int StaminaPoint = 100;

    int GenExp = 0;  ///< For its killer, like the drops and money.
    std::vector<Ref<DropItemList>> DropItemsSet;
    int DropMoney = 0;
    int InventorySize = 1;  ///< Bag slots.
    std::vector<Ref<InventoryItem>> InventoryList;

    int LifeTimeMS = 0;     ///< Of a summoned unit.
    int SpawnTimeMS = 0;    ///< Time for the spawn animation.
    int DeadTimeMS = 0;     ///< How long the corpse stays.
    int RebirthTimeMS = 0;  ///< 0: stays dead.
    std::string UserTag;
    bool IsDynamic = false;  ///< Made at run time, not from a file.
    Ref<IUnitProperties> Properties = IUnitProperties::Create();
    Array<std::string> Attributes;  ///< Free for the rule plug-in.

    int UTypeAsInt() const { return static_cast<int>(UType); }
    /// The basic attack if it has this id, else the first such skill, else null.
    Ref<LaunchSkill> GetSkillByID(int skillID) const;

    int TemplateID() const override { return ID; }
    Ref<UnitInfo> Clone() const;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

}  // namespace tarvex::zone
