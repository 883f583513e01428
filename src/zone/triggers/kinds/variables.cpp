// The nine kinds that declare, read and write variables, for each of the eight types that a variable can have.

#include "zone/triggers/kinds/common_values.h"

namespace tarvex::zone::rules {

namespace {

// Shown in a new rule until a real name is filled in. Both key forms and all the readers and
// writers start from it.
constexpr const char* kDefaultKey = "VarName";

template <class T>
Ref<AbstractValue<T>> InitialValue() {
    // Text starts with a visible sample, and the other types take the default of their value
    // class. The choice is made at compile time.
    if constexpr (std::same_as<T, RuleText>) {
        return Text("text");
    } else {
        return AbstractValue<T>::MakeDefault();
    }
}

// Storage isn't bound to one type, so the result is wrapped in a Value. An empty field counts as
// the default of its type, which spares the writers a test for null.
template <class T>
Value EvalUntyped(Context& api, const Ref<AbstractValue<T>>& value) {
    return (value ? value : AbstractValue<T>::MakeDefault())->GetValueAs(api);
}

/// The key of a unit's variable is typed in, or is a value.
struct TypedKey {
    std::string Key = kDefaultKey;
    // Takes a context it doesn't use, so that GetUnit and SetUnitVar can call either form in the
    // same way. This form always yields a key.
    RuleText EvalKey(Context&) const { return Key; }
};

struct ComputedKey {
    Ref<StringValue> Key = Text(kDefaultKey);
    // May yield nothing, which is why the callers test the key before they use it.
    RuleText EvalKey(Context& api) const { return api.Eval(Key); }
};

template <class T>
struct DeclareLocal : LocalVar {
    // This member hides the type of the same name inside the struct, so the return type of
    // GetValue below has to be written as tarvex::Value.
    Ref<AbstractValue<T>> Value = InitialValue<T>();
    TARVEX_RULE_FIELDS(Key, Value)

    tarvex::Value GetValue(Context& api) const override { return EvalUntyped(api, Value); }
    // Hands out the expression itself, while GetValue hands out its result.
    Ref<IEditorValue> GetAbstractValue() const override { return Value; }
};

template <class T>
struct GetEnvironment : AbstractValue<T> {
    std::string Key = kDefaultKey;
    TARVEX_RULE_FIELDS_MARKED(marks::SceneVarID{TypeOf<AbstractValue<T>>()}, Key)

    T GetValue(Context& api) const override {
        // Read as an untyped Value first and then turned into T by FromVariable. The this-> is
        // needed because the base class depends on T.
        return this->FromVariable(api.ZoneAPI().GetEnvironmentVarAs<Value>(Key));
    }
};

template <class T>
struct GetLocal : AbstractValue<T> {
    std::string Key = kDefaultKey;
    TARVEX_RULE_FIELDS_MARKED(marks::LocalVarID{TypeOf<AbstractValue<T>>()}, Key)

    T GetValue(Context& api) const override { return api.GetLocalVarAs<T>(Key); }
};

// KeyForm is a base class that brings in both the field Key and EvalKey, so one struct serves
// typed and computed keys.
template <class T, class KeyForm>
struct GetUnit : AbstractValue<T>, KeyForm {
    Ref<UnitValue> Unit = NoUnit();
    TARVEX_RULE_FIELDS(Key, Unit)

    T GetValue(Context& api) const override {
        const InstanceUnit* unit = api.Eval(Unit);
        const RuleText key = this->EvalKey(api);
        // Without a unit or a key the result is an empty T, such as false, 0 or a null pointer,
        // and the variable isn't looked up.
        return unit && key ? this->FromVariable(unit->GetEnvironmentVarAs<Value>(*key)) : T();
    }
};

/// Only sets a variable that the scene declares.
template <class T>
struct SetEnvironmentVar : AbstractAction {
    std::string Key = kDefaultKey;
    Ref<AbstractValue<T>> Value = InitialValue<T>();
    TARVEX_RULE_FIELDS(Key, Value)

    void DoAction(Runtime& api) const override { api.ZoneAPI().SetEnvironmentVar(Key, EvalUntyped(api, Value)); }
};

template <class T>
struct SetLocalVar : AbstractAction {
    std::string Key = kDefaultKey;
    Ref<AbstractValue<T>> Value = InitialValue<T>();
    TARVEX_RULE_FIELDS(Key, Value)

    void DoAction(Runtime& api) const override { api.SetLocalVar(Key, EvalUntyped(api, Value)); }
};

template <class T, class KeyForm>
struct SetUnitVar : AbstractAction, KeyForm {
    Ref<UnitValue> Unit = NoUnit();
    // Passed along with each write, so two rules may treat the same variable differently.
    bool SyncToClient = true;
    Ref<AbstractValue<T>> Value = InitialValue<T>();

    static void Fields(auto& kind) {
        TARVEX_WITH_FIELDS(kind, SetUnitVar, Key, Value, Unit, SyncToClient)
            .Desc("是否同步到客户端（如果需要客户端显示，则填True）");
    }

    void DoAction(Runtime& api) const override {
        InstanceUnit* unit = api.Eval(Unit);
        const RuleText key = this->EvalKey(api);
        // The value is evaluated last, and only when both the unit and the key are there.
        if (unit && key) unit->SetEnvironmentVar(*key, EvalUntyped(api, Value), SyncToClient);
    }
};

/// `word` ends the names of the readers: GetEnvironmentAsInteger, GetLocalAsUnit, GetUnitAsRealStringValueKey.
template <class T>
void ReaderKinds(const std::string& word) {
    // GetUnit lists the key before the unit, so {0} is the key and {1} the unit.
    const char* ofUnit = "获取单位({1})变量\"{0}\"";
    Kind<GetEnvironment<T>>("GetEnvironmentAs" + word, "环境变量", "", "获取环境变量\"{0}\"");
    Kind<GetLocal<T>>("GetLocalAs" + word, "临时变量", "", "获取临时变量\"{0}\"");
    Kind<GetUnit<T, TypedKey>>("GetUnitAs" + word, "单位变量", "单位 - 变量", ofUnit);
    Kind<GetUnit<T, ComputedKey>>("GetUnitAs" + word + "StringValueKey", "单位变量", "单位 - 变量(变量索引)", ofUnit);
}

/// Likewise for the writers: LocalVarInteger, SetEnvironmentBool, SetLocalFlag, SetUnitUnitStringValueKey.
template <class T>
void WriterKinds(const std::string& word, const char* title, const std::string& typeText) {
    // SetUnitVar lists key, value and unit in that order, so the unit is {2} here, though it is
    // {1} for the readers.
    const char* ofUnit = "单位({2})设置变量\"{0}\"={1}";
    // The type is written into the text when the kind is registered: 整数型 gives 临时变量:[{0}] as 整数型 =
    // {1}.
    Kind<DeclareLocal<T>>("LocalVar" + word, title, "临时变量", "临时变量:[{0}] as " + typeText + " = {1}");
    Kind<SetEnvironmentVar<T>>("SetEnvironment" + word, title, "设置 - 环境变量", "设置环境变量\"{0}\"={1}");
    Kind<SetLocalVar<T>>("SetLocal" + word, title, "设置 - 临时变量", "设置临时变量\"{0}\"={1}");
    Kind<SetUnitVar<T, TypedKey>>("SetUnit" + word, title, "设置 - 单位变量", ofUnit);
    Kind<SetUnitVar<T, ComputedKey>>("SetUnit" + word + "StringValueKey", title, "设置 - 单位变量(变量索引)", ofUnit);
}

// For types whose readers and writers share one word in their names.
template <class T>
void VariableKinds(const std::string& word, const char* title, const std::string& typeText) {
    ReaderKinds<T>(word);
    WriterKinds<T>(word, title, typeText);
}

}  // namespace

void DescribeVariables() {
    // Readers and writers use different words for this type, giving GetLocalAsBoolean but
    // SetLocalBool. That is why it can't go through VariableKinds without changing one set of
    // names.
    ReaderKinds<bool>("Boolean");
    WriterKinds<bool>("Bool", "设置布尔型", "布尔型");
    VariableKinds<int>("Integer", "设置整数型", "整数型");
    VariableKinds<float>("Real", "设置小数型", "小数型");
    VariableKinds<RuleText>("String", "设置字符串型", "字符串型");
    VariableKinds<InstanceUnit*>("Unit", "设置单位", "单位");
    VariableKinds<InstanceItem*>("Item", "设置物品", "物品");
    VariableKinds<InstanceFlag*>("Flag", "设置Flag", "Flag");
    VariableKinds<RulePoint>("Position", "设置位置坐标", "坐标");
}

}  // namespace tarvex::zone::rules
