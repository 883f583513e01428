#include "net/download/package/zip_entry_stream.h"

#include <archive.h>

#include "core/util/error.h"

namespace tarvex::net {

ZipEntryStream::ZipEntryStream(const std::string& path) : reader_(archive_read_new(), &archive_read_free) {
    constexpr std::size_t kBlockSize = 64 * 1024;
    archive_read_support_format_zip(reader_.get());
    if (archive_read_open_filename(reader_.get(), path.c_str(), kBlockSize) != ARCHIVE_OK) Fail();
    archive_entry* entry = nullptr;
    const int outcome = archive_read_next_header(reader_.get(), &entry);
    if (outcome < ARCHIVE_WARN) Fail();
    hasEntry_ = outcome != ARCHIVE_EOF;
}

std::size_t ZipEntryStream::Read(std::span<std::uint8_t> buffer) {
    const la_ssize_t count = hasEntry_ ? archive_read_data(reader_.get(), buffer.data(), buffer.size()) : 0;
    if (count < 0) Fail();
    return static_cast<std::size_t>(count);
}

void ZipEntryStream::Write(ByteView) {
    throw NotSupportedException("A zip entry cannot be written to");
}

void ZipEntryStream::Fail() const {
    const char* reason = archive_error_string(reader_.get());
    throw IOException(std::string("zip: ") + (reason ? reason : "damaged"));
}

}  // namespace tarvex::net
