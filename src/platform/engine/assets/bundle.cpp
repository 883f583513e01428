/*
 * Serves the files inside one block of bytes as assets. The constructor reads the index, Match
 * turns a name into paths from it, and Read cuts out the content of a file when the base class has
 * to load it. Because that happens on demand, the whole block stays in memory until Unload or the
 * end of the bundle.
 */
#include "platform/engine/assets/bundle.h"

#include <algorithm>

#include "core/io/file.h"

namespace tarvex::engine {

Ref<Bundle> Bundle::FromMemory(Bytes bytes, std::string name) {
    return MakeRef<Bundle>(std::move(bytes), std::move(name));
}

Ref<Bundle> Bundle::FromFile(const std::string& path) {
    return FromMemory(File::ReadAllBytes(path), path);
}

Ref<Deferred<Bundle>> Bundle::FromMemoryLater(Bytes bytes, std::string name) {
    // The function gives its bytes away, so it can make the bundle only once.
    return MakeRef<Deferred<Bundle>>(
        [bytes = std::move(bytes), name = std::move(name)]() mutable { return FromMemory(std::move(bytes), name); });
}

Ref<Deferred<Bundle>> Bundle::FromFileLater(std::string path) {
    return MakeRef<Deferred<Bundle>>([path = std::move(path)] { return FromFile(path); });
}

Bundle::Bundle(Bytes bytes, std::string name) : name_(std::move(name)), bytes_(std::move(bytes)) {
    try {
        entries_ = ReadBundleIndex(bytes_);
    } catch (const Exception& error) {
        throw IOException("Cannot open " + name_ + ": " + error.what());
    }
}

std::vector<std::string> Bundle::Paths() const {
    std::vector<std::string> paths;
    for (const BundleEntry& entry : entries_) paths.push_back(entry.path);
    return paths;
}

Ref<Asset> Bundle::MainAsset() {
    return entries_.empty() ? nullptr : LoadPath(entries_.front().path);
}

Ref<Deferred<Asset>> Bundle::LoadLater(std::string name, AssetFilter accepts) {
    // The function holds a reference to the bundle, which keeps it alive for a load that comes
    // after the caller has let go.
    return MakeRef<Deferred<Asset>>([self = RefTo(this), name = std::move(name), accepts = std::move(accepts)] {
        return self->Load(name, accepts);
    });
}

void Bundle::Unload() {
    entries_.clear();
    bytes_ = Bytes();
    ForgetLoaded();
}

std::vector<std::string> Bundle::Match(std::string_view name) const {
    std::vector<std::string> byPath, byFileName;
    for (const BundleEntry& entry : entries_) {
        // Without a slash rfind gives npos, and adding 1 wraps it to 0, so the whole path is the
        // file name.
        const std::string_view fileName = std::string_view(entry.path).substr(entry.path.rfind('/') + 1);
        if (IsNameOf(name, entry.path)) {
            byPath.push_back(entry.path);
        } else if (IsNameOf(name, fileName)) {
            byFileName.push_back(entry.path);
        }
    }
    // A match by path beats one by file name: "icon" tries "icon.png" before "ui/icon.png",
    // whatever their order in the bundle.
    byPath.insert(byPath.end(), byFileName.begin(), byFileName.end());
    return byPath;
}

Bytes Bundle::Read(const std::string& path) const {
    // Needs a path from the index, such as Match and MainAsset pass on.
    const BundleEntry& entry = *std::ranges::find(entries_, path, &BundleEntry::path);
    const ByteView content = ByteView(bytes_).subspan(entry.offset, entry.size);
    return {content.begin(), content.end()};
}

}  // namespace tarvex::engine
