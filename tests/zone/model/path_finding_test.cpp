/*
 * Checks the grid path finder and its line-touch test, first on small hand-drawn maps whose
 * answers can be read off, then on random maps against plain reference computations. Walk turns
 * the finder's linked points into a list that can be compared. For the random maps, Scattered
 * fills a grid from a seeded generator, and the finder must match either PlainSearch, ties
 * included, or a cell-by-cell scan of the line's bounding box. PlainSearch keeps its costs between
 * calls, so both searchers must get the same searches in the same order.
 */
#include <algorithm>
#include <cmath>

#include <gtest/gtest.h>

#include "core/util/cmath.h"
#include "core/util/random.h"
#include "support/walk_grid.h"
#include "zone/model/paths/astar_manhattan.h"

namespace tarvex::zone {
namespace {

using Points = std::vector<std::pair<float, float>>;
using test::WalkGrid;

Points Walk(AstarManhattan& finder, Vector2 from, Vector2 to) {
    Points points;
    for (auto point = finder.findPath(from.x, from.y, to.x, to.y); point; point = point->Next()) {
        points.emplace_back(point->X, point->Y);
    }
    return points;
}

TEST(AstarManhattan, SmoothsAnOpenRowDownToTheDestination) {
    const WalkGrid grid(10, 10, 32);
    AstarManhattan finder(grid);
    EXPECT_EQ(Walk(finder, {16, 16}, {300, 20}), (Points{{300, 20}}));
    EXPECT_EQ(Walk(finder, {-0.5f, 16}, {300, 20}), (Points{{300, 20}})) << "truncation puts -0.5 in the first cell";
}

TEST(AstarManhattan, FindsNoPathWhereThereIsNothingToWalk) {
    const WalkGrid grid({"..#.", "..#."}, 10);
    AstarManhattan finder(grid);
    // The outside goal uses -10 because that gives row -1 with cells of 10; a value such as -5
    // would truncate to row 0 and count as inside.
    const struct {
        const char* what;
        Vector2 from, to;
    } cases[] = {{"same cell", {1, 1}, {9, 9}},        {"blocked goal", {5, 5}, {25, 5}},
                 {"blocked start", {25, 5}, {5, 5}},   {"walled off", {5, 5}, {35, 5}},
                 {"start outside", {40, 5}, {35, 15}}, {"goal outside", {5, 5}, {5, -10}}};
    for (const auto& c : cases) EXPECT_EQ(Walk(finder, c.from, c.to), Points{}) << c.what;
}

TEST(AstarManhattan, BendsAtCellCentresAroundAWall) {
    const WalkGrid grid({"..#..", "..#..", "....."}, 10);
    AstarManhattan finder(grid);
    // Every line that grazes the wall's corner counts as touching it, so both cells beside the gap stay.
    EXPECT_EQ(Walk(finder, {5, 5}, {45, 5}), (Points{{15, 15}, {25, 25}, {35, 15}, {45, 5}}));
    EXPECT_EQ(finder.findPath(5, 5, 44, 3)->Tail().X, 44);
}

TEST(AstarManhattan, SqueezesDiagonallyBetweenTwoCorners) {
    const WalkGrid grid({".#", "#."}, 10);
    AstarManhattan finder(grid);
    EXPECT_EQ(Walk(finder, {5, 5}, {16, 16}), (Points{{16, 16}}));
}

TEST(AstarManhattan, FollowsAGateButNeverEntersACellThatBlockedFromTheStart) {
    WalkGrid grid({"...", ".#."}, 10);
    AstarManhattan finder(grid);
    // Changes add up from call to call. Row 0 must still be closed when the second call clears row
    // 1, so that the only way through is the cell that was blocked when the finder was built.
    const auto passableAfter = [&](int by, int value) {
        grid.setValue(1, by, value);
        finder.ResetValue(1, by);
        return !Walk(finder, {5, 5}, {25, 5}).empty();
    };
    EXPECT_FALSE(passableAfter(0, 1));
    EXPECT_FALSE(passableAfter(1, 0));
    EXPECT_TRUE(passableAfter(0, 0));
}

/// The search in its plainest form, with an open list that is scanned for the first smallest cost.
class PlainSearch {
public:
    explicit PlainSearch(const WalkGrid& grid) : grid_(grid), cost_(grid.XCount() * grid.YCount()) {}

    // Returns the cells after src up to and including dst, or nothing when they are equal or no
    // way exists. A cell keeps the first father that reaches it and is never reopened, so the
    // order of the neighbour loops and of the open list decides between equal costs.
    std::vector<int> Find(int src, int dst) {
        if (src == dst) return {};
        const int width = grid_.XCount();
        const auto total = [&](int cell) {
            return cost_[cell] + static_cast<float>(abs(cell % width - dst % width) + abs(cell / width - dst / width));
        };
        std::vector<int> father(cost_.size(), -1);
        std::vector<int> open{src};
        father[src] = src;
        // Adds to whatever an earlier search left in this cell. The leftover raises all costs of
        // this search alike, yet it can change how the float sums round and so which cells tie.
        cost_[src] += 10;
        while (!open.empty()) {
            const auto best = std::ranges::min_element(open, {}, total);
            const int cell = *best;
            open.erase(best);
            for (int dy = 1; dy >= -1; --dy) {
                for (int dx = 1; dx >= -1; --dx) {
                    const int x = cell % width + dx, y = cell / width + dy, next = y * width + x;
                    if (x < 0 || x >= width || y < 0 || y >= grid_.YCount()) continue;
                    if (grid_.getFlag(x, y) || father[next] >= 0) continue;
                    father[next] = cell;
                    cost_[next] = cost_[cell] + (dx != 0 && dy != 0 ? 14.4f : 10.0f);
                    open.push_back(next);
                }
            }
            // Tested after the neighbours are opened, because the costs written to them stay
            // behind for later searches that start there.
            if (cell != dst) continue;
            std::vector<int> path;
            for (int step = dst; step != src; step = father[step]) path.insert(path.begin(), step);
            return path;
        }
        return {};
    }

private:
    const WalkGrid& grid_;
    std::vector<float> cost_;
};

constexpr int kSide = 24;

WalkGrid Scattered(Random& random, int percentBlocked) {
    WalkGrid grid(kSide, kSide, 4);
    for (int cell = 0; cell < kSide * kSide; ++cell) {
        grid.setValue(cell % kSide, cell / kSide, random.Next(0, 100) < percentBlocked);
    }
    return grid;
}

TEST(AstarManhattan, BreaksTiesLikeAPlainListSearchOverARunOfSearches) {
    Random random(7);
    for (const int percentBlocked : {0, 10, 35}) {
        const WalkGrid grid = Scattered(random, percentBlocked);
        AstarManhattan finder(grid);
        PlainSearch plain(grid);
        for (int search = 0; search < 150; ++search) {
            const int src = random.Next(0, kSide * kSide);
            const int dst = random.Next(0, kSide * kSide);
            ASSERT_EQ(finder.findPath(src, dst), plain.Find(src, dst)) << percentBlocked << "%, search " << search;
        }
    }
}

TEST(AstarManhattan, TouchesTheSameCellsAsATestOfTheWholeBoundingBox) {
    Random random(11);
    const WalkGrid grid = Scattered(random, 4);
    const AstarManhattan finder(grid);
    for (int trial = 0; trial < 3000; ++trial) {
        float ends[4];  // on half units, so that many lines run along edges and through corners
        for (float& end : ends) end = static_cast<float>(random.Next(0, kSide * 8)) / 2;
        const auto [x0, y0, x1, y1] = ends;
        bool touches = finder.touchMapPoint(x0, y0) || finder.touchMapPoint(x1, y1);
        // Starts at the cell that holds the smaller end: from 3 to 9 the rows begin at 0, 4 and 8.
        // With the smaller end exactly on 8, the cell that stops at 8 is left out, while a larger
        // end on 8 still takes in the cell from 8 to 12.
        for (float y = std::floor(std::min(y0, y1) / 4) * 4; y <= std::max(y0, y1); y += 4) {
            for (float x = std::floor(std::min(x0, x1) / 4) * 4; x <= std::max(x0, x1); x += 4) {
                touches |= finder.touchMapPoint(x, y) && CMath::intersectRectLine(x, y, x + 4, y + 4, x0, y0, x1, y1);
            }
        }
        ASSERT_EQ(finder.touchMapLine(x0, y0, x1, y1), touches) << x0 << "," << y0 << " to " << x1 << "," << y1;
    }
}

}  // namespace
}  // namespace tarvex::zone
