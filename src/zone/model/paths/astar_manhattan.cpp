/*
 * Searches a grid for a way and turns it into a short chain of way points. findPath rejects
 * blocked ends, lets the base class search from cell to cell through Nexts and getDistance, and
 * has optimizePath drop the points that a straight line can bypass. The search reads the states in
 * cells_, while the point and line tests read the map itself, so a cell that starts to block must
 * be reported through ResetValue before the search avoids it.
 */
#include "zone/model/paths/astar_manhattan.h"

#include <algorithm>
#include <cstdlib>

#include "core/util/cmath.h"
#include "core/util/numbers.h"

namespace tarvex::zone {

namespace {

// A diagonal step at 14.4 is cheaper than the two straight ones it replaces, which cost 20.
constexpr float kStraightCost = 10;
constexpr float kDiagonalCost = 14.4f;

/// The neighbours of a cell in the order they are tried, which settles ties.
constexpr struct {
    int dx, dy;
} near_table[] = {{1, 1}, {0, 1}, {-1, 1}, {1, 0}, {-1, 0}, {1, -1}, {0, -1}, {-1, -1}};

/// Line tests work on whole zone units.
int WholeCellSize(float size) {
    // The minimum of 1 keeps the result usable as a divisor for cells smaller than one unit.
    return std::max(ToInt(size), 1);
}

}  // namespace

const AstarManhattan::MWayPoint& AstarManhattan::MWayPoint::Tail() const {
    const MWayPoint* last = this;
    while (last->next_) last = last->next_.get();
    return *last;
}

AstarManhattan::AstarManhattan(const ManhattanMap& map_data)
    : RTSAstar(map_data.XCount() * map_data.YCount()),
      tmap(map_data),
      xcount(map_data.XCount()),
      ycount(map_data.YCount()),
      cellw(map_data.CellW()),
      cellh(map_data.CellH()) {
    cells_.reserve(static_cast<size_t>(xcount) * ycount);
    // Rows outside, columns inside: this must match getMapNode, which computes the index into
    // cells_.
    for (int by = 0; by < ycount; ++by) {
        for (int bx = 0; bx < xcount; ++bx) {
            cells_.push_back(tmap.getFlag(bx, by) ? CellState::BlockedForGood : CellState::Free);
        }
    }
}

Ref<AstarManhattan::MWayPoint> AstarManhattan::findPath(float sx, float sy, float dx, float dy) {
    if (touchMapPoint(sx, sy) || touchMapPoint(dx, dy)) return nullptr;
    const std::vector<MapNode> raw = findPath(getMapNode(CellAt(sx, sy)), getMapNode(CellAt(dx, dy)));
    if (raw.empty()) return nullptr;
    return optimizePath(raw, {sx, sy}, {dx, dy});
}

void AstarManhattan::ResetValue(int bx, int by) {
    if (!containsNode({bx, by})) return;
    CellState& state = cells_[getMapNode({bx, by})];
    // Reads the flag from the map, so the map has to be changed before this call.
    if (state != CellState::BlockedForGood) state = tmap.getFlag(bx, by) ? CellState::Blocked : CellState::Free;
}

void AstarManhattan::Nexts(MapNode node, std::vector<Step>& steps) const {
    const Cell from = CellOf(node);
    for (const auto& [dx, dy] : near_table) {
        const Cell to{from.bx + dx, from.by + dy};
        // The bounds test must come first. On a grid 10 cells wide, cell (10, 0) would get node
        // 10, which is really cell (0, 1).
        if (!containsNode(to) || cells_[getMapNode(to)] != CellState::Free) continue;
        steps.push_back({getMapNode(to), dx == 0 || dy == 0 ? kStraightCost : kDiagonalCost});
    }
}

float AstarManhattan::getDistance(MapNode node, MapNode target) const {
    const Cell from = CellOf(node);
    const Cell to = CellOf(target);
    // Counts cells and not step costs: from (2, 3) to (5, 7) it gives 3 + 4 = 7, while three
    // diagonal steps and a straight one cost 53.2.
    return static_cast<float>(std::abs(from.bx - to.bx) + std::abs(from.by - to.by));
}

Ref<AstarManhattan::MWayPoint> AstarManhattan::optimizePath(const std::vector<MapNode>& raw, Vector2 start,
                                                            Vector2 destination) const {
    // `raw` must not be empty, or the subtraction would wrap around; findPath checks that.
    const size_t last = raw.size() - 1;
    const auto position = [&](size_t index) { return index == last ? destination : CentreOf(raw[index]); };

    // Keep the point before each one that cannot be seen from the last point kept.
    std::vector<size_t> kept;
    Vector2 anchor = start;
    for (size_t index = 0; index <= last; ++index) {
        const Vector2 point = position(index);
        if (!touchMapLine(anchor.x, anchor.y, point.x, point.y)) continue;
        // Node 0 has no predecessor and keeps itself. If node 3 is the first one hidden from the
        // start, node 2 is kept and the following nodes are tested from there.
        kept.push_back(index == 0 ? 0 : index - 1);
        anchor = position(kept.back());
    }
    kept.push_back(last);
    // Index 0 can be kept twice, for instance when nodes 0 and 1 are both hidden. The indexes
    // never decrease, so equal ones are neighbours, as std::unique needs.
    kept.erase(std::unique(kept.begin(), kept.end()), kept.end());

    Ref<MWayPoint> path;
    // Goes backwards because a way point receives its successor on construction. The last one made
    // is the first to walk to.
    for (auto index = kept.rbegin(); index != kept.rend(); ++index) {
        const Cell cell = CellOf(raw[*index]);
        path = MakeRef<MWayPoint>(cell.bx, cell.by, position(*index), path);
    }
    return path;
}

bool AstarManhattan::touchMapPoint(float x, float y) const {
    const Cell cell = CellAt(x, y);
    return !containsNode(cell) || tmap.getFlag(cell.bx, cell.by);
}

bool AstarManhattan::touchMapLine(float x0, float y0, float x1, float y1) const {
    if (touchMapPoint(x0, y0) || touchMapPoint(x1, y1)) return true;
    const Line2 line(x0, y0, x1, y1);
    const int height = WholeCellSize(cellh);
    // The row range is clamped to the grid, as getFlag is later asked for these rows.
    const int bottom = std::min(ToInt(line.getMaxY()) / height, ycount - 1);
    for (int by = std::max(ToInt(line.getMinY()) / height, 0); by <= bottom; ++by) {
        if (touchMapRow(line, by)) return true;
    }
    return false;
}

bool AstarManhattan::touchMapRow(const Line2& line, int by) const {
    const int width = WholeCellSize(cellw);
    const int height = WholeCellSize(cellh);
    const auto top = static_cast<float>(by * height);
    const auto bottom = static_cast<float>((by + 1) * height);

    int first = std::max(ToInt(line.getMinX()) / width, 0);
    int last = std::min(ToInt(line.getMaxX()) / width, xcount - 1);
    // A steep line narrows the columns, and its span is large enough to divide by; a flatter one
    // tests its whole x range. With cells of 10 by 10 and a line from (0, 0) to (100, 50), row 2
    // is crossed between x = 40 and x = 60, so columns 3 to 7 are tested.
    if (const Vector2 span = line.q - line.p; std::abs(span.y) > cellh) {
        // Only the cells beside the stretch that crosses this row can be touched; one to spare covers rounding.
        const float atTop = line.p.x + span.x * (top - line.p.y) / span.y;
        const float atBottom = line.p.x + span.x * (bottom - line.p.y) / span.y;
        first = std::max(first, ToInt(std::min(atTop, atBottom)) / width - 1);
        last = std::min(last, ToInt(std::max(atTop, atBottom)) / width + 1);
    }
    for (int bx = first; bx <= last; ++bx) {
        if (!tmap.getFlag(bx, by)) continue;
        const auto left = static_cast<float>(bx * width);
        const auto right = static_cast<float>((bx + 1) * width);
        if (CMath::intersectRectLine(left, top, right, bottom, line.p.x, line.p.y, line.q.x, line.q.y)) return true;
    }
    return false;
}

bool AstarManhattan::containsNode(Cell cell) const {
    return cell.bx >= 0 && cell.bx < xcount && cell.by >= 0 && cell.by < ycount;
}

AstarManhattan::Cell AstarManhattan::CellAt(float x, float y) const {
    return {ToInt(x / cellw), ToInt(y / cellh)};
}

// The half cell moves from the corner to the middle: column 3 of width 10 starts at 30 and gives
// 35.
Vector2 AstarManhattan::CentreOf(MapNode node) const {
    const Cell cell = CellOf(node);
    return {static_cast<float>(cell.bx) * cellw + cellw * 0.5f, static_cast<float>(cell.by) * cellh + cellh * 0.5f};
}

}  // namespace tarvex::zone
