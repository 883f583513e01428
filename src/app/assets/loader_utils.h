#pragma once

#include <string>

#include "core/util/ref.h"

namespace tarvex::ui {
class Image;
}

namespace tarvex::app {

/// Icons and pictures of the UI resources, by folder (with its slashes, as "/common/") and name. The result is empty
/// when there is none; a name that leads out of its folder counts as missing. Frame thread only.
class LoaderUtils {
public:
    static constexpr const char* IMG_DEFAULT_SUFFIX = ".png";

    static void Describe();

    /// From the layout manager's cache, which keeps it.
    static Ref<ui::Image> LoadImage(const std::string& path, const std::string& name,
                                    const std::string& suffixName = IMG_DEFAULT_SUFFIX);
    /// Read and decoded anew; the caller disposes it.
    static Ref<ui::Image> LoadImageDirect(const std::string& path, const std::string& name,
                                          const std::string& suffixName = IMG_DEFAULT_SUFFIX);
};

}  // namespace tarvex::app
