/*
 * Drives the toolkit's scene helpers through real frames and reads the outcome off entities,
 * cameras and nodes. Models and overlays come from bundles that a test puts in place as JSON; they
 * arrive over several frames, so frames have to run between the request and the check. What
 * depends on the shape of the screen has a fixture with a 4:3 window, and its expected numbers
 * follow from comparing that with 16:9.
 */
#include "forms_fixture.h"
#include "game/toolkit/helpers/ui_utils.h"
#include "game/toolkit/scene/backgrounds.h"
#include "game/toolkit/scene/scene_cameras.h"
#include "game/toolkit/scene/scene_tree.h"
#include "game/toolkit/scene/views_3d.h"
#include "game/toolkit/scene/widget_layer.h"
#include "game/toolkit/toolkit_events.h"
#include "platform/engine/render/mesh_renderer.h"
#include "platform/lua/lua_values.h"
#include "platform/skeleton/skeleton.h"
#include "platform/widgets/layout.h"

namespace tarvex::test {
namespace {

using namespace ui;
using engine::Vec3;
using skeleton::Skeleton;
using testing::ElementsAre;

class Figures : public FormsTest {
protected:
    // The same path is used to register the bundle and to ask for it, so the two cannot drift
    // apart.
    static constexpr const char* kUnit = "/res/newUnit/archer.assetBundles";

    Figures() {
        // Both clips last 0.2 seconds, so the 0.6 seconds that the first test runs would be enough
        // for three rounds of either.
        PutBundle(kUnit, {{"archer.prefab", R"({"components": [{"type": "Engine.Skeleton", "Rig": "archer"}]})"},
                          {"archer.skeleton", R"({"bones": [{"name": "body"}], "pieces": [],
                              "clips": {"idle": {"length": 0.2}, "animation": {"length": 0.2}}})"}});
    }
};

TEST_F(Figures, AHeroReportsItsLoadAndTheEndOfItsClipOnceAndPlaysAListInTurn) {
    std::vector<std::string> told;
    const auto view = MakeRef<UEHero3D>();
    view->ShowWithCallBack(
        kUnit, 0, 1, [&](const auto&) { told.push_back("ended"); }, [&](const auto&) { told.push_back("loaded"); });
    // Covers the load and more than one length of the clip. "ended" must still be told a single
    // time, although "idle" goes on as the current clip.
    RunSeconds(0.6f);
    const Skeleton& figure = *view->heroObject->Get<Skeleton>();
    EXPECT_EQ(figure.CurrentClip(), "idle");

    // Entries are parted by semicolons, each a clip and whether it loops. "animation,false" plays
    // once and hands over to "idle,true", which is still current 0.6 seconds later. The list adds
    // nothing to `told`.
    UIUtils::PlayAnimations(*view->heroObject, "animation,false;idle,true");
    EXPECT_EQ(figure.CurrentClip(), "animation");
    RunSeconds(0.6f);
    EXPECT_EQ(figure.CurrentClip(), "idle");
    EXPECT_THAT(told, ElementsAre("loaded", "ended"));
}

TEST_F(Figures, AScriptsEffectViewAnnouncesAUnitAndTakesAModelLoadedElsewhere) {
    int units = 0;
    ToolkitEvents::Instance().UnitModelLoaded.Add([&](Entity&) { ++units; });
    StartLua();
    // `isHero` has to be set before the load, as it is what makes the view announce the model as a
    // unit.
    const auto view = Lua("view = CommonUI.Editor.UI.UEImageBox3dEffect() view.isHero = true return view")
                          .As<Ref<UEImageBox3dEffect>>();
    view->loadEffect(kUnit);
    RunFrames(6);
    EXPECT_EQ(units, 1);

    // Calls the load's callback directly with an entity made by the script, so no bundle is
    // involved. The view hangs it under its own camera and applies `scaleRatio`.
    Lua("view.scaleRatio = 3 view:onAbLoadCallbackLoop(nil, Engine.Entity('Spark'))");
    EXPECT_EQ(view->effectObject->Parent(), &view->camera->GetEntity());
    EXPECT_EQ(view->effectObject->LocalScale().x, 3);
}

class NarrowScreen : public FormsTest {
protected:
    NarrowScreen() : FormsTest(1024, 768) {}
};

TEST_F(NarrowScreen, ShrinksBackgroundsAndKeepsTheWidgetsWidth) {
    Entity& picture = Entity::Create("Picture");
    picture.SetLocalScale(Vec3(2));
    picture.Add<BgStretch>();
    Entity& root = Entity::Create("UI Root");
    root.Add<widgets::Root>();
    root.Add<UIRootExtend>();
    RunFrames(2);
    // 4:3 is three quarters as wide as 16:9, so the scale of 2 becomes 2 * 0.75 = 1.5.
    EXPECT_FLOAT_EQ(picture.LocalScale().x, 1.5f);
    EXPECT_EQ(WidgetLayer::UIRoot()->DesignHeight(), 768);
    // Screen positions are moved to an origin in the middle of 1024 x 768: 612 - 512 = 100 and 84
    // - 384 = -300. The depth of 7 passes through.
    EXPECT_EQ(WidgetLayer::GetWgtPositionScale({612, 84, 7}), Vec3(100, -300, 7));
}

TEST_F(NarrowScreen, TheFormationsViewWinsAndTheCitysIsLeftAlone) {
    auto& view = Entity::Create("Main").Add<engine::Camera>();
    view.GetEntity().SetTag("Main");
    SceneCameras::ChangeCamera(true, true);
    SceneCameras::ChangeCamera(true, false);
    // Widening keeps the horizontal extent: tan(10.03 / 2) * (16/9) / (4/3) is about 0.117, the
    // tangent of half of 13.347 degrees.
    EXPECT_NEAR(view.FieldOfView, 13.347, 0.001) << "as wide as 10.03 is on 16:9";
    EXPECT_EQ(view.GetEntity().Position(), Vec3(14.5f, 50, -38.5f));
    SceneCameras::ChangeCamera(false, false);
    // Compared exactly, since this view gets no widening for the narrow screen.
    EXPECT_EQ(view.FieldOfView, 10.3f);
    EXPECT_NEAR(view.GetEntity().LocalAngles().x, 30, 0.01);
}

using SceneHelpers = FormsTest;

TEST_F(SceneHelpers, TheBlackOverlayIsLoadedOnceAndShowsAsWasAskedBefore) {
    PutBundle("/res/tarvex/scene/black_transparent.assetBundles",
              {{"black_transparent.prefab", R"({"children": [{"name": "Black"}]})"}});
    TransparentBlack& black = TransparentBlack::Instance();
    // Asked before there is any object to show, so the wish has to be remembered until the load is
    // done. The second `PreGameObject` comes while the first is still under way.
    black.SetVisible(true);
    black.PreGameObject();
    black.PreGameObject();
    RunFrames(8);
    ASSERT_TRUE(black.IsValidate());
    EXPECT_EQ(Require(Entity::Find("Black")).Layer(), TransparentBlack::kLayer);
    black.SetVisible(false);
    // A hidden overlay is no longer found by name, which is how the test sees that it is gone from
    // view.
    EXPECT_FALSE(Entity::Find("Black"));
}

TEST_F(SceneHelpers, ALayerSkipsBranchesThatHaveItUnlessForced) {
    Entity& top = Entity::Create("top");
    Entity& branch = Entity::Create("branch", &top);
    Entity& leaf = Entity::Create("leaf", &branch);
    branch.SetLayer(4);
    // `branch` already has layer 4, so the walk stops there and `leaf` keeps 0. Only the forced
    // call goes on below it.
    SceneTree::setLayer(&top, 4, false);
    EXPECT_THAT((std::array{top.Layer(), leaf.Layer()}), ElementsAre(4, 0));
    SceneTree::setLayer(&top, 4, true);
    EXPECT_EQ(leaf.Layer(), 4);
}

TEST_F(SceneHelpers, ScriptsListANodesPropertiesWithoutWalkingItsWholeTree) {
    StartLua();
    const auto panel = Show("gallery/gallery")->GetUI("panel");
    UIUtils::GetInfoPropertys(panel, lua::AsTable(Lua("return {X = 12}")));
    EXPECT_EQ(panel->X(), 12);
    // Nil must give nil, or the `or` would never reach the second call. The characters are counted
    // from 0, so [1] is the second one, and it is whole although it takes several bytes.
    EXPECT_EQ(Lua("return UIUtils.StringLength(nil) or UIUtils.StringLength('三国')[1]").Text(), "国");
}

}  // namespace
}  // namespace tarvex::test
