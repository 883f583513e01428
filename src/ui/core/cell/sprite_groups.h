#pragma once

#include <optional>
#include <span>
#include <vector>

#include "core/util/ref.h"
#include "ui/core/cell/ccd.h"
#include "ui/core/graphics/draw_types.h"

namespace tarvex::ui {

class CPJAtlas;
class Graphics;
class VertexBuffer;

/// Members of a sprite, and frames that each list some of them by index. Indexes come from files: one that names
/// nothing reads as an empty frame or an absent member.
class CGroup {
public:
    using Frame = std::vector<int16_t>;

    const std::vector<Frame>& getFrames() const { return frames_; }
    void setFrames(std::vector<Frame> frames) { frames_ = std::move(frames); }
    void setComboFrame(Frame frame, int index);
    int getCount() const { return static_cast<int>(frames_.size()); }
    int getComboFrameCount(int frame) const { return static_cast<int>(Members(frame).size()); }

    /// The box around every member, cut to whole numbers. It always holds the unit square at the origin.
    CCD getAllBounds() const { return bounds_; }
    /// Whether the bounds of two placed groups overlap or touch.
    static bool touchArea(const CGroup& c1, float x1, float y1, const CGroup& c2, float x2, float y2);

protected:
    std::span<const int16_t> Members(int frame) const;
    /// -1 when there is none.
    int MemberAt(int frame, int sub) const;
    void fixArea(const CCD& box);

private:
    std::vector<Frame> frames_;
    CCD bounds_ = CCD::CreateCDRect(0, 0, 0, 1, 1);
};

/// The collision boxes of a sprite and its collision frames.
class CCollides : public CGroup {
public:
    explicit CCollides(int boxCount) : boxes_(boxCount) {}

    void setCDRect(int index, int mask, float x, float y, float w, float h);
    void setCDLine(int index, int mask, float px, float py, float qx, float qy);
    std::optional<CCD> getCD(int index) const;
    std::optional<CCD> getFrameCD(int frame, int sub) const { return getCD(MemberAt(frame, sub)); }

private:
    void setCD(int index, const CCD& box);

    std::vector<std::optional<CCD>> boxes_;
};

/// The parts of a sprite and its part-frames. The first part that a frame lists is drawn on top.
class CAnimates : public CGroup {
public:
    CAnimates(int partCount, Ref<CPJAtlas> tiles) : tiles_(std::move(tiles)), parts_(partCount) {}

    void setPart(int index, float x, float y, int tile, Trans trans, float alpha, float rotate, float scaleX,
                 float scaleY);
    const Ref<CPJAtlas>& getTiles() const { return tiles_; }
    /// True once any part is rotated or scaled; every part is then drawn through a transform of its own.
    bool ComplexMode() const { return complexMode_; }

    float getFrameX(int frame, int sub) const { return PartAt(frame, sub).area.x; }
    float getFrameY(int frame, int sub) const { return PartAt(frame, sub).area.y; }
    float getFrameW(int frame, int sub) const { return PartAt(frame, sub).area.width; }
    float getFrameH(int frame, int sub) const { return PartAt(frame, sub).area.height; }
    Trans getFrameTransform(int frame, int sub) const { return PartAt(frame, sub).trans; }
    float getFrameAlpha(int frame, int sub) const { return PartAt(frame, sub).alpha; }

    /// The box around the parts of these frames; all zero when they have none.
    CCD getFrameBounds(std::span<const int16_t> frames) const;
    CCD getFrameBounds(int frame) const;

    void render(Graphics& g, int frame, float dx, float dy) const;
    /// Batched drawing, which ignores alphas, rotations and scales.
    void beginImage(Graphics& g) const;
    void addVertex(VertexBuffer& vertices, int frame, float dx, float dy) const;

private:
    struct Part {
        int tile = -1;
        Trans trans = Trans::TRANS_NONE;
        Rectangle2D area;
        float alpha = 0;
        float rotate = 0;
        float scaleX = 1;
        float scaleY = 1;
    };

    bool HasPart(int index) const { return index >= 0 && index < std::ssize(parts_); }
    /// A part without a tile for an index that names none.
    const Part& PartAt(int index) const;
    const Part& PartAt(int frame, int sub) const { return PartAt(MemberAt(frame, sub)); }
    void Enclose(int frame, std::optional<Rectangle2D>& area) const;
    void RenderTransformed(Graphics& g, const Part& part, float dx, float dy) const;

    Ref<CPJAtlas> tiles_;
    std::vector<Part> parts_;
    bool complexMode_ = false;
};

}  // namespace tarvex::ui
