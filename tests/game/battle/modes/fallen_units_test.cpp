// Who counts as fallen, and what becomes of one whom another unit's skill revives.

#include "game/battle/hud/panel_unit_control.h"
#include "game/battle/view/loot_item_mono.h"
#include "game/battle/view/unit_mono.h"
#include "game/protocol/role_records.h"
#include "game/toolkit/figures/mesh_render_mono.h"
#include "platform/engine/render/material.h"
#include "platform/engine/scene/scene.h"
#include "platform/skeleton/skeleton.h"
#include "support/client/client_battle_test.h"
#include "zone/model/templates/unit_info.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

using engine::Scene;

// Drives deaths and rebirths through the rules' units (XUnit) and reads the outcome off the
// client: the figure, its head on the unit panel and the loot on the field.
class FallenUnits : public test::ClientBattleTest {
protected:
    void Fight() {
        StartStage(101);
        WaitForFight();
        // Nobody decides the battle before the test has.
        for (const int force : {kOurs, kEnemy}) {
            // Raises the maximum HP of both sides to ten million, so that ordinary blows kill
            // nobody and a test's own kill() is the only death.
            for (const UnitDimic& unit : Battle().GetForceUnit(force)) unit->XUnit->SetMaxHP(10'000'000, true);
        }
    }

    /// Its model's opacity; 0 without a model.
    static float Opacity(const UnitDimic& unit) {
        // Scans the views for the one that shows this unit. A view without a mesh renderer also
        // counts as 0, so an expected 1 proves both that the figure exists and that it is opaque.
        for (const UnitMono* mono : Scene::Current().GetAll<UnitMono>()) {
            if (mono->XUnitDimic() != unit) continue;
            const auto* skin = mono->GetEntity().GetInTree<engine::MeshRenderer>();
            return skin ? skin->SharedMaterial()->ColorOf("_clrBase").a : 0;
        }
        return 0;
    }
    static bool IsCrossedOut(const UnitDimic& unit) {
        for (const auto& head : PanelUnitControl::Get()->formateUnits) {
            if (head->unitDimic() == unit) return head->sprMask->GetEntity().IsActive();
        }
        // A missing head throws, because a plain false would pass for "not crossed out".
        throw Exception("No such head");
    }
};

TEST_F(FallenUnits, ARevivedOneIsSeenAgainAndDropsItsLootOnce) {
    EnterGame();
    Fight();
    const UnitDimic hero = Battle().GetForceUnit(kOurs).front(), enemy = Battle().GetForceUnit(kEnemy).front();
    enemy->lootList = {MakeRef<protocol::ItemView>()};
    enemy->lootList[0]->templateId = "med1";
    // A minute of dead time outlasts the longest wait below, 80 frames, so both are still there to
    // be revived.
    for (const UnitDimic& unit : {hero, enemy}) unit->XUnit->Info()->DeadTimeMS = 60'000;

    for (const int frames : {4, 40, 80}) {  // it lies there, it fades, it has gone
        SCOPED_TRACE(frames);
        for (const UnitDimic& unit : {hero, enemy}) unit->XUnit->kill();
        // The client's units learn of a death or a rebirth some frames after the rules do, hence a
        // wait after both calls.
        WaitFor("the deaths", [&] { return hero->isRealDead && enemy->isRealDead; });
        RunFrames(frames);
        EXPECT_TRUE(IsCrossedOut(hero));
        if (frames == 4) Shot("fallen");
        for (const UnitDimic& unit : {hero, enemy}) unit->XUnit->rebirth();
        WaitFor("the rebirths", [&] { return !hero->isRealDead && !enemy->isRealDead; });
        RunFrames(60);
        EXPECT_FALSE(IsCrossedOut(hero));
        if (frames == 80) Shot("revived");
        for (const UnitDimic& unit : {hero, enemy}) EXPECT_EQ(Opacity(unit), 1);
        // Checked after each of the three deaths: the first leaves one item, and the later two
        // must add none.
        EXPECT_EQ(Scene::Current().GetAll<LootItemMono>().size(), 1u);
    }
}

TEST_F(FallenUnits, ASummonIsNotOneWhoseTemplateItHas) {
    EnterGame();
    SetHero(1005, 10);
    PlaceHero(1005, 9);
    Fight();
    // On auto a gap would be filled unasked. A reinforcement that still waits at the end therefore
    // shows that the summon's end was not taken for a hero's death.
    Battle().ourSide.isAuto = true;
    const UnitDimic master = Battle().GetForceUnit(kOurs).front();
    // A clone keeps the master's template ID, which is the point of the test, while the shorter
    // times below leave the master's own data alone.
    const Ref<zone::UnitInfo> copy = master->XUnit->Info()->Clone();
    copy->LifeTimeMS = 500;
    copy->DeadTimeMS = 100;
    TarvexUnit* summon =
        Battle().Scene()->AddTarvexUnit(*copy, "", kOurs, 1, master->XUnit->X(), master->XUnit->Y(), 0);
    WaitFor("the end of its time", [&] { return !summon->Enable(); });
    RunFrames(5);
    EXPECT_EQ(Battle().ourSide.rescueUnitDic.size(), 1u) << "nobody has fallen";
}

}  // namespace
}  // namespace tarvex::battle
