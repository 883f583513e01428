/*
 * Measures characters in ems for layout and cuts them out in pixels for drawing. Advance and
 * StampOf look first for a sprite that the font lists and fall back to the system font. System
 * glyphs go through one shared sheet, which paints each on first use and remembers its place on
 * the texture. A new glyph can empty that sheet, so Font hands its stamps out as copies.
 */
#include "platform/widgets/font.h"

#include <tuple>

#include "core/util/numbers.h"
#include "core/util/singleton.h"
#include "platform/device/text_block.h"
#include "platform/engine/render/texture.h"

namespace tarvex::widgets {
namespace {

/// Texts are measured at this size and scaled from there.
constexpr int kMeasuringSize = 64;
constexpr uint32_t kClearWhite = 0xFFFFFF00;

/// The system font's glyphs on the GPU, packed row by row into one texture. When that is full it starts afresh.
class GlyphSheet {
public:
    const Font::Stamp& StampOf(char32_t character, const device::Typeface& typeface) {
        const Key key{character, typeface.size, typeface.bold, typeface.italic};
        if (const auto found = stamps_.find(key); found != stamps_.end()) return found->second;
        Font::Stamp stamp = Pack(device::Font::System().GlyphOf(character, typeface));
        // Pack measures from the baseline, a stamp from the top of the line. With an ascent of 15,
        // a glyph whose bottom is at 0 gets -15.
        stamp.area.y -= static_cast<float>(device::Font::System().Metrics(typeface.size).ascent);
        // Stored only after Pack, which may empty the map.
        return stamps_[key] = std::move(stamp);
    }

private:
    using Key = std::tuple<char32_t, int, bool, bool>;
    static constexpr int kSide = 1024;
    /// Keeps filtering from picking up the neighbours.
    static constexpr int kGap = 1;

    static engine::Picture Paint(const device::Glyph& glyph) {
        engine::Picture picture(glyph.width, glyph.height);
        for (int y = 0; y < glyph.height; ++y) {
            for (int x = 0; x < glyph.width; ++x) {
                picture.Set(x, glyph.height - 1 - y, kClearWhite | glyph.coverage[y * glyph.width + x]);
            }
        }
        return picture;
    }

    Font::Stamp Pack(const device::Glyph& glyph) {
        if (glyph.coverage.empty()) return {};
        // Must run before the position and the texture are read, as it may change both.
        MakeRoom(glyph.width, glyph.height);
        texture_->Paste(Paint(glyph), {0, 0, glyph.width, glyph.height}, x_, y_);
        const Vec2 size(glyph.width, glyph.height);
        const Vec2 corner(glyph.left, glyph.top - glyph.height);
        const engine::Vec4 uv = engine::Vec4(x_, y_, size) / float{kSide};
        x_ += glyph.width + kGap;
        rowHeight_ = std::max(rowHeight_, glyph.height);
        return {texture_, {uv.x, uv.y, uv.z, uv.w}, {corner.x, corner.y, size.x, size.y}};
    }

    void MakeRoom(int width, int height) {
        // At x 1020 a glyph 10 wide would end at 1030, beyond 1024, so a new row begins past the
        // tallest glyph of this one.
        if (x_ + width > kSide) {
            x_ = kGap;
            y_ += std::exchange(rowHeight_, 0) + kGap;
        }
        // With no texture yet, or no height left, everything is reset together: the old stamps
        // give places on the old texture and would be wrong on a new one.
        if (texture_ && y_ + height <= kSide) return;
        *this = {};
        texture_ = MakeRef<engine::Texture>(engine::Picture(kSide, kSide, kClearWhite));
    }

    Ref<engine::Texture> texture_;
    std::map<Key, Font::Stamp> stamps_;
    int x_ = kGap;
    int y_ = kGap;
    int rowHeight_ = 0;
};

}  // namespace

const Ref<Font>& Font::Default() {
    return Singleton<Font>::Shared();
}

float Font::LineHeight() const {
    float height = static_cast<float>(device::Font::System().Metrics(kMeasuringSize).height) / kMeasuringSize;
    for (const auto& [character, picture] : pictures_) height = std::max(height, picture.size.y / size_);
    return height;
}

float Font::Advance(char32_t character) const {
    if (character < U' ') return 0;
    if (const auto picture = pictures_.find(character); picture != pictures_.end())
        return picture->second.size.x / size_;
    const device::Glyph& glyph = device::Font::System().GlyphOf(character, TypefaceAt(kMeasuringSize));
    return static_cast<float>(glyph.advance) / kMeasuringSize;
}

size_t Font::LineEnd(std::u32string_view text, size_t start, float width) const {
    const int room = std::max(ToInt(width * kMeasuringSize), 1);
    return device::FindLineEnd(device::Font::System(), TypefaceAt(kMeasuringSize), text, start, room);
}

Font::Stamp Font::StampOf(char32_t character, int pixelSize) const {
    if (character < U' ') return {};
    const auto picture = pictures_.find(character);
    if (picture == pictures_.end()) return Singleton<GlyphSheet>::Get().StampOf(character, TypefaceAt(pixelSize));
    const Vec2 size = picture->second.size * (static_cast<float>(pixelSize) / size_);
    // With lines of 1.5 ems at 24 pixels the middle lies 18 below the pen; a picture 24 high then
    // spans -30 to -6.
    const float middle = LineHeight() * pixelSize / 2;
    return {picture->second.texture, picture->second.uv, {0, -middle - size.y / 2, size.x, size.y}};
}

}  // namespace tarvex::widgets
