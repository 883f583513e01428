/*
 * Tracks running waits and shows one spinner overlay for all of them. The static functions of
 * Loading go to a LoadingManager that is created on the first start; it makes a child entity with
 * a Loading component for each wait and, for a positive time-out, a callback in the app's
 * scheduler. The first wait puts up the overlay and the end of the last takes it down. A time-out
 * and an explicit stop take the same path through StopLoading, which cancels a pending timer and
 * destroys the wait's entity.
 */
#include "ui/render/stage/loading.h"

#include "app/assets/loader_utils.h"
#include "app/scheduler.h"
#include "core/reflection/describe.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/time.h"
#include "ui/core/actions/timed_actions.h"
#include "ui/core/components/ui_image_box.h"
#include "ui/core/graphics/graphics.h"
#include "ui/core/graphics/image.h"
#include "ui/render/stage/ui_stage.h"
#include "ui/render/stage/vx_ui_system.h"

namespace tarvex::ui {
namespace {

using engine::Handle;

constexpr float kFadeSeconds = 1;
constexpr double kDegreesPerSecond = 200;
constexpr double kFullTurn = 360;

/// A picture of the common folder, centred on a point. A missing one leaves the box empty.
Ref<UIImageBox> CentredPicture(const std::string& name, const Point2D& centre) {
    const auto box = MakeRef<UIImageBox>();
    if (const Ref<Image> image = app::LoaderUtils::LoadImage("/common/", name)) {
        box->SetImage(image, Rectangle2D(static_cast<float>(image->Width()), static_cast<float>(image->Height())));
        // Width and Height are read back from the box, so the picture must be set before.
        box->SetLocation(centre.x - box->Width() / 2, centre.y - box->Height() / 2);
    }
    return box;
}

/// Turns about its origin by the clock, so that a slow frame does not slow it.
class VxUILoading final : public DisplayNode {
public:
    // Centred on the node's own origin, so that the rotation turns the picture about its middle.
    VxUILoading() { AddChild(CentredPicture("loading", {})); }

    void Visit(Graphics& g) override {
        const SavedTransform saved(g);
        // The remainder is taken before the cast to float, which keeps the angle fine after hours:
        // at 10000 seconds the product is 2000000 degrees, and only 200 is cast.
        g.rotate(static_cast<float>(std::fmod(engine::Time::Now() * kDegreesPerSecond, kFullTurn)));
        DisplayNode::Visit(g);
    }
};

class VxUILoadingContainer final : public DisplayNode {
public:
    VxUILoadingContainer() : DisplayNode("VxUILoadingContainer") {
        const Rectangle2D screen = UIStage::Instance().ScreenArea();
        // Counted from cavBg_, which is itself moved to the area's corner, so x and y are left
        // out.
        const Point2D centre(screen.width / 2, screen.height / 2);
        const auto spinner = MakeRef<VxUILoading>();
        spinner->SetX(centre.x);
        spinner->SetY(centre.y);

        cavBg_->SetLocation(screen.x, screen.y);
        cavBg_->setSize(screen.width, screen.height);
        cavBg_->AddChild(CentredPicture("loading_bg", centre));
        cavBg_->AddChild(spinner);
        AddChild(cavBg_);
        SetTouchStopHere(true);
    }

    void FadeIn() {
        const auto fade = MakeRef<FadeAction>();
        fade->SetTargetAlpha(1);
        fade->SetDuration(kFadeSeconds);
        fade->SetTransitionsType(Transitions::EASE_IN);
        cavBg_->SetAlpha(0);
        cavBg_->AddAction(fade);
    }

private:
    Ref<UICanvas> cavBg_ = MakeRef<UICanvas>();
};

/// Owns the running waits and their one overlay. It belongs to the scene, and takes both with it.
class LoadingManager final : public engine::Component {
public:
    /// Empty until a wait has been started in this scene.
    static Handle<LoadingManager>& Current() { return Singleton<Handle<LoadingManager>>::Get(); }

    static LoadingManager& Instance() {
        if (!Current()) Current() = engine::Entity::Create("LoadingManager").Add<LoadingManager>();
        return *Current();
    }

    bool HasWaits() const { return !loadingList_.empty(); }

    Loading& StartLoading(float timeout, bool fade) {
        if (!overlay_) ShowOverlay(fade);
        Loading& loading = engine::Entity::Create("Loading", &GetEntity()).Add<Loading>();
        // With a time-out of 0 or less the wait runs until something stops it.
        if (timeout > 0) StartTimer(loading, timeout);
        loadingList_.emplace_back(loading);
        return loading;
    }

    void StopLoading(Handle<Loading> loading) {
        if (loading) {
            std::erase(loadingList_, loading);
            End(*loading);
        } else {
            // The list is emptied first, then the waits end; any that is already destroyed tests
            // false and is skipped.
            for (const Handle<Loading>& each : std::exchange(loadingList_, {})) {
                if (each) End(*each);
            }
        }
        if (loadingList_.empty() && overlay_) std::exchange(overlay_, nullptr)->RemoveFromParent(true);
    }

private:
    // The timers sit in the app's scheduler and the overlay in the alert layer, so the manager has
    // to clear both when it goes.
    void OnDestroy() override { StopLoading(nullptr); }

    void ShowOverlay(bool fade) {
        overlay_ = MakeRef<VxUILoadingContainer>();
        VxUISystem::AddToAlertLayer(overlay_);
        if (fade) overlay_->FadeIn();
    }

    void StartTimer(Loading& loading, float timeout) {
        // Holds a handle and not a reference, because the wait may be gone by the time the timer
        // fires.
        const auto timeOut = [wait = Handle<Loading>(loading)] {
            if (wait) wait->Stop();
            return true;
        };
        scheduler_ = app::Scheduler::Instance();
        loading.timer = scheduler_->schedule(timeOut, timeout, 1);
    }

    void End(Loading& loading) {
        // Taken out first, so that ending the same wait again finds no timer to cancel.
        const Ref<Callable> timer = std::exchange(loading.timer, nullptr);
        if (timer && scheduler_) scheduler_->unschedule(timer);
        loading.GetEntity().Destroy();
    }

    Ref<VxUILoadingContainer> overlay_;
    std::vector<Handle<Loading>> loadingList_;
    /// Kept, because asking for the scheduler while the application quits would make a new one.
    Handle<app::Scheduler> scheduler_;
};

}  // namespace

void Loading::Describe() {
    using T = Loading;
    Class<T, engine::Component>("VxUI.Loading")
        .Abstract()
        .Field("hit", &T::hit)
        .Field("timer", &T::timer)
        .StaticMethod("StartLoading", [](float timeout, bool fade) { return StartLoading(timeout, fade); })
        .Defaults(kDefaultTimeout, false)
        .StaticMethod("StopLoading", [](T* loading) { StopLoading(loading); })
        .StaticMethod("IsRunning", &T::IsRunning)
        // Static, so that a reply which comes after the time-out can still call it on what is left of the indicator.
        .StaticMethod("Stop", [](T& loading) { StopLoading(&loading); });
}

Handle<Loading> Loading::StartLoading(float timeout, bool fade, std::source_location caller) {
    Loading& loading = LoadingManager::Instance().StartLoading(timeout, fade);
    loading.hit = fmt::format("{}:{}", caller.file_name(), caller.line());
    return loading;
}

void Loading::StopLoading(Handle<Loading> loading) {
    // Uses Current and not Instance, so that a stop without a manager does not create one.
    if (LoadingManager::Current()) LoadingManager::Current()->StopLoading(loading);
}

bool Loading::IsRunning() {
    return LoadingManager::Current() && LoadingManager::Current()->HasWaits();
}

bool Loading::IsIndicator(const DisplayNode& node) {
    // The overlay's class is private to this file, so other code has to ask here.
    return dynamic_cast<const VxUILoadingContainer*>(&node);
}

bool Loading::IsInFront() {
    // So far out, only what stops every touch is hit.
    constexpr float kNowhere = std::numeric_limits<float>::infinity();
    // Without a wait no hit test is made and the answer is false.
    const Ref<DisplayNode> hit = IsRunning() ? VxUISystem::NodeAt({kNowhere, kNowhere}) : nullptr;
    return hit && IsIndicator(*hit);
}

}  // namespace tarvex::ui
