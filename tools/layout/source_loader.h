#pragma once

#include <filesystem>
#include <map>

#include "content_builder.h"
#include "core/io/resource.h"

namespace tarvex::layout {

/// Stands in for a built package: it builds each resource from the package's sources when it is first asked for.
/// Layouts come as previews.
class SourceLoader final : public IResourceLoader {
public:
    using Path = std::filesystem::path;

    SourceLoader(Path package, const Path& cacheFolder)
        : package_(std::move(package)), builder_({.previewLayouts = true, .cache = pack::BuildCache(cacheFolder)}) {}

    std::optional<Bytes> LoadData(const std::string& path) override;
    bool ExistData(const std::string& path) override { return LoadData(path).has_value(); }

private:
    /// The sources that might make a file, nearest first: its namesakes, and the programs in every folder above it.
    std::vector<Path> CandidatesFor(const Path& file) const;
    const std::vector<pack::BuiltFile>& Built(const Path& source);

    Path package_;
    pack::ContentBuilder builder_;
    std::map<Path, std::vector<pack::BuiltFile>> builtBySource_;
};

}  // namespace tarvex::layout
