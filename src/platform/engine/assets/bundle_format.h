#pragma once

#include <string>
#include <utility>
#include <vector>

#include "core/util/bytes.h"

// A bundle file, little-endian: "TVXB", the version (U32, 1) and the number of files (U32); then for each file its path
// (U16 length and UTF-8), its size (U32) and its bytes. Nothing follows the last file.
namespace tarvex::engine {

/// Where one file lies in a bundle.
struct BundleEntry {
    std::string path;
    size_t offset = 0;
    size_t size = 0;
};

/// Throws unless the bytes are a whole bundle.
std::vector<BundleEntry> ReadBundleIndex(ByteView bundle);

/// Makes a bundle. The first file added is its main asset.
class BundleWriter {
public:
    /// Throws for an empty or repeated path.
    BundleWriter& Add(std::string path, ByteView content);
    Bytes Finish() const;

private:
    std::vector<std::pair<std::string, Bytes>> files_;
};

}  // namespace tarvex::engine
