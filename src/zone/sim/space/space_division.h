#pragma once

#include <utility>
#include <vector>

namespace tarvex::zone {

class InstanceZoneObject;
class SpaceCellNode;

/// An object's place in the lists of a space cell. Each object has one for life, so changing cells allocates nothing.
class ObjectCellNode {
public:
    struct Links {
        ObjectCellNode* next = nullptr;
        ObjectCellNode* prev = nullptr;
    };

    explicit ObjectCellNode(InstanceZoneObject& obj) : obj_(obj) {}

    SpaceCellNode* Cell() const { return cell_; }
    /// The object moved in the last position pass.
    bool PosDirty() const { return posDirty_; }
    void MarkPosDirty(bool dirty) { posDirty_ = dirty; }

private:
    friend class SpaceCellNode;

    InstanceZoneObject& obj_;
    SpaceCellNode* cell_ = nullptr;
    Links amongAll_;
    Links amongUnits_;
    bool posDirty_ = false;
};

/// One square of the space grid, with its objects in order of entry. Its units are listed once more by themselves: most
/// searches are for them, and a fight may have far more spells.
class SpaceCellNode {
public:
    SpaceCellNode(int cx, int cy) : cx_(cx), cy_(cy) {}

    int CX() const { return cx_; }
    int CY() const { return cy_; }
    int Count() const { return count_; }

    /// `nearchange` also sets the cell's mark.
    void Add(ObjectCellNode& node, bool nearchange);
    void Remove(ObjectCellNode& node, bool nearchange);

    /// Something worth a second look has entered or left since the mark was cleared.
    bool IsNearChanged() const { return nearChanged_; }
    void NearChange() { nearChanged_ = true; }
    void Clear() { nearChanged_ = false; }

    /// Calls `action(object, cancel)` until it sets `cancel`, and returns whether it did. Taking the visited object
    /// out of the cell ends the walk of this cell.
    template <class Action>
    bool ForEach(Action& action) const {
        return all_.ForEach(action);
    }
    /// The same for the objects that are units.
    template <class Action>
    bool ForEachUnit(Action& action) const {
        return units_.ForEach(action);
    }

private:
    using Links = ObjectCellNode::Links;

    template <Links ObjectCellNode::* kLinks>
    struct List {
        void Add(ObjectCellNode& node) {
            (node.*kLinks).prev = tail;
            (tail ? (tail->*kLinks).next : head) = &node;
            tail = &node;
        }
        void Remove(ObjectCellNode& node) {
            const auto [next, prev] = std::exchange(node.*kLinks, {});
            (prev ? (prev->*kLinks).next : head) = next;
            (next ? (next->*kLinks).prev : tail) = prev;
        }
        template <class Action>
        bool ForEach(Action& action) const {
            bool cancel = false;
            for (const ObjectCellNode* node = head; node && !cancel; node = (node->*kLinks).next) {
                action(node->obj_, cancel);
            }
            return cancel;
        }

        ObjectCellNode* head = nullptr;
        ObjectCellNode* tail = nullptr;
    };

    int cx_;
    int cy_;
    List<&ObjectCellNode::amongAll_> all_;
    List<&ObjectCellNode::amongUnits_> units_;
    int count_ = 0;
    bool nearChanged_ = false;
};

/// The uniform grid in which a zone looks for what is near a point. Objects outside it are in no cell.
class SpaceDivision {
public:
    /// Some cells, both bounds included, which may reach beyond the grid.
    struct Block {
        int cx1, cy1, cx2, cy2;
        /// One cell and its neighbours: walked from the middle one, then from the last row and column back to the
        /// first. Other blocks are walked column by column.
        bool neighbourhood = false;
    };

    SpaceDivision(int totalWidth, int totalHeight, int cellSize);

    int SpaceCellSize() const { return cellSize_; }
    int SpaceXCount() const { return xCount_; }
    int SpaceYCount() const { return yCount_; }

    /// None outside the grid.
    SpaceCellNode* getSpaceCell(int cx, int cy) { return Contains(cx, cy) ? &cells_[cx * yCount_ + cy] : nullptr; }
    SpaceCellNode* getSpaceCellNode(float x, float y) { return getSpaceCell(IndexOf(x), IndexOf(y)); }

    /// The cell under the point and its neighbours; nothing if there is no such cell.
    Block Around(float x, float y) const;
    /// The same for a radius below the cell size, else the block over the circle.
    Block Around(float x, float y, float r) const;
    /// The cells under the rectangle, whose corners may come in any order, and a margin of one.
    Block Over(float x1, float y1, float x2, float y2) const;

    /// Calls `test(cell)` until it returns true, and returns whether it did.
    template <class Test>
    bool AnyCell(const Block& block, Test test) const {
        const auto holds = [&](int cx, int cy) { return Contains(cx, cy) && test(cells_[cx * yCount_ + cy]); };
        if (block.neighbourhood) {
            for (const auto& [dx, dy] : kNeighbourhood) {
                if (holds(block.cx1 + 1 + dx, block.cy1 + 1 + dy)) return true;
            }
            return false;
        }
        for (int cx = block.cx1; cx <= block.cx2; ++cx) {
            for (int cy = block.cy1; cy <= block.cy2; ++cy) {
                if (holds(cx, cy)) return true;
            }
        }
        return false;
    }

    /// `SpaceCellNode::ForEach` over a block.
    template <class Action>
    bool ForEach(const Block& block, Action& action) const {
        return AnyCell(block, [&](const SpaceCellNode& cell) { return cell.ForEach(action); });
    }
    template <class Action>
    bool ForEachUnit(const Block& block, Action& action) const {
        return AnyCell(block, [&](const SpaceCellNode& cell) { return cell.ForEachUnit(action); });
    }

    /// Whether both the grid and a cell of the block are marked.
    bool IsNearChanged(const Block& block) const;
    void NearChange() { nearChanged_ = true; }
    void clearSpaceNearChanges();

private:
    static constexpr struct {
        int dx, dy;
    } kNeighbourhood[] = {{0, 0}, {1, 1}, {0, 1}, {-1, 1}, {1, 0}, {-1, 0}, {1, -1}, {0, -1}, {-1, -1}};

    bool Contains(int cx, int cy) const { return cx >= 0 && cx < xCount_ && cy >= 0 && cy < yCount_; }
    /// Truncates towards zero, so the strip just before the grid belongs to its first cells.
    int IndexOf(float coordinate) const;

    int cellSize_;
    int xCount_;
    int yCount_;
    std::vector<SpaceCellNode> cells_;  // column by column
    bool nearChanged_ = true;
};

}  // namespace tarvex::zone
