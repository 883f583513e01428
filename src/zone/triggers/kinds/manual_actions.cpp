/*
 * Lets a scene steer a unit of type `InstanceManual`, either with one order or with a list run in
 * sequence. Given alone, an order enters through `DoAction`, which finds the unit itself; in a
 * queue, `ManualUnitControlQueue` passes its own unit to `Start`, along with a callback. The value
 * `Start` returns decides who carries on: the queue's loop at once, or the callback once the unit
 * reports the end. Between two orders the only state is what the callback captured, so one queue
 * rule can serve several runs at a time.
 */
#include "core/text/format.h"
#include "core/util/stack_room.h"
#include "zone/sim/kinds/instance_manual.h"
#include "zone/triggers/kinds/common_values.h"

namespace tarvex::zone::rules {

namespace {

using Next = std::function<void()>;
// `Done` lets the loop go straight to the next order. `Waiting` promises that `next` has been
// handed on. An order that hands it on and still returns `Done` would have the rest of the queue
// run twice.
enum class Progress { Done, Waiting };

// Takes whatever arguments the unit passes on stopping and drops them, so an order cut short
// continues the queue just like one that finished. `next` is copied, because the handler outlives
// the call to `Start`.
InstanceManual::StateStopHandler OnStop(const Next& next) {
    return [next](auto&&...) { next(); };
}

// Null both when there is no unit and when the unit is of another type, so callers need a single
// test.
InstanceManual* EvalManual(Context& api, const Ref<UnitValue>& unit) {
    return dynamic_cast<InstanceManual*>(api.Eval(unit));
}

template <class T>
std::string TextOf(const Ref<T>& rule) {
    // Rules nest, and each level of `ToString` comes back through here, so the check stands before
    // the descent.
    RequireStackRoom();
    return rule ? rule->ToString() : "";
}

/// An order for a manually controlled unit, given alone or as an entry of a queue.
struct ManualUnitAction : AbstractAction {
    using Family = ManualUnitAction;

    /// Gives the order to the queue's unit. If it takes time, `next` is called when it has ended, for whatever reason.
    virtual Progress Start(Runtime& api, InstanceManual& unit, const Next& next) const = 0;
    /// The order without its unit.
    virtual std::string ToActionString() const = 0;
};

/// Given alone, it goes to its own `Unit`.
struct UnitOrder : ManualUnitAction {
    Ref<UnitValue> Unit = NoUnit();

    // `Start` takes a reference, so a missing unit has to be stopped here. The callback is empty
    // because nothing follows a lone order.
    void DoAction(Runtime& api) const override {
        if (InstanceManual* unit = EvalManual(api, Unit)) Start(api, *unit, [] {});
    }
    std::string ToString() const final { return "手动控制" + TextOf(Unit) + ToActionString(); }
};

struct Idle : UnitOrder {
    Ref<RealValue> TimeSEC = Real();
    TARVEX_RULE_FIELDS(Unit, TimeSEC)

    Progress Start(Runtime& api, InstanceManual& unit, const Next& next) const override {
        unit.queueIdle(api.Eval(TimeSEC), OnStop(next));
        return Progress::Waiting;
    }
    std::string ToActionString() const override { return FormatText("待机{0}秒", TextOf(TimeSEC)); }
};

struct PlayAction : UnitOrder {
    std::string ActionName;
    Ref<RealValue> TimeSEC = Real();
    TARVEX_RULE_FIELDS(Unit, ActionName, TimeSEC)

    Progress Start(Runtime& api, InstanceManual& unit, const Next& next) const override {
        unit.queueDoAction(api.Eval(TimeSEC), ActionName, OnStop(next));
        return Progress::Waiting;
    }
    std::string ToActionString() const override { return FormatText("做动作{0}", ActionName); }
};

/// Alone it interrupts the unit; in a queue it waits its turn.
struct Move : UnitOrder {
    Ref<PositionValue> Pos = Origin();
    TARVEX_RULE_FIELDS(Unit, Pos)

    void DoAction(Runtime& api) const override {
        // Both values are evaluated before either is tested, so a position that draws random
        // numbers draws them even when there is no unit.
        InstanceManual* unit = EvalManual(api, Unit);
        const RulePoint point = api.Eval(Pos);
        if (unit && point) unit->moveTo(point->x, point->y);
    }
    Progress Start(Runtime& api, InstanceManual& unit, const Next& next) const override {
        const RulePoint point = api.Eval(Pos);
        // No handler has been given to the unit at this point, so `Waiting` would halt the queue
        // for good. `Done` skips the order instead.
        if (!point) return Progress::Done;
        unit.queueMoveTo(point->x, point->y, OnStop(next));
        return Progress::Waiting;
    }
    std::string ToActionString() const override { return FormatText("移动到{0}", TextOf(Pos)); }
};

struct FaceTo : UnitOrder {
    Ref<RealValue> Direction = Real();
    TARVEX_RULE_FIELDS(Unit, Direction)

    Progress Start(Runtime& api, InstanceManual& unit, const Next&) const override {
        unit.SetDirection(api.Eval(Direction));
        return Progress::Done;
    }
    std::string ToActionString() const override { return FormatText("转向到{0}", TextOf(Direction)); }
};

/// `RandomSkill` counts only in a queue.
struct Cast : UnitOrder {
    Ref<BooleanValue> RandomSkill = True();
    int SkillTemplateID = 0;

    // Written out because two different fields carry extras: the description belongs to
    // `RandomSkill`, the mark to `SkillTemplateID`.
    static void Fields(auto& kind) {
        TARVEX_WITH_FIELDS(kind, Cast, Unit, RandomSkill).Desc("随机技能，如果为True，则SkillTemplateID无效");
        TARVEX_WITH_FIELDS(kind, Cast, SkillTemplateID).Mark(IDOf<SkillTemplate>());
    }

    // `RandomSkill` is not even evaluated here, so it draws no random numbers when the order is
    // given alone.
    void DoAction(Runtime& api) const override {
        if (InstanceManual* unit = EvalManual(api, Unit)) unit->launchSkill(SkillTemplateID, {});
    }
    Progress Start(Runtime& api, InstanceManual& unit, const Next& next) const override {
        unit.queueLaunchSkill(SkillTemplateID, api.Eval(RandomSkill), OnStop(next));
        return Progress::Waiting;
    }
    std::string ToActionString() const override { return FormatText("释放技能{0}", SkillTemplateID); }
};

struct Attack : UnitOrder {
    Ref<UnitValue> Target = NoUnit();
    TARVEX_RULE_FIELDS(Unit, Target)

    void DoAction(Runtime& api) const override {
        InstanceManual* unit = EvalManual(api, Unit);
        InstanceUnit* target = api.Eval(Target);
        if (unit && target) unit->focuseAttack(*target);
    }
    // The queue doesn't wait for the attack to end: a `Move` listed after it is started in the
    // same pass. A missing target is skipped in the same way.
    Progress Start(Runtime& api, InstanceManual& unit, const Next&) const override {
        if (InstanceUnit* target = api.Eval(Target)) unit.focuseAttack(*target);
        return Progress::Done;
    }
    std::string ToActionString() const override { return FormatText("开始攻击单位{0}", TextOf(Target)); }
};

/// Means nothing outside a queue.
struct Wait : ManualUnitAction {
    // There is no `Unit` field, since the wait is placed on the queue's unit.
    Ref<RealValue> WaitTimeSEC = Real();
    TARVEX_RULE_FIELDS(WaitTimeSEC)

    void DoAction(Runtime&) const override {}
    Progress Start(Runtime& api, InstanceManual& unit, const Next& next) const override {
        unit.wait(api.Eval(WaitTimeSEC), next);
        return Progress::Waiting;
    }
    std::string ToActionString() const override { return FormatText("等待{0}秒", TextOf(WaitTimeSEC)); }
    std::string ToString() const override { return ToActionString(); }
};

/// Starts each order when the one before has ended, and evaluates its values only then. A missing order ends the run.
struct ManualUnitControlQueue : AbstractAction {
    Ref<UnitValue> Unit = NoUnit();
    std::vector<Ref<ManualUnitAction>> Actions;
    TARVEX_RULE_FIELDS(Unit, Actions)

    void DoAction(Runtime& api) const override {
        // The unit is chosen once, here. Later orders go to the same one, even if `Unit` would by
        // then give another.
        if (InstanceManual* unit = EvalManual(api, Unit)) RunFrom(0, api, *unit);
    }

    // With the orders Move, FaceTo, Idle, the first call starts the move and returns. When the
    // move stops, the callback enters with index 1: FaceTo is done at once, Idle starts, and the
    // call returns again. The last callback enters with index 3 and finds nothing left.
    void RunFrom(std::size_t index, Runtime& api, InstanceManual& unit) const {
        for (; index < Actions.size() && Actions[index]; ++index) {
            // A dying zone stops its units' states after its events have gone. A script may have taken out this rule.
            const Next next = [self = RefTo(this), index, weakApi = WeakTo(&api), &unit] {
                // If the event is gone, the remaining orders are dropped. `self` keeps this rule
                // alive while an order is pending, but `unit` is a plain reference, so the unit
                // must still exist when it makes the call.
                if (const auto event = weakApi.Lock()) event->Contain([&] { self->RunFrom(index + 1, *event, unit); });
            };
            if (Actions[index]->Start(api, unit, next) == Progress::Waiting) return;
        }
    }

    std::string ToString() const override {
        std::string orders;
        for (const auto& action : Actions) orders += (action ? action->ToActionString() : "") + " -> ";
        return FormatText("{0}执行序列: {1}", TextOf(Unit), orders + "END");
    }
};

}  // namespace

void DescribeManualActions() {
    const char* manual = "单位 - 手动控制";
    // Registered without `Kind`, as it is abstract and has no pattern; the orders below use it as
    // their family.
    Class<ManualUnitAction, AbstractAction>(FullName("ManualUnitAction")).Desc("手动控制", manual);
    Kind<Idle>("ManualUnitIdleAction", "单位待机", manual);
    Kind<PlayAction>("ManualUnitDoClientAction", "单位做动作", manual);
    Kind<Move>("ManualUnitMoveAction", "单位移动", manual);
    Kind<FaceTo>("ManualUnitFaceToAction", "单位改变朝向", manual);
    Kind<Cast>("ManualUnitLaunchSkillAction", "单位释放技能", manual);
    Kind<Attack>("ManualUnitFocuseAttackAction", "开始攻击单位", manual);
    Kind<Wait>("ManualUnitWaitCommandAction", "等待下一条指令(仅队列中有效)", manual);
    // The queue is not a `ManualUnitAction` itself, so it can't be an entry of another queue.
    Kind<ManualUnitControlQueue>("ManualUnitControlQueue", "一系列动作", manual);
}

}  // namespace tarvex::zone::rules
