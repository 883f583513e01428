#pragma once

#include "core/reflection/object.h"

namespace tarvex::zone {
class AttackSource;
class BuffState;
}  // namespace tarvex::zone

namespace tarvex::battle {

class TarvexBuffProperties;
class TarvexVirtualUnit;

/// The game's rule for one buff in force, beside the zone's `BuffState`, which keeps its time. The holder's battle
/// state makes one at the buff's begin and drops it at the end; what the begin changes, the end takes back.
///
/// Many kinds do nothing themselves: the battle state finds them by `mProp->BuffType`.
class TVXBuffBase : public Object {
public:
    void SetArg(int templateID, Ref<TarvexBuffProperties> prop, zone::BuffState* state);

    /// Notes the sender, then applies the effect.
    void OnBuffBegin(TarvexVirtualUnit& unitVirtual, TarvexVirtualUnit* sender);
    virtual void OnBuffEnd(TarvexVirtualUnit& /*unitVirtual*/) {}
    /// The damage of one of the buff's own hits on its holder; less than 0 heals.
    virtual int OnHit(TarvexVirtualUnit& /*hitter*/, TarvexVirtualUnit& /*attacker*/, zone::AttackSource& /*source*/) {
        return 0;
    }

    static void Describe();

    int mTemplateID = 0;
    /// This buff's own copy: stacking multiplies its `EffectValue`, and shields and immunities spend it.
    Ref<TarvexBuffProperties> mProp;
    // Both are gone with their zone, even if a script keeps the buff.
    Weak<TarvexVirtualUnit> mSender;
    Weak<zone::BuffState> buff;
    bool IsActive = true;   ///< False once an immunity has used up its charges.
    Ref<TVXBuffBase> halo;  ///< The sender's, if this is a copy of one.

protected:
    virtual void Apply(TarvexVirtualUnit& /*unit*/) {}
    int EffectValue() const;
};

/// Chooses a buff's kind by the number in its properties.
class TVXBuffFactory {
public:
    /// A number without a rule of its own gives a kind that only logs.
    static Ref<TVXBuffBase> CreateTVXBuff(int templateID, const Ref<TarvexBuffProperties>& prop, zone::BuffState* buff);
};

}  // namespace tarvex::battle
