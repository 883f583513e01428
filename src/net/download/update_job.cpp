#include "net/download/update_job.h"

#include <filesystem>

#include <fmt/format.h>

#include "app/safe_logger.h"
#include "core/io/file.h"
#include "core/reflection/containers.h"
#include "core/reflection/convert.h"
#include "core/text/json_value.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"
#include "core/util/cfiles.h"
#include "net/download/site/site_writer.h"

namespace tarvex::net {
namespace {

namespace fs = std::filesystem;
using app::SafeLogger;
using enum UpdateErrorCode;

constexpr std::size_t kBufferSize = 1024 * 1024;

}  // namespace

std::optional<std::string> VersionField(std::string_view document, const std::string& key) {
    const Value json = ParseJson(WithoutByteOrderMark(document)).value_or(Value());
    const JsonMap* fields = json.To<JsonMap>();
    const Value value = fields ? fields->Get(key) : Value();
    return value.IsNull() ? std::nullopt : std::optional(value.ToString());
}

UpdateJob::UpdateJob(std::string localDir, std::atomic<std::int64_t>& loadedSize, std::atomic<std::int64_t>& totalSize)
    : localDir_(std::move(localDir)), loadedSize_(loadedSize), totalSize_(totalSize), buffer_(kBufferSize) {}

void UpdateJob::CalcChecksum(bool trustList, const std::optional<std::string>& baseAssetsDir) {
    localVersion_.reset();
    try {
        CFiles::createDir(localDir_);
    } catch (const IOException& error) {
        throw UpdateException({ErrorUnknown, "assetsupdater_error_mkdir", error.what()});
    }
    if (trustList && LoadLocalFileList()) return;

    SafeLogger::Log("全部扫描");
    // The folder has no version again until what is found there has been compared with the site's list.
    fs::remove(PathOf(kVersionFile));
    localFileDict_ = ParseFileDict(baseAssetsDir ? File::ReadAllText(*baseAssetsDir + "/" + kLocalListFile) : "");
    const auto onError = [this](const std::exception& error) {
        worker_.report({ErrorUnknown, "assetsupdater_fail_scan", error.what()});
    };
    DirWalk(localDir_, localFileDict_, onError, worker_.stop);
    // The list of an unfinished scan is not saved, because the next start would trust it.
    if (!worker_.stop.stop_requested()) Save(kLocalListFile, LocalListText(localFileDict_.Values()));
}

bool UpdateJob::LoadLocalFileList() {
    // Without a version no update has been completed, and without a list its files are in doubt.
    if (!File::Exists(PathOf(kVersionFile)) || !File::Exists(PathOf(kLocalListFile))) return false;
    try {
        localFileDict_ = ParseFileDict(File::ReadAllText(PathOf(kLocalListFile)));
        localVersion_ = VersionField(File::ReadAllText(PathOf(kVersionFile)), "Version");
        if (!localVersion_) throw FormatException(PathOf(kVersionFile) + " gives no version");
        return true;
    } catch (const Exception& error) {
        SafeLogger::LogWarning(error.what());
        return false;
    }
}

void UpdateJob::Plan(FileList serverFilelist) {
    SafeLogger::Log("比较文件列表");
    serverFilelist_ = std::move(serverFilelist);
    const std::string records = PathOf(kDownloadsFile);
    downloadList_ = ParseDownloadList(File::Exists(records) ? File::ReadAllText(records) : "");
    // A scan lists a partial download as a file of its own if its name has a suffix. Left in the list, it would be
    // deleted as a file that the server has dropped.
    for (const FileChecksum& file : serverFilelist_) {
        if (!file.suffix.empty() && CheckDownloadedSize(file) > 0) localFileDict_.Remove(file.downloadname());
    }
    changes_ = CompareFileList(localFileDict_, serverFilelist_);
}

std::int64_t UpdateJob::BytesToDownload() const {
    std::int64_t total = 0;
    for (const FileChecksum& file : changes_.Downloads()) total += file.downloadsize() - CheckDownloadedSize(file);
    return total;
}

/// How much of an earlier download can be kept.
std::int64_t UpdateJob::CheckDownloadedSize(const FileChecksum& file) const {
    const std::string* recordedMd5 = downloadList_.Find(file.downloadname());
    if (!recordedMd5 || *recordedMd5 != file.md5checksum) return 0;
    std::error_code missing;
    const auto length = static_cast<std::int64_t>(fs::file_size(PathOf(file.downloadname()), missing));
    // An uncompressed file is only checked at the end of its download, so at least one byte of it must be downloaded
    // again. A compressed one is checked when it is unpacked.
    const std::int64_t longest = file.IsCompressed() ? file.zipsize : file.filesize - 1;
    return missing || length > longest ? 0 : length;
}

void UpdateJob::Update() {
    fs::remove(PathOf(kVersionFile));
    fs::remove(PathOf(kLocalListFile));
    ChangeFolders();
    DropOutdatedDownloads();
    const auto downloadAll = [this](const FileList& files, const char* heading) {
        for (const FileChecksum& file : files) {
            if (file.IsFolder() || worker_.stop.stop_requested()) continue;
            SafeLogger::Log(heading + file.filename);
            DownloadFile(file);
        }
    };
    downloadAll(changes_.appendFilelist, "新增文件: ");
    downloadAll(changes_.changedFilelist, "修改文件: ");
}

void UpdateJob::ChangeFolders() const {
    const FileList& deleted = changes_.deletedFilelist;
    for (const FileChecksum& file : deleted) {
        if (file.IsFolder()) continue;
        SafeLogger::Log("删除文件: " + file.filename);
        if (File::Exists(PathOf(file.filename))) fs::remove(PathOf(file.filename));
    }
    for (auto folder = deleted.rbegin(); folder != deleted.rend(); ++folder) {
        if (!folder->IsFolder()) continue;
        SafeLogger::Log("删除目录: " + folder->filename);
        const fs::path path = fs::path(PathOf(folder->filename)).parent_path();
        if (fs::is_directory(path)) fs::remove_all(path);
    }
    for (const FileChecksum& folder : changes_.appendFilelist) {
        if (!folder.IsFolder()) continue;
        SafeLogger::Log("新增目录: " + folder.filename);
        CFiles::createDir(PathOf(folder.filename));
    }
}

/// Nothing can be kept of a file's other version. The list is written whole here, and then grows by a line a download.
void UpdateJob::DropOutdatedDownloads() {
    for (const FileChecksum& file : changes_.Downloads()) {
        const std::string name = file.downloadname();
        const std::string* md5 = downloadList_.Find(name);
        if (!md5 || *md5 == file.md5checksum) continue;
        fs::remove(PathOf(name));
        downloadList_.Remove(name);
    }
    SaveDownloadlist();
}

void UpdateJob::Verify(const std::string& serverVersion) {
    // The files reach the disk before the version, which tells the next start that they are complete.
    for (const FileChecksum& file : changes_.Downloads()) File::FlushToDisk(PathOf(file.filename));
    // Of a name that the server lists twice, the first entry was installed, and a list with both could not be read.
    FileDict installed;
    for (const FileChecksum& file : serverFilelist_) {
        if (!installed.ContainsKey(file.filename)) installed.Put(file.filename, file);
    }
    Save(kLocalListFile, LocalListText(installed.Values()));
    SaveVersion(serverVersion);
}

void UpdateJob::SaveVersion(const std::string& version) {
    // Compressed downloads that turned out not to be needed are deleted here: scans ignore them, so nothing else ever
    // would. One may already have gone with its folder, in whose place there may now be a file.
    std::error_code ignored;
    for (const auto& [name, md5] : std::exchange(downloadList_, {})) {
        if (name.ends_with(kCompressedEnding) && !HasParentSegment(name)) fs::remove(PathOf(name), ignored);
    }
    fs::remove(PathOf(kDownloadsFile));
    Save(kVersionFile, fmt::format(R"({{"Version": {}}})", JsonString(version)));
    localVersion_ = version;
}

void UpdateJob::SaveDownloadlist() const {
    if (downloadList_.empty()) {
        fs::remove(PathOf(kDownloadsFile));
    } else {
        Save(kDownloadsFile, DownloadListText(downloadList_));
    }
}

/// In one step, since a list that is cut short would still be believed. Scans pass over the hidden draft.
void UpdateJob::Save(const char* name, std::string_view text) const {
    File::ReplaceText(PathOf(name), text, PathOf(".draft"));
}

}  // namespace tarvex::net
