// What a hit does to a unit. `OnHit` is the whole road; skill scripts call the steps that follow it.

#include <algorithm>

#include "zone/model/templates/buff_template.h"
#include "zone/model/templates/spell_template.h"
#include "zone/rules/buffs/damage_buffs.h"
#include "zone/rules/combat/rates.h"
#include "zone/rules/combat/tvx_formula_helper.h"
#include "zone/rules/combat/tvx_skill_template.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/records/tip_words.h"
#include "zone/rules/scripts/battle_script.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/tarvex_unit.h"
#include "zone/sim/attack_source.h"

namespace tarvex::battle {
namespace {

/// One stretch of the curve from armour or resistance to the rate of damage warded off.
struct DefenceSegment {
    int start;  ///< It holds above this.
    // The larger it is, the slower the rise. Half of kWhole is added where x equals it: at 100
    // that takes x = 100, or 2500 points above start.
    float flatness;
    // The rate at the segment's start, where x is 0 and the fraction adds nothing.
    float base;
};
// Must stay sorted by start, because DefenceEffect keeps the last entry that starts below the
// defence. A defence of 3000 passes 0, 140 and 2800 and so uses the third.
constexpr DefenceSegment kDefenceCurve[] = {{0, 100, 0},       {140, 850, 530},   {2800, 195, 1642},
                                            {3200, 950, 2400}, {4300, 180, 2842}, {4800, 1150, 3842},
                                            {6200, 180, 4306}, {6600, 1150, 5122}};
constexpr float kDefenceStep = 0.04f;
constexpr float kWhole = TarvexVirtualUnit::PERPER;

// The result is in parts of kWhole. It has an upper limit but no lower one: a pierced rate above
// curve and bonus makes it negative, and DamageAfterDefence then yields more than it would with no
// defence.
float DefenceEffect(int defence, int bonusRate, int piercedRate, int limit) {
    defence = std::max(0, defence);
    DefenceSegment segment = kDefenceCurve[0];
    for (const DefenceSegment& next : kDefenceCurve) {
        // The bound is strict, so 140 still belongs to the first segment and 141 to the second. At
        // 0 none matches and the preset first segment gives a curve of 0.
        if (defence > next.start) segment = next;
    }
    // A defence of 100 gives x = 4, and the curve is 4 / 104 of kWhole, about 3.8 percent.
    const float x = Single(defence - segment.start) * kDefenceStep;
    const float curve = x * kWhole / (x + segment.flatness) + segment.base;
    return std::min(curve + Single(bonusRate) - Single(piercedRate), Single(limit));
}

int DamageAfterDefence(const char* logPattern, int power, float effect, int hurtRate) {
    // An effect of a quarter of kWhole leaves 150 of a power of 200, before the hurt factor.
    // Conversion to int comes last, so no fraction is lost between the steps.
    const int damage = ToInt(Single(power) * (kWhole - effect) / kWhole * Factor(hurtRate));
    if (TVXLogger::LogEnable()) {
        TVXLogger::GetInstance().Log(logPattern, power, kWhole, effect, kWhole, Factor(hurtRate), damage);
    }
    return damage;
}

// A source with neither skill nor spell counts as not cast on allies.
bool IsCastOnAllies(const zone::AttackSource& source) {
    constexpr auto kAllies = zone::SkillTemplate::CastTarget::Alias;
    return (source.FromSkill && source.FromSkill->ExpectTarget == kAllies) ||
           (source.FromSpell && source.FromSpell->ExpectTarget == kAllies);
}

// ImmuneDamage lets results of 0 or less pass, while eINVINCIBLE and the two typed immunities void
// whatever comes. eIMC has no part here, since it refuses debuffs and not damage.
bool GivesImmunity(TarvexBuffType type, TarvexAttackPropType attackType, int damage) {
    switch (type) {
        case TarvexBuffType::eINVINCIBLE: return true;
        case TarvexBuffType::ImmuneDamage: return damage > 0;
        case TarvexBuffType::eIMP: return attackType == TarvexAttackPropType::PHYSICAL;
        case TarvexBuffType::eIMM: return attackType == TarvexAttackPropType::MAGIC;
        default: return false;
    }
}

}  // namespace

int TarvexVirtualUnit::OnHit(TarvexVirtualUnit& attacker, zone::AttackSource& source) {
    // Comes before the isDamage check, so the extra script runs even for an attack that deals no
    // damage.
    ExtraAttack(attacker, source);
    if (!AttackPropertiesOf(source).isDamage) {
        TVXLogger::Trace("OnHit called.not is damage:", attacker.Name());
        return 0;
    }

    const auto record = MakeRef<TVXValidateHitHPEvent>();
    record->attackUnitID = attacker.mUnit->ID();
    int damage = RawDamage(attacker, source, *record);
    // A result of 0 or less skips the scaling, so the damage rates do not alter it.
    if (damage >= 1) damage = ScaleDamage(damage, attacker);

    // The records carry the full damage even where the steps below cancel it.
    record->damage = damage;
    mUnit->SendValidateHitHPEvent(record);
    // The change is signed from the unit's side: 30 damage is sent as -30.
    mUnit->SendValidateUniqueHPChangeEvent(HPChange::Hit, -damage);
    if (damage >= 1 && attacker.hasInvincibleBuff) attacker.mMirrorProp->InvincibleAttackDamage += damage;

    if (IsLockHP) {
        TVXLogger::Trace("OnHit called.is lock hp. no damage:", attacker.Name());
        return 0;
    }
    // With a listener set, the fatal hit is left to it and 0 is returned. The amount has to be
    // stored in the source before the call.
    if (OnFatalDeadHit && damage > mUnit->CurrentHP()) {
        source.Attack->Attack = damage;  // This is where the listeners' scripts read it.
        OnFatalDeadHit(attacker, source);
        return 0;
    }
    TVXLogger::Trace("OnHit called.total damage point:", damage);
    return damage;
}

void TarvexVirtualUnit::ExtraAttack(TarvexVirtualUnit& attacker, zone::AttackSource& source) {
    const TarvexAttackProperties& attack = AttackPropertiesOf(source);
    const int skillID = attack.fromSkillID;
    if (skillID == 0 || attack.buffFunctionName.empty()) return;
    // A buffFunctionName of "Burn" with skill 12 calls Burn_12 in the script of skill 12.
    const std::string function = attack.buffFunctionName + "_" + std::to_string(skillID);
    const BattleScript script(skillID);
    if (!script) return;
    try {
        // The attacker is the first argument here and this unit the second, the reverse of the OH_
        // functions in ParseFromSkill. A null result is fine and merely goes unlogged.
        if (!script.Call(function, {&attacker, this, &source}).IsNull()) {
            TVXLogger::GetInstance().Log("lua脚本{0}调用其函数{1}成功.", skillID, function);
        }
    } catch (const Exception& error) {
        TVXLogger::GetInstance().LogError("lua脚本调用其函数出错{0}.", error.what());
    }
}

int TarvexVirtualUnit::RawDamage(TarvexVirtualUnit& attacker, zone::AttackSource& source,
                                 TVXValidateHitHPEvent& hitHP) {
    if (!TVXTestHelper::GetInstance().UseLuaFunction()) return UseBackUPTemplate(attacker, source, hitHP);
    // A source with both a skill and a buff is treated as a skill. One with neither goes the same
    // way, where skill id 0 leads to the normal attack.
    if (source.FromSkill || !source.FromBuff) return ParseFromSkill(attacker, source, hitHP);
    return ParseFromBuff(attacker, source, hitHP);
}

// Skill id 0, a script that cannot be had and a script that throws all end in the normal attack. A
// script that returns null counts as a hit of 0 and does not fall back.
int TarvexVirtualUnit::ParseFromSkill(TarvexVirtualUnit& attacker, zone::AttackSource& source,
                                      TVXValidateHitHPEvent& hitHP) {
    const int skillID = AttackPropertiesOf(source).fromSkillID;
    if (skillID == 0) {
        // Written into the source because CalBuffEffect later reads the type from there to judge
        // immunities and shields.
        AttackPropertiesOf(source).attackPropType = TarvexAttackPropType::PHYSICAL;
    } else if (const BattleScript script(skillID); script) {
        try {
            const Value result = script.Call("OH_" + std::to_string(skillID), {this, &attacker, &source});
            const int damage = result.IsNull() ? 0 : BattleScript::Truncate(result);
            // Marked after the script has succeeded, so a hit that falls back after an error is
            // recorded as a normal one and not as both.
            hitHP.SetIsSkill(true);
            hitHP.attackSkillID = skillID;
            TVXLogger::Trace("技能 = ", skillID, "造成效果 = ", damage);
            return damage;
        } catch (const Exception& error) {
            TVXLogger::GetInstance().LogError(TVXLogger::Join(skillID, " 技能OnHit出错: ", error.what()));
        }
    }
    return UseBackUPTemplate(attacker, source, hitHP);
}

int TarvexVirtualUnit::ParseFromBuff(TarvexVirtualUnit& attacker, zone::AttackSource& source,
                                     TVXValidateHitHPEvent& hitHP) {
    const int buffID = source.FromBuff->ID;
    hitHP.SetIsBuff(true);
    hitHP.attackBuffID = buffID;

    // The unit's own buff, which may be a halo's copy, takes precedence over a halo it gives off
    // under the same id. If neither is held any more, the hit does nothing.
    const Ref<TVXBuffBase> kind = IsContainBuff(buffID) ? buffs_.Get(buffID) : halos_.Get(buffID);
    if (!kind) return 0;
    const bool isDebuff = kind->mProp->IsDebuff;
    const int raw = kind->OnHit(*this, attacker, source);
    // Buffs that are not debuffs skip immunities, shields and the HP lock.
    if (!isDebuff) return raw;
    const int damage = CalBuffEffect(attacker, source, raw).damage;
    // The lock comes last because it must judge what shields and immunities have left, not the raw
    // hit.
    return damage > 0 ? ToInt(CalHPLockEffect(damage)) : damage;
}

int TarvexVirtualUnit::UseBackUPTemplate(TarvexVirtualUnit& attacker, zone::AttackSource& source,
                                         TVXValidateHitHPEvent& hitHP) {
    hitHP.SetIsNormal(true);
    const auto normalAttack =
        TVXSkillTemplateManager::GetInstance().GetSkillTemplate(TVXSkillTemplate_NormalAttack::kID);
    return normalAttack->OnHit(*this, attacker, source);
}

int TarvexVirtualUnit::ScaleDamage(int damage, const TarvexVirtualUnit& attacker) const {
    // dmgPoro is a percentage read from the unit being hit: 10 turns 200 into 220. That sum is
    // then multiplied by one plus the attacker's bonus less this unit's reduction.
    const int extra = RoundToInt(Single(damage) * (Single(mMirrorProp->dmgPoro) / 100));
    const int rate = attacker.mMirrorProp->ExtraAddDamage - mMirrorProp->ExtraReduceDamage;
    return ToInt(Single(damage + extra) * (Factor(rate) + 1));
}

// The buffs act in map order, each on what the one before has left: if a shield lets 30 of 100
// through, the next buff works on 30. Shields are used up on the way, so calling it twice for one
// hit charges them twice.
MitigatedDamage TarvexVirtualUnit::CalBuffEffect(TarvexVirtualUnit& attacker, zone::AttackSource& source,
                                                 int finalDamage) {
    MitigatedDamage hit{finalDamage, UnitBattleStatus::eHitAble};
    if (IsCastOnAllies(source)) return hit;
    // The walk still takes place, so scripted buffs get their turn even with 0 damage.
    if (!mUnit->isHitAble()) hit = {0, UnitBattleStatus::eNone};

    const TarvexAttackPropType attackType = AttackPropertiesOf(source).attackPropType;
    for (const Ref<TVXBuffBase>& kind : buffs_.Values()) {
        if (buffs_.Get(kind->mTemplateID) != kind) continue;  // A script has ended it meanwhile.
        if (GivesImmunity(kind->mProp->BuffType, attackType, hit.damage)) {
            hit = {0, UnitBattleStatus::eImmunity};
        } else if (auto* shield = dynamic_cast<ShieldBuff*>(kind.get()); shield && shield->Absorbs(attackType)) {
            hit.damage = shield->AbsorbDamage(hit.damage, *this);
            if (hit.damage < 1) hit.status = UnitBattleStatus::eABSORB;
        } else if (auto* scripted = dynamic_cast<TVXBuff_EXPAND*>(kind.get())) {
            hit.damage = scripted->CalDamage(hit.damage, attacker, *this, source);
        }
    }
    // Removals queued during the walk are carried out here, when it no longer depends on the
    // buffs.
    SettleBuffRemoveList();
    SettleHitReaction(source, hit.damage);
    return hit;
}

void TarvexVirtualUnit::SettleHitReaction(zone::AttackSource& source, int damage) {
    // Being thrown, knocked down or pushed shows the reaction regardless of the damage left.
    if (source.OutHasFly || source.OutHasKnockDown || source.OutHitMove) {
        source.OutIsDamage = true;
        hitReactionGuard_.StartCount();
        return;
    }
    // On this path OutIsDamage can be cleared but not set, so a source that came without it shows
    // no reaction.
    if (damage < 1 || mUnit->IsLaunchingSkill() || !hitReactionGuard_.GetStatus()) source.OutIsDamage = false;
    if (source.OutIsDamage && mUnit->CurrentActionStatus() == zone::UnitActionStatus::Move) {
        hitReactionGuard_.StartCount();
    }
}

float TarvexVirtualUnit::CalHPLockEffect(int finalDamage) {
    // With 80 HP, a hit of 79 passes unchanged and leaves 1, while a hit of 80 meets the lock.
    if (finalDamage <= 0 || finalDamage < mUnit->CurrentHP() || !FindBuff(TarvexBuffType::eHPLOCK)) {
        return Single(finalDamage);
    }
    // HP is set directly, so 0 must be returned; otherwise the caller would take the hit from the
    // last point as well.
    mUnit->SetCurrentHP(1);
    mUnit->QueueTVXTipsEvent(TVXEvent::EVENT_TIPS_LOCKHP);
    mUnit->SendValidateLockHPEvent(1);
    mUnit->SendValidateUniqueHPChangeEvent(HPChange::Lock, 1);
    return 0;
}

void TarvexVirtualUnit::OnUnitDead(zone::InstanceUnit& killer) {
    const int chance = mMirrorProp->DeadAwardMP;
    // The chance is the dead unit's own: a roll up to and including it pays. A killer with the
    // same info id as the dead unit earns nothing.
    if (killer.Info()->ID == mInfo->ID || chance < 1 || TVXFormulaHelper::Roll() > chance) return;

    // From here on the killer must be a TarvexUnit with a battle state, as Require insists on
    // both.
    TarvexUnit& winner = Require(dynamic_cast<TarvexUnit*>(&killer));
    const int reward = TVXFormulaHelper::GetInstance().GetKillRewardMP(Require(winner.GetVirtual()));
    if (reward == 0) return;
    TVXLogger::Trace(Name(), " 死亡 ", killer.Info()->Name, "奖励怒气", reward);
    winner.AddMP(reward);
    winner.QueueTVXMPChangeEvent(reward);
    winner.SendValidateUniqueMPChangeEvent(MPChange::KillReward, reward);
}

// The defence is that of hitter and the piercing that of attacker. This unit lends no more than
// the armour limit, so the object it is called on hardly matters.
int TarvexVirtualUnit::GetPhyDamage(int power, TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter) {
    const float effect = GetPhyArmorEffect(hitter, attacker);
    return DamageAfterDefence(PHY_DAMAGE, power, effect, attacker.mMirrorProp->hurtPoro);
}

int TarvexVirtualUnit::GetMagicDamage(int magic, TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter) {
    const float effect = GetMagicResistEffect(hitter, attacker);
    return DamageAfterDefence(MAGIC_DAMAGE, magic, effect, attacker.mMirrorProp->magicHurtPoro);
}

int TarvexVirtualUnit::GetRecValue(int effectValue, TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter) {
    const TarvexUnitProperties& healer = *attacker.mMirrorProp;
    // CureAllAddRate is a bonus on top of the whole, so 0 leaves the value as it is. curePoro
    // comes from the healer and healPoro from the receiver, both as plain factors.
    return ToInt(Single(effectValue) * ((Single(healer.CureAllAddRate) + PERPER) / PERPER) * Factor(healer.curePoro) *
                 Factor(hitter.mMirrorProp->healPoro));
}

float TarvexVirtualUnit::GetPhyArmorEffect(TarvexVirtualUnit& b, TarvexVirtualUnit& attacker) {
    const int limit = MaxArmorLimit();
    return DefenceEffect(b.mMirrorProp->PhysicsDefense, b.mMirrorProp->defPoro,
                         attacker.mMirrorProp->ReducePhysicsDefense, limit);
}

float TarvexVirtualUnit::GetMagicResistEffect(TarvexVirtualUnit& b, TarvexVirtualUnit& attacker) {
    const int limit = MaxResistLimit();
    return DefenceEffect(b.mMirrorProp->MagicDefence, b.mMirrorProp->magicDefPoro,
                         attacker.mMirrorProp->ReduceMagicDefense, limit);
}

int TarvexVirtualUnit::MaxArmorLimit() {
    // Read at first use and then kept, so a later change of the configured limit does not reach
    // this unit.
    if (maxArmorLimit_ == kNotRead) maxArmorLimit_ = TVXSkillTemplateHelper::GetMaxArmorLimit();
    return maxArmorLimit_;
}

int TarvexVirtualUnit::MaxResistLimit() {
    if (maxResistLimit_ == kNotRead) maxResistLimit_ = TVXSkillTemplateHelper::GetMaxResistLimit();
    return maxResistLimit_;
}

}  // namespace tarvex::battle
