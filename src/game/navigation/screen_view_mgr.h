#pragma once

#include "core/util/multicast.h"
#include "game/navigation/screen_view.h"
#include "platform/engine/scene/handle.h"

namespace tarvex::ui {
class Form;
class UICanvas;
}  // namespace tarvex::ui

namespace tarvex::game {

class IScreenViewProxy;

/// The stack of screens. A navigation only changes the list and names the pending screen; the update of a later frame
/// leaves the current one and enters that, behind a black mask if it has to load. So anything may navigate at any time,
/// and the last navigation wins. A name that is not registered is ignored. Frame thread only.
class ScreenViewLayer : public ScreenView {
public:
    using Name = const std::string&;

    float fadeSpeed = 0.5f;

    static void Describe();

    /// The first proxy of a name stays, unless it is a stand-in, or a script's whose Lua state has been closed.
    static bool RegViews(const Ref<IScreenViewProxy>& proxy);
    static void UnRegView(Name name);
    static Ref<IScreenViewProxy> GetView(Name name);

    /// The screen entered last; null before the first.
    ScreenView* currentView() const { return currentView_.Get(); }
    /// Its name; empty before the first.
    std::string currentState() const;
    /// Whether a navigation is yet to be completed. It still is while the current screen is being left.
    bool IsNavigating() const { return static_cast<bool>(nextView_); }
    /// Whether it leads on to a screen from which Back will return to the current one.
    bool IsLeadingOn() const;

    /// The player's way to a screen: `CheckOpen`, the end of the tutorial's step, and then `NavToWithArgs`.
    void NavTo(Name name, ScreenArgs args = {});
    /// Back to the topmost screen of that name, or else on to a new one.
    void NavToWithArgs(Name name, ScreenArgs args);
    // These three do nothing when the current or the pending screen has that name. The last two ask `CheckOpen`.
    void Push(Name name, ScreenArgs args = {});
    void Replace(Name name, ScreenArgs args = {});
    void ReplaceTop(Name name, ScreenArgs args = {});
    /// Puts a new screen in the place of the current or the pending one if that has this name, and says whether it has.
    bool Renew(Name name, ScreenArgs args = {});
    void PushView(ScreenView& view);
    void ReplaceTopView(ScreenView& view);

    void Pop();
    void NavBack() { Pop(); }
    /// For a page's back button: leaves the screen whose own page it is, or else closes it.
    void GoBackFrom(ui::Form& page);
    void PopToRoot() { PopTo(0, ScreenArgs()); }
    /// Without `args` the screen keeps its own.
    void PopTo(int depth, std::optional<ScreenArgs> args);
    /// Pops only while that screen is the current one and no way to it is pending.
    void PopSafe(const ScreenView* view);

    /// Whether the player may open that screen yet. If not, a toast says why, unless he is on his way to the login.
    bool CheckOpen(Name name) const;
    void resetStaticParams();
    void OnAppPause(bool pause) override;

protected:
    void OnUpdate() override;

private:
    using Screen = engine::Handle<ScreenView>;

    /// Null when the name is unknown, or is that of the current or the pending screen.
    ScreenView* CreateView(Name name, ScreenArgs args);
    void LeadTo(const Screen& screen);
    void Drop(const Screen& screen);
    void SwitchToPending();
    void StartLoading();
    void LeaveCurrent();
    void EnterCurrent();
    void CreateMask();
    float FadeMaskTowards(float alpha);
    void FadeOut();

    /// Root first.
    std::vector<Screen> stackView_;
    Screen currentView_;
    Screen nextView_;
    Ref<ui::UICanvas> maskLayer_;
    double fadeStartTime_ = 0;
};

/// The game's one stack, on the persistent entity "ScreenViewMgr".
class ScreenViewMgr final : public ScreenViewLayer {
public:
    static ScreenViewMgr& Instance();
};

}  // namespace tarvex::game
