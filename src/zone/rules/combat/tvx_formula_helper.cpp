/*
 * Settles the chances and amounts of a hit: whether it lands, is dodged or strikes critically,
 * what is reflected, how much MP it brings and whether a debuff takes hold. The methods read the
 * units' mMirrorProp and work with rates in ten-thousandths, so 2500 is a quarter. Chance has two
 * sources: Roll for hits, critical strikes and level resistance, and the member random_ behind
 * isHit and IsRateMissDebuff. The singleton also keeps the critical cap and the table of debuff
 * chances; while that table is empty, IsMissDebuff resists nothing.
 */
#include "zone/rules/combat/tvx_formula_helper.h"

#include <algorithm>
#include <span>

#include "core/reflection/describe.h"
#include "core/util/singleton.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/rules/combat/rates.h"
#include "zone/rules/combat/tvx_skill_template.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/records/tip_words.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/tarvex_unit.h"
#include "zone/sim/attack_source.h"

namespace tarvex::battle {
namespace {

/// One stretch of a curve from points of critical strike, or of defence against it, to a rate.
struct CriticalSegment {
    int start;  ///< It holds above this.
    double step;
    double flatness;
    double base;
};
// Each base is the rate that the stretch before it reaches at this start, cut to a whole number,
// so the curve does not jump. At 1300 points the second stretch gives x = 1220 * 0.04 = 48.8 and
// 488000 / 378.8 + 641 = 1929.3, and the third starts from 1929. Changing a stretch means
// recomputing the bases after it.
constexpr CriticalSegment kStrikeCurve[] = {
    {0, 0.06, 70, 0}, {80, 0.04, 330, 641}, {1300, 0.06, 280, 1929}, {2200, 0.06, 70, 3545}, {2400, 0.04, 350, 5008}};
constexpr CriticalSegment kStrikeDefenceCurve[] = {
    {0, 0.06, 180, 0}, {80, 0.04, 860, 259}, {1300, 0.06, 590, 795}, {2200, 0.06, 210, 1633}, {2400, 0.04, 500, 2173}};

/// The chance that a debuff takes on a unit that is 1, 2, 3... levels above the skill.
constexpr int kDebuffChances[] = {9500, 9000, 8500, 8000, 7500, 6500, 5500, 4500, 3500, 2500, 1500, 500};
constexpr int kMaxLevelGap = std::size(kDebuffChances);
/// From this level on, the level at which a skill opens counts towards its own.
constexpr int kLateOpenLevel = 20;

// Uses the last stretch that starts below the points, so the curve must be sorted by rising start;
// points equal to a start still belong to the stretch before. The gain flattens as x grows: 100
// strike points give x = 0.8 and 8000 / 330.8 + 641, about 665.
int CriticalRate(std::span<const CriticalSegment> curve, int points) {
    CriticalSegment segment = curve.front();
    for (const CriticalSegment& next : curve) {
        if (points > next.start) segment = next;
    }
    const double x = (points - segment.start) * segment.step;
    return RoundToInt(x * kFullRate / (x + segment.flatness) + segment.base);
}

// Returns its argument, so that a caller can show the tip and pass the verdict on in one step.
bool ShowMissIf(bool missed, TarvexVirtualUnit& hitter) {
    if (missed) hitter.mUnit->QueueTVXTipsEvent(TVXEvent::EVENT_TIPS_MISS);
    return missed;
}

}  // namespace

TVXFormulaHelper& TVXFormulaHelper::GetInstance() {
    return Singleton<TVXFormulaHelper>::Get();
}

void TVXFormulaHelper::BuffHitRateInit() {
    // The array begins with gap 1, hence the index: gap 1 gets 9500 and gap 12 gets 500.
    // AddBuffHitRate throws for these gaps afterwards.
    for (int gap = 1; gap <= kMaxLevelGap; ++gap) GetInstance().buffHitRate_.Put(gap, kDebuffChances[gap - 1]);
}

int TVXFormulaHelper::Roll() {
    // The generator is new for each roll, so Reseed has no influence here.
    return Random().Next(kFullRate);
}

UnitBattleStatus TVXFormulaHelper::IsMissHit(TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter,
                                             zone::AttackSource*) {
    // Within one force a hit lands without a roll, unless the attacker has the NOCONTROL buff.
    if (attacker.mUnit->Force() == hitter.mUnit->Force() && !attacker.HasNOCONTROLBuff())
        return UnitBattleStatus::eNone;
    const int leastHitRate = TVXSkillTemplateHelper::GetMinHitRateLimit();
    const int roll = Roll();
    // One roll decides both questions, with misses at the top of the range and dodges at the
    // bottom. With a hit rate of 9000 and a dodge rate of 1000, rolls from 0 to 1000 are dodged,
    // 1001 to 9000 land and the rest miss. The floor applies to the hit rate alone, so a high
    // dodge rate can still stop all that would land.
    if (roll > std::max(attacker.mMirrorProp->HitRate, leastHitRate)) return UnitBattleStatus::eMiss;
    return roll <= hitter.mMirrorProp->DodgeRate ? UnitBattleStatus::eDodge : UnitBattleStatus::eNone;
}

bool TVXFormulaHelper::IsCritical(TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter, zone::AttackSource*) {
    const int limit = MaxCritRateLimit();
    const TarvexUnitProperties& striker = *attacker.mMirrorProp;
    const TarvexUnitProperties& victim = *hitter.mMirrorProp;
    const int strike = CriticalRate(kStrikeCurve, striker.CriticalStrike) + striker.CriticalStrikeRate;
    const int defence =
        CriticalRate(kStrikeDefenceCurve, victim.CriticalStrikeDefense) + victim.CriticalStrikeDefenseRate;
    // The cap applies after defence is taken off. 1300 strike points against 100 defence points,
    // with no flat rates, give 1929 - 268 = 1661. A negative difference cannot succeed, as the
    // lowest roll is 0.
    return Roll() <= std::min(strike - defence, limit);
}

int TVXFormulaHelper::GetCriticalDamage(int damage, TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter,
                                        zone::AttackSource*) {
    const int rate = attacker.mMirrorProp->CricalStrikeDamageRate + attacker.mMirrorProp->CricalStrikeDamageAddRate -
                     hitter.mMirrorProp->CricalStrikeDamageReduceRate;
    // The lower bound of a full rate keeps damage reduction from making a critical strike weaker
    // than a plain one.
    return ShareOf(damage, std::max(rate, kFullRate));
}

int TVXFormulaHelper::MaxCritRateLimit() {
    // A negative value means not asked yet. The fallback for a failed script call is kept like a
    // real answer.
    if (maxCritRateLimit_ < 0) maxCritRateLimit_ = TVXSkillTemplateHelper::GetMaxCritRateLimit();
    return maxCritRateLimit_;
}

int TVXFormulaHelper::GetUnitAttckAddMP(TarvexVirtualUnit& attacker) {
    const TarvexUnitProperties& prop = *attacker.mMirrorProp;
    return prop.IsLaunchSkillAwardMP ? prop.MPExtra + TarvexVirtualUnit::NORMAL_ATTACK_MP : 0;
}

int TVXFormulaHelper::GetUnitHitedAddMP(TarvexVirtualUnit& hitter, int damage) {
    if (damage == 0) return 0;
    // Single precision rounds the factor and the quotient, but nothing between them.
    const double reference = double{TarvexVirtualUnit::HIT_COEFFICIENT_2} * hitter.mUnit->MaxHP();
    const double share = DivideOrZero(damage * TarvexVirtualUnit::HIT_COEFFICIENT_1, reference);
    return ToInt(static_cast<float>(share)) + TarvexVirtualUnit::NORMAL_HIT_MP;
}

int TVXFormulaHelper::GetKillRewardMP(TarvexVirtualUnit& attacker) {
    const TarvexUnitProperties& prop = *attacker.mMirrorProp;
    return prop.IsLaunchSkillAwardMP ? prop.KillRewardMP + TarvexVirtualUnit::KILL_REWARD_MP : 0;
}

void TVXFormulaHelper::CalIronMaidenDamage(int damage, TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter,
                                           zone::AttackSource& source) {
    const int rate = hitter.mMirrorProp->ReboundPhyAtt;
    // Damage from buffs and magic is not reflected.
    if (source.FromBuff || AttackPropertiesOf(source).attackPropType == TarvexAttackPropType::MAGIC || rate < 1) return;
    const int reflected = ShareOf(damage, rate);
    if (reflected < 1) return;

    attacker.mUnit->ReduceHP(reflected, attacker.mUnit);
    hitter.mUnit->QueueTVXTipsEvent(TVXEvent::EVENT_TIPS_IRONMAIDENDAMAGE);
    attacker.mUnit->SendValidateReflectHPEvent(reflected, damage, rate);
    attacker.mUnit->SendValidateUniqueHPChangeEvent(HPChange::Rebound, -reflected);
    TVXLogger::Trace(attacker.Name(), " 受单位 ", hitter.Name(), " 反伤效果影响扣血 = ", reflected);
}

bool TVXFormulaHelper::IsMissDebuff(TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter,
                                    zone::AttackSource& source) {
    const int openLevel = attacker.mMirrorProp->GetSkillOpenLv(source);
    // A skill that opens at level 30 and has level 5 counts as 35, but one that opens at 10 counts
    // as 5.
    const int skillLevel = attacker.mMirrorProp->GetSkillLv(source) + (openLevel >= kLateOpenLevel ? openLevel : 0);
    if (skillLevel >= hitter.mUnit->Level()) return false;
    // The gap is at least 1 here, and gaps beyond 12 use the entry for 12. Skill level 35 against
    // unit level 38 finds 9000, so rolls from 9001 up resist. Without an entry the debuff takes
    // hold.
    const int* chance = buffHitRate_.Find(std::min(hitter.mUnit->Level() - skillLevel, kMaxLevelGap));
    return ShowMissIf(chance && Roll() > *chance, hitter);
}

bool TVXFormulaHelper::IsRateMissDebuff(TarvexVirtualUnit&, TarvexVirtualUnit& hitter, zone::AttackSource*,
                                        int missBuffRate) {
    // This draw runs from 0 to 10000, so a rate of 10000 is certain to resist.
    return ShowMissIf(isHit(missBuffRate, kFullRate), hitter);
}

void TVXFormulaHelper::Describe() {
    using T = TVXFormulaHelper;
    Class<T>("TarvexCommon.Plugin.TVXFormulaHelper")
        .Abstract()
        .StaticMethod("GetInstance", &T::GetInstance)
        .StaticMethod("Init", &T::Init)
        .StaticMethod("BuffHitRateInit", &T::BuffHitRateInit)
        .StaticMethod("AddBuffHitRate", &T::AddBuffHitRate)
        .StaticProperty("DataRoot", &T::DataRoot)
        .Property("MaxCritRateLimit", &T::MaxCritRateLimit)
        .Method("IsMissHit", &T::IsMissHit)
        .Method("IsCritical", &T::IsCritical)
        .Method("GetCriticalDamage", &T::GetCriticalDamage)
        .Method("GetUnitAttckAddMP", &T::GetUnitAttckAddMP)
        .Method("GetUnitHitedAddMP", &T::GetUnitHitedAddMP)
        .Method("GetKillRewardMP", &T::GetKillRewardMP)
        .Method("CalIronMaidenDamage", &T::CalIronMaidenDamage)
        .Method("IsMissDebuff", &T::IsMissDebuff)
        .Method("IsRateMissDebuff", &T::IsRateMissDebuff)
        .Method("isHit", &T::isHit);
}

}  // namespace tarvex::battle
