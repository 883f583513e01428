/*
 * Plays pooled effects on the scene and a short zoom on display components. UIEffectMono::show()
 * creates a holder entity and asks the pool for the effect; when that has loaded, Play() fills the
 * holder and starts a timer, whose end leads to oncomplete(). UIEffects::ZoomInOut() puts a
 * component into a temporary canvas, scales that canvas up and down by two chained actions, and
 * then restores the component to its old parent.
 */
#include "ui/widgets/effects.h"

#include "app/assets/object_pool_mgr.h"
#include "app/util/scene_roots.h"
#include "app/util/transform_extensions.h"
#include "core/log/debuger.h"
#include "core/text/strings.h"
#include "platform/tween/tween.h"
#include "ui/core/actions/timed_actions.h"
#include "ui/core/components/ui_compment.h"

namespace tarvex::ui {
namespace {

const std::string kEffectFolder = "/res/tarvex/effect/";
const std::string kBundleSuffix = ".assetBundles";
constexpr int kEffectLayer = 8;
constexpr float kLingerSeconds = 0.1f;

constexpr const char* kZoomCanvas = "ZoomInOut";
constexpr float kZoomScale = 3;
constexpr float kZoomSeconds = 0.2f;

// Runs when loading has ended, by which time the holder may be gone, hence the first check. The
// effect must be applied before the layer and the life time are dealt with, since both work on the
// tree that then hangs under the holder. A life time of 1.5 seconds gives a timer of 1.6.
void Play(const Handle<Entity>& holder, const Ref<app::ObjectPoolData>& effect) {
    if (!holder) return Debuger::Log(" parent is null !");
    if (!effect || !effect->IsCanClone()) return;
    effect->ApplyGameObject(holder.Get());
    holder->SetLayerOfTree(kEffectLayer);
    tween::Options options;
    options.time = app::TransformExtensions::GetLifeTime(*holder) + kLingerSeconds;
    // Has to match the name of UIEffectMono::oncomplete(), which is why show() adds that component
    // to the holder.
    options.completeMessage = "oncomplete";
    tween::Timer(*holder, std::move(options));
}

Ref<ScaleAction> StartZoom(UICompment& canvas, float scale, int curve) {
    const auto zoom = MakeRef<ScaleAction>();
    zoom->SetScaleX(scale);
    zoom->SetScaleY(scale);
    zoom->SetArchorSize(MakeRef<Rectangle2D>(0.0f, 0.0f, canvas.Width(), canvas.Height()));
    zoom->SetDuration(kZoomSeconds);
    zoom->SetTransitionsType(curve);
    canvas.AddAction(zoom);
    return zoom;
}

}  // namespace

void UIEffectMono::show(const std::string& resName, Vec3 position) {
    Entity& holder = Entity::Create("parent", &app::SceneRoots::GetRoot("ConstMaster"));
    holder.Add<UIEffectMono>();
    holder.SetLocalPosition(position);
    // A bare "hit" becomes "/res/tarvex/effect/hit.assetBundles"; a name that already contains the
    // suffix is used unchanged.
    app::ObjectPoolMgr::Instance().LoadObjecPoolData(
        Contains(resName, kBundleSuffix) ? resName : kEffectFolder + resName + kBundleSuffix,
        [holder = Handle<Entity>(holder)](const app::LoadError&, const auto& effect) { Play(holder, effect); },
        app::ObjectPoolType::ENEMY);
}

void UIEffectMono::oncomplete() {
    // The pooled objects are found through the holder's tree, so they must be released before the
    // holder is destroyed.
    for (app::ObjectPoolMono* pooled : GetEntity().GetAllInTree<app::ObjectPoolMono>(engine::Search::All)) {
        pooled->ReleaseObjectData();
    }
    GetEntity().Destroy();
}

void UIEffects::ZoomInOut(const Ref<UICompment>& ui) {
    const Ref<DisplayNode> parent = ui->Parent();
    if (parent->Name() == kZoomCanvas) return;  // It is swelling already.
    // Slot and position are read before the component moves into the canvas, because both change
    // with that move.
    const int index = parent->GetChildIndex(ui);
    const Vec2 home(ui->X(), ui->Y());

    const auto canvas = MakeRef<UICanvas>();
    canvas->SetName(kZoomCanvas);
    parent->AddChild(canvas);
    canvas->setSize(ui->Width(), ui->Height());
    canvas->SetLocation(home.x, home.y);
    canvas->AddChild(ui);
    ui->SetLocation(0, 0);

    const auto putBack = [index, home](const Ref<ActionNode>& holder) {
        const Ref<DisplayNode> above = holder->Parent();
        if (!above) return;
        for (const Ref<DisplayNode>& held : holder->GetChildren()) {
            above->AddChildAt(held, index);
            held->SetX(home.x);
            held->SetY(home.y);
        }
        // Comes last, so that the canvas no longer holds the component when it is removed.
        holder->RemoveFromParent(true);
    };
    // The second zoom starts when the first ends, and only the second has putBack attached. Up to
    // 3 and back to 1 takes 0.2 + 0.2 = 0.4 seconds.
    StartZoom(*canvas, kZoomScale, Transitions::EASE_OUT)
        ->ActionFinishCallBack.Add([putBack](const Ref<ActionNode>& holder) {
            StartZoom(*Cast<UICompment>(holder), 1, Transitions::EASE_IN)->ActionFinishCallBack.Add(putBack);
        });
}

}  // namespace tarvex::ui
