/*
 * Fills ScreenViewLayer with the screens that can be opened by name. A screen with a class gets a
 * ScreenViewProxy for that class, while a name without one gets a MissingScreen, whose CreateView
 * shows a tip and yields no view. RegisterScreens enters both kinds, and small screens such as
 * StateFormation are defined here as well.
 */
#include "shell/screens/host_states.h"

#include "shell/boot/state_loading.h"
#include "shell/boot/state_splash.h"
#include "shell/city/state_main_menu.h"
#include "shell/hud/main_formation_ui.h"
#include "shell/login/state_login.h"
#include "shell/login/state_main_loading.h"
#include "shell/screens/screen_view_mgr.h"
#include "shell/screens/screen_view_proxy.h"
#include "ui/toolkit/forms/tip.h"
#include "ui/toolkit/scene/util.h"

namespace tarvex::shell {
namespace {

/// Shows nothing.
class StateEmpty final : public ScreenView {};

/// The frame of the formation screen, with the city hidden.
class StateFormation final : public ScreenView {
public:
    void OnEnter() override {
        ui::Util::GetRoot(StateMainMenu::kCityRoot).SetActive(false);
        form_ = MakeRef<MainFormationUI>();
        form_->Show();
    }
    void OnExit() override {
        // The member is emptied before Close runs, so a repeated exit finds no form and closes
        // nothing twice.
        if (const auto form = std::exchange(form_, {})) form->Close();
    }

private:
    Ref<MainFormationUI> form_;
};

/// Stands for a screen that this client does not have: the player is told, and stays where they are. Scripts may
/// bring one of that name.
class MissingScreen final : public IScreenViewProxy {
public:
    MissingScreen(std::string name, std::string feature)
        : IScreenViewProxy(std::move(name)), feature_(std::move(feature)) {}

    ScreenView* CreateView(ScreenView&) override {
        ui::Tip::NotAvailable(feature_);
        return nullptr;
    }
    // Tells this entry apart from a real screen, whose name a script should not need to take over.
    bool IsStandIn() const override { return true; }

private:
    std::string feature_;
};

// Screen name, then the feature that the tip names. Several screens may share a feature: StateBag
// has its own, while StateBattlePrepare and StateTimePVEBattle both report "Battles".
constexpr std::pair<const char*, const char*> kMissingScreens[] = {
    {"StatePvE", "Campaign"},
    {"StatePvEDetail", "Campaign"},
    {"StateZhenfa", "Formations"},
    {"StateHeroView", "Heroes"},
    {"StateHeroInfo", "Heroes"},
    {"StateBag", "Bag"},
    {"StateEquip", "Equipment"},
    {"StateShopView", "Merchant"},
    {"StateBattlePrepare", "Battles"},
    {"StateBattleTroops", "Battles"},
    {"StatePVPBattle", "Battles"},
    {"StateStoryPVEBattle", "Battles"},
    {"StateTimePVEBattle", "Battles"},
    {"StateVIP", "VIP"},
    {"StateBattleReplay", "Battle replays"},
};

// The name belongs to the proxy and not to the class, so one class can serve several names.
template <class Screen>
void Register(const char* name) {
    ScreenViewLayer::RegViews(MakeRef<ScreenViewProxy<Screen>>(name));
}

}  // namespace

void StateGameBase::OnEnter() {
    ui::Util::EnableBlur(true);
}

void StateGameBase::OnExit() {
    ui::Util::EnableBlur(false);
}

void RegisterScreens() {
    Register<StateSplash>("StateSplash");
    Register<StateLoading>("StateLoading");
    Register<StateLogin>("StateLogin");
    Register<StateMainLoading>("StateMainLoading");
    Register<StateMainMenu>(StateMainMenu::kName);
    Register<StateFormation>("StateFormation");
    Register<StateGameBase>("StateGameBase");
    // Three names share one blank class, each through a proxy of its own.
    for (const char* name : {"StateEmpty", "StateYuanfen", "StateRunTime"}) Register<StateEmpty>(name);
    for (const auto& [name, feature] : kMissingScreens)
        ScreenViewLayer::RegViews(MakeRef<MissingScreen>(name, feature));
}

}  // namespace tarvex::shell
