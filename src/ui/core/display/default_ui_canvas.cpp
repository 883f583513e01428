#include "ui/core/display/default_ui_canvas.h"

#include <cmath>
#include <utility>

namespace tarvex::ui {
namespace {

using Touch = TouchEvent::TouchEnum;

/// A finger that travels no more pixels than this in a frame is still.
constexpr float kMoveThreshold = 8;
/// A slower one moves only once it is this far from where it came down.
constexpr float kLongestCreep = 20;

bool IsFarther(const Point2D& a, const Point2D& b, float distance) {
    return std::abs(a.x - b.x) > distance || std::abs(a.y - b.y) > distance;
}

DefaultUICanvas* canvas = nullptr;

}  // namespace

DefaultUICanvas::DefaultUICanvas(Ref<DisplayStage> stage) : stage_(std::move(stage)) {
    canvas = this;
}

DefaultUICanvas::~DefaultUICanvas() {
    if (canvas == this) canvas = nullptr;
}

Ref<DisplayStage> DefaultUICanvas::Stage() {
    return canvas ? canvas->stage_ : Ref<DisplayStage>();
}

bool DefaultUICanvas::onPointerPressed(float x, float y) {
    start_ = {x, y};
    return Send(Touch::eTouchBegin, x, y);
}

bool DefaultUICanvas::onPointerReleased(float x, float y) {
    return Send(Touch::eTouchEnd, x, y);
}

bool DefaultUICanvas::onPointerDragged(float x, float y) {
    return Send(IsDragging({x, y}) ? Touch::eTouchMove : Touch::eLongTouch, x, y);
}

bool DefaultUICanvas::IsDragging(const Point2D& finger) const {
    return IsFarther(finger, last_, kMoveThreshold) || IsFarther(finger, start_, kLongestCreep) || stage_->IsInMove();
}

bool DefaultUICanvas::Send(TouchEvent::TouchEnum type, float x, float y) {
    last_ = {x, y};
    return stage_->SendTouchEvent({x, y, type});
}

}  // namespace tarvex::ui
