#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/reflection/object.h"
#include "ui/core/cell/cell_sets.h"
#include "ui/core/cell/sprite_groups.h"

namespace tarvex::ui {

/// The drawable definition of a sprite, shared by everything that plays it. An animation, frame or part index that
/// names nothing draws nothing, counts and measures 0, and has no bounds.
class CSpriteMeta : public Object {
public:
    // The kinds of collision frame.
    static constexpr int CD_TYPE_MAP = 0;
    static constexpr int CD_TYPE_ATK = 1;
    static constexpr int CD_TYPE_DEF = 2;
    static constexpr int CD_TYPE_EXT = 3;

    CSpriteMeta(Ref<SpriteSet> set, Ref<CPJAtlas> atlas);

    const Ref<SpriteSet>& Data() const { return data_; }
    const CAnimates& Animates() const { return animates_; }
    const CCollides& Collides() const { return collides_; }
    const Ref<CPJAtlas>& Atlas() const { return animates_.getTiles(); }

    int getAnimateCount() const { return static_cast<int>(data_->FrameAnimate.size()); }
    int getFrameCount(int anim) const;
    std::string getAnimateName(int anim) const;
    /// The last animation of exactly that name, or -1.
    int getAnimateIndex(std::string_view name) const;

    int getFrameImageCount(int anim, int frame) const { return animates_.getComboFrameCount(PartFrame(anim, frame)); }
    float getFrameImageX(int anim, int frame, int sub) const {
        return animates_.getFrameX(PartFrame(anim, frame), sub);
    }
    float getFrameImageY(int anim, int frame, int sub) const {
        return animates_.getFrameY(PartFrame(anim, frame), sub);
    }
    float getFrameImageWidth(int anim, int frame, int sub) const;
    float getFrameImageHeight(int anim, int frame, int sub) const;
    Trans getFrameImageTransform(int anim, int frame, int sub) const;

    /// The collision frames of one kind by animation and frame; null for an unknown kind.
    const SpriteSet::IndexLists* getCDAnimates(int type) const;
    /// -1 for an unknown kind.
    int getFrameCDCount(int anim, int frame, int type) const;
    std::optional<CCD> getFrameCD(int anim, int frame, int type, int sub) const;

    CCD getCDBounds() const { return collides_.getAllBounds(); }
    CCD getVisibleBounds() const { return animates_.getAllBounds(); }
    std::optional<CCD> getVisibleBounds(int anim) const;
    std::optional<CCD> getVisibleBounds(int anim, int frame) const;

    void render(Graphics& g, int anim, int frame, float dx, float dy) const;
    /// Batched drawing, for an atlas that is one image.
    void beginImage(Graphics& g) const { animates_.beginImage(g); }
    void addVertex(VertexBuffer& vertices, int anim, int frame, float dx, float dy) const;

private:
    bool HasAnimate(int anim) const { return anim >= 0 && anim < getAnimateCount(); }
    bool HasFrame(int anim, int frame) const { return frame >= 0 && frame < getFrameCount(anim); }
    /// The frame's entry in a table, or -1.
    int Lookup(const SpriteSet::IndexLists& table, int anim, int frame) const;
    int PartFrame(int anim, int frame) const { return Lookup(data_->FrameAnimate, anim, frame); }

    Ref<SpriteSet> data_;
    CAnimates animates_;
    CCollides collides_;
};

}  // namespace tarvex::ui
