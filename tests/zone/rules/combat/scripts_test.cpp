/*
 * Covers the Lua side of combat: how scripts are found, loaded and run, what they can reach in a
 * battle, and how scene listeners call back into them. The first fixture works on the shared
 * script manager, whose state InitLua replaces and Dispose drops, so globals and load results last
 * just as long as that state. The second fixture gives units listeners whose scripts add to one
 * global text, and the tests read that text to see who was called and in what order.
 */
#include "platform/lua/lua_state.h"
#include "zone/rules/combat/combat_fixture.h"
#include "zone/rules/combat/tvx_listener_adapter.h"
#include "zone/rules/combat/tvx_skill_template.h"
#include "zone/rules/scripts/tvx_lua_manager.h"

namespace tarvex::battle {
namespace {

using testing::ElementsAre;
using Type = TVXListenerAdapter::ListenerType;

class BattleScripts : public CombatTest {
protected:
    TVXLuaManager& manager = TVXLuaManager::GetInstance();
};

TEST_F(BattleScripts, EachRunsOnceInAStateUnlessItFails) {
    Script("good", "good = (good or 0) + 1");
    // The counter is raised before the error, so each attempt leaves a trace. One run of the first
    // script and two of the second give 1 x 10 + 2 = 12, although Load reports success for both.
    Script("bad", "bad = (bad or 0) + 1  error('oops')");
    for (int i = 0; i < 2; ++i) {
        EXPECT_TRUE(manager.Load("good"));
        EXPECT_TRUE(manager.Load("bad"));
    }
    EXPECT_EQ(Lua("return good * 10 + bad").Integer(), 12);

    // A new state has neither the old globals nor the memory of what was loaded, so the first
    // script runs again and counts from nothing.
    manager.InitLua();
    manager.Load("good");
    EXPECT_EQ(Lua("return good * 10 + (bad or 0)").Integer(), 10);
}

TEST_F(BattleScripts, ADamagedFileCountsAsMissingWhichEachStateReportsOnce) {
    const test::TempFolder folder;
    // The explicit length keeps the zero byte, which would otherwise end the text after one
    // character.
    folder.Write("damaged.lua", std::string_view("\xFF\0\xFE", 3));
    manager.SetTestPath(folder.Path(""));
    for (int i = 0; i < 2; ++i) EXPECT_FALSE(manager.Load("damaged"));
    EXPECT_EQ(logged.Count("Load lua Faile : "), 1);
    manager.InitLua();
    manager.Load("damaged");
    EXPECT_EQ(logged.Count("Load lua Faile : "), 2);
}

TEST_F(BattleScripts, TheFirstPathInAPackageSettlesTheExtension) {
    // The extension stays with a manager once it is settled, so the test uses one of its own
    // instead of the shared instance.
    TVXLuaManager fresh;
    fresh.SetTestPath("");
    EXPECT_EQ(fresh.GetLoadPath("func"), "/func");
    fresh.SetTestPath("mpq:///script/");
    EXPECT_EQ(fresh.GetLoadPath("func"), "mpq:///script/func.lua") << "there is no func.lue";
    // Going back to a plain path keeps the extension found in the package, unlike the same call
    // before it.
    fresh.SetTestPath("");
    EXPECT_EQ(fresh.GetLoadPath("func"), "/func.lua");
}

TEST_F(BattleScripts, CollectionControlsNeedAStateAndTheirFunctions) {
    // The function it calls is not defined yet, and the call must pass without an exception.
    manager.StopLuaGC();
    Lua("function stopGC() used = 41.7 end  function getLuaUseMemory() return used end");
    // Nothing has set the global yet, and a result of nil counts as 0. After stopGC has run, 41.7
    // is cut to 41.
    EXPECT_EQ(manager.GetLuaUseMemory(), 0);
    manager.StopLuaGC();
    EXPECT_EQ(manager.GetLuaUseMemory(), 41);
    manager.Dispose();
    // No state is left after Dispose. The controls must put up with that, and the memory in use
    // reads as 0.
    manager.DoLuaGC();
    EXPECT_EQ(manager.GetLuaUseMemory(), 0);
}

// The test clock stands still unless it is advanced, so two states made at the same instant draw
// the same number, and one millisecond is enough to change it.
TEST_F(BattleScripts, TheirRandomNumbersFollowTheClock) {
    const auto draw = [&] {
        manager.InitLua();
        return Lua("return math.random()").Real();
    };
    const double first = draw();
    EXPECT_EQ(draw(), first);
    clock.Advance(std::chrono::milliseconds(1));
    EXPECT_NE(draw(), first);
}

TEST_F(BattleScripts, LimitsAreReadOnceAndFallBack) {
    Script("skillTemplate", R"(
        limit = 3000.7
        function GetMaxArmorLimit() return limit end
        function GetMinHitRateLimit() return limit end
        function GetMaxResistLimit() return "high" end)");
    // The second pass runs with the limit raised to 4000, yet the answers stay at 3000, so they
    // come from the first reading. The text returned for resistance is no number and gives way to
    // 6600, with one log line for both passes.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(foe.MaxArmorLimit(), 3000);
        EXPECT_EQ(TVXSkillTemplateHelper::GetMinHitRateLimit(), 3000);
        EXPECT_EQ(foe.MaxResistLimit(), 6600);
        Lua("limit = 4000");
    }
    // The armour limit is kept by each unit: the hero has not asked before and so gets the new
    // value.
    EXPECT_EQ(hero.MaxArmorLimit(), 4000);
    EXPECT_EQ(logged.Count("lua skillTemplate GetMaxResistLimit call "), 1);
}

TEST_F(BattleScripts, ASkillCanBeWrittenFromTheStepsOfTheNormalAttack) {
    // An assertion that fails inside this script would not stop the test by itself. The blow would
    // fall back to the normal attack and miss the expected 1400, which is why the log is printed
    // with the result. The result of CalBuffEffect is indexed from 0, damage first and status
    // second.
    Script("7", R"(
        local Plugin = TarvexCommon.Plugin
        local Status = Plugin.TarvexVirtualUnit.UnitBattleStatus
        function OH_7(hitter, attacker, source)
            assert(Plugin.TVXFormulaHelper.GetInstance():IsMissHit(attacker, hitter, source) == Status.eNone)
            attacker:SetMustCritNextAction()
            local damage = hitter:GetMagicDamage(attacker.mMirrorProp.MagicAttack, attacker, hitter)
            damage = Plugin.TVXSkillTemplateHelper.CalCriticalDamage(damage, hitter, attacker, source)
            local result = hitter:CalBuffEffect(attacker, source, damage)
            Plugin.TVXSkillTemplateHelper.SendTipsAndMP(result[1], result[0], hitter, attacker, source)
            hitter:FormatLog("dealt {0} of {1}", {result[0], "fire"})
            Plugin.TVXLogger.Instance:LogWarning("left {0}", 1.5)

            local order = Plugin.TVXLuaSkillData()
            order:AddTargetID(hitter.mUnit)
            assert(order.targetPosList[0].x == 16)
            return hitter:CalHPLockEffect(result[0])
        end)");
    Give(foe, TarvexBuffType::eSHM, 100);
    // The forced critical makes 1500 of 1000, and the magic shield takes 100 of it.
    EXPECT_EQ(Hit(Blow(TarvexAttackPropType::MAGIC, 7)), 1400) << logged.Text();
    // The script's own call to SendTipsAndMP brings this rage: 1400 x 20 / 450 is 62, plus 40.
    EXPECT_EQ(foe.mUnit->CurrentMP(), 102);
    EXPECT_TRUE(logged.Contains("dealt 1400 of fire"));
    EXPECT_TRUE(logged.Contains("left 1.5"));
}

TEST_F(BattleScripts, LearnWhoTauntsAUnitThatCannotLaunchASkill) {
    // Without a taunt no target comes back, so the comparison is skipped and the text reads nil.
    // The taunt names the hero as its sender.
    const auto ask = R"(
        local can, target = foe.mUnit:CanLaunchSkill(foe.mUnit:getNormalSkill())
        return tostring(can) .. ' ' .. tostring(target and target == hero.mUnit))";
    EXPECT_EQ(Lua(ask).Text(), "true nil");
    Give(foe, TarvexBuffType::eSCOFF);
    EXPECT_EQ(Lua(ask).Text(), "false true");
}

TEST_F(BattleScripts, WhatTheyKeepOfABattleIsGoneWithIt) {
    Give(foe, TarvexBuffType::eSCOFF);
    Lua(R"(
        kept = TarvexCommon.Plugin.TarvexVirtualUnit(hero.mUnit, hero.mInfo, hero.mProp)
        taunt = foe:GetScoffBuff()
        listener = TarvexCommon.Plugin.TVXListenerAdapter()
        listener:AddListener(hero.TVXScene, hero, 1, 7))");
    Lua("collectgarbage()");  // A script's handle on the scene would keep that alive.
    // Loading returns the state itself, and holding on to it lets the checks below run Lua after
    // the scene has gone.
    const auto state = manager.Load("empty");
    scene.reset();
    // Objects left in Lua do not keep the battle's units alive. Using one afterwards must raise a
    // Lua error, while removing a listener that outlived its scene must do nothing.
    EXPECT_THROW(state->DoString("return kept.mUnit"), lua::LuaException);
    EXPECT_THROW(state->DoString("return foe:IsRealDead()"), lua::LuaException);
    EXPECT_THROW(state->DoString("return taunt.mSender:IsRealDead()"), lua::LuaException);
    EXPECT_NO_THROW(state->DoString("listener:RemoveListener()"));
}

TEST_F(BattleScripts, WarningsGoToTheCallbackUnlessTheLogIsOff) {
    std::vector<std::string> warnings;
    TVXLogger& logger = TVXLogger::GetInstance();
    // Only warnings get a callback here, and they then skip the log. Errors have none and are
    // written to it.
    logger.BindWaringError([&](const std::string& line) { warnings.push_back(line); }, nullptr);
    logged.Clear();
    logger.LogWarning("low {0}", 3);
    // Without arguments the text is not treated as a format, so braces are allowed.
    logger.LogError("{braces} stay");
    logger.SetEnable(false);
    logger.LogWarning("unheard");
    logger.Log("unheard");
    EXPECT_THAT(warnings, ElementsAre("low 3"));
    EXPECT_THAT(logged.Lines(), ElementsAre("{braces} stay"));
}

class Listeners : public CombatTest {
protected:
    Listeners() { Lua("heard = ''"); }

    /// The skill's id is the listener's type.
    void Listen(TarvexVirtualUnit& owner, Type type, int times = TVXListenerAdapter::kUnlimited) {
        // One number serves as the listener's type, the skill's id and the name of the script, so
        // the digits a test hears tell which types were called.
        const int id = static_cast<int>(type);
        Script(std::to_string(id), FormatText("function CPST_{0}(unit, id) heard = heard .. id end", id));
        owner.AddSceneListener(id, id, times);
    }

    /// What the scripts have noted since the last time.
    std::string Heard() { return Lua("local text = heard  heard = ''  return text").Text(); }
};

TEST_F(Listeners, HearOnlyFinalDeathsOfTheirSide) {
    for (const Type type : {Type::OnUnitDead, Type::OnEnemyDead, Type::OnAllianceDead}) Listen(hero, type);
    Fighter(1).mUnit->kill();
    // The hero is on side 0. A death on side 1 reaches the listeners for any unit and for enemies,
    // one on side 0 those for any unit and for allies.
    EXPECT_EQ(Heard(), "12");
    Fighter(0).mUnit->kill();
    EXPECT_EQ(Heard(), "13");

    auto& summon = Fighter(1);
    summon.mUnit->isSummon = true;
    summon.mUnit->kill();
    // A unit with a rebirth left is not finally dead, so nobody hears of it, and the same goes for
    // summons.
    Fighter(1, [](auto& prop) { prop.rebirthTimes = 1, prop.rebirthTimeMS = 500; }).mUnit->kill();
    EXPECT_EQ(Heard(), "");

    hero.RemoveSceneListener(1);
    foe.mUnit->kill();
    EXPECT_EQ(Heard(), "2");
}

TEST_F(Listeners, RunOutAndLeaveWithTheirOwner) {
    Listen(hero, Type::OnUnitDead, 2);
    Listen(hero, Type::OnEnemyDead, 0);
    // Counted after the hero's two listeners and before the foe's, so an equal count later means
    // that the foe's went away with it.
    const int subscribed = scene->OnUnitDead.Count();
    Listen(foe, Type::OnAllianceDead);
    foe.mUnit->removeFromParent();
    Tick(2);
    EXPECT_EQ(scene->OnUnitDead.Count(), subscribed);

    // The limit of 2 allows two calls, but a limit of 0 still allows one. The first death gives
    // 12, the second 1 and the third nothing.
    for (int i = 0; i < 3; ++i) Fighter(1).mUnit->kill();
    EXPECT_EQ(Heard(), "121");
}

TEST_F(Listeners, FollowADeathAndItsRebirth) {
    foe.SetRebirthTimes(1, 300);
    Listen(foe, Type::OnSelfUnitRebirth);
    Listen(foe, Type::OnRebirthBegion);
    // The start of a rebirth calls this function by its name, not CPST_5, so the text shows down5
    // first and then the 4 of the rebirth itself.
    Lua("function OnRebirthBegion(unit, id) heard = heard .. 'down' .. id end");
    foe.mUnit->kill();
    EXPECT_FALSE(foe.IsRealDead());
    ASSERT_TRUE(RunUntil([&] { return !foe.mUnit->IsDead(); }));
    EXPECT_EQ(Heard(), "down54");
    EXPECT_FALSE(Flush<TVXRebirthEvent>().empty());
}

TEST_F(Listeners, AFatalHitIsHandedToTheScriptInstead) {
    Listen(foe, Type::OnFatalDeadHit);
    Lua("function OnFatalDeadHit(unit, attacker, source) heard = attacker == hero and '' .. source.Attack.Attack end");
    // The blow does 750, one more than the HP left, so the script takes over and no damage is
    // dealt.
    foe.mUnit->SetCurrentHP(749);
    EXPECT_EQ(Hit(), 0);
    EXPECT_EQ(Heard(), "750");
    foe.mUnit->SetCurrentHP(750);
    Hit();
    EXPECT_TRUE(foe.IsRealDead()) << "exactly its HP is not more than its HP";
}

TEST_F(Listeners, HearOfNewcomers) {
    Listen(hero, Type::OnRescueEnter);
    Lua("function OnRescueEnter(unit, newcomer) heard = heard .. newcomer.mInfo.ID end");
    Fighter(0);
    EXPECT_EQ(Heard(), std::to_string(nextID));
}

}  // namespace
}  // namespace tarvex::battle
