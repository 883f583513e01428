#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "zone/model/plugin/rule_properties.h"
#include "zone/model/templates/template_data.h"
#include "zone/model/templates/unit_action_data.h"

namespace tarvex::zone {

/// A skill: a queue of timed actions, with its cool-down, reach, target and cost.
class SkillTemplate : public ITemplateData {
public:
    /// Whom a skill or spell acts on; `Alias` means allies.
    enum class CastTarget : std::uint8_t { Enemy, Alias, Self, PetForMaster, EveryOne, NA };
    /// The shape a player aims with.
    enum class SelectRange : std::uint8_t { NA, Round, Line, Rect, Fan };

    int ID = 0;
    std::string Name;
    std::string IconName;
    std::vector<Ref<UnitActionData>> ActionQueue;
    bool IsSingleAction = false;        ///< Each cast plays only the next action: a combo.
    int SingleActionCoolDownMS = 500;   ///< The window for continuing the combo.
    bool IsCoolDownWithAction = false;  ///< Ready again when the actions end.
    bool IsMoveable = false;            ///< The player may walk meanwhile.
    bool IsFaceable = false;            ///< The player may turn meanwhile.
    bool IsCounter = false;             ///< Breaks out of other skills and of a stagger.
    int ActionPriority = 0;             ///< Higher interrupts lower.
    int CoolDownMS = 30;
    float ActionSpeedRate = 1;
    float BodyScale = 1;
    float AttackRange = 3;
    float AttackAngle = 0;     ///< 0 hits a single target.
    bool IsLaunchBody = true;  ///< Spells start at the caster.
    CastTarget ExpectTarget = CastTarget::Enemy;
    bool IsSelectRange = false;  ///< The player aims it.
    SelectRange SelectRangeType = SelectRange::NA;
    float SelectRangeSize = 0;
    int CostHP = 0;
    int CostMP = 0;
    Ref<ISkillProperties> Properties = ISkillProperties::Create();

    SkillTemplate() = default;
    explicit SkillTemplate(int id) : ID(id) {}

    /// The first action with exactly this name, or null.
    Ref<UnitActionData> GetActionByName(const std::string& name) const;
    /// The cool-down, shortened by the given fraction.
    int ToUnitSkillTotalTime(float fastCastRate) const;
    int ActionQueueTimeMS() const;
    std::vector<int> ActionQueueTimeArray() const;

    int TemplateID() const override { return ID; }
    Ref<SkillTemplate> Clone() const;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

}  // namespace tarvex::zone
