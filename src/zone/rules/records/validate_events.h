#pragma once

#include <vector>

#include "zone/model/messages/message.h"
#include "zone/rules/properties/unit_properties.h"

// The records from which the server checks a battle. Ids and layouts never change. In each enumeration, a value is
// also the bit that announces its field in the record's mask.

namespace tarvex::battle {

/// Marks an event that goes into the validation recording, and not into the replay.
class ValidateEvent {};
class ValidateObjectEvent : public zone::ObjectEvent, public ValidateEvent {};
class ValidateZoneEvent : public zone::ZoneEvent, public ValidateEvent {};

class TVXValidateUnitInfo final : public zone::ISNData {
public:
    TARVEX_HAS_BODY;
    int templateID = 0;
    int index = 0;  ///< Its slot.
    std::int16_t level = 0;
    int star = 0;
    int combateScore = 0;
    Ref<TarvexUnitProperties> prop;
};

class TVXValidateFormationEvent final : public ValidateZoneEvent {
public:
    TARVEX_HAS_BODY;
    int copyBuff = 0;
    std::vector<Ref<TVXValidateUnitInfo>> ourValidateUnitList;
    std::vector<Ref<TVXValidateUnitInfo>> enemyValidateUnitList;
};

/// Life steal: `hp` was gained from `damage` at the rate `AbsorbHP`.
class TVXValidateAbsorbHPEvent final : public ValidateObjectEvent {
public:
    TARVEX_HAS_BODY;
    int hp = 0;
    int damage = 0;
    int AbsorbHP = 0;
};

/// Reflection: the attacker lost `hp` of its own `damage` at the rate `ReboundPhyAtt`.
class TVXValidateReboundHPEvent final : public ValidateObjectEvent {
public:
    TARVEX_HAS_BODY;
    int hp = 0;
    int damage = 0;
    int ReboundPhyAtt = 0;
};

/// A fatal hit left the unit with `hp`.
class TVXValidateLockHPEvent final : public ValidateObjectEvent {
public:
    TARVEX_HAS_BODY;
    int hp = 0;
};

/// A hit on the unit, and what decided its damage.
class TVXValidateHitHPEvent final : public ValidateObjectEvent {
public:
    TARVEX_HAS_BODY;
    /// The built-in attack. Neither id is then written.
    TARVEX_MASK_FLAG(IsNormal, mask, 0)
    TARVEX_MASK_FLAG(IsSkill, mask, 1)
    TARVEX_MASK_FLAG(IsBuff, mask, 2)

    std::uint8_t mask = 0;
    int damage = 0;
    int attackUnitID = 0;
    int attackSkillID = 0;
    int attackBuffID = 0;
};

/// All attributes of a unit.
class TVXValidateMirrorPropEvent final : public ValidateObjectEvent {
public:
    TARVEX_HAS_BODY;
    Ref<TarvexUnitProperties> mirrorProp;
};

enum class HPChange { Hit, Absorb, Rebound, Lock, Modify, Set };

/// A change of HP, with its cause.
class TVXValidateHPEvent final : public ValidateObjectEvent {
public:
    TARVEX_HAS_BODY;
    bool Has(HPChange cause) const { return mask.Get(static_cast<int>(cause)); }
    /// Adds the cause to the mask. The value goes to the lowest cause there.
    void SetMaskValue(HPChange maskIndex, int changeValue);

    int hitHP = 0;
    int absorbHP = 0;
    int reboundHP = 0;
    int lockHP = 0;
    int modifyHP = 0;
    int setHP = 0;
    BitSet8 mask;
};

enum class MPChange { Attack, Hit, Steal, KillReward, Recover, Skill, Set };

/// A change of rage, with its cause.
class TVXValidateMPEvent final : public ValidateObjectEvent {
public:
    TARVEX_HAS_BODY;
    bool Has(MPChange cause) const { return mask.Get(static_cast<int>(cause)); }
    /// Adds the cause to the mask. The value goes to the lowest cause there.
    void SetMaskValue(MPChange maskIndex, int changeValue);

    int attackMP = 0;
    int hitMP = 0;
    int stealMP = 0;
    int killRewardMP = 0;
    int recoverMP = 0;
    int skillMP = 0;
    int setMP = 0;
    BitSet8 mask;
};

class TVXValidateResultEvent final : public ValidateZoneEvent {
public:
    TARVEX_HAS_BODY;
    bool isWin = false;
};

/// A duel between two heroes. The remaining HP are written only once it is over.
class TVXValidateSoloEvent final : public ValidateZoneEvent {
public:
    TARVEX_HAS_BODY;
    int ourTemplateID = 0;
    int enemyTemplateID = 0;
    bool isSoloOver = false;
    int ourRemainHP = 0;
    int enemyRemainHP = 0;
};

/// A unit's skills or, from `Normal` on, why one of them is the next that it will launch.
class TVXValidateSkill final : public ValidateObjectEvent {
public:
    enum class Skill { Init, ActiveQueue, Normal, Big, Recover, Next };

    TARVEX_HAS_BODY;
    TVXValidateSkill() = default;
    explicit TVXValidateSkill(Skill kind) { mask.Set(static_cast<int>(kind), true); }
    bool Has(Skill kind) const { return mask.Get(static_cast<int>(kind)); }

    BitSet8 mask;
    std::vector<Ref<SkillLevelData>> skillInfo;
    std::vector<int> skillActiveList;
    std::vector<int> skillQueueList;
    int launchSkillID = 0;
};

void DescribeValidateEvents();

}  // namespace tarvex::battle
