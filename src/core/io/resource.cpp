/*
 * Passes each request for a resource to the installed loader, at first one that reads plain files.
 * The loader and the root are shared by the whole process; each is copied out under the lock and
 * used after it is released, so a slow load holds up nobody who changes them.
 */
#include "core/io/resource.h"

#include <algorithm>
#include <mutex>

#include "core/io/file.h"
#include "core/text/unicode.h"
#include "core/util/error.h"

namespace tarvex {

namespace {

/// The lock covers only the two settings, never a load.
struct Settings {
    std::mutex mutex;
    // Must be the constructor without a root: the other calls SetRoot, which would enter Shared()
    // again while its static is still being initialised.
    Ref<IResourceLoader> loader = MakeRef<DefaultResourceLoader>();
    std::string root = ".";
};

Settings& Shared() {
    static Settings settings;
    return settings;
}

Ref<IResourceLoader> CurrentLoader() {
    // The returned Ref keeps the loader alive through a load, even if SetLoader replaces it
    // meanwhile.
    const std::lock_guard lock(Shared().mutex);
    return Shared().loader;
}

std::string UnderRoot(const std::string& path) {
    const std::lock_guard lock(Shared().mutex);
    return Shared().root + "/" + path;
}

}  // namespace

void DefaultResourceLoader::SetRoot(std::string root) {
    const std::lock_guard lock(Shared().mutex);
    Shared().root = std::move(root);
}

std::optional<Bytes> DefaultResourceLoader::LoadData(const std::string& path) {
    // An error while reading a file found here reaches the caller; only under the root does an
    // IOException count as missing.
    if (File::Exists(path)) return File::ReadAllBytes(path);
    try {
        return File::ReadAllBytes(UnderRoot(path));
    } catch (const IOException&) {
        return std::nullopt;
    }
}

bool DefaultResourceLoader::ExistData(const std::string& path) {
    return File::Exists(path) || File::Exists(UnderRoot(path));
}

void Resource::SetLoader(Ref<IResourceLoader> loader) {
    // CurrentLoader's result is used without a null test, so null must not be stored.
    if (!loader) loader = MakeRef<DefaultResourceLoader>();
    const std::lock_guard lock(Shared().mutex);
    // Swapped, so that the old loader is destroyed outside the lock.
    std::swap(Shared().loader, loader);
}

std::optional<Bytes> Resource::LoadData(const std::string& path) {
    return CurrentLoader()->LoadData(path);
}

bool Resource::ExistData(const std::string& path) {
    return CurrentLoader()->ExistData(path);
}

std::optional<std::string> Resource::LoadAllText(const std::string& path) {
    const std::optional<Bytes> bytes = LoadData(path);
    // Keeps a missing resource apart from an empty one, which gives an empty text.
    if (!bytes) return std::nullopt;
    return RepairUtf8(AsText(*bytes));
}

std::string Resource::FormatPath(std::string path) {
    std::ranges::replace(path, '\\', '/');
    return path;
}

}  // namespace tarvex
