/*
 * Tracks live images from construction until their first Dispose or their destruction, whichever
 * comes first.
 */
#include "ui/core/graphics/image.h"

#include <utility>

#include "ui/core/live_instances.h"

namespace tarvex::ui {

Image::Image() {
    LiveInstances<Image>::Add(this, ReferenceCheck);
}

Image::~Image() {
    Image::Dispose();
}

void Image::Dispose() {
    // The flag is set and tested in one step, so repeated calls remove the image only once.
    if (!std::exchange(disposed_, true)) LiveInstances<Image>::Remove(this);
}

int Image::GetImageReference() {
    return LiveInstances<Image>::Count();
}

std::string Image::DumpImageList() {
    return LiveInstances<Image>::Dump([](const Image& image) { return image.name; });
}

}  // namespace tarvex::ui
