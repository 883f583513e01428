/*
 * Keeps the allies and enemies that a unit has seen and picks targets from them. A choice first
 * settles which side is meant, as a charm swaps the two, then sorts that side with the shared
 * order_ and takes a unit from it. Sorting enemies reorders the stored list itself, while the
 * ranked choices among allies work on a copy that may include the owner. FreshHateList() should
 * run before a choice: it moves inactive units to leftOut_, from where they come back through the
 * owner's view once active.
 */
#include "zone/rules/unit/tarvex_hate_system.h"

#include <algorithm>

#include "core/reflection/describe.h"
#include "core/util/random.h"
#include "zone/model/geometry/math_vector.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {

using namespace zone;

namespace {

using Units = TarvexHateSystem::Units;

// Gives 1 for 5 and 3, -1 for 3 and 5, and 0 for equals. A plain difference would lose fractions
// when turned into an int: 0.4 would become 0 and pass for a tie.
int Ascending(auto x, auto y) {
    return (x > y) - (x < y);
}

TVXHateSystemHelper::OnCompare LowestFirst(auto key) {
    return [key](TarvexUnit& x, TarvexUnit& y) { return Ascending(key(x), key(y)); };
}

// Swaps the arguments instead of negating the result; equals still give 0 and keep their order.
TVXHateSystemHelper::OnCompare HighestFirst(auto key) {
    return [key](TarvexUnit& x, TarvexUnit& y) { return Ascending(key(y), key(x)); };
}

auto Attribute(int TarvexUnitProperties::* field) {
    // Reads the field when two units are compared, so a sort goes by the values of that moment.
    return [field](TarvexUnit& unit) { return (*Require(unit.GetVirtual()).mMirrorProp).*field; };
}

// The casts keep the fraction: 50 of 200 HP gives 0.25, where whole numbers would give 0. Such a
// unit is weaker than one with 30 of 40, at 0.75, though it has more HP.
float Health(const TarvexUnit& unit) {
    return DivideOrZero(static_cast<float>(unit.CurrentHP()), static_cast<float>(unit.MaxHP()));
}

float Distance(const InstanceUnit& a, const InstanceUnit& b) {
    return MathVector::getDistance(a.Pos(), b.Pos());
}

TarvexUnit* FirstOf(const Units& units) {
    return units.empty() ? nullptr : units.front();
}

/// The unit that was taken out of the list, or none.
TarvexUnit* RemoveFirst(Units& units, const InstanceUnit* unit) {
    // Compares addresses, so an entry of the base list can be looked up among the fighters.
    const auto found = std::find(units.begin(), units.end(), unit);
    if (found == units.end()) return nullptr;
    TarvexUnit* removed = *found;
    units.erase(found);
    return removed;
}

TarvexUnit* Logged(const char* choice, TarvexUnit* unit) {
    if (unit) TVXLogger::Trace(choice, unit->Info()->Name);
    return unit;
}

}  // namespace

TVXHateSystemHelper::TVXHateSystemHelper(InstanceUnit& mainUnit) : mainUnit_(mainUnit) {
    // Gives compare_ a function from the start, as calling an empty std::function throws.
    SetSortType(CompareType::eClosest);
}

void TVXHateSystemHelper::SetSortType(CompareType type) {
    // Captures the unit rather than this helper, and measures anew at each comparison, so the
    // order follows units that move.
    const auto distance = [&main = mainUnit_](TarvexUnit& unit) { return Distance(unit, main); };
    switch (type) {
        using enum CompareType;
        case eClosest: return SetCompareFunction(LowestFirst(distance));
        case eFarest: return SetCompareFunction(HighestFirst(distance));
        case eWeakest: return SetCompareFunction(LowestFirst(&Health));
        case eMAGIC: return SetCompareFunction(HighestFirst(Attribute(&TarvexUnitProperties::MagicAttack)));
        case eMP: return SetCompareFunction(HighestFirst([](TarvexUnit& unit) { return unit.CurrentMP(); }));
        case eCombatValue: return SetCompareFunction(HighestFirst(Attribute(&TarvexUnitProperties::combatValue)));
        case ePOWER: return SetCompareFunction(HighestFirst(Attribute(&TarvexUnitProperties::PhysicsAttack)));
    }
}

// An insertion sort: the lists are short, sorted several times a tick, and nearly always in order already.
void TVXHateSystemHelper::Sort(Units& units) const {
    for (std::size_t next = 1; next < units.size(); ++next) {
        // Only a strictly smaller unit moves forward, which keeps equals in order. For keys 3, 1,
        // 2 the 1 passes the 3, then the 2 passes the 3 and stops at the 1. A list in order costs
        // one comparison per further unit.
        for (std::size_t i = next; i > 0 && Compare(*units[i], *units[i - 1]) < 0; --i)
            std::swap(units[i], units[i - 1]);
    }
}

TarvexHateSystem::TarvexHateSystem(InstanceUnit& owner)
    : HateSystem(owner), owner_(dynamic_cast<TarvexUnit*>(&owner)), order_(owner) {}

bool TarvexHateSystem::AllianceListContainUnit(const TarvexUnit* unit) const {
    return std::ranges::count(allies_, unit) > 0;
}

void TarvexHateSystem::AddEnemyUnit(TarvexUnit& unit) {
    enemies_.push_back(&unit);
    // An enemy is kept twice, here and in the base class's entries, which FreshHateList() goes
    // through.
    Add(unit);
}

bool TarvexHateSystem::EnemyListContainUnit(const TarvexUnit* unit) const {
    return std::ranges::count(enemies_, unit) > 0;
}

void TarvexHateSystem::Forget(Units& units, const TarvexUnit* unit) {
    RemoveFirst(units, unit);
    // Without this, ListAgain() could bring back a unit that was removed on purpose.
    std::erase(leftOut_, unit);
}

void TarvexHateSystem::FreshHateList() {
    // The index advances only past an entry that stays, since a removal puts the next one in its
    // place. The unit is taken out of enemies_ first, and waits in leftOut_ only if it was listed
    // there.
    for (int index = 0; index < Count();) {
        const InstanceUnit* unit = Entries()[index].Unit;
        if (unit->IsActive()) {
            ++index;
        } else {
            if (TarvexUnit* enemy = RemoveFirst(enemies_, unit)) leftOut_.push_back(enemy);
            RemoveAt(index);
        }
    }
    std::erase_if(allies_, [this](TarvexUnit* ally) {
        if (ally->IsActive()) return false;
        leftOut_.push_back(ally);
        return true;
    });
    // Comes last, so that it also looks at the units left out just now.
    ListAgain();
}

void TarvexHateSystem::ListAgain() {
    // True strikes the unit off the waiting list. An inactive one waits on as long as it is
    // enabled. An active one is struck off in any case, but enters the owner's view only if it is
    // in sight and no lord.
    std::erase_if(leftOut_, [this](TarvexUnit* unit) {
        if (!unit->IsActive()) return !unit->Enable();
        if (owner_ && owner_->IsInView(*unit) && !unit->IsLord()) owner_->UnitEnterView(*unit);
        return true;
    });
}

void TarvexHateSystem::onTargetRemoved(const HateInfo& target) {
    // Keeps the target from pointing to a unit that is no longer listed.
    if (target.Unit == targetInsUnit) targetInsUnit = nullptr;
}

int TarvexHateSystem::Compare(const HateInfo& x, const HateInfo& y) const {
    return Ascending(Distance(*x.Unit, *Owner()), Distance(*y.Unit, *Owner()));
}

bool TarvexHateSystem::hasNOCONTROLBuff() const {
    // An owner of another kind, or one without a virtual unit, counts as not charmed.
    const TarvexVirtualUnit* state = owner_ ? owner_->GetVirtual() : nullptr;
    return state && state->hasNOCONTROLBuff;
}

// Sorts the very list it is given and returns it, so the result of one choice is reordered by the
// next on the same list.
Units& TarvexHateSystem::SortBy(CompareType type, Units& units) {
    order_.SetSortType(type);
    order_.Sort(units);
    return units;
}

Units TarvexHateSystem::Candidates(bool isEnemy) {
    if (CalNOCONTROLBuffEffect(isEnemy)) return enemies_;
    // A copy, so that adding the owner leaves allies_ alone. For a charmed unit this side is what
    // it now fights, so the owner stays out.
    Units side = allies_;
    if (owner_ && !owner_->IsLord() && !hasNOCONTROLBuff()) side.push_back(owner_);
    return side;
}

Units TarvexHateSystem::Ranked(bool isEnemy, CompareType type) {
    // Sorts the stored enemies and returns a copy of them; the other side is sorted only in its
    // copy.
    if (CalNOCONTROLBuffEffect(isEnemy)) return SortBy(type, enemies_);
    Units side = Candidates(isEnemy);
    return SortBy(type, side);
}

Value TarvexHateSystem::RankedList(bool isEnemy, CompareType type) {
    if (!CalNOCONTROLBuffEffect(isEnemy)) return ToValue(Ranked(isEnemy, type));
    // Refers to enemies_ within this object instead of copying it, so a script that holds the list
    // also sees later removals and sorts.
    return Value::Inside(this, TypeOf<Units>(), &SortBy(type, enemies_));
}

InstanceUnit* TarvexHateSystem::GetHated() {
    isRealTimeFresh = false;
    // Also stores null when no enemy is left, so an old target does not linger.
    return targetInsUnit = lastClosestTarget_ = selectTarget();
}

TarvexUnit* TarvexHateSystem::GetClosestUnit(bool isEnemy) {
    // Uses the stored lists, without the owner, which at distance 0 would otherwise be its own
    // closest ally.
    return FirstOf(SortBy(CompareType::eClosest, Others(isEnemy)));
}

TarvexUnit* TarvexHateSystem::GetFarestUnit(bool isEnemy) {
    return FirstOf(SortBy(CompareType::eFarest, Others(isEnemy)));
}

TarvexUnit* TarvexHateSystem::GetAppointIndexUnit(bool isEnemy, int index) {
    const Units& units = SortBy(CompareType::eClosest, Others(isEnemy));
    // Counts from 0: with two units listed, index 1 gives the farther one, and 2 or -1 the
    // closest.
    return Logged("选择指定顺位单位： ", index >= 0 && index < std::ssize(units) ? units[index] : FirstOf(units));
}

TarvexUnit* TarvexHateSystem::GetWeakestUnit(bool isEnemy) {
    return Logged("选择最虚弱单位： ", FirstOf(Ranked(isEnemy, CompareType::eWeakest)));
}

TarvexUnit* TarvexHateSystem::GetMagic1STUnit(bool isEnemy) {
    return FirstOf(Ranked(isEnemy, CompareType::eMAGIC));
}

TarvexUnit* TarvexHateSystem::GetCombatValue1STUnit(bool isEnemy) {
    return FirstOf(Ranked(isEnemy, CompareType::eCombatValue));
}

TarvexUnit* TarvexHateSystem::GetMP1STUnit(bool isEnemy) {
    const Units units = Ranked(isEnemy, CompareType::eMP);
    // Ranked from the most rage down, units with 1000, 800 and 300 of 1000 give the one with 800,
    // as the first is full. If all are full, the first is taken.
    const auto found =
        std::ranges::find_if(units, [](const TarvexUnit* unit) { return unit->CurrentMP() != unit->MaxMP(); });
    return found != units.end() ? *found : FirstOf(units);
}

TarvexUnit* TarvexHateSystem::GetMPLastUnit(bool isEnemy) {
    const Units units = Ranked(isEnemy, CompareType::eMP);
    // The ranking falls, so the last has the least rage. Full units are not passed over here.
    return units.empty() ? nullptr : units.back();
}

TarvexUnit* TarvexHateSystem::GetRandomUnit(bool isEnemy) {
    const Units units = Candidates(isEnemy);
    // An empty list is caught before the draw, which needs at least one candidate.
    return units.empty() ? nullptr : units[Random().Next(tarvex::Count(units))];
}

void TarvexHateSystem::Describe() {
    using enum CompareType;
    Enum<CompareType>("TarvexCommon.Zone.CompareType", {{"eClosest", eClosest},
                                                        {"eFarest", eFarest},
                                                        {"eWeakest", eWeakest},
                                                        {"eMAGIC", eMAGIC},
                                                        {"eMP", eMP},
                                                        {"eCombatValue", eCombatValue},
                                                        {"ePOWER", ePOWER}});

    using T = TarvexHateSystem;
    // Scripts find members by these strings, so renaming a C++ method must leave its string alone.
    // The two list getters hand out the addresses of the stored lists, not copies.
    Class<T, HateSystem>("TarvexCommon.Zone.TarvexHateSystem")
        .Field("targetInsUnit", &T::targetInsUnit)
        .Field("isRealTimeFresh", &T::isRealTimeFresh)
        .Method("GetAllianceUnitList", [](T& self) { return &self.allies_; })
        .Method("GetEnemyUnitList", [](T& self) { return &self.enemies_; })
        .Method("AddAllianceUnit", &T::AddAllianceUnit)
        .Method("AllianceListContainUnit", &T::AllianceListContainUnit)
        .Method("RemoveAllianceUnit", &T::RemoveAllianceUnit)
        .Method("AddEnemyUnit", &T::AddEnemyUnit)
        .Method("EnemyListContainUnit", &T::EnemyListContainUnit)
        .Method("RemoveEnemyUnit", &T::RemoveEnemyUnit)
        .Method("FreshHateList", &T::FreshHateList)
        .Method("hasNOCONTROLBuff", &T::hasNOCONTROLBuff)
        .Method("CalNOCONTROLBuffEffect", &T::CalNOCONTROLBuffEffect)
        .Method("setRealTimeFresh", &T::setRealTimeFresh)
        .Method("InitFirstTarget", &T::InitFirstTarget)
        .Method("selectTarget", &T::selectTarget)
        .Method("GetLastClosestUnit", &T::GetLastClosestUnit)
        .Method("GetClosestUnit", &T::GetClosestUnit)
        .Method("GetFarestUnit", &T::GetFarestUnit)
        .Method("GetAppointIndexUnit", &T::GetAppointIndexUnit)
        .Method("GetWeakestUnit", &T::GetWeakestUnit)
        .Method("GetMagic1STUnit", &T::GetMagic1STUnit)
        .Method("GetCombatValue1STUnit", &T::GetCombatValue1STUnit)
        .Method("GetMP1STUnit", &T::GetMP1STUnit)
        .Method("GetMPLastUnit", &T::GetMPLastUnit)
        .Method("GetRandomUnit", &T::GetRandomUnit)
        .Method("GetPowerUnitList", &T::GetPowerUnitList)
        .Method("GetMagicUnitList", &T::GetMagicUnitList);
}

}  // namespace tarvex::battle
