/*
 * Checks the role and the player data around it: script values, the server's clock, reports to the
 * channel, heroes, modules and skill points. Single values and whole heroes arrive as pushes,
 * which write into the role record and then raise events for the client and the scripts. The order
 * of those events and of the requests to the screens is part of what is checked. Other cases send
 * pushes before or between the loads of a login, when stores may not exist yet, and expect heroes
 * and equipment to find each other afterwards.
 */
#include "app/sdk/sdk_records.h"
#include "core/util/clock.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/role_tables.h"
#include "player_fixture.h"

namespace tarvex::data {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using enum protocol::EquipType;

class RoleTest : public test::PlayerDataTest {
protected:
    void Push(const std::string& code, int value) {
        Role().rolePropertyChange(MakeRef<protocol::Property>(code, value));
    }

    // The server's id stays 3 while the number shown varies, so the two cannot be confused in a
    // result.
    void ChooseServer(int showId) { chosenServer = {3, "Red Cliffs", showId}; }
};

TEST_F(RoleTest, KeepsScriptValuesInATreeUntilTheLogout) {
    Listen(Player().OnUserDataChanged, "changed");
    Player().SetUserData("a.b.c", 1);
    // A null is a value too: the key exists afterwards, but nothing can lie below it.
    Player().SetUserData("a.none", nullptr);
    EXPECT_EQ(Player().GetUserData("a.b.c"), Value(1));
    for (const char* key : {"a", "a.b", "a.none"}) EXPECT_TRUE(Player().HasUserData(key)) << key;
    for (const char* key : {"x.b", "a.b.c.d", "a.none.d", ""}) EXPECT_FALSE(Player().HasUserData(key)) << key;

    // "a.b.c" holds a number and cannot become a node. The value must survive the attempt, and no
    // change is announced, so just the first two calls are heard.
    Player().SetUserData("a.b.c.d", 2);
    EXPECT_THAT(log.Errors(), ElementsAre("\"a.b.c\" is not a node!"));
    log.Clear();
    EXPECT_EQ(Player().GetUserData("a.b.c"), Value(1));
    EXPECT_EQ(Heard(), "changed|changed");

    LogIn();
    Player().factionTip = "kept";
    // Ends the session: script values and stores go, while the faction tip outlasts it.
    Player().Dispose();
    EXPECT_FALSE(Player().HasUserData("a") || Player().roleData || Player().formationData);
    EXPECT_EQ(Player().factionTip, "kept");
}

TEST_F(RoleTest, TheServersClockRunsOnWithTheDevices) {
    // Has to exist before the server time is set, so that the time is measured against this clock.
    // Then 7:08:09 and 61 seconds make 7:09:10.
    ManualClock clock;
    Player().SetServerTime(DateTime(2021, 5, 6, 7, 8, 9));
    clock.Advance(std::chrono::seconds(61));
    EXPECT_EQ(Player().serverTime(), DateTime(2021, 5, 6, 7, 9, 10));
}

TEST_F(RoleTest, ReportsToTheChannelOnlyWithARoleAndAServer) {
    role->vip = 2;
    LoadRole();
    // The role is loaded but no server is chosen, which gives null and an error.
    EXPECT_FALSE(Player().GenerateUserExtraData());
    EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("generate extra failed.")));
    log.Clear();

    ChooseServer(7);
    // The number shown is padded to two digits. The payment below carries the id, 3, instead.
    EXPECT_EQ(Player().GenerateUserExtraData()->serverName, "07: Red Cliffs");
    const auto pay = Player().GeneratePayParams("p", "Ingots", 6, 1, "order", "60 Ingots");
    EXPECT_EQ(std::tie(*pay->serverId, *pay->vip, *pay->extension, *pay->productFullName),
              std::tuple("3", "2", "order", "60 Ingots"));
}

TEST_F(RoleTest, EachValuePushHasItsEffectsInOrder) {
    role->vit = 5;
    role->formations = {Army(0, {})};
    LogIn();
    ChooseServer(1);
    Listen(Role().LuaOnRoleChangeFirst, "first");
    Listen(Role().LuaOnRoleChange, "last");
    Listen(Role().OnGoldChange, "gold");
    Listen(Role().OnRoleLevelChange, "level");
    Listen(Role().OnRoleVIPChange, "vip");
    const struct {
        const char* code;
        int value;
        const char* heard;
    } pushes[] = {
        {"gold", 70, "first gold 70|gold|last gold 70"},
        {"role_lv", 12, "first role_lv 12|level|guide 10 12|modules|last role_lv 12"},
        {"vip_lv", 1, "first vip_lv 1|vip|guide -1 1|last vip_lv 1"},
        {"vit", 8, "first vit 8|tip Stamina +3|last vit 8"},
        {"vit", 2, "first vit 2|last vit 2"},
        {"combatPower", 1000, "first combatPower 1000"},
        {"combatPower", 900, "first combatPower 900|3D|tip Combat power -100|last combatPower 900"},
    };
    for (const auto& push : pushes) {
        Push(push.code, push.value);
        EXPECT_EQ(Heard(), push.heard);
    }
    EXPECT_EQ(std::tuple(role->jinbi, role->level, role->levelupExp, role->vit), std::tuple(70, 12, 600, 2));
    EXPECT_EQ(Player().formationData->FormationFight, 900);

    // On this screen a gain in stamina is not shown, though both events are still raised.
    currentScreen = "StatePillageList";
    Push("vit", 9);
    EXPECT_EQ(Heard(), "first vit 9|last vit 9");
}

TEST_F(RoleTest, AScriptThatTakesAnEventSilencesOnlyOtherScripts) {
    StartLua();
    LogIn();
    Lua("role, heard = GameDataManager.Instance.roleData, ''");
    Listen(Role().OnGoldChange, "client");
    const struct {
        const char* script;
        // The text grows from step to step. Assigning replaces the script's earlier function, so
        // the second push adds just "b". Add puts "c" beside it, which adds "bc". Assigning nil
        // removes both, and the text stays as it was.
        const char* heard;
    } steps[] = {
        {"role.OnGoldChange = function() heard = heard .. 'a' end", "a"},
        {"role.OnGoldChange = function() heard = heard .. 'b' end", "ab"},
        {"role.OnGoldChange:Add(function() heard = heard .. 'c' end)", "abbc"},
        {"role.OnGoldChange = nil", "abbc"},
    };
    for (const auto& step : steps) {
        Lua(step.script);
        Push("gold", 70);
        EXPECT_EQ(Lua("return heard").Text(), step.heard) << step.script;
        // The client's own listener is heard once after every step, whatever the script did to the
        // event.
        EXPECT_EQ(Heard(), "client") << step.script;
    }
}

TEST_F(RoleTest, PushesReachTheScriptsAsDataAndAreNeverRun) {
    StartLua();
    LoadRole();
    // Both screens share one function and are told apart by self.name, which shows that each is
    // called with itself as the first argument.
    Lua(R"(role = GameDataManager.Instance.roleData
           calls = ''
           DataManager = {OnRoleChange = function(code, value) got = value end}
           TabChargeUI = {name = 'tab', OnBuyFund = function(self) calls = calls .. self.name end}
           EventsFoudationUI = {name = '+fund', OnBuyFund = TabChargeUI.OnBuyFund})");
    Push("firstCharge", 2);
    Push("hero_exp", 44);
    // The value 2 sets isCharge for the scripts but leaves this field alone.
    EXPECT_FALSE(role->hasFirstCharge);
    EXPECT_EQ(Lua("return calls .. got .. tostring(DataManager.extendData.isCharge)").Text(), "tab+fund44true");

    // A reference to the table's own list, so it shows each later push without being fetched
    // again.
    const auto& heads = GameConfigManager::Instance().roleConfig->roleExtHeadConfig;
    Role().strPropertyChange("headimage", "{'a', 'b'}");
    Role().strPropertyChange("title", "{name = 'Duke'}");
    EXPECT_THAT(heads, ElementsAre("a", "b"));
    EXPECT_EQ(Lua("return role.extendData.extraHeadImage[2] .. got.name").Text(), "bDuke");

    // Text that is not plain data is reported and not run; running it would end the test program.
    // The extra heads from the push before must not remain, neither in the table nor for the
    // scripts.
    Role().strPropertyChange("headimage", "os.exit()");
    EXPECT_TRUE(heads.empty());
    EXPECT_TRUE(Lua("return role.extendData.extraHeadImage").IsNull());
    EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("os.exit()")));
    log.Clear();
}

TEST_F(RoleTest, PushesDuringTheLoginWaitOrDoWithoutTheStores) {
    role->heroList = {HeroView(1001), HeroView(4242)};
    role->items = {Piece("e1", "iron_sword", EquipTypeWeapon)};
    // This object has no role record yet. LoadRole keeps it, and with it the heroes that are
    // waiting.
    Player().roleData = MakeRef<RoleData>();
    Push("gold", 1);
    for (const int16_t level : {20, 21}) {
        const auto view = HeroView(1002);
        view->level = level;
        Role().heroChange(view);
    }
    LoadRole();
    // The value pushed early is gone, as the record that came with the login counts.
    EXPECT_EQ(role->jinbi, 0);
    // Of the two heroes in the record, 4242 is left out with an error. Hero 1002 comes from the
    // waiting pushes, and the later one, with level 21, wins.
    EXPECT_EQ(Role().heroList.size(), 2u);
    EXPECT_EQ(Hero(1002).heroView->level, 21);
    EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("4242")));
    log.Clear();

    // Neither the line-ups nor the equipment are loaded yet, so both pushes have to do without
    // those stores. The login then joins piece and hero.
    Push("combatPower", 5);
    role->heroList = {HeroView(1001, {"e1"})};
    Role().heroChange(role->heroList[0]);
    LogIn();
    EXPECT_EQ(Hero(1001).equips[4]->heroID, 1001);
}

TEST_F(RoleTest, AHeroPushAddsOrChanges) {
    // A hero who is not open in the table can still be added by a push.
    Sql("UPDATE hero SET IsOpen = 0, AwakenIcon = 'awake' WHERE ID = 1002");
    role->items = {Stack("i1", "s1002", 3)};
    LogIn();
    Listen(Role().OnHeroAdd, "add");
    Listen(Role().OnHeroChange, "change");
    Listen(Role().LuaOnHeroChange, "lua");
    // Reads the hero during the event: whoever listens here has to find the state from before the
    // push.
    Role().OnCurrentHeroChangeFront.Add([&](auto) { heard.push_back(Hero(1002).IsAwaken() ? "too late" : "front"); });

    Role().heroChange(HeroView(1002));
    // A new hero raises neither the front event nor the change events.
    EXPECT_EQ(Heard(), "add");
    // The stones were in the bag before the hero came, so adding him has to look them up.
    EXPECT_EQ(Hero(1002).soul->itemView->num, 3);

    const auto awakened = HeroView(1002);
    awakened->awakenState = 2;
    Role().heroChange(awakened);
    EXPECT_EQ(Heard(), "front|change|lua HeroData");
    EXPECT_EQ(Hero(1002).heroConfig->icon, "awake");
}

TEST_F(RoleTest, AnAwakenedHeroWithoutALookOfHisOwnKeepsTheUsualOne) {
    const auto view = HeroView(1001);
    view->awakenState = 2;
    role->heroList = {view};
    LoadRole();
    // The table has no awakened icon for him, so the usual one and the usual template must remain.
    EXPECT_EQ(Hero(1001).heroConfig->icon, "guanyu");
    EXPECT_EQ(Hero(1001).TemplateID(), 1001);
    EXPECT_EQ(TarvexUnitDimic::OfHero(Hero(1001), 0)->TemplateID(), 1001);
}

TEST_F(RoleTest, EquipmentFollowsTheHeroPushesInAnyOrder) {
    role->heroList = {HeroView(1001, {"sword", "helm"}), HeroView(1002, {"", ""})};
    role->items = {Piece("sword", "iron_sword", EquipTypeWeapon), Piece("helm", "tiger_helm", EquipTypeHead)};
    LogIn();
    const auto sword = Player().equipData->GetItemById("sword");

    // The sword is with hero 1002 before hero 1001 gives it up. The second push must clear the
    // slot of 1001 but not the owner in the piece, which is 1002 by then.
    Role().heroChange(HeroView(1002, {"sword", ""}));
    Role().heroChange(HeroView(1001, {"", "helm"}));
    EXPECT_EQ(sword->heroID, 1002);
    EXPECT_EQ(Hero(1002).equips[4], sword);
    EXPECT_FALSE(Hero(1001).equips[4]);
    EXPECT_EQ(Hero(1001).equips[0]->heroID, 1001);

    // Now the owner himself gives it up, and nobody has it: the owner becomes 0.
    Role().heroChange(HeroView(1002, {"", ""}));
    EXPECT_EQ(sword->heroID, 0);
}

TEST_F(RoleTest, APieceAndItsWearerMayBePushedInEitherOrder) {
    role->heroList = {HeroView(1001)};
    role->items = {Piece("helm", "tiger_helm", EquipTypeHead)};
    LogIn();
    // The hero names a sword that the store does not have yet. The id must be remembered until the
    // piece arrives and fills slot 4.
    Role().heroChange(HeroView(1001, {"sword", ""}));
    Player().equipData->EquipChange(MakeRef<EquipView>(*Piece("sword", "iron_sword", EquipTypeWeapon)));
    EXPECT_EQ(Hero(1001).equips[4], Player().equipData->GetItemById("sword"));

    // The other way round: the piece is in the store and its wearer is new.
    Role().heroChange(HeroView(1002, {"helm", ""}));
    EXPECT_EQ(Hero(1002).equips[0], Player().equipData->GetItemById("helm"));
    EXPECT_EQ(Hero(1002).equips[0]->heroID, 1002);
}

TEST_F(RoleTest, AnswersFromTheRoleTables) {
    role->rank = 2;
    LoadRole();
    EXPECT_EQ(std::tuple(Role().getRankName(), Role().getRankMoney()), std::tuple("Captain", 40));
    const auto opened = Role().GetOpenedModules(8, 20);
    ASSERT_EQ(opened.size(), 1u);
    EXPECT_EQ(opened[0]->ID, "arena");
    // The hero limit is twice the role's level but at least 20: level 9 gives 20 and not 18.
    // Whether levels rise by themselves does not simply follow the level, as 40 says no between
    // two that say yes.
    const std::tuple<int16_t, int, bool> cases[] = {{9, 20, true}, {10, 20, true}, {40, 80, false}, {60, 120, true}};
    for (const auto& [level, maxHeroLevel, isAuto] : cases) {
        role->level = level;
        EXPECT_EQ(std::tuple(Role().GetMaxHeroLevel(), Role().IsAutoLevelUp()), std::tuple(maxHeroLevel, isAuto));
    }
    // Relies on the level 60 that the loop leaves behind.
    EXPECT_EQ(Role().GetLevelupNeedExp(), 3000);
    role->level = 61;
    EXPECT_EQ(Role().GetLevelupNeedExp(), 0) << "The table ends";
}

TEST_F(RoleTest, AModuleSwitchedOnWithTwoIsOpenButNeverAnnounced) {
    Sql("delete from gongneng; insert into gongneng (ID, stateName, isOpen, needLevel) values "
        "('a', 'Off', 0, 10), ('b', 'On', 1, 10), ('c', 'Quiet', 2, 10), ('d', 'Later', 1, 11)");
    LogIn();
    // The role has level 10. "Off" is hidden by its switch and "Later" by its need for level 11.
    for (const auto& [state, isHidden] : {std::pair{"Off", true}, {"On", false}, {"Quiet", false}, {"Later", true}}) {
        EXPECT_EQ(Role().GetModuleConfigByStateName(state)->notShowName(), isHidden) << state;
    }
    // The range includes its upper end, so "On" at level 10 is found. "Quiet" has the same level
    // and is open, but its 2 keeps it out.
    EXPECT_THAT(Role().GetOpenedModules(9, 10), ElementsAre(Role().GetModuleConfigByStateName("On")));
}

TEST_F(RoleTest, SkillPointsGrowBackUpToTheLimit) {
    LoadRole();
    Role().skillPointConfig = MakeRef<HeroSkillPointConfig>();
    Role().skillPointConfig->maxPoint = 10;
    Role().skillPointConfig->cdSeconds = 600;
    const struct {
        int reported;
        float elapsed;
        int points, secondsLeft;
    } cases[] = {{5, 50, 5, 50}, {5, 100, 6, 600}, {5, 1000, 7, 300}, {5, 9000, 10, 0}, {12, 50, 12, 0}};
    for (const auto& c : cases) {
        const auto view = MakeRef<protocol::HeroSkillPointView>();
        view->heroSkillPoint = c.reported;
        view->skillPointRemainSecond = 100;
        Role().InitSkillData(view);
        // Moves the last refresh into the past, which looks the same as waiting.
        Role().skillData->LastRefreshTime -= c.elapsed;
        Role().RefreshSkillData();
        EXPECT_EQ(Role().skillData->SkillPoint, c.points) << c.elapsed;
        // A second of tolerance, since real time passes between the calls.
        EXPECT_NEAR(Role().skillData->LeftTimeSecsNow, c.secondsLeft, 1) << c.elapsed;
    }
}

}  // namespace
}  // namespace tarvex::data
