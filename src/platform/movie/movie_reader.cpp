/*
 * Splits an Ogg file into Theora packets held in memory and decodes them on request into pictures.
 * The constructor feeds the headers to the decoder and drops them, so that an index into `frames_`
 * is a frame number, then checks size, rate and first frame before it allocates the decoder. Frame
 * moves that decoder forward to the wanted packet and converts the planes it holds.
 */
#include "platform/movie/movie_reader.h"

#include <algorithm>
#include <cstring>

#include <theora/theoradec.h>

#include "core/util/error.h"
#include "platform/movie/ycbcr.h"

namespace tarvex::movie {
namespace {

// The first packet of a Theora stream, its identification header, starts with these seven bytes.
constexpr std::string_view kStreamMagic = "\x80theora";
constexpr int kHeaderPackets = 3;

bool BeginsMovie(const ogg_page& page) {
    return ogg_page_bos(&page) && AsText(ByteView(page.body, page.body_len)).starts_with(kStreamMagic);
}

/// The packets of the file's first Theora stream.
std::vector<Bytes> Demultiplex(ByteView file) {
    ogg_sync_state sync;
    ogg_sync_init(&sync);
    const std::unique_ptr<ogg_sync_state, decltype(&ogg_sync_clear)> syncOwner(&sync, &ogg_sync_clear);
    char* buffer = ogg_sync_buffer(&sync, std::ssize(file));
    if (!buffer || file.empty()) return {};
    std::memcpy(buffer, file.data(), file.size());
    ogg_sync_wrote(&sync, std::ssize(file));

    ogg_stream_state stream{};
    // Serves as both flag and owner: null until a stream is chosen, and from then on it clears the
    // stream on return or throw.
    std::unique_ptr<ogg_stream_state, decltype(&ogg_stream_clear)> found(nullptr, &ogg_stream_clear);
    std::vector<Bytes> packets;
    ogg_page page;
    // The whole file is already in the buffer, so 0, which asks for more data, means the end here.
    // A negative status means that bytes had to be skipped to find a page.
    while (const int status = ogg_sync_pageout(&sync, &page)) {
        if (status < 0) throw FormatException("The movie is damaged, or is no Ogg file");
        if (!found && BeginsMovie(page) && ogg_stream_init(&stream, ogg_page_serialno(&page)) == 0)
            found.reset(&stream);
        // The stream refuses the pages of others.
        if (!found || ogg_stream_pagein(&stream, &page) != 0) continue;
        ogg_packet packet;
        while (const int result = ogg_stream_packetout(&stream, &packet)) {
            if (result < 0) throw FormatException("A part of the movie is missing");
            // Copied, because the packet points into the stream's own buffer, which the next page
            // may overwrite.
            packets.emplace_back(packet.packet, packet.packet + packet.bytes);
        }
    }
    return packets;
}

ogg_packet PacketOf(Bytes& bytes, bool isFirst = false) {
    ogg_packet packet{};
    packet.packet = bytes.data();
    packet.bytes = std::ssize(bytes);
    // The decoder accepts the identification header only with this mark. The packet borrows
    // `bytes`, which must outlive it.
    packet.b_o_s = isFirst;
    return packet;
}

/// The planes run from the top row down, and those of colour may have half the size.
engine::Picture PictureOf(const th_img_plane* planes, const th_info& info) {
    const int width = static_cast<int>(info.pic_width), height = static_cast<int>(info.pic_height);
    // 4:4:4 has colour at full size, 4:2:2 at half the width, and 4:2:0 at half of both.
    const int xShift = info.pixel_fmt == TH_PF_444 ? 0 : 1;
    const int yShift = info.pixel_fmt == TH_PF_420 ? 1 : 0;
    Bytes pixels(size_t{info.pic_width} * info.pic_height * engine::Picture::kBytesPerPixel);
    uint8_t* out = pixels.data();
    // Goes from the bottom row up, because a Picture stores its bottom row first.
    for (int row = height - 1; row >= 0; --row) {
        // The offset is added before halving, since colour samples are aligned to the frame and
        // not to the picture: with an offset of 3, row 0 takes colour row 1 in 4:2:0.
        const ptrdiff_t y = row + info.pic_y;
        const uint8_t* luma = planes[0].data + y * planes[0].stride;
        const uint8_t* blue = planes[1].data + (y >> yShift) * planes[1].stride;
        const uint8_t* red = planes[2].data + (y >> yShift) * planes[2].stride;
        for (unsigned x = info.pic_x; x < info.pic_x + info.pic_width; ++x, out += engine::Picture::kBytesPerPixel)
            WriteRgba(luma[x], blue[x >> xShift], red[x >> xShift], out);
    }
    return {width, height, std::move(pixels)};
}

}  // namespace

// Owns what the Theora library allocates, so a MovieReader constructor that throws halfway still
// releases it. The free functions accept null for a setup or decoder that was never made. A copy
// would free everything twice.
struct MovieReader::Codec {
    Codec() {
        th_info_init(&info);
        th_comment_init(&comment);
    }
    Codec(const Codec&) = delete;
    ~Codec() {
        th_decode_free(decoder);
        th_setup_free(setup);
        th_comment_clear(&comment);
        th_info_clear(&info);
    }

    th_info info;
    th_comment comment;
    th_setup_info* setup = nullptr;
    th_dec_ctx* decoder = nullptr;
};

MovieReader::MovieReader(ByteView file) : codec_(std::make_unique<Codec>()), frames_(Demultiplex(file)) {
    if (FrameCount() <= kHeaderPackets) throw FormatException("The file holds no movie");
    for (int i = 0; i < kHeaderPackets; ++i) {
        ogg_packet header = PacketOf(frames_[i], i == 0);
        // Zero is a failure too: it means that picture data came where a header was due.
        if (th_decode_headerin(&codec_->info, &codec_->comment, &codec_->setup, &header) <= 0)
            throw FormatException("The movie's header is broken");
    }
    frames_.erase(frames_.begin(), frames_.begin() + kHeaderPackets);

    const th_info& info = codec_->info;
    if (std::max(info.frame_width, info.frame_height) > kMaxSide || std::min(info.pic_width, info.pic_height) == 0)
        throw FormatException("The movie's size is not supported");
    if (!(FrameRate() >= 1 && FrameRate() <= kMaxFrameRate))
        throw FormatException("The movie's frame rate is not supported");
    ogg_packet first = PacketOf(frames_.front());
    // Any other frame would build on a picture that does not exist. Frame also relies on this when
    // it starts over.
    if (th_packet_iskeyframe(&first) != 1) throw FormatException("The movie does not begin with a whole picture");
    codec_->decoder = th_decode_alloc(&info, codec_->setup);
    if (!codec_->decoder) throw FormatException("The movie's header is broken");
}

MovieReader::~MovieReader() = default;

double MovieReader::FrameRate() const {
    // 30000 over 1001 gives about 29.97. A denominator of 0 counts as 1.
    return static_cast<double>(codec_->info.fps_numerator) / std::max(codec_->info.fps_denominator, 1u);
}

engine::Picture MovieReader::Frame(int index) {
    if (index < 0 || index >= FrameCount()) throw OutOfRangeException("The movie has no such frame");
    // `decoded_` counts the packets fed so far. After Frame(5) it is 6: asking for 5 again decodes
    // nothing, 7 feeds two packets, and 4 starts over from the first.
    if (index + 1 < decoded_) decoded_ = 0;
    for (; decoded_ <= index; ++decoded_) {
        const ogg_packet packet = PacketOf(frames_[decoded_]);
        // Only negative results are errors; a positive one marks a repeated frame, which leaves
        // the previous picture in place.
        if (th_decode_packetin(codec_->decoder, &packet, nullptr) < 0)
            throw FormatException("A frame of the movie is broken");
    }
    // The planes point into the decoder's memory, so they are converted before another packet goes
    // in.
    th_ycbcr_buffer planes;
    th_decode_ycbcr_out(codec_->decoder, planes);
    return PictureOf(planes, codec_->info);
}

}  // namespace tarvex::movie
