/*
 * Lists, creates and copies folders, turning the error codes of the filesystem library into
 * exceptions through Check. List is the base: the recursive listing and the recursive copy both
 * walk the sorted order it returns. Copying creates missing target folders first, and a failure
 * part-way leaves in place what was already copied.
 */
#include "core/util/cfiles.h"

#include <algorithm>

#include <fmt/core.h>

#include "core/util/error.h"

namespace tarvex::CFiles {
namespace {

namespace fs = std::filesystem;

void Check(const std::error_code& error, std::string_view action, const Path& path) {
    if (error) throw IOException(fmt::format("Cannot {} {}: {}", action, path.string(), error.message()));
}

void AppendAllFiles(std::vector<Path>& list, const Path& dir) {
    const Listing listing = List(dir);
    list.insert(list.end(), listing.files.begin(), listing.files.end());
    // Depth first: everything below one folder comes before the next folder's files.
    for (const Path& folder : listing.folders) AppendAllFiles(list, folder);
}

}  // namespace

Listing List(const Path& dir) {
    Listing listing;
    std::error_code error;
    // A failed open or step turns the iterator into the end iterator, so the loop stops and the
    // error is still there for the check below. A partial listing is thus thrown away, not
    // returned.
    for (fs::directory_iterator entry(dir, error); entry != fs::directory_iterator(); entry.increment(error)) {
        // What cannot be examined counts as a file, so that whoever opens it learns why.
        std::error_code unknownKind;
        (entry->is_directory(unknownKind) ? listing.folders : listing.files).push_back(entry->path());
    }
    Check(error, "list", dir);
    std::ranges::sort(listing.files);
    std::ranges::sort(listing.folders);
    return listing;
}

std::vector<Path> listAllFiles(const Path& dir) {
    std::vector<Path> list;
    AppendAllFiles(list, dir);
    return list;
}

void createDir(const Path& dir) {
    std::error_code error;
    fs::create_directories(dir, error);
    Check(error, "create the folder", dir);
}

void createFile(const Path& file) {
    // A bare file name has no parent, and there is no folder to create for it.
    if (file.has_parent_path()) createDir(file.parent_path());
}

bool fileEquals(const Path& a, const Path& b) {
    // Removes "." and ".." by text, so "a/../b" equals "b". Links are not followed, and neither
    // file has to exist.
    return fs::absolute(a).lexically_normal() == fs::absolute(b).lexically_normal();
}

void FileCopy(const Path& srcFile, const Path& dstFile, bool overwrite) {
    createFile(dstFile);
    std::error_code error;
    // Without overwrite, an existing target is reported as an error rather than skipped.
    fs::copy_file(srcFile, dstFile, overwrite ? fs::copy_options::overwrite_existing : fs::copy_options::none, error);
    Check(error, "copy " + srcFile.string() + " to", dstFile);
}

void DirectoryCopy(const Path& sourceDirName, const Path& destDirName, bool copySubDirs, const Filter& filter,
                   AtomicInteger* progress) {
    if (std::error_code error; !fs::is_directory(sourceDirName, error)) {
        throw IOException("Source directory does not exist or could not be found: " + sourceDirName.string());
    }
    // Listed before the target is created, so that a new target directly inside the source is not
    // copied into itself.
    const Listing listing = List(sourceDirName);
    createDir(destDirName);
    for (const Path& file : listing.files) {
        bool ignore = false;
        if (filter) filter(file, ignore);
        if (!ignore) FileCopy(file, destDirName / file.filename(), false);
        // Counted after the copy: a file whose copy throws is not counted.
        if (progress) progress->IncrementAndGet();
    }
    if (!copySubDirs) return;
    // The filter sees files only, so a sub-folder is created even if all its files are ignored.
    for (const Path& folder : listing.folders)
        DirectoryCopy(folder, destDirName / folder.filename(), true, filter, progress);
}

}  // namespace tarvex::CFiles
