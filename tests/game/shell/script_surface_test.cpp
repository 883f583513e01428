// What the game's scripts can reach, and the mistakes that they must survive, with every class of the client bound.

#include "app/lua/tarvex_lua_engine.h"
#include "core/reflection/reflection_util.h"
#include "support/client/client_test.h"
#include "support/run_script.h"

namespace tarvex::test {
namespace {

using testing::HasSubstr;

class ScriptSurface : public ClientTest {
protected:
    // The scripts need a client that has started, so each test begins at the login. Nothing here
    // looks at a picture, so drawing is off.
    ScriptSurface() {
        Start(R"("OpenCustomSplash": 0,)");
        SetDrawing(false);
        ReachLogin();
    }

    // Gives the result as text, or the error's message if the chunk fails, so a case can expect
    // either. A boolean that is returned reads "True", while Lua's own tostring writes "true".
    static std::string Lua(const std::string& chunk) { return test::RunScript(*app::TarvexLuaEngine::Lua(), chunk); }
};

TEST_F(ScriptSurface, ListsAreLiveAndArgumentsConvert) {
    // Global, since the cases below share this state: one of them adds to the grid, which starts
    // with the single record 'a'.
    Lua(R"(UI = CommonUI.Editor.UI
        function Node() local node = UI.UECanvas() node:setSize(10, 10) return node end
        grid = VxUIGridLua()
        grid:InitGridLua({CreateItem = Node}, {'a'}, Node()))");
    // Most cases change something and read it back through the binding. The number 12 becomes a
    // label's text and nil becomes false, hence "12false". The grid's nodes are fetched before the
    // additions and still count 4 after them, so the list is live. A LoadingCount of 2 that is
    // asked about three times stops at 0.
    const std::pair<const char*, const char*> cases[] = {
        {"local label = UI.UELabel(); label.Text = 12; label.Visible = nil; return label.Text .. "
         "tostring(label.Visible)",
         "12false"},
        {"Tip.Toast(5)", ""},
        {"local session = LoginSession(); session.ServerList = {ServerInfo(), ServerInfo()};"
         "session.ServerList:RemoveAt(0); return session.ServerCount",
         "1"},
        {"local tasks = Scheduler.Instance.schedulerTasks; Scheduler.Instance:scheduleLua(function() end, 77, 1);"
         "local node = tasks.First; while node.Next do node = node.Next end; return node.Value.interval",
         "77"},
        {"return VxSDKWrapper.CreateInstance() == VxSDKWrapper.Instance", "True"},
        {"local nodes = grid:GetAllChildren(); grid:Add(StringUtils.ParseIntList('1,2', ',')); grid:Add({}); "
         "grid:Add(nil);"
         "return #grid:GetAll() .. #nodes",
         "44"},
        {"local pan = CommonUI.UI.UIDynamicScrollPan(); local records = pan:GetRecordList();"
         "pan:AddChild(Node()); return #records",
         "1"},
        {"local text, ta = CommonUI.Display.Text.RichTextLayer(100, 0), CommonUI.Display.Text.TextAttribute();"
         "ta.resSprite = '/tarvex/effect/emotion/output/emotion.xml,,3'; return select(2, text:AddSprite(ta))",
         "3"},
        {"local own = Engine.Entity('own'):Add('Widgets.WidgetCamera'); Util.uiCamera = own;"
         "local chosen = Util.UICamera; Util.uiCamera = nil; return chosen == own and Util.UICamera ~= own",
         "True"},
        {"Util.SetSoloCityLightMap({Engine.LightMap()}); Util.SetSoloCityLightMap(nil); local had = "
         "Util.isHasSoloLightMap;"
         "Util.ClearSoloCityLightMap(); return had and not Util.isHasSoloLightMap",
         "True"},
        {"Util.LoadingCount = 2; for i = 1, 3 do Util.isLoadedAll() end; Util.famousVisit = true;"
         "return tostring(Util.famousVisit) .. Util.LoadingCount",
         "true0"},
    };
    for (const auto& [script, result] : cases) EXPECT_EQ(Lua(script), result) << script;
}

TEST_F(ScriptSurface, HugeCountsCyclesAndDepthEndWell) {
    // Nests 30,000 things from the top down, which must fail, and then from the bottom up.
    Lua(R"(function Chain(make, link)
        local root, top = make(), make()
        local function grow(bottom, left)
            if left == 0 then return end
            local child = make()
            link(bottom, child)
            return grow(child, left - 1)
        end
        assert(not pcall(grow, root, 30000), 'it grew')
        for _ = 1, 30000 do
            local parent = make()
            link(parent, top)
            top = parent
        end
    end)");
    // Each case must come back with a message or a result instead of hanging or crashing.
    // 2147483647 is the largest signed 32-bit number, so a loop over it would hardly end and a sum
    // with it could overflow. Objects that hold themselves would be copied, disposed of or walked
    // through without end.
    const std::pair<const char*, const char*> cases[] = {
        {"VxUIHeroIcon().StarNum = 2147483647; return 'in time'", "in time"},
        {"local table = Engine.Entity('t'):Add('ScrollTable'); table.dirty = false;"
         "table.Row, table.Column = 2147483647, 1; table:UpdateContent()",
         "too large"},
        {"local list = Engine.Entity('l'):Add('WgtExtraHyperList'); list.rowCount, list.columnCount = 2147483647, 1;"
         "list:createCells()",
         "too large"},
        {"local s = VizireVA.Zone.AttackProp(); s.FlyFallenDownAttack = s; local _, why = pcall(s.Clone, s);"
         "s.FlyFallenDownAttack = nil; return why",
         "stack overflow"},
        {"local m = ScreenViewMgr.Instance; m:PushView(m)", "cannot hold itself"},
        {"local form = VxUIFormBase(); form.root = form; form:Dispose(); return 'in time'", "in time"},
        {"Chain(CommonUI.Node.DisplayNode, function(parent, child) parent:AddChild(child) end)", "too deeply"},
        {"Chain(function() return Engine.Entity('e') end, function(parent, child) child:SetParent(parent) end)",
         "too deeply"},
        {"local a, b = CommonUI.Node.DisplayNode(), CommonUI.Node.DisplayNode(); a:AddChild(b); b:Dispose(); "
         "b:AddChild(a)",
         "too deeply"},
    };
    for (const auto& [script, result] : cases) EXPECT_THAT(Lua(script), HasSubstr(result)) << script;

    // Every scene rule that can hold itself, in a field or in a list.
    const auto describe = app::TarvexLuaEngine::Lua()->Compile("pcall(tostring, ...)", "test");
    // Counted so that the test cannot pass by finding no such field at all.
    int cycles = 0;
    const auto& anyRule = ReflectionUtil::RequireType("VizireVA.Zone.ZoneEditor.EventTrigger.RuleObject");
    for (const auto* type : ReflectionUtil::GetNoneVirtualSubTypes(anyRule)) {
        for (const Member* field : type->Fields()) {
            const auto& held = *field->ValueType();
            // For a list the type of its elements decides. The rule must fit the field, or it
            // could not be put in.
            if (!type->IsA(held.IsSequence() ? held.ElementType() : held)) continue;
            const Value rule = type->Create();
            field->Set(rule, held.IsSequence() ? ToValue(std::vector{rule}) : rule);
            // Text and error are equally good here, as the pcall inside shows. What matters is
            // that the call returns.
            describe->Call({rule});
            // Undoes the cycle, so that the rule does not go on holding itself.
            field->Set(rule, nullptr);
            ++cycles;
        }
    }
    EXPECT_GE(cycles, 28);
    RunFrames(2);
}

TEST_F(ScriptSurface, ComponentsThatAScriptMadeForNothingLeaveNothingBehind) {
    // Lua calls the finalizers of dead objects in one collection and frees their memory in the
    // next, hence two. The frames after that would bring to light a delayed call or an update
    // still meant for them.
    Lua("WgtExtraSubWidget():delayVisible(true, 0); BattleMgr():LoadTemplates(); collectgarbage(); collectgarbage()");
    RunFrames(2);
    // The templates must outlast the BattleMgr that loaded them.
    EXPECT_NE(Lua("return TarvexCommon.Plugin.TVXSkillTemplateHelper.GetUnitInfoByID(1001)"), "");
}

}  // namespace
}  // namespace tarvex::test
