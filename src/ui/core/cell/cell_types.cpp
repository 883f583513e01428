/*
 * Describes the cell classes to the reflection layer, which gives scripts their access to them.
 * DescribeCells is the entry point and calls one helper for each group of types. The strings are
 * the names scripts see, so they can differ from the C++ names, and changing one breaks the
 * scripts that use it.
 */
#include "core/reflection/describe_fields.h"
#include "core/reflection/describe_members.h"
#include "ui/core/cell/cpj_atlas.h"
#include "ui/core/cell/cpj_loader.h"
#include "ui/core/cell/cpj_resource.h"
#include "ui/core/cell/sprite_meta.h"

namespace tarvex::ui {
namespace {

void DescribeResource() {
    using T = CPJResource;
    // The string carries a namespace of its own, unrelated to tarvex::ui.
    Class<T>("CommonUI.Cell.CPJResource")
        .Constructor<Ref<CPJLoader>>()
        .Property("Loader", &T::Loader)
        .Method("GetAtlas", &T::GetAtlas)
        .Method("GetSetImages", &T::GetSetImages)
        .Method("GetSpriteMeta", &T::GetSpriteMeta)
        .Method("Dispose", &T::Dispose)
        .StaticMethod("CreateResourceFromXML", &T::CreateResourceFromXML);
}

// What is not listed stays out of the description: the clip accessors of ImagesSet are there, but
// its SplitSize is not.
void DescribeSets() {
    Class<CPJLoader>("CommonUI.Cell.CPJLoader")
        TARVEX_GETTERS(CPJLoader, DefaultImageName, DefaultSpriteName, DefaultMapName, DefaultWorldName);
    Class<ImagesSet>("CommonUI.Cell.ImagesSet")
        TARVEX_METHODS(ImagesSet, getIndex, getName, getCount, getClipX, getClipY, getClipW, getClipH, getClipKey);
    Class<SpriteSet>("CommonUI.Cell.SpriteSet")
        TARVEX_METHODS(SpriteSet, getIndex, getName, getPartImageIndex, getPartTrans, getPartX, getPartY);
}

void DescribeBox() {
    using T = CCD;
    using enum T::CDType;
    // The plus sign is the .NET notation for a nested type, here CDType within CCD.
    Enum<T::CDType>("CommonUI.Cell.Game.CCD+CDType",
                    {{"CD_TYPE_RECT", CD_TYPE_RECT}, {"CD_TYPE_LINE", CD_TYPE_LINE}, {"CD_TYPE_POINT", CD_TYPE_POINT}});
    TARVEX_WITH_FIELDS((Class<T>("CommonUI.Cell.Game.CCD")), T, Type, Mask, X1, Y1, X2, Y2)
    TARVEX_GETTERS(T, Width, Height, MedianX, MedianY)
        .StaticMethod("CreateCDRect", &T::CreateCDRect)
        .StaticMethod("CreateCDRect_2Point", &T::CreateCDRect_2Point)
        .StaticMethod("CreateCDLine", &T::CreateCDLine);
}

void DescribeSprite() {
    using T = CSpriteMeta;
    // getVisibleBounds is registered three times under one name, for no, one and two int
    // arguments. Overload picks the function by its parameters, because the address of an
    // overloaded name alone is ambiguous.
    Class<T>("CommonUI.Cell.Game.CSpriteMeta") TARVEX_GETTERS(T, Data, Atlas)
        TARVEX_METHODS(T, getAnimateCount, getFrameCount, getAnimateName, getAnimateIndex, getFrameImageCount,
                       getFrameImageX, getFrameImageY, getFrameImageWidth, getFrameImageHeight, getFrameImageTransform,
                       getFrameCDCount, getFrameCD, getCDBounds)
            .Method("getVisibleBounds", Overload<>(&T::getVisibleBounds))
            .Method("getVisibleBounds", Overload<int>(&T::getVisibleBounds))
            .Method("getVisibleBounds", Overload<int, int>(&T::getVisibleBounds))
            .Constant("CD_TYPE_MAP", T::CD_TYPE_MAP)
            .Constant("CD_TYPE_ATK", T::CD_TYPE_ATK)
            .Constant("CD_TYPE_DEF", T::CD_TYPE_DEF)
            .Constant("CD_TYPE_EXT", T::CD_TYPE_EXT);
}

}  // namespace

// The helpers have internal linkage, so a new one takes effect only when it is called from here.
void DescribeCells() {
    DescribeResource();
    DescribeSets();
    DescribeBox();
    DescribeSprite();
    // Scripts only pass it on.
    Class<CPJAtlas>("CommonUI.Cell.CPJAtlas");
}

}  // namespace tarvex::ui
