#pragma once

#include "core/util/random.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"

namespace tarvex::zone {
class EditorTemplates;
}

namespace tarvex::battle {

/// The rolls and formulas of combat: hit, dodge, critical strike, rage, reflection and resistance to debuffs. A roll
/// succeeds when it is *at most* the rate, so even a rate of 0 comes up once in 10000. Zone thread only.
class TVXFormulaHelper : public Object {
public:
    static TVXFormulaHelper& GetInstance();

    static void Init(const Ref<zone::EditorTemplates>& templates) { GetInstance().dataRoot_ = templates; }
    static const Ref<zone::EditorTemplates>& DataRoot() { return GetInstance().dataRoot_; }
    /// Fills in the chances that a debuff takes on a unit of a higher level. A second call does nothing.
    static void BuffHitRateInit();
    /// Throws when the gap has a chance already.
    static void AddBuffHitRate(int key, int value) { GetInstance().buffHitRate_.Add(key, value); }

    /// From 0 to 9999, seeded from the clock: all rolls of one millisecond are the same.
    static int Roll();
    /// Restarts the generator of `IsRateMissDebuff` and `isHit`.
    void Reseed(int seed) { random_ = Random(seed); }

    /// `eMiss`, `eDodge`, or `eNone` for a hit that lands.
    UnitBattleStatus IsMissHit(TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter, zone::AttackSource* source);
    bool IsCritical(TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter, zone::AttackSource* source);
    int GetCriticalDamage(int damage, TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter,
                          zone::AttackSource* source);
    /// Asked of the scripts once.
    int MaxCritRateLimit();

    // Rage for attacking, for being hit and for a kill.
    int GetUnitAttckAddMP(TarvexVirtualUnit& attacker);
    int GetUnitHitedAddMP(TarvexVirtualUnit& hitter, int damage);
    int GetKillRewardMP(TarvexVirtualUnit& attacker);

    /// Throws a share of a physical damage back at the attacker.
    void CalIronMaidenDamage(int damage, TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter,
                             zone::AttackSource& source);

    /// Whether the hitter shrugs a debuff off: by being above the skill's level, or at a given rate.
    bool IsMissDebuff(TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter, zone::AttackSource& source);
    bool IsRateMissDebuff(TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter, zone::AttackSource* source,
                          int missBuffRate);
    /// Whether a draw from 0 to `max`, both included, is at most `min`.
    bool isHit(int min, int max) { return random_.Next(max + 1) <= min; }

    static void Describe();

private:
    Ref<zone::EditorTemplates> dataRoot_;
    Random random_;
    int maxCritRateLimit_ = -1;
    HashMap<int, int> buffHitRate_;
};

}  // namespace tarvex::battle
