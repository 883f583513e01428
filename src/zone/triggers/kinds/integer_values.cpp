/*
 * Supplies the integers that triggers can compute or read from the zone. Each kind evaluates its
 * operands through the Context whenever it is asked and stores no result, so a value reflects the
 * zone at that moment. A missing unit, item template or region gives 0, which a trigger cannot
 * tell from a real zero. Simple readings have no struct of their own: they are registrations of
 * the shared OfZone and OfUnit patterns with a getter as template argument. Region counts share
 * one base that resolves the region first.
 */
#include <algorithm>

#include "core/util/formula_helper.h"
#include "core/util/numbers.h"
#include "zone/sim/scene/abstract_spawn_trigger.h"
#include "zone/triggers/kinds/common_values.h"

namespace tarvex::zone::rules {

namespace {

using UnitType = UnitInfo::UnitType;

// ---- Arithmetic

struct IntegerOP : IntegerValue {
    // Integer() without an argument is the literal 10, so a fresh IntegerOP reads 10 + 10.
    Ref<IntegerValue> Value1 = Integer();
    NumericOP OP = NumericOP::ADD;
    Ref<IntegerValue> Value2 = Integer();
    TARVEX_RULE_FIELDS(Value1, OP, Value2)

    int GetValue(Context& api) const override {
        // Evaluated in a statement of its own, because C++ leaves the order of function arguments
        // open. Both operands may draw from the zone's random generator, and the order of the
        // draws decides which operand gets which number.
        const int left = api.Eval(Value1);
        return FormulaHelper::Calculate(left, OP, api.Eval(Value2));
    }
};

// Precedes says which number wins. With 3 and 7, std::less<> gives 3; std::greater<> gives 7,
// since 7 then counts as coming before 3.
template <class Precedes>
struct Extreme : IntegerValue {
    Ref<IntegerValue> Value1 = Integer();
    Ref<IntegerValue> Value2 = Integer();
    TARVEX_RULE_FIELDS(Value1, Value2)

    int GetValue(Context& api) const override {
        const int left = api.Eval(Value1);
        // std::min returns a reference, possibly to the temporary second operand. Returning by int
        // copies the number while that temporary still exists; storing the reference would leave
        // it dangling.
        return std::min(left, api.Eval(Value2), Precedes());
    }
};

struct RandomInt : IntegerValue {
    Ref<IntegerValue> Min = Integer();
    Ref<IntegerValue> Max = Integer();
    TARVEX_RULE_FIELDS(Min, Max)

    int GetValue(Context& api) const override {
        // Max is evaluated before Min. If both are random, swapping these lines changes which of
        // them gets the first draw.
        const int max = api.Eval(Max);
        const int min = api.Eval(Min);
        // A foregone result makes no draw. A reversed range is the generator's error.
        const std::int64_t range = std::int64_t{max} - min;
        // Max is excluded, so 5 to 6 can only be 5, and 5 to 5 is also read as 5. The difference
        // is taken in 64 bits because two ints can lie further apart than an int can hold:
        // 2000000000 minus -2000000000 is 4000000000.
        return range == 0 || range == 1 ? min : api.ZoneAPI().RandomN().Next(min, max);
    }
};

struct ConvertFromReal : IntegerValue {
    Ref<RealValue> Value = Real();
    TARVEX_RULE_FIELDS(Value)

    int GetValue(Context& api) const override { return ToInt(api.Eval(Value)); }
};

// A text that TryParse rejects gives 0. A value without any text is passed on as an empty one.
struct ParseFromString : IntegerValue {
    Ref<StringValue> Value = Text("1");
    TARVEX_RULE_FIELDS(Value)

    int GetValue(Context& api) const override { return TryParse<int>(api.Eval(Value).value_or("")).value_or(0); }
};

/// A number that the editor offers as a choice among the `Template`s.
template <class Template>
struct TemplateID : IntegerValue {
    // Returned without a lookup, so an id that belongs to no template passes through as it is.
    int ID = 0;
    TARVEX_RULE_FIELDS_MARKED(IDOf<Template>(), ID)

    int GetValue(Context&) const override { return ID; }
};

// ---- The zone and its units

template <auto Count>
struct ForceTotal : IntegerValue {
    // Cut to its low byte by EvalForce, so 256 counts for force 0. Count must be a member function
    // of the zone that takes the force, which is why OfZone, whose getters take no argument, does
    // not fit.
    Ref<IntegerValue> SelectForce = Integer(0);
    TARVEX_RULE_FIELDS(SelectForce)

    int GetValue(Context& api) const override { return (api.ZoneAPI().*Count)(EvalForce(api, SelectForce)); }
};

// A free function, because the id lies one step away in Info() and no single member of the unit
// could be handed to OfUnit.
int TemplateIDOf(const InstanceUnit& unit) {
    return unit.Info()->TemplateID();
}

// Adapts a getter of UnitStatistic to the form that OfUnit calls, a function of the unit.
template <auto Read>
int Statistic(const InstanceUnit& unit) {
    return (unit.Statistic.*Read)();
}

// Has its own struct because the getter needs KillType as an argument, which OfUnit cannot pass.
struct UnitKillUnitCount : IntegerValue {
    UnitType KillType = UnitType::TYPE_MONSTER;
    Ref<UnitValue> Unit = NoUnit();
    TARVEX_RULE_FIELDS(KillType, Unit)

    int GetValue(Context& api) const override {
        const InstanceUnit* unit = api.Eval(Unit);
        return unit ? unit->Statistic.GetKillUnitCount(KillType) : 0;
    }
};

struct UnitInventoryItemCount : IntegerValue {
    Ref<UnitValue> Unit = NoUnit();
    Ref<ItemTemplateValue> Item = ItemTemplateValue::MakeDefault();
    TARVEX_RULE_FIELDS(Unit, Item)

    int GetValue(Context& api) const override {
        const InstanceUnit* unit = api.Eval(Unit);
        const Ref<ItemTemplate> item = api.Eval(Item);
        // Both operands must exist. The count goes by the template's ID, so the particular item
        // does not matter.
        return unit && item ? unit->GetItemCountInInventory(item->ID) : 0;
    }
};

// ---- Regions

/// 0 unless the flag is a region.
struct RegionCount : IntegerValue {
    Ref<FlagValue> Region = UnnamedRegion();
    TARVEX_RULE_FIELDS(Region)

    virtual int CountIn(const ZoneRegion& region, Context& api) const = 0;

    // Final, so that every CountIn gets a region that exists and need not check for null.
    int GetValue(Context& api) const final {
        const ZoneRegion* region = EvalRegion(api, Region);
        return region ? CountIn(*region, api) : 0;
    }
};

struct RegionUnitCount : RegionCount {
    int CountIn(const ZoneRegion& region, Context&) const override {
        return region.getObjectsCountInRegion<InstanceUnit>();
    }
};

struct RegionForceUnitCount : RegionCount {
    Ref<IntegerValue> Force = Integer(0);
    TARVEX_RULE_FIELDS(Region, Force)

    virtual bool Counts(const InstanceUnit&) const { return true; }

    // Final as well: a derived kind narrows the count through Counts and cannot lose the test of
    // the force.
    int CountIn(const ZoneRegion& region, Context& api) const final {
        // Read once before the scan, so that all units are compared with the same force, even if
        // the value is random.
        const std::uint8_t force = EvalForce(api, Force);
        return region.getObjectsCountInRegion<InstanceUnit>(
            [&](const InstanceUnit* unit) { return unit->Force() == force && Counts(*unit); });
    }
};

// Adds the unit type to the force test. Of 4 units of the force in the region, 3 of them players,
// it counts 3 with the default type.
struct RegionForceTypeUnitCount : RegionForceUnitCount {
    UnitType ObjType = UnitType::TYPE_PLAYER;
    TARVEX_RULE_FIELDS(Region, Force, ObjType)

    bool Counts(const InstanceUnit& unit) const override { return unit.Info()->UType == ObjType; }
};

/// `Condition` sees each unit as the iterating one, which is left empty afterwards.
struct RegionExpectUnitCount : RegionCount {
    Ref<BooleanValue> Condition = BlankAliveTest();
    TARVEX_RULE_FIELDS(Region, Condition)

    int CountIn(const ZoneRegion& region, Context& api) const override {
        // Outside an event the result is 0, and neither the region's units nor the condition are
        // looked at.
        if (!RuntimeOf(api)) return 0;
        int count = 0;
        for (InstanceUnit* unit : region.getObjectsInRegion<InstanceUnit>()) {
            // Takes over the slot that unit loops use. Inside a step of such a loop, the loop's
            // own unit is gone after this count until the next step sets it. An empty region
            // leaves the slot untouched.
            api.IteratingUnit = unit;
            if (api.Eval(Condition)) ++count;
            api.IteratingUnit = nullptr;
        }
        return count;
    }
};

// Counter is the getter that is summed over the region's spawners, so the kinds of this struct
// differ in nothing else.
template <auto Counter>
struct SpawnerTotal : RegionCount {
    int CountIn(const ZoneRegion& region, Context& api) const override {
        if (!RuntimeOf(api)) return 0;
        int total = 0;
        // Two spawners with counts of 3 and 4 give 7, and a region without spawners gives 0.
        for (const auto& spawner : region.GetSpawnTriggers()) total += std::invoke(Counter, *spawner);
        return total;
    }
};

void DescribeArithmetic() {
    Kind<Literal<int>>("IntegerValue+VALUE", "值", "", "{0}");
    Kind<IntegerOP>("IntegerValue+IntegerOP", "整形计算", "数学", "({0}) {1} ({2})");
    Kind<Extreme<std::less<>>>("IntegerValue+MinFunction", "函数-返回最小值", "数学", "取{0}和{1}最小值");
    Kind<Extreme<std::greater<>>>("IntegerValue+MaxFunction", "函数-返回最大值", "数学", "取{0}和{1}最大值");
    Kind<RandomInt>("IntegerValue+RandomInt", "随机整形", "数学", "{0}~{1}(不包括)随机数");
    Kind<ConvertFromReal>("IntegerValue+ConvertFromReal", "从小数转换", "转换", "从{0}转换");
    Kind<ParseFromString>("IntegerValue+ParseFromString", "从字符串转换", "转换", "从{0}转换");
    // Reads the slot that CountedLoop fills. Between steps and after the loop it is 0, the same as
    // a real index of 0.
    Kind<OfContext<int, &Context::IteratingInt32>>("IntegerValue+PickingIteratorInt32", "迭代中的整形", "循环迭代",
                                                   "迭代中的整形");
    // This and the next two are fixed ids chosen in the editor. The similar
    // "IntegerValue+UnitTemplateID" below reads the id from a unit, and only the prefix keeps the
    // names apart.
    Kind<TemplateID<UnitInfo>>("UnitTemplateID", "单位模板", "模板ID", "单位模板:{0}");
    Kind<TemplateID<ItemTemplate>>("ItemTemplateID", "物品模板", "模板ID", "物品模板:{0}");
    Kind<TemplateID<BuffTemplate>>("BuffTemplateID", "BUFF模板", "模板ID", "BUFF模板:{0}");
}

void DescribeZoneTotals() {
    using Z = EditorScene;
    Kind<OfZone<int, &Z::PassTimeSEC>>("IntegerValue+TotalTimeSEC", "游戏运行时间(秒)", "场景", "游戏运行时间(秒)");
    Kind<OfZone<int, &Z::GetAllUnitsCount>>("IntegerValue+ZoneTotalUnitCount", "场景内所有单位数量", "场景",
                                            "场景内所有单位数量");
    Kind<ForceTotal<&Z::GetTotalForceDead>>("IntegerValue+TotalForceDeadCount", "阵营总共死亡数量", "场景",
                                            "{0}阵营总共死亡数量");
    Kind<ForceTotal<&Z::GetForceUnitsCount>>("IntegerValue+ZoneTotalForceUnitCount", "场景内某阵营单位数量", "场景",
                                             "场景内阵营{0}单位数量");
}

void DescribeUnitNumbers() {
    using U = InstanceUnit;
    const char* property = "单位 - 属性";
    // Registers two kinds at once. The category passed here applies to the unit's kind; the zone's
    // kind has a fixed one.
    AttributeKinds<int>("IntegerValue+ZoneIntegerAttribute", "IntegerValue+UnitIntegerAttribute", property);
    Kind<OfUnit<int, &TemplateIDOf>>("IntegerValue+UnitTemplateID", "单位模板ID", property, "单位({0})模板ID");
    // A getter used this way must not be overloaded, since the template argument has to name
    // exactly one function.
    Kind<OfUnit<int, &U::CurrentHP>>("IntegerValue+UnitHP", "单位血量", property, "单位({0}).HP");
    Kind<OfUnit<int, &U::MaxHP>>("IntegerValue+UnitMaxHP", "单位最大血量", property, "单位({0}).MaxHP");
    Kind<OfUnit<int, &U::Level>>("IntegerValue+UnitLevel", "单位等级", property, "单位({0}).Level");
    Kind<OfUnit<int, &U::Force>>("IntegerValue+UnitForce", "单位阵营", property, "单位({0}).阵营");
    Kind<UnitInventoryItemCount>("IntegerValue+UnitInventoryItemCount", "单位拥有道具数量", property,
                                 "单位({0})拥有道具{1}数量");

    using S = UnitStatistic;
    const char* statistic = "单位 - 统计";
    Kind<OfUnit<int, &Statistic<&S::TotalTakeMoney>>>("IntegerValue+UnitTotalTakeMoney", "单位-总共获取金币数量",
                                                      statistic, "({0})总共获取金币数量");
    Kind<OfUnit<int, &Statistic<&S::DeadCount>>>("IntegerValue+UnitDeadCount", "单位-死亡次数", statistic,
                                                 "({0})死亡次数");
    Kind<OfUnit<int, &Statistic<&S::KillPlayerCount>>>("IntegerValue+UnitKillPlayerCount", "单位-总共杀死玩家数量",
                                                       statistic, "{0}总共杀死玩家数量");
    Kind<UnitKillUnitCount>("IntegerValue+UnitKillUnitCount", "单位-总共杀死怪物数量", statistic,
                            "({1})总共杀死怪物数量");
}

void DescribeRegionCounts() {
    Kind<RegionUnitCount>("IntegerValue+RegionUnitCount", "区域内单位数量", "区域", "区域({0})内单位数量");
    Kind<RegionForceUnitCount>("IntegerValue+RegionForceUnitCount", "区域内指定阵营单位数量", "区域",
                               "区域({0})内阵营{1}的单位数量");
    Kind<RegionForceTypeUnitCount>("IntegerValue+RegionForceTypeUnitCount", "区域内指定阵营和类型单位数量", "区域",
                                   "区域({0})内阵营{1}的类型为{2}单位数量");
    Kind<RegionExpectUnitCount>("IntegerValue+RegionExpectUnitCount", "遍历区域内满足条件单位数量", "区域",
                                "遍历区域({0})内满足({1})的单位数量");

    using S = AbstractSpawnTrigger;
    const char* spawner = "区域 - 刷新点";
    // Another spawner figure needs only one more registration with its getter; the summing stays
    // in SpawnerTotal.
    Kind<SpawnerTotal<&S::AliveCount>>("SpawnTriggerAliveCount", "刷新点 - 当前存活单位数量", spawner,
                                       "刷新点[{0}]当前怪物存活数量");
    Kind<SpawnerTotal<&S::LimitedAliveCount>>("SpawnTriggerLimitedAliveCount", "刷新点 - 存活数量上限(不死完不刷新)",
                                              spawner, "刷新点[{0}]存活数量上限");
    Kind<SpawnerTotal<&S::LimitedSpawnCount>>("SpawnTriggerLimitedSpawnCount", "刷新点 - 总共生成单位上限", spawner,
                                              "刷新点[{0}]总共生成单位上限");
    Kind<SpawnerTotal<&S::OnceSpawnCount>>("SpawnTriggerOnceSpawnCount", "刷新点 - 单次生成单位数量", spawner,
                                           "刷新点[{0}]单次生成单位数量");
    Kind<SpawnerTotal<&S::TotalSpawnCount>>("SpawnTriggerTotalSpawnCount", "刷新点 - 总共生成单位数量", spawner,
                                            "刷新点[{0}]当前怪物存活数量");
}

}  // namespace

void DescribeIntegerValues() {
    DescribeArithmetic();
    DescribeZoneTotals();
    DescribeUnitNumbers();
    DescribeRegionCounts();
}

}  // namespace tarvex::zone::rules
