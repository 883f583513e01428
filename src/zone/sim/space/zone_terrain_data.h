#pragma once

#include "core/reflection/array.h"
#include "core/util/ref.h"
#include "zone/model/paths/manhattan_map.h"

namespace tarvex::zone {

class ZoneInfo;

/// A zone's own copy of the scene's ground, which gates and other decorations change while it runs.
class ZoneTerrainData final : public ManhattanMap {
public:
    explicit ZoneTerrainData(const ZoneInfo& info);

    int XCount() const override { return terrain_.Rows(); }
    int YCount() const override { return terrain_.Columns(); }
    float CellW() const override { return cellW_; }
    float CellH() const override { return cellH_; }
    bool getFlag(int bx, int by) const override { return getValue(bx, by) != 0; }
    int getValue(int bx, int by) const override { return terrain_.At(bx, by); }
    void setValue(int bx, int by, int value) override { terrain_.At(bx, by) = value; }

private:
    Array2D<int> terrain_;
    float cellW_;
    float cellH_;
};

}  // namespace tarvex::zone
