/*
 * Swaps the loader behind `Resource` for a map of texts that the test fills through operator[],
 * and takes it out again at the end.
 */
#pragma once

#include <map>
#include <string>

#include "core/io/resource.h"

namespace tarvex::ui {

/// While it lives, `Resource` reads these texts and nothing else.
class MemoryFiles {
public:
    MemoryFiles() { Resource::SetLoader(loader_); }
    ~MemoryFiles() { Resource::SetLoader({}); }

    // Merely naming a path creates an empty file there, which then exists for `Resource`.
    std::string& operator[](const std::string& path) { return loader_->files[path]; }

private:
    struct Loader : IResourceLoader {
        std::map<std::string, std::string> files;

        bool ExistData(const std::string& path) override { return files.contains(path); }
        std::optional<Bytes> LoadData(const std::string& path) override {
            // Checked first, since the map's operator[] would add the missing path.
            if (!ExistData(path)) return std::nullopt;
            return Bytes(files[path].begin(), files[path].end());
        }
    };

    Ref<Loader> loader_ = MakeRef<Loader>();
};

}  // namespace tarvex::ui
