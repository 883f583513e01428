#pragma once

#include "ui/core/components/ui_text_button.h"
#include "ui/core/graphics/color.h"

namespace tarvex::ui {

/// A button that flips between selected and unselected as a touch begins. Of the touch events it raises only that one
/// and the long touch.
class UIToggleButton : public UITextButton {
public:
    /// The state in which the toggle ignores touches.
    enum class LockState { eNone, eLockSelect, eLockUnSelect };

    UIToggleButton();

    bool IsSelect() const { return selected_; }
    void SetIsSelect(bool selected);
    /// The caption's colours, from the next `SetIsSelect` on.
    void initFontColor(uint32_t focusColor, uint32_t unFocusColor);
    void SetBtnLockState(LockState state) { lock_ = state; }
    /// Whether touches are ignored now.
    bool CheckLockState() const { return lock_ == (selected_ ? LockState::eLockSelect : LockState::eLockUnSelect); }

    void SetDisable(bool disable) override;
    Ref<DisplayNode> PushEvent(const TouchEvent& event, bool forTouch) override;
    Ref<DisplayNode> HitTest(const Point2D& globalPoint) override;
    void TouchBegin(const VxTouch& touch) override;
    void TouchEnd(const VxTouch& /*touch*/) override {}
    void TouchMove(const VxTouch& /*touch*/) override {}
    void TouchOut(const VxTouch& /*touch*/) override {}
    void TouchClick(const VxTouch& /*touch*/) override {}

private:
    bool selected_ = false;
    LockState lock_ = LockState::eNone;
    uint32_t focusColor_ = Color::COLOR_WHITE;
    uint32_t unFocusColor_ = Color::COLOR_WHITE;
};

}  // namespace tarvex::ui
