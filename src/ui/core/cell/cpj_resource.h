#pragma once

#include <string>

#include "core/reflection/object.h"
#include "core/util/hash_map.h"
#include "core/util/ref.h"

namespace tarvex::ui {

class CPJAtlas;
class CPJLoader;
class CSpriteMeta;
struct ImagesSet;

/// A loaded cell project: an atlas for each image set, and sprite definitions built on first request. Look-ups log an
/// unknown name and give nothing. Atlases and sprites that outlive `Dispose` stay safe to use and draw nothing.
class CPJResource : public Object {
public:
    /// Loads every image of the project.
    explicit CPJResource(Ref<CPJLoader> loader);
    /// Throws when the file is missing or malformed.
    static Ref<CPJResource> CreateResourceFromXML(const std::string& xmlFile);

    /// Empty after `Dispose`.
    const Ref<CPJLoader>& Loader() const { return loader_; }
    Ref<CPJAtlas> GetAtlas(const std::string& key) const;
    Ref<ImagesSet> GetSetImages(const std::string& key) const;
    Ref<CSpriteMeta> GetSpriteMeta(const std::string& key);

    void Dispose();

private:
    Ref<CPJLoader> loader_;
    HashMap<std::string, Ref<CPJAtlas>> images_;
    HashMap<std::string, Ref<CSpriteMeta>> sprites_;
};

}  // namespace tarvex::ui
