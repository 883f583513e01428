#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "core/io/externalizable.h"
#include "core/util/formula_helper.h"

namespace tarvex {
class Random;
}

namespace tarvex::zone {

class AttackSource;
class InstanceUnit;

/// Which attacks count. Skills and spells both count as a `NormalAttack`.
enum class AttackType : std::uint8_t { NormalAttack, SpellAttack, SkillAttack, BuffAttack, AllAttack };

/// All that a condition may know of the unit that just dealt or took an attack.
struct TriggerFacts {
    std::optional<AttackType> attack;  ///< By a skill, a spell, a buff or nothing of these.
    int currentHP;
    int maxHP;
    Random& random;
};

/// One condition of a `UnitTriggerTemplate`. Its class is marked with the `marks::UnitTriggerEventType` it reacts to.
class AbstractTriggerEvent : public IExternalizable {
public:
    /// `Holds` for the unit as it stands, with the dice of its zone.
    bool Test(InstanceUnit& unit, const AttackSource& source) const;

    /// Draws from the generator only when nothing but chance is left to decide.
    virtual bool Holds(const TriggerFacts& facts) const = 0;
    virtual Ref<AbstractTriggerEvent> Clone() const = 0;

    static void Describe();
};

/// By chance, when the unit attacks.
class OnAttackTrigger : public AbstractTriggerEvent {
public:
    float Percent = 50;
    AttackType AType = AttackType::AllAttack;

    bool Holds(const TriggerFacts& facts) const override;
    Ref<AbstractTriggerEvent> Clone() const override;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
};

/// By chance, when a skill or spell hurts the unit.
class OnDamageTrigger : public AbstractTriggerEvent {
public:
    float Percent = 50;

    bool Holds(const TriggerFacts& facts) const override;
    Ref<AbstractTriggerEvent> Clone() const override;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
};

/// When the unit is hurt and its hit points compare as asked.
class OnDamageHpChanged : public AbstractTriggerEvent {
public:
    NumericComparisonOP OP = NumericComparisonOP::LESS_THAN;
    int ExpectHP = 0;

    bool Holds(const TriggerFacts& facts) const override;
    Ref<AbstractTriggerEvent> Clone() const override;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
};

/// The same, in percent of the unit's maximum.
class OnDamageHpPctChanged : public AbstractTriggerEvent {
public:
    NumericComparisonOP OP = NumericComparisonOP::LESS_THAN;
    float ExpectHP_Pct = 0;

    bool Holds(const TriggerFacts& facts) const override;
    Ref<AbstractTriggerEvent> Clone() const override;
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
};

void DescribeTriggerConditions();

}  // namespace tarvex::zone
