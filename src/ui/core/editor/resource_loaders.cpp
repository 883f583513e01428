/*
 * Loads an image or a cell project on the first request and hands out the same one until Dispose,
 * ignoring the path of later requests.
 */
#include "ui/core/editor/resource_loaders.h"

#include "ui/core/cell/cpj_resource.h"
#include "ui/core/graphics/driver.h"
#include "ui/core/graphics/image.h"

namespace tarvex::ui {

Ref<Image> ImageLoader::GetImage(const std::string& filePath) {
    if (!image_) image_ = Driver::Instance().createImage(filePath);
    return image_;
}

void ImageLoader::Dispose() {
    // The member is emptied before the resource is disposed, so a later request loads afresh.
    if (image_) std::exchange(image_, {})->Dispose();
}

Ref<CPJResource> AtlasLoader::GetAtlasResource(const std::string& filePath) {
    if (!project_) project_ = CPJResource::CreateResourceFromXML(filePath);
    return project_;
}

void AtlasLoader::Dispose() {
    if (project_) std::exchange(project_, {})->Dispose();
}

}  // namespace tarvex::ui
