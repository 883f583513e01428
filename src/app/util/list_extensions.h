#pragma once

#include <string>
#include <vector>

#include "core/io/memory_stream.h"

namespace tarvex::app {

/// Report streams, in which the recordings of a battle's stages travel to the server: each record is a big-endian
/// 32-bit length and that many bytes, and the whole is sent as gzip. Inputs are taken whole, whatever their position.
class ListExtensions {
public:
    /// Removes the empty texts; repeated ones stay.
    static void Unique(std::vector<std::string>& list);

    // A record's length field.
    static int32_t ParseToInt(ByteView buffer);
    static Bytes ExtToBytes(int32_t number);

    /// A record for each stream that is not null. Positioned at its end.
    static MemoryStream ExtToMemoryStream(const std::vector<const MemoryStream*>& streams);
    /// The number of records; 0 when the stream is malformed.
    static int ExtGetStreamArrayCount(const MemoryStream* stream);
    static void ExtToFileStream(const MemoryStream& stream, Stream& fileStream);

    // A failure is only logged, and leaves what had been written until then.
    static void ExtCompressToGZip(const MemoryStream& inputStream, Stream& outStream);
    static Bytes ExtGetCompressGZip(const MemoryStream& inputStream);
    static void ExtDecompressToGZip(const MemoryStream& inputStream, Stream& outStream);
    /// Positioned at its end. Empty for more than 64 MB.
    static MemoryStream ExtGetDecompressGZip(ByteView inputDatas);
};

}  // namespace tarvex::app
