#pragma once

#include <string>

#include "core/reflection/object.h"

namespace tarvex::zone {

class AttackProp;
class BuffState;
class BuffTemplate;
class InstanceSpell;
class InstanceUnit;
class LaunchEffect;
class SkillState;
class SkillTemplate;
class SpellTemplate;
class StartMove;

/// One attack on its way to its targets: where it came from, and the outcome for the target being hit. At most one of
/// the origins is set.
///
/// All victims of an area attack share one source, so the outcome is only good until the next `Begin`. Whoever needs
/// it for longer keeps a copy.
class AttackSource : public Object {
public:
    AttackSource() = default;
    AttackSource(SkillState& skill, Ref<AttackProp> attack);
    AttackSource(BuffState& buff, Ref<AttackProp> attack);
    AttackSource(InstanceSpell& spell, Ref<AttackProp> attack);

    /// Rolls the outcome for `target`, with one draw.
    void Begin(InstanceUnit& target);
    /// Another attack of the same origin; null when this one has none.
    Ref<AttackSource> GenAttackSource(Ref<AttackProp> attack) const;

    static void Describe();

    Ref<AttackProp> Attack;
    Ref<SkillTemplate> FromSkill;
    Ref<SpellTemplate> FromSpell;
    Ref<BuffTemplate> FromBuff;
    Ref<SkillState> FromSkillState;
    Ref<BuffState> FromBuffState;
    Weak<InstanceSpell> FromSpellUnit;  ///< Weak, since a script may keep the source beyond the zone.

    // The outcome. The rule plug-in may change it in `OnHit`.
    bool OutIsDamage = false;  ///< The target is thrown into its damage state.
    bool OutIsCrush = false;   ///< If the hit kills, it smashes the body.
    bool OutIsCritical = false;
    bool OutHasFly = false;
    bool OutHasKnockDown = false;
    int OutKnockDownTimeMS = 0;
    Ref<LaunchEffect> OutHitEffect;
    int OutWeight = 0;  ///< The attack's weight less the target's.
    Ref<StartMove> OutHitMove;
    std::string OutDamageActionName;
};

}  // namespace tarvex::zone
