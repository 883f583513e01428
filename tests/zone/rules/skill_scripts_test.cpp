/*
 * Runs small Lua skill scripts inside real battles and checks what they do to the units and what
 * gets logged when they fail. The battle finds a script's functions by a prefix and the skill's
 * ID: OAST_20 aims and launches, OH_20 gives the damage of a hit, PST_11 runs for a passive skill
 * and CPST_11 on a conditional trigger. Typically a test fills the templates and scripts first,
 * then makes the heroes, who are built from them, then starts the fight and lets time pass.
 * Results are read from Lua globals, from recorded events, from the units or from the log.
 */
#include "core/io/message_factory.h"
#include "support/battle/battle_fixture.h"
#include "support/log_capture.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/messages/zone_events.h"
#include "zone/model/template_manager.h"
#include "zone/rules/combat/tvx_formula_helper.h"
#include "zone/rules/unit/tarvex_player_unit.h"
#include "zone/sim/unit/buff_state.h"

namespace tarvex::battle {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using enum TarvexSkillType;

using SkillScripts = test::BattleTest;

// One broken script with the traces it must leave in the log. The name also becomes the name of
// the test case.
struct BadScript {
    const char* name;
    const char* text;  // null: there is no file
    // Pieces of text that must each occur somewhere in the log, in whatever order.
    std::vector<const char*> logged;
};

class BadSkillScript : public test::BattleTest, public testing::WithParamInterface<BadScript> {};

// The broken skill is the whole launch queue, so a failure that held up its caster for good could
// keep the battle from reaching a death. The log is checked afterwards, since the OnHit errors
// appear only once something has been hit.
TEST_P(BadSkillScript, IsLoggedAndTheBattleStillEnds) {
    GiveSkill(20, SmallSkill);
    Attributes().LaunchSkillQueue = "20";
    if (GetParam().text) Script(20, GetParam().text);
    auto& ours = Hero(0, 10);
    auto& theirs = Hero(1, 20);
    Fight();
    EXPECT_TRUE(RunUntil([&] { return ours.IsDead() || theirs.IsDead(); }));
    for (const char* line : GetParam().logged) EXPECT_THAT(Logged(), HasSubstr(line));
}

// The empty prefix is allowed by googletest and leaves the case names without one. "Throws" also
// raises a table instead of a string, so the logging must cope with an error that has no text.
// "ReturnsNonsense" launches properly first, and fails later because OH_20 returns a word where a
// number is needed.
INSTANTIATE_TEST_SUITE_P(
    , BadSkillScript,
    testing::Values(
        BadScript{"Throws",
                  "function OAST_20() error('boom') end function OH_20() error({}) end",
                  {"释放技能出错 id =  20 | ", "boom", "20 技能OnHit出错: "}},
        BadScript{"ReturnsNonsense",
                  "function OAST_20(unit, guard) guard:UnitLaunchSkill(unit.mHateSystem:GetHated()) return {} end "
                  "function OH_20() return 'much' end",
                  {"释放技能id = 20", "20 技能OnHit出错: "}},
        BadScript{"PassesNonsense",
                  "function OAST_20(unit, guard) guard:UnitLaunchSkill(guard) end",
                  {"释放技能出错 id =  20 | "}},
        BadScript{"DoesNotCompile", "function (", {"释放技能出错 id =  20 | "}},
        BadScript{"IsMissing", nullptr, {"Load lua Faile : "}}),
    [](const auto& info) { return info.param.name; });

// Skill 11 throws, and 12 still runs. Skill 13 is deliberately left without a script, which ends
// the round before 14 can overwrite `ran`. "1:12" is the unit's ID and the ID of the skill.
TEST_F(SkillScripts, PassivesGoOnAfterAFailureButStopAtAMissingScript) {
    for (const int id : {11, 12, 13, 14}) GiveSkill(id, PassiveSkill);
    Script(11, "function PST_11() error('boom') end");
    Script(12, "function PST_12(state, id) ran = state.mUnit.ID .. ':' .. id end");
    Script(14, "function PST_14() ran = 'too far' end");
    Hero(0);
    Fight();
    EXPECT_EQ(Global("ran"), "1:12");
    EXPECT_THAT(Logged(), HasSubstr("被动技能 id = 11 触发出错："));
}

TEST_F(SkillScripts, PassivesOfTheFallenWaitForTheirRebirth) {
    GiveSkill(11, PassiveSkill);
    Script(11, "calls = 0 function PST_11() calls = calls + 1 end");
    // Far longer than the 500 ms that pass before the rebirth, so the time of death does not run
    // out by itself.
    HeroInfo().DeadTimeMS = 60'000;
    auto& hero = Hero(0);
    // A duel that ends with no HP left makes the hero dead before the fight starts.
    hero.OnSoloOver(/*remainHP=*/0);
    Fight();
    Run(500);
    // The script sets `calls` to 0 as soon as it is loaded, so "nil" means that it has not even
    // been loaded, let alone called.
    EXPECT_EQ(Global("calls"), "nil");
    hero.rebirth();
    Run(500);
    EXPECT_EQ(Global("calls"), "1");
}

TEST_F(SkillScripts, PassivesComeBackOnlyAfterADeactivation) {
    GiveSkill(11, PassiveSkill);
    Script(11, "calls = '' function PSTA_11() calls = calls .. 'A' end function PSTD_11() calls = calls .. 'D' end");
    auto& hero = Hero(0);
    // Nothing has been deactivated yet, so this call must do nothing. If it ran PSTA_11, `calls`
    // would no longer be nil after the first tick.
    hero.ActivePassiveSkill();
    hero.DelayDeactivePassiveSkill(2);
    Tick();
    EXPECT_EQ(Global("calls"), "nil");
    Tick();
    // The second of the two calls finds the passives active again and adds nothing, so the text is
    // "DA" and not "DAA".
    hero.ActivePassiveSkill();
    hero.ActivePassiveSkill();
    EXPECT_EQ(Global("calls"), "DA");
}

// Each call triggers two more, so a limit on the depth alone is not enough: 20 levels would
// already mean about a million calls. The test therefore also bounds the total number of calls. A
// call that was refused must not be reported as a function that does not exist.
TEST_F(SkillScripts, AMistakeThatCallsItselfTwiceOverComesToAnEnd) {
    GiveSkill(11, PassiveSkill);
    Script(11, R"(calls = 0
        function PST_11(state) state.mUnit:ConditionPassiveSkillTrigger(11) end
        function CPST_11(state)
            calls = calls + 1
            for _ = 1, 2 do state.mUnit:ConditionPassiveSkillTrigger(11) end
        end)");
    Hero(0);
    Fight();
    EXPECT_EQ(Global("calls < 100"), "true");
    EXPECT_THAT(Logged(), HasSubstr("call each other too deeply"));
    EXPECT_THAT(Logged(), HasSubstr("Not run, because"));
    EXPECT_THAT(Logged(), testing::Not(HasSubstr("No battle script defines")));
}

TEST_F(SkillScripts, ACallForWhatDoesNotExistIsLoggedWithItsLine) {
    // This local hides the fixture's own `log`, which holds the events of the battle.
    const test::LogCapture log;
    GiveSkill(11, PassiveSkill);
    HeroInfo().Name = "Guan";
    content.Buff(8).Name = "Luck";
    // The errors below quote line numbers of this text, counted from the line with `function` as
    // 1. Adding or removing a line here shifts them.
    Script(11, R"(function PST_11(state)
        state.mUnit:AddBuff(98)
        state.mUnit:AddBuff(8)
        state.mUnit:LaunchSkill(99)
        state.mUnit:LaunchSkill(99, 0, 1, 1)
        state.mUnit:AddBuff(0)
        state.mUnit:AddUnitBuff(state, 98, 100, 1)
        local volley = state.mUnit:CreateTVXLuaSkillData()
        volley.templateID = 97
        state.mUnit:LaunchTimingSpell(volley)
        TarvexCommon.Plugin.TVXSkillTemplateHelper.GetUnitInfoByID(96)
        state.mUnit:AddTrigger(95)
    end)");
    TVXFormulaHelper::Init(MakeRef<zone::EditorTemplates>("", zone::TemplateManager::MessageCodec()));
    Hero(0);
    Fight();
    EXPECT_THAT(
        log.Errors(),
        ElementsAre("11:2: Guan(1): There is no BuffTemplate 98",
                    "11:3: Guan(1): BuffTemplate Luck(8) has no life time",
                    "11:4: Guan(1): There is no SkillTemplate 99", "11:5: Guan(1): There is no SkillTemplate 99",
                    "11:10: Guan(1): There is no SpellTemplate 97", "11:11: A battle script: There is no UnitInfo 96",
                    "11:12: Guan(1): There is no UnitTriggerTemplate 95"));
    // AddUnitBuff words its complaint differently, and it is not among the errors captured above.
    EXPECT_THAT(Logged(), HasSubstr("11:7: 不存在buff模板ID=98"));
}

// The callback strikes the target again from within, which would call back without end if it
// stayed armed. It adds the skill's ID, so "20" means one call and "40" would mean two.
TEST_F(SkillScripts, AnAttackCallbackFiresOnce) {
    GiveSkill(20, SmallSkill);
    Attributes().LaunchSkillQueue = "20";
    Attributes(2).HP = 100'000;
    Script(20, R"(
        calls = 0
        function OH_20() return 1 end
        function ATKCB_20(attacker, hitter, source, id)
            calls = calls + id
            hitter.mUnit:doHitAttack(attacker.mUnit, source)  -- and once more
        end)");
    Hero(0, 14).SetAttackCallBackLua(20);
    auto& target = Hero(1, 16, 10, 2);
    target.ChangeToGameOver();
    Field().GetXUnitByID(1)->ChangeToGuardState();
    target.isInside();
    // One hit of 1 and its repetition would leave 99'998, so by 99'997 there has been a further
    // hit that could have called back wrongly.
    ASSERT_TRUE(RunUntil([&] { return target.CurrentHP() <= 99'997; }));
    EXPECT_EQ(Global("calls"), "20");
}

TEST_F(SkillScripts, AScriptReachesBuffsAndSummons) {
    GiveSkill(11, PassiveSkill);
    MakeBuff(5, TarvexBuffType::eARMOR);
    MakeBuff(6, TarvexBuffType::eARMOR);
    // Buff 5 is ordered with a delay of three frames and an effect of 40. The defence is thus
    // still 10 after two ticks and 50 after the third. Buff 6 is added at once and leaves the
    // defence at 10. The conditional trigger runs CPST_11 within the same call, so `seen` is set
    // as soon as the fight has started.
    Script(11, R"(function PST_11(state)
        local unit = state.mUnit
        unit:AddBuff(6)
        local request = TarvexCommon.Zone.BuffData()
        request.attacker, request.buffID, request.effectValue, request.delayFrame = state, 5, 40, 3
        unit:DelayAddBuff(request)
        unit:SendValidateUniqueHPChangeEvent(4, 7)
        unit:ConditionPassiveSkillTrigger(11)
    end
    function CPST_11(state) seen = #state.mUnit:GetSummonList() .. tostring(state.mUnit.TVXScene.IsInGuard) end)");
    auto& hero = Hero(0);
    Fight();
    EXPECT_EQ(Global("seen"), "0true") << Logged();
    Tick(2);
    EXPECT_EQ(hero.GetVirtual()->mMirrorProp->PhysicsDefense, 10);
    Tick();
    EXPECT_EQ(hero.GetVirtual()->mMirrorProp->PhysicsDefense, 50);
    EXPECT_TRUE(hero.GetBuffByID(6));
}

TEST_F(SkillScripts, OneTemplateMakesEachUnitABuffOfItsOwn) {
    GiveSkill(11, PassiveSkill);
    MakeBuff(5, TarvexBuffType::eARMOR).IsChangeLifetime = true;
    // The script changes the same `wall` between its two uses: the effect is 100 for the first
    // unit and 200 for the second. On a base of 10 that gives 110 and 210, provided that a unit
    // gets a buff of its own. Lua's table counts from 1 here, but the zone's enemy list from 0.
    Script(11, R"(function PST_11(state)
        local wall = state.mUnit:CreateBuffByID(5)
        for i, unit in ipairs({state.mUnit, state.mUnit:GetEnemyList()[0]}) do
            wall.Properties.EffectValue = i * 100
            unit:GetVirtual().mMirrorProp.ChangeBuffLifetime = 20000
            unit:AddBuff(wall, state.mUnit, false)
        end
    end)");
    auto &enemy = Hero(1, 16, 10, 2), &hero = Hero(0, 14);
    Run(1000);
    Fight();
    const auto armours = [&] {
        return std::pair(hero.GetVirtual()->mMirrorProp->PhysicsDefense,
                         enemy.GetVirtual()->mMirrorProp->PhysicsDefense);
    };
    EXPECT_EQ(armours(), std::pair(110, 210)) << Logged();
    for (TarvexUnit* unit : {&hero, &enemy}) {
        // Twice the 10'000 ms of the template. Had the first unit's doubling been written back to
        // the shared buff, the second would get 40'000.
        EXPECT_EQ(unit->GetBuffByID(5)->LifeTimeMS(), 20'000);
        unit->RemoveBuff(5);
    }
    EXPECT_EQ(armours(), std::pair(10, 10));
}

// Both units wait on the same request object, so the countdown may not live in it, or two units
// would use it up twice as fast.
TEST_F(SkillScripts, OneRequestForADelayedBuffServesManyUnits) {
    GiveSkill(11, PassiveSkill);
    MakeBuff(5, TarvexBuffType::eARMOR);
    Script(11, R"(function PST_11(state)
        local request = TarvexCommon.Zone.BuffData()
        request.buffID, request.delayFrame = 5, 6
        for _, unit in ipairs({state.mUnit, state.mUnit:GetEnemyList()[0]}) do unit:DelayAddBuff(request) end
    end)");
    auto &enemy = Hero(1, 16, 10, 2), &hero = Hero(0, 14);
    Run(1000);
    Fight();
    for (const bool hasIt : {false, true}) {
        // Five ticks without the buff and one more with it make the six frames of the delay.
        Tick(hasIt ? 1 : 5);
        for (const TarvexUnit* unit : {&hero, &enemy}) EXPECT_EQ(unit->GetBuffByID(5) != nullptr, hasIt);
    }
}

TEST_F(SkillScripts, ALordLaunchesWhatItsScriptAimsAndRefusesTheRest) {
    constexpr int kLord = 9;
    HeroInfo(kLord).UType = zone::UnitInfo::UnitType::TYPE_PLAYER;
    // Skill 32 gets no script below, and 33 is not given to the lord at all, so the refusals
    // further down have three different reasons.
    for (const int id : {30, 31, 32}) GiveSkill(id, SmallSkill, kLord);
    Script(30,
           "function OAST_30(lord, guard) guard:UnitLaunchSkill(lord.mHateSystem:GetWeakestUnit(true)) end "
           "function OH_30() return 70 end");
    Script(31, "function OAST_31() error('boom') end");
    // The lord gets properties of his own with 5 HP, which must not leak into the template with
    // its 300.
    const auto properties = MakeRef<TarvexUnitProperties>();
    properties->HP = 5;
    auto& lord = Require(Field().AddMasterUnit(kLord, properties, 0));
    auto& enemy = Hero(1, 16);
    enemy.isInside();
    Tick(10);
    EXPECT_EQ(lord.CurrentHP(), 5);
    EXPECT_EQ(Attributes(kLord).HP, 300) << "the shared template stays as it was";

    for (const int id : {31, 32, 33}) EXPECT_FALSE(lord.PlayerLaunchSkill(id));
    EXPECT_THAT(Logged(), HasSubstr("主公技能脚本执行错误，id =  31 | "));
    EXPECT_THAT(Logged(), HasSubstr("加载主公技脚本失败,脚本ID = 32"));
    EXPECT_TRUE(lord.PlayerLaunchSkill(30));
    Tick();
    // The same launch that worked a tick ago is refused now, so the enemy is hit once.
    EXPECT_FALSE(lord.PlayerLaunchSkill(30));
    Run(500);
    // 300 HP less the 70 that OH_30 returns.
    EXPECT_EQ(enemy.CurrentHP(), 230);
}

TEST_F(SkillScripts, AVolleyGoesRoundItsTargetsAndSkipsTheShotsOfAStunnedCaster) {
    content.Spell(3).FileName = "arrow";
    GiveSkill(20, SmallSkill);
    Attributes().LaunchSkillQueue = "20";
    // The four shots are due 200, 500, 800 and 1100 ms after the launch. The volley and its table
    // of targets are locals of this function, so the forced collection at its end shows whether
    // the battle itself keeps what it still needs.
    Script(20, R"(function OAST_20(unit, guard)
        local hate, volley = unit.mHateSystem, unit:CreateTVXLuaSkillData()
        volley.useCompmentType, volley.templateID = 1, 3
        volley.firstDelayTime, volley.delayTime, volley.attackTimes = 200, 300, 4
        volley.targetList = {hate:GetFarestUnit(true), hate:GetClosestUnit(true)}
        unit:SetTVXLuaSkillData(volley)
        guard:UnitLaunchSkill(hate:GetHated())
        collectgarbage()
    end)");
    auto &archer = Hero(0, 14), &near = Hero(1, 16, 10, 2), &far = Hero(1, 20, 10, 2);
    Run(1000);
    archer.ChangeToGuardState();
    ASSERT_TRUE(RunUntil([&] { return !Events<zone::AddSpellEvent>().empty(); })) << Logged();
    // The launch has taken the data from the unit, so a later skill does not find it there.
    EXPECT_FALSE(archer.mTVXLuaSkillData);
    // The stun lasts 400 ms from the first shot on and so covers the second, due after 300.
    archer.GetVirtual()->hasStunBuff = true;
    Run(400);
    archer.GetVirtual()->hasStunBuff = false;
    Run(1000);

    std::vector<int> targets;
    for (const auto& spell : Events<zone::AddSpellEvent>()) targets.push_back(spell->target_obj_id);
    // The stunned shot counts as one of the four but does not use up a target's turn: after far,
    // the next arrow goes to near and the last to far again.
    EXPECT_THAT(targets, ElementsAre(far.ID(), near.ID(), far.ID()));
}

// OAST_20 prepares a volley, but a stun comes before its launch. The big skill that is launched
// next must not shoot that volley. It may leave only when skill 20 has its turn again.
TEST_F(SkillScripts, AVolleyThatWasNotLaunchedFallsToNoOtherSkill) {
    content.Spell(3).FileName = "arrow";
    GiveSkill(20, SmallSkill);
    GiveSkill(30, BigSkill);
    // The enemy stands 14 away, so the big skill can be launched without walking up to it first.
    content.Skill(30).AttackRange = 50;
    Attributes().LaunchSkillQueue = "20";
    Script(20, R"(function OAST_20(unit, guard)
        local volley = unit:CreateTVXLuaSkillData()
        volley.useCompmentType, volley.templateID, volley.attackTimes = 1, 3, 1
        volley.targetList = unit:GetEnemyList()
        unit:SetTVXLuaSkillData(volley)
        guard:UnitLaunchSkill(unit.mHateSystem:GetHated())
    end)");
    Script(30, "function OAST_30(unit, guard) guard:UnitLaunchSkill(unit.mHateSystem:GetHated()) end");
    auto &archer = Hero(0, 8), &enemy = Hero(1, 22, 10, 2);
    Run(1000);
    enemy.isInside();
    archer.ChangeToGuardState();
    Run(300);
    archer.SetStunTimeMS(100);  // He fights on for one more tick.
    Run(200);
    archer.SetCurrentMP(1000);
    ASSERT_TRUE(archer.LaunchBigSkill());
    // The rage drops to 0 when the big skill is launched. The 500 ms after that give a misplaced
    // volley time to show itself.
    ASSERT_TRUE(RunUntil([&] { return archer.CurrentMP() == 0; }, 1000));
    Run(500);
    EXPECT_TRUE(Events<zone::AddSpellEvent>().empty());
    EXPECT_TRUE(RunUntil([&] { return !Events<zone::AddSpellEvent>().empty(); })) << "in its turn";
}

TEST_F(SkillScripts, DelayedCallsMayFailOrBeCalledOff) {
    const test::LogCapture log;
    GiveSkill(11, PassiveSkill);
    // The first call fails, yet the second must still run. The third is stopped before its time,
    // or it would overwrite 'kept'.
    Script(11, R"(function PST_11(state)
        state.mUnit:AddTimeDelayMS(100, function() error('boom') end)
        state.mUnit:AddTimeDelayMS(200, function() ran = 'kept' end)
        state.mUnit:AddTimeDelayMS(300, function() ran = 'stopped' end):Stop()
    end)");
    Hero(0);
    Fight();
    Run(500);
    EXPECT_EQ(Global("ran"), "kept");
    // A failed call is dropped and not tried again.
    EXPECT_EQ(log.Count("boom"), 1);
}

}  // namespace
}  // namespace tarvex::battle
