/*
 * Carries out the actions that a rule takes on a single unit, from killing and healing to skills,
 * money and the bag. The kinds follow two patterns. Those built on ActionOnUnit look up the unit
 * first and stop when there is none, and the others work out all their values and test them
 * afterwards. For items, small functions do the actual call, and the templates WithItem and
 * WithItems supply the evaluation and the checks around them. DescribeUnitActions gives each kind
 * its name and texts.
 */
#include "zone/triggers/kinds/common_values.h"

namespace tarvex::zone::rules {

namespace {

// Kinds with more fields list Unit again in front of their own, which keeps it at {0} in every
// text below.
struct UnitAction : AbstractAction {
    Ref<UnitValue> Unit = NoUnit();
    TARVEX_RULE_FIELDS(Unit)
};

/// Evaluates nothing else unless there is a unit.
struct ActionOnUnit : UnitAction {
    // Called with a unit that is known to exist, so no override has to test it again.
    virtual void Apply(InstanceUnit& unit, Context& api) const = 0;

    // Final, so that a derived kind can't skip the test. A kind that needs another order of
    // evaluation derives from UnitAction instead.
    void DoAction(Runtime& api) const final {
        if (InstanceUnit* unit = api.Eval(Unit)) Apply(*unit, api);
    }
};

struct Kill : ActionOnUnit {
    void Apply(InstanceUnit& unit, Context&) const override { unit.kill(); }
};

struct Remove : ActionOnUnit {
    // Takes the unit out of the zone by its ID and doesn't go through kill() as the action above
    // does.
    void Apply(InstanceUnit& unit, Context& api) const override { api.ZoneAPI().removeObject(unit.ID()); }
};

struct AddBuff : ActionOnUnit {
    int BuffTemplateID = 0;
    TARVEX_RULE_FIELDS_MARKED(IDOf<BuffTemplate>(), Unit, BuffTemplateID)

    void Apply(InstanceUnit& unit, Context&) const override { unit.AddBuff(BuffTemplateID); }
};

struct CleanBuffs : ActionOnUnit {
    void Apply(InstanceUnit& unit, Context&) const override { unit.clearBuffs(); }
};

struct Heal : ActionOnUnit {
    // Evaluated inside Apply, so only when there is a unit to heal.
    Ref<IntegerValue> AddHP = Integer();
    TARVEX_RULE_FIELDS(Unit, AddHP)

    void Apply(InstanceUnit& unit, Context& api) const override { unit.AddHP(api.Eval(AddHP)); }
};

struct HealPercent : ActionOnUnit {
    Ref<RealValue> AddHPPct = Real();
    TARVEX_RULE_FIELDS(Unit, AddHPPct)

    void Apply(InstanceUnit& unit, Context& api) const override { unit.AddHP_Pct(api.Eval(AddHPPct), &unit); }
};

struct AddTrigger : ActionOnUnit {
    int TriggerTemplateID = 0;

    static void Fields(auto& kind) {
        TARVEX_WITH_FIELDS(kind, AddTrigger, Unit, TriggerTemplateID)
            .Desc("UnitTrigger模板ID")
            .Mark(IDOf<UnitTriggerTemplate>());
    }

    void Apply(InstanceUnit& unit, Context&) const override { unit.addTrigger(TriggerTemplateID); }
};

struct CastSkill : ActionOnUnit {
    Ref<LaunchSkill> Skill = MakeRef<LaunchSkill>();
    TARVEX_RULE_FIELDS(Unit, Skill)

    void Apply(InstanceUnit& unit, Context&) const override {
        // The reference may be null, in which case nothing is cast. Only the ID is passed on,
        // whereas CastSpell hands over its whole setting.
        if (Skill) unit.launchSkill(Skill->SkillID, {});
    }
};

struct CastSpell : ActionOnUnit {
    Ref<LaunchSpell> Spell = MakeRef<LaunchSpell>();
    TARVEX_RULE_FIELDS(Unit, Spell)

    void Apply(InstanceUnit& unit, Context& api) const override {
        // The spell is launched through the zone, with the unit's own position as the coordinates.
        if (Spell) api.ZoneAPI().unitLaunchSpell(unit, Spell, unit.X(), unit.Y());
    }
};

// The kinds below evaluate all their values, unit or no unit.

struct AddMoney : UnitAction {
    Ref<IntegerValue> Money = Integer(100);
    TARVEX_RULE_FIELDS(Unit, Money)

    void DoAction(Runtime& api) const override {
        // The amount is evaluated before the unit, and in either case before the test.
        const int money = api.Eval(Money);
        InstanceUnit* unit = api.Eval(Unit);
        // A negative amount takes money away: with 250 in hand and -100 here, 150 is set. An
        // amount of zero is left out, so the money isn't set again without a change.
        if (unit && money != 0) unit->SetCurrentMoney(unit->CurrentMoney() + money);
    }
};

struct SetPaused : UnitAction {
    // True pauses and false lets the unit go on, so one kind serves both directions.
    Ref<BooleanValue> Pause = True();
    TARVEX_RULE_FIELDS(Unit, Pause)

    void DoAction(Runtime& api) const override {
        InstanceUnit* unit = api.Eval(Unit);
        const bool pause = api.Eval(Pause);
        if (unit) unit->Pause(pause);
    }
};

struct Transport : UnitAction {
    Ref<PositionValue> Pos = Origin();
    TARVEX_RULE_FIELDS(Unit, Pos)

    void DoAction(Runtime& api) const override {
        InstanceUnit* unit = api.Eval(Unit);
        const RulePoint point = api.Eval(Pos);
        // A value that yields no point leaves the unit where it is.
        if (unit && point) unit->transport(point->x, point->y);
    }
};

using ItemRef = const Ref<ItemTemplate>&;

// The functions from here to UseFromBag are template arguments of WithItem or WithItems. They may
// use unit and item without a test, because those two check them first.
void UseItem(InstanceUnit& unit, ItemRef item) {
    // The unit uses the item on itself. The template is passed directly, without naming an entry
    // of the bag as UseFromBag does.
    unit.UseItem(item, &unit);
}
void ClearFromBag(InstanceUnit& unit, ItemRef item) {
    // Works by template ID and takes no count, which is why this one goes with WithItem.
    unit.ClearInventoryItemByType(item->ID);
}
void AddToBag(InstanceUnit& unit, ItemRef item, int count) {
    // Adding needs the template itself, while dropping and using from the bag need only its ID.
    unit.AddItemToEmptyInventory(item, count);
}
void DropFromBag(InstanceUnit& unit, ItemRef item, int count) {
    unit.DropInventoryItemByType(item->ID, count);
}
void UseFromBag(InstanceUnit& unit, ItemRef item, int count) {
    unit.UseInventoryItemByType(item->ID, count);
}

// Apply is a function fixed at compile time, so each action becomes a type of its own and can be
// registered as a separate kind.
template <auto Apply>
struct WithItem : UnitAction {
    Ref<ItemTemplateValue> Item = ItemTemplateValue::MakeDefault();
    TARVEX_RULE_FIELDS(Unit, Item)

    void DoAction(Runtime& api) const override {
        const Ref<ItemTemplate> item = api.Eval(Item);
        InstanceUnit* unit = api.Eval(Unit);
        if (unit && item) Apply(*unit, item);
    }
};

// As WithItem, with a count. It is a separate template because the functions it calls take a third
// argument.
template <auto Apply>
struct WithItems : UnitAction {
    Ref<ItemTemplateValue> Item = ItemTemplateValue::MakeDefault();
    Ref<IntegerValue> Count = Integer(1);
    TARVEX_RULE_FIELDS(Unit, Item, Count)

    void DoAction(Runtime& api) const override {
        const Ref<ItemTemplate> item = api.Eval(Item);
        InstanceUnit* unit = api.Eval(Unit);
        const int count = api.Eval(Count);
        // A count of 0 or -3 does nothing, so the functions above are only ever called with 1 or
        // more.
        if (unit && item && count > 0) Apply(*unit, item, count);
    }
};

}  // namespace

void DescribeUnitActions() {
    const char* unit = "单位";
    Kind<Kill>("KillUnitAction", "杀死单位", unit, "杀死({0})");
    Kind<Remove>("RemoveUnitAction", "直接移除单位", unit, "直接移除({0})");
    Kind<AddBuff>("UnitAddBuffAction", "给单位添加BUFF", unit, "给({0})添加BUFF({1})");
    Kind<CleanBuffs>("UnitCleanBuffAction", "单位清除所有BUFF（Debuff）", unit, "清除({0})所有BUFF");
    Kind<Heal>("UnitAddHPAction", "单位添加HP", unit, "给({0})添加({1})HP");
    Kind<HealPercent>("UnitAddHPPctAction", "单位添加HP百分比", unit, "给({0})添加({1})%HP");
    Kind<AddMoney>("UnitAddMoneyAction", "单位增加金钱", unit, "给({0})增加({1})金钱");
    Kind<AddTrigger>("UnitAddTriggerAction", "给单位添加被动触发", unit, "给({0})添加BUFF({1})");
    Kind<WithItem<&UseItem>>("UnitUseItemAction", "单位直接使用物品", unit, "({0})使用物品({1})");
    Kind<CastSkill>("UnitLaunchSkillAction", "单位释放技能", unit, "({0})释放技能({1})");
    Kind<CastSpell>("UnitLaunchSpellAction", "单位释放法术", unit, "({0})释放法术({1})");
    Kind<SetPaused>("UnitPauseAction", "单位暂停/继续逻辑", unit, "{0}.暂停逻辑={1}");
    Kind<Transport>("UnitTransportAction", "单位传送", unit, "传送({0})到({1})");

    const char* bag = "单位 - 背包";
    // The text names the count before the item, but the numbers follow the order of the fields:
    // {0} is the unit, {1} the item and {2} the count.
    Kind<WithItems<&AddToBag>>("UnitAddInventoryItemAction", "给单位背包添加道具", bag,
                               "给({0})背包添加{2}个物品({1})");
    Kind<WithItems<&DropFromBag>>("UnitDropInventoryItemAction", "从单位背包丢弃道具", bag,
                                  "从({0})背包丢弃{2}个物品({1})");
    Kind<WithItems<&UseFromBag>>("UnitUseInventoryItemAction", "使用背包内的道具", bag,
                                 "使用({0})背包内{2}个物品({1})");
    Kind<WithItem<&ClearFromBag>>("UnitClearInventoryItemAction", "从单位背包清除道具", bag,
                                  "从({0})背包清除物品({1})");
}

}  // namespace tarvex::zone::rules
