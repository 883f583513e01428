/*
 * Shows rich text in three ways: as a bare node sized by its text, as a box that wraps at its own
 * width, and as a scroll pane. The field and the box create their layer and dispose it. The pane
 * borrows a layer, gives it to an inner TextContent, and on each update moves that node's window
 * to match the scroll offset.
 */
#include "ui/core/components/rich_text_widgets.h"

#include <utility>

#include "core/text/xml_document.h"
#include "ui/core/graphics/text_layer.h"
#include "ui/core/text/ui_factory.h"

namespace tarvex::ui {
namespace {

constexpr float kInitialFieldWidth = 100;
constexpr float kInitialBoxWidth = 200;

Ref<RichTextLayer> NewLayer(float width) {
    return UIFactory::Instance().CreateRichTextLayer(width, RichTextAnchor::taLEFT);
}

// The member is emptied before Dispose runs, so a repeated release does nothing.
void Release(Ref<RichTextLayer>& layer) {
    if (layer) std::exchange(layer, {})->Dispose();
}

}  // namespace

// ---- UIRichTextField ----

UIRichTextField::UIRichTextField() : layer_(NewLayer(kInitialFieldWidth)) {
    IgnoreTouches();
    // The size is a placeholder. A rectangle has to exist, because Bounds fills in the text's size
    // only when there is one.
    SetBounds(MakeRef<Rectangle2D>(1, 1));
}

Ref<Rectangle2D> UIRichTextField::Bounds() const {
    const Ref<Rectangle2D> bounds = DisplayNode::Bounds();
    // Measured on each call, so the size follows the text while the position stays.
    if (bounds && layer_) *bounds = {bounds->x, bounds->y, layer_->ContentWidth(), layer_->ContentHeight()};
    return bounds;
}

void UIRichTextField::Draw(Graphics& g) {
    if (!layer_) return;
    layer_->SetIsEnable(!Disable());
    layer_->Render(g, 0, 0);
}

void UIRichTextField::Dispose() {
    Release(layer_);
    DisplayNode::Dispose();
}

// ---- UIRichTextBox ----

UIRichTextBox::UIRichTextBox() : layer_(NewLayer(kInitialBoxWidth)) {
    SetBorder(TextLayer::BORDER_8, Color::COLOR_BLACK);
}

void UIRichTextBox::LoadFromXML(std::string_view xml) {
    LoadFromXML(XmlDocument::Parse(xml));
}

void UIRichTextBox::LoadFromXML(const XmlDocument& xml) {
    SetText(UIFactory::Instance().DecodeAttributedString(xml));
}

void UIRichTextBox::resize(float w, float h, bool flush) {
    UIScrollBase::resize(w, h, flush);
    // The layer is gone after Dispose, so a late resize changes only the box.
    if (layer_) layer_->SetWidth(w);
}

void UIRichTextBox::Draw(Graphics& g) {
    UIScrollBase::Draw(g);
    if (layer_) layer_->Render(g, 0, 0, Width(), Height(), 0, 0);
}

void UIRichTextBox::Dispose() {
    Release(layer_);
    UIScrollBase::Dispose();
}

// ---- TextContent ----

TextContent::TextContent() {
    IgnoreTouches();
    SetBounds(MakeRef<Rectangle2D>(1, 1));
}

void TextContent::Draw(Graphics& g) {
    const Ref<Rectangle2D> bounds = Bounds();
    if (layer_ && bounds) layer_->Render(g, 0, 0, bounds->width, bounds->height, window_.x, window_.y);
}

void TextContent::Dispose() {
    Release(layer_);
    DisplayNode::Dispose();
}

// ---- UIRichTextScrollPan ----

UIRichTextScrollPan::UIRichTextScrollPan() {
    // Calls the base directly, because this class's own AddChild throws.
    UIScrollBase::AddChild(content_);
}

void UIRichTextScrollPan::SetRichTextLayer(const Ref<RichTextLayer>& layer) {
    // The layer is dereferenced at once, so it must not be null.
    SetContentSize({layer->ContentWidth(), layer->ContentHeight()});
    content_->SetHTMLTextLayer(layer);
    Initialize();
}

void UIRichTextScrollPan::AddChild(const Ref<DisplayNode>& /*child*/) {
    throw NotSupportedException("UIRichTextPan do not support this API.");
}

void UIRichTextScrollPan::SetBounds(const Ref<Rectangle2D>& bounds) {
    content_->SetBounds(bounds);
    UIScrollBase::SetBounds(bounds);
}

void UIRichTextScrollPan::Update(float deltaTime) {
    UIScrollBase::Update(deltaTime);
    const Point2D offset = ContentOffset();
    // The signs are flipped because content scrolled up by 30 has offset -30, which puts the
    // window's top at 30.
    content_->SetScrollXY(-offset.x, -offset.y);
}

void UIRichTextScrollPan::Dispose() {
    // Detach the borrowed layer first: TextContent disposes whatever layer it still holds, and
    // this one belongs to the caller.
    content_->SetHTMLTextLayer({});
    UIScrollBase::Dispose();
}

}  // namespace tarvex::ui
