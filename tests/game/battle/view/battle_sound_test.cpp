// What a battle sounds like, as the mixer puts it out.

#include "game/battle/modes/run_time_battle.h"
#include "support/client/client_battle_test.h"
#include "zone/rules/properties/unit_properties.h"

namespace tarvex::battle {
namespace {

class BattleSound : public test::ClientBattleTest {
protected:
    /// The sample's first nine heroes, who last long enough.
    static std::vector<UnitDimic> Army(uint8_t force) {
        std::vector<UnitDimic> army;
        for (int i = 0; i < 9; ++i) {
            // This copies the Ref and not the unit, so what is set through it below is seen in the
            // army too.
            const auto unit = army.emplace_back(MakeRef<data::TarvexUnitDimic>());
            unit->templateID = 1001 + i;
            unit->force = force;
            unit->index = i;
            unit->prop = MakeRef<TarvexUnitProperties>();
            unit->prop->HP = unit->prop->HPMax = 100000;
        }
        return army;
    }
};

TEST_F(BattleSound, EighteenBigSkillsAtOnceDoNotClip) {
    sound.emplace();
    EnterGame();
    BattleMgr& battles = BattleMgr::Instance();
    battles.sceneID = 1;
    battles.InitRuntime(Army(kOurs), {}, Army(kEnemy), {}, false, false);
    WaitForFight();
    // Throws away what was recorded while the battle loaded and began, so that the levels below
    // come from the three rounds of skills.
    sound->Take();
    for (int round = 0; round < 3; ++round) {
        battles.BattleAs<RunTimeBattle>()->OurAddMaxMP();
        battles.BattleAs<RunTimeBattle>()->EnemyAddMaxMP();
        RunFrames(40);
    }
    // For a range, minmax returns the two values and not references, so the samples from Take need
    // not outlive this line.
    const auto [lowest, highest] = std::ranges::minmax(sound->Take());
    EXPECT_GT(highest, INT16_MAX / 2) << "there is nothing to hear";
    // A clipped sample would sit exactly on one of the two limits of 16 bits, so both ends must
    // stay inside them.
    EXPECT_TRUE(lowest > INT16_MIN && highest < INT16_MAX) << lowest << " to " << highest;
}

}  // namespace
}  // namespace tarvex::battle
