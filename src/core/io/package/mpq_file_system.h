#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/io/package/mpq_stream.h"

namespace tarvex {

/// Read-only index over resource packages. Keys match exactly. Where several packages hold a key the newest entry wins,
/// and among equally new ones the first mounted. Mount on the frame thread; after that any thread may read.
class MPQFileSystem {
public:
    /// Keeps its package in memory, though not open.
    using Entry = Ref<const MPQFileEntry>;

    /// Reads one entry straight from its package. A read that would run past the end fails whole.
    class EntryStream final : public Stream {
    public:
        explicit EntryStream(Entry entry) : entry_(std::move(entry)) {}

        std::size_t Read(std::span<std::uint8_t> buffer) override;
        void Write(ByteView bytes) override;
        std::optional<std::size_t> Remaining() const override;

        std::int64_t Length() const { return entry_->Size(); }
        std::int64_t Position() const { return position_; }
        void SetPosition(std::int64_t position) { position_ = position; }

    private:
        Entry entry_;
        std::int64_t position_ = 0;
    };

    // Mounting throws for a package that is missing or broken. Those mounted before it stay.

    /// Mounts the packages of a folder by name, then those of its sub-folders.
    bool init(const std::string& folder);
    /// Mounts, in order, those of the files whose names end in ".mpq".
    bool init(std::span<const std::string> files);
    Ref<MPQStream> load(const std::string& path);

    static std::int64_t hashCode(std::string_view key) { return MPQFileEntry::HashOf(key); }

    // An absent key or entry gives nothing.

    Entry findEntry(std::int64_t hash, std::string_view key) const;
    Entry findEntry(std::string_view key) const { return findEntry(hashCode(key), key); }
    std::optional<Bytes> getEntryData(const Entry& entry) const;
    std::optional<Bytes> getData(std::string_view key) const { return getEntryData(findEntry(key)); }
    std::unique_ptr<EntryStream> openEntryStream(const Entry& entry) const;
    std::unique_ptr<EntryStream> openStream(std::string_view key) const { return openEntryStream(findEntry(key)); }

    /// The entries that have won, in the order mounted.
    std::vector<Entry> listEntrys() const;

    /// Closes every package, so that entries handed out earlier can no longer be read. It may then be mounted again.
    void Dispose();

private:
    void MakeRoom(std::size_t moreKeys);
    /// Does nothing when the index holds the key with a date at least as new.
    void putEntry(const MPQFileEntry& entry);
    /// The slot that holds the key, or else the empty one where it belongs.
    std::size_t SlotOf(std::int64_t hash, std::string_view key) const;

    /// An open hash table, so that mounting allocates nothing for each entry. Its size is a power of two, and at most
    /// half of it is taken.
    std::vector<const MPQFileEntry*> indexer_{nullptr};
    std::size_t keyCount_ = 0;
    std::vector<Ref<MPQStream>> packages_;
};

}  // namespace tarvex
