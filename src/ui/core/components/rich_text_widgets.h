#pragma once

#include <string_view>

#include "ui/core/scroll/ui_scroll_base.h"
#include "ui/core/text/rich_text_layer.h"

namespace tarvex {
class XmlDocument;
}

namespace tarvex::ui {

/// A bare node that is as large as its rich text. It takes no touches.
class UIRichTextField : public DisplayNode {
public:
    UIRichTextField();

    /// Empty once disposed.
    const Ref<ui::RichTextLayer>& RichTextLayer() const { return layer_; }

    Ref<Rectangle2D> Bounds() const override;
    void Draw(Graphics& g) override;
    void Dispose() override;

private:
    Ref<ui::RichTextLayer> layer_;
};

/// A box that breaks outlined rich text at its own width, and draws the lines that reach into it.
class UIRichTextBox : public UIScrollBase {
public:
    UIRichTextBox();

    /// Empty once disposed.
    const Ref<RichTextLayer>& Layer() const { return layer_; }
    const Ref<AttributedString>& Text() const { return layer_->GetText(); }
    void SetText(const Ref<AttributedString>& text) { layer_->SetString(text); }
    /// Malformed markup throws.
    void LoadFromXML(std::string_view xml);
    void LoadFromXML(const XmlDocument& xml);
    void SetBorder(int count, uint32_t color) { layer_->SetBorder(count, color); }

    void resize(float w, float h, bool flush) override;
    void Draw(Graphics& g) override;
    void Dispose() override;

private:
    Ref<RichTextLayer> layer_;
};

/// Draws those lines of a layer that meet a window of the node's size. It takes no touches, and disposes the layer.
class TextContent : public DisplayNode {
public:
    TextContent();

    const Ref<RichTextLayer>& HTMLTextLayer() const { return layer_; }
    void SetHTMLTextLayer(Ref<RichTextLayer> layer) { layer_ = std::move(layer); }
    /// The window's top-left corner in the layer.
    void SetScrollXY(float x, float y) { window_ = {x, y}; }

    void Draw(Graphics& g) override;
    void Dispose() override;

private:
    Ref<RichTextLayer> layer_;
    Point2D window_;
};

/// A scroll pane whose only content is one rich text.
class UIRichTextScrollPan : public UIScrollBase {
public:
    UIRichTextScrollPan();

    const Ref<TextContent>& GetTextContent() const { return content_; }
    /// Scrolls over the layer as it is laid out now. The layer stays the caller's.
    void SetRichTextLayer(const Ref<RichTextLayer>& layer);

    /// Throws.
    void AddChild(const Ref<DisplayNode>& child) override;
    /// The text's window shares the pane's bounds.
    void SetBounds(const Ref<Rectangle2D>& bounds) override;
    void Update(float deltaTime) override;
    void Dispose() override;

private:
    Ref<TextContent> content_ = MakeRef<TextContent>();
};

}  // namespace tarvex::ui
