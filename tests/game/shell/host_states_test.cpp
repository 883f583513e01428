#include "game/shell/screens/host_states.h"

#include <gmock/gmock.h>

#include "app/app_host.h"
#include "app/lua/tarvex_lua_engine.h"
#include "app/sdk/sdk_records.h"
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
#include "game/shell/screens/hosted_features.h"
#include "game/toolkit/scene/backgrounds.h"
#include "game/toolkit/scene/util.h"
#include "platform/engine/audio/sound.h"
#include "platform/lua/lua_state.h"
#include "support/screen/screen_test.h"
#include "ui/render/stage/tarvex_ui_editor.h"

namespace tarvex::game {
namespace {

using engine::Key;
using testing::ElementsAre;
using testing::IsEmpty;
using Texts = std::vector<std::string>;

constexpr const char* kStoryPicture = "tarvex/icons/hero/dia/a";

/// What is behind the forms: "city" or "void", and whether it is blurred.
std::string Backdrop() {
    const auto* blur = engine::Camera::Main()->GetEntity().Get<ui::BlurBackground>();
    const bool hasCity = ui::Util::GetRoot(StateMainMenu::kCityRoot).IsActive();
    return std::string(blur && blur->Enabled() ? "blurred " : "") + (hasCity ? "city" : "void");
}

void Note(const std::string& call) {
    Singleton<Texts>::Get().push_back(call);
}

void NoteKey(const char* who, Key key) {
    Note(fmt::format("{} {}", who, static_cast<int>(key)));
}

template <class Base>
class Noting : public Base {
public:
    void Init() override { this->AssignRoot(MakeRef<ui::UICompment>(), false); }
    void OnShow() override { Note("show on " + Backdrop()); }
    void OnClose() override { Note("close on " + Backdrop()); }
    void OnKeyUp(Key key) override { NoteKey("up", key); }
    void OnKeyDown(Key key) override { NoteKey("down", key); }
};

Ref<ui::VxUIFormBase> MakeForm(const std::string& name) {
    Note(name);
    return MakeRef<Noting<ui::VxUIFormBase>>();
}

class Hosts : public test::ScreenTest {
protected:
    Hosts() {
        RegisterShellTypes();
        camera->GetEntity().SetTag("Main");
        StartLua();
        player.roleData = MakeRef<data::RoleData>();
        player.pveData = MakeRef<data::PvEData>();
        // The real one would reset the client.
        ScreenViewMgr::RegViews(MakeRef<ScreenViewProxy<ScreenView>>("StateLogin"));
        RegisterScreens();
        ConnectForms();
        stack.Push("StateEmpty");
        Calls();
    }

    void ConnectForms() {
        features.heroList = [] { return MakeForm("heroes"); };
        features.chapterMap = [](bool first, int level) { return MakeForm(fmt::format("map {} {}", first, level)); };
        features.stageDetail = [](bool first) { return MakeForm(fmt::format("stage {}", first)); };
        features.showHeroDetail = [this](const Ref<data::HeroData>& shown, bool isAtlas) {
            EXPECT_EQ(shown, hero);
            const auto form = MakeForm(fmt::format("hero {}", isAtlas));
            form->Show();
            return form;
        };
    }

    /// Those since it was last asked, after some frames.
    Texts Calls() {
        RunFrames(2);
        return std::exchange(Singleton<Texts>::Get(), {});
    }

    Texts Open(const std::string& name, ScreenArgs args = {}) {
        stack.NavToWithArgs(name, std::move(args));
        return Calls();
    }

    Texts Back() {
        stack.Pop();
        return Calls();
    }

    Texts Stroke(Key key) {
        for (const char* message : {"onKeyDownDeal", "onKeyUpDeal"})
            stack.GetEntity().Broadcast(message, static_cast<int>(key));
        return Calls();
    }

    /// As a script would pass it on: the stack gives a running screen only Escape.
    Texts PassKey(Key key) {
        stack.currentView()->OnKeyUp(key);
        return Calls();
    }

    void ResetBackdrop(bool blur) {
        ui::Util::GetRoot(StateMainMenu::kCityRoot).SetActive(true);
        ui::Util::EnableBlur(blur);
    }

    ScreenViewMgr& stack = ScreenViewMgr::Instance();
    HostedFeatures& features = HostedFeatures::Instance();
    data::GameDataManager& player = data::GameDataManager::Instance();
    ui::TarvexUIEditor& editor = ui::TarvexUIEditor::Instance();
    const Ref<data::HeroData> hero = MakeRef<data::HeroData>();
};

TEST_F(Hosts, ShowANewFormOnEachEntryAndGiveItKeysOnlyWhileTheyRun) {
    const struct {
        const char* screen;
        std::string form, backdrop;
        Texts keys;
        const char* backdropLeft;
    } cases[] = {
        {"StateHeroView", "heroes", "blurred city", {"down 27", "up 27"}, "city"},
        {"StatePvE", "map false -1", "blurred void", {"up 27"}, "void"},
        {"StatePvEDetail", "stage false", "blurred void", {"up 27"}, "void"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.screen);
        ResetBackdrop(false);
        const Texts entry{c.form, "show on " + c.backdrop}, exit{"close on " + c.backdrop};
        EXPECT_EQ(Open(c.screen), entry);
        EXPECT_EQ(Stroke(Key::Escape), c.keys);

        EXPECT_EQ(Open("StateRunTime"), exit);
        EXPECT_EQ(Backdrop(), c.backdropLeft);
        EXPECT_THAT(Stroke(Key::Escape), IsEmpty());

        EXPECT_EQ(Back(), entry);
        EXPECT_EQ(Back(), exit);
    }
}

TEST_F(Hosts, TheCampaignTakesItsArgumentsOnceAndReleasesItsPictures) {
    EXPECT_EQ(Open("StatePvE", {true, ToValue(data::Constants::PvEDifficultyType::DIFFICULT)}).at(0), "map true 2");
    editor.AddImage(kStoryPicture);
    EXPECT_EQ(Open("StatePvEDetail", {true}).at(1), "stage true");
    EXPECT_EQ(editor.GetMapCount(true, false), 0);
    EXPECT_EQ(Back().at(1), "map false -1");
    Back();
    EXPECT_EQ(Open("StatePvE", {true}).at(0), "map true -1");
    Back();

    log.Clear();
    EXPECT_THAT(Open("StatePvE", {2, "hard"}), IsEmpty());
    EXPECT_TRUE(log.Contains("Cannot convert"));
    log.Clear();
    EXPECT_THAT(Stroke(Key::Escape), IsEmpty());
    Back();
    EXPECT_EQ(Backdrop(), "void");
}

TEST_F(Hosts, TheHeroDetailReadsWhatWasLeftInTheRolesData) {
    const Ref<lua::LuaTable> extendData = player.roleData->ExtendData();
    const auto table = [&](const std::string& items) {
        return lua::AsFunction(Lua("return function(hero) return {" + items + "} end"))->Call({hero});
    };
    for (const auto& [value, form] : {std::pair(table("hero, 'True'"), "hero true"),
                                      {table("hero, false"), "hero false"},
                                      {ToValue(Array<Value>{hero, true}), "hero true"}}) {
        extendData->Set("NavToArgs", value);
        EXPECT_THAT(Open("StateHeroInfo"), ElementsAre(form, "show on blurred city"));
        EXPECT_THAT(Stroke(Key::Escape), IsEmpty());
        EXPECT_THAT(Back(), ElementsAre("close on blurred city"));
    }
    for (const Value& bad : {Value(), Value(7), table("hero"), table("hero, 'maybe'"), table("'hero', true")}) {
        extendData->Set("NavToArgs", bad);
        EXPECT_THAT(Open("StateHeroInfo"), IsEmpty());
        EXPECT_EQ(log.Errors().size(), 1u);
        log.Clear();
        Back();
        EXPECT_EQ(Backdrop(), "city");
    }
}

TEST_F(Hosts, PrepareTheSceneForABattleAndEndItOnExit) {
    Lua("VxUICache = {}");
    app::TarvexLuaEngine::Lua()->Set("note", ToValue(std::function<void(std::string)>(&Note)));
    Lua("function VxUICache.Dispose() note('cache') end");
    const struct {
        const char* screen;
        Texts entry;
        int imagesInBattle, imagesLeft;
        const char* backdropLeft;
    } cases[] = {
        {"StateBattleTroops", {"close on blurred city", "cache"}, 0, 0, "blurred city"},
        {"StateBattleReplay", {"close on void", "cache"}, 0, 0, "blurred void"},
        {"StatePVPBattle", {"cache"}, 2, 2, "blurred void"},
        {"StateTimePVEBattle", {}, 2, 2, "blurred city"},
        {"StateStoryPVEBattle", {}, 2, 1, "blurred city"},
    };
    battle::BattleMgr& battles = battle::BattleMgr::Instance();
    battles.isAuto = false;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.screen);
        ResetBackdrop(true);
        for (const char* name : {kStoryPicture, "b"}) editor.AddImage(name);
        const auto popup = MakeForm("popup");
        popup->SetIsFullScreen(false);
        popup->Show();
        battles.isEnermyFirstDead = true;
        Calls();

        EXPECT_EQ(Open(c.screen), c.entry);
        EXPECT_EQ(editor.GetMapCount(true, false), c.imagesInBattle);
        EXPECT_TRUE(battles.isEnermyFirstDead);

        Back();
        EXPECT_FALSE(battles.isEnermyFirstDead);
        EXPECT_EQ(editor.GetMapCount(true, false), c.imagesLeft);
        EXPECT_EQ(Backdrop(), c.backdropLeft);

        RunFrames(10);
        auto& music = *engine::Entity::Find("MusicMgrInstance")->Get<engine::SoundSource>();
        ASSERT_TRUE(music.Clip());
        EXPECT_EQ(music.Clip()->Name(), data::Constants::MainCityMusic);
        music.SetClip(nullptr);
        popup->Close(false);
    }
}

TEST_F(Hosts, TheStoryBattleMarksItsStageAndFollowsTheAccount) {
    battle::BattleMgr::Instance().isAuto = false;
    Open("StateStoryPVEBattle");
    EXPECT_EQ(player.pveData->LastStageID, -6);
    EXPECT_EQ(camera->GetEntity().Position(), ui::Util::State().battleCameraPiosition);

    stack.GetEntity().Broadcast("OnUserLogout");
    Calls();
    EXPECT_EQ(stack.currentState(), "StateLogin");
    EXPECT_THAT(stack.currentView()->args, ElementsAre(Value(true)));

    Open("StateStoryPVEBattle");
    const auto account = MakeRef<app::LoginResultBrief>();
    stack.GetEntity().Broadcast("OnUserSwitchAccountSuc", account);
    Calls();
    EXPECT_THAT(stack.currentView()->args, ElementsAre(Value(true), Value(account)));
}

TEST_F(Hosts, WithoutItsFeatureAScreenLeavesThePlayerAToastAndItsNameToScripts) {
    const auto registers = [](const char* name) {
        return ScreenViewMgr::RegViews(MakeRef<ScreenViewProxy<ScreenView>>(name));
    };
    const auto& alerts = ui::UIStage::Instance().GetUIAlertLayer();
    const int before = alerts->NumChildren();
    EXPECT_FALSE(registers("StateHeroView"));

    features = {};
    for (const char* name : {"StateHeroView", "StateHeroInfo", "StatePvE", "StatePvEDetail"}) {
        SCOPED_TRACE(name);
        Open(name);
        EXPECT_EQ(stack.currentState(), "StateEmpty");
        EXPECT_EQ(alerts->NumChildren(), before + 1);
        EXPECT_TRUE(registers(name));
    }
}

}  // namespace
}  // namespace tarvex::game
