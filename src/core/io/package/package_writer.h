#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "core/util/bytes.h"

namespace tarvex {

class FileStream;
class Stream;

/// Makes the packages that `MPQFileSystem` reads, with the entries in the order added.
class PackageWriter {
public:
    PackageWriter();
    /// The contents wait in a file for the table that precedes them, and not in memory. `draft` is a free name for it.
    explicit PackageWriter(const std::string& draft);
    ~PackageWriter();

    /// `date` counts seconds since 1970 and decides between packages that hold the same key.
    void Add(std::string key, Bytes content, std::int64_t date = 0);

    /// Throws when a key or the contents together are too long for the format.
    void WriteTo(Stream& output) const;
    /// Creates the folders that lead to the file. A failure leaves an existing file as it was.
    void Save(const std::string& path) const;

private:
    struct Item {
        std::string key;
        std::size_t size;
        std::int64_t date;
        /// Empty if it waits in the file.
        Bytes content{};
    };

    void WriteTable(Stream& output) const;

    std::vector<Item> items_;
    std::unique_ptr<FileStream> draft_;
    std::unique_ptr<FileStream> draftToRead_;
};

}  // namespace tarvex
