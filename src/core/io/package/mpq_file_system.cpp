/*
 * Merges the tables of the mounted packages into one hash index, from which lookups take the
 * winning entry. Mounting reads a package's table, keeps the package, makes room and then puts in
 * each entry; adding and finding share one slot search. The index holds plain pointers into those
 * tables, so a package must stay in the list as long as the index names its entries.
 */
#include "core/io/package/mpq_file_system.h"

#include <bit>
#include <utility>

#include "core/text/strings.h"
#include "core/util/cfiles.h"

namespace tarvex {

std::size_t MPQFileSystem::EntryStream::Read(std::span<std::uint8_t> buffer) {
    // Subtracting keeps a large position from overflowing a sum. With length 10 and position 8, a
    // buffer of 3 gives 8 > 7 and throws before anything is read.
    if (position_ < 0 || position_ > Length() - std::ssize(buffer)) throw IOException("EOF of MPQEntry");
    entry_->fs->Read(*entry_, position_, buffer);
    position_ += std::ssize(buffer);
    return buffer.size();
}

void MPQFileSystem::EntryStream::Write(ByteView) {
    throw NotSupportedException("A package is read-only");
}

std::optional<std::size_t> MPQFileSystem::EntryStream::Remaining() const {
    return position_ < 0 || position_ > Length() ? 0 : static_cast<std::size_t>(Length() - position_);
}

bool MPQFileSystem::init(const std::string& folder) {
    for (const CFiles::Path& file : CFiles::listAllFiles(folder)) {
        if (EndsWithIgnoreCase(file.extension().string(), "mpq")) load(file.string());
    }
    return true;
}

bool MPQFileSystem::init(std::span<const std::string> files) {
    for (const std::string& file : files) {
        if (file.ends_with(".mpq")) load(file);
    }
    return true;
}

Ref<MPQStream> MPQFileSystem::load(const std::string& path) {
    const auto package = MakeRef<MPQStream>(path);
    if (!package->loadEntrys()) throw Exception("Cannot Init MPQ file : " + path);
    packages_.push_back(package);
    // Room comes first, because putEntry can only settle a new key while an empty slot is left.
    MakeRoom(package->ListEntrys().size());
    for (const MPQFileEntry& entry : package->ListEntrys()) putEntry(entry);
    return package;
}

void MPQFileSystem::MakeRoom(std::size_t moreKeys) {
    // Counts each coming entry as a new key. With 3 keys held and 7 to come, 2 * 10 = 20 rounds up
    // to 32 slots.
    const std::size_t size = std::bit_ceil(2 * (keyCount_ + moreKeys));
    if (size <= indexer_.size()) return;
    for (const MPQFileEntry* entry : std::exchange(indexer_, std::vector<const MPQFileEntry*>(size))) {
        if (entry) indexer_[SlotOf(entry->hash, entry->key)] = entry;
    }
}

void MPQFileSystem::putEntry(const MPQFileEntry& entry) {
    const MPQFileEntry*& held = indexer_[SlotOf(entry.hash, entry.key)];
    if (!held) ++keyCount_;
    // Strictly older, so that of equal dates the one put in first stays.
    if (!held || held->f_date < entry.f_date) held = &entry;
}

std::size_t MPQFileSystem::SlotOf(std::int64_t hash, std::string_view key) const {
    const std::size_t mask = indexer_.size() - 1;
    // With 8 slots, hash 13 starts at 13 & 7 = 5 and goes on to 6, 7, 0. The free half of the
    // table ends the loop, and as keys are not removed singly, an empty slot proves the key
    // absent.
    for (std::size_t slot = static_cast<std::size_t>(hash) & mask;; slot = (slot + 1) & mask) {
        const MPQFileEntry* held = indexer_[slot];
        if (!held || (held->hash == hash && held->key == key)) return slot;
    }
}

MPQFileSystem::Entry MPQFileSystem::findEntry(std::int64_t hash, std::string_view key) const {
    const MPQFileEntry* entry = indexer_[SlotOf(hash, key)];
    // Shares ownership of the package while pointing at the entry inside it.
    return entry ? Entry(entry->fs->shared_from_this(), entry) : nullptr;
}

std::vector<MPQFileSystem::Entry> MPQFileSystem::listEntrys() const {
    std::vector<Entry> winners;
    for (const Ref<MPQStream>& package : packages_) {
        for (const MPQFileEntry& entry : package->ListEntrys()) {
            // Compares addresses, since == ignores the package and would also pass an equal entry
            // that lost.
            if (indexer_[SlotOf(entry.hash, entry.key)] == &entry) winners.emplace_back(package, &entry);
        }
    }
    return winners;
}

std::optional<Bytes> MPQFileSystem::getEntryData(const Entry& entry) const {
    if (!entry) return std::nullopt;
    return entry->fs->ReadAll(*entry);
}

std::unique_ptr<MPQFileSystem::EntryStream> MPQFileSystem::openEntryStream(const Entry& entry) const {
    return entry ? std::make_unique<EntryStream>(entry) : nullptr;
}

void MPQFileSystem::Dispose() {
    // One empty slot, not none: a lookup after this still needs a slot to stop at.
    indexer_.assign(1, nullptr);
    keyCount_ = 0;
    for (const Ref<MPQStream>& package : packages_) package->Dispose();
    packages_.clear();
}

}  // namespace tarvex
