#pragma once

#include "ui/core/components/ui_layout.h"
#include "ui/core/display/display_node.h"

namespace tarvex::ui {

/// The face of a button: a skin for each state with a text image over it, shrinking while pressed. Any skin may be
/// empty.
class UISimpleButton : public DisplayNode {
public:
    explicit UISimpleButton(Ref<UILayout> up = {}, Ref<UILayout> down = {}, Ref<UILayout> upText = {},
                            Ref<UILayout> downText = {});

    void SetState(Ref<UILayout> up, Ref<UILayout> down, Ref<UILayout> upText, Ref<UILayout> downText);
    void SetDisableLayout(Ref<UILayout> layout) { disabledSkin_ = std::move(layout); }

    /// Shows the disabled skin if there is one, and otherwise turns grey like any node.
    bool Disable() const override { return disabledSkin_ ? showDisabled_ : DisplayNode::Disable(); }
    void SetDisable(bool disable) override;
    /// Turns grey whatever the skins.
    void forceSetGray(bool gray) { DisplayNode::SetDisable(gray); }

    /// The pressed look.
    bool IsTouching() const { return touching_; }
    void SetIsTouching(bool touching) { touching_ = touching; }
    /// Shows the down skin while released.
    bool isSelect() const { return selected_; }
    void SetIsSelect(bool selected) { selected_ = selected; }
    /// The scale, about the centre, of the pressed look.
    float TouchScale() const { return touchScale_; }
    void SetTouchScale(float scale);
    /// These move a centred text image.
    int ImageOffsetX() const { return imageOffsetX_; }
    void SetImageOffsetX(int offset) { imageOffsetX_ = offset; }
    int ImageOffsetY() const { return imageOffsetY_; }
    void SetImageOffsetY(int offset) { imageOffsetY_ = offset; }

    using DisplayNode::SetBounds;
    /// Copies the rectangle instead of sharing it.
    void SetBounds(const Rectangle2D& rect);
    void SetWitdh(float w);
    void SetHeight(float h);

    /// Copies only the skins and the bounds.
    Ref<DisplayNode> Clone() override;
    Ref<DisplayNode> PushEvent(const TouchEvent& event, bool /*forTouch*/) override {
        return HitTest(event.GlobalPoint());
    }
    void TouchBegin(const VxTouch& touch) override;
    void TouchEnd(const VxTouch& touch) override;
    void TouchOut(const VxTouch& touch) override;
    void Draw(Graphics& g) override;
    void Dispose() override;

private:
    Size2D Size() const;
    void DrawFace(Graphics& g, const Ref<UILayout>& skin, const Ref<UILayout>& textImage) const;
    void DrawPressed(Graphics& g) const;

    Ref<UILayout> upSkin_, downSkin_, disabledSkin_, upText_, downText_;
    bool touching_ = false;
    bool selected_ = false;
    bool showDisabled_ = false;
    float touchScale_ = 1;
    int imageOffsetX_ = 0;
    int imageOffsetY_ = 0;
};

}  // namespace tarvex::ui
