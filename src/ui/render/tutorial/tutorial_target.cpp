/*
 * Finds where on the screen a tutorial's control is, afresh on each call, since only weak
 * references and a name are kept. `Node` settles which node is meant now, `SeenPart` cuts its area
 * down to what is visible, and `TouchPoint` picks a point inside that. An empty result holds for
 * the moment only: the same target may be found again later.
 */
#include "ui/render/tutorial/tutorial_target.h"

#include <algorithm>

#include "platform/engine/render/screen.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::ui {
namespace {

/// From a control's corner to a point that lies inside even a small one.
constexpr Point2D kIntoControl(20, 15);

}  // namespace

bool IsShown(const Ref<DisplayNode>& node) {
    return node && node->FindBase().get() == &UIStage::Instance() &&
           std::ranges::all_of(node->SceneGraphTreePath(), [](const auto& part) { return part->HasVisibleArea(); });
}

TutoialTarget::TutoialTarget(const Ref<DisplayNode>& node, const Ref<UICompment>& tree) : node_(node), tree_(tree) {
    if (const auto control = As<UICompment>(node)) name_ = control->EditName();
}

Ref<DisplayNode> TutoialTarget::Node() const {
    const Ref<DisplayNode> node = node_.Lock();
    const Ref<UICompment> tree = tree_.Lock();
    if (!tree) return node;
    // A list's old cells may be kept for other rows, under other names.
    const Ref<UICompment> control = As<UICompment>(node);
    // A cell remembered as "a3" that now bears "a7" fails the name test, so the tree is searched
    // for the present "a3".
    const bool isStillThere = control && control->EditName() == name_ && tree->ContainsChild(control);
    return isStillThere ? control : tree->GetUI(name_);
}

std::optional<Rectangle2D> TutoialTarget::SeenPart() const {
    const Ref<DisplayNode> node = Node();
    if (!IsShown(node)) return std::nullopt;
    // A node without a size still has a place.
    Rectangle2D area = node->Bounds() ? *node->Bounds() : Rectangle2D();
    // Without this an area of no width would be empty, and its control would count as out of
    // sight.
    area.width = std::max(area.width, 1.0f);
    area.height = std::max(area.height, 1.0f);

    const engine::Vec2 pixels = engine::Screen::Size();
    Rectangle2D part = node->LocalToGlobal(area)->floatersection({pixels.x, pixels.y});
    for (const Ref<DisplayNode>& holder : node->SceneGraphTreePath()) {
        // A part from y = 90 to 130 under a window that ends at 100 keeps 90 to 100; one that
        // starts at 120 is lost.
        if (const auto window = holder->ScrollRect()) part = part.floatersection(*holder->LocalToGlobal(*window));
    }
    return part.isEmpty() ? std::nullopt : std::optional(part);
}

std::optional<Point2D> TutoialTarget::TouchPoint() const {
    const std::optional<Rectangle2D> part = SeenPart();
    if (!part) return std::nullopt;
    // Unscaled, a control at x = 100 gives 120; if its part ends at 110, that is pulled back to
    // 109.
    const Point2D at = *Beside(kIntoControl);
    return Point2D(std::max(part->x, std::min(at.x, part->Right() - 1)),
                   std::max(part->y, std::min(at.y, part->Bottom() - 1)));
}

std::optional<Point2D> TutoialTarget::Beside(const Point2D& offset) const {
    const Ref<DisplayNode> node = Node();
    const Ref<DisplayNode> parent = node ? node->Parent() : nullptr;
    return parent ? parent->LocalToGlobal(Point2D(node->X() + offset.x, node->Y() + offset.y)) : std::nullopt;
}

}  // namespace tarvex::ui
