/*
 * Plays through the buff tab of the army window and its level-up page, and through the popup that
 * shows a single buff. Taps, keys and script calls drive the real controls; the results are read
 * back from labels, from the gauge and from the client's store. The level-up gauge counts towards
 * its value over several frames, so the tests must either wait for its final text or act during
 * the count on purpose.
 */
#include "game/data/player/role_data.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/texts.h"
#include "game/features/formation/army.h"
#include "game/features/formation/buffs/zhenfa_level_up_ui.h"
#include "game/session/game_session.h"
#include "game/toolkit/forms/common_formation_buff_ui.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/player/player_utils.h"
#include "support/client/army_test.h"

namespace tarvex::game {
namespace {

using engine::Key;
using ui::CommonFormationBuffUI;

class Buffs : public test::ArmyTest {
protected:
    void SetUp() override { EnterGame(); }

    static std::string Gauge() { return Cast<ui::UIGauge>(Find("gag_jianghun"))->Text(); }
    // Joins the level that the choice would reach and its price, so "2 for 1100" is level 2 for
    // 1100 gold.
    static std::string Preview() { return TextOf("lbl_xiayidengji02") + " for " + TextOf("lbl_xiaohao02"); }
    static int64_t Gold() { return data::CurrentRole().roleView->jinbi; }
    // Waits for the exact text, so give the final value of the count, not one it passes on the
    // way. Two more frames run before the test goes on.
    void AwaitGauge(const std::string& text) {
        WaitFor("the gauge at " + text, [&] { return Gauge() == text; });
        RunFrames(2);
    }
    void ExpectToast(const char* key) { EXPECT_EQ(TextOf("lbl_tishiwenzi"), Msg(FORMATION, key)); }
};

TEST_F(Buffs, TheChosenOneIsUsedAndMovesToTheTop) {
    OpenBuffs();
    EXPECT_EQ(TextOf("lbl_zhenfaming"), "Wedge");
    TapRow(1);
    EXPECT_EQ(RichTextOf("tbh_zhenfaxiaoguo01"), "Front army:  Health +8%");
    Tap("btn_shiyong");
    Rest();
    EXPECT_EQ(EditedArmy()->currFormationBuff->config->Code, "crane_wing");
    // The buff now in use has taken row 0, so row 1 holds Wedge, which was shown first on opening.
    TapRow(1);
    EXPECT_EQ(TextOf("lbl_zhenfaming"), "Wedge");

    // The deployment tab leads to the buff in use.
    Tap("tbn_buzhen");
    Tap("btn_zhenfa");
    RunFrames(2);
    // Wedge was the last row tapped, so this name can only come from the army's own buff.
    EXPECT_EQ(TextOf("lbl_zhenfaming"), "Crane Wing");
}

TEST_F(Buffs, OneThatIsChosenWithoutAConnectionIsUsedOnceThatIsBack) {
    OpenBuffs();
    TapRow(1);
    // The connection goes after the row is chosen and before the button is tapped, so the request
    // itself meets the loss. The button is not tapped a second time.
    rpc::GameSession::Instance().HangUp();
    Tap("btn_shiyong");
    Rest();
    EXPECT_EQ(EditedArmy()->currFormationBuff->config->Code, "crane_wing");
    EXPECT_EQ(Cast<ui::UITextButton>(Find("btn_shiyong"))->ButtonText(), "In use");
}

TEST_F(Buffs, TheServerChargesWhatWasPreviewed) {
    OpenBuffs();
    Tap("btn_shengji");
    // The first tap opened the level-up page; this one finds no row chosen and only brings the
    // toast.
    Tap("btn_shengji");
    ExpectToast("f_tip_3");
    TapRow(2);
    EXPECT_EQ(Preview(), "2 for 1100");
    TapRow(0);
    EXPECT_EQ(Preview(), "2 for 1100") << "no row is taken while the gauge counts";
    // Level 1 needs 100 and level 2 needs 200. The chosen row brings 200: the first 100 complete
    // level 1, and the other 100 stand against the 200 of level 2.
    AwaitGauge("100/200");
    rpc::GameSession::Instance().reconnector.reconnect();
    Rest();
    EXPECT_EQ(Preview() + ", " + Gauge(), "2 for 1100, 100/200") << "the player's choice stands";
    // A second tap on a chosen row takes it back, so level, price and gauge return to where they
    // began.
    TapRow(2);
    AwaitGauge("0/100");
    EXPECT_EQ(Preview(), "1 for 0");

    // The reply ends the count, which would otherwise write on.
    const int64_t gold = Gold();
    TapRow(2);
    // Tapped while the gauge still counts, with no AwaitGauge between, so that the reply arrives
    // with a count to end.
    Tap("btn_shengji");
    Rest();
    EXPECT_TRUE(Find("img_yw"));
    // The first check comes before any frame has run, and ASSERT stops at the first frame that
    // shows another text.
    for (int frame = 0; frame < 30; ++frame, RunFrames()) ASSERT_EQ(Gauge(), "100/200");
    EXPECT_EQ(Gold(), gold - 1100);
    EXPECT_EQ(TextOf("lbl_yongyou02"), ToText(Gold()));
    EXPECT_EQ(TextOf("lbl_dangqiandengji02"), "2");
    EXPECT_EQ(data::CurrentFormations().FormationBuffList.size(), 3u);
    EXPECT_FALSE(Find("cav_zfsjwz"));

    Tap("btn_fanhui");
    RunFrames(2);
    EXPECT_EQ(TextOf("lbl_dengji02"), "2");
    EXPECT_EQ(RichTextOf("tbh_zhenfaxiaoguo01"), "Front army:  Armour +7%");
}

TEST_F(Buffs, TheAutomaticChoiceStopsAtALevelButCountsAllThatItsLastPickBrings) {
    data::CurrentFormations().GetFormationBuff("b3")->info->exp = 250;
    // Grants the difference, which may be negative, so the player holds exactly 2000 gold whatever
    // he had before.
    Grant("gold", 2000 - static_cast<int>(Gold()));
    OpenBuffs();
    Tap("btn_shengji");
    Tap("btn_zidong");
    // The gauge of 50/400 at level 3 means 350 in all: 100 for level 1, 200 for level 2 and 50
    // over. The price of 2100 is just above the 2000 gold held, so the level-up below ends in a
    // toast.
    EXPECT_EQ(Preview(), "3 for 2100");
    AwaitGauge("50/400");
    Tap("btn_zidong");
    ExpectToast("f_tip_9");
    Tap("btn_shengji");
    ExpectToast("f_levelup_4");

    // During the count of a tapped row.
    TapRow(2);
    Tap("btn_zidong");
    EXPECT_EQ(Preview(), "3 for 4500");
    // The tapped row adds 300 to the 50 already there, which still falls short of the 400 for the
    // next level.
    AwaitGauge("350/400");
    Tap("btn_zidong");
    ExpectToast("f_tip_14");

    // The other way begins with nothing selected, and shows the level after the one reached.
    Tap("btn_shengji");
    const auto panel = Cast<ZhenfaLevelUpUI>(Find("cav_neirong")->GetChildAt(0));
    panel->AutoPut();
    // The price is 2100 again, not 4500, so the rows chosen before do not count; level 4 is the
    // one after the 3 reached.
    EXPECT_EQ(Preview(), "4 for 2100");
    EXPECT_EQ(Gauge(), "100/100");
}

TEST_F(Buffs, TheHighestLevelTakesNothingAndTheKeysLeadThereAndBack) {
    // Set in the store before the window opens, so the list and the level-up page both read the
    // highest level.
    data::CurrentFormations().GetFormationBuff("b2")->info->level = 6;
    OpenArmy();
    PressKeys({Key::Escape, Key::Down, Key::Right, Key::Down});
    EXPECT_EQ(TextOf("lbl_zhenfaming"), "Crane Wing");
    EXPECT_NEAR(Find("img_select")->Y(), 165, 5);
    PressKeys({Key::Space, Key::Right, Key::Space});
    EXPECT_EQ(Gauge(), "3300/3300");
    PressKeys({Key::Right, Key::Space});
    // With no level above, a message stands in the place of the number, the price is zero and the
    // effect after the level-up stays empty.
    EXPECT_EQ(Preview(), Msg(FORMATION, "f_levelup_2") + " for 0");
    EXPECT_EQ(RichTextOf("tbh_shengjihou01"), "");
    PressKeys({Key::Left, Key::Left, Key::Space});
    ExpectToast("f_tip_4");
    PressKeys({Key::Escape});
    EXPECT_TRUE(Find("btn_shiyong"));
    // One Escape has led from the level-up page back to the list; these two lead out of the
    // window.
    PressKeys({Key::Escape, Key::Escape});
    WaitForScreen("StateMainMenu");
}

TEST_F(Buffs, ThePopupShowsARowAtLevelOneAndAsksForScripts) {
    ui::PlayerUtils::ShowEquipInfo(ui::PlayerUtils::kFormationBuff, "", "crane_wing");
    Settle();
    EXPECT_EQ(TextOf("lbl_dengji02"), "1");
    EXPECT_EQ(RichTextOf("tbh_zhenfaxiaoguo04"), "Reserve:  Health +4%");
    Tap("btn_queding");
    EXPECT_FALSE(ui::KeyWindows::Newest<CommonFormationBuffUI>());

    // The key code 32 comes straight after Show, before a frame has run, and must leave the popup
    // open, since its text is read below. Over this press and the later one the handler may run
    // only once.
    Lua(R"(local buff = GameDataManager.Instance.formationData:GetFormationBuff("b1")
           buff.info.level, confirmed = 3, 0
           local popup = CommonFormationBuffUI(buff)
           popup:SetRichText("<font>Keep it?</font>")
           popup:SetSureHandler(function() confirmed = confirmed + 1 end)
           popup:Show()
           popup:OnKeyUp(32))");
    Settle();
    EXPECT_EQ(RichTextOf("tbh_zhenfaxiaoguo01"), "Front:  Armour +9%");
    Lua("CommonFormationBuffUI.selfVxUI:OnKeyUp(275); CommonFormationBuffUI.selfVxUI:OnKeyUp(32)");
    EXPECT_EQ(Lua("return confirmed").As<int>(), 1);
    EXPECT_FALSE(ui::KeyWindows::Newest<CommonFormationBuffUI>());
}

}  // namespace
}  // namespace tarvex::game
