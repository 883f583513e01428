/*
 * Stores a sprite's collision boxes and drawable parts, along with frames that list them by index,
 * and measures or draws a frame. Reading goes from frame to member index to member, and each step
 * checks its index, so a bad one ends as an absent member. Setting a box or part also widens the
 * group's bounds, which only grow. Parts are drawn through the atlas, either directly or under a
 * transform of their own.
 */
#include "ui/core/cell/sprite_groups.h"

#include <cmath>
#include <ranges>

#include "core/util/cmath.h"
#include "ui/core/cell/cpj_atlas.h"
#include "ui/core/graphics/graphics.h"

namespace tarvex::ui {
namespace {

bool IsQuarterTurn(Trans trans) {
    using enum Trans;
    return trans == TRANS_ROT90 || trans == TRANS_ROT270 || trans == TRANS_MIRROR_ROT90 || trans == TRANS_MIRROR_ROT270;
}

CCD BoxOf(const Rectangle2D& area) {
    return CCD::CreateCDRect(0, area.x, area.y, area.width, area.height);
}

}  // namespace

void CGroup::setComboFrame(Frame frame, int index) {
    At(frames_, index) = std::move(frame);
}

bool CGroup::touchArea(const CGroup& c1, float x1, float y1, const CGroup& c2, float x2, float y2) {
    const CCD& a = c1.bounds_;
    const CCD& b = c2.bounds_;
    return CMath::intersectRect(x1 + a.X1, y1 + a.Y1, x1 + a.X2, y1 + a.Y2, x2 + b.X1, y2 + b.Y1, x2 + b.X2, y2 + b.Y2);
}

std::span<const int16_t> CGroup::Members(int frame) const {
    if (frame < 0 || frame >= getCount()) return {};
    // The span refers to the stored frame, so it must not be kept across a change to the frames.
    return frames_[frame];
}

int CGroup::MemberAt(int frame, int sub) const {
    // The count is 0 for a frame that does not exist, so the frame index needs no test of its own.
    return sub >= 0 && sub < getComboFrameCount(frame) ? frames_[frame][sub] : -1;
}

void CGroup::fixArea(const CCD& box) {
    // trunc cuts towards zero on all sides: a box from -3.7 to 5.9 counts as -3 to 5.
    bounds_.X1 = std::min(bounds_.X1, std::trunc(box.X1));
    bounds_.Y1 = std::min(bounds_.Y1, std::trunc(box.Y1));
    bounds_.X2 = std::max(bounds_.X2, std::trunc(box.X2));
    bounds_.Y2 = std::max(bounds_.Y2, std::trunc(box.Y2));
}

void CCollides::setCDRect(int index, int mask, float x, float y, float w, float h) {
    setCD(index, CCD::CreateCDRect(mask, x, y, w, h));
}

void CCollides::setCDLine(int index, int mask, float px, float py, float qx, float qy) {
    setCD(index, CCD::CreateCDLine(mask, px, py, qx, qy));
}

void CCollides::setCD(int index, const CCD& box) {
    if (index < 0 || index >= std::ssize(boxes_)) return;
    boxes_[index] = box;
    fixArea(box);
}

std::optional<CCD> CCollides::getCD(int index) const {
    // Gives none both for an index outside the list and for a box that was never set.
    return index >= 0 && index < std::ssize(boxes_) ? boxes_[index] : std::nullopt;
}

void CAnimates::setPart(int index, float x, float y, int tile, Trans trans, float alpha, float rotate, float scaleX,
                        float scaleY) {
    if (!HasPart(index)) return;
    Size2D size = tiles_->GetClipRect(tile).Size();
    // The area holds the size as drawn: a 30 by 10 tile under a quarter turn covers 10 by 30.
    if (IsQuarterTurn(trans)) size.swap();
    parts_[index] = {tile, trans, {x, y, size.width, size.height}, alpha, rotate, scaleX, scaleY};
    fixArea(BoxOf(parts_[index].area));
    complexMode_ |= rotate != 0 || scaleX != 1 || scaleY != 1;
}

const CAnimates::Part& CAnimates::PartAt(int index) const {
    // Its tile of -1 lies outside any set, so the atlas draws nothing for it.
    static const Part kAbsent;
    return HasPart(index) ? parts_[index] : kAbsent;
}

void CAnimates::Enclose(int frame, std::optional<Rectangle2D>& area) const {
    for (const int index : Members(frame)) {
        // Starting from no area lets the first part define it. A single part at (50, 50) of size
        // 10 by 10 gives 50 to 60, where starting from a zero rectangle could draw in the origin.
        if (HasPart(index)) area = area ? area->createUnion(parts_[index].area) : parts_[index].area;
    }
}

CCD CAnimates::getFrameBounds(std::span<const int16_t> frames) const {
    std::optional<Rectangle2D> area;
    for (const int frame : frames) Enclose(frame, area);
    return BoxOf(area.value_or(Rectangle2D()));
}

CCD CAnimates::getFrameBounds(int frame) const {
    std::optional<Rectangle2D> area;
    Enclose(frame, area);
    return BoxOf(area.value_or(Rectangle2D()));
}

void CAnimates::render(Graphics& g, int frame, float dx, float dy) const {
    // Part alphas multiply the caller's: 0.5 outside and 0.5 on the part draw at 0.25. Each
    // product starts from this saved value, so alphas do not build up from part to part, and it is
    // put back at the end.
    const float outerAlpha = g.getAlpha();
    for (const int index : Members(frame) | std::views::reverse) {
        const Part& part = PartAt(index);
        g.setAlpha(outerAlpha * part.alpha);
        if (complexMode_) {
            RenderTransformed(g, part, dx, dy);
        } else {
            tiles_->render(g, part.tile, part.area.x + dx, part.area.y + dy, part.trans);
        }
    }
    g.setAlpha(outerAlpha);
}

void CAnimates::RenderTransformed(Graphics& g, const Part& part, float dx, float dy) const {
    const float halfWidth = part.area.width / 2;
    const float halfHeight = part.area.height / 2;
    const SavedTransform saved(g);
    // Moves the origin to the middle of the part so that rotation and scale act about its centre.
    // A part at (10, 20) of size 30 by 10 has its centre at (25, 25), and its tile is then drawn
    // from (-15, -5).
    g.translate(dx + part.area.x + halfWidth, dy + part.area.y + halfHeight);
    g.rotate(part.rotate);
    g.scale(part.scaleX, part.scaleY);
    tiles_->render(g, part.tile, -halfWidth, -halfHeight, part.trans);
}

void CAnimates::beginImage(Graphics& g) const {
    tiles_->begin(g);
}

void CAnimates::addVertex(VertexBuffer& vertices, int frame, float dx, float dy) const {
    // Runs backwards as render does, so the first part listed is added last.
    for (const int index : Members(frame) | std::views::reverse) {
        const Part& part = PartAt(index);
        tiles_->addVertex(vertices, part.tile, part.area.x + dx, part.area.y + dy);
    }
}

}  // namespace tarvex::ui
