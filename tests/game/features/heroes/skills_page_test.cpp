/*
 * Plays the hero's skill page with taps, holds and keys against a test server, then compares
 * labels, client data and purchases. The first case steps a skill point countdown by hand and
 * needs no server. For the page tests, the fixture arranges how many points are left before a hero
 * is opened. Several cases call the session directly or alter the client's copy of the role, so
 * page, client and server disagree until an answer, a reconnection or a new day settles it. That
 * makes the order of the setup steps matter.
 */
#include <filesystem>

#include "game/data/campaign/pve_data.h"
#include "game/features/heroes/skills/skill_point_pool.h"
#include "game/features/heroes/skills/tab_ui_main_hero_skill.h"
#include "game/session/game_session.h"
#include "game/session/services/hero_session.h"
#include "hero_pages_fixture.h"
#include "platform/engine/input/input.h"
#include "support/setup/probe_call.h"

namespace tarvex::game {
namespace {

using engine::Key;
using test::Texts;
using testing::Contains;
using testing::HasSubstr;
using testing::Not;

TEST(SkillPointPool, RegainsAPointAtTheEndOfEachCountdownUntilItIsFull) {
    SkillPointPool pool;
    pool.mMaxSkillPoint = 2;
    pool.mCDMaxTimeSecs = 6000;
    pool.mCDTimeSecs = 2;

    // The countdown stands at 2. Half a second completes no step, and the following 2.5 seconds
    // complete a single one. The surplus is dropped, or the next 0.75 would count at once. The
    // final 0.25 fills the second, brings the countdown to 0, adds a point and restarts it at 6000
    // seconds, shown as 100:00.
    EXPECT_FALSE(pool.Advance(0.5f));
    EXPECT_TRUE(pool.Advance(2.5f));
    EXPECT_EQ(pool.FormatCDTime(), "00:01") << "a long frame counts as one second";
    EXPECT_FALSE(pool.Advance(0.75f));
    EXPECT_TRUE(pool.Advance(0.25f));
    EXPECT_EQ(pool.mSkillPoint, 1);
    EXPECT_EQ(pool.FormatCDTime(), "100:00");

    pool.mCDTimeSecs = 0;
    pool.UpdateCDTime();
    EXPECT_FALSE(pool.Advance(5));
    EXPECT_EQ(pool.mSkillPoint, 2);

    pool.mSkillPoint = 1;
    EXPECT_TRUE(pool.Advance(1));
    EXPECT_EQ(pool.FormatCDTime(), "99:59");
}

class SkillsPage : public test::HeroPages {
protected:
    static constexpr int kGreenDragon = 100103, kCrescentSweep = 100102;

    static ui::Controls Row(int row) { return Cell("scl_jineng4", row); }
    static int Level(int skill) { return Hero(kGuanYu)->heroSkillLevels.Get(skill); }
    static std::string Points() { return TextOf("lbl_jjdszhi"); }

    /// Before the page is opened. The player starts with 10.
    void LeavePoints(int points) {
        // Zhang Fei takes the levels, so Guan Yu's skills keep theirs. A level costs one point:
        // LeavePoints(4) buys 6 of them.
        SetHero(kZhangFei, 20);
        rpc::HeroSession::heroSkillLevelUp(Hero(kZhangFei)->heroView->id, 100203, 10 - points, [] {});
        Rest();
    }
    /// They cost more after a purchase. The new day begins on the server alone.
    void OfferPointsUntilMidnight() {
        // Buying turns 0 points into 10 and nine levels leave 1. One of the day's two purchases is
        // then gone, hence 1/2 and the price of 20 instead of 10.
        LeavePoints(0);
        rpc::HeroSession::buyHeroSkillPoint([] {});
        rpc::HeroSession::heroSkillLevelUp(Hero(kZhangFei)->heroView->id, 100202, 9, [] {});
        Rest();
        Open(kGuanYu, HeroInfoUI::TAB_SKILL);
        Use("btn_goumai");
        EXPECT_THAT(Texts(), AllOf(HasSubstr("for 20 ingots?"), HasSubstr("1/2")));
        test::ProbeCall("beginDay").Send();
        Rest();
    }
    void Finger(engine::PointerEvent::Kind kind, const Ref<ui::UICompment>& control) {
        engine::Input::Post(engine::PointerEvent{kind, PixelOf(*control)});
    }
    // Returns with the finger still down once the condition holds. Follow it with Lift, or the
    // press lasts into the next steps.
    void Hold(const Ref<ui::UICompment>& control, const std::function<bool()>& until) {
        Finger(engine::PointerEvent::Kind::Down, control);
        WaitFor("the hold", until);
    }
    void Lift(const Ref<ui::UICompment>& control) {
        Finger(engine::PointerEvent::Kind::Up, control);
        Rest();
    }
};

TEST_F(SkillsPage, ShowsNoPointsBeforeTheServerHasToldThem) {
    const auto opened = MakeRef<HeroInfoUI>(Hero(kGuanYu), HeroInfoUI::TAB_SKILL);
    opened->Show();
    EXPECT_EQ(Points(), "");
    Rest();
    EXPECT_EQ(Points(), "10");
}

TEST_F(SkillsPage, FindsTheHeroInTheListOfWhoeverHasOpenedIt) {
    // The list must be set before Show. Hua Tuo is the second of two, so index 1 leaves an arrow
    // back and none forward. A list without him gives -1 and neither arrow.
    const auto open = [this](std::vector<Ref<data::HeroData>> heroes) {
        const auto opened = MakeRef<HeroInfoUI>(Hero(kHuaTuo), HeroInfoUI::TAB_SKILL);
        opened->heroList = std::move(heroes);
        opened->Show();
        Rest();
        return opened->heroIndex;
    };
    EXPECT_EQ(open({Hero(kGuanYu), Hero(kHuaTuo)}), 1);
    EXPECT_TRUE(Find("btn_shangyige"));
    EXPECT_FALSE(Find("btn_xiayige"));
    EXPECT_EQ(open({Hero(kGuanYu), Hero(kZhangFei)}), -1);
    EXPECT_FALSE(Find("btn_shangyige") || Find("btn_xiayige"));
}

TEST_F(SkillsPage, ATapBuysALevelAndAHoldBuysAllThatCanBePaidInOneRequest) {
    LeavePoints(4);
    Open(kGuanYu, HeroInfoUI::TAB_SKILL);
    const int power = Power(kGuanYu);
    Use(Row(1).Get("btn_jiajineng"));
    EXPECT_EQ(Level(kCrescentSweep), 2);
    EXPECT_THAT(Texts(Row(1).Root()), AllOf(HasSubstr("Lv.2\n"), HasSubstr("360\n")));
    EXPECT_EQ(Points(), "3");
    EXPECT_GT(Power(kGuanYu), power);
    EXPECT_EQ(ShownPower(), Power(kGuanYu));

    // Makes the gold exactly 899, taking some away if there is more. The first two levels cost 200
    // and 300, and the remaining 399 do not pay for a third.
    Grant("gold", static_cast<int>(200 + 300 + 399 - Gold()));
    // The counter is shared because the handler is not removed here and may outlive this body. A
    // single change for two levels shows that they went out together.
    const auto requests = std::make_shared<int>();
    data::CurrentRole().OnHeroChange.Add([requests] { ++*requests; });
    const auto button = Row(0).Get("btn_jiajineng");
    Hold(button, [] { return Level(kGreenDragon) > 1; });
    Lift(button);
    EXPECT_EQ(Level(kGreenDragon), 3);
    EXPECT_EQ(*requests, 1);
    EXPECT_EQ(Points(), "1");
    EXPECT_THAT(Texts(), Not(HasSubstr("Not enough coins"))) << "the lifting finger is no tap";

    Use(button);
    EXPECT_THAT(Texts(), HasSubstr("Not enough coins"));
}

TEST_F(SkillsPage, ARefusedHoldIsTakenBackAndOneCutShortByPagingIsStillBought) {
    AllowError("NoteException");
    // The server's gold drops to 0 while the client believes in 500. The page can therefore show
    // two levels, for 200 and 300, before the server refuses them.
    Grant("gold", static_cast<int>(-Gold()));
    data::CurrentRole().roleView->jinbi = 500;
    Open(kGuanYu, HeroInfoUI::TAB_SKILL);
    const auto button = Row(0).Get("btn_jiajineng");
    Hold(button, [] { return Points() == "8"; });
    EXPECT_THAT(Texts(Row(0).Root()), HasSubstr("Lv.3\n"));
    EXPECT_THAT(Split(Texts(Row(0).Root()), '\n'), Contains("Skill raised:").Times(1)) << "not one over the other";
    Lift(button);
    WaitFor("the refusal", [] { return Points() == "10"; });
    EXPECT_THAT(Texts(Row(0).Root()), AllOf(HasSubstr("Lv.1\n"), HasSubstr("200\n")));

    Grant("gold", 10'000);
    Hold(button, [] { return Points() == "9"; });
    const auto next = Find("btn_xiayige");
    // The handler is called directly because the finger still rests on the old button. Paging has
    // to send the level gathered so far, and the later release lands on a label without buying
    // another.
    next->OnTouchClick(next);
    Lift(Find("lbl_jjdszhi"));
    EXPECT_EQ(Level(kGreenDragon), 2);
    EXPECT_EQ(Points(), "9");
    EXPECT_THAT(Texts(),
                AllOf(HasSubstr("Roar at Changban"), HasSubstr("Learnt at level 10"), Not(HasSubstr("Green Dragon"))));
}

TEST_F(SkillsPage, AHoldSpendsAllPointsAlsoIfTheyWereFullWhenThePageOpenedAgain) {
    SetHero(kGuanYu, 30);
    Grant("gold", 100'000);
    // Ten bought points on top of the first 10 make 20. The reopened page must let the hold spend
    // them all, taking the skill from level 1 to 21.
    rpc::HeroSession::buyHeroSkillPoint([] {});
    Open(kZhangFei, HeroInfoUI::TAB_SKILL);
    form.Lock()->Close();
    Open(kGuanYu, HeroInfoUI::TAB_SKILL);
    ASSERT_EQ(Points(), "20");
    const auto button = Row(0).Get("btn_jiajineng");
    Hold(button, [] { return Points() == "0"; });
    Lift(button);
    EXPECT_EQ(Level(kGreenDragon), 21);
    EXPECT_EQ(Points(), "0");
}

TEST_F(SkillsPage, KnowsAfterAReconnectionWhatWasBoughtWithoutAnAnswer) {
    LeavePoints(0);
    Open(kGuanYu, HeroInfoUI::TAB_SKILL);
    // Both calls bypass the page and have empty callbacks, so it still shows 0. Reconnecting loads
    // the server's count: 0 plus 10 less 1 is 9.
    rpc::HeroSession::buyHeroSkillPoint([] {});
    rpc::HeroSession::heroSkillLevelUp(Hero(kGuanYu)->heroView->id, kGreenDragon, 1, [] {});
    Rest();
    EXPECT_EQ(Points(), "0");
    Reconnect();
    EXPECT_EQ(Points(), "9");
    EXPECT_THAT(Texts(Row(0).Root()), HasSubstr("Lv.2\n"));
}

TEST_F(SkillsPage, ShowsALevelThatWasBoughtWithoutAConnectionOnceThatIsBack) {
    Open(kGuanYu, HeroInfoUI::TAB_SKILL);
    rpc::GameSession::Instance().HangUp();
    Use(Row(0).Get("btn_jiajineng"));
    EXPECT_EQ(Points(), "9");
    EXPECT_THAT(Texts(Row(0).Root()), HasSubstr("Lv.2\n"));
}

class SkillsPageOfASavedPlayer : public SkillsPage {
protected:
    void SetUp() override {
        server.Restart({"--save", save});
        SkillsPage::SetUp();
    }

    const std::string save = folder.Path("player.json");
};

TEST_F(SkillsPageOfASavedPlayer, AsksAgainForPointsThatTheServerFailedToCount) {
    // A directory with content occupies the path where the server writes its new save. The write
    // fails, and the page gets no number to show.
    std::filesystem::create_directories(save + ".new/in/the/way");
    AllowError("NoteException");
    Open(kGuanYu, HeroInfoUI::TAB_SKILL);
    EXPECT_EQ(Points(), "");
    std::filesystem::remove_all(save + ".new");
    // While the points are unknown, a tap repeats the question instead of buying a level, so 10
    // appears and not 9.
    Use(Row(0).Get("btn_jiajineng"));
    EXPECT_EQ(Points(), "10");
}

TEST_F(SkillsPage, PointsAreOfferedWhenNoneAreLeftAsOftenAsTheVipLevelAllows) {
    LeavePoints(0);
    Open(kGuanYu, HeroInfoUI::TAB_SKILL);
    EXPECT_TRUE(Find("lbl_cdtime"));
    Use(Row(0).Get("btn_jiajineng"));
    EXPECT_THAT(Texts(), AllOf(HasSubstr("Buy 10 skill points for 10 ingots?"), HasSubstr("2/2")));
    Use("btn_quxiao");

    // The closed dialog must not take this Space for a yes.
    GiveKeys({Key::Right, Key::Space});
    EXPECT_EQ(Points(), "0");
    GiveKeys({Key::Space});
    EXPECT_EQ(Points(), "10");
    EXPECT_EQ(data::CurrentRole().roleView->yuanbao, 290);

    Use("btn_goumai");
    Use("btn_queding");
    EXPECT_FALSE(Find("lbl_cdtime"));
    Use("btn_goumai");
    EXPECT_THAT(Texts(), HasSubstr("Your skill points are full."));

    // Spending nine points takes the pool below its maximum. The refusal that follows then comes
    // from the two purchases already made, not from full points.
    rpc::HeroSession::heroSkillLevelUp(Hero(kZhangFei)->heroView->id, 100202, 9, [] {});
    Rest();
    Use(Row(0).Get("btn_jiajineng"));
    Use("btn_goumai");
    EXPECT_THAT(Texts(), HasSubstr("A higher VIP level"));
}

TEST_F(SkillsPage, MidnightTakesDownThePriceOfThePointsOnOffer) {
    OfferPointsUntilMidnight();
    auto& player = data::GameDataManager::Instance();
    player.SetServerTime(player.serverTime() + std::chrono::days(1));
    Rest();
    EXPECT_THAT(Texts(), AllOf(HasSubstr("for 10 ingots?"), HasSubstr("2/2")));
}

TEST_F(SkillsPage, AMidnightWithoutAConnectionTakesDownThePriceToo) {
    OfferPointsUntilMidnight();
    rpc::GameSession& session = rpc::GameSession::Instance();
    session.HangUp();
    // Without a remembered date, the reconnection is treated as the start of a new day.
    session.loadedDate = {};  // The server's clock has not gone on.
    Reconnect();
    EXPECT_THAT(Texts(), AllOf(HasSubstr("for 10 ingots?"), HasSubstr("2/2")));
}

TEST_F(SkillsPage, PointsThatWereNotBoughtTodayLeaveTheOfferAsItWas) {
    AllowError("NotEnoughYuanBaoException");
    LeavePoints(0);
    Grant("rmby", -data::CurrentRole().roleView->yuanbao);
    Open(kGuanYu, HeroInfoUI::TAB_SKILL);
    Use("btn_goumai");
    Use("btn_queding");
    Use("btn_quxiao");  // The session's offer of more ingots.
    Use("btn_goumai");
    EXPECT_THAT(Texts(), AllOf(HasSubstr("for 10 ingots?"), HasSubstr("2/2")));
    Use("btn_quxiao");

    // A count of 2 would mean that both purchases are used up. As it does not belong to today, the
    // offer must still be the first one.
    data::CurrentRole().skillData->AlreadyBuyCount = 2;  // Before midnight.
    Use("btn_goumai");
    EXPECT_THAT(Texts(), HasSubstr("for 10 ingots?"));
}

TEST_F(SkillsPage, TheKeysReachTipsButtonsAndArrowsButPressNothingGrey) {
    Open(kGuanYu, HeroInfoUI::TAB_SKILL);
    // The last key lands on the first skill and opens its tip. Moving right to the button closes
    // the tip, and Space then buys the level.
    GiveKeys({Key::Right, Key::Down, Key::Left});
    EXPECT_THAT(Texts(), HasSubstr("One long, heavy cut."));
    GiveKeys({Key::Right, Key::Space});
    EXPECT_THAT(Texts(), Not(HasSubstr("One long, heavy cut.")));
    EXPECT_EQ(Level(kGreenDragon), 2);

    GiveKeys({Key::Down, Key::Down, Key::Space});
    EXPECT_EQ(Points(), "9") << "the third skill waits for the hero's next level";

    for (const Key key : {Key::Right, Key::Space, Key::Space, Key::Space}) GiveKeys({key});
    EXPECT_EQ(form.Lock()->hero, Hero(kHuaTuo));
    EXPECT_THAT(Texts(), AllOf(HasSubstr("(This hero does not duel.)"), Not(HasSubstr("Valour"))));
}

TEST_F(SkillsPage, TheLordsPageOpensTheSkillsThatTheStarsReach) {
    const auto page = MakeRef<TabUIMainHeroSkill>();
    ui::UIStage::Instance().GetUIAlertLayer()->AddChild(page);
    // Two updates in a row must not disturb the running count: the label starts at 0 and still
    // ends at the campaign's total.
    page->UpdateUI();
    page->UpdateUI();
    EXPECT_EQ(TextOf("lbl_shuliang"), "0");
    Settle();
    EXPECT_EQ(TextOf("lbl_shuliang"), NumberText(data::CurrentCampaign().GetTotalStar()));
    EXPECT_THAT(Texts(page), HasSubstr("Campaign stars unlock your own skills."));
    Shot("lord-skills");

    Use(Cell("scl_youhuadong", 0).Get("cav_zhugongji01"));
    EXPECT_TRUE(Find("lbl_jiming"));
    page->Close();
}

}  // namespace
}  // namespace tarvex::game
