/*
 * Answers where things can move and who can be reached in the mirrored zone. Terrain edits go
 * through one rectangle walk that writes the working terrain and tells the path finder cell by
 * cell, while the scene's own grid supplies the values for resets and the map's bounds. Unit and
 * item queries filter the object table with a test, then return the whole list, its first entry or
 * the nearest one. The step test at the end combines the terrain check with the unit checks.
 */
#include <limits>

#include "core/util/cmath.h"
#include "zone/client/mirror/zone_actor.h"
#include "zone/client/mirror/zone_layer.h"
#include "zone/model/geometry/math_vector.h"
#include "zone/model/scene/zone_info.h"
#include "zone/model/templates/item_template.h"
#include "zone/model/templates/unit_info.h"

// The layer's terrain and its spatial queries. A battle has few objects, so the queries simply walk the table.

namespace tarvex::zone {

namespace {

using ObjectTable = HashMap<int, Ref<ZoneObject>>;
using UnitType = UnitInfo::UnitType;

// Keeps the table's order, on which the tie-breaking of the callers rests. The list holds
// references, so a result outlives its removal from the layer.
template <class T, class Test>
std::vector<Ref<T>> SelectAll(const ObjectTable& objects, Test test) {
    std::vector<Ref<T>> found;
    for (const auto& [id, object] : objects) {
        if (auto typed = As<T>(object); typed && test(*typed)) found.push_back(std::move(typed));
    }
    return found;
}

template <class T, class Test>
Ref<T> SelectFirst(const ObjectTable& objects, Test test) {
    const std::vector<Ref<T>> found = SelectAll<T>(objects, test);
    return found.empty() ? nullptr : found.front();
}

bool IsAlive(const ZoneUnit& unit) {
    return unit.CurrentState() != UnitActionStatus::Dead && unit.HP() > 0;
}

// `src` is excluded by address, since it would otherwise touch itself. A dead unit or one without
// a body size stops nothing.
bool Blocks(const ZoneUnit& unit, const ZoneUnit& src, float x, float y, float r) {
    const float size = unit.Info->BodySize;
    return &unit != &src && IsAlive(unit) && size > 0 && CMath::intersectRound(unit.X(), unit.Y(), size, x, y, r);
}

}  // namespace

// Terrain

Ref<AstarManhattan::MWayPoint> ZoneLayer::FindPath(float sx, float sy, float dx, float dy) {
    return Require(pathFinder_.get()).findPath(sx, sy, dx, dy);
}

void ZoneLayer::FillTerrain(float sx, float sy, float w, float h, int value) {
    ChangeTerrain(sx, sy, w, h, [value](int, int) { return value; });
}

void ZoneLayer::ResetTerrain(float sx, float sy, float w, float h) {
    // The scene's grid is read only after `ChangeTerrain` has required the terrain, so without a
    // scene this throws before the lambda runs.
    ChangeTerrain(sx, sy, w, h, [this](int bx, int by) { return sceneTerrain_->TerrainMatrix().At(bx, by); });
}

void ZoneLayer::ChangeTerrain(float sx, float sy, float w, float h, const std::function<int(int, int)>& valueAt) {
    ZoneTerrainData& terrain = Require(terrain_.get());
    const int left = std::max(ToInt(sx / terrain.CellW()), 0);
    const int top = std::max(ToInt(sy / terrain.CellH()), 0);
    // The far edge's cell is included: with cells 2 wide, sx = 4 and w = 4 give columns 2 to 4,
    // three in all. Clamping keeps the indices on the map, and a rectangle wholly outside leaves
    // left > right or top > bottom, so nothing is written.
    const int right = std::min(ToInt((sx + w) / terrain.CellW()), terrain.XCount() - 1);
    const int bottom = std::min(ToInt((sy + h) / terrain.CellH()), terrain.YCount() - 1);
    for (int bx = left; bx <= right; ++bx) {
        for (int by = top; by <= bottom; ++by) {
            terrain.setValue(bx, by, valueAt(bx, by));
            if (pathFinder_) pathFinder_->ResetValue(bx, by);
        }
    }
}

bool ZoneLayer::TouchMap(float x, float y) const {
    const ZoneInfo& grid = Require(sceneTerrain_.get());
    const bool inside =
        x >= 0 && y >= 0 && x < static_cast<float>(grid.TotalWidth()) && y < static_cast<float>(grid.TotalHeight());
    // The bounds test must come first, because it keeps outside coordinates from becoming cell
    // indices. The far edges are outside too: on a map 100 wide, x = 100 is blocked.
    return !inside || terrain_->getFlag(ToInt(x) / grid.GridCellW(), ToInt(y) / grid.GridCellH());
}

// Targets

Ref<ZoneUnit> ZoneLayer::Nearest(const std::vector<Ref<ZoneUnit>>& units, Vector2 point) {
    Ref<ZoneUnit> nearest;
    float best = std::numeric_limits<float>::max();
    for (const Ref<ZoneUnit>& unit : units) {
        const float distance = MathVector::getDistance(point, unit->Position());
        // The strict comparison lets the earlier of two equally distant units win. An empty list
        // leaves the result none.
        if (distance < best) {
            best = distance;
            nearest = unit;
        }
    }
    return nearest;
}

Ref<ZoneUnit> ZoneLayer::GetNearUnit(float x, float y, std::uint8_t force) const {
    // Only the force is tested, so dead units are found as well.
    return Nearest(SelectAll<ZoneUnit>(objects_, [&](const ZoneUnit& unit) { return unit.Force() == force; }), {x, y});
}

Ref<ZoneUnit> ZoneLayer::GetNearTarget(const ZoneActor& owner) const {
    const auto isEnemy = [&](const ZoneUnit& unit) {
        const UnitType type = unit.Info->UType;
        return unit.Force() != owner.Force() && type != UnitType::TYPE_TRIGGER && type != UnitType::TYPE_NEUTRALITY &&
               IsAlive(unit);
    };
    return Nearest(SelectAll<ZoneUnit>(objects_, isEnemy), owner.Position());
}

bool ZoneLayer::IsPickableItem(const ZoneActor& owner, const ZoneItem& item) const {
    const ItemTemplate& info = *item.Info;
    return info.Pickable && (info.DropForAll || item.Force() == owner.Force()) &&
           CMath::intersectRound(item.X(), item.Y(), info.BodySize, owner.X(), owner.Y(), owner.Info->BodySize);
}

Ref<ZoneItem> ZoneLayer::GetNearPickableItem(const ZoneActor& owner) const {
    return SelectFirst<ZoneItem>(objects_, [&](const ZoneItem& item) { return IsPickableItem(owner, item); });
}

bool ZoneLayer::IsAttackable(const ZoneUnit& src, const ZoneUnit& target,
                             SkillTemplate::CastTarget expectTarget) const {
    using enum SkillTemplate::CastTarget;
    // This comes before the choice of target, so an inactive unit fails even for `Self` and
    // `EveryOne`.
    if (!target.IsActive()) return false;
    switch (expectTarget) {
        case Enemy: return src.Force() != target.Force();
        case Alias:
        case PetForMaster: return &src != &target && src.Force() == target.Force();
        case Self: return &src == &target;
        case EveryOne: return true;
        case NA: break;
    }
    return false;
}

std::vector<Ref<ZoneUnit>> ZoneLayer::GetSkillAttackableUnits(const ZoneUnit& src, const SkillTemplate& skill) const {
    return SelectAll<ZoneUnit>(objects_, [&](const ZoneUnit& unit) {
        // `src` is dropped before the virtual rule is asked, so even an `EveryOne` skill leaves
        // its caster out. Reach is measured to the hit size, not to the body size used for
        // collisions.
        return &unit != &src && IsAttackable(src, unit, skill.ExpectTarget) &&
               CMath::intersectRound(src.X(), src.Y(), skill.AttackRange, unit.X(), unit.Y(), unit.Info->BodyHitSize);
    });
}

// Collisions

Ref<ZoneUnit> ZoneLayer::TouchUnit(const ZoneUnit& src, float x, float y, float r) const {
    return SelectFirst<ZoneUnit>(objects_, [&](const ZoneUnit& unit) { return Blocks(unit, src, x, y, r); });
}

Ref<ZoneUnit> ZoneLayer::TouchBuilding(const ZoneUnit& src, float x, float y, float r) const {
    return SelectFirst<ZoneUnit>(objects_, [&](const ZoneUnit& unit) {
        return unit.Info->UType == UnitType::TYPE_BUILDING && Blocks(unit, src, x, y, r);
    });
}

bool ZoneLayer::TouchAny(const ZoneUnit& src, float& addX, float& addY) const {
    if (src.TouchMap()) {
        // Each axis is tried alone from the present position, so a unit slides along walls: if a
        // step of (3, 2) meets a wall only in x, (0, 2) remains.
        if (TouchMap(src.X() + addX, src.Y())) addX = 0;
        if (TouchMap(src.X(), src.Y() + addY)) addY = 0;
    }
    const float x = src.X() + addX;
    const float y = src.Y() + addY;
    const float r = src.Info->BodySize;
    // Uses the step as already cut by the terrain. A unit that collides only with the terrain is
    // still stopped by buildings, though it passes through other units.
    return (src.TouchObj() && TouchUnit(src, x, y, r)) || (src.TouchMap() && TouchBuilding(src, x, y, r));
}

}  // namespace tarvex::zone
