/*
 * Hooks the UI into the engine's frames and works out whether a touch belongs to the interface or
 * to the scene. `Start` sets up the driver, the layout manager, the canvas with the stage and the
 * cover test; its component on the camera then calls `Update` and `OnPostRender`. The state sits
 * in one `Host`, whose `started` and `enabled` together gate polling, painting and the cover test.
 * Two searches read the tree without changing it: `NodeAt` looks for a node by position, topmost
 * first, while `TestTouchPass` goes by flags alone, down to a given depth.
 */
#include "ui/render/stage/vx_ui_system.h"

#include "app/assets/loader_utils.h"
#include "app/project_system.h"
#include "core/util/numbers.h"
#include "platform/engine/input/input.h"
#include "platform/engine/input/input_focus.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/scene/entity.h"
#include "ui/core/components/ui_text_button.h"
#include "ui/core/display/default_ui_canvas.h"
#include "ui/core/scroll/ui_scroll_base.h"
#include "ui/core/text/rich_text_layer.h"
#include "ui/render/driver/kiln_driver.h"
#include "ui/render/graphics/kiln_image.h"
#include "ui/render/stage/loading.h"
#include "ui/render/stage/scene_opening.h"
#include "ui/render/stage/tarvex_ui_editor.h"
#include "ui/render/stage/ui_stage.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::ui {
namespace {

using engine::InputFocus;

/// From the stage to its root, to a layer, to what lies on that.
constexpr int kDepthOfForms = 3;

struct Host {
    // Turns empty when the component is destroyed with its camera, while `started` stays set.
    // `Start` tells a lost camera from a first start by this.
    engine::Handle<engine::Component> component;
    Ref<TarvexUIEditor> editor;
    bool started = false;
    bool enabled = true;
};

Host& TheHost() {
    return Singleton<Host>::Get();
}

bool IsRunning() {
    return TheHost().started && TheHost().enabled;
}

class MainCanvas final : public DefaultUICanvas {
public:
    // Asking for the stage here also makes it, if there is none yet.
    MainCanvas() : DefaultUICanvas(RefTo(&UIStage::Instance())) {}

    /// The stage ignores the release of a touch that it did not see begin. It also gets the touches of the scene, for
    /// its filter.
    bool onPointerPressed(float x, float y) override {
        // Decided at the press and kept for the drags that follow, so a touch that began as
        // neither the interface's nor the scene's stays out of the stage wherever it slides.
        isForStage_ = InputFocus::IsOnInterface() || InputFocus::IsOnScene();
        return isForStage_ && DefaultUICanvas::onPointerPressed(x, y);
    }
    bool onPointerReleased(float x, float y) override {
        // A touch that the system took away is cancelled rather than released, so that it is not
        // handled as a finger lifted on purpose.
        if (engine::Input::PointerWasCanceled()) return UIStage::Instance().CancelTouch();
        return DefaultUICanvas::onPointerReleased(x, y);
    }
    bool onPointerDragged(float x, float y) override { return isForStage_ && DefaultUICanvas::onPointerDragged(x, y); }

private:
    bool IsDragging(const Point2D& finger) const override {
        // During a pinch the finger counts as dragging, however little it has moved.
        return InputFocus::IsPinch() || DefaultUICanvas::IsDragging(finger);
    }

    bool isForStage_ = false;
};

// False without an area, and also when the point cannot be mapped into the node's own coordinates.
bool Contains(const Ref<Rectangle2D>& area, const DisplayNode& node, const Point2D& point) {
    const std::optional<Point2D> local = area ? node.GlobalToLocal(point) : std::nullopt;
    return local && area->contains(local->x, local->y);
}

/// A `PopUp` node hears them through its parent. An opening hides what lies behind it from the press, which is then
/// left to the scene.
bool HearsTouches(const DisplayNode& node) {
    return node.PopUp() || node.OnTouchBegin || node.OnTouchEnd || node.OnTouchMove || node.OnTouchOut ||
           node.OnTouchClick || node.OnLongTouch || node.TakesTextEntry() || dynamic_cast<const UITextButton*>(&node) ||
           dynamic_cast<const SceneOpening*>(&node);
}

// Searches depth first and from the last child to the first, so the node drawn on top wins. A
// node's own bounds do not limit its children: one that sticks out of its parent can still be hit.
// Disposed, disabled and invisible nodes drop out with everything below them, whereas
// `EnableChildren` shuts out the children only.
Ref<DisplayNode> NodeAtOrBelow(const Ref<DisplayNode>& node, const Point2D& point) {
    if (node->IsDispose() || !node->Enable() || !node->HasVisibleArea()) return {};
    const auto pane = As<UIScrollBase>(node);
    // A scroll pane clips its content, so an item that is scrolled out of its rectangle must not
    // be hit there.
    if (pane && !Contains(pane->ScrollRect(), *pane, point)) return {};
    for (int i = node->EnableChildren() ? node->NumChildren() : 0; i > 0; --i) {
        if (const auto hit = NodeAtOrBelow(node->GetChildAt(i - 1), point)) return hit;
    }
    // `TouchStopHere` counts wherever the point is, without a look at the bounds. `TouchPassHere`
    // overrides both reasons for a hit, but only for the node itself, as its children have been
    // tried already. A pane that contains the point is a hit even between its items.
    const bool isHit = node->TouchStopHere() || (HearsTouches(*node) && Contains(node->Bounds(), *node, point));
    return pane || (isHit && !node->TouchPassHere()) ? node : nullptr;
}

/// The innermost open window around the node, or else what of it lies directly on a layer.
Ref<DisplayNode> WindowOf(const DisplayNode& node) {
    const std::vector<Ref<DisplayNode>> path = node.SceneGraphTreePath();
    int last = Count(path) - 1;
    while (last >= kDepthOfForms && !path[last]->uiOpen) --last;
    return path[last];
}

void FindCover(engine::Vec2 pixel, InputFocus::Cover& cover) {
    if (!IsRunning()) return;
    // The engine counts this pixel's y from the bottom, `NodeAt` from the top. On a screen 1080
    // high, a y of 1000 becomes 80.
    const float fromTop = static_cast<float>(engine::Screen::Height()) - pixel.y;
    const Ref<DisplayNode> hit = VxUISystem::NodeAt({pixel.x, fromTop});
    const Ref<DisplayNode> window = hit ? WindowOf(*hit) : nullptr;
    if (!window || As<SceneOpening>(window)) return;
    using enum InputFocus::Owner;
    cover.Add(Loading::IsIndicator(*window) ? Nobody : Interface, *window);
}

class VxUI_Component final : public engine::Component {
    void OnUpdate() override { VxUISystem::Update(); }
    void OnPostRender() override { VxUISystem::OnPostRender(); }
    /// Nodes may need the engine to let go of what they hold.
    void OnQuit() override {
        // `Peek` rather than `Instance`, which would make a stage at quitting just to dispose it.
        if (UIStage* stage = Singleton<UIStage>::Peek()) stage->Dispose();
    }
};

}  // namespace

void VxUISystem::Start(engine::Entity& camera) {
    if (TheHost().component) return;
    TheHost().component = camera.Add<VxUI_Component>();
    // When only the camera was lost, the new component is all that is needed. The driver, the
    // editor and the stage with its tree are still there, and a second pass would register
    // `FindCover` again.
    if (TheHost().started) return;

    KilnDriver::SetDirver();
    KilnDriver& driver = KilnDriver::KilnInstance();
    driver.RedirectImage = app::ProjectSystem::RedirectImage();
    UILayout::IsVertexBuffer = true;
    UITextButton::SetImageLoader(
        [](const std::string& folder, const std::string& name) { return app::LoaderUtils::LoadImage(folder, name); });
    const std::string root = app::ProjectSystem::GetRootPath();
    TheHost().editor = MakeRef<TarvexUIEditor>(root);
    RichTextLayer::SetDefaultImageRoot(root);
    driver.BindCanvas(MakeRef<MainCanvas>());
    InputFocus::Instance().FindCover.Add(&FindCover);
    // Set last, so that nothing is polled, painted or added before the driver and the canvas are
    // in place.
    TheHost().started = true;
}

// While disabled, the interface covers nothing either, because `FindCover` returns early. Nodes
// can still be added and removed, since those methods ask for `started` alone.
void VxUISystem::SetEnable(bool enable) {
    TheHost().enabled = enable;
}

void VxUISystem::Update() {
    if (IsRunning()) KilnDriver::KilnInstance().Update();
}

void VxUISystem::OnPostRender() {
    if (IsRunning()) KilnDriver::KilnInstance().OnPostRender();
}

// The test matters because `Instance` would otherwise make the stage on the spot, ahead of the
// driver. Before `Start` the node is dropped without notice; the other add and remove methods do
// the same.
void VxUISystem::AddToUILayer(const Ref<DisplayNode>& node) {
    if (TheHost().started) UIStage::Instance().UILayerAddChild(node);
}

void VxUISystem::AddToHUDLayer(const Ref<DisplayNode>& node) {
    if (TheHost().started) UIStage::Instance().HUDLayerAddChild(node);
}

void VxUISystem::AddToAlertLayer(const Ref<DisplayNode>& node) {
    if (TheHost().started) UIStage::Instance().UIAlertLayerAddChild(node);
}

void VxUISystem::RemoveComponent(const Ref<DisplayNode>& node, bool dispose) {
    if (TheHost().started) UIStage::Instance().RemoveChild(node, dispose);
}

void VxUISystem::RemoveAllComopnent(bool dispose) {
    if (TheHost().started) UIStage::Instance().RemoveAllChildren(dispose);
}

bool VxUISystem::CanTouchPass() {
    return (engine::Input::Touches().empty() || InputFocus::IsOnScene()) &&
           !UETutoialSystem::GetInstance().HoldsPlayer() && TestTouchPass(UIStage::Instance(), kDepthOfForms);
}

// With a depth of 3 from the stage, the count falls to 2 at the root, 1 at a layer and 0 at a
// form. The form's own flag is still read, but its children are not visited. A hidden node passes
// touches together with its whole branch.
bool VxUISystem::TestTouchPass(const DisplayNode& node, int depth) {
    if (!node.Visible()) return true;
    if (node.TouchStopHere()) return false;
    for (int i = 0; depth > 0 && i < node.NumChildren(); ++i) {
        if (!TestTouchPass(*node.GetChildAt(i), depth - 1)) return false;
    }
    return true;
}

Ref<DisplayNode> VxUISystem::NodeAt(const Point2D& pixel) {
    return NodeAtOrBelow(RefTo<DisplayNode>(&UIStage::Instance()), pixel);
}

void UIAppHost::SetTestDataPath(const std::string& folder) {
    KilnDriver::SetTestDataPath(folder);
}

Ref<Image> UIAppHost::DecodeImage(ByteView file, const std::string& path) {
    return MakeRef<KilnImage>(file, path);
}

// Gives null before `Start`, when there is no editor. For "/tarvex/common/panel.png" the shared
// name is "tarvex/common/panel.png", and the file path is the root, a slash and that name.
Ref<Image> UIAppHost::CachedImage(const std::string& relativePath) {
    const Ref<TarvexUIEditor> editor = TheHost().editor;
    // Layouts name their images without the leading slash; under the same name, both share one.
    const std::string name = relativePath.substr(relativePath.starts_with('/') ? 1 : 0);
    return editor ? editor->AddImage(name)->GetImage(editor->GetRoot() + "/" + name) : nullptr;
}

}  // namespace tarvex::ui
