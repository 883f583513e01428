/*
 * Keeps a highlight picture over one cell of a scrolling list by means of node actions.
 * HighlightCell clears the earlier actions, starts the pulse and then adds FollowCell, which
 * recomputes place and opacity from the list's container at its start and at each update.
 * HighlightRow turns a row number into a cell and scrolls the list, and HideHighlight ends the
 * actions.
 */
#include "game/toolkit/lists/row_highlight.h"

#include <algorithm>

#include "game/toolkit/controls/skinning.h"
#include "ui/core/actions/timed_actions.h"

namespace tarvex::ui {
namespace {

/// Runs after the pulse, which would hold the highlight where it began.
class FollowCell : public ActionBase {
public:
    static constexpr const char* ACTIONTYPE = "FollowCell";

    FollowCell(const Ref<UEScrollPan>& list, const Point2D& origin, const Point2D& cell)
        : list_(list), origin_(origin), cell_(cell) {}

    std::string GetActionType() const override { return ACTIONTYPE; }
    void onStart(ActionNode& highlight) override { Place(highlight); }
    void onUpdate(ActionNode& highlight, float /*deltaTime*/) override { Place(highlight); }

private:
    void Place(ActionNode& highlight) const {
        const Ref<UEScrollPan> list = list_.lock();
        // The action holds the list weakly, so it does not keep a closed list alive. The highlight
        // then stays where it last was.
        if (!list || list->IsDispose()) return;
        const Size2D size{highlight.Bounds()->width, highlight.Bounds()->height};
        const float left = cell_.x + list->GetmContainer()->X(), top = cell_.y + list->GetmContainer()->Y();
        // Half the growth is taken off, so that the pulse spreads from the centre: at scale 1.05
        // and height 100 the top moves up by 2.5.
        highlight.SetX(origin_.x + left - (highlight.ScaleX() - 1) * size.width / 2);
        highlight.SetY(origin_.y + top - (highlight.ScaleY() - 1) * size.height / 2);
        // The list does not clip it, so it fades as its cell leaves the view.
        const float hidden = std::max(-top, top + size.height - list->Height()) / size.height;
        // Full opacity lasts until about 4% of the height is hidden, and nothing shows from about
        // 21% on.
        highlight.SetAlpha(std::clamp(1.25f - 6 * hidden, 0.0f, 1.0f));
    }

    Weak<UEScrollPan> list_;
    Point2D origin_;
    Point2D cell_;
};

}  // namespace

void HighlightCell(UICompment& highlight, const Ref<UEScrollPan>& list, const Point2D& origin, const Point2D& cell,
                   const Point2D& pulse) {
    // An older FollowCell would go on pulling the highlight to its former cell.
    highlight.RemoveAllAction(false);
    ScaleEvenly(highlight, 1);
    StartPulse(highlight, pulse);
    highlight.AddAction(MakeRef<FollowCell>(list, origin, cell));
    highlight.SetVisible(true);
}

void HighlightRow(UEImageBox& highlight, const Ref<UEScrollPan>& list, const Point2D& origin, float rowHeight,
                  int selected) {
    constexpr Point2D kPulseScale{1.02f, 1.05f};
    HighlightCell(highlight, list, origin, {0, static_cast<float>(selected) * rowHeight}, kPulseScale);
    list->ShowAt(0, std::max(0, selected - 1), true);
}

void HideHighlight(UEImageBox& highlight) {
    highlight.RemoveAllAction(false);
    ScaleEvenly(highlight, 1);
    highlight.SetVisible(false);
}

}  // namespace tarvex::ui
