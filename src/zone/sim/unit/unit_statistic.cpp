/*
 * Books hits, kills and used items on the records of the units concerned. A hit is written to both
 * sides at once, and a death found there is passed on to the attacker's record as a kill. A
 * summon's record can be added to its summoner's; this is a plain sum, so adding the same record
 * twice counts it twice.
 */
#include "zone/sim/unit/unit_statistic.h"

#include <cstdlib>

#include "core/reflection/describe.h"
#include "zone/model/templates/item_template.h"
#include "zone/sim/instance_unit.h"

namespace tarvex::zone {

void UnitStatistic::onHitAttack(InstanceUnit& victim, InstanceUnit& attacker, int reduceHP) {
    if (reduceHP == 0) return;
    // The sign picks the group of totals, and the rest works the same for both: -50 adds 50 to the
    // healing that the victim has taken.
    const auto kind = reduceHP > 0 ? &UnitStatistic::damage_ : &UnitStatistic::healing_;
    // Widened before `abs`, because the lowest int has no positive counterpart in an int.
    const std::int64_t amount = std::abs(std::int64_t{reduceHP});
    // When a unit hits itself, this is part of the victim's own record, which then gets the amount
    // both as taken and as dealt.
    Totals& dealt = attacker.Statistic.*kind;
    (victim.Statistic.*kind).taken += amount;
    (victim.IsPlayer() ? dealt.toPlayers : dealt.toMonsters) += amount;

    // A unit with a limited lifetime brings its killer neither a kill nor money.
    const bool hasLimitedLife = victim.Info()->LifeTimeMS != 0;
    if (victim.IsDead() && !hasLimitedLife) {
        attacker.Statistic.addKillUnit(victim);
        attacker.Statistic.totalTakeMoney_ += victim.Info()->DropMoney;
    }
}

void UnitStatistic::addKillUnit(const InstanceUnit& unit) {
    ++killUnitCount_;
    if (unit.IsPlayer()) {
        ++killPlayerCount_;
    } else if (unit.Info()->IsElite) {
        killedElites_.push_back(unit.Info()->ID);
    }
    // Counts players too, so it matches `killUnitCount_` until a summon's kills are added.
    ++killsByType_[unit.Info()->UType];
}

void UnitStatistic::onUseItem(const ItemTemplate& item) {
    usedItems_.push_back(item.ID);
}

void UnitStatistic::AddSummonStatistic(const UnitStatistic& summonStatistic) {
    for (const auto kind : {&UnitStatistic::damage_, &UnitStatistic::healing_}) {
        (this->*kind).taken += (summonStatistic.*kind).taken;
        (this->*kind).toMonsters += (summonStatistic.*kind).toMonsters;
    }
    // Just the overall count is carried over. Kills by type, player kills, elites and money stay
    // on the summon's record.
    killUnitCount_ += summonStatistic.killUnitCount_;
}

void UnitStatistic::Describe() {
    using T = UnitStatistic;
    Class<T>("VizireVA.Zone.Instance.UnitStatistic")
        .Property("TotalTakeMoney", &T::TotalTakeMoney)
        .Property("DeadCount", &T::DeadCount)
        .Property("SelfDamage", &T::SelfDamage)
        .Property("MonsterDamage", &T::MonsterDamage)
        .Property("PlayerDamage", &T::PlayerDamage)
        .Property("SelfHealingPerSecond", &T::SelfHealingPerSecond)
        .Property("MonsterHealingPerSecond", &T::MonsterHealingPerSecond)
        .Property("PlayerHealingPerSecond", &T::PlayerHealingPerSecond)
        .Property("KillPlayerCount", &T::KillPlayerCount)
        .Property("KillUnitCount", &T::KillUnitCount)
        .Property("KilledEllitMonsters", &T::KilledEllitMonsters)
        .Property("UseItems", &T::UseItems)
        .Method("GetKillUnitCount", &T::GetKillUnitCount);
}

}  // namespace tarvex::zone
