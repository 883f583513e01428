// The thin screens that give a form or a battle its place on the stack, so that the back key leads back from it.

#include "game/shell/screens/host_states.h"

#include "app/lua/lua_support.h"
#include "app/sound/music_mgr.h"
#include "core/log/engine_log.h"
#include "core/reflection/convert.h"
#include "core/text/number_text.h"
#include "game/battle/battle.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/constants.h"
#include "game/data/formation/formation_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/features/campaign/campaign.h"
#include "game/features/formation/formation.h"
#include "game/features/heroes/heroes.h"
#include "game/features/items/items.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/navigation/screen_view_proxy.h"
#include "game/session/screen_names.h"
#include "game/shell/boot/state_loading.h"
#include "game/shell/boot/state_splash.h"
#include "game/shell/city/state_main_menu.h"
#include "game/shell/hud/main_formation_ui.h"
#include "game/shell/login/state_login.h"
#include "game/shell/login/state_main_loading.h"
#include "game/toolkit/forms/form_manager.h"
#include "game/toolkit/forms/tip.h"
#include "ui/render/stage/tarvex_ui_editor.h"

namespace tarvex::game {
namespace {

using engine::Key;
using ui::TarvexUIEditor;

constexpr ui::Backdrop kBattlefield{.scene = ui::Backdrop::Battle, .blurred = false};

/// Shows nothing of its own.
class StateEmpty final : public ScreenView {};

/// Lies behind the developers' test battles.
class StateRunTime final : public ScreenView {
public:
    ui::Backdrop GetBackdrop() const override { return kBattlefield; }
};

// ---- Forms ----

enum HostOption : unsigned { kPassKeyUp = 1, kPassKeyDown = 2 };

/// A screen that shows a new form on each entry and closes it on exit. Screens hear keys also while they are left, and
/// then have no form to pass them to.
class FormHost : public ScreenView {
public:
    void OnEnter() override { OpenForm(); }
    void OnExit() override { CloseForm(); }
    void OnKeyUp(Key key) override {
        if (const auto form = form_; form && (options_ & kPassKeyUp)) form->OnKeyUp(key);
    }
    void OnKeyDown(Key key) override {
        if (const auto form = form_; form && (options_ & kPassKeyDown)) form->OnKeyDown(key);
    }

protected:
    explicit FormHost(unsigned options = 0) : options_(options) {}

    virtual void OpenForm() = 0;
    virtual void CloseForm() {
        if (const auto form = std::exchange(form_, nullptr)) form->Close();
    }

    void Show(const Ref<ui::VxUIFormBase>& form) {
        form_ = form;
        form->Show();
    }
    /// Throws for an argument of another type.
    template <class T>
    T ArgOr(size_t position, T absent) const {
        return position < args.size() ? args[position].As<T>() : absent;
    }

    Ref<ui::VxUIFormBase> form_;

private:
    unsigned options_;
};

/// The host of a form that takes no arguments.
template <auto makeForm, unsigned options = 0>
class PlainFormHost final : public FormHost {
public:
    PlainFormHost() : FormHost(options) {}

private:
    void OpenForm() override { Show(makeForm()); }
};

using StateBag = PlainFormHost<MakeBag, kPassKeyUp | kPassKeyDown>;
using StateEquip = PlainFormHost<MakeEquipmentBag, kPassKeyUp>;
using StateHeroView = PlainFormHost<MakeHeroList, kPassKeyUp | kPassKeyDown>;
using StateShopView = PlainFormHost<MakeMerchant>;

/// The frame of the formation screen.
class StateFormation final : public FormHost {
    void OpenForm() override { Show(MakeRef<MainFormationUI>()); }
};

/// The choice of an army before a battle.
class StateBattlePrepare final : public FormHost {
    void OpenForm() override { Show(MakeBattlePrepare()); }
};

/// One hero's details. Whoever navigates here first leaves {hero, isAtlas} in the role's "NavToArgs", where it also
/// outlasts a visit to another screen.
class StateHeroInfo final : public FormHost {
    void OpenForm() override {
        const auto values = data::CurrentRole().ExtendData()->Get("NavToArgs").As<Array<Value>>();
        if (values.size() < 2 || values[0].IsNull())
            throw ArgumentException("NavToArgs must hold a hero and the atlas flag");
        // The flag may come as a text.
        const bool isAtlas = Parse<bool>(values[1].ToString());
        form_ = OpenSingleHeroDetail(values[0].As<Ref<data::HeroData>>(), isAtlas);
    }
};

/// The chapter map. Arguments, both optional: isFirstOccupy, difficulty.
class StatePvE final : public FormHost {
public:
    StatePvE() : FormHost(kPassKeyUp) {}

private:
    static constexpr int kDefaultDifficulty = -1;

    void OpenForm() override { Show(MakeChapterMap(ArgOr(0, false), ArgOr(1, kDefaultDifficulty))); }
    void CloseForm() override {
        FormHost::CloseForm();
        TarvexUIEditor::Instance().CleanStoryMap();
    }
};

/// One stage of the campaign. Argument, optional: isFirstOccupy.
class StatePvEDetail final : public FormHost {
public:
    StatePvEDetail() : FormHost(kPassKeyUp) {}

private:
    void OpenForm() override { Show(MakeStageDetail(ArgOr(0, false))); }
};

/// The formation window over the 3D formation.
class StateZhenfa final : public FormHost {
public:
    void OnKeyUp(Key key) override { formation_.OnKeyUp(key); }
    /// The next visit begins with the first army, unless it comes from another before a battle.
    void OnDispose() override {
        if (const auto& store = data::GameDataManager::Instance().formationData) store->CurrFormationIndex = 0;
    }

private:
    void OpenForm() override { formation_.Open(); }
    void CloseForm() override { formation_.Close(); }

    FormationScreen formation_;
};

// ---- Battles ----

/// A screen for the battle that the `BattleMgr` has set up before the navigation; leaving it ends that battle and its
/// HUD.
template <class Base = ScreenView>
class BattleHost : public Base {
public:
    ui::Backdrop GetBackdrop() const override { return kBattlefield; }
    void OnKeyUp(Key key) override {
        if (this->isRunning()) battle::BattleMgr::Instance().OnKeyUp(key);
    }
    void OnEnter() override {
        // The result may lead on to a screen that was not on the stack. Coming back from that, there is nothing here.
        const bool hasEnded = std::exchange(hasBeenEntered_, true) && !battle::BattleMgr::Instance().isEnter;
        hasEnded ? ScreenViewMgr::Instance().NavBack() : ShowBattle();
    }
    void OnExit() override {
        // Its result may have begun the next battle, which is then loading.
        battle::BattleMgr& battles = battle::BattleMgr::Instance();
        if (!battles.IsInBattle() || battles.clientBattle == battle_.Lock()) battles.BattleExit();
        app::MusicMgr::Instance().PlayBackgroundMusic(data::Constants::MainCityMusic);
    }

protected:
    void ShowBattle() {
        battle_ = battle::BattleMgr::Instance().clientBattle;
        FreeMemory();
        battle::ShowBattleHud();
        battle::PlayBattleMusic();
    }
    /// Disposes what the battle does not need.
    virtual void FreeMemory() { ui::Tip::Dispose(); }
    static void DisposeScriptCache() {
        // Without its HUD the player could not leave the battle.
        CatchAndLog("VxUICache.Dispose", [] { app::LuaSupport::CallLuaModuleMethod("VxUICache", "Dispose"); });
    }

private:
    bool hasBeenEntered_ = false;
    Weak<battle::KilnBaseBattle> battle_;
};

/// A battle of the campaign, or a recorded one.
class StateBattleTroops final : public BattleHost<> {
    void FreeMemory() override {
        ui::VxUIFormManager::Instance().Dispose(true);
        TarvexUIEditor::Instance().CleanStoryMap();
        TarvexUIEditor::Instance().CleanResourceMap(true, false);
        BattleHost::FreeMemory();
        DisposeScriptCache();
    }
};

/// A battle against another player's formation.
class StatePVPBattle final : public BattleHost<> {
    void FreeMemory() override {
        BattleHost::FreeMemory();
        DisposeScriptCache();
    }
};

/// A battle of the timed campaign.
class StateTimePVEBattle final : public BattleHost<> {};

/// The opening story. It may have no city below it on the stack, so it answers the account's events itself.
class StateStoryPVEBattle final : public BattleHost<SignedInScreen> {
public:
    void OnEnter() override {
        ShowBattle();
        data::CurrentCampaign().LastStageID = kStoryStageID;
    }
    void OnExit() override {
        BattleHost::OnExit();
        TarvexUIEditor::Instance().CleanStoryMap();
    }

private:
    static constexpr int kStoryStageID = -6;
};

// ---- The registry ----

template <class Screen>
void Register(const char* name) {
    ScreenViewLayer::RegViews(MakeRef<ScreenViewProxy<Screen>>(name));
}

}  // namespace

void RegisterScreens() {
    Register<StateSplash>("StateSplash");
    Register<StateLoading>("StateLoading");
    Register<StateLogin>(kLoginScreen);
    Register<StateMainLoading>("StateMainLoading");
    Register<StateMainMenu>(StateMainMenu::kName);
    Register<StateFormation>("StateFormation");
    Register<StateZhenfa>("StateZhenfa");
    Register<StateBattlePrepare>("StateBattlePrepare");
    for (const char* name : {"StateEmpty", "StateYuanfen", "StateGameBase"}) Register<StateEmpty>(name);
    Register<StateRunTime>("StateRunTime");
    Register<StatePvE>("StatePvE");
    Register<StatePvEDetail>("StatePvEDetail");
    Register<StateHeroView>("StateHeroView");
    Register<StateHeroInfo>("StateHeroInfo");
    Register<StateBag>("StateBag");
    Register<StateEquip>("StateEquip");
    Register<StateShopView>("StateShopView");
    Register<StateBattleTroops>(kTroopsScreen);
    Register<StatePVPBattle>(kPVPScreen);
    Register<StateStoryPVEBattle>(kStoryScreen);
    Register<StateTimePVEBattle>(kTimedScreen);
    Register<StateBattleTroops>(kReplayScreen);
}

}  // namespace tarvex::game
