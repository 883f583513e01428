/*
 * Checks the sample's database and archive against themselves, so that an id, picture or text that
 * is named somewhere also exists. Ids() turns the cells of a query into a set of words, and most
 * checks compare two such sets, the names in use against the names that are known. Two tests work
 * on a database in a temporary folder, one copied and one built from the SQL sources, because they
 * write to it. The last test mounts the game archive and looks there for the files and words that
 * the tables refer to.
 */
#include <set>

#include <sqlite3.h>

#include "core/text/strings.h"
#include "support/app/app_test.h"
#include "support/sample/sample_file.h"

namespace tarvex::test {
namespace {

using Names = std::set<std::string>;

/// The ids in a query's rows. A cell may hold a list in any of the tables' notations; with a
/// `stride` of 2, each id in it is followed by a count or a position.
Names Ids(const std::string& query, size_t stride = 1, const std::string& file = SampleFile("download/config.db")) {
    sqlite3* database = nullptr;
    // Opened for reading only and without the flag to create, so a wrong path does not leave an
    // empty database behind.
    sqlite3_open_v2(file.c_str(), &database, SQLITE_OPEN_READONLY, nullptr);
    sqlite3_stmt* statement = nullptr;
    // A failed query does not end the function. The statement is then null, which sqlite3_step()
    // answers with an error and sqlite3_finalize() ignores, so an empty set comes back and the
    // check below fails as well.
    EXPECT_EQ(sqlite3_prepare_v2(database, query.c_str(), -1, &statement, nullptr), SQLITE_OK)
        << sqlite3_errmsg(database);
    Names ids;
    while (sqlite3_step(statement) == SQLITE_ROW) {
        for (int column = 0; column < sqlite3_column_count(statement); ++column) {
            // A NULL cell gives a null pointer, which is read as an empty text and adds nothing.
            const auto* cell = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
            // The brackets and separators are all cut away: "[a:2],[b:3]" becomes a, 2, b, 3, and
            // a stride of 2 keeps a and b. Empty pieces have to be dropped, since one between two
            // separators would shift the stride onto the counts.
            const auto words = SplitAny(cell ? cell : "", "[]{},:;", EmptyPieces::Drop);
            for (size_t i = 0; i < words.size(); i += stride) ids.insert(words[i]);
        }
    }
    sqlite3_finalize(statement);
    sqlite3_close(database);
    // A 0 in a reference means that there is none, as in the NextID of a last stage, so it need
    // not name a row.
    ids.erase("0");
    // An empty set is a subset of anything. Without this a query that no longer matches a row
    // would pass unnoticed.
    EXPECT_FALSE(ids.empty()) << query;
    return ids;
}

TEST(SampleTables, EveryIdNamesARow) {
    // Formations count as goods only while they are open, so naming a closed one as a reward
    // fails.
    const char* goods =
        "select ItemID from item union select ID from equipment union select Code from formation where isOpen";
    const char* heroes = "select ID from hero";
    // Some items are parts of equipment and carry its id before a dash. For "abc-2", instr() gives
    // 4 and substr() keeps the first three characters, "abc".
    const char* pieces = "select ID from equipment";
    const char* monsters = "select ID from HeroMonster";
    const char* stages = "select ID from Stage";
    // A property may be named by either of its two names, so both columns go into the known set.
    const char* properties = "select Name, Eng from property_compare";
    // The stride applies to the first query only, since the known ids are plain. The comparison in
    // SQL is exact, so the space at the end of 'Wearing ' belongs to the word; without it the
    // query would find no row and Ids() would fail. The row for 's' || ID demands an item of souls
    // for every hero, such as s1006 for hero 1006.
    const struct {
        const char* named;
        const char* known;
        size_t stride = 1;
    } references[] = {
        {"select 'med1,med2,med3,tdan,ref,tally,gold,rmby,exp'", goods},
        {"select 's' || ID from hero", goods},
        {"select ItemID from StageLoot union select ItemID from rebuild union select NeedItem from formation_break",
         goods},
        {"select ItemShow from TimePvEStage union select ItemShow from copyScene", goods},
        {"select ItemID1, ItemID2 from MonthBattleLevelConfig", goods},
        {"select ItemShow from item union select reward from hero_group union select Prize from Rival", goods, 2},
        {"select ItemShow1, ItemShow2, ItemShow3 from Chapter", goods, 2},
        {"select PropValue, substr(ItemID, 1, instr(ItemID, '-') - 1) from item where ItemTypeID = 1", pieces},
        {"select EquipId_p1, EquipId_p2, EquipId_p3 from equipsuite", pieces},
        {"select Class from yuanfen where Type = 'Wearing '", pieces},
        {"select Class from yuanfen where Type = 'Formation'", goods},
        {"select Class from yuanfen where Type = 'Hero' union select HeroID from RivalHero", heroes},
        {"select firstID, secondID1, secondID2, secondID3, thirdID1, thirdID2, thirdID3 from hero_group", heroes},
        {"select ParID1, ParID2 from suicong", heroes},
        {"select HeroID1, HeroID2, HeroID3 from hero_pos", heroes},
        {"select Relationship, ExdRelation from hero", "select ID from yuanfen"},
        {"select Next from yuanfen", "select ID from yuanfen"},
        {"select att_AS, skill1, skill2, skill3, skill4 from hero", "select ID from skill", 2},
        {"select SoloSkill from hero union select SoloSkill from HeroMonsterTemplate", "select ID from SoloSkill"},
        {"select MTemID from HeroMonster", "select Resourc from HeroMonsterTemplate"},
        {"select Monster from Scene union select Monster from copyScene union select Monster from TimePvEScene",
         monsters, 2},
        {"select Monster1, Monster2 from StartSceneConfig", monsters, 2},
        {"select MonsterBack1, MonsterBack2, LordID1, LordID2 from StartSceneConfig", monsters},
        {"select Monster from Stage union select LordID from Scene union select MonsterYuanjun from TimePvEScene",
         monsters},
        {"select NextID from Stage union select StageID from StageLoot union select StageID from HeadReward", stages},
        {stages, "select StageID from Scene"},
        {"select ChapterID from Stage union select Through from Chapter", "select SceneID from Chapter"},
        {"select Story from Chapter union select EndTips from StartSceneConfig", "select ID from StageStory"},
        {"select Image from HeadReward union select Head from Rival",
         "select Headicon from head_img union select HeadBorder from headframe_img"},
        {"select MainProp1, MainProp2, SecProp1, SecProp2 from equipment", properties},
        {"select Prop1, Prop2, Prop3, Prop4 from formation", properties},
        {"select Prop1, Prop2 from yuanfen union select Prop1, Prop2 from suicong", properties},
        {"select Prop1, Prop2 from jinjiepeizhi union select Prop1, Prop2 from break_props", properties},
        {"select Two_part_code1, Three_part_code1, Three_part_code2 from equipsuite", properties},
    };
    // The check runs one way: a row may exist without being named. Where the other way matters it
    // has its own entry, as with the stages, each of which needs a scene.
    for (const auto& [named, known, stride] : references) {
        EXPECT_THAT(Ids(named, stride), testing::IsSubsetOf(Ids(known))) << named;
    }
}

TEST(SampleTables, WhatAPlayerUsesUpCanBeWonAgain) {
    // Small stages are won only once, and military orders come with each day.
    const char* won =
        "select ItemID from StageLoot join Stage on Stage.ID = StageLoot.StageID where Type = 2 "
        "union select ItemShow from copyScene union select Prize from Rival "
        "union select ItemShow from item where ItemID = 'chest2'";
    // Ids(won) uses a stride of 1, so the counts in lists of prizes land in the set too. They only
    // widen the known side, which is never itself checked for stray words.
    EXPECT_THAT(Ids("select ItemID from item where ItemTypeID in (3, 4) and ItemID not in ('med1', 'purse')"),
                testing::IsSubsetOf(Ids(won)));
}

using SampleFiles = AppTest;

TEST_F(SampleFiles, TheTablesRefuseARowThatWasCopiedAndKeptItsId) {
    // The test writes to the tables, so it works on a copy and leaves the sample as it is.
    folder.Write("config.db", File::ReadAllBytes(SampleFile("download/config.db")));
    sqlite3* database = nullptr;
    sqlite3_open(folder.Path("config.db").c_str(), &database);
    for (const std::string table :
         {"hero", "skill", "yuanfen", "item", "equipment", "Chapter", "Stage", "Scene", "HeroMonster"}) {
        // Selecting all columns repeats the id as well, which the table's own constraint must
        // refuse. Lookups by id rely on finding one row, and a row that is copied and not
        // renumbered is an easy slip.
        const std::string copy = "insert into " + table + " select * from " + table + " limit 1";
        EXPECT_EQ(sqlite3_exec(database, copy.c_str(), nullptr, nullptr, nullptr), SQLITE_CONSTRAINT) << table;
    }
    sqlite3_close(database);
}

TEST_F(SampleFiles, TheTablesTakeAnotherChapterWithoutAHardOne) {
    // A directory is listed in no fixed order, while the map sorts by file name, and the scripts
    // have to run in that order.
    std::map<std::string, std::string> sources;
    for (const auto& entry : std::filesystem::directory_iterator(PROJECT_FOLDER "/sample/content/download/config.db"))
        sources[entry.path().filename().string()] = File::ReadAllText(entry.path().string());
    // Its numbers are far from any that an author would choose.
    sources["45_luoyang.sql"] =
        "insert into Chapter (SceneID, Diff, Story) values (77, 0, '5');"
        "insert into Stage (ID, ChapterID, NextID) values (199, 1, 7701), (7701, 77, 0)";
    // The folder holds no such file yet, so sqlite3_open() creates it and the scripts fill it from
    // nothing. The "45_" of the added chapter decides its place among them: the tables that it
    // inserts into must have been made by scripts with lower names.
    const std::string file = folder.Path("config.db");
    sqlite3* database = nullptr;
    sqlite3_open(file.c_str(), &database);
    for (const auto& [name, source] : sources)
        EXPECT_EQ(sqlite3_exec(database, source.c_str(), nullptr, nullptr, nullptr), SQLITE_OK)
            << name << ": " << sqlite3_errmsg(database);
    sqlite3_close(database);

    // The inserts give no NamePNG, so the names found here must have been filled in by the
    // scripts. Stage 399 is asked for as well and must yield no name, as this chapter has no hard
    // counterpart.
    EXPECT_EQ(Ids("select NamePNG from Stage where ID in (199, 399, 7701)", 1, file),
              (Names{"stage_199", "stage_7701"}));
    // These two repeat the checks on references for the enlarged tables. Stage 199 now leads to
    // 7701, which must exist, and the 0 after 7701 is dropped by Ids().
    EXPECT_THAT(Ids("select ChapterID from Stage", 1, file),
                testing::IsSubsetOf(Ids("select SceneID from Chapter", 1, file)));
    EXPECT_THAT(Ids("select NextID from Stage", 1, file), testing::IsSubsetOf(Ids("select ID from Stage", 1, file)));
}

TEST_F(SampleFiles, HoldEveryTemplatePictureAndTextThatTheTablesName) {
    Mount(SampleFile("download/mpq/game.mpq"));
    const char* units = "select ID from hero union select Resourc from HeroMonsterTemplate";
    const char* art = "select img from hero union select img from HeroMonsterTemplate";
    // The braces in a path are replaced by each id from its query. Some ids are changed on the
    // way, as with master skills, whose files are numbered 100 higher: skill 2 needs 102.xml.
    // Where only a prefix stands before the braces, the cell itself holds the rest of the path.
    const struct {
        const char* path;
        const char* named;
        size_t stride = 1;
    } files[] = {
        {"/GameEditor/data/units/{}.xml", units},
        {"/GameEditor/data/skills/{}.xml", "select ID from skill union select ID + 100 from masterskill"},
        {"/GameEditor/data/skills/{}.xml", "select att_AS, skill1, skill2, skill3 from HeroMonsterTemplate", 2},
        {"/GameEditor/data/scenes/{}.xml",
         "select ResID from Scene union select ResID from copyScene union select ResID from TimePvEScene"},
        {"/StreamingAssets/Android/res/tarvex/unit/hero_{}_001.assetBundles", art},
        {"/StreamingAssets/Android/res/tarvex/sound/bg/{}.assetBundles", "select BGM from Stage"},
        {"/ui_edit/res/tarvex/icons/hero/img/{}.png", art},
        {"/ui_edit/res/tarvex/icons/spicon/{}.png", "select icon from hero union select icon from HeroMonsterTemplate"},
        {"/ui_edit/res/tarvex/icons/spicon/{}.png",
         "select Icon from item union select Icon from equipment union select icon from formation"},
        {"/ui_edit/res/tarvex/icons/skill/icon/{}.png", "select Icon from skill"},
        {"/ui_edit/res/tarvex/icons/skill/zhugong/{}.png", "select Icon from masterskill"},
        {"/ui_edit/res/tarvex/icons/role/head/{}.png",
         "select Headicon from head_img union select HeadBorder from headframe_img"},
        {"/ui_edit/res/tarvex/icons/role/Rank/{}.png", "select Icon from WelfareConfig"},
        {"/ui_edit/res/tarvex/icons/guanka/BackPng/{}.png", "select BackPng from Chapter"},
        {"/ui_edit/res/tarvex/icons/guanka/StagePNG/{}.png", "select StagePNG, StagePNG2 from Stage"},
        {"/ui_edit/res/tarvex/icons/guanka/NamePNG/{}.png", "select NamePNG from Stage where Type = 2"},
        {"/ui_edit/res/tarvex/icons/guanka/FortPng/{}.png", "select FortPng from Stage"},
        {"/ui_edit/res/tarvex/guanka/{}.png", "select ImageName from PvEBuffConfig"},
        {"/StreamingAssets/Android{}", "select hero_add, res_add from SoloAction2"},
        {"/StreamingAssets/Android/res/tarvex/effect/{}.assetBundles",
         "select Icon from SoloSkill where ID < 0 or ID in (select SoloSkill from hero)"},
    };
    for (const auto& [path, named, stride] : files) {
        for (const std::string& id : Ids(named, stride)) {
            const std::string key = fmt::format(fmt::runtime(path), id);
            EXPECT_TRUE(Resource::ExistData("mpq://" + key)) << key;
        }
    }

    // The client tells kinds of relation and countries apart by comparing the tables' words with these texts.
    const auto textsOf = [](const char* group, std::initializer_list<std::string> keys) {
        Names words;
        for (const std::string& line :
             SplitLines(Resource::LoadAllText(fmt::format("mpq:///lang/{}_cn.txt", group)).value())) {
            // A line reads key=word,word. Splitting at both signs puts the key first and its words
            // after it, and only the words of the requested keys are collected.
            const auto parts = SplitAny(line, "=,");
            if (std::ranges::count(keys, parts.front()) > 0) words.insert(parts.begin() + 1, parts.end());
        }
        return words;
    };
    // The sets must be equal, so this also fails when a text names a kind of relation that no row
    // uses, and not only when a row uses an unknown word.
    EXPECT_EQ(Ids("select Type from yuanfen"), textsOf("state", {"state_475", "state_489", "state_514"}));
    // The client names a fate of equipment by any of these.
    EXPECT_EQ(textsOf("equip", {"equip_equip"}), textsOf("state", {"state_475"}));
    EXPECT_EQ(textsOf("config", {"config_119"}), textsOf("state", {"state_475"}));
    // A subset is enough for countries, because the client may know one from which no hero comes.
    EXPECT_THAT(Ids("select Country from hero"), testing::IsSubsetOf(textsOf("equip", {"equip_country"})));
}

}  // namespace
}  // namespace tarvex::test
