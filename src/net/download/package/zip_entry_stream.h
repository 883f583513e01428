#pragma once

#include <memory>
#include <string>

#include "core/io/stream.h"

struct archive;

namespace tarvex::net {

/// Reads the first entry of a zip file, unpacked. An archive that is damaged is an IOException.
class ZipEntryStream final : public Stream {
public:
    explicit ZipEntryStream(const std::string& path);

    bool HasEntry() const { return hasEntry_; }
    std::size_t Read(std::span<std::uint8_t> buffer) override;
    /// Throws.
    void Write(ByteView bytes) override;

private:
    [[noreturn]] void Fail() const;

    std::unique_ptr<archive, int (*)(archive*)> reader_;
    bool hasEntry_ = false;
};

}  // namespace tarvex::net
