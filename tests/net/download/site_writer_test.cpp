/*
 * Publishes small content folders with WriteSite and checks what lands in the site folder, first
 * when parts of an earlier publication are still there, then when the content or a lock forbids
 * publishing.
 */
#include "net/download/site/site_writer.h"

#include <filesystem>

#include <gmock/gmock.h>

#include "core/io/file_lock.h"
#include "core/util/error.h"
#include "support/temp_folder.h"

namespace tarvex::net {
namespace {

using testing::HasSubstr;

TEST(SiteWriter, WritesOnlyWhatNoEarlierVersionHasPublishedWhole) {
    const test::TempFolder folder;
    const auto publish = [&] {
        WriteSite(folder.Path("site"), folder.Path("content"), {});
        return folder.Read("site/filelist.sum");
    };
    // One file that compresses well and one too short to gain from it.
    folder.Write("content/packed", std::string(1000, 'x'));
    folder.Write("content/plain", "x");
    const std::string list = publish();
    for (const FileChecksum& file : ParseFileList(list)) {
        const std::string published = "site/" + file.downloadname();
        // Same length, other first byte: publishing again leaves it alone, so an existing file is
        // judged by its length. The cut copies below, of 0 bytes and one byte short, are written
        // anew.
        const std::string right = folder.Read(published), kept = '?' + right.substr(1);
        folder.Write(published, kept);
        EXPECT_EQ(publish(), list);
        EXPECT_EQ(folder.Read(published), kept);

        for (const std::size_t copied : {std::size_t{0}, right.size() - 1}) {
            folder.Write(published, right.substr(0, copied));
            EXPECT_EQ(publish(), list);
            EXPECT_EQ(folder.Read(published), right);
        }
    }
}

TEST(SiteWriter, PublishesNothingThatNoClientCouldTake) {
    const test::TempFolder folder;
    // Gives the message of the refusal, or an empty text if publishing succeeded.
    const auto refusal = [&](const char* content) {
        try {
            WriteSite(folder.Path("site"), folder.Path(content), {});
        } catch (const IOException& error) {
            return std::string(error.what());
        }
        return std::string();
    };
    folder.Write("sharp/sub/a#b.txt", "x");
    folder.Write("asking/why?.txt", "x");
    std::filesystem::create_directories(folder.Path("empty/sub"));
    // Percent sign, comma and space are allowed in names, unlike # and ?.
    folder.Write("sound/100%, so.txt", "x");
    EXPECT_THAT(refusal("sharp"), HasSubstr("sharp/sub/a#b.txt"));
    EXPECT_THAT(refusal("asking"), HasSubstr("asking/why?.txt"));
    EXPECT_THAT(refusal("empty"), HasSubstr("nothing to publish"));
    EXPECT_FALSE(std::filesystem::exists(folder.Path("site/version.json")));
    {
        // Holds the site's lock until the end of the block; the same content is published right
        // after.
        const FileLock other(folder.Path("site"), "");
        EXPECT_THAT(refusal("sound"), HasSubstr("Another process is publishing in"));
    }
    EXPECT_EQ(refusal("sound"), "");
}

}  // namespace
}  // namespace tarvex::net
