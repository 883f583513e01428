/*
 * Plays the page of a single stage: its tries, stamina, sweeps, levies, enemies and drops, and the
 * popups that scripts share with it. Tests go there through the map, then press its buttons and
 * read its labels, or call `PvESession` directly to change the server's state without the page
 * knowing. Several cut the connection, make the server fail or close the page under a running
 * request, and check that it recovers. The tables come from `EnterGame`, so they may be changed
 * only after it.
 */
#include "campaign_fixture.h"
#include "game/features/campaign/stage/stage_detail.h"
#include "game/session/services/pve_session.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/services/preferences.h"
#include "support/setup/probe_call.h"
#include "ui/render/stage/loading.h"

namespace tarvex::test {
namespace {

using engine::Key;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

TEST_F(Campaign, AStageIsSweptWithFiveStarsAndSellsTriesAndStamina) {
    EnterGame();
    WinStages(101, 4);
    OpenMap();
    OpenStage(101);
    EXPECT_THAT(TextsAfter("btn_saodang"), HasSubstr("Win all five stars"));
    EXPECT_THAT(TextsAfter("btn_tiaozhanta"), HasSubstr("Nobody occupies"));
    game::ScreenViewMgr::Instance().NavTo("StateMainMenu");
    WaitForScreen("StateMainMenu");

    WinStages(101, 5);
    // Leaves exactly one, whatever the player held before. The sweep uses it up, and the next
    // attempt leads to the shop.
    Grant("med2", 1 - Held("med2"));
    OpenMap();
    OpenStage(101);
    const int stamina = Held("med1");
    EXPECT_THAT(TextsAfter("btn_saodang"), HasSubstr("Swept"));
    GiveKey(Key::Space);
    Rest();
    EXPECT_EQ(TextOf("lbl_cishu02") + " " + TextOf("lbl_saodangling02"), "9/10 0");
    EXPECT_EQ(TextOf("lbl_tili"), ToText(stamina - 6));
    EXPECT_THAT(TextsAfter("btn_saodang"), HasSubstr("Go to the shop?"));
    TextsAfter("btn_quxiao");

    EXPECT_THAT(TextsAfter("btn_goumai"), AllOf(HasSubstr("for 20 ingots?"), HasSubstr("1/1")));
    GiveKey(Key::Space);
    Rest();
    EXPECT_EQ(TextOf("lbl_cishu02"), "10/10");
    EXPECT_THAT(TextsAfter("btn_goumai"), HasSubstr("A higher VIP level"));
    TextsAfter("btn_quxiao");
    // The levy adds 2 tries above the daily 10. The second tap follows as soon as the label
    // changes and must not bring a 14.
    Tap("btn_tiaozhanta");
    WaitFor("the levy", [] { return TextOf("lbl_cishu02") == "12/10"; });
    TapAt(PixelOf(*Find("btn_tiaozhanta")));
    Rest();
    EXPECT_THAT(Texts(), HasSubstr("Your levy brings 2 more tries.")) << "A double tap levies once";
    EXPECT_THAT(TextsAfter("btn_mingrentang"), HasSubstr("Liu Bei, level 10"));
    TextsAfter("btn_queding");
    EXPECT_THAT(TextsAfter("btn_jiangli"), HasSubstr("may levy"));
    EXPECT_THAT(TextsAfter("btn_fanhui"), HasSubstr("Tries today"));

    // A fight here takes 6, so 5 is just too few. The purchase of 60 then makes 65.
    Grant("med1", 5 - Held("med1"));
    EXPECT_THAT(TextsAfter("btn_xiayiye"), HasSubstr("more military orders"));
    EXPECT_THAT(TextsAfter("btn_queding"), HasSubstr("Buy 60 military orders"));
    TextsAfter("btn_queding");
    EXPECT_EQ(TextOf("lbl_tili"), "65");

    // Both sides need the new day: the probe starts it on the server, and the client's clock is
    // moved by hand. The frames after it give the page time to notice.
    ProbeCall("beginDay").Send();
    auto& player = data::GameDataManager::Instance();
    player.SetServerTime(player.serverTime() + std::chrono::days(1));
    RunFrames(25);
    Rest();
    EXPECT_EQ(TextOf("lbl_cishu02"), "10/10") << "The next day brings new tries";
}

// The page opened from the lost battle has no map beneath it, yet Escape must lead to the map, and
// from there back to the lobby where the battle was started.
TEST_F(Campaign, ALostStageLeadsBackToTheMapAndThenToWhereItsBattleBegan) {
    EnterGame();
    StartStage(103);
    WaitForFight();
    Battle().CountDownOver();
    WaitForResultForm();
    Tap("btn_fanhui2");
    WaitForScreen("StatePvEDetail");
    Rest();
    PressKey(Key::Escape);
    WaitForScreen("StatePvE");
    SkipStory();
    Tap("btn_fanhui");
    WaitForScreen(kLobby);
}

TEST_F(Campaign, AStageKnowsAfterAReconnectionOfTheTriesThatWereBoughtWithoutAnAnswer) {
    EnterGame();
    const auto ignore = [](const auto&...) {};
    // Fights and ends stage 101 by requests alone, so that a try is used and there is one to buy
    // back.
    rpc::PvESession::StartChallenge({}, "f0", 101, ignore, {});
    rpc::PvESession::calculateStar(4, 1, 10, 20, ignore);
    rpc::PvESession::StopChallenge(ignore);
    Rest();
    OpenMap();
    OpenStage(101);
    EXPECT_THAT(TextsAfter("btn_goumai"), HasSubstr("for 20 ingots?"));
    // Buys without a callback while the offer is still open. After the reconnection the page must
    // replace that offer, as the one purchase allowed has been made.
    rpc::PvESession::BuyChallengeTimes(101, 1, {});
    Rest();
    Reconnect();
    Rest();
    EXPECT_THAT(Texts(), AllOf(HasSubstr("A higher VIP level"), Not(HasSubstr("for 20 ingots?"))));
}

// The tap comes with the line already cut. The request has to wait for the new connection and be
// carried out once: 10 and 2 make 12.
TEST_F(Campaign, ALevyWithoutAConnectionBringsItsTriesOnceThatIsBack) {
    EnterGame();
    WinStages(101);
    OpenMap();
    OpenStage(101);
    rpc::GameSession::Instance().HangUp();
    TextsAfter("btn_tiaozhanta");
    EXPECT_EQ(TextOf("lbl_cishu02"), "12/10");
}

TEST_F(Campaign, AStageThatTheServerFailedToDescribeIsAskedForAgainByItsButtons) {
    const std::string save = folder.Path("player.json");
    server.Restart({"--save", save});
    EnterGame();
    OpenMap();
    // Directories now stand at the path of the save file's name with ".new" added, which makes the
    // server fail when it is asked about the stage. Removing them lets the next request succeed.
    std::filesystem::create_directories(save + ".new/in/the/way");
    AllowError("IceException");
    OpenStage(103);
    EXPECT_EQ(TextOf("lbl_cishu02"), "");

    std::filesystem::remove_all(save + ".new");
    TextsAfter("btn_xiayiye");
    EXPECT_EQ(TextOf("lbl_cishu02"), "10/10");
}

TEST_F(Campaign, AStageShowsItsEnemiesAndDropsAndOutlivesItsReplies) {
    EnterGame();
    WinStages(101);
    Array<int>& enemies = data::PveConfigManager::Instance().GetStage(102)->MonsterParsed.value();
    // Five enemies fill the row, so the last icon lies far enough to the right to test that its
    // card stays on the screen. This has to be done before the page reads the list.
    enemies.resize(5, enemies.back());
    OpenMap();
    OpenStage(102);
    EXPECT_EQ(TextOf("lbl_xiaoguanming"), "Daxing Hill");
    EXPECT_FALSE(Find("btn_saodang"));

    HoldIcon("cav_difang", 2);
    EXPECT_EQ(TextOf("lbl_mingzi") + " " + TextOf("lbl_dengji02"), "Turban Priest+1 4");
    LiftFinger();
    EXPECT_FALSE(Find("lbl_mingzi"));
    HoldIcon("cav_difang", 4);
    const Ref<ui::UICompment> card = Find("cav_beijing");
    EXPECT_LE(card->LocalToGlobal(*card->Bounds())->Right(), engine::Screen::Width());
    LiftFinger();
    HoldIcon("cav_diao", 0);
    const std::string firstDrop = TextOf("lbl_mingzi");
    EXPECT_FALSE(Find("lbl_dengji02"));
    LiftFinger();

    // Past the formation button and both drops, and up over the hidden buttons.
    for (int i = 0; i < 4; ++i) GiveKey(Key::Left);
    EXPECT_EQ(TextOf("lbl_mingzi"), firstDrop);
    GiveKey(Key::Up);
    EXPECT_FALSE(Find("lbl_mingzi"));
    EXPECT_TRUE(Cast<ui::UETextButton>(Find("btn_tianjiatili"))->isFocus());

    // Stamina changes before the record is known; then the form closes under two requests.
    Lua(R"(local player = GameDataManager.Instance
           Form = VxUIPvEStageDetail(false)
           Form:Init()
           assert(Form.mStage.Scenes[0]:GetBattleMonsters().Count > 0 and Form.mStage.dialogConfig.DialogueParsed1[0])
           local line = VxUIPvEStageDetail.GetPvEStageDialogue(player.roleData:RandomHero(), 102, 5)
           assert(line:find('Nothing here can stop us now.', 1, true), line)
           Form:challege(nil)
           Form:BuyChallegeTimes())");
    Grant("med1", 1);
    // Closes the form with a request under way and then calls its handlers as late replies would.
    // None of them may fail or lead away from the page that is still open.
    Lua(R"(local army = GameDataManager.Instance.formationData:GetDefaultFormation()
           Form:Show()
           Form:ReqStartChallenge(army)
           Form:Close()
           Form:OnBattlePrepareConfirm(army)
           Form:OnSweepSuccess(nil)
           Form:OnWorshipSuc(2)
           Form:OnStageGiveUp(102))");
    Rest();
    WaitForScreen("StatePvEDetail");
    EXPECT_TRUE(engine::Preferences::Has(data::CurrentRole().roleView->id + "-pve"));
    data::CurrentRole().roleView->id = "another";
    EXPECT_EQ(game::VxUIPvEStageDetail::KEY_FORMATION(), "another-pve");

    // Neither try of a challenge that cannot be sent leaves its wait behind.
    auto form = MakeRef<game::VxUIPvEStageDetail>(false);
    form->Show();
    Rest();
    AllowError("A required object is missing");
    // The missing army makes the call throw after the wait may have begun, so the loading sign is
    // checked afterwards.
    EXPECT_THROW(form->ReqStartChallenge(nullptr), Exception);
    EXPECT_FALSE(ui::Loading::IsRunning());

    const Weak<game::VxUIPvEStageDetail> closed = form;
    // Empties the local reference while closing, so that only something else could keep the form
    // alive. The weak one shows whether anything did.
    std::exchange(form, nullptr)->Close();
    Rest();
    EXPECT_FALSE(closed.Lock()) << "The tips hold their form for as long as they turn";
}

TEST_F(Campaign, ScriptsUseTheItemPopupAndTheDropTip) {
    EnterGame();
    Grant("med2", 7 - Held("med2"));
    Lua(R"(Row = GameConfigManager.Instance.propsConfig:QueryPropsById('med2')
           CommonItemInfoUI(Row, 3, true):Show())");
    Settle();
    EXPECT_EQ(TextOf("lbl_yongyou02") + " " + TextOf("lbl_chushoudanjia02"), "7 20");
    // The key must clear `selfVxUI` at once, and a new popup takes its place when made, before it
    // is shown. The rest is set before `Show`, which must keep it, the hidden close button
    // included.
    Lua(R"(CommonItemInfoUI.selfVxUI:OnKeyUp(32)
           assert(CommonItemInfoUI.selfVxUI == nil)
           local popup = CommonItemInfoUI(Row, 3, true)
           assert(CommonItemInfoUI.selfVxUI == popup)
           popup.root:GetUI('btn_guanbi').Visible = false
           popup:SetNumName('You get')
           popup:SetShowPrice(false)
           popup:SetButtonText('')
           popup:SetRichText("<font size='20' color='ff000000'>Take them?</font>")
           popup:SetSureHandler(function() Confirmed = true end)
           popup:Show())");
    EXPECT_THAT(TextsAfter("btn_queding_2"),
                AllOf(HasSubstr("You get\n3\n"), HasSubstr("Take them?"), Not(HasSubstr("Sells for"))));
    EXPECT_EQ(Lua("return Confirmed"), Value(true));
    EXPECT_FALSE(Find("btn_guanbi"));
    EXPECT_THAT(TextsAfter("btn_quxiao_2"), Not(HasSubstr("Take them?")));

    // The tip is made without being put on the screen, so its texts are read from the object
    // itself, and the test disposes of it.
    const auto tip = Lua("return PvEDropItemTip('Sword', 1, nil, 'Sharp', 3)").As<Ref<ui::DisplayNode>>();
    EXPECT_THAT(Texts(tip), HasSubstr("Sword\nLv\n3\nSharp"));
    tip->Dispose();
    Lua("HeroCardDetailModule.ShowChestInfoUI('In this chest', 'chest1')");
    EXPECT_THAT(Texts(), HasSubstr("In this chest"));
}

}  // namespace
}  // namespace tarvex::test
