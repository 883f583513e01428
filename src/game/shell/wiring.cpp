/*
 * Gives the lower layers of the program a way to reach the game's screens, forms and managers
 * without including them. Three hosts, for the application services, the session and the player's
 * data, implement abstract interfaces and pass the calls on to singletons and forms; they keep no
 * state of their own. ConnectFloors installs the hosts first, then hooks handlers to the event
 * objects, and last connects battle, duel, formation and heroes. Some questions come as events
 * whose handlers answer through reference parameters.
 */
#include "game/shell/wiring.h"

#include "core/log/engine_log.h"
#include "core/log/file_log.h"
#include "core/text/strings.h"
#include "game/battle/battle.h"
#include "game/data/data_host.h"
#include "game/features/duel/duel.h"
#include "game/features/formation/formation.h"
#include "game/features/heroes/heroes.h"
#include "game/features/profile/profile.h"
#include "game/navigation/navigation_events.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/protocol/campaign_records.h"
#include "game/protocol/role_records.h"
#include "game/session/game_session.h"
#include "game/session/session_host.h"
#include "game/shell/boot/state_loading.h"
#include "game/shell/city/state_main_menu.h"
#include "game/shell/hud/main_ui.h"
#include "game/shell/login/login_session.h"
#include "game/shell/login/state_login.h"
#include "game/toolkit/figures/model_animation.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/level_up.h"
#include "game/toolkit/forms/purchase_dialogs.h"
#include "game/toolkit/forms/script_windows.h"
#include "game/toolkit/forms/tip.h"
#include "game/toolkit/player/red_dot_manager.h"
#include "game/toolkit/toolkit_events.h"
#include "net/download/assets_updater.h"
#include "ui/render/stage/loading.h"
#include "ui/render/stage/vx_ui_system.h"
#include "ui/render/tutorial/tutorial_system.h"
#include "zone/model/template_manager.h"
#include "zone/model/templates/unit_info.h"

namespace tarvex::game {
namespace {

using battle::BattleMgr;

// Every byte is full, so the value is opaque white whether it is read as ARGB or as RGBA.
constexpr uint32_t kWhite = 0xFFFFFFFF;

// ---- The application services ----

class GameAppHost final : public ui::UIAppHost {
public:
    // These three settings live in BattleMgr and are read anew on each call, so a change there
    // takes effect at the next question.
    bool IsShowLog() const override { return BattleMgr::Instance().isShowLog; }
    app::LoaderSourceType BundleSource() const override { return BattleMgr::Instance().LOADER_SOURCE_TYPE; }
    app::LoaderAsyncType BundleTiming() const override { return BattleMgr::Instance().loaderAsyncType; }

    // The two flags mean the same as in GameSessionHost::Popup below: false keeps the cancel
    // button, true adds the close cross. The question is taken by value so that its handler can be
    // moved into the form.
    void Ask(app::Question question) override {
        ui::ComfirmPop::Popup(question.title, question.tips, std::move(question.onAnswer), false, true,
                              question.confirmLabel, question.cancelLabel);
    }

    std::string RemoteFileUrl(const std::string& path) const override {
        // With no site known the answer is empty instead of a URL without a host, so callers must
        // check for that.
        const std::string& site = net::AssetsUpdater::url();
        return site.empty() ? "" : net::AssetsUpdater::GetRemoteFileUrl(site, path);
    }
};

// ---- The game session ----

class WaitIndicator final : public rpc::Overlay {
public:
    bool IsShown() const override { return static_cast<bool>(loading_); }
    void Close() override {
        // The handle is emptied before Stop runs, so a second Close, or one that Stop itself leads
        // to, finds nothing to do.
        if (const auto loading = std::exchange(loading_, nullptr)) loading->Stop();
    }

private:
    // The indicator starts as the object is made, which is why StartWaitIndicator has only to
    // create one.
    engine::Handle<ui::Loading> loading_ = ui::Loading::StartLoading(0);
};

// Watches a form without owning it. The weak reference lets the form go when its other owners do,
// and a form that is gone counts as not shown.
class Dialog final : public rpc::Overlay {
public:
    explicit Dialog(const Ref<ui::ComfirmPop>& form) : form_(form) {}

    bool IsShown() const override {
        const auto form = form_.Lock();
        return form && form->IsOpen();
    }
    void Close() override {
        // A form that the player has already closed is left alone, so that it is not closed a
        // second time.
        if (IsShown()) form_.Lock()->Close(false);
    }

private:
    Weak<ui::ComfirmPop> form_;
};

class GameSessionHost final : public rpc::SessionHost {
public:
    Ref<rpc::Overlay> StartWaitIndicator() override { return MakeRef<WaitIndicator>(); }
    void StopWaitIndicators() override { ui::Loading::StopLoading(nullptr); }
    void Toast(const std::string& text) override { ui::Tip::Toast(text); }
    void EndTutorial() override { ui::UETutoialSystem::GetInstance().EndTutoial(); }

    Ref<rpc::Overlay> Popup(rpc::ConfirmDialog dialog) override {
        // The form takes a flag for the absence of a cancel button, the dialog one for its
        // presence, hence the negation: hasCancelButton = true is passed as false.
        return MakeRef<Dialog>(ui::ComfirmPop::Popup(dialog.title, dialog.text, std::move(dialog.onAnswer),
                                                     !dialog.hasCancelButton, dialog.hasCloseCross, dialog.confirmLabel,
                                                     dialog.cancelLabel));
    }

    void OfferVitality(const protocol::BuyMilitaryOrderView& offer, std::function<void()> onConfirm) override {
        const auto form =
            MakeRef<ui::VitConfirmUI>(offer.militaryOrder, offer.yuanbao, offer.alreadyCount, offer.maxCount);
        // The handler keeps its own copy of onConfirm, because the form may answer long after this
        // call has returned. A refusal is not passed on to the session.
        form->comfirmHandler = [onConfirm](bool ok) {
            if (ok) onConfirm();
        };
        // Shown only after the handler is set, so that no answer can be lost.
        form->Show();
    }

    void UpdateRedDots(const Array<Ref<protocol::MajorUIRedPointNote>>& notes) override {
        ui::RedDotManager::Instance().UpdateStates(notes);
    }

    std::string CurrentScreen() const override { return ScreenViewMgr::Instance().currentState(); }
    void NavigateTo(const std::string& screen) override { ScreenViewMgr::Instance().NavTo(screen); }
    void ReplaceScreens(const std::string& screen) override { ScreenViewMgr::Instance().Replace(screen); }
    void ReplayBattle(rpc::BattleReplay replay) override {
        // A replay that the session asks for skips the start dialog; the other arguments are taken
        // from the record as they stand.
        BattleMgr::Instance().BattleReportReplayInit(replay.fightMovie, replay.soloMovie, replay.isWin,
                                                     /*isShowStartDialog=*/false, replay.isCompressed,
                                                     replay.isServerReport, replay.callback, replay.arguments);
    }
    // The game:: is needed. Without it the name would find this method itself, which would then
    // call itself without end. MarkFormationChanged below needs it for the same reason.
    void SetFormationClickable(bool clickable) override { game::SetFormationClickable(clickable); }
    bool DisposeFormation3D() override { return DisposeFormationScene(); }
    void ShowFormation3D() override { ShowFormationScene(); }
    void LogInAgain() override {
        // The cast doubles as the check for the login screen: with another screen in front, or
        // none, the call does nothing.
        if (auto* login = dynamic_cast<StateLogin*>(ScreenViewMgr::Instance().currentView())) login->LoadGame();
    }
    void ClearLogin() override { LoginSession::Instance().Clear(); }
};

// ---- The player's data ----

class GameDataHost final : public data::DataHost {
public:
    std::optional<Server> ChosenServer() const override {
        const Ref<rpc::ServerInfo>& server = rpc::GameSession::Instance().server;
        // Empty until the session holds a server, so callers must check before they use the ID.
        if (!server) return {};
        return Server{server->ID, server->Name, server->showId};
    }

    std::string CurrentScreen() const override { return ScreenViewMgr::Instance().currentState(); }
    void ShowNamingForm() override { OpenNamingForm(); }
    void MarkFormationChanged() override { game::MarkFormationChanged(); }
    // This only raises a flag and refreshes nothing itself, so several calls in a row ask for no
    // more than one does.
    void RefreshModules() override { CityCues::Instance().needRefreshModule = true; }
    void UpdateChargeButton() override { MainUI::updateChargeBtn(); }
    void ShowLevelUpGuide(int oldLevel, int newLevel) override { ui::LevelUp::ShowGuide(oldLevel, newLevel); }
    void BubbleTip(const std::string& text, int fontSize) override { ui::Tip::BubbleTips(text, fontSize, {}, kWhite); }
    Ref<lua::LuaTable> ScriptScreen(const std::string& name) const override { return ui::MainForm(name); }
    void PopDebugError(const std::string& message) override {
        // The message is escaped because the dialog reads markup, and an error text may contain
        // characters that would be taken for it. No handler is given, as nothing depends on the
        // answer. The logs get the text unescaped.
        ui::ComfirmPop::Popup(EscapeMarkup(message), nullptr);
        // A battle that begins takes the dialog away before it can be read.
        EngineLog::Error(message);
        // The engine log above gets the message in any case, the file only while the log switch is
        // on.
        if (BattleMgr::Instance().isShowLog) FileLog::Log(FileLog::Level::I, "PopDebugError", message);
    }
};

// ---- The battles ----

void FindServer(int id, int& showID, std::string& name) {
    // The handler returns nothing: the answer goes back through the two references, both of which
    // are overwritten.
    showID = LoginSession::Instance().GetServerShowID(id);
    name = LoginSession::Instance().GetServerName(id);
}

void FindUnitFile(int templateId, std::string& file) {
    // An unknown template leaves the file as the caller set it, so a caller that starts with an
    // empty string can tell a miss by it.
    if (const auto unit = BattleMgr::Instance().TemplatesMgr()->getUnit(templateId)) file = unit->FileName;
}

}  // namespace

void ConnectFloors() {
    // The hosts come before the connections, so that whatever the calls further down ask of a host
    // finds it in place.
    app::AppHost::Install(MakeRef<GameAppHost>());
    rpc::SessionHost::Install(MakeRef<GameSessionHost>());
    data::DataHost::Install(MakeRef<GameDataHost>());

    ui::ToolkitEvents& toolkit = ui::ToolkitEvents::Instance();
    toolkit.FindUnitFile.Add(&FindUnitFile);
    // GetOrAdd keeps the component of a model that already has one, so announcing the same model
    // twice does not give it a second.
    toolkit.UnitModelLoaded.Add([](engine::Entity& model) { model.GetOrAdd<ui::AnimaterMono>(); });

    NavigationEvents::Instance().ScreenFailed.Add(&StateLoading::DistrustInstalledFiles);
    NavigationEvents::Instance().CityEffectsSwitched.Add([](bool on) {
        // The HUD is looked up when the event comes, not when the handler is added, since it need
        // not exist yet. A switch that comes while there is no HUD is dropped, not kept for later.
        if (const Ref<MainUI> hud = MainUI::selfVxUI()) hud->dealWithUIEffect(on);
    });

    battle::ConnectBattle();
    // Battle code asks for a server by its ID; the shown ID and the name come from the login
    // session.
    battle::BattleEvents::Instance().FindServer.Add(&FindServer);
    ConnectDuel();
    ConnectFormation();
    ConnectHeroes();
}

}  // namespace tarvex::game
