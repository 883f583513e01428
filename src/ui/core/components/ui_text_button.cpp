#include "ui/core/components/ui_text_button.h"

#include <algorithm>
#include <utility>

#include "core/util/numbers.h"
#include "core/util/scope_exit.h"
#include "core/util/singleton.h"
#include "ui/core/actions/timed_actions.h"
#include "ui/core/sound/sound_manager.h"

namespace tarvex::ui {
namespace {

using enum DisplayStage::TouchType;

constexpr const char* kHighlightFolder = "/commontv/";
constexpr const char* kHighlightImage = "ui_common_xuanzhongkuang";
constexpr int kHighlightClipSize = 15;
constexpr float kPulseSeconds = 0.8f;
constexpr float kMaxPulseShare = 0.1f;
constexpr float kMaxPulsePixels = 12;

struct HighlightImages {
    UITextButton::ImageLoader load;
};

}  // namespace

void UITextButton::SetImageLoader(ImageLoader loader) {
    Singleton<HighlightImages>::Get().load = std::move(loader);
}

UITextButton::UITextButton() : sound_(SoundManager::GetInstance().GetDefaultBtnSound()) {
    AddChild(face_);
    AddChild(highlight_);
    highlight_->setSize(Width(), Height());
    highlight_->SetVisible(false);
    setSelectImgTexture(kHighlightImage);
}

void UITextButton::SetButtonLayout(const Ref<UILayout>& up, const Ref<UILayout>& down, const Ref<UILayout>& upText,
                                   const Ref<UILayout>& downText) {
    face_->SetState(up, down, upText, downText);
}

void UITextButton::SetButtonBounds(const Rectangle2D& rect) {
    face_->SetBounds(rect);
    highlight_->setSize(rect.width, rect.height);
    if (caption_) caption_->PlaceIn(rect.width, rect.height, TextOffset());
}

void UITextButton::setSize(float w, float h) {
    resize(w, h, false);
    SetButtonBounds(*Bounds());
}

// ---- The caption ----

UITextField& UITextButton::Caption() {
    if (!caption_) AddChild(caption_ = MakeRef<UITextField>());
    return *caption_;
}

void UITextButton::SetButtonText(const std::string& text) {
    if (!text.empty()) Caption().SetText(text);
}

void UITextButton::SetButtonTextSize(int size) {
    Caption().SetFontSize(size);
}

void UITextButton::SetButtonTextAnchor(Anchor anchor) {
    Caption().SetAnchor(anchor);
    Caption().PlaceIn(Width(), Height(), TextOffset());
}

void UITextButton::SetFontColor(uint32_t rgba) {
    if (caption_) caption_->SetFontColor(rgba);
}

void UITextButton::SetBorderColor(uint32_t rgba) {
    if (caption_) caption_->SetBorderColor(rgba);
}

void UITextButton::SetBorderTimes(int passes) {
    if (caption_) caption_->SetBorderTimes(passes);
}

void UITextButton::ScaleCaption(float scale) {
    if (!caption_) return;
    caption_->SetScaleX(scale);
    caption_->SetScaleY(scale);
}

// ---- The highlight ----

void UITextButton::setSelectImgTexture(const std::string& name) {
    const ImageLoader& load = Singleton<HighlightImages>::Get().load;
    const Ref<Image> image = load ? load(kHighlightFolder, name) : Ref<Image>();
    highlight_->Layout()->SetImage(image, SkinStyle::IMAGE_STYLE_ALL_9, kHighlightClipSize);
}

void UITextButton::setSelectImgSize(float scaleX, float scaleY) {
    const Point2D scale{scaleX, scaleY};
    if (std::exchange(highlightScale_, scale) == scale || !highlight_->Visible()) return;
    highlight_->SetVisible(false);
    updateSelectImg(true);
}

void UITextButton::updateSelectImg(bool selected) {
    if (!selectKeepsFace_) face_->SetIsSelect(selected);
    if (!showHighlight_ || highlight_->IsDispose() || (selected && highlight_->Visible())) return;
    RestHighlight();
    highlight_->SetVisible(selected);
    if (selected) PulseHighlight();
}

void UITextButton::RestHighlight() {
    const auto [scaleX, scaleY] = highlightScale_;
    const Point2D offset = highlightFollowsText_ ? TextOffset() : Point2D();
    highlight_->RemoveAction(ScaleAction::ACTIONTYPE, false);
    highlight_->SetScaleX(scaleX);
    highlight_->SetScaleY(scaleY);
    highlight_->SetLocation(offset.x + highlight_->Width() * (1 - scaleX) * 0.5f,
                            offset.y + highlight_->Height() * (1 - scaleY) * 0.5f);
}

void UITextButton::PulseHighlight() {
    const auto [scaleX, scaleY] = highlightScale_;
    const float w = highlight_->Width();
    const float h = highlight_->Height();
    // Both sides grow by the same number of pixels.
    const float growth = std::min(w, h) * std::min(kMaxPulseShare, DivideOrZero(kMaxPulsePixels, std::max(w, h)));
    const auto pulse = MakeRef<ScaleAction>();
    pulse->SetScaleX(scaleX * (1 + DivideOrZero(growth, w)));
    pulse->SetScaleY(scaleY * (1 + DivideOrZero(growth, h)));
    pulse->SetDuration(kPulseSeconds);
    pulse->SetRepeatFlag(true);
    pulse->SetArchorSize(MakeRef<Rectangle2D>(w * scaleX, h * scaleY));
    highlight_->AddAction(pulse);
}

// ---- Touches ----

void UITextButton::SetSound(std::string name, DisplayStage::TouchType trigger) {
    sound_ = std::move(name);
    soundTrigger_ = trigger;
}

void UITextButton::PlaySound(DisplayStage::TouchType touchType) const {
    if (touchType == soundTrigger_ && !sound_.empty()) SoundManager::GetInstance().PlaySound(sound_);
}

Ref<DisplayNode> UITextButton::PushEvent(const TouchEvent& event, bool forTouch) {
    return UICompment::PushEvent(event, forTouch) ? Self() : Ref<DisplayNode>();
}

void UITextButton::HandToFace(void (DisplayNode::*pass)(const VxTouch&), const VxTouch& touch) {
    const ScopeExit taken([this] { faceHasTouch_ = false; });
    faceHasTouch_ = true;
    (*face_.*pass)(touch);
}

void UITextButton::TouchBegin(const VxTouch& touch) {
    if (IsDispose() || faceHasTouch_) return;
    PlaySound(eTouchBegin);
    HandToFace(&DisplayNode::TouchBegin, touch);
    ScaleCaption(face_->TouchScale());
    UICompment::TouchBegin(touch);
}

void UITextButton::TouchEnd(const VxTouch& touch) {
    if (IsDispose() || faceHasTouch_) return;
    PlaySound(eTouchEnd);
    HandToFace(&DisplayNode::TouchEnd, touch);
    ScaleCaption(1);
    UICompment::TouchEnd(touch);
}

void UITextButton::TouchOut(const VxTouch& touch) {
    if (IsDispose() || faceHasTouch_) return;
    PlaySound(eTouchOut);
    HandToFace(&DisplayNode::TouchOut, touch);
    ScaleCaption(1);
    UICompment::TouchOut(touch);
}

void UITextButton::TouchClick(const VxTouch& touch) {
    PlaySound(eTouchClick);
    UICompment::TouchClick(touch);
}

}  // namespace tarvex::ui
