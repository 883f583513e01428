/*
 * Checks how file lists are parsed, written back, refused and compared, with short texts held in
 * memory. ParseFileList keeps the order of the lines, while ParseFileDict builds a dictionary by
 * name. CompareFileList then splits the difference between a local dictionary and a server list
 * into added, changed and deleted files.
 */
#include "net/download/site/file_list.h"

#include <gmock/gmock.h>

namespace tarvex::net {
namespace {

using testing::ElementsAre;

std::vector<std::string> Names(const FileList& files) {
    std::vector<std::string> names;
    for (const FileChecksum& file : files) names.push_back(file.downloadname());
    return names;
}

TEST(FileList, ReadsTheServersColumnsAndWritesTheLocalOnesSortedAndEscaped) {
    // The entry with the fifth column "v2" downloads as 蜀_v2.z, the one with three columns under
    // its bare name. The local text drops the extra columns and turns the size "12" into a number.
    const FileList files = ParseFileList("[\"蜀\",\"m\",\"12\",5,\"v2\"]\r\n\n[\"a\\\"\\n\",\"n\",3]\r");
    EXPECT_THAT(Names(files), ElementsAre("蜀_v2.z", "a\"\n"));
    EXPECT_EQ(LocalListText(files), "[\"a\\\"\\u000a\",\"n\",3]\n[\"蜀\",\"m\",12]\n");
    EXPECT_THAT(ParseDownloadList("[\"a\",\"1\"]\n[\"b\"]\n[\"c\",\"3\"]").Keys(), ElementsAre("a"));
}

TEST(FileList, RefusesWhatIsNoEntryOrLeavesTheFolder) {
    for (const char* text : {"<html>", R"(["a","m"])", R"(["a","m",-1])", R"(["a","m","x"])", R"(["","m",1])",
                             R"(["/etc/a","m",1])", R"(["a/../../b","m",1])", R"(["./","",0])", R"(["a\u0000","m",1])",
                             R"(["a","m",1,0,"/../../b"])", "[\"a\",\"m\",1]\n[\"a\",\"m\",1]"}) {
        EXPECT_THROW(ParseFileDict(text), FormatException) << text;
    }
}

TEST(FileList, ComparesAlikeInEveryOrderAndWithNamesListedTwice) {
    FileDict local;
    for (const char* name : {"gone1", "same", "gone2", "changed", "gone3"}) local.Put(name, {name, "old", 1});
    const auto names = [](const FileList& files) {
        std::string text;
        for (const FileChecksum& file : files) text += file.filename + " ";
        return text;
    };

    // Sorted to begin with, so next_permutation visits all 6!/(2!*2!*2!) = 90 distinct orders
    // before it reports that none is left.
    std::vector<std::string> listed = {"added", "added", "changed", "changed", "same", "same"};
    do {
        FileList server;
        for (const std::string& name : listed) server.push_back({name, name == "same" ? "old" : "new", 1});
        const FileListChanges changes = CompareFileList(local, server);
        EXPECT_EQ(names(changes.appendFilelist), "added ") << names(server);
        EXPECT_EQ(names(changes.changedFilelist), "changed ") << names(server);
        EXPECT_EQ(names(changes.deletedFilelist), "gone1 gone2 gone3 ") << names(server);
    } while (std::ranges::next_permutation(listed).found);
}

TEST(FileList, ComparesBySizeAndMd5AndSparesFoldersInUse) {
    const FileDict local = ParseFileDict(
        LocalListText({{"same", "m", 1}, {"size", "m", 1}, {"md5", "m", 1}, {"gone/", ""}, {"used/", ""}}));
    // The first entry for a name decides: same matches with md5 m, so its later n is ignored.
    // Results follow the server's order, hence size before md5.
    const FileList server = {{"size", "m", 2},   {"same", "m", 1, 9, "x"}, {"md5", "n", 1},
                             {"used/a", "m", 1}, {"used/a", "n", 2},       {"same", "n", 1}};
    const FileListChanges changes = CompareFileList(local, server);
    EXPECT_THAT(Names(changes.appendFilelist), ElementsAre("used/a"));
    EXPECT_THAT(Names(changes.changedFilelist), ElementsAre("size", "md5"));
    // used/ stays because the server lists used/a beneath it, while nothing lies under gone/.
    EXPECT_THAT(Names(changes.deletedFilelist), ElementsAre("gone/"));
}

}  // namespace
}  // namespace tarvex::net
