/*
 * Compares the version in version.json on the device with the one on the server, and offers a
 * restart when they differ. A check runs as a routine on an entity made for it, which is destroyed
 * once the check has ended. What has to outlive that entity, the time of the last check and a
 * refusal, sits in one shared History, which decides whether the next unforced check starts.
 */
#include "app/assets/assets_version_checker.h"

#include "app/app_host.h"
#include "app/lang_manager.h"
#include "app/project_system.h"
#include "app/sdk/vx_sdk_wrapper.h"
#include "core/io/file.h"
#include "core/log/engine_log.h"
#include "core/text/unicode.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/services/web_request.h"
#include "platform/engine/waits.h"

namespace tarvex::app {
namespace {

constexpr const char* kVersionFile = "version.json";

struct History {
    // Set by a refusal and not cleared again here, so that from then on only forced checks run.
    bool nomoreAsk = false;
    double lastCheckTime = 0;
};

History& Past() {
    return Singleton<History>::Get();
}

/// Empty when the document has none.
std::string VersionIn(std::string_view document) {
    return DictParam(WithoutByteOrderMark(document)).GetString("Version");
}

// An exception while reading or parsing is logged and leaves the string empty, on which
// DoCheckVersion ends before it asks the server.
std::string LocalVersion() {
    std::string version;
    CatchAndLog("AssetsVersionChecker",
                [&] { version = VersionIn(File::ReadAllText(ProjectSystem::AssetsRoot() + "/" + kVersionFile)); });
    return version;
}

void OnRestartAnswer(bool confirmed) {
    if (confirmed) {
        VxSDKWrapper::Instance().Reboot();
    } else {
        Past() = {.nomoreAsk = true, .lastCheckTime = engine::Time::RealNow()};
    }
}

void OfferRestart() {
    // The keys of the two labels are the other way round; the language files are written to match.
    AppHost::Instance().Ask({.title = LangManager::GetMsg(LangMsgType::INTERNAL, "state_527"),
                             .tips = LangManager::GetMsg(LangMsgType::MAIN, "assetsupdater_findNewVersion"),
                             .confirmLabel = LangManager::GetMsg(LangMsgType::MAIN, "assetsupdater_cancel"),
                             .cancelLabel = LangManager::GetMsg(LangMsgType::MAIN, "assetsupdater_reboot"),
                             .onAnswer = &OnRestartAnswer});
}

}  // namespace

void AssetsVersionChecker::checkVersion(bool force) {
    if (force || (!Past().nomoreAsk && IsDue()))
        engine::Entity::Create("AssetsVersionChecker").Add<AssetsVersionChecker>();
}

bool AssetsVersionChecker::IsDue() {
    // After a check at second 100 the next one is due just past 160, not at 160 itself.
    return engine::Time::RealNow() - Past().lastCheckTime > CHECK_DURATION;
}

Routine AssetsVersionChecker::DoCheckVersion(Ref<Versions> retVersions) {
    const Ref<Versions> versions = retVersions ? retVersions : MakeRef<Versions>();
    versions->local = LocalVersion();
    const std::string url = AppHost::Instance().RemoteFileUrl(kVersionFile);
    if (versions->local.empty() || url.empty()) co_return;

    const Ref<engine::WebRequest> request = engine::WebRequest::Get(url);
    co_await engine::WaitFor(request);
    // A failed request leaves lastCheckTime as it was, so the next unforced check is not put off.
    if (request->Error()) {
        EngineLog::Error(*request->Error());
        co_return;
    }

    versions->remote = VersionIn(request->Text());
    if (versions->remote.empty()) {
        EngineLog::Error("Failed to parse version.json");
    } else if (versions->remote != versions->local) {
        OfferRestart();
    } else {
        Past().lastCheckTime = engine::Time::RealNow();
    }
}

Routine AssetsVersionChecker::CheckAndVanish() {
    const RoutineHandle check = StartRoutine(DoCheckVersion());
    // Awaited before the entity goes, since destroying it would take its routines along, the check
    // included.
    co_await check;
    GetEntity().Destroy();
}

}  // namespace tarvex::app
