#pragma once

#include <cstdint>
#include <vector>

#include "core/util/ref.h"
#include "zone/model/geometry/vector2.h"
#include "zone/model/paths/manhattan_map.h"
#include "zone/model/paths/rts_astar.h"

namespace tarvex::zone {

/// Finds smoothed paths over a walk grid with eight neighbours to a cell. A diagonal step may cut the corner of a
/// blocking cell, and a cell that blocks when the path finder is built is never entered, even once it is freed.
///
/// The grid must outlive the path finder. Use it from one thread.
class AstarManhattan final : public RTSAstar {
public:
    /// One point of a path, and through Next the rest of it.
    class MWayPoint {
    public:
        MWayPoint(int bx, int by, Vector2 position, Ref<MWayPoint> next)
            : BX(bx), BY(by), X(position.x), Y(position.y), next_(std::move(next)) {}

        /// By value, so that `point = point->Next()` is safe.
        Ref<MWayPoint> Next() const { return next_; }
        const MWayPoint& Tail() const;

        const int BX;  ///< The cell.
        const int BY;
        float X;  ///< The zone position: the cell's centre or, for the last point, the exact destination.
        float Y;

    private:
        Ref<MWayPoint> next_;
    };

    explicit AstarManhattan(const ManhattanMap& map_data);

    using RTSAstar::findPath;
    /// The first point to walk to. None when an end lies outside the grid or in a blocking cell, when both lie in the
    /// same cell, or when there is no way.
    Ref<MWayPoint> findPath(float sx, float sy, float dx, float dy);

    /// To be called for every cell of the grid that has changed.
    void ResetValue(int bx, int by);

    /// Whether the point's cell blocks. Everything outside the grid does.
    bool touchMapPoint(float x, float y) const;
    /// Whether the segment touches a blocking cell.
    bool touchMapLine(float x0, float y0, float x1, float y1) const;

private:
    struct Cell {
        int bx;
        int by;
    };

    enum class CellState : uint8_t { Free, Blocked, BlockedForGood };

    void Nexts(MapNode node, std::vector<Step>& steps) const override;
    float getDistance(MapNode node, MapNode target) const override;

    Ref<MWayPoint> optimizePath(const std::vector<MapNode>& raw, Vector2 start, Vector2 destination) const;
    bool touchMapRow(const Line2& line, int by) const;

    bool containsNode(Cell cell) const;
    Cell CellAt(float x, float y) const;
    Cell CellOf(MapNode node) const { return {node % xcount, node / xcount}; }
    MapNode getMapNode(Cell cell) const { return cell.by * xcount + cell.bx; }
    Vector2 CentreOf(MapNode node) const;

    const ManhattanMap& tmap;
    const int xcount;
    const int ycount;
    const float cellw;
    const float cellh;
    std::vector<CellState> cells_;  // row by row
};

}  // namespace tarvex::zone
