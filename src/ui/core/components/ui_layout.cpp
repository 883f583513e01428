/*
 * Draws a skin by its style: a flat fill, a sprite, or an image cut into a grid of cells. `Slice`
 * turns style, image region and area into cuts along both axes, which either become a vertex
 * buffer kept for one size or are drawn cell by cell. `SetImage` is the common path for images and
 * tiles; it keeps the region in step with the image and marks the buffer as out of date. A sprite
 * advances in `Update`, apart from the drawing.
 */
#include "ui/core/components/ui_layout.h"

#include <algorithm>
#include <iterator>
#include <vector>

#include "core/log/engine_log.h"
#include "ui/core/cell/cell_sets.h"
#include "ui/core/cell/cpj_atlas.h"
#include "ui/core/graphics/driver.h"
#include "ui/core/graphics/graphics.h"
#include "ui/core/graphics/image.h"

namespace tarvex::ui {
namespace {

using enum UILayoutStyle::Style;

/// The cuts through a skin along one axis: where each lies on the screen and in the image.
struct Cuts {
    // Neighbouring cuts bound a strip, so 2 cuts make one strip and 4 make three. The entries of
    // `screen` and `image` at the same index belong together.
    int count = 0;
    float screen[4] = {};
    float image[4] = {};

    static Cuts Stretched(float start, float length, float area) { return {2, {0, area}, {start, start + length}}; }

    // An image 40 long in an area of 100 gets a margin of 30 and lies from 30 to 70. In an area of
    // 20 the margin is -10, and it sticks out equally at both ends.
    static Cuts Centred(float start, float length, float area) {
        const float margin = (area - length) * 0.5f;
        return {2, {margin, margin + length}, {start, start + length}};
    }

    // With start 0, length 32, area 100 and cap 10, the screen cuts are 0, 10, 90, 100 and the
    // image cuts 0, 10, 22, 32. The caps keep their 10 pixels while the middle 12 stretch to 80.
    static Cuts Capped(float start, float length, float area, float cap) {
        return {4, {0, cap, area - cap, area}, {start, start + cap, start + length - cap, start + length}};
    }
};

struct SliceGrid {
    Cuts columns;
    Cuts rows;
};

/// A style that draws no image has no cuts.
SliceGrid Slice(SkinStyle style, const Rectangle2D& r, const Size2D& area, float cap) {
    const Cuts across = Cuts::Stretched(r.x, r.width, area.width);
    const Cuts down = Cuts::Stretched(r.y, r.height, area.height);
    const Cuts cappedAcross = Cuts::Capped(r.x, r.width, area.width, cap);
    const Cuts cappedDown = Cuts::Capped(r.y, r.height, area.height, cap);
    switch (style) {
        case IMAGE_STYLE_ALL_8:
        case IMAGE_STYLE_ALL_9: return {cappedAcross, cappedDown};
        case IMAGE_STYLE_H_012: return {cappedAcross, down};
        case IMAGE_STYLE_V_036: return {across, cappedDown};
        case IMAGE_STYLE_BACK_4: return {across, down};
        case IMAGE_STYLE_BACK_4_CENTER:
            return {Cuts::Centred(r.x, r.width, area.width), Cuts::Centred(r.y, r.height, area.height)};
        // Zero cuts on both axes make the drawing loops run not once and `BuildBuffer` return
        // null.
        default: return {};
    }
}

// Makes one vertex for each crossing of a column and a row cut, numbered row by row, and lets
// neighbouring cells share them. Nine slices take 16 vertices and 9 quads.
std::unique_ptr<VertexBuffer> BuildBuffer(const SliceGrid& grid, const Image& image) {
    const auto& [columns, rows] = grid;
    if (columns.count == 0) return nullptr;
    auto buffer = Driver::Instance().createVertexBuffer(columns.count * rows.count);
    std::vector<int> quads;
    for (int row = 0, vertex = 0; row < rows.count; ++row) {
        for (int column = 0; column < columns.count; ++column, ++vertex) {
            buffer->SetPosition(vertex, columns.screen[column], rows.screen[row]);
            buffer->SetTexCoords(vertex, image, columns.image[column], rows.image[row]);
            const int above = vertex - columns.count;
            // Each vertex off the first row and column closes the cell to its upper left. With 4
            // columns, vertex 5 has vertex 1 above it and closes the quad 0, 1, 5, 4.
            if (row > 0 && column > 0) quads.insert(quads.end(), {above - 1, above, vertex, vertex - 1});
        }
    }
    buffer->SetIndices(quads, VertexTopology::QUADS);
    buffer->Optimize();
    return buffer;
}

Rectangle2D WholeOf(const Image& image) {
    return {static_cast<float>(image.Width()), static_cast<float>(image.Height())};
}

}  // namespace

SkinStyle UILayoutStyle::FromString(std::string_view name) {
    // The position in this list is cast straight to the enum, so both must keep the same order;
    // "COLOR" at index 1 gives `COLOR`. A new style has to be added at the same place in both.
    static constexpr std::string_view kNames[] = {"NULL",
                                                  "COLOR",
                                                  "IMAGE_STYLE_ALL_8",
                                                  "IMAGE_STYLE_ALL_9",
                                                  "IMAGE_STYLE_H_012",
                                                  "IMAGE_STYLE_V_036",
                                                  "IMAGE_STYLE_HLM",
                                                  "IMAGE_STYLE_VTM",
                                                  "IMAGE_STYLE_BACK_4",
                                                  "IMAGE_STYLE_BACK_4_CENTER",
                                                  "SPRITE"};
    const auto found = std::ranges::find(kNames, name);
    return found == std::end(kNames) ? NULL_STYLE : static_cast<Style>(found - kNames);
}

void UILayout::SetImage(const Ref<Image>& image, SkinStyle style, int clipSize,
                        const std::optional<Rectangle2D>& region) {
    // An image without a region gets its full size here, because the slicing code dereferences
    // `region_` without a check whenever there is an image.
    region_ = image && !region ? WholeOf(*image) : region;
    image_ = image;
    style_ = style;
    clipSize_ = clipSize;
    // Clearing the size is enough to force a rebuild; the old buffer stays until the next drawing
    // replaces it.
    bufferSize_.reset();
}

void UILayout::SetAtlasTile(int index) {
    if (!atlas_) return;
    const Rectangle2D region = atlas_->GetAtlasRegion(index);
    if (region.width <= 0)
        EngineLog::Warning(fmt::format("The image set \"{}\" has no tile {}", atlas_->ImagesSet()->Name, index));
    // A missing tile leaves the skin without an image, so it draws nothing, but the atlas is kept
    // and a later valid index works again.
    SetImage(region.width > 0 ? atlas_->GetTile(index) : Ref<Image>(), style_, clipSize_, region);
}

void UILayout::InitFromImage(SkinStyle style, const Ref<Image>& image, int clipSize) {
    if (!image) throw ArgumentException("A skin's image is missing");
    SetImage(image, style, clipSize);
}

void UILayout::InitFromAtlas(SkinStyle style, const Ref<CPJAtlas>& atlas, int tile, int clipSize) {
    if (!atlas) throw ArgumentException("A skin's atlas is missing");
    // Style and clip size must be stored before `SetAtlasTile`, which passes the members on to
    // `SetImage`.
    style_ = style;
    clipSize_ = clipSize;
    atlas_ = atlas;
    SetAtlasTile(tile);
}

void UILayout::InitFromSprite(SkinStyle style, const Ref<CSpriteMeta>& meta, int anim) {
    style_ = style;
    sprite_ = SpriteCursor(meta, anim);
}

void UILayout::SetInfo(const UILayout& other) {
    SetImage(other.image_, other.style_, other.clipSize_, other.region_);
}

Ref<UILayout> UILayout::Clone() const {
    auto copy = MakeRef<UILayout>();
    copy->SetInfo(*this);
    return copy;
}

void UILayout::Dispose() {
    SetImage({}, style_, clipSize_);
    atlas_ = {};
    sprite_ = SpriteCursor();
    buffer_.reset();
}

// ---- Drawing ----

void UILayout::Render(Graphics& g, float w, float h) {
    if (style_ == NULL_STYLE) return;
    if (style_ == COLOR) return Fill(g, {w, h});
    if (sprite_.Meta()) return sprite_.Render(g, w * 0.5f, h * 0.5f);
    if (!image_) return;
    g.beginImage(image_);
    if (IsVertexBuffer) {
        DrawFromBuffer(g, {w, h});
    } else {
        DrawSlices(g, {w, h});
    }
}

void UILayout::RenderRegion(Graphics& g, const Rectangle2D& source, const Rectangle2D& target) const {
    if (style_ == COLOR) return Fill(g, target);
    if (!image_) return;
    g.beginImage(image_);
    if (style_ == IMAGE_STYLE_H_012) {
        // The source is not used here: the whole region is sliced into the target, so the right
        // cap stays visible at any fill.
        DrawSlices(g, target);
    } else {
        g.drawRegion(source, target, Trans::TRANS_NONE);
    }
}

void UILayout::RenderCircle(Graphics& g, float startAngle, float endAngle) const {
    if (!image_) return;
    const Rectangle2D whole = WholeOf(*image_);
    g.beginImage(image_);
    g.drawImageEllipse(0, 0, whole.width, whole.height, startAngle, endAngle);
}

void UILayout::Fill(Graphics& g, const Rectangle2D& area) const {
    g.setColor(color_);
    g.fillRect(area.x, area.y, area.width, area.height);
}

void UILayout::DrawSlices(Graphics& g, const Rectangle2D& area) const {
    float cap = static_cast<float>(clipSize_);
    // A bar narrower than its two caps shows half its width of each.
    if (style_ == IMAGE_STYLE_H_012) cap = std::min(cap, area.width * 0.5f);
    const auto [columns, rows] = Slice(style_, *region_, area.Size(), cap);
    for (int row = 0; row + 1 < rows.count; ++row) {
        for (int column = 0; column + 1 < columns.count; ++column) {
            const auto cell = [&](const float* xs, const float* ys) {
                return Rectangle2D(xs[column], ys[row], xs[column + 1] - xs[column], ys[row + 1] - ys[row]);
            };
            Rectangle2D target = cell(columns.screen, rows.screen);
            target.x += area.x;
            target.y += area.y;
            // A strip can have no width: a three-slice bar 12 wide with caps of 10 uses caps of 6,
            // which puts the cuts at 0, 6, 6, 12 and leaves the middle empty.
            if (!target.isEmpty()) g.drawRegion(cell(columns.image, rows.image), target, Trans::TRANS_NONE);
        }
    }
}

void UILayout::DrawFromBuffer(Graphics& g, const Size2D& size) {
    // An empty `bufferSize_` differs from every size, so the first drawing after `SetImage` builds
    // the buffer. The size is also stored for a null buffer, so a style without cuts is not tried
    // again in each drawing.
    if (bufferSize_ != size) {
        buffer_ = BuildBuffer(Slice(style_, *region_, size, static_cast<float>(clipSize_)), *image_);
        bufferSize_ = size;
    }
    if (buffer_) g.drawVertex(*buffer_);
}

// ---- The sprite ----

SpriteCursor& UILayout::Sprite() {
    if (!sprite_.Meta()) throw InvalidOperationException("UILayout mSprMeta can not be null");
    return sprite_;
}

void UILayout::PlayAnimate(int anim) {
    // `Sprite` throws without a sprite, before `IsAutoPlay` is changed.
    Sprite().SetCurrentFrame(anim, 0);
    IsAutoPlay = true;
}

void UILayout::PlayAnimate(std::string_view animName) {
    // The lookup by name selects the animation; the call by index then starts it from frame 0 and
    // turns automatic play on.
    if (Sprite().SetCurrentAnimate(animName)) PlayAnimate(sprite_.CurrentAnimate());
}

void UILayout::Update(float deltaTime) {
    if (!IsAutoPlay || !sprite_.Meta()) return;
    if (deltaTime > 0 && animDelay > 0) {
        frameTime_ += deltaTime;
        // With a delay of 0.1 and updates of 0.04, the sums are 0.04, 0.08 and 0.12, so the third
        // update changes the frame. The surplus is dropped and an update moves at most one frame,
        // however long it was.
        if (frameTime_ <= animDelay) return;
        frameTime_ = 0;
    }
    sprite_.NextCycFrame();
}

}  // namespace tarvex::ui
