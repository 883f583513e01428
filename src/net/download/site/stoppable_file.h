#pragma once

#include <stop_token>
#include <string>

#include "core/io/file.h"

namespace tarvex::net {

/// A file to be read. Reading throws once `stop` is requested, so that nobody has to wait until all of it is hashed or
/// unpacked.
class StoppableFile final : public Stream {
public:
    StoppableFile(std::string path, std::stop_token stop)
        : file_(std::move(path), FileMode::Read), stop_(std::move(stop)) {}

    std::size_t Read(std::span<std::uint8_t> buffer) override {
        if (stop_.stop_requested()) throw IOException("Stopped");
        return file_.Read(buffer);
    }
    void Write(ByteView) override { throw NotSupportedException("The file is being read"); }
    std::size_t Length() const { return file_.Length(); }

private:
    FileStream file_;
    const std::stop_token stop_;
};

}  // namespace tarvex::net
