/*
 * Turns an image set into drawable tiles, with three ways of spreading the tiles over image files.
 * Create picks the kind, whose constructor loads the images through the loader in a fixed order;
 * GetTile later finds an image by its position in that order. Drawing pairs the image from GetTile
 * with the rectangle from GetAtlasRegion, except for separate tiles, which are drawn whole.
 * Dispose empties the image list, so later look-ups give no image and render draws nothing.
 */
#include "ui/core/cell/cpj_atlas.h"

#include <algorithm>
#include <utility>

#include "core/text/format.h"
#include "core/util/cmath.h"
#include "ui/core/cell/cpj_loader.h"
#include "ui/core/graphics/graphics.h"
#include "ui/core/graphics/image.h"
#include "ui/core/graphics/vertex_buffer.h"

namespace tarvex::ui {
namespace {

constexpr int kMaxPartsPerSide = 64;
constexpr const char* kNotBatchable = "Batched drawing is not implemented for an atlas of several images";

/// The tool pads a side to a power of two before it cuts the image.
int PartsAlong(int side, int splitSize) {
    // With a split size of 256, a side of 600 is padded to 1024 and gives 4 parts. A split size of
    // zero or less becomes -1 and so ends in the same exception as too many parts.
    const int64_t parts = splitSize > 0 ? CMath::ccNextPOT(std::max(side, 1)) / splitSize : -1;
    if (parts < 0 || parts > kMaxPartsPerSide) throw FormatException("An atlas has an unusable split size");
    // A side shorter than one part divides to 0: 100 is padded to 128, and 128 / 256 is 0. There
    // is still one image to load, hence the minimum of 1.
    return std::max(static_cast<int>(parts), 1);
}

}  // namespace

Ref<CPJAtlas> CPJAtlas::Create(const Ref<ui::ImagesSet>& set, CPJLoader& loader) {
    // Tested first, so a set of separate tiles ignores its split size.
    if (set->IsTiles) return MakeRef<CPJAtlasTiles>(set, loader);
    if (set->SplitSize != 0) return MakeRef<CPJAtlasSplitGroup>(set, loader);
    return MakeRef<CPJAtlasGroup>(set, loader);
}

CPJAtlas::CPJAtlas(Ref<ui::ImagesSet> set) : set_(std::move(set)) {
    for (int i = 0; i < Count(); ++i) {
        if (const std::string& key = set_->getClipKey(i); !key.empty()) imageKeys_.Put(key, i);
    }
}

int CPJAtlas::Count() const {
    return set_->Count;
}

Rectangle2D CPJAtlas::GetClipRect(int index) const {
    if (!HasTile(index)) return {};
    return {static_cast<float>(set_->getClipX(index)), static_cast<float>(set_->getClipY(index)),
            static_cast<float>(set_->getClipW(index)), static_cast<float>(set_->getClipH(index))};
}

void CPJAtlas::render(Graphics& g, int index, float x, float y, Trans trans) const {
    const Rectangle2D region = GetAtlasRegion(index);
    const Ref<Image> image = GetTile(index);
    // The width test matters for the single-image kind, whose GetTile ignores the index and
    // returns its image even for a tile outside the set.
    if (image && region.width > 0) g.drawRegion(image, region.x, region.y, region.width, region.height, trans, x, y);
}

void CPJAtlas::render(Graphics& g, const std::string& key, float x, float y, Trans trans) const {
    // Uses Find because GetIndexByKey would answer 0 for an unknown key, and the wrong tile would
    // be drawn.
    if (const int* index = imageKeys_.Find(key)) render(g, *index, x, y, trans);
}

void CPJAtlas::begin(Graphics& /*g*/) const {
    throw NotSupportedException(kNotBatchable);
}

void CPJAtlas::addVertex(VertexBuffer&, int, float, float) const {
    throw NotSupportedException(kNotBatchable);
}

void CPJAtlas::Dispose() {
    // The list is emptied before any image is disposed, so a second call finds nothing to do.
    for (const Ref<Image>& image : std::exchange(images_, {})) {
        if (image) image->Dispose();
    }
}

void CPJAtlas::AddImage(CPJLoader& loader, const std::string& suffix) {
    // The result is stored even when the loader gives nothing, because skipping an entry would
    // shift the positions of all later images.
    images_.push_back(loader.LoadImage(set_->Name + suffix + "." + set_->Extention));
}

Ref<Image> CPJAtlas::ImageAt(int position) const {
    return position >= 0 && position < std::ssize(images_) ? images_[position] : Ref<Image>();
}

CPJAtlasGroup::CPJAtlasGroup(const Ref<ui::ImagesSet>& set, CPJLoader& loader) : CPJAtlas(set) {
    AddImage(loader, "");
}

void CPJAtlasGroup::begin(Graphics& g) const {
    g.beginImage(ImageAt(0));
}

void CPJAtlasGroup::addVertex(VertexBuffer& vertices, int index, float x, float y) const {
    const Rectangle2D region = GetAtlasRegion(index);
    if (const Ref<Image> image = ImageAt(0); image && region.width > 0) vertices.AddImageQuard(*image, region, x, y);
}

CPJAtlasSplitGroup::CPJAtlasSplitGroup(const Ref<ui::ImagesSet>& set, CPJLoader& loader)
    : CPJAtlas(set),
      splitSize_(set->SplitSize),
      columns_(PartsAlong(set->TotalW, splitSize_)),
      rows_(PartsAlong(set->TotalH, splitSize_)) {
    for (int column = 0; column < columns_; ++column) {
        // Goes down each column before the next one, which is the order that GetTile's position
        // formula relies on.
        for (int row = 0; row < rows_; ++row) AddImage(loader, FormatText("_{0}_{1}", column, row));
    }
}

Ref<Image> CPJAtlasSplitGroup::GetTile(int index) const {
    if (!HasTile(index)) return {};
    // With a split size of 256 and 4 rows, a clip at (300, 520) lies in column 1, row 2, which is
    // image 1 * 4 + 2 = 6. GetAtlasRegion then places it at (44, 8) in that image.
    const int column = ImagesSet()->getClipX(index) / splitSize_;
    const int row = ImagesSet()->getClipY(index) / splitSize_;
    // Without the row test, a row that is too large would silently select an image of the next
    // column.
    if (column < 0 || column >= columns_ || row < 0 || row >= rows_) return {};
    return ImageAt(column * rows_ + row);
}

Rectangle2D CPJAtlasSplitGroup::GetAtlasRegion(int index) const {
    if (!HasTile(index)) return {};
    return {static_cast<float>(ImagesSet()->getClipX(index) % splitSize_),
            static_cast<float>(ImagesSet()->getClipY(index) % splitSize_), getWidth(index), getHeight(index)};
}

CPJAtlasTiles::CPJAtlasTiles(const Ref<ui::ImagesSet>& set, CPJLoader& loader) : CPJAtlas(set) {
    for (int i = 0; i < Count(); ++i) {
        if (GetClipRect(i).isEmpty()) {
            // Keeps image positions equal to tile indexes. If tile 1 of 3 is empty, files 0 and 2
            // are loaded and position 1 holds no image.
            AddAbsentImage();
        } else {
            AddImage(loader, FormatText("/{0}", i));
        }
    }
}

void CPJAtlasTiles::render(Graphics& g, int index, float x, float y, Trans trans) const {
    if (const Ref<Image> image = GetTile(index)) g.drawImageTrans(image, x, y, trans);
}

}  // namespace tarvex::ui
