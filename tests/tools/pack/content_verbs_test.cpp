/*
 * Runs the `tarvex-pack` program on small source trees in a temporary folder and reads what it
 * writes. Sources are converted by suffix, folders named `.mpq` or `.assetBundles` become single
 * files, and `.make` folders hold Lua programs whose returned table is built like sources on disk.
 * Further tests cover the cache, package dates, runs side by side and the messages for broken
 * input. Some later ones copy in the art kit or the configuration database and change or call
 * parts of it.
 */
#include <fstream>
#include <thread>

#include <gmock/gmock.h>
#include <sys/stat.h>

#include "core/io/byte_order.h"
#include "core/io/package/mpq_file_system.h"
#include "core/text/strings.h"
#include "core/util/cfiles.h"
#include "support/program.h"
#include "support/temp_folder.h"

namespace tarvex {
namespace {

using testing::HasSubstr;

constexpr const char* kLiuBeiInGbk = "<a>\xC1\xF5\xB1\xB8</a>";

class ContentVerbs : public testing::Test {
protected:
    test::ProgramResult Build(const std::string& output, const std::string& source) {
        const std::string config = folder.Write("config.json", R"({"ScriptKey": "0123456789ab"})");
        return test::RunProgram("tarvex-pack", {"build", folder.Path(output), folder.Path(source), "--config", config});
    }

    test::TempFolder folder;
};

TEST_F(ContentVerbs, ConvertBySuffixAtAnyDepthAndRepeatThemselves) {
    folder.Write("in/mpq/game.mpq/script/main.lua", "return 'secret'");
    folder.Write("in/mpq/game.mpq/lang/main_cn.txt", "a=b");
    folder.Write("in/mpq/game.mpq/flag.assetBundles/cloth.svg",
                 R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="4"><rect width="8" height="4"/></svg>)");
    folder.Write("in/mpq/game.mpq/flag.assetBundles/flag.prefab", "{}");
    ASSERT_EQ(Build("out", "in").err, "");
    Build("again", "in");
    EXPECT_EQ(folder.Read("out/mpq/game.mpq"), folder.Read("again/mpq/game.mpq"));

    MPQFileSystem package;
    package.init(folder.Path("out/mpq"));
    const auto entry = [&](const char* key) { return std::string(AsText(package.getData(key).value())); };
    EXPECT_EQ(entry("/lang/main_cn.txt"), "a=b");
    EXPECT_THAT(entry("/script/main.lue"), testing::Not(HasSubstr("secret")));
    const std::string bundle = entry("/flag.assetBundles");
    // The length 12 is needed because a plain literal would end at its first zero byte. After
    // `IHDR` come the width 8 and the height 4, four bytes each, high byte first.
    EXPECT_THAT(bundle, HasSubstr(std::string("IHDR\0\0\0\x08\0\0\0\x04", 12)));
    // The prefab has to precede the picture although its name sorts after `cloth.png`.
    EXPECT_LT(bundle.find("flag.prefab"), bundle.find("cloth.png"));
}

TEST_F(ContentVerbs, DrawNothingThatStandsInAComment) {
    const std::string square = R"(<svg width="8" height="8"><rect width="4" height="4"/></svg>)";
    // Anything taken from the comment would show: its size is 9 by 9 and not 8 by 8, its rectangle
    // covers the whole picture, and a `<text>` is refused with an error.
    const std::string sketch =
        R"(<!-- <svg width="9" height="9"><text>Wei</text><rect width="9" height="9"/></svg> -->)";
    folder.Write("in/plain.svg", square);
    folder.Write("in/before.svg", sketch + square);
    folder.Write("in/inside.svg", ReplaceAll(square, "<rect", sketch + "<rect"));
    ASSERT_EQ(Build("out", "in").err, "");
    EXPECT_EQ(folder.Read("out/before.png"), folder.Read("out/plain.png"));
    EXPECT_EQ(folder.Read("out/inside.png"), folder.Read("out/plain.png"));
}

TEST_F(ContentVerbs, LeavePackagesAndBundlesOpenOnRequest) {
    folder.Write("in/game.mpq/flag.assetBundles/cloth.txt", "red");
    test::RunProgram("tarvex-pack", {"build", folder.Path("out"), folder.Path("in"), "--loose"});
    EXPECT_EQ(folder.Read("out/game.mpq/flag.assetBundles/cloth.txt"), "red");
}

TEST_F(ContentVerbs, TakeFromTheCacheOnlyWhatHasNotChanged) {
    const auto build = [&](const std::string& score) {
        folder.Write("in/a.sound", score);
        test::RunProgram("tarvex-pack",
                         {"build", folder.Path("out"), folder.Path("in"), "--cache", folder.Path("kept")});
        return folder.Read("out/a.wav");
    };
    build("voice sine 1\nA4");
    // Overwriting the kept result marks it: if the marker comes back, the build read the cache,
    // and if a WAV comes back, the score was converted anew.
    File::WriteAllText(std::filesystem::directory_iterator(folder.Path("kept"))->path(), "from the cache");
    EXPECT_EQ(build("voice sine 1\nA4"), "from the cache");
    EXPECT_THAT(build("voice sine 1\nB4"), testing::StartsWith("RIFF"));
}

TEST_F(ContentVerbs, BuildWhatAProgramReturnsLikeAnyOtherSource) {
    // The key gives the path under the output root, without the `art.make` folder, and its suffix
    // decides the conversion, so `music/beep.sound` comes out as `music/beep.wav`.
    folder.Write("in/art.make/main.lua", R"(return {["music/beep.sound"] = "voice sine 1\nA4:0.1"})");
    ASSERT_EQ(Build("out", "in").err, "");
    EXPECT_THAT(folder.Read("out/music/beep.wav"), testing::StartsWith("RIFF"));
}

TEST_F(ContentVerbs, RunAProgramAgainOnlyWhenWhatItRequiresHasChanged) {
    folder.Write("in/a.make/main.lua", "print('ran') return { ['a.txt'] = require 'word' }");
    // Rises with each run, so the quiet second build also shows that a new date alone does not run
    // the program again.
    int date = 0;
    const auto build = [&](const std::string& word) {
        folder.Write("in/word.inc.lua", "return '" + word + "'");
        const test::ProgramResult result =
            test::RunProgram("tarvex-pack", {"build", folder.Path("out"), folder.Path("in"), "--cache",
                                             folder.Path("kept"), "--date", std::to_string(++date)});
        EXPECT_EQ(folder.Read("out/a.txt"), word);
        return result.out + result.err;
    };
    EXPECT_THAT(build("peach"), HasSubstr("ran"));
    EXPECT_EQ(build("peach"), "");
    EXPECT_THAT(build("plum"), HasSubstr("ran"));
}

TEST_F(ContentVerbs, NameTheSourceThatIsBrokenAndWriteNothingOfIt) {
    const struct {
        std::string name;
        const char* text;
        const char* error;
    } cases[] = {
        {"a.lua", "return +", "a.lua"},
        {"b.svg", "no picture", "b.svg"},
        {"b.svg", "<svg width='8' height='8'><text x='1'>Wei</text></svg>", "b.svg: A picture cannot have a <text>"},
        {"c.sound", "voice harp 1", "harp"},
        {"d.sound", "voice sine 1\nH4", "H4"},
        {"e.db/1.sql", "create table t (a unique);\n-- Rows\ninsert into t\nvalus (1);", "line 4: near \"valus\""},
        {"f.db/1.sql", "create table t (a unique);\n\n-- Rows\ninsert into t values (1), (1);", "line 4: UNIQUE"},
        {"g.make/main.lua", "return {['a/../../b'] = ''}", "a/../../b"},
        {"h.xml", "<Unit>\n<HP>1</Hp>\n</Unit>", "line 2"},
        {"j.txt", kLiuBeiInGbk, "UTF-8"},
        {"k.lua", kLiuBeiInGbk, "UTF-8"},
        {"l.xml", kLiuBeiInGbk, "UTF-8"},
        {"i.assetBundles/i.prefab", "{\"tag\": \"Main\"\n \"position\": [0, 1, 0]}", "line 2"},
    };
    for (const auto& c : cases) {
        // The first letter names the source folder, so each run sees one broken file: `b.svg` goes
        // to `b/b.svg`, and its second case overwrites the first.
        const std::string source = c.name.substr(0, 1);
        folder.Write(source + "/" + c.name, c.text);
        const test::ProgramResult result = Build("out", source);
        EXPECT_EQ(result.status, 1);
        EXPECT_THAT(result.err, testing::AllOf(HasSubstr(c.name), HasSubstr(c.error)));
    }
    EXPECT_FALSE(std::filesystem::exists(folder.Path("out")));
}

TEST_F(ContentVerbs, TakeXmlInAnotherEncodingThatItDeclares) {
    // 0xFC is ü in ISO-8859-1 and never occurs in UTF-8, so the declaration is what makes this
    // file acceptable.
    folder.Write("in/a.xml", "<?xml version='1.0' encoding='ISO-8859-1'?><Unit name='L\xFC Bu'/>");
    EXPECT_EQ(Build("out", "in").err, "");
}

TEST_F(ContentVerbs, DateWhatIsToReplaceTheEntriesOfAnEarlierPackage) {
    const auto build = [&](const std::string& text, std::vector<std::string> options) {
        folder.Write("in/" + text + ".mpq/a.txt", text);
        options.insert(options.begin(), {"build", folder.Path("out"), folder.Path("in")});
        EXPECT_EQ(test::RunProgram("tarvex-pack", options).err, "");
        // With the sources gone, the second run packs `second.mpq` alone, and `first.mpq` stays in
        // the output from before. Both hold `a.txt`, and the later date decides which one is read.
        std::filesystem::remove_all(folder.Path("in"));
    };
    build("first", {});
    build("second", {"--date", "86400"});
    MPQFileSystem packages;
    packages.init(folder.Path("out"));
    EXPECT_EQ(AsText(packages.getData("/a.txt").value()), "second");
    EXPECT_EQ(CFiles::listAllFiles(folder.Path("out")).size(), 2u);
}

TEST_F(ContentVerbs, DateAnewWhatAProgramPacks) {
    folder.Write("in/a.make/main.lua", "return { ['b.assetBundles/c.MPQ/a.txt'] = 'a' }");
    const auto build = [&](const char* date) {
        test::RunProgram("tarvex-pack", {"build", folder.Path("out"), folder.Path("in"), "--cache", folder.Path("kept"),
                                         "--date", date});
        return folder.Read("out/b.assetBundles");
    };
    const std::string first = build("1");
    // The program and its result are the same for both dates, so a package cached under one date
    // must not be used for the other. Going back to the first date gives the first bytes again.
    EXPECT_NE(build("2"), first);
    EXPECT_EQ(build("1"), first);
}

TEST_F(ContentVerbs, BuildSideBySideIntoOneFolderAndClearAwayWhatABrokenRunLeft) {
    const auto build = [&](const char* source) {
        EXPECT_EQ(test::RunProgram("tarvex-pack", {"build", folder.Path("out"), folder.Path(source)}).err, "");
    };
    const std::string pipe = folder.Path("pipe");
    ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
    // Opening a pipe to read waits until someone opens it to write, so this program holds up its
    // build until the test opens `word`.
    folder.Write("one/a.mpq/a.make/main.lua", "return {['a.txt'] = io.open('" + pipe + "'):read()}");
    folder.Write("two/b.mpq/b.txt", "b");
    // Stands for a draft left by a run that broke off. It must be gone at the end, while the run
    // still going must be able to finish its package.
    folder.Write("out/.draft.0", "");
    {
        // `word` must be declared after the thread: it is destroyed first, which writes the `a`
        // and closes the pipe, so that `read` meets the end of the file and the thread can be
        // joined.
        const std::jthread one(build, "one");
        std::ofstream word(pipe);  // Opens once the first run reads it, and so has its package half done.
        build("two");
        word << "a";
    }
    MPQFileSystem packages;
    packages.init(folder.Path("out"));
    EXPECT_EQ(AsText(packages.getData("/a.txt").value()), "a");
    EXPECT_EQ(AsText(packages.getData("/b.txt").value()), "b");
    EXPECT_EQ(CFiles::listAllFiles(folder.Path("out")).size(), 2u);
}

TEST_F(ContentVerbs, NameTheLineOfTheArtThatAsksForAMisspeltPainter) {
    CFiles::DirectoryCopy(ART_KIT, folder.Path("in/art.make"), false);
    folder.Write("in/art.make/main.lua",
                 "local rocks = {}\nreturn {['a.svg'] = require('drawing').new(rocks.blak):svg(9, 9)}");
    const test::ProgramResult result = Build("out", "in");
    EXPECT_EQ(result.status, 1);
    EXPECT_THAT(result.err, HasSubstr("main.lua:2: There is no such painter"));
}

TEST_F(ContentVerbs, NameTheEntryAndTheFieldOfAMistakeInTheListsOfTheArt) {
    CFiles::DirectoryCopy(ART_KIT, folder.Path("in/art.make"), true);
    CFiles::FileCopy(ART_KIT "/../../../../json.inc.lua", folder.Path("in/json.inc.lua"), false);
    folder.Write("in/art.make/main.lua",
                 "local cast = require('cast'); require('figures/human')(cast[1]); cast[#cast]:build(); "
                 "require('campaign/pictures'); return {}");
    const struct {
        std::string file, written, instead, error;
    } cases[] = {
        {"cast", "accent = C.RED", "accent = C.RDE", "cast.lua, Guan Yu: `accent` cannot be \"RDE\""},
        {"cast", "cloth = \"#2F8F4E\", ", "", "cast.lua, Guan Yu: everyone needs `cloth`"},
        {"cast", "beard = \"long\"", "beard = \"lnog\"", "cast.lua, Guan Yu: `beard` cannot be \"lnog\""},
        {"cast", "beard = \"long\"", "baerd = \"long\"", "cast.lua, Guan Yu: there is no field `baerd`"},
        {"cast", "aura = \"#7FC8C0\", ", "", "cast.lua, Wooden Ox: everyone needs `aura`"},
        {"cast", "hat = \"hood\"", "hat = \"horned\"", "cast.lua, Guan Yu: the hat needs `plume`"},
        {"campaign/sights", "{buildings.tent, CANVAS", "{buildings.tnet, CANVAS",
         "stage 103, thing 3: it needs `painting`"},
        {"campaign/sights", "{buildings.tent, CANVAS", "{buildings.tent, nil", "thing 3: this painting needs `color`"},
        {"campaign/sights", "{buildings.tent, CANVAS", "{buildings.tent, CANVSA", "sights:27: There is no CANVSA"},
        {"campaign/land", "haze = \"#F4EAD0\", ", "", "campaign/land.lua, chapter 1: a country needs `haze`"},
    };
    for (const auto& c : cases) {
        // Kept to undo the change, so that each case has one mistake. If the text to replace were
        // missing, the build would give no such error and the case would fail.
        const std::string file = "in/art.make/" + c.file + ".lua", right = folder.Read(file);
        folder.Write(file, ReplaceAll(right, c.written, c.instead));
        EXPECT_THAT(Build("out", "in").err, HasSubstr(c.error));
        folder.Write(file, right);
    }
}

TEST_F(ContentVerbs, PutAnyoneOfTheCastOnAHorse) {
    CFiles::DirectoryCopy(ART_KIT, folder.Path("in/art.make"), true);
    CFiles::DirectoryCopy(ART_KIT "/../lowpoly", folder.Path("in/lowpoly"), true);
    CFiles::FileCopy(ART_KIT "/../../../../json.inc.lua", folder.Path("in/json.inc.lua"), false);
    // `mounted` adds a horse and finds its other fields in `who` through `__index`, so the cast's
    // own entries stay unchanged. Entries without a `hat` are passed over.
    folder.Write("in/art.make/main.lua", R"(
        local rider, made = require('duel/rider'), {}
        for _, who in ipairs(require('cast')) do
            local mounted = setmetatable({horse = {'#B8502E', '#3A2420'}}, {__index = who})
            if who.hat then made[who.art .. '.assetBundles'] = rider(who.art, mounted, {}) end
        end
        return made)");
    EXPECT_EQ(Build("out", "in").err, "");
}

TEST_F(ContentVerbs, MeetTheTenthKindOfEnemyGrownInTheHardChapters) {
    CFiles::DirectoryCopy(ART_KIT "/../../../config.db", folder.Path("in/config.db"), false);
    const std::string campaign = folder.Read("in/config.db/50_campaign.sql");
    folder.Write("in/config.db/50_campaign.sql", ReplaceAll(campaign, "2009", "2010"));
    // The name sorts after `50_campaign.sql`, whose rows this script reads. A `CHECK` that does
    // not hold fails the insert and with it the build. Enemy 2010 is expected as 2110 in stage
    // 403.
    folder.Write("in/config.db/99_check.sql", R"(
        CREATE TABLE Hard (Monster TEXT CHECK (Monster IN ('2107,2108,2110', '{2105,3};{2110,4};{2105,5}')));
        INSERT INTO Hard SELECT Monster FROM Stage WHERE ID = 403;
        INSERT INTO Hard SELECT Monster FROM Scene WHERE StageID = 403 AND StageNum = 3;)");
    EXPECT_EQ(Build("out", "in").err, "");
}

TEST_F(ContentVerbs, WriteTheNameOfAnyHeroOrStage) {
    CFiles::DirectoryCopy(ART_KIT, folder.Path("in/art.make"), false);
    const auto write = [&](const std::string& name) {
        // The name goes unescaped into a quoted Lua string, so a quotation mark or backslash in it
        // would change the program.
        folder.Write("in/art.make/main.lua",
                     "return {['a.svg'] = require('lettering')(\"" + name + "\", '#FFFFFF'):svg(900, 36)}");
        return Build("out", "in").err;
    };
    for (const char* name : {"The quick brown fox jumps over the lazy dog", "Lü Bu", "Chang'an, 0123456789: to-day!"})
        EXPECT_EQ(write(name), "") << name;
    EXPECT_THAT(write("100%"), HasSubstr("no strokes for the % of '100%'"));
}

TEST_F(ContentVerbs, PlayAScoreAtItsPitchAndTempo) {
    // At tempo 120 a beat lasts half a second. The rest takes one beat and the note two, so the
    // tone itself sounds for one second.
    const std::string score = folder.Write("a.sound", "tempo 120 # two beats a second\nvoice sine 0.5\n- A#4:2");
    ASSERT_EQ(test::RunProgram("tarvex-pack", {"sound", folder.Path("a.wav"), score}).err, "");
    const Bytes wav = File::ReadAllBytes(folder.Path("a.wav"));
    ASSERT_EQ(wav.size(), 44u + 2 * 66150);  // A second and a half, at 44,100 samples a second.

    int rises = 0;
    int16_t last = 0;
    for (int position = 44; position < std::ssize(wav);) {
        const int16_t sample = LittleEdian::GetS16(wav, position);
        // Counts the steps from below zero to zero or above, one for each period. The silent rest
        // adds none, so one second of A#4, at about 466 Hz, gives about 466. `GetS16` moves
        // `position` on, which is why the loop has no step of its own.
        rises += std::exchange(last, sample) < 0 && sample >= 0;
    }
    EXPECT_NEAR(rises, 466, 1);
}

}  // namespace
}  // namespace tarvex
