/*
 * Brings the game up in two steps, then passes pausing and quitting on to the screens and notices.
 * `OnCreate` prepares logs, interface, sound and SDK; `OnStart` either yields to a game that is
 * already running or creates the dispatcher and scheduler and opens the first screen.
 * `startedTheGame_` marks the instance that did the latter, and `OnDestroy` releases the packages
 * only for it.
 */
#include "game/shell/boot/com_main.h"

#include "app/app_config.h"
#include "app/assets/vx_kiln_bundles.h"
#include "app/async_dispatcher.h"
#include "app/project_system.h"
#include "app/safe_logger.h"
#include "app/scheduler.h"
#include "app/sdk/notice_manager.h"
#include "app/sdk/sdk_callbacks.h"
#include "app/sdk/vx_sdk_wrapper.h"
#include "core/io/package/mpq_file_system.h"
#include "core/log/debuger.h"
#include "core/log/file_log.h"
#include "core/reflection/describe.h"
#include "game/battle/battle.h"
#include "game/data/setting_data.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/shell/boot/state_loading.h"
#include "game/shell/login/login_ui.h"
#include "game/shell/screens/host_states.h"
#include "game/toolkit/helpers/framework_hooks.h"
#include "platform/device/crash_reporter.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/services/file_log_listen.h"
#include "platform/engine/services/preferences.h"
#include "ui/core/text/word_wrap.h"
#include "ui/render/stage/vx_ui_system.h"

namespace tarvex::game {
namespace {

using app::AppConfig;
using engine::Preferences;

constexpr const char* kBundleRoot = "/StreamingAssets/Android";
/// These channels show a splash of their own.
constexpr int kChannelsWithSplash[] = {5108, 5075};

void SwitchLogs(bool on) {
    FileLog::IsOn = on;
    Debuger::EnableLog = on;
    // The listener is added only when logs go on; a later call with false does not remove it.
    if (on) engine::FileLogListen::Install();
}

// Both conditions must hold: with the setting at 1, channel 5075 still gets no splash from here,
// while a channel outside the list does.
bool WantsSplash() {
    return AppConfig::Instance().GetInt("OpenCustomSplash") == 1 &&
           std::ranges::count(kChannelsWithSplash, app::VxSDKWrapper::Instance().getChannel()) == 0;
}

}  // namespace

void com_main::Describe() {
    using T = com_main;
    Class<T, Component>("com_main")
        .Field("mainCamera", &T::mainCamera)
        .Field("initState", &T::initState)
        .Field("ui_loading", &T::ui_loading);
}

void com_main::OnCreate() {
    battle::BattleMgr& battles = battle::BattleMgr::Instance();
    // Without the setting, the battle manager's own flag stands, and it then decides for all logs.
    battles.isEnableLog = AppConfig::Instance().GetBool("EnableLog", battles.isEnableLog);
    SwitchLogs(battles.isEnableLog);
    // This must precede the assignment of `MPQ` further down, after which the condition could not
    // hold. It looks at the loader type that was in place before this component.
    if (battles.LOADER_SOURCE_TYPE != app::LoaderSourceType::MPQ) app::ProjectSystem::SetTestPath();

    ui::VxUISystem::Start(GetEntity());
    ui::WordWrap::Instance().atSpaces = AppConfig::Instance().GetInt("WrapAtSpaces") == 1;
    ui::TarvexSoundManager::CreateInstance();
    LoggerFactory::SetFactory(std::make_shared<app::KilnLogFactory>());
    app::VxSDKWrapper::Instance().load();
    if (Preferences::Has(LoginUI::kLastLoginName))
        device::CrashReporter::SetUserId(Preferences::GetString(LoginUI::kLastLoginName));

    battles.LOADER_SOURCE_TYPE = app::LoaderSourceType::MPQ;
    app::VxKilnAssetBundleLoader::SetLoadType(app::VxKilnLoadType::MPQ);
    app::VxKilnABLoadAdapter::SetLoadRootPath(kBundleRoot);
}

void com_main::OnStart() {
    // A current view means that the game is already running. Returning here leaves
    // `startedTheGame_` false, so destroying this component will not dispose of the packages that
    // the running game uses. `OnCreate` has run for it all the same.
    if (ScreenViewMgr::Instance().currentView()) {
        // The camera beside the first one was kept with it, and this one would draw over the interface.
        if (auto* camera = GetEntity().Get<engine::Camera>()) camera->Destroy();
        return;
    }
    startedTheGame_ = true;
    GetEntity().KeepAcrossScenes();
    if (!mainCamera) mainCamera = GetEntity().Get<engine::Camera>();
    // Only a weak reference, so the global data does not keep the camera alive.
    data::GlobalData::Instance().gameCamera = WeakTo(mainCamera.Get());
    app::VxSDKCallBack::GetInstance();
    InitNav();
    app::AsyncDispatcher::CreateInstance();
    app::Scheduler::CreateInstance();
}

// Screens are registered first, because the lookup of `initState` depends on it. An empty or
// unknown name leads to the splash if one is wanted, and otherwise to "StateLoading"; a registered
// name skips the splash. The splash path returns early and leaves `ui_loading` as it was.
void com_main::InitNav() {
    RegisterScreens();
    ScreenViewMgr& screens = ScreenViewMgr::Instance();
    if (!ScreenViewMgr::GetView(initState)) {
        if (WantsSplash()) return screens.NavTo("StateSplash");
        initState = "StateLoading";
    }
    if (ui_loading) ui_loading->SetActive(true);
    screens.NavTo(initState);
}

void com_main::OnPause(bool paused) {
    ScreenViewMgr::Instance().OnAppPause(paused);
    app::NoticeManager::Instance().onPause(paused);
}

void com_main::OnQuit() {
    // Now, while the screens are still there.
    OnPause(true);
    // Set after the pause, so that an `OnDisable` during the shutdown does not pause the screens a
    // second time.
    quitting_ = true;
}

// Disabling counts as a pause, the counterpart of `OnEnable`, which resumes.
void com_main::OnDisable() {
    if (!quitting_) OnPause(true);
}

void com_main::OnDestroy() {
    if (!startedTheGame_) return;
    // The shared pointer is emptied before the disposal, so nobody can fetch a half-disposed file
    // system through `StateLoading`. If no package was mounted, nothing happens.
    if (const auto packages = std::exchange(StateLoading::filesystem(), nullptr)) packages->Dispose();
}

}  // namespace tarvex::game
