/*
 * Fills objects by reflection, with no code for single classes. NewObject creates one and
 * FillFields asks Different for a value for each writable field; for classes, lists, arrays and
 * maps Different calls back into the makers, so the whole tree gets filled. One counter runs
 * through it all and drives both the values and the choice of subclass, so equal calls on equal
 * makers give equal samples. Flatten turns a tree into lines that can be compared.
 */
#include "support/zone/reflective_sample.h"

#include "core/reflection/containers.h"
#include "core/reflection/property_util.h"
#include "core/reflection/reflection_util.h"
#include "zone/model/templates/sn_data.h"

namespace tarvex::test {

namespace {

/// Ends the nesting of classes that can hold themselves.
constexpr int kMaxDepth = 4;
constexpr int kSequenceLength = 2;

/// Whether a class cannot stand in for its base: it lacks the type id it would need, or is local to some other test.
bool IsUnfit(const Type* type) {
    // An externalizable class is judged by its type id alone, whatever its name.
    if (type->IsA(TypeOf<IExternalizable>())) return !type->FindMark<MessageType>();
    return type->FullName().starts_with("Test.");
}

}  // namespace

Value SampleMaker::NewObject(const Type& type, int depth) {
    auto candidates = ReflectionUtil::GetNoneVirtualSubTypes(type);
    // Taken before the unfit are dropped, so a concrete class that is asked for by name is made
    // even if it could not stand in for its base.
    const bool exact = std::ranges::count(candidates, &type) > 0;
    std::erase_if(candidates, IsUnfit);
    if (depth > kMaxDepth || (!exact && candidates.empty())) return nullptr;

    // The counter moves on with each pick, so fields of the same base get different subclasses in
    // turn. With three candidates and the counter at 0, index 1 comes first.
    const Value object = (exact ? type : *candidates[++counter_ % candidates.size()]).Create();
    FillFields(object, depth);
    return object;
}

void SampleMaker::FillFields(const Value& object, int depth) {
    for (const Member* field : object.GetType().Fields()) {
        const std::string name = field->DeclaringType().Name() + "." + field->Name();
        // A field in both sets stays at its default, since skipped is tested before fixed.
        if (!field->CanWrite() || skipped.contains(name)) continue;
        const Value value =
            fixed.ContainsKey(name) ? fixed.At(name) : Different(*field->ValueType(), field->Get(object), depth + 1);
        // Null means that nothing could be made, for instance below the depth limit, and the
        // default stays.
        if (!value.IsNull()) field->Set(object, value);
    }
    // Last, so that a mender sees all the fields filled and has the final word.
    if (const auto mend = menders.Get(object.GetType().Name())) mend(object);
}

Value SampleMaker::Different(const Type& type, const Value& current, int depth) {
    // Small enough for any integer.
    const int number = 11 + ++counter_ % 100;
    switch (type.Kind()) {
        case TypeKind::Boolean: return !current.Boolean();
        case TypeKind::Integer: return number == current.Integer() ? number + 1 : number;
        case TypeKind::Real: return number + 0.25;
        case TypeKind::Any:
        // The Chinese character and the angle brackets make a round trip prove its encoding and
        // its escaping too.
        case TypeKind::Text: return "蜀 <" + std::to_string(number) + ">";
        case TypeKind::Enumeration: {
            const auto members = type.Enumerators();
            // The last member, or the first if the last is already there.
            return Value::Integer(type,
                                  (members.back().value == current.Integer() ? members.front() : members.back()).value);
        }
        case TypeKind::Array:
        case TypeKind::List: return NewSequence(type, depth);
        case TypeKind::Map: return NewMap(type, depth);
        case TypeKind::Class:
            if (current.IsNull()) return NewObject(type, depth);
            // An object that is already there is filled in place, which keeps its class.
            FillFields(current, depth);
            return current;
        default: return nullptr;
    }
}

Value SampleMaker::NewSequence(const Type& type, int depth) {
    // An array needs its size at creation, 2 in each dimension, while a list is made empty and
    // then resized.
    const Value sequence =
        type.Kind() == TypeKind::List ? type.Create() : type.Create(std::vector<Value>(type.Rank(), kSequenceLength));
    const SequenceView items(sequence);
    if (type.Kind() == TypeKind::List) items.Resize(kSequenceLength);
    for (std::size_t i = 0; i < items.Count(); ++i) {
        const Value item = Different(type.ElementType(), nullptr, depth);
        // One missing item drops the whole sequence, so no sample holds a list with gaps.
        if (item.IsNull()) return nullptr;
        items.Set(i, item);
    }
    return sequence;
}

Value SampleMaker::NewMap(const Type& type, int depth) {
    const Value key = Different(type.KeyType(), nullptr, depth);
    const Value item = Different(type.ElementType(), nullptr, depth);
    if (item.IsNull()) return nullptr;
    const Value map = type.Create();
    MapView(map).Set(key, item);
    return map;
}

std::vector<std::string> Flatten(const Value& data) {
    std::vector<std::string> lines;
    PropertyUtil::Walk(data, [&](const Value& value, const Member* field, const Value&) {
        // An object gives only its class name here, which shows a wrong subclass; its fields have
        // lines of their own.
        std::string text = value.GetType().Kind() == TypeKind::Class ? value.GetType().FullName() : value.ToString();
        if (const auto* record = value.To<zone::ISNData>()) text += " #" + std::to_string(record->SerialNumber());
        if (value.GetType().Kind() == TypeKind::Map) {
            for (const Value& key : MapView(value).Keys()) text += " " + key.ToString();
        }
        lines.push_back((field ? field->DeclaringType().Name() + "." + field->Name() : "item") + " = " + text);
        return true;
    });
    return lines;
}

}  // namespace tarvex::test
