#pragma once

#include <vector>

#include "zone/sim/unit/unit_part.h"

namespace tarvex::zone {

class AttackSource;
class InstanceUnit;

/// The enemies that a unit knows of, in the order in which it wants to attack them. The zone factory chooses the class
/// (`CreateHateSystem`), and the unit owns it. A newcomer joins at the end: only hits and `Sort` reorder the list.
class HateSystem : public UnitPart {
public:
    struct HateInfo {
        InstanceUnit* Unit = nullptr;
        int HateValue = 0;
    };

    InstanceUnit* Owner() const { return &owner_; }
    /// Includes units that are no longer active, until `GetHated` comes across them.
    int Count() const { return static_cast<int>(entries_.size()); }
    bool Contains(const InstanceUnit& unit) const;
    bool ContainsID(int unitID) const;

    /// Nothing if it is known already.
    void Add(InstanceUnit& target) { add(target); }
    void OnHitted(InstanceUnit& attacker, AttackSource& attack, int reduceHP);
    virtual void Remove(InstanceUnit& unit);
    void Clear();
    /// Keeps everybody, with no hate.
    void Reset();

    /// Negative when `x` is to be attacked before `y`. By default the more hated comes first.
    virtual int Compare(const HateInfo& x, const HateInfo& y) const { return y.HateValue - x.HateValue; }
    virtual void Sort() { SortEntries(); }
    /// The first active unit, or none. Drops those before it.
    virtual InstanceUnit* GetHated();

    static void Describe();

protected:
    explicit HateSystem(InstanceUnit& owner) : UnitPart(owner), owner_(owner) {}

    virtual void onTargetAdded(const HateInfo& /*target*/) {}
    /// Once for every entry that leaves.
    virtual void onTargetRemoved(const HateInfo& /*target*/) {}
    virtual void onOwnerHitted(HateInfo& attacker, AttackSource& attack, int reduceHP);

    const std::vector<HateInfo>& Entries() const { return entries_; }
    void RemoveAt(int index);

private:
    /// The unit's entry, good until the list next changes.
    HateInfo& add(InstanceUnit& target);
    int IndexOf(int unitID) const;
    void SortEntries();

    InstanceUnit& owner_;
    std::vector<HateInfo> entries_;
};

/// Whoever has done the most damage comes first.
class SimpleHateSystem : public HateSystem {
public:
    explicit SimpleHateSystem(InstanceUnit& owner) : HateSystem(owner) {}
};

/// The nearest comes first. Distances less than 1 apart count as equal.
class SimpleDistanceHateSystem : public HateSystem {
public:
    explicit SimpleDistanceHateSystem(InstanceUnit& owner) : HateSystem(owner) {}

    int Compare(const HateInfo& x, const HateInfo& y) const override;
    InstanceUnit* GetHated() override;
};

}  // namespace tarvex::zone
