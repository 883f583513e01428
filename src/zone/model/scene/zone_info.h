#pragma once

#include "core/reflection/array.h"
#include "zone/model/templates/template_data.h"

namespace tarvex::zone {

/// The ground of a zone: a grid of cells indexed (x, y), where 0 is walkable and anything else blocks.
class ZoneInfo : public ITemplateData {
public:
    /// A file that claims a larger grid is damaged.
    static constexpr int kMaxSide = 32768;
    static constexpr int kMaxCells = 2048 * 2048;

    int ID = 0;
    Array2D<int> mTerrainMatrix;
    int mXCount = 0;
    int mYCount = 0;
    int mGridCellW = 0;  ///< In zone units.
    int mGridCellH = 0;

    ZoneInfo() = default;
    /// All walkable. Throws for an impossible size.
    ZoneInfo(int xcount, int ycount, int gridW, int gridH);

    Array2D<int>& TerrainMatrix() { return mTerrainMatrix; }
    const Array2D<int>& TerrainMatrix() const { return mTerrainMatrix; }
    int XCount() const { return mXCount; }
    int YCount() const { return mYCount; }
    int GridCellW() const { return mGridCellW; }
    int GridCellH() const { return mGridCellH; }
    int TotalWidth() const { return mXCount * mGridCellW; }
    int TotalHeight() const { return mYCount * mGridCellH; }

    int TemplateID() const override { return ID; }
    Ref<ZoneInfo> Clone() const { return MakeRef<ZoneInfo>(*this); }
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();
};

}  // namespace tarvex::zone
