/*
 * Checks what lies around the units in a battle: spells in flight, their pictures, chests, the
 * background map and a script's view of touches. Cannon makes the spells, and Scatter the chests.
 * Loads and flights take time, so the tests run frames or seconds between cause and check, and
 * some leave that time out on purpose to catch an event that comes too early. SignalSlot carries
 * the unloading of spells and the counting of chests.
 */
#include "app/util/scene_roots.h"
#include "game/battle/modes/battle_stage.h"
#include "game/battle/view/k3d_zone_spell.h"
#include "game/battle/view/loot_item_mono.h"
#include "game/battle/view/runtime_bg_map.h"
#include "game/battle/view/script_components.h"
#include "game/battle/view/spell_effect_mono.h"
#include "platform/engine/time.h"
#include "platform/skeleton/skeleton.h"
#include "view_fixture.h"
#include "zone/client/mirror/zone_spell.h"

namespace tarvex::battle {
namespace {

using engine::Vec3;
using test::IsNear;
using testing::ElementsAre;

class Scenery : public ViewTest {
protected:
    /// At (10, 10), launched two high.
    Ref<zone::ZoneSpell> Cannon(int id) {
        const auto info = MakeRef<zone::SpellTemplate>();
        info->MType = zone::SpellTemplate::MotionType::Cannon;
        info->ParabolaHeight = 4;
        info->FileName = kSpark;
        const auto spell = MakeRef<zone::ZoneSpell>(info, id, Layer(), 10.0f, 10.0f, 0.0f);
        spell->SetLaunchHeight(2);
        return spell;
    }

    std::vector<Vec3> Scatter(Vec3 from, size_t count) {
        // Chests of an earlier call would otherwise be found below and mixed with the new ones.
        app::SceneRoots::clearRoot("LootItem");
        LootItemMono::Scatter(from, std::vector<LootItemMono::Item>(count));
        RunSeconds(1);
        std::vector<Vec3> places;
        for (const LootItemMono* chest : All<LootItemMono>()) places.push_back(chest->GetEntity().Position());
        return places;
    }
};

TEST_F(Scenery, ACannonShotFliesInAnArcUnlessItHasNoTarget) {
    const auto aimed = Cannon(1), aimless = Cannon(2);
    aimed->TargetPos = zone::Vector2(20, 10);
    const K3DZoneSpell arc(aimed, nullptr), flat(aimless, nullptr);
    // At (15, 10) the share flown is 5 / sqrt(104) = 0.4903. Of the launch height 2 * (1 - 0.4903)
    // = 1.0194 is left, and the arc adds 4 * sin(0.4903 * pi) = 3.9981, together about 5.0176. The
    // shot without a target keeps its height of 2.
    aimed->Place({15, 10}, 0);
    aimless->Place({15, 10}, 0);
    // It has come 5 of the sqrt(104) from its raised start to its target on the ground.
    EXPECT_THAT(arc.Position() - arc.currentPosition(), IsNear(0, 5.0176f, 0));
    EXPECT_THAT(flat.Position() - flat.currentPosition(), IsNear(0, 2, 0));
    EXPECT_FALSE(flat.IsInFeature());
}

TEST_F(Scenery, ASpellsPictureFollowsItAndGoesWithItEvenWithinOneFrame) {
    const auto spell = Cannon(1);
    SpellEffectMono::show(*spell);
    SpellEffectMono::show(*Cannon(2));
    // Spell 2 is unloaded before a frame has run since its picture was asked for, and the picture
    // must not turn up later.
    SignalSlot::ExcSpellUnloadedEvent(2);
    spell->Place({12, 8}, 0);
    RunSeconds(2);
    ASSERT_EQ(All<SpellEffectMono>().size(), 1u);
    EXPECT_THAT(All<SpellEffectMono>()[0]->GetEntity().Position(), IsNear(12, 4, 12));
    SignalSlot::ExcSpellUnloadedEvent(1);
    RunFrames();
    EXPECT_TRUE(All<SpellEffectMono>().empty());
}

TEST_F(Scenery, ChestsSpreadOverTheFieldAndAreCountedOnce) {
    // The places lie 1.5 apart. From x = 4 the row begins at 7 and runs to 10; from x = 10 it
    // begins at 10, goes back to 8.5, and the other two chests come one unit higher.
    EXPECT_THAT(Scatter({4, 1, 9}, 3), ElementsAre(IsNear(7, 1, 9), IsNear(8.5f, 1, 9), IsNear(10, 1, 9)));
    EXPECT_THAT(Scatter({10, 1, 9}, 4),
                ElementsAre(IsNear(10, 1, 9), IsNear(8.5f, 1, 9), IsNear(8.5f, 2, 9), IsNear(10, 2, 9)));

    int collected = 0;
    SignalSlot::Instance().CollectDropItem.Add([&] { ++collected; });
    // The last stage's win and the battle's end both ask, and a skipped battle's frames are long.
    BattleStage::AutoColectLootItem();
    RunSeconds(0.5f);
    BattleStage::AutoColectLootItem();
    // At this scale one frame covers far more time than usual, so a chest may pass its goal in a
    // single step and must still be counted.
    engine::Time::SetScale(100);
    RunFrames(5);
    // The second Scatter cleared the first three chests, so four remain, and the second request
    // must not count them again.
    EXPECT_EQ(collected, 4);
    EXPECT_TRUE(All<LootItemMono>().empty());
}

TEST_F(Scenery, OnlyTheMapAskedForLastIsKeptAndOnlyOnce) {
    RuntimeBgMap& map = RuntimeBgMap::Instance();
    map.SetVisible(true);
    for (const char* name : {kSpark, kBoardModel, kBoardModel, ""}) map.PreLoadBgMap(name);
    // The requests were made without waiting in between, so several loads may be under way at
    // once. The request after this one names a map that is already there and must not add a second
    // skeleton.
    AwaitLoads();
    map.PreLoadBgMap(kBoardModel);
    RunFrames();
    ASSERT_EQ(All<skeleton::Skeleton>().size(), 1u);
    EXPECT_EQ(All<skeleton::Skeleton>()[0]->GetEntity().Name(), kBoardModel);
    map.SetVisible(false);
    EXPECT_TRUE(All<skeleton::Skeleton>().empty());
}

TEST_F(Scenery, AScriptHearsOfDragsAndPinches) {
    using Kind = engine::PointerEvent::Kind;
    StartLua();
    Entity::Create("Map").Add<StateCrossBattleMono>();
    // The script notes a drag, kind 0, as its two distances; for the other kind it keeps just the
    // sign of x, as out or in.
    Lua(R"(heard = ""
           Engine.Entity.Find("Map"):Get("StateCrossBattleMono").s = function(kind, x, y)
               heard = heard .. (kind == 0 and x .. "," .. y or x > 0 and " out" or " in")
           end)");
    for (const engine::PointerEvent& event : std::initializer_list<engine::PointerEvent>{{Kind::Down, {100, 100}, 0},
                                                                                         {Kind::Move, {130, 90}, 0},
                                                                                         {Kind::Down, {200, 90}, 1},
                                                                                         {Kind::Move, {250, 90}, 1},
                                                                                         {Kind::Move, {220, 90}, 1}}) {
        engine::Input::Post(event);
        // Frames after each event let it be handled by itself, so that the second finger's two
        // moves are heard as two pinches.
        RunFrames(2);
    }
    // The first finger goes from (100, 100) to (130, 90), hence 30,-10. The second then stands 70
    // away from it, moves to 120, which is out, and back to 90, which is in.
    EXPECT_EQ(Lua("return heard"), Value("30,-10 out in"));
}

}  // namespace
}  // namespace tarvex::battle
