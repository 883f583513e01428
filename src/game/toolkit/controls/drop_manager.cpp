/*
 * Runs a drag from the touch that starts it to the drop. BeginDrop lays a canvas over the screen's
 * stage, puts a smaller copy of the node in it and makes it the target of the touch, so that moves
 * reach the canvas and shift the copy. When the touch ends or leaves, the manager looks for a
 * target under the grip point, tells the screen and clears everything away.
 */
#include "game/toolkit/controls/drop_manager.h"

#include "core/util/scope_exit.h"
#include "core/util/singleton.h"
#include "platform/engine/input/input.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::ui {
namespace {

constexpr float kMirrorScale = 0.8f;
/// The finger holds the copy at this share of its size, so that it does not cover it.
constexpr float kGripShare = 1.2f * 0.5f;

}  // namespace

void DropCanvas::AddChild(const Ref<DisplayNode>& child) {
    // A child 100 wide is held 60 from its origin. GripPoint adds the same offset back, so the
    // drop is judged by where the finger holds the copy.
    grip_ = {child->Bounds()->width * kGripShare, child->Bounds()->height * kGripShare};
    UICanvas::AddChild(child);
}

void DropCanvas::UpdateObjectPosition(float gx, float gy) {
    const Ref<DisplayNode> mirror = Mirror();
    const std::optional<Point2D> finger = GlobalToLocal(Point2D(gx, gy));
    if (!mirror || !finger) return;
    mirror->SetX(finger->x - grip_.x);
    mirror->SetY(finger->y - grip_.y);
}

std::optional<Point2D> DropCanvas::GripPoint() const {
    const Ref<DisplayNode> mirror = Mirror();
    return mirror ? LocalToGlobal(Point2D(mirror->X() + grip_.x, mirror->Y() + grip_.y)) : std::nullopt;
}

VxUIDropManager& VxUIDropManager::GetInstance() {
    return Singleton<VxUIDropManager>::Get();
}

void VxUIDropManager::BeginDrop(const Ref<VxUIIDrop>& context, const Ref<DisplayNode>& node) {
    if (!context) throw ArgumentException("DropManager interface can not be null");
    // A second drag is ignored while one is under way. A canvas that was disposed along with the
    // screen does not block the next.
    if (canvas_ && !canvas_->IsDispose()) return;

    context_ = context;
    canvas_ = MakeRef<DropCanvas>();
    try {
        targets_ = context->GetGridList();
        canvas_->SetBounds(MakeRef<Rectangle2D>(context->GetBounds()));
        context->GetStage()->AddChild(canvas_);
        // The canvas must already be on the stage, since the copy's starting place is converted
        // into the canvas's coordinates.
        canvas_->AddChild(CreateMirrorObject(node));
    } catch (const Exception&) {
        EndDrop();  // The canvas would otherwise take every touch for good.
        throw;
    }
    // The manager owns the canvas and the canvas owns this handler, so a strong reference here
    // would keep both alive in a cycle.
    const auto drop = [weak = WeakTo(this)](const Ref<DisplayNode>&) {
        if (const Ref<VxUIDropManager> manager = weak.Lock()) manager->OnCanvasMouseLeave();
    };
    canvas_->OnTouchEnd.Set(drop);
    canvas_->OnTouchOut.Set(drop);
    UIStage::Instance().SetTouchBeginTarget(canvas_);
}

Ref<DisplayNode> VxUIDropManager::CreateMirrorObject(const Ref<DisplayNode>& node) const {
    const Ref<DisplayNode> mirror = node->Clone();
    mirror->SetScaleX(kMirrorScale);
    mirror->SetScaleY(kMirrorScale);
    mirror->SetTouchStopHere(true);
    // Going through global coordinates puts the copy at the node's own origin, although the two
    // have different parents.
    const Point2D global = node->LocalToGlobal(Point2D()).value_or(Point2D());
    const Point2D start = canvas_->GlobalToLocal(global).value_or(global);
    mirror->SetX(start.x);
    mirror->SetY(start.y);
    return mirror;
}

void VxUIDropManager::OnCanvasMouseLeave() {
    const std::optional<Point2D> point = canvas_->GripPoint();
    // A touch that was cancelled counts as a drop on no target, wherever the finger was.
    const Ref<DisplayNode> target =
        point && !engine::Input::PointerWasCanceled() ? FindGridByPosition(*point) : nullptr;
    // Clears up after ChildDrop even if that throws. Until then the canvas is still there, so a
    // BeginDrop from inside ChildDrop is ignored.
    const ScopeExit end([this] { EndDrop(); });
    if (const Ref<VxUIIDrop> context = context_.Lock()) context->ChildDrop(target, target ? point : std::nullopt);
}

Ref<DisplayNode> VxUIDropManager::FindGridByPosition(const Point2D& point) const {
    for (const Ref<DisplayNode>& target : targets_) {
        if (!target || !target->Bounds()) continue;
        const std::optional<Rectangle2D> area = target->LocalToGlobal(*target->Bounds());
        if (area && area->contains(point.x, point.y)) return target;
    }
    return {};
}

void VxUIDropManager::EndDrop() {
    context_ = {};
    targets_.clear();
    // canvas_ is emptied first, so that an EndDrop reached while the canvas is being removed does
    // nothing.
    if (const Ref<DropCanvas> canvas = std::exchange(canvas_, {})) {
        canvas->RemoveFromParent(true);
        canvas->Dispose();
    }
}

void VxUIDropManager::Dispose() {
    EndDrop();
    // Comes last, as it may release the last reference to this manager.
    Singleton<VxUIDropManager>::Reset();
}

}  // namespace tarvex::ui
