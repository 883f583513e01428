/*
 * Slides a node to a point with a timed move, and builds on it a panel that slides in when shown
 * and out when closed. Closing marks the panel as not open at once, while its removal waits until
 * the slide has ended.
 */
#include "game/toolkit/forms/form_panel.h"

#include "core/log/engine_log.h"
#include "ui/core/actions/timed_actions.h"

namespace tarvex::ui {

void SlideTo(ActionNode& node, const Point2D& target, int curve, std::function<void()> onEnd, float seconds) {
    const auto move = MakeRef<MoveAction>();
    move->SetTargetX(target.x);
    move->SetTargetY(target.y);
    move->SetDuration(seconds);
    move->SetTransitionsType(curve);
    if (onEnd) move->ActionFinishCallBack.Add([onEnd = std::move(onEnd)](const Ref<ActionNode>&) { onEnd(); });
    node.AddAction(move);
}

SlidingPanel::SlidingPanel(std::string_view layout, std::optional<float> restX, float edgeX)
    : FormPanel(layout), restX_(restX.value_or(root->X())), hiddenX_(edgeX - root->Width()) {
    root->SetX(restX_);
}

void SlidingPanel::Show(bool smooth) {
    if (!smooth || !IsOpen()) return;
    root->SetX(hiddenX_);
    SlideTo(*root, {restX_, root->Y()});
}

// A smooth close does nothing while one is already running, but an unsmooth one still finishes at
// once.
void SlidingPanel::Close(bool smooth) {
    if (IsDispose() || (smooth && !IsOpen())) return;
    const Ref<SlidingPanel> self = RefTo(this);
    StopListening();
    if (!smooth || !Parent()) return Finish(false);
    SetEnable(false);
    SlideTo(*root, {hiddenX_, root->Y()}, Transitions::EASE_IN, [weak = Weak<SlidingPanel>(self)] {
        if (const auto panel = weak.Lock()) panel->Finish(true);
    });
}

void SlidingPanel::Finish(bool slid) {
    CatchAndLog("Closing a panel", [&] { OnClosed(slid); });
    // Qualified, since the class's own Close() asks for a smooth close, which returns early on a
    // panel that is no longer open.
    FormPanel::Close();
}

}  // namespace tarvex::ui
