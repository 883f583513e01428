/*
 * Flips a selected state as a touch begins, and keeps the base button, the caption colour and the
 * select image in step with it. Children are shut out of the touch search, so a touch within the
 * bounds lands on the toggle itself.
 */
#include "ui/core/components/ui_toggle_button.h"

#include "ui/core/sound/sound_manager.h"

namespace tarvex::ui {

UIToggleButton::UIToggleButton() {
    SetEnableChildren(false);
    SetSound(SoundManager::GetInstance().GetDefaultBtnSound(), DisplayStage::TouchType::eTouchBegin);
}

void UIToggleButton::SetIsSelect(bool selected) {
    selected_ = selected;
    GetBaseButton()->SetIsTouching(selected);
    SetFontColor(selected ? focusColor_ : unFocusColor_);
    updateSelectImg(selected);
}

void UIToggleButton::initFontColor(uint32_t focusColor, uint32_t unFocusColor) {
    focusColor_ = focusColor;
    unFocusColor_ = unFocusColor;
}

void UIToggleButton::SetDisable(bool disable) {
    UITextButton::SetDisable(disable);
    // `selected_` survives disabling, so enabling the toggle again restores the image.
    updateSelectImg(selected_ && !disable);
}

Ref<DisplayNode> UIToggleButton::PushEvent(const TouchEvent& event, bool forTouch) {
    return AcceptsEvents(forTouch) ? HitTest(event.GlobalPoint()) : Ref<DisplayNode>();
}

Ref<DisplayNode> UIToggleButton::HitTest(const Point2D& globalPoint) {
    const Ref<Rectangle2D> bounds = Bounds();
    const std::optional<Point2D> local = GlobalToLocal(globalPoint);
    return Enable() && bounds && local && bounds->contains(local->x, local->y) ? Self() : Ref<DisplayNode>();
}

void UIToggleButton::TouchBegin(const VxTouch& /*touch*/) {
    if (CheckLockState()) return;
    // The flip comes before the handlers, so that they read the new state from `IsSelect`.
    SetIsSelect(!selected_);
    PlaySound(DisplayStage::TouchType::eTouchBegin);
    OnTouchBegin(Self());
}

}  // namespace tarvex::ui
