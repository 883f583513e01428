/*
 * Opens form screens and battle screens through ScreenViewMgr and checks what each of them shows,
 * what it does to the scene, and what is left once it is gone. The form tests run in the city and
 * wait for every arrival, while the battle tests build a smaller scene and step frames by hand.
 * Both judge the background with Backdrop(). The battle tests also share one list of noted calls:
 * Note() appends to it and Calls() empties it, so every check covers just what happened since the
 * one before.
 */
#include "game/shell/screens/host_states.h"

#include <gmock/gmock.h>

#include "app/app_host.h"
#include "app/lua/tarvex_lua_engine.h"
#include "app/sdk/sdk_records.h"
#include "app/util/scene_roots.h"
#include "city/city_fixture.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/constants.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/navigation/screen_view_proxy.h"
#include "game/shell/city/state_main_menu.h"
#include "game/shell/register.h"
#include "game/toolkit/forms/form_base.h"
#include "game/toolkit/scene/backgrounds.h"
#include "platform/engine/audio/sound.h"
#include "platform/lua/lua_state.h"
#include "support/screen/screen_test.h"
#include "ui/render/stage/tarvex_ui_editor.h"

namespace tarvex::game {
namespace {

using testing::ElementsAre;
using Texts = std::vector<std::string>;

// One of the two pictures put into the editor's cache before each battle. The story battle is the
// one row whose count drops on leaving, from 2 to 1.
constexpr const char* kStoryPicture = "tarvex/icons/hero/dia/a";

/// What is behind the forms: "city" or "void", and whether it is blurred.
std::string Backdrop() {
    // The camera may have no blur component at all, which counts as not blurred, just like one
    // that is switched off.
    const auto* blur = engine::Camera::Main()->GetEntity().Get<ui::BlurBackground>();
    // Looks at the root's active flag, so a city that is loaded but switched off reads as "void".
    const bool hasCity = app::SceneRoots::GetRoot(StateMainMenu::kCityRoot).IsActive();
    return std::string(blur && blur->Enabled() ? "blurred " : "") + (hasCity ? "city" : "void");
}

class FormHosts : public test::City {
protected:
    void Open(const std::string& screen, ScreenArgs args = {}) {
        ScreenViewMgr::Instance().NavToWithArgs(screen, std::move(args));
        Arrive(screen);
    }
    // Goes through the Escape key rather than Pop(), so the screen's own key handling is tested
    // too. The name given is the screen expected underneath.
    void Back(const std::string& screen) {
        PressKey(engine::Key::Escape);
        Arrive(screen);
    }
    // The name alone can match before the screen has come to rest, hence Settle() after the wait.
    void Arrive(const std::string& screen) {
        WaitForScreen(screen);
        Settle();
    }
};

TEST_F(FormHosts, ShowANewFormOnEachEntryOverTheirBackdropAndEscapeLeavesThem) {
    SetDrawing(false);
    // Only the first entry spells out the pair; the braced ones take their type from it.
    for (const auto& [screen, form] : {std::pair("StateBag", "ui_beibao_beibao"),
                                       {"StateHeroView", "ui_wujiang_xuanze"},
                                       {"StatePvE", "ui_guanka_xuanze_tongyong"}}) {
        SCOPED_TRACE(screen);
        Open(screen);
        // Holding the first form keeps its address from being reused, so the comparison with the
        // second one further down means something.
        const Ref<ui::UICompment> first = Find(form);
        ASSERT_TRUE(first);
        EXPECT_EQ(Backdrop(), "blurred void");
        Open("StateEmpty");
        EXPECT_FALSE(Find(form));
        ScreenViewMgr::Instance().Pop();
        Arrive(screen);
        EXPECT_TRUE(Find(form));
        EXPECT_NE(Find(form), first);
        Back("StateMainMenu");
        EXPECT_FALSE(Find(form));
        EXPECT_EQ(Backdrop(), "city");
    }
}

// Arguments lead straight to the map on the first entry. Coming back by Pop() shows the choice of
// maps instead, so they must not be applied again.
TEST_F(FormHosts, TheCampaignTakesItsArgumentsOnce) {
    SetDrawing(false);
    constexpr const char *kChoice = "cav_select", *kMap = "cav_beijing";
    Open("StatePvE", {true, ToValue(data::Constants::PvEDifficultyType::NORMAL)});
    EXPECT_TRUE(Find(kMap));
    Open("StateEmpty");
    ScreenViewMgr::Instance().Pop();
    Arrive("StatePvE");
    EXPECT_TRUE(Find(kChoice));
    ScreenViewMgr::Instance().Pop();
    Arrive("StateMainMenu");

    // A number stands where the flag was and a text where the difficulty was. The conversion error
    // is logged and the form stays away.
    AllowError("Cannot convert");
    Open("StatePvE", {2, "hard"});
    EXPECT_FALSE(Find("ui_guanka_xuanze_tongyong"));
}

TEST_F(FormHosts, TheHeroDetailReadsWhatWasLeftInTheRolesData) {
    SetDrawing(false);
    const Ref<data::HeroData> hero = data::CurrentRole().GetHeroByTemplateId(1001);
    const Ref<lua::LuaTable> extendData = data::CurrentRole().ExtendData();
    // The chunk returns a function that is then called with the hero, so the Lua table holds that
    // very object. "hero, true" becomes {hero, true}.
    const auto table = [&](const std::string& items) {
        return lua::AsFunction(Lua("return function(hero) return {" + items + "} end"))->Call({hero});
    };
    // The screen gets no arguments of its own; it has to find them under NavToArgs. Each call ends
    // in the main menu, where the next one starts.
    const auto showsHero = [&](const Value& arguments) {
        extendData->Set("NavToArgs", arguments);
        Open("StateHeroInfo");
        const bool isShown = Find("ui_wujiang_xinxi_tongyong") != nullptr;
        ScreenViewMgr::Instance().Pop();
        Arrive("StateMainMenu");
        return isShown;
    };
    // The flag may be a text in any case or a boolean, and the pair may be a Lua table or a native
    // array.
    for (const Value& good : {table("hero, 'False'"), table("hero, true"), ToValue(Array<Value>{hero, false})})
        EXPECT_TRUE(showsHero(good));
    for (const char* error : {"NavToArgs must hold", "Cannot convert", "is not a valid flag"}) AllowError(error);
    // In turn: nothing, no list, a list that is too short, a text that is no flag, and a text in
    // place of the hero.
    for (const Value& bad : {Value(), Value(7), table("hero"), table("hero, 'maybe'"), table("'hero', true")})
        EXPECT_FALSE(showsHero(bad));
}

void Note(const std::string& call) {
    Singleton<Texts>::Get().push_back(call);
}

// Notes the backdrop at the moment it is closed. "close on void" therefore proves that the blur
// was already off when the battle screen closed the popups.
class Popup final : public ui::VxUIFormBase {
public:
    void Init() override { AssignRoot(MakeRef<ui::UICompment>(), false); }
    void OnClose() override { Note("close on " + Backdrop()); }
};

class BattleHosts : public test::ScreenTest {
protected:
    BattleHosts() {
        RegisterShellTypes();
        camera->GetEntity().SetTag("Main");
        // There is no city here, so Backdrop() must read "void" from the start.
        app::SceneRoots::GetRoot(StateMainMenu::kCityRoot).SetActive(false);
        StartLua();
        player.roleData = MakeRef<data::RoleData>();
        player.pveData = MakeRef<data::PvEData>();
        // The real one would reset the client.
        ScreenViewMgr::RegViews(MakeRef<ScreenViewProxy<ScreenView>>("StateLogin"));
        RegisterScreens();
        log.Clear();  // Of the real one, whose name is taken.
        stack.Push("StateEmpty");
        Calls();
    }

    /// Those since it was last asked, after some frames.
    Texts Calls() {
        RunFrames(2);
        return std::exchange(Singleton<Texts>::Get(), {});
    }

    Texts Open(const std::string& name) {
        stack.NavToWithArgs(name, {});
        return Calls();
    }

    Texts Back() {
        stack.Pop();
        return Calls();
    }

    ScreenViewMgr& stack = ScreenViewMgr::Instance();
    data::GameDataManager& player = data::GameDataManager::Instance();
    ui::TarvexUIEditor& editor = ui::TarvexUIEditor::Instance();
};

TEST_F(BattleHosts, PrepareTheSceneForABattleAndEndItOnExit) {
    Lua("VxUICache = {}");
    app::TarvexLuaEngine::Lua()->Set("note", ToValue(std::function<void(std::string)>(&Note)));
    Lua("function VxUICache.Dispose() note('cache') end");
    // Two pictures are cached before each row. The first two screens drop them on entry, the next
    // two leave them alone, and the story battle drops one on exit.
    const struct {
        const char* screen;
        Texts entry;
        int imagesInBattle, imagesLeft;
    } cases[] = {
        {"StateBattleTroops", {"close on void", "cache"}, 0, 0},
        {"StateBattleReplay", {"close on void", "cache"}, 0, 0},
        {"StatePVPBattle", {"cache"}, 2, 2},
        {"StateTimePVEBattle", {}, 2, 2},
        {"StateStoryPVEBattle", {}, 2, 1},
    };
    battle::BattleMgr& battles = battle::BattleMgr::Instance();
    battles.isAuto = false;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.screen);
        // Repeated for every row, as some rows remove them. Adding a name that is still cached
        // leaves the count at 2.
        for (const char* name : {kStoryPicture, "b"}) editor.AddImage(name);
        const auto popup = MakeRef<Popup>();
        popup->SetIsFullScreen(false);
        popup->Show();
        // Still set after entry and cleared after Back(), which shows that the reset belongs to
        // the exit.
        battles.isEnermyFirstDead = true;
        Calls();

        EXPECT_EQ(Open(c.screen), c.entry);
        EXPECT_EQ(Backdrop(), "void");
        EXPECT_EQ(editor.GetMapCount(true, false), c.imagesInBattle);
        EXPECT_TRUE(battles.isEnermyFirstDead);

        Back();
        EXPECT_FALSE(battles.isEnermyFirstDead);
        EXPECT_EQ(editor.GetMapCount(true, false), c.imagesLeft);
        EXPECT_EQ(Backdrop(), "blurred void");

        RunFrames(10);
        auto& music = *engine::Entity::Find("MusicMgrInstance")->Get<engine::SoundSource>();
        ASSERT_TRUE(music.Clip());
        EXPECT_EQ(music.Clip()->Name(), data::Constants::MainCityMusic);
        // Without this the next row could pass on the music that this one started.
        music.SetClip(nullptr);
        // Not every screen closes the popup on entry. Whatever this notes is thrown away by the
        // next row's Calls().
        popup->Close(false);
    }
}

// The stack is StateEmpty, the battle, StateYuanfen. One Pop() uncovers the battle, which must
// then leave by itself, so StateEmpty ends up on top.
TEST_F(BattleHosts, LeadOnBackWhenTheirBattleIsOver) {
    Lua("VxUICache = {Dispose = function() end}");
    battle::BattleMgr::Instance().isAuto = false;
    for (const char* screen : {"StateBattleTroops", "StateBattleReplay", "StatePVPBattle", "StateTimePVEBattle"}) {
        Open(screen);
        // The result leads on to a screen that was not below the battle.
        Open("StateYuanfen");
        Back();
        // Gives the battle two more frames for its own step back.
        Calls();
        EXPECT_EQ(stack.currentState(), "StateEmpty") << screen;
    }
}

TEST_F(BattleHosts, TheStoryBattleMarksItsStageAndFollowsTheAccount) {
    battle::BattleMgr::Instance().isAuto = false;
    Open("StateStoryPVEBattle");
    EXPECT_EQ(player.pveData->LastStageID, -6);

    stack.GetEntity().Broadcast("OnUserLogout");
    Calls();
    EXPECT_EQ(stack.currentState(), "StateLogin");
    EXPECT_THAT(stack.currentView()->args, ElementsAre(Value(true)));

    // The logout has replaced the battle with the login screen, so it is opened again for the
    // second message.
    Open("StateStoryPVEBattle");
    const auto account = MakeRef<app::LoginResultBrief>();
    stack.GetEntity().Broadcast("OnUserSwitchAccountSuc", account);
    Calls();
    // Switching accounts hands the login screen the broadcast account as a second argument, where
    // a plain logout gives just the flag.
    EXPECT_THAT(stack.currentView()->args, ElementsAre(Value(true), Value(account)));
}

}  // namespace
}  // namespace tarvex::game
