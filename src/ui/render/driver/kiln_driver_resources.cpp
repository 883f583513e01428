// The driver as a loader of bytes, images and bundles.

#include <mutex>

#include "core/io/file.h"
#include "core/io/io_util.h"
#include "core/io/memory_stream.h"
#include "core/io/package/mpq_file_system.h"
#include "core/io/packaged_only.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/log/mistake.h"
#include "core/text/strings.h"
#include "core/util/singleton.h"
#include "platform/device/device.h"
#include "platform/engine/assets/bundle.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/render/texture.h"
#include "ui/render/driver/kiln_driver.h"
#include "ui/render/graphics/kiln_image.h"

namespace tarvex::ui {
namespace {

using device::Device;

// ---- The stores ----

struct Stores {
    // Null until AddFileSystem is called, so each user checks it first.
    Ref<MPQFileSystem> packages;
    std::string testFolder;
};

std::mutex storesMutex;

/// A copy, so that a load on another thread holds no lock.
Stores CurrentStores() {
    const std::lock_guard lock(storesMutex);
    // The copy is made before the guard releases the lock. Its reference keeps the packages alive
    // for a load in progress even if AddFileSystem replaces them meanwhile.
    return Singleton<Stores>::Get();
}

std::optional<std::string> After(std::string_view prefix, const std::string& path) {
    return path.starts_with(prefix) ? std::optional(path.substr(prefix.size())) : std::nullopt;
}

bool IsInPackages(const std::string& key) {
    const Ref<MPQFileSystem> packages = CurrentStores().packages;
    return packages && packages->findEntry(key);
}

/// Empty when there is no test folder, or the path would lead out of it.
std::string InTestFolder(const std::string& path) {
    const std::string folder = CurrentStores().testFolder;
    return folder.empty() || HasParentSegment(path) ? "" : Device::LocalPath(folder + "/" + path);
}

/// A built-in resource is named without suffix and leading slashes; a path without a suffix names none.
template <class T>
Ref<T> LoadFromAsserts(const std::string& path) {
    const size_t start = path.find_first_not_of('/');
    const size_t point = path.rfind('.');
    if (point == std::string::npos) return nullptr;
    // For "/ui/icon.png" start is 1 and point is 8, so the seven characters "ui/icon" are looked
    // up. The check for a point also covers start: a point is not a slash, so some character other
    // than a slash exists and start cannot lie behind it.
    return engine::Resources::Instance().Load<T>(std::string_view(path).substr(start, point - start));
}

std::optional<Bytes> Logged(std::string_view store, const std::string& path, std::optional<Bytes> data) {
    if (data && KilnDriver::IsDebug) {
        Debuger::Log(fmt::format("Load Data From {} : {} -> {} (bytes)", store, path, data->size()));
    }
    return data;
}

std::optional<Bytes> TryLoadFromTest(const std::string& path) {
    const std::string file = InTestFolder(path);
    try {
        return File::Exists(file) ? Logged("Test Path", path, File::ReadAllBytes(file)) : std::nullopt;
    } catch (const IOException&) {
        // The packages may still have it.
        return std::nullopt;
    }
}

std::optional<Bytes> TryLoadFromMPQ(const std::string& key) {
    const Ref<MPQFileSystem> packages = CurrentStores().packages;
    return packages ? Logged("MPQ", key, packages->getData(key)) : std::nullopt;
}

/// Whether a full path leads there.
bool IsOfTestFolder(const std::string& path) {
    const std::string folder = CurrentStores().testFolder;
    // The added slash keeps a neighbour out: with the folder "/data/test", "/data/test/a.png"
    // belongs to it and "/data/test2/a.png" does not.
    return !folder.empty() && !HasParentSegment(path) &&
           Device::LocalPath(path).starts_with(Device::LocalPath(folder) + "/");
}

std::optional<Bytes> LoadFromFileSystem(const std::string& path) {
    // While only packaged data is allowed, a file outside the test folder is reported as missing
    // before the disk is touched.
    if (PackagedOnly::IsActive() && !IsOfTestFolder(path)) return std::nullopt;
    return Logged("Path", path, File::ReadAllBytes(Device::LocalPath(path)));
}

std::optional<Bytes> TryLoadFromFileSystem(const std::string& path) {
    return File::Exists(Device::LocalPath(path)) ? LoadFromFileSystem(path) : std::nullopt;
}

std::optional<Bytes> TryLoadFromAsserts(const std::string& path) {
    const Ref<engine::DataAsset> asset = LoadFromAsserts<engine::DataAsset>(path);
    return asset ? Logged("Kiln Resources", path, asset->Data()) : std::nullopt;
}

// ---- Images ----

/// Empty when the resource is missing; throws when it is broken.
Ref<Image> createImageBase(const std::string& resource) {
    if (resource.starts_with(KilnDriver::PREFIX_FILE) && !Resource::ExistData(resource)) return nullptr;
    if (const std::optional<Bytes> data = Resource::LoadData(resource)) return MakeRef<KilnImage>(*data, resource);
    if (resource.starts_with(KilnDriver::PREFIX_MPQ)) return nullptr;

    const auto texture = LoadFromAsserts<engine::Texture>(After(KilnDriver::PREFIX_RES, resource).value_or(resource));
    return texture ? MakeRef<KilnImage>(texture, resource) : nullptr;
}

std::string ReadError(const std::string& path) {
    return "Resource Read Error : " + path + "\n";
}

Ref<Image> TryCreateImage(const std::string& path) {
    try {
        // A missing image gives null silently, while a broken one is logged and then gives null
        // too, so createImage can go on to its next candidate in both cases.
        return createImageBase(path);
    } catch (const Exception& error) {
        EngineLog::Error(ReadError(path) + error.what());
        return nullptr;
    }
}

std::string Redirected(const KilnDriver::RedirectImagePath& redirect, const std::string& resource) {
    try {
        // An unset redirect leaves the path alone, and so does one that throws, so a failing
        // redirect does not stop the image from loading.
        return redirect ? redirect(resource) : resource;
    } catch (const Exception&) {
        return resource;
    }
}

}  // namespace

void KilnDriver::AddFileSystem(Ref<MPQFileSystem> packages) {
    const std::lock_guard lock(storesMutex);
    Singleton<Stores>::Get().packages = std::move(packages);
}

void KilnDriver::SetTestDataPath(std::string folder) {
    const std::lock_guard lock(storesMutex);
    Singleton<Stores>::Get().testFolder = std::move(folder);
}

std::optional<Bytes> KilnDriver::LoadData(const std::string& path) {
    // A prefix ties the path to one store: if the key is not there, the result is empty and no
    // other store is asked.
    if (const auto key = After(PREFIX_MPQ, path)) return TryLoadFromMPQ(*key);
    if (const auto file = After(PREFIX_FILE, path)) return LoadFromFileSystem(*file);
    if (const auto name = After(PREFIX_RES, path)) return TryLoadFromAsserts(*name);

    // The order is the priority. A file in the test folder hides one of the same path in the
    // packages, which in turn hides one on the disk.
    for (const auto tryLoad : {TryLoadFromTest, TryLoadFromMPQ, TryLoadFromFileSystem, TryLoadFromAsserts}) {
        if (std::optional<Bytes> data = tryLoad(path)) return data;
    }
    if (IsDebug) EngineLog::Warning("Can Not Read Resource : " + path);
    return std::nullopt;
}

bool KilnDriver::ExistData(const std::string& path) {
    if (const auto key = After(PREFIX_MPQ, path)) return IsInPackages(*key);
    if (const auto file = After(PREFIX_FILE, path)) return File::Exists(Device::LocalPath(*file));
    return IsInPackages(path) || File::Exists(InTestFolder(path)) || File::Exists(Device::LocalPath(path));
}

Ref<Image> KilnDriver::createImage(const std::string& resource) {
    const std::string path = Redirected(RedirectImage, resource);
    Ref<Image> image = TryCreateImage(path);
    // If "a.png" was redirected to a container that is missing or broken, the picture itself gets
    // its turn here. The comparison avoids loading and logging the same path twice when nothing
    // was redirected.
    if (!image && path != resource) image = TryCreateImage(resource);
    if (image) return image;

    Assert(false, WithScriptLine(ReadError(path)));
    return OnGetDefaultImg ? OnGetDefaultImg(path) : nullptr;
}

Ref<Image> KilnDriver::createImage(ByteView imageData) {
    try {
        return MakeRef<KilnImage>(imageData, "createImage(byte[])");
    } catch (const Exception& error) {
        EngineLog::Error(std::string("ImageData Read Error ") + error.what());
        return nullptr;
    }
}

Ref<Image> KilnDriver::createImage(Stream& stream) {
    try {
        MemoryStream file;
        // The image is made from a complete block of bytes, so the stream is first read to its end
        // into memory.
        IOUtil::ReadToEnd(stream, file);
        return MakeRef<KilnImage>(file.ToArray(), "createImage(stream)");
    } catch (const Exception& error) {
        EngineLog::Error(std::string("Stream Read Error ") + error.what());
        return nullptr;
    }
}

Ref<Image> KilnDriver::createRGBImage(std::span<const uint32_t> rgba, int width, int height) {
    engine::Picture picture(width, height);
    for (int row = 0; row < height; ++row) {
        // The rows are turned over, since the first row of rgba belongs at the greatest y. With
        // width 2 and height 3, index 0 goes to (0, 2) and index 4, which is row 2, goes to (0,
        // 0). The span must hold width times height values.
        for (int x = 0; x < width; ++x) picture.Set(x, height - 1 - row, At(rgba, row * width + x));
    }
    return MakeRef<KilnImage>(MakeRef<engine::Texture>(std::move(picture)),
                              fmt::format("createRGBImage({},{})", width, height));
}

Ref<engine::Bundle> KilnDriver::LoadAssetBundleImmediate(const std::string& path) {
    std::optional<Bytes> data = LoadData(path);
    try {
        // The bytes are moved into the bundle, so data must not be used after this.
        return data ? engine::Bundle::FromMemory(std::move(*data), path) : nullptr;
    } catch (const Exception& error) {
        Assert(false, "LoadAssetBundleImmediate : Error " + path + "\n" + error.what());
        return nullptr;
    }
}

Ref<engine::Deferred<engine::Bundle>> KilnDriver::LoadAssetBundle(const std::string& path) {
    // This caller has no use for the size, so the local only satisfies the other overload.
    int size = 0;
    return LoadAssetBundle(path, size);
}

Ref<engine::Deferred<engine::Bundle>> KilnDriver::LoadAssetBundle(const std::string& path, int& size) {
    std::optional<Bytes> data = LoadData(path);
    // The size has to be taken before the bytes are moved away in the next statement. It is 0 when
    // nothing was loaded.
    size = data ? static_cast<int>(data->size()) : 0;
    return data ? engine::Bundle::FromMemoryLater(std::move(*data), path) : nullptr;
}

}  // namespace tarvex::ui
