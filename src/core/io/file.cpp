/*
 * Gives buffered access to files through C stdio, and builds whole-file helpers on top. A
 * FileStream asks for the file's size once, at opening, and from then on keeps length and position
 * itself. Whole-file reads use that length as their byte count, while whole-file writes flush
 * explicitly so that a late failure still throws. Replacing a file fills a draft, flushes it and
 * only then renames it over the target.
 */
#include "core/io/file.h"

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <system_error>

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/stat.h>
#include <unistd.h>

#include "core/io/io_util.h"
#include "core/util/error.h"

namespace tarvex {

namespace {

// The `e` closes the descriptor in programs that this process starts.
const char* OpenFlags(FileMode mode) {
    if (mode == FileMode::Read) return "rbe";
    return mode == FileMode::Create ? "wbe" : "abe";
}

FileStream CreateWithFolders(const std::string& path) {
    // A folder that cannot be made shows up, with the reason, when the file is opened.
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    return FileStream(path, FileMode::Create);
}

void ThrowIfNotWritten(const std::string& path, const std::error_code& error) {
    if (error) throw IOException(fmt::format("Can not write {}: {}", path, error.message()));
}

}  // namespace

FileStream::FileStream(std::string path, FileMode mode)
    : path_(std::move(path)), file_(std::fopen(path_.c_str(), OpenFlags(mode))) {
    struct stat status{};
    if (!file_ || fstat(fileno(file_.get()), &status) != 0) Fail("open");
    // On Linux, fopen opens a folder for reading without an error, so it has to be refused here.
    if (S_ISDIR(status.st_mode)) throw IOException(fmt::format("Can not open {}: it is a folder", path_));
    length_ = static_cast<std::size_t>(status.st_size);
    if (mode == FileMode::Append) position_ = length_;
}

std::size_t FileStream::Read(std::span<std::uint8_t> buffer) {
    if (buffer.empty()) return 0;
    const std::size_t count = std::fread(buffer.data(), 1, buffer.size(), file_.get());
    if (std::ferror(file_.get())) Fail("read");
    position_ += count;
    return count;
}

std::size_t FileStream::ReadAt(std::size_t position, std::span<std::uint8_t> buffer) const {
    std::size_t filled = 0;
    while (filled < buffer.size()) {
        // pread takes its own offset and leaves the descriptor's alone. It may return less than
        // asked: if 100 bytes are wanted at 50 and 30 arrive, the next call asks for 70 at 80.
        const ssize_t count = pread(fileno(file_.get()), buffer.data() + filled, buffer.size() - filled,
                                    static_cast<off_t>(position + filled));
        if (count == 0) break;
        if (count > 0) {
            filled += static_cast<std::size_t>(count);
        } else if (errno != EINTR) {
            Fail("read");
        }
    }
    return filled;
}

void FileStream::Write(ByteView bytes) {
    if (bytes.empty()) return;
    if (std::fwrite(bytes.data(), 1, bytes.size(), file_.get()) != bytes.size()) Fail("write");
    position_ += bytes.size();
    // Writing inside the file does not lengthen it: ten bytes at position 40 of 100 leave the
    // length at 100.
    length_ = std::max(length_, position_);
}

void FileStream::Flush() {
    if (std::fflush(file_.get()) != 0) Fail("write");
}

std::optional<std::size_t> FileStream::Remaining() const {
    // After a seek past the end this gives 0, where a plain subtraction would wrap round to a huge
    // count.
    return length_ - std::min(position_, length_);
}

void FileStream::SetPosition(std::size_t position) {
    if (fseeko(file_.get(), static_cast<off_t>(position), SEEK_SET) != 0) Fail("seek in");
    position_ = position;
}

void FileStream::Fail(std::string_view action) const {
    // errno is read first, since building the message may change it.
    const std::string reason = std::generic_category().message(errno);
    throw IOException(fmt::format("Can not {} {}: {}", action, path_, reason));
}

bool File::Exists(const std::string& path) {
    std::error_code ignored;
    return std::filesystem::is_regular_file(path, ignored);
}

Bytes File::ReadAllBytes(const std::string& path) {
    FileStream file(path, FileMode::Read);
    return IOUtil::ReadExpect(file, file.Length());
}

std::string File::ReadAllText(const std::string& path) {
    return std::string(AsText(ReadAllBytes(path)));
}

void File::WriteAllBytes(const std::string& path, ByteView bytes) {
    FileStream file = CreateWithFolders(path);
    file.Write(bytes);
    file.Flush();
}

void File::WriteAllText(const std::string& path, std::string_view text) {
    WriteAllBytes(path, AsBytes(text));
}

void File::FlushToDisk(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    const std::error_code error(file < 0 || fsync(file) != 0 ? errno : 0, std::generic_category());
    if (file >= 0) close(file);
    ThrowIfNotWritten(path, error);
}

void File::Replace(const std::string& path, const std::string& draft, const std::function<void(Stream&)>& write) {
    std::error_code error;
    try {
        FileStream file = CreateWithFolders(draft);
        write(file);
        // Bytes still buffered must reach the draft before the rename. Left to the destructor, a
        // failed write would go unnoticed with the target already replaced.
        file.Flush();
        std::filesystem::rename(draft, path, error);
        ThrowIfNotWritten(path, error);
    } catch (...) {
        // Unwinding has closed the draft by now. Passing an error code keeps a failed removal from
        // hiding the exception rethrown below.
        std::filesystem::remove(draft, error);
        throw;
    }
}

void File::ReplaceText(const std::string& path, std::string_view text, const std::string& draft) {
    Replace(path, draft, [&](Stream& file) {
        file.Write(AsBytes(text));
        // fsync covers only what has left this stream's buffer, so Flush comes first. Replace
        // renames after this returns.
        file.Flush();
        FlushToDisk(draft);
    });
}

}  // namespace tarvex
