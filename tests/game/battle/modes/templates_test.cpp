/*
 * Loads the battle templates with two buff files that claim the same serial number, and checks
 * that the clash is logged and a unit can still be looked up.
 */
#include "game/battle/battle.h"
#include "game/battle/modes/battle_mgr.h"
#include "support/screen/screen_test.h"
#include "zone/rules/combat/tvx_skill_template.h"

namespace tarvex::battle {
namespace {

using BattleTemplates = test::ScreenTest;

TEST_F(BattleTemplates, AreThereForTheRulesAsFarAsTheyCouldBeLoaded) {
    RegisterBattle();
    // As when one buff is copied from another.
    const std::string buffs = "/GameEditor/data/buffs/";
    // Only "302<" is replaced, so serial numbers such as 3029 stay and now occur twice.
    PutResource(buffs + "301.xml", ReplaceAll(*Resource::LoadAllText(buffs + "302.xml"), "302<", "301<"));
    BattleMgr& battles = BattleMgr::Instance();
    RunFrames(1);
    battles.LoadTemplates();
    EXPECT_TRUE(log.Contains("SerialNumber 3029 already in use"));

    constexpr int kWoodenOx = 1101;
    EXPECT_TRUE(TVXSkillTemplateHelper::GetUnitInfoByID(kWoodenOx)) << "Zhuge Liang summons it";
    log.Clear();
}

}  // namespace
}  // namespace tarvex::battle
