// What lies behind the forms, on the way through several of them and back.

#include "app/util/scene_roots.h"
#include "core/util/numbers.h"
#include "game/battle/modes/battle_stage.h"
#include "game/data/formation/formation_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/features/heroes/heroes.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/game_session.h"
#include "game/shell/city/state_main_menu.h"
#include "game/toolkit/scene/backgrounds.h"
#include "platform/engine/render/camera.h"
#include "support/client/army_test.h"

namespace tarvex::test {
namespace {

constexpr int kGuanYu = 1001;

class BackdropTest : public ArmyTest {
protected:
    void SetUp() override { EnterGame(); }

    /// The scenes that are there, "blurred" or not, and from where the main camera sees them.
    static std::string Behind() {
        const engine::Entity& camera = engine::Camera::Main()->GetEntity();
        const auto* blur = camera.Get<ui::BlurBackground>();
        // The text begins with "blurred" or with nothing, and a scene adds its name with a blank
        // before it. The drill ground alone therefore reads " drill ground from 50", and the
        // expectations below need that leading blank.
        std::string text = blur && blur->Enabled() ? "blurred" : "";
        if (app::SceneRoots::GetRoot(game::StateMainMenu::kCityRoot).IsActive()) text += " city";
        // Existing() may yield nothing, so the pointer is checked before the entity is asked
        // whether it is active.
        if (const auto* ground = game::Formation3DManager::Existing(); ground && ground->GetEntity().IsActive())
            text += " drill ground";
        if (const auto stage = battle::BattleStage::Instance().CurrentRoot; stage && stage->IsActive())
            text += " battle";
        return text + " from " + ToText(ToInt(camera.Position().y));
    }

    /// From a hero's details to the formation window that the card of his first relation opens.
    void FollowRelation() {
        Tap("tbn_yuanfen");
        Rest();
        const auto card = Cast<ui::UIScrollPan>(Find("scl_yuanfen"))->GetGridAt(0, 0);
        // The icon is looked up inside the first card of the list and then tapped by its pixel, so
        // its name is resolved within that card.
        TapAt(PixelOf(*Cast<ui::UICompment>(card->GetChildAt(0))->GetUI("cav_jieyi1")));
        WaitForElement("lbl_zhujunts");
        // The label alone does not prove that the models stand. Tests drag them right after this
        // call, so it waits for at least one.
        WaitFor("the models", [] { return Scene().FormationHeroCount() > 0; });
        Rest();
    }
    void Photograph(const std::string& name) {
        // Drawing is on for two frames and the shot, and off afterwards, so a test that goes on
        // from here runs undrawn.
        SetDrawing(true);
        RunFrames(2);
        Shot(name);
        SetDrawing(false);
    }
    void Back() {
        Tap("btn_fanhui");
        Rest();
    }
};

TEST_F(BackdropTest, TheFormationCanBeEditedInASecondWindowAndThenAgainInTheFirst) {
    SetHero(1006, 10);
    OpenArmy();
    const std::string drillGround = Behind();
    // The full text is checked once here. Later steps compare with the variable, which shows that
    // they return to this very scene and camera height.
    EXPECT_EQ(drillGround, " drill ground from 50");
    TapAt(PixelOfPlace(4));
    Settle();
    Tap("btn_xiangqing");
    Rest();
    // A second formation window now lies over the hero's details, which lie over the first. The
    // calls of Back() below unwind them in reverse, after the buff's panel and the page under it.
    FollowRelation();
    EXPECT_EQ(Behind(), drillGround);
    DragModel(1, PixelOfPlace(3));
    DeployFirstHero(1);
    Tap("btn_zhenfa");
    Settle();
    // No scene is named here: while this page is open the drill ground is inactive and the blur is
    // on.
    EXPECT_EQ(Behind(), "blurred from 50");
    Tap("btn_shengji");
    Settle();
    Back();
    EXPECT_TRUE(Find("btn_shiyong")) << "Only the panel for a buff's level has closed";
    Back();
    EXPECT_EQ(Behind(), drillGround);
    Back();
    EXPECT_TRUE(Find("scl_yuanfen"));
    Back();
    EXPECT_EQ(Behind(), drillGround);
    // The first window must show what was changed in the second one, although it was covered at
    // the time.
    EXPECT_EQ(TextOf("lbl_zhujunts"), "Field 5/5");
    EXPECT_EQ(Find("cav_shangpin")->NumChildren(), 1);
    // Dragging once more shows that the first window takes input again and does not merely look
    // right.
    DragModel(3, PixelOfPlace(5));
    EXPECT_EQ(Standing().count(5), 1u);
    Back();
    WaitForScreen("StateMainMenu");
}

TEST_F(BackdropTest, TheCityComesBackAsItWas) {
    const std::string city = Behind();
    game::OpenHeroDetail(data::CurrentRole().GetHeroByTemplateId(kGuanYu));
    Settle();
    EXPECT_EQ(Behind(), city);
    FollowRelation();
    // The reload counts as done when formationData differs from the value noted here, so it must
    // be read before reconnecting.
    const auto before = data::GameDataManager::Instance().formationData;
    rpc::GameSession::Instance().reconnector.reconnect();
    WaitFor("the reload", [&] { return data::GameDataManager::Instance().formationData != before; });
    WaitFor("the models", [] { return Scene().FormationHeroCount() == 4; });
    Rest();
    EXPECT_EQ(Behind(), " drill ground from 50");
    Back();
    Back();
    EXPECT_EQ(Behind(), city);
}

TEST_F(BackdropTest, ALostBattleWaitsWhileTheArmyIsChanged) {
    // Starting from an empty screen keeps the city out of the texts that follow.
    game::ScreenViewMgr::Instance().NavTo("StateEmpty");
    WaitForScreen("StateEmpty");
    const std::string before = Behind();
    StartStage(101);
    WaitForFight();
    const std::string battle = Behind();
    KillAll(kOurs);
    WaitForResultForm();
    Settle();
    EXPECT_EQ(Behind(), battle);
    Tap("tbn_shengjijn");
    Rest();
    FollowRelation();
    EXPECT_EQ(Behind(), " drill ground from 50");
    Photograph("drill-ground-after-a-battle");
    // The first step back closes the formation window, the second the hero's details, and the
    // result of the battle lies on top again.
    Back();
    Back();
    EXPECT_EQ(Behind(), battle);
    Photograph("result");
    LeaveBattle();
    // Neither the battle nor the drill ground may be left over once the result has been closed.
    EXPECT_EQ(Behind(), "blurred from 32");
}

}  // namespace
}  // namespace tarvex::test
