// What a battle script can reach, and what becomes of it when the battle is over.

#include <numbers>

#include "support/battle/battle_fixture.h"
#include "support/run_script.h"
#include "zone/model/messages/zone_events.h"
#include "zone/rules/scripts/tvx_lua_manager.h"
#include "zone/rules/unit/tarvex_hate_system.h"

namespace tarvex::battle {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Hands Lua chunks to a shared state and reads back what they return as text. The chunks of a test
// share that state's globals, so a value that one of them leaves in `task` or `hate` is found by a
// later one.
class BattleScriptSurface : public test::BattleTest {
protected:
    static lua::LuaState& State() { return *TVXLuaManager::GetInstance().Load("empty"); }

    static std::string Lua(const std::string& chunk) { return test::RunScript(State(), chunk); }
};

TEST_F(BattleScriptSurface, MembersAnswerAsTheyDoNatively) {
    // Three different numbers, so that "123" shows each member being read from its own place.
    Attributes().ExtraData1 = 1, Attributes().ExtraData2 = 2, Attributes().ExtraData3 = 3;
    HeroInfo().Name = "Guan";
    State().Set("unit", &Hero(0, 14));
    State().Set("foe", &Hero(1, 16));
    Fight();
    Tick();
    // The cases run in this order on one unit and one Lua state, so what a case changes is there
    // for the next. A boolean that a chunk returns arrives as "True" or "False", whereas Lua's own
    // tostring gives "true" and "false". In the mask case, bits 45 and 1 make 2^45 + 2 and bit 44
    // stays clear. In the enemy list case, `foes` is fetched before foe leaves and comes back, yet
    // ends with one entry: it is the living list and not a copy.
    const std::pair<const char*, const char*> cases[] = {
        {"local p = unit.tarvexProp; return p.ExtraData1 .. p.ExtraData2 .. p.ExtraData3", "123"},
        {"unit.Alias = 'Beard'; unit.Alias = nil; return unit.Alias", "Beard"},
        {"return unit.Info:ToString()", "Guan(1)"},
        {"local q = unit.launchSkillQueue; q:Clear(); q:Enqueue(7); q:Enqueue(8); return q:Dequeue() .. q:Peek()",
         "78"},
        {"unit.launchSkillActive:Add(7); return unit.launchSkillActiveInit:Contains(7)", "True"},
        {"local record = TarvexCommon.Plugin.TVXValidatePropertyEvent(); record.mask = record.mask:Set(45, "
         "true):Set(1, true)"
         "return record.mask.Mask == 2 ^ 45 + 2 and record.mask:Get(45) and not record.mask:Get(44)",
         "True"},
        {"return unit.LastMaskProperty:Set(0, false):Get(0)", "False"},
        {"local old = unit:GetVirtual(); unit.tarvexProp:OnInit(unit)"
         "return unit:GetVirtual() ~= old and unit:GetVirtual() == unit.tarvexProp.Virtual and old.mUnit == unit",
         "True"},
        {"return tostring(unit:select(nil, foe)) .. tostring(unit:select(nil, unit))", "truefalse"},
        {"local foes = unit.mHateSystem:GetEnemyUnitList(); foes:Clear(); unit:onObjectLeaveView(nil, foe)"
         "local before = #unit:GetEnemyList(); unit:onObjectEnterView(nil, foe); return before .. #foes",
         "01"},
        {"local skills = {unit:getSkillState(10)}; unit:OnSkillChangedHandler(unit, skills[1], skills)"
         "unit.currentSkill = nil; unit:OnRebirthHandler(unit); unit:getNextQueueSkill(true)"
         "return unit.currentSkill.ID",
         "10"},
        {"local p = VizireVA.Zone.Instance.InstanceUnit.LaunchSkillParam(4, nil, true, 9)"
         "return p.TargetUnitID .. p.LaunchSkillMessageID",
         "49"},
        {"return unit.CurrentSpaceCellNode.Count > 0", "True"},
        {"local field = unit.TVXScene; field.OnFormateReady = function() stage = field.state end; field:BeginFormate()"
         "field:SendReportFormationEvent(nil); field:ChangeToGuardState(); return stage",
         "0"},
        {"local templates, launch = unit.Templates, unit.Templates:getUnit(1).BaseSkillID; templates:RehashAll()"
         "return templates:GetSnData(VizireVA.Zone.LaunchSkill, launch.SerialNumber) == launch and "
         "not templates:GetSnData(VizireVA.Zone.ISNData, launch.SerialNumber)",
         "True"},
    };
    for (const auto& [script, result] : cases) EXPECT_EQ(Lua(script), result) << script;
    // A unit refuses a virtual that belongs to another one. The attempt ends in an error, whose
    // text comes back from Lua().
    EXPECT_THAT(Lua("foe:SetVirtual(unit:GetVirtual())"), HasSubstr("another unit's"));
    // pcall catches the error and yields false, which is kept in a global for the next chunk. That
    // chunk then sees that the unit still has its virtual.
    Lua("hasLostIt = pcall(unit.SetVirtual, unit, nil)");
    EXPECT_EQ(Lua("return tostring(hasLostIt) .. tostring(unit:GetVirtual() ~= nil)"), "falsetrue");

    // The callback compares its argument with the global `task`, so it must get the very object
    // that AddTimeDelayMS returned. It is due after 100 ms, well within the 300 that are run.
    Lua("task = unit:AddTimeDelayMS(100, function(own) gotItsTask = own == task end)");
    Run(300);
    EXPECT_EQ(Lua("return gotItsTask"), "True");
}

TEST_F(BattleScriptSurface, AVolleyStopsShootingAtTheDead) {
    content.Spell(3).FileName = "arrow";
    auto &archer = Hero(0, 14), &doomed = Hero(1, 16, 10, 2), &survivor = Hero(1, 20, 10, 2);
    State().Set("unit", &archer);
    // Gives the archer time to see both enemies, since its hate list supplies the targets.
    Run(1000);
    // The first volley is due to shoot at 500 and 700 ms. The same data object is then changed and
    // launched again, so the two shots expected below also depend on the first launch not
    // following the later changes.
    EXPECT_EQ(Lua(R"(local volley = unit:CreateTVXLuaSkillData()
        volley.templateID, volley.firstDelayTime, volley.delayTime, volley.attackTimes = 3, 500, 200, 2
        volley.targetList = unit.mHateSystem:GetPowerUnitList(true)
        unit:LaunchTimingSpell(volley)
        volley.firstDelayTime, volley.attackTimes = 60000, 2147483647 -- still pending when the battle ends
        unit:LaunchTimingSpell(volley)
        return #volley.targetList)"),
              "2");
    // No time has passed since the launch, so both shots are still to come when one of the two
    // targets dies.
    doomed.kill();
    archer.mHateSystem->FreshHateList();  // As before each action of a fight.
    Run(1000);
    std::vector<int> targets;
    for (const auto& spell : Events<zone::AddSpellEvent>()) targets.push_back(spell->target_obj_id);
    EXPECT_THAT(targets, ElementsAre(survivor.ID(), survivor.ID()));

    // `archer` dangles once the scene is gone, so the weak pointer is taken first. Neither the
    // pending volley nor the global `unit` may keep the archer alive.
    const Weak<TarvexUnit> left = WeakTo(&archer);
    scene = nullptr;
    TVXLuaManager::GetInstance().Dispose();
    EXPECT_TRUE(left.expired());
}

TEST_F(BattleScriptSurface, AVolleyLeavesTowardsItsTargetsHoweverItsCasterStands) {
    content.Spell(3).FileName = "arrow";
    // The two archers are kept from turning in different ways: this one by its template, the
    // runner by its own Facable flag.
    HeroInfo(2).IsTurnable = false;
    TarvexUnit *runner = &Hero(0, 14), *tower = &Hero(0, 14, 10, 2);
    // Same x as both archers and four higher in y, hence exactly a quarter turn away from their
    // direction of 0.
    Hero(1, 14, 14, 4);
    Run(1000);
    runner->Facable = false;  // as in a change of lane
    for (TarvexUnit* archer : {runner, tower}) {
        // Drops the first archer's spell, so that the count of one below also holds in the second
        // round.
        log.events.clear();
        State().Set("unit", archer);
        EXPECT_EQ(Lua(R"(local volley = unit:CreateTVXLuaSkillData()
            volley.templateID, volley.attackTimes, volley.StartAngle = 3, 1, 0.25
            volley.targetList = unit.mHateSystem:GetPowerUnitList(true)
            return unit:LaunchTimingSpell(volley))"),
                  "True");
        Tick(2);
        ASSERT_EQ(Events<zone::AddSpellEvent>().size(), 1u);
        // StartAngle is added to the direction of the target: pi/2 + 0.25 is about 1.82, while the
        // caster goes on facing 0.
        EXPECT_FLOAT_EQ(Events<zone::AddSpellEvent>()[0]->direction, std::numbers::pi_v<float> / 2 + 0.25f);
        EXPECT_EQ(archer->Direction(), 0);
    }
}

TEST_F(BattleScriptSurface, WhatAScriptKeepsFindsOutThatTheZoneHasGone) {
    MakeBuff(5, TarvexBuffType::eNOMOVE);
    State().Set("unit", &Hero(0, 14));
    State().Set("foe", &Hero(1, 16));
    Run(1000);
    // Takes hold of the zone's objects by several roads, then drops `unit` and `foe` so that only
    // these remain. "12" stands for one enemy in the live list and two entries in the copy, to
    // which the script has added foe once more.
    ASSERT_EQ(Lua(R"(foe:AddBuff(5, unit)
        state, skill, hate, buff = unit.CurrentState, unit:getSkillState(10), unit.mHateSystem, foe:GetBuffByID(5)
        live, copy, random = unit:GetEnemyList(), hate:GetPowerUnitList(false), unit.RandomN
        step = VizireVA.Zone.Helper.MoveBlockResult()
        step.obj = foe
        copy:Add(foe)
        unit, foe = nil
        return state and skill and buff and #live .. #copy)"),
              "12");
    scene = nullptr;
    // Lua frees an object that has a finalizer no earlier than the cycle after the one that ran
    // it, hence two collections.
    Lua("collectgarbage(); collectgarbage()");
    // Every use must fail with a readable error instead of touching a destroyed object. The live
    // list already fails at the index. Of the copy, both entries are tried: the one that came from
    // the zone and the one that the script added.
    for (const char* use :
         {"state.unit", "skill.Owner", "hate:GetHated()", "buff.PassTimeMS", "live[0]", "copy[0].X", "copy[1].X",
          "random:Next(5)", "step.obj.X", "VizireVA.Zone.Instance.Formula.AttackSource(skill, nil)"})
        EXPECT_THAT(Lua(std::string("return ") + use), HasSubstr("no longer exists")) << use;
}

}  // namespace
}  // namespace tarvex::battle
