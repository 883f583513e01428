#include "net/download/package/mpq_resource_loader.h"

#include "core/io/file.h"
#include "core/io/package/mpq_file_system.h"

namespace tarvex::net {

std::optional<Bytes> MPQResourceLoader::LoadData(const std::string& path) {
    if (path.starts_with(PREFIX_MPQ)) return TryLoadFromMPQ(path.substr(PREFIX_MPQ.size()));
    if (path.starts_with(PREFIX_FILE)) return TryLoadFromFileSystem(path.substr(PREFIX_FILE.size()));
    if (path.starts_with(PREFIX_RES)) return std::nullopt;
    if (ExistWithMPQ(path)) return TryLoadFromMPQ(path);
    return File::Exists(path) ? TryLoadFromFileSystem(path) : std::nullopt;
}

bool MPQResourceLoader::ExistData(const std::string& path) {
    if (path.starts_with(PREFIX_MPQ)) return ExistWithMPQ(path.substr(PREFIX_MPQ.size()));
    if (path.starts_with(PREFIX_FILE)) return ExistWithFileSystem(path.substr(PREFIX_FILE.size()));
    return !path.starts_with(PREFIX_RES) && (ExistWithMPQ(path) || File::Exists(path));
}

std::optional<Bytes> MPQResourceLoader::TryLoadFromFileSystem(const std::string& path) const {
    if (File::Exists(path)) return File::ReadAllBytes(path);
    try {
        return File::ReadAllBytes(root_ + "/" + path);
    } catch (const IOException&) {
        return std::nullopt;
    }
}

bool MPQResourceLoader::ExistWithFileSystem(const std::string& path) const {
    return File::Exists(path) || File::Exists(root_ + "/" + path);
}

std::optional<Bytes> MPQResourceLoader::TryLoadFromMPQ(const std::string& key) const {
    return fileSystem_ ? fileSystem_->getData(key) : std::nullopt;
}

bool MPQResourceLoader::ExistWithMPQ(const std::string& key) const {
    return fileSystem_ && fileSystem_->findEntry(key);
}

}  // namespace tarvex::net
