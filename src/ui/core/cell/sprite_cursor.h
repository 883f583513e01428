#pragma once

#include <string_view>
#include <utility>

#include "core/util/ref.h"

namespace tarvex::ui {

class CSpriteMeta;
class Graphics;

/// A place in a sprite's animations, and the ways to step it. Where there are no frames it stays at 0.
/// Every operation but the plain getters throws without a sprite.
class SpriteCursor {
public:
    /// `anim` is taken as it is: one that does not exist has no frames.
    explicit SpriteCursor(Ref<CSpriteMeta> meta = {}, int anim = 0) : meta_(std::move(meta)), anim_(anim) {}

    const Ref<CSpriteMeta>& Meta() const { return meta_; }
    int CurrentAnimate() const { return anim_; }
    int CurrentFrame() const { return frame_; }
    bool IsEndFrame() const { return frame_ + 1 >= FrameCount(); }

    /// Indexes wrap round. Changing the animation keeps the frame.
    void SetCurrentAnimate(int anim) { SetCurrentFrame(anim, frame_); }
    void SetCurrentFrame(int anim, int frame);
    /// False, and no change, for an unknown name.
    bool SetCurrentAnimate(std::string_view name);

    /// These stop at the end, and return true when they were there already.
    bool NextFrame();
    bool PrewFrame();
    /// These go on at frame `restart` when they run off the end.
    void NextCycFrame(int restart = 0);
    void PrewCycFrame(int restart = -1);

    /// Draws the current frame.
    void Render(Graphics& g, float x, float y) const;

private:
    int FrameCount() const;

    Ref<CSpriteMeta> meta_;
    int anim_;
    int frame_ = 0;
};

}  // namespace tarvex::ui
