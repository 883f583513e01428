// The downloading and unpacking of single files.

#include <filesystem>

#include <fmt/format.h>

#include "app/safe_logger.h"
#include "core/io/file.h"
#include "core/io/io_util.h"
#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/cmd5.h"
#include "core/util/scope_exit.h"
#include "net/download/http/http_reading.h"
#include "net/download/http/web_client.h"
#include "net/download/site/stoppable_file.h"
#include "net/download/update_job.h"
#include "platform/device/crash_reporter.h"

namespace tarvex::net {

namespace fs = std::filesystem;
using app::SafeLogger;
using enum UpdateErrorCode;

/// A file that is hashed as it is written, so that it need not be read again.
class CheckedFile final : public Stream {
public:
    /// With `FileMode::Append`, what is there already is part of the hash.
    CheckedFile(const std::string& path, FileMode mode, const std::stop_token& stop = {}) : file_(path, mode) {
        if (mode != FileMode::Append) return;
        StoppableFile kept(path, stop);
        digest_.Add(kept);
    }

    std::size_t Read(std::span<std::uint8_t>) override { throw NotSupportedException("The file is being written"); }

    void Write(ByteView bytes) override {
        if (onWrite) onWrite(std::ssize(bytes));
        file_.Write(bytes);
        digest_.Add(bytes);
    }

    void Flush() override { file_.Flush(); }
    std::string FinishMD5() { return digest_.Finish(); }

    /// Told of bytes before they are written; it may refuse them by throwing.
    std::function<void(std::int64_t count)> onWrite;

private:
    FileStream file_;
    CMD5::Digest digest_;
};

namespace {

/// The server answered, but not with the file.
class AssetsUpdaterException : public Exception {
public:
    using Exception::Exception;
};

/// Whether a "Content-Range" covers the file from `first` to its end.
bool IsRestOfFile(const std::string& range, std::int64_t first, std::int64_t size) {
    const std::vector<std::string> words = SplitAny(range, " -/", EmptyPieces::Drop);
    return words.size() >= 3 && words[0] == "bytes" && TryParse<std::int64_t>(words[1]) == first &&
           TryParse<std::int64_t>(words[2]) == size - 1;
}

[[noreturn]] void ThrowDownloadError(const std::string& name, const std::exception& error) {
    SafeLogger::Log(error.what());
    device::CrashReporter::ReportException(error.what(), name);
    const bool isAnswer = dynamic_cast<const AssetsUpdaterException*>(&error) != nullptr;
    throw UpdateException(
        {ErrorUnknown, "assetsupdater_error_download", isAnswer ? fmt::format("{}:({})", name, error.what()) : name});
}

UpdateFailure BrokenOff(const FileChecksum& file) {
    return {ErrorServer, "assetsupdater_download_break", file.filename};
}

}  // namespace

FileProgress UpdateJob::CurrentFile() const {
    const std::lock_guard lock(currentFileMutex_);
    return currentFile_;
}

void UpdateJob::BeginFile(const FileChecksum& file, std::int64_t size) {
    const std::lock_guard lock(currentFileMutex_);
    currentFile_ = {file, size};
}

void UpdateJob::CountLoaded(std::int64_t count) {
    const std::lock_guard lock(currentFileMutex_);
    currentFile_.loadedSize += count;
    loadedSize_ += count;
}

void UpdateJob::DownloadFile(const FileChecksum& file) {
    const std::string name = file.downloadname();
    const std::int64_t kept = CheckDownloadedSize(file);
    BeginFile(file, file.downloadsize() - kept);
    if (kept > 0 && kept == file.downloadsize()) return;
    // Emptied before the record is saved, or the bytes of another version could pass for the start of this one.
    if (kept == 0) File::WriteAllBytes(PathOf(name), {});
    RecordDownload(file);
    try {
        Transfer(file, kept);
    } catch (const UpdateException&) {
        throw;
    } catch (const std::exception& error) {
        if (!worker_.stop.stop_requested()) ThrowDownloadError(name, error);
    }
}

void UpdateJob::RecordDownload(const FileChecksum& file) {
    const std::string name = file.downloadname();
    if (downloadList_.ContainsKey(name)) return;
    downloadList_.Put(name, file.md5checksum);
    FileStream list(PathOf(kDownloadsFile), FileMode::Append);
    list.Write(AsBytes(DownloadListText({{name, file.md5checksum}})));
    list.Flush();
}

/// Has the next run begin a download anew that has gone wrong.
void UpdateJob::DropRecord(const std::string& name) {
    downloadList_.Remove(name);
    CatchAndLog("AssetsUpdater", [this] { SaveDownloadlist(); });
}

void UpdateJob::Transfer(const FileChecksum& file, std::int64_t kept) {
    const std::string name = file.downloadname();
    WebClient client(Uri::Parse(worker_.urlOf(name)), worker_.stop);
    client.TimeoutMS = worker_.timeoutMS;
    if (kept > 0) {
        SafeLogger::LogWarning(fmt::format("断线续传文件:{} 期望大小{} 已存在大小{}", name, file.downloadsize(), kept));
        client.Request.Params.Put("Range", fmt::format("bytes={}-", kept));
    }
    Stream* raw = client.Connect();
    if (!raw) std::rethrow_exception(client.Error);
    ChunkedStream unchunked(*raw);
    Stream& body = client.Response->IsChunk ? unchunked : *raw;

    const std::int64_t start = StartOfBody(file, *client.Response, kept);
    // Bytes that come a second time were not part of the total.
    totalSize_ += kept - start;
    const std::int64_t expected = file.downloadsize() - start;
    BeginFile(file, expected);
    const FileMode mode = start > 0 ? FileMode::Append : FileMode::Create;
    if (file.IsCompressed()) {
        FileStream download(PathOf(name), mode);
        return Receive(file, body, download, expected);
    }
    CheckedFile download(PathOf(name), mode, worker_.stop);
    Receive(file, body, download, expected);
    Install(file, download);
}

/// Checks the head of a reply, and says where in the download its body belongs.
std::int64_t UpdateJob::StartOfBody(const FileChecksum& file, const HttpResponse& response, std::int64_t kept) {
    const std::string name = file.downloadname();
    const std::vector<std::string> status = Split(response.Status, ' ');
    if (status.size() < 2) throw AssetsUpdaterException(response.Status);
    if (status[1] == "416") {
        DropRecord(name);
        throw AssetsUpdaterException(fmt::format("{}:{}", response.Status, kept));
    }
    if (status[1].starts_with('4') || status[1].starts_with('5')) throw AssetsUpdaterException(response.Status);

    if (const auto range = response.FindHeader("Content-Range"); range && kept > 0) {
        if (IsRestOfFile(*range, kept, file.downloadsize())) return kept;
        DropRecord(name);
        throw AssetsUpdaterException(fmt::format("断点续传出错 {}:{}", name, *range));
    }
    const auto length = response.FindHeader("Content-Length");
    if (length && TryParse<std::int64_t>(*length) != file.downloadsize()) {
        // Asked for the rest, it is no answer to that, but perhaps the login page of a Wi-Fi. What has arrived stays.
        if (kept == 0) DropRecord(name);
        SafeLogger::LogError(fmt::format("Invalid Content Length {}:{}", name, *length));
        throw UpdateException(BrokenOff(file));
    }
    return 0;
}

/// What arrives before the body breaks off stays, and so does its record.
void UpdateJob::Receive(const FileChecksum& file, Stream& body, Stream& destination, std::int64_t count) {
    while (count > 0) {
        const auto room = std::span(buffer_).first(std::min(count, std::ssize(buffer_)));
        const ByteView piece = room.first(body.Read(room));
        if (piece.empty()) throw UpdateException(BrokenOff(file));
        destination.Write(piece);
        destination.Flush();
        count -= std::ssize(piece);
        CountLoaded(std::ssize(piece));
    }
}

void UpdateJob::Install(const FileChecksum& file, CheckedFile& download) {
    const std::string name = file.downloadname();
    if (download.FinishMD5() != file.md5checksum) {
        DropRecord(name);
        throw UpdateException({ErrorVerify, "assetsupdater_error_validate", name});
    }
    if (name != file.filename) fs::rename(PathOf(name), PathOf(file.filename));
    // Its line may stay on disk until the list is next written: of a whole file nothing is resumed.
    downloadList_.Remove(name);
}

void UpdateJob::Decompress() {
    const ScopeExit saveDrops([this] { CatchAndLog("AssetsUpdater", [this] { SaveDownloadlist(); }); });
    for (const FileChecksum& file : changes_.Downloads()) {
        if (file.IsCompressed() && !worker_.stop.stop_requested()) DecompressFile(file);
    }
}

void UpdateJob::DecompressFile(const FileChecksum& file) {
    const std::string name = file.downloadname();
    BeginFile(file, file.filesize);
    std::error_code ignored;
    const ScopeExit discard([&] {
        // The next run unpacks it instead.
        if (worker_.stop.stop_requested()) return;
        downloadList_.Remove(name);
        fs::remove(PathOf(name), ignored);
    });
    StoppableFile download(PathOf(name), worker_.stop);
    std::string md5;
    try {
        CheckedFile unpacked(PathOf(file.filename), FileMode::Create);
        unpacked.onWrite = [this, room = file.filesize](std::int64_t count) mutable {
            if ((room -= count) < 0) throw IOException("The file is longer than listed");
            CountLoaded(count);
        };
        IOUtil::Unzip(download, unpacked);
        md5 = unpacked.FinishMD5();
    } catch (const Exception& error) {
        fs::remove(PathOf(file.filename), ignored);
        if (worker_.stop.stop_requested()) return;
        throw UpdateException({ErrorDecompress, "assetsupdater_error_unzip", "", {name, error.what()}});
    }
    if (md5 != file.md5checksum) throw UpdateException({ErrorVerify, "assetsupdater_error_validate"});
}

bool UpdateJob::VerifyFile(const FileChecksum& file) {
    try {
        const std::string md5 = CMD5::CalculateFileMD5(PathOf(file.filename));
        loadedSize_ += file.filesize;
        return md5 == file.md5checksum;
    } catch (const Exception&) {
        return false;
    }
}

}  // namespace tarvex::net
