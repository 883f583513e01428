/*
 * Keeps a loaded cell project together: the loader with its sets, an atlas for each image set, and
 * the sprites requested so far. Atlases are made at once in the constructor, while a sprite is
 * built from its set and atlas on first request and then reused.
 */
#include "ui/core/cell/cpj_resource.h"

#include <utility>

#include "core/log/engine_log.h"
#include "ui/core/cell/cpj_atlas.h"
#include "ui/core/cell/cpj_loader_xml.h"
#include "ui/core/cell/sprite_meta.h"

namespace tarvex::ui {

CPJResource::CPJResource(Ref<CPJLoader> loader) : loader_(std::move(loader)) {
    for (const auto& [name, set] : loader_->ImgTable) images_.Put(name, CPJAtlas::Create(set, *loader_));
}

Ref<CPJResource> CPJResource::CreateResourceFromXML(const std::string& xmlFile) {
    return MakeRef<CPJResource>(MakeRef<CPJLoaderXML>(xmlFile));
}

Ref<CPJAtlas> CPJResource::GetAtlas(const std::string& key) const {
    const Ref<CPJAtlas> atlas = images_.Get(key);
    if (!atlas) EngineLog::Warning("A cell project has no image set \"" + key + '"');
    return atlas;
}

Ref<ImagesSet> CPJResource::GetSetImages(const std::string& key) const {
    return loader_ ? loader_->ImgTable.Get(key) : Ref<ImagesSet>();
}

Ref<CSpriteMeta> CPJResource::GetSpriteMeta(const std::string& key) {
    if (const Ref<CSpriteMeta>* known = sprites_.Find(key)) return *known;
    const Ref<SpriteSet> set = loader_ ? loader_->SprTable.Get(key) : Ref<SpriteSet>();
    if (!set) EngineLog::Warning("A cell project has no sprite \"" + key + '"');
    const Ref<CPJAtlas> atlas = set ? GetAtlas(set->ImagesName) : Ref<CPJAtlas>();
    // Only a finished sprite is stored, so a failed request is looked up, and logged, again next
    // time.
    return atlas ? sprites_.Add(key, MakeRef<CSpriteMeta>(set, atlas)) : Ref<CSpriteMeta>();
}

void CPJResource::Dispose() {
    // Clearing the map only drops references, and sprites or callers may hold others, so each
    // atlas is told to release its images first.
    for (const auto& [name, atlas] : images_) atlas->Dispose();
    images_.Clear();
    sprites_.Clear();
    if (loader_) std::exchange(loader_, {})->Dispose();
}

}  // namespace tarvex::ui
