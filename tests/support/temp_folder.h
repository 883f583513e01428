#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>
#include <string_view>

#include "core/io/file.h"
#include "core/util/error.h"

namespace tarvex::test {

/// A new empty folder, removed with all it holds when this ends.
class TempFolder {
public:
    TempFolder() : path_(std::filesystem::temp_directory_path() / "tarvex-XXXXXX") {
        if (!mkdtemp(path_.data())) throw IOException("Can not create " + path_);
    }
    TempFolder(const TempFolder&) = delete;
    TempFolder& operator=(const TempFolder&) = delete;
    ~TempFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(path_, ignored);
    }

    const std::string& Path() const { return path_; }
    std::string Path(std::string_view name) const { return path_ + "/" + std::string(name); }

    /// Writes a file, with the folders that lead to it, and returns its path.
    std::string Write(std::string_view name, ByteView content) const {
        File::WriteAllBytes(Path(name), content);
        return Path(name);
    }
    std::string Write(std::string_view name, std::string_view content) const { return Write(name, AsBytes(content)); }
    std::string Read(std::string_view name) const { return File::ReadAllText(Path(name)); }

private:
    std::string path_;
};

}  // namespace tarvex::test
