/*
 * Brings the local files up to the state of the update site, as a chain of states. CheckVersion
 * computes local checksums on a worker thread, then a routine on the frame thread fetches the
 * site's version and, if it differs, the file list, and plans the changes. StartUpdate downloads,
 * and decompressing and verifying follow by themselves. One worker runs at a time; it hands its
 * results to the frame thread through Post, and EndWorker voids whatever was posted before it.
 * Failures end in StateFaied with a message and a code.
 */
#include "net/download/assets_updater.h"

#include "app/async_dispatcher.h"
#include "app/lang_manager.h"
#include "app/sdk/sdk_records.h"
#include "core/io/file.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/singleton.h"
#include "net/download/assets_exporter.h"
#include "net/download/http/web_client.h"
#include "net/download/package/mpq_dirver.h"
#include "net/download/update_job.h"
#include "platform/device/device.h"
#include "platform/engine/services/network.h"
#include "platform/engine/services/web_request.h"
#include "platform/engine/waits.h"

namespace tarvex::net {
namespace {

using enum AssetsUpdater::State;
using enum UpdateErrorCode;

constexpr const char* kPlatformFolder = "Android";
constexpr const char* kNetworkMessage = "assetsupdater_net_exp";

// Shared by all updaters, since url() is static: the latest Init decides for each of them.
struct Site {
    std::string url;
};

std::string MessageOf(const UpdateFailure& failure) {
    // A missing text is empty. It must not keep the failure from being reported.
    const std::string pattern = app::LangManager::GetMsg(app::LangMsgType::INTERNAL, failure.key);
    const std::vector<FormatArg> arguments(failure.arguments.begin(), failure.arguments.end());
    try {
        // A text without arguments is not formatted at all. One whose placeholders do not fit is
        // shown as it stands.
        return (arguments.empty() ? pattern : FormatTextWith(pattern, arguments)) + failure.detail;
    } catch (const FormatException&) {
        return pattern + failure.detail;
    }
}

}  // namespace

AssetsUpdater::AssetsUpdater() : TimeoutMS(WebClient::kDefaultTimeoutMS), guard_(std::make_shared<bool>()) {}

AssetsUpdater::~AssetsUpdater() = default;

void AssetsUpdater::OnCreate() {
    app::AsyncDispatcher::CreateInstance();
    const std::string packaged = device::Device::AssetsFolder();
    // Only a plain folder that holds a file list can serve as a base. Otherwise baseAssetsDir_
    // stays unset, which CheckVersion takes into account.
    if (!Contains(packaged, "://") && File::Exists(packaged + "/" + kLocalListFile)) {
        baseAssetsDir_ = packaged;
    } else {
        Debuger::Log("No packaged file list in " + packaged);
    }
}

void AssetsUpdater::OnDestroy() {
    // The worker uses this object and its job, so it must have been joined before they go.
    EndWorker();
}

void AssetsUpdater::Init(const std::string& initUrl, std::string localDir) {
    // Has to come before the job is replaced, because a running worker holds a reference to the
    // old one.
    EndWorker();
    localDir_ = std::move(localDir);
    job_ = std::make_unique<UpdateJob>(localDir_, loadedSize_, totalSize_);
    // The version file's name is cut off, so cdn/version.json becomes cdn/. Any other value gets
    // the platform folder: both cdn and cdn/ become cdn/Android.
    Singleton<Site>::Get().url = initUrl.ends_with(kVersionFile)
                                     ? initUrl.substr(0, initUrl.rfind(kVersionFile))
                                     : initUrl + (initUrl.ends_with('/') ? "" : "/") + kPlatformFolder;
    SetState(StateInit);
}

void AssetsUpdater::SetState(State state) {
    // The new state is in place before the handler runs; the handler is given the previous one.
    OnStateChange(std::exchange(state_, state));
}

void AssetsUpdater::CheckVersion() {
    if (state_ == StateCheckVersion) return;
    EndWorker();
    totalSize_ = loadedSize_ = 0;
    SetState(StateCheckVersion);
    if (!engine::Network::IsReachable()) {
        // Posted, not called, so that the failure follows after CheckVersion has returned. It must
        // come after EndWorker, which would void it.
        return Post([this] { Fail({ErrorUnreachable, "assetsupdater_network_invalid"}); });
    }
    // The list that an export leaves is only good together with the packaged files that it names.
    const bool assetsOutOfDate = !AssetsExporter::exportedAssetsVersion().empty() && !baseAssetsDir_;
    StartWorker([this, assetsOutOfDate](UpdateJob& job) { job.CalcChecksum(!assetsOutOfDate, baseAssetsDir_); },
                [this] { check_ = StartRoutine(ProgressCheckVersion()); });
}

Routine AssetsUpdater::ProgressCheckVersion() {
    std::optional<UpdateFailure> failure;
    bool differs = false;
    try {
        Debuger::Log("本地校验码:" + job_->LocalVersion().value_or(""));
        const auto version = engine::WebRequest::Get(GetRemoteFileUrl(url(), kVersionFile));
        co_await Fetch(version, ErrorServer);
        ReadVersionDocument(version->Text());
        // A missing local version also counts as different. If the versions are equal, the file
        // list is not even fetched.
        if (serverVersion_ != job_->LocalVersion()) {
            const auto list = engine::WebRequest::Get(GetRemoteFileUrl(url(), kServerListFile));
            co_await Fetch(list, ErrorConnectFail);
            PlanUpdate(list->Text());
            differs = !job_->Changes().IsEmpty();
        }
    } catch (const UpdateException& error) {
        failure = error.failure;
    } catch (const std::exception& error) {
        EngineLog::Error(error.what());
        failure = UpdateFailure{ErrorServer, kNetworkMessage};
    }
    // Reported outside the try block, so that an exception from a state handler is not taken for a
    // failed request.
    if (failure) {
        Fail(*failure);
    } else {
        SetState(differs ? StateAskUpdate : StateFinished);
    }
}

/// Waits for the request, and throws unless it succeeds.
Routine AssetsUpdater::Fetch(Ref<engine::WebRequest> request, ErrorCode codeWithReply) {
    co_await engine::WaitFor(request);
    if (!request->Error()) co_return;
    EngineLog::Error(*request->Error());
    // An empty body means that no answer came, whatever code the caller gave; that code applies
    // only when the server did reply.
    throw UpdateException({request->Body().empty() ? ErrorConnectFail : codeWithReply, kNetworkMessage});
}

void AssetsUpdater::ReadVersionDocument(const std::string& text) {
    const auto version = VersionField(text, "Version");
    const auto minimum = VersionField(text, "MinAppVersion");
    // Both fields are required, while cdnUrl may be missing and is then empty.
    if (!version || !minimum) throw UpdateException({text.empty() ? ErrorConnectFail : ErrorServer, kNetworkMessage});
    serverVersion_ = *version;
    cdnUrl_ = VersionField(text, "cdnUrl").value_or("");
    // Tested before the versions are compared, so an application that is too old is turned away
    // even when its files are up to date.
    if (app::Version::Parse(*minimum) > app::VersionInfo::AppVersion()) {
        throw UpdateException({ErrorTooOld, "assetsupdater_client_tooold"});
    }
}

void AssetsUpdater::PlanUpdate(const std::string& serverList) {
    FileList files = ParseFileList(serverList);
    // Taken at its word, it would delete the whole folder.
    if (files.empty()) throw FormatException("The update site lists no files");
    job_->Plan(std::move(files));
    totalSize_ = job_->BytesToDownload();
    if (!job_->Changes().IsEmpty()) return;
    EngineLog::Warning("The filelist is not changed");
    // Without this the local version would go on differing from the site's, and each check would
    // fetch and compare the list again.
    job_->SaveVersion(serverVersion_);
}

void AssetsUpdater::StartUpdate() {
    if (state_ == StateUpdate) return;
    EndWorker();
    loadedSize_ = 0;
    SetState(StateUpdate);
    // The room is measured against totalSize_, which PlanUpdate has set to the bytes to download.
    // An update therefore needs a completed check before it.
    if (HasRoomOrFails()) StartWorker(&UpdateJob::Update, [this] { StartDecompress(); });
}

void AssetsUpdater::StartDecompress() {
    EndWorker();
    // The counters are renewed before the state changes, so that a handler sees the totals of the
    // new step. Only compressed files count here; if there are none, the total is 0 and the step
    // still runs.
    totalSize_ = loadedSize_ = 0;
    for (const FileChecksum& file : Require(job_.get()).Changes().Downloads()) {
        if (file.IsCompressed()) totalSize_ += file.filesize;
    }
    SetState(StateDecompress);
    if (HasRoomOrFails()) StartWorker(&UpdateJob::Decompress, [this] { StartVerify(); });
}

void AssetsUpdater::StartVerify() {
    totalSize_ = loadedSize_ = 0;
    for (const FileChecksum& file : job_->Changes().Downloads()) totalSize_ += file.filesize;
    SetState(StateVerify);
    // The version is copied into the task, so the worker thread does not read a member that
    // belongs to the frame thread.
    StartWorker([version = serverVersion_](UpdateJob& job) { job.Verify(version); },
                [this] { SetState(StateFinished); });
}

void AssetsUpdater::AbortUpdate() {
    // Only asks the worker to stop: it neither waits nor changes the state. Once the request is
    // seen, the next step is not posted. Checking and verifying cannot be ended this way.
    if (state_ == StateUpdate || state_ == StateDecompress) workThread_.request_stop();
}

FileProgress AssetsUpdater::CurrentFile() const {
    return job_ ? job_->CurrentFile() : FileProgress();
}

bool AssetsUpdater::HasRoomOrFails() {
    if (GetAvailableStorageSpace() >= totalSize_) return true;
    // The failure comes later through the dispatcher; the caller only has to refrain from starting
    // its worker.
    Post([this] { Fail({ErrorNotEnoughStorage, "assetsupdater_space_notenough", "", {FileSizeText(totalSize_)}}); });
    return false;
}

/// Runs `work` on a thread of its own and then, unless it failed or was stopped, `then` on the frame thread.
void AssetsUpdater::StartWorker(std::function<void(UpdateJob&)> work, std::function<void()> then) {
    // A handler of the state change may have destroyed the updater.
    if (IsGone()) return;
    // Must precede the new thread, whose posts would otherwise carry a guard that is about to be
    // replaced.
    EndWorker();
    UpdateJob& job = Require(job_.get());
    const auto report = [this](UpdateFailure failure) { Post([this, failure] { Fail(failure); }); };
    // The download base and the timeout are read here, on the frame thread, and copied into the
    // worker. Later changes to them affect only the next worker.
    const auto urlOf = [base = DownloadBase()](const std::string& name) { return GetRemoteFileUrl(base, name); };
    workThread_ = std::jthread([=, this, &job, timeoutMS = TimeoutMS](std::stop_token stop) {
        try {
            job.SetWorker({stop, report, urlOf, timeoutMS});
            work(job);
            if (!stop.stop_requested()) Post(then);
        } catch (const UpdateException& error) {
            report(error.failure);
        } catch (const std::exception& error) {
            Post([this, message = std::string(error.what())] { OnUpdateException(message); });
        }
    });
}

void AssetsUpdater::EndWorker() {
    check_.Stop();
    workThread_ = {};  // Asks the thread to stop, and joins it.
    // Replaced only after the join. In the other order, a last post of the old thread could pick
    // up the new guard, and its action would run in the middle of the next step.
    guard_ = std::make_shared<bool>();
}

void AssetsUpdater::Post(std::function<void()> action) {
    // The weak pointer expires when EndWorker renews the guard or the updater is destroyed.
    // Actions still waiting in the dispatcher are then dropped without touching this object.
    app::AsyncDispatcher::Dispatcher([guard = std::weak_ptr(guard_), action = std::move(action)] {
        if (!guard.expired()) action();
    });
}

void AssetsUpdater::Fail(const UpdateFailure& failure) {
    // Message and code are set before the state, so that a handler of StateFaied can read them.
    error_ = MessageOf(failure);
    errorCode_ = failure.code;
    SetState(StateFaied);
}

void AssetsUpdater::OnUpdateException(const std::string& message) {
    EngineLog::Error(message);
    error_ = message;
    // That of an earlier failure would have the player repeat the wrong step.
    errorCode_ = ErrorUnknown;
    SetState(StateFaied);
}

const std::string& AssetsUpdater::url() {
    return Singleton<Site>::Get().url;
}

std::string AssetsUpdater::GetRemoteFileUrl(std::string_view baseurl, std::string_view path) {
    constexpr std::string_view kTrimmed = "/ ";
    // Slashes and spaces are trimmed at both ends, so cdn/app/ and x.txt give cdn/app/x.txt. If
    // nothing else is in the base, npos + 1 wraps to 0 and leaves it empty. Only the path is
    // escaped.
    baseurl = baseurl.substr(0, baseurl.find_last_not_of(kTrimmed) + 1);
    baseurl.remove_prefix(std::min(baseurl.size(), baseurl.find_first_not_of(kTrimmed)));
    return std::string(baseurl) + "/" + Uri::Escape(path);
}

std::int64_t AssetsUpdater::GetAvailableStorageSpace() {
    return MPQDirverFactory::Driver().GetAvaliableSpace(device::Device::DataFolder());
}

std::string AssetsUpdater::FileSizeText(std::int64_t size) {
    constexpr const char* kUnits[] = {"B", "KB", "MB", "GB", "TB"};
    constexpr double kStep = 1024;
    auto amount = static_cast<double>(size);
    std::size_t unit = 0;
    // 1536 becomes 1.5KB. The comparison is strict, so exactly 1024 stays 1024B, and sizes beyond
    // the last unit remain in TB.
    for (; amount > kStep && unit + 1 < std::size(kUnits); ++unit) amount /= kStep;
    return NumberText(amount, "0.##") + kUnits[unit];
}

}  // namespace tarvex::net
