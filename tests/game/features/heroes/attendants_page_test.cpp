/*
 * Plays the page where a hero is given attendants, by taps and keys and by requests sent past the
 * page. What the labels show is compared with the live hero data and with the number of tallies
 * held. The fixture's helpers reach straight into Guan Yu's first place, so a test can raise a
 * price or plant an unknown id there and then see how the page takes it. The expected counts build
 * on one another within a test, so the order of the steps matters.
 */
#include "game/data/items/item_data.h"
#include "game/session/async_request_queue.h"
#include "game/session/game_session.h"
#include "game/session/services/hero_session.h"
#include "hero_pages_fixture.h"

namespace tarvex::game {
namespace {

using engine::Key;
using test::Texts;
using testing::HasSubstr;
using testing::Not;

class AttendantsPage : public test::HeroPages {
protected:
    // A reference into the live view, so writing to it changes what the page reads next. Guan Yu
    // must have at least one place.
    static protocol::AttendantView& FirstSlot() { return *Hero(kGuanYu)->heroView->attendants[0]; }
    static int Tallies() { return data::CurrentItems().GetItemNum("tally"); }

    void Appoint(int attendant) {
        rpc::HeroSession::setHeroAttendant(Hero(kGuanYu)->heroView->id, 0, Hero(attendant)->heroView->id, [] {});
        Rest();
    }
};

TEST_F(AttendantsPage, AnAttendantIsChosenFromTheListAndDismissed) {
    Open(kGuanYu, HeroInfoUI::TAB_ACCOMPANY_MAIN);
    const int power = Power(kGuanYu);
    EXPECT_EQ(TextOf("lbl_suicongm1"), "Choose an attendant");
    Use("btn_wujiang2");
    EXPECT_THAT(Texts(), HasSubstr("Place 2 opens when the hero reaches level 20."));

    Use("btn_wujiang1");
    // Escape leaves the list with nobody chosen, so the button has to be pressed again before
    // Space can pick.
    GiveKeys({Key::Escape});
    Use("btn_wujiang1");
    GiveKeys({Key::Space});
    const auto attendant = data::CurrentRole().GetHeroByID(FirstSlot().attendantId);
    ASSERT_TRUE(attendant);
    EXPECT_EQ(TextOf("lbl_suicongm1"), attendant->heroView->name);
    EXPECT_THAT(TextOf("lbl_jiacheng1"), testing::EndsWith("+" + NumberText(FirstSlot().value)));
    EXPECT_EQ(ShownPower(), Power(kGuanYu));
    EXPECT_NE(Power(kGuanYu), power);

    Use("btn_chexiaosuicong1");
    EXPECT_EQ(attendant->heroView->state, protocol::HeroState::Default);
    EXPECT_FALSE(Find("btn_chexiaosuicong1"));
    EXPECT_THAT(TextOf("lbl_jiacheng1"), testing::EndsWith("+0"));
}

TEST_F(AttendantsPage, RedrawingAsksBeforeItLosesABonusAndOffersTheShopWhenItCannotBePaid) {
    Appoint(kHuaTuo);
    Open(kGuanYu, HeroInfoUI::TAB_ACCOMPANY_MAIN);
    EXPECT_THAT(Texts(),
                AllOf(HasSubstr("The special attendant is in place"), HasSubstr("10%(5%) of"), HasSubstr("Held:2")));
    Use("btn_an01");
    Use("btn_quxiao");
    EXPECT_EQ(Tallies(), 2);
    Use("btn_an01");
    Use("btn_queding");
    EXPECT_NE(FirstSlot().specialAttendantId, kHuaTuo);
    EXPECT_THAT(Texts(), AllOf(Not(HasSubstr("is in place")), HasSubstr("Held:1")));

    Grant("tally", 1);
    Tap("btn_an01");
    WaitFor("the draw", [] { return Tallies() == 1 && rpc::GameSession::Instance()._requestQueue->IsIdle(); });
    Use(Find("btn_an01"));
    EXPECT_EQ(Tallies(), 1) << "A double tap draws once";

    // The cost is read at the press.
    FirstSlot().costItems[0]->intValue = 4;
    Use("btn_an01");
    // The price was raised to 4 while 1 tally is held, so 4 - 1 = 3 are lacking.
    EXPECT_THAT(Texts(), HasSubstr("You need 3 more Bronze Tally."));
    Use("btn_queding");
    EXPECT_EQ(Tallies(), 1);
    WaitForScreen("StateMall");
}

TEST_F(AttendantsPage, AReconnectionLeavesWhatThePlayerIsAskedInForce) {
    Open(kGuanYu, HeroInfoUI::TAB_ACCOMPANY_MAIN);
    Use("btn_wujiang1");
    Reconnect();
    GiveKeys({Key::Space});
    EXPECT_FALSE(FirstSlot().attendantId.empty());
    EXPECT_TRUE(Find("btn_chexiaosuicong1"));

    Appoint(kHuaTuo);
    Use("btn_an01");
    Reconnect();
    Use("btn_queding");
    // The question asked before the reconnection still takes the answer, and the single draw
    // leaves 1 of the 2 tallies.
    EXPECT_EQ(Tallies(), 1);
    EXPECT_THAT(Texts(), HasSubstr("Held:1"));
}

TEST_F(AttendantsPage, AnAttendantHasNoneAndTheKeysPageByTheArrows) {
    SetHero(kZhangFei, 10);
    Appoint(kZhangFei);
    Open(kGuanYu, HeroInfoUI::TAB_ACCOMPANY_MAIN);
    GiveKeys({Key::Right, Key::Right, Key::Right, Key::Space});
    ASSERT_EQ(form.Lock()->hero, Hero(kZhangFei));
    EXPECT_FALSE(FirstSlot().attendantId.empty()) << "Space on the arrow is not for the button before";

    // The page shows Zhang Fei by now, so a change to Guan Yu must not bring the latter's
    // dismissal button onto it.
    SetHero(kGuanYu, 11);
    EXPECT_FALSE(Find("btn_chexiaosuicong1"));
    Use("btn_wujiang1");
    EXPECT_THAT(Texts(), HasSubstr("This hero attends \"Guan Yu\""));

    // Leaves a single place, held by an id that belongs to no hero of the player. The page has to
    // treat it as free and drop the second button.
    Hero(kGuanYu)->heroView->attendants = {MakeRef<protocol::AttendantView>()};
    FirstSlot().attendantId = "stranger";
    Use("btn_shangyige");
    EXPECT_EQ(TextOf("lbl_suicongm1"), "Choose an attendant");
    EXPECT_FALSE(Find("btn_wujiang2"));
    GiveKeys({Key::Left, Key::Down, Key::Down, Key::Space});
}

}  // namespace
}  // namespace tarvex::game
