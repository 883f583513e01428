#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/util/hash_map.h"

// The lists by which an update site and a local folder say what they hold: one JSON array a line.
namespace tarvex::net {

inline constexpr const char* kVersionFile = "version.json";
inline constexpr const char* kServerListFile = "filelist.sum";
inline constexpr const char* kLocalListFile = "filelist.txt";
inline constexpr const char* kDownloadsFile = "downloads.txt";
inline constexpr const char* kCompressedEnding = ".z";

/// One file or folder of the resources.
struct FileChecksum {
    /// Relative to the resource folder. A folder's ends in "/".
    std::string filename;
    /// Of the unpacked file, as is its size.
    std::string md5checksum;
    std::int64_t filesize = 0;
    /// 0 unless the file is served compressed.
    std::int64_t zipsize = 0;
    /// A tag in the name under which the file is served.
    std::string suffix{};

    bool IsFolder() const { return filename.ends_with('/'); }
    bool IsCompressed() const { return zipsize > 0; }
    std::int64_t downloadsize() const { return IsCompressed() ? zipsize : filesize; }
    std::string downloadname() const;
};

using FileList = std::vector<FileChecksum>;
using FileDict = HashMap<std::string, FileChecksum>;
/// The downloads that have been begun: by download name, the MD5 of the file that each will become.
using DownloadList = HashMap<std::string, std::string>;

/// How far the downloading or unpacking of one file has got, in bytes.
struct FileProgress {
    FileChecksum file;
    std::int64_t totalSize = 0;
    std::int64_t loadedSize = 0;
};

/// What turns one list into another.
struct FileListChanges {
    FileList appendFilelist;
    FileList deletedFilelist;
    FileList changedFilelist;

    bool IsEmpty() const { return appendFilelist.empty() && deletedFilelist.empty() && changedFilelist.empty(); }
    /// The new files and then the changed ones, without folders.
    FileList Downloads() const;
};

/// Throws `FormatException` unless `name`, joined to a folder, names something inside it.
void CheckRelativeName(std::string_view name);

// Both throw `FormatException` for a line that is no entry, and for a name that would leave the folder.
FileList ParseFileList(std::string_view text);
/// Also throws when a name occurs twice.
FileDict ParseFileDict(std::string_view text);
/// The records before the first line that cannot be taken.
DownloadList ParseDownloadList(std::string_view text);

/// Name, MD5 and size, sorted by name.
std::string LocalListText(FileList files);
/// In the order given, with what a client needs to download each file.
std::string ServerListText(std::span<const FileChecksum> files);
std::string DownloadListText(const DownloadList& downloads);
/// A text in quotes, as the lists and the version documents write it.
std::string JsonString(const std::string& text);

/// Compares sizes and MD5s. Of a name that the server lists twice, the first entry counts.
FileListChanges CompareFileList(const FileDict& local, std::span<const FileChecksum> server);

}  // namespace tarvex::net
