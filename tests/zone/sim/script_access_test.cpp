// What scripts can do with a scene and what is in it.

#include "core/reflection/convert.h"
#include "support/run_script.h"
#include "support/zone/unit_fixture.h"

namespace tarvex::zone {

namespace {

using namespace test;

// Holds one Lua state per test, so globals set by one chunk can be read by the next. The state is
// a member of the derived class and is therefore destroyed before the fixture it refers to.
class ScriptAccess : public UnitTest {
protected:
    // Binds the classes before a chunk runs, since the scripts reach them through the VizireVA
    // table.
    ScriptAccess() { lua_.BindClasses(); }

    std::string Lua(const std::string& chunk) { return test::RunScript(lua_, chunk); }

    lua::LuaState lua_;
};

TEST_F(ScriptAccess, MembersTakeAndGiveWhatScriptsExpect) {
    content.Strike(10, /*attack=*/1);
    Append(PuppetInfo().Skills, 10);
    content.Item(3);
    content.Region("camp", 20, 20, 10, 10);
    lua_.Set("unit", &Puppet());
    lua_.Set("scene", &Scene());
    // The cases share one unit, one scene and one Lua state and run in this order, so what one
    // changes the next one finds. InitSkills replaces the list, which is why the count stays at 1
    // after the second case. Assigning nil to an Alias leaves the old text in place. A call
    // without a result gives "", and GetCurrentZoneVars() is indexed from 0, unlike a Lua table.
    const std::pair<const char*, const char*> cases[] = {
        {"unit:InitSkills(nil, {}); unit:InitSkills(nil, {unit.Templates:getSkill(10)}); return #unit.SkillStatus",
         "1"},
        {"unit:InitSkills(nil, {VizireVA.Zone.LaunchSkill(10)}); return #unit.SkillStatus", "1"},
        {"local flag = scene:get_edit_flag('camp'); flag.Alias = 'Camp'; flag.Alias = nil; return flag.Alias", "Camp"},
        {"local item = scene:add_item(3, '', 1, 9, 9); item.Alias = 'Pill'; item.Alias = nil; return item.Alias",
         "Pill"},
        {"local Result = VizireVA.Zone.Helper.MoveBlockResult;"
         "return unit:moveBlockTo(50, 50, 1, 100).result == Result.MOVE_RESULT_ARRIVED",
         "True"},
        {"return unit:Trace('hello')", ""},
        {"scene:AddEnvironmentVar('gate', 'open', false)"
         "return scene:GetCurrentZoneVars()[0].Key .. scene:GetEnvironmentVarAs('gate')",
         "gateopen"},
        {"return tostring(VizireVA.RTS.Vector2(2.5, 1))", "2.5, 1"},
        {"local low = VizireVA.Zone.UnitTriggers.OnDamageHpPctChanged(); low.ExpectHP_Pct = 101; return low:Test(unit, "
         "nil)",
         "True"},
    };
    // Results are compared as text. A returned boolean reads "True", while one passed through
    // Lua's own tostring reads "true". The script is printed on failure because the line number is
    // the same for all cases.
    for (const auto& [script, result] : cases) EXPECT_EQ(Lua(script), result) << script;
}

TEST_F(ScriptAccess, UnitsStatesAndMessagesTellWhatTheyKnow) {
    content.Point("path", 60, 60);
    lua_.Set("unit", &Puppet());
    lua_.Set("scene", &Scene());
    // Keep the order: the 'Twin' case stores twin and event as globals, the next case reuses
    // event, and the followTo case needs twin. The ninth argument to AddUnit, a further nil, goes
    // with a second result, the add event. Joined results read in parts: "73200" is cell value 7
    // and width 3200, and "32false" is a mask of 32 with the other flag unset.
    const std::pair<const char*, const char*> cases[] = {
        {"return scene.Terrain.mXCount == scene.XCount", "True"},
        {"local ground = VizireVA.Zone.ZoneEditor.TerrainData(); local grid = ground.ZoneData;"
         "grid.TerrainMatrix:SetCell(1, 2, 7); ground:SetTerrain(grid)"
         "return ground.ZoneData.TerrainMatrix:GetCell(1, 2) .. grid.TotalWidth",
         "73200"},
        {"return unit.CurrentSpaceCellNode.Objects[0] == unit", "True"},
        {"local info = unit.Info:Clone(); info.UType = VizireVA.Zone.UnitInfo.UnitType.TYPE_MONSTER;"
         "local guard = scene:AddUnit(info, 'Zhang', 2, 0, 9, 9, 0, nil); guard:attackTo(scene:get_edit_flag('path'))"
         "local walk = guard.NextState; guard:onAddEnemy(unit); guard:followAndAttack(unit); guard:guard()"
         "return tostring(walk.Target) .. ' ' .. tostring(walk:isDone()) .. ' ' .. walk.LastMovingResult.result",
         "60, 60 false 0"},
        {"twin, event = scene:AddUnit(unit.Info, 'Twin', 2, 0, 9, 9, 0, nil, nil)"
         "return event.Add.name .. tostring(event.unit_id == twin.ID and scene.LastAddedUnit == twin)",
         "Twintrue"},
        {"local record = event.Add; record.name = 'Third'; return scene:AddUnit(record).Name", "Third"},
        {"unit:moveTo(60, 50); return unit.NextState.Target.X .. tostring(unit.NextState.IsMoveEnd)", "60false"},
        {"unit:followTo(twin); return unit.NextState.Target == twin", "True"},
        {"local info = unit.Info:Clone(); info.UType = VizireVA.Zone.UnitInfo.UnitType.TYPE_PLAYER;"
         "local player = scene:AddUnit(info, 'Liu', 1, 0, 9, 9, 0, nil)"
         "return #player.KilledPlayersID .. tostring(player:doRequest(VizireVA.Zone.UnitLaunchSkillAction()))",
         "0true"},
        {"local Zone = VizireVA.Zone; local stick = Zone.UnitAxisAction()"
         "return stick.IsZero and stick:AxisEquals(Zone.UnitAxisAction()) and Zone.SyncPosEvent().IsEmpty",
         "True"},
        {"local answer = VizireVA.Zone.UnitLaunchSkillResponse(); answer.IsTargetObject = true;"
         "return answer.bitMask .. tostring(answer.IsAutoFocusNearTarget)",
         "32false"},
    };
    for (const auto& [script, result] : cases) EXPECT_EQ(Lua(script), result) << script;
}

TEST_F(ScriptAccess, HandlersGetTheirTimerAndTheirState) {
    content.Strike(10, /*attack=*/1);
    Append(PuppetInfo().Skills, 10);
    lua_.Set("unit", &Puppet());
    lua_.Set("scene", &Scene());
    // Each timer hands itself to stop(), which ends it on its first call, so the count is 3; left
    // running, the periodic timer alone would pass that within a second. The variables calls and
    // ended are globals because another chunk reads them later. The handler checks that it is
    // given the very state launchSkill returned.
    lua_.DoString(R"(calls = 0
        local function stop(task) calls = calls + 1; task:Stop() end
        scene:add_time_periodic_ms(100, stop)
        scene:add_time_task_ms(100, 0, 5, stop)
        scene:add_time_delay_ms(100, stop)
        local skill = unit:launchSkill(10, VizireVA.Zone.Instance.InstanceUnit.LaunchSkillParam())
        skill.OnStop:Add(function(_, state) ended = state == skill and state.zone == scene end))");
    // Long enough for all three timers and for the skill to stop; if OnStop did not fire, ended
    // would stay nil and the text would read "3nil".
    Run(1000);
    EXPECT_EQ(Lua("return calls .. tostring(ended)"), "3true");
}

}  // namespace

}  // namespace tarvex::zone
