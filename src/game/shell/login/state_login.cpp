/*
 * Runs the login screen around its form. OnEnter clears what the last player left, restarts the
 * scripts and shows the form, which calls LoadGame once a server has given a token. ConnectAndLoad
 * then waits for the tables, checks the version if that is due, connects and moves on to the
 * loading screen. SDK logouts and account switches reach the form and LoginSession through here
 * while the form is open. Callbacks and the routine can outlast the screen, so they hold a Handle
 * and test it before use.
 */
#include "game/shell/login/state_login.h"

#include "app/assets/assets_version_checker.h"
#include "app/assets/object_pool_mgr.h"
#include "app/kiln_singleton.h"
#include "app/lua/tarvex_lua_engine.h"
#include "app/sdk/vx_sdk_wrapper.h"
#include "app/sound/music_mgr.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "game/battle/battle.h"
#include "game/data/constants.h"
#include "game/data/db/static_database.h"
#include "game/data/login_scope.h"
#include "game/data/setting_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/notify_tables.h"
#include "game/data/texts.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/game_session.h"
#include "game/shell/boot/state_loading.h"
#include "game/shell/login/login_ui.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/form_manager.h"
#include "game/toolkit/scene/backgrounds.h"
#include "platform/engine/engine.h"
#include "platform/engine/waits.h"
#include "ui/render/stage/loading.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::game {
namespace {

using app::AssetsVersionChecker;
using data::Constants;
using data::SettingData;
using data::StaticDatabase;
using rpc::GameSession;

void RestartLua() {
    app::TarvexLuaEngine& scripts = app::TarvexLuaEngine::Instance();
    // Holding this reference keeps the former state alive until the comparison below, so a new
    // state cannot turn up at the same address and pass for the old one.
    const Ref<lua::LuaState> former = scripts.Lua();
    scripts.Init();
    // The former scripts cannot take away any more what they had put on the stage, nor a window that they opened as
    // another one closed.
    if (scripts.Lua() != former) {
        ui::UIStage::Instance().DropScriptNodes();
        ui::VxUIFormManager::Instance().Dispose(true);
    }
    // After Init, since the state may be a new one, and before Launch, so that the scripts find
    // the database from their first line.
    StaticDatabase::registerLua();
    scripts.Launch();
}

void StartMusic() {
    app::MusicMgr& music = app::MusicMgr::Instance();
    // The player's switches are applied before playback starts, so that music turned off is not
    // heard at first.
    music.SetBgMusicOnOff(SettingData::Instance().BackgroundSound());
    music.SetEffectMusicOnOff(SettingData::Instance().GameSound());
    music.PlayBackgroundLogin();
}

/// While the player reads the notices.
void Preload() {
    app::ObjectPoolMgr::Names bundles = {Constants::MainCityMusic, Constants::UI_MUSIC_BUTTON,
                                         Constants::CONSTANT_BUZHEN};
    // The progress callback is empty because nothing on the screen shows this loading.
    app::ObjectPoolMgr::Instance().PreloadResProgress(bundles, [](float) {}, app::ObjectPoolType::CONSTANT);
    // Whoever needs a table that cannot be read will say so.
    CatchAndLog("Reading tables ahead", &data::PreloadSqlitData::InitInstance);
    battle::ShowHeadTips();
    ui::TransparentBlack::Instance().PreGameObject();
}

Routine ConnectAndLoad(engine::Handle<StateLogin> screen) {
    const auto indicator = ui::Loading::StartLoading();
    while (!StaticDatabase::Instance().isReady) co_await engine::NextFrame();

    const auto versions = MakeRef<AssetsVersionChecker::Versions>();
    // If no check is due, both versions stay empty and count as up to date. Local "1.2" with
    // remote "1.3" is outdated and ends the attempt without connecting, while an empty remote lets
    // it go on.
    if (AssetsVersionChecker::IsDue()) co_await AssetsVersionChecker::DoCheckVersion(versions);
    // The checker then offers a restart, and the session reports its own failures.
    const bool isOutdated =
        !versions->local.empty() && !versions->remote.empty() && versions->local != versions->remote;
    // An attempt that outlasted its indicator may have been overtaken by another, whose session it must leave alone.
    if (!isOutdated && screen && screen->isRunning()) {
        GameSession::Instance().connect();
        while (GameSession::Instance().state() == GameSession::State::Connecting) co_await engine::NextFrame();
        // With any other state the player stays on the login screen and can try again.
        if (GameSession::Instance().state() == GameSession::State::Connected)
            ScreenViewMgr::Instance().Replace("StateMainLoading");
    }
    // Outdated, overtaken, failed and connected attempts all come through here, so that the
    // indicator does not stay on.
    if (indicator) indicator->Stop();
}

}  // namespace

void StateLogin::OnEnter() {
    SettingData::Instance().ResetPrefs();
    app::ObjectPoolMgr::Instance().Dispose();
    ui::VxUIFormManager::Instance().Dispose(true);
    data::ResetLoginScope();
    RestartLua();

    Debuger::Log("=========== StateLogin  OnInit");
    // Made after RestartLua, because the form calls the scripts for its server list and
    // announcements.
    loginUI_ = MakeRef<LoginUI>(*this);
    StateLoading::ShowLoginBg();
    StartMusic();
    loginUI_->Show();
    // Comes last, so that the form is already shown when this work begins.
    Preload();
}

void StateLogin::OnExit() {
    Debuger::Log("=========== StateLogin  OnExit");
    // The member is emptied before the form closes, so anything that the closing sets off finds no
    // form here.
    if (const auto form = std::exchange(loginUI_, nullptr)) form->Close();
    if (const auto dialog = std::exchange(confirmUI_, nullptr)) dialog->Close(false);
}

void StateLogin::OnFailure() {
    if (const auto form = std::exchange(loginUI_, nullptr)) form->Dispose();
    ShowFailure(true, [screen = engine::Handle<StateLogin>(this)](bool retry) {
        if (!retry) return engine::Engine::Current().Quit();
        // The failure dialog may be answered after the screen has gone or given way, and a retry
        // must not enter it then.
        if (screen && screen->isRunning()) screen->TryToEnter();
    });
}

void StateLogin::LoadGame() {
    // The routine runs on the application's singleton and not on this screen, so closing the
    // screen does not stop it. That is why it gets a handle.
    Require(app::KilnSingleton::Instance()).StartRoutine(ConnectAndLoad(*this));
}

void StateLogin::OnKeyUp(engine::Key key) {
    if (!isRunning() || key != engine::Key::Escape) return;
    // Where the SDK has an exit of its own, that one is used in place of the game's dialog.
    if (app::VxSDKWrapper::Instance().IsUseSDKExit()) return app::VxSDKWrapper::Instance().Exit();
    ToggleQuitDialog();
}

void StateLogin::ToggleQuitDialog() {
    // A second Escape closes the open dialog. One that was disposed of elsewhere counts as none,
    // and a new one opens.
    if (const auto dialog = std::exchange(confirmUI_, nullptr); dialog && !dialog->IsDispose()) return dialog->Close();
    confirmUI_ = ui::ComfirmPop::Popup(Msg(ROLE, "r_quit"), Msg(ROLE, "r_quit_confirm"),
                                       [screen = engine::Handle<StateLogin>(this)](bool quit) {
                                           // Forgets the answered dialog, so that the next Escape
                                           // opens a new one.
                                           if (screen) screen->confirmUI_ = {};
                                           if (quit) engine::Engine::Current().Quit();
                                       });
}

void StateLogin::OnAppPause(bool pause) {
    if (pause && isRunning()) data::GameConfigManager::Instance().notifyConfig->UpdateFixtimeNotifications();
}

bool StateLogin::HasForm() const {
    // The reference can outlive the form's disposal, so both are tested.
    return loginUI_ && !loginUI_->IsDispose();
}

void StateLogin::OnUserLogout() {
    if (!HasForm()) return;
    // The form drops its pending switch first, and then Clear raises the event that empties its
    // labels.
    loginUI_->OnSDKLogout();
    LoginSession::Instance().Clear();
}

void StateLogin::OnUserSwitchAccountSuc(const Ref<app::LoginResultBrief>& loginResult) {
    if (!HasForm()) return;
    // The old account is gone before the form schedules the new sign-in, whose reply fills the
    // session again.
    LoginSession::Instance().Clear();
    loginUI_->OnSDKSwitchAccount(loginResult);
}

}  // namespace tarvex::game
