/*
 * Shows a tutorial step over the interface: an element at the target, an optional extra image and
 * tip bubble, and, where it dims, a mask with the target painted again on top. The elements come
 * from one layout file and are moved onto this layer when a step needs them.
 * `RenderTutoialAnimate` places them and, for a target node, records an anchor, by which `Update`
 * keeps the element beside a target that moves. Fixed points have no anchor and stay put.
 */
#include "ui/render/tutorial/tutorial_render_layer.h"

#include "platform/engine/render/screen.h"
#include "ui/core/components/ui_text_box.h"
#include "ui/core/graphics/graphics.h"
#include "ui/render/stage/tarvex_ui_editor.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::ui {
namespace {

constexpr const char* kLayoutFile = "/ui_edit/xml/tarvex/yindao/ui_yindao_hua.gui.xml";
constexpr const char* kBubble = "cav_hua";
constexpr const char* kBubbleText = "tbx_hua";
constexpr const char* kExtraImage = "img_ykq";
/// In the order of `CompmentDirection`.
constexpr std::array kBubblePointers = {"img_zuo", "img_you", "img_shang", "img_xia"};
constexpr std::array kOtherElements = {kBubble,   kBubbleText,    kExtraImage,   "cav_dianji",
                                       "cav_pos", "img_figure_r", "img_figure_l"};

constexpr uint32_t kDimColor = 0x00000080;
/// Above and below the screen, so that rounding leaves no bright line.
constexpr float kMaskOverhang = 1;

Point2D ToPoint(const std::vector<float>& location) {
    return {At(location, 0), At(location, 1)};
}

}  // namespace

UETutoialRenderLayer::UETutoialRenderLayer(bool masker)
    : dims_(masker), layout_(TarvexUIEditor::Instance().CreateFromFile(kLayoutFile)) {
    SetTouchPassHere(true);
    // Disabled, the layer is skipped by the stage's `NodeAt` with all that lies on it, so the
    // search finds the target underneath.
    SetEnable(false);
    // Looked up once, while they are still in the layout; `Show` later moves them onto this layer.
    for (const char* name : kBubblePointers) elements_.Put(name, layout_->GetUI(name));
    for (const char* name : kOtherElements) elements_.Put(name, layout_->GetUI(name));

    mask_->Layout()->SetStyle(SkinStyle::COLOR);
    mask_->Layout()->SetColor(kDimColor);
}

void UETutoialRenderLayer::RenderTutoialAnimate(const TutoialTarget& target, const Point2D& offset,
                                                const TutoialLook& look) {
    // The position is worked out before anything is shown, so a target that is off the stage
    // throws and leaves the layer as it was.
    const std::optional<Point2D> at = target.Beside(offset);
    if (!at) throw InvalidOperationException("The target of a tutorial step is not on the stage");
    RenderTutoialAnimate(*at, look);
    // Has to follow the call above, which removes the anchor of the same name.
    anchors_.Put(look.tutoialCompmentName, {target, offset});
}

void UETutoialRenderLayer::RenderTutoialAnimate(const Point2D& globalPoint, const TutoialLook& look) {
    // An anchor from an earlier step would let `Update` pull the element away from its new, fixed
    // point.
    anchors_.Remove(look.tutoialCompmentName);
    if (look.tutoialCompmentName.empty()) return;
    if (look.imgDirection == TutoialLook::kShowExtraImage) Show(GetCompment(kExtraImage), ToPoint(look.imgLocation));

    const Ref<UICompment> element = GetCompment(look.tutoialCompmentName);
    if (!element) throw ArgumentException("can not find compment, compmentName = " + look.tutoialCompmentName);
    // While the layer cannot map global points, the raw point stands in. An anchored element is
    // put right by the first `Update` that can map it.
    Show(element, GlobalToLocal(globalPoint).value_or(globalPoint));

    if (look.tipsContent.empty()) return;
    Cast<UITextBox>(GetCompment(kBubbleText))->SetText(look.tipsContent);
    SetDirection(look.direction);
    Show(GetCompment(kBubble), ToPoint(look.tipLocation));
}

void UETutoialRenderLayer::Show(const Ref<UICompment>& element, const Point2D& at) {
    element->SetVisible(true);
    element->SetLocation(at.x, at.y);
    AddChild(element);
}

// The enum's value is the index into `kBubblePointers`: `eTop` is 2 and shows "img_shang". A value
// outside 0 to 3 matches no index and hides all four.
void UETutoialRenderLayer::SetDirection(CompmentDirection direction) {
    for (size_t side = 0; side < kBubblePointers.size(); ++side) {
        GetCompment(kBubblePointers[side])->SetVisible(side == static_cast<size_t>(direction));
    }
}

std::optional<Point2D> UETutoialRenderLayer::Beside(const TutoialTarget& target, const Point2D& offset) const {
    const std::optional<Point2D> global = target.Beside(offset);
    return global ? GlobalToLocal(*global) : std::nullopt;
}

void UETutoialRenderLayer::Update(float /*deltaTime*/) {
    SetVisible(!UETutoialSystem::GetInstance().IsTargetOutOfSight());
    for (const auto& [name, anchor] : anchors_) {
        const Ref<UICompment> element = GetCompment(name);
        const std::optional<Point2D> at = Beside(anchor.target, anchor.offset);
        // When the target has no position at the moment, the element stays where it was last put.
        if (element && at) element->SetLocation(at->x, at->y);
    }
}

// The layer hangs under the root of a form, which may be centred, lie in the margin, or be scaling in.
void UETutoialRenderLayer::DrawMask(Graphics& g) {
    const engine::Vec2 pixels = engine::Screen::Size();
    // The mask covers the screen, so its rectangle starts in pixels and is mapped into the layer.
    // A screen of 1920 x 1080 gives (0, -1) with a size of 1920 x 1082; at 1.5 pixels per unit the
    // mask is 1280 units wide and about 721.3 high.
    const auto screen = GlobalToLocal(Rectangle2D(0, -kMaskOverhang, pixels.x, pixels.y + 2 * kMaskOverhang));
    if (!screen) return;
    mask_->setSize(screen->width, screen->height);
    const SavedTransform saved(g);
    g.translate(screen->x, screen->y);
    mask_->Visit(g);
}

void UETutoialRenderLayer::DrawHighlight(Graphics& g) {
    const Ref<DisplayNode> target = highlight_ ? highlight_->Node() : nullptr;
    // A target that holds this layer would draw it again, without end.
    if (!target || target->ContainsChild(Self())) return;
    // The images of (0, 0) and (1, 1) give both the target's place and its scale. If the target
    // has 1.8 pixels per unit and this layer 1.5, the two points lie 1.2 apart in the layer, and
    // that is the factor for drawing.
    const std::optional<Point2D> origin = target->LocalToGlobal(Point2D()), unit = target->LocalToGlobal(Point2D(1, 1));
    if (!origin || !unit) return;
    // What holds it may be scaled, too.
    const Point2D at = *GlobalToLocal(*origin), next = *GlobalToLocal(*unit);
    const SavedTransform saved(g);
    g.translate(at.x, at.y);
    g.scale(next.x - at.x, next.y - at.y);
    target->Visit(g);
}

void UETutoialRenderLayer::Draw(Graphics& g) {
    // Where nothing is dimmed, the second drawing would only hide what lies in front of the target, such as its icon.
    if (!dims_ || !renderMask_) return;
    // The mask comes first, so that the target drawn after it stands out undimmed.
    DrawMask(g);
    DrawHighlight(g);
}

void UETutoialRenderLayer::Dispose() {
    // Leaving the parent may drop the last reference to this layer, with the rest of the method
    // still to run.
    const Ref<DisplayNode> keepAlive = Self();
    RemoveFromParent(false);
    layout_->Dispose();
    // `DrawMask` paints the mask directly, so it is disposed here by itself.
    mask_->Dispose();
    elements_.Clear();
    anchors_.Clear();
    DisplayNode::Dispose();
}

}  // namespace tarvex::ui
