/*
 * Tests the rule values one by one: that each kind is registered and survives XML, what it yields,
 * how many random numbers it draws and how it reads to a designer. Most tests hand pairs of
 * shorthand and expected text to ExpectAll, which evaluates them in the probe event of one scene.
 * The cases of a test therefore share state and run in the order written. Operands left out of a
 * rule keep their defaults, and many results rest on those.
 */
#include "core/reflection/reflection_util.h"
#include "core/text/xml_util.h"
#include "rule_fixture.h"
#include "zone/model/messages/player_events.h"
#include "zone/sim/instance_item.h"
#include "zone/triggers/game_fields.h"

namespace tarvex::zone {

namespace {

using namespace testing;

class RuleValues : public test::RuleTest {
protected:
    // The log is checked as well because the reader drops a kind it doesn't know and goes on with
    // the default. A misspelt case could then pass by chance.
    void ExpectAll(std::initializer_list<std::pair<std::string, std::string>> cases) {
        for (const auto& [value, result] : cases) EXPECT_EQ(Eval(value), result) << value;
        EXPECT_THAT(errors.Lines(), Not(Contains(HasSubstr("is no kind"))));
    }

    // Abstract classes are left out, as the tests create an object of each kind returned.
    static std::vector<const Type*> KindsOf(const Type& family) {
        return ReflectionUtil::GetNoneVirtualSubTypes(family);
    }
};

// The exact counts catch a kind that was added or lost without notice. The copy is compared by
// type and by its XML, so a field that fails to be read back shows up as a different text.
TEST_F(RuleValues, EveryKindIsRegisteredAndSurvivesItsXmlForm) {
    const std::pair<const char*, std::size_t> families[] = {
        {"AbstractTrigger", 39},  {"AbstractCondition", 2}, {"AbstractAction", 96}, {"LocalVar", 8},
        {"BooleanValue", 37},     {"IntegerValue", 45},     {"RealValue", 15},      {"StringValue", 22},
        {"UnitValue", 20},        {"ItemValue", 11},        {"FlagValue", 10},      {"PositionValue", 10},
        {"ItemTemplateValue", 6}, {"BuffTemplateValue", 2}};
    for (const auto& [family, count] : families) {
        const auto kinds = KindsOf(ReflectionUtil::RequireType(test::kRuleSpace + family));
        EXPECT_EQ(kinds.size(), count) << family;
        for (const Type* kind : kinds) {
            const Value fresh = kind->Create();
            const Value copy = XmlUtil::XmlToObject(XmlUtil::ObjectToXml(fresh));
            EXPECT_EQ(&copy.GetType(), kind);
            EXPECT_EQ(XmlUtil::ObjectToXml(copy).ToString(), XmlUtil::ObjectToXml(fresh).ToString());
            // Its default pattern asks for an argument that the empty array doesn't give, so even
            // describing it throws.
            if (kind->Name() != "StringFormatArray") {
                EXPECT_NO_THROW(fresh.ToString()) << kind->FullName();
            }
        }
    }
}

// Runs each kind twice, first as created and then with its shared fields set to null, as a scene
// with missing elements would leave them. Neither pass may log an error or throw.
TEST_F(RuleValues, EveryKindRunsWithItsDefaultsAndWithItsSubValuesMissing) {
    Tick();
    EventTriggerAdapter& api = *Scene().GetEditEvent("probe");
    // Holds the rules until the end of the test, since triggers that began to listen in the loop
    // are still attached during the Run below.
    std::vector<Value> rules;
    for (const bool hollow : {false, true}) {
        for (const Type* kind : KindsOf(TypeOf<RuleObject>())) {
            if (kind->Name() == "StringFormatArray") continue;  // Its default pattern lacks an argument.
            const Value rule = rules.emplace_back(kind->Create());
            for (const Member* field : kind->Fields()) {
                // Only shared references are cleared; numbers, texts and other plain fields keep
                // their defaults.
                if (hollow && field->GetDeclared()->holding == Holding::Shared) field->Set(rule, nullptr);
            }
            SCOPED_TRACE(kind->FullName());
            if (const auto* value = rule.To<IEditorValue>()) value->GetValueAs(api);
            if (const auto* local = rule.To<LocalVar>()) local->GetValue(api);
            if (const auto* condition = rule.To<AbstractCondition>()) condition->Test(api);
            if (const auto* action = rule.To<AbstractAction>()) action->DoAction(api);
            if (const auto* trigger = rule.To<AbstractTrigger>()) trigger->Listen(api);
        }
    }
    Run(11'000);
    EXPECT_THAT(errors.Errors(), IsEmpty());
    // A missing integer value counts as 10, the same default that makes MaxFunction(Value1=3)
    // yield 10 in the next test.
    EXPECT_EQ(api.Eval(Ref<IntegerValue>()), 10);
}

// Pins down rounding, parsing and formatting. Division and conversion cut towards zero: -7 / 2
// gives -3, not -4, and -2.9 gives -2. Parsing accepts blanks around a number and reads brackets
// as a minus sign, but yields 0 for a fraction where an integer is due. Doubled braces stand for
// one literal brace, so {{{0}}} becomes {a}. The polar angle is in degrees: from (3, 4), radius 2
// at 90 leaves x alone and gives y = 4 + 2. An offset from no point is no point.
TEST_F(RuleValues, CalculateAndConvert) {
    ExpectAll({
        {"IntegerValue+IntegerOP(Value1=-7, OP:DIV, Value2=2)", "-3"},
        {"IntegerValue+MinFunction(Value1=3)", "3"},
        {"IntegerValue+MaxFunction(Value1=3)", "10"},
        {"IntegerValue+ConvertFromReal(Value=-2.9)", "-2"},
        {"IntegerValue+ParseFromString(Value=' 12 ')", "12"},
        {"IntegerValue+ParseFromString(Value='12.5')", "0"},
        {"RealValue+ParseFromString(Value='(2)')", "-2"},
        {"RealValue+ParseFromString(Value=StringValue+NULL)", "0"},
        {"StringValue+RealToString(Value=RealValue+ConvertFromInteger(Value=12345678))", "1.234568E+07"},
        {"StringValue+StringConcat(str0='a', str1=StringValue+NULL, str3=StringValue+IntegerToString)", "a1"},
        {"StringValue+StringConcatArray(array=['a', 'b'])", "ab"},
        {"StringValue+StringFormat4(FormatString:{1}-{0}, str0='x', str1='y')", "y-x"},
        {"StringValue+StringFormatArray(FormatString:{{{0}}}, array=['a'])", "{a}"},
        {"PositionValue+PointWithPolarOffset(SrcPosition=<3 4>, Radius:2, Angle:90)", "3, 6"},
        {"PositionValue+PointWithOffset(SrcPosition=PositionValue+PositionOfUnit)", "none"},
    });
}

// Many cases leave an operand out on purpose. 3 is less than the default 10, while 20.5 is above
// the default 20. Two absent units are equal, and an absent unit counts as dead, not alive. Text
// and unit names are compared with their case, so "Hero" doesn't exist. A region without spawners
// has finished spawning, whereas a way point, being no region, has not.
TEST_F(RuleValues, CompareAndTest) {
    ExpectAll({
        {"BooleanValue+IntegerComparison(Value1=3, Op:LESS_THAN)", "True"},
        {"BooleanValue+RealComparison(Value1=20.5, Op:LESS_THAN_OR_EQUAL)", "False"},
        {"BooleanValue+BooleanOperator(Op:XOR, Condition2=no)", "True"},
        {"BooleanValue+StringComparison(String1='a', String2='A')", "False"},
        {"BooleanValue+StringComparison(String1=StringValue+NULL)", "False"},
        {"BooleanValue+UnitComparison", "True"},
        {"BooleanValue+UnitComparison(Value1=@hero, Op:NOT_EQUAL, Value2=@foe)", "True"},
        {"ItemTemplateComparison(Value1=$7, Value2=ItemTemplateValue+LastCreatedItem)", "True"},
        {"ItemTemplateComparison(Value1=$7)", "False"},
        {"BooleanValue+StringContains(String='abc', SubString='b')", "True"},
        {"BooleanValue+StringContains(String=StringValue+NULL)", "False"},
        {"BooleanValue+StringStartsWith(String='abc', Prefix='bc')", "False"},
        {"BooleanValue+StringEndsWith(String='abc', Suffix='bc')", "True"},
        {"BooleanValue+UnitIsDead", "True"},
        {"BooleanValue+UnitIsDead(Unit=@hero)", "False"},
        {"BooleanValue+UnitIsAlived", "False"},
        {"BooleanValue+UnitExist(Unit=@Hero)", "False"},
        {"BooleanValue+FlagEnabled(Flag=#camp)", "True"},
        {"SpawnTriggerIsSpawnOver(Region=#camp)", "True"},
        {"SpawnTriggerIsSpawnOver(Region=FlagValue+EditorPoint(EditorName:gate))", "False"},
        {"BooleanValue+CurrentEventTriggerIsActive", "True"},
        {"BooleanValue+SpecifyEventTriggerIsActive(EventName:unknown)", "False"},
    });
}

// The new unit joins the hero in "camp" but has force 0. The counting rules take a force modulo
// 256: 257 finds the hero of force 1, and 256 finds the new unit. RandomForceUnit finds nobody for
// 256. Field names must match in case and in result type, so "force" and a Boolean read as an
// integer both yield 0. Counting by expectation needs a condition on the picked unit; with the
// default one it finds none.
TEST_F(RuleValues, ReadTheLiveZone) {
    Do("AddUnitAction(UnitTemplateID:1, UnitName:page, UnitLevel:4, Position=<25 15>), KillUnitAction(Unit=@foe)");
    // Attributes are read from text only. "TRUE", "1e3" and "42" convert to the type asked for,
    // but the number 42, stored as an integer, reads as 0 and as no text at all.
    Scene().SetAttribute("text", "TRUE");
    Scene().SetAttribute("number", 42);
    Unit("hero").SetAttribute("rate", "1e3");
    Unit("hero").SetAttribute("rank", "42");
    ExpectAll({
        {"IntegerValue+ZoneTotalUnitCount", "4"},
        {"IntegerValue+ZoneTotalForceUnitCount(SelectForce=257)", "1"},
        {"IntegerValue+TotalForceDeadCount(SelectForce=2)", "1"},
        {"IntegerValue+UnitLevel(Unit=UnitValue+LastAdded)", "4"},
        {"IntegerValue+UnitHP(Unit=UnitValue+LastKilled)", "0"},
        {"IntegerValue+UnitDeadCount(Unit=@foe)", "1"},
        {"IntegerValue+RegionUnitCount(Region=#camp)", "2"},
        {"IntegerValue+RegionForceUnitCount(Region=#camp, Force=256)", "1"},
        {"IntegerValue+RegionForceTypeUnitCount(Region=#camp)", "0"},
        {"IntegerValue+RegionForceTypeUnitCount(Region=#camp, ObjType:TYPE_MANUAL)", "1"},
        {"IntegerValue+RegionExpectUnitCount(Region=#camp)", "0"},
        {"IntegerValue+RegionExpectUnitCount(Region=#camp, "
         "Condition=BooleanValue+UnitIsAlived(Unit=UnitValue+PickedUnit))",
         "2"},
        {"UnitValue+PickingIteratingUnit", "none"},
        {"UnitValue+RandomForceUnit(Force=2)", "foe"},
        {"UnitValue+RandomForceUnit(Force=256)", "none"},
        {"UnitValue+NamedUnit(Name='page')", "page"},
        {"FlagValue+EditorPoint(EditorName:camp)", "none"},
        {"PositionValue+CenterOfFlag(Flag=FlagValue+EditorPoint(EditorName:gate))", "40, 50"},
        {"BuffTemplateValue+Template(BuffTemplateID:5)", "template 5"},
        {"BooleanValue+ZoneBooleanAttribute(Key:text)", "True"},
        {"IntegerValue+ZoneIntegerAttribute(Key:number)", "0"},
        {"StringValue+ZoneTextAttribute(Key:number)", "none"},
        {"IntegerValue+UnitIntegerAttribute(Unit=@hero, Key:rank)", "42"},
        {"RealValue+UnitRealAttribute(Unit=@hero, Key:rate)", "1000"},
        {"UnitFieldIntegerValue(Unit=@foe, FieldName:Force)", "2"},
        {"UnitFieldIntegerValue(Unit=@foe, FieldName:force)", "0"},
        {"UnitFieldIntegerValue(Unit=@foe, FieldName:IsDead)", "0"},
        {"UnitFieldBoolValue(Unit=@foe, FieldName:get_IsDead)", "True"},
        {"UnitTemplateFieldStringValue(Unit=@foe, FieldName:Name)", "Soldier"},
        {"ItemFieldRealValue(Item=ItemValue+LastCreated, FieldName:X)", "21"},
        {"ItemTemplateFieldIntegerValue(Item=ItemValue+LastCreated, FieldName:GetID)", "7"},
        {"ZoneFieldIntegerValue(FieldName:TotalWidth)", "128"},
        {"ZoneFieldStringValue", "none"},
    });
}

// Two spawners with limits 1 and 2 must be reported together as 3. Spawning is over once both have
// reached their limit, even though the units are still alive, which the last value shows.
TEST_F(RuleValues, SumTheSpawnersOfARegion) {
    auto& den = content.Region("den", 90, 90, 20, 20);
    for (const int limit : {1, 2}) {
        auto& spawner = content.Ability<SpawnUnitAbilityData>(den);
        spawner.UnitTemplatesID = {1};
        spawner.OnceCount = spawner.TotalLimit = limit;
    }
    ExpectAll({{"SpawnTriggerLimitedSpawnCount(Region=#den)", "3"}, {"SpawnTriggerIsSpawnOver(Region=#den)", "False"}});
    Run(30'000);
    ExpectAll({{"SpawnTriggerTotalSpawnCount(Region=#den)", "3"},
               {"SpawnTriggerIsSpawnOver(Region=#den)", "True"},
               {"BooleanValue+FlagIsSpawnNoneAlive(Region=#den)", "False"}});
}

// Each draw moves the shared random sequence on, so one draw more or less would change all later
// results of a replay. The upper bound of RandomInt is exclusive: from 0 to 1 leaves a single
// value and needs no draw. AND draws for its second operand even when the first is false. Choosing
// among units draws once if there is a candidate, even a single one, and a point in a region takes
// two draws.
TEST_F(RuleValues, DrawOnlyWhereRecordedBattlesExpectIt) {
    const std::pair<const char*, unsigned> cases[] = {
        {"IntegerValue+RandomInt(Min=0, Max=1)", 0},
        {"IntegerValue+RandomInt(Min=0, Max=2)", 1},
        {"BooleanValue+RandomPercent(Percent=0.0)", 0},
        {"BooleanValue+RandomPercent(Percent=100.0)", 1},
        {"BooleanValue+BooleanOperator(Condition1=no, Op:AND, Condition2=BooleanValue+RandomPercent)", 1},
        {"UnitValue+RandomForceUnit(Force=1)", 1},
        {"UnitValue+RandomForceUnit(Force=9)", 0},
        {"PositionValue+RandomPointInFlag(Flag=#camp)", 2},
    };
    // Without this tick the first Eval would start the scene itself, and draws made there would be
    // counted for the first case.
    Tick();
    for (const auto& [value, draws] : cases) {
        const auto before = Scene().RandomN().DrawCount();
        Eval(value);
        EXPECT_EQ(Scene().RandomN().DrawCount() - before, draws) << value;
    }
    // The upper bound is drawn first.
    Scene().RandomN().Script({50, 5, 7});
    // 50 becomes the upper bound, 5 the lower one, and 7 is then drawn between them. Read the
    // other way round, the lower bound would be 50 and the upper 5, a range that fails.
    EXPECT_EQ(Eval("IntegerValue+RandomInt(Min=IntegerValue+RandomInt(Min=0), Max=IntegerValue+RandomInt(Max=99))"),
              "7");
}

// A variable is read back only as the type it was stored with: the integer "n" is 0 as a real, and
// the unit "rival" is no item. Setting a scene variable that was not declared has no effect, while
// locals and unit variables come into being when set.
TEST_F(RuleValues, VariablesKeepTheirExactTypeAndSharePoints) {
    DeclareVar("n", "1");
    DeclareVar("spot", "<5 5>");
    Do("SetEnvironmentInteger(Key:n, Value=5), SetEnvironmentInteger(Key:undeclared), SetLocalReal(Key:r, Value=2.5),"
       "SetUnitUnit(Unit=@hero, Key:rival, Value=@foe), SetUnitFlagStringValueKey(Unit=@hero, Key='home', Value=#camp),"
       "SetUnitString(Unit=@foe, Key:, SyncToClient:False)");
    // Two events fit the two unit variables set without turning SyncToClient off; the third one
    // turns it off.
    EXPECT_THAT(Events<PlayerSyncEnvironmentVarEvent>(), SizeIs(2));
    // A script number is a double, and that is the exception to the exact type: it can be read
    // both as an integer and as a real.
    const double fromScript = 3;
    Unit("hero").SetEnvironmentVar("heat", fromScript, false);
    // The variable hands out its own point, not a copy, and the offset is added to that point.
    // Evaluating the same rule twice therefore moves it from 5 to 6 and then to 7, which is why
    // the list has it twice.
    const std::string step = "PositionValue+PointWithOffset(SrcPosition=GetEnvironmentAsPosition(Key:spot), OffsetX:1)";
    ExpectAll({
        {"GetEnvironmentAsInteger(Key:n)", "5"},
        {"GetEnvironmentAsReal(Key:n)", "0"},
        {"GetEnvironmentAsInteger(Key:undeclared)", "0"},
        {"GetUnitAsInteger(Unit=@hero, Key:heat)", "3"},
        {"GetUnitAsReal(Unit=@hero, Key:heat)", "3"},
        {"GetLocalAsReal(Key:r)", "2.5"},
        {"GetLocalAsInteger(Key:r)", "0"},
        {"GetLocalAsUnit(Key:r)", "none"},
        {"GetUnitAsUnitStringValueKey(Unit=@hero, Key='rival')", "foe"},
        {"GetUnitAsItem(Unit=@hero, Key:rival)", "none"},
        {"GetUnitAsFlag(Unit=@hero, Key:home)", "camp"},
        // An empty text in the file leaves the default key.
        {"GetUnitAsString(Unit=@foe, Key:VarName)", "text"},
        {step, "6, 5"},
        {step, "7, 5"},
    });
}

// The phrases are built from the rule alone, without a scene, so a unit such as "liu" may be named
// though it doesn't exist. Missing operands appear as their defaults or as a phrase for nothing,
// and nested rules put their own phrase into the outer one.
TEST_F(RuleValues, ShowTheDesignerAPhrase) {
    const std::pair<const char*, const char*> cases[] = {
        {"IntegerValue+IntegerOP", "(10) ADD (10)"},
        {"BooleanValue+RealComparison(Op:LESS_THAN, Value2=0.5)", "(20)小于(0.5)"},
        {"LocalVarString", "临时变量:[LocalVarName] as 字符串型 = text"},
        {"UnitTemplateFieldBoolValue(Unit=@liu, FieldName:IsElite)", "(单位:liu).模板.IsElite"},
        {"ItemTemplateFieldIntegerValue(FieldName:ID)", "(没有物品).ID"},
        {"SetUnitBool(Unit=@liu)", "单位(单位:liu)设置变量\"VarName\"=True"},
        {"AddUnitAction(UnitTemplateID:3, Position=<1 2>)", "添加单位(3)到(坐标(1,2))"},
        {"ClientActionQueue(ActionQueue=[GamePause, CameraReset])", "动作序列: 暂停游戏 -> 重置镜头"},
        {"ManualUnitIdleAction(Unit=@liu)", "手动控制单位:liu待机20秒"},
        {"ManualUnitControlQueue(Actions=[ManualUnitWaitCommandAction(WaitTimeSEC=1.0)])",
         "没有单位执行序列: 等待1秒 -> END"},
    };
    for (const auto& [rule, text] : cases) EXPECT_EQ(Parse(rule)->ToString(), text);
    // A new event already has a phrase for its trigger, its condition and its action, each taken
    // from the defaults.
    EXPECT_EQ(editor::ZoneEvent().FunctionText(),
              "当场景初始化时，\n满足条件：(True)等于(True)，\n执行动作：什么都不做。");
    DeclareVar("n", "IntegerValue+RandomInt");
    EXPECT_EQ(content.Scene()->EnvironmentVars[0]->ToString(), "环境变量[n] as 整形");
    // A position has a default object at (0, 0), but a buff template has none, so callers of
    // MakeDefault must expect null.
    EXPECT_EQ(AbstractValueTypeMap::MakeDefault(TypeOf<PositionValue>())->ToString(), "坐标(0,0)");
    EXPECT_EQ(AbstractValueTypeMap::MakeDefault(TypeOf<BuffTemplateValue>()), nullptr);
}

// Scene files hold these names as text, so no description may drop one.
TEST_F(RuleValues, GameFieldsKnowTheNamesThatScenesUse) {
    // Names are looked up by owner and by the type they yield, so X belongs under float and would
    // be missed under int. The lists mix fields, properties, getters such as get_x and methods
    // such as GetID.
    const Type &unit = TypeOf<InstanceUnit>(), &item = TypeOf<InstanceItem>(), &zone = TypeOf<EditorScene>();
    const Type &unitInfo = TypeOf<UnitInfo>(), &itemInfo = TypeOf<ItemTemplate>();
    const struct {
        const Type &owner, &type;
        const char* names;
    } cases[] = {
        {unit, TypeOf<int>(),
         "MaxHP MaxMP CurrentHP CurrentMP CurrentSP CurrentMoney Force Level DeadCount ID PassTimeMS "
         "get_force get_level get_id get_max_hp get_max_mp get_current_hp get_current_mp get_current_sp"},
        {unit, TypeOf<float>(),
         "AttackXDiff MoveSpeedSEC FastCastRate BodyBlockSize BodyHitSize BodyHeight MinStepSec X Y Z "
         "Direction MinStep get_x get_y get_direction"},
        {unit, TypeOf<std::string>(), "Name Alias UnitTag get_name get_unit_tag ToString"},
        {unit, TypeOf<bool>(),
         "isLaunchedDeadSpell Facable IsPaused IntersectMap IntersectObj Moveable ClientVisible SyncPos "
         "IsDead CanWhiplashDeadBody IsPlayer IsNature IsActive IsAttackable IsVisible IsInvincible "
         "IsNoneBlock IsStun IsNoneSkill IsSkillControllableByServer IsStateDead IsBuffChangeSkills "
         "IsInZone Enable is_dead is_enable is_paused is_none_block is_none_skill"},
        {unitInfo, TypeOf<int>(),
         "ID Weight DamageTimeMS HealthPoint HealthRecoveryPoint ManaPoint ManaRecoveryPoint RecoveryIntervalMS "
         "StaminaPoint GenExp DropMoney InventorySize LifeTimeMS SpawnTimeMS DeadTimeMS RebirthTimeMS TemplateID "
         "UTypeAsInt GetID"},
        {unitInfo, TypeOf<float>(),
         "BodyScale BodyHeight BodySize BodyHitSize GuardRange GuardRangeLimit GuardRangeGroup MoveSpeedSEC "
         "LaunchSpellHeight LaunchSpellRadius"},
        {unitInfo, TypeOf<std::string>(), "Name FileName UserTag ToString"},
        {unitInfo, TypeOf<bool>(), "IsElite IsMoveable IsTurnable IsDynamic"},
        {item, TypeOf<int>(), "Force ID PassTimeMS"},
        {item, TypeOf<float>(), "BodyBlockSize BodyHitSize BodyHeight MinStepSec X Y Z Direction MinStep"},
        {item, TypeOf<std::string>(), "Name Alias UnitTag"},
        {item, TypeOf<bool>(),
         "Facable IntersectMap IntersectObj Moveable ClientVisible SyncPos IsPaused IsInZone Enable"},
        {itemInfo, TypeOf<int>(),
         "ID UseCoolDownTimeMS PickTimeMS GotCoolDownTimeMS DropMoneyMin DropMoneyMax LifeTimeMS MaxStackCount "
         "HoldingLimit TemplateID GetID"},
        {itemInfo, TypeOf<float>(), "BodySize"},
        {itemInfo, TypeOf<std::string>(), "Name IconName FileName"},
        {itemInfo, TypeOf<bool>(),
         "Pickable DropForAll PlayerOnly GotOnUse IsInventoryUseable IsDuplicateInventory SyncToServer BuyCostMoney "
         "SellGotMoney"},
        {zone, TypeOf<int>(),
         "SpaceDIV UpdateIntervalMS TotalWidth TotalHeight GridCellW GridCellH XCount YCount Tick "
         "PassTimeSEC SpaceXCount SpaceYCount SpaceSplitSize get_total_width get_total_height "
         "get_grid_cell_w get_grid_cell_h get_x_count get_y_count get_tick GetAllUnitsCount"},
        {zone, TypeOf<bool>(), "SyncPos IsHalfSync IsSyncZ"},
    };
    for (const auto& c : cases) {
        for (const std::string& name : Split(c.names, ' ')) {
            // Only a lost name fails here; a name added to a description but not to the lists goes
            // unnoticed.
            EXPECT_TRUE(GameFields::Manager().GetFields(c.owner, c.type)->GetFieldDesc(name))
                << c.owner.Name() << "." << name;
        }
    }
}

}  // namespace

}  // namespace tarvex::zone
