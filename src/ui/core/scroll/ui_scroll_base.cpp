#include "ui/core/scroll/ui_scroll_base.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "ui/core/actions/timed_actions.h"
#include "ui/core/geometry/math_vector.h"

namespace tarvex::ui {
namespace {

constexpr float kGlideSecondsPerUnit = 0.01f;
constexpr float kShortestGlide = 0.01f;
/// The speed of a release is measured against a finger position sampled this often.
constexpr int kUpdatesPerSample = 4;

/// The upper limit wins where the two cross, as they do for content smaller than the pane.
float Limit(float value, float lower, float upper) {
    return std::min(std::max(value, lower), upper);
}

}  // namespace

UIScrollBase::UIScrollBase() {
    UICompment::AddChild(container_);
}

void UIScrollBase::Dispose() {
    const Ref<DisplayNode> keepAlive = Self();
    for (UIEventHandler* event : {&OnStart, &OnStop, &OnMove}) event->Clear();
    gliding_ = dragging_ = false;
    UICompment::Dispose();
}

// ---- Sizes and limits ----

void UIScrollBase::SetBorderSize(float size) {
    borderSize_ = size;
    if (const Ref<Rectangle2D> b = Bounds()) {
        SetScrollRect(MakeRef<Rectangle2D>(b->x + size, b->y + size, b->width - size, b->height - size));
    }
}

void UIScrollBase::SetContentWidth(float width) {
    content_.width = std::max(width, Bounds()->width);
}

void UIScrollBase::SetContentHeight(float height) {
    content_.height = std::max(height, Bounds()->height);
}

Rectangle2D UIScrollBase::GetContentsRealSize() const {
    constexpr float kLargest = std::numeric_limits<float>::max();
    Rectangle2D edges(kLargest, kLargest, -kLargest, -kLargest);
    for (const Ref<DisplayNode>& child : container_->GetChildren()) {
        if (const Ref<Rectangle2D> b = child->Bounds()) {
            edges = {std::min(edges.x, b->x), std::min(edges.y, b->y), std::max(edges.width, b->Right()),
                     std::max(edges.height, b->Bottom())};
        }
    }
    return edges;
}

void UIScrollBase::Initialize() {
    CalculateMinMaxXY();
    PlaceContent({0, 0});
}

void UIScrollBase::PlaceContent(const Point2D& offset) {
    container_->SetLocation(offset.x, offset.y);
    StopScroll();
}

void UIScrollBase::CalculateMinMaxXY() {
    const Ref<Rectangle2D> b = Bounds();
    if (!b || !ScrollRect()) return;
    maxOffset_ = {b->x, b->y};
    minOffset_ = {b->x - content_.width + b->width, b->y - content_.height + b->height};
}

UIScrollBase::ScrollPosition UIScrollBase::GetScrollPosition() const {
    using enum ScrollPosition;
    const auto along = [this](float Point2D::* axis, ScrollPosition atStart, ScrollPosition atEnd) {
        const bool startShows = glideTarget_.*axis >= maxOffset_.*axis;
        const bool endShows = glideTarget_.*axis <= minOffset_.*axis;
        if (startShows) return endShows ? eNone : atStart;
        return endShows ? atEnd : eMiddle;
    };
    if (scrollsH_) return along(&Point2D::x, eLeft, eRight);
    return scrollsV_ ? along(&Point2D::y, eBottom, eTop) : eMiddle;
}

// ---- Touches ----

Ref<DisplayNode> UIScrollBase::PushEvent(const TouchEvent& event, bool forTouch) {
    if (!AcceptsEvents(forTouch)) return {};
    if (!HitTest(event.GlobalPoint())) {
        if (dragging_) TouchOut({});
        return {};
    }
    if (event.TouchType != TouchEvent::TouchEnum::eTouchMove) return UICompment::PushEvent(event, forTouch);
    // The first move takes the touch over from the child that it began on.
    if (!touching_) TouchBegin({});
    return Self();
}

Ref<DisplayNode> UIScrollBase::HitTest(const Point2D& globalPoint) {
    const Ref<Rectangle2D> window = ScrollRect();
    const std::optional<Point2D> local = GlobalToLocal(globalPoint);
    if (!Enable() || !window || !local) return {};
    finger_ = *local;
    return window->contains(finger_.x, finger_.y) ? Self() : Ref<DisplayNode>();
}

void UIScrollBase::TouchBegin(const VxTouch& touch) {
    touching_ = true;
    if (!paged_) StopScroll();  // Its end enables the children.
    SetEnableChildren(false);
    fingerAtBegin_ = fingerFollowed_ = fingerBefore_ = fingerSample_ = finger_;
    UICompment::TouchBegin(touch);
}

void UIScrollBase::TouchMove(const VxTouch& touch) {
    if (IsTurningPage()) return;
    dragging_ = true;
    UICompment::TouchMove(touch);
}

void UIScrollBase::TouchEnd(const VxTouch& touch) {
    onTouchEnd();
    UICompment::TouchEnd(touch);
}

void UIScrollBase::TouchOut(const VxTouch& touch) {
    onTouchEnd();
    UICompment::TouchOut(touch);
}

void UIScrollBase::onTouchEnd() {
    dragging_ = false;
    // The stage tells the node that a finger was last over of its end, and then that it has left.
    if (!std::exchange(touching_, false)) return;
    SetEnableChildren(true);
    if (!IsDispose()) SetAutoScrolling();
}

// ---- Dragging ----

void UIScrollBase::Update(float deltaTime) {
    UICompment::Update(deltaTime);
    if (dragging_) {
        FollowFinger();
    } else if (gliding_) {
        OnScrolling();
    }
}

void UIScrollBase::FollowFinger() {
    // Taken a step late, so that a release right after it still has a way to measure.
    if (updatesSinceSample_ >= kUpdatesPerSample) {
        updatesSinceSample_ = 0;
        fingerSample_ = fingerBefore_;
    }
    ++updatesSinceSample_;
    fingerBefore_ = finger_;
    const float dx = std::trunc(finger_.x - fingerFollowed_.x);
    const float dy = std::trunc(finger_.y - fingerFollowed_.y);
    if (dx == 0 && dy == 0) return;
    fingerFollowed_ = finger_;
    OffsetViewPort(dx, dy);
    OnScrolling();
}

void UIScrollBase::OffsetViewPort(float dx, float dy) {
    const auto [x, y] = MathVector::vectorAdd(ContentOffset(), {dx, dy});
    if (scrollsH_ && (elastic_ || (x >= minOffset_.x && x <= maxOffset_.x))) container_->SetX(x);
    if (scrollsV_ && (elastic_ || (y >= minOffset_.y && y <= maxOffset_.y))) container_->SetY(y);
}

// ---- Gliding ----

void UIScrollBase::SetAutoScrolling() {
    const Point2D way = MathVector::vectorSub(finger_, paged_ ? fingerAtBegin_ : fingerSample_);
    const float dx = scrollsH_ ? way.x : 0;
    const float dy = scrollsV_ ? way.y : 0;
    if (!paged_) {
        StartScroll(dx, dy);
    } else if (!gliding_) {
        StartScrollAsPageView(dx, dy);
    }
}

bool UIScrollBase::GetScrollTargetPoint(const Point2D& target) {
    glideTarget_ = {Limit(target.x, minOffset_.x, maxOffset_.x), Limit(target.y, minOffset_.y, maxOffset_.y)};
    const Point2D way = MathVector::vectorSub(glideTarget_, ContentOffset());
    return std::abs(way.x) > kShortestGlide || std::abs(way.y) > kShortestGlide;
}

bool UIScrollBase::StartScroll(float dx, float dy) {
    const Point2D wanted = MathVector::vectorAdd(ContentOffset(), {dx * glideFactor_, dy * glideFactor_});
    if (!GetScrollTargetPoint(wanted)) return false;
    const Ref<UIScrollBase> self = RefTo(this);
    OnScrollStart();
    if (!gliding_) return false;

    const float distance = Point2D::Distance(glideTarget_, ContentOffset());
    const bool overshoots = elastic_ && glideTarget_ != wanted;
    const auto glide = MakeRef<MoveAction>();
    glide->SetTargetX(glideTarget_.x);
    glide->SetTargetY(glideTarget_.y);
    glide->SetDuration(Limit(distance * kGlideSecondsPerUnit, minGlideTime_, maxGlideTime_));
    glide->SetTransitionsType(overshoots ? Transitions::EASE_OUT_BACK : Transitions::EASE_OUT);
    glide->ActionFinishCallBack.Add([weak = Weak<UIScrollBase>(self)](const Ref<ActionNode>&) {
        if (const Ref<UIScrollBase> pane = weak.Lock()) pane->StopScroll();
    });
    container_->AddAction(glide);
    return true;
}

void UIScrollBase::StopScroll() {
    if (EndGlide()) OnScrollFinish();
}

bool UIScrollBase::EndGlide() {
    if (!std::exchange(gliding_, false)) return false;
    container_->RemoveAction(MoveAction::ACTIONTYPE, false);
    return true;
}

void UIScrollBase::OnScrollStart() {
    gliding_ = true;
    SetEnableChildren(false);
    OnStart(RefTo(this));
}

void UIScrollBase::OnScrollFinish() {
    SetEnableChildren(true);
    if (OnStop) OnStop(RefTo(this));
}

}  // namespace tarvex::ui
