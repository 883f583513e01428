/*
 * Drives the bridge between native classes and Lua from both sides: scripts act on described
 * native objects, and native code calls, holds and inspects script values. Most tests run a short
 * script and compare its result or error as text, then check the native object that it changed.
 * Classes have to be described before they are bound, and a test that adds one binds again. Later
 * tests cover what happens at the edges: a full stack, destroyed objects, errors inside callbacks,
 * coroutines, and a state that closes while others still hold parts of it.
 */
#include <gmock/gmock.h>

#include "core/log/mistake.h"
#include "core/reflection/lifetimes.h"
#include "core/reflection/results.h"
#include "platform/lua/lua_state.h"
#include "support/army.h"
#include "support/log_capture.h"

namespace tarvex::lua {
namespace {

using army::Hero;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

// Gives each test a fresh state and one hero that is reachable both as a script global and as a
// native member, so either side can check what the other did.
class Binding : public testing::Test {
protected:
    Binding() {
        // Binding works from the class descriptions, so they have to exist first.
        army::Describe();
        lua.BindClasses();
        lua.Set("hero", hero);
        // Native code that wants the script's result.
        lua.Set("call", lua.NewFunction([](Arguments a) { return a[0].As<Ref<Callable>>()->Invoke(a.subspan(1)); }));
    }

    // The result is turned to text by the native side, so a boolean reads "True" here, while Lua's
    // own tostring gives "true". The chunk gets no name, and errors in it are placed in "temp
    // buffer".
    std::string Run(const std::string& script) { return lua.DoString(script).ToString(); }

    // The chunk is named "test", which is why expected messages start with "test:1:". Only
    // LuaException is caught; any other exception escapes and fails the test.
    std::string ErrorOf(const std::string& script) {
        try {
            lua.DoString(script, "test");
        } catch (const LuaException& error) {
            return error.what();
        }
        return "no error";
    }

    Ref<Hero> hero = MakeRef<Hero>("Guan", 3);
    // Declared after hero and so destroyed before it: the state lets go of its references while
    // the fixture still holds the hero.
    LuaState lua;
};

TEST_F(Binding, ScriptsReachEveryKindOfMember) {
    // All rows share one hero, so their order matters: the row that expects hero.target to be nil
    // has to stay before those that assign it. For the point, -(2 * (1, 2) + (1, 1)) has y = -(4 +
    // 1) = -5.
    const struct {
        const char* script;
        const char* result;
    } cases[] = {
        {"hero.level = 5; return hero:Power()", "50"},
        {"hero.Hp = 4; return Army.Hero.Heal(hero, 2, true) + hero:Heal()", "17"},
        {"hero.Caption = '关羽'; return hero.Title", "Lord 关羽"},
        {"return hero:Hit(1) .. hero:Hit(1.5) .. hero:Hit('a') .. hero:Hit(hero) .. hero:Hit(1, 2)",
         "intfloattextheropair"},
        {"return Army.Hero('Fei').level .. Army.Hero.Archer().level", "71"},
        {"Army.Hero.Count = Army.Hero.MaxLevel; return Army.Hero.Archer.Count", "60"},
        {"return Army.Hero.Join('', 1, 2, 3, 4, 5, 6, 7, 8, 9, nil, 'x')", "123456789x"},
        {"return Army.Hero.Join('', {1, 'x'}) .. Army.Hero.Join('', {x = 1}) .. Army.Hero.Join('', {1}, 2)",
         "1xLua.TableLua.Table2"},
        {"hero.rank = Army.Rank.Elite; return hero.rank", "200"},
        {"return hero.motto == nil and hero.target == nil", "True"},
        {"hero.position = -(2 * Army.Point(1, 2) + Army.Point(1, 1)); return hero.position.y", "-5"},
        {"return Army.Point(1, 2) == Army.Point(1, 2) and Army.Point(1, 2) ~= hero", "True"},
        {"hero.target = Army.Hero.Archer(); return 'is ' .. hero.target", "is Army.Hero+Archer"},
        {"return Native.Is(hero, Army.Named) and Native.TypeOf(hero) == Army.Hero and not Native.Is(1, Army.Unit)",
         "True"},
        {"hero.target = hero; return ({[hero] = 'same'})[hero.target]", "same"},
        {"return 'at ' .. Army.Point(1, 2.5)", "at Army.Point (x=1, y=2.5)"},
    };
    for (const auto& c : cases) EXPECT_EQ(Run(c.script), c.result) << c.script;
}

TEST_F(Binding, AFieldWhoseReadingFailsIsMissingAndTheErrorIsToldOnce) {
    const test::LogCapture log;
    lua.DoString("Lazy = setmetatable({}, {__index = function(_, name) error('cannot load ' .. name) end})");
    // The second pass fails in the same way but adds no warnings, so two distinct messages leave
    // two log entries.
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(lua.GetTable("Lazy")->GetFunction("Show"));
        EXPECT_TRUE(lua.Get("Lazy.uiOpen").IsNull());
    }
    EXPECT_THAT(log.Warnings(), ElementsAre(HasSubstr("cannot load Show"), HasSubstr("cannot load uiOpen")));

    // The counter makes each message differ from the last, so suppressing repeats is not enough.
    // The number of warnings itself has to be bounded.
    lua.DoString("setmetatable(Lazy, {__index = function() Reads = (rawget(_G, 'Reads') or 0) + 1 error(Reads) end})");
    for (int i = 0; i < 1000; ++i) lua.Get("Lazy.uiOpen");
    EXPECT_LE(log.Warnings().size(), 100U) << "though each message is another";
}

TEST_F(Binding, ScriptsPutFunctionsIntoNativeClassesAndNativeCodeCallsOnlyThose) {
    const Ref<LuaTable> table = lua.GetTable("Army.Hero");
    const Value one[] = {1};
    EXPECT_EQ(Run("return Army.Hero.Join('', 1)"), "1");
    // Scripts can call the class's own Join, as the line above shows, but native lookup finds only
    // functions that a script has put there.
    EXPECT_FALSE(table->GetFunction("Join")) << "the class's own";
    EXPECT_THAT([&] { table->CallFunction("Join", one); },
                ThrowsMessage<LuaException>(HasSubstr("Army.Hero has no function Join")));

    // The script keeps the original in a local before replacing it. Join(2) becomes join('mine',
    // 2), which gives "mine2", and Shout adds the exclamation mark.
    EXPECT_EQ(Run(R"(
        local join = Army.Hero.Join
        function Army.Hero.Join(...) return join('mine', ...) end
        function Army.Hero.Shout(text) return text .. '!' end
        Army.Hero.Again = join
        return Army.Hero.Shout(Army.Hero.Join(2)))"),
              "mine2!");
    EXPECT_EQ(table->CallFunction("Join", one), Value("mine1"));
    EXPECT_EQ(table->CallFunction("Again", one), Value("1")) << "one of the class's own, which a script put there";
    // Assigning nil removes the script's function and uncovers the class's own again.
    EXPECT_EQ(Run("Army.Hero.Join = nil; return Army.Hero.Join('', 1, 2)"), "12");
    // Unknown names accept functions but not other values, so a misspelt field is reported instead
    // of being created.
    EXPECT_THAT(ErrorOf("Army.Hero.Shuot = 5"), HasSubstr("no member Shuot"));
}

TEST_F(Binding, NumbersFitTheirParametersAndSeveralResultsComeBack) {
    struct Scales {};
    Class<Scales>("Army.Scales").Method("Weigh", [](Scales&, uint8_t byte, int whole, float single, double exact) {
        return Results{{byte, whole, nullptr, single, exact}};
    });
    // The fixture bound its classes before this one was described, so binding has to run again.
    lua.BindClasses();
    const auto weigh = lua.Compile("return Army.Scales():Weigh(257, -2.9, 0.1, 0.1)", "test");
    // 257 wraps to 1 in a byte, and -2.9 is cut towards zero to -2. The first 0.1 has passed
    // through a float and lost precision, while the second has not. The null in the middle keeps
    // its place among the results.
    EXPECT_THAT(weigh->InvokeForAllResults({}),
                ElementsAre(Value(1.0), Value(-2.0), Value(), Value(double{0.1f}), Value(0.1)));
}

TEST_F(Binding, LargeIntegersKeepEveryDigit) {
    // This is 2^53 + 1, the first whole number that a double cannot hold. Passing through a double
    // would turn it into ...992, and adding 2 would give ...994 instead of the expected ...995.
    hero->gold = 9007199254740993;
    EXPECT_EQ(Run("local before = hero.gold; hero.gold = before + 2; return before < hero.gold and '' .. hero.gold"),
              "9007199254740995");
    // The difference of two large integers comes back as an ordinary Lua number.
    EXPECT_EQ(Run("return hero.gold == hero.gold and type(hero.gold - hero.gold)"), "number");
}

TEST_F(Binding, ContainersAreSharedAndTablesConvert) {
    hero->grid = Array2D<int>(2, 3);
    // The list goes a; b a; b a a; and Remove takes only the first a, leaving b a. So the text
    // starts with two lengths of 2, a at index 1, and nil for the absent slot 0. After that come
    // the ids by position and by key.
    EXPECT_EQ(Run(R"(
        local a, b = Army.Skill(), Army.Skill()
        a.id, b.id = 1, 2
        hero.skills:Add(a); hero.skills:Insert(0, b); hero.skills:Add(a); hero.skills:Remove(a)
        hero.slots = {[5] = a}; hero.slots[6] = b
        hero.drops = {7, 8}
        hero.grid:SetCell(1, 2, 9)
        local seen = #hero.skills .. hero.slots.Count .. hero.skills:IndexOf(a) .. tostring(hero.slots[0])
        for key, skill in Native.Items(hero.skills) do seen = seen .. ' ' .. key .. '=' .. skill.id end
        for key, skill in Native.Items(hero.slots) do seen = seen .. ' ' .. key .. '=' .. skill.id end
        return seen)"),
              "221nil 0=2 1=1 5=1 6=2");
    // Both containers hold the very same object b, not copies of it.
    EXPECT_EQ(hero->skills.at(0), hero->slots.At(6));
    EXPECT_THAT(hero->drops.value(), ElementsAre(7, 8));
    EXPECT_EQ(hero->grid.At(1, 2), 9);
}

TEST_F(Binding, ALoopOverAContainerMayEmptyIt) {
    hero->drops = {7, 8, 9};
    // Each loop walks what the container held when the loop began. Removing 7 does not shift 8 and
    // 9 from positions 1 and 2, and key 6 is still visited after Clear. The last two digits are
    // the lengths, both zero by then.
    EXPECT_EQ(Run(R"(
        hero.slots = {[5] = Army.Skill(), [6] = Army.Skill()}
        local seen = ''
        for i, drop in Native.Items(hero.drops) do seen = seen .. i .. drop .. ' '; hero.drops:Remove(drop) end
        for key, skill in Native.Items(hero.slots) do seen = seen .. key .. skill.id .. ' '; hero.slots:Clear() end
        return seen .. #hero.drops .. #hero.slots)"),
              "07 18 29 50 60 00");
}

TEST_F(Binding, ArgumentsConvertAsInLuasOwnLibraries) {
    // Has one field for each conversion under test: a flag, strings, mixed values, and a map with
    // string keys.
    struct Sign {
        bool lit = true;
        std::vector<std::string> lines;
        std::vector<Value> marks{1, 2.5, "x"};
        HashMap<std::string, int> counts;
    };
    // Pick is overloaded by its parameters. Light exists both as a method on a Sign and as a
    // static taking a Hero, so the first argument has to decide which one runs.
    Class<Sign>("Army.Sign")
        .Field("lit", &Sign::lit)
        .Field("lines", &Sign::lines)
        .Field("marks", &Sign::marks)
        .Field("counts", &Sign::counts)
        .StaticMethod("Echo", [](const std::string& text) { return text; })
        .StaticMethod("Pick", [](const std::string& text, int) { return "text " + text; })
        .StaticMethod("Pick", [](bool flag) { return flag; })
        .Method("Light", [](Sign& sign, bool lit) { sign.lit = lit; })
        .StaticMethod("Light", [](Hero& bearer, bool lit) { return bearer.level + (lit ? 1 : 0); });
    lua.BindClasses();
    // Numbers become text as Lua prints them, so the fourth row joins "0.3", "1e+100" and "6". As
    // a flag, nil is false but 0 is true, as in Lua. In the last row key 7 is stored as "7" and
    // '3' as the number 3, so 3 + 3 gives 6.
    const std::pair<const char*, const char*> cases[] = {
        {"hero.Caption = 12; return hero.Title", "Lord 12"},
        {"hero.Hp = '4'; return hero:Heal('2.5', nil)", "6"},
        {"hero.gold = '9007199254740993'; return '' .. hero.gold", "9007199254740993"},
        {"return Army.Sign.Echo(0.1 + 0.2) .. Army.Sign.Echo(1e100) .. Army.Hero(5, '6').level", "0.31e+1006"},
        {"return Army.Sign.Pick(1, '2') .. tostring(Army.Sign.Pick(nil))", "text 1false"},
        {"local s = Army.Sign(); s:Light(false); return Army.Sign.Light(hero, true) .. tostring(s.lit)", "4false"},
        {"return hero:Hit('1'):ToString()", "text"},
        {"local s = Army.Sign(); s.lit = nil; local was = s.lit; s.lit = 0; return s.lit and not was", "True"},
        {"local s = Army.Sign(); s.lines = {1}; s.lines:Add(2); return s.lines[0] .. s.lines:IndexOf('2')", "11"},
        {"local s = Army.Sign().marks; return s:IndexOf(1) .. s:IndexOf(2.5) .. tostring(s:Contains(true))", "01false"},
        {"local s = Army.Sign(); s.counts[7] = '3'; return s.counts['7'] + s.counts:Values()[0]", "6"},
    };
    for (const auto& [script, result] : cases) EXPECT_EQ(Run(script), result) << script;
    EXPECT_THAT(ErrorOf("Army.Sign.Pick({})"), HasSubstr("No overload"));
    // Hexadecimal text is accepted too, and a value above the range of a signed 32-bit integer
    // stays positive.
    EXPECT_EQ(Run("hero.gold = '0xFF0000FF'; return hero.gold"), "4278190335");
}

TEST_F(Binding, AnOptionalListIsLiveWhileItIsThereAndServesAsQueueAndLinkedList) {
    hero->drops = {1, 2, 3};
    // Dequeue takes 1 and Peek sees 2, so 1 + 2 * 10 = 21 is queued and the list becomes 2 3 21.
    // ToArray made a copy, so before[0] is still 1. The global drops is kept for the next step.
    EXPECT_EQ(Run(R"(
        drops = hero.drops
        local before = drops:ToArray()
        drops:Enqueue(drops:Dequeue() + drops:Peek() * 10)
        local seen, node = before[0] .. ':', drops.First
        while node do seen, node = seen .. ' ' .. node.Value, node.Next end
        return seen .. ' ' .. drops.Last.Previous.Value)"),
              "1: 2 3 21 3");
    EXPECT_THAT(hero->drops.value(), ElementsAre(2, 3, 21));
    // Emptying the optional destroys the list that the script's global refers to. Later use has to
    // raise an error, even when the list is only assigned back to its own field.
    hero->drops.reset();
    for (const char* script : {"drops:Add(1)", "hero.drops = drops"})
        EXPECT_THAT(ErrorOf(script), HasSubstr("no longer exists")) << script;
}

TEST_F(Binding, ALoopOverALinkedListMayRemoveTheNodesThatItPasses) {
    // Three ways of removing while walking: by value, by node with the successor saved first, and
    // by node with the successor asked for afterwards. The last needs a removed node to remember
    // where it led.
    for (const char* step : {"local following = node.Next; drops:Remove(node.Value); node = following",
                             "local following = node.Next; drops:Remove(node); node = following",
                             "drops:Remove(node); node = node.Next"}) {
        hero->drops = {1, 2, 3, 4, 5};
        EXPECT_EQ(Run(std::string("local drops, seen = hero.drops, ''; local node = drops.First;"
                                  "while node do seen = seen .. node.Value; ") +
                      step + " end return seen .. drops.Count"),
                  "123450")
            << step;
    }
    // Equal neighbours must not confuse the walk: all five values are seen once, and only the
    // sevens go.
    hero->drops = {7, 7, 7, 8, 8};
    EXPECT_EQ(Run("local node, seen = hero.drops.First, ''; while node do seen = seen .. node.Value;"
                  "if node.Value == 7 then hero.drops:Remove(node) end node = node.Next end return seen"),
              "77788");
    EXPECT_THAT(hero->drops.value(), ElementsAre(8, 8));

    hero->drops = {1, 2, 3};
    // A node follows its element, not its position. The list becomes 9 1 3, so the node taken from
    // the old end still holds 3, with 1 before it and nothing after it.
    EXPECT_EQ(Run("local last = hero.drops.Last; hero.drops:Insert(0, 9); hero.drops:Remove(2);"
                  "return last.Value .. last.Previous.Value .. tostring(last.Next)"),
              "31nil");
}

TEST_F(Binding, ListsOfPlainPointersNeverDangle) {
    // Holds its heroes by plain pointer, so the vector itself keeps none of them alive.
    struct Squad : Object {
        bool IsGone() const override { return isDisbanded; }
        std::vector<Hero*> members;
        bool isDisbanded = false;
    };
    // Live gives the script a view of the vector, while returning the vector itself gives a
    // snapshot. The mark makes Inspect refuse a squad that is gone, although its body never
    // touches it.
    Class<Squad>("Army.Squad")
        .Mark(UnsafeWhenGone{})
        .Method("Members", [](const Squad& self) { return Live(self.members); })
        .Method("Copy", [](const Squad& self) { return self.members; })
        .StaticMethod("Inspect", [](Squad&) {});
    lua.BindClasses();
    const auto squad = MakeRef<Squad>();
    // One hero is reference-counted, so a script can share in keeping it alive. The other belongs
    // to a unique_ptr, so a script's handle can only notice its end.
    auto shared = MakeRef<Hero>("Fei", 8);
    auto owned = std::make_unique<Hero>();
    squad->members = {shared.get()};
    lua.Set("squad", squad);
    Run("live, early = squad:Members(), squad:Copy()");
    squad->members.push_back(owned.get());
    // The view has grown to 2 with the vector, while the earlier copy still has 1.
    EXPECT_EQ(Run("late = squad:Copy(); return #live .. #early"), "21");
    EXPECT_THAT(ErrorOf("live:Add(nil)"), HasSubstr("cannot hold null"));

    squad->isDisbanded = true;
    shared.reset();
    owned.reset();
    // The copy taken earlier is now all that keeps this hero alive, even through a collection.
    EXPECT_EQ(Run("collectgarbage(); return early[0].level"), "8");
    // In turn: a view into a disbanded squad, a hero whose only owner let go, and the squad itself
    // as an argument.
    for (const char* script : {"return live[0]", "return late[1]", "Army.Squad.Inspect(squad)"})
        EXPECT_THAT(ErrorOf(script), HasSubstr("no longer exists")) << script;
}

TEST_F(Binding, EndlessRecursionThroughALibraryIsAnError) {
    // Each step calls f again through a library function or metamethod rather than directly, and
    // some do so on a new coroutine's stack. The asserts matter because resume and load return an
    // error as a value instead of raising it.
    for (const char* step :
         {"coroutine.wrap(f)()", "assert(coroutine.resume(coroutine.create(f)))", "('x'):gsub('x', f)",
          "('x'):gsub('x', setmetatable({}, {__index = f}))", "table.sort({1, 2}, f)", "assert(load(f))",
          "assert(loadstring(f))", "('%s'):format(setmetatable({}, {__tostring = f}))",
          "package.preload.m = f; package.loaded.m = nil; require('m')"}) {
        const auto script = fmt::format("local function f() {}; return 1 end; f()", step);
        EXPECT_THAT(ErrorOf(script), HasSubstr("stack overflow")) << step;
    }
    // Ordinary use of the same functions still works: gsub with a limit of 2 gives "ABc", and the
    // coroutine adds 1.
    EXPECT_EQ(Run("return ('abc'):gsub('%a', string.upper, 2) .. coroutine.wrap(function(x) return x end)(1)"), "ABc1");
}

TEST_F(Binding, ScriptsCannotRunNativeCodeOrEndTheProcess) {
    // LuaJIT's 1LL literals rely on its ffi library, so the script also checks that using one does
    // not make the module reachable. In Lua 5.1 the third package loader is the one that loads C
    // libraries.
    for (const char* script : {"require('ffi')", "require('string.buffer')", "package.loadlib('libc.so.6', 'abort')",
                               "os.execute('true')", "os.exit(1)", "io.popen('true')", "debug.getregistry()",
                               "local boxed = 1LL; assert(package.loaded.ffi)", "assert(package.loaders[3])"})
        EXPECT_NE(ErrorOf(script), "no error") << script;
    // The harmless parts of the same libraries remain available.
    EXPECT_EQ(Run("return type(io.open) .. type(os.time()) .. type(debug.traceback())"), "functionnumberstring");
}

TEST_F(Binding, FunctionsServeAsCallbacksAndHandlers) {
    // Assigning a replaces all handlers, so b has to be added again. Hurt(1) then logs "a1true"
    // and "b", and b removes itself during that call. With a removed as well, Hurt(2) and Hurt(3)
    // log nothing, and the final "true" says that the field gives back the very function that was
    // assigned.
    EXPECT_EQ(Run(R"(
        local log = ''
        local function a(who, amount) log = log .. 'a' .. amount .. tostring(who == hero) end
        local function b() log = log .. 'b'; hero.onHurt:Remove(b); collectgarbage() end
        hero.onHurt:Add(b); hero.onHurt = a; hero.onHurt:Add(b)
        hero:Hurt(1)
        hero.onHurt:Remove(a); hero:Hurt(2)
        hero.onHurt = nil; hero:Hurt(3)
        local function double(x) hero.bonus = nil; return 2 * x end
        hero.bonus = double
        return log .. tostring(hero.bonus == double))"),
              "a1truebtrue");
    // The function sets hero.bonus to nil before it returns, so the call has to keep it alive
    // until 2 * 4 is computed.
    EXPECT_EQ(hero->bonus(4), 8) << "a callback may replace itself";
    hero->bonus = [](int x) { return -x; };
    EXPECT_EQ(Run("return hero.bonus(3)"), "-3");
}

TEST_F(Binding, MistakesBecomeErrorsWithAMessage) {
    // Native types appear in messages under their System names. Recursion that passes through
    // native code meets a depth limit, "too deeply", whereas recursion within the script alone
    // ends in a stack overflow.
    const struct {
        const char* script;
        const char* message;
    } cases[] = {
        {"hero:Heal('much')", "test:1: Army.Hero.Heal, argument 1: Cannot convert System.String to System.Int32"},
        {"hero:Heal(1, true, 3)", "does not take 3 arguments"},
        {"hero:Hit({})", "No overload of Army.Hero.Hit takes (Lua.Table)"},
        {"hero.Heal(1)", "with a colon"},
        {"hero.Heal(io.stdout)", "with a colon"},
        {"hero.Heal(Army.Skill())", "does not belong to Army.Skill"},
        {"local x = hero.nothing", "test:1: Army.Hero has no member nothing"},
        {"local x = hero[1]", "must be a string"},
        {"local x = hero.Caption", "cannot be read"},
        {"hero.Title = 'x'", "cannot be written"},
        {"hero.Hp = -1", "test:1: negative"},
        {"hero.target = Army.Skill()", "Cannot convert Army.Skill to Army.Unit"},
        {"local x = Army.Hero.level", "needs an instance"},
        {"Army.Unit()", "abstract"},
        {"local x = hero.skills[-1]", "Index -1 is out of range"},
        {"hero.grid:GetCell(0, 0)", "outside the array"},
        {"hero.drops = {1, 'x'}", "Cannot convert System.String to System.Int32"},
        {"local x = hero + 1", "no operator + for Army.Hero and System.Double"},
        {"hero()", "is not a function"},
        {"hero.onHurt = 5", "Cannot convert"},
        {"hero.spares[4] = nil", "Index 4 is out of range"},
        {"call(function() error('inner') end)", "test:1: inner"},
        {"local function f() return call(f) end; f()", "too deeply"},
        {"local function f() return 1 + f() end; f()", "stack overflow"},
        {"for i, x in Native.Items({1}) do end", "test:1: Native.Items walks a native list, array or map, not a table"},
        {"error({})", "a table value"},
        {"return (", "test:1: unexpected symbol"},
    };
    for (const auto& c : cases) {
        EXPECT_THAT(ErrorOf(c.script), HasSubstr(c.message)) << c.script;
        // A failed script must leave nothing on the stack, or repeated errors would slowly fill
        // it.
        EXPECT_EQ(lua.StackHeight(), 0);
    }
    // Here pcall calls the method directly, with no script line in between, so the message carries
    // no "test:1:".
    EXPECT_EQ(Run("return select(2, pcall(hero.Heal, hero, 1, 2, 3))"), "Army.Hero.Heal does not take 3 arguments");
}

TEST_F(Binding, AMissingObjectIsReportedWithTheMethodThatNeedsIt) {
    struct Guard {};
    // The parameter is a plain pointer, so nil is accepted as null and the call is made. Require
    // then turns the null into an error.
    Class<Guard>("Army.Guard").StaticMethod("Follow", [](Hero* leader) { return Require(leader).level; });
    lua.BindClasses();
    EXPECT_EQ(ErrorOf("Army.Guard.Follow(nil)"), "test:1: Army.Guard.Follow: A required object is missing");
}

TEST_F(Binding, AnErrorInAHandlerIsLoggedAndItsCallerGoesOn) {
    test::LogCapture log;
    // The first handler fails, yet the second one still runs and Hurt returns normally, so heard
    // is 1.
    EXPECT_EQ(Run(R"(
        heard = 0
        hero.onHurt = function() error('inner') end
        hero.onHurt:Add(function() heard = heard + 1 end)
        hero:Hurt(1)
        return heard)"),
              "1");
    EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("temp buffer:3: inner\nstack traceback:")));
    log.Clear();

    // Each call hurts twice. If every level went on to its second call after the first had hit the
    // depth limit, the number of calls would double with each level.
    Run("hero.onHurt = function() heard = heard + 1; hero:Hurt(1); hero:Hurt(1) end; hero:Hurt(1)");
    EXPECT_LT(lua.Get("heard").Integer(), 100) << "no second try at each level";
    EXPECT_TRUE(log.Contains("too deeply"));
    // The depth has to be back to normal afterwards, or this single call would be refused.
    EXPECT_EQ(Run("heard = 0; hero.onHurt = function() heard = heard + 1 end; hero:Hurt(1); return heard"), "1");
}

TEST_F(Binding, CallbacksAndTheirErrorsCrossCoroutines) {
    // Each Hurt inside the coroutine runs a handler that starts a coroutine of its own, and the
    // heals of 1 to 300 add up to 300 * 301 / 2 = 45150. An error raised through native code
    // arrives as "inner". A yield cannot cross a native call, so the last pcall gives false.
    EXPECT_EQ(Run(R"(
        local sum = 0
        hero.onHurt = function(_, amount)
            sum = sum + coroutine.wrap(function() return Army.Hero():Heal(amount) end)()
        end
        local step = coroutine.wrap(function()
            for i = 1, 300 do hero:Hurt(i); collectgarbage('step') end
            coroutine.yield(select(2, pcall(call, error, 'inner')))
            return (pcall(call, coroutine.yield))
        end)
        return step() .. ' ' .. tostring(step()) .. ' ' .. sum)"),
              "inner false 45150");
    EXPECT_EQ(lua.StackHeight(), 0);
}

TEST_F(Binding, AFullScriptStackIsAnErrorWhereverItMeetsNativeCode) {
    // Even an empty handler makes Hurt go from script to native code and back into script.
    Run("hero.onHurt = function() end");
    for (const char* crossing : {"hero:Hurt(1)", "coroutine.wrap(function() hero:Hurt(1) end)()", "Army.Point(1, 2)"}) {
        // Every level of the recursion makes the crossing, so one of them happens just as the
        // stack runs out. The addition after the call to f prevents a tail call, which would use
        // no stack.
        const auto script = fmt::format("local function f() {}; return 1 + f() end; f()", crossing);
        EXPECT_THAT(ErrorOf(script), HasSubstr("stack overflow")) << crossing;
        EXPECT_EQ(lua.StackHeight(), 0);
    }
    // The state remains usable after the overflows.
    EXPECT_EQ(Run("return hero:Heal()"), "1");
}

// Counts its living instances in a static, because the test never holds one itself and could not
// otherwise tell whether they were destroyed.
struct Counted : Object {
    Counted() { ++alive; }
    ~Counted() override { --alive; }
    static inline int alive = 0;
};

TEST_F(Binding, CollectsWhatScriptsDropEvenWhileTheirStackIsFull) {
    Class<Counted>("Army.Counted");
    lua.BindClasses();
    // The first fall creates nothing, as littered is infinite, and only measures how deep the
    // stack goes. The second starts creating objects 50 levels before that depth. The two settings
    // make the collector work almost constantly, so it has to run finalisers when hardly any stack
    // is left.
    EXPECT_THAT(ErrorOf(R"(
        local depth, littered = 0, math.huge
        local function fall()
            depth = depth + 1
            if depth > littered then
                Army.Counted()
                local garbage = {}
            end
            return 1 + fall()
        end
        pcall(fall)
        depth, littered = 0, depth - 50
        collectgarbage('setpause', 0)
        collectgarbage('setstepmul', 1000000)
        fall())"),
                HasSubstr("stack overflow"));
    Run("collectgarbage(); collectgarbage()");
    // Zero means that as many objects were destroyed as were created.
    EXPECT_EQ(Counted::alive, 0);
}

TEST_F(Binding, AHandleFindsOutThatItsObjectIsGone) {
    // The optional allows one hero to be destroyed and another to be built in the same storage.
    std::optional<Hero> unit(std::in_place);
    // A plain pointer gives the script a handle that does not own the hero.
    lua.Set("old", &*unit);
    Run("skills = old.skills; old:Heal(old.level)");
    unit.emplace();  // Another object at the same address.
    lua.Set("new", &*unit);

    // The address is valid again but belongs to another hero, so the handle must not go by the
    // address alone. The list reached through the old hero is gone with it.
    for (const char* script : {"old:Heal()", "local x = old.level", "hero.target = old", "skills:Clear()"})
        EXPECT_THAT(ErrorOf(script), HasSubstr("no longer exists")) << script;
    EXPECT_EQ(Run("return Native.IsGone(old) and old ~= new and new:Heal()"), "1");

    const test::LogCapture log;
    // CallOrLog reports the error in the log and returns null instead of throwing.
    EXPECT_TRUE(lua.GetFunction("tostring")->CallOrLog({lua.Get("old")}).IsNull());
    EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("no longer exists")));

    // An object may declare itself gone while references still keep its memory alive. Scripts must
    // be refused then too.
    struct Destroyed : Hero {
        bool IsGone() const override { return true; }
    };
    lua.Set("destroyed", MakeRef<Destroyed>());
    EXPECT_THAT(ErrorOf("destroyed:Heal()"), HasSubstr("no longer exists"));
}

TEST_F(Binding, EachSideLetsGoOfWhatItNoLongerHolds) {
    // The weak reference holds nothing, so only the script's global keeps this hero alive.
    const Weak<Hero> made = lua.DoString("kept = Army.Hero(); return kept").As<Ref<Hero>>();
    Run("collectgarbage()");
    EXPECT_FALSE(made.expired());
    Run("kept = nil; collectgarbage(); collectgarbage()");
    EXPECT_TRUE(made.expired());

    // The script refers to the inner table only weakly, so the native Value alone protects it from
    // the collector.
    Value table = lua.DoString("watch = setmetatable({{}}, {__mode = 'v'}); return watch[1]");
    EXPECT_EQ(Run("collectgarbage(); return watch[1] ~= nil"), "True");
    table = nullptr;
    // Dropping the Value does not free the table at once. The queued release has to be carried out
    // before a collection can take it.
    lua.ReleaseQueued();
    EXPECT_EQ(Run("collectgarbage(); return watch[1] ~= nil"), "False");

    // The hero holds the handler, and the handler holds the hero. Neither reference counting nor
    // Lua's collector can see the whole cycle, so closing the state has to break it.
    const Weak<Hero> inCycle =
        lua.DoString("local h = Army.Hero(); h.onHurt = function() return h end; return h").As<Ref<Hero>>();
    lua.Close();
    EXPECT_TRUE(inCycle.expired());
}

TEST_F(Binding, HeldTablesAndFunctionsStaySafeAfterTheirStateIsGone) {
    auto other = std::make_unique<LuaState>();
    other->Set("hero", hero);
    other->DoString(
        "hero.bonus = function(x) return x end; t = {n = 2, 'a', Add = function(self, x) return self.n + x end}");
    const Ref<LuaTable> table = other->GetTable("t");
    const Value five[] = {5};
    EXPECT_EQ(table->CallMethod("Add", five), Value(7.0));
    // The entries are n, Add and the 'a' at index 1.
    EXPECT_EQ(table->Entries().size(), 3u);
    EXPECT_EQ(table->GetFunction("n"), nullptr);
    // Two separate lookups of one script function compare equal.
    EXPECT_EQ(other->GetFunction("t.Add"), table->GetFunction("Add"));
    EXPECT_TRUE(other->Get("t.n.deeper").IsNull());
    EXPECT_THROW(table->CallMethod("Missing"), LuaException);
    // The function comes from the other state but is reached through the shared native hero,
    // whereas the global t stays unknown here.
    EXPECT_EQ(Run("return t == nil and hero.bonus(4)"), "4") << "two states share objects but no globals";

    // The table and the hero's callback now outlive their state. Writes do nothing, reads give
    // null, and the callback returns 0.
    other.reset();
    table->Set("n", 3);
    EXPECT_TRUE(table->Get("n").IsNull());
    EXPECT_EQ(hero->bonus(4), 0);
}

TEST_F(Binding, ClosingWaitsForTheRunningCall) {
    auto other = std::make_unique<LuaState>();
    other->Set("hero", hero);
    // The script destroys the state that is running it. The actual closing has to wait until the
    // outermost call returns, or the rest of this script would run in freed memory.
    other->Set("quit", other->NewFunction([&](Arguments) { return other.reset(), Value(); }));
    EXPECT_EQ(other->DoString("quit(); collectgarbage(); return hero:Heal(6)"), Value(6.0));
    // The closed state has given back its reference to the hero.
    EXPECT_EQ(hero.use_count(), 2) << "this test and the fixture's state";
}

TEST_F(Binding, FinalisersMayStillUseNativeObjectsWhileTheStateCloses) {
    // In Lua 5.1 newproxy(true) creates an object with its own metatable, which can carry a
    // finaliser. The global keeps it alive until the state closes, so the finaliser runs in the
    // middle of closing, where it sets a handler, calls it and takes a new handle.
    Run(R"(
        local hero = hero
        last = newproxy(true)
        getmetatable(last).__gc = function() hero.onHurt = print; hero:Hurt(1); kept = hero.skills; hero:Heal(5) end)");
    lua.Close();
    EXPECT_EQ(hero->hp, 5);
    // Neither the handler nor the handle created during closing still holds the hero.
    EXPECT_EQ(hero.use_count(), 1);
    // The closed state must tolerate further calls.
    EXPECT_NO_THROW(lua.OpenTimers());
}

TEST_F(Binding, RequireGoesThroughTheLoaderOnce) {
    std::vector<std::string> asked;
    // The loader has three outcomes: bytes are the module's source, nullopt means that there is no
    // such module, and an exception's message becomes part of the script error.
    LuaState::SetLoader([&](const std::string& name) -> std::optional<Bytes> {
        asked.push_back(name);
        if (name == "script.damaged") throw IOException("cut short");
        if (name == "script.main") return ToBytes("return {value = require('script.part')}");
        if (name == "script.part") return ToBytes("function fail() error('deep') end return 42");
        return std::nullopt;
    });
    EXPECT_EQ(AsTable(lua.Require("script.main"))->Get("value"), Value(42.0));
    EXPECT_EQ(lua.Require("script.part"), Value(42.0));
    // The main script had already loaded script.part, so the second Require did not ask the loader
    // again.
    EXPECT_THAT(asked, ElementsAre("script.main", "script.part"));
    EXPECT_THAT([&] { lua.Require("script.none"); }, ThrowsMessage<LuaException>(HasSubstr("'script.none' not found")));
    EXPECT_THAT([&] { lua.Require("script.damaged"); }, ThrowsMessage<LuaException>(HasSubstr("cut short")));

    const test::LogCapture log;
    EXPECT_TRUE(lua.GetFunction("fail")->CallOrLog().IsNull());
    // Errors are placed by module name, as each module's name serves as its chunk name.
    EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("script.part:1: deep\nstack traceback:")));
}

TEST_F(Binding, TimersFireOnceAStepAndSurviveErrors) {
    const test::LogCapture log;
    lua.OpenTimers();
    // The first two timers fall due in the same step, and the first cancels the second, which must
    // then stay silent. The repeating one ends itself by returning false at its second tick.
    Run(R"(
        local count, doomed = 0
        Timers.After(1, function() Timers.Cancel(doomed); error('boom') end)
        doomed = Timers.After(1, function() print('never') end)
        Timers.Every(0.5, function() count = count + 1; print('tick', count); return count < 2 end))");
    lua.UpdateTimers(0.25f);
    EXPECT_EQ(log.Text(), "");
    // By now 1.85 seconds have passed, enough for three periods of 0.5, yet the timer ticks only
    // once in a step. The error in the first timer does not keep it from doing so.
    lua.UpdateTimers(1.6f);
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("boom"), "tick\t1"));
    lua.UpdateTimers(1);
    // The timer ended in the step before, so this one adds no line.
    lua.UpdateTimers(1);
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("boom"), "tick\t1", "tick\t2"));
    // What native code gives a script to call can also be called later.
    struct GoOn final : Callable {
        Value Invoke(Arguments) override { return EngineLog::Info("native"), Value(); }
    };
    lua.Set("goOn", MakeRef<GoOn>());
    Run("Timers.After(1, goOn)");
    lua.UpdateTimers(1);
    EXPECT_EQ(log.Lines().back(), "native");
    EXPECT_EQ(ErrorOf("Timers.After(1, nothing)"), "test:1: A timer needs a function");
    // The arguments are swapped, and a function cannot serve as the interval.
    EXPECT_THAT(ErrorOf("Timers.Every(print, 1)"), HasSubstr("test:1: Cannot convert"));
}

TEST_F(Binding, RoutinesWaitThroughTheirHost) {
    // Measures waits in frames: each Step of its routines is one frame, so the test decides when
    // time passes.
    struct FrameHost : LuaRoutineHost {
        void Start(Routine routine) override { routines.Start(std::move(routine)); }
        Routine WaitFor(Value frames) override {
            if (!frames.IsNull() && frames.GetType().Kind() != TypeKind::Real) throw Exception("too long to wait");
            // At least one step is waited, so that even a count of zero lets the other routines go
            // on.
            for (int64_t left = std::max<int64_t>(1, frames.Integer()); left > 0; --left) co_await NextStep();
        }
        RoutineHost routines;
    };
    const test::LogCapture log;
    const auto host = MakeRef<FrameHost>();
    lua.OpenRoutines(host);
    for (const char* mistake : {"nothing", "'later'", "{}"}) {
        EXPECT_EQ(ErrorOf(fmt::format("Routines.Start({})", mistake)), "test:1: A routine needs a function") << mistake;
    }
    // The first routine adds 1 at once, adds 10 two steps later, and fails one step after that by
    // setting negative health. The second is stopped during its wait and never adds 100. The third
    // never ends, and is still waiting when the state closes.
    Run(R"(
        hero.onHurt = function(_, amount) hero.Hp = hero.Hp + amount end
        Routines.Start(function(n) hero:Hurt(n); Routines.Wait(2); hero:Hurt(10); Routines.Wait(); hero.Hp = -1 end, 1)
        Routines.Start(function() Routines.Wait(); hero:Hurt(100) end).Stop()
        Routines.Start(function() while true do Routines.Wait() end end))");

    std::vector<int> seen;
    // The value is noted before each step, which gives 1, 1 and 11. The error falls in the third
    // step, after the last note.
    for (int frame = 0; frame < 3; ++frame, host->routines.Step()) seen.push_back(hero->hp);
    EXPECT_THAT(seen, ElementsAre(1, 1, 11));
    EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("negative")));

    // The first bad wait is caught by the script's own pcall and is not logged. The second is not
    // caught, so it ends the routine and is logged with its script line.
    Run("Routines.Start(function() seen = select(2, pcall(Routines.Wait, 'long')) Routines.Wait()\n"
        "seen = seen .. '!' Routines.Wait({}) end)");
    host->routines.Step();
    EXPECT_EQ(Run("return seen"), "too long to wait!");
    EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("negative"), HasSubstr("temp buffer:2: too long to wait\n")));

    lua.Set("ask", lua.NewFunction([](Arguments) { return Value(WithScriptLine("lost")); }));
    Run("Routines.Start(function() Routines.Wait()\n seen = ask() end)");
    host->routines.Step();
    EXPECT_EQ(Run("return seen"), "temp buffer:2: lost");

    lua.Close();
    // One more step after closing must clear out the endless routine without running its script.
    host->routines.Step();
    EXPECT_TRUE(host->routines.IsEmpty());
}

}  // namespace
}  // namespace tarvex::lua
