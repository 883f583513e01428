#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/io/package/mpq_stream.h"
#include "core/util/hash_map.h"

namespace tarvex {

/// Read-only index over resource packages. Keys match exactly. Where several packages hold a key the newest entry wins,
/// and among equally new ones the first mounted. Mount on the frame thread; after that any thread may read.
class MPQFileSystem {
public:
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
    /// False when the index holds the key with a date at least as new.
    bool putEntry(Ref<MPQFileEntry> entry);

    static std::int64_t hashCode(std::string_view key);

    // An absent key or entry gives nothing.

    Entry findEntry(std::int64_t hash, std::string_view key) const { return indexer_.Get({hash, key}); }
    Entry findEntry(std::string_view key) const { return findEntry(hashCode(key), key); }
    std::optional<Bytes> getEntryData(const Entry& entry) const;
    std::optional<Bytes> getData(std::string_view key) const { return getEntryData(findEntry(key)); }
    std::unique_ptr<EntryStream> openEntryStream(const Entry& entry) const;
    std::unique_ptr<EntryStream> openStream(std::string_view key) const { return openEntryStream(findEntry(key)); }

    std::vector<Entry> listEntrys() const { return indexer_.Values(); }

    /// Closes every package, so that entries handed out earlier can no longer be read. It may then be mounted again.
    void Dispose();

private:
    /// The text lies in the entry that it indexes.
    struct Key {
        std::int64_t hash;
        std::string_view text;

        bool operator==(const Key&) const = default;
    };
    struct KeyHash {
        std::size_t operator()(const Key& key) const { return static_cast<std::size_t>(key.hash); }
    };

    HashMap<Key, Entry, KeyHash> indexer_;
    std::vector<Ref<MPQStream>> packages_;
};

}  // namespace tarvex
