/*
 * Shows one line of text through a child text field or, when an image font is set, as a row of
 * atlas tiles. The field holds the text and the anchor in both modes; with an atlas it is merely
 * hidden. `ParseTextToImage` turns the characters into tile numbers and measures the row, so that
 * `DrawGlyphs` only has to place and draw them.
 */
#include "ui/core/components/ui_label.h"

#include <algorithm>

#include "core/text/unicode.h"
#include "ui/core/cell/cpj_atlas.h"

namespace tarvex::ui {

UILabel::UILabel() {
    IgnoreTouches();
    SetBounds(MakeRef<Rectangle2D>(1, 1));
    AddChild(field_);
}

void UILabel::SetText(const std::string& text) {
    // The comparison must come before the field takes the new text, or the two would be equal and
    // the row would not be rebuilt.
    if (imageFont_ && text != Text()) ParseTextToImage(text);
    field_->SetText(text);
}

void UILabel::SetTextAnchor(Anchor anchor) {
    field_->SetAnchor(anchor);
    field_->PlaceIn(Width(), Height(), offset_);
}

void UILabel::SetFontSize(int size) {
    field_->SetFontSize(size);
    fontSize_ = size;
}

void UILabel::SetImageFont(const Ref<CPJAtlas>& atlas) {
    imageFont_ = atlas;
    field_->SetVisible(!atlas);
    ParseTextToImage(Text());
}

void UILabel::ParseTextToImage(const std::string& content) {
    glyphs_.clear();
    glyphRow_ = {};
    if (!imageFont_) return;
    for (std::string_view rest = content; !rest.empty();) {
        std::string key;
        AppendCodePoint(key, TakeCodePoint(rest));
        // One entry per character, repeats included, so the order of drawing is the order of the
        // text.
        const int tile = glyphs_.emplace_back(imageFont_->GetIndexByKey(key));
        glyphRow_.width += imageFont_->getWidth(tile);
        glyphRow_.height = std::max(glyphRow_.height, imageFont_->getHeight(tile));
    }
}

void UILabel::resize(float w, float h, bool flush) {
    UICompment::resize(w, h, flush);
    field_->PlaceIn(w, h, offset_);
}

void UILabel::Draw(Graphics& g) {
    UICompment::Draw(g);
    if (imageFont_) DrawGlyphs(g);
}

void UILabel::DrawGlyphs(Graphics& g) const {
    // The anchor shares out the space left over: a row 30 wide in a label 100 wide passes on 70. A
    // row wider than the label passes a negative number.
    Point2D pen = AnchorPoint(field_->GetAnchor(), Width() - glyphRow_.width, Height() - glyphRow_.height);
    for (const int tile : glyphs_) {
        imageFont_->render(g, tile, pen.x, pen.y, Trans::TRANS_NONE);
        pen.x += imageFont_->getWidth(tile);
    }
}

void UILabel::Dispose() {
    imageFont_ = {};
    UICompment::Dispose();
}

}  // namespace tarvex::ui
