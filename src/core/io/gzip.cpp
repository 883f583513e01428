#include <array>

#include <fmt/format.h>
#include <zlib.h>

#include "core/io/io_util.h"
#include "core/util/error.h"

namespace tarvex {

namespace {

constexpr int kGzipWindowBits = MAX_WBITS + 16;
constexpr int kDefaultMemoryLevel = 8;
constexpr std::size_t kChunkSize = 16 * 1024;

/// A zlib state between two streams, with a buffer on either side.
class Pump {
public:
    using End = int (*)(z_streamp);

    Pump(Stream& source, Stream& destination, End end) : source_(source), destination_(destination), end_(end) {}
    Pump(const Pump&) = delete;
    Pump& operator=(const Pump&) = delete;
    ~Pump() { end_(&state_); }

    z_stream* State() { return &state_; }

    /// Whether there is input to work on, reading more when the last was used up.
    bool Fill() {
        if (state_.avail_in == 0) {
            state_.next_in = input_.data();
            state_.avail_in = static_cast<uInt>(source_.Read(input_));
        }
        return state_.avail_in != 0;
    }

    /// Runs deflate or inflate once and passes its output on. True when that ended a gzip member.
    bool Step(int (*operation)(z_streamp, int), int flush) {
        state_.next_out = output_.data();
        state_.avail_out = kChunkSize;
        const int result = operation(&state_, flush);
        Check(result);
        destination_.Write(ByteView(output_).first(kChunkSize - state_.avail_out));
        return result == Z_STREAM_END;
    }

    void Check(int result) const {
        // There is always room for output, so a step that could do nothing lacked input.
        if (result == Z_BUF_ERROR) ThrowEndOfStream();
        if (result != Z_OK && result != Z_STREAM_END) {
            throw IOException(fmt::format("gzip: {}", state_.msg ? state_.msg : zError(result)));
        }
    }

private:
    Stream& source_;
    Stream& destination_;
    End end_;
    z_stream state_{};
    std::array<std::uint8_t, kChunkSize> input_;
    std::array<std::uint8_t, kChunkSize> output_;
};

std::optional<Bytes> Transform(ByteView bytes, void (*operation)(Stream&, Stream&)) {
    try {
        MemoryStream source(bytes);
        MemoryStream destination;
        operation(source, destination);
        return destination.ToArray();
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

}  // namespace

void IOUtil::Zip(Stream& source, Stream& destination) {
    Pump pump(source, destination, deflateEnd);
    pump.Check(deflateInit2(pump.State(), Z_DEFAULT_COMPRESSION, Z_DEFLATED, kGzipWindowBits, kDefaultMemoryLevel,
                            Z_DEFAULT_STRATEGY));
    while (pump.Fill()) pump.Step(deflate, Z_NO_FLUSH);
    while (!pump.Step(deflate, Z_FINISH)) {
    }
    destination.Flush();
}

void IOUtil::Unzip(Stream& source, Stream& destination) {
    Pump pump(source, destination, inflateEnd);
    pump.Check(inflateInit2(pump.State(), kGzipWindowBits));
    do {
        pump.Check(inflateReset(pump.State()));
        do pump.Fill();
        while (!pump.Step(inflate, Z_NO_FLUSH));
    } while (pump.Fill());
    destination.Flush();
}

std::optional<Bytes> IOUtil::Zip(ByteView bytes) {
    return Transform(bytes, Zip);
}

std::optional<Bytes> IOUtil::Unzip(ByteView bytes) {
    return Transform(bytes, Unzip);
}

}  // namespace tarvex
