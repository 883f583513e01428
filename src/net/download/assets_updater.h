#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <thread>

#include "core/util/multicast.h"
#include "net/download/site/file_list.h"
#include "net/download/update_failure.h"
#include "platform/engine/scene/component.h"

namespace tarvex::engine {
class WebRequest;
}

namespace tarvex::net {

class UpdateJob;

/// Brings the local resource folder up to the version that the update server publishes. Its owner calls `Init` and
/// `CheckVersion`, answers `StateAskUpdate` with `StartUpdate`, and follows the rest through `OnStateChange`. After a
/// failure, `CheckVersion` starts again and keeps whatever has arrived.
///
/// Frame thread only. The files are worked on by one thread at a time, which ends with the component.
class AssetsUpdater final : public engine::Component {
public:
    enum class State : std::int32_t {
        StateCopyAssets,  ///< Set by the owner while the `AssetsExporter` runs.
        StateInit,
        StateCheckVersion,
        StateAskUpdate,
        StateUpdate,
        StateDecompress,
        StateVerify,
        StateFinished,
        StateFaied,
    };
    using ErrorCode = UpdateErrorCode;

    AssetsUpdater();
    ~AssetsUpdater() override;

    /// `initUrl` is that of the site's "version.json", or of the folder above the site "Android".
    void Init(const std::string& initUrl, std::string localDir);
    void CheckVersion();
    /// This and `StartDecompress` may be repeated after `ErrorNotEnoughStorage`.
    void StartUpdate();
    void StartDecompress();
    /// Stops the downloading or unpacking, and leaves the state as it is. The other phases run to their end.
    void AbortUpdate();

    State state() const { return state_; }
    /// Fires `OnStateChange`, also when the state is the same.
    void SetState(State state);
    /// The last failure, as the player is to read it.
    const std::string& error() const { return error_; }
    ErrorCode errorCode() const { return errorCode_; }
    /// The bytes of the current phase, and how many of them are done.
    std::int64_t totalSize() const { return totalSize_; }
    std::int64_t loadedSize() const { return loadedSize_; }
    /// The file that is being downloaded or unpacked, or was last.
    FileProgress CurrentFile() const;
    const std::string& localDir() const { return localDir_; }

    /// The site's address as of the last `Init` of any updater; empty before.
    static const std::string& url();
    static std::string GetRemoteFileUrl(std::string_view baseurl, std::string_view path);
    std::string GetCdnFileUrl(std::string_view path) const { return GetRemoteFileUrl(DownloadBase(), path); }
    static std::int64_t GetAvailableStorageSpace();
    /// Such as "1024B" or "1.5KB".
    static std::string FileSizeText(std::int64_t size);

    /// Given the previous state.
    Multicast<State> OnStateChange;
    /// How long the server may stay silent during a download.
    int TimeoutMS;

private:
    void OnCreate() override;
    void OnDestroy() override;

    Routine ProgressCheckVersion();
    Routine Fetch(Ref<engine::WebRequest> request, ErrorCode codeWithReply);
    void ReadVersionDocument(const std::string& text);
    void PlanUpdate(const std::string& serverList);
    void StartVerify();
    bool HasRoomOrFails();
    const std::string& DownloadBase() const { return cdnUrl_.empty() ? url() : cdnUrl_; }

    void StartWorker(std::function<void(UpdateJob&)> work, std::function<void()> then);
    void EndWorker();
    /// Any thread. The action is dropped if the updater is destroyed, or starts other work, before its turn.
    void Post(std::function<void()> action);
    void Fail(const UpdateFailure& failure);
    void OnUpdateException(const std::string& message);

    State state_ = State::StateInit;
    std::string error_;
    ErrorCode errorCode_{};
    std::atomic<std::int64_t> totalSize_ = 0;
    std::atomic<std::int64_t> loadedSize_ = 0;

    std::string localDir_;
    /// The packaged assets, if they are a plain folder with a file list.
    std::optional<std::string> baseAssetsDir_;
    std::string cdnUrl_;
    std::string serverVersion_;
    RoutineHandle check_;

    /// Belongs to the worker while one runs.
    std::unique_ptr<UpdateJob> job_;
    /// What posted actions watch. Replaced only while no worker runs.
    std::shared_ptr<const void> guard_;
    std::jthread workThread_;
};

}  // namespace tarvex::net
