#pragma once

namespace tarvex::zone {

/// The walk grid that a path finder reads. Cells are addressed by column `bx` and row `by`; callers stay inside.
class ManhattanMap {
public:
    virtual ~ManhattanMap() = default;

    virtual int XCount() const = 0;
    virtual int YCount() const = 0;
    /// Cell size in zone units.
    virtual float CellW() const = 0;
    virtual float CellH() const = 0;

    /// Whether the cell blocks.
    virtual bool getFlag(int bx, int by) const = 0;
    virtual int getValue(int bx, int by) const = 0;
    virtual void setValue(int bx, int by, int value) = 0;
};

}  // namespace tarvex::zone
