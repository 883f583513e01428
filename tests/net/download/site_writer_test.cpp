#include "net/download/site/site_writer.h"

#include <gtest/gtest.h>

#include "support/temp_folder.h"

namespace tarvex::net {
namespace {

TEST(SiteWriter, WritesOnlyWhatNoEarlierVersionHasPublishedWhole) {
    const test::TempFolder folder;
    const auto publish = [&] {
        WriteSite(folder.Path("site"), folder.Path("content"), {});
        return folder.Read("site/filelist.sum");
    };
    folder.Write("content/packed", std::string(1000, 'x'));
    folder.Write("content/plain", "x");
    const std::string list = publish();
    for (const FileChecksum& file : ParseFileList(list)) {
        const std::string published = "site/" + file.downloadname();
        const std::string right = folder.Read(published), kept(right.size(), '?');
        folder.Write(published, kept);
        EXPECT_EQ(publish(), list);
        EXPECT_EQ(folder.Read(published), kept);

        folder.Write(published, "");
        EXPECT_EQ(publish(), list);
        EXPECT_EQ(folder.Read(published), right);
    }
}

}  // namespace
}  // namespace tarvex::net
