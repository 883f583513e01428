#pragma once

#include <cstdint>
#include <vector>

#include "core/util/hash_map.h"
#include "zone/model/templates/unit_info.h"

namespace tarvex::zone {

class InstanceUnit;
class ItemTemplate;

/// What one unit has dealt, taken, killed and used in the whole battle. "Monster" means any unit but a player's, and
/// the "per second" figures are totals. Only hits count: HP changed in other ways does not.
class UnitStatistic : public Object {
public:
    int TotalTakeMoney() const { return totalTakeMoney_; }
    int DeadCount() const { return deadCount_; }
    std::int64_t SelfDamage() const { return damage_.taken; }
    std::int64_t MonsterDamage() const { return damage_.toMonsters; }
    std::int64_t PlayerDamage() const { return damage_.toPlayers; }
    std::int64_t SelfHealingPerSecond() const { return healing_.taken; }
    std::int64_t MonsterHealingPerSecond() const { return healing_.toMonsters; }
    std::int64_t PlayerHealingPerSecond() const { return healing_.toPlayers; }
    int KillPlayerCount() const { return killPlayerCount_; }
    int KillUnitCount() const { return killUnitCount_; }
    int GetKillUnitCount(UnitInfo::UnitType type) const { return killsByType_.Get(type); }
    /// Template ids, one for each kill or use, in order.
    std::vector<int> KilledEllitMonsters() const { return killedElites_; }
    std::vector<int> UseItems() const { return usedItems_; }

    void onDead() { ++deadCount_; }
    /// Books a hit on both units, after the victim's HP has changed. Less than 0 is healing.
    static void onHitAttack(InstanceUnit& victim, InstanceUnit& attacker, int reduceHP);
    void addKillUnit(const InstanceUnit& unit);
    void onUseItem(const ItemTemplate& item);
    /// Credits a summoner with what its summon took, did to monsters and killed in all.
    void AddSummonStatistic(const UnitStatistic& summonStatistic);

    static void Describe();

private:
    struct Totals {
        std::int64_t taken = 0;
        std::int64_t toMonsters = 0;
        std::int64_t toPlayers = 0;
    };

    Totals damage_;
    Totals healing_;
    int totalTakeMoney_ = 0;
    int deadCount_ = 0;
    int killPlayerCount_ = 0;
    int killUnitCount_ = 0;
    HashMap<UnitInfo::UnitType, int> killsByType_;
    std::vector<int> killedElites_;
    std::vector<int> usedItems_;
};

}  // namespace tarvex::zone
