/*
 * Takes MPQUpdater through whole runs against a local server and a temporary folder, then checks
 * MPQResourceLoader by itself. The fixture publishes a list and its files under site, keeps one
 * file only in bundle and lets the updater fill save. RunOnce polls a new updater until it stops
 * and returns the messages of its events. Later runs in a test start from what earlier ones left
 * in save.
 */
#include "net/download/package/mpq_updater.h"

#include <gmock/gmock.h>

#include "core/io/package/mpq_file_system.h"
#include "core/io/package/package_writer.h"
#include "core/util/cmd5.h"
#include "net/download/package/mpq_resource_loader.h"
#include "scarce_storage.h"
#include "support/hex.h"
#include "support/http/serving.h"
#include "support/log_capture.h"
#include "support/temp_folder.h"

namespace tarvex::net {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr const char* kPackage = "package package package package ";
/// That text as the one entry of a zip file.
constexpr const char* kArchive =
    "504B030414000000080083609A5D45946D8E0D0000002000000001000000702B484CCE4E4C4F5528C0410300504B0102140314000000"
    "080083609A5D45946D8E0D0000002000000001000000000000000000000080010000000070504B050600000000010001002F0000002C"
    "0000000000";

class PackageUpdater : public testing::Test {
protected:
    PackageUpdater() {
        folder.Write("bundle/shipped", "here");
        // a.mpq is listed but not put on the site: it can only come from unpacking a.mpq.zip.
        list = "BEGIN\n" + Line("a.mpq", kPackage) + Line("shipped", "here") + Line("dir/a:b", "0123456789") +
               Line("a.mpq.zip", AsText(test::FromHex(kArchive)));
        folder.Write("site/list", list + "END");
        server.set_mount_point("/", folder.Path("site"));
        serving.emplace(server);
    }

    // Also writes the file to the site, except for .mpq names and shipped. A line holds the MD5 in
    // capitals, the size and the name; for shipped the size is 4.
    std::string Line(const std::string& key, std::string_view content) {
        if (!key.ends_with(".mpq") && key != "shipped") folder.Write("site/" + key, content);
        return fmt::format("{} : {} : {}\r\n", ToUpper(CMD5::CalculateMD5(AsBytes(content))), content.size(), key);
    }

    std::vector<std::string> RunOnce() {
        std::vector<std::string> events;
        // Nothing listens at the first root, so downloads have to come from the second.
        MPQUpdater updater({.urlRoots = {"http://127.0.0.1:1/", serving->Url("/")},
                            .versionName = "list",
                            .saveRoot = folder.Path("save"),
                            .bundleRoot = folder.Path("bundle"),
                            .versionUrl = serving->Url("/list")},
                           [&](MPQUpdater&, const MPQUpdaterEvent& event) { events.push_back(event.Message); });
        for (updater.Start(); updater.IsRunning(); std::this_thread::yield()) updater.Update();
        // The loop can end with no Update after the updater stopped, so one more call follows
        // before the events are read.
        updater.Update();
        EXPECT_EQ(updater.IsDone(), events.back() == "COMPLETE");
        files = updater.GetAllFiles();
        return events;
    }

    bool NeedsUpdate() { return MPQUpdater::CheckNeedUpdate(serving->Url("/list"), "list", folder.Path("save")); }

    test::LogCapture log;
    test::TempFolder folder;
    std::string list;
    std::vector<std::string> files;
    httplib::Server server;
    std::optional<test::Serving> serving;
};

TEST_F(PackageUpdater, ResumesUnpacksAndCleansUpAndThenHasNothingToDo) {
    folder.Write("save/unlisted", "x");
    folder.Write("save/dir/a:b", "0123");
    EXPECT_TRUE(NeedsUpdate());
    EXPECT_THAT(RunOnce(), ElementsAre("VALIDATING", "DOWNLOADING", "VALIDATING", "UNZIP", "COMPLETE"));
    EXPECT_EQ(folder.Read("save/a.mpq"), kPackage);
    EXPECT_EQ(folder.Read("save/dir/a:b"), "0123456789");
    EXPECT_FALSE(File::Exists(folder.Path("save/unlisted")) || File::Exists(folder.Path("save/a.mpq.zip")));
    EXPECT_EQ(files.back(), folder.Path("bundle/shipped"));
    EXPECT_FALSE(NeedsUpdate());
    // Nothing is fetched although a.mpq.zip is gone: the unpacked a.mpq is enough.
    EXPECT_THAT(RunOnce(), ElementsAre("VALIDATING", "VALIDATING", "COMPLETE"));
}

TEST_F(PackageUpdater, FetchesAFileThatFailedItsMd5Again) {
    // The wrong bytes are taken for the start of a download and the rest is appended: XXXX456789
    // fails its MD5. The second run then fetches the file from its beginning.
    folder.Write("save/dir/a:b", "XXXX");
    EXPECT_EQ(RunOnce().back(), "DOWNLOAD_OVER : file md5 not validate : dir/a:b");
    EXPECT_EQ(RunOnce().back(), "COMPLETE");
    EXPECT_EQ(folder.Read("save/dir/a:b"), "0123456789");
}

TEST_F(PackageUpdater, EndsWithTheEventOfWhatWentWrong) {
    // Each ending is put after the good lines: a line break after END, a size that is no number, a
    // name that climbs out with a backslash, and a file that neither root has.
    const std::pair<const char*, const char*> endings[] = {{"END\n", "CHECK_VERSION : Begin End "},
                                                           {"m:x:a\nEND", "CHECK_VERSION : "},
                                                           {"m:1:..\\a\nEND", "not a name inside"},
                                                           {"m:1:absent\nEND", "Can not connect to download root : "}};
    for (const auto& [ending, message] : endings) {
        folder.Write("site/list", list + ending);
        EXPECT_THAT(RunOnce().back(), HasSubstr(message));
    }
    // The list still ends with the absent file of 1 byte, the only one that save lacks. Free space
    // equal to the need does not suffice.
    MPQDirverFactory::Create<test::ScarceStorage>().free = 1;
    EXPECT_EQ(RunOnce().back(), "Space not available! \n free=1 \n need=1");
}

TEST(MPQResourceLoader, ServesEachPrefixFromItsOwnPlace) {
    const test::TempFolder folder;
    const std::string both = folder.Write("both", "disk");
    const std::string loose = folder.Write("loose", "disk");
    PackageWriter writer;
    writer.Add(both, ToBytes("packed"));
    writer.Save(folder.Path("a.mpq"));
    const auto packages = MakeRef<MPQFileSystem>();
    packages->load(folder.Path("a.mpq"));
    MPQResourceLoader loader(folder.Path(), packages);

    const std::pair<std::string, std::string> cases[] = {
        {both, "packed"},         {"mpq://" + both, "packed"}, {"file://" + both, "disk"}, {loose, "disk"},
        {"file://loose", "disk"}, {"mpq://" + loose, ""},      {"res://" + both, ""},      {"loose", ""}};
    for (const auto& [path, content] : cases) {
        EXPECT_EQ(AsText(loader.LoadData(path).value_or(Bytes())), content) << path;
        EXPECT_EQ(loader.ExistData(path), !content.empty()) << path;
    }
}

}  // namespace
}  // namespace tarvex::net
