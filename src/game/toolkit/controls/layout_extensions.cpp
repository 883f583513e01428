/*
 * Adds drawing and events to the plain layout elements, and describes them to the scripts. The
 * anchored elements and the clipping canvas change the graphics state, let the base class draw
 * itself and its children, and rely on a saved state to undo the change. The scroll pane wraps the
 * base class's steps with events for its handlers.
 */
#include "game/toolkit/controls/layout_extensions.h"

#include "core/reflection/describe.h"
#include "ui/core/graphics/graphics.h"

namespace tarvex::ui {
namespace {

template <class T, class Element>
void DescribeAnchored(std::string_view name) {
    Class<T, Element, IRotateable>(name)
        .Property("AnchorPoint", &T::AnchorPoint, Overload<const Ref<Point2D>&>(&T::SetAnchorPoint))
        .Property("Rotate", &T::Rotate, &T::SetRotate)
        .Property("Scale", &T::Scale, &T::SetScale)
        .Property("ScaleX", &T::ScaleX, &T::SetScaleX)
        .Property("ScaleY", &T::ScaleY, &T::SetScaleY)
        .Method("SetAnchorPoint", Overload<float, float>(&T::SetAnchorPoint))
        .Method("SetScaleX", &T::SetScaleX)
        .Method("SetScaleY", &T::SetScaleY)
        .Method("SetRotate", &T::SetRotate)
        .Method("GetScaleX", &T::GetScaleX)
        .Method("GetScaleY", &T::GetScaleY)
        .Method("GetRotate", &T::GetRotate);
}

}  // namespace

template <class Element>
void Anchored<Element>::Visit(Graphics& g) {
    const Point2D anchor = *anchor_;
    const SavedTransform saved(g);
    g.translate(anchor.x, anchor.y);
    if (degrees_ != 0) g.rotate(degrees_);
    if (scale_ != Point2D(1, 1)) g.scale(scale_.x, scale_.y);
    // The calls apply to a point in reverse order: the anchor moves to the origin, the scale and
    // then the turn apply, and the anchor moves back. With the anchor at (50, 50) and scale 2, the
    // corner (0, 0) lands at (-50, -50), while the anchor stays put.
    g.translate(-anchor.x, -anchor.y);
    Element::Visit(g);
}

// Visit is defined only in this file, so a further element type needs a line here and an extern
// one in the header.
template class Anchored<UECanvas>;
template class Anchored<UEImageBox>;

void UECanvasClip::Visit(Graphics& g) {
    const Ref<Rectangle2D> bounds = Bounds();
    // Without bounds there is nothing to clip to, and neither the canvas nor its children are
    // drawn.
    if (!bounds) return;
    const SavedClip saved(g);
    // The clip is set in global coordinates, unlike the transforms above; the local bounds serve
    // if they cannot be converted.
    g.SetClip(LocalToGlobal(*bounds).value_or(*bounds));
    UECanvas::Visit(g);
}

void UEScrollPanEx::Initialize() {
    // The handlers are told last, so that they see the view where it has come to rest.
    UEScrollPan::Initialize();
    OnInitialize(RefTo(this));
}

void UEScrollPanEx::OnScrolling() {
    OnMove(RefTo(this));
    UEScrollPan::OnScrolling();
}

void UEScrollPanEx::Dispose() {
    // The handlers may hold the last reference to this pane, and clearing them would destroy it
    // before the base class is done.
    const Ref<DisplayNode> keepAlive = Self();
    OnInitialize.Clear();
    UEScrollPan::Dispose();
}

Size2D UEScrollPanEx::GetContentRealSize() const {
    // Three columns and four rows of cells 100 by 80 give 300 by 320.
    return {static_cast<float>(GetColumns()) * CellSize().width, static_cast<float>(GetRows()) * CellSize().height};
}

void DescribeLayoutExtensions() {
    Class<IRotateable>("CommonUI.Editor.UI.IRotateable");
    DescribeAnchored<UECanvasEx, UECanvas>("CommonUI.Editor.UI.UECanvasEx");
    DescribeAnchored<UEImageBoxEx, UEImageBox>("CommonUI.Editor.UI.UEImageBoxEx");
    Class<UECanvasClip, UECanvas>("CommonUI.Editor.UI.UECanvasClip");

    using T = UEScrollPanEx;
    Class<T, UEScrollPan>("CommonUI.Editor.UI.UEScrollPanEx")
        .Field("OnInitialize", &T::OnInitialize)
        .Method("GetViewPort", &T::GetViewPort)
        .Method("GetContentRealSize", &T::GetContentRealSize)
        .Method("isAutoScroll", &T::isAutoScroll);
}

}  // namespace tarvex::ui
