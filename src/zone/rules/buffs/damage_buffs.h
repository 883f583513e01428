#pragma once

#include <string>

#include "zone/rules/buffs/tvx_buff_base.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/scripts/battle_script.h"

// The kinds that have a say in the hits on their holder.

namespace tarvex::battle {

/// Absorbs damage of one type until its `EffectValue` is spent.
class ShieldBuff final : public TVXBuffBase {
public:
    explicit ShieldBuff(TarvexAttackPropType against) : against_(against) {}

    bool Absorbs(TarvexAttackPropType attackType) const { return attackType == against_; }
    /// The damage that gets through. A spent shield queues its own removal.
    int AbsorbDamage(int damage, TarvexVirtualUnit& hitter);
    void OnBuffEnd(TarvexVirtualUnit& unit) override;

private:
    void Apply(TarvexVirtualUnit& unit) override;
    const char* TypeText() const;

    TarvexAttackPropType against_;
};

/// A buff written in Lua. With the `EffectValue` 12 and the `EffectTimes` 3, the script "12" may define OBB_12_3 for
/// the begin, OBE_12_3 for the end, OH_12_3 for the buff's own hits and CD_12_3 for every hit on the holder. One that
/// is missing is passed over; one that fails is logged and passed over.
class TVXBuff_EXPAND final : public TVXBuffBase {
public:
    /// The damage as the script wants it.
    int CalDamage(int damage, TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter, zone::AttackSource& source);
    int OnHit(TarvexVirtualUnit& hitter, TarvexVirtualUnit& attacker, zone::AttackSource& source) override;
    void OnBuffEnd(TarvexVirtualUnit& unit) override;

private:
    void Apply(TarvexVirtualUnit& unit) override;
    /// Hands the function's result to `use`, unless there is none.
    template <class Use>
    void Run(const char* prefix, std::initializer_list<Value> arguments, Use use);
    void Notify(const char* prefix, TarvexVirtualUnit& unit);
    int Ask(const char* prefix, std::initializer_list<Value> arguments, int fallback);

    BattleScript script_;
    std::string name_;  // fixed at the begin
};

}  // namespace tarvex::battle
