/*
 * Runs the actions that decide whether, when and how often another action runs. The held action
 * goes through Perform, which checks the stack and passes over null. Loops publish their current
 * number, unit or item in a slot of the Context, where the values inside the held action read it.
 * There is one slot per type, so nested loops of the same type share it.
 */
#include "core/log/engine_log.h"
#include "core/util/stack_room.h"
#include "zone/sim/instance_item.h"
#include "zone/triggers/kinds/common_values.h"

namespace tarvex::zone::rules {

namespace {

/// Takes a `Ref` of its own, because a script can replace the action while it runs.
void Perform(const Ref<AbstractAction> action, Runtime& api) {
    // Stands in Perform because the held actions of this file are all started here, so a cycle
    // among them meets the check on every round.
    RequireStackRoom();  // A script can make an action hold itself.
    if (action) action->DoAction(api);
}

// Fills action fields that the designer has not set yet, through DefaultAction at the end of the
// file.
struct DoNoting : AbstractAction {
    void DoAction(Runtime&) const override {}
};

struct ConditionAction : AbstractAction {
    Ref<BooleanValue> Condition = BlankComparison();
    Ref<AbstractAction> Action = DefaultAction();
    TARVEX_RULE_FIELDS(Condition, Action)

    void DoAction(Runtime& api) const override {
        // The condition is evaluated anew on each run, and a false one ends the action without an
        // alternative branch.
        if (api.Eval(Condition)) Perform(Action, api);
    }
};

struct DelayedAction : AbstractAction {
    Ref<IntegerValue> DelayTimeMS = Integer(1000);
    Ref<AbstractAction> DelayAction = DefaultAction();

    static void Fields(auto& kind) {
        TARVEX_WITH_FIELDS(kind, DelayedAction, DelayTimeMS).Desc("延时毫秒");
        TARVEX_WITH_FIELDS(kind, DelayedAction, DelayAction);
    }

    void DoAction(Runtime& api) const override {
        // The delay is evaluated now, the held action's own values only when it fires. The
        // callback copies the Ref and does not touch this DelayedAction, which may be replaced
        // meanwhile. It holds api by reference, so the Runtime must outlive the wait. If it was
        // started inside a loop and fires after that step, it finds the iteration slot already
        // cleared or changed.
        api.ContainAfter(api.Eval(DelayTimeMS), [action = DelayAction, &api] { Perform(action, api); });
    }
};

// Every loop clears its iteration value after each step, and does not restore that of a loop around it.

struct CountedLoop : AbstractAction {
    Ref<IntegerValue> BeginIndex = Integer(0);
    Ref<IntegerValue> Step = Integer(1);
    Ref<IntegerValue> EndIndex = Integer(10);
    Ref<AbstractAction> Action = DefaultAction();

    static void Fields(auto& kind) {
        TARVEX_WITH_FIELDS(kind, CountedLoop, BeginIndex, Step, EndIndex).Desc("结束值(不包括)");
        TARVEX_WITH_FIELDS(kind, CountedLoop, Action);
    }

    void DoAction(Runtime& api) const override {
        // Begin, step and end are read once, so the held action cannot move the bounds of a
        // running loop.
        const int begin = api.Eval(BeginIndex);
        const int step = api.Eval(Step);
        const int end = api.Eval(EndIndex);
        // A step of 0 would never advance and a negative one would move away from the end. The
        // error comes even if begin already lies past the end.
        if (step <= 0) return EngineLog::Error("Scene event " + api.Name() + ": the step of a loop must be positive");

        // The counter is wide, so that it cannot wrap around before it reaches the end.
        for (std::int64_t counter = begin; counter < end; counter += step) {
            // Begin 0, step 3 and end 10 give 0, 3, 6 and 9. The cast loses nothing, since the
            // counter here lies between begin and end, which are both ints.
            api.IteratingInt32 = static_cast<int>(counter);
            Perform(Action, api);
            api.IteratingInt32 = 0;
        }
    }
};

// The two overloads let EveryObject pick the right slot by the type of its pointer.
void SetIterator(Context& api, InstanceUnit* unit) {
    api.IteratingUnit = unit;
}
void SetIterator(Context& api, InstanceItem* item) {
    api.IteratingItem = item;
}

/// Visits the objects that were selected before the first step, whatever the steps add or remove.
template <class T>
struct EveryObject : AbstractAction {
    // Derived kinds list it after their own fields, so its pattern number varies: {1} in
    // EveryOfForce, {2} in EveryInRange.
    Ref<AbstractAction> Action = DefaultAction();

    virtual std::vector<T*> Select(Context& api) const = 0;

    void DoAction(Runtime& api) const final {
        // Select runs once, and the loop keeps the returned vector to its end; this is what fixes
        // the selection.
        for (T* object : Select(api)) {
            SetIterator(api, object);
            Perform(Action, api);
            // The cast is needed because a bare nullptr fits both overloads of SetIterator.
            SetIterator(api, static_cast<T*>(nullptr));
        }
    }
};

struct EveryOfForce : EveryObject<InstanceUnit> {
    Ref<IntegerValue> SelectForce = Integer(0);
    TARVEX_RULE_FIELDS(SelectForce, Action)

    std::vector<InstanceUnit*> Select(Context& api) const override {
        // EvalForce keeps the low byte, so 257 selects force 1.
        return api.ZoneAPI().GetForceUnits(EvalForce(api, SelectForce));
    }
};

template <class T>
struct EveryInRegion : EveryObject<T> {
    Ref<FlagValue> Region = UnnamedRegion();
    TARVEX_RULE_FIELDS(Region, Action)

    std::vector<T*> Select(Context& api) const override {
        // A flag that is not a region, such as a way point, selects nothing, and the action ends
        // without a step.
        const ZoneRegion* region = EvalRegion(api, Region);
        return region ? region->getObjectsInRegion<T>() : std::vector<T*>();
    }
};

template <class T>
struct EveryInRange : EveryObject<T> {
    Ref<PositionValue> Position = Origin();
    float Range = 10;
    TARVEX_RULE_FIELDS(Position, Range, Action)

    std::vector<T*> Select(Context& api) const override {
        const RulePoint centre = api.Eval(Position);
        if (!centre) return {};
        return api.ZoneAPI().getObjectsRoundRange<T>(Collider::ObjectPosIncludeInRound, centre->x, centre->y, Range);
    }
};

}  // namespace

void DescribeFlowActions() {
    Kind<DoNoting>("DoNoting", "什么都不做", "Nothing", "什么都不做");
    Kind<ConditionAction>("ConditionAction", "条件执行一个动作", "流程控制 - 条件执行", "IF ({0}) THEN ({1})");
    Kind<DelayedAction>("DelayedAction", "延时执行一个动作", "流程控制 - 延时执行", "延时{0}(毫秒)后执行({1})");
    // The registered name is independent of the struct's name, here and for the kinds below, so
    // renaming a struct must leave this string alone.
    Kind<CountedLoop>("IteratorForInt32Action", "整形FOR循环执行一个动作", "流程控制 - 循环执行",
                      "FOR (起始={0} 递增+{1} 结束<{2}) DO {3})");
    Kind<EveryOfForce>("EveryForceUnitDoAction", "遍历某个阵营所有单位", "遍历单位组", "遍历所有阵营{0}的单位 DO {1}");
    Kind<EveryInRegion<InstanceUnit>>("EveryUnitInRegionDoAction", "遍历区域内所有单位", "遍历单位组",
                                      "遍历区域({0})内的单位 DO {1}");
    Kind<EveryInRange<InstanceUnit>>("EveryRangedUnitDoAction", "遍历坐标半径范围内所有单位", "遍历单位组",
                                     "遍历坐标({0})半径({1})范围内的单位 DO {2}");
    Kind<EveryInRegion<InstanceItem>>("EveryItemInRegionDoAction", "遍历区域内所有物品", "遍历物品组",
                                      "遍历区域({0})内的物品 DO {1}");
    Kind<EveryInRange<InstanceItem>>("EveryRangedItemDoAction", "遍历坐标半径范围内所有物品", "遍历物品组",
                                     "遍历坐标({0})半径({1})范围内的物品 DO {2}");
}

}  // namespace tarvex::zone::rules

namespace tarvex::zone {

Ref<AbstractAction> DefaultAction() {
    return MakeRef<rules::DoNoting>();
}

}  // namespace tarvex::zone
