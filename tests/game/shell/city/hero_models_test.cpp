/*
 * Mounts hero models made up on the spot and checks how three places show them: the city after a
 * visit to the formation page, the formation's cache, and the 3D element of the interface.
 * MountModel has to run first, since it loads the package and points the heroes' templates at it.
 * The city test then goes through CallHero, while the other two ask for the model directly.
 */
#include "app/util/scene_roots.h"
#include "city_fixture.h"
#include "core/io/package/mpq_file_system.h"
#include "core/io/package/package_writer.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/formation/scene/formation_cache_manager.h"
#include "game/shell/boot/state_loading.h"
#include "game/toolkit/scene/views_3d.h"
#include "platform/engine/animation/clip_player.h"
#include "platform/engine/assets/bundle_format.h"
#include "platform/engine/render/camera.h"
#include "platform/skeleton/skeleton.h"
#include "support/engine/engine_test.h"
#include "ui/render/stage/vx_ui_system.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/template_manager.h"
#include "zone/model/templates/unit_info.h"

namespace tarvex::test {
namespace {

using engine::Entity;
using skeleton::Skeleton;

constexpr const char* kSkeleton = R"({"type": "Engine.Skeleton", "Rig": "figure"})";
// The idle clip stands second, so a player that merely started its first clip would fail the test.
constexpr const char* kClipPlayer = R"({"type": "Engine.ClipPlayer", "Clips": ["f_win", "f_idle"]})";

/// The sample has no models of heroes, so these tests bring their own.
class HeroModels : public City {
protected:
    /// Gives all the player's heroes a model that is animated by that component.
    void MountModel(const std::string& name, const char* component) {
        // The bundle carries the skeleton and the separate clips whatever the component is, so the
        // same files serve kSkeleton and kClipPlayer.
        engine::BundleWriter bundle;
        bundle.Add(name + ".prefab", AsBytes(fmt::format(R"({{"components": [{}]}})", component)));
        // Both f_idle and idle are there because the city is expected to play the first and the
        // formation's cache the second.
        bundle.Add("figure.skeleton", AsBytes(R"({"bones": [], "pieces": [],
            "clips": {"f_win": {"length": 1}, "f_idle": {"length": 1}, "idle": {"length": 1}, "animation": {"length": 1}}})"));
        for (const std::string clip : {"f_win", "f_idle"}) {
            bundle.Add(clip + ".clip", AsBytes(R"({"loop": true,
                "tracks": [{"property": "scale", "keys": [[0, [1, 1, 1]], [1, [1, 1, 1]]]}]})"));
        }
        // The templates get this path as it is, while the package stores the bundle under the
        // platform's folder in front of it.
        const std::string resName = "/res/tarvex/unit/" + name + ".assetBundles";
        PackageWriter package;
        package.Add("/StreamingAssets/Android" + resName, bundle.Finish());
        package.Save(folder.Path(name + ".mpq"));
        game::StateLoading::filesystem()->load(folder.Path(name + ".mpq"));
        // A later mount overwrites the path set by an earlier one, so the model mounted last is
        // the one that gets called.
        for (const auto& hero : data::CurrentRole().heroList)
            battle::BattleMgr::Instance().Templates()->Templates()->getUnit(hero->heroConfig->ID)->FileName = resName;
    }

    /// From the formation page, and back in the city.
    const Entity& CallHero() {
        const Entity& city = app::SceneRoots::GetRoot(game::StateMainMenu::kCityRoot);
        // The hero is expected behind the children that are already there, so their count is also
        // its index: after 5 others it is Child(5).
        const auto others = city.ChildCount();
        game::ScreenViewMgr::Instance().NavTo("StateFormation");
        Tap("tbn_buzhen");
        WaitFor("the model", [&] { return city.ChildCount() > others; });
        Tap("btn_fanhui");
        WaitForScreen("StateMainMenu");
        Settle();
        return city.Child(others);
    }
};

TEST_F(HeroModels, ACalledHeroStandsIdleInTheCityOnThePlayersReturn) {
    MountModel("flat", kSkeleton);
    const Entity& flat = CallHero();
    EXPECT_THAT(flat.Position(), IsNear(55, -2, 58));
    EXPECT_EQ(flat.Get<Skeleton>()->CurrentClip(), "f_idle");

    MountModel("solid", kClipPlayer);
    EXPECT_TRUE(CallHero().Get<engine::ClipPlayer>()->IsPlaying("f_idle"));
}

TEST_F(HeroModels, TheFormationsCacheHandsOutAnIdlingModel) {
    MountModel("flat", kSkeleton);
    std::optional<std::string> clip;
    // The callback writes to a local variable, so the test must not end before it has run.
    game::FormationCacheManager::Instance().LoadHero(
        1001, [&](Entity& model) { clip = model.Get<Skeleton>()->CurrentClip(); });
    WaitFor("the model", [&] { return clip.has_value(); });
    EXPECT_EQ(clip, "idle");
}

TEST_F(HeroModels, AnElementShowsItsHeroWhicheverWayItIsAskedTo) {
    MountModel("flat", kSkeleton);
    using View = ui::UEHero3D;
    const std::string model = "/res/tarvex/unit/flat.assetBundles";
    const std::function<void(View&)> ways[] = {
        [&](View& view) { view.Show(model, 0, 1); },
        [&](View& view) { view.ShowNew(model, 0, 1, false); },
        [&](View& view) { view.ShowWithCallBack(model, 0, 1, {}, {}); },
        [&](View& view) { view.ShowCustom(model, 0, 1, {0, 0, 100}); },
    };
    // A fresh view for each way keeps a hero shown by one call from passing for the result of the
    // next.
    for (const auto& show : ways) {
        const auto view = MakeRef<View>();
        view->setSize(1280, 720);
        ui::VxUISystem::AddToUILayer(view);
        show(*view);
        WaitFor("the hero", [&] { return view->heroObject.Get() != nullptr; });
        // The viewport runs from 0 to 1 on both axes, so a hero in the middle of the picture is
        // seen near (0.5, 0.5). The depth in z is dropped.
        const engine::Vec3 seen = view->camera->WorldToViewport(view->heroObject->Position());
        // The difference of the addresses is the index of the way that failed, from 0 for Show to
        // 3 for ShowCustom.
        EXPECT_LT(glm::distance(engine::Vec2(seen), engine::Vec2(0.5f)), 0.05f) << &show - ways;
        view->RemoveFromParent(true);
    }
}

}  // namespace
}  // namespace tarvex::test
