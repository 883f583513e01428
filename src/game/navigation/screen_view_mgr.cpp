/*
 * Keeps the registry of screen proxies and the stack of screens, and carries out navigation in two
 * stages. The navigation methods settle stackView_ at once and name the target in nextView_, while
 * currentView_ stays as it is. OnUpdate later leaves the current screen and enters the pending
 * one, directly or behind a mask with loading in between. A screen taken off the stack is disposed
 * at once, unless it is the current one, which the update ends when it leaves it. Since nextView_
 * holds a single target, a later navigation overrides an earlier one.
 */
#include "game/navigation/screen_view_mgr.h"

#include "app/assets/loader_utils.h"
#include "app/kiln_singleton.h"
#include "app/lang_manager.h"
#include "core/log/mistake.h"
#include "core/reflection/describe.h"
#include "core/util/numbers.h"
#include "core/util/stack_room.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/role_tables.h"
#include "game/navigation/navigation_events.h"
#include "game/navigation/screen_view_proxy.h"
#include "game/session/screen_names.h"
#include "game/toolkit/forms/form.h"
#include "game/toolkit/forms/tip.h"
#include "platform/engine/scene/guarded.h"
#include "platform/engine/time.h"
#include "platform/lua/lua_values.h"
#include "ui/core/components/ui_compment.h"
#include "ui/render/stage/ui_stage.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::game {
namespace {

using engine::Guarded;

/// The mask's alpha at which it counts as black, and as gone.
constexpr float kOpaque = 0.98f, kClear = 0.01f;

struct Registry {
    HashMap<std::string, Ref<IScreenViewProxy>> mapRegProxy;
};

auto& Proxies() {
    return Singleton<Registry>::Get().mapRegProxy;
}

// A stack is itself a ScreenView, so it could be passed to PushView or ReplaceTopView.
void RequireOther(const ScreenView& stack, const ScreenView& view) {
    if (&view == &stack) throw ArgumentException("A stack of screens cannot hold itself");
}

}  // namespace

void ScreenViewLayer::Describe() {
    using T = ScreenViewLayer;
    Class<IScreenViewProxy>("IScreenViewProxy")
        .Property("name", &IScreenViewProxy::name)
        .Method("CreateView", &IScreenViewProxy::CreateView);
    // Scripts get NavTo with a name only; those that have arguments to pass use NavToWithArgs,
    // which asks neither CheckOpen nor the tutorial.
    Class<T, ScreenView>("ScreenViewLayer")
        .Field("fadeSpeed", &T::fadeSpeed)
        .Property("currentView", &T::currentView)
        .Property("currentState", &T::currentState)
        .StaticMethod("RegViews", &T::RegViews)
        .StaticMethod("UnRegView", &T::UnRegView)
        .StaticMethod("GetView", &T::GetView)
        .Method("NavTo", [](T& self, Name name) { self.NavTo(name); })
        .Method("NavToWithArgs", &T::NavToWithArgs)
        .Method("Push", &T::Push)
        .Defaults(nullptr)
        .Method("Replace", &T::Replace)
        .Defaults(nullptr)
        .Method("ReplaceTop", &T::ReplaceTop)
        .Defaults(nullptr)
        .Method("PushView", &T::PushView)
        .Method("ReplaceTopView", &T::ReplaceTopView)
        .Method("Pop", &T::Pop)
        .Method("NavBack", &T::NavBack)
        .Method("PopToRoot", &T::PopToRoot)
        .Method("PopTo", &T::PopTo)
        .Method("PopSafe", &T::PopSafe)
        .Method("CheckOpen", &T::CheckOpen)
        .Method("resetStaticParams", &T::resetStaticParams);
    Class<ScreenViewMgr, T>("ScreenViewMgr")
        .StaticProperty("Instance", &ScreenViewMgr::Instance)
        .StaticProperty("instance", &ScreenViewMgr::Instance);
}

ScreenViewMgr& ScreenViewMgr::Instance() {
    return app::PersistentComponent<ScreenViewMgr>("ScreenViewMgr");
}

// ---- The registry ----

bool ScreenViewLayer::RegViews(const Ref<IScreenViewProxy>& proxy) {
    // GetView hides a proxy whose IsGone is true, so such an entry does not block the name and is
    // overwritten by Put.
    if (GetView(proxy->name())) {
        LogMistake("RegViews: there is a screen " + proxy->name() + " already, which stays");
        return false;
    }
    Proxies().Put(proxy->name(), proxy);
    return true;
}

void ScreenViewLayer::UnRegView(Name name) {
    Proxies().Remove(name);
}

Ref<IScreenViewProxy> ScreenViewLayer::GetView(Name name) {
    const Ref<IScreenViewProxy> proxy = Proxies().Get(name);
    return proxy && !proxy->IsGone() ? proxy : nullptr;
}

// ---- Navigation ----

std::string ScreenViewLayer::currentState() const {
    return currentView_ ? currentView_->name() : "";
}

bool ScreenViewLayer::IsLeadingOn() const {
    // After a push from A to B the stack is A, B and the current A is still in it: true. After a
    // pop from B to A only A is left and the current B is not found: false.
    return IsNavigating() && std::ranges::find(stackView_, currentView_) != stackView_.end();
}

void ScreenViewLayer::NavTo(Name name, ScreenArgs args) {
    // Asked first, so that a refused navigation leaves the tutorial's step alone.
    if (!CheckOpen(name)) return;
    ui::UETutoialSystem::GetInstance().EndTutoial();
    if (name == kCityScreen) resetStaticParams();
    NavToWithArgs(name, std::move(args));
}

void ScreenViewLayer::NavToWithArgs(Name name, ScreenArgs args) {
    for (int depth = Count(stackView_) - 1; depth >= 0; --depth) {
        // If the match is already the top, PopTo returns without a change, and the new arguments
        // are not taken over.
        if (stackView_[depth]->name() == name) return PopTo(depth, std::move(args));
    }
    Push(name, std::move(args));
}

void ScreenViewLayer::Push(Name name, ScreenArgs args) {
    if (ScreenView* view = CreateView(name, std::move(args))) PushView(*view);
}

void ScreenViewLayer::Replace(Name name, ScreenArgs args) {
    ScreenView* view = CheckOpen(name) ? CreateView(name, std::move(args)) : nullptr;
    if (!view) return;
    // The new screen was made first, so an unknown or refused name leaves the stack untouched.
    // From A, B, C, this pops to A, and the next call puts the new screen in A's place.
    PopToRoot();
    ReplaceTopView(*view);
}

void ScreenViewLayer::ReplaceTop(Name name, ScreenArgs args) {
    if (ScreenView* view = CheckOpen(name) ? CreateView(name, std::move(args)) : nullptr) ReplaceTopView(*view);
}

bool ScreenViewLayer::Renew(Name name, ScreenArgs args) {
    // A pending screen counts as the top, since it is what the player is about to see.
    const Screen& top = nextView_ ? nextView_ : currentView_;
    const Ref<IScreenViewProxy> proxy = GetView(name);
    if (!proxy || !top || top->name() != name) return false;
    // Made by the proxy directly, because this class's CreateView refuses the name of the current
    // or pending screen.
    ScreenView* view = proxy->CreateView(*this);
    view->args = std::move(args);
    ReplaceTopView(*view);
    return true;
}

void ScreenViewLayer::PushView(ScreenView& view) {
    RequireOther(*this, view);
    stackView_.emplace_back(view);
    LeadTo(view);
}

void ScreenViewLayer::ReplaceTopView(ScreenView& view) {
    RequireOther(*this, view);
    if (stackView_.empty()) return PushView(view);
    LeadTo(view);
    // The new screen is in the list and pending before the old one is disposed, so a navigation
    // made by the old one's OnDispose works on the settled list and wins.
    Drop(std::exchange(stackView_.back(), view));
}

void ScreenViewLayer::Pop() {
    // The empty arguments are a value and not an absent one, so the screen returned to loses those
    // it had. With one screen or none the depth is negative and nothing happens.
    PopTo(Count(stackView_) - 2, ScreenArgs());
}

void ScreenViewLayer::GoBackFrom(ui::Form& page) {
    page.IsOwnPageOfScreen() ? NavBack() : page.Close();
}

void ScreenViewLayer::PopTo(int depth, std::optional<ScreenArgs> args) {
    // The top itself is no target either: with A, B, C, D, depths 0 to 2 are accepted. PopTo(1)
    // then drops D and C, in that order, and keeps A, B.
    if (depth < 0 || depth >= Count(stackView_) - 1) return;
    LeadTo(stackView_[depth]);
    if (args) nextView_->args = std::move(*args);

    // The list is settled first, because a screen may navigate as it is disposed.
    const std::vector<Screen> dropped(stackView_.rbegin(), stackView_.rend() - depth - 1);
    stackView_.resize(depth + 1);
    for (const Screen& screen : dropped) Drop(screen);
    if (stackView_.size() == 1 && stackView_.front()->name() == kCityScreen) resetStaticParams();
}

void ScreenViewLayer::PopSafe(const ScreenView* view) {
    if (view != nextView_.Get() && view == currentView_.Get()) Pop();
}

ScreenView* ScreenViewLayer::CreateView(Name name, ScreenArgs args) {
    // Guards against a double tap, say, stacking the same screen twice.
    if (currentState() == name || (nextView_ && nextView_->name() == name)) return nullptr;
    const Ref<IScreenViewProxy> proxy = GetView(name);
    if (!proxy) {
        LogMistake("There is no screen " + std::string(name));
        return nullptr;
    }
    ScreenView* view = proxy->CreateView(*this);
    view->args = std::move(args);
    return view;
}

void ScreenViewLayer::LeadTo(const Screen& screen) {
    nextView_ = screen;
}

void ScreenViewLayer::Drop(const Screen& screen) {
    // The current one, running or still loading, is ended by the update that leaves it.
    if (screen == currentView_) return;
    // Such a screen was either left earlier, and so has had its Exit, or never entered; only
    // disposal remains.
    Guarded(*screen, [&] { screen->OnDispose(); });
    screen->GetEntity().Destroy();
}

bool ScreenViewLayer::CheckOpen(Name name) const {
    using app::LangManager, app::LangMsgType;
    // The way out of whatever has failed, even if that is the reading of the tables.
    if (name == kLoginScreen) return true;
    // The player has just logged out, and a battle may have loaded in the same frame.
    if (nextView_ && nextView_->name() == kLoginScreen) return false;
    const Ref<data::RoleData>& role = data::GameDataManager::Instance().roleData;
    const Ref<data::ModuleConfig> feature = role && role->roleView ? role->GetModuleConfigByStateName(name) : nullptr;
    // Without a role, its view or an entry for the name there is no rule to apply, so the screen
    // counts as open.
    if (!feature) return true;
    if (!feature->isOpen) {
        ui::Tip::Toast(LangManager::GetMsg(LangMsgType::NETTIPS, "nettips_module_not_open"));
        return false;
    }
    // With a needLevel of 10, level 9 gets the toast and level 10 may pass.
    if (role->roleView->level < feature->needLevel) {
        ui::Tip::Toast(LangManager::GetMsg(LangMsgType::NETTIPS, "nettips_module_level_down", feature->needLevel));
        return false;
    }
    return true;
}

void ScreenViewLayer::resetStaticParams() {
    if (const Ref<data::RoleData>& role = data::GameDataManager::Instance().roleData) {
        role->isAtlas = false;
        if (const Ref<lua::LuaTable> extendData = role->ExtendData()) {
            extendData->Set("intoAttendant", false);
            extendData->Set("NavToArgs", nullptr);
        }
    }
    // Raised even when no role is loaded, since listeners hold navigation state of their own.
    NavigationEvents::Instance().ReturningToCity();
}

void ScreenViewLayer::OnAppPause(bool pause) {
    RequireStackRoom();  // Two stacks may hold each other.
    // Goes over a copy, top first, because a screen may navigate in its handler and so change
    // stackView_.
    for (const Screen& screen : std::vector(stackView_.rbegin(), stackView_.rend())) {
        if (screen) Guarded(*screen, [&] { screen->OnAppPause(pause); });
    }
}

// ---- The transition, a step in each frame ----

void ScreenViewLayer::OnUpdate() {
    // A screen without loading is entered in a single update. One that loads takes several: the
    // mask is made, it darkens to kOpaque, the old screen is left, doLoading starts, and updates
    // then wait while the state is STATE_LOAD. Once the screen is entered nextView_ is null, and
    // the mask fades out.
    if (!nextView_) return FadeOut();
    if (nextView_->state == State::STATE_LOAD) return;
    if (!nextView_->needLoad()) return SwitchToPending();
    // The old screen has been left behind the mask by now, and the pending one became current
    // without being entered.
    if (nextView_ == currentView_) return StartLoading();
    if (!maskLayer_) return CreateMask();
    if (FadeMaskTowards(1) < kOpaque) return;
    maskLayer_->SetEnable(false);
    SwitchToPending();
}

void ScreenViewLayer::SwitchToPending() {
    LeaveCurrent();
    // Read only after the old screen has left, so a navigation made in its OnExit decides what
    // comes next.
    currentView_ = nextView_;
    if (!currentView_->needLoad()) EnterCurrent();
}

void ScreenViewLayer::LeaveCurrent() {
    const Screen left = currentView_;
    if (!left) return;
    Guarded(*left, [&] { left->Exit(); });
    // A screen still on the stack lies below the new one and is only paused; it will be entered
    // again on the way back.
    if (std::ranges::find(stackView_, left) != stackView_.end()) return;
    Guarded(*left, [&] { left->End(); });
    left->GetEntity().Destroy();
}

void ScreenViewLayer::EnterCurrent() {
    // Cleared first, so that a navigation made while entering stands.
    nextView_ = nullptr;
    currentView_->TryToEnter();
}

void ScreenViewLayer::StartLoading() {
    const Screen loading = currentView_;
    loading->state = State::STATE_LOAD;
    // The report may come late or twice. It counts only while this screen is alive, still pending
    // and still loading; after entry nextView_ is null, so a second 1 does nothing.
    loading->doLoading([this, loading](float progress) {
        // The stack outlives its screens.
        if (progress >= 1 && loading && loading == nextView_ && loading->state == State::STATE_LOAD) EnterCurrent();
    });
}

void ScreenViewLayer::CreateMask() {
    ui::UIStage& stage = ui::UIStage::Instance();
    const ui::Rectangle2D screen = stage.ScreenArea();
    maskLayer_ = MakeRef<ui::UICanvas>();
    // A unit more above and below hides the rounding at the edges.
    maskLayer_->SetLocation(screen.x, screen.y - 1);
    // For an area at y 0 with height 720, the mask runs from -1 to 721.
    maskLayer_->setSize(screen.width, screen.height + 2);
    maskLayer_->Layout()->SetImage(app::LoaderUtils::LoadImage("/common/", "ui_black"),
                                   ui::SkinStyle::IMAGE_STYLE_BACK_4, 0);
    maskLayer_->SetAlpha(0);
    fadeStartTime_ = engine::Time::UnscaledNow();
    stage.UIAlertLayerAddChild(maskLayer_);
}

float ScreenViewLayer::FadeMaskTowards(float alpha) {
    // Time is counted from the mask's creation. At a fadeSpeed of 0.5, one second gives a share of
    // 0.5, which takes an alpha of 0.6 to 0.8 on the way to 1; from two seconds on the share is 1
    // and the target is reached at once.
    const float share = fadeSpeed * static_cast<float>(engine::Time::UnscaledNow() - fadeStartTime_);
    maskLayer_->SetAlpha(std::lerp(maskLayer_->Alpha(), alpha, std::clamp(share, 0.0f, 1.0f)));
    return maskLayer_->Alpha();
}

void ScreenViewLayer::FadeOut() {
    // The member is cleared as the mask goes, so the next loading screen makes a new one. A
    // navigation that comes before then reuses the fading mask.
    if (maskLayer_ && FadeMaskTowards(0) <= kClear) std::exchange(maskLayer_, nullptr)->RemoveFromParent(true);
}

}  // namespace tarvex::game
