#include "game/navigation/screen_view_mgr.h"
#include "support/client/client_hero_list_test.h"

namespace tarvex::test {
namespace {

class EquipmentErrand : public ClientHeroListTest {
protected:
    void ComeBackFromTheMap() {
        WaitForScreen("StatePvE");
        Rest();
        SkipStory();
        game::ScreenViewMgr::Instance().NavBack();
        WaitForScreen("StateHeroView");
        Rest();
    }
    void WaitForPanel() {
        constexpr int kSlideFrames = 20;
        RunFrames(kSlideFrames);
        Rest();
    }
};

TEST_F(EquipmentErrand, LeadsBackToTheHeroTheSlotAndThePopup) {
    EnterGame();
    SetDrawing(false);
    OpenHeroList();
    TapHero(1001);
    for (const char* control : {"cav_xie", "btn_change"}) {
        Tap(control);
        WaitForPanel();
    }
    // Guan Yu wears the only iron sword, which his fate names first, so its row offers the ways to another.
    TapAt(PixelOf(*Cast<ui::UICompment>(NodesIn("scl_zhuangbeiliebiao").at(0))->GetUI("btn_dianji")));
    Rest();
    ASSERT_EQ(TextOf("lbl_wuhunming"), "Iron Sword");
    TapAndRest("btn_qianwang");
    ComeBackFromTheMap();
    ASSERT_TRUE(Find("lbl_wuhunming"));
    EXPECT_EQ(TextOf("lbl_wuhunming") + ", " + TextOf("lbl_piece"), "Iron Sword, Iron Sword");
    PressKey(engine::Key::Escape);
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

}  // namespace
}  // namespace tarvex::test
