/*
 * Corrects the checksums of an Ogg file, opens it as a movie and asks for a later frame before the
 * first, so the reader also has to go back.
 */
#include <algorithm>

#include <ogg/ogg.h>

#include "core/util/error.h"
#include "platform/movie/movie_reader.h"

namespace {

/// Otherwise nearly every changed file would be turned away before the decoder sees it.
void MendChecksums(tarvex::Bytes& file) {
    constexpr size_t kFixedHeader = 27;
    for (size_t at = 0; at + kFixedHeader <= file.size();) {
        // The last fixed byte counts the sizes that follow it, and their sum is the length of the
        // body. With the two sizes 255 and 10 the header is 29 bytes, the body 265, and the next
        // page starts 294 bytes on.
        const size_t header = kFixedHeader + file[at + kFixedHeader - 1];
        if (at + header > file.size()) return;
        size_t body = 0;
        for (size_t i = kFixedHeader; i < header; ++i) body += file[at + i];
        if (at + header + body > file.size()) return;
        ogg_page page{&file[at], static_cast<long>(header), file.data() + at + header, static_cast<long>(body)};
        // The page points into the file, so the checksum is written in place.
        ogg_page_checksum_set(&page);
        at += header + body;
    }
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    constexpr int kMostFrames = 4;
    tarvex::Bytes file(data, data + size);
    MendChecksums(file);
    try {
        tarvex::movie::MovieReader movie(file);
        movie.Frame(std::min(movie.FrameCount(), kMostFrames) - 1);
        movie.Frame(0);
    } catch (const tarvex::Exception&) {
    }
    return 0;
}
