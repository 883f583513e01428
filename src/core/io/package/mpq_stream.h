#pragma once

#include <cstdint>
#include <memory>
#include <memory_resource>
#include <optional>
#include <shared_mutex>
#include <span>
#include <string>
#include <string_view>

#include "core/io/file.h"
#include "core/util/date_time.h"
#include "core/util/ref.h"

namespace tarvex {

class MPQStream;

/// One file inside a package. It and its key belong to that package, and last as long.
struct MPQFileEntry {
    static std::int64_t HashOf(std::string_view key);

    /// `HashOf` the key, whatever the file says.
    std::int64_t hash = 0;
    /// The path it is looked up by: "/folder/name".
    std::string_view key;
    /// From the start of the package's data area.
    std::int32_t f_start = 0;
    std::int32_t f_size = 0;
    /// Seconds since 1970.
    std::int64_t f_date = 0;
    const MPQStream* fs = nullptr;

    std::string_view Key() const { return key; }
    std::int32_t Size() const { return f_size; }
    DateTime Date() const { return DateTime::FromUnixSeconds(f_date); }
    std::string ToString() const { return std::string(key) + "(" + std::to_string(f_size) + ")"; }

    /// Which package an entry lies in makes no difference.
    bool operator==(const MPQFileEntry& other) const {
        return key == other.key && f_size == other.f_size && f_date == other.f_date && f_start == other.f_start;
    }
};

/// One open package file, held in a `Ref`. Any thread may read it. The file is little-endian:
///
///     "VxFS", version (4 bytes), unused S64
///     "VxET", count S32, and for each entry:
///         unused S64, unused S32, key, unused S32, unused text, start S32, size S32, date S64, unused text
///     "VxTK", the data area
///
/// A text is a U16 length and that many bytes of UTF-8.
class MPQStream : public std::enable_shared_from_this<MPQStream> {
public:
    static constexpr std::string_view FS_HEAD_START = "VxFS";
    static constexpr std::string_view FS_ENTRY_START = "VxET";
    static constexpr std::string_view FS_TRUNK_START = "VxTK";
    static constexpr std::string_view FS_END = "VxED";
    static constexpr std::string_view VERSION{"\0\0\0\1", 4};

    explicit MPQStream(std::string path);

    const std::string& MPQFile() const { return path_; }
    /// Where the data area begins; known once the entries have been loaded.
    std::int64_t TrunkStart() const { return trunkStart_; }

    /// Reads the table, unless that has been done. False when the file is no package; throws when it ends inside the
    /// table.
    bool loadEntrys();
    /// Every entry of the table, also those that a newer one hides.
    std::span<const MPQFileEntry> ListEntrys() const { return entries_; }

    /// Fills all of `destination` from `offset` in the entry's content, or throws.
    void Read(const MPQFileEntry& entry, std::int64_t offset, std::span<std::uint8_t> destination) const;
    /// The whole content. A size that the file cannot hold throws before anything is allocated.
    Bytes ReadAll(const MPQFileEntry& entry) const;

    /// Closes the file; later reads throw.
    void Dispose();

private:
    bool ReadTable();
    void CheckOpen() const;
    void CheckInside(const MPQFileEntry& entry, std::int64_t offset, std::int64_t length) const;
    [[noreturn]] void ThrowCutShort(const MPQFileEntry& entry) const;

    const std::string path_;
    mutable std::shared_mutex mutex_;
    std::optional<FileStream> file_;
    const std::int64_t length_;
    std::int64_t trunkStart_ = 0;
    /// Holds the entries and their keys, as a rule in one block: a package may have tens of thousands.
    std::optional<std::pmr::monotonic_buffer_resource> tableMemory_;
    std::span<const MPQFileEntry> entries_;
};

}  // namespace tarvex
