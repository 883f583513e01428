/*
 * Runs tarvex-pack as a program and checks its verbs by exit status, output and error text. One
 * test packs a folder and reads it back, one feeds the tool bad arguments and damaged packages,
 * and one asks for help. Packages and inputs live in a temporary folder made by each test that
 * needs one.
 */
#include <gmock/gmock.h>

#include "core/io/package/mpq_file_system.h"
#include "support/program.h"
#include "support/temp_folder.h"

namespace tarvex::test {
namespace {

using testing::HasSubstr;

ProgramResult Pack(std::vector<std::string> arguments) {
    return RunProgram("tarvex-pack", std::move(arguments));
}

TEST(PackTool, PacksAFolderAndGivesBackItsKeysAndBytes) {
    const TempFolder folder;
    // The length is given because the text starts with a zero byte, which would otherwise end it.
    // The CR and LF would show up any translation of line ends by cat.
    const std::string binary("\0\xFF\r\n", 4);
    folder.Write("in/ui/刘备.png", binary);
    folder.Write("in/z.txt", "z");
    folder.Write("in/.list", "");
    const std::string package = folder.Path("in/out.mpq");

    // The second run finds the first one's output in the folder, and spells the folder differently.
    EXPECT_EQ(Pack({"create", package, folder.Path("in")}).status, 0);
    // 86400 seconds are one day, hence the 2nd of January 1970 below.
    EXPECT_EQ(Pack({"create", package, folder.Path("in/"), "--date", "86400"}).status, 0);

    EXPECT_EQ(Pack({"list", package}).out, "/.list\n/z.txt\n/ui/刘备.png\n");
    EXPECT_EQ(Pack({"cat", package, "/ui/刘备.png"}).out, binary);
    EXPECT_EQ(Pack({"cat", package, "/.list"}).status, 0);
    EXPECT_EQ(MPQFileSystem().load(package)->ListEntrys().front().Date(), DateTime(1970, 1, 2));
}

TEST(PackTool, ReportsAnyFailureInOneLine) {
    const TempFolder folder;
    folder.Write("in/a", "abcdefghij");
    const std::string good = folder.Path("good.mpq");
    ASSERT_EQ(Pack({"create", good, folder.Path("in")}).status, 0);
    const std::string bytes = folder.Read("good.mpq");

    // Writes its damaged packages while the table is being filled. The key "/b\nc" has to come
    // back as "/b c", or the report would take two lines.
    const struct {
        std::vector<std::string> arguments;
        const char* mentions;
    } cases[] = {
        {{}, "required"},
        {{"cat", good}, "KEY"},
        {{"cat", good, "/b\nc"}, "/b c"},
        {{"list", folder.Path("absent.mpq")}, "absent.mpq"},
        {{"list", folder.Write("junk.mpq", "no package at all")}, "junk.mpq"},
        {{"cat", folder.Write("cut.mpq", bytes.substr(0, bytes.size() - 8)), "/a"}, "cut.mpq"},
        {{"create", good, folder.Path("nowhere")}, "nowhere"},
        {{"create", good, folder.Path("in"), "--date", "soon"}, "soon"},
    };
    for (const auto& c : cases) {
        const ProgramResult result = Pack(c.arguments);
        EXPECT_EQ(result.status, 1) << c.mentions;
        EXPECT_EQ(result.out, "");
        EXPECT_THAT(result.err, HasSubstr(c.mentions));
        EXPECT_EQ(std::ranges::count(result.err, '\n'), 1) << result.err;
    }
    // Two of the failing cases name this package as the target of create, and neither may have
    // touched it.
    EXPECT_EQ(folder.Read("good.mpq"), bytes);
}

TEST(PackTool, ExplainsItsVerbs) {
    const ProgramResult help = Pack({"--help"});
    EXPECT_EQ(help.status, 0);
    EXPECT_THAT(help.out, HasSubstr("create"));
    EXPECT_THAT(Pack({"cat", "--help"}).out, HasSubstr("PKG KEY"));
}

}  // namespace
}  // namespace tarvex::test
