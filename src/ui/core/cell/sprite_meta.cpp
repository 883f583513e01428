/*
 * Unpacks one sprite set into two groups, drawn parts and collision blocks, and answers questions
 * about an animation's frames from them. A query first turns an animation and frame into a
 * combined index through one of the set's tables, then hands that index to the group, with a part
 * number where one is needed. A pair that names no frame becomes -1, and that too goes to the
 * group. Whole-animation bounds and rendering check their indices first, because they also read
 * the set directly.
 */
#include "ui/core/cell/sprite_meta.h"

#include <utility>

#include "core/util/numbers.h"
#include "ui/core/graphics/graphics.h"

namespace tarvex::ui {

// data_ is declared first in the class, so it already holds the set when the group sizes are
// counted; the parameter has been moved from by then. Keep that member order.
CSpriteMeta::CSpriteMeta(Ref<SpriteSet> set, Ref<CPJAtlas> atlas)
    : data_(std::move(set)),
      animates_(Count(data_->PartTileID), std::move(atlas)),
      collides_(Count(data_->BlocksMask)) {
    const SpriteSet& s = *data_;
    for (int i = 0; i < Count(s.PartTileID); ++i) {
        animates_.setPart(i, s.PartX[i], s.PartY[i], s.PartTileID[i], s.PartTileTrans[i], s.PartAlpha[i],
                          s.PartRotate[i], s.PartScaleX[i], s.PartScaleY[i]);
    }
    animates_.setFrames(s.Parts);
    for (int i = 0; i < Count(s.BlocksMask); ++i) {
        collides_.setCDRect(i, s.BlocksMask[i], s.BlocksX1[i], s.BlocksY1[i], s.BlocksW[i], s.BlocksH[i]);
    }
    collides_.setFrames(s.Blocks);
}

int CSpriteMeta::getFrameCount(int anim) const {
    return HasAnimate(anim) ? Count(data_->FrameAnimate[anim]) : 0;
}

std::string CSpriteMeta::getAnimateName(int anim) const {
    return HasAnimate(anim) ? At(data_->AnimateNames, anim) : "";
}

// Searching from the end settles duplicates: with names a, b, a, looking for a starts at 2 and
// stops there. An empty list starts at -1 and skips the loop.
int CSpriteMeta::getAnimateIndex(std::string_view name) const {
    int anim = Count(data_->AnimateNames) - 1;
    while (anim >= 0 && data_->AnimateNames[anim] != name) --anim;
    return anim;
}

// The pair is checked against FrameAnimate whichever table is passed, so collision tables are read
// by the same frame numbers as the drawn parts.
int CSpriteMeta::Lookup(const SpriteSet::IndexLists& table, int anim, int frame) const {
    return HasFrame(anim, frame) ? At(At(table, anim), frame) : -1;
}

float CSpriteMeta::getFrameImageWidth(int anim, int frame, int sub) const {
    return animates_.getFrameW(PartFrame(anim, frame), sub);
}

float CSpriteMeta::getFrameImageHeight(int anim, int frame, int sub) const {
    return animates_.getFrameH(PartFrame(anim, frame), sub);
}

Trans CSpriteMeta::getFrameImageTransform(int anim, int frame, int sub) const {
    return animates_.getFrameTransform(PartFrame(anim, frame), sub);
}

const SpriteSet::IndexLists* CSpriteMeta::getCDAnimates(int type) const {
    switch (type) {
        case CD_TYPE_MAP: return &data_->FrameCDMap;
        case CD_TYPE_ATK: return &data_->FrameCDAtk;
        case CD_TYPE_DEF: return &data_->FrameCDDef;
        case CD_TYPE_EXT: return &data_->FrameCDExt;
        default: return nullptr;
    }
}

int CSpriteMeta::getFrameCDCount(int anim, int frame, int type) const {
    const SpriteSet::IndexLists* table = getCDAnimates(type);
    return table ? collides_.getComboFrameCount(Lookup(*table, anim, frame)) : -1;
}

std::optional<CCD> CSpriteMeta::getFrameCD(int anim, int frame, int type, int sub) const {
    const SpriteSet::IndexLists* table = getCDAnimates(type);
    return table ? collides_.getFrameCD(Lookup(*table, anim, frame), sub) : std::nullopt;
}

std::optional<CCD> CSpriteMeta::getVisibleBounds(int anim) const {
    // The row is indexed directly below, so the check has to come first.
    if (!HasAnimate(anim)) return std::nullopt;
    return animates_.getFrameBounds(data_->FrameAnimate[anim]);
}

std::optional<CCD> CSpriteMeta::getVisibleBounds(int anim, int frame) const {
    if (!HasFrame(anim, frame)) return std::nullopt;
    return animates_.getFrameBounds(PartFrame(anim, frame));
}

void CSpriteMeta::render(Graphics& g, int anim, int frame, float dx, float dy) const {
    // Must come before FrameAlpha is read for this pair.
    if (!HasFrame(anim, frame)) return;
    // The frame's alpha is applied on top of the caller's, which is restored afterwards so that
    // later drawing is unaffected.
    const float outerAlpha = g.getAlpha();
    g.addAlpha(At(At(data_->FrameAlpha, anim), frame));
    animates_.render(g, PartFrame(anim, frame), dx, dy);
    g.setAlpha(outerAlpha);
}

void CSpriteMeta::addVertex(VertexBuffer& vertices, int anim, int frame, float dx, float dy) const {
    animates_.addVertex(vertices, PartFrame(anim, frame), dx, dy);
}

}  // namespace tarvex::ui
