// What battles, duels and the hero screens leave behind, and how the login screen and the city clear it away.

#include "app/assets/object_pool_mgr.h"
#include "app/lua/tarvex_lua_engine.h"
#include "app/sdk/vx_sdk_wrapper.h"
#include "game/battle/hud/panel_single_tips.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/signal_slot.h"
#include "game/battle/modes/story_manager.h"
#include "game/battle/view/panel_head_tips.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/duel/full/one_vs_one_local.h"
#include "game/features/formation/scene/formation_cache_manager.h"
#include "game/navigation/screen_view_mgr.h"
#include "platform/engine/time.h"
#include "platform/lua/lua_state.h"
#include "support/client/client_test.h"
#include "support/client/shown_texts.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/template_manager.h"
#include "zone/model/templates/unit_info.h"

namespace tarvex::test {
namespace {

using battle::PanelHeadTips;
using battle::StoryManager;
using engine::Entity;
using engine::Handle;
using game::FormationCacheManager;
using game::OneVsOneLocal;

// Runs in the client's one Lua state, so globals set by one chunk, such as stopped, can be read by
// a later one.
Value Lua(const std::string& chunk) {
    return app::TarvexLuaEngine::Lua()->DoString(chunk);
}

class Leftovers : public ClientTest {
protected:
    void SetUp() override {
        Start(R"("OpenCustomSplash": 0,)");
        ReachLogin();
        // Replaces the story scripts. An id above 0 gives a story that appends its id to stopped
        // when it ends, and any other id gives nil. The text thus records which stories were
        // stopped, how often and in what order.
        Lua(R"(stopped = ""
            Story = {LoadStory = function(id)
                if id > 0 then return {StopStory = function() stopped = stopped .. id end} end
            end})");
    }

    // Counts game time by the frame delta instead of the wall clock. It can overshoot by a part of
    // the last step, and does nothing for zero or less.
    void RunSeconds(float seconds) {
        for (; seconds > 0; seconds -= engine::Time::Delta()) RunFrames();
    }

    Handle<Entity> LoadHero(int templateId) {
        Handle<Entity> model;
        // The callback writes to a local variable, so the method must not return before it has
        // run. The wait below sees to that, whether the model comes at once or some frames later.
        FormationCacheManager::Instance().LoadHero(templateId, [&](Entity& loaded) { model = loaded; });
        WaitFor("the model", [&] { return static_cast<bool>(model); });
        return model;
    }
};

TEST_F(Leftovers, OneStoryRunsAtATimeAndFinishesOnce) {
    StoryManager& stories = StoryManager::Instance();
    int finishes = 0;
    stories.OnStoryStop = [&] { ++finishes; };
    const auto first = stories.LoadStory(1);
    // Asking for the story that is already running gives the same object and does not restart it.
    EXPECT_EQ(stories.LoadStory(1), first);
    // Finishing twice must report once, and must stop the script once, as the text at the end
    // shows.
    Lua("local story = StoryManager.Instance.currentStory story:OnStoryFinish() story:OnStoryFinish()");
    EXPECT_EQ(finishes, 1);

    bool isReady = false;
    stories.LoadStory(2)->PreloadStoryRes([&] { isReady = true; });
    EXPECT_TRUE(isReady);
    // There is no story 0, but asking for it still ends story 2 and leaves none current.
    EXPECT_FALSE(stories.LoadStory(0));
    EXPECT_FALSE(stories.currentStory);
    // Story 1 was stopped once and then story 2 once. A second stop of the first would give "112".
    EXPECT_EQ(Lua("return stopped").ToString(), "12");
}

TEST_F(Leftovers, HeadNumbersWaitOutAPauseAndAreUsedAgain) {
    PanelHeadTips& panel = Require(PanelHeadTips::Get());
    // Names count from 0, so the eleventh label is "tips_010". A pool that made a new one in the
    // second round would go on with "tips_011".
    const auto launchEleven = [&] {
        for (int i = 0; i < 10; ++i) panel.ApplyLabel();
        return Handle<Entity>(panel.ApplyLabel().GetEntity());
    };
    const Handle<Entity> last = launchEleven();
    EXPECT_EQ(last->Name(), "tips_010");
    battle::SignalSlot::ExcBattlePauseEvent(true, true);
    // A second is long enough for a label to run out, as the same wait after the pause shows, so
    // here only the pause keeps it.
    RunSeconds(1);
    EXPECT_TRUE(last->ActiveSelf());
    battle::SignalSlot::ExcBattlePauseEvent(false, true);
    RunSeconds(1);
    EXPECT_FALSE(last->ActiveSelf());

    const Handle<Entity> again = launchEleven();
    EXPECT_FALSE(panel.GetEntity().FindChild("tips_011"));
    RunSeconds(2);
    EXPECT_FALSE(again->ActiveSelf());
    panel.Clear();
    // The entities are gone only after a frame has run.
    RunFrames();
    EXPECT_FALSE(last);
    // The panel must still hand out labels after it was cleared.
    EXPECT_EQ(panel.ApplyLabel().Depth, 7);
}

TEST_F(Leftovers, TheCityStopsTheStoryAndDropsTheDuelSceneAndTheWayBack) {
    StoryManager::Instance().LoadStory(5);
    const Handle<Entity> scene = Entity::Create("Plain");
    OneVsOneLocal::Instance().KeepScene(*scene);
    EnterCity();
    EXPECT_EQ(Lua("return stopped").ToString(), "5");
    EXPECT_FALSE(scene);
    EXPECT_EQ(Lua("return Native.Is(Util.OneVsOneLocal, OneVsOneLocal)"), Value(true));
    EXPECT_EQ(Lua("return Native.Is(Util.OneVsOneLocal2, OneVsOneLocal2)"), Value(true));
    EXPECT_FALSE(Entity::Find("UiEffectCamera")) << "it rests until a duel";

    // Sets two values that entering the city resets and three that it must keep.
    Lua("HeroSoulAcquire.uiFromPillage = true HeroInfoUI.mCurrTab = 3 HeroSoulAcquire.activeLevel = 2 "
        "HeroSoulAcquire.needClose = true HeroInfoUI.herodataRecord = GameDataManager.Instance.roleData.heroList[0]");
    // Joins them into one text: "true32true" is the flag, tab 3, level 2, and the last two
    // together. After the city is entered again, the flag is false and the tab is 1.
    const std::string read = R"(return tostring(HeroSoulAcquire.uiFromPillage) .. HeroInfoUI.mCurrTab ..
        HeroSoulAcquire.activeLevel .. tostring(HeroSoulAcquire.needClose and HeroInfoUI.herodataRecord ~= nil))";
    EXPECT_EQ(Lua(read).ToString(), "true32true");
    game::ScreenViewMgr::Instance().NavTo("StateMainMenu");
    EXPECT_EQ(Lua(read).ToString(), "false12true") << "Scripts read the rest";
}

TEST_F(Leftovers, WhatScriptsPutOnTheStageGoesWithThem) {
    EnterCity();
    // Puts a button on each of three layers and shows a form that opens a new copy of itself
    // whenever it is closed. Clearing the stage must neither be defeated by that nor by the global
    // kept, which still refers to its button.
    Lua(R"(local function Button(name)
            local button = CommonUI.Editor.UI.UECanvas()
            button.EditName = name
            button:setSize(1280, 720)
            button.OnTouchClick = function() button.Visible = false end
            return button
        end
        VxUI.UIStage.Instance:HUDLayerAddChild(Button("chat"))
        VxUI.UIStage.Instance:UILayerAddChild(Button("map"))
        kept = Button("clock")
        VxUI.UIStage.Instance:GetUIAlertLayer():AddChild(kept)
        function Insist()
            local form = VxUIFormBase()
            form.IsFullScreen = false
            form:LoadFromFile("/ui_edit/xml/tarvex/gallery/note.gui.xml", true)
            form.root.EditName = "letter"
            form.eventClose:Add(Insist)
            form:Show()
        end
        Insist()
        Tip.Toast("The realm closes for an hour.", 60))");
    RunFrames();
    EXPECT_TRUE(Find("chat") && Find("map") && Find("clock") && Find("letter"));
    app::VxSDKWrapper::Instance().Logout();
    WaitForScreen("StateLogin");
    EXPECT_FALSE(Find("chat") || Find("map") || Find("clock") || Find("letter"));
    EXPECT_THAT(Texts(), testing::HasSubstr("closes for an hour")) << "The player has yet to read it";
}

TEST_F(Leftovers, ModelsAreKeptWhileTheirHeroesAreInUseAndLoggingOutClearsEverything) {
    EnterCity();
    const Ref<data::HeroData> hero = data::CurrentRole().heroList.at(0);
    const int used = hero->heroConfig->ID;
    // Has to differ from the hero in use, whichever that is: 1006 if it is 1001, otherwise 1001.
    const int unused = used == 1001 ? 1006 : 1001;
    // The sample has no hero models, so an effect stands in.
    for (const int id : {used, unused}) {
        battle::BattleMgr::Instance().Templates()->Templates()->getUnit(id)->FileName =
            "/res/tarvex/effect/loading.assetBundles";
    }
    // Drops what was pooled before the file names were changed, so that the loads below use the
    // new ones.
    app::ObjectPoolMgr::Instance().Dispose();
    Handle<Entity> early;
    // Not waited for, so the next request for the same hero may come while this one is under way.
    // Both must get the same model.
    FormationCacheManager::Instance().LoadHero(used, [&](Entity& model) { early = model; });
    const Handle<Entity> kept = LoadHero(used), spare = LoadHero(unused);
    EXPECT_EQ(early, kept);
    FormationCacheManager::Instance().DisposeUnusedHeros({hero});
    RunFrames();
    EXPECT_TRUE(kept);
    EXPECT_FALSE(spare);

    AllowError("broken story");
    // Stopping this story throws. The logout must still clear the story and everything checked
    // after it.
    Lua("Story.LoadStory = function() return {StopStory = function() error('broken story') end} end");
    StoryManager::Instance().LoadStory(1);
    const Handle<battle::PanelSingleTips> duelPanel = battle::PanelSingleTips::Show();
    const Handle<Entity> scene = Entity::Create("Plain"), fighters = OneVsOneLocal::Instance().Root();
    OneVsOneLocal::Instance().KeepScene(*scene);
    const float step = engine::Time::FixedDelta();
    // Changed as a battle could leave it; logging out must bring back the old step.
    engine::Time::SetFixedDelta(step / 2);

    LogOut();
    EXPECT_FALSE(StoryManager::Instance().currentStory);
    EXPECT_FALSE(duelPanel);
    EXPECT_FALSE(kept);
    EXPECT_FALSE(scene);
    EXPECT_FALSE(fighters);
    EXPECT_EQ(engine::Time::FixedDelta(), step);
}

}  // namespace
}  // namespace tarvex::test
