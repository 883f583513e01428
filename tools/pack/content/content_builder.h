#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "build_cache.h"
#include "core/util/bytes.h"

namespace tarvex {
class Stream;
}

namespace tarvex::pack {

struct BuildSettings {
    /// May be empty as long as there is no script.
    std::string scriptKey{};
    /// Layouts show their samples in place of what the game's code fills in.
    bool previewLayouts = false;
    /// Packages and bundles stay folders.
    bool loose = false;
    /// Of what packages hold, in seconds since 1970.
    std::int64_t date = 0;
    /// A free file name, where the contents of a package wait until all are made. If empty, they wait in memory.
    std::string packageDraft{};
    BuildCache cache{};
};

/// Turns text sources into the files that the game reads. The suffix of a file or folder says what becomes of it;
/// sample/content/README.md lists them. The same sources always give the same bytes. An error names its source.
class ContentBuilder {
public:
    using Path = std::filesystem::path;

    /// Is given each file as soon as it is made: its path, and what writes its content.
    using Take = std::function<void(const std::string& path, const std::function<void(Stream&)>& write)>;

    explicit ContentBuilder(BuildSettings settings) : settings_(std::move(settings)) {}

    /// What becomes of everything in a folder.
    void BuildFolder(const Path& folder, const Take& take) const;
    /// What becomes of one file or folder, with paths from the folder that holds it.
    void Build(const Path& source, const Take& take) const;
    /// Keeps what is made in memory.
    static Take Into(std::vector<BuiltFile>& files);

    /// Runs the folder's "main.lua", which may require the files beside it and returns contents by path. Those are
    /// sources in their turn, as if they lay in the place of the folder.
    std::vector<BuiltFile> Program(const Path& folder) const;

    // One source each, whatever its suffix.
    /// Hands the source to the layout kit, which it finds as "kit/build.inc.lua" in a folder above.
    Bytes Layout(const Path& file) const;
    Bytes Script(const Path& file) const;
    Bytes Picture(const Path& file) const;
    Bytes Texture(const Path& file) const;
    Bytes Sound(const Path& file) const;
    Bytes List(const Path& file) const;
    Bytes Text(const Path& file) const;
    Bytes Xml(const Path& file) const;
    Bytes Json(const Path& file) const;
    /// The folder's pictures, in order of name, at 15 frames a second.
    Bytes Movie(const Path& folder) const;
    /// The file that is named like the folder is the bundle's main asset.
    Bytes Bundle(const Path& folder) const;
    /// Runs the folder's files, in order of name, as SQL on a new database.
    Bytes Database(const Path& folder) const;

private:
    void WritePackage(const Path& folder, Stream& output) const;

    BuildSettings settings_;
};

}  // namespace tarvex::pack
