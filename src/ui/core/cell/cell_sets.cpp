/*
 * Finds the clips of an atlas and the parts of a sprite's frames by index. The sprite lookups
 * share PartIndex.
 */
#include "ui/core/cell/cell_sets.h"

#include "core/util/error.h"

namespace tarvex::ui {
namespace {

// Animation and frame select a part-frame, and `subpart` a place in its list; the number there
// indexes the part columns. If FrameAnimate[1][0] is 5 and Parts[5] is 8, 3, then subpart 1 gives
// part 3.
int PartIndex(const SpriteSet& set, int anim, int frame, int subpart) {
    return At(At(set.Parts, At(At(set.FrameAnimate, anim), frame)), subpart);
}

}  // namespace

int ImagesSet::getClipX(int i) const {
    return At(ClipsX, i);
}
int ImagesSet::getClipY(int i) const {
    return At(ClipsY, i);
}
int ImagesSet::getClipW(int i) const {
    return At(ClipsW, i);
}
int ImagesSet::getClipH(int i) const {
    return At(ClipsH, i);
}
const std::string& ImagesSet::getClipKey(int i) const {
    return At(ClipsKey, i);
}

int SpriteSet::getPartImageIndex(int anim, int frame, int subpart) const {
    return At(PartTileID, PartIndex(*this, anim, frame, subpart));
}

Trans SpriteSet::getPartTrans(int anim, int frame, int subpart) const {
    return At(PartTileTrans, PartIndex(*this, anim, frame, subpart));
}

float SpriteSet::getPartX(int anim, int frame, int subpart) const {
    return At(PartX, PartIndex(*this, anim, frame, subpart));
}

float SpriteSet::getPartY(int anim, int frame, int subpart) const {
    return At(PartY, PartIndex(*this, anim, frame, subpart));
}

}  // namespace tarvex::ui
