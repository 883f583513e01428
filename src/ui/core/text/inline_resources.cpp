/*
 * Finds images and projects by file name, first among the lent, then among the loaded, and at last
 * through the loader that the caller passes in. Both kinds share this lookup, and the root is not
 * part of the key.
 */
#include "ui/core/text/inline_resources.h"

#include "core/io/packaged_only.h"
#include "core/text/strings.h"
#include "ui/core/cell/cpj_resource.h"
#include "ui/core/graphics/driver.h"
#include "ui/core/graphics/image.h"

namespace tarvex::ui {

template <class T>
template <class Load>
Ref<T> InlineResources::Shelf<T>::Get(const std::string& file, Load load) {
    if (const Ref<T>* known = lent.Find(file)) return *known;
    if (const Ref<T>* known = loaded.Find(file)) return *known;
    // Must be declared before the call to `load`, so that it is in force throughout.
    const PackagedOnly packagedOnly;
    const Ref<T> resource = load();
    // A failed load is not remembered, so the next request tries again.
    if (resource) loaded.Put(file, resource);
    return resource;
}

template <class T>
void InlineResources::Shelf<T>::DisposeLoaded() {
    for (const auto& [file, resource] : loaded) resource->Dispose();
    // Without this, the next lookup would return a disposed resource.
    loaded.Clear();
}

Ref<Image> InlineResources::LoadImage(const std::string& root, const std::string& file) {
    return images_.Get(
        file, [&] { return HasParentSegment(file) ? Ref<Image>() : Driver::Instance().createImage(root + file); });
}

Ref<CPJResource> InlineResources::LoadProject(const std::string& root, const std::string& file) {
    return projects_.Get(file, [&] {
        // Projects report failure by throwing, images by an empty reference.
        if (HasParentSegment(file)) throw IOException("There is no cell project " + file);
        return CPJResource::CreateResourceFromXML(root + file);
    });
}

void InlineResources::Lend(const std::string& file, const Ref<Image>& image) {
    if (image) images_.lent.Put(file, image);
}

void InlineResources::Lend(const std::string& file, const Ref<CPJResource>& project) {
    if (project) projects_.lent.Put(file, project);
}

void InlineResources::DisposeLoaded() {
    images_.DisposeLoaded();
    projects_.DisposeLoaded();
}

}  // namespace tarvex::ui
