/*
 * Turns markup values into pictures that a rich text can measure and draw in place of characters.
 * The factory picks a kind by name, splits the value at commas, gets the image or project through
 * its resource store and wraps it in a drawable. Layout then asks that drawable for its size, and
 * drawing hands it a top-left corner. Sprites alone change as they are drawn.
 */
#include "ui/core/text/text_drawable.h"

#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/singleton.h"
#include "ui/core/cell/cpj_atlas.h"
#include "ui/core/cell/cpj_resource.h"
#include "ui/core/cell/sprite_meta.h"
#include "ui/core/graphics/graphics.h"
#include "ui/core/graphics/image.h"

namespace tarvex::ui {

bool ImageDraw::Equals(const TextDrawable& other) const {
    // The cast gives null for another kind of drawable, which therefore compares as unequal.
    const auto* same = dynamic_cast<const ImageDraw*>(&other);
    return same && same->image_ == image_ && same->size_ == size_;
}

void ImageDraw::Render(Graphics& g, float x, float y) {
    g.drawImageZoom(image_, x, y, size_.width, size_.height);
}

float AtlasDraw::Width() const {
    return atlas_->getWidth(tile_);
}

float AtlasDraw::Height() const {
    return atlas_->getHeight(tile_);
}

bool AtlasDraw::Equals(const TextDrawable& other) const {
    const auto* same = dynamic_cast<const AtlasDraw*>(&other);
    return same && same->atlas_ == atlas_ && same->tile_ == tile_;
}

void AtlasDraw::Render(Graphics& g, float x, float y) {
    atlas_->render(g, tile_, x, y, Trans::TRANS_NONE);
}

// The box spans the whole animation rather than the present frame, so the size stays constant
// while it plays and the layout holds.
SpriteDraw::SpriteDraw(const Ref<CSpriteMeta>& sprite, int anim) : cursor_(sprite, anim) {
    if (sprite->getFrameCount(anim) == 0) return;
    if (const std::optional<CCD> box = sprite->getVisibleBounds(anim)) {
        bounds_ = {box->X1, box->Y1, box->Width(), box->Height()};
    }
}

// The present frame is left out, so copies at different points of the same animation still count
// as equal.
bool SpriteDraw::Equals(const TextDrawable& other) const {
    const auto* same = dynamic_cast<const SpriteDraw*>(&other);
    return same && same->cursor_.Meta() == cursor_.Meta() && same->cursor_.CurrentAnimate() == cursor_.CurrentAnimate();
}

void SpriteDraw::RenderRow(Graphics& g, float x, float y, int count) {
    // Subtracting the box's corner puts its visible edge, not the sprite's origin, at `x`. With a
    // box from -10 and 20 wide, drawing at 100 puts the origins at 110 and 130.
    for (int i = 0; i < count; ++i) cursor_.Render(g, x + static_cast<float>(i) * Width() - bounds_.x, y - bounds_.y);
    // Steps once after the loop, so the copies show the same frame and the speed does not depend
    // on `count`.
    cursor_.NextCycFrame();
}

TextDrawableFactory& TextDrawableFactory::Instance() {
    return Singleton<TextDrawableFactory>::Get();
}

Ref<TextDrawable> TextDrawableFactory::CreateTextDrawable(std::string_view name, std::string_view value) {
    const auto fields = [value] { return Split(value, ',', EmptyPieces::Drop); };
    if (name == TYPE_IMAGE) return CreateImage(fields());
    if (name == TYPE_ATLAS) return CreateTile(fields());
    if (name == TYPE_SPRITE) return CreateSprite(fields());
    return {};
}

Ref<TextDrawable> TextDrawableFactory::CreateImage(const Fields& fields) {
    const Ref<Image> image = fields.empty() ? Ref<Image>() : LoadImage(fields[0]);
    if (!image) return {};
    Size2D size(static_cast<float>(image->Width()), static_cast<float>(image->Height()));
    // Both measures are needed: "a.png,64" keeps the image's own size. One that is not a number
    // becomes 0, so "a.png,64,x" is 64 wide and 0 high.
    if (fields.size() >= 3) size = {TryParse<float>(fields[1]).value_or(0), TryParse<float>(fields[2]).value_or(0)};
    return MakeRef<ImageDraw>(image, size);
}

Ref<TextDrawable> TextDrawableFactory::CreateTile(const Fields& fields) {
    if (fields.size() < 3) return {};
    // The project is loaded before the tile number is looked at, so an unreadable project throws
    // even if the number is malformed.
    const Ref<CPJAtlas> atlas = LoadResource(fields[0])->GetAtlas(fields[1]);
    const std::optional<int> tile = TryParse<int>(fields[2]);
    if (!atlas || !tile) return {};
    return MakeRef<AtlasDraw>(atlas, *tile);
}

Ref<TextDrawable> TextDrawableFactory::CreateSprite(const Fields& fields) {
    // All three fields are required here, unlike in `TextAttribute::resSprite`, where the sprite
    // name and animation may be left out.
    if (fields.size() < 3) return {};
    const Ref<CSpriteMeta> sprite = LoadResource(fields[0])->GetSpriteMeta(fields[1]);
    const std::optional<int> anim = TryParse<int>(fields[2]);
    if (!sprite || !anim) return {};
    return MakeRef<SpriteDraw>(sprite, *anim);
}

void TextDrawableFactory::Dispose() {
    // Must come before the reset, which drops the record of what was loaded. Lent resources are
    // merely forgotten. Drawables made earlier still refer to what is disposed here.
    resources_.DisposeLoaded();
    resources_ = {};
}

}  // namespace tarvex::ui
