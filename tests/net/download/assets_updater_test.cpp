/*
 * Updates a local folder from a site over real HTTP and breaks the transfer in many ways to see
 * that each run ends in the right state and a later one repairs the folder. Publish writes a site
 * to disk, a server in this process sends its files, and Inject swaps the answer for chosen paths.
 * Launch starts a fresh updater that accepts the update; RunToEnd turns frames until it finishes
 * or fails; ExpectCurrent compares the folder with what was published. Some tests drive UpdateJob
 * directly, and one kills a forked process midway.
 */
#include "net/download/assets_updater.h"

#include <csignal>

#include <sys/stat.h>
#include <sys/wait.h>

#include "core/io/io_util.h"
#include "core/util/cfiles.h"
#include "core/util/cmd5.h"
#include "net/download/site/site_writer.h"
#include "net/download/update_job.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/services/network.h"
#include "platform/engine/services/web_request.h"
#include "scarce_storage.h"
#include "support/app/app_test.h"
#include "support/http/serving.h"
#include "support/sample/sample_file.h"

namespace {

/// The names of the files that have been flushed to disk, in order.
std::vector<std::string> flushed;
std::mutex flushedMutex;

}  // namespace

/// Takes the C library's place in this program.
extern "C" int fsync(int file) {
    // Files are flushed on other threads than the one that runs the tests, so the list needs its
    // lock.
    const std::lock_guard lock(flushedMutex);
    // The link gives the name that the file has at this moment, so a file flushed before its
    // rename is recorded under its temporary name. Nothing is really flushed.
    flushed.push_back(std::filesystem::read_symlink(fmt::format("/proc/self/fd/{}", file)).filename());
    return 0;
}

namespace tarvex::net {
namespace {

namespace fs = std::filesystem;
using enum AssetsUpdater::State;
using enum UpdateErrorCode;
using State = AssetsUpdater::State;
using Files = std::map<std::string, std::string>;
using httplib::Request;
using httplib::Response;
/// Answers in place of the site, given the file that it would have sent.
using Fault = std::function<void(const Request&, Response&, std::string file)>;

/// Gzip gains nothing on bytes of all 256 kinds, and half on those of 16.
std::string Noise(unsigned seed, unsigned kinds) {
    std::string bytes(40'000, 0);
    // The sequence depends on the seed alone, and unsigned overflow simply wraps, so the same
    // arguments give the same bytes in the published file and in the expected one.
    for (char& byte : bytes) byte = static_cast<char>(((seed = seed * 1664525 + 1013904223) >> 24) % kinds);
    return bytes;
}

// Between the two sets, "same" stays, "old/gone" goes, "packed" and "plain" change, and two files
// are new, one with a name that needs escaping and one without content. Going from the first to
// the second therefore takes four downloads. "packed" is worth compressing and "plain" is not, so
// both ways of sending are covered.
const Files kFirst = {{"same", "kept"}, {"old/gone", "x"}, {"mpq/packed", Noise(1, 16)}, {"plain", Noise(2, 256)}};
const Files kSecond = {
    {"same", "kept"}, {"mpq/packed", Noise(3, 16)}, {"plain", Noise(4, 256)}, {"new/蜀 \"a\"", "new"}, {"empty", ""}};

void Send(const Request&, Response& reply, std::string file) {
    reply.set_content(file, "application/octet-stream");
}

Fault Status(int status) {
    return [=](auto&, Response& reply, auto) { reply.status = status; };
}

Fault Text(std::string text) {
    return [=](auto& request, auto& reply, auto) { Send(request, reply, text); };
}

/// Sends half, and then closes or falls silent until the client leaves.
Fault Half(bool stalls) {
    return [=](auto&, Response& reply, std::string file) {
        // The full size is announced, so the client can tell that half is not everything.
        // Returning false makes the server close the connection.
        reply.set_content_provider(file.size(), "image/x", [=](size_t offset, size_t, httplib::DataSink& sink) {
            // Only a request from the start gets any bytes. For a range the offset begins above 0,
            // and this sends nothing.
            if (offset == 0) return sink.write(file.data(), file.size() / 2);
            while (stalls && sink.is_writable()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
            return false;
        });
    };
}

/// Sends no more than that, and then closes.
Fault AtMost(size_t size) {
    return [=](auto&, Response& reply, std::string file) {
        // Made anew for each request and shared by the copies of the provider, so that each
        // request gets one piece and no more. The offset follows the range, so a resumed request
        // gets the bytes after those that it has.
        const auto hasSent = std::make_shared<bool>();
        reply.set_content_provider(file.size(), "image/x", [=](size_t offset, size_t, httplib::DataSink& sink) {
            return !std::exchange(*hasSent, true) && sink.write(&file[offset], std::min(size, file.size() - offset));
        });
    };
}

void FlipAByte(const Request& request, Response& reply, std::string file) {
    // The length stays the same, so only the MD5 or the gzip check can notice.
    file[file.size() / 2] ^= 1;
    Send(request, reply, file);
}

void IgnoreRange(const Request& request, Response& reply, std::string file) {
    // The server would otherwise cut the content to the range and answer 206 by itself. Without
    // ranges it sends the whole file as a plain 200.
    const_cast<Request&>(request).ranges.clear();
    Send(request, reply, file);
}

/// Answers a range by hand and in lower case, beginning `shift` bytes late.
Fault RangeOffBy(int shift) {
    return [=](const Request& request, Response& reply, std::string file) {
        // Throws unless the request has a range, so this fault fits only where part of the file
        // has been loaded before.
        const auto first = request.ranges.at(0).first + shift;
        reply.status = 206;
        reply.set_header("content-range", fmt::format("bytes {}-{}/{}", first, file.size() - 1, file.size()));
        // The body is already cut to the range, and clearing the request's ranges keeps the server
        // from cutting it a second time.
        IgnoreRange(request, reply, file.substr(first));
    };
}

void InChunks(const Request&, Response& reply, std::string file) {
    reply.set_chunked_content_provider("image/x", [=](size_t offset, httplib::DataSink& sink) {
        // No length is announced here, so the client learns the end only from the last chunk.
        if (offset >= file.size()) return sink.done(), true;
        return sink.write(file.data() + offset, std::min<size_t>(999, file.size() - offset));
    });
}

class Updater : public test::AppTest {
protected:
    Updater() {
        folder.Write("config.json", R"({"Version": "1.2"})");
        engine::Resources::Instance().SetFolder(test::SampleFile("app/resources"));
        server.Get("/(.*)", [this](const Request& request, Response& reply) {
            // The handler runs on the server's threads, while the test changes the fault and reads
            // the requests. A stalling content provider is called after the handler has returned,
            // so it does not hold this lock.
            const std::lock_guard lock(mutex);
            // The range is glued to the path, as in "...bytes=20000-", so one string tells both
            // what was asked for and from where.
            asked.push_back(request.path + request.get_header_value("Range"));
            const bool isHit = !target.empty() && Contains(request.path, target);
            (isHit ? fault : Send)(request, reply, folder.Read("site" + request.path));
        });
    }
    ~Updater() override {
        // The updater's callback uses this fixture, so it has to be gone before the members are.
        if (updater) updater->Destroy();
        RunFrames();
        log.Clear();
    }

    void Publish(const Files& files, const std::string& version, const std::string& minimum = "1.2") {
        // Files of an earlier version must not slip into the new one. The default minimum equals
        // the app's own version, 1.2, which is just enough.
        fs::remove_all(folder.Path("content"));
        for (const auto& [name, content] : files) folder.Write("content/" + name, content);
        WriteSite(folder.Path("site/Android"), folder.Path("content"), {version, minimum});
    }

    void Inject(std::string where, Fault what) {
        const std::lock_guard lock(mutex);
        target = std::move(where), fault = std::move(what);
        // Forgets the earlier requests as well. That is why tests call Inject with an empty
        // target, which matches no path, before they count what is asked.
        asked.clear();
    }

    std::vector<std::string> Asked() {
        const std::lock_guard lock(mutex);
        return asked;
    }

    /// A new updater, as after a start of the game, that agrees to every update.
    void Launch() {
        // The server starts only here and not in the constructor, because KilledUpdater must fork
        // while no thread is running.
        if (!serving) serving.emplace(server);
        if (updater) updater->Destroy();
        updater = engine::Entity::Create("loading").Add<AssetsUpdater>();
        updater->Init(serving->Url(""), folder.Path("local"));
        states.clear();
        updater->OnStateChange.Add([this](State) {
            states.push_back(updater->state());
            // Takes the place of the player's consent. It stays in force when a test calls
            // CheckVersion again on the same updater.
            if (updater->state() == StateAskUpdate) updater->StartUpdate();
        });
        updater->CheckVersion();
    }

    void RunUntil(const std::function<bool()>& done) {
        const auto deadline = std::chrono::steady_clock::now() + std::chrono::minutes(2);
        for (; !done(); RunFrames()) {
            // A wait that never ends would hang the whole run, so after two minutes it throws and
            // shows the log.
            if (std::chrono::steady_clock::now() > deadline) throw Exception("Waited in vain:\n" + log.Text());
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
    }

    State RunToEnd() {
        // Relies on the order of the states: StateFinished and StateFaied come after those of a
        // run in progress.
        RunUntil([&] { return updater->state() >= StateFinished; });
        return updater->state();
    }

    State Update() { return Launch(), RunToEnd(); }

    void InstallFirstAndPublishSecond() {
        Inject("", {});
        // Starts from an empty folder, so it can be called again within one test. The requests of
        // this first installation remain in the record until the next Inject.
        fs::remove_all(folder.Path("local"));
        Publish(kFirst, "1");
        ASSERT_EQ(Update(), StateFinished);
        Publish(kSecond, "2");
    }

    void ExpectCurrent(Files expected, const std::string& version) {
        expected["version.json"] = "{\"Version\": \"" + version + "\"}";
        Files found;
        for (const fs::path& file : CFiles::listAllFiles(folder.Path("local"))) {
            found[file.lexically_relative(folder.Path("local"))] = File::ReadAllText(file);
        }
        // The list only has to be there; its text is not compared. Any other file that was not
        // published, such as a partial download, makes the comparison below fail.
        EXPECT_EQ(found.erase("filelist.txt"), 1u);
        EXPECT_TRUE(found == expected) << testing::PrintToString(CFiles::listAllFiles(folder.Path("local")));
    }

    std::mutex mutex;
    std::string target;
    Fault fault;
    std::vector<std::string> asked;
    httplib::Server server;
    std::optional<test::Serving> serving;
    engine::Handle<AssetsUpdater> updater;
    std::vector<State> states;
};

TEST_F(Updater, GoesFromNothingToCurrentAndOnToTheNextVersion) {
    InstallFirstAndPublishSecond();
    EXPECT_THAT(states, testing::ElementsAre(StateCheckVersion, StateAskUpdate, StateUpdate, StateDecompress,
                                             StateVerify, StateFinished));
    ExpectCurrent(kFirst, "1");

    Inject("", {});
    ASSERT_EQ(Update(), StateFinished);
    ExpectCurrent(kSecond, "2");
    EXPECT_FALSE(fs::exists(folder.Path("local/old")));
    EXPECT_EQ(Asked().size(), 6u) << "two documents and four files";

    // The version is a number here and a string in the local file, and the two must still count as
    // equal. Then not even the list is fetched.
    Inject("version.json", Text(R"({"Version": 2, "MinAppVersion": "1.0"})"));
    ASSERT_EQ(Update(), StateFinished);
    EXPECT_THAT(Asked(), testing::ElementsAre("/Android/version.json"));

    Inject("", {});
    // Only the version differs, so there is nothing to ask the player, and the run goes straight
    // to its end with the new version written.
    Publish(kSecond, "3");
    Update();
    EXPECT_THAT(states, testing::ElementsAre(StateCheckVersion, StateFinished));
    ExpectCurrent(kSecond, "3");
}

TEST_F(Updater, EveryFaultEndsInItsErrorAndTheNextRunPutsEverythingRight) {
    const auto longer = [](auto& request, auto& reply, std::string file) { Send(request, reply, file + "!"); };
    // Each case names the fault, the part of the path that it hits and the error that it must end
    // in. In "too old" the app's 1.2 counts as lower than 1.2.0. The cases with afterACut need a
    // partial file first, since otherwise no range would be asked for.
    const struct {
        const char* name;
        const char* target;
        Fault fault;
        /// None when the run succeeds all the same.
        std::optional<UpdateErrorCode> error;
        bool afterACut = false;
    } cases[] = {
        {"no version", "version.json", Status(404), ErrorConnectFail},
        {"a page for a version", "version.json", Text("<html>"), ErrorServer},
        {"a bad minimum", "version.json", Text(R"({"Version": 2, "MinAppVersion": "x"})"), ErrorServer},
        {"too old", "version.json", Text(R"({"Version": 2, "MinAppVersion": "1.2.0"})"), ErrorTooOld},
        {"no such CDN", "version.json", Text(R"({"Version":2,"MinAppVersion":"1.0","cdnUrl":"x"})"), ErrorUnknown},
        {"no list", "filelist.sum", Status(500), ErrorConnectFail},
        {"a stall in the list", "filelist.sum", Half(true), ErrorConnectFail},
        {"an empty list", "filelist.sum", Text(""), ErrorServer},
        {"a list that escapes", "filelist.sum", Text(R"(["../x","m",1])"), ErrorServer},
        {"404", "packed", Status(404), ErrorUnknown},
        {"500", "plain", Status(500), ErrorUnknown},
        {"cut", "packed", Half(false), ErrorServer},
        {"a stall", "plain", Half(true), ErrorUnknown},
        {"wrong length", "packed", longer, ErrorServer},
        {"wrong MD5", "plain", FlipAByte, ErrorVerify},
        {"bad gzip", "packed", FlipAByte, ErrorDecompress},
        {"chunks", "packed", InChunks, {}},
        {"range ignored", "packed", IgnoreRange, {}, true},
        {"range in lower case", "packed", RangeOffBy(0), {}, true},
        {"wrong range", "packed", RangeOffBy(1), ErrorUnknown, true},
        {"range refused", "packed", Status(416), ErrorUnknown, true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        InstallFirstAndPublishSecond();
        if (c.afterACut) {
            Inject(c.target, Half(false));
            ASSERT_EQ(Update(), StateFaied);
        }
        Inject(c.target, c.fault);
        // Each only where it stalls, so that a slow machine can cause no other error.
        const bool stalls = Contains(c.name, "stall"), stallsInList = stalls && c.error == ErrorConnectFail;
        // A stall in the list is ended by this patience, and a stall in a file by TimeoutMS. The
        // one that is not under test is set to a minute, so that it cannot end the run first.
        const long usual = engine::WebRequest::patienceSeconds.exchange(stallsInList ? 1 : 60);
        Launch();
        // Set after Launch, which has just made a new updater.
        updater->TimeoutMS = stalls && !stallsInList ? 400 : 60'000;
        ASSERT_EQ(RunToEnd(), c.error ? StateFaied : StateFinished) << updater->error();
        engine::WebRequest::patienceSeconds = usual;
        if (c.error) {
            EXPECT_EQ(updater->errorCode(), *c.error) << updater->error();
            EXPECT_NE(updater->error(), "");
            Inject("", {});
            updater->TimeoutMS = 60'000;
            // The same updater tries again without a new Launch, so a failure must leave it fit
            // for use.
            updater->CheckVersion();
            ASSERT_EQ(RunToEnd(), StateFinished) << updater->error();
        }
        ExpectCurrent(kSecond, "2");
    }
}

TEST_F(Updater, EndsAtOnceInAStallAndTheNextRunResumes) {
    Publish({{"plain", Noise(1, 256)}}, "1");
    Inject("plain", Half(true));
    Launch();
    // An hour, so that no timeout can end the stall: only Destroy can.
    updater->TimeoutMS = 3'600'000;
    // Half of the 40'000 bytes, which is all that the server sends before it falls silent.
    RunUntil([&] { return updater->loadedSize() == 20'000; });
    const FileProgress current = updater->CurrentFile();
    EXPECT_EQ(std::tie(current.file.filename, current.totalSize, current.loadedSize),
              std::tuple("plain", 40'000, 20'000));
    updater->Destroy();
    RunFrames();

    Inject("", {});
    Launch();
    RunUntil([&] { return updater->state() >= StateUpdate; });
    // Only what is still to come counts, 40'000 - 20'000, and the resumed request starts at that
    // byte.
    EXPECT_EQ(updater->totalSize(), 20'000);
    ASSERT_EQ(RunToEnd(), StateFinished);
    EXPECT_THAT(Asked().back(), testing::EndsWith("bytes=20000-"));
    ExpectCurrent({{"plain", Noise(1, 256)}}, "1");
}

TEST_F(Updater, GetsAFileInPiecesFromAServerThatHangsUpEarly) {
    Publish({{"plain", Noise(1, 256)}}, "1");
    const Fault loginPage = [](auto& request, auto& reply, auto) { IgnoreRange(request, reply, "<html>"); };
    // The first run keeps 15'000 bytes. The login page in the second is no part of the file and
    // must not touch them, so the third asks from byte 15'000 and gets another 15'000.
    for (const Fault& fault : {AtMost(15'000), loginPage, AtMost(15'000)}) {
        Inject("plain", fault);
        ASSERT_EQ(Update(), StateFaied);
        EXPECT_EQ(updater->errorCode(), ErrorServer);
    }
    EXPECT_THAT(Asked().back(), testing::EndsWith("bytes=15000-"));

    // What comes a second time is counted a second time.
    Inject("plain", [](const Request& request, Response& reply, std::string file) {
        // Makes the server start at 0 in spite of the range, as Half sends nothing from any other
        // offset. The download begins again, and the total becomes the full 40'000 instead of the
        // rest.
        const_cast<Request&>(request).ranges.clear();
        Half(true)(request, reply, file);
    });
    Launch();
    updater->TimeoutMS = 3'600'000;
    RunUntil([&] { return updater->loadedSize() >= 20'000; });
    EXPECT_EQ(std::tuple(updater->loadedSize(), updater->totalSize()), std::tuple(20'000, 40'000));
    updater->Destroy();
    RunFrames();

    // The 20'000 bytes that came the second time have replaced the earlier part, so one more
    // answer of 20'000 completes the file.
    Inject("plain", AtMost(20'000));
    ASSERT_EQ(Update(), StateFinished);
    EXPECT_THAT(Asked().back(), testing::EndsWith("bytes=20000-"));
    ExpectCurrent({{"plain", Noise(1, 256)}}, "1");
}

TEST_F(Updater, AnErrorThatNoStepExpectsEndsInFailure) {
    // A folder stands where the list should be written.
    folder.Write("local/filelist.txt/in the way", "");
    EXPECT_EQ(Update(), StateFaied);
    EXPECT_THAT(updater->error(), testing::HasSubstr("filelist.txt"));
}

TEST_F(Updater, AnAbortDuringTheCheckDoesNotStrandIt) {
    Publish(kFirst, "1");
    Launch();
    // The check is still under way, and the run must go on to its end all the same.
    updater->AbortUpdate();
    EXPECT_EQ(RunToEnd(), StateFinished);
}

TEST_F(Updater, DoesNotDownloadAFolderWhoseEntryHasChanged) {
    InstallFirstAndPublishSecond();
    // A name that ends in a slash is a folder, which has nothing to download even if its entry
    // differs from the local one.
    folder.Write("site/Android/filelist.sum", R"(["mpq/","changed",0])");
    Inject("", {});
    ASSERT_EQ(Update(), StateFinished);
    EXPECT_EQ(Asked().size(), 2u) << "only the two documents";
}

TEST_F(Updater, AFileThatCannotBeReadHasNoOtherFetchedAgain) {
    Publish(kFirst, "1");
    ASSERT_EQ(Update(), StateFinished);
    fs::remove(folder.Path("local/version.json"));
    // A link to nowhere is found in the folder but cannot be opened.
    fs::create_symlink("nowhere", folder.Path("local/a"));
    Inject("", {});
    Launch();
    // RunToEnd would stop at the failure, which the updater passes through here on its way to
    // StateFinished.
    RunUntil([&] { return updater->state() == StateFinished; });
    EXPECT_THAT(states, testing::Contains(StateFaied));
    EXPECT_EQ(Asked().size(), 2u) << "only the two documents";
}

TEST_F(Updater, ChecksEveryFileOnceItsListIsGoneHoweverManyStartsThatTakes) {
    Publish(kFirst, "1");
    ASSERT_EQ(Update(), StateFinished);
    // The first name in the map is "mpq/packed". The local version still equals the site's, so
    // only a check of the files themselves can find the damage.
    folder.Write("local/" + kFirst.begin()->first, "damaged");
    fs::remove(folder.Path("local/filelist.txt"));
    Inject("version.json", Status(404));
    // This start fails before it gets anywhere, and must not leave behind a list that would make
    // the next one skip the check.
    ASSERT_EQ(Update(), StateFaied);
    Inject("", {});
    ASSERT_EQ(Update(), StateFinished);
    ExpectCurrent(kFirst, "1");
}

TEST_F(Updater, TrustsItsListAlsoWhenTheSiteNamesAFileTwice) {
    Publish(kFirst, "1");
    const std::string list = folder.Read("site/Android/filelist.sum");
    folder.Write("site/Android/filelist.sum", list + list);
    ASSERT_EQ(Update(), StateFinished);
    ExpectCurrent(kFirst, "1");
    ASSERT_EQ(Update(), StateFinished);
    // The message belongs to a full scan. The first start has no list and needs one; the second
    // must accept the list that the first wrote, although the site's has each entry twice.
    EXPECT_EQ(log.Count("全部扫描"), 1) << "the second start scanned again";
}

TEST_F(Updater, AStoppedScanLeavesNoListAndFilesCanBeVerifiedOneByOne) {
    folder.Write("local/a", "a");
    std::atomic<std::int64_t> loaded = 0, total = 0;
    UpdateJob job(folder.Path("local"), loaded, total);
    std::stop_source stop;
    // The stop is requested before the scan begins. A list of half the files would be taken for
    // complete later, so none may be written.
    stop.request_stop();
    job.SetWorker({stop.get_token(), {}, {}});
    job.CalcChecksum(false, std::nullopt);
    EXPECT_FALSE(fs::exists(folder.Path("local/filelist.txt")));

    // The long string is the MD5 of "a".
    EXPECT_TRUE(job.VerifyFile({"a", "0cc175b9c0f1b6a831c399e269772661", 1}));
    EXPECT_FALSE(job.VerifyFile({"a", "other", 1}));
    EXPECT_FALSE(job.VerifyFile({"missing", "", 1}));
    // One byte each for the two checks that read the file, whether or not the sum matched. The
    // file that does not exist adds nothing.
    EXPECT_EQ(loaded, 2);
}

TEST_F(Updater, StopsWithinAFileThatItUnpacksAndKeepsTheDownload) {
    const std::string content = Noise(1, 16), download = folder.Path("local/a.z");
    const Bytes packed = IOUtil::Zip(AsBytes(content)).value();
    std::atomic<std::int64_t> loaded = 0, total = 0;
    UpdateJob job(folder.Path("local"), loaded, total);
    std::stop_source stop;
    job.SetWorker({stop.get_token(), {}, {}});
    job.CalcChecksum(false, std::nullopt);
    job.Plan({{"a", CMD5::CalculateMD5(AsBytes(content)), std::ssize(content), std::ssize(packed)}});
    // A pipe in place of the download lets the test decide when the data ends. It is made only
    // after the scan and the plan, because opening a pipe to read waits for a writer.
    ASSERT_EQ(mkfifo(download.c_str(), 0600), 0);
    // Sends the whole of the packed data but keeps the pipe open until some of it has been
    // unpacked, and then asks for the stop. Decompress is thus within the file for certain when
    // the stop comes.
    const std::jthread sender([&] {
        std::ofstream pipe(download);
        pipe << AsText(packed) << std::flush;
        while (loaded == 0) std::this_thread::yield();
        stop.request_stop();
    });
    job.Decompress();
    // The packed file must survive, so that the next run can unpack it without loading it again,
    // and no half-written "a" may appear.
    EXPECT_TRUE(fs::exists(download));
    EXPECT_FALSE(fs::exists(folder.Path("local/a")));
}

TEST_F(Updater, AHalfUpdatedFolderIsNotTakenForTheVersionThatItHad) {
    InstallFirstAndPublishSecond();
    Inject("packed", Half(false));
    ASSERT_EQ(Update(), StateFaied);
    Inject("", {});
    // The site goes back to version 1, which the folder held before the update broke off. Some of
    // its files may already be those of version 2, so the old version number must not be enough to
    // call it current.
    Publish(kFirst, "1");
    updater->CheckVersion();
    ASSERT_EQ(RunToEnd(), StateFinished);
    ExpectCurrent(kFirst, "1");
}

TEST_F(Updater, AFolderMayBecomeAFileAndAFileAFolderAfterADownloadThatBrokeOff) {
    const Files folders = {{"maps/north/1", Noise(1, 16)}}, file = {{"maps", Noise(2, 16)}};
    // Runs both ways: "maps" is first a folder and then a file, and the other way round. The cut
    // download leaves traces under the old shape, which must make way for the new one.
    for (const auto& [former, next] : {std::pair(folders, file), std::pair(file, folders)}) {
        fs::remove_all(folder.Path("local"));
        Publish(former, "1");
        Inject("maps", Half(false));
        ASSERT_EQ(Update(), StateFaied);

        Publish(next, "2");
        Inject("", {});
        ASSERT_EQ(Update(), StateFinished) << updater->error();
        ExpectCurrent(next, "2");
    }
}

TEST_F(Updater, AddsALineForEachDownloadAndLosesOnlyTheOneThatAKillCutsShort) {
    const Files files = {
        {"1.pic", Noise(1, 16)}, {"2.pic", Noise(2, 256)}, {"3.pic", Noise(3, 16)}, {"4.pic", Noise(4, 16)}};
    Publish(files, "1");
    const std::string list = folder.Path("local/downloads.txt"), firstList = folder.Path("first");
    Inject(".pic", [&](auto& request, auto& reply, auto file) {
        // A second link to the list as it is at the first request. If the list were later replaced
        // by a new file, the two names would no longer lead to the same one. The handler holds the
        // mutex, so no two requests can make the link at once.
        if (!fs::exists(firstList)) fs::create_hard_link(list, firstList);
        (Contains(request.path, "4.pic") ? Half(false) : Send)(request, reply, file);
    });
    ASSERT_EQ(Update(), StateFaied);
    EXPECT_TRUE(fs::equivalent(list, firstList)) << "the list was written anew";

    // Cuts into the last line, as a kill during the write would. The lines before it must still
    // count, so only 4.pic is asked for again.
    fs::resize_file(list, fs::file_size(list) - 5);
    Inject("", {});
    ASSERT_EQ(Update(), StateFinished);
    EXPECT_THAT(Asked(), testing::ElementsAre("/Android/version.json", "/Android/filelist.sum",
                                              testing::StartsWith("/Android/4.pic")));
    ExpectCurrent(files, "1");
}

TEST_F(Updater, WaitsForANetworkAndForRoomToDownloadAndToUnpack) {
    auto& storage = MPQDirverFactory::Create<test::ScarceStorage>();
    const Files files = {{"packed", Noise(1, 16)}};
    Publish(files, "1");
    engine::Network::ForceReachable(false);
    ASSERT_EQ(Update(), StateFaied);
    EXPECT_EQ(updater->errorCode(), ErrorUnreachable);

    engine::Network::ForceReachable(true);
    ASSERT_EQ(Update(), StateFaied);
    EXPECT_EQ(updater->errorCode(), ErrorNotEnoughStorage);
    // Exactly what the download needs. The folder put in the way of downloads.txt then causes a
    // different error, which proves that the check for room was passed.
    storage.free = updater->totalSize();
    folder.Write("local/downloads.txt/in the way", "");
    updater->StartUpdate();
    ASSERT_EQ(RunToEnd(), StateFaied);
    EXPECT_EQ(updater->errorCode(), ErrorUnknown) << "the room did suffice";
    fs::remove_all(folder.Path("local/downloads.txt"));
    updater->StartUpdate();
    ASSERT_EQ(RunToEnd(), StateFaied);
    // Unpacking needs room for the full content: 40'000 / 1024 = 39.06KB, more than the compressed
    // download took.
    EXPECT_THAT(updater->error(), testing::HasSubstr("39.06KB"));
    storage.free = 40'000;
    // The download is already there, so with exactly 40'000 bytes free the run goes on from
    // unpacking.
    updater->StartDecompress();
    ASSERT_EQ(RunToEnd(), StateFinished);
    ExpectCurrent(files, "1");
}

TEST_F(Updater, FlushesWhatArrivedBeforeTheListAndTheVersionThatVouchForIt) {
    InstallFirstAndPublishSecond();
    ASSERT_EQ(Update(), StateFinished);
    const std::lock_guard lock(flushedMutex);
    // The record goes on through all tests in this process, so only its end belongs to this
    // update.
    ASSERT_GE(flushed.size(), 6u);
    // The list and the version are each written as a draft and flushed after the four files. Were
    // they to reach the disk first, a power cut could leave them describing content that is not
    // there.
    EXPECT_THAT(std::vector(flushed.end() - 6, flushed.end()),
                testing::ElementsAre("empty", "蜀 \"a\"", "plain", "packed", ".draft", ".draft"));
}

TEST_F(Updater, FindsNothingOnItsSiteThatAPowerCutCouldHaveCutShort) {
    Publish({{"a", "x"}}, "1");
    const std::lock_guard lock(flushedMutex);
    ASSERT_GE(flushed.size(), 3u);
    // Each file is flushed under a temporary name, the version last, so a client that sees a new
    // version finds the rest complete. 9dd4e461 is the start of the MD5 of "x".
    EXPECT_THAT(std::vector(flushed.end() - 3, flushed.end()),
                testing::ElementsAre("a_9dd4e461.new", "filelist.sum.new", "version.json.new"));
}

class KilledUpdater : public Updater, public testing::WithParamInterface<State> {};

INSTANTIATE_TEST_SUITE_P(InEachPhase, KilledUpdater,
                         testing::Values(StateCheckVersion, StateUpdate, StateDecompress, StateVerify));

TEST_P(KilledUpdater, IsFinishedByTheNextProcess) {
    // No thread has started yet, so the child may start its own.
    if (const pid_t child = fork(); child != 0) {
        // The parent has no server or updater yet. It shares only the folder on disk with the
        // child, which holds the site and the half-finished update.
        int status = 0;
        waitpid(child, &status, 0);
        ASSERT_EQ(WTERMSIG(status), SIGKILL);
    } else {
        InstallFirstAndPublishSecond();
        // The stall keeps the child within the download, so that it cannot be over before the
        // kill.
        if (GetParam() == StateUpdate) Inject("packed", Half(true));
        Launch();
        // In the two phases that move data, the kill waits for 5000 bytes, so that work is really
        // half done. In the others it comes as soon as the phase is reached.
        const std::int64_t midway = GetParam() == StateUpdate || GetParam() == StateDecompress ? 5000 : 0;
        RunUntil([&] {
            // A short phase may pass between two looks, and then the kill comes in a later one
            // instead of never.
            return updater->state() > GetParam() || (updater->state() == GetParam() && updater->loadedSize() >= midway);
        });
        raise(SIGKILL);
    }
    ASSERT_EQ(Update(), StateFinished);
    ExpectCurrent(kSecond, "2");
}

TEST_F(Updater, WritesAddressesAndSizes) {
    updater = engine::Entity::Create("loading").Add<AssetsUpdater>();
    updater->Init("http://a/b/version.json", "");
    // Files are addressed relative to the folder of the version file. The space and the percent
    // sign are escaped, while the slash stays.
    EXPECT_EQ(updater->GetCdnFileUrl("a b/100%.z"), "http://a/b/a%20b/100%25.z");
    // The next unit begins only above 1024 of the smaller one, so 1024 is still "1024B". 1025 /
    // 1024 is 1.001, which is shown as 1.
    const std::pair<int, const char*> sizes[] = {{0, "0B"},       {1024, "1024B"},     {1025, "1KB"},
                                                 {1536, "1.5KB"}, {1048576, "1024KB"}, {1048577, "1MB"}};
    for (const auto& [size, text] : sizes) EXPECT_EQ(AssetsUpdater::FileSizeText(size), text);
}

}  // namespace
}  // namespace tarvex::net
