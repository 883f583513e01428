/*
 * Follows a kill to the two traces it leaves, the notice in PanelTips and the chest on the field.
 * The first kill is carried out by the victim's XUnit; the later ones are signalled through
 * SignalSlot while the battle is paused, so that the fight itself adds none. The chest of the
 * first victim is then tapped and counted through CollectDropItem.
 */
#include "game/battle/hud/tips_panels.h"
#include "game/battle/modes/signal_slot.h"
#include "game/battle/view/loot_item_mono.h"
#include "game/protocol/role_records.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/scene/scene.h"
#include "support/client/client_battle_test.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

using engine::Scene;
using testing::ElementsAre;

using Kills = test::ClientBattleTest;

std::vector<std::string> Notices() {
    std::vector<std::string> texts;
    for (const PanelTips* panel : Scene::Current().GetAll<PanelTips>()) texts.push_back(panel->labTips->Text);
    return texts;
}

TEST_F(Kills, AreAnnouncedAndLeaveChestsThatATapCollects) {
    EnterGame();
    StartStage(101);
    WaitForFight();
    const UnitDimic hero = Battle().GetForceUnit(kOurs).front(), victim = Battle().GetForceUnit(kEnemy).front();
    const auto loot = MakeRef<protocol::ItemView>();
    loot->templateId = "med1";
    victim->lootList = {loot};
    victim->XUnit->kill(hero->XUnit.get());
    WaitFor("the death", [&] { return victim->isRealDead; });
    Battle().Pause(true);
    EXPECT_THAT(Notices(), ElementsAre("First Blood"));

    const int enemyID = Battle().GetForceUnit(kEnemy).back()->ID();
    // With the real kill the hero comes to six. The fifth gives Penta Kill, while the sixth and
    // the enemy's five kills add no notice.
    for (int kill = 2; kill <= 6; ++kill) {
        SignalSlot::ExcKillUnitEvent(hero->ID(), 0, kEnemy, 0);
        SignalSlot::ExcKillUnitEvent(enemyID, 0, kOurs, 0);
    }
    EXPECT_THAT(Notices(), ElementsAre("First Blood", "Double Kill", "Triple Kill", "Quadra Kill", "Penta Kill"));

    int collected = 0;
    SignalSlot::Instance().CollectDropItem.Add(this, [&] { ++collected; });
    Settle();
    const auto chests = Scene::Current().GetAll<LootItemMono>();
    ASSERT_EQ(chests.size(), 1u);
    TapAt(engine::Camera::Main()->WorldToScreen(chests[0]->GetEntity().Position()));
    WaitFor("the item to reach the HUD", [&] { return collected == 1; });
    EXPECT_TRUE(Scene::Current().GetAll<LootItemMono>().empty());
    // The handler refers to collected, a local of this test, so it must be gone from the shared
    // SignalSlot before the test returns.
    SignalSlot::Instance().CollectDropItem.RemoveAll(this);
}

}  // namespace
}  // namespace tarvex::battle
