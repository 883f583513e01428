#pragma once

#include <cstdio>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "core/io/stream.h"

namespace tarvex {

enum class FileMode {
    Read,
    Create,  ///< Writes a new file, or empties the one that is there.
    Append,  ///< Writes at the end of the file, creating it if need be.
};

/// A buffered stream over a file on disk. Every failure is an IOException that names the file.
/// The destructor cannot report a failed write: Flush first where that matters.
class FileStream final : public Stream {
public:
    FileStream(std::string path, FileMode mode);

    std::size_t Read(std::span<std::uint8_t> buffer) override;
    void Write(ByteView bytes) override;
    void Flush() override;
    std::optional<std::size_t> Remaining() const override;

    /// Reads from `position` until the buffer is full or the file ends, and leaves the stream's own position alone.
    /// Several threads may do so at once. It does not see writes that have not been flushed.
    std::size_t ReadAt(std::size_t position, std::span<std::uint8_t> buffer) const;

    std::size_t Position() const { return position_; }
    void SetPosition(std::size_t position);
    std::size_t Length() const { return length_; }

private:
    struct Closer {
        void operator()(std::FILE* file) const { std::fclose(file); }
    };

    [[noreturn]] void Fail(std::string_view action) const;

    std::string path_;
    std::unique_ptr<std::FILE, Closer> file_;
    std::size_t length_ = 0;
    std::size_t position_ = 0;
};

/// Whole files on disk. Game content is read through Resource instead, which also finds packaged files.
class File {
public:
    /// False for a folder and for a path that cannot be examined.
    static bool Exists(const std::string& path);
    static Bytes ReadAllBytes(const std::string& path);
    static std::string ReadAllText(const std::string& path);
    /// Creates or replaces the file, and creates the folders that lead to it.
    static void WriteAllBytes(const std::string& path, ByteView bytes);
    static void WriteAllText(const std::string& path, std::string_view text);
    /// Waits until the file would survive a power cut.
    static void FlushToDisk(const std::string& path);
    /// Replaces the file in one step: whoever reads it meanwhile, or after a failure, finds it whole. `draft` is a path
    /// in the same folder, where `write` fills the new file first.
    static void Replace(const std::string& path, const std::string& draft, const std::function<void(Stream&)>& write);
    /// Like Replace, but not even a power cut leaves half of the text. That takes a while, so it is for what cannot be
    /// made again.
    static void ReplaceText(const std::string& path, std::string_view text, const std::string& draft);
};

}  // namespace tarvex
