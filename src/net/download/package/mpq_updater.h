#pragma once

#include <atomic>
#include <deque>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

namespace tarvex::net {

struct MPQUpdaterEvent {
    enum Type : std::int32_t {
        TYPE_NOT_ENOUGH_SPACE = -2,
        TYPE_ERROR = -1,
        TYPE_COMPLETE = 1,
        TYPE_VALIDATING = 2,
        TYPE_DOWNLOADING = 3,
        TYPE_UNZIP = 4,
    };

    std::string ToString() const;

    Type EventType;
    std::string Message{};
    /// The message of the error behind it, if any.
    std::string Cause{};
};

/// The updater for sites that publish lines of "md5:size:key" between "BEGIN" and "END", and their packages zipped; the
/// game's own site is read by `AssetsUpdater`. Files of the bundle folder are used in place where they fit, and the
/// rest are downloaded into the save folder, which loses whatever is not listed.
///
/// A run has a thread of its own. Everything here is for the frame thread, where `Update` calls the listener.
class MPQUpdater {
public:
    using MPQUpdaterListener = std::function<void(MPQUpdater&, const MPQUpdaterEvent&)>;

    struct RemoteFileInfo {
        /// None for a line with fewer than three parts. Throws unless the key names something inside a folder.
        static std::optional<RemoteFileInfo> FromListLine(std::string_view line);

        /// None while there is no file.
        std::optional<std::int64_t> LengthOnDisk() const;
        bool IsCompletion() const { return LengthOnDisk() == size; }

        std::string md5;
        std::string key;
        std::uint32_t size = 0;
        /// The full path.
        std::string file;
    };

    struct Settings {
        /// Tried in turn; a key follows one directly.
        std::vector<std::string> urlRoots;
        std::string versionName;
        std::string saveRoot;
        std::string bundleRoot;
        bool checkMd5 = true;
        /// If empty, the list lies under the first root.
        std::string versionUrl{};
    };

    MPQUpdater(Settings settings, MPQUpdaterListener listener);

    /// False only when the published list is the one that the last run saved. It blocks.
    static bool CheckNeedUpdate(const std::string& versionUrl, const std::string& versionName,
                                const std::string& saveRoot);

    void Start();
    /// Once a frame. If the listener throws, the later events wait for the next call.
    void Update();
    /// Stops the run and waits for it. What has arrived stays for the next.
    void Dispose() { worker_ = {}; }

    bool IsRunning() const { return isRunning_; }
    bool IsDone() const { return isDone_; }
    std::string VersionText() const { return Locked(versionText_); }

    // Speeds are in bytes a second.
    std::string CurrentDownloadFile() const { return Locked(download_.file); }
    std::int64_t TotalDownloadBytes() const { return download_.total; }
    std::int64_t CurrentDownloadBytes() const { return download_.current; }
    std::int64_t CurrentDownloadSpeed() const { return download_.speed; }
    std::string CurrentUnzipFile() const { return Locked(unzip_.file); }
    std::int64_t TotalUnzipBytes() const { return unzip_.total; }
    std::int64_t CurrentUnzipBytes() const { return unzip_.current; }
    std::int64_t CurrentUnzipSpeed() const { return unzip_.speed; }

    /// Once a run has ended: the listed files of the save folder, complete or not, then those used from the bundle.
    std::vector<RemoteFileInfo> GetAllRemoteFiles() const { return Locked(files_); }
    /// Their paths, as `MPQFileSystem::init` takes them.
    std::vector<std::string> GetAllFiles() const;

    std::atomic<int> DownloadTimeoutSEC = 30;

private:
    class Run;

    struct Progress {
        std::atomic<std::int64_t> total = 0;
        std::atomic<std::int64_t> current = 0;
        std::string file;
        std::int64_t speed = 0;
        std::int64_t atLastSample = 0;
    };

    template <class T>
    T Locked(const T& shared) const {
        const std::lock_guard lock(mutex_);
        return shared;
    }
    template <class T>
    void SetLocked(T& shared, std::type_identity_t<T> value) {
        const std::lock_guard lock(mutex_);
        shared = std::move(value);
    }

    void QueueEvent(MPQUpdaterEvent event);
    std::optional<MPQUpdaterEvent> TakeEvent();
    void SampleSpeeds();

    Settings settings_;
    MPQUpdaterListener listener_;
    std::atomic<bool> isRunning_ = false;
    std::atomic<bool> isDone_ = false;
    std::int64_t lastSampleMS_ = 0;

    /// Guards the texts and lists that the worker writes.
    mutable std::mutex mutex_;
    Progress download_;
    Progress unzip_;
    std::string versionText_;
    std::vector<RemoteFileInfo> files_;
    std::deque<MPQUpdaterEvent> events_;

    std::jthread worker_;
};

}  // namespace tarvex::net
