// The windows that the toolkit leaves to the scripts, as the sample game draws them.
#include "game/toolkit/forms/script_windows.h"

#include "app/assets/loader_utils.h"
#include "forms_fixture.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/protocol/role_records.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/form_base.h"
#include "game/toolkit/forms/form_manager.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/forms/level_up.h"
#include "game/toolkit/forms/tip.h"
#include "game/toolkit/icons/hero_card.h"
#include "game/toolkit/icons/item_icons.h"
#include "support/sample/sample_file.h"
#include "ui/core/editor/elements.h"

namespace tarvex::test {
namespace {

using namespace ui;
using engine::Key;
using testing::HasSubstr;

class ScriptWindows : public FormsTest {
protected:
    ScriptWindows() {
        // The tables have to be in the folder before anything looks up a hero or an item in them.
        folder.Write("config.db", File::ReadAllBytes(SampleFile("download/config.db")));
        StartLua();
    }

    /// Once it has scaled in.
    Ref<VxUIFormBase> OnlyWindow() {
        // Each call lets this much time pass, so a window closed just before also has time to
        // scale out and is not counted.
        RunSeconds(kScaleSeconds);
        EXPECT_EQ(AlertLayer()->NumChildren(), 1);
        return Cast<VxUIFormBase>(AlertLayer()->GetChildAt(0));
    }
    std::string Message() {
        return OnlyWindow()->GetUI<UETextBoxHtml>("tbx_wenben")->RichTextLayer()->GetText()->ToString();
    }
    static bool AnyIsOpen() { return VxUIFormManager::Instance().HasUIOpened(); }
};

TEST_F(ScriptWindows, LevelUpsShareAPopupThatLetsGoOfTheBackKeyWhenTouchedAway) {
    Lua("BattleMgr = {Instance = {isEnter = false}}");
    LevelUp::ShowGuide(4, 5);
    // The second call reuses the open popup and replaces its text: `OnlyWindow`, through which
    // `Message` reads, finds one window and not two. With -1 as the old level the text speaks of
    // VIP 2 and not of a level.
    LevelUp::ShowGuide(-1, 2);
    EXPECT_THAT(Message(), HasSubstr("VIP 2"));
    Tap(OnlyWindow()->GetUI("btn_queding"));
    // `SendToGlobal` returns false when no window takes the key. A popup closed by touch but still
    // registered for it would swallow the next press.
    EXPECT_FALSE(AnyIsOpen() || KeyWindows::SendToGlobal(Key::Escape));

    // Having been closed, the popup must open again with a new text.
    LevelUp::ShowGuide(5, 6);
    EXPECT_THAT(Message(), HasSubstr("Level 6"));
}

TEST_F(ScriptWindows, OfALevelUpAndAnotherWindowTheBackKeyClosesTheOneInFront) {
    Lua("BattleMgr = {Instance = {isEnter = false}}");
    const std::function<void()> announce = [] { LevelUp::ShowGuide(5, 6); };
    const std::function<void()> others[] = {
        [] { ComfirmPop::Popup("The connection is lost. Try again?", nullptr); },
        [] { showChestInfo(ToValue(std::vector<Ref<protocol::ItemView>>())); },
        [this] { Lua("require('script.common.Popup').show('login/ui_login_announce')"); },
    };
    // Each of the three windows is tried both behind and in front of the level-up, six pairs in
    // all. The trace gives the index, 0 to 2.
    for (const auto& open : others) {
        SCOPED_TRACE(&open - others);
        for (const bool isLevelUpBehind : {true, false}) {
            (isLevelUpBehind ? announce : open)();
            (isLevelUpBehind ? open : announce)();
            KeyWindows::SendToGlobal(Key::Escape);
            // The first press closes the window opened last, so the level-up is still open just
            // when it was opened first. The second press takes the other one.
            EXPECT_EQ(LevelUp::IsOpen(), isLevelUpBehind);
            KeyWindows::SendToGlobal(Key::Escape);
            // Closing takes as long as the scaling, and a window still on its way out would spill
            // into the next pair.
            RunSeconds(kScaleSeconds);
            EXPECT_FALSE(AnyIsOpen());
        }
    }
}

TEST_F(ScriptWindows, HelpFitsTheLayoutOrItsTopicAndClosesByKeyOrTouch) {
    // The help is chosen by the layout's path. A topic may follow after a comma, as in the second
    // call, and decides the text then.
    showHelpUI("/ui_edit/xml/tarvex/buzhen/ui_test.gui.xml");
    EXPECT_THAT(Message(), HasSubstr("formation"));
    EXPECT_TRUE(KeyWindows::SendToGlobal(Key::Escape));
    EXPECT_FALSE(AnyIsOpen());

    showHelpUI("/ui_edit/xml/tarvex/wujiang/ui_test.gui.xml,HeroSkill");
    EXPECT_THAT(Message(), HasSubstr("Valour"));
    EXPECT_TRUE(KeyWindows::SendToGlobal(Key::Escape));

    // A path without help of its own still opens a window, and the button must give up the back
    // key just as the key itself does.
    showHelpUI("elsewhere");
    Tap(OnlyWindow()->GetUI("btn_guanbi"));
    EXPECT_FALSE(AnyIsOpen() || KeyWindows::IsGlobalOpen());
}

TEST_F(ScriptWindows, PopupsOfOneLayoutCloseOneByOneOnTheBackKey) {
    // Both windows come from one layout, so closing must go by the window and not by the layout's
    // name, or one press would take both.
    Lua("local Popup = require('script.common.Popup') for _ = 1, 2 do Popup.show('login/ui_login_announce') end");
    for (const bool oneIsLeft : {true, false}) {
        EXPECT_TRUE(KeyWindows::SendToGlobal(Key::Escape));
        RunSeconds(kScaleSeconds);
        EXPECT_EQ(AnyIsOpen(), oneIsLeft);
    }
}

TEST_F(ScriptWindows, AChestShowsAnIconForEachItem) {
    std::vector<Ref<protocol::ItemView>> items;
    for (const char* id : {"med1", "dragon_blade", "exp1"}) {
        items.push_back(MakeRef<protocol::ItemView>());
        items.back()->templateId = id;
        // The item is already in the list, so the numbers are 1, 2 and 3 in order. The icon at
        // index 2 is the third and shows "3".
        items.back()->num = Count(items);
    }
    showChestInfo(ToValue(items));
    const auto root = OnlyWindow()->root;
    // The pane with the icons is the last child of the window's root, and the cast relies on that.
    const auto pane = Cast<UEScrollPan>(root->GetChildAt(root->NumChildren() - 1));
    EXPECT_EQ(Cast<VxUIIcon88>(pane->GetGridAt(0, 1))->mImgDisplay->Layout()->SourceImage(),
              app::LoaderUtils::LoadImage("/icons/spicon/", "dragon_blade"));
    EXPECT_EQ(Cast<VxUIIcon88>(pane->GetGridAt(0, 2))->NumText(), "3");
}

TEST_F(ScriptWindows, ForcesAreComparedAndACardOpensItsHero) {
    const auto unit = [](int dealt) {
        const auto record = MakeRef<data::TarvexUnitDimic>();
        record->iconName = "guanyu";
        record->enemyDamage = dealt;
        return record;
    };
    Lua("BattleMgr = {Instance = {clientBattle = {StageIndex = 1}}}");
    showBattleCal(ToValue(std::vector{unit(100), unit(400)}), ToValue(std::vector{unit(800)}));
    const auto forces = OnlyWindow();
    // The gauge of the unit with 400 is half full: 400 / 800, so it is measured against the 800 on
    // the other side and not against its own side's best.
    const auto best = forces->GetUI("cav_ours1")->GetUI<UEGauge>("gag_enemyDamage");
    EXPECT_EQ(best->Text(), "400");
    EXPECT_EQ(best->Percent(), 0.5f);
    // Only one enemy was passed in, so the second place is hidden.
    EXPECT_FALSE(forces->GetUI("cav_theirs2")->Visible());
    EXPECT_TRUE(forces->GetUI("lbl_wave")->Visible()) << "the units' records have only the figures of the last wave";
    // The comparison has to go before the hero's card opens, because `Message` expects a single
    // window.
    EXPECT_TRUE(KeyWindows::SendToGlobal(Key::Escape));

    const auto view = MakeRef<protocol::HeroView>();
    view->level = 27;
    // Loads the script that draws the card, before the native call that opens it.
    Lua("require 'script.common.HeroCardDetail'");
    VxUIHeroCardDetail::Show(
        MakeRef<data::HeroData>(data::GameConfigManager::Instance().heroConfig->QueryHeroById(1001), view));
    EXPECT_THAT(Message(), HasSubstr("Level 27"));
}

TEST_F(ScriptWindows, BubblesTakeTurnsAndGiveWayToAWindow) {
    constexpr float kTitles = 90, kWindowsEnd = 640;
    // The child added last. It needs at least one child on the layer, so it is called only while a
    // bubble is up.
    const auto bubble = [] { return AlertLayer()->GetChildAt(AlertLayer()->NumChildren() - 1); };
    // One bubble is asked for by a script and the next natively, and both wait in the same queue
    // while `isEnter` is true.
    Lua("BattleMgr = {Instance = {isEnter = true}} require 'script.common.BubbleTips'"
        "Tip.BubbleTips('Silver +300', 26, nil, 0x24921AFF)");
    Tip::BubbleTipsSpecial("Gold +20", 26, {}, 0xD4A94FFF);
    RunFrames(2);
    EXPECT_EQ(AlertLayer()->NumChildren(), 0) << "they would lie over the battle's result";
    Lua("BattleMgr.Instance.isEnter = false");
    RunFrames(2);
    const auto first = bubble();
    RunFrames(6);
    // Still one after eight frames: the second waits for its turn while the first has moved up to
    // the titles.
    EXPECT_EQ(AlertLayer()->NumChildren(), 1);
    EXPECT_LT(first->Y(), kTitles);

    // Put on layer 1, so it is not among the alert layer's children, and the counts below are of
    // bubbles alone though the window stays open.
    Lua("window = VxUIFormBase() window.layer = 1 window:LoadFromFile('/ui_edit/xml/tarvex/gallery/note.gui.xml', true)"
        "window:Show()");
    RunFrames(2);
    // The window cuts the first bubble short, and the next appears below the window's lower edge.
    EXPECT_TRUE(first->IsDispose());
    EXPECT_GT(bubble()->Y(), kWindowsEnd);
    RunSeconds(1);
    EXPECT_EQ(AlertLayer()->NumChildren(), 1) << "the second";
    RunSeconds(2);
    EXPECT_EQ(AlertLayer()->NumChildren(), 0);
}

TEST_F(ScriptWindows, DrawThePlayersHeadInPlaceOfTheLast) {
    data::GameDataManager& player = data::GameDataManager::Instance();
    // The player's records are made by hand, without a login. The VIP level of 3 is what the
    // script's hook should be asked for.
    player.roleData = MakeRef<data::RoleData>();
    player.roleData->roleView = MakeRef<protocol::RoleView>();
    player.roleData->roleView->vip = 3;
    player.roleData->roleView->headImg = "male001~";
    // Read from the left, "13true1" is one child after two calls, since the second head replaces
    // the first; the hook asked with 3; a border found; and the hook asked again with the 1 given
    // to `RoleHeadBorder`. The first `asked` is read before that call changes it.
    EXPECT_EQ(
        Lua(R"(function GetHeroHeadImg(vip) asked = vip return LoaderUtils.LoadImage('/common/', 'ui_common_suipian') end
        local canvas = CommonUI.Editor.UI.UECanvas()
        for _ = 1, 2 do UIUtils.setHeadImg96(canvas) end
        return canvas.NumChildren .. asked .. tostring(UIUtils.RoleHeadBorder(1) ~= nil) .. asked)")
            .Text(),
        "13true1");
}

}  // namespace
}  // namespace tarvex::test
