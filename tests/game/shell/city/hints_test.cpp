// The tutorial's hints, drawn over the real city and answered by touches.
#include "city_fixture.h"
#include "game/battle/hud/guide_release_skill.h"
#include "game/battle/modes/signal_slot.h"
#include "game/features/duel/duel.h"
#include "game/features/profile/player_rename_ui.h"
#include "game/navigation/guide_util.h"
#include "game/shell/hud/main_ui.h"
#include "platform/engine/render/screen.h"
#include "ui/render/stage/ui_stage.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::test {
namespace {

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

// Colours are packed with red in the highest byte and alpha in the lowest.
constexpr uint32_t kRingDot = 0xB8352AFF, kGlow = 0xFFD34DFF;

/// On a screen that is wider than the design, so that the stage's points are not its pixels.
class Hints : public City {
protected:
    // MakeDue gives this number to whichever step a test needs, so NeedGuide(kStep) asks about
    // that step.
    static constexpr int kStep = 77;
    // An order names its control and ends with x, y, width, height and text. RIVER covers 860 to
    // 940 across and 580 to 660 down, with its centre at (900, 620).
    static constexpr const char* kScripts = R"(
        GuideUtil.completeGuide = GuideUtil.CompleteGuide4Obj
        CLICK = 4
        RIVER = {"cav_pos", 1, CLICK, 860, 580, 80, 80, ""})";
    /// In the middle of that, where a touch opens nothing.
    static constexpr engine::Vec2 kRiver{900, 100};

    Hints() : City(false, R"("ScreenWidth": 1680,)") {}

    void SetUp() override {
        City::SetUp();
        Lua(kScripts);
    }

    // Sets the constant in the scripts, which the guide is then given by name. It has to come
    // before the hint is drawn or the form that draws it is shown.
    static void MakeDue(const std::string& step) {
        Lua(fmt::format("GuideConstants.GUIDE_INDEX_{} = {}", step, kStep));
    }
    static bool IsShowing() { return ui::UETutoialSystem::GetInstance().isBegin(); }
    // Takes a new picture of the screen at each call, so a colour read earlier can be compared
    // with the present one.
    static uint32_t ColorAt(int x, int y) { return engine::Screen::Capture().At(x, y); }
};

TEST_F(Hints, OnlyTheNamedControlAnswersAStepThatInterceptsTouches) {
    const auto enterTavern = [&] {
        TapAt(PixelOfBuilding("jiuguan"));
        WaitForScreen("StateTavern");
        Settle();
        return Find("ui_jiuguan_zhujiemian");
    };

    const Ref<ui::UICompment> tavern = enterTavern();
    // Taken before the hint is drawn, as the measure for the mask: it should halve the red, so 200
    // would become about 100.
    const int cornerRed = ColorAt(0, 719) >> 24;
    GuideUtil::drawBtnCloseGuide(tavern, true);
    // The back button is not the one pointed at, so this touch must neither leave the tavern nor
    // end the hint.
    Tap("btn_fanhui");
    Settle();
    Shot("order-by-name");
    ASSERT_TRUE(IsShowing());
    EXPECT_NEAR(ColorAt(0, 719) >> 24, cornerRed / 2, 2) << "the mask of a centred form reaches the screen's corner";
    Tap("btn_guanbi");
    EXPECT_FALSE(IsShowing());
    WaitForScreen("StateMainMenu");
    Settle();

    GuideUtil::drawBtnCloseGuide(enterTavern(), true);
    // With its target hidden the hint has nothing to touch, yet Escape must still lead out of the
    // tavern.
    Find("btn_guanbi")->SetVisible(false);
    PressKey(engine::Key::Escape);
    WaitForScreen("StateMainMenu");
    Settle();

    GuideUtil::drawBtnBackGuide(enterTavern());
    EXPECT_TRUE(IsShowing());
    PressKey(engine::Key::Escape);  // It touches the target.
    WaitForScreen("StateMainMenu");
    EXPECT_FALSE(IsShowing());
}

TEST_F(Hints, EscapeLeadsToAStepOnlyWhileItsFormIsSeenAndOneThatGoesWithItsFormIsStillDue) {
    MakeDue("SPEED_UP");
    // Draws a forced step on the given form, so the same step can be tied first to a popup and
    // then to the city's own interface.
    const auto point = [](const Ref<ui::VxUIFormBase>& form) {
        const auto orders = lua::AsTable(Lua("return {{'cav_pos', 1, CLICK, 1176, 620, 80, 80, ''}}"));
        GuideUtil::drawByMainUI(form->root, form->root, orders, true, "GUIDE_INDEX_SPEED_UP", {});
        EXPECT_TRUE(IsShowing());
    };
    const auto popup = MakeRef<PlayerRenameUI>();
    popup->Show();
    point(popup);
    // The hint goes with its form, but nobody has answered it, so the step stays due.
    popup->Close();
    Settle();
    EXPECT_TRUE(GuideUtil::NeedGuide(kStep));
    // If the closed popup's step still caught Escape, the question of quitting would not appear at
    // the first press and go at the second.
    for (int press = 0; press < 2; ++press) {
        PressKey(engine::Key::Escape);
        Settle();
        EXPECT_EQ(Find("btn_queding") != nullptr, press == 0) << "the question of quitting comes and goes";
    }

    point(MainUI::selfVxUI());
    // The tavern covers the city's form without closing it. Escape must therefore leave the tavern
    // and not answer the step beneath.
    ScreenViewMgr::Instance().Push("StateTavern");
    WaitForScreen("StateTavern");
    PressKey(engine::Key::Escape);
    WaitForScreen("StateMainMenu");
    EXPECT_TRUE(ui::UETutoialSystem::GetInstance().IsOnScreen()) << "it was only covered";
    // Replacing the screen, unlike covering it, ends the hint and the guiding as well.
    ScreenViewMgr::Instance().Replace("StateLogin", {true});
    WaitForScreen("StateLogin");
    EXPECT_FALSE(IsShowing() || GuideUtil::isCurrGuiding());
}

TEST_F(Hints, AnOrderThatLacksValuesIsNamed) {
    AllowError("An order of the tutorial has 5 values");
    // The order stops after y, so width, height and text are missing. Nothing may be drawn from
    // it.
    Lua("local hud = MainUI.selfVxUI.root GuideUtil.draw(hud, hud, {{'cav_pos', 1, CLICK, 860, 580}}, true, nil, "
        "false)");
    EXPECT_TRUE(log.Contains("An order of the tutorial has 5 values"));
    EXPECT_FALSE(IsShowing());
}

TEST_F(Hints, ALessonCountsEachStepAndOneThatIsBrokenOffEndsWithTheLogin) {
    // Each completed step notes what tempData held on entry, stores its own text there and draws
    // the next step from inside completeGuide. This shows that a step begun during the completion
    // of another survives it. Step 79 returns early and so ends the chain.
    constexpr const char* kLesson = R"(
        local LAST_STEP = 79
        local function teach(step)
            local name = "GUIDE_INDEX_LESSON_" .. step
            GuideConstants[name] = step
            local hud = MainUI.selfVxUI.root
            GuideUtil.drawByMainUI(hud, hud, {RIVER}, true, name, nil)
        end
        function GuideUtil.completeGuide(step)
            GuideUtil.CompleteGuide4Obj(step)
            Notes = UETutoialSystem.GetInstance().tempData
            if step == LAST_STEP then return end
            UETutoialSystem.GetInstance().tempData = "after " .. step
            teach(step + 1)
        end
        teach(77))";
    const auto isUnderWay = [] { return IsShowing() && GuideUtil::isCurrGuiding(); };
    Lua(kLesson);
    for (const int step : {77, 78, 79}) {
        EXPECT_TRUE(isUnderWay() && GuideUtil::NeedGuide(step)) << step;
        // Escape answers the middle step, so both ways of answering have to carry the lesson on.
        step == 78 ? PressKey(engine::Key::Escape) : TapAt(kRiver);
        Settle();
        EXPECT_FALSE(GuideUtil::NeedGuide(step)) << step;
        // Step 77 finds nothing, 78 finds "after 77" and 79 finds "after 78": what one step leaves
        // behind reaches the next.
        EXPECT_EQ(Lua("return tostring(Notes)"), step == 77 ? "nil" : fmt::format("after {}", step - 1));
        // The last step stores nothing new, and its end clears what 78 had left.
        EXPECT_EQ(ui::UETutoialSystem::GetInstance().tempData.ToString(),
                  step == 79 ? "" : fmt::format("after {}", step));
    }
    EXPECT_FALSE(IsShowing() || GuideUtil::isCurrGuiding());

    // Its next step would follow elsewhere, where this player does not go.
    Lua(R"(local hud = MainUI.selfVxUI.root
        UETutoialSystem.GetInstance().GuidingIndex = GuidingIndexType.GUIDING_ATTENDANT
        GuideUtil.draw(hud, hud, {RIVER}, true, nil, false))");
    TapAt(kRiver);
    // The hint is gone but the guiding goes on, which is the state that must not outlive the
    // login.
    EXPECT_TRUE(!IsShowing() && GuideUtil::isCurrGuiding());
    LogOut();
    EnterCity();
    EXPECT_EQ(ui::UETutoialSystem::GetInstance().GuidingIndex, ui::GuidingIndexType::DEFAULT);
    // kScripts puts the plain completeGuide back before the lesson wraps it again, and the lesson
    // restarts at 77.
    Lua(std::string(kScripts) + kLesson);
    EXPECT_TRUE(isUnderWay());

    // Each new screen and hint ends a step, whose lesson goes on beneath.
    ScreenViewMgr::Instance().NavTo("StateTavern");
    WaitForScreen("StateTavern");
    Settle();
    // Entering the tavern has ended 77 and this hint ends 78, so 79 is the step that is due
    // afterwards.
    GuideUtil::drawBtnBackGuide(Find("ui_jiuguan_zhujiemian"));
    Tap("btn_fanhui");
    WaitForScreen("StateMainMenu");
    EXPECT_TRUE(GuideUtil::NeedGuide(79)) << "only the back button was shown";
    EXPECT_FALSE(IsShowing());
}

TEST_F(Hints, TheCityLiesStillOnlyWhileAForcedPointerShows) {
    // Compares where a building appears before and after a drag, then drags back so that the next
    // check starts from the same view.
    const auto canBeDragged = [&] {
        const float before = PixelOfBuilding("jiuguan").x;
        Drag({900, 300}, {700, 300});
        const bool hasMoved = PixelOfBuilding("jiuguan").x != before;
        Drag({700, 300}, {900, 300});
        Settle();
        return hasMoved;
    };
    MakeDue("HERO_SKILL");
    // Showing the main interface calls this function while the step is due. An empty one stands
    // for a lesson that draws nothing.
    Lua("function GuideUtil.main_menu_chose_one_force() end");
    MainUI::selfVxUI()->Show();
    EXPECT_TRUE(canBeDragged());

    AllowError("missing");
    Lua(R"(function GuideUtil.main_menu_chose_one_force(x, y, root, tree)
            GuideUtil.drawByMainUI(root, tree, {{"missing", "cav_dianji", 0, CLICK, 0, 0, ""}}, true, nil, nil)
        end)");
    MainUI::selfVxUI()->Show();
    EXPECT_TRUE(canBeDragged()) << "A lesson with a mistake shows nothing";

    Lua(R"(function GuideUtil.main_menu_chose_one_force(x, y, root, tree, offsets)
            GuideUtil.drawByMainUI(root, tree, {{"cav_pos", 1, CLICK, x, y, 80, 80, ""}}, true, "GUIDE_INDEX_HERO_SKILL", offsets)
        end)");
    // This time the order is valid, so the pointer shows and holds the city in place.
    MainUI::selfVxUI()->Show();
    EXPECT_TRUE(IsShowing());
    EXPECT_FALSE(canBeDragged());
    // The building lies outside the pointer's target here, so the tap must not open it.
    TapAt(PixelOfBuilding("jiuguan"));
    Settle();
    EXPECT_EQ(ScreenViewMgr::Instance().currentState(), "StateMainMenu");
    Shot("forced-pointer");
    PressKey(engine::Key::Escape);
    Settle();
    EXPECT_FALSE(IsShowing());
    ScreenViewMgr::Instance().NavTo("StateMainMenu");
    WaitForScreen("StateMainMenu");
    EXPECT_TRUE(canBeDragged());
}

TEST_F(Hints, ABuildingOpensAtTheTapThatCompletesItsStep) {
    MakeDue("SPEED_UP");
    const engine::Vec2 tavern = PixelOfBuilding("jiuguan");
    const auto city = MainUI::selfVxUI()->root;
    // The interface counts y from the top and touches from the bottom, hence 720 - y. The result
    // is in the form's own points, which the order needs.
    const ui::Point2D at = city->GlobalToLocal(ui::Point2D(tavern.x, 720 - tavern.y)).value();
    // Taking 40 from both values centres the square of 80 on the tavern. The doubled braces come
    // out of the formatting as single ones, which leaves a list with one order in it.
    const auto orders =
        lua::AsTable(Lua(fmt::format("return {{{{'cav_pos', 1, CLICK, {}, {}, 80, 80, ''}}}}", at.x - 40, at.y - 40)));
    GuideUtil::drawByMainUI(city, city, orders, true, "GUIDE_INDEX_SPEED_UP", {});
    // 150 pixels aside is well outside the target, which reaches 40 to each side, so neither this
    // tap nor the pinch may answer the step or move the view.
    TapAt(tavern + engine::Vec2(150, 0));
    Pinch(tavern + engine::Vec2(150, 0), {700, 200}, {400, 200});
    EXPECT_TRUE(IsShowing());
    EXPECT_EQ(PixelOfBuilding("jiuguan"), tavern) << "it must not leave the pointer";
    // The finger ends 24 pixels from the centre and so still within the 40 of the target. The slip
    // has to count as a tap that completes the step and also reaches the building.
    Drag(tavern, tavern + engine::Vec2(24, 0));  // A finger slips a little.
    EXPECT_FALSE(IsShowing() || GuideUtil::NeedGuide(kStep));
    WaitForScreen("StateTavern");
}

TEST_F(Hints, AFoldedMenuHearsOfItsEntryAndIsPointedAtInTheScreensCorner) {
    MakeDue("HERO_SKILL");
    Lua(R"(local menu = require("script.State.StateMain.MainMenuUI")
        function menu:OnShow() self.mFolderState = 1 end
        function menu:SetGuideIndex(entry, root, forced) told = entry .. " " .. tostring(forced) end
        function GuideUtil.open_main_menu(root, tree, offsets)
            -- The last button of the menu, where it lies on the design surface.
            local order = {"cav_pos", CompmentDirection.eRight, CLICK, 1176, 620, 80, 80, "Open the menu.", 1240, 590, 0, 0, 0}
            GuideUtil.drawByMainUI(root, tree, {order}, true, "GUIDE_INDEX_HERO_SKILL", offsets)
        end)");
    MainUI::selfVxUI()->Show();
    EXPECT_EQ(Lua("return told").ToString(), "3 true");

    // This button is not the target, so it must open no dialog and leave the step due.
    Tap("btn_tianjiatili");
    Settle();
    Shot("folded-menu");
    EXPECT_FALSE(Find("btn_queding"));
    EXPECT_TRUE(GuideUtil::NeedGuide(kStep));
    // The entry lies in the corner of the wide screen, so the step completes only if the pointer
    // has moved there from its place on the design surface. The same touch must also reach the
    // button, which asks its question.
    Tap("menu_leave");
    EXPECT_FALSE(GuideUtil::NeedGuide(kStep));
    WaitForElement("btn_queding");
}

TEST_F(Hints, ASwitchGlowsAndDoesNotHoldTheBattle) {
    MakeDue("AUTO_FIGHT");
    std::vector<bool> pauses;
    battle::SignalSlot::Instance().BattlePauseEvent.Add([&](bool pause, bool) { pauses.push_back(pause); });
    // Over the river, also for a touch that misses it.
    MakeRef<battle::GuideReleaseSkill>(kStep, 900.0f, 620.0f, true, false)->Show();
    // Longer than one round of the glow.
    RunFrames(30);
    Shot("glow");
    EXPECT_FALSE(Find("img_tx"));
    // The four points lie 45 pixels left, right, below and above the centre at (900, 100).
    for (const auto& [x, y] : {std::pair(855, 100), {945, 100}, {900, 55}, {900, 145}}) EXPECT_EQ(ColorAt(x, y), kGlow);

    // 60 pixels from the centre is a miss, which leaves the step due.
    TapAt({960, 100});
    EXPECT_TRUE(GuideUtil::NeedGuide(kStep));
    TapAt({900, 100});
    EXPECT_FALSE(GuideUtil::NeedGuide(kStep));
    // Neither showing the hint nor answering it may have paused or resumed the battle.
    EXPECT_THAT(pauses, IsEmpty());
}

TEST_F(Hints, ADuelsHintSpeaksBesideItsControlAndLetsTheTouchThrough) {
    MakeDue("STROY_ONEVSONE_1");
    std::vector<std::string> heard;
    DuelCues::Instance().BattlePauseEvent.Add(
        [&](bool pause, bool frame) { heard.push_back(fmt::format("{} {}", pause, frame)); });
    const auto control = MakeRef<ui::UICanvas>();
    // The stage is 1280 wide and centred on 1680 pixels, so it starts at pixel 200. The control's
    // centre at 660 + 40 = 700 thus lies at pixel 900, under the hint.
    control->SetLocation(660, 260);
    control->setSize(80, 80);
    control->OnTouchClick.Add([&](const auto&) { heard.push_back("click"); });
    ui::UIStage::Instance().LastLayerAddChild(control);

    MakeRef<battle::GuideReleaseSkill>(kStep, 900.0f, 300.0f, true, true, "Strike now!")->Show();
    RunFrames();
    Shot("duel-hint");
    // The hint's y of 300 counts from the top, which makes 720 - 300 = 420 from the bottom.
    EXPECT_EQ(ColorAt(900, 420), kRingDot);
    EXPECT_TRUE(Find("img_zuo"));
    EXPECT_FALSE(Find("img_you"));
    TapAt({900, 420});
    // The order matters: the duel pauses when the hint shows and resumes at the touch before the
    // control beneath gets its click.
    EXPECT_THAT(heard, ElementsAre("true true", "false false", "click"));
}

}  // namespace
}  // namespace tarvex::test
