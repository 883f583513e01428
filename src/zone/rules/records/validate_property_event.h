#pragma once

#include "zone/rules/records/validate_events.h"

/// The attributes that the server checks, as X(code, field, type, default). A row's place is its bit in the mask and
/// its place on the wire, so rows are only ever appended.
#define TARVEX_VALIDATED_PROPERTIES(X)                                    \
    X(HPMax, HPMax, int, 0)                                               \
    X(PhysicsAttack, PhysicsAttack, int, 0)                               \
    X(PhysicsDefense, PhysicsDefense, int, 0)                             \
    X(MagicAttack, MagicAttack, int, 0)                                   \
    X(MagicDefence, MagicDefence, int, 0)                                 \
    X(CriticalStrike, CriticalStrike, int, 0)                             \
    X(CriticalStrikeRate, CriticalStrikeRate, int, 0)                     \
    X(CriticalStrikeDefense, CriticalStrikeDefense, int, 0)               \
    X(CriticalStrikeDefenseRate, CriticalStrikeDefenseRate, int, 0)       \
    X(RecoverHPStage, RecoverHPStage, int, 0)                             \
    X(HitRate, HitRate, int, 0)                                           \
    X(DodgeRate, DodgeRate, int, 0)                                       \
    X(AttackSpeedRate, AttackSpeedRate, int, 0)                           \
    X(ReducePhysicsDefense, ReducePhysicsDefense, int, 0)                 \
    X(ReduceMagicDefense, ReduceMagicDefense, int, 0)                     \
    X(RecoverMPStage, RecoverMPStage, int, 0)                             \
    X(MPMax, MPMax, int, 0)                                               \
    X(MPMaxReduceRate, MPMaxReduceRate, int, 0)                           \
    X(MPExtra, MPExtra, int, 0)                                           \
    X(KillRewardMP, KillRewardMP, int, 0)                                 \
    X(CricalStrikeDamageRate, CricalStrikeDamageRate, int, 0)             \
    X(CricalStrikeDamageAddRate, CricalStrikeDamageAddRate, int, 0)       \
    X(CricalStrikeDamageReduceRate, CricalStrikeDamageReduceRate, int, 0) \
    X(CureAllAddRate, CureAllAddRate, int, 0)                             \
    X(MoveSpeedRate, MoveSpeedRate, int, 0)                               \
    X(AbsorbHP, AbsorbHP, int, 0)                                         \
    X(StealMP, StealMP, int, 0)                                           \
    X(ImmuneState, ImmuneState, std::string, "")                          \
    X(ReboundPhyAtt, ReboundPhyAtt, int, 0)                               \
    X(AbsorbPhyAtt, AbsorbPhyAtt, int, 0)                                 \
    X(AbsorbMagAtt, AbsorbMagAtt, int, 0)                                 \
    X(AddAllSkillLv, AddAllSkillLv, int, 0)                               \
    X(LaunchSkillInterval, LaunchSkillInterval, int, 0)                   \
    X(LaunchSkillIntervalRate, LaunchSkillIntervalRate, int, 0)           \
    X(HurtPoro, hurtPoro, int, 0)                                         \
    X(DefPoro, defPoro, int, 0)                                           \
    X(MagicHurtPoro, magicHurtPoro, int, 0)                               \
    X(MagicDefPoro, magicDefPoro, int, 0)                                 \
    X(CurePoro, curePoro, int, 0)                                         \
    X(HealPoro, healPoro, int, 0)                                         \
    X(CombatValue, combatValue, int, 0)                                   \
    X(RebirthTimeMS, rebirthTimeMS, int, 0)                               \
    X(RebirthTimes, rebirthTimes, int, 0)                                 \
    X(ChangeBuffLifetime, ChangeBuffLifetime, std::int16_t, 0)            \
    X(DeadAwardMP, DeadAwardMP, std::int16_t, 0)                          \
    X(IsLaunchSkillAwardMP, IsLaunchSkillAwardMP, bool, true)

namespace tarvex::battle {

#define TARVEX_PROPERTY_CODE(code, field, type, initial) code,
enum class BaseProperty { TARVEX_VALIDATED_PROPERTIES(TARVEX_PROPERTY_CODE) };
#undef TARVEX_PROPERTY_CODE

/// Attributes of a unit: either by how much one has just changed, or the values of all that changed in a tick.
class TVXValidatePropertyEvent final : public ValidateObjectEvent {
public:
    TARVEX_HAS_BODY;

    bool Has(BaseProperty code) const { return mask.Get(static_cast<int>(code)); }
    /// Makes it the record of a change. The value goes to the lowest code in the mask.
    void SetMaskValue(BaseProperty maskIndex, int changeValue);
    /// Makes it the record of the values that `changed` names. `ImmuneState` stays empty.
    void SetChangeProperty(std::int64_t changed, const TarvexUnitProperties& prop);
    static void Describe();

    BitSet64 mask;
    bool IsValidateChange = false;  ///< The fields are values, not differences.
#define TARVEX_PROPERTY_FIELD(code, field, type, initial) type field = initial;
    TARVEX_VALIDATED_PROPERTIES(TARVEX_PROPERTY_FIELD)
#undef TARVEX_PROPERTY_FIELD
};

}  // namespace tarvex::battle
