#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/util/bytes.h"

namespace tarvex {

class Stream;

/// Makes the packages that `MPQFileSystem` reads, with the entries in the order added.
class PackageWriter {
public:
    /// `date` counts seconds since 1970 and decides between packages that hold the same key.
    void Add(std::string key, Bytes content, std::int64_t date = 0);

    /// Throws when a key or the contents together are too long for the format.
    void WriteTo(Stream& output) const;
    /// Creates the folders that lead to the file. A failure leaves an existing file as it was.
    void Save(const std::string& path) const;

private:
    struct Item {
        std::string key;
        Bytes content;
        std::int64_t date;
    };

    void WriteTable(Stream& output) const;

    std::vector<Item> items_;
};

}  // namespace tarvex
