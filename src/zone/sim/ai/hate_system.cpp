/*
 * Keeps a unit's enemies in a list sorted by Compare, so that the front entry is the next one to
 * attack. A hit adds the attacker if it is new, raises its hate and sorts again. GetHated then
 * drops inactive units from the front until an active one stands there. Subclasses change the
 * order through Compare and follow arrivals and departures through the hooks. The distance variant
 * sorts at every request, since its order depends on positions.
 */
#include "zone/sim/ai/hate_system.h"

#include <algorithm>

#include "core/reflection/describe.h"
#include "core/reflection/lifetimes.h"
#include "core/util/cmath.h"
#include "core/util/numbers.h"
#include "zone/sim/instance_unit.h"

namespace tarvex::zone {

namespace {

constexpr int kNotFound = -1;

}  // namespace

int HateSystem::IndexOf(int unitID) const {
    const auto found = std::ranges::find(entries_, unitID, [](const HateInfo& entry) { return entry.Unit->ID(); });
    return found == entries_.end() ? kNotFound : static_cast<int>(found - entries_.begin());
}

bool HateSystem::Contains(const InstanceUnit& unit) const {
    return ContainsID(unit.ID());
}

bool HateSystem::ContainsID(int unitID) const {
    return IndexOf(unitID) != kNotFound;
}

HateSystem::HateInfo& HateSystem::add(InstanceUnit& target) {
    if (!Contains(target)) {
        const HateInfo entry{&target};
        entries_.push_back(entry);
        onTargetAdded(entry);
    }
    // Looked up again, because the hook may have changed the list and with it the place of the new
    // entry.
    return entries_.at(IndexOf(target.ID()));
}

void HateSystem::OnHitted(InstanceUnit& attacker, AttackSource& attack, int reduceHP) {
    // The hate must be added before the sort, and the reference from add is not used after it,
    // since sorting moves the entries.
    onOwnerHitted(add(attacker), attack, reduceHP);
    SortEntries();
}

void HateSystem::onOwnerHitted(HateInfo& attacker, AttackSource&, int reduceHP) {
    attacker.HateValue += reduceHP;
}

void HateSystem::Remove(InstanceUnit& unit) {
    if (const int index = IndexOf(unit.ID()); index != kNotFound) RemoveAt(index);
}

void HateSystem::RemoveAt(int index) {
    // Copied before the erase, so that the hook gets a valid entry while the list no longer holds
    // it.
    const HateInfo entry = entries_.at(index);
    entries_.erase(entries_.begin() + index);
    onTargetRemoved(entry);
}

void HateSystem::Clear() {
    // Runs over a copy, so a hook that changes the list does not disturb the loop. Unlike in
    // RemoveAt, the entries are still listed while the hooks run.
    for (const HateInfo& entry : std::vector(entries_)) onTargetRemoved(entry);
    entries_.clear();
}

void HateSystem::Reset() {
    for (HateInfo& entry : entries_) entry.HateValue = 0;
    SortEntries();
}

// Inactive units behind the first active one stay in the list until they reach the front.
InstanceUnit* HateSystem::GetHated() {
    while (!entries_.empty() && !entries_.front().Unit->IsActive()) RemoveAt(0);
    return entries_.empty() ? nullptr : entries_.front().Unit;
}

// An insertion sort, because `Compare` need not be the strict order that the standard sorts rely on.
void HateSystem::SortEntries() {
    // Equal entries keep their order. Hate of 10, 30, 20 becomes 30, 10, 20 and then 30, 20, 10.
    for (std::size_t next = 1; next < entries_.size(); ++next) {
        for (std::size_t i = next; i > 0 && Compare(entries_[i], entries_[i - 1]) < 0; --i) {
            std::swap(entries_[i], entries_[i - 1]);
        }
    }
}

void HateSystem::Describe() {
    using T = HateSystem;
    Class<T>("VizireVA.Zone.Instance.HateSystem")
        .Mark(UnsafeWhenGone{})
        .Property("Owner", &T::Owner)
        .Property("Count", &T::Count)
        .Method("Contains", &T::Contains)
        .Method("ContainsID", &T::ContainsID)
        .Method("Add", &T::Add)
        .Method("Remove", &T::Remove)
        .Method("Clear", &T::Clear)
        .Method("Reset", &T::Reset)
        .Method("Sort", &T::Sort)
        .Method("GetHated", &T::GetHated);
}

int SimpleDistanceHateSystem::Compare(const HateInfo& x, const HateInfo& y) const {
    const auto distance = [this](const HateInfo& entry) {
        return CMath::getDistance(entry.Unit->X(), entry.Unit->Y(), Owner()->X(), Owner()->Y());
    };
    // The conversion to int makes equality intransitive: distances 5.0, 5.6 and 6.2 are equal as
    // neighbours, but the outer two differ by 1.
    return ToInt(distance(x) - distance(y));
}

InstanceUnit* SimpleDistanceHateSystem::GetHated() {
    // Units move without telling the list, so the order is renewed before the front is read.
    Sort();
    return HateSystem::GetHated();
}

}  // namespace tarvex::zone
