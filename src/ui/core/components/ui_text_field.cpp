#include "ui/core/components/ui_text_field.h"

#include <utility>

#include "ui/core/components/ui_layout_manager.h"
#include "ui/core/graphics/driver.h"
#include "ui/core/graphics/graphics.h"
#include "ui/core/graphics/text_layer.h"

namespace tarvex::ui {

UITextField::UITextField(const std::string& text, int fontSize, FontStyle style) {
    if (fontSize <= 0) throw ArgumentException("UITextField CreateTextLayer Error:fontSize must > 0");
    layer_ = Driver::Instance().createTextLayer(text, static_cast<float>(fontSize), style);
    IgnoreTouches();
    SetBounds(MakeRef<Rectangle2D>(1, 1));
}

UITextField::UITextField()
    : UITextField({}, UILayoutManager::Instance().DefaultFontSize, UILayoutManager::Instance().DefaultFontStyle) {}

std::string UITextField::Text() const {
    return layer_ ? layer_->Text() : std::string();
}

void UITextField::SetText(const std::string& text) {
    if (layer_) layer_->SetText(text);
}

void UITextField::SetFontSize(int size) {
    if (size <= 0 || !layer_) {
        throw ArgumentException("UITextField SetFontSize Error: fontSize must >0 and mTextLayer can not be null");
    }
    layer_->SetFontSize(size);
}

void UITextField::SetFontStyle(FontStyle style) {
    if (layer_) layer_->SetTextFontStyle(style);
}

void UITextField::SetFontColor(uint32_t rgba) {
    if (layer_) layer_->SetFontColor(rgba);
}

void UITextField::SetFontColor(uint32_t rgb, float alpha) {
    if (layer_) layer_->SetFontColor(rgb, alpha);
}

void UITextField::SetBorderColor(uint32_t rgba) {
    if (layer_) layer_->SetBorderColor(rgba);
}

void UITextField::SetBorderTimes(int passes) {
    if (layer_) layer_->SetBorderTime(passes);
}

void UITextField::SetExceptSize(const std::optional<Size2D>& size) {
    if (layer_) layer_->SetExpectSize(size);
}

void UITextField::PlaceIn(float width, float height, const Point2D& offset) {
    const Point2D point = AnchorPoint(anchor_, width, height);
    SetX(point.x + offset.x);
    SetY(point.y + offset.y);
}

Size2D UITextField::TextSize() const {
    // A layer whose text was emptied keeps the size of its last rendering.
    if (!layer_ || !layer_->GetBuffer()) return {};
    return {layer_->Width(), layer_->Height()};
}

void UITextField::Draw(Graphics& g) {
    if (!layer_) return;
    layer_->SetIsEnable(!Disable());
    g.drawTextLayer(*layer_, 0, 0, anchor_);
}

void UITextField::Dispose() {
    if (layer_) std::exchange(layer_, {})->Dispose();
    DisplayNode::Dispose();
}

}  // namespace tarvex::ui
