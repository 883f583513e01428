#pragma once

#include <atomic>
#include <functional>
#include <mutex>
#include <optional>
#include <stop_token>
#include <string>

#include "core/util/bytes.h"
#include "core/util/error.h"
#include "net/download/site/file_list.h"
#include "net/download/update_failure.h"

namespace tarvex {
class Stream;
}

namespace tarvex::net {

class CheckedFile;
struct HttpResponse;

/// Ends a phase of the update with a failure that has a code and a text for the player.
class UpdateException : public Exception {
public:
    explicit UpdateException(UpdateFailure failure) : Exception(failure.key), failure(std::move(failure)) {}

    UpdateFailure failure;
};

/// The part of an update that works on the local folder, phase by phase, for one thread at a time. A phase fails by
/// throwing. The process may die at any point: the folder has no version and no list from the first change to the
/// last, so the next job scans it, and "downloads.txt" says which downloads can be resumed.
class UpdateJob {
public:
    /// How the running phase reaches its owner.
    struct Worker {
        std::stop_token stop;
        /// For a failure that does not end the phase by itself.
        std::function<void(UpdateFailure)> report;
        std::function<std::string(const std::string& name)> urlOf;
        int timeoutMS = 0;
    };

    /// Adds the bytes that it downloads and unpacks to `loadedSize`, and those that must come again to `totalSize`.
    UpdateJob(std::string localDir, std::atomic<std::int64_t>& loadedSize, std::atomic<std::int64_t>& totalSize);

    void SetWorker(Worker worker) { worker_ = std::move(worker); }

    /// Finds out what the folder holds: from its list if that is trusted and readable, else by hashing every file.
    /// The files of `baseAssetsDir` count as present.
    void CalcChecksum(bool trustList, const std::optional<std::string>& baseAssetsDir);
    const std::optional<std::string>& LocalVersion() const { return localVersion_; }

    void Plan(FileList serverFilelist);
    const FileListChanges& Changes() const { return changes_; }
    /// Less what earlier runs have left.
    std::int64_t BytesToDownload() const;

    /// Deletes, creates folders and downloads.
    void Update();
    void Decompress();
    /// Records the server's list and version as the folder's own. Each file was checked as it was written.
    void Verify(const std::string& serverVersion);
    /// Declares the folder current, so that no download is left to resume.
    void SaveVersion(const std::string& version);
    /// Hashes an installed file afresh. False also when it cannot be read.
    bool VerifyFile(const FileChecksum& file);

    /// Any thread.
    FileProgress CurrentFile() const;

private:
    std::string PathOf(const std::string& name) const { return localDir_ + "/" + name; }
    void Save(const char* name, std::string_view text) const;
    void SaveDownloadlist() const;
    bool LoadLocalFileList();
    std::int64_t CheckDownloadedSize(const FileChecksum& file) const;
    void ChangeFolders() const;
    void DropOutdatedDownloads();
    void RecordDownload(const FileChecksum& file);
    void DropRecord(const std::string& name);

    void BeginFile(const FileChecksum& file, std::int64_t size);
    void CountLoaded(std::int64_t count);
    void DownloadFile(const FileChecksum& file);
    void Transfer(const FileChecksum& file, std::int64_t kept);
    std::int64_t StartOfBody(const FileChecksum& file, const HttpResponse& response, std::int64_t kept);
    void Receive(const FileChecksum& file, Stream& body, Stream& destination, std::int64_t count);
    void Install(const FileChecksum& file, CheckedFile& download);
    void DecompressFile(const FileChecksum& file);

    const std::string localDir_;
    std::atomic<std::int64_t>& loadedSize_;
    std::atomic<std::int64_t>& totalSize_;
    Worker worker_;
    Bytes buffer_;

    std::optional<std::string> localVersion_;
    FileDict localFileDict_;
    FileList serverFilelist_;
    FileListChanges changes_;
    DownloadList downloadList_;

    mutable std::mutex currentFileMutex_;
    FileProgress currentFile_;
};

/// The text of a key of a version document. None unless that is a JSON object with a value there.
std::optional<std::string> VersionField(std::string_view document, const std::string& key);

}  // namespace tarvex::net
