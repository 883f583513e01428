/*
 * Checks how line-ups and their buffs are loaded from the role record, changed by server pushes
 * and turned into the details shown of the player or an opponent. Most of the state lives in the
 * formation store, which a login builds anew, so listeners are added after it. Pushes then go
 * straight to that store, and the cases compare both its contents and the order of the events
 * heard. Entries that cannot be read are expected in the error log while the rest still loads.
 */
#include "game/data/formation/formation_detail.h"
#include "game/data/formation/master_skill_config.h"
#include "game/data/tables/formation_break_config.h"
#include "game/protocol/pvp_records.h"
#include "player_fixture.h"
#include "support/throws.h"

namespace tarvex::data {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class FormationTest : public test::PlayerDataTest {
protected:
    // Line-ups in the cases refer to these four by the ids h1001 to h1006. An id outside the list,
    // such as "stranger", is a hero the role does not have.
    FormationTest() { role->heroList = {HeroView(1001), HeroView(1002), HeroView(1003), HeroView(1006)}; }

    static FormationData& Store() { return *Player().formationData; }

    static std::string IdsOf(const Formation::Heroes& heroes) {
        std::vector<std::string> ids;
        for (const auto& hero : heroes) ids.push_back(hero->heroView->id);
        return Join(ids, " ");
    }
};

TEST_F(FormationTest, LoadsWhatItCanAndNamesTheRest) {
    role->items = {Stack("bad", "wedge", 1), Buff("b1", "wedge", 0), Buff("b2", "rowless", 2)};
    // The type makes this stack a buff, but it lacks the text with level and exp that Buff writes,
    // so it has to be reported by its id.
    role->items[0]->iType = protocol::ItemType::FormationBuffItemType;
    const auto army = Army(1, {{4, "h1001"}}, {{2, 3}, {1, 77}, {0, 1}});
    army->buffItemId = "b1";
    // Type 1 is expected to select the pair {1, 2} rather than the first pair in the list.
    army->buffAdvanced = PairsOf({{3, 1}, {1, 2}});
    army->buffAdvancedType = 1;
    role->formations = {nullptr, army};
    LogIn();
    EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("bad"), HasSubstr("Formation"), HasSubstr("skill id:77")));
    log.Clear();

    const auto formation = Store().GetFormationByID("f1");
    // Buff wrote level 0 into the text of b1, and it is expected to count as level 1.
    EXPECT_EQ(formation->currFormationBuff->info->level, 1);
    EXPECT_EQ(formation->formationBreak->Name, "Rapid March II");
    EXPECT_EQ(formation->FormateMasterSkillIDs(), "3,1");
    EXPECT_THAT(formation->MasterSkillTemplateIDList(), ElementsAre(103, 101));
    // No line-up has index 0, so the current power is 0. The greatest is that of index 1: 1000 *
    // (1 + 1) = 2000.
    EXPECT_EQ(std::tuple(Store().FormationFight, Store().GetMaxFormationFightValue()), std::tuple(0, 2000));
    EXPECT_THAT(Store().FormationLevelableList(), ElementsAre(formation->currFormationBuff));
    EXPECT_THAT(Store().GetFormationBuffNotUsed({}), ElementsAre(Store().GetFormationBuff("b2")));
}

TEST_F(FormationTest, LordSkillsKeepTheOrderInWhichTheyWerePutIn) {
    // The last pair moves skill 1 from position 2 to position 0, where it replaces skill 2. Skill
    // 3 was put in before that, so the text is "3,1" and not the order of the positions.
    role->formations = {Army(0, {}, {{2, 1}, {0, 2}, {1, 3}, {0, 1}})};
    LogIn();
    EXPECT_EQ(Store().GetDefaultFormation()->FormateMasterSkillIDs(), "3,1");
}

TEST_F(FormationTest, APushChangesItInPlaceAndKeepsUnnamedSkills) {
    role->formations = {Army(0, {{1, "h1002"}, {4, "h1001"}}, {{0, 1}, {1, 2}})};
    LogIn();
    const auto formation = Store().GetDefaultFormation();
    Store().OnFormationChange.Add([&](auto, bool moved) { heard.push_back(moved ? "moved" : "same"); });

    // The same heroes in another order are no move, and a push without skills leaves the skills
    // alone.
    Store().UpdateFormation(Army(0, {{4, "h1001"}, {1, "h1002"}}));
    // Skill 1 goes from position 0 to 3 and must not remain in both. Skill 2 at position 1 is not
    // named and stays, while the pair for position 4 is not taken up.
    Store().UpdateFormation(Army(0, {{4, "h1001"}, {2, "h1002"}}, {{3, 1}, {4, 3}}));
    EXPECT_EQ(Heard(), "same|moved");
    EXPECT_FALSE(formation->GetFormationPos(1));
    EXPECT_THAT(formation->MasterSkillConfigs.Keys(), testing::UnorderedElementsAre(1, 3));
    EXPECT_EQ(formation->GetMasterSkillByPos(3)->ID, 1);
}

TEST_F(FormationTest, BuffPushesRaiseTheirEventsInOrder) {
    LogIn();
    Listen(Store().OnFormationBuffAdd, "add");
    Listen(Store().OnFormationBuffChanged, "change");
    Listen(Store().OnFormationBuffRemoved, "remove");
    Listen(Store().LuaOnFormationGot, "got");
    Listen(Store().LuaOnFormationChange, "last");
    const std::pair<int, const char*> pushes[] = {{1, "add|got FormationBuffView 1|last FormationBuffItem"},
                                                  {3, "got FormationBuffView 2|change|last FormationBuffItem"},
                                                  {2, "change|last FormationBuffItem"},
                                                  {0, "remove|last FormationBuffItem"},
                                                  {0, "last nil"}};
    // The number pushed is the new total, and the gain is the difference: from 1 to 3 gives "got
    // ... 2", from 3 to 2 no "got". At 0 the entry goes, so a second 0 finds nothing and scripts
    // hear nil.
    for (const auto& [num, expected] : pushes) {
        Store().FormationChange(MakeRef<FormationBuffView>(Buff("b", "wedge", 0, num)));
        EXPECT_EQ(Heard(), expected);
    }
}

TEST_F(FormationTest, WorksOutWhatABuffCosts) {
    const FormationBuffItem buff(MakeRef<FormationBuffView>(Buff("b", "wedge", 3)));
    // The last 30 is the exp that Buff writes into the text. The provideExp of 7 in the same text
    // has no part in the sum.
    EXPECT_EQ(buff.GetProvideExp(), 100 + 100 + 200 + 30);
    EXPECT_EQ(std::tuple(buff.GetNeedMoney(), buff.GetNextLvNeedExp(), buff.GetNextLvNeedMoney()),
              std::tuple(6, 400, 8));
    // At level 6 no further level is left, which must give zeros and not an exception.
    buff.info->level = 6;
    EXPECT_EQ(buff.GetNextLvNeedExp() + buff.GetNextLvNeedMoney(), 0);
    buff.info->level = 1;
    EXPECT_THROW(buff.GetNeedMoney(), OutOfRangeException);
}

TEST_F(FormationTest, TellsTheFieldFromTheReinforcements) {
    // Position 10 belongs to the reinforcements, and 7 is the last one here that fights. The pairs
    // are out of order on purpose, since the hero list has to come out by position: 4, 7, 10.
    role->formations = {Army(0, {{10, "h1003"}, {7, "h1002"}, {2, "stranger"}, {4, "h1001"}}), Army(1, {{5, "h1006"}})};
    LogIn();
    const auto army = Store().GetDefaultFormation();
    EXPECT_EQ(std::tuple(army->GetHeroPosNum(), army->TotalHeroNum(), army->ValidPosNum()), std::tuple(3, 4, 7));
    EXPECT_EQ(IdsOf(army->GetFormationHeroList()), "h1001 h1002 h1003");
    EXPECT_EQ(IdsOf(army->GetHelpHeros()), "h1003");
    EXPECT_EQ(IdsOf({army->GetLastFightHero()}), "h1002");
    EXPECT_FALSE(army->IsPosValid());
    EXPECT_TRUE(Store().GetFormationByIndex(1)->IsSoloHero());

    // Placing h1006 takes it out of the other line-up and puts it where "stranger" stood. The
    // second, identical call must not undo this.
    for (int twice = 0; twice < 2; ++twice) Store().UpdateHeroPos(army, "h1006", 2);
    EXPECT_TRUE(Store().GetFormationByIndex(1)->IsNoneHeros());
    army->RecordHeroInfo();
    // Keys follow the order of placing, so h1006 comes last although its position, 2, is the
    // lowest.
    EXPECT_THAT(army->HerosBeforeFight.Keys(), ElementsAre("h1003", "h1002", "h1001", "h1006"));
}

TEST_F(FormationTest, BuildsTheOwnLineUpInTwoWays) {
    role->sex = 1;
    role->headImg = "male001~jade";
    role->formations = {Army(0, {{0, "stranger"}}), Army(1, {{9, "h1006"}, {5, "h1003"}, {3, "h1001"}, {0, "h1002"}})};
    LogIn();
    const auto mine = FormationDetail::GenerateMyDetailInfo(Store().GetFormationByIndex(1));
    // The head image is split at the tilde into head and frame. The power of 1000 is that of index
    // 0, although the detail is built from index 1, which has 2000.
    EXPECT_EQ(std::tuple(mine->roleHead, mine->roleHeadFrame, mine->roleSex, mine->roleFightVal),
              std::tuple("male001", "jade", 1, 1000));
    EXPECT_EQ(IdsOf(mine->formationHeroList()), "h1003 h1001 h1002");
    EXPECT_THAT(mine->GetSoloHeroIDs(), ElementsAre(1001));
    // A hero at position 9 is missing from the list above but can still be found by its template.
    EXPECT_EQ(IdsOf({mine->GetSoloHero(), mine->GetSoloHeroByID(1006)}), "h1001 h1006");

    const auto faulty = Store().GetDefaultFormation();
    EXPECT_THAT(test::ErrorOf([&] { FormationDetail::GenerateMyDetailInfo(faulty); }), HasSubstr("stranger"));
    // The same faulty line-up that throws above gives a blank detail here: no heroes, and sex 0
    // although the role has 1.
    const auto forGuild = Store().GetMyFormationDetail(faulty);
    EXPECT_EQ(std::tuple(forGuild->heros.Count(), forGuild->roleSex), std::tuple(0, 0));
}

TEST_F(FormationTest, BuildsAnOpponentFromTheServersRecord) {
    const auto view = MakeRef<protocol::PvpOpponentFormationView>();
    view->view = Army(2, {{4, "h1006"}, {5, "h4242"}}, {{0, 1}});
    view->heros = {HeroView(1006), HeroView(4242)};
    view->heros[0]->skills = PairsOf({{100603, 4}});
    // A head without a tilde leaves the frame empty, and the power is the record's own: 1000 * (2
    // + 1) = 3000.
    const auto rival = FormationDetail::FromPvpOpponentFormationView(view, "r2", "Cao Cao", "male002", 3, 1, 30);
    EXPECT_EQ(std::tuple(rival->roleHead, rival->roleHeadFrame, rival->roleFightVal), std::tuple("male002", "", 3000));
    EXPECT_TRUE(rival->formation->MasterSkillConfigs.empty());
    // The level comes from the hero in the record, not from the player's own h1006, which was
    // given no skills.
    EXPECT_EQ(rival->GetSoloHero()->heroSkillLevels.Get(100603), 4);
    EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("lack the hero 4242")));
    log.Clear();
    EXPECT_EQ(IdsOf(rival->heroList()) + IdsOf(rival->formationHeroList()), "h1006h1006");
}

TEST_F(FormationTest, ScriptsGetTheBuffListItselfUnlessTheyExcludeSome) {
    StartLua();
    role->items = {Buff("b1", "wedge", 1), Buff("b2", "wedge", 1)};
    role->formations = {Army(0, {{4, "h1001"}})};
    LogIn();
    // With ids to exclude, the script gets a list of its own, and clearing it changes nothing
    // here. With nil it gets the store's list, so RemoveAt(0) really takes b1 out and leaves b2.
    EXPECT_EQ(Lua(R"(local store = GameDataManager.Instance.formationData
                     store:GetFormationBuffList({'b2'}):Clear()
                     store:GetFormationBuffList(nil):RemoveAt(0)
                     return store:GetDefaultFormation().PosInfo[4].heroId)")
                  .Text(),
              "h1001");
    EXPECT_THAT(Store().FormationBuffList, ElementsAre(Store().GetFormationBuff("b2")));
}

}  // namespace
}  // namespace tarvex::data
