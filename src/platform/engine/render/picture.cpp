#include "platform/engine/render/picture.h"

#include <algorithm>
#include <charconv>
#include <climits>
#include <csetjmp>
#include <memory>
#include <optional>

#include <SDL_image.h>
#include <fmt/format.h>
#include <png.h>

#include "core/io/byte_order.h"
#include "core/io/file.h"
#include "core/text/strings.h"
#include "core/util/error.h"
#include "core/util/numbers.h"
#include "core/util/scope_exit.h"

namespace tarvex::engine {
namespace {

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

uint8_t* RowFromBottom(const SDL_Surface& surface, int y) {
    return static_cast<uint8_t*>(surface.pixels) + static_cast<size_t>(surface.h - 1 - y) * surface.pitch;
}

struct Size {
    int64_t width;
    int64_t height;
};

std::optional<Size> SizeOfPng(ByteView file) {
    int position = 16;  // After the signature and the head of the first chunk.
    if (!AsText(file).starts_with("\x89PNG") || std::ssize(file) < position + 8) return std::nullopt;
    const int64_t width = BigEdian::GetU32(file, position);
    return Size{width, BigEdian::GetU32(file, position)};
}

/// The `index`th number in an attribute of the tag; 0 if there is none.
int64_t NumberInAttribute(std::string_view tag, std::string_view attribute, size_t index) {
    const std::vector<std::string> pieces = SplitAny(tag, " \t\r\n,=\"'", EmptyPieces::Drop);
    const auto name = std::ranges::find(pieces, attribute);
    if (pieces.end() - name <= static_cast<ptrdiff_t>(index) + 1) return 0;
    const std::string& text = name[index + 1];
    double number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return CeilToInt<int64_t>(number);
}

/// From its root's width and height, or else from its view box.
Size SizeOfSvg(ByteView file) {
    std::string_view root = AsText(file);
    root.remove_prefix(std::min(root.find("<svg"), root.size()));
    root = root.substr(0, root.find('>'));
    const Size stated{NumberInAttribute(root, "width", 0), NumberInAttribute(root, "height", 0)};
    if (stated.width != 0 && stated.height != 0) return stated;
    return {NumberInAttribute(root, "viewBox", 2), NumberInAttribute(root, "viewBox", 3)};
}

/// A few bytes can pack a picture of any size, so it may be long but not large in both directions.
void CheckImageSize(Size size, std::string_view name, int longestSide = Picture::kMaxSide) {
    constexpr int64_t kMostPixels = 8192 * 8192;
    if (std::min(size.width, size.height) < 1 || std::max(size.width, size.height) > longestSide ||
        size.width * size.height > kMostPixels)
        throw FormatException(fmt::format("The image {} has an unusable size, {} x {}", name, size.width, size.height));
}

/// Walks the segments of a JPEG up to the one that begins the frame.
void CheckJpeg(ByteView file, std::string_view name) {
    constexpr size_t kFrameHeadSize = 10;
    constexpr int kInks = 4;
    const auto beginsFrame = [](int kind) { return kind >> 4 == 0xC && kind != 0xC4 && kind != 0xC8 && kind != 0xCC; };
    const auto hasLength = [](int kind) { return kind >= 0xC0 && kind != 0xFF && (kind < 0xD0 || kind > 0xD9); };
    const auto numberAt = [&](size_t at) { return file[at] << 8 | file[at + 1]; };
    if (!AsText(file).starts_with("\xFF\xD8")) return;
    for (size_t at = 2; at + kFrameHeadSize <= file.size();) {
        const int kind = file[at] == 0xFF ? file[at + 1] : 0;
        if (beginsFrame(kind)) {
            CheckImageSize({numberAt(at + 7), numberAt(at + 5)}, name);
            if (file[at + 9] == kInks)
                throw FormatException(fmt::format("The image {} has colours for print (CMYK); save it as RGB", name));
            return;
        }
        at += hasLength(kind) ? 2 + numberAt(at + 2) : 1;
    }
}

/// A few bytes can describe a drawing of any size, so it is drawn at a size that has been checked.
SDL_Surface* DrawSvg(SDL_RWops* stream, ByteView file, std::string_view name) {
    constexpr int kLongestSide = 4096;
    const Size size = SizeOfSvg(file);
    CheckImageSize(size, name, kLongestSide);
    return IMG_LoadSizedSVG_RW(stream, static_cast<int>(size.width), static_cast<int>(size.height));
}

struct PngSource {
    ByteView rest;
    std::string error;
};

PngSource& SourceOf(png_structp png) {
    return *static_cast<PngSource*>(png_get_error_ptr(png));
}

void ReadPngBytes(png_structp png, png_bytep bytes, size_t size) {
    ByteView& rest = SourceOf(png).rest;
    if (size > rest.size()) png_error(png, "it is cut short");
    std::copy_n(rest.data(), size, bytes);
    rest = rest.subspan(size);
}

[[noreturn]] void FailPng(png_structp png, png_const_charp error) {
    SourceOf(png).error = error;
    png_longjmp(png, 1);
}

/// The library leaves this by a jump if it fails, so nothing in here may need a destructor.
bool ReadPngRows(png_structp png, png_infop info, Size size, png_bytepp rows) {
    if (setjmp(png_jmpbuf(png)) != 0) return false;
#ifdef PNG_IGNORE_ADLER32
    // Each chunk has a checksum of its own.
    png_set_option(png, PNG_IGNORE_ADLER32, PNG_OPTION_ON);
#endif
    png_read_info(png, info);
    png_set_expand(png);
    png_set_strip_16(png);
    png_set_gray_to_rgb(png);
    png_set_add_alpha(png, 0xFF, PNG_FILLER_AFTER);
    png_set_interlace_handling(png);
    png_read_update_info(png, info);
    // `size` is wrong if another chunk precedes the head.
    if (png_get_image_height(png, info) != size.height ||
        png_get_rowbytes(png, info) != static_cast<size_t>(size.width) * Picture::kBytesPerPixel)
        png_error(png, "its head does not come first");
    png_read_image(png, rows);
    return true;
}

/// Reads the pixels right into their place, since pictures are most of what loading a scene costs. The library's simple
/// reader would take a fifth longer, change colours by a file's gamma, and garble interlaced files with deep colours.
Picture DecodePng(ByteView file, Size size, std::string_view name) {
    const size_t rowSize = static_cast<size_t>(size.width) * Picture::kBytesPerPixel;
    Bytes pixels(rowSize * size.height);
    std::vector<png_bytep> rows;
    for (int64_t y = size.height; y-- > 0;) rows.push_back(&pixels[y * rowSize]);

    PngSource source{file, {}};
    png_structp png = png_create_read_struct(PNG_LIBPNG_VER_STRING, &source, FailPng, nullptr);
    png_infop info = png ? png_create_info_struct(png) : nullptr;
    const ScopeExit free([&] { png_destroy_read_struct(&png, &info, nullptr); });
    if (!info) throw std::bad_alloc();
    png_set_read_fn(png, &source, ReadPngBytes);
    if (!ReadPngRows(png, info, size, rows.data()))
        throw FormatException(fmt::format("Cannot read the image {}: {}", name, source.error));
    return Picture(static_cast<int>(size.width), static_cast<int>(size.height), std::move(pixels));
}

/// Tries only the decoders of the formats that content may use.
Surface DecodeSurface(ByteView file, std::string_view name) {
    if (file.empty() || file.size() > INT_MAX) {
        SDL_SetError("no data");
        return nullptr;
    }
    SDL_RWops* stream = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    const ScopeExit close([&] { SDL_RWclose(stream); });
    Surface surface;
    if (IMG_isJPG(stream))
        surface.reset(IMG_LoadJPG_RW(stream));
    else if (IMG_isSVG(stream))
        surface.reset(DrawSvg(stream, file, name));
    else
        SDL_SetError("not PNG, JPEG or SVG");
    return surface;
}

}  // namespace

Picture Picture::Decode(ByteView file, std::string_view name) {
    // The decoders make room for whatever size a file claims, however short it is.
    const std::optional<Size> png = SizeOfPng(file);
    if (png) CheckImageSize(*png, name);
    if (png) return DecodePng(file, *png, name);
    CheckJpeg(file, name);
    Surface surface = DecodeSurface(file, name);
    if (surface) CheckImageSize({surface->w, surface->h}, name);
    if (surface) surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!surface) throw FormatException(fmt::format("Cannot read the image {}: {}", name, SDL_GetError()));

    const size_t rowSize = static_cast<size_t>(surface->w) * kBytesPerPixel;
    Bytes pixels(rowSize * surface->h);
    for (int y = 0; y < surface->h; ++y) std::copy_n(RowFromBottom(*surface, y), rowSize, &pixels[y * rowSize]);
    return Picture(surface->w, surface->h, std::move(pixels));
}

void Picture::CheckSize(int width, int height) {
    if (width < 1 || height < 1 || width > kMaxSide || height > kMaxSide)
        throw ArgumentException(fmt::format("A picture cannot be {} x {} pixels", width, height));
}

Picture::Picture(int width, int height, uint32_t fill) : width_(width), height_(height) {
    CheckSize(width, height);
    pixels_.resize(static_cast<size_t>(width) * height * kBytesPerPixel);
    if (fill == 0) return;
    for (int x = 0; x < width; ++x) Set(x, 0, fill);
    for (int y = 1; y < height; ++y) Paste(*this, {0, 0, width, 1}, 0, y);
}

Picture::Picture(int width, int height, Bytes pixels) : width_(width), height_(height), pixels_(std::move(pixels)) {
    CheckSize(width, height);
    if (pixels_.size() != static_cast<size_t>(width) * height * kBytesPerPixel)
        throw ArgumentException(fmt::format("{} bytes are no picture of {} x {}", pixels_.size(), width, height));
}

void Picture::CheckArea(const PixelRect& area, int width, int height) {
    if (area.x < 0 || area.y < 0 || area.width < 0 || area.height < 0 || area.width > width - area.x ||
        area.height > height - area.y)
        throw OutOfRangeException(fmt::format("{} x {} pixels at ({}, {}) lie outside a picture of {} x {}", area.width,
                                              area.height, area.x, area.y, width, height));
}

size_t Picture::OffsetOf(const PixelRect& area) const {
    CheckArea(area, width_, height_);
    return (static_cast<size_t>(area.y) * width_ + area.x) * kBytesPerPixel;
}

uint32_t Picture::At(int x, int y) const {
    const uint8_t* pixel = &pixels_[OffsetOf({x, y, 1, 1})];
    return uint32_t{pixel[0]} << 24 | pixel[1] << 16 | pixel[2] << 8 | pixel[3];
}

void Picture::Set(int x, int y, uint32_t color) {
    uint8_t* pixel = &pixels_[OffsetOf({x, y, 1, 1})];
    for (int channel = 0; channel < kBytesPerPixel; ++channel)
        pixel[channel] = static_cast<uint8_t>(color >> (24 - 8 * channel));
}

void Picture::Paste(const Picture& source, const PixelRect& area, int x, int y) {
    const size_t from = source.OffsetOf(area);
    const size_t to = OffsetOf({x, y, area.width, area.height});
    for (size_t row = 0; row < static_cast<size_t>(area.height); ++row)
        std::copy_n(source.pixels_.data() + from + row * source.width_ * kBytesPerPixel, area.width * kBytesPerPixel,
                    pixels_.data() + to + row * width_ * kBytesPerPixel);
}

Bytes Picture::EncodePng() const {
    png_image head{};
    head.version = PNG_IMAGE_VERSION;
    head.width = width_;
    head.height = height_;
    head.format = PNG_FORMAT_RGBA;
    head.flags = PNG_IMAGE_FLAG_FAST;  // The file is hardly larger, and read in half the time.

    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(head);
    Bytes file(size);
    const int toNextRow = -width_ * kBytesPerPixel;  // From the top row down.
    if (!png_image_write_to_memory(&head, file.data(), &size, 0, pixels_.data(), toNextRow, nullptr))
        throw Exception(fmt::format("Cannot encode a PNG: {}", head.message));
    file.resize(size);
    return file;
}

void Picture::SavePng(const std::string& path) const {
    File::WriteAllBytes(path, EncodePng());
}

}  // namespace tarvex::engine
