#include "net/download/package/mpq_updater.h"

#include <array>
#include <filesystem>

#include <fmt/format.h>

#include "core/io/file.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/cfiles.h"
#include "core/util/clock.h"
#include "core/util/cmd5.h"
#include "core/util/scope_exit.h"
#include "net/download/http/web_client.h"
#include "net/download/package/mpq_dirver.h"
#include "net/download/package/zip_entry_stream.h"
#include "net/download/site/file_list.h"

namespace tarvex::net {
namespace {

namespace fs = std::filesystem;
using Event = MPQUpdaterEvent;
using Info = MPQUpdater::RemoteFileInfo;

constexpr std::string_view kArchiveEnding = ".zip";
constexpr std::string_view kPackageEnding = ".mpq";
constexpr std::int64_t kBufferSize = 4096;
constexpr std::int64_t kSampleMS = 1000;

/// Ends a run with its last event.
struct RunFailure {
    Event event;
};

std::string FullPath(const std::string& folder, const std::string& name) {
    return fs::absolute(folder + "/" + name).lexically_normal();
}

bool IsWholeList(std::string_view text) {
    return text.starts_with("BEGIN") && text.ends_with("END");
}

bool IsArchive(const Info& info) {
    return EndsWithIgnoreCase(info.key, kArchiveEnding);
}

bool IsPackage(const Info& info) {
    return EndsWithIgnoreCase(info.key, kPackageEnding);
}

std::string WithoutArchiveEnding(const std::string& name) {
    return name.substr(0, name.size() - kArchiveEnding.size());
}

/// Runs a step. Its failure ends the run with `heading`, and with the error's own message if `withMessage`.
void Step(const std::string& heading, const std::function<void()>& step, bool withMessage = true) {
    try {
        step();
    } catch (const std::exception& error) {
        throw RunFailure{{Event::TYPE_ERROR, heading + (withMessage ? error.what() : ""), error.what()}};
    }
}

}  // namespace

/// One pass from the list to the complete folder, on the worker thread.
class MPQUpdater::Run {
public:
    Run(MPQUpdater& owner, MPQDirver& driver, std::stop_token stop)
        : owner_(owner), settings_(owner.settings_), driver_(driver), stop_(std::move(stop)) {}

    void Execute() {
        Event last{Event::TYPE_COMPLETE, "COMPLETE"};
        try {
            Announce(Event::TYPE_VALIDATING, "VALIDATING");
            Step("CHECK_VERSION : ", [this] { ReadList(); });
            Step("CLEANUP : ", [this] { CleanUp(); });
            DownloadAll();
            UnzipAll();
        } catch (const RunFailure& failure) {
            last = failure.event;
        } catch (const std::exception& error) {
            last = {Event::TYPE_ERROR, "ERROR", error.what()};
        }
        // Before the last event, whose listener will want to mount the files.
        std::vector<Info> files = saved_.Values();
        for (const auto& [key, info] : bundled_) files.push_back(info);
        owner_.SetLocked(owner_.files_, std::move(files));
        if (!stop_.stop_requested()) {
            owner_.isDone_ = last.EventType == Event::TYPE_COMPLETE;
            owner_.QueueEvent(last);
        }
        owner_.isRunning_ = false;
    }

private:
    void Announce(Event::Type type, const char* message) {
        ThrowIfStopped();
        owner_.QueueEvent({type, message});
    }

    void ThrowIfStopped() const {
        if (stop_.stop_requested()) throw IOException("Stopped");
    }

    std::string VersionFile() const { return FullPath(settings_.saveRoot, settings_.versionName); }

    bool PassesMd5(const Info& info) const {
        return !settings_.checkMd5 || CMD5::CalculateFileMD5(info.file) == ToLower(info.md5);
    }

    /// The listed package that an archive holds, if any.
    const Info* PackageOf(const Info& info) const {
        const Info* package = IsArchive(info) ? saved_.Find(WithoutArchiveEnding(info.file)) : nullptr;
        return package && IsPackage(*package) ? package : nullptr;
    }

    void ReadList() {
        const std::string text = WebClient::DownloadString(Uri::Parse(settings_.versionUrl), "", stop_);
        owner_.SetLocked(owner_.versionText_, text);
        if (!IsWholeList(text)) throw RunFailure{{Event::TYPE_ERROR, "CHECK_VERSION : Begin End "}};
        for (const std::string& line : Split(text, '\n')) {
            ThrowIfStopped();
            if (std::optional<Info> info = Info::FromListLine(line)) Place(*info);
        }
        File::WriteAllText(VersionFile(), text);
    }

    void Place(Info& info) {
        info.file = FullPath(settings_.bundleRoot, info.key);
        if (info.IsCompletion() && PassesMd5(info)) {
            bundled_.Put(info.key, info);
            return;
        }
        info.file = FullPath(settings_.saveRoot, info.key);
        saved_.Put(info.file, info);
        (IsPackage(info) ? owner_.unzip_ : owner_.download_).total += info.size;
    }

    void CleanUp() const {
        for (const fs::path& file : CFiles::listAllFiles(FullPath(settings_.saveRoot, ""))) {
            ThrowIfStopped();
            const Info* info = saved_.Find(file);
            if (file != VersionFile() && (!info || info->LengthOnDisk() > info->size)) fs::remove(file);
        }
    }

    /// Archives first. What is there already counts as progress.
    std::vector<Info> ChooseDownloads() {
        std::vector<Info> wanted;
        for (const auto& [file, info] : saved_) {
            if (IsPackage(info)) continue;
            const Info* package = PackageOf(info);
            const bool isCovered = (package && package->IsCompletion()) ||
                                   (IsArchive(info) && bundled_.ContainsKey(WithoutArchiveEnding(info.key)));
            owner_.download_.current += isCovered ? info.size : info.LengthOnDisk().value_or(0);
            if (!isCovered && !info.IsCompletion()) wanted.push_back(info);
        }
        std::ranges::stable_partition(wanted, IsArchive);
        return wanted;
    }

    void DownloadAll() {
        const std::vector<Info> wanted = ChooseDownloads();
        if (!wanted.empty()) Announce(Event::TYPE_DOWNLOADING, "DOWNLOADING");
        std::optional<std::string> firstWrong;
        for (const Info& info : wanted) {
            Step(fmt::format("DOWNLOAD_ZIPS : {} : ", info.file), [&] { Download(info); });
            // Checked at once: should a later download fail, the next run would take this file by its length.
            Step("DOWNLOAD_OVER : ", [&] {
                if (PassesMd5(info)) return;
                fs::remove(info.file);
                if (!firstWrong) firstWrong = info.key;
            });
        }
        Announce(Event::TYPE_VALIDATING, "VALIDATING");
        if (firstWrong) Step("DOWNLOAD_OVER : ", [&] { throw IOException("file md5 not validate : " + *firstWrong); });
    }

    void Download(const Info& info) {
        const std::int64_t existing = info.LengthOnDisk().value_or(0);
        const std::int64_t expected = info.size - existing;
        CFiles::createFile(info.file);
        RequireSpace(expected);
        FileStream file(info.file, FileMode::Append);
        const std::unique_ptr<WebClient> client = ConnectToAnyRoot(info.key, existing, expected);
        Copy(*client->Response->InputStream, file, expected, owner_.download_, info.key);
    }

    std::unique_ptr<WebClient> ConnectToAnyRoot(const std::string& key, std::int64_t existing, std::int64_t expected) {
        for (const std::string& root : settings_.urlRoots) {
            try {
                auto client = std::make_unique<WebClient>(Uri::Parse(WebClient::FormatPath(root + key)), stop_);
                client->TimeoutMS = owner_.DownloadTimeoutSEC * 1000;
                if (existing > 0) client->Request.Params.Put("Range", fmt::format("bytes={}-", existing));
                if (client->Connect() && client->Response->ContentLength == expected) return client;
            } catch (const FormatException&) {
                // A root that is no address is passed over like one that does not answer.
            }
        }
        throw IOException("Can not connect to download root : " + Join(settings_.urlRoots, ", "));
    }

    void UnzipAll() {
        std::vector<const Info*> archives;
        for (const auto& [file, info] : saved_) {
            const Info* package = PackageOf(info);
            if (package && package->IsCompletion()) {
                owner_.unzip_.current += package->size;
            } else if (package && info.LengthOnDisk()) {
                archives.push_back(&info);
            }
        }
        if (!archives.empty()) Announce(Event::TYPE_UNZIP, "UNZIP");
        for (const Info* archive : archives) {
            Step("UNZIP : " + archive->file, [&] { Unzip(*archive, *PackageOf(*archive)); }, false);
        }
    }

    void Unzip(const Info& archive, const Info& package) {
        RequireSpace(package.size);
        ZipEntryStream entry(archive.file);
        FileStream file(package.file, FileMode::Create);
        if (entry.HasEntry()) Copy(entry, file, package.size, owner_.unzip_, archive.key);
        fs::remove(archive.file);
    }

    void RequireSpace(std::int64_t need) const {
        const std::int64_t free = driver_.GetAvaliableSpace(settings_.saveRoot);
        if (need < free) return;
        throw RunFailure{
            {Event::TYPE_NOT_ENOUGH_SPACE, fmt::format("Space not available! \n free={} \n need={}", free, need)}};
    }

    void Copy(Stream& source, Stream& destination, std::int64_t count, Progress& progress, const std::string& key) {
        owner_.SetLocked(progress.file, key);
        const ScopeExit done([&] { owner_.SetLocked(progress.file, ""); });
        while (count > 0) {
            ThrowIfStopped();
            const auto room = std::span(buffer_).first(std::min(count, kBufferSize));
            const ByteView piece = room.first(source.Read(room));
            if (piece.empty()) ThrowEndOfStream();
            destination.Write(piece);
            count -= std::ssize(piece);
            progress.current += std::ssize(piece);
        }
        destination.Flush();
    }

    MPQUpdater& owner_;
    const Settings& settings_;
    MPQDirver& driver_;
    const std::stop_token stop_;
    /// By full path.
    HashMap<std::string, Info> saved_;
    /// By key.
    HashMap<std::string, Info> bundled_;
    std::array<std::uint8_t, kBufferSize> buffer_;
};

std::string MPQUpdaterEvent::ToString() const {
    const std::string& text = Message.empty() ? Cause : Message;
    return fmt::format("Code={}{}{}", static_cast<int>(EventType), text.empty() ? "" : "\n", text);
}

std::optional<Info> Info::FromListLine(std::string_view line) {
    const std::vector<std::string> parts = Split(line, ':');
    if (parts.size() < 3) return std::nullopt;
    const std::string key = WebClient::FormatPath(Trim(Join(std::span(parts).subspan(2), ":")));
    CheckRelativeName(key);
    return Info{std::string(Trim(parts[0])), key, Parse<std::uint32_t>(parts[1]), ""};
}

std::optional<std::int64_t> Info::LengthOnDisk() const {
    std::error_code missing;
    const auto length = static_cast<std::int64_t>(fs::file_size(file, missing));
    return missing ? std::nullopt : std::optional(length);
}

MPQUpdater::MPQUpdater(Settings settings, MPQUpdaterListener listener)
    : settings_(std::move(settings)), listener_(std::move(listener)) {
    if (settings_.urlRoots.empty()) throw Exception("remote_version_prefix length is 0 !!!");
    if (FullPath(settings_.saveRoot, "") == FullPath(settings_.bundleRoot, "")) {
        throw Exception("save root cannot be bundle root !!!");
    }
    if (settings_.versionUrl.empty()) settings_.versionUrl = settings_.urlRoots.front() + "/" + settings_.versionName;
}

bool MPQUpdater::CheckNeedUpdate(const std::string& versionUrl, const std::string& versionName,
                                 const std::string& saveRoot) {
    try {
        const std::string text(Trim(WebClient::DownloadString(Uri::Parse(versionUrl))));
        return !IsWholeList(text) || text != File::ReadAllText(FullPath(saveRoot, versionName));
    } catch (const std::exception&) {
        return true;
    }
}

void MPQUpdater::Start() {
    Dispose();
    files_.clear();
    for (Progress* progress : {&download_, &unzip_}) progress->total = progress->current = progress->atLastSample = 0;
    isDone_ = false;
    isRunning_ = true;
    worker_ = std::jthread([this, &driver = MPQDirverFactory::Driver()](std::stop_token stop) {
        Run(*this, driver, std::move(stop)).Execute();
    });
}

void MPQUpdater::Update() {
    SampleSpeeds();
    while (const std::optional<Event> event = TakeEvent()) listener_(*this, *event);
}

void MPQUpdater::SampleSpeeds() {
    const std::int64_t elapsedMS = Clock::MonotonicMS() - lastSampleMS_;
    if (elapsedMS < kSampleMS) return;
    lastSampleMS_ += elapsedMS;
    for (Progress* progress : {&download_, &unzip_}) {
        const std::int64_t bytes = progress->current;
        progress->speed = (bytes - std::exchange(progress->atLastSample, bytes)) * 1000 / elapsedMS;
    }
}

void MPQUpdater::QueueEvent(MPQUpdaterEvent event) {
    const std::lock_guard lock(mutex_);
    events_.push_back(std::move(event));
}

std::optional<MPQUpdaterEvent> MPQUpdater::TakeEvent() {
    const std::lock_guard lock(mutex_);
    if (events_.empty()) return std::nullopt;
    Event event = std::move(events_.front());
    events_.pop_front();
    return event;
}

std::vector<std::string> MPQUpdater::GetAllFiles() const {
    std::vector<std::string> paths;
    for (const RemoteFileInfo& info : GetAllRemoteFiles()) paths.push_back(info.file);
    return paths;
}

}  // namespace tarvex::net
