/*
 * Tests where the application's texts, paths and table data come from. Language files are put into
 * a test package or a resource folder and read through the manager, and paths are worked out with
 * and without the developer's folders. The database tests build a real SQLite file with the
 * packing tool, then open it for reading. Failures are checked as closely as results, by message
 * or by exception type.
 */
#include "app/lang_manager.h"
#include "app/project_system.h"
#include "app/sqlite.h"
#include "platform/engine/assets/resources.h"
#include "support/app/app_test.h"
#include "support/program.h"
#include "support/throws.h"

namespace tarvex::app {
namespace {

using test::ErrorOf;
using testing::ElementsAre;
using testing::HasSubstr;
using enum LangMsgType;

using Texts = test::AppTest;

TEST_F(Texts, AreReadLineByLineWithEscapes) {
    // Mixes the three kinds of line ends behind a byte order mark. A line is split at its first
    // equals sign, spaces are kept, and a line without the sign is ignored.
    PutResource("/lang/main_cn.txt",
                "\xEF\xBB\xBF"
                "a=b=c\r\n=x\rcomment\n k = v \nesc=1\\n2\\t\\\"\\\\x\\q\\魏!\nk=1\nk=2\nend=z\\");
    // An unknown escape vanishes together with its whole character, even one of several bytes, and
    // so does a lone backslash at the end. Of two equal keys the first wins.
    const std::pair<const char*, const char*> cases[] = {
        {"a", "b=c"}, {"", "x"}, {" k ", " v "}, {"esc", "1\n2\t\"\\x!"}, {"k", "1"}, {"end", "z"}};
    for (const auto& [key, text] : cases) EXPECT_EQ(LangManager::GetMsg(MAIN, key), text);
    EXPECT_EQ(LangManager::Instance().GetMessage(MAIN, "comment"), std::nullopt);
    EXPECT_THAT(log.Lines(), ElementsAre("LanFileSystem: duplicated key \"k\""));
}

TEST_F(Texts, NameTheFileThatIsMissingOrCut) {
    EXPECT_EQ(LangManager::GetMsg(HERO, "a"), "");
    // A failed load is not remembered, so the file is read once it exists. Its last character
    // breaks off after two of three bytes; that is reported, but the lines before it remain
    // usable.
    PutResource("/lang/hero_cn.txt", "a=1\nb=\xE9\xAD");
    EXPECT_EQ(LangManager::GetMsg(HERO, "a"), "1");
    EXPECT_EQ(LangManager::Get("a"), "");
    EXPECT_THAT(log.Errors(), ElementsAre("Can't load lang file: /lang/hero_cn.txt", HasSubstr("/lang/hero_cn.txt"),
                                          "Cannot get message \"a\" for language CN"));
    log.Clear();
}

TEST_F(Texts, ChangeLanguageOnlyWhenClearedAndReloaded) {
    folder.Write("resources/lang/cn/boot.txt", "wait=稍候");
    folder.Write("resources/lang/en/boot.txt", "wait=Wait");
    engine::Resources::Instance().SetFolder(folder.Path("resources"));
    PutResource("/lang/hero_cn.txt", "guan=关羽");
    PutResource("/lang/hero_en.txt", "guan=Guan Yu\nzhang=Zhang Fei");
    // A key without text gives an empty string, so the joined result shows by its length what is
    // known.
    const auto texts = [] {
        return LangManager::GetMsg(INTERNAL, "wait") + LangManager::GetMsg(HERO, "guan") +
               LangManager::GetMsg(HERO, "zhang");
    };
    LangManager& manager = LangManager::Instance();
    EXPECT_EQ(texts(), "稍候关羽");
    manager.Language = LanguageType::EN;
    // Without clearing, the new language only fills gaps: existing keys keep their Chinese text,
    // and the one key that Chinese lacks appears in English.
    manager.Reload(false);
    EXPECT_EQ(texts(), "稍候关羽Zhang Fei");
    manager.Reload(true);
    EXPECT_EQ(texts(), "WaitGuan YuZhang Fei");
}

TEST_F(Texts, AreFilledInForNativeCodeAndScripts) {
    PutResource("/lang/vip_cn.txt", "got={0} got {1:#,0}");
    EXPECT_EQ(LangManager::GetMsg(VIP, "got", "Liu", 1200), "Liu got 1,200");
    // With arguments, an unknown key throws, as there is nothing to fill in; without them native
    // code gets an empty string and a script gets nil.
    EXPECT_THROW(LangManager::GetMsg(VIP, "none", 1), ArgumentException);
    StartLua();
    EXPECT_EQ(Lua("return LangManager.GetMsg(LangMsgType.VIP, 'got', 7, 1200)").Text(), "7 got 1,200");
    // Scripts may pass the arguments one by one or together in a table.
    EXPECT_EQ(Lua("return LangManager.GetMsg(LangMsgType.VIP, 'got', {'Cao', 3})").Text(), "Cao got 3");
    EXPECT_TRUE(Lua("return LangManager.GetMsg(LangMsgType.VIP, 'none')").IsNull());
}

using Paths = test::AppTest;

TEST_F(Paths, LeadIntoThePackagesUnlessTheDeveloperFolderExists) {
    ProjectSystem::SetTestPath();
    EXPECT_EQ(ProjectSystem::GetRootPath(), "mpq:///ui_edit/res");
    EXPECT_EQ(ProjectSystem::GetBattleLuaPath(), "mpq:///script/Battle/");
    // Only the last extension is replaced, so a dot within the name survives. A name without an
    // extension is refused.
    EXPECT_EQ(ProjectSystem::RedirectImage()("x.y.png"), "x.y.etc.g3z");
    EXPECT_THROW(ProjectSystem::RedirectImageV3Z("x"), ArgumentException);

    // Writing a file creates its folder, and the path is worked out again afterwards to take the
    // folders into account.
    folder.Write("sdcard/tarvex_res/marker", "");
    folder.Write("sdcard/tarvex/marker", "");
    ProjectSystem::SetTestPath();
    EXPECT_EQ(ProjectSystem::GetRootPath(), "file://" + folder.Path("sdcard/tarvex_res/ui_edit/res"));
    EXPECT_EQ(ProjectSystem::RedirectImage()("x.png"), "x.png");
    EXPECT_EQ(ProjectSystem::AssetsRoot(), folder.Path("sdcard/tarvex/http_assets"));
}

// Builds the database from SQL scripts before opening it. The folder is declared first because the
// connection takes its path from it.
class Database : public testing::Test {
protected:
    Database() {
        // The columns have no declared types, so SQLite applies no conversion and each value keeps
        // the type it was inserted with.
        folder.Write("source/config.db/1.sql", "create table Hero(id, name, rate, note);");
        folder.Write("source/config.db/2.sql",
                     "insert into Hero values (4294967301, '关羽', 0.1, null), (2, 'x', 2.5, x'00');");
        test::RunProgram("tarvex-pack", {"build", folder.Path(), folder.Path("source")});
        connection.Open();
    }

    test::TempFolder folder;
    SqliteConnection connection{folder.Path("config.db")};
};

TEST_F(Database, GivesColumnsByTheirStoredType) {
    SqliteDataReader reader =
        connection.CreateCommand("select * from Hero where name = ?").Bind("关羽").ExecuteReader();
    // A reader stays usable after its connection is closed.
    connection.Close();
    ASSERT_TRUE(reader.Read());
    EXPECT_EQ(reader.GetName(2), "rate");
    // The id is 2^32 + 5: read as a plain value it is cut to 32 bits and gives 5, and only the
    // 64-bit getter returns it whole.
    EXPECT_EQ(reader.GetValue(0), Value(5));
    EXPECT_EQ(reader.GetInt64(0), 4294967301);
    EXPECT_EQ(reader.GetString(1), "关羽");
    EXPECT_EQ(reader.GetString(2), "0.1");
    EXPECT_EQ(reader.GetFieldType(2), &TypeOf<double>());
    EXPECT_TRUE(reader.GetValue(3).IsNull());
    // Null has no text form, so asking for one throws; `GetValue` is the way to detect it. The
    // valid indexes are 0 to 3.
    EXPECT_THROW(reader.GetString(3), InvalidCastException);
    EXPECT_THROW(reader.GetInt32(4), OutOfRangeException);
    EXPECT_FALSE(reader.Read());
    // Reading on past the end keeps returning false and does not start over.
    EXPECT_FALSE(reader.Read());
}

TEST_F(Database, NeitherWritesNorCreatesNorTakesValuesForSql) {
    const auto run = [&](const char* sql) {
        return ErrorOf([&] { connection.CreateCommand(sql).ExecuteReader().Read(); });
    };
    EXPECT_THAT(run("delete from Hero"), HasSubstr("readonly"));
    EXPECT_THAT(run("selec 1"), HasSubstr("syntax error"));
    // Pasted between quotes this text would turn the condition into one that is true for each row;
    // as a bound value it is merely a name that nobody has.
    EXPECT_FALSE(
        connection.CreateCommand("select * from Hero where name = ?").Bind("' or ''='").ExecuteReader().Read());
    EXPECT_TRUE(connection.CreateCommand("select * from Hero where id = ? and rate = ?")
                    .Bind(2)
                    .Bind(2.5)
                    .ExecuteReader()
                    .Read());
    EXPECT_THROW(connection.Open(), InvalidOperationException);

    const std::string missing = folder.Path("missing.db");
    EXPECT_EQ(ErrorOf([&] { SqliteConnection(missing).Open(); }), "Could not open database file: " + missing);
    // A failed opening must not leave an empty database behind.
    EXPECT_FALSE(File::Exists(missing));
}

}  // namespace
}  // namespace tarvex::app
