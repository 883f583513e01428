#pragma once

#include <functional>
#include <string>

#include "ui/core/components/ui_image_box.h"
#include "ui/core/components/ui_simple_button.h"
#include "ui/core/components/ui_text_field.h"
#include "ui/core/display/display_stage.h"

namespace tarvex::ui {

/// The button of layout files and screens. Its children are, bottom first, the face (which holds the skins and the
/// bounds), a highlight that pulses while the button is selected, and a caption made on first need. A touch on any of
/// them is a touch on the button. A disabled button still takes touches.
class UITextButton : public UICompment {
public:
    /// Gives an image by folder and name without extension, or nothing. The image stays the loader's.
    using ImageLoader = std::function<Ref<Image>(const std::string& folder, const std::string& name)>;
    /// Says where highlights get their picture. Until it is called they have none.
    static void SetImageLoader(ImageLoader loader);

    UITextButton();

    // The face

    const Ref<UISimpleButton>& GetBaseButton() const { return face_; }
    virtual void SetButtonLayout(const Ref<UILayout>& up, const Ref<UILayout>& down, const Ref<UILayout>& upText,
                                 const Ref<UILayout>& downText);
    virtual void SetDisableLayout(const Ref<UILayout>& layout) { face_->SetDisableLayout(layout); }
    Ref<Rectangle2D> Bounds() const override { return face_->Bounds(); }
    void SetBounds(const Ref<Rectangle2D>& bounds) override { face_->SetBounds(bounds); }
    /// Copies the rectangle and fits the caption and the highlight to it.
    void SetButtonBounds(const Rectangle2D& rect);
    void setSize(float w, float h) override;
    bool Disable() const override { return face_->Disable(); }
    void SetDisable(bool disable) override { face_->SetDisable(disable); }
    void forceSetGray(bool gray) { face_->forceSetGray(gray); }
    bool btnSelect() const { return face_->isSelect(); }
    void SetBtnSelect(bool selected) { face_->SetIsSelect(selected); }
    float TouchScale() const { return face_->TouchScale(); }
    void SetTouchScale(float scale) { face_->SetTouchScale(scale); }
    int ImageOffsetX() const { return face_->ImageOffsetX(); }
    void SetImageOffsetX(int offset) { face_->SetImageOffsetX(offset); }
    int ImageOffsetY() const { return face_->ImageOffsetY(); }
    void SetImageOffsetY(int offset) { face_->SetImageOffsetY(offset); }

    // The caption. The first three make it; the colour and outline setters do nothing without it.

    /// An empty text is ignored.
    void SetButtonText(const std::string& text);
    void SetButtonTextSize(int size);
    void SetButtonTextAnchor(Anchor anchor);
    void SetFontColor(uint32_t rgba);
    void SetBorderColor(uint32_t rgba);
    void SetBorderTimes(int passes);
    /// Empty without a caption.
    std::string ButtonText() const { return caption_ ? caption_->Text() : std::string(); }
    /// These apply from the next change of anchor or size on.
    int TextOffsetX() const { return textOffsetX_; }
    void SetTextOffsetX(int offset) { textOffsetX_ = offset; }
    int TextOffsetY() const { return textOffsetY_; }
    void SetTextOffsetY(int offset) { textOffsetY_ = offset; }

    // The highlight

    /// Selects or unselects: sets the face's look and shows or hides the highlight.
    void updateSelectImg(bool selected);
    void setSelectImgTexture(const std::string& name);
    /// The highlight's resting scale.
    void setSelectImgSize(float scaleX, float scaleY);
    /// Whether selecting touches the highlight at all.
    bool ShowSelectFlag() const { return showHighlight_; }
    void SetShowSelectFlag(bool show) { showHighlight_ = show; }
    /// Whether selecting leaves the face alone.
    bool SelectNoChange() const { return selectKeepsFace_; }
    void SetSelectNoChange(bool keep) { selectKeepsFace_ = keep; }
    /// Whether the highlight follows the text offsets.
    bool SelectOffsetFlag() const { return highlightFollowsText_; }
    void SetSelectOffsetFlag(bool follow) { highlightFollowsText_ = follow; }

    /// The sound, empty for none, and the kind of touch that plays it.
    void SetSound(std::string name, DisplayStage::TouchType trigger);
    void PlaySound(DisplayStage::TouchType touchType) const;

    /// A number for the game's use.
    int getTag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }

    Ref<DisplayNode> PushEvent(const TouchEvent& event, bool forTouch) override;
    void TouchBegin(const VxTouch& touch) override;
    void TouchEnd(const VxTouch& touch) override;
    void TouchOut(const VxTouch& touch) override;
    void TouchClick(const VxTouch& touch) override;
    /// The component's own skin is not drawn.
    void Draw(Graphics& /*g*/) override {}

private:
    void HandToFace(void (DisplayNode::*pass)(const VxTouch&), const VxTouch& touch);
    UITextField& Caption();
    Point2D TextOffset() const { return {static_cast<float>(textOffsetX_), static_cast<float>(textOffsetY_)}; }
    void ScaleCaption(float scale);
    void RestHighlight();
    void PulseHighlight();

    Ref<UISimpleButton> face_ = MakeRef<UISimpleButton>();
    Ref<UIImageBox> highlight_ = MakeRef<UIImageBox>();
    Ref<UITextField> caption_;
    int textOffsetX_ = 0;
    int textOffsetY_ = 0;
    Point2D highlightScale_{1, 1};
    bool showHighlight_ = true;
    bool selectKeepsFace_ = false;
    bool highlightFollowsText_ = true;
    std::string sound_;
    DisplayStage::TouchType soundTrigger_ = DisplayStage::TouchType::eTouchClick;
    int tag_ = 0;
    bool faceHasTouch_ = false;  ///< A face with `PopUp` hands the touch back, but it is here already.
};

}  // namespace tarvex::ui
