#pragma once

#include <cstdint>
#include <string>

#include "zone/model/plugin/rule_properties.h"
#include "zone/model/templates/launch_records.h"
#include "zone/model/templates/sn_data.h"

namespace tarvex::zone {

/// One blow as a skill, spell or buff deals it, and all that follows from it.
class AttackProp : public ISNData {
public:
    /// The state a hit puts its target in.
    enum class DamageType : std::uint8_t { NA, Damage, Fly, KnockBack, KnockDown, Stun, Chaos };

    int Attack = 0;
    bool MaskDamage = false;  ///< Staggers the target.
    bool MaskHitFly = false;  ///< Knocks it up.
    bool MaskKnockDown = false;
    bool MaskMustHit = false;
    bool MaskMustCritical = false;
    int Weight = 1;  ///< Does not stagger a heavier unit.
    DamageType TargetDamageType = DamageType::NA;
    int KnockOutTimeMS = 0;        ///< Without the push-back; 0 leaves it to the target.
    std::string DamageActionName;  ///< The target's animation.
    Ref<StartMove> HitMove;
    Ref<AttackProp> FlyFallenDownAttack;  ///< Dealt when the target lands or stops.
    Ref<LaunchEffect> Effect;
    Ref<LaunchBuff> Buff;
    Ref<LaunchSpell> Spell;
    float CrushPercent = 0;  ///< Chance to shatter the target.
    Ref<LaunchEffect> CrushEffect;
    Ref<IAttackProperties> Properties = IAttackProperties::Create();

    bool IsDamage() const { return MaskDamage || MaskHitFly || MaskKnockDown; }

    Ref<AttackProp> Clone() const;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

}  // namespace tarvex::zone
