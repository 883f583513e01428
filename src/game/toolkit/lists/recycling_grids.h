#pragma once

#include "core/util/routine.h"
#include "game/toolkit/lists/grids.h"

// The layouts that keep a ring of nodes a little larger than the view, however many items there are.
namespace tarvex::ui {

/// Item g is shown by slot g modulo the ring's size. `Init` adds four spare rows to `VisibleItemNum`.
class RingView : public PaneView {
public:
    /// -1 for a slot that has not been in view yet.
    int VisibleToGlobal(int visibleIndex) const override;
    int GlobalToVisible(int globalIndex) const override;
    /// Gives a slot's node the selected or unselected look of the item that it shows now.
    void UpdateSelectOnScroll(int visibleIndex);

protected:
    int SpareItems() const { return kSpareRows * ColumnNum(); }
    int RingSize() const { return Count(shown_); }
    /// Drops the nodes, and sizes the ring for the present data.
    void ResetRing();
    /// Lays out the pane's cells, and says so if the ring is too small to fill its view.
    void InitRingPane(const Ref<DisplayNode>& sample);
    /// Hands the cell's slot to its item. -1 when the cell has none.
    int ClaimSlot(int gx, int gy);
    void ChildExit(int gx, int gy, const Ref<DisplayNode>& node) override;

private:
    static constexpr int kSpareRows = 4;

    std::vector<int> shown_;  ///< The data index of each slot.
};

/// Makes the ring at once, and fills a node whenever its cell comes into view.
class CoolScrollGridView : public RingView {
public:
    /// Jumps so that the item is near the top, or the end of the list in view.
    void ShowAtIndex(int index);

protected:
    void AfterInit() override;
    void UpdateList() override;
    Ref<DisplayNode> ChildEnter(int gx, int gy) override;
};

/// Starts with placeholders, and makes one real node a frame. Items take touches once all are there. Errors in
/// building are only logged.
class AsyncScrollGridView : public RingView {
public:
    Multicast<> OnAllChildEnterBounds;

    /// Also stops the making of nodes.
    void Dispose(bool dispose) override;

protected:
    void AfterInit() override;
    void UpdateList() override;
    void Release() override;
    Ref<DisplayNode> ChildEnter(int gx, int gy) override;
    virtual void FirstNodeMade(const Ref<DisplayNode>& node) = 0;

private:
    void UpdateListAsyc();
    static Routine CreateNodes(Weak<AsyncScrollGridView> weak, int build);
    /// False once there is nothing left to do.
    bool CreateNextNode();

    std::vector<Ref<DisplayNode>> placeholders_;
    int build_ = 0;  ///< Tells a routine that its nodes are no longer wanted.
};

template <class T>
using VxUIVCoolScrollGrid = VxUICollection<T, CoolScrollGridView>;
template <class T>
using VxUIVCoolScrollList = VxUICollection<T, SingleColumn<CoolScrollGridView>>;

template <class T>
class VxUIAsyncScrollGrid : public VxUICollection<T, AsyncScrollGridView> {
public:
    Multicast<const Ref<DisplayNode>&, const T&> OnFirstChildEnterBounds;

protected:
    void FirstNodeMade(const Ref<DisplayNode>& node) override { OnFirstChildEnterBounds(node, this->Get(0)); }

    void Release() override {
        OnFirstChildEnterBounds.Clear();
        VxUICollection<T, AsyncScrollGridView>::Release();
    }
};

}  // namespace tarvex::ui
