/*
 * Answers where things are in the zone: whether terrain blocks a point or a line, which objects
 * are near, and what a body touches. Terrain changes go to terrain_ and the path finder together,
 * so that walking and path finding agree. Objects are sorted into the cells of space_; swapSpace
 * moves them between cells, and change marks tell others that a neighbourhood is no longer the
 * same. The intersectNear searches walk those cells and differ only in the test they add to
 * FirstObstacle.
 */
#include <algorithm>

#include "core/util/cmath.h"
#include "core/util/numbers.h"
#include "zone/model/scene/zone_info.h"
#include "zone/sim/instance_zone.h"

namespace tarvex::zone {

namespace {

// Smallest capacity handed out, so a nearly empty neighbourhood still gets some room.
constexpr int kMinNearCapacity = 10;

constexpr auto kAnything = [](const InstanceZoneObject&) { return true; };

/// The first colliding object near `a` that touches it and passes the test.
template <class Test>
InstanceZoneObject* FirstObstacle(const InstanceZone& zone, const InstanceZoneObject& a, Test test) {
    InstanceZoneObject* found = nullptr;
    zone.ForEachNearObjects(a.X(), a.Y(), [&](InstanceZoneObject& other, bool& stop) {
        // Ends the walk at the first hit, so the result is the first in walking order and not the
        // closest one.
        stop = InstanceZone::intersectObject2(a, other) && other.IntersectObj() && test(other);
        if (stop) found = &other;
    });
    return found;
}

}  // namespace

int InstanceZone::TotalWidth() const {
    return info_->TotalWidth();
}

int InstanceZone::TotalHeight() const {
    return info_->TotalHeight();
}

int InstanceZone::GridCellW() const {
    return info_->GridCellW();
}

int InstanceZone::GridCellH() const {
    return info_->GridCellH();
}

bool InstanceZone::IsInMap(float x, float y) const {
    return x >= 0 && x < static_cast<float>(TotalWidth()) && y >= 0 && y < static_cast<float>(TotalHeight());
}

bool InstanceZone::intersectMap(float x, float y) const {
    // Everything outside the map counts as blocked, and the check comes first so that getFlag gets
    // only cells inside it. With cells 10 wide, x = 37 reads column 3.
    return !IsInMap(x, y) || terrain_.getFlag(ToInt(x) / GridCellW(), ToInt(y) / GridCellH());
}

bool InstanceZone::intersectLineMap(float sx, float sy, float dx, float dy) const {
    // A line with an end outside the map gives false, so false alone does not prove that the way
    // is free.
    return IsInMap(sx, sy) && IsInMap(dx, dy) && pathFinder_.touchMapLine(sx, sy, dx, dy);
}

void InstanceZone::FillTerrain(float sx, float sy, float w, float h, int value) {
    ChangeTerrain(sx, sy, w, h, [value](int, int) { return value; });
}

void InstanceZone::ResetTerrain(float sx, float sy, float w, float h) {
    // Takes the values from the zone's template, which undoes earlier fills in this rectangle.
    ChangeTerrain(sx, sy, w, h, [this](int bx, int by) { return info_->TerrainMatrix().At(bx, by); });
}

// Changes every cell from the one holding the start to the one holding the end, both included and
// cut to the grid. With cells 10 wide, sx = 12 and w = 20 change columns 1 to 3.
void InstanceZone::ChangeTerrain(float sx, float sy, float w, float h, const std::function<int(int, int)>& valueAt) {
    const int lastX = std::min(ToInt((sx + w) / terrain_.CellW()), XCount() - 1);
    const int lastY = std::min(ToInt((sy + h) / terrain_.CellH()), YCount() - 1);
    for (int bx = std::max(ToInt(sx / terrain_.CellW()), 0); bx <= lastX; ++bx) {
        for (int by = std::max(ToInt(sy / terrain_.CellH()), 0); by <= lastY; ++by) {
            terrain_.setValue(bx, by, valueAt(bx, by));
            // Follows each terrain change, or paths would still be planned over the old ground.
            pathFinder_.ResetValue(bx, by);
        }
    }
}

void InstanceZone::swapSpace(InstanceZoneObject& obj, bool nearchange) {
    SpaceCellNode* from = obj.CurrentSpaceCellNode();
    SpaceCellNode* to = GetSpaceCellNode(obj.X(), obj.Y());
    // Moving within one cell changes no list, so it raises no mark and calls no hook.
    if (from == to) return;
    if (from) from->Remove(obj.cellNode_, nearchange);
    if (to) to->Add(obj.cellNode_, nearchange);
    // Either cell may be null, as when the object had none before.
    OnObjectSpaceChanged(*this, obj, from, to);
}

void InstanceZone::clearSpace(InstanceZoneObject& obj) {
    if (SpaceCellNode* cell = obj.CurrentSpaceCellNode()) cell->Remove(obj.cellNode_, true);
    // Marks the whole space as changed even if the object was in no cell.
    space_.NearChange();
}

void InstanceZone::nearChange(InstanceZoneObject& obj) {
    if (SpaceCellNode* cell = obj.CurrentSpaceCellNode()) cell->NearChange();
    space_.NearChange();
}

bool InstanceZone::IsNearChanged(float x, float y, float w, float h) const {
    const auto cellSize = static_cast<float>(SpaceSplitSize());
    // A rectangle smaller than a cell on both sides is judged by its corner (x, y) alone. With
    // cells of 16, 10 by 10 takes this short way, while 16 by 4 checks the cells it covers.
    return w < cellSize && h < cellSize ? IsNearChanged(x, y) : space_.IsNearChanged(space_.Over(x, y, x + w, y + h));
}

int InstanceZone::getNearObjectsCapacity(float x, float y) const {
    return std::max(CountOf<InstanceZoneObject>(space_.Around(x, y), kAnything), kMinNearCapacity);
}

std::vector<InstanceZoneObject*> InstanceZone::getNearObjects(float x, float y) const {
    return Collect<InstanceZoneObject>(space_.Around(x, y), kAnything);
}

std::vector<InstanceZoneObject*> InstanceZone::getNearObjects(float x, float y, float r) const {
    return Collect<InstanceZoneObject>(space_.Around(x, y, r), kAnything);
}

std::vector<InstanceZoneObject*> InstanceZone::getNearObjectsRect(float x1, float y1, float x2, float y2) const {
    return Collect<InstanceZoneObject>(space_.Over(x1, y1, x2, y2), kAnything);
}

bool InstanceZone::intersectObject2(const InstanceZoneObject& s, const InstanceZoneObject& d) {
    // A body does not touch itself. Heights and the IntersectObj setting are left to the callers.
    return &s != &d && CMath::intersectRound(s.X(), s.Y(), s.BodyBlockSize(), d.X(), d.Y(), d.BodyBlockSize());
}

InstanceZoneObject* InstanceZone::intersectNearUnit(const InstanceZoneObject& a) const {
    return FirstObstacle(*this, a, kAnything);
}

InstanceZoneObject* InstanceZone::intersectNearBuilding(const InstanceZoneObject& a) const {
    // Movable bodies are passed over, so only fixed obstacles are found.
    return FirstObstacle(*this, a, [](const InstanceZoneObject& other) { return !other.Moveable(); });
}

InstanceZoneObject* InstanceZone::intersectNearBuildingZ(const InstanceZoneObject& a) const {
    return FirstObstacle(*this, a, [&](const InstanceZoneObject& other) {
        // Touching on the ground is not enough here: the height spans, each starting at Z, must
        // cross too.
        return !other.Moveable() && CMath::IsIntersect2(a.Z(), a.BodyHeight(), other.Z(), other.BodyHeight());
    });
}

}  // namespace tarvex::zone
