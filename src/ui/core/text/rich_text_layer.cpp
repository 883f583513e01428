/*
 * Manages the content, format, hit testing and drawing of laid-out rich text. The setters pass a
 * changed copy of the format to `ResetChars`, or change a placement field and call `ResetLines`.
 * Drawing works from lines of regions, each with a buffer that shows its text or picture. Buffers
 * are made late: `buffersDirty_` marks them as out of date, and the next `Render` rebuilds them
 * all before it draws.
 */
#include "ui/core/text/rich_text_layer.h"

#include <utility>

#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/scope_exit.h"
#include "core/util/singleton.h"
#include "ui/core/cell/cpj_loader.h"
#include "ui/core/cell/cpj_resource.h"
#include "ui/core/graphics/driver.h"
#include "ui/core/graphics/graphics.h"
#include "ui/core/graphics/image.h"
#include "ui/core/graphics/text_layer.h"
#include "ui/core/text/text_drawable.h"

namespace tarvex::ui {
namespace {

// Held in a singleton, so that one default root serves all layers.
struct LayerDefaults {
    std::string imageRoot;
};

class DrawText final : public RichTextLayer::Drawable {
public:
    explicit DrawText(Ref<TextLayer> layer) : layer_(std::move(layer)) {}
    void Render(Graphics& g, float x, float y) override { g.drawTextLayer(*layer_, x, y, Anchor::NONE); }
    // The text layer was made for this buffer alone and goes with it. The picture classes below do
    // not dispose of their pictures, which attributes or the loaded resources may still use.
    void Dispose() override { layer_->Dispose(); }

private:
    Ref<TextLayer> layer_;
};

/// Draws a picture `count` times, side by side.
class DrawDrawable final : public RichTextLayer::Drawable {
public:
    DrawDrawable(Ref<TextDrawable> picture, int count) : picture_(std::move(picture)), count_(count) {}
    void Render(Graphics& g, float x, float y) override {
        // With a width of 10 and `x` at 5, three copies start at 5, 15 and 25.
        for (int i = 0; i < count_; ++i) picture_->Render(g, x + static_cast<float>(i) * picture_->Width(), y);
    }

private:
    Ref<TextDrawable> picture_;
    int count_;
};

/// The same for a sprite, whose copies must keep in step.
class DrawSprite final : public RichTextLayer::Drawable {
public:
    DrawSprite(const Ref<CSpriteMeta>& sprite, int anim, int count) : sprite_(sprite, anim), count_(count) {}
    void Render(Graphics& g, float x, float y) override { sprite_.RenderRow(g, x, y, count_); }

private:
    SpriteDraw sprite_;
    int count_;
};

Size2D SizeOf(const TextDrawable& drawable) {
    return {drawable.Width(), drawable.Height()};
}

/// A zoom holds its place even for a missing image.
Size2D DrawnSize(const Ref<Image>& image, const std::optional<ImageZoom>& zoom) {
    if (zoom) return {zoom->Width, zoom->Height};
    return image ? Size2D(static_cast<float>(image->Width()), static_cast<float>(image->Height())) : Size2D();
}

}  // namespace

const std::string& RichTextLayer::DefaultImageRoot() {
    return Singleton<LayerDefaults>::Get().imageRoot;
}

void RichTextLayer::SetDefaultImageRoot(std::string root) {
    Singleton<LayerDefaults>::Get().imageRoot = std::move(root);
}

void RichTextLayer::Dispose() {
    // Must come first, because the buffers are reached through the lines.
    DisposeRegionBuffs();
    lines_.clear();
    resources_.DisposeLoaded();
}

// ---- Content and format ----

RichTextLayer& RichTextLayer::SetString(const Ref<AttributedString>& text) {
    Format format = format_;
    // An empty reference becomes an empty string, so the comparison below has an object to work
    // on.
    format.text = text ? text : MakeRef<AttributedString>();
    // Equal content, even in another object, keeps the present layout and buffers.
    return format.text->Equals(*format_.text) ? *this : ResetChars(format);
}

RichTextLayer& RichTextLayer::SetWidth(float width) {
    Format format = format_;
    format.width = width;
    return ResetChars(format);
}

RichTextLayer& RichTextLayer::SetEnableMultiline(bool multiline) {
    Format format = format_;
    format.multiline = multiline;
    return ResetChars(format);
}

RichTextLayer& RichTextLayer::SetBorder(int count, uint32_t color) {
    Format format = format_;
    format.borderCount = count;
    format.borderColor = color;
    return ResetChars(format);
}

template <class T>
RichTextLayer& RichTextLayer::ChangePlacement(T& field, T value) {
    // `std::exchange` stores the new value and returns the old, so `ResetLines` already sees the
    // new one, and setting the same value again costs no layout.
    if (std::exchange(field, value) != value) ResetLines();
    return *this;
}

RichTextLayer& RichTextLayer::SetAnchor(RichTextAnchor anchor) {
    return ChangePlacement(anchor_, anchor);
}

RichTextLayer& RichTextLayer::SetLineSpace(float space) {
    return ChangePlacement(lineSpace_, space);
}

RichTextLayer& RichTextLayer::SetFixedLineSpace(float space) {
    return ChangePlacement(fixedLineSpace_, space);
}

void RichTextLayer::SetIsEnable(bool enabled) {
    // The text buffers take on the enabled state when they are made, so they must be rebuilt; the
    // lines can stay.
    if (std::exchange(enabled_, enabled) != enabled) buffersDirty_ = true;
}

// ---- Finding regions ----

Ref<RichTextLayer::Region> RichTextLayer::GetRegion(int charIndex) const {
    for (const Ref<Line>& line : lines_) {
        for (const Ref<Region>& region : line->regions_) {
            // The end is exclusive: a region from 3 to 5 holds characters 3 and 4, and 5 belongs
            // to the next.
            if (region->CharStartIndex() <= charIndex && charIndex < region->CharEndIndex()) return region;
        }
    }
    return {};
}

// The point is relative to the layer's origin, like the bounds of the regions. The first region
// that contains it wins.
bool RichTextLayer::Click(float cx, float cy, RichTextClickInfo& info) const {
    // Cleared first, so that a miss does not leave the region of an earlier click.
    info = {};
    for (const Ref<Line>& line : lines_) {
        for (const Ref<Region>& region : line->regions_) {
            if (!region->bounds_.contains(cx, cy)) continue;
            info.mRegion = region;
            return true;
        }
    }
    return false;
}

// ---- Inline pictures ----

Ref<CSpriteMeta> RichTextLayer::AddSprite(const TextAttribute& ta, int& anim) {
    // The fields are project, sprite and animation: "a.xml,walk,2" takes the sprite "walk" from
    // "a.xml" and sets `anim` to 2. A third field that is absent or not a number gives 0.
    const std::vector<std::string> fields = Split(ta.resSprite, ',');
    anim = fields.size() > 2 ? TryParse<int>(fields[2]).value_or(0) : 0;
    const Ref<CPJResource> project = resources_.LoadProject(ImageRoot, fields[0]);
    if (fields.size() > 1) return project->GetSpriteMeta(fields[1]);
    // A project that was lent may have been disposed since.
    if (!project->Loader()) return {};
    // Reached only when the text names a project without a sprite.
    return project->GetSpriteMeta(project->Loader()->DefaultSpriteName().value_or(""));
}

// The size that a picture gives to each character it stands in for. No value means that the
// attribute names no picture, which differs from a picture that is missing. The order of the tests
// must match `CreateRegionBuffer`, or the size would belong to another picture than the one drawn.
std::optional<Size2D> RichTextLayer::PictureSize(const TextAttribute& ta) {
    if (ta.drawable) return SizeOf(*ta.drawable);
    if (!ta.resImage.empty()) return DrawnSize(AddImage(ta), ta.resImageZoom);
    if (ta.resSprite.empty()) return std::nullopt;
    int anim = 0;
    const Ref<CSpriteMeta> sprite = AddSprite(ta, anim);
    return sprite ? SizeOf(SpriteDraw(sprite, anim)) : Size2D();
}

// ---- Drawing ----

void RichTextLayer::Region::SetBuffer(std::unique_ptr<Drawable> buffer) {
    // Disposed explicitly, since the buffer may hold a text layer. Passing an empty pointer just
    // drops the old one.
    if (buffer_) buffer_->Dispose();
    buffer_ = std::move(buffer);
}

void RichTextLayer::DisposeRegionBuffs() {
    for (const Ref<Line>& line : lines_) {
        for (const Ref<Region>& region : line->regions_) region->SetBuffer({});
    }
    // The lines remain, so the next `Render` can build the buffers again from them.
    buffersDirty_ = true;
}

void RichTextLayer::CreateRegionBuffs() {
    // Cleared first: a failure must not come back in every frame.
    buffersDirty_ = false;
    for (const Ref<Line>& line : lines_) {
        // If one region throws, those after it keep what they had, and later frames draw whatever
        // buffers there are.
        for (const Ref<Region>& region : line->regions_) region->SetBuffer(CreateRegionBuffer(*region));
    }
}

// Chooses by the region's attribute: drawable, then image, then sprite, then plain text. An empty
// result is a normal answer, for a line break or a missing picture, and `Render` skips it.
std::unique_ptr<RichTextLayer::Drawable> RichTextLayer::CreateRegionBuffer(const Region& region) {
    const TextAttribute& ta = *region.attribute_;
    if (region.text_ == "\n") return {};
    // Drawn once, although each of the characters takes its width.
    if (ta.drawable) return std::make_unique<DrawDrawable>(ta.drawable, 1);
    if (!ta.resImage.empty()) {
        const Ref<Image> image = AddImage(ta);
        if (!image) return {};
        // Repeated for each character, so an image around "##" shows twice.
        return std::make_unique<DrawDrawable>(MakeRef<ImageDraw>(image, DrawnSize(image, ta.resImageZoom)),
                                              region.CharCount());
    }
    if (ta.resSprite.empty()) return CreateTextBuffer(region);
    int anim = 0;
    const Ref<CSpriteMeta> sprite = AddSprite(ta, anim);
    return sprite ? std::make_unique<DrawSprite>(sprite, anim, region.CharCount()) : nullptr;
}

std::unique_ptr<RichTextLayer::Drawable> RichTextLayer::CreateTextBuffer(const Region& region) const {
    const TextAttribute& ta = *region.attribute_;
    const Ref<TextLayer> layer =
        Driver::Instance().createTextLayer(BreaksAsSpaces(region.text_), ta.fontSize, ta.fontStyle);
    if (!layer) return {};
    // A negative count means that the attribute leaves the border to the layer. Zero counts as a
    // border setting of its own, and so overrides the layer's.
    const bool hasOwnBorder = ta.borderCount >= 0;
    layer->SetIsEnable(enabled_);
    layer->SetFontColor(ta.fontColor);
    layer->SetBorderColor(hasOwnBorder ? ta.borderColor : format_.borderColor);
    layer->SetBorderTime(hasOwnBorder ? ta.borderCount : format_.borderCount);
    return std::make_unique<DrawText>(layer);
}

void RichTextLayer::Render(Graphics& g, float px, float py, float pw, float ph, float cx, float cy) {
    // Rebuilding here rather than in the setters means that several changes between two frames
    // cost one rebuild.
    if (buffersDirty_) CreateRegionBuffs();
    const Blend outerBlend = g.getBlend();
    // Restores the caller's blend mode even if a buffer throws, or what is drawn next would turn
    // gray too.
    const ScopeExit restoreBlend([&] { g.setBlend(outerBlend); });
    if (!enabled_) g.setBlend(Blend::BLEND_MODE_GRAY);

    if (TestDraw && anchor_ != RichTextAnchor::taNA && content_.width > 0 && content_.height > 0) {
        g.setColor(TestFillContentSize);
        // The spare width decides the shift: a layer 200 wide with content 120 wide has 80 to
        // share out.
        g.fillRect(px + AlignedLeft(anchor_, Width() - content_.width), py, content_.width, content_.height);
    }
    for (const Ref<Line>& line : lines_) {
        const Rectangle2D& area = line->bounds_;
        // The window at `cx`, `cy` is in the layer's own coordinates, so it is compared before
        // `px` and `py` are added. A line outside it is skipped with all its regions.
        if (!Rectangle2D::IntersectRectWH(area.x, area.y, area.width, area.height, cx, cy, pw, ph)) continue;
        for (const Ref<Region>& region : line->regions_) {
            const Rectangle2D& box = region->bounds_;
            // A region without a buffer still gets its test frame below, which makes breaks and
            // missing pictures visible.
            if (region->buffer_) region->buffer_->Render(g, box.x + px, box.y + py);
            if (!TestDraw) continue;
            g.setColor(TestDrawRegionSize);
            g.drawRect(box.x + px, box.y + py, box.width, box.height);
        }
    }
}

}  // namespace tarvex::ui
