/*
 * Counts the instructions of a path search through a slalom on two grids and reports their ratio.
 * The larger grid has twice the side and so four times the cells: a ratio near 4 means that the
 * cost follows the area.
 */
#include "support/bench.h"
#include "support/walk_grid.h"
#include "zone/model/paths/astar_manhattan.h"

namespace tarvex::zone {
namespace {

/// A square grid crossed by seven walls whose gaps alternate between its two ends.
class Slalom {
public:
    explicit Slalom(int side) : grid_(WithWalls(side)), farCorner_(static_cast<float>(side) - 0.5f) {}

    void FindPath() { bench::DoNotOptimize(finder_.findPath(0.5f, 0.5f, farCorner_, farCorner_)->X); }

private:
    static test::WalkGrid WithWalls(int side) {
        constexpr int kLanes = 8;
        const int lane = side / kLanes;
        test::WalkGrid grid(side, side, 1);
        for (int wall = 1; wall < kLanes; ++wall) {
            // With a side of 128 a lane is 16 cells. Wall 1 fills rows 0 to 111 and is open at 112
            // to 127, wall 2 fills 16 to 127 and is open at 0 to 15, so the path has to cross the
            // grid between walls.
            const int first = wall % 2 == 0 ? lane : 0;
            for (int by = first; by < first + side - lane; ++by) grid.setValue(wall * lane, by, 1);
        }
        return grid;
    }

    const test::WalkGrid grid_;
    const float farCorner_;
    // Initialised from grid_, which therefore has to be declared before it.
    AstarManhattan finder_{grid_};
};

}  // namespace

TARVEX_COUNTING_BENCH(PathFinding) {
    const auto finding = [](int side) {
        Slalom slalom(side);
        return bench::Instructions([&slalom] { slalom.FindPath(); });
    };
    bench::Report("zone: instructions of a path across 256 x 256 cells / 128 x 128", finding(256) / finding(128), 8);
}

}  // namespace tarvex::zone
