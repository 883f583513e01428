/*
 * Builds a picture's path from product folder, folder, name and suffix, then gets the picture
 * either from the cache behind AppHost or by reading and decoding the file. Both ways turn down an
 * empty name and a path with a parent segment before they look anything up.
 */
#include "app/assets/loader_utils.h"

#include "app/app_host.h"
#include "app/project_system.h"
#include "core/io/resource.h"
#include "core/log/mistake.h"
#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "ui/core/graphics/image.h"

namespace tarvex::app {
namespace {

constexpr const char* kProductFolder = "/tarvex";

}  // namespace

void LoaderUtils::Describe() {
    using T = LoaderUtils;
    // Default arguments are not part of a function pointer's type, so the suffix is given again
    // for both methods.
    Class<T>("LoaderUtils")
        .Abstract()
        .Constant("IMG_DEFAULT_SUFFIX", std::string(IMG_DEFAULT_SUFFIX))
        .StaticMethod("LoadImage", &T::LoadImage)
        .Defaults(IMG_DEFAULT_SUFFIX)
        .StaticMethod("LoadImageDirect", &T::LoadImageDirect)
        .Defaults(IMG_DEFAULT_SUFFIX);
}

Ref<ui::Image> LoaderUtils::LoadImage(const std::string& path, const std::string& name, const std::string& suffixName) {
    if (name.empty()) return {};
    // "/common/" and "gold" give "/tarvex/common/gold.png"; no slash is added between the parts.
    const std::string relative = kProductFolder + path + name + suffixName;
    Ref<ui::Image> image = HasParentSegment(relative) ? nullptr : AppHost::Instance().CachedImage(relative);
    if (!image) LogMistake("img load fail use default image. path:" + path + ";name:" + name);
    return image;
}

Ref<ui::Image> LoaderUtils::LoadImageDirect(const std::string& path, const std::string& name,
                                            const std::string& suffixName) {
    const std::string relative = kProductFolder + path + name + suffixName;
    if (name.empty() || HasParentSegment(relative)) return {};
    const std::string fullPath = ProjectSystem::GetRootPath() + relative;
    const std::optional<Bytes> file = Resource::LoadData(fullPath);
    // A missing file gives an empty result without the log entry that LoadImage writes.
    return file ? AppHost::Instance().DecodeImage(*file, fullPath) : nullptr;
}

}  // namespace tarvex::app
