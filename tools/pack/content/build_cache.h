#pragma once

#include <filesystem>
#include <functional>
#include <string_view>

#include "core/util/bytes.h"

namespace tarvex::pack {

/// Keeps what slow conversions made, by the content of their sources, so that a build repeats only those whose source
/// has changed. It cannot tell that a conversion itself has changed: whoever rebuilds the tool empties the folder.
class BuildCache {
public:
    /// With no folder, nothing is kept.
    explicit BuildCache(std::filesystem::path folder = {}) : folder_(std::move(folder)) {}

    /// What `convert` makes of a file. `kind` tells apart different conversions of the same content.
    Bytes Get(std::string_view kind, const std::filesystem::path& source, const std::function<Bytes()>& convert) const;

private:
    std::filesystem::path folder_;
};

}  // namespace tarvex::pack
