#pragma once

#include <string>
#include <vector>

#include "ui/core/components/ui_compment.h"
#include "ui/core/components/ui_text_field.h"

namespace tarvex::ui {

/// One line of text, in the system font or as a row of glyphs cut from an atlas. It takes no touches.
class UILabel : public UICompment {
public:
    UILabel();

    std::string Text() const { return field_->Text(); }
    void SetText(const std::string& text);

    void SetTextAnchor(Anchor anchor);
    /// Shifts system-font text, from the next change of anchor or size on.
    void setOffset(float x, float y) { offset_ = {x, y}; }

    /// 0 until a size has been set.
    int GetFontSize() const { return fontSize_; }
    void SetFontSize(int size);
    void SetFontStyle(FontStyle style) { field_->SetFontStyle(style); }
    void SetTextColor(uint32_t rgba) { field_->SetFontColor(rgba); }
    void SetBorderColor(uint32_t rgba) { field_->SetBorderColor(rgba); }
    void SetBorderTimes(int passes) { field_->SetBorderTimes(passes); }
    /// The size of the text in the system font.
    float GetContentWidth() const { return field_->GetTextWidth(); }
    float GetContentHeight() const { return field_->GetTextHeight(); }

    /// Shows each character as the tile that has it for a key, or as tile 0. An empty atlas means the system font.
    void SetImageFont(const Ref<CPJAtlas>& atlas);
    /// Rebuilds the row of glyphs without changing `Text`.
    void ParseTextToImage(const std::string& content);

    void resize(float w, float h, bool flush) override;
    void Draw(Graphics& g) override;
    void Dispose() override;

private:
    void DrawGlyphs(Graphics& g) const;

    Ref<UITextField> field_ = MakeRef<UITextField>();
    Point2D offset_;
    int fontSize_ = 0;
    Ref<CPJAtlas> imageFont_;
    std::vector<int> glyphs_;
    Size2D glyphRow_;
};

}  // namespace tarvex::ui
