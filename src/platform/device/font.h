#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace tarvex::device {

/// The size and cut in which glyphs are asked for.
struct Typeface {
    int size = 16;  ///< Height of the em square in pixels.
    bool bold = false;
    bool italic = false;
};

/// One character as coverage, placed relative to the pen on the baseline.
struct Glyph {
    int advance = 0;
    int left = 0;  ///< From the pen to the first column.
    int top = 0;   ///< From the baseline up to the first row.
    int width = 0;
    int height = 0;
    std::vector<uint8_t> coverage;  ///< Top row first.
};

struct LineMetrics {
    int ascent = 0;  ///< From the top of a line to its baseline.
    int height = 0;
};

/// A scalable font file. Bold and italic are derived from its one face. Frame thread only.
class Font {
public:
    static constexpr int kMaxSize = 512;

    /// The font of all interface text; it has Latin and Chinese glyphs.
    static Font& System();

    /// Throws if the file is no scalable font.
    explicit Font(const std::string& path);
    ~Font();

    /// Sizes are held to 1..kMaxSize. A character that the font lacks gives its placeholder box.
    /// Glyphs are cached: the result lives as long as the font.
    const Glyph& GlyphOf(char32_t character, const Typeface& typeface);
    LineMetrics Metrics(int size) const;

private:
    struct Face;
    std::unique_ptr<Face> face_;
};

}  // namespace tarvex::device
