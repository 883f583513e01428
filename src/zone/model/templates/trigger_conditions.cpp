/*
 * Decides whether the conditions of a unit trigger hold, and stores and describes them. Each
 * `Holds` works only from the `TriggerFacts` it is given: two conditions check the kind of attack
 * and then roll for chance, the other two compare hit points and use no chance. Which event of the
 * unit leads to a check is not tested in `Holds` but stated by the marks in
 * `DescribeTriggerConditions`.
 */
#include "zone/model/templates/trigger_conditions.h"

#include "core/io/external_fields.h"
#include "core/reflection/describe.h"
#include "core/text/format.h"
#include "core/util/random.h"
#include "zone/model/templates/copying.h"
#include "zone/model/templates/marks.h"

namespace tarvex::zone {

namespace {

// The draw is a whole number and the comparison is strict: 37.5 percent passes on a draw of 37 and
// fails on 38, and 0 percent fails even on a draw of 0.
bool Roll(Random& random, float percent) {
    return static_cast<float>(random.Next(100)) < percent;
}

// An attack by a buff matches `BuffAttack` and `AllAttack` but not `NormalAttack`. With no attack
// kind at all, only `AllAttack` matches, because an empty optional equals none of the values.
bool IsOfType(std::optional<AttackType> attack, AttackType type) {
    using enum AttackType;
    if (type == NormalAttack) return attack == SkillAttack || attack == SpellAttack;
    return type == AllAttack || attack == type;
}

}  // namespace

bool OnAttackTrigger::Holds(const TriggerFacts& facts) const {
    // The kind is tested first so that an attack of the wrong kind draws nothing. Swapping the two
    // would use up random numbers and shift later results from the same generator.
    return IsOfType(facts.attack, AType) && Roll(facts.random, Percent);
}

Ref<AbstractTriggerEvent> OnAttackTrigger::Clone() const {
    return CopyOf(*this);
}

std::string OnAttackTrigger::ToString() const {
    return FormatText("当单位攻击类型为{0}时有{1}%概率", ToValue(AType), Percent);
}

// Stored files spend four bytes on the type, of which only the lowest counts.
void OnAttackTrigger::WriteExternal(IOutputStream& output) const {
    output.Put(static_cast<std::int32_t>(AType), Percent);
}

void OnAttackTrigger::ReadExternal(IInputStream& input) {
    // Masking comes before the range check: a stored 0x0102 becomes 2, `SkillAttack`, while 9 or
    // -1 (255 after the mask) lies beyond the last value and falls back to `AllAttack`.
    const auto stored = static_cast<AttackType>(input.GetS32() & 0xFF);
    AType = stored <= AttackType::AllAttack ? stored : AttackType::AllAttack;
    input.Get(Percent);
}

bool OnDamageTrigger::Holds(const TriggerFacts& facts) const {
    // Damage from a buff, or from no known kind of attack, fails here before any draw.
    return IsOfType(facts.attack, AttackType::NormalAttack) && Roll(facts.random, Percent);
}

Ref<AbstractTriggerEvent> OnDamageTrigger::Clone() const {
    return CopyOf(*this);
}

std::string OnDamageTrigger::ToString() const {
    return FormatText("当单位被攻击有{0}%概率", Percent);
}

TARVEX_EXTERNAL_FIELDS(OnDamageTrigger, Percent)

bool OnDamageHpChanged::Holds(const TriggerFacts& facts) const {
    // The kind of attack plays no part, unlike in `OnDamageTrigger`. With `LESS_THAN` and 100, the
    // condition holds at 99 hit points but not at 100.
    return FormulaHelper::Compare(facts.currentHP, OP, ExpectHP);
}

Ref<AbstractTriggerEvent> OnDamageHpChanged::Clone() const {
    return CopyOf(*this);
}

std::string OnDamageHpChanged::ToString() const {
    return FormatText("当单位被攻击且血量{0}{1}时", FormulaHelper::ToString(OP), ExpectHP);
}

TARVEX_EXTERNAL_FIELDS(OnDamageHpChanged, wire::Enum32(OP), ExpectHP)

bool OnDamageHpPctChanged::Holds(const TriggerFacts& facts) const {
    // Converting to float before dividing keeps the fraction: 30 of 200 gives 15, and 1 of 3 gives
    // about 33.3 and not 33.
    const float percent = static_cast<float>(facts.currentHP) * 100.0f / static_cast<float>(facts.maxHP);
    return FormulaHelper::Compare(percent, OP, ExpectHP_Pct);
}

Ref<AbstractTriggerEvent> OnDamageHpPctChanged::Clone() const {
    return CopyOf(*this);
}

std::string OnDamageHpPctChanged::ToString() const {
    return FormatText("当单位被攻击且血量{0}{1}%时", FormulaHelper::ToString(OP), ExpectHP_Pct);
}

TARVEX_EXTERNAL_FIELDS(OnDamageHpPctChanged, wire::Enum32(OP), ExpectHP_Pct)

void DescribeTriggerConditions() {
    using Events = marks::UnitTriggerEventType;
    Enum<AttackType>("VizireVA.Zone.UnitTriggers.AttackType", {{"NormalAttack", AttackType::NormalAttack},
                                                               {"SpellAttack", AttackType::SpellAttack},
                                                               {"SkillAttack", AttackType::SkillAttack},
                                                               {"BuffAttack", AttackType::BuffAttack},
                                                               {"AllAttack", AttackType::AllAttack}});
    // The `DamageHandler` mark is what ties this condition to the unit being hurt, as `Holds` sees
    // only the hit points.
    Class<OnDamageHpChanged, AbstractTriggerEvent>("VizireVA.Zone.UnitTriggers.OnDamageHpChanged")
        .TypeId(0x4201)
        .Mark(Events{{Events::DamageHandler}})
        .Field("OP", &OnDamageHpChanged::OP)
        .Field("ExpectHP", &OnDamageHpChanged::ExpectHP);
    Class<OnDamageHpPctChanged, AbstractTriggerEvent>("VizireVA.Zone.UnitTriggers.OnDamageHpPctChanged")
        .TypeId(0x4202)
        .Mark(Events{{Events::DamageHandler}})
        .Field("OP", &OnDamageHpPctChanged::OP)
        .Field("ExpectHP_Pct", &OnDamageHpPctChanged::ExpectHP_Pct);
    Class<OnDamageTrigger, AbstractTriggerEvent>("VizireVA.Zone.UnitTriggers.OnDamageTrigger")
        .TypeId(0x4203)
        .Mark(Events{{Events::DamageHandler}})
        .Field("Percent", &OnDamageTrigger::Percent);
    // The one condition here marked for `AttackHandler`: it is looked at when the unit attacks,
    // not when it is hit.
    Class<OnAttackTrigger, AbstractTriggerEvent>("VizireVA.Zone.UnitTriggers.OnAttackTrigger")
        .TypeId(0x4204)
        .Mark(Events{{Events::AttackHandler}})
        .Field("Percent", &OnAttackTrigger::Percent)
        .Field("AType", &OnAttackTrigger::AType);
}

}  // namespace tarvex::zone
