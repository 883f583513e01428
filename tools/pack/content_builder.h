#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "core/util/bytes.h"

namespace tarvex::pack {

struct BuiltFile {
    /// Relative, with "/" between folders.
    std::string path;
    Bytes content;
};

/// Turns text sources into the files that the game reads. The suffix of a file or folder says what becomes of it;
/// sample/content/README.md lists them. The same sources always give the same bytes. An error names its source.
class ContentBuilder {
public:
    using Path = std::filesystem::path;

    /// The key may be empty as long as there is no script.
    explicit ContentBuilder(std::string scriptKey) : scriptKey_(std::move(scriptKey)) {}

    /// What becomes of everything in a folder.
    std::vector<BuiltFile> BuildFolder(const Path& folder) const;

    /// Runs the folder's "main.lua", which may require the files beside it and returns contents by file name.
    std::vector<BuiltFile> Program(const Path& folder) const;

    // One source each, whatever its suffix.
    Bytes Script(const Path& file) const;
    Bytes Picture(const Path& file) const;
    Bytes Texture(const Path& file) const;
    Bytes Sound(const Path& file) const;
    /// The file that is named like the folder is the bundle's main asset.
    Bytes Bundle(const Path& folder) const;
    Bytes Package(const Path& folder) const;
    /// Runs the folder's files, in order of name, as SQL on a new database.
    Bytes Database(const Path& folder) const;

private:
    void Build(const Path& source, std::vector<BuiltFile>& built) const;

    std::string scriptKey_;
};

}  // namespace tarvex::pack
