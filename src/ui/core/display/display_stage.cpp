/*
 * Turns the touch events of one finger into operations on the nodes of the tree. SendTouchEvent
 * stores the event in touch_, finds the node hit and passes it to the handler for the event's
 * type. The begin handler keeps the pressed node in beginTarget_, moves keep the node under the
 * finger in lastNode_, and the end decides between a click and a TouchOut. A long touch is started
 * by an event but counted and raised in Update, so touch_ has to outlive the event that filled it.
 */
#include "ui/core/display/display_stage.h"

#include <utility>

#include "core/util/scope_exit.h"
#include "ui/core/graphics/driver.h"

namespace tarvex::ui {
namespace {

bool IsLive(const Ref<DisplayNode>& node) {
    return node && !node->IsDispose();
}

}  // namespace

bool DisplayStage::SendTouchEvent(const TouchEvent& event) {
    touch_ = {.GlobalX = event.GlobalX, .GlobalY = event.GlobalY, .Target = {}, .CurrentTarget = {}};
    const Ref<DisplayNode> hit = PushEvent(event, true);
    const Ref<DisplayNode> target = hit ? hit : Self();
    touch_.Target = touch_.CurrentTarget = target;

    using enum TouchEvent::TouchEnum;
    switch (event.TouchType) {
        case eTouchBegin: OnHandelTouchBegin(target); break;
        case eTouchEnd: OnHandelTouchEnd(target); break;
        case eTouchMove: OnHandelTouchMove(target); break;
        case eLongTouch: OnHandleLongTouch(target); break;
    }
    return static_cast<bool>(hit);
}

void DisplayStage::OnHandelTouchBegin(const Ref<DisplayNode>& node) {
    // A text entry pressed earlier is told to let go at the next press, even a press on itself. It
    // gets an empty record, and OutputResponseNode is not asked.
    if (const Ref<DisplayNode> previous = beginTarget_.Lock(); IsLive(previous) && previous->TakesTextEntry()) {
        previous->TouchOut({});
    }
    // Set before TouchBegin runs, so that a handler can still redirect the touch with
    // SetTouchBeginTarget.
    beginTarget_ = touch_.Target;
    if (Allows(node, TouchType::eTouchBegin)) node->TouchBegin(touch_);
    moving_ = false;
    touching_ = true;
}

void DisplayStage::OnHandelTouchMove(const Ref<DisplayNode>& node) {
    hold_ = Hold::None;
    moving_ = true;
    // The node under the finger gets the move, although the hook is asked about the pressed one.
    // When the finger goes from A to B, B gets TouchMove first and then A gets TouchOut.
    if (Allows(beginTarget_.Lock(), TouchType::eTouchMove)) node->TouchMove(touch_);
    if (const Ref<DisplayNode> left = lastNode_.Lock(); left != node) SendOut(left);
    lastNode_ = node;
}

void DisplayStage::OnHandelTouchEnd(const Ref<DisplayNode>& node) {
    if (!touching_) return;
    // Forgotten first, since a handler may throw.
    const Ref<DisplayNode> last = std::exchange(lastNode_, {}).Lock();
    EndTouch(node);
    if (IsLive(last)) last->TouchOut(touch_);
}

void DisplayStage::EndTouch(const Ref<DisplayNode>& node) {
    // Reset only on the way out, even after an exception, so the handlers called below still see
    // IsInMove as it was during the touch.
    const ScopeExit forget([this] {
        moving_ = touching_ = false;
        hold_ = Hold::None;
    });
    if (Allows(node, TouchType::eTouchEnd)) node->TouchEnd(touch_);
    // The stage's own handlers see the end of every touch.
    if (touch_.CurrentTarget.Lock().get() != this) TouchEnd(touch_);

    if (const Ref<DisplayNode> began = beginTarget_.Lock(); began != node) {
        SendOut(began);
    } else if (Allows(node, TouchType::eTouchClick)) {
        node->TouchClick(touch_);
    }
}

bool DisplayStage::CancelTouch() {
    // Neither TouchEnd nor TouchClick is sent, and the end event that follows finds touching_
    // false and is dropped.
    if (!std::exchange(touching_, false)) return false;
    moving_ = false;
    hold_ = Hold::None;
    const Ref<DisplayNode> last = std::exchange(lastNode_, {}).Lock(), began = beginTarget_.Lock();
    SendOut(began);
    if (last != began) SendOut(last);
    return true;
}

void DisplayStage::OnHandleLongTouch(const Ref<DisplayNode>& node) {
    // The long-touch event comes in every frame, so a count that is running or already raised must
    // not start over.
    if (moving_ || hold_ != Hold::None || node != beginTarget_.Lock() || !node->OnLongTouch) return;
    hold_ = Hold::Counting;
    // `Update` adds this frame's time, which had passed before the press.
    heldSeconds_ = -Driver::Instance().DeltaTimeSEC();
}

bool DisplayStage::OutputResponseNode(const Ref<DisplayNode>&, TouchType, const VxTouch&) {
    return false;
}

void DisplayStage::SendOut(const Ref<DisplayNode>& node) {
    if (IsLive(node) && Allows(node, TouchType::eTouchOut)) node->TouchOut(touch_);
}

void DisplayStage::Visit(Graphics& g) {
    OnUpdate(Driver::Instance().DeltaTimeSEC());
    DisplayNode::Visit(g);
}

// The parameter is ignored in favour of the driver's frame time, which also set the starting
// value. With frames of 0.125 s and a LongTouchTime of 0.5, the count starts at -0.125 and the
// fifth Update reaches 0.5.
void DisplayStage::Update(float /*deltaTime*/) {
    if (hold_ != Hold::Counting) return;
    heldSeconds_ += Driver::Instance().DeltaTimeSEC();
    const Ref<DisplayNode> target = beginTarget_.Lock();
    if (target && heldSeconds_ >= target->LongTouchTime()) {
        // Noted first, so that a handler that throws is not run again in every frame.
        hold_ = Hold::Raised;
        if (Allows(target, TouchType::eTouchLong)) target->LongTouch(touch_);
    }
}

}  // namespace tarvex::ui
