/*
 * Reads a package's table into memory once, then serves contents from the open file by absolute
 * position. The table must be loaded before contents are read, since its entries and the start of
 * the data area come from there. Loading and closing take the lock alone, while reads share it, so
 * closing waits for the reads under way.
 */
#include "core/io/package/mpq_stream.h"

#include <algorithm>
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
/// The room set aside for each key. Longer ones only cost a further block.
constexpr std::size_t kUsualKeySize = 48;

bool ReadMagic(Stream& file, std::string_view magic) {
    return AsText(IOUtil::ReadExpect(file, kMagicSize)) == magic;
}

/// Reads the records of a table, and keeps their keys in the memory given.
class EntryReader {
public:
    // Texts come straight from the file and numbers through an InputStream over the same file, so
    // the two must be used strictly in the order of the fields.
    EntryReader(Stream& file, std::pmr::memory_resource& memory) : file_(file), numbers_(file), memory_(&memory) {}

    MPQFileEntry Next(const MPQStream& package) {
        numbers_.GetS64();
        numbers_.GetS32();
        // Kept at once, because the next ReadText overwrites the buffer. The results thrown away
        // here still have to be read, to move past their fields.
        const std::string_view key = Keep(ReadText());
        numbers_.GetS32();
        ReadText();
        const std::int32_t start = numbers_.GetS32();
        const std::int32_t size = numbers_.GetS32();
        const std::int64_t date = numbers_.GetS64();
        ReadText();
        return {MPQFileEntry::HashOf(key), key, start, size, date, &package};
    }

private:
    /// Good until the next call. Unlike the object streams' texts, these have no length that stands for null.
    std::string_view ReadText() {
        text_.resize(numbers_.GetU16());
        IOUtil::ReadToEnd(file_, text_);
        if (!IsValidUtf8(AsText(text_))) text_ = ToBytes(RepairUtf8(AsText(text_)));
        return AsText(text_);
    }

    std::string_view Keep(std::string_view text) {
        char* const kept = memory_.allocate(text.size());
        std::ranges::copy(text, kept);
        return {kept, text.size()};
    }

    Stream& file_;
    InputStream numbers_;
    std::pmr::polymorphic_allocator<char> memory_;
    Bytes text_;
};

}  // namespace

// std::hash promises equal results only within one run of the program, so this value must not be
// stored in a package.
std::int64_t MPQFileEntry::HashOf(std::string_view key) {
    return static_cast<std::int64_t>(std::hash<std::string_view>()(key));
}

// Members are initialised in the order the class declares them, so path_ and file_ must stay
// declared before length_.
MPQStream::MPQStream(std::string path)
    : path_(std::move(path)),
      file_(std::in_place, path_, FileMode::Read),
      length_(static_cast<std::int64_t>(file_->Length())) {}

bool MPQStream::loadEntrys() {
    const std::lock_guard lock(mutex_);
    CheckOpen();
    try {
        // A start other than 0 marks the table as read. After a failure it is still 0, and a
        // further call begins again at the top of the file.
        return trunkStart_ != 0 || ReadTable();
    } catch (const IOException& failure) {
        throw IOException(fmt::format("{} : {}", failure.what(), path_));
    }
}

bool MPQStream::ReadTable() {
    FileStream& file = *file_;
    file.SetPosition(0);
    if (!ReadMagic(file, FS_HEAD_START)) return false;
    IOUtil::ReadExpect(file, VERSION.size() + sizeof(std::int64_t));
    if (!ReadMagic(file, FS_ENTRY_START)) return false;

    const auto count = static_cast<std::size_t>(std::max(InputStream(file).GetS32(), 0));
    // A record takes at least 8+4+2+4+2+4+4+8+2 = 38 bytes, so a file of 3800 bytes cannot hold
    // more than 100. This bounds the allocation below by the file's real size.
    if (count > file.Length() / kSmallestEntry) ThrowEndOfStream();
    // The extra one keeps the first block's size above zero when the table is empty, as the
    // resource requires.
    auto& memory = tableMemory_.emplace((count + 1) * (sizeof(MPQFileEntry) + kUsualKeySize));
    const std::span entries(std::pmr::polymorphic_allocator<MPQFileEntry>(&memory).allocate(count), count);
    EntryReader reader(file, memory);
    for (MPQFileEntry& entry : entries) std::construct_at(&entry, reader.Next(*this));

    if (!ReadMagic(file, FS_TRUNK_START)) return false;
    // Set only after the last marker has matched, so that a broken table never shows as loaded.
    entries_ = entries;
    trunkStart_ = static_cast<std::int64_t>(file.Position());
    return true;
}

void MPQStream::Read(const MPQFileEntry& entry, std::int64_t offset, std::span<std::uint8_t> destination) const {
    if (entry.fs != this) throw Exception("MPQStream read error");
    const std::shared_lock lock(mutex_);
    CheckOpen();
    CheckInside(entry, offset, std::ssize(destination));
    const auto position = static_cast<std::size_t>(trunkStart_ + entry.f_start + offset);
    if (file_->ReadAt(position, destination) != destination.size()) ThrowCutShort(entry);
}

Bytes MPQStream::ReadAll(const MPQFileEntry& entry) const {
    // Also stops a negative size before the cast below would turn it into a huge one.
    CheckInside(entry, 0, entry.f_size);
    Bytes content(static_cast<std::size_t>(entry.f_size));
    Read(entry, 0, content);
    return content;
}

void MPQStream::Dispose() {
    const std::lock_guard lock(mutex_);
    // Only the file goes. The table's memory stays, so entries and keys can still be looked at.
    file_.reset();
}

void MPQStream::CheckOpen() const {
    if (!file_) throw IOException("The package is closed : " + path_);
}

void MPQStream::CheckInside(const MPQFileEntry& entry, std::int64_t offset, std::int64_t length) const {
    const bool negative = entry.f_start < 0 || offset < 0 || length < 0;
    // Negatives are ruled out first, as a negative length would raise the limit. With a file of
    // 1000 bytes, data from 100, an entry at 500 and a length of 300, offsets up to 100 pass.
    // Subtracting avoids a sum that could overflow.
    if (negative || offset > length_ - trunkStart_ - entry.f_start - length) ThrowCutShort(entry);
}

void MPQStream::ThrowCutShort(const MPQFileEntry& entry) const {
    throw IOException(fmt::format("EOF of stream : {} in {}", entry.ToString(), path_));
}

}  // namespace tarvex
