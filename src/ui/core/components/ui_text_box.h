#pragma once

#include <string>

#include "ui/core/components/ui_compment.h"
#include "ui/core/text/rich_text_layer.h"

namespace tarvex::ui {

/// A component that draws a rich-text layer of its own over its skin. It takes no touches.
class UITextBoxBase : public UICompment {
public:
    /// Empty once disposed.
    const Ref<ui::RichTextLayer>& RichTextLayer() const { return layer_; }

    void Draw(Graphics& g) override;
    void Dispose() override;

protected:
    UITextBoxBase();
    /// Shows markup. What cannot be shown is reported to the driver and leaves the old text.
    bool TransLateString(const std::string& htmlText);

private:
    Ref<ui::RichTextLayer> layer_;
};

/// Shows markup.
class UITextBoxHtml : public UITextBoxBase {
public:
    void SetHtmlText(const std::string& html) { TransLateString(html); }
};

/// Shows either plain text in one style or markup, whichever was set last. The style applies to plain text only, and
/// starts with no size and no colour. Changes reach the layer at the next drawing or `Refresh`.
class UITextBox : public UITextBoxBase {
public:
    UITextBox() { SetBounds(MakeRef<Rectangle2D>(1, 1)); }

    const std::string& Text() const { return text_; }
    void SetText(const std::string& text);
    /// The last markup that could be shown.
    const std::string& HTMLText() const { return htmlText_; }
    void SetHTMLText(const std::string& html);

    /// Lines break at this width; the height means nothing.
    void SetExceptSize(const Size2D& size);
    void SetFontSize(int size) { Restyle().fontSize = static_cast<float>(size); }
    void SetTextColor(uint32_t rgba) { Restyle().fontColor = rgba; }
    void SetBorderColor(uint32_t rgba) { Restyle().borderColor = rgba; }
    void SetBorderTimes(int passes) { Restyle().borderCount = passes; }
    void SetFontStyle(FontStyle style) { Restyle().fontStyle = style; }

    void Refresh();
    void Draw(Graphics& g) override;

private:
    TextAttribute& Restyle();

    std::string text_;
    std::string htmlText_;
    TextAttribute style_;
    float breakWidth_ = 0;
    bool showsHtml_ = false;
    bool dirty_ = false;
};

}  // namespace tarvex::ui
