#include <gmock/gmock.h>

#include "core/text/strings.h"
#include "support/program.h"
#include "support/temp_folder.h"

namespace tarvex::test {
namespace {

using testing::HasSubstr;

TEST(Programs, SayInOneLineWhatIsWrong) {
    for (const char* display : {"DISPLAY", "WAYLAND_DISPLAY"}) unsetenv(display);
    const TempFolder folder;
    setenv("XDG_RUNTIME_DIR", folder.Path().c_str(), 1);  // As after a login; without it a library adds a line.
    const std::string absent = folder.Path("absent");
    const std::string junk = folder.Write("junk", "junk");
    const std::string slip = folder.Write("slip.json", R"({"LoginUrl": "a")");
    const std::string wide = folder.Write("wide.json", R"({"ScreenWidth": "wide"})");
    const std::string often = folder.Write("often.json", R"({"EnableLog": "often"})");

    const struct {
        const char* program;
        std::vector<std::string> arguments;
        std::string cause;
    } cases[] = {
        {"tarvex", {}, "there is no display"},
        {"tarvex", {"--asset", absent}, "--asset"},
        {"tarvex", {"--assets", absent}, "There is no game in " + absent},
        {"tarvex", {"--config", absent}, absent},
        {"tarvex", {"--config", slip}, slip + " is no JSON object"},
        {"tarvex", {"--config", wide}, wide + ": \"ScreenWidth\" must be a number, not wide"},
        {"tarvex", {"--config", often}, often + ": \"EnableLog\" must be a flag, not often"},
        {PROJECT_FOLDER "/scripts/play", {}, "There is no display"},
        {"tarvex-battle", {"play"}, "There is no command \"play\""},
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
        {"tarvex-server", {"--prot", "80"}, "--prot"},
        {"tarvex-server", {"--port", "80000"}, "--port"},
        {"tarvex-server", {"--site", absent}, absent},
        {"tarvex-server", {"--tables", absent}, absent},
        {"tarvex-server", {"--save", junk}, junk},
    };
    for (const auto& c : cases) {
        const ProgramResult result = RunProgram(c.program, c.arguments);
        EXPECT_EQ(result.status, 1) << c.program << ": " << c.cause;
        EXPECT_EQ(result.out, "");
        EXPECT_THAT(result.err, testing::MatchesRegex("[^\n]+\n"));
        EXPECT_THAT(result.err, HasSubstr(c.cause));
        EXPECT_LT(result.err.size(), 250u) << result.err;
    }
}

TEST(Programs, NameTheFileAndTheWordThatBattleDataHasWrongAndGoOn) {
    const TempFolder folder;
    std::filesystem::copy(PROJECT_FOLDER "/sample/content/download/mpq/game.mpq/GameEditor/data", folder.Path("data"),
                          std::filesystem::copy_options::recursive);
    const std::string buff = "data/buffs/302.xml";
    folder.Write(buff, ReplaceAll(folder.Read(buff), "<BuffType>", "<BuffType>no"));
    const ProgramResult battle =
        RunProgram("tarvex-battle", {"run", "--heroes", "1001", "--data", folder.Path("data")});
    EXPECT_EQ(battle.status, 0);
    EXPECT_THAT(battle.err, testing::MatchesRegex("[^\n]*buffs/302.xml: \"no[^\n]+\n"));

    folder.Write("in/units/.list", "1;1");
    for (const char* unit : {"in/units/1.xml", "in/units/2.xml"}) folder.Write(unit, "<Unit/>");
    const ProgramResult build = RunProgram("tarvex-pack", {"build", folder.Path("out"), folder.Path("in")});
    EXPECT_EQ(build.status, 0);
    EXPECT_EQ(build.err, folder.Path("in/units/2.xml") + " is not in its .list, so the game will not load it\n");
}

}  // namespace
}  // namespace tarvex::test
