#include "ui/core/display/default_ui_canvas.h"

#include <cmath>
#include <utility>

namespace tarvex::ui {
namespace {

using enum TouchEvent::TouchEnum;

/// A finger that travels no more pixels than this in a frame is still.
constexpr float kMoveThreshold = 8;

DefaultUICanvas* instance = nullptr;

}  // namespace

DefaultUICanvas::DefaultUICanvas(Ref<DisplayStage> stage) : stage_(std::move(stage)) {
    instance = this;
}

DefaultUICanvas::~DefaultUICanvas() {
    if (instance == this) instance = nullptr;
}

Ref<DisplayStage> DefaultUICanvas::Stage() {
    return instance ? instance->stage_ : Ref<DisplayStage>();
}

bool DefaultUICanvas::onPointerPressed(float x, float y) {
    return Send(eTouchBegin, x, y);
}

bool DefaultUICanvas::onPointerReleased(float x, float y) {
    return Send(eTouchEnd, x, y);
}

bool DefaultUICanvas::onPointerDragged(float x, float y) {
    const bool jumped = std::abs(x - last_.x) > kMoveThreshold || std::abs(y - last_.y) > kMoveThreshold;
    return Send(jumped || stage_->IsInMove() ? eTouchMove : eLongTouch, x, y);
}

bool DefaultUICanvas::Send(TouchEvent::TouchEnum type, float x, float y) {
    last_ = {x, y};
    return stage_->SendTouchEvent({x, y, type});
}

}  // namespace tarvex::ui
