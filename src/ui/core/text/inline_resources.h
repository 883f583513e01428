#pragma once

#include <string>

#include "core/util/hash_map.h"
#include "core/util/ref.h"

namespace tarvex::ui {

class CPJResource;
class Image;

/// The images and cell projects that rich text names, each loaded once. Other players write such text, so a name that
/// climbs out of its root counts as missing. What is lent wins over what was loaded, and is never disposed here.
class InlineResources {
public:
    /// Empty for a missing image.
    Ref<Image> LoadImage(const std::string& root, const std::string& file);
    /// Throws for a missing or malformed project.
    Ref<CPJResource> LoadProject(const std::string& root, const std::string& file);

    /// An empty resource is ignored.
    void Lend(const std::string& file, const Ref<Image>& image);
    void Lend(const std::string& file, const Ref<CPJResource>& project);

    void DisposeLoaded();

private:
    template <class T>
    struct Shelf {
        HashMap<std::string, Ref<T>> lent, loaded;

        template <class Load>
        Ref<T> Get(const std::string& file, Load load);
        void DisposeLoaded();
    };

    Shelf<Image> images_;
    Shelf<CPJResource> projects_;
};

}  // namespace tarvex::ui
