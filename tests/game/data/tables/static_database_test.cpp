/*
 * Checks the way from the database file to typed rows: filling members from columns, pooling
 * connections, failing on a missing file or table, and reading from Lua. It then covers two
 * parsers of text, TableLiteral for Lua-style data and NoticeData for JSON. Several failure tests
 * arrange the file, its path or its tables before the first use of GameConfigManager, because that
 * first use opens the database.
 */
#include "game/data/db/static_database.h"

#include "app/async_dispatcher.h"
#include "app/lua/tarvex_lua_engine.h"
#include "game/data/db/row_class.h"
#include "game/data/notice_data.h"
#include "game/data/table_literal.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/monster_tables.h"
#include "support/data/tables_test.h"
#include "support/throws.h"

namespace tarvex::data {
namespace {

using test::ErrorOf;
using testing::HasSubstr;
using Database = test::TablesTest;
using TableLiterals = test::TablesTest;

// The defaults differ from what the query delivers, so a member that was filled, one left alone
// and one set from null can be told apart.
struct Probe : Object {
    int id = -1;
    int untouched = 7;
    int computed = 0;
    uint8_t small = 0;
    int64_t large = 0;
    float real = 0;
    bool flag = false;
    std::string text = "unset";
};

TEST_F(Database, FillsMembersFromColumnsOfExactlyTheirName) {
    // computed is registered through Field, not as a column of the row, and stays 0 although the
    // query delivers a column of that name.
    TARVEX_ROW(Probe, id, untouched, small, large, real, flag, text).Others().Field("computed", &Probe::computed);
    // Of two columns called id the later one wins, here the bound 2. UNTOUCHED differs in case and
    // fills nothing. 260 does not fit eight bits and leaves 260 - 256 = 4, while 5000000000 needs
    // the 64-bit member. 9 counts as true, and null replaces "unset" with an empty text.
    const auto row = QueryFirst<Probe>(
        "select 1 id, ? id, 3 UNTOUCHED, 4 computed, 260 small, 5000000000 large, 0.1 real, "
        "9 flag, null text, 0 other",
        {2});
    EXPECT_EQ(std::tie(row->id, row->untouched, row->computed, row->small, row->large, row->real, row->flag, row->text),
              std::tuple(2, 7, 0, 4, 5'000'000'000, 0.1f, true, ""));
    EXPECT_EQ(QueryFirst<Probe>("select 100.0 text")->text, "100");
    EXPECT_EQ(QueryFirst<Probe>("select ? text", {"'; drop table hero"})->text, "'; drop table hero");
}

TEST_F(Database, KeepsThreeIdleConnectionsButNoneThatWasClosed) {
    StaticDatabase& db = StaticDatabase::Instance();
    // Four are taken at once because the pool keeps three: the fourth to come back is closed. The
    // next get() returns taken[2], the last one kept, even after the failed query, which must
    // therefore have given its connection back.
    const std::array taken = {db.get(), db.get(), db.get(), db.get()};
    for (const auto& connection : taken) db.release(connection);
    EXPECT_EQ(taken[3]->State(), app::ConnectionState::Closed);
    EXPECT_THROW(db.query("nonsense"), app::SqliteException);
    EXPECT_EQ(db.get(), taken[2]);

    // The result still holds a connection when the pool is emptied. Disposing of it afterwards,
    // even twice, must not put a closed connection back, so the next get() has to be open.
    auto result = db.query("select * from hero");
    db.ReleaseAllConnections();
    result->Dispose();
    result->Dispose();
    EXPECT_EQ(db.get()->State(), app::ConnectionState::Open);
}

TEST_F(Database, WithoutTheFileItIsNeverReady) {
    app::AsyncDispatcher::CreateInstance();
    // The file is absent only during the first use and back before the queries. They still fail,
    // so readiness is settled once and not tried again.
    std::filesystem::rename(folder.Path("config.db"), folder.Path("later.db"));
    EXPECT_TRUE(GameConfigManager::Instance().GlobalConfigs.empty());
    std::filesystem::rename(folder.Path("later.db"), folder.Path("config.db"));
    EXPECT_FALSE(StaticDatabase::Instance().queryData("select 1"));
    EXPECT_EQ(ErrorOf([] { EquipConfigManager().LoadEquipConfig(); }), "Cannot read the table equipment: db not ready");
    EXPECT_THAT(log.Warnings(), testing::Contains("db not ready"));
}

TEST_F(Database, NamesAFileThatCannotBeOpened) {
    StaticDatabase::dbpath() = folder.Path("absent.db");
    EXPECT_EQ(ErrorOf([] { GameConfigManager::Instance(); }),
              "Could not open database file: " + folder.Path("absent.db"));
}

TEST_F(Database, NamesAMissingTable) {
    app::AsyncDispatcher::CreateInstance();
    // The two missing tables fail differently: the hero manager logs the error and comes up
    // without heroes, while the direct query for a monster throws.
    Sql("drop table hero; drop table HeroMonster");
    EXPECT_FALSE(GameConfigManager::Instance().heroConfig->QueryHeroById(1001));
    EXPECT_TRUE(log.Contains("no such table: hero"));
    EXPECT_THAT(ErrorOf([] { HeroMonsterConfig::QueryHeroMonsterByID(2001); }),
                HasSubstr("no such table: HeroMonster"));
    log.Clear();
}

TEST_F(Database, ScriptsReadTextsAndCannotWrite) {
    StartLua();
    StaticDatabase::registerLua();
    // Values reach Lua as texts, which keeps a number beyond 32 bits exact. Null arrives as an
    // empty text; a nil would make table.concat fail.
    EXPECT_EQ(Lua("local r = StaticDatabase.Query('select 4294967301 a, 1.5 b, null c, Name from hero limit 2')\n"
                  "return table.concat({#r, r[1].a, r[1].b, r[1].c, r[2].Name, type(r[1].a)}, '|')")
                  .Text(),
              "2|4294967301|1.5||Zhang Fei|string");
    EXPECT_THAT(ErrorOf([&] { Lua("StaticDatabase.Query('delete from hero')"); }), HasSubstr("readonly"));
    log.Clear();
}

TEST_F(TableLiterals, ReadsEveryFormOfFieldAndValue) {
    // Plain values are numbered apart from named fields, so 'a' is 1, true is 2, and [3] joins
    // them as the third item. \65 is the decimal code of A, and a text such as "3" can be read as
    // a number.
    const auto table = TableLiteral::Parse(R"( {'a', level = 0x10; ["x y"] = "\65\"\n", [3] = - 1.5e1, true, gone = nil,
        star = "3", gems = {{intValue = .5},},} )");
    EXPECT_EQ(table->Items(), (std::vector<Value>{"a", true, -15.0}));
    EXPECT_EQ(table->GetInt("level"), 16);
    EXPECT_EQ(table->GetInt("star"), 3);
    EXPECT_EQ(table->GetText("x y"), "A\"\n");
    EXPECT_EQ(table->GetText("gone"), "");
    // .5 is no whole number, so GetInt throws and names the field.
    EXPECT_THAT(ErrorOf([&] { table->GetTable("gems")->GetTable(1)->GetInt("intValue"); }), HasSubstr("intValue"));

    StartLua();
    const auto state = app::TarvexLuaEngine::Lua();
    state->Set("t", TableLiteral::ToLua(table, *state));
    // Three items plus 0.5 make 3.5, which shows that both the list and the nested table got
    // across.
    EXPECT_EQ(Lua("return #t + t.gems[1].intValue").Real(), 3.5);
}

TEST_F(TableLiterals, RefusesAllThatIsNotData) {
    // Besides broken syntax, this covers valid Lua that is more than data: calls, arithmetic,
    // functions. '\300' exceeds a byte and 1e999 the range of a double. Each message must end with
    // the whole text.
    for (const char* text :
         {"", "5", "{", "{a}", "{a=}", "{1 2}", "{,}", "{a=os.exit()}", "{a=1+1}", "{} x", "{'a", "{'\\", "{'\\300'}",
          "{[nil]=1}", "{[{}]=1}", "{1e999}", "{-nan}", "{0x}", "{a=function() end}"}) {
        EXPECT_THAT(ErrorOf<FormatException>([&] { TableLiteral::Parse(text); }),
                    testing::EndsWith(std::string(": ") + text));
    }
    // Nesting this deep must end in an exception before recursion exhausts the stack.
    EXPECT_THROW(TableLiteral::Parse(std::string(100'000, '{')), FormatException);
}

TEST(NoticeData, KeepsTheNoticesThatHaveContent) {
    for (const char* json : {"[]", "{}", "nonsense"}) EXPECT_FALSE(NoticeData::ParseFromJsonMini(json).noticeList);
    // The notice with only a title is dropped. The number 5 counts as content and becomes text,
    // and its missing title reads as empty.
    const auto notices = NoticeData::ParseFromJsonMini(R"([{"title":"a"},{"content":5},{"title":"t","content":"c"}])")
                             .noticeList.value();
    ASSERT_EQ(notices.size(), 2u);
    EXPECT_EQ(notices[0].title + "|" + notices[0].content + "|" + notices[1].title, "|5|t");
    EXPECT_THROW(NoticeData::ParseFromJsonMini(R"([{"content":"c"},1])"), FormatException);
}

}  // namespace
}  // namespace tarvex::data
