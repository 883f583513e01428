#include "build_cache.h"

#include <fmt/format.h>
#include <unistd.h>

#include "core/io/file.h"
#include "core/util/cmd5.h"

namespace tarvex::pack {

Bytes BuildCache::Get(std::string_view kind, const std::filesystem::path& source,
                      const std::function<Bytes()>& convert) const {
    if (folder_.empty()) return convert();
    const std::string entry = folder_ / fmt::format("{}.{}", CMD5::CalculateFileMD5(source), kind);
    if (std::filesystem::exists(entry)) return File::ReadAllBytes(entry);

    Bytes made = convert();
    // An entry appears whole or not at all, even if builds run side by side or one is interrupted.
    const std::string draft = fmt::format("{}.{}", entry, getpid());
    File::WriteAllBytes(draft, made);
    std::filesystem::rename(draft, entry);
    return made;
}

}  // namespace tarvex::pack
