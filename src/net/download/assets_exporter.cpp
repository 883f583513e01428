/*
 * Decides whether the packaged assets must be copied to the download root, and copies them one
 * file after another. The check compares the packaged version with the one stored in the
 * preferences. An export fetches the packaged file list, empties the folder and asks the device
 * for the version file; the device's FileExported messages then drive the copying from file to
 * file, until OnFinish stores the new version. An error empties the folder again and forgets the
 * stored version.
 */
#include "net/download/assets_exporter.h"

#include <filesystem>

#include "app/project_system.h"
#include "app/sdk/sdk_records.h"
#include "core/io/file.h"
#include "core/reflection/describe.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/cfiles.h"
#include "core/util/singleton.h"
#include "net/download/http/uri.h"
#include "net/download/update_job.h"
#include "platform/device/device.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/services/preferences.h"
#include "platform/engine/services/web_request.h"
#include "platform/engine/waits.h"

namespace tarvex::net {
namespace {

using engine::Preferences;

/// The app version and, after a complete export, ":" and the version of the assets.
constexpr const char* kPreference = "AssetsVersion";
constexpr const char* kLoadingView = "ui_loading";

struct Versions {
    std::string baseAssetsVersion;
    std::string exportedAssetsVersion;
};

Versions& Known() {
    return Singleton<Versions>::Get();
}

// Without the part after the colon, the next check reads this as no export at all.
void ForgetExport() {
    Preferences::SetString(kPreference, app::VersionInfo::version());
}

void Tell(const char* message, std::string text) {
    if (engine::Entity* view = engine::Entity::Find(kLoadingView)) view->Send(message, std::move(text));
}

}  // namespace

void AssetsExporter::Describe() {
    using T = AssetsExporter;
    // The device's messages reach the component by these names, so they must match what the device
    // sends.
    Class<T, Component>("AssetsExporter")
        .Method("FileExported", &T::FileExported)
        .Method("OnCopyBytes", &T::OnCopyBytes)
        .Method("OnError", &T::OnError);
}

Routine AssetsExporter::checkNeedExport(Ref<bool> result) {
    if (const std::string root = app::ProjectSystem::AssetsRoot(); !std::filesystem::is_directory(root)) {
        // The updater tries again, and tells the player if it cannot.
        std::error_code ignored;
        std::filesystem::create_directories(root, ignored);
        Preferences::Remove(kPreference);
    }
    // A stored 1.4:37 yields 37 as the exported version; 1.4 alone yields none.
    const std::vector<std::string> stored = Split(Preferences::GetString(kPreference), ':');
    Known().exportedAssetsVersion = stored.size() >= 2 ? stored[1] : "";

    const auto request = engine::WebRequest::Get(streamingAssetUrl(kVersionFile));
    co_await engine::WaitFor(request);
    const std::optional<std::string> packaged = VersionField(request->Text(), "Version");
    if (!packaged) ForgetExport();
    Known().baseAssetsVersion = packaged.value_or("");
    // The result is not set to false otherwise, so the caller has to pass it in as false.
    if (Known().baseAssetsVersion != Known().exportedAssetsVersion) *result = true;
}

const std::string& AssetsExporter::exportedAssetsVersion() {
    return Known().exportedAssetsVersion;
}

Routine AssetsExporter::DoExport() {
    const auto request = engine::WebRequest::Get(streamingAssetUrl(kLocalListFile));
    co_await engine::WaitFor(request);
    try {
        if (request->Error()) throw IOException("can't load filelist.txt");
        BeginExport(std::string(AsText(request->Body())));
    } catch (const std::exception& error) {
        OnError(error.what());
    }
}

void AssetsExporter::BeginExport(const std::string& listText) {
    // Parsed before exportDir_ is set. If the list cannot be read, OnError finds no folder to
    // clean, and the files of an earlier export stay.
    fileList_ = ParseFileList(listText);
    exportDir_ = app::ProjectSystem::AssetsRoot();
    CleanDir(exportDir_);
    File::WriteAllText(exportDir_ + "/" + kLocalListFile, listText);
    // The sub-folders of a plain folder are used where they lie.
    if (!Contains(device::Device::AssetsFolder(), "://")) {
        std::erase_if(fileList_, [](const FileChecksum& file) { return Contains(file.filename, "/"); });
    }
    std::int64_t totalSize = 0;
    for (const FileChecksum& file : fileList_) totalSize += file.filesize;
    Tell("copyAllSize", NumberText(totalSize));
    // exportIndex_ is still -1 here, so the first FileExported moves on to entry 0 of the list,
    // without adding to exportedSize_.
    ExportFile(kVersionFile);
}

void AssetsExporter::FileExported(const std::string& path) {
    if (exportIndex_ >= 0) {
        // A report for a path other than the awaited one, or after the last file, is ignored.
        // Otherwise a repeated message would skip the file that is now being copied.
        if (exportIndex_ >= std::ssize(fileList_) || path != fileList_[exportIndex_].filename) return;
        exportedSize_ += fileList_[exportIndex_].filesize;
    }
    ++exportIndex_;
    try {
        ExportAssetsNext();
    } catch (const std::exception& error) {
        OnError(error.what());
    }
}

void AssetsExporter::ExportAssetsNext() {
    // Folders are made on the spot, but a file leaves the loop, and the device's message for it
    // resumes at the next index. A list without files goes straight to OnFinish.
    for (; exportIndex_ < std::ssize(fileList_); ++exportIndex_) {
        const FileChecksum& next = fileList_[exportIndex_];
        if (!next.IsFolder()) return ExportFile(next.filename);
        CFiles::createDir(exportDir_ + "/" + next.filename);
    }
    OnFinish();
}

void AssetsExporter::ExportFile(const std::string& path) {
    currentProgress_ = 0;
    device::Device::CopyAsset(exportDir_, path, GetEntity().Name());
}

void AssetsExporter::OnCopyBytes(const std::string& count) {
    // The device sends increments, not totals: after a finished file of 100 bytes, counts of 20
    // and 30 for the next one are told as 120 and 150.
    currentProgress_ += Parse<std::int64_t>(count);
    Tell("copyProgress", NumberText(exportedSize_ + currentProgress_));
}

void AssetsExporter::OnError(const std::string& message) {
    ForgetExport();
    // The version and the file list may have been copied already. With them, the incomplete folder would count as up to
    // date.
    if (!exportDir_.empty()) CleanDir(exportDir_);
    Tell("copyOver", message);
}

void AssetsExporter::OnFinish() {
    // An export that is cut short does not get here, so the packaged version is not recorded as
    // exported.
    Preferences::SetString(kPreference, app::VersionInfo::version() + ":" + Known().baseAssetsVersion);
    Known().exportedAssetsVersion = Known().baseAssetsVersion;
    Tell("copyOver", "");
}

void AssetsExporter::CleanDir(const std::string& dir) {
    try {
        // Only the contents go. The folder itself stays, as BeginExport writes the file list into
        // it right afterwards.
        const CFiles::Listing listing = CFiles::List(dir);
        for (const CFiles::Path& file : listing.files) std::filesystem::remove(file);
        for (const CFiles::Path& folder : listing.folders) std::filesystem::remove_all(folder);
    } catch (const std::exception&) {
        // A file that cannot be deleted is replaced by the next export, or noticed by the updater.
    }
}

std::string AssetsExporter::streamingAssetUrl(const std::string& path) {
    std::string address = device::Device::AssetsFolder() + (path.starts_with('/') ? "" : "/") + path;
    if (!Contains(address, "://")) {
        address = Contains(address, ":/") ? "file:///" + ReplaceAll(address, ":/", "://") : "file://" + address;
    }
    return Uri::Escape(address);
}

}  // namespace tarvex::net
