/*
 * Packs recordings into one report stream, counts the records in it, and converts streams to and
 * from gzip. A report is built by `ExtToMemoryStream` and then zipped; on the way back it is
 * unzipped before `ExtGetStreamArrayCount` walks through it. Both directions of gzip run through
 * `ConvertOrLog`, which turns exceptions into log entries, so callers learn of a failure only from
 * the output.
 */
#include "app/util/list_extensions.h"

#include "core/io/byte_order.h"
#include "core/io/io_util.h"
#include "core/log/engine_log.h"

namespace tarvex::app {
namespace {

constexpr size_t kLengthSize = sizeof(int32_t);
/// Far more than any battle leaves. A small gzip can hold more than fits into memory.
constexpr size_t kLongestRecording = 64 << 20;

/// Keeps nothing of a recording that is too long, since its beginning would pass for the whole.
class RecordingSink final : public Stream {
public:
    size_t Read(std::span<uint8_t>) override { return 0; }
    void Write(ByteView bytes) override {
        // The recording never grows beyond the limit, so the subtraction cannot go below zero. The
        // exception ends the unzipping and is logged by `ConvertOrLog`, which leaves the caller an
        // empty stream.
        if (bytes.size() > kLongestRecording - recording.Length()) {
            recording = {};
            throw IOException("gzip: longer than any recording of a battle");
        }
        recording.Write(bytes);
    }

    MemoryStream recording;
};

void ConvertOrLog(void (*convert)(Stream&, Stream&), ByteView input, Stream& output) {
    try {
        MemoryStream source(input);
        convert(source, output);
    } catch (const Exception& error) {
        EngineLog::Error(error.what());
    }
}

}  // namespace

void ListExtensions::Unique(std::vector<std::string>& list) {
    std::erase(list, "");
}

int32_t ListExtensions::ParseToInt(ByteView buffer) {
    // The position is local, so the field is read from the front of the buffer on each call: the
    // bytes 00 00 01 02 give 258.
    int position = 0;
    return BigEdian::GetS32(buffer, position);
}

Bytes ListExtensions::ExtToBytes(int32_t number) {
    Bytes bytes(kLengthSize);
    int position = 0;
    BigEdian::PutS32(bytes, position, number);
    return bytes;
}

MemoryStream ListExtensions::ExtToMemoryStream(const std::vector<const MemoryStream*>& streams) {
    MemoryStream report;
    for (const MemoryStream* record : streams) {
        // A null stream leaves no trace, so later records move up. An empty one still gets a
        // length field of 0 and counts as a record.
        if (!record) continue;
        BigEdian::PutS32(report, static_cast<int32_t>(record->Length()));
        report.Write(record->View());
    }
    return report;
}

int ListExtensions::ExtGetStreamArrayCount(const MemoryStream* stream) {
    if (!stream) {
        EngineLog::Error("reportStream=null");
        return 0;
    }
    int count = 0;
    // Records of 3 and 5 bytes make 16 bytes in all; the rest shrinks from 16 to 9 to 0, and the
    // count is 2.
    for (ByteView rest = stream->View(); !rest.empty(); ++count) {
        if (rest.size() < kLengthSize) {
            EngineLog::Error("remain report length < 4,must >=4");
            return 0;
        }
        const int32_t length = ParseToInt(rest);
        // The sign is tested before the cast, which would make a negative length huge. The size
        // check above keeps the subtraction from wrapping.
        if (length < 0 || static_cast<size_t>(length) > rest.size() - kLengthSize) return 0;
        rest = rest.subspan(kLengthSize + static_cast<size_t>(length));
    }
    return count;
}

void ListExtensions::ExtToFileStream(const MemoryStream& stream, Stream& fileStream) {
    fileStream.Write(stream.View());
    fileStream.Flush();
}

void ListExtensions::ExtCompressToGZip(const MemoryStream& inputStream, Stream& outStream) {
    ConvertOrLog(&IOUtil::Zip, inputStream.View(), outStream);
}

Bytes ListExtensions::ExtGetCompressGZip(const MemoryStream& inputStream) {
    MemoryStream zipped;
    ExtCompressToGZip(inputStream, zipped);
    return zipped.ToArray();
}

void ListExtensions::ExtDecompressToGZip(const MemoryStream& inputStream, Stream& outStream) {
    ConvertOrLog(&IOUtil::Unzip, inputStream.View(), outStream);
}

MemoryStream ListExtensions::ExtGetDecompressGZip(ByteView inputDatas) {
    RecordingSink plain;
    // Empty input is no failure here: it gives an empty stream and logs nothing.
    if (!inputDatas.empty()) ConvertOrLog(&IOUtil::Unzip, inputDatas, plain);
    return std::move(plain.recording);
}

}  // namespace tarvex::app
