/*
 * Makes scene events start when something happens in the zone. Listen subscribes a handler to a
 * hook of the zone, a unit, a flag, a region or another event, or asks the runtime for a timer.
 * When a hook is raised, FireOn first writes its arguments into the context and then fires the
 * event, so that the rest of the event can read what caused it. Units, flags, regions and other
 * events are looked up once, inside Listen, and so must exist by then. DescribeTriggers registers
 * the kinds, and DefaultTrigger supplies one ready-made.
 */
#include "zone/sim/attack_source.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/kinds/instance_player.h"
#include "zone/sim/unit/buff_state.h"
#include "zone/triggers/kinds/common_values.h"

namespace tarvex::zone::rules {

namespace {

/// Writes the arguments of a hook into the context, each by its type.
class CauseWriter {
public:
    // One writer serves one raising of a hook: hasUnit_ starts as false and must not be carried
    // over to the next.
    explicit CauseWriter(Context& api) : api_(api) {}

    // The type of each argument picks the branch at compile time. An argument that matches no
    // branch, such as the zone itself, is passed over. The writer only sets fields and clears
    // none.
    template <class Argument>
    void operator()(Argument& argument) {
        using T = std::remove_const_t<Argument>;
        // Takes derived classes too, so a player or a guard counts as a unit. With units A and B,
        // exchange returns false for A, which is stored, and true for B, which is skipped.
        if constexpr (std::derived_from<T, InstanceUnit>) {
            // A second unit is the killer or the target.
            if (!std::exchange(hasUnit_, true)) api_.TriggingUnit = &argument;
        } else if constexpr (std::derived_from<T, InstanceFlag>) {
            api_.TriggingFlag = &argument;
        } else if constexpr (std::same_as<T, InstanceItem>) {
            // An item lying in the scene supplies both itself and its template, so values that ask
            // for either one work.
            api_.TriggingItem = &argument;
            api_.TriggingItemTemplate = argument.Info();
        } else if constexpr (std::same_as<T, Ref<ItemTemplate>>) {
            // Here there is a template but no item in the scene, so TriggingItem is left as it
            // was.
            api_.TriggingItemTemplate = argument;
        } else if constexpr (std::same_as<T, BuffState>) {
            api_.TriggingBuffTemplate = argument.Data();
        } else if constexpr (std::same_as<T, std::string>) {
            // Any string in a hook is taken for a quest ID. A hook with a string of another
            // meaning would need its own handling.
            api_.TriggingQuestID = argument;
        }
    }

private:
    Context& api_;
    bool hasUnit_ = false;
};

// The parameter types are deduced from the hook, so one function serves hooks of any signature.
template <class... Args>
void FireOn(Multicast<Args...>& hook, Runtime& api) {
    // The handler holds the runtime by reference, so the runtime must outlive every call that the
    // hook can still make.
    hook.Add([&api](Args... args) {
        // The fold over the comma runs from left to right, which is what makes the first unit in
        // the signature the one that is stored. Firing comes last, once the whole cause is in
        // place.
        CauseWriter write(api);
        (write(args), ...);
        api.Fire();
    });
}

template <auto Hook>
struct ZoneTrigger : AbstractTrigger {
    void Listen(Runtime& api) const override { FireOn(api.ZoneAPI().*Hook, api); }
};
using SceneInitialized = ZoneTrigger<&InstanceZone::OnInit>;

// The subject of these three is fixed when the scene starts. One that is not there by then never fires.

template <auto Hook>
struct UnitTrigger : AbstractTrigger {
    // Evaluated a single time, in Listen. If the value would later point to another unit, the
    // handler still sits on the first one.
    Ref<UnitValue> Unit = NoUnit();
    TARVEX_RULE_FIELDS(Unit)

    void Listen(Runtime& api) const override {
        if (InstanceUnit* unit = api.Eval(Unit)) FireOn(unit->*Hook, api);
    }
};

template <auto Hook>
struct FlagTrigger : AbstractTrigger {
    Ref<FlagValue> Flag = NoFlag();
    TARVEX_RULE_FIELDS(Flag)

    void Listen(Runtime& api) const override {
        if (InstanceFlag* flag = api.Eval(Flag)) FireOn(flag->*Hook, api);
    }
};

template <auto Hook>
struct RegionTrigger : AbstractTrigger {
    Ref<EditorRegion> Region = UnnamedRegion();
    TARVEX_RULE_FIELDS(Region)

    void Listen(Runtime& api) const override {
        // A region is found through EvalRegion, because the field holds the editor's description
        // and the hook belongs to the region in the zone.
        if (ZoneRegion* region = EvalRegion(api, Region)) FireOn(region->*Hook, api);
    }
};

/// Each timer trigger comes twice: with numbers in its fields, and with values that are worked out at the start.
struct Numbers {
    static float Of(float seconds) { return seconds; }
    static int Of(int count) { return count; }
    static auto Read(Context&, auto number) { return number; }
};

// Same interface as Numbers, but the fields are values, so Read has to evaluate them. This happens
// once, in Listen: a later change of the value doesn't alter a timer that is already set.
struct Values {
    static Ref<RealValue> Of(float seconds) { return Real(seconds); }
    static Ref<IntegerValue> Of(int count) { return Integer(count); }
    static auto Read(Context& api, const auto& value) { return api.Eval(value); }
};

// Float for Numbers and Ref<RealValue> for Values. The float argument matters, since an int would
// choose the overload for counts.
template <class Form>
using Seconds = decltype(Form::Of(0.f));
constexpr float kDefaultSeconds = 5;

template <class Form>
struct TimeElapsed : AbstractTrigger {
    Seconds<Form> TimeSEC = Form::Of(kDefaultSeconds);
    TARVEX_RULE_FIELDS(TimeSEC)

    void Listen(Runtime& api) const override { api.listenTimeDelaySEC(Form::Read(api, TimeSEC)); }
};

template <class Form>
struct TimePeriodic : AbstractTrigger {
    Seconds<Form> EveryTimeSEC = Form::Of(kDefaultSeconds);
    TARVEX_RULE_FIELDS(EveryTimeSEC)

    void Listen(Runtime& api) const override { api.listenTimePeriodicSEC(Form::Read(api, EveryTimeSEC)); }
};

template <class Form>
struct TimeTask : AbstractTrigger {
    // The numeric form starts with no delay, the valued form with 5 seconds. Both arms of the
    // choice become float, so the overload for seconds is used.
    Seconds<Form> DelayTimeSEC = Form::Of(std::same_as<Form, Values> ? kDefaultSeconds : 0);
    Seconds<Form> EveryTimeSEC = Form::Of(kDefaultSeconds);
    decltype(Form::Of(0)) RepeatCount = Form::Of(0);
    TARVEX_RULE_FIELDS(DelayTimeSEC, EveryTimeSEC, RepeatCount)

    void Listen(Runtime& api) const override {
        // The runtime takes the period before the delay, while the fields list the delay first.
        // Keep both orders: the text of the kind relies on the one, the call on the other.
        const float every = Form::Read(api, EveryTimeSEC);
        const float delay = Form::Read(api, DelayTimeSEC);
        api.listenTimeTaskSEC(every, delay, Form::Read(api, RepeatCount));
    }
};

template <auto Hook>
struct ChainTrigger : AbstractTrigger {
    std::string EventName;
    TARVEX_RULE_FIELDS_MARKED(marks::SceneEventID{}, EventName)

    void Listen(Runtime& api) const override {
        // An unknown name leaves this trigger without a subscription. The handler passes the other
        // event's runtime to BeginInvoke instead of calling Fire, since the cause is that event
        // and not a list of arguments.
        if (Runtime* event = api.ZoneAPI().GetEditEvent(EventName)) {
            (event->*Hook).Add([&api](Runtime& other) { api.BeginInvoke(other); });
        }
    }
};

/// `Condition` decides whether the item may be picked up, even while the event is inactive.
struct TryUnitPickItem : AbstractTrigger {
    // Unlike the subjects above, this is evaluated at every attempt, so it may point to an item
    // that appears long after the start.
    Ref<ItemValue> Item = NoItem();
    Ref<BooleanValue> Condition = BlankComparison();
    TARVEX_RULE_FIELDS(Item, Condition)

    void Listen(Runtime& api) const override {
        // A script may take this rule out of the event later on.
        api.ZoneAPI().OnTryPickItem.Add(
            [self = RefTo(this), &api](InstanceZone&, InstanceUnit& unit, InstanceItem& item, bool& allow) {
                api.Contain([&] { allow = self->Allows(api, unit, item); });
            });
    }

    bool Allows(Runtime& api, InstanceUnit& unit, InstanceItem& item) const {
        // Other items are let through without firing. A value that yields null matches nothing,
        // because the address of item is never null.
        if (api.Eval(Item) != &item) return true;
        // The cause is written before both steps below, so that the actions and Condition can
        // refer to this unit and this item. The answer comes from Condition alone, whatever Fire
        // does.
        api.TriggingUnit = &unit;
        api.TriggingItem = &item;
        api.Fire();
        return api.Eval(Condition);
    }
};

// Builds the text by putting 当 before the title: 某个单位死亡 becomes 当某个单位死亡. The quest hooks pass a
// category of their own.
template <auto Hook>
void ZoneKind(const char* name, const char* title, const char* category = "单位") {
    Kind<ZoneTrigger<Hook>>(name, title, category, std::string("当") + title);
}

void DescribeZoneTriggers() {
    using Z = InstanceZone;
    Kind<SceneInitialized>("SceneInitialized", "场景初始化", "场景", "当场景初始化时");
    ZoneKind<&Z::OnUnitAdded>("GenericUnitAdded", "某个单位进入场景");
    ZoneKind<&Z::OnUnitRemoved>("GenericUnitRemoved", "某个单位离开场景（被删除）");
    ZoneKind<&Z::OnUnitActivated>("GenericUnitActivated", "某个单位被激活");
    ZoneKind<&Z::OnUnitDamage>("GenericUnitDamaged", "某个单位受到伤害");
    ZoneKind<&Z::OnUnitDead>("GenericUnitDead", "某个单位死亡");
    ZoneKind<&Z::OnUnitRebirth>("GenericUnitRebirth", "某个单位复活");
    ZoneKind<&Z::OnUnitGotBuff>("GenericUnitGotBuff", "某个单位中了Buff");
    ZoneKind<&Z::OnUnitGotInstanceItem>("GenericUnitGotInstanceItem", "某个单位检取场景物品");
    ZoneKind<&Z::OnUnitGotInventoryItem>("GenericUnitGotItem", "某个单位获取物品到背包");
    ZoneKind<&Z::OnUnitLostInventoryItem>("GenericUnitLostItem", "某个单位失去物品从背包");
    ZoneKind<&Z::OnUnitUseItem>("GenericUnitUseItem", "某个单位使用物品");
    ZoneKind<&Z::OnQuestAccepted>("OnQuestAccepted", "某个单位任务已接受", "任务");
    ZoneKind<&Z::OnQuestCommitted>("OnQuestCommitted", "某个单位任务已完成", "任务");
    ZoneKind<&Z::OnQuestDropped>("OnQuestDropped", "某个单位任务已放弃", "任务");
    Kind<TryUnitPickItem>("TryUnitPickItem", "某个单位开始检取特定道具", "道具", "当单位开始检取{0}");
}

// One phrase gives both strings: 死亡 yields the title 特定单位死亡 and the text 当({0})死亡, where {0} is
// the unit. The title is a temporary, so its pointer holds only until this statement ends.
template <auto Hook>
void UnitKind(const char* name, const std::string& happening) {
    Kind<UnitTrigger<Hook>>(name, ("特定单位" + happening).c_str(), "单位", "当({0})" + happening);
}

void DescribeUnitTriggers() {
    using U = InstanceUnit;
    UnitKind<&U::OnActivated>("SpecifyUnitActivated", "被激活");
    UnitKind<&U::OnAttack>("SpecifyUnitAttack", "攻击目标");
    UnitKind<&U::OnDamage>("SpecifyUnitDamaged", "受到伤害");
    UnitKind<&U::OnDead>("SpecifyUnitDead", "死亡");
    UnitKind<&U::OnRebirth>("SpecifyUnitRebirth", "复活");
    UnitKind<&U::OnGotBuff>("SpecifyUnitGotBuff", "中了BUFF");
    UnitKind<&U::OnGotInstanceItem>("SpecifyUnitGotInstanceItem", "检取场景物品");
    UnitKind<&U::OnGotInventoryItem>("SpecifyUnitGotItem", "获取物品到背包");
    UnitKind<&U::OnLostInventoryItem>("SpecifyUnitLostItem", "失去物品从背包");
    UnitKind<&U::OnUseItem>("SpecifyUnitUseItem", "使用物品");
}

void DescribeFlagTriggers() {
    using F = InstanceFlag;
    using R = ZoneRegion;
    Kind<FlagTrigger<&F::OnFlagEnabled>>("FlagOpenedTrigger", "Flag开启(包括空气墙)", "Flag", "当({0})开启时");
    Kind<FlagTrigger<&F::OnFlagDisabled>>("FlagClosedTrigger", "Flag关闭(包括空气墙)", "Flag", "当({0})关闭时");
    Kind<RegionTrigger<&R::OnUnitEnter>>("UnitEnterRegion", "单位进入区域", "区域", "当单位进入({0})");
    Kind<RegionTrigger<&R::OnUnitLeave>>("UnitLeaveRegion", "单位离开区域", "区域", "当单位离开({0})");
    Kind<RegionTrigger<&R::OnSpawnOver>>("SpawnUnitRegionIsDone", "区域刷新单位结束", "区域 - 刷新点",
                                         "当({0})刷新单位结束");
}

void DescribeTimeTriggers() {
    // Each text serves both forms of its timer, as they list the same fields in the same order. In
    // the last one {0} is the delay, {1} the period and {2} the count.
    const char* elapsed = "当时间逝去{0}秒";
    const char* periodic = "每隔{0}秒";
    const char* task = "延时{0}秒，每隔{1}秒，执行{2}次";
    Kind<TimeElapsed<Numbers>>("TimeElapsed", "时间逝去", "时间", elapsed);
    Kind<TimePeriodic<Numbers>>("TimePeriodic", "时间间隔", "时间", periodic);
    Kind<TimeTask<Numbers>>("TimeTask", "时间间隔按次数", "时间", task);
    Kind<TimeElapsed<Values>>("ValuedTimeElapsed", "（变量）时间逝去", "时间", elapsed);
    Kind<TimePeriodic<Values>>("ValuedTimePeriodic", "（变量）时间间隔", "时间", periodic);
    Kind<TimeTask<Values>>("ValuedTimeTask", "（变量）时间间隔按次数", "时间", task);
}

}  // namespace

void DescribeTriggers() {
    DescribeZoneTriggers();
    DescribeUnitTriggers();
    DescribeFlagTriggers();
    DescribeTimeTriggers();
    // These two hooks belong to the runtime of the watched event, so {0} is the name of that
    // event.
    Kind<ChainTrigger<&Runtime::OnActionBegin>>("EventBeginInvoke", "触发器将执行", "触发器事件", "{0}将执行");
    Kind<ChainTrigger<&Runtime::OnActionEnd>>("EventEndInvoke", "触发器已执行", "触发器事件", "{0}已执行");
}

}  // namespace tarvex::zone::rules

namespace tarvex::zone {

// Lives here because SceneInitialized is in an unnamed namespace and can't be named from
// elsewhere. Each call makes a new trigger.
Ref<AbstractTrigger> DefaultTrigger() {
    return MakeRef<rules::SceneInitialized>();
}

}  // namespace tarvex::zone
