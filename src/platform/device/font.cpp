/*
 * Loads a scalable font through FreeType and turns its characters into coverage bitmaps.
 * Font::GlyphOf looks in a cache first and rasterizes only on a miss, deriving bold and italic
 * from the outline before it is rendered. All glyphs share one FreeType face, whose pixel size is
 * set anew for each rasterization, while line metrics are computed from the face's design units
 * and do not depend on that size.
 */
#include "platform/device/font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "core/util/error.h"
#include "platform/engine/window/system_font.h"

namespace tarvex::device {
namespace {

constexpr int kSubpixels = 64;
constexpr int kBoldShareOfSize = 28;
constexpr FT_Matrix kItalicShear = {0x10000, 0x0366A, 0, 0x10000};  // 12 degrees, in 16.16 fixed point

int ClampSize(int size) {
    return std::clamp(size, 1, Font::kMaxSize);
}

uint64_t CacheKey(char32_t character, const Typeface& typeface) {
    // The character fills the upper 32 bits, the size starts at bit 2, and bold and italic take
    // bits 1 and 0. Size 16 in bold gives 16 * 4 + 2 = 66 in the lower half. Clamping keeps the
    // size out of the character's bits.
    return uint64_t{character} << 32 | ClampSize(typeface.size) << 2 | typeface.bold << 1 | int{typeface.italic};
}

Glyph Rasterize(FT_Face face, char32_t character, const Typeface& typeface) {
    const int size = ClampSize(typeface.size);
    // FreeType returns nonzero on failure. Embedded bitmaps are refused because the steps below
    // need an outline.
    if (FT_Set_Pixel_Sizes(face, 0, size) || FT_Load_Char(face, character, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT))
        return {};

    FT_GlyphSlot slot = face->glyph;
    // In 64ths of a pixel: at size 28 this is 28 * 64 / 28 = 64, one pixel.
    const FT_Pos extraWeight = typeface.bold ? size * kSubpixels / kBoldShareOfSize : 0;
    if (typeface.bold) FT_Outline_EmboldenXY(&slot->outline, extraWeight, extraWeight / 2);
    if (typeface.italic) FT_Outline_Transform(&slot->outline, &kItalicShear);
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL)) return {};

    Glyph glyph;
    // Changing the outline leaves the slot's advance alone, so the extra weight is added here.
    // Adding 32 rounds to the nearest pixel: 650 becomes 682 / 64 = 10.
    glyph.advance = static_cast<int>((slot->advance.x + extraWeight + kSubpixels / 2) / kSubpixels);
    glyph.left = slot->bitmap_left;
    glyph.top = slot->bitmap_top;
    glyph.width = static_cast<int>(slot->bitmap.width);
    glyph.height = static_cast<int>(slot->bitmap.rows);
    glyph.coverage.reserve(static_cast<size_t>(glyph.width) * glyph.height);
    for (int y = 0; y < glyph.height; ++y) {
        // Rows may be padded, so the step between them is the pitch and not the width.
        const uint8_t* row = slot->bitmap.buffer + y * slot->bitmap.pitch;
        glyph.coverage.insert(glyph.coverage.end(), row, row + glyph.width);
    }
    return glyph;
}

}  // namespace

struct Font::Face {
    ~Face() { FT_Done_FreeType(library); }  // Closes the face too.

    FT_Library library = nullptr;
    FT_Face face = nullptr;
    std::unordered_map<uint64_t, Glyph> glyphs;
};

Font& Font::System() {
    static Font font(engine::SystemFontPath());
    return font;
}

// If the body throws, face_ is already built, and its destructor still releases the library.
Font::Font(const std::string& path) : face_(std::make_unique<Face>()) {
    if (FT_Init_FreeType(&face_->library) || FT_New_Face(face_->library, path.c_str(), 0, &face_->face) ||
        !FT_IS_SCALABLE(face_->face))
        throw IOException("Cannot read the font " + path);
}

Font::~Font() = default;

// References into an unordered_map survive later insertions, so callers may keep the result. A
// failed rasterization is cached too, as an empty glyph.
const Glyph& Font::GlyphOf(char32_t character, const Typeface& typeface) {
    const auto [entry, isNew] = face_->glyphs.try_emplace(CacheKey(character, typeface));
    if (isNew) entry->second = Rasterize(face_->face, character, typeface);
    return entry->second;
}

LineMetrics Font::Metrics(int size) const {
    const FT_Face face = face_->face;
    const double pixelsPerUnit = static_cast<double>(ClampSize(size)) / face->units_per_EM;
    const int ascent = static_cast<int>(std::ceil(face->ascender * pixelsPerUnit));
    // The descender is negative below the baseline. With 1000 units per em and size 20, 905 and
    // -212 give 19 and 5, a height of 24.
    const int descent = static_cast<int>(std::ceil(-face->descender * pixelsPerUnit));
    return {ascent, ascent + descent};
}

}  // namespace tarvex::device
