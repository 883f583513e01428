#pragma once

#include <functional>
#include <vector>

#include "core/reflection/value.h"
#include "zone/sim/ai/hate_system.h"

namespace tarvex::battle {

class TarvexUnit;

/// Who comes first. `eWeakest` goes by the fraction of HP left; from `eMAGIC` on, the highest value wins.
enum class CompareType { eClosest, eFarest, eWeakest, eMAGIC, eMP, eCombatValue, ePOWER };

/// Orders units as one of them sees the others.
class TVXHateSystemHelper {
public:
    /// Negative when `x` comes first.
    using OnCompare = std::function<int(TarvexUnit& x, TarvexUnit& y)>;

    explicit TVXHateSystemHelper(zone::InstanceUnit& mainUnit);

    zone::InstanceUnit& GetOwner() const { return mainUnit_; }
    /// An unknown type changes nothing.
    void SetSortType(CompareType type);
    void SetCompareFunction(OnCompare cFun) { compare_ = std::move(cFun); }
    int Compare(TarvexUnit& x, TarvexUnit& y) const { return compare_(x, y); }
    /// Equals keep their order.
    void Sort(std::vector<TarvexUnit*>& units) const;

private:
    zone::InstanceUnit& mainUnit_;
    OnCompare compare_;
};

/// The allies and enemies that a unit has seen, and the ways in which its skills choose among them. To a charmed unit,
/// `isEnemy` means the opposite. A choice gives none when there is no candidate, and leaves the list in its order.
class TarvexHateSystem : public zone::HateSystem {
public:
    using Units = std::vector<TarvexUnit*>;

    explicit TarvexHateSystem(zone::InstanceUnit& owner);

    void AddAllianceUnit(TarvexUnit& unit) { allies_.push_back(&unit); }
    bool AllianceListContainUnit(const TarvexUnit* unit) const;
    void RemoveAllianceUnit(const TarvexUnit* unit) { Forget(allies_, unit); }
    /// The owner is not among them.
    const Units& GetAllianceUnitList() const { return allies_; }
    void AddEnemyUnit(TarvexUnit& unit);
    bool EnemyListContainUnit(const TarvexUnit* unit) const;
    void RemoveEnemyUnit(const TarvexUnit* unit) { Forget(enemies_, unit); }
    const Units& GetEnemyUnitList() const { return enemies_; }
    /// Leaves out those that are not active, until they are again.
    void FreshHateList();

    bool hasNOCONTROLBuff() const;
    bool CalNOCONTROLBuffEffect(bool isEnemy) const { return isEnemy != hasNOCONTROLBuff(); }
    void setRealTimeFresh(bool fresh) { isRealTimeFresh = fresh; }

    /// The closest enemy, which becomes the target.
    zone::InstanceUnit* GetHated() override;
    void InitFirstTarget() { GetHated(); }
    TarvexUnit* selectTarget() { return GetClosestUnit(true); }
    zone::InstanceUnit* GetLastClosestUnit() const { return lastClosestTarget_; }

    TarvexUnit* GetClosestUnit(bool isEnemy);
    TarvexUnit* GetFarestUnit(bool isEnemy);
    /// By distance; the closest for an index outside the list.
    TarvexUnit* GetAppointIndexUnit(bool isEnemy, int index);
    // In the following the owner counts among its allies, unless it is charmed or a lord.
    TarvexUnit* GetWeakestUnit(bool isEnemy);
    TarvexUnit* GetMagic1STUnit(bool isEnemy);
    TarvexUnit* GetCombatValue1STUnit(bool isEnemy);
    /// The most rage short of full, if anybody's is.
    TarvexUnit* GetMP1STUnit(bool isEnemy);
    TarvexUnit* GetMPLastUnit(bool isEnemy);
    TarvexUnit* GetRandomUnit(bool isEnemy);
    /// For scripts. Enemies come as the very list that is kept of them, so that a volley follows who is left.
    Value GetPowerUnitList(bool isEnemy) { return RankedList(isEnemy, CompareType::ePOWER); }
    Value GetMagicUnitList(bool isEnemy) { return RankedList(isEnemy, CompareType::eMAGIC); }

    /// The closer comes first.
    int Compare(const HateInfo& x, const HateInfo& y) const override;
    static void Describe();

    zone::InstanceUnit* targetInsUnit = nullptr;
    bool isRealTimeFresh = false;  ///< The target is to be chosen anew.

protected:
    void onTargetRemoved(const HateInfo& target) override;

private:
    void Forget(Units& units, const TarvexUnit* unit);
    /// The owner does not see a unit enter that was inactive only between two looks.
    void ListAgain();
    Units& Others(bool isEnemy) { return CalNOCONTROLBuffEffect(isEnemy) ? enemies_ : allies_; }
    Units Candidates(bool isEnemy);
    Units Ranked(bool isEnemy, CompareType type);
    Value RankedList(bool isEnemy, CompareType type);
    Units& SortBy(CompareType type, Units& units);

    TarvexUnit* const owner_;  // none for a unit of the engine's own kinds
    Units allies_;
    Units enemies_;
    Units leftOut_;  // by the last refreshes
    TVXHateSystemHelper order_;
    zone::InstanceUnit* lastClosestTarget_ = nullptr;
};

}  // namespace tarvex::battle
