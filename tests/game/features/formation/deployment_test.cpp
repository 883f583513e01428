/*
 * Drives the deployment screen with fingers, keys and scripts, and checks who stands where. A
 * position maps to a hero's template id in three places: the models in the scene, the client's
 * store and the server's own list. A drop or a button changes the client and sends requests, and
 * the server answers each one it grants with a push. Tests therefore wait for the edit to come to
 * rest before they compare, and count pushes to show that refused drops send nothing that is
 * granted. The scene object outlives the screen, so several tests leave and return to find what
 * was left behind.
 */
#include "support/client/deployment_test.h"

#include "app/lua/tarvex_lua_engine.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/texts.h"
#include "game/features/formation/army.h"
#include "game/features/heroes/heroes.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/game_session.h"
#include "game/session/services/formation_session.h"
#include "game/session/services/hero_session.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/key_windows.h"
#include "platform/lua/lua_state.h"
#include "support/client/census.h"

namespace tarvex::game {
namespace {

using engine::Key;
using testing::Contains;
using testing::IsEmpty;
using testing::Pair;

// The first four stand on the field at the start and Zhuge Liang waits in the strip. Zhao Yun
// joins only where a test calls SetHero.
constexpr int kGuanYu = 1001, kZhangFei = 1002, kHuangZhong = 1003, kHuaTuo = 1004, kZhugeLiang = 1005;
constexpr int kZhaoYun = 1006;
// A pixel with no place beneath it. A model dropped here leaves the field, while a hero from the
// strip who is dropped here stays in the strip.
constexpr engine::Vec2 kBareGround{190, 300};

class Deployment : public test::DeploymentTest {
protected:
    // Position to template id, as the army stands when a test first opens the screen.
    const Places kAtStart = {{1, kZhangFei}, {4, kGuanYu}, {6, kHuaTuo}, {7, kHuangZhong}};

    void SetUp() override { EnterGame(); }

    /// The server pushes the formation once for each request that it grants.
    void OpenArmyAndCountRequests() {
        OpenArmy();
        // Added after the window has opened, so pushes during the opening are not counted. The
        // handler hangs on the current formations object, and a reconnect replaces that object, so
        // take the count before one.
        data::CurrentFormations().OnFormationChange.Add([this](const auto&, bool) { ++granted_; });
    }
    // Reading resets the count, so each check covers only what came since the last one.
    int TakeRequestCount() { return std::exchange(granted_, 0); }

    /// The models, the store and the server must agree.
    void ExpectEverywhere(const Places& places) {
        EXPECT_EQ(Standing(), places);
        EXPECT_EQ(Stored(), places);
        bool answered = false;
        // The reply refills the client's store, so the second look at Stored shows the server's
        // view and not the client's guess. The callback writes to a local flag, so the wait must
        // stay in this function.
        rpc::FormationSession::GetFormationList([&] { answered = true; });
        WaitFor("the server's formations", [&] { return answered; });
        AwaitEdit();
        EXPECT_EQ(Stored(), places);
    }

    static int HeroesInStrip() { return Find("cav_shangpin")->NumChildren(); }
    static Value Lua(const std::string& chunk) { return app::TarvexLuaEngine::Lua()->DoString(chunk); }
    /// Straight to the screen: of a device's keys, only the back key gets there.
    void PressKeys(std::initializer_list<Key> keys) {
        for (const Key key : keys) {
            // The view is fetched anew for each key, since the key before may have changed the
            // screen.
            ScreenViewMgr::Instance().currentView()->OnKeyUp(key);
            RunFrames();
        }
    }
    void Leave() {
        Tap("btn_fanhui");
        WaitForScreen("StateMainMenu");
    }

private:
    int granted_ = 0;
};

TEST_F(Deployment, AHeroFromTheStripTakesAnOpenPlaceWhileTheFieldHasRoom) {
    // Given before the window opens, so the strip holds him and Zhuge Liang; he comes first, as
    // the drop on place 3 shows.
    SetHero(kZhaoYun, 10);
    OpenArmyAndCountRequests();
    EXPECT_EQ(Standing(), kAtStart);
    EXPECT_EQ(TextOf("lbl_zhujunts"), "Field 4/5");
    EXPECT_FALSE(Find("cav_suo02"));
    EXPECT_TRUE(Find("cav_suo03"));

    // A front corner is off the field, and the last reinforcement's place is locked.
    for (const int refused : {0, 11}) DeployFirstHero(refused);
    EXPECT_EQ(TakeRequestCount(), 0);

    HoldFirstHero();
    MoveFinger(PixelOfPlace(3));
    // The glow exists only while the finger holds a hero over a place that would take him.
    EXPECT_TRUE(engine::Entity::Find("faguang"));
    LiftFinger();
    EXPECT_FALSE(engine::Entity::Find("faguang"));
    EXPECT_THAT(Standing(), Contains(Pair(3, kZhaoYun)));
    EXPECT_EQ(TextOf("lbl_zhujunts"), "Field 5/5");
    EXPECT_EQ(ui::Controls(As<ui::UICompment>(Find("cav_fight")->Parent())).Get<ui::UELabel>("lbl_zhandouli02")->Text(),
              std::to_string(EditedArmy()->CompositeCombat));
    EXPECT_EQ(TakeRequestCount(), 1);

    // Place 5 is free, but the field already has its five, so the drop ends in a toast and no
    // request.
    DeployFirstHero(5);
    EXPECT_EQ(TakeRequestCount(), 0);
    EXPECT_EQ(TextOf("lbl_tishiwenzi"), Msg(FORMATION, "f_tip_8"));

    // Place 6 is taken by Hua Tuo. Zhuge Liang replaces him there and sends him to the strip, from
    // where the next call puts him in the reserve on 9.
    DeployFirstHero(6);
    DeployFirstHero(9);
    EXPECT_EQ(HeroesInStrip(), 0);
    EXPECT_EQ(TextOf("lbl_yuanjunts"), "Reserve 1/3");
    const Places full = {{1, kZhangFei}, {3, kZhaoYun}, {4, kGuanYu}, {6, kZhugeLiang}, {7, kHuangZhong}, {9, kHuaTuo}};
    // The expected map still has Hua Tuo on 9, so a drop on the free place 8 next to it moves
    // nobody.
    DragModel(9, PixelOfPlace(8));
    ExpectEverywhere(full);

    Leave();
    StartStage(101);
    WaitForFight();
    Places fighting;
    // The fight must field the same heroes at the same positions, which shows that the server used
    // the formation as edited.
    for (const auto& unit : Battle().ourSide.Units()) fighting[unit->index] = unit->templateID;
    EXPECT_EQ(fighting, full);
    EXPECT_FALSE(Scene().GetEntity().IsActive());
}

TEST_F(Deployment, ModelsAreMovedSwappedAndDraggedOff) {
    OpenArmyAndCountRequests();
    Scene().GetEntity().FindDescendant("plan01")->SetActive(true);
    for (const int refused : {0, 11}) DragModel(1, PixelOfPlace(refused));
    // Twenty pixels off is still his own place, so the drop counts as no move and sends nothing.
    DragModel(1, PixelOfPlace(1) + engine::Vec2(20, 0));
    EXPECT_EQ(Standing(), kAtStart);
    EXPECT_EQ(TakeRequestCount(), 0);

    DragModel(1, PixelOfPlace(7));
    // A swap sends two requests, one for each hero. The move to 10 and the withdrawal below send
    // one each.
    EXPECT_EQ(TakeRequestCount(), 2);
    DragModel(4, PixelOfPlace(10));
    DragModel(6, kBareGround);
    EXPECT_EQ(TakeRequestCount(), 2);
    // Zhuge Liang was there from the start, and Hua Tuo has just joined him.
    EXPECT_EQ(HeroesInStrip(), 2);
    ExpectEverywhere({{1, kHuangZhong}, {7, kZhangFei}, {10, kGuanYu}});

    // Only the client believes that position 11 is open, so the server refuses the second half of a swap with it.
    AllowError("NoteException");
    data::CurrentRole().roleView->level = 15;
    data::CurrentFormations().UpdateHeroPos(EditedArmy(), EditedArmy()->GetFormationPos(10)->heroId, 11);
    // The store was changed by hand, so the scene must be told to build its models again; the next
    // drag needs one on 11.
    Scene().NeedRefresh = true;
    Scene().RefreshFormation();
    DragModel(11, PixelOfPlace(1));
    DragModel(7, PixelOfPlace(11));
    // On the server Guan Yu still stood on 10, so his move to 1 sends Huang Zhong to 10 there.
    // Huang Zhong's own move to 11 is refused, as is Zhang Fei's, and the client must end up with
    // the server's map.
    ExpectEverywhere({{1, kGuanYu}, {7, kZhangFei}, {10, kHuangZhong}});
}

TEST_F(Deployment, TwoFingersThatSpreadLeaveTheHeroBeneathThemInHisPlace) {
    using enum engine::PointerEvent::Kind;
    OpenArmyAndCountRequests();
    const engine::Vec2 hero = PixelOfPlace(4), beside = hero + engine::Vec2(100, 0);
    // Finger 0 rests on the hero and finger 1 lands beside him. Finger 0 then lifts over bare
    // ground, which would withdraw him if it were alone; the second finger must turn the drag into
    // a spread.
    for (const auto& [kind, at, finger] : {std::tuple(Down, hero, 0),
                                           {Down, beside, 1},
                                           {Move, beside + engine::Vec2(100, 0), 1},
                                           {Move, kBareGround, 0},
                                           {Up, kBareGround, 0},
                                           {Up, beside, 1}}) {
        engine::Input::Post(engine::PointerEvent{kind, at, finger});
        RunFrames(2);
    }
    ExpectEverywhere(kAtStart);
    EXPECT_EQ(TakeRequestCount(), 0);
}

TEST_F(Deployment, AHeroWhoIsHeldAsTheScreenClosesStandsInHisPlaceOnTheNextVisit) {
    using enum engine::PointerEvent::Kind;
    const auto leaveAndReturn = [this] {
        // The first press only takes the keys out of the grid.
        for (int press = 0; press < 2; ++press) PressKey(Key::Escape);
        WaitForScreen("StateMainMenu");
        // The finger lifts only after the screen has gone, so the drag never gets its normal end
        // and the next visit must not find it still going.
        engine::Input::Post(engine::PointerEvent{Up, kBareGround});
        RunFrames(2);
        OpenArmy();
    };
    OpenArmy();
    engine::Input::Post(engine::PointerEvent{Down, PixelOfPlace(4)});
    RunFrames(2);
    MoveFinger(kBareGround);
    leaveAndReturn();
    EXPECT_EQ(Standing(), kAtStart);

    HoldFirstHero();
    // The same with a hero from the strip, held over a reserve place that would take him if the
    // finger were lifted.
    MoveFinger(PixelOfPlace(9));
    leaveAndReturn();
    EXPECT_FALSE(Scene().VxMoving());
    EXPECT_EQ(Standing(), kAtStart);
}

TEST_F(Deployment, AHeroWhoBecomesAnAttendantOnAPageAboveLeavesTheField) {
    OpenArmy();
    // The request wants the ids of the player's own heroes, not their template ids.
    const auto idOf = [](int hero) { return data::CurrentRole().GetHeroByTemplateId(hero)->heroView->id; };
    const auto page = OpenHeroDetail(data::CurrentRole().GetHeroByTemplateId(kGuanYu));
    rpc::HeroSession::setHeroAttendant(idOf(kGuanYu), 0, idOf(kZhangFei), [] {});
    // The change has to arrive while the page still covers the army, so the wait comes before
    // Close. Four heroes become three, since Zhang Fei leaves place 1 to attend Guan Yu.
    WaitFor("the army without him", [] { return EditedArmy()->TotalHeroNum() == 3; });
    page->Close();
    AwaitEdit();
    ExpectEverywhere({{4, kGuanYu}, {6, kHuaTuo}, {7, kHuangZhong}});
}

TEST_F(Deployment, AHeroWhoseDragIsTakenAwayKeepsHisPlace) {
    using engine::PointerEvent;
    OpenArmyAndCountRequests();
    engine::Input::Post(PointerEvent{PointerEvent::Kind::Down, PixelOfPlace(4)});
    RunFrames(2);
    MoveFinger(kBareGround);
    // A lift at this point would withdraw him; a cancelled touch must put him back. Below, a hero
    // from the strip is cancelled over place 3, where a lift would deploy him.
    engine::Input::Post(PointerEvent{PointerEvent::Kind::Cancel, kBareGround});
    AwaitEdit();
    EXPECT_EQ(Standing(), kAtStart);

    HoldFirstHero();
    MoveFinger(PixelOfPlace(3));
    engine::Input::Post(PointerEvent{PointerEvent::Kind::Cancel, PixelOfPlace(3)});
    AwaitEdit();
    EXPECT_FALSE(Scene().VxMoving());
    EXPECT_EQ(Standing(), kAtStart);
    EXPECT_EQ(TakeRequestCount(), 0);
}

TEST_F(Deployment, ATapOnAFaceOpensThatHerosBriefAndOneBesideItCloses) {
    // The first is added to the pixel of a place to reach the hero's face; the second is a fixed
    // point outside the brief.
    constexpr engine::Vec2 kBodyToFace{0, 45}, kLeftOfTheBrief{200, 270};
    OpenArmy();
    for (const auto& [pos, hero] : {std::pair(1, "Zhang Fei"), {4, "Guan Yu"}, {6, "Hua Tuo"}, {7, "Huang Zhong"}}) {
        TapAt(PixelOfPlace(pos) + kBodyToFace);
        WaitForElement("btn_xiazhen");
        EXPECT_THAT(TextOf("lbl_wujiangming"), testing::StartsWith(hero));
        TapAt(kLeftOfTheBrief);
        Settle();
        EXPECT_FALSE(Find("btn_xiazhen"));
    }
}

TEST_F(Deployment, TheBriefWithdrawsAHeroAndTheClearButtonAll) {
    OpenArmy();
    Tap("btn_bangzhu");
    Settle();
    // While a popup or a brief is open the scene must not take taps, or they would reach the
    // models behind it.
    EXPECT_FALSE(Scene().Clickable);
    Tap("btn_queding");
    Settle();

    const Ref<ui::UICompment> morale = Find("img_shiqi");
    const int withoutTip = morale->Parent()->NumChildren();
    engine::Input::Post(engine::PointerEvent{engine::PointerEvent::Kind::Down, PixelOf(*morale)});
    RunFrames(5);
    // The tip is one more child of the same parent, there only as long as the finger is down.
    EXPECT_EQ(morale->Parent()->NumChildren(), withoutTip + 1);
    Shot("morale");
    LiftFinger();
    EXPECT_EQ(morale->Parent()->NumChildren(), withoutTip);

    const engine::Vec2 guanYu = PixelOfPlace(4) + engine::Vec2(55, 30);
    // A pinch that begins on a model must not count as a tap, so no brief opens.
    Pinch(guanYu, {300, 300}, {200, 300});
    EXPECT_FALSE(Find("lbl_wujiangming"));
    Drag(guanYu, guanYu + engine::Vec2(6, 0));  // No finger is quite still.
    Settle();
    EXPECT_EQ(TextOf("lbl_wujiangming"), "Guan Yu+1（Lv.10）");
    const float detailsX = Find("btn_xiangqing")->X();
    EXPECT_EQ(Cast<ui::UITextButton>(Find("btn_xiangqing"))->ButtonText(), "Details");
    // The brief is open, so this drag must move nobody: Huang Zhong is still on 7 in the map
    // below.
    Drag(PixelOfPlace(7), PixelOfPlace(3));
    Tap("btn_xiazhen");
    AwaitEdit();
    Settle();
    EXPECT_FALSE(Find("btn_xiazhen"));
    ExpectEverywhere({{1, kZhangFei}, {6, kHuaTuo}, {7, kHuangZhong}});

    Tap("btn_wujiang");
    Settle();
    EXPECT_FALSE(Find("btn_xiazhen"));
    // Opened from this button the brief has no button to withdraw the hero, and the remaining one
    // stands 205 further left than before.
    EXPECT_EQ(Find("btn_xiangqing")->X(), detailsX - 205);
    EXPECT_EQ(Cast<ui::UITextButton>(Find("btn_xiangqing"))->ButtonText(), "Close") << "since here it does no more";
    PressKey(Key::Escape);
    Settle();
    EXPECT_TRUE(Scene().Clickable);

    // The call that clears the field then waits for a new connection, which shows the heroes once more.
    rpc::GameSession::Instance().HangUp();
    for (const char* answer : {"btn_quxiao", "btn_queding"}) {
        EXPECT_EQ(HeroesInStrip(), 2);
        Tap("btn_qingkong");
        Settle();
        EXPECT_FALSE(Scene().Clickable);
        Tap(answer);
        Settle();
        AwaitEdit();
        EXPECT_TRUE(Scene().Clickable);
    }
    EXPECT_THAT(Standing(), IsEmpty());
    EXPECT_EQ(HeroesInStrip(), 5);

    // All ten of the cast need a second page.
    for (int hero = kZhaoYun; hero <= 1010; ++hero) SetHero(hero, 1);
    Leave();
    OpenArmy();
    EXPECT_FALSE(Find("btn_xiayiye"));
    Tap("btn_shangyiye");
    EXPECT_EQ(HeroesInStrip(), 1);
    EXPECT_FALSE(Find("btn_shangyiye"));
    Tap("btn_xiayiye");
    EXPECT_EQ(HeroesInStrip(), 9);
}

TEST_F(Deployment, TheKeysLeadOverTheGridToTheStripTheTabsAndOut) {
    OpenArmy();
    // The front corners are not there to be chosen.
    const std::pair<Key, int> steps[] = {{Key::Up, 2}, {Key::Left, 5}, {Key::Down, 6}, {Key::Down, 6}, {Key::Left, 9}};
    for (const auto& [key, sceneNumber] : steps) {
        PressKeys({key});
        EXPECT_EQ(Scene().currentSelect, sceneNumber);
    }
    PressKeys({Key::Space, Key::Left, Key::Space});
    AwaitEdit();
    EXPECT_THAT(Standing(), Contains(Pair(8, kZhugeLiang)));
    PressKeys({Key::Space});  // The strip is empty now.

    PressKeys({Key::Escape, Key::Up, Key::Right, Key::Right, Key::Right, Key::Space});
    EXPECT_FALSE(Scene().GetEntity().IsActive()) << "The buff button has not opened its tab";
    // One Escape from the tab does not leave the window, whose clear button is still found; Down
    // and Up then bring the scene back.
    PressKey(Key::Escape);
    EXPECT_TRUE(Find("btn_qingkong")) << "The way back is the way there";
    PressKeys({Key::Down, Key::Up});
    EXPECT_TRUE(Scene().GetEntity().IsActive());
    PressKey(Key::Escape);
    WaitForScreen("StateMainMenu");
    EXPECT_FALSE(Scene().GetEntity().IsActive());
}

TEST_F(Deployment, RefreshesReloadsAndVisitsLeaveNothingBehind) {
    OpenArmyAndCountRequests();
    const engine::Vec3 size = Scene().Heros().front()->UnitObj->LocalScale();
    for (int i = 0; i < 10; ++i) {
        Scene().NeedRefresh = true;
        EXPECT_TRUE(Scene().RefreshFormation());
    }
    // Each refresh sets the models up again, so a scale applied on top of the last one would show
    // after ten rounds.
    EXPECT_EQ(Scene().Heros().front()->UnitObj->LocalScale(), size);

    Scene().DisposeFormation();
    Scene().ShowFormation();
    AwaitEdit();
    DragModel(1, PixelOfPlace(3));
    // A listener left over from before the scene was disposed would send the move twice.
    EXPECT_EQ(TakeRequestCount(), 1);

    for (int reconnection = 0; reconnection < 2; ++reconnection) {
        // Holding a reference keeps the old object alive, so the new one cannot take its address
        // and the comparison below stays sound.
        const auto before = data::GameDataManager::Instance().formationData;
        rpc::GameSession::Instance().reconnector.reconnect();
        WaitFor("the reload", [&] { return &data::CurrentFormations() != before.get(); });
        AwaitEdit();
        Settle();
    }
    // Zhang Fei moved from 1 to 3 above, so place 1 is free and the last field hero fits there.
    DeployFirstHero(1);
    EXPECT_EQ(TextOf("lbl_zhujunts"), "Field 5/5");

    test::Census afterTwo;
    for (int visit = 1; visit <= 20; ++visit) {
        Leave();
        OpenArmy();
        // Time for things that are released late to go before they are counted. The second visit
        // is the measure, so what the first visits create and keep does not count as growth; the
        // twentieth may hold no more of it.
        if (visit == 2 || visit == 20) RunFrames(200);
        if (visit == 2) afterTwo = test::TakeCensus();
    }
    for (const auto& [what, count] : test::TakeCensus()) EXPECT_LE(count, afterTwo[what]) << what;
}

TEST_F(Deployment, TheTutorialLeadsFromTheFirstTeamToTheReinforcements) {
    // Gives the guide steps numbers of the test's own, so that the global named step decides which
    // one is due. It must be set before completed() is asked.
    Lua(R"(GuideConstants.GUIDE_INDEX_CHOOSE_TEAM = 50
           GuideConstants.GUIDE_INDEX_HERO_UP_SUPPORT, GuideConstants.GUIDE_INDEX_HERO_UP_SUPPORT_2 = 51, 52
           function GuideUtil.main_menu_chose_one() end)");
    const auto completed = [] { return Lua("return not GuideUtil.need_guide(step)").Boolean(); };
    // With Zhuge Liang the strip now holds three, one for each drop that the steps ask for: 5, 9
    // and 10.
    for (const int hero : {1007, 1008}) SetHero(hero, 1);
    OpenArmy();
    const Ref<ui::DisplayNode> window = Find("btn_fanhui")->Parent()->Parent();
    // The guide adds layers to this window, so the number of children tells whether it is showing.
    const int layers = window->NumChildren();
    Tap("tbn_buzhen");
    EXPECT_EQ(window->NumChildren(), layers);
    // While the guide holds the player these two taps must do nothing: the window stays, and no
    // question about clearing appears.
    Tap("btn_fanhui");
    Tap("btn_qingkong");
    EXPECT_FALSE(ui::KeyWindows::Newest<ui::ComfirmPop>());

    Lua("step = 50");
    Shot("hints");
    HoldFirstHero();
    MoveFinger(PixelOfPlace(3));
    Shot("drag");
    EXPECT_FALSE(Find("cav_hua"));
    // Dropped on bare ground the hero is not deployed, so the hint returns and the step stays
    // open.
    MoveFinger(kBareGround);
    LiftFinger();
    EXPECT_TRUE(Find("cav_hua"));
    EXPECT_FALSE(completed());
    DeployFirstHero(5);
    EXPECT_TRUE(completed());
    EXPECT_FALSE(Find("cav_hua"));
    EXPECT_EQ(window->NumChildren(), layers - 2);

    for (const auto& [step, pos] : {std::pair(51, 9), {52, 10}}) {
        // Set before the window opens again, since the hint is expected as soon as it does.
        Lua(fmt::format("step = {}", step));
        Leave();
        OpenArmy();
        EXPECT_TRUE(Find("cav_hua"));
        EXPECT_FALSE(completed());
        DeployFirstHero(pos);
        EXPECT_TRUE(completed());
    }
}

TEST_F(Deployment, TheFirstLessonHoldsThePlayerOnlyOnItsOwnTab) {
    Lua(R"(GuideConstants.GUIDE_INDEX_CHOOSE_TEAM = 50
           GuideConstants.partner_open_level = 0)");
    for (const char* tab : {"tbn_zhenfa", "tbn_huoban"}) {
        OpenArmy();
        // The guide blocks the way back here, so the window can still be found on the next line.
        Tap("btn_fanhui");
        const Ref<ui::DisplayNode> window = Find("btn_fanhui")->Parent()->Parent();
        const int layers = window->NumChildren();
        Tap(tab);
        Settle();
        Shot(tab);
        // The two guide layers go on any other tab and return with this one, where the clear
        // button is disabled as well.
        EXPECT_EQ(window->NumChildren(), layers - 2);
        Tap("tbn_buzhen");
        EXPECT_EQ(window->NumChildren(), layers);
        EXPECT_FALSE(Find("btn_qingkong")->Enable());
        // The way out works only from the other tab, so go there before leaving.
        Tap(tab);
        Leave();
    }
    OpenArmy();
    // Replaces the screen directly while the guide is up, which must not keep the window open.
    ScreenViewMgr::Instance().Replace(kLobby);
    WaitForScreen(kLobby);
}

TEST_F(Deployment, ScriptsOpenTheWindowAndReachItsScene) {
    ScreenViewMgr::Instance().NavTo(kLobby);
    WaitForScreen(kLobby);
    Lua(R"(heard = {}
           package.loaded["script.State.StatePartner.StatePartner"] = {
               new = function() return {uiOpen = false, OnExit = function() table.insert(heard, "exit") end} end,
               OnInit = function(self) table.insert(heard, "partners") return self end}
           window = ZhenfaUI()
           window:ShowWithSaveable(function(save) table.insert(heard, tostring(save)) end))");
    WaitFor("the models", [] { return Scene().FormationHeroCount() == 4; });
    EXPECT_TRUE(Find("img_save"));
    Tap("btn_qingkong");
    Tap("btn_fanhui");
    // Four heroes stand on 1, 4, 6 and 7, so the first free field place is 3 and the first free
    // reserve place is 8. Heros counts from zero. A hero who is not deployed, such as 1005, gets
    // the point of the first model, and scene number 13 is out of range and must raise an error.
    Lua(R"(local scene = Formation3DManager.Instance
           assert(not scene.Clickable and scene.IsInited and Formation3DManager.IsNeedDispose)
           assert(window.currentState == 0 and window.CurrSelectedFormation.index == 0)
           assert(not window.mUIFormation:isGuiding())
           local first = scene.Heros[0]
           assert(first.Pos == 1 and scene:IsHeroExists(1002) and scene:GetCurrentHeroId() == 1002)
           assert(scene:GetValidPos(false) == 3 and scene:GetValidPos(true) == 8)
           assert(scene:GetVxUIPos(0) == nil and not pcall(scene.ScenePos2HeroPos, scene, 13))
           local centre = scene:GetHeroVxUIPos(1001)
           assert(math.abs(centre.x - 700) < 1 and math.abs(centre.y - 345) < 1)
           assert(scene:GetHeroVxUIPos(1005).x == scene:GetHeroVxUIPos(first.Hero).x)
           scene:FetchValidVxUIPos(4)
           assert(scene.currentSelect == 4)

           scene.OnFormationClicked = function(pos, hero) table.insert(heard, pos) end
           scene.Clickable = true)");
    TapAt(PixelOfPlace(7));
    // The tab is asked for twice but its page may start only once, so "partners" is heard a single
    // time; "exit" follows when the window closes.
    Lua(R"(window:ShowTab(ZhenfaUI.TAB_HUOBAN)
           window:selectTab(ZhenfaUI.TAB_HUOBAN)
           window:OnKeyUp(27)
           assert(window.currentState == 3)
           window:Close())");
    // In order: two answers from the save handler, the tapped position, then the start and the end
    // of the partner page.
    EXPECT_EQ(Lua("return table.concat(heard, ' ')").ToString(), "true false 7 partners exit");

    Lua("window = ZhenfaUI() window:ShowUI(ZhenfaUI.TAB_ZHENFA)");
    EXPECT_TRUE(Find("btn_shiyong")) << "A window that has closed does not choose the next one's tab";
    Lua("window:Close()");
}

}  // namespace
}  // namespace tarvex::game
