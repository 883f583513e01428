#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/util/bytes.h"

namespace tarvex::pack {

struct BuiltFile {
    /// Relative, with "/" between folders.
    std::string path;
    Bytes content;
};

/// Keeps what slow conversions made, by the content of their sources, so that a build repeats only those whose source
/// has changed. It cannot tell that a conversion itself has changed: whoever rebuilds the tool empties the folder.
class BuildCache {
public:
    /// With no folder, nothing is kept.
    explicit BuildCache(std::filesystem::path folder = {}) : folder_(std::move(folder)) {}

    /// What `convert` makes of a file. `kind` tells apart different conversions of the same content.
    Bytes Get(std::string_view kind, const std::filesystem::path& source, const std::function<Bytes()>& convert) const;

    /// What was last kept under this name, unless one of its sources has changed since.
    std::optional<std::vector<BuiltFile>> Find(const std::string& name) const;
    void Keep(const std::string& name, const std::vector<std::filesystem::path>& sources,
              const std::vector<BuiltFile>& files) const;

private:
    std::filesystem::path EntryFor(const std::string& name) const;

    std::filesystem::path folder_;
};

}  // namespace tarvex::pack
