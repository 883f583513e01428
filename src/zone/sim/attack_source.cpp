/*
 * Ties an attack to the skill, buff or spell it came from and works out what it does to one target
 * at a time. A constructor fixes the origin, Begin then overwrites the outcome fields for each
 * victim, and GenAttackSource passes the origin on to a follow-up attack. Describe opens the
 * outcome to scripts for writing but keeps attack and origin read-only.
 */
#include "zone/sim/attack_source.h"

#include "core/reflection/describe.h"
#include "core/util/cutils.h"
#include "zone/sim/instance_spell.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/unit/buff_state.h"

namespace tarvex::zone {

AttackSource::AttackSource(SkillState& skill, Ref<AttackProp> attack)
    : Attack(std::move(attack)), FromSkill(skill.Data), FromSkillState(RefTo(&skill)) {}

AttackSource::AttackSource(BuffState& buff, Ref<AttackProp> attack)
    : Attack(std::move(attack)), FromBuff(buff.Data()), FromBuffState(RefTo(&buff)) {}

// The template is held firmly and the spell itself weakly, so FromSpell stays readable after the
// spell is gone.
AttackSource::AttackSource(InstanceSpell& spell, Ref<AttackProp> attack)
    : Attack(std::move(attack)), FromSpell(spell.Info()), FromSpellUnit(WeakTo(&spell)) {}

// Needs a source with an Attack. Every outcome field is assigned, so nothing is left over from the
// previous victim.
void AttackSource::Begin(InstanceUnit& target) {
    const AttackProp& attack = *Attack;
    // This is the single draw. A critical hit is not rolled but taken from the attack's mask.
    OutIsCrush = CUtils::RandomPercent(target.RandomN(), attack.CrushPercent);
    OutIsCritical = attack.MaskMustCritical;
    OutHitEffect = attack.Effect;
    OutWeight = attack.Weight - target.Info()->Weight;
    // An attack of weight 5 on a target of weight 7 gives -2 and no damage state; equal weights
    // give 0, which is enough.
    OutIsDamage = OutWeight >= 0 && attack.MaskDamage && !target.IsNoneBlock();

    // Without the damage state, these fields are switched off or emptied, while crush, critical
    // and hit effect stand.
    OutHasFly = OutIsDamage && attack.MaskHitFly;
    OutHasKnockDown = OutIsDamage && attack.MaskKnockDown;
    OutKnockDownTimeMS = OutIsDamage ? attack.KnockOutTimeMS : 0;
    OutHitMove = OutIsDamage ? attack.HitMove : nullptr;
    OutDamageActionName = OutIsDamage ? attack.DamageActionName : "";
}

Ref<AttackSource> AttackSource::GenAttackSource(Ref<AttackProp> attack) const {
    if (FromSkillState) return MakeRef<AttackSource>(*FromSkillState, std::move(attack));
    if (FromBuffState) return MakeRef<AttackSource>(*FromBuffState, std::move(attack));
    // A spell that no longer exists cannot be locked, and the result is null as for a source
    // without origin. The outcome is not carried over to the new source.
    if (const auto spell = FromSpellUnit.Lock()) return MakeRef<AttackSource>(*spell, std::move(attack));
    return nullptr;
}

void AttackSource::Describe() {
    using T = AttackSource;
    Class<T>("VizireVA.Zone.Instance.Formula.AttackSource")
        .Constructor<SkillState&, Ref<AttackProp>>()
        .Constructor<BuffState&, Ref<AttackProp>>()
        .Constructor<InstanceSpell&, Ref<AttackProp>>()
        .Field("Attack", &T::Attack)
        .ReadOnly()
        .Field("FromSkill", &T::FromSkill)
        .ReadOnly()
        .Field("FromSpell", &T::FromSpell)
        .ReadOnly()
        .Field("FromBuff", &T::FromBuff)
        .ReadOnly()
        .Field("FromSkillState", &T::FromSkillState)
        .ReadOnly()
        .Field("FromBuffState", &T::FromBuffState)
        .ReadOnly()
        .Field("FromSpellUnit", &T::FromSpellUnit)
        .ReadOnly()
        .Field("OutIsDamage", &T::OutIsDamage)
        .Field("OutIsCrush", &T::OutIsCrush)
        .Field("OutIsCritical", &T::OutIsCritical)
        .Field("OutHasFly", &T::OutHasFly)
        .Field("OutHasKnockDown", &T::OutHasKnockDown)
        .Field("OutKnockDownTimeMS", &T::OutKnockDownTimeMS)
        .Field("OutHitEffect", &T::OutHitEffect)
        .Field("OutWeight", &T::OutWeight)
        .Field("OutHitMove", &T::OutHitMove)
        .Field("OutDamageActionName", &T::OutDamageActionName)
        .Method("Begin", &T::Begin)
        .Method("GenAttackSource", &T::GenAttackSource);
}

}  // namespace tarvex::zone
