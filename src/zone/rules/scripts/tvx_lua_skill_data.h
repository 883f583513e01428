#pragma once

#include <vector>

#include "core/reflection/value.h"
#include "zone/model/geometry/vector2.h"

namespace tarvex::zone {
class UnitInfo;
}

namespace tarvex::battle {

class TarvexUnit;

/// How a script wants the unit's current skill carried out. The unit holds one at a time and uses it up at the launch.
class TVXLuaSkillData : public Object {
public:
    enum class CompmentType { eSkill, eSpell, eBuff };
    /// The moment at which the unit acts on the record.
    enum class InterceptType { eNone, eTryLaunchSkill, eTryLaunchSpell, eTrySummonUnit };
    enum class AttackMode { MultipleSpellQueue, MultipleSpeelSameTime };

    /// Notes the target's id and where it stands now. Null is ignored.
    void AddTargetID(TarvexUnit* target);
    void AddTemplateID(int id) { templateIDList.push_back(id); }
    int TargetCount() const;
    /// Null when that unit no longer exists.
    TarvexUnit* TargetAt(int index) const;
    void Dispose();

    static void Describe();

    bool hasLaunch = false;
    int templateID = 0;
    CompmentType useCompmentType = CompmentType::eSkill;
    InterceptType interceptType = InterceptType::eTryLaunchSkill;
    AttackMode attckMode = AttackMode::MultipleSpellQueue;
    std::vector<int> templateIDList;
    std::vector<int> targetIDList;
    std::vector<zone::Vector2> targetPosList;
    int firstDelayTime = 0;  ///< Milliseconds before the first use.
    int delayTime = 0;       ///< Milliseconds between uses.
    int attackTimes = 0;
    /// None, or the very list of units that the script gave: a volley at a unit's enemies follows who is left of them.
    Value targetList;

    // Where spells start.
    bool FromBodyLaunch = true;
    float LaunchSpellHeight = 0;
    float LaunchSpellRadius = 0;
    int PType = 0;
    float Angle = 0;
    float StartAngle = 0;

    // Summoning.
    Ref<zone::UnitInfo> targetInfo;
    int maxCount = 1;
    int summonUnitID = 0;
    bool isTogetherDead = false;  ///< The summons of this series die together.
};

}  // namespace tarvex::battle
