/*
 * Carries a normal attack from the hit roll to the final damage and supplies its steps as static
 * helpers. OnHit asks TVXFormulaHelper whether the attack lands, computes the raw damage, applies
 * a critical strike and then buffs, and afterwards settles life steal, reflection, MP steal, tips
 * and the HP lock. The attack source carries results outward through OutIsDamage and
 * OutIsCritical. The limits come from a battle script, with fixed fallbacks when a call fails, and
 * the minimum hit rate is kept in a singleton shared by all callers.
 */
#include "zone/rules/combat/tvx_skill_template.h"

#include "core/reflection/describe.h"
#include "core/util/singleton.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/named_template.h"
#include "zone/model/template_manager.h"
#include "zone/rules/combat/rates.h"
#include "zone/rules/combat/tvx_formula_helper.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/records/tip_words.h"
#include "zone/rules/scripts/battle_script.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/tarvex_unit.h"
#include "zone/sim/attack_source.h"

namespace tarvex::battle {
namespace {

constexpr float kNormalAttackFactor = 0.75f;
constexpr const char* kLimitsScript = "skillTemplate";
constexpr int kFallbackMinHitRate = 2500;
constexpr int kFallbackCap = 6600;

struct KnownLimits {
    // A full rate stands for a limit not read yet; see GetMinHitRateLimit.
    int minHitRate = kFullRate;
};

void LogFailure(const char* function, const Exception& error) {
    TVXLogger::GetInstance().LogError(TVXLogger::Join("lua skillTemplate ", function, " call ", error.what()));
}

int ReadLimit(const char* function, int fallback) {
    try {
        // Truncate is inside the try as well, so a result it rejects with an Exception leads to
        // the fallback just like a failed call.
        return BattleScript::Truncate(BattleScript(kLimitsScript).Call(function));
    } catch (const Exception& error) {
        LogFailure(function, error);
        return fallback;
    }
}

/// Despite its name, the script's function says which skills are *not* made critical by force.
bool VetoesForcedCritical(int skillID) {
    constexpr const char* kFunction = "GenMustCrit";
    try {
        const Value veto = BattleScript(kLimitsScript).Call(kFunction, {skillID});
        // Null is ruled out before the type is asked for. Throwing here sends a result of the
        // wrong type down the same path as a failed call: it is logged and counts as no veto, so a
        // forced critical strike goes ahead.
        if (veto.IsNull() || veto.GetType().Kind() != TypeKind::Boolean) {
            throw InvalidCastException("The script's result is not a boolean");
        }
        return veto.Boolean();
    } catch (const Exception& error) {
        LogFailure(kFunction, error);
        return false;
    }
}

}  // namespace

// The hitter comes first here and in CalCriticalDamage, but the attacker comes first in
// GetSkillDamage and most formulas. Both have the same type, so the compiler will not notice a
// swap.
int TVXSkillTemplate_NormalAttack::OnHit(TarvexVirtualUnit& hitter, TarvexVirtualUnit& attacker,
                                         zone::AttackSource& source) {
    using Steps = TVXSkillTemplateHelper;
    TVXFormulaHelper& formulas = TVXFormulaHelper::GetInstance();

    if (const auto status = formulas.IsMissHit(attacker, hitter, &source); status != UnitBattleStatus::eNone) {
        if (status == UnitBattleStatus::eDodge) {
            hitter.mUnit->QueueTVXTipsEvent(TVXEvent::EVENT_TIPS_DODEG);
        } else {
            attacker.mUnit->QueueTVXTipsEvent(TVXEvent::EVENT_TIPS_MISS);
        }
        // An attack that does not land ends here, before any stealing, reflection or MP for the
        // hitter.
        source.OutIsDamage = false;
        return 0;
    }

    int raw = GetSkillDamage(attacker, hitter, source);
    // Zero damage skips the critical roll and its script call, and leaves OutIsCritical untouched.
    if (raw != 0) raw = ToInt(Steps::CalCriticalDamage(Single(raw), hitter, attacker, source));
    const auto [damage, status] = hitter.CalBuffEffect(attacker, source, raw);

    // Life is stolen from the attacker's might, however little of it got through.
    Steps::AttckAbsorbHPCheck(source, attacker, attacker.mMirrorProp->PhysicsAttack);
    // Reflection works from the damage after critical strike and buffs, but before the HP lock
    // below.
    formulas.CalIronMaidenDamage(damage, attacker, hitter, source);
    // MP is stolen before SendTipsAndMP awards the hitter's MP for this hit, so that award cannot
    // be part of the loot.
    Steps::AttackStealMPCheck(&source, attacker, hitter, damage);
    Steps::SendTipsAndMP(status, damage, hitter, &attacker, &source);
    // The lock changes just the returned damage; the steps above have already used the unlocked
    // amount.
    return ToInt(hitter.CalHPLockEffect(damage));
}

int TVXSkillTemplate_NormalAttack::GetSkillDamage(TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter,
                                                  zone::AttackSource&) {
    // A physical damage of 200 becomes 150.
    return ToInt(Single(hitter.GetPhyDamage(attacker.mMirrorProp->PhysicsAttack, attacker, hitter)) *
                 kNormalAttackFactor);
}

TVXSkillTemplateManager& TVXSkillTemplateManager::GetInstance() {
    return Singleton<TVXSkillTemplateManager>::Get();
}

void TVXSkillTemplateManager::AddSkillTemplate(Ref<TVXSkillTemplate> skillTemplate) {
    if (!skillTemplate) return;
    // The id is read before the pointer is moved into the map, because the order in which
    // arguments are evaluated is not fixed.
    const int id = skillTemplate->GetID();
    if (!templates_.ContainsKey(id)) templates_.Add(id, std::move(skillTemplate));
}

float TVXSkillTemplateHelper::CalCriticalDamage(float damage, TarvexVirtualUnit& hitter, TarvexVirtualUnit& attacker,
                                                zone::AttackSource& source) {
    TVXFormulaHelper& formulas = TVXFormulaHelper::GetInstance();
    const bool rolled = formulas.IsCritical(attacker, hitter, &source);
    const bool vetoed = VetoesForcedCritical(AttackPropertiesOf(source).fromSkillID);
    // A strike is critical if the roll succeeds, or if the attacker must crit and the script has
    // no veto. The veto does not undo a successful roll. The script is asked even when its answer
    // cannot matter, so it runs for each call. mustCritNextAction is read but not cleared here.
    if (!rolled && (vetoed || !attacker.mMirrorProp->mustCritNextAction)) return damage;
    source.OutIsCritical = true;
    return Single(formulas.GetCriticalDamage(ToInt(damage), attacker, hitter, &source));
}

void TVXSkillTemplateHelper::AttckAbsorbHPCheck(zone::AttackSource& source, TarvexVirtualUnit& attacker, int damage) {
    const int rate = attacker.mMirrorProp->AbsorbHP;
    if (rate < 1 || AttackPropertiesOf(source).attackPropType == TarvexAttackPropType::MAGIC) return;
    // The caller chooses the base: OnHit passes the attacker's PhysicsAttack, not the damage
    // dealt. With 400 and a rate of 500, the gain is 20.
    const int gain = ShareOf(damage, rate);
    if (gain <= 0) return;

    TarvexUnit& unit = *attacker.mUnit;
    unit.AddHP(gain);
    unit.QueueTVXFloatingNumberEvent(gain);
    unit.SendValidateAbsorbHPEvent(gain, damage, rate);
    unit.SendValidateUniqueHPChangeEvent(HPChange::Absorb, gain);
}

void TVXSkillTemplateHelper::AttackStealMPCheck(zone::AttackSource*, TarvexVirtualUnit& attacker,
                                                TarvexVirtualUnit& hitter, int) {
    if (attacker.mMirrorProp->StealMP <= 0) return;
    TarvexUnit& victim = *hitter.mUnit;
    TarvexUnit& thief = *attacker.mUnit;
    // The theft is limited to what the victim has: 30 MP against a StealMP of 50 yields 30. The
    // same amount is taken and given, so the total is unchanged by this step. A victim with no MP
    // still causes the events, with an amount of 0.
    const int stolen = std::min(victim.CurrentMP(), attacker.mMirrorProp->StealMP);

    victim.AddMP(-stolen);
    victim.SendValidateUniqueMPChangeEvent(MPChange::Steal, -stolen);
    victim.QueueTVXMPChangeEvent(-stolen);
    thief.AddMP(stolen);
    thief.QueueTVXMPChangeEvent(stolen);
    thief.SendValidateUniqueMPChangeEvent(MPChange::Steal, stolen);
}

void TVXSkillTemplateHelper::SendTipsAndMP(UnitBattleStatus status, int damage, TarvexVirtualUnit& hitter,
                                           TarvexVirtualUnit*, zone::AttackSource*) {
    TarvexUnit& victim = *hitter.mUnit;
    if (status == UnitBattleStatus::eImmunity) {
        victim.QueueTVXTipsEvent(TVXEvent::EVENT_TIPS_IMMUNITY);
    } else if (status == UnitBattleStatus::eABSORB) {
        victim.QueueTVXTipsEvent(TVXEvent::EVENT_TIPS_ABSORB);
    } else if (status == UnitBattleStatus::eHitAble && damage > 0) {
        const int rage = TVXFormulaHelper::GetInstance().GetUnitHitedAddMP(hitter, damage);
        victim.AddMP(rage);
        victim.SendValidateUniqueMPChangeEvent(MPChange::Hit, rage);
    }
}

Ref<zone::UnitInfo> TVXSkillTemplateHelper::GetUnitInfoByID(int id) {
    const Ref<zone::EditorTemplates>& dataRoot = TVXFormulaHelper::DataRoot();
    // The data root is null until TVXFormulaHelper::Init has supplied one.
    if (!dataRoot) return nullptr;
    const auto info = zone::NamedTemplate<zone::UnitInfo>(*dataRoot->Templates(), id, "A battle script");
    // The caller gets a clone, so changing it does not alter the loaded template.
    return info ? info->Clone() : nullptr;
}

int TVXSkillTemplateHelper::GetMinHitRateLimit() {
    // The script is asked while the stored rate is 10000 or more. A lower answer is stored, and so
    // is the fallback of 2500, so a failed call is not repeated. An answer of 10000 or more is
    // asked for again next time. Setting MinHitRate beforehand to a lower value bypasses the
    // script, and setting it to 10000 forces a new reading.
    if (MinHitRate() >= kFullRate) SetMinHitRate(ReadLimit("GetMinHitRateLimit", kFallbackMinHitRate));
    return MinHitRate();
}

int TVXSkillTemplateHelper::GetMaxCritRateLimit() {
    // Nothing is stored here; TVXFormulaHelper::MaxCritRateLimit keeps the answer for critical
    // rolls.
    return ReadLimit("GetMaxCritRateLimit", kFallbackCap);
}

int TVXSkillTemplateHelper::GetMaxArmorLimit() {
    // This limit and the one for resistance ask the script on each call.
    return ReadLimit("GetMaxArmorLimit", kFallbackCap);
}

int TVXSkillTemplateHelper::GetMaxResistLimit() {
    return ReadLimit("GetMaxResistLimit", kFallbackCap);
}

int TVXSkillTemplateHelper::MinHitRate() {
    return Singleton<KnownLimits>::Get().minHitRate;
}

void TVXSkillTemplateHelper::SetMinHitRate(int rate) {
    Singleton<KnownLimits>::Get().minHitRate = rate;
}

void TVXSkillTemplateHelper::Describe() {
    using T = TVXSkillTemplateHelper;
    Class<T>("TarvexCommon.Plugin.TVXSkillTemplateHelper")
        .StaticMethod("CalCriticalDamage", &T::CalCriticalDamage)
        .StaticMethod("SendTipsAndMP", &T::SendTipsAndMP)
        .StaticMethod("AttckAbsorbHPCheck", &T::AttckAbsorbHPCheck)
        .StaticMethod("AttackStealMPCheck", &T::AttackStealMPCheck)
        .StaticMethod("GetUnitInfoByID", &T::GetUnitInfoByID)
        .StaticMethod("GetMaxArmorLimit", &T::GetMaxArmorLimit)
        .StaticMethod("GetMaxResistLimit", &T::GetMaxResistLimit)
        .StaticMethod("GetMaxCritRateLimit", &T::GetMaxCritRateLimit)
        .StaticMethod("GetMinHitRateLimit", &T::GetMinHitRateLimit)
        .StaticProperty("MinHitRate", &T::MinHitRate, &T::SetMinHitRate);
}

}  // namespace tarvex::battle
