/*
 * Builds, stores and loads the cell grid of a zone. The sized constructor and `ReadExternal` both
 * pass their counts through `CheckedCellCount` before allocating, and the binary form is a header
 * of five numbers followed by the cells.
 */
#include "zone/model/scene/zone_info.h"

#include <fmt/format.h>

#include "core/io/object_stream.h"
#include "core/reflection/describe.h"

namespace tarvex::zone {

namespace {

std::int64_t CheckedCellCount(int xcount, int ycount) {
    // The product is taken in 64 bits so that it cannot overflow before the test. 32768 x 128
    // gives exactly `kMaxCells` and passes; 32768 x 129 throws although both sides are within
    // `kMaxSide`.
    const std::int64_t cells = std::int64_t{xcount} * ycount;
    if (xcount < 0 || ycount < 0 || std::max(xcount, ycount) > ZoneInfo::kMaxSide || cells > ZoneInfo::kMaxCells) {
        throw IOException(fmt::format("Impossible terrain size : {} x {}", xcount, ycount));
    }
    return cells;
}

}  // namespace

ZoneInfo::ZoneInfo(int xcount, int ycount, int gridW, int gridH)
    : mXCount(xcount), mYCount(ycount), mGridCellW(gridW), mGridCellH(gridH) {
    CheckedCellCount(xcount, ycount);
    mTerrainMatrix = Array2D<int>(xcount, ycount);
}

void ZoneInfo::WriteExternal(IOutputStream& output) const {
    output.Put(ID, mXCount, mYCount, mGridCellW, mGridCellH);
    // Here y varies fastest. `ReadExternal` fills the cells in the array's own iteration order, so
    // the two must agree.
    for (int x = 0; x < mXCount; ++x) {
        for (int y = 0; y < mYCount; ++y) output.Put(mTerrainMatrix.At(x, y));
    }
}

void ZoneInfo::ReadExternal(IInputStream& input) {
    input.Get(ID, mXCount, mYCount, mGridCellW, mGridCellH);
    // The counts come from the stream, so they are tested before they size the array.
    input.CheckCount(CheckedCellCount(mXCount, mYCount));
    mTerrainMatrix = Array2D<int>(mXCount, mYCount);
    for (int& cell : mTerrainMatrix) input.Get(cell);
}

void ZoneInfo::Describe() {
    using T = ZoneInfo;
    // `TerrainMatrix` has two overloads, so a lambda picks the one that returns a mutable grid.
    Class<T, ITemplateData>("VizireVA.Zone.ZoneInfo")
        .TypeId(0x4001)
        .Field("ID", &T::ID)
        .Field("mTerrainMatrix", &T::mTerrainMatrix)
        .Field("mXCount", &T::mXCount)
        .Field("mYCount", &T::mYCount)
        .Field("mGridCellW", &T::mGridCellW)
        .Field("mGridCellH", &T::mGridCellH)
        .Property("TerrainMatrix", [](T& self) -> Array2D<int>& { return self.TerrainMatrix(); })
        .Property("XCount", &T::XCount)
        .Property("YCount", &T::YCount)
        .Property("GridCellW", &T::GridCellW)
        .Property("GridCellH", &T::GridCellH)
        .Property("TotalWidth", &T::TotalWidth)
        .Property("TotalHeight", &T::TotalHeight)
        .Method("Clone", &T::Clone);
}

}  // namespace tarvex::zone
