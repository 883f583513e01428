#include "net/download/site/site_writer.h"

#include <algorithm>
#include <filesystem>

#include <fmt/format.h>

#include "core/io/byte_order.h"
#include "core/io/file.h"
#include "core/io/file_lock.h"
#include "core/io/io_util.h"
#include "core/util/cfiles.h"
#include "core/util/cmd5.h"
#include "net/download/site/stoppable_file.h"

namespace tarvex::net {
namespace {

constexpr std::size_t kSuffixLength = 8;
constexpr const char* kSkippedEndings[] = {"checksum.md5", kLocalListFile, kVersionFile, kDownloadsFile,
                                           kCompressedEnding};

bool IsHidden(const CFiles::Path& path) {
    return path.filename().string().starts_with('.');
}

bool IsResource(const CFiles::Path& file) {
    const auto endsName = [&](const char* ending) { return file.string().ends_with(ending); };
    return !IsHidden(file) && std::ranges::none_of(kSkippedEndings, endsName);
}

void Walk(const CFiles::Path& folder, const std::string& prefix, FileDict& result,
          const std::function<void(const std::exception&)>& onError, const std::stop_token& stop) {
    const auto nameOf = [&](const CFiles::Path& path) { return prefix + path.filename().string(); };
    const auto reportingErrors = [&](const auto& action) {
        try {
            action();
        } catch (const std::exception& error) {
            if (!stop.stop_requested()) onError(error);
        }
    };
    CFiles::Listing listing;
    reportingErrors([&] { listing = CFiles::List(folder); });
    std::erase_if(listing.folders, IsHidden);
    for (const CFiles::Path& sub : listing.folders) result.Put(nameOf(sub) + "/", {nameOf(sub) + "/", ""});
    for (const CFiles::Path& file : listing.files) {
        if (stop.stop_requested()) return;
        if (!IsResource(file)) continue;
        reportingErrors([&] {
            StoppableFile content(file, stop);
            const auto size = static_cast<std::int64_t>(content.Length());
            result.Put(nameOf(file), {nameOf(file), CMD5::CalculateMD5(content), size});
        });
    }
    for (const CFiles::Path& sub : listing.folders) Walk(sub, nameOf(sub) + "/", result, onError, stop);
}

/// In one step, because a client may be reading it, and because a file that is there counts as whole, also after a
/// power cut.
void Replace(const std::string& path, const std::function<void(Stream&)>& write) {
    const std::string draft = path + ".new";
    File::Replace(path, draft, [&](Stream& file) {
        write(file);
        file.Flush();
        File::FlushToDisk(draft);
    });
}

void Replace(const std::string& path, std::string_view text) {
    Replace(path, [&](Stream& file) { file.Write(AsBytes(text)); });
}

/// -1 if there is none.
std::int64_t SizeOf(const std::string& file) {
    std::error_code isAbsent;
    return static_cast<std::int64_t>(std::filesystem::file_size(file, isAbsent));
}

/// 0 unless it is there whole: a packed file ends in the size of what it holds, and a copy that was cut short does not.
std::int64_t PackedSize(const std::string& packed, std::int64_t filesize) {
    constexpr std::int64_t kEndSize = sizeof(std::uint32_t);
    const std::int64_t size = SizeOf(packed);
    if (size < kEndSize) return 0;
    FileStream file(packed, FileMode::Read);
    file.SetPosition(static_cast<std::size_t>(size - kEndSize));
    return LittleEdian::GetU32(file) == static_cast<std::uint32_t>(filesize) ? size : 0;
}

/// An address would end at such a character.
void RequireAddresses(const FileList& files, const std::string& content) {
    for (const FileChecksum& file : files) {
        if (!file.IsFolder() && file.filename.find_first_of("#?") != std::string::npos)
            throw IOException(
                fmt::format("No client can download {}/{}, whose name holds a # or ?", content, file.filename));
    }
}

/// Leaves alone what an earlier version of the site has published: a name that holds the MD5 stands for one content.
void Publish(FileChecksum& file, const std::string& site, const std::string& content) {
    const std::string source = content + "/" + file.filename;
    const auto write = [&](const std::string& path, void (*copy)(Stream&, Stream&)) {
        Replace(path, [&](Stream& published) {
            FileStream plain(source, FileMode::Read);
            copy(plain, published);
            if (CMD5::CalculateFileMD5(source) != file.md5checksum)
                throw IOException(source + " was changed while it was being published");
        });
        return SizeOf(path);
    };
    file.suffix = file.md5checksum.substr(0, kSuffixLength);
    const std::string plain = site + "/" + file.downloadname();
    const std::string packed = plain + kCompressedEnding;
    if (SizeOf(plain) == file.filesize) return;
    file.zipsize = PackedSize(packed, file.filesize);
    if (!file.IsCompressed()) file.zipsize = write(packed, IOUtil::Zip);
    if (file.zipsize < file.filesize) return;
    file.zipsize = 0;
    write(plain, IOUtil::ReadToEnd);
    std::filesystem::remove(packed);
}

}  // namespace

void DirWalk(const std::string& folder, FileDict& result, const std::function<void(const std::exception&)>& onError,
             const std::stop_token& stop) {
    Walk(folder, "", result, onError, stop);
}

void WriteSite(const std::string& site, const std::string& content, const SiteSettings& settings) {
    CFiles::createDir(site);
    const FileLock lock(site, "Another process is publishing in " + site);
    FileDict found;
    DirWalk(content, found, [](const std::exception& error) { throw IOException(error.what()); });
    FileList files = found.Values();
    if (std::ranges::all_of(files, &FileChecksum::IsFolder))
        throw IOException("There is nothing to publish in " + content);
    RequireAddresses(files, content);
    for (FileChecksum& file : files) {
        if (!file.IsFolder()) Publish(file, site, content);
    }
    const std::string list = ServerListText(files);
    const std::string version = settings.version.empty() ? CMD5::CalculateMD5(AsBytes(list)) : settings.version;
    Replace(site + "/" + kServerListFile, list);
    // Last, so that no client learns of a version whose files are not there yet.
    Replace(site + "/" + kVersionFile, fmt::format(R"({{"Version": {}, "MinAppVersion": {}}})", JsonString(version),
                                                   JsonString(settings.minAppVersion)));
}

}  // namespace tarvex::net
