/*
 * Finds and makes the built-in assets from a list of files and a table of functions that code
 * provides. Match offers the paths that fit a name, Read fetches bytes and Make builds the asset,
 * all as overrides for AssetStore. The list is a snapshot: a file added later is not found until
 * SetFolder runs again.
 */
#include "platform/engine/assets/resources.h"

#include <algorithm>
#include <filesystem>

#include "core/io/file.h"
#include "core/util/singleton.h"

namespace tarvex::engine {

Resources& Resources::Instance() {
    return Singleton<Resources>::Get();
}

void Resources::SetFolder(const std::string& folder) {
    folder_ = folder;
    files_.clear();
    // The same relative path may mean another file in the new folder. Provided assets stay on
    // offer.
    ForgetLoaded();
    if (!std::filesystem::is_directory(folder)) return;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.is_regular_file()) files_.push_back(entry.path().lexically_relative(folder).generic_string());
    }
    std::ranges::sort(files_);
}

void Resources::Provide(const std::string& path, std::function<Ref<Asset>()> make) {
    provided_[path] = std::move(make);
}

std::vector<Ref<Asset>> Resources::LoadAll(const std::string& folder) {
    std::vector<Ref<Asset>> assets;
    for (const std::string& path : files_) {
        // The slash keeps "ui" from also matching "ui2/a.png".
        if (path.starts_with(folder + "/")) assets.push_back(LoadPath(path));
    }
    return assets;
}

std::vector<std::string> Resources::Match(std::string_view name) const {
    std::vector<std::string> paths;
    for (const auto& [path, make] : provided_) {
        if (IsNameOf(name, path)) paths.push_back(path);
    }
    for (const std::string& path : files_) {
        if (IsNameOf(name, path)) paths.push_back(path);
    }
    return paths;
}

Bytes Resources::Read(const std::string& path) const {
    return File::ReadAllBytes(folder_ + "/" + path);
}

Ref<Asset> Resources::Make(const std::string& path) {
    const auto provided = provided_.find(path);
    return provided == provided_.end() ? AssetStore::Make(path) : provided->second();
}

}  // namespace tarvex::engine
