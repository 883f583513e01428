#pragma once

#include "zone/rules/combat/tarvex_virtual_unit.h"

namespace tarvex::battle {

/// A skill's damage rule that is built in rather than scripted.
class TVXSkillTemplate {
public:
    virtual ~TVXSkillTemplate() = default;

    virtual int GetID() const = 0;
    virtual int OnHit(TarvexVirtualUnit& hitter, TarvexVirtualUnit& attacker, zone::AttackSource& source) = 0;
    /// Before critical strikes and buffs.
    virtual int GetSkillDamage(TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter, zone::AttackSource& source) = 0;
};

/// Decides every hit that no script does.
class TVXSkillTemplate_NormalAttack final : public TVXSkillTemplate {
public:
    static constexpr int kID = 0;

    int GetID() const override { return kID; }
    int OnHit(TarvexVirtualUnit& hitter, TarvexVirtualUnit& attacker, zone::AttackSource& source) override;
    int GetSkillDamage(TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter, zone::AttackSource& source) override;
};

/// The built-in rules by id. The rule plug-in fills it when a data root is loaded.
class TVXSkillTemplateManager {
public:
    static TVXSkillTemplateManager& GetInstance();

    /// The first of an id stays; null is ignored.
    void AddSkillTemplate(Ref<TVXSkillTemplate> skillTemplate);
    void RemoveSkillTemplate(int id) { templates_.Remove(id); }
    Ref<TVXSkillTemplate> GetSkillTemplate(int id) const { return templates_.Get(id); }

private:
    HashMap<int, Ref<TVXSkillTemplate>> templates_;
};

/// The steps of the normal attack, which skill scripts reuse, and the limits that designers keep in the script
/// "skillTemplate". A limit that cannot be read is logged and has a fallback.
class TVXSkillTemplateHelper {
public:
    /// The damage, raised if the strike is critical.
    static float CalCriticalDamage(float damage, TarvexVirtualUnit& hitter, TarvexVirtualUnit& attacker,
                                   zone::AttackSource& source);
    /// Life steal, from all but magic attacks.
    static void AttckAbsorbHPCheck(zone::AttackSource& source, TarvexVirtualUnit& attacker, int damage);
    static void AttackStealMPCheck(zone::AttackSource* source, TarvexVirtualUnit& attacker, TarvexVirtualUnit& hitter,
                                   int damage);
    /// Shows why a hit did nothing, or gives the hitter its rage.
    static void SendTipsAndMP(UnitBattleStatus status, int damage, TarvexVirtualUnit& hitter,
                              TarvexVirtualUnit* attacker, zone::AttackSource* source);
    /// A private copy, or null.
    static Ref<zone::UnitInfo> GetUnitInfoByID(int id);

    /// Kept as `MinHitRate` once it is below 10000.
    static int GetMinHitRateLimit();
    static int GetMaxCritRateLimit();
    static int GetMaxArmorLimit();
    static int GetMaxResistLimit();
    static int MinHitRate();
    static void SetMinHitRate(int rate);

    static void Describe();
};

}  // namespace tarvex::battle
