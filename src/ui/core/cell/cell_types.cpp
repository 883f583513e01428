#include "core/reflection/describe.h"
#include "ui/core/cell/cpj_atlas.h"
#include "ui/core/cell/cpj_loader.h"
#include "ui/core/cell/cpj_resource.h"
#include "ui/core/cell/sprite_meta.h"

namespace tarvex::ui {
namespace {

void DescribeResource() {
    using T = CPJResource;
    Class<T>("CommonUI.Cell.CPJResource")
        .Constructor<Ref<CPJLoader>>()
        .Property("Loader", &T::Loader)
        .Method("GetAtlas", &T::GetAtlas)
        .Method("GetSetImages", &T::GetSetImages)
        .Method("GetSpriteMeta", &T::GetSpriteMeta)
        .Method("Dispose", &T::Dispose)
        .StaticMethod("CreateResourceFromXML", &T::CreateResourceFromXML);
}

}  // namespace

void DescribeCells() {
    DescribeResource();
    // Scripts only pass these on, mostly to skins.
    Class<CPJLoader>("CommonUI.Cell.CPJLoader");
    Class<CPJAtlas>("CommonUI.Cell.CPJAtlas");
    Class<ImagesSet>("CommonUI.Cell.ImagesSet");
    Class<CSpriteMeta>("CommonUI.Cell.Game.CSpriteMeta");
}

}  // namespace tarvex::ui
