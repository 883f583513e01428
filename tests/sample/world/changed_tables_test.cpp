// The author of the tables takes away, or misspells, what a player has already.

#include "game/session/services/hero_session.h"
#include "support/data/tables_test.h"
#include "support/sample/sample_file.h"
#include "world_test.h"

namespace tarvex::rpc {
namespace {

using test::kIgnore;
using testing::HasSubstr;

// Serves one saved player with tables that change under him: each ServeWith restarts the server on
// the same player.json but a newly changed tables.db, so a test can take a row out, act, and put
// it back.
class ChangedTables : public test::WorldTest {
protected:
    // Takes the place of WorldTest::SetUp without calling it, so each test starts from the restart
    // and login in ServeWith.
    void SetUp() override { ServeWith(""); }

    /// Starts the server again with the sample's tables, changed so, and logs in. Gives what it had to say.
    std::string ServeWith(const std::string& change) {
        // The sample is copied anew each time, so changes don't add up: after a deletion,
        // ServeWith("") brings the row back.
        folder.Write("tables.db", File::ReadAllBytes(test::SampleFile("download/config.db")));
        test::RunSql(folder.Path("tables.db"), change);
        // Only the restart is captured, not the login, so expecting "" means that the server took
        // the tables without complaint.
        testing::internal::CaptureStderr();
        RestartServer({"--save", folder.Path("player.json"), "--tables", folder.Path("tables.db")});
        const std::string said = testing::internal::GetCapturedStderr();
        EXPECT_THAT(LoadPlayer(), testing::IsEmpty()) << said;
        return said;
    }
};

// While the hero is away his e1 goes to another. On his return he has his level, his place and e2,
// but not e1, or two heroes would wear one item.
TEST_F(ChangedTables, KeepAHeroWhoIsTakenOutUntilHeComesBack) {
    SetHero(1001, 12);
    EXPECT_THAT(Hero(1001).equips, testing::Contains("e1"));

    EXPECT_THAT(ServeWith("delete from hero where ID = 1001"), HasSubstr("Hero 1001 is left out"));
    EXPECT_FALSE(data::CurrentRole().GetHeroByTemplateId(1001));
    HeroSession::SetHeroEquip("h1002", "e1", kIgnore);
    Succeed();

    EXPECT_EQ(ServeWith(""), "");
    EXPECT_EQ(Hero(1001).level, 12);
    EXPECT_EQ(Hero(1001).state, protocol::HeroState::InTheFormation);
    EXPECT_THAT(Hero(1001).equips, testing::AllOf(testing::Contains("e2"), testing::Not(testing::Contains("e1"))));
    EXPECT_THAT(Hero(1002).equips, testing::Contains("e1"));
}

TEST_F(ChangedTables, NameWhatIsMissingAndLeaveOnlyThatOut) {
    FightStage(103, 4);
    // This gives the cases something to miss: without the attendant, for one, the change to
    // suicong's Prop1 would have no gift to take from hero 1001.
    HeroSession::SetHeroEquip("h1001", "e3", kIgnore);
    HeroSession::setHeroAttendant("h1001", 0, "h1004", kIgnore);
    Succeed();
    const std::string before = Snapshot();
    const std::pair<const char*, const char*> cases[] = {
        {"update hero set Relationship = '9999,' || Relationship where ID = 1001",
         "Hero 1001 goes without relation 9999"},
        {"update hero set Relationship = '1o4,' || Relationship where ID = 1001",
         "Hero 1001 goes without relation 1o4"},
        {"update formation set Prop2 = 'Powr'", "Hero 1001 goes without buff wedge"},
        {"update equipsuite set Two_part_code1 = 'Powr'", "Hero 1001 goes without suit 1"},
        {"update suicong set Prop1 = 'Powr'", "Hero 1001 goes without the gift of attendant 1004"},
        {"delete from Stage where ID = 101", "Stage 101 is left out"},
        {"update hero set HP = 'many' where ID = 1003", "Hero 1003 is left out: HP: \"many\" is not"},
        {"update equipment set ID = 'iron_swrod' where ID = 'iron_sword'", "Item iron_sword is left out"},
        {"delete from formation where Code = 'wedge'", "Item wedge is left out"},
        {"delete from suicong where HeroId = 1004", "Hero 1004 is left out"},
        {"delete from masterskill where ID = 1", "skill 1 is left out"},
        {"delete from RoleLevelUpConfig where RoleLv > 8", "ends at 8, so 10 is left out"},
        {"update LevelOpenDay set MaxLvl = 9", "ends at 9, so 10 is left out"},
    };
    for (const auto& [change, complaint] : cases) {
        EXPECT_THAT(ServeWith(change), HasSubstr(complaint));
        // The two grants cancel out, so the player changes while something is left out, yet the
        // snapshot can still match once the tables are whole.
        Grant("ref", 1);
        Grant("ref", -1);
        EXPECT_EQ(ServeWith(""), "") << change;
        EXPECT_EQ(Snapshot(), before) << change;
    }
}

// At one point of experience a level, a single win would pay for many, so it is MaxLvl that holds
// the lord at 11. The second win is fought with him already there.
TEST_F(ChangedTables, LetALordWhoHasRisenToALowerTopWinOn) {
    ServeWith("update LevelOpenDay set MaxLvl = 11; update RoleLevelUpConfig set RoleExp = 1");
    for (int win = 0; win < 2; ++win) {
        FightStage(101, 4);
        EXPECT_EQ(Role().level, 11);
    }
}

TEST_F(ChangedTables, GiveTheRestOfALootThatNamesAnUnknownItem) {
    ServeWith("insert into StageLoot (StageID, ItemID, Num) values (103, 'exp11', 1)");
    const int pills = Held("exp1");
    FightStage(103, 4);
    EXPECT_GT(Held("exp1"), pills);
}

TEST_F(ChangedTables, GiveANewPlayerWhatThereIs) {
    // Without a save the restart has to make a new player, and does so from the changed tables.
    std::filesystem::remove(folder.Path("player.json"));
    EXPECT_THAT(ServeWith("delete from hero where ID = 1001; update equipment set ID = 'mail' where ID = 'tiger_mail'"),
                testing::AllOf(HasSubstr("without hero 1001"), HasSubstr("without \"tiger_mail\"")));
    EXPECT_EQ(Hero(1002).level, 9);
}

}  // namespace
}  // namespace tarvex::rpc
