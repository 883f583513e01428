/*
 * Steps through the frames of a sprite's animations and draws the current one. The setters wrap
 * both indexes into range, and the cyclic steps build on the plain ones, restarting when these
 * report that they were at the end already.
 */
#include "ui/core/cell/sprite_cursor.h"

#include "core/util/cmath.h"
#include "ui/core/cell/sprite_meta.h"

namespace tarvex::ui {
namespace {

int Wrap(int index, int count) {
    // The count test covers an animation without frames. For 5 frames, the default restart of -1
    // in PrewCycFrame becomes 4, the last frame.
    return count > 0 ? CMath::cycNum(index, 0, count) : 0;
}

}  // namespace

int SpriteCursor::FrameCount() const {
    return meta_->getFrameCount(anim_);
}

void SpriteCursor::SetCurrentFrame(int anim, int frame) {
    anim_ = Wrap(anim, meta_->getAnimateCount());
    // Must follow the line above, because FrameCount reads anim_.
    frame_ = Wrap(frame, FrameCount());
}

bool SpriteCursor::SetCurrentAnimate(std::string_view name) {
    const int anim = meta_->getAnimateIndex(name);
    if (anim >= 0) SetCurrentAnimate(anim);
    return anim >= 0;
}

bool SpriteCursor::NextFrame() {
    if (IsEndFrame()) return true;
    ++frame_;
    return false;
}

bool SpriteCursor::PrewFrame() {
    if (frame_ == 0) return true;
    --frame_;
    return false;
}

void SpriteCursor::NextCycFrame(int restart) {
    if (NextFrame()) frame_ = Wrap(restart, FrameCount());
}

void SpriteCursor::PrewCycFrame(int restart) {
    if (PrewFrame()) frame_ = Wrap(restart, FrameCount());
}

void SpriteCursor::Render(Graphics& g, float x, float y) const {
    meta_->render(g, anim_, frame_, x, y);
}

}  // namespace tarvex::ui
