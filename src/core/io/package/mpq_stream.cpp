#include "core/io/package/mpq_stream.h"

#include <algorithm>
#include <array>
#include <mutex>

#include <fmt/core.h>

#include "core/io/binary_stream.h"
#include "core/io/io_util.h"
#include "core/text/unicode.h"

namespace tarvex {
namespace {

constexpr std::size_t kMagicSize = 4;
/// An entry whose three texts are empty.
constexpr std::size_t kSmallestEntry = 38;

bool ReadMagic(Stream& file, std::string_view magic) {
    return AsText(IOUtil::ReadExpect(file, kMagicSize)) == magic;
}

/// Unlike the object streams' texts, these have no length that stands for null.
std::string ReadText(Stream& file, InputStream& numbers) {
    std::string text(numbers.GetU16(), '\0');
    IOUtil::ReadToEnd(file, {reinterpret_cast<std::uint8_t*>(text.data()), text.size()});
    return text;
}

MPQFileEntry ReadEntry(Stream& file, InputStream& numbers) {
    MPQFileEntry entry;
    entry.hash = numbers.GetS64();
    numbers.GetS32();
    entry.key = RepairUtf8(ReadText(file, numbers));
    numbers.GetS32();
    ReadText(file, numbers);
    entry.f_start = numbers.GetS32();
    entry.f_size = numbers.GetS32();
    entry.f_date = numbers.GetS64();
    ReadText(file, numbers);
    return entry;
}

}  // namespace

MPQStream::MPQStream(std::string path)
    : path_(std::move(path)),
      file_(std::in_place, path_, FileMode::Read),
      length_(static_cast<std::int64_t>(file_->Length())) {}

bool MPQStream::loadEntrys(std::vector<MPQFileEntry>& entries) {
    const std::lock_guard lock(mutex_);
    CheckOpen();
    try {
        return ReadTable(entries);
    } catch (const IOException& failure) {
        throw IOException(fmt::format("{} : {}", failure.what(), path_));
    }
}

bool MPQStream::ReadTable(std::vector<MPQFileEntry>& entries) {
    FileStream& file = *file_;
    file.SetPosition(0);
    InputStream numbers(file);
    if (!ReadMagic(file, FS_HEAD_START)) return false;
    IOUtil::ReadExpect(file, VERSION.size() + sizeof(std::int64_t));
    if (!ReadMagic(file, FS_ENTRY_START)) return false;

    const auto count = static_cast<std::size_t>(std::max(numbers.GetS32(), 0));
    if (count > file.Length() / kSmallestEntry) ThrowEndOfStream();
    entries.reserve(entries.size() + count);
    const Ref<MPQStream> self = shared_from_this();
    for (std::size_t i = 0; i < count; ++i) entries.emplace_back(ReadEntry(file, numbers)).fs = self;

    if (!ReadMagic(file, FS_TRUNK_START)) return false;
    trunkStart_ = static_cast<std::int64_t>(file.Position());
    return true;
}

std::vector<MPQFileEntry> MPQStream::ListEntrys() {
    std::vector<MPQFileEntry> entries;
    loadEntrys(entries);
    return entries;
}

void MPQStream::Read(const MPQFileEntry& entry, std::int64_t offset, std::span<std::uint8_t> destination) const {
    if (entry.fs.get() != this) throw Exception("MPQStream read error");
    const std::shared_lock lock(mutex_);
    CheckOpen();
    CheckInside(entry, offset, std::ssize(destination));
    const auto position = static_cast<std::size_t>(trunkStart_ + entry.f_start + offset);
    if (file_->ReadAt(position, destination) != destination.size()) ThrowCutShort(entry);
}

Bytes MPQStream::ReadAll(const MPQFileEntry& entry) const {
    CheckInside(entry, 0, entry.f_size);
    Bytes content(static_cast<std::size_t>(entry.f_size));
    Read(entry, 0, content);
    return content;
}

void MPQStream::Dispose() {
    const std::lock_guard lock(mutex_);
    file_.reset();
}

void MPQStream::CheckOpen() const {
    if (!file_) throw IOException("The package is closed : " + path_);
}

void MPQStream::CheckInside(const MPQFileEntry& entry, std::int64_t offset, std::int64_t length) const {
    const bool negative = entry.f_start < 0 || offset < 0 || length < 0;
    if (negative || offset > length_ - trunkStart_ - entry.f_start - length) ThrowCutShort(entry);
}

void MPQStream::ThrowCutShort(const MPQFileEntry& entry) const {
    throw IOException(fmt::format("EOF of stream : {} in {}", entry.ToString(), path_));
}

}  // namespace tarvex
