#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "core/util/bytes.h"

namespace tarvex::engine {

/// A rectangle of whole pixels. As everywhere in the engine, y counts from the bottom.
struct PixelRect {
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;

    bool operator==(const PixelRect&) const = default;
};

/// Pixels in main memory: red, green, blue and straight alpha, a byte each, with row 0 at the bottom.
/// Single pixels are given as 0xRRGGBBAA. A place outside the picture is an error.
class Picture {
public:
    static constexpr int kMaxSide = 16384;
    static constexpr int kBytesPerPixel = 4;

    /// Reads PNG, JPEG or SVG. `name` appears in the error if the data is none of them.
    static Picture Decode(ByteView file, std::string_view name);
    /// Throws unless both sides are 1..kMaxSide.
    static void CheckSize(int width, int height);
    /// Throws unless `area` lies inside a picture of that size.
    static void CheckArea(const PixelRect& area, int width, int height);

    Picture(int width, int height, uint32_t fill = 0);
    Picture(int width, int height, Bytes pixels);

    int Width() const { return width_; }
    int Height() const { return height_; }
    const Bytes& Pixels() const { return pixels_; }
    Bytes TakePixels() && { return std::move(pixels_); }

    uint32_t At(int x, int y) const;
    void Set(int x, int y, uint32_t color);
    /// Replaces the pixels from (x, y) on with `area` of another picture.
    void Paste(const Picture& source, const PixelRect& area, int x, int y);

    Bytes EncodePng() const;
    void SavePng(const std::string& path) const;

private:
    size_t OffsetOf(const PixelRect& area) const;

    int width_;
    int height_;
    Bytes pixels_;
};

}  // namespace tarvex::engine
