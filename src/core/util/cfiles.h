#pragma once

#include <filesystem>
#include <functional>
#include <vector>

#include "core/util/atomics.h"

/// Folders on disk. Every failure is an `IOException` that names the path.
namespace tarvex::CFiles {

using Path = std::filesystem::path;

/// Sets `ignore` for a file that is not to be copied.
using Filter = std::function<void(const Path& file, bool& ignore)>;

/// What lies directly in a folder, each kind sorted by name so that every machine sees the same order.
struct Listing {
    std::vector<Path> files;
    std::vector<Path> folders;
};
Listing List(const Path& dir);

/// Every file below `dir`: a folder's own files, then those of each sub-folder.
std::vector<Path> listAllFiles(const Path& dir);
/// Creates whatever is missing of the path.
void createDir(const Path& dir);
/// Creates the folders that will hold `file`, not the file itself.
void createFile(const Path& file);
/// Compares the absolute paths as texts.
bool fileEquals(const Path& a, const Path& b);

void FileCopy(const Path& srcFile, const Path& dstFile, bool overwrite);
/// Never overwrites. `progress` counts every file met, copied or ignored.
void DirectoryCopy(const Path& sourceDirName, const Path& destDirName, bool copySubDirs, const Filter& filter = {},
                   AtomicInteger* progress = nullptr);

}  // namespace tarvex::CFiles
