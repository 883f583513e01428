/*
 * Brings the resources up to date at start-up, mounts them and gives way to the login screen.
 * Start finds the view and adds the updater; after that the updater's state leads. Each change of
 * state may set the status text or ask the player, whose answer calls the updater again, while the
 * frame update polls the same state for the bar. The finished state runs the last steps in a fixed
 * order: mount, set the paths, start Lua, change the screen. If mounting fails, the player may go
 * back to the version check.
 */
#include "game/shell/boot/state_loading.h"

#include <utility>

#include "app/app_config.h"
#include "app/lua/tarvex_lua_engine.h"
#include "app/project_system.h"
#include "app/sdk/vx_sdk_wrapper.h"
#include "app/sound/music_mgr.h"
#include "core/io/file.h"
#include "core/io/package/mpq_file_system.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/convert.h"
#include "core/text/format.h"
#include "core/text/json_value.h"
#include "core/util/cmd5.h"
#include "game/battle/battle.h"
#include "game/data/db/static_database.h"
#include "game/data/texts.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/screen_names.h"
#include "game/shell/boot/res_update_ui.h"
#include "game/shell/boot/tips.h"
#include "net/download/assets_exporter.h"
#include "net/download/site/file_list.h"
#include "platform/device/device.h"
#include "platform/engine/engine.h"
#include "platform/engine/scene/scene.h"
#include "platform/engine/services/web_request.h"
#include "ui/render/driver/kiln_driver.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::game {
namespace {

namespace fs = std::filesystem;
using app::ProjectSystem;
using engine::Entity;
using net::AssetsUpdater;

constexpr float kSecondsPerTip = 6;
/// The version check has no size, so the bar rises by this much in each frame.
constexpr float kCheckProgressPerFrame = 0.025f;
/// The background's scale across, and the width in design units that it then covers.
constexpr float kLoginBgScale = 0.2f, kLoginBgWidth = 1350;

// Both the name in the file list that earns an MD5 check and the file that FinishUpdate gives to
// StaticDatabase.
constexpr const char* kDatabase = "config.db";

// Indexed with the state cast to int, so the names must keep the order of AssetsUpdater::State,
// and a new state needs its name here.
constexpr const char* kPhaseNames[] = {"StateCopyAssets", "StateInit",     "StateCheckVersion",
                                       "StateAskUpdate",  "StateUpdate",   "StateDecompress",
                                       "StateVerify",     "StateFinished", "StateFaied"};

struct Mounted {
    Ref<MPQFileSystem> packages;
};

std::string SizeText(int64_t size, const char* numberFormat) {
    constexpr std::array kUnits = {"B", "KB", "MB", "GB", "TB"};
    auto amount = static_cast<double>(size);
    size_t unit = 0;
    // The test is strict, so 1024 bytes stay in B, while 1536 become 1.5 in KB. The bound on the
    // unit stops at TB, however large the amount.
    for (; amount > 1024 && unit + 1 < kUnits.size(); ++unit) amount /= 1024;
    return NumberText(amount, numberFormat) + kUnits[unit];
}

/// A desktop cannot tell whether its connection is paid by the byte, so the configuration says.
bool IsOnCarrierNetwork() {
    return app::AppConfig::Instance().GetBool("CarrierNetwork");
}

/// Whether the file is as it was installed. Of all but the database only the size is compared, for the sake of a quick
/// start: a damaged package cannot be opened, while the tables are first read at the login, too late to mend them.
bool IsIntact(const std::string& path, const net::FileChecksum& file) {
    if (file.IsFolder()) return true;
    if (!std::cmp_equal(fs::file_size(path), file.filesize)) return false;
    // The size is compared first, so the whole database is read for its MD5 only when its length
    // already matches.
    return file.filename != kDatabase || CMD5::CalculateFileMD5(path) == file.md5checksum;
}

/// Throws unless each file that the updater believes installed is there and whole.
void RequireListedFiles(const std::string& downloads) {
    const std::string list = downloads + "/" + net::kLocalListFile;
    if (!File::Exists(list)) return;
    for (const auto& [name, file] : net::ParseFileDict(File::ReadAllText(list))) {
        const std::string path = downloads + "/" + name;
        // A file absent from the downloads may still be among the installed assets, where being
        // there is enough. A damaged download counts as damaged even if the assets hold a file of
        // that name, because the choice goes by existence alone.
        const bool isWhole =
            fs::exists(path) ? IsIntact(path, file) : fs::exists(device::Device::AssetsFolder() + "/" + name);
        // The first bad file ends the check. The exception leaves MountPackages before anything is
        // mounted and makes FinishUpdate offer a repair.
        if (!isWhole) throw IOException(name + " is missing or damaged");
    }
}

Entity* FindLoginBg() {
    Entity* root = Entity::Find("bgRoot");
    return root ? root->FindChild("login_bg") : nullptr;
}

}  // namespace

Ref<MPQFileSystem>& StateLoading::filesystem() {
    return Singleton<Mounted>::Get().packages;
}

std::string StateLoading::FileSizeText(int64_t size) {
    return SizeText(size, "0.00");
}

std::string StateLoading::FileSizeText2(int64_t size) {
    return SizeText(size, "0.##");
}

// ---- The background ----

Entity* StateLoading::ShowLoginBg() {
    Entity* background = FindLoginBg();
    if (!background) {
        EngineLog::Error("bg null");
    } else if (!background->ActiveSelf()) {
        EngineLog::Error("bg no active");
        background->SetActive(true);
        Debuger::Log("active bg");
    }
    return background;
}

void StateLoading::HideLoginBg() {
    if (Entity* background = FindLoginBg()) background->SetActive(false);
}

void StateLoading::initLoginBg() {
    Entity* background = ShowLoginBg();
    if (!background) return;
    engine::Vec3 scale = background->LocalScale();
    // Only the scale across changes: up to 1350 units the ratio is held at 1 and the scale is 0.2,
    // while 1620 units give 1.2 and a scale of 0.24.
    scale.x = kLoginBgScale * std::max(1.0f, ui::UIStage::Instance().ScreenArea().width / kLoginBgWidth);
    background->SetLocalScale(scale);
}

// ---- Starting ----

Routine StateLoading::Start() {
    initLoginBg();
    app::VxSDKWrapper::Instance().init();
    app::MusicMgr::Instance().PlayBackgroundLogin();
    co_await FindView();

    assetsUpdater_ = GetEntity().Add<AssetsUpdater>();
    // Subscribed before Init and SetState, so that no change of state is missed.
    assetsUpdater_->OnStateChange.Add(std::bind_front(&StateLoading::AssetsUpdaterStateChange, this));
    loadingUI_->SetProgressVisible(true);

    const auto needsExport = MakeRef<bool>(false);
    co_await net::AssetsExporter::checkNeedExport(needsExport);
    // Not awaited: the tips load beside the update and cannot hold it up.
    StartRoutine(LoadTips(ProjectSystem::AssetsRoot()));
    assetsUpdater_->Init(app::AppConfig::Instance().GetString("UpdateUrl"), ProjectSystem::AssetsRoot());
    if (*needsExport) {
        // Must be true before the state is set, since OnUpdate takes false in StateCopyAssets for
        // the end of the copy.
        loadingUI_->needCopyAssets = true;
        GetEntity().Add<net::AssetsExporter>();
        assetsUpdater_->SetState(Phase::StateCopyAssets);
        SetStatus("state_522");
        loadingUI_->SetProgress(0);
    } else {
        co_await CheckAppVersion();
    }
}

Routine StateLoading::FindView() {
    Entity* view = Entity::Find(ResUpdateUI::kEntityName);
    // If the view is not in the scene, the scene is reloaded and Activate is tried once a frame
    // until it gives one. There is no limit to the wait.
    if (!view) engine::Scene::Current().Reload();
    while (!view) {
        co_await engine::NextFrame();
        view = ResUpdateUI::Activate();
    }
    loadingUI_ = view->Get<ResUpdateUI>();
}

Routine StateLoading::LoadTips(std::string assetsRoot) {
    constexpr const char* kFile = "/UpdateTips.json";
    const std::string url =
        "file://" + (fs::exists(assetsRoot + kFile) ? assetsRoot : device::Device::AssetsFolder()) + kFile;
    Debuger::Log(url);
    const Ref<engine::WebRequest> request = engine::WebRequest::Get(url);
    co_await engine::WaitFor(request);
    if (request->Error()) co_return EngineLog::Error(*request->Error());

    std::vector<std::string> tips;
    // Text that is no JSON, or JSON that is no list, leaves the tips empty, and RotateTips then
    // ends without showing one. An entry that is no string becomes an empty tip.
    const Value document = ParseJson(request->Text()).value_or(Value());
    if (const JsonList* list = document.To<JsonList>()) {
        for (const Value& tip : *list) tips.push_back(tip.To<std::string>() ? tip.Text() : "");
    }
    // The callback holds the view's handle instead of this screen; once the view is gone it gives
    // false, which ends the rotation.
    StartRoutine(RotateTips(std::move(tips), kSecondsPerTip, [view = loadingUI_](const std::string& tip) {
        if (view) view->SetTips(tip);
        return static_cast<bool>(view);
    }));
}

Routine StateLoading::CheckAppVersion() {
    co_await engine::NextFrame();
    while (!app::VxSDKWrapper::Instance().checkAppUpdateResult) {
        SetStatus("state_523");
        loadingUI_->SetProgress(0);
        co_await engine::NextFrame();
    }
    assetsUpdater_->CheckVersion();
}

// ---- Following the updater ----

void StateLoading::OnUpdate() {
    // Frames can come before Start has added the updater. Start finds the view first, so an
    // updater means that loadingUI_ was set too.
    if (!assetsUpdater_) return;
    AssetsUpdater& updater = *assetsUpdater_;
    switch (updater.state()) {
        case Phase::StateCopyAssets:
            // This class only sets the flag to true. Until it is cleared, returning here skips the
            // SetProgress at the end and leaves the bar alone.
            if (loadingUI_->needCopyAssets) return;
            loadingUI_->SetProgress(1);
            SetStatus("state_524");
            // Leaving the state at once keeps the next frame from starting a second
            // CheckAppVersion.
            updater.SetState(Phase::StateInit);
            StartRoutine(CheckAppVersion());
            return;
        case Phase::StateCheckVersion:
            // With a step of 0 the bar shows the base alone, which climbs from 0 to full in about
            // 40 frames and waits there.
            progressStep_ = 0;
            progressBase_ = std::min(progressBase_ + kCheckProgressPerFrame, 1.0f);
            break;
        case Phase::StateUpdate:
        case Phase::StateDecompress:
            progressStep_ = 1;
            loadingUI_->SetDownloadProgress(FileSizeText(updater.loadedSize()) + "/" +
                                            FileSizeText(updater.totalSize()));
            break;
        default: loadingUI_->SetDownloadProgress("");
    }
    if (updater.state() != Phase::StateFinished) {
        // A total below 1 must not become a divisor. Without the casts, whole-number division
        // would give 0 until the end, where 30 of 120 has to give 0.25.
        progress_ = updater.totalSize() < 1
                        ? 0
                        : static_cast<float>(updater.loadedSize()) / static_cast<float>(updater.totalSize());
    }
    loadingUI_->SetProgress(progressBase_ + progress_ * progressStep_);
}

void StateLoading::AssetsUpdaterStateChange(Phase oldState) {
    const Phase phase = assetsUpdater_->state();
    Debuger::Log(Msg(INTERNAL, "state_525") + kPhaseNames[static_cast<int>(phase)]);
    // The check goes on after a file that it cannot read, and leaves the question about that behind.
    if (oldState == Phase::StateFaied && ui::PanelConfirm::IsInstance()) {
        ui::PanelConfirm::Hide();
        loadingUI_->SetProgressVisible(true);
    }
    switch (phase) {
        case Phase::StateCopyAssets:
        case Phase::StateInit: return;
        case Phase::StateCheckVersion: return SetStatus("state_524");
        case Phase::StateAskUpdate: return StartUpdateOrAsk();
        case Phase::StateUpdate:
        case Phase::StateDecompress:
            // The check may have left the base as high as 1; from here the loaded share alone must
            // move the bar.
            progressBase_ = 0;
            return SetStatus(phase == Phase::StateUpdate ? "state_528" : "state_529");
        case Phase::StateVerify: return SetStatus("state_530");
        case Phase::StateFinished:
            SetStatus("state_531");
            StartRoutine(FinishUpdate());
            return;
        case Phase::StateFaied: return AskAboutFailure(oldState);
    }
}

void StateLoading::StartUpdateOrAsk() {
    const int64_t size = assetsUpdater_->totalSize();
    // Nothing to download, an earlier yes, or a network that is not a carrier's: each is enough to
    // start without asking.
    if (size < 1 || confirmedUpdate_ || !IsOnCarrierNetwork()) return assetsUpdater_->StartUpdate();
    loadingUI_->SetProgressVisible(false);
    loadingUI_->Ask(Msg(INTERNAL, "state_527"), FormatText(Msg(INTERNAL, "state_526"), FileSizeText2(size)),
                    [screen = engine::Handle<StateLoading>(this)](bool agreed) {
                        screen->loadingUI_->SetProgressVisible(true);
                        if (!agreed) return engine::Engine::Current().Quit();
                        // Kept for as long as the screen lives, so a retry that passes through
                        // StateAskUpdate does not ask again.
                        screen->confirmedUpdate_ = true;
                        screen->assetsUpdater_->StartUpdate();
                    });
}

void StateLoading::AskAboutFailure(Phase failedPhase) {
    using Code = AssetsUpdater::ErrorCode;
    loadingUI_->SetProgressVisible(false);
    loadingUI_->Ask(Msg(INTERNAL, "state_532"), assetsUpdater_->error(),
                    [view = loadingUI_, updater = assetsUpdater_, failedPhase](bool retry) {
                        view->SetProgressVisible(true);
                        const Code code = updater->errorCode();
                        if (!retry || code == Code::ErrorTooOld) return engine::Engine::Current().Quit();
                        // Lack of storage repeats just the step that failed; other errors start
                        // over with the version check. The updater already stands in StateFaied,
                        // so the step comes from failedPhase: StateDecompress unpacks again,
                        // anything else goes back to StartUpdate.
                        if (code != Code::ErrorNotEnoughStorage) return updater->CheckVersion();
                        if (failedPhase == Phase::StateDecompress) return updater->StartDecompress();
                        updater->StartUpdate();
                    });
}

void StateLoading::SetStatus(const char* key) {
    loadingUI_->SetStatus(Msg(INTERNAL, key));
}

// ---- Finishing, a step in each frame ----

Routine StateLoading::FinishUpdate() {
    // OnUpdate still runs between these steps: 1 + progress_ * 0 keeps the bar full.
    progressBase_ = 1;
    progressStep_ = 0;
    co_await engine::NextFrame();
    if (!CatchAndLog("Mounting the packages", [&] { MountPackages(); })) co_return OfferToRepair();
    co_await engine::NextFrame();
    battle::BattleMgr::Instance().InitTVXBattleLua();
    // Made absolute, so that a later change of the working directory does not move the database or
    // the bundles. Both paths are set before Lua and the login screen start.
    const std::string folder = fs::absolute(assetsUpdater_->localDir());
    ProjectSystem::SetPathGamAssetsBundle(folder);
    data::StaticDatabase::dbpath() = folder + "/" + kDatabase;
    co_await engine::NextFrame();
    app::TarvexLuaEngine::Instance().Init();
    co_await engine::NextFrame();
    ScreenViewMgr::Instance().Replace(kLoginScreen);
}

void StateLoading::MountPackages() {
    RequireListedFiles(assetsUpdater_->localDir());
    // Each attempt gets a new file system, so that a retry does not add to a half-filled one.
    filesystem() = MakeRef<MPQFileSystem>();
    for (const std::string& root : {device::Device::AssetsFolder(), assetsUpdater_->localDir()}) {
        if (fs::is_directory(root + "/mpq")) filesystem()->init(root + "/mpq");
    }
    ui::KilnDriver::AddFileSystem(filesystem());
}

void StateLoading::DistrustInstalledFiles() {
    std::error_code ignored;
    fs::remove(ProjectSystem::AssetsRoot() + "/" + net::kLocalListFile, ignored);
}

void StateLoading::OfferToRepair() {
    // Done before the question, so that the next start checks the installed files even if the
    // player quits now.
    DistrustInstalledFiles();
    loadingUI_->Ask(Msg(INTERNAL, "state_532"), Msg(INTERNAL, "assetsupdater_error_validate"),
                    [updater = assetsUpdater_](bool retry) {
                        if (!retry) return engine::Engine::Current().Quit();
                        updater->CheckVersion();
                    });
}

void StateLoading::OnKeyUp(engine::Key key) {
    Debuger::Log(fmt::format("onkeyup loading{}", static_cast<int>(key)));
    // A key can arrive before FindView has found the view.
    if (loadingUI_) loadingUI_->OnKeyUp(key);
}

void StateLoading::OnExit() {
    if (assetsUpdater_) assetsUpdater_->Destroy();
}

void StateLoading::OnDestroy() {
    if (loadingUI_) loadingUI_->GetEntity().Destroy();
}

}  // namespace tarvex::game
