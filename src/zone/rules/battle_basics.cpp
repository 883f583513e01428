/*
 * Prepares a battle: the scene's measures, the Lua scripts and the seeded generators.
 */
#include "zone/rules/battle_basics.h"

#include "zone/rules/combat/tvx_formula_helper.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/scripts/tvx_lua_manager.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {

void LayOutField(TarvexScene& scene, int zoneHeight) {
    constexpr float kCenterX = 15, kCenterDepth = 11, kExchangeRate = 1.203f, kMaxBodyWidth = 2.4f;
    // With the default height of 20 the centre is (15, 9).
    const zone::Vector2 center(kCenterX, static_cast<float>(zoneHeight) - kCenterDepth);
    scene.InitData(center, kFieldWidth, kExchangeRate, kMaxBodyWidth);
}

void StartBattleScripts() {
    TVXLuaManager& scripts = TVXLuaManager::GetInstance();
    scripts.InitLua();
    for (const char* name : {"TVXLuaMain", "func", "battleFormula"}) scripts.Load(name);
}

Random SeedBattle(int seed) {
    Random random(seed);
    // The order of the draws matters: swapping these two lines would change the course of every
    // seeded battle. The caller gets the generator two draws on.
    TarvexUnit::SharedRandom() = Random(random.Next());
    TVXFormulaHelper::GetInstance().Reseed(random.Next());
    return random;
}

}  // namespace tarvex::battle
