/*
 * Supplies the values that yield a unit, an item, a flag, a position or a template. Many are just
 * a reader of the trigger's context or of the zone, wrapped by `OfContext` or `OfZone` and given a
 * name; the structs here cover lookups by name or number, random choice and geometry. A missing
 * object travels as null: a value built on another one passes the null on instead of failing.
 * Positions are handed out as shared, changeable points, which matters wherever one position is
 * built on another.
 */
#include "core/util/cmath.h"
#include "zone/model/geometry/math_vector.h"
#include "zone/model/named_template.h"
#include "zone/sim/instance_item.h"
#include "zone/triggers/kinds/common_values.h"

namespace tarvex::zone::rules {

namespace {

using Z = InstanceZone;

// ---- Units and items

template <class T, auto Find>
struct Named : AbstractValue<T*> {
    // A rule rather than a fixed string, so the name can be computed and is evaluated afresh on
    // each read. A missing text counts as an empty one, and both give null without a search.
    Ref<StringValue> Name = Text();
    TARVEX_RULE_FIELDS(Name)

    T* GetValue(Context& api) const override {
        const std::string name = api.Eval(Name).value_or("");
        return name.empty() ? nullptr : (api.ZoneAPI().*Find)(name);
    }
};

// Here the name is fixed in the scene and is looked up with `GetEditUnit`, not with the
// `getUnitByName` that serves `Named`.
struct EditorUnit : UnitValue {
    std::string EditorName;
    TARVEX_RULE_FIELDS(EditorName)

    InstanceUnit* GetValue(Context& api) const override {
        return EditorName.empty() ? nullptr : api.ZoneAPI().GetEditUnit(EditorName);
    }
};

using IteratingUnit = OfContext<InstanceUnit*, &Context::IteratingUnit>;
/// The name that older scenes have for it.
struct PickedUnit : IteratingUnit {};

// A free function, so that `OfZone` can take its address. The filter turns no unit away.
InstanceUnit* RandomUnit(InstanceZone& zone) {
    return zone.selectRandomObj<InstanceUnit>([](const InstanceUnit*) { return true; });
}

struct RandomForceUnit : UnitValue {
    Ref<IntegerValue> Force = Integer(0);
    TARVEX_RULE_FIELDS(Force)

    InstanceUnit* GetValue(Context& api) const override {
        // Unlike everywhere else, the whole number counts: no unit has the force 256.
        const int force = api.Eval(Force);
        // `force` is evaluated once, before the search. Inside the filter, a random value would be
        // drawn again for every unit tested. It also stays an `int`: narrowed to a byte, 256 would
        // become 0 and pick units of force 0.
        return api.ZoneAPI().selectRandomObj<InstanceUnit>(
            [&](const InstanceUnit* unit) { return unit->Force() == force; });
    }
};

// ---- Positions

RulePoint PositionOf(const InstanceUnit& unit) {
    // Makes a new point from the unit's position. `OffsetPoint` changes the point it receives, and
    // thanks to the copy it can't shift the unit.
    return MakeRef<Vector2>(unit.Pos());
}

// The flag's position is copied into a new point, for the same reason as in `PositionOf`. Without
// a flag there is no position.
struct CenterOfFlag : PositionValue {
    Ref<FlagValue> Flag = MakeRef<EditorPoint>();
    TARVEX_RULE_FIELDS(Flag)

    RulePoint GetValue(Context& api) const override {
        const InstanceFlag* flag = api.Eval(Flag);
        return flag ? MakeRef<Vector2>(flag->Pos()) : nullptr;
    }
};

// Each evaluation asks for a new point, so two reads in one trigger can differ. The zone's
// generator is used only when there is a flag; a missing one leaves the random sequence as it was.
struct RandomPointInFlag : PositionValue {
    Ref<FlagValue> Flag = UnnamedRegion();
    TARVEX_RULE_FIELDS(Flag)

    RulePoint GetValue(Context& api) const override {
        const InstanceFlag* flag = api.Eval(Flag);
        return flag ? MakeRef<Vector2>(flag->getRandomPos(api.ZoneAPI().RandomN())) : nullptr;
    }
};

/// Moves the source's own point, so a variable that is read through it moves on every evaluation.
struct OffsetPoint : PositionValue {
    // Evaluated once per read. If it is an `OffsetPoint` too, the inner shift is applied first and
    // the outer one then works on the same point.
    Ref<PositionValue> SrcPosition = Origin();

    // Changes `point` in place. It is called only when the source gave a point, so implementations
    // need no null test.
    virtual void Move(Vector2& point) const = 0;

    // Returns the very point that the source gave, not a copy. If a variable holds (1, 2) and
    // `OffsetX` is 3, the first read gives (4, 2) and leaves that in the variable; the second
    // gives (7, 2).
    RulePoint GetValue(Context& api) const final {
        RulePoint point = api.Eval(SrcPosition);
        if (point) Move(*point);
        return point;
    }
};

// The offsets are plain numbers stored in the scene, not rules, so they are the same on every
// read. An offset of (10, 5) takes (1, 1) to (11, 6).
struct PointWithOffset : OffsetPoint {
    float OffsetX = 0;
    float OffsetY = 0;
    TARVEX_RULE_FIELDS(SrcPosition, OffsetX, OffsetY)

    void Move(Vector2& point) const override { point = point + Vector2(OffsetX, OffsetY); }
};

// Scenes store the angle in degrees while `movePolar` is given radians, hence the conversion: 90
// goes in as about 1.5708. With the defaults, the point moves by 1 at angle 0.
struct PointWithPolarOffset : OffsetPoint {
    float Radius = 1;
    float Angle = 0;  // degrees
    TARVEX_RULE_FIELDS(SrcPosition, Radius, Angle)

    void Move(Vector2& point) const override { MathVector::movePolar(point, CMath::DegreesToRadians(Angle), Radius); }
};

// ---- Templates

template <auto LastItem>
Ref<ItemTemplate> TemplateOf(const InstanceZone& zone) {
    // Turns a getter for an item into one for its template, in the form that `OfZone` accepts.
    // Null as long as the zone has no such item.
    const InstanceItem* item = (zone.*LastItem)();
    return item ? item->Info() : nullptr;
}

// The scene stores only the number; the template is looked up on each evaluation.
struct BuffTemplateByID : BuffTemplateValue {
    int BuffTemplateID = 0;
    TARVEX_RULE_FIELDS_MARKED(IDOf<BuffTemplate>(), BuffTemplateID)

    Ref<BuffTemplate> GetValue(Context& api) const override {
        return NamedTemplate<BuffTemplate>(api.Templates(), BuffTemplateID, "A scene rule");
    }
};

// Adds the category to the title but not to the pattern. The joined title is a temporary that
// lives until this call ends, so the registration must have copied it by then.
template <auto Read>
void LastUnitKind(const char* name, const std::string& text) {
    Kind<OfZone<InstanceUnit*, Read>>(name, ("功能 - " + text).c_str(), "功能", text);
}

// `OfContext` kinds read what the running trigger was given, while `OfZone` kinds ask the zone at
// the moment of evaluation. A later event can therefore change a "last" unit, even between two
// actions of one trigger.
void DescribeUnits() {
    using T = InstanceUnit*;
    Kind<Nothing<T>>("UnitValue+NA", "值 - 没有单位", "值", "没有单位");
    // `PickedUnit` is a type of its own, so that the old name and the current one each have a
    // registration while sharing one reader.
    Kind<PickedUnit>("UnitValue+PickedUnit", "（废弃）遍历迭代中的 - 单位", "（废弃）", "遍历迭代中的单位");
    Kind<IteratingUnit>("UnitValue+PickingIteratingUnit", "遍历迭代中的 - 单位", "循环迭代", "遍历迭代中的单位");
    Kind<EditorUnit>("UnitValue+Editor", "编辑器 - 单位", "编辑器", "单位:{0}");
    Kind<OfContext<T, &Context::TriggingUnit>>("UnitValue+Trigging", "功能 - 触发的单位", "功能", "触发的单位");
    LastUnitKind<&Z::LastAddedUnit>("UnitValue+LastAdded", "最后添加的单位");
    LastUnitKind<&Z::LastActivatedUnit>("UnitValue+LastActivated", "最后激活的单位");
    LastUnitKind<&Z::LastRebirthUnit>("UnitValue+LastRebirth", "最后复活的单位");
    LastUnitKind<&Z::LastAttackUnit>("UnitValue+LastAttack", "最后发动攻击的单位");
    LastUnitKind<&Z::LastHittedUnit>("UnitValue+LastHitted", "最后被打的单位");
    LastUnitKind<&Z::LastKilledUnit>("UnitValue+LastKilled", "最后被杀死的单位");
    LastUnitKind<&Z::LastRemovedUnit>("UnitValue+LastRemoved", "最后被移除的单位");
    // Written out because its title lacks the prefix that `LastUnitKind` would add.
    Kind<OfZone<T, &Z::LastPickingItemUnit>>("UnitValue+LastPickingItemUnit", "检取物品中的单位", "功能",
                                             "检取物品中的单位");
    Kind<OfZone<T, &RandomUnit>>("UnitValue+RandomUnit", "场景 - 随机单位", "场景", "随机单位");
    Kind<RandomForceUnit>("UnitValue+RandomForceUnit", "场景 - 随机阵营单位", "场景", "阵营{0}随机单位");
    Kind<Named<InstanceUnit, &Z::getUnitByName>>("UnitValue+NamedUnit", "指定名字的单位", "功能",
                                                 "名字为\"{0}\"的单位");
}

void DescribeItems() {
    using T = InstanceItem*;
    Kind<Nothing<T>>("ItemValue+NA", "值 - 没有场景物品", "值", "没有物品");
    Kind<OfContext<T, &Context::TriggingItem>>("ItemValue+Trigging", "功能 - 触发的场景物品", "功能", "触发的场景物品");
    Kind<OfZone<T, &Z::LastCreatedInstanceItem>>("ItemValue+LastCreated", "功能 - 最后产生的场景物品", "功能",
                                                 "最后产生的物品");
    Kind<OfZone<T, &Z::LastUnitGotInstanceItem>>("ItemValue+LastGotInstance", "单位最后从场景检取的场景物品", "功能",
                                                 "单位最后从场景检取物品");
    Kind<OfZone<T, &Z::LastPickingItem>>("ItemValue+LastPickingInstance", "检取中的场景物品", "功能",
                                         "检取中的场景物品");
    Kind<Named<InstanceItem, &Z::getItemByName>>("ItemValue+NamedItem", "指定名字的场景物品", "功能",
                                                 "名字为\"{0}\"的场景物品");
    Kind<OfContext<T, &Context::IteratingItem>>("ItemValue+PickingIteratingItem", "遍历迭代中的场景物品", "循环迭代",
                                                "遍历迭代中的场景物品");
}

void DescribeFlags() {
    using T = InstanceFlag*;
    Kind<Nothing<T>>("FlagValue+NA", "值 - 没有Flag", "值", "没有Flag");
    Kind<EditorRegion>("FlagValue+EditorRegion", "编辑器 - 区域", "编辑器", "区域:{0}");
    Kind<EditorPoint>("FlagValue+EditorPoint", "编辑器 - 路点", "编辑器", "路点:{0}");
    Kind<EditorFlag<ZoneDecoration>>("FlagValue+EditorDecoration", "编辑器 - 装饰物", "编辑器", "装饰物:{0}");
    Kind<OfContext<T, &Context::TriggingRegion>>("FlagValue+TriggingRegion", "功能 - 触发的区域", "功能", "触发的区域");
    Kind<OfContext<T, &Context::TriggingDecoration>>("FlagValue+TriggingDecoration", "功能 - 触发的装饰物", "功能",
                                                     "触发的装饰物");
}

void DescribePositions() {
    Kind<PointLiteral>("PositionValue+VALUE", "值", "", "坐标({0},{1})");
    Kind<OfUnit<RulePoint, &PositionOf>>("PositionValue+PositionOfUnit", "单位坐标", "功能", "({0})坐标");
    Kind<CenterOfFlag>("PositionValue+CenterOfFlag", "Flag坐标", "功能", "({0})坐标");
    Kind<RandomPointInFlag>("PositionValue+RandomPointInFlag", "Flag内随机点", "功能", "({0})内随机点");
    Kind<PointWithOffset>("PositionValue+PointWithOffset", "相对坐标", "功能", "相对于({0})位置偏移({1}{2})");
    // The placeholders count the fields in the order of the field list: {0} is `SrcPosition`, {1}
    // `Radius`, {2} `Angle`. Reordering that list would change this sentence too.
    Kind<PointWithPolarOffset>("PositionValue+PointWithPolarOffset", "相对极坐标", "功能",
                               "相对于({0})位置偏移(半径:{1} 角度:{2})");
}

// Unlike `LastUnitKind`, it uses the same text for title and pattern.
template <auto Read>
void LastTemplateKind(const char* name, const char* text) {
    Kind<OfZone<Ref<ItemTemplate>, Read>>(name, text, "功能", text);
}

void DescribeTemplates() {
    Kind<ItemTemplateByID>("ItemTemplateValue+Template", "物品模板", "编辑器", "物品模板:{0}");
    Kind<OfContext<Ref<ItemTemplate>, &Context::TriggingItemTemplate>>("ItemTemplateValue+Trigging", "触发的物品模板",
                                                                       "功能", "触发的物品模板");
    // The zone remembers an item here, so `TemplateOf` takes the step to its template.
    // `LastUnitUseItem` and `LastUnitGotInventoryItem` below already give a template and are
    // passed directly.
    LastTemplateKind<&TemplateOf<&Z::LastCreatedInstanceItem>>("ItemTemplateValue+LastCreatedItem",
                                                               "最后创建的物品模板");
    LastTemplateKind<&Z::LastUnitUseItem>("ItemTemplateValue+LastUsedItem", "最后使用的物品模板");
    LastTemplateKind<&Z::LastUnitGotInventoryItem>("ItemTemplateValue+LastGotInventoryItem",
                                                   "单位最后进入背包的物品模板");
    LastTemplateKind<&TemplateOf<&Z::LastUnitGotInstanceItem>>("ItemTemplateValue+LastGotInstanceItem",
                                                               "单位最后从场景检取物品模板");
    Kind<BuffTemplateByID>("BuffTemplateValue+Template", "BUFF模板", "编辑器", "BUFF模板:{0}");
    Kind<OfContext<Ref<BuffTemplate>, &Context::TriggingBuffTemplate>>("BuffTemplateValue+Trigging", "触发的BUFF",
                                                                       "功能", "触发的BUFF");
}

}  // namespace

void DescribeObjectValues() {
    DescribeUnits();
    DescribeItems();
    DescribeFlags();
    DescribePositions();
    DescribeTemplates();
}

}  // namespace tarvex::zone::rules
