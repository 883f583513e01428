/*
 * Inflates zlib data from memory piece by piece and deflates a block in one go. The z_stream keeps
 * the place in the input between reads, and the zlib results pass through Check, which turns
 * failures into exceptions.
 */
#include "core/io/zlib_stream.h"

#include <limits>

#include <fmt/format.h>
#include <zlib.h>

#include "core/util/error.h"

namespace tarvex {
namespace {

// zlib counts in uInt, which may be narrower than size_t, so a larger buffer is filled only in
// part by one Read.
uInt Capped(std::size_t size) {
    return static_cast<uInt>(std::min<std::size_t>(size, std::numeric_limits<uInt>::max()));
}

void Check(int result) {
    // There is always room for output, so a step that could do nothing lacked input.
    if (result == Z_BUF_ERROR) ThrowEndOfStream();
    if (result != Z_OK && result != Z_STREAM_END) throw IOException(fmt::format("zlib: {}", zError(result)));
}

}  // namespace

InflatingStream::InflatingStream(ByteView compressed) : state_(std::make_unique<z_stream>()) {
    // The cast is needed because next_in is not const by default; inflate only reads from it.
    state_->next_in = const_cast<Bytef*>(compressed.data());
    state_->avail_in = Capped(compressed.size());
    Check(inflateInit(state_.get()));
}

InflatingStream::~InflatingStream() {
    inflateEnd(state_.get());
}

std::size_t InflatingStream::Read(std::span<std::uint8_t> buffer) {
    const uInt room = Capped(buffer.size());
    state_->next_out = buffer.data();
    state_->avail_out = room;
    // One inflate call may stop early, so it repeats until the buffer is full or the data ends.
    // Reads after the end return 0.
    for (int result = Z_OK; result == Z_OK && state_->avail_out > 0;) {
        result = inflate(state_.get(), Z_NO_FLUSH);
        Check(result);
    }
    return room - state_->avail_out;
}

void InflatingStream::Write(ByteView /*bytes*/) {
    throw NotSupportedException("An inflating stream cannot be written to");
}

Bytes Deflate(ByteView bytes) {
    // compressBound gives the worst case, so compress has room enough; it then sets size to the
    // length really used.
    uLongf size = compressBound(bytes.size());
    Bytes compressed(size);
    Check(compress(compressed.data(), &size, bytes.data(), bytes.size()));
    compressed.resize(size);
    return compressed;
}

}  // namespace tarvex
