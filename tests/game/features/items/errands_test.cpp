/*
 * Drives the client through trips that begin in a hero's equipment panes, go to the StatePvE
 * screen and come back, and checks which panes are open afterwards. Each test first walks to the
 * list of other weapons, then leaves through a button or by a script, and returns with
 * ComeBackFromTheMap. Several tests set fields of the scripts' HeroSoulAcquire table before
 * leaving, because what opens again depends on them.
 */
#include "game/navigation/screen_view_mgr.h"
#include "support/client/client_hero_list_test.h"
#include "support/client/shown_texts.h"

namespace tarvex::test {
namespace {

using engine::Key;
using testing::AllOf;
using testing::HasSubstr;

class EquipmentErrand : public ClientHeroListTest {
protected:
    void OpenOtherWeaponsOfGuanYu() {
        EnterGame();
        SetDrawing(false);
        OpenHeroList();
        TapHero(1001);
        // The second control is tapped once the pane opened by the first has slid in.
        for (const char* control : {"cav_xie", "btn_change"}) {
            Tap(control);
            WaitForPanel();
        }
    }
    void ComeBackFromTheMap() {
        WaitForScreen("StatePvE");
        Rest();
        SkipStory();
        game::ScreenViewMgr::Instance().NavBack();
        WaitForScreen("StateHeroView");
        Rest();
    }
    void TapRow(const std::string& pane, size_t row, const std::string& button) {
        // The button's name repeats from row to row, so it is looked up inside the row's own
        // control.
        TapAt(PixelOf(*Cast<ui::UICompment>(NodesIn(pane).at(row))->GetUI(button)));
        Rest();
    }
    /// The last that Guan Yu's fate asks for.
    void TapLegendaryPiece() {
        constexpr float kRowHeight = 160;
        // Without the scrolling, the last row could lie outside the pane, where a tap on its pixel
        // would miss it.
        Cast<ui::UEScrollPan>(Find("scl_zhuangbeiliebiao"))->ScrollTo(0, kRowHeight);
        Rest();
        TapRow("scl_zhuangbeiliebiao", NodesIn("scl_zhuangbeiliebiao").size() - 1, "btn_dianji");
    }
    void WaitForPanel() {
        constexpr int kSlideFrames = 20;
        RunFrames(kSlideFrames);
        Rest();
    }
};

TEST_F(EquipmentErrand, LeadsBackToTheHeroTheSlotAndThePopup) {
    OpenOtherWeaponsOfGuanYu();
    Grant("dragon_blade-1", -1);
    TapRow("scl_zhuangbeiliebiao", 2, "btn_dianji");
    EXPECT_EQ(TextOf("lbl_wuhunming"), "Dragon Blade Shard");
    EXPECT_THAT(Texts(), AllOf(HasSubstr("Guangzong"), HasSubstr("Three Against One")));
    PressKey(Key::Escape);
    Rest();
    // Guan Yu wears the only iron sword, which his fate names first, so its row offers the ways to another.
    TapRow("scl_zhuangbeiliebiao", 0, "btn_dianji");
    ASSERT_EQ(TextOf("lbl_wuhunming"), "Iron Sword");
    TapAndRest("btn_qianwang");
    ComeBackFromTheMap();
    ASSERT_TRUE(Find("lbl_wuhunming"));
    EXPECT_EQ(TextOf("lbl_wuhunming") + ", " + TextOf("lbl_piece"), "Iron Sword, Iron Sword");
    PressKey(Key::Escape);
    WaitForPanel();

    // The scripts' screen for legendary pieces may send the player away too.
    Lua(R"(local errand = HeroSoulAcquire
           errand.uiFromGenghuanRelationEquip, errand.uiFromOrangeCompound, errand.equipOrange = false, true, errand.equip
           ScreenViewMgr.Instance:NavTo('StatePvE'))");
    ComeBackFromTheMap();
    EXPECT_EQ(TextOf("lbl_tishilan"), "Iron Sword");
    EXPECT_TRUE(Find("scl_zhuangbeiliebiao"));
    EXPECT_THROW(Lua("HeroViewCell(nil)"), Exception);
}

TEST_F(EquipmentErrand, EndsWhereALegendaryPieceHasAScreenOfItsOwn) {
    OpenOtherWeaponsOfGuanYu();
    // Both ways to show this screen now leave for the map at once, so a tap on the last row is
    // enough to start the trip.
    Lua(R"(local Compound = require('script.State.StatePillage.CompoundYellowEquip')
           function Compound:Show() ScreenViewMgr.Instance:NavTo('StatePvE') end
           Compound.ShowMulty = Compound.Show)");
    TapLegendaryPiece();
    ComeBackFromTheMap();
    EXPECT_EQ(game::ScreenViewMgr::Instance().currentState(), "StateHeroView");
    EXPECT_TRUE(Find("cav_xie"));
}

TEST_F(EquipmentErrand, OpensWindowsAgainThatHearTheKeys) {
    OpenOtherWeaponsOfGuanYu();
    Lua(R"(local function open()
               Window = {uiOpen = true, OnKeyUp = function(self, key) self.uiOpen, Heard = false, key end}
               return Window
           end
           require('script.State.StatePillage.CompoundYellowEquip').ShowMulty = open
           require('script.common.YuanfenUpgrade').Show = open)");
    for (const std::string errand : {"uiFromOrangeCompound", "uiFromRelationListActive"}) {
        // Heard is emptied first, or the second round could pass on the key of the first.
        Lua("Heard, HeroSoulAcquire.equip = nil, GameDataManager.Instance.equipData.items[0]; HeroSoulAcquire." +
            errand + " = true; ScreenViewMgr.Instance:NavTo('StatePvE')");
        ComeBackFromTheMap();
        PressKey(Key::Escape);
        // 27 is the code of Escape.
        EXPECT_EQ(Lua("return Heard"), "27") << errand;
        // A flag left set would let the next round succeed through the wrong window.
        Lua("HeroSoulAcquire." + errand + " = false");
    }
}

TEST_F(EquipmentErrand, IsForgottenWithTheListThatItBeganFrom) {
    OpenOtherWeaponsOfGuanYu();
    TapLegendaryPiece();
    ASSERT_EQ(TextOf("lbl_tishilan"), "Frost Crescent");
    // Closes one pane at a time until the hero's slot is closed too, however many panes are
    // stacked.
    while (Find("btn_change")) {
        PressKey(Key::Escape);
        WaitForPanel();
    }

    // This second trip to the map starts elsewhere, so coming back must not revive the weapon list
    // or its popup.
    for (const char* control : {"btn_jinjiezi", "btn_gongxun"}) TapAndRest(control);
    TapRow("scl_tujing", 0, "btn_qianwang");
    ComeBackFromTheMap();
    EXPECT_FALSE(Find("lbl_tishilan"));
    EXPECT_FALSE(Find("scl_zhuangbeiliebiao"));
}

}  // namespace
}  // namespace tarvex::test
