/*
 * Tests how events behave over time in a running scene: what fires them, what context their
 * actions see, and what happens when a rule fails or changes under way. The usual course is to add
 * events to the content, cause something with Do, let time pass with Run or Tick, and compare Said
 * with the expected texts. Order matters within a test, since Said returns only what is new and Do
 * adds a tick of its own. Errors are checked through the captured log, because a failing rule must
 * not stop the scene.
 */
#include "core/reflection/convert.h"
#include "rule_fixture.h"
#include "support/run_script.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/kinds/instance_player.h"

namespace tarvex::zone {

namespace {

using namespace testing;
using RuleRuntime = test::RuleTest;

const std::string kSayUnit = "!StringValue+UnitName(Unit=UnitValue+Trigging)";

// The watching event says the name of its triggering unit, so the expected text shows both how
// often a hook fired and for whom. Two triggers on one event give two runs, hence "foe foe". A
// unit name that doesn't exist matches nobody, and a way point such as "gate" can't be entered
// like a region.
TEST_F(RuleRuntime, HooksFireWithTheirFirstUnitAsTheCause) {
    content.Unit(1).RebirthTimeMS = 300;
    content.Unit(1).DeadTimeMS = 0;
    const std::string bag = "(Unit=@hero, Item=$7)";
    const struct {
        std::string trigger, cause, said;
    } cases[] = {
        {"GenericUnitAdded", "AddUnitAction(UnitTemplateID:1, UnitName:new, Position=<90 90>)", "new"},
        {"GenericUnitRemoved", "RemoveUnitAction(Unit=@foe)", "foe"},
        {"GenericUnitActivated", "", "hero foe"},
        {"SpecifyUnitActivated(Unit=@foe)", "", "foe"},
        {"GenericUnitDead", "KillUnitAction(Unit=@foe)", "foe"},
        {"SpecifyUnitDead(Unit=@hero)", "KillUnitAction(Unit=@foe), KillUnitAction(Unit=@hero)", "hero"},
        {"SpecifyUnitDead(Unit=@nobody)", "KillUnitAction(Unit=@foe)", ""},
        {"GenericUnitRebirth", "KillUnitAction(Unit=@foe)", "foe"},
        {"SpecifyUnitAttack(Unit=@hero)", "ManualUnitFocuseAttackAction(Unit=@hero, Target=@foe)", "hero"},
        {"SpecifyUnitDamaged(Unit=@foe), GenericUnitDamaged", "ManualUnitFocuseAttackAction(Unit=@hero, Target=@foe)",
         "foe foe"},
        {"GenericUnitGotBuff, SpecifyUnitGotBuff(Unit=@foe)", "UnitAddBuffAction(Unit=@foe, BuffTemplateID:5)",
         "foe foe"},
        {"GenericUnitGotItem, SpecifyUnitGotItem(Unit=@hero)", "UnitAddInventoryItemAction" + bag, "hero hero"},
        {"GenericUnitLostItem, SpecifyUnitLostItem(Unit=@hero)",
         "UnitAddInventoryItemAction" + bag + ", UnitDropInventoryItemAction" + bag, "hero hero"},
        {"GenericUnitUseItem, SpecifyUnitUseItem(Unit=@hero)", "UnitUseItemAction" + bag, "hero hero"},
        {"UnitEnterRegion(Region=#camp)", "UnitTransportAction(Unit=@foe, Pos=<24 24>)", "hero foe"},
        {"UnitLeaveRegion(Region=#camp)", "UnitTransportAction(Unit=@hero, Pos=<90 90>)", "hero"},
        {"UnitEnterRegion(Region=#gate)", "UnitTransportAction(Unit=@foe, Pos=<40 50>)", ""},
    };
    for (const auto& c : cases) {
        scene = nullptr;
        AddEvent("watch", c.trigger, kSayUnit);
        // The hero stands in "camp" from the start, so its entry is reported as well, ahead of
        // that of the foe moved there later.
        Run(300);
        Do(c.cause);
        Run(10'000);
        EXPECT_EQ(Said(), c.said) << c.trigger;
    }
    EXPECT_THAT(errors.Errors(), IsEmpty());
}

// The three causes carry different parts. The buff sets unit and buff, the item replaces the unit
// by the hero but leaves the buff, and the flag touches neither. No cause brings a point, so that
// stays null.
TEST_F(RuleRuntime, KeepsEachPartOfTheContextUntilACauseOverwritesIt) {
    AddEvent("watch", "GenericUnitGotBuff, GenericUnitUseItem, FlagClosedTrigger(Flag=#camp)", "!'fired'");
    Do("UnitAddBuffAction(Unit=@foe, BuffTemplateID:5), UnitUseItemAction(Unit=@hero, Item=$7),"
       "FlagOpenAction(Flag=#camp), FlagCloseAction(Flag=#camp)");

    const EventTriggerAdapter& event = *Scene().GetEditEvent("watch");
    EXPECT_EQ(Said(), "fired fired fired");
    EXPECT_EQ(event.TriggingUnit, &Unit("hero"));
    EXPECT_EQ(event.TriggingBuffTemplate->ID, 5);
    EXPECT_EQ(event.TriggingItemTemplate->ID, 7);
    EXPECT_EQ(event.TriggingFlag, Scene().GetEditFlag("camp"));
    EXPECT_EQ(event.TriggingPoint(), nullptr);
}

// Both hooks reach the event, but the condition asks whether the quest is held. That is no longer
// so once it is dropped, which leaves one text.
TEST_F(RuleRuntime, HearsOfQuests) {
    content.Unit(2, 10, UnitInfo::UnitType::TYPE_PLAYER);
    AddEvent("watch", "OnQuestAccepted, OnQuestDropped", "!TriggingQuestIdentify",
             "BooleanCondition(Value=QuestAccepted(Unit=UnitValue+Trigging, Quest:q1))");
    Spawn<InstancePlayer>(2, 1, 90, 90, "liu");
    Tick();
    Scene().gs_OnQuestAccepted("liu", "q1");
    Scene().gs_OnQuestDropped("liu", "q1");
    Tick();
    EXPECT_EQ(Said(), "q1");
}

TEST_F(RuleRuntime, TimersStandStillWhileTheEventIsInactive) {
    AddEvent("task", "TimeTask(DelayTimeSEC:2, EveryTimeSEC:1, RepeatCount:2)", "!'task'").Active = false;
    AddEvent("once", "ValuedTimeElapsed(TimeSEC=1.5)", "!'once'");
    Run(5000);
    EXPECT_EQ(Said(), "once");

    Do("EventTriggerActive(EventName:task)");
    Run(2400);
    Do("EventTriggerDeactive(EventName:task)");
    Run(5000);
    Do("EventTriggerActive(EventName:task)");
    Run(300);
    EXPECT_EQ(Said(), "");
    Run(200);
    EXPECT_EQ(Said(), "task");
    Run(5000);
    EXPECT_EQ(Said(), "task");
}

// Both runs are still waiting when the foe's death replaces the hero in the shared context, so
// both name the foe. At 300 ms the delay of 500 is not over, at 600 it is.
TEST_F(RuleRuntime, DelayedRunsSeeTheLatestContextAndOutliveDeactivation) {
    AddEvent("late", "GenericUnitDead", kSayUnit).DelayTimeMS = 500;
    Do("KillUnitAction(Unit=@hero), KillUnitAction(Unit=@foe), EventTriggerDeactive(EventName:late)");
    Run(300);
    EXPECT_EQ(Said(), "");
    Run(300);
    EXPECT_EQ(Said(), "foe foe");
}

TEST_F(RuleRuntime, StopsAtTheFirstFalseCondition) {
    AddEvent("e", "TimePeriodic(EveryTimeSEC:1)", "!'ran'",
             "AlwaysTrue, BooleanCondition(Value=no), BooleanCondition(Value=BooleanValue+RandomPercent)");
    // These ticks come before the count is taken, so that draws made while the scene starts don't
    // blur it. An unchanged count then proves that the random third condition was never tested.
    Tick(3);
    const auto draws = Scene().RandomN().DrawCount();
    Run(3000);
    EXPECT_EQ(Said(), "");
    EXPECT_EQ(Scene().RandomN().DrawCount(), draws);
}

// The later "a" replaces the earlier one, the unknown class is skipped, and "b" can read "a"
// because it comes after it. The second run says "second" again, so the value set by the first run
// is gone.
TEST_F(RuleRuntime, RebuildsLocalVariablesInOrderForEveryTest) {
    const std::string sayB = "!GetLocalAsString(Key:b)";
    AddEvent("e", "TimeTask(EveryTimeSEC:1, RepeatCount:2)", sayB + ", SetLocalString(Key:b, Value='set'), " + sayB, "",
             "LocalVarString(Key:a, Value='first'), LocalVarString(Key:a, Value='second'), Missing,"
             "LocalVarString(Key:b, Value=GetLocalAsString(Key:a))");
    Run(3000);
    EXPECT_EQ(Said(), "second set second set");
}

// The order in the scene doesn't matter here: "after" is added first and still speaks last. The
// "before" event gets its unit from "main", and waiting for an unknown event does no harm.
TEST_F(RuleRuntime, ChainedEventsRunAroundTheOtherWithItsContext) {
    AddEvent("after", "EventEndInvoke(EventName:main)", "!'after'");
    AddEvent("before", "EventBeginInvoke(EventName:main), EventBeginInvoke(EventName:unknown)", kSayUnit);
    AddEvent("main", "GenericUnitDead", "!'main'");
    Do("KillUnitAction(Unit=@foe)");
    EXPECT_EQ(Said(), "foe main after");
}

// With two triggers on itself the event would double its runs at each level if only the deepest
// call were refused. One error and 32 texts show that the cut ends the whole cascade.
TEST_F(RuleRuntime, CutsOffAnEventThatFiresItselfEvenTwiceOver) {
    AddEvent("echo", "GenericUnitDead, EventEndInvoke(EventName:echo), EventEndInvoke(EventName:echo)", "!'x'");
    for (const std::string victim : {"hero", "foe"}) {
        // Clearing the log leaves only the second death for Said, which is first called after the
        // loop. Its full 32 runs show that the first cut left no depth behind.
        log.events.clear();
        errors.Clear();
        Do("KillUnitAction(Unit=@" + victim + ")");
        EXPECT_EQ(errors.Count("too deeply"), 1);
    }
    EXPECT_EQ(Split(Said(), ' ').size(), 32u);
}

TEST_F(RuleRuntime, LogsAFailingRuleAndGoesOnWithTheTick) {
    // Four arguments are numbered 0 to 3, so {4} has none and formatting throws. The rule fails
    // twice, directly and through the delayed action, but the same message is logged once.
    const std::string failing = "!StringValue+StringFormat4(FormatString:{4})";
    AddEvent("bad", "SceneInitialized",
             "!'start', DelayedAction(DelayTimeMS=0, DelayAction=" + failing + "), " + failing + ", !'never'");
    AddEvent("bad timer", "ValuedTimeTask(RepeatCount=IntegerValue+RandomInt(Min=2, Max=1))", "!'never'");
    // An event whose lists are null still runs and ends, which is what sets off "good".
    auto& hollow = AddEvent("hollow", "SceneInitialized", "");
    hollow.LocalVars = nullptr;
    hollow.Conditions = nullptr;
    hollow.Actions = nullptr;
    AddEvent("good", "EventEndInvoke(EventName:hollow)", "!'good'");
    Tick(2);
    EXPECT_EQ(Said(), "start good");
    EXPECT_EQ(errors.Count("Scene event bad:"), 1) << "the same error twice";
    EXPECT_EQ(errors.Count("Scene event bad timer:"), 1);
}

// Five entries don't fit: an action among the triggers, an unknown class, a trigger among the
// actions, an abstract class, and an integer as a condition. That last one costs only the field,
// whose default lets 'b' be said.
TEST_F(RuleRuntime, LeavesOutEntriesOfAnUnknownOrWrongClass) {
    AddEvent("e", "DoNoting, SceneInitialized",
             "!'a', NoSuchAction, SceneInitialized, AbstractAction, ConditionAction(Condition=3, Action=!'b'),"
             "GamePause(Seconds:soon), !'c'");
    Tick();
    EXPECT_EQ(Said(), "a b c");
    EXPECT_EQ(errors.Count("is no kind of"), 5);
    EXPECT_TRUE(errors.Contains("soon"));
}

// Killing the foe is the first action, and the script hooked to that death edits the list while it
// is being run. Removed rules must still finish, so 'kept' is said. A rule made to hold itself
// ends its event with one stack overflow error, and "other" shows that the scene goes on.
TEST_F(RuleRuntime, AScriptMayChangeTheRulesThatRunOrMakeThemHoldThemselves) {
    const std::string kill = "KillUnitAction(Unit=@foe)";
    const struct {
        std::string actions, script, said;
        int errors;
    } cases[] = {
        {kill + ", !'kept'", "rules:Clear()", "kept", 0},
        {"ConditionAction(Condition=yes, Action=IteratorForInt32Action(Action=" + kill + ")), !'kept'",
         "rules[0].Action.Action = nil rules[0].Action = nil", "kept", 0},
        {kill + ", ConditionAction(Condition=yes), !'lost'", "rules[1].Action = rules[1]", "", 1},
        {kill + ", IteratorForInt32Action, !'lost'", "rules[1].Action = rules[1]", "", 1},
        {kill + ", !StringValue+StringConcat, !'lost'", "rules[1].Message.str3 = rules[1].Message", "", 1},
        {kill + ", ConditionAction(Condition=BooleanValue+BooleanComparison), !'lost'",
         "rules[1].Condition.Condition2 = rules[1].Condition", "", 1},
        {kill + ", UnitTransportAction(Unit=@hero, Pos=PositionValue+PointWithOffset), !'lost'",
         "rules[1].Pos.SrcPosition = rules[1].Pos", "", 1},
    };
    lua::LuaState lua;
    lua.BindClasses();
    for (const auto& c : cases) {
        SCOPED_TRACE(c.actions);
        scene = nullptr;
        errors.Clear();
        // Keeps the probe and drops the events of the case before, so the changed event is always
        // at index 1, where the script looks for it.
        content.Scene()->Events.resize(1);
        const std::string name = "changed: " + c.actions;
        AddEvent(name, "ValuedTimeElapsed(TimeSEC=0.3)", c.actions);
        AddEvent("other", "ValuedTimeElapsed(TimeSEC=0.5)", "!'other'");
        Tick();
        lua.Set("foe", &Unit("foe"));
        lua.Set("scene", &Scene());
        EXPECT_EQ(test::RunScript(lua, "rules = scene.Data.Events[1].Actions.Datas foe.OnDead:Add(function() " +
                                           c.script + " collectgarbage() end)"),
                  "");
        Run(1000);
        EXPECT_EQ(Said(), c.said.empty() ? "other" : c.said + " other");
        EXPECT_EQ(errors.Errors().size(), c.errors) << errors.Text();
        EXPECT_EQ(errors.Count("Scene event " + name + ": stack overflow"), c.errors);
        // A rule that holds itself would outlive the scene.
        if (c.errors > 0) lua.DoString(c.script.substr(0, c.script.find(" =")) + " = nil");
        lua.DoString("rules, foe, scene = nil");
    }
}

// The condition is asked even while the event is inactive, hence the first refusal. Only the
// event's own action sets "unlocked", so the second pick shows that an active event runs its
// actions before the condition is read.
TEST_F(RuleRuntime, APickingTriggerRefusesEvenWhileInactive) {
    DeclareVar("unlocked", "no");
    AddEvent("lock",
             "TryUnitPickItem(Item=ItemValue+NamedItem(Name='chest'), Condition=GetEnvironmentAsBoolean(Key:unlocked))",
             "SetEnvironmentBool(Key:unlocked, Value=yes)")
        .Active = false;
    AddEvent("got", "GenericUnitGotInstanceItem", "!StringValue+ItemName(Item=ItemValue+Trigging)");
    Run(500);
    InstanceItem& chest = *Scene().getItemByName("chest");
    EXPECT_FALSE(chest.PickItem(Unit("hero")));
    Do("EventTriggerActive(EventName:lock)");
    EXPECT_TRUE(chest.PickItem(Unit("hero")));
    Run(500);
    EXPECT_EQ(Said(), "chest");
}

TEST_F(RuleRuntime, ASceneVariableWhoseRuleFailsIsLoggedAndStartsEmpty) {
    DeclareVar("n", "IntegerValue+RandomInt(Min=2, Max=1)");
    EXPECT_EQ(Eval("GetEnvironmentAsInteger(Key:n)"), "0");
    EXPECT_EQ(errors.Count("Scene variable n"), 1);
    Do("SetEnvironmentInteger(Key:n, Value=5)");
    EXPECT_EQ(Eval("GetEnvironmentAsInteger(Key:n)"), "5");
}

// The second opening finds the region open and is not reported. "done" needs more than the limit
// of one spawn being reached: the spawned unit must also be gone.
TEST_F(RuleRuntime, HearsOfARegionOpeningAndOfItsLastSpawnGoing) {
    auto& den = content.Region("den", 90, 90, 20, 20);
    den.Enable = false;
    auto& spawner = content.Ability<SpawnUnitAbilityData>(den);
    spawner.UnitTemplatesID = {1};
    spawner.OnceCount = spawner.TotalLimit = 1;
    AddEvent("opened", "FlagOpenedTrigger(Flag=#den)", "!'opened'");
    AddEvent("done", "SpawnUnitRegionIsDone(Region=#den)", "!'done'");
    Do("FlagOpenAction(Flag=#den), FlagOpenAction(Flag=#den)");
    Run(20'000);
    EXPECT_EQ(Said(), "opened");
    Do("RemoveUnitAction(Unit=UnitValue+LastAdded)");
    Tick();
    EXPECT_EQ(Said(), "done");
}

// A scene variable is worked out with no event around it. The first three rules need one and fall
// back to False or 0, though the region has no spawner and does hold the hero. Hit points need
// only the scene and come out right.
TEST_F(RuleRuntime, ValuesThatNeedAnEventYieldNothingInASceneVariable) {
    DeclareVar("active", "BooleanValue+CurrentEventTriggerIsActive");
    DeclareVar("over", "SpawnTriggerIsSpawnOver(Region=#camp)");
    DeclareVar("count", "IntegerValue+RegionExpectUnitCount(Region=#camp, Condition=yes)");
    DeclareVar("hp", "IntegerValue+UnitHP(Unit=@hero)");
    EXPECT_EQ(Eval("GetEnvironmentAsBoolean(Key:active)"), "False");
    EXPECT_EQ(Eval("GetEnvironmentAsBoolean(Key:over)"), "False");
    EXPECT_EQ(Eval("GetEnvironmentAsInteger(Key:count)"), "0");
    EXPECT_EQ(Eval("GetEnvironmentAsInteger(Key:hp)"), "100");
}

}  // namespace

}  // namespace tarvex::zone
