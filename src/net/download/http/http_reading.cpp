#include "net/download/http/http_reading.h"

#include <array>

#include <iconv.h>

#include "core/text/number_text.h"
#include "core/text/unicode.h"
#include "core/util/error.h"
#include "core/util/scope_exit.h"

namespace tarvex::net {
namespace {

constexpr std::size_t kLongestLine = 64 * 1024;
constexpr std::size_t kMostHeadLines = 256;
constexpr int kMostRedirects = 10;

/// Without its end. None when the stream ends first.
std::optional<std::string> ReadLine(Stream& stream, std::string_view end = "\r\n") {
    std::string line;
    while (!line.ends_with(end)) {
        const int byte = stream.ReadByte();
        if (byte < 0) return std::nullopt;
        if (line.size() == kLongestLine) throw IOException("A line of the reply is too long");
        line += static_cast<char>(byte);
    }
    line.resize(line.size() - end.size());
    return line;
}

}  // namespace

std::optional<std::vector<std::string>> ReadHeadLines(Stream& stream) {
    std::vector<std::string> lines;
    while (std::optional<std::string> line = ReadLine(stream)) {
        if (line->empty()) return lines;
        if (lines.size() == kMostHeadLines) throw IOException("The head of the reply is too long");
        lines.push_back(std::move(*line));
    }
    return std::nullopt;
}

Uri RedirectTarget(const Uri& from, std::string_view location, int redirectsSoFar) {
    if (redirectsSoFar >= kMostRedirects) throw IOException("Too many redirects");
    Uri target = Uri::Parse(location);
    if (from.Scheme == "https" && target.Scheme == "http") throw IOException("Refused a redirect from https to http");
    return target;
}

std::string DecodeText(ByteView bytes, const std::string& charset) {
    if (charset.empty()) return RepairUtf8(AsText(bytes));
    const iconv_t converter = iconv_open("UTF-8", charset.c_str());
    if (converter == reinterpret_cast<iconv_t>(-1)) throw ArgumentException("Unknown charset: " + charset);
    const ScopeExit release([&] { iconv_close(converter); });

    std::string text;
    std::array<char, 4096> piece;
    char* input = const_cast<char*>(AsText(bytes).data());
    for (std::size_t left = bytes.size(); left > 0;) {
        char* output = piece.data();
        std::size_t room = piece.size();
        const bool stuck =
            iconv(converter, &input, &left, &output, &room) == static_cast<std::size_t>(-1) && errno != E2BIG;
        text.append(piece.data(), output);
        if (!stuck) continue;
        AppendCodePoint(text, kReplacementCharacter);
        if (left > 0) ++input, --left;
    }
    return text;
}

std::size_t ChunkedStream::Read(std::span<std::uint8_t> buffer) {
    if (leftInChunk_ == 0 && !ended_) {
        leftInChunk_ = GetChunkHead();
        ended_ = leftInChunk_ == 0;
    }
    if (ended_) return 0;
    const std::size_t count = source_.Read(buffer.first(std::min(buffer.size(), leftInChunk_)));
    leftInChunk_ -= count;
    return count;
}

void ChunkedStream::Write(ByteView) {
    throw NotSupportedException("A reply cannot be written to");
}

std::size_t ChunkedStream::GetChunkHead() {
    // The data of the chunk before has a line end of its own.
    if (std::exchange(begun_, true) && !ReadLine(source_)) return 0;
    std::optional<std::string> line = ReadLine(source_, "\n");
    if (!line) return 0;
    line->erase(line->find_last_not_of('\r') + 1);
    const std::optional<std::uint32_t> size = TryParseHex(*line);
    if (!size) throw FormatException("Maybe exists 'chunk-ext' field.");
    return *size;
}

}  // namespace tarvex::net
