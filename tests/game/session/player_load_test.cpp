/*
 * Loads a player over the RPC session and checks that the client's stores, scripts and event
 * listeners hold what the server sent. Tests on Player start from a load made in SetUp; those on
 * NewPlayer load for themselves. A test then uses Probe to have the server send something else or
 * push a change, calls LoadPlayer for a fresh load or LogIn for a reconnection, and reads the
 * result from the singletons behind Game() and CurrentRole(). A fresh load and a reconnection
 * differ in what survives them, so several tests run both.
 */
#include "app/sdk/notice_manager.h"
#include "core/util/clock.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/formation/formation_data.h"
#include "game/data/items/equip_data.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/session/services/role_session.h"
#include "platform/engine/services/preferences.h"
#include "support/data/tables_test.h"
#include "support/rpc/player_test.h"

namespace tarvex::rpc {

namespace {

using namespace protocol;
using data::CurrentRole;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr auto kSimple = data::Constants::PvEDifficultyType::SIMPLE;

data::GameDataManager& Game() {
    return data::GameDataManager::Instance();
}

class Player : public test::PlayerTest {
protected:
    // A fatal failure here makes googletest skip the test body, so the tests can use the stores
    // without checking first that the load succeeded.
    void SetUp() override { ASSERT_THAT(LoadPlayer(), IsEmpty()) << log.Text(); }

    // Has the server push one item. The number is the new total, not a gain: 7 followed by 8
    // leaves 8, and 0 removes the item. The text carries the details of equipment and formation
    // buffs as a Lua table; plain items have none.
    void PushItem(std::string id, ItemType type, std::string templateId, int num, std::string text = {}) {
        Probe("pushItem", id, type, templateId, num, text);
    }
};

TEST_F(Player, IsLoadedWithAllThatTheyOwn) {
    EXPECT_EQ(session.state(), GameSession::State::Loaded);
    EXPECT_EQ(CurrentRole().roleView->name, "Liu Bei");
    EXPECT_EQ(CurrentRole().heroList.size(), 5u);
    EXPECT_EQ(Game().itemData->GetItemNum("exp1"), 12);
    EXPECT_EQ(Game().equipData->items.size(), 6u);
    EXPECT_EQ(Game().equipData->GetItemById("e1")->heroID, 1001);
    EXPECT_EQ(CurrentRole().GetHeroByID("h1001")->soul->itemView->num, 14);

    const auto army = Game().formationData->GetDefaultFormation();
    EXPECT_EQ(army->GetFormationPos(4)->heroId, "h1001");
    EXPECT_EQ(army->currFormationBuff->info->templateId, "wedge");
    EXPECT_EQ(army->FormateMasterSkillIDs(), "1");
    EXPECT_EQ(Game().pveData->GetStar(kSimple, 102), 2);
    EXPECT_EQ(Game().pveData->GetCurrStage(kSimple)->ID, 103);

    EXPECT_TRUE(Game().storySceneConfig);
    // In Lua nil == false is false, so this holds only if the field was really set to false and
    // not if it is merely absent.
    EXPECT_EQ(Lua("return DataManager.extendData.isCharge == false").ToString(), Value(true).ToString());
}

TEST_F(Player, IsLoadedAgainAfterAReconnectionIntoTheSameCampaign) {
    // Holding the old stores keeps their addresses in use, so a new store cannot pass for the old
    // one when the pointers are compared below.
    const auto campaign = Game().pveData;
    const auto bag = Game().itemData;
    const std::string token = session.token;
    // As if one hero had changed and another had joined while the connection was down.
    const auto guanYu = CurrentRole().GetHeroByID("h1001");
    // The true level is kept while the hero drops to 1. That it exceeds 1 is checked below, for
    // otherwise the reload would have nothing to restore.
    const int level = std::exchange(guanYu->heroView->level, 1);
    // The index entry goes first because its key is read from the last hero in the list. Both must
    // go, or the hero would be only half missing.
    CurrentRole().heroIndexMap.Remove(CurrentRole().heroList.back()->heroView->id);
    CurrentRole().heroList.pop_back();
    Probe("winStages", 103, 4);
    Lua("DataManager.extendData.isCharge, DataManager.extendData.note = true, 'mine'");
    Game().equipData->equipClickIndex = 3;
    LogIn();
    EXPECT_EQ(session.state(), GameSession::State::Loaded);
    EXPECT_NE(session.token, token);
    // The campaign object survives the reconnection and is brought up to date in place, so whoever
    // holds it sees the 4 stars. The item store, by contrast, is replaced.
    EXPECT_EQ(Game().pveData, campaign);
    EXPECT_EQ(campaign->GetStar(kSimple, 103), 4);
    EXPECT_NE(Game().itemData, bag);
    EXPECT_EQ(CurrentRole().heroList.size(), 5u);
    // The hero is refreshed in the same object too, so references taken before the cut stay valid.
    EXPECT_EQ(CurrentRole().GetHeroByID("h1001"), guanYu);
    EXPECT_EQ(guanYu->heroView->level, level);
    EXPECT_GT(level, 1);
    // The server's own key is reset to false, while the key that only the script had set survives;
    // joined, they read "falsemine".
    EXPECT_EQ(Lua("return tostring(DataManager.extendData.isCharge) .. DataManager.extendData.note"), "falsemine");
    EXPECT_EQ(Game().equipData->equipClickIndex, 3);
}

TEST_F(Player, ScriptDataIsNeverRunAndTheClockIsTheServers) {
    // The server may write the year first, or the month first with a twelve-hour clock: 5 PM must
    // become 17, and 12:39 AM must become 00 rather than 12.
    const std::pair<const char*, const char*> times[] = {{"2031/05/06 07:08:09", "2031-05-06 07"},
                                                         {"12/13/2026 5:39:08 PM", "2026-12-13 17"},
                                                         {"1/2/2027 12:39:08 AM", "2027-01-02 00"}};
    for (const auto& [sent, read] : times) {
        // If this text were run as Lua, the call inside the table would set the global Ran.
        Probe("setLoginTexts", "{x = (function() Ran = true end)()}", sent);
        EXPECT_THAT(LoadPlayer(), IsEmpty());
        EXPECT_EQ(Game().serverTime().ToString("yyyy-MM-dd HH"), read);
    }
    EXPECT_TRUE(Lua("return Ran").IsNull());
    // A text that holds more than plain data is refused as a whole, so no table is left, not even
    // an empty one.
    EXPECT_TRUE(Lua("return DataManager.extendData").IsNull());
    log.Clear();
}

TEST_F(Player, AReplyThatCannotBeTakenInEndsTheLoginWithAMessage) {
    Probe("setLoginTexts", "{}", "noon");
    EXPECT_THAT(LoadPlayer(), ElementsAre(HasSubstr("noon")));
    EXPECT_EQ(session.state(), GameSession::State::Loading);
    // SetUp had already loaded a campaign, so this also shows that a failed login does not leave
    // the earlier one in place.
    EXPECT_FALSE(Game().pveData);
    log.Clear();
}

TEST_F(Player, AMissingRoleEndsTheLoginWithAMessage) {
    Probe("hideRole");
    EXPECT_THAT(LoadPlayer(), ElementsAre("The server sent no role"));
    EXPECT_EQ(session.state(), GameSession::State::Loading);
    log.Clear();
}

TEST_F(Player, AMissingTableEndsTheLoginWithItsName) {
    // Each is read before the one that went before it, so it is the first that the login misses.
    for (const std::string table : {"yuanfen", "equipment", "HeroMonster"}) {
        // The drops add up: in the third round all three tables are gone, yet only HeroMonster is
        // named, because the login ends at the first table it misses.
        test::RunSql(folder.Path("config.db"), "drop table " + table);
        // Tables that were already read must be let go, or the next load would not notice that one
        // is gone from the database.
        data::GameConfigManager::Instance().Dispose();
        EXPECT_THAT(LoadPlayer(), ElementsAre(HasSubstr("no such table: " + table)));
        EXPECT_EQ(session.state(), GameSession::State::Loading);
    }
    EXPECT_FALSE(Game().pveData);
    log.Clear();
}

TEST_F(Player, SeesTheNewFormationsIfTheEditorWasOpenDuringAReconnection) {
    // Notes which formation store was current at the moment the view was shown again. Had it been
    // shown before the stores were replaced, this would be the old one.
    struct Editor : test::RecordingHost {
        bool DisposeFormation3D() override { return true; }
        void ShowFormation3D() override { shown = Game().formationData; }

        Ref<data::FormationData> shown;
    };
    const auto editor = MakeRef<Editor>();
    SessionHost::Install(editor);
    // The case that shows the editor has to come last, since nothing resets the noted store
    // between rounds. It takes both the formation screen and tab 1.
    for (const auto& [screen, tab, isShown] :
         {std::tuple{"StateMainMenu", 1, false}, {"StateZhenfa", 2, false}, {"StateZhenfa", 1, true}}) {
        editor->screen = screen;
        Game().formationData->CurrTabIndex = tab;
        LogIn();
        EXPECT_EQ(editor->shown, isShown ? Game().formationData : nullptr) << screen << tab;
    }
}

TEST_F(Player, DoesNotGetAnotherRolesNotifications) {
    auto& notices = app::NoticeManager::Instance();
    notices.add("meal", "", "", Clock::Now(), {});
    LoadPlayer();
    EXPECT_TRUE(notices.notifications.Find("meal"));
    // Changing the remembered role makes the same player look like a different one at the next
    // load, so the notifications count as somebody else's.
    engine::Preferences::SetString("LastRole", "somebody");
    LoadPlayer();
    EXPECT_FALSE(notices.notifications.Find("meal"));
}

TEST_F(Player, FollowsPushedPropertiesHeroesAndFormations) {
    std::vector<std::string> events;
    CurrentRole().OnGoldChange.Add([&] { events.push_back("gold"); });
    CurrentRole().OnHeroChange.Add([&] { events.push_back("hero"); });
    Game().formationData->OnFormationChange.Add([&](auto, bool moved) { events.push_back(moved ? "moved" : "same"); });
    // Taken before the pushes and read after them, so the push has to change this very object.
    const auto army = Game().formationData->GetDefaultFormation();

    Probe("pushProperty", "gold", 77);
    Probe("pushHero", int16_t{11});
    Probe("pushFormation", uint8_t{2});
    // The same formation once more: listeners are still called, but told that nobody moved.
    Probe("pushFormation", uint8_t{2});

    EXPECT_THAT(events, ElementsAre("gold", "hero", "moved", "same"));
    EXPECT_EQ(CurrentRole().roleView->jinbi, 77);
    EXPECT_EQ(CurrentRole().GetHeroByID("h1001")->heroView->level, 11);
    EXPECT_EQ(army->GetFormationPos(2)->heroId, "h1002");
    EXPECT_FALSE(army->GetFormationPos(1));
}

TEST_F(Player, PushedItemsReachTheStoreOfTheirKind) {
    std::vector<std::string> events;
    Game().itemData->itemChanged.Add([&](auto) { events.push_back("item"); });
    Game().equipData->OnEquipChange.Add([&](auto, const auto& id, int) { events.push_back(id); });
    Game().formationData->OnFormationBuffAdd.Add([&](auto) { events.push_back("buff"); });

    // A total of 0 takes the item away, and that counts as a change which listeners hear of.
    PushItem("i1", ItemType::DefaultItemType, "med1", 0);
    PushItem("e9", ItemType::EquipItemType, "red_hare", 1,
             "{type=6,level=4,star=0,starExp=0,battlePower=1,growableProperties={},properties={}}");
    PushItem("b9", ItemType::FormationBuffItemType, "wedge", 1, "{level=2,exp=0,provideExp=0}");

    EXPECT_THAT(events, ElementsAre("item", "e9", "buff"));
    EXPECT_EQ(Game().itemData->GetItemNum("med1"), 0);
    EXPECT_EQ(Game().equipData->GetItemById("e9")->equipView->level, 4);
    EXPECT_EQ(Game().formationData->GetFormationBuff("b9")->info->level, 2);
    EXPECT_FALSE(CurrentRole().items.Find("i1"));
    EXPECT_TRUE(CurrentRole().items.Find("e9"));

    // A removal needs no details, so the text stays empty.
    PushItem("e9", ItemType::EquipItemType, "red_hare", 0);
    PushItem("b9", ItemType::FormationBuffItemType, "wedge", 0);
    EXPECT_FALSE(Game().equipData->GetItemById("e9") || Game().formationData->GetFormationBuff("b9"));
}

TEST_F(Player, ScriptsThatSubscribeAtEachLoadHearOfEachGainOnce) {
    // InitSession runs at each load and subscribes again. If the second load kept the first one's
    // listeners, each push would add its name twice. Without the call to progress the load would
    // not finish.
    Lua(R"(Heard = ''
           function Listener.InitSession(_, progress)
               local player = GameDataManager.Instance
               for name, event in pairs{item = player.itemData.LuaOnItemChange, piece = player.equipData.LuaOnEquipGot,
                                        buff = player.formationData.LuaOnFormationGot} do
                   event:Add(function() Heard = Heard .. name .. ' ' end)
               end
               progress(1, '')
           end)");
    LoadPlayer();
    LogIn();
    PushItem("new", ItemType::DefaultItemType, "med1", 7);
    PushItem("e9", ItemType::EquipItemType, "red_hare", 1,
             "{type=6,level=4,star=0,starExp=0,battlePower=1,growableProperties={},properties={}}");
    PushItem("b9", ItemType::FormationBuffItemType, "wedge", 1, "{level=2,exp=0,provideExp=0}");
    EXPECT_EQ(Lua("return Heard").ToString(), "item piece buff ");
}

TEST_F(Player, AReconnectionTakesWhatTheServerHasRemovedFromTheScriptsData) {
    Lua("DataManager.extendData.note = 'mine'");
    // The new text has gift but no isCharge. A key that the server no longer sends becomes nil,
    // while the script's own note stays, which gives "nil", "mine" and "1".
    Probe("setLoginTexts", "{gift = 1}", "2031-05-06 07:08:09");
    LogIn();
    EXPECT_EQ(Lua("local data = DataManager.extendData return tostring(data.isCharge) .. data.note .. data.gift"),
              "nilmine1");
}

TEST_F(Player, HearsOnceOfADayThatBeganWithoutAConnection) {
    int days = 0;
    session.OnNewDay.Add([&] { ++days; });
    // Logs in on the given date and returns how many new days were announced, setting the count
    // back to 0 for the next round.
    const auto loadOn = [&](const char* date, bool isReconnection) {
        Probe("setLoginTexts", "{}", std::string(date) + " 12:00:00");
        isReconnection ? LogIn() : void(LoadPlayer());
        // The announcement may come a frame after the login, so it gets time to arrive, and to
        // arrive twice if it wrongly would.
        RunFrames(2);
        return std::exchange(days, 0);
    };
    EXPECT_EQ(loadOn("2031-05-06", false), 0) << "All that a login brings is today's";
    EXPECT_EQ(loadOn("2031-05-06", true), 0);
    EXPECT_EQ(loadOn("2031-05-07", true), 1);
}

TEST_F(Player, ItemsPushedDuringTheLoginAreInTheStoreOnceItIsMade) {
    // Without a store, the client is as it is early in a login, when pushes can already arrive.
    Game().itemData = nullptr;
    PushItem("i1", ItemType::DefaultItemType, "med1", 0);
    PushItem("i9", ItemType::DefaultItemType, "med1", 7);
    PushItem("i9", ItemType::DefaultItemType, "med1", 8);
    Game().itemData = MakeRef<data::ItemData>();
    Game().itemData->LoadConfig();
    // The store takes over only what is still owned: i1 ended at 0 and is absent, and i9 counts 8,
    // its last total, not 15.
    EXPECT_FALSE(Game().itemData->GetItemById("i1"));
    EXPECT_EQ(Game().itemData->GetItemNum("med1"), 8);
}

TEST_F(Player, HasWhatIsPushedBetweenTheRecordAndTheEndOfTheLogin) {
    Probe("pushDuringLogins");
    // The record read at the start of a login can be older than a push that comes before its end.
    // The pushed values have to win in both kinds of login.
    for (const bool isReconnection : {true, false}) {
        SCOPED_TRACE(isReconnection);
        isReconnection ? LogIn() : void(LoadPlayer());
        EXPECT_EQ(CurrentRole().roleView->jinbi, 77);
        EXPECT_EQ(CurrentRole().GetHeroByID("h1001")->heroView->level, 11);
        EXPECT_EQ(Game().formationData->GetDefaultFormation()->GetFormationPos(2)->heroId, "h1002");
    }
}

TEST_F(Player, TheOtherPushesReachThoseWhoShowThem) {
    std::vector<std::string> events;
    Game().OnGuildCopyChange.Add([&](auto who) { events.push_back(who->roleName + "/" + who->icon); });
    CurrentRole().showRankList.Add([&](auto list) { events.push_back(list->LoadingRank[0]->showThing); });
    Lua("Shown = '' function ShowAchieveComplete(id) Shown = Shown .. id end");

    // One call makes the server send all the remaining kinds of push, and each is then looked for
    // where it is shown.
    Probe("pushTheRest");

    EXPECT_THAT(events, ElementsAre("Cao Cao/male002", "First"));
    EXPECT_EQ(Game().factionTip, "The guild calls");
    EXPECT_EQ(Lua("return Shown .. DataManager.extendData.extraHeadImage[1]").ToString(), "352");
    ASSERT_EQ(host->redDots.size(), 1u);
    EXPECT_EQ(host->redDots[0]->menu, MajorMenu::MailMenu);
}

// A player whose role has no name yet. It has no SetUp that loads, so its tests call LoadPlayer
// themselves.
struct NewPlayer : test::PlayerTest {
    NewPlayer() : PlayerTest(true) {}
};

TEST_F(NewPlayer, ChoosesANameThatTheServerKeeps) {
    LoadPlayer();
    EXPECT_EQ(CurrentRole().roleView->name, "");
    EXPECT_THAT(CurrentRole().roleView->completedGuides, IsEmpty());

    std::vector<std::string> heads;
    // This name is taken: the player gets a toast and the callback is not called, which is why
    // only one head arrives below.
    RoleSession::SetName("Cao Cao", 1, "", [&](const std::string& head) { heads.push_back(head); });
    RoleSession::RandomName(0, [&](const Ref<Property>& name) {
        RoleSession::SetName(name->code, 0, "", [&](const std::string& head) { heads.push_back(head); });
    });
    RoleSession::completeGuide(1, [] {});
    RoleSession::GetSalary([] {});
    // The calls are answered later, and the second SetName is sent only from within the reply to
    // RandomName, so nothing can be checked before this.
    Settle();
    EXPECT_THAT(host->toasts, ElementsAre("That name is taken."));
    EXPECT_THAT(heads, ElementsAre("female001"));
    EXPECT_EQ(CurrentRole().roleView->yuanbao, 320);

    // Loading again shows that the name and the finished guide are in the server's record, and not
    // just in the client's copy.
    LoadPlayer();
    EXPECT_EQ(CurrentRole().roleView->name, "Lady Sun");
    EXPECT_THAT(CurrentRole().roleView->completedGuides, ElementsAre(1));
    log.Clear();
}

}  // namespace

}  // namespace tarvex::rpc
