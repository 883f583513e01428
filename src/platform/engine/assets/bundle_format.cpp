/*
 * Reads and writes the bundle format: a mark, a version and a count, then for each file its path,
 * size and content. BundleWriter gathers files with Add and puts them out in that order in Finish;
 * ReadBundleIndex walks the same fields, so the two have to change together. The index holds
 * places in the bundle and no content, so it is of use only with the same bytes.
 */
#include "platform/engine/assets/bundle_format.h"

#include <algorithm>
#include <limits>

#include "core/io/binary_stream.h"
#include "core/io/memory_stream.h"
#include "core/util/error.h"

namespace tarvex::engine {
namespace {

constexpr uint32_t kMagic = 0x42585654;  // "TVXB"
constexpr uint32_t kVersion = 1;

}  // namespace

std::vector<BundleEntry> ReadBundleIndex(ByteView bundle) {
    MemoryStream stream(bundle);
    InputStream in(stream);
    if (in.GetU32() != kMagic) throw FormatException("This is no bundle");
    if (in.GetU32() != kVersion) throw FormatException("The bundle's version is unknown");

    std::vector<BundleEntry> entries;
    for (uint32_t left = in.GetU32(); left > 0; --left) {
        BundleEntry& entry = entries.emplace_back();
        entry.path = in.GetUTF().value_or("");
        entry.size = in.GetU32();
        // Taken after the path and size are read and before the content is skipped, so it is the
        // place of the first content byte.
        entry.offset = stream.Position();
        stream.Consume(entry.size);
    }
    if (stream.Position() != bundle.size()) throw FormatException("There is data after the last file");
    return entries;
}

BundleWriter& BundleWriter::Add(std::string path, ByteView content) {
    // Bundle::Read looks files up by path, so a second file with the same path would be out of
    // reach.
    if (path.empty() || std::ranges::any_of(files_, [&](const auto& file) { return file.first == path; })) {
        throw ArgumentException("The path \"" + path + "\" is empty or already in the bundle");
    }
    // Finish writes the size in 32 bits.
    if (content.size() > std::numeric_limits<uint32_t>::max()) throw OverflowException(path + " is too large");
    files_.emplace_back(std::move(path), Bytes(content.begin(), content.end()));
    return *this;
}

Bytes BundleWriter::Finish() const {
    MemoryStream stream;
    OutputStream out(stream);
    out.PutU32(kMagic);
    out.PutU32(kVersion);
    out.PutU32(static_cast<uint32_t>(files_.size()));
    for (const auto& [path, content] : files_) {
        out.PutUTF(path);
        out.PutU32(static_cast<uint32_t>(content.size()));
        stream.Write(content);
    }
    return stream.ToArray();
}

}  // namespace tarvex::engine
