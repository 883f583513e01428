#pragma once

#include <optional>
#include <string>

#include "ui/core/display/display_node.h"
#include "ui/core/graphics/draw_types.h"

namespace tarvex::ui {

class TextLayer;

/// A node that draws one text layer, with the point of the text that its anchor names at the node's origin. It takes
/// no touches. Once disposed it has no text, and its setters other than `SetFontSize` do nothing.
class UITextField : public DisplayNode {
public:
    /// A font size must be above 0.
    UITextField(const std::string& text, int fontSize, FontStyle style);
    /// Empty, in the default font.
    UITextField();

    std::string Text() const;
    void SetText(const std::string& text);
    void SetFontSize(int size);
    void SetFontStyle(FontStyle style);
    void SetFontColor(uint32_t rgba);
    void SetFontColor(uint32_t rgb, float alpha);
    void SetBorderColor(uint32_t rgba);
    void SetBorderTimes(int passes);
    /// The box to wrap the text in.
    void SetExceptSize(const std::optional<Size2D>& size);

    Anchor GetAnchor() const { return anchor_; }
    void SetAnchor(Anchor anchor) { anchor_ = anchor; }
    /// Moves to the point that the anchor names in a parent of this size, plus `offset`.
    void PlaceIn(float width, float height, const Point2D& offset = {});

    /// These render the text if it has changed.
    float GetTextWidth() const { return TextSize().width; }
    float GetTextHeight() const { return TextSize().height; }

    void Draw(Graphics& g) override;
    void Dispose() override;

private:
    Size2D TextSize() const;

    Ref<TextLayer> layer_;
    Anchor anchor_ = Anchor::NONE;
};

}  // namespace tarvex::ui
