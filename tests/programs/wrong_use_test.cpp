/*
 * Runs the built programs with bad arguments or damaged files and checks exit status, output and
 * error text. Wrong use must end with status 1 and a single line that names the cause. A fault in
 * the battle data is treated differently: the battle is still fought and its result printed, with
 * the complaint beside it. The files involved are made in temporary folders, so the sample content
 * is only read.
 */
#include <gmock/gmock.h>

#include "core/io/file_lock.h"
#include "core/text/strings.h"
#include "support/program.h"
#include "support/temp_folder.h"

namespace tarvex::test {
namespace {

using testing::HasSubstr;

TEST(Programs, SayInOneLineWhatIsWrong) {
    // The programs inherit this environment. With a desktop's display still set, the first case
    // would open a window instead of failing.
    for (const char* display : {"DISPLAY", "WAYLAND_DISPLAY"}) unsetenv(display);
    const TempFolder folder;
    setenv("XDG_RUNTIME_DIR", folder.Path().c_str(), 1);  // As after a login; without it a library adds a line.
    setenv("XDG_DATA_HOME", folder.Path().c_str(), 1);
    const std::string absent = folder.Path("absent");
    const std::string junk = folder.Write("junk", "junk");
    // Held until the test ends, so the "busy" folder is in use while the cases run. It is declared
    // after the folder and therefore released before the folder goes.
    const FileLock otherClient(folder.Path("busy/.lock"), "");
    const std::string slip = folder.Write("slip.json", "{\"LoginUrl\": \"a\"\n");
    const std::string wide = folder.Write("wide.json", R"({"ScreenWidth": "wide"})");
    const std::string often = folder.Write("often.json", R"({"EnableLog": "often"})");
    // The login address is present and the update address is not, which the program reports as an
    // empty one.
    const std::string lost = folder.Write("lost.json", R"({"LoginUrl": "http://127.0.0.1/"})");

    // The cause need only occur somewhere in the message. Paths such as junk + "/data" lie beneath
    // a plain file, so no user, not even root, can create them. Port 80000 is a well-formed number
    // above the limit of 65535, whereas "--prot" fails by its name.
    const struct {
        const char* program;
        std::vector<std::string> arguments;
        std::string cause;
    } cases[] = {
        {"tarvex", {}, "there is no display"},
        {"tarvex", {"--asset", absent}, "--asset"},
        {"tarvex", {"--assets", absent}, "There is no game in " + absent},
        {"tarvex", {"--config", absent}, absent},
        {"tarvex", {"--config", slip}, slip + ": Malformed JSON in line 2, column 1"},
        {"tarvex", {"--config", wide}, wide + ": \"ScreenWidth\" must be a number, not wide"},
        {"tarvex", {"--config", often}, often + ": \"EnableLog\" must be true or false, not often"},
        {"tarvex", {"--config", lost}, lost + ": \"UpdateUrl\" must be an address, not \"\""},
        {"tarvex", {"--data", junk + "/data"}, "Cannot write in " + junk + "/data"},
        {"tarvex", {"--data", folder.Path("busy")}, "Another client is using " + folder.Path("busy")},
        {PROJECT_FOLDER "/scripts/play", {}, "There is no display"},
        {PROJECT_FOLDER "/scripts/play", {"--new"}, "There is no option \"--new\""},
        {"tarvex-battle", {"play"}, "There is no command \"play\""},
        {"tarvex-battle", {"--sed", "1"}, "There is no option \"--sed\""},
        {"tarvex-battle", {"run", "--seed", "-1"}, "--seed"},
        {"tarvex-battle", {"run", "--per-side", "10"}, "--per-side"},
        {"tarvex-battle", {"run", "--heroes", "1999"}, "1999"},
        {"tarvex-battle", {"run", "--data", absent}, absent},
        {"tarvex-battle", {"run", "--data", folder.Path()}, folder.Path()},
        {"tarvex-battle", {"replay", absent}, absent},
        {"tarvex-battle", {"replay", junk}, junk},
        {"tarvex-layout", {}, "SOURCE"},
        {"tarvex-layout", {absent}, absent},
        {"tarvex-pack", {"biuld"}, "There is no command \"biuld\""},
        {"tarvex-pack", {"build", folder.Path("out"), absent}, absent},
        {"tarvex-pack", {"build", folder.Path("out"), folder.Path(), "--config", slip}, slip + ": Malformed JSON"},
        {"tarvex-server", {"--prot", "80"}, "--prot"},
        {"tarvex-server", {"--port", "80000"}, "--port"},
        {"tarvex-server", {"--site", absent}, absent},
        {"tarvex-server", {"--tables", absent}, absent},
        {"tarvex-server", {"--site", folder.Path()}, "There is no update site in " + folder.Path()},
        {"tarvex-server", {"--save", junk}, junk},
        {"tarvex-server", {"--save", junk + "/player.json"}, junk + "/player.json"},
    };
    for (const auto& c : cases) {
        const ProgramResult result = RunProgram(c.program, c.arguments);
        EXPECT_EQ(result.status, 1) << c.program << ": " << c.cause;
        EXPECT_EQ(result.out, "");
        // The pattern must match the whole text: one line that is not empty, closed by a line
        // break. A second line or a missing break fails.
        EXPECT_THAT(result.err, testing::MatchesRegex("[^\n]+\n"));
        EXPECT_THAT(result.err, HasSubstr(c.cause));
        EXPECT_LT(result.err.size(), 250u) << result.err;
    }
}

TEST(Programs, NameWhatIsWrongInAHerosFilesAndFightOn) {
    const TempFolder folder;
    // This package is a plain folder, so its parts can be copied file by file and damaged in the
    // copy.
    const std::filesystem::path package = PROJECT_FOLDER "/sample/content/download/mpq/game.mpq";
    for (const char* part : {"GameEditor/data", "script/Battle"}) {
        // The parents must exist first, because copying does not create them.
        std::filesystem::create_directories(folder.Path(part));
        std::filesystem::copy(package / part, folder.Path(part), std::filesystem::copy_options::recursive);
    }
    // Each row puts one fault into one file by replacing "right" with "wrong". The status is 1
    // where the complaint counts as a failure; the row with 0 is a complaint that leaves the exit
    // status alone.
    const struct {
        std::string file;
        const char* right;
        const char* wrong;
        const char* complaint;
        int status;
    } cases[] = {
        {"GameEditor/data/buffs/302.xml", "ePOWER", "eMight", "BuffType: \"eMight\" is no", 1},
        {"GameEditor/data/units/1002.xml", "<HP>", "<HP>about ", "units/1002.xml: UnitInfo/Properties/HP: \"about", 1},
        {"GameEditor/data/units/1003.xml", "<ID>1003", "<ID>1002", "units/1003.xml holds no UnitInfo of that id", 0},
        {"GameEditor/data/units/1002.xml", "100204", "100294", "UnitInfo 1002 names SkillTemplate 100294", 1},
        {"script/Battle/100202.lua", "GiveBuff", "GiveBuf", "100202:6: attempt to call global 'GiveBuf'", 1},
        {"script/Battle/100204.lua", "Buff.IronWall", "399", "buff模板ID=399", 1},
        {"script/Battle/100204.lua", "IronWall", "IronWal", "100204:4: There is no buff IronWal", 1},
    };
    for (const auto& c : cases) {
        const std::string sound = folder.Read(c.file);
        // The text is replaced wherever it occurs in the file, so no correct mention is left to
        // hide the fault.
        folder.Write(c.file, ReplaceAll(sound, c.right, c.wrong));
        const ProgramResult battle =
            RunProgram("tarvex-battle", {"run", "--heroes", "1002", "--data", folder.Path("GameEditor/data")});
        // The result is expected even where the status is 1, which shows that the battle went on
        // to its end.
        EXPECT_THAT(battle.out, testing::StartsWith("{\"winner\""));
        EXPECT_THAT(battle.err, HasSubstr(c.complaint));
        EXPECT_EQ(battle.status, c.status) << c.complaint;
        // Puts the file back, or the next battle would complain of this fault as well. The checks
        // above are EXPECT and not ASSERT so that a failed one does not skip this.
        folder.Write(c.file, sound);
    }
}

TEST(Programs, NameATemplateThatItsListLeavesOut) {
    const TempFolder folder;
    // The list names template 1 while the folder also holds 2. The error text is compared as a
    // whole, so a complaint about 1.xml would fail too.
    folder.Write("in/units/.list", "1;1");
    for (const char* unit : {"in/units/1.xml", "in/units/2.xml"}) folder.Write(unit, "<Unit/>");
    const ProgramResult build = RunProgram("tarvex-pack", {"build", folder.Path("out"), folder.Path("in")});
    // The template left out is worth a warning but does not stop the build.
    EXPECT_EQ(build.status, 0);
    EXPECT_EQ(build.err, folder.Path("in/units/2.xml") + " is not in its .list, so the game will not load it\n");
}

}  // namespace
}  // namespace tarvex::test
