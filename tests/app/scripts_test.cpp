/*
 * Drives the Lua host from native code and checks what scripts can do and what remains of them
 * afterwards. The host is one shared object, so a test first brings up a state, then feeds it
 * scripts through mounted packages, resources or inline text, and lets simulated time pass.
 * Results come back as values returned from Lua or as lines in the captured log. A launch needs a
 * state that has been set up before it, and a later set-up may either replace that state or keep
 * it, depending on whether the scripts define Shutdown. The last test leaves the host aside and
 * checks how native code borrows a battle state that someone else owns.
 */
#include "app/lua/lua_event.h"
#include "app/lua/lua_support.h"
#include "app/lua/tarvex_lua_engine.h"
#include "app/scheduler.h"
#include "app/scripts/lua_factory.h"
#include "app/scripts/quill_statics.h"
#include "platform/engine/waits.h"
#include "support/app/app_test.h"
#include "support/program.h"
#include "support/throws.h"

namespace tarvex::app {
namespace {

using test::ErrorOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class Scripts : public test::AppTest {
protected:
    // Refers to the one shared engine, so a test that calls Init twice works on the state left by
    // the first call.
    TarvexLuaEngine& host = TarvexLuaEngine::Instance();
};

// The script leaves one piece of work with each service that can call back later: scheduler,
// update event, timer, routine and asset loader. Replacing the state must cut them all off, since
// a callback that outlived it would call into a Lua state that is gone.
TEST_F(Scripts, RunFromAPackageAndLeaveNothingBehindWhenTheStateIsReplaced) {
    folder.Write("source/game.mpq/script/main.lua", R"(
        function Shutdown() print("shutdown") end
        function main()
            print("gold " .. StringUtils.FormatMoney(1234567))
            local scheduler = Scheduler.Instance
            scheduler:scheduleLua(function() print("task") end, 0.25, 0)
            scheduler.eventUpdate:Add(function() print("update") end)
            Timers.Every(0.25, function() print("timer") end)
            Routines.Start(function() while true do Routines.Wait(0.25) print("routine") end end)
            ObjectPoolMgr.Instance:Load("/late.assetBundles", function() print("loaded") end)
        end)");
    // The script goes through the real packer and is mounted from the resulting archive, so the
    // packed form must match what the engine reads.
    const auto built = test::RunProgram(
        "tarvex-pack", {"build", folder.Path("out"), folder.Path("source"), "--config", folder.Path("config.json")});
    ASSERT_EQ(built.err, "");
    Mount(folder.Path("out/game.mpq"));
    PutBundle("/late.assetBundles", {{"late.prefab", "{}"}});

    host.Init();
    host.Launch();
    // One step of 0.25 seconds just reaches the delays used in the script, so the task, timer and
    // routine each print once. The line "loaded" is not counted here, because this part leaves
    // open when the bundle arrives.
    loop.Step(0.25f);
    EXPECT_THAT(log.Errors(), IsEmpty());
    for (const char* line : {"gold 1,234,567", "task", "update", "timer", "routine"}) {
        EXPECT_EQ(log.Count(line), 1) << line << " in\n" << log.Text();
    }

    log.Clear();
    // The second Init finds the script's Shutdown, runs it and starts a new state. The following
    // second is four times the 0.25 second interval, enough for any surviving timer or routine to
    // betray itself by printing.
    host.Init();
    RunSeconds(1);
    EXPECT_THAT(log.Lines(), ElementsAre("shutdown"));
    EXPECT_TRUE(Scheduler::Instance().Tasks().empty());
    EXPECT_EQ(Scheduler::Instance().eventUpdate->Count(), 0);
    // A null main shows that the globals went with the old state and that Init alone does not run
    // the entry module.
    EXPECT_TRUE(Lua("return main").IsNull());
}

// The version is read from the state at each call, so overwriting jit.version between two calls is
// enough to try both outcomes. An unknown version is logged as an error, not thrown.
TEST_F(Scripts, ComplainOfAnUnknownLuaJITOnly) {
    StartLua();
    Lua("jit.version = 'LuaJIT 2.1.1737090214'");
    QuillStatics::getLuaExt(TarvexLuaEngine::Lua().get());
    EXPECT_THAT(log.Errors(), IsEmpty());
    Lua("jit.version = 'LuaJIT 3.0'");
    QuillStatics::getLuaExt(TarvexLuaEngine::Lua().get());
    EXPECT_THAT(log.Errors(), ElementsAre("Unknown version: LuaJIT 3.0"));
    log.Clear();
}

// Both globals count up from whatever the state already holds. Without a Shutdown function Init
// keeps the state, so the second launch raises both from 1 to 2. That loads reaches 2 also shows
// that the module body runs again, where a plain cached require would have left it at 1.
TEST_F(Scripts, KeepAStateWithoutShutdownAndRunTheEntryModuleAgain) {
    StartLua();
    PutScript("script.main", "loads = (loads or 0) + 1  function main() calls = (calls or 0) + 1 end");
    host.Launch();
    host.Init();
    host.Launch();
    EXPECT_EQ(Lua("return loads .. ' ' .. calls").Text(), "2 2");
    host.Dispose();
    EXPECT_FALSE(TarvexLuaEngine::Lua());
}

// The metatable raises an error when a missing global is read, as strict scripts do. Init has to
// look for Shutdown without setting off that error. The single logged error at the end proves it,
// because a failed lookup in the first Init would have added another.
TEST_F(Scripts, EndThoughShutdownFailsAndMayForbidUndeclaredGlobals) {
    StartLua();
    Lua(R"(
        setmetatable(_G, {__index = function(_, name) error("undeclared " .. name) end})
        old = true)");
    host.Init();
    EXPECT_TRUE(Lua("return old").Boolean()) << "kept, as there is no Shutdown";

    // A Shutdown that fails is logged but does not stop the replacement, so old is gone
    // afterwards.
    Lua("function Shutdown() error('no way out') end");
    host.Init();
    EXPECT_TRUE(Lua("return old").IsNull());
    EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("no way out")));
    log.Clear();
}

TEST_F(Scripts, LogWhyALaunchFailed) {
    StartLua();
    // Launches once and hands back the errors joined into one text. Clearing the log each time
    // keeps the message of one case from satisfying the check of the next.
    const auto failure = [&] {
        host.Launch();
        const std::string text = Join(log.Errors(), "|");
        log.Clear();
        return text;
    };
    // The four cases fail one stage later each time: no entry module, a file that cannot be read,
    // a main that is not a function, and a main that raises an error.
    EXPECT_THAT(failure(), HasSubstr("script.main"));
    PutResource("/script/main.lue", "cut");
    EXPECT_THAT(failure(), HasSubstr("Cannot read the script /script/main.lue"));
    PutScript("script.main", "main = 3");
    EXPECT_THAT(failure(), HasSubstr("main is not a function"));

    // Long names make the traceback long. The call is not a tail call, so all 16 levels from n =
    // 15 down to 0 stay on the stack, and naming each at 200 characters gives some 3,200
    // characters. The log must keep the error and its first lines and mark the rest as cut.
    const std::string name(200, 'f');
    PutScript("script.main", fmt::format("function {0}(n) if n == 0 then error('deep') end {0}(n - 1) end "
                                         "function main() {0}(15) end",
                                         name));
    EXPECT_THAT(failure(), testing::AllOf(HasSubstr("deep\nscript.main raised a LuaException\n"),
                                          testing::EndsWith(" [...] (traceback cut short)")));
}

// The first module a state requires settles which file extension is used from then on. Here it is
// found only as a plain .lua file, so a script stored by PutScript can no longer be found,
// although it exists.
TEST_F(Scripts, KeepThePlainExtensionOnceTheFirstModuleHadNoOther) {
    host.Init();
    PutScript("shipped", "return 1");
    folder.Write("a.lua", "return 7");
    // The output path comes before the input path. Even under the plain extension the loader gets
    // enciphered content here.
    test::RunProgram("tarvex-pack",
                     {"encipher", folder.Path("a.out"), folder.Path("a.lua"), "--config", folder.Path("config.json")});
    PutResource("/x/a.lua", folder.Read("a.out"));
    // Dots in the module name turn into folders, while the trailing .lua is taken as the
    // extension, which leads to /x/a.lua.
    EXPECT_EQ(Lua("return require 'x.a.lua'").Integer(), 7);
    EXPECT_THROW(Lua("require 'shipped'"), lua::LuaException);
    log.Clear();
}

// Each helper finds its function in another way: by a dotted path, in a global table, in the table
// a module returns, or on an object made by new. The order matters, because Rules becomes a global
// only once the first call has loaded ui.Chest.
TEST_F(Scripts, AreCalledInEachOfTheSupportedWays) {
    StartLua();
    PutScript("ui.Chest", R"(
        Rules = {story = {again = true}, add = function(a, b) return a + b end}
        local Chest = {}
        Chest.__index = Chest
        function Chest.new() return setmetatable({gold = 5}, Chest) end
        function Chest.twice(x) return 2 * x end
        function Chest:open(a, b) opened = self.gold + a + (b or 0) return opened end
        function Chest:last(list) return list[list.Length - 1] end
        return Chest)");
    EXPECT_TRUE(LuaSupport::CallLuaModuleArg("ui.Chest", "Rules.story.again").Boolean());
    EXPECT_EQ(LuaSupport::CallLuaModuleMethod("Rules", "add", {2, 3}).Integer(), 5);
    EXPECT_EQ(LuaSupport::CallLuaClassStaticMethod("ui.Chest", "twice", {4}).Integer(), 8);
    // The method runs on an object from new, whose gold is 5, so adding 1 gives 6.
    EXPECT_EQ(LuaSupport::CallLuaClassMethod("ui.Chest", "open", 1).Integer(), 6);
    // This variant passes its arguments as one list instead of spreading them. The list is indexed
    // from 0, so Length - 1 is 1 and picks "end".
    EXPECT_EQ(LuaSupport::CallLuaClassMethodT("ui.Chest", "last", {1, "end"}).Text(), "end");
    // Braces given to the plain variant are spread into a and b: 5 + 10 + 20 = 35.
    LuaSupport::CallLuaClassMethod("ui.Chest", "open", {10, 20});
    EXPECT_EQ(Lua("return opened").Integer(), 35);

    // A missing module and a missing function both raise an error whose text holds the name that
    // was not found.
    EXPECT_THAT(ErrorOf([] { LuaSupport::CallLuaModuleMethod("Nobody", "add"); }), HasSubstr("Nobody"));
    EXPECT_THAT(ErrorOf([] { LuaSupport::CallLuaModuleMethod("Rules", "nothing"); }), HasSubstr("nothing"));
}

Routine WaitHalfASecond() {
    co_await engine::WaitSeconds(0.5f);
}

TEST_F(Scripts, AreToldWhenANativeRoutineEnds) {
    StartLua();
    TarvexLuaEngine::Lua()->Set("first", MakeRef<NativeRoutine>(WaitHalfASecond()));
    TarvexLuaEngine::Lua()->Set("second", MakeRef<NativeRoutine>(WaitHalfASecond()));
    Lua(R"(done = 0
           LuaSupport.RunCoroutine(first, function() done = done + 1 end)
           Routines.Start(function() Routines.Wait(second) done = done + 1 end))");
    RunSeconds(0.4f);
    EXPECT_EQ(Lua("return done").Integer(), 0);
    RunSeconds(0.2f);
    EXPECT_EQ(Lua("return done").Integer(), 2);
}

// The subscriptions start as a, b, a, b. Removing the value returned by the first Add takes out
// exactly that entry and leaves b, a, b. Subtracting b then takes the later b and leaves b, a,
// which gives "b2a2". Had the earlier b gone, the text would read "a2b2".
TEST_F(Scripts, SubscribeToEventsByIdentity) {
    StartLua();
    EXPECT_EQ(Lua(R"(
        local heard, event = "", LuaEvent()
        local function a(x) heard = heard .. "a" .. x end
        local function b(x) heard = heard .. "b" .. x end
        local first = event:Add(a)
        event = event + b
        event:Add(a)
        event = event + b
        event:Invoke(1)
        event:Remove(first)
        event = event - b
        event:Invoke(2)
        event:Remove(a)
        event:Invoke(3)
        return heard)")
                  .Text(),
              "a1b1a1b1b2a2b3");
}

TEST_F(Scripts, ReachTheServicesAsNativeCodeDoes) {
    StartLua();
    const std::pair<const char*, const char*> cases[] = {
        {"local event, sum = LuaEvent(), 0; event:Add(function(a, b) sum = sum + a * (b or 1) end);"
         "event:Invoke(2, 3); event:Invoke({4, 5}); event:Invoke(StringUtils.ParseIntList('6,7'):ToArray()); return "
         "sum",
         "68"},
        {"local s = Scheduler.Instance; local task = s:scheduleLua(print, 1, 0); s:scheduleLua(task, 1, 0);"
         "s:unschedule(task); return s.schedulerTasks.Last.Value.handler == nil",
         "True"},
        {"return DictParam():GetString('absent', nil) == nil and DictParam('{\"a\":null}'):GetString('a', 'x')", ""},
        {"return VxSDKWrapper.Instance.sdkInterface:getChannelName()", "desktop"},
        {"VxSDKWrapper.ShowLog({}, 1); VxSDKWrapper.ShowLog(nil); return VxSDKWrapper.Instance.sdkChannelId", ""},
    };
    for (const auto& [script, result] : cases) EXPECT_EQ(Lua(script).ToString(), result) << script;
}

// A Lua table reaches a grid as objects with a key and a value, while a native list hands over its
// items as they are. Something that is not a list gives no entries instead of an error.
TEST_F(Scripts, HandGridsTheirEntriesAsPairs) {
    StartLua();
    const std::vector<Value> entries = GridLuaHelper::ParseDataFromLua(*lua::AsTable(Lua("return {sword = 3}")));
    ASSERT_EQ(entries.size(), 1u);
    EXPECT_EQ(entries[0].Get("key").Text(), "sword");
    EXPECT_EQ(entries[0].Get("value").Integer(), 3);
    EXPECT_THAT(GridLuaHelper::ParseDataFromCSharp(ToValue(std::vector{4, 5})), ElementsAre(Value(4), Value(5)));
    EXPECT_TRUE(GridLuaHelper::ParseDataFromCSharp(7).empty());
}

TEST(LuaFactory, ReachesTheBattleStateOnlyWhileItsOwnerKeepsIt) {
    // Stands in for the owner of the battle state. InitLua has to come before Load, because Load
    // runs its chunk in the state made there, and every InitLua drops the previous state.
    struct Manager : IBattleLuaManager {
        void InitLua() override { state = MakeRef<lua::LuaState>(); }
        Ref<lua::LuaState> Load(const std::string& filename) override {
            if (filename != "skill") return {};
            state->DoString("function OH_1(damage) return damage + 1 end");
            return state;
        }
        Ref<lua::LuaState> state;
    } manager;
    // Constructing the factory is enough to make LuaFactory::Instance() lead to this manager. It
    // is declared after the manager and so destroyed before it.
    const TarvexLuaFactory factory(manager);

    LuaFactory::Instance()->Init();
    EXPECT_FALSE(LuaFactory::Instance()->Load("other"));
    const Ref<ILuaState> script = LuaFactory::Instance()->Load("skill");
    EXPECT_FALSE(script->GetFunction("OH_2"));
    EXPECT_EQ(script->GetFunction("OH_1")->Call(std::array{Value(41)}).Integer(), 42);
    // The second Init makes the manager release the old state. The script obtained earlier must
    // then report no function, not keep the old state alive or reach into freed memory.
    LuaFactory::Instance()->Init();
    EXPECT_FALSE(script->GetFunction("OH_1"));
}

}  // namespace
}  // namespace tarvex::app
