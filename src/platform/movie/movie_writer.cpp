/*
 * Encodes pictures as Theora and packs the packets into Ogg pages in memory. WriteMovie fetches
 * the pictures in order and hands them to an Encoder, whose constructor has already written the
 * headers that must come first. Add converts a picture into one brightness plane and two colour
 * planes of half the size, and writes the packets that result. The last picture has to be flagged,
 * as this ends the stream, and the file is taken after it.
 */
#include "platform/movie/movie_writer.h"

#include <algorithm>
#include <memory>

#include <theora/theoraenc.h>

#include "core/util/error.h"
#include "platform/movie/ycbcr.h"

namespace tarvex::movie {
namespace {

using engine::Picture;

/// A frame is made of whole blocks of this side, and the picture lies in its top left corner.
constexpr int kBlock = 16;
/// Of 63.
constexpr int kQuality = 56;

int InWholeBlocks(int side) {
    // Rounds up: 16 stays 16, and 17 becomes 32.
    return (side + kBlock - 1) / kBlock * kBlock;
}

/// One channel of a frame, from every `step`th pixel of the picture, top row first. Its edges fill the rest.
Bytes PlaneOf(const Picture& picture, int step, uint8_t (*channel)(const uint8_t*)) {
    const int width = picture.Width(), height = picture.Height();
    const int frameWidth = InWholeBlocks(width), frameHeight = InWholeBlocks(height);
    Bytes plane(static_cast<size_t>(frameWidth / step) * (frameHeight / step));
    uint8_t* out = plane.data();
    for (int y = 0; y < frameHeight; y += step) {
        // Turns the picture over, as its bottom row is stored first. Rows below the picture repeat
        // its last one: with a height of 20, y = 0 reads stored row 19, and y = 19 to 31 read row
        // 0.
        const size_t fromBottom = std::max(height - 1 - y, 0);
        const uint8_t* row = picture.Pixels().data() + fromBottom * width * Picture::kBytesPerPixel;
        // Columns past the right edge repeat the last pixel. With a step of 2, the top left pixel
        // of each 2 by 2 group stands for the group; nothing is averaged.
        for (int x = 0; x < frameWidth; x += step)
            *out++ = channel(row + (x < width ? x : width - 1) * Picture::kBytesPerPixel);
    }
    return plane;
}

class Encoder {
public:
    Encoder(int width, int height, int frameRate) : width_(width), height_(height) {
        th_info info;
        th_info_init(&info);
        // The format needs frame sides in multiples of 16. The picture's own size is stored beside
        // them, so that a player can cut off the filling.
        info.frame_width = InWholeBlocks(width);
        info.frame_height = InWholeBlocks(height);
        info.pic_width = width;
        info.pic_height = height;
        info.fps_numerator = frameRate;
        info.fps_denominator = 1;
        // Must agree with the step of 2 that Add uses for the colour planes.
        info.pixel_fmt = TH_PF_420;
        info.quality = kQuality;
        codec_.reset(th_encode_alloc(&info));
        if (!codec_) throw ArgumentException("A movie cannot have that size");
        // The serial number is fixed, which keeps the output the same from run to run. The stream
        // is set up before the first Write, which needs it.
        ogg_stream_init(&stream_, 1);

        th_comment comment;
        th_comment_init(&comment);
        for (ogg_packet header; th_encode_flushheader(codec_.get(), &comment, &header) > 0;) Write(header);
    }
    Encoder(const Encoder&) = delete;
    ~Encoder() { ogg_stream_clear(&stream_); }

    void Add(const Picture& picture, bool isLast) {
        // The encoder was set up for one size, and the planes below are described by that size.
        if (picture.Width() != width_ || picture.Height() != height_)
            throw ArgumentException("The frames of a movie differ in size");
        Bytes luma = PlaneOf(picture, 1, LumaOf);
        Bytes blue = PlaneOf(picture, 2, BlueDifferenceOf);
        Bytes red = PlaneOf(picture, 2, RedDifferenceOf);
        const int w = InWholeBlocks(width_), h = InWholeBlocks(height_);
        th_ycbcr_buffer planes = {
            {w, h, w, luma.data()}, {w / 2, h / 2, w / 2, blue.data()}, {w / 2, h / 2, w / 2, red.data()}};
        if (th_encode_ycbcr_in(codec_.get(), planes) != 0) throw InvalidOperationException("A frame cannot be encoded");
        // The flag makes the encoder mark its final packet as the end of the stream.
        for (ogg_packet packet; th_encode_packetout(codec_.get(), isLast, &packet) > 0;) Write(packet);
    }

    // Moves the bytes out, so it is for one call, after the last Add.
    Bytes TakeFile() { return std::move(file_); }

private:
    /// Each packet begins a page, as the format demands of the first header and the first frame.
    void Write(ogg_packet& packet) {
        ogg_stream_packetin(&stream_, &packet);
        // Flushing forces out a page even when it is not full. The page points into the stream's
        // memory, so it is copied at once.
        for (ogg_page page; ogg_stream_flush(&stream_, &page) != 0;) {
            file_.insert(file_.end(), page.header, page.header + page.header_len);
            file_.insert(file_.end(), page.body, page.body + page.body_len);
        }
    }

    int width_, height_;
    std::unique_ptr<th_enc_ctx, decltype(&th_encode_free)> codec_{nullptr, &th_encode_free};
    ogg_stream_state stream_{};
    Bytes file_;
};

}  // namespace

Bytes WriteMovie(int frameCount, int frameRate, const std::function<Picture(int)>& frame) {
    if (frameCount < 1 || frameRate < 1) throw ArgumentException("A movie needs a frame and a frame rate");
    const Picture first = frame(0);
    Encoder encoder(first.Width(), first.Height(), frameRate);
    // Picture 0 was already fetched for its size, so `frame` is called once for each index.
    for (int i = 0; i < frameCount; ++i) encoder.Add(i == 0 ? first : frame(i), i == frameCount - 1);
    return encoder.TakeFile();
}

}  // namespace tarvex::movie
