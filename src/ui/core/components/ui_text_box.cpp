#include "ui/core/components/ui_text_box.h"

#include <utility>

#include <fmt/format.h>

#include "core/log/mistake.h"
#include "core/reflection/type.h"
#include "core/text/xml_document.h"
#include "ui/core/graphics/driver.h"
#include "ui/core/text/ui_factory.h"

namespace tarvex::ui {
namespace {

constexpr float kInitialWidth = 100;

}  // namespace

UITextBoxBase::UITextBoxBase()
    : layer_(UIFactory::Instance().CreateRichTextLayer(kInitialWidth, RichTextAnchor::taLEFT)) {
    IgnoreTouches();
}

bool UITextBoxBase::TransLateString(const std::string& htmlText) {
    const std::string self = fmt::format("{} \"{}\"", GetType().Name(), NameForLog());
    try {
        XmlDocument markup = XmlDocument::Parse(htmlText);
        markup.source = self;  // The decoder's messages begin with it.
        layer_->SetString(UIFactory::Instance().DecodeAttributedString(markup));
        return true;
    } catch (const Exception& error) {
        const std::string problem = fmt::format("{}: {} in {}", self, error.what(), htmlText);
        Driver::Instance().Assert(false, WithScriptLine(problem));
        return false;
    }
}

void UITextBoxBase::Draw(Graphics& g) {
    UICompment::Draw(g);
    if (!layer_) return;
    layer_->SetIsEnable(!Disable());
    layer_->Render(g, 0, 0);
}

void UITextBoxBase::Dispose() {
    if (layer_) std::exchange(layer_, {})->Dispose();
    UICompment::Dispose();
}

void UITextBox::SetText(const std::string& text) {
    if (text == text_ && !showsHtml_) return;
    text_ = text;
    showsHtml_ = false;
    dirty_ = true;
}

void UITextBox::SetHTMLText(const std::string& html) {
    if ((html == htmlText_ && showsHtml_) || !TransLateString(html)) return;
    htmlText_ = html;
    showsHtml_ = true;
}

void UITextBox::SetExceptSize(const Size2D& size) {
    breakWidth_ = size.width;
    dirty_ = true;
}

TextAttribute& UITextBox::Restyle() {
    dirty_ = true;
    return style_;
}

void UITextBox::Refresh() {
    dirty_ = false;
    if (!RichTextLayer()) return;
    RichTextLayer()->SetWidth(breakWidth_);
    // The layer gets a copy of the style, or it could never tell that the style has changed.
    if (!showsHtml_) RichTextLayer()->SetString(MakeRef<AttributedString>(text_, style_.Clone()));
}

void UITextBox::Draw(Graphics& g) {
    if (dirty_) Refresh();
    UITextBoxBase::Draw(g);
}

}  // namespace tarvex::ui
