#include "core/reflection/value.h"

#include <algorithm>

#include "core/reflection/convert.h"
#include "core/reflection/lifetimes.h"
#include "core/reflection/registry.h"
#include "core/text/number_text.h"
#include "core/util/numbers.h"

namespace tarvex {
namespace {

/// " (x=1, y=2)"
std::string TextOfFields(const Value& record) {
    std::string text;
    for (const Member* field : record.GetType().Fields()) {
        if (field->GetDeclared()->holding != Holding::Direct) continue;  // It may lead back to this record.
        text += (text.empty() ? " (" : ", ") + field->Name() + "=" + field->Get(record).ToString();
    }
    return text.empty() ? text : text + ")";
}

}  // namespace

Value::Value(bool value) : type_(&detail::BuiltIn<bool>()), integer_(value) {}
Value::Value(int32_t value) : type_(&detail::BuiltIn<int32_t>()), integer_(value) {}
Value::Value(int64_t value) : type_(&detail::BuiltIn<int64_t>()), integer_(value) {}
Value::Value(float value) : type_(&detail::BuiltIn<float>()), hold_(Hold::Real), real_(value) {}
Value::Value(double value) : type_(&detail::BuiltIn<double>()), hold_(Hold::Real), real_(value) {}
Value::Value(const char* text) : Value(text ? Value(std::string(text)) : Value()) {}

Value::Value(std::string text) : type_(&detail::BuiltIn<std::string>()), hold_(Hold::Owned) {
    auto owned = std::make_shared<std::string>(std::move(text));
    address_ = owned.get();
    keeper_ = std::move(owned);
}

Value::Value(const Object* object) {
    if (!object) return;
    type_ = &object->GetType();
    address_ = type_->GetShape().fromObject(const_cast<Object*>(object));
    keeper_ = object->weak_from_this().lock();
    hold_ = keeper_ ? Hold::Owned : Hold::Watched;
    if (keeper_) return;
    if (!object->alive_) object->alive_ = std::make_shared<bool>(true);
    keeper_ = object->alive_;
}

Value::Value(const Type& type, Hold hold, void* address, std::shared_ptr<const void> keeper)
    : type_(&type), hold_(hold), address_(address), keeper_(std::move(keeper)) {}

Value Value::Integer(const Type& type, int64_t bits) {
    // Cut to the type's width, then extended by its sign.
    const int spare = 64 - 8 * type.Size();
    const uint64_t top = static_cast<uint64_t>(bits) << spare;
    Value value;
    value.type_ = &type;
    value.integer_ = type.IsSigned() ? static_cast<int64_t>(top) >> spare : static_cast<int64_t>(top >> spare);
    return value;
}

Value Value::Adopt(Object* object) {
    const std::shared_ptr<Object> owner(object);
    return Value(object);
}

// A copy that holds plain pointers keeps their objects in memory, or else ends when one of them dies.
Value Value::Adopt(const Type& type, void* address, void (*destroy)(void*)) {
    const Value copy = Shared(type, address, std::shared_ptr<void>(address, destroy));
    std::vector<Value> pointees = detail::Pointees(copy);
    if (pointees.empty()) return copy;
    return Shared(type, address, detail::Tether(copy.keeper_, [pointees = std::move(pointees)] {
                      return std::ranges::any_of(pointees, &Value::HasDied);
                  }));
}

Value Value::Shared(const Type& type, void* address, std::shared_ptr<const void> owner) {
    const Hold hold = detail::IsTether(owner) ? Hold::Tethered : Hold::Owned;
    return Value(type, hold, address, std::move(owner));
}

Value Value::Inside(const Value& holder, const Type& type, void* address) {
    if (holder.IsOwned() && type.Kind() != TypeKind::Text && holder.type_->FindMark<UnsafeWhenGone>())
        return Shared(type, address, detail::Tether(nullptr, [holder] { return holder.IsGone(); }));
    return Value(type, holder.HasAddress() ? holder.hold_ : Hold::Pointed, address, holder.keeper_);
}

Value detail::WrapInstance(const Type& type, const void* instance, std::shared_ptr<const void> owner,
                           const Value& holder) {
    if (!instance) return {};
    void* address = const_cast<void*>(instance);
    if (const Object* object = type.GetShape().toObject ? type.GetShape().toObject(address) : nullptr) {
        if (!owner) return Value(object);
        const Type& actual = object->GetType();
        return Value::Shared(actual, actual.GetShape().fromObject(const_cast<Object*>(object)), std::move(owner));
    }
    return owner ? Value::Shared(type, address, std::move(owner)) : Value::Inside(holder, type, address);
}

bool Value::InstanceIsGone() const {
    if (HasDied() || (hold_ == Hold::Tethered && detail::IsCut(keeper_))) return true;
    const Object* object = ToObject();
    return object && object->IsGone();
}

void Value::ThrowNoType() {
    throw NullReferenceException("A null value has no type");
}

int64_t Value::IntegerOfReal() const {
    return hold_ == Hold::Real ? ToInt<int64_t>(real_) : 0;
}

double Value::RealOfInteger() const {
    if (hold_ != Hold::Integer || !type_) return 0;
    return type_->IsSigned() ? static_cast<double>(integer_) : static_cast<double>(static_cast<uint64_t>(integer_));
}

const std::string& Value::Text() const {
    if (GetType().Kind() != TypeKind::Text) throw InvalidCastException(type_->FullName() + " is not a text");
    return *static_cast<const std::string*>(Address());
}

void Value::ThrowDied() const {
    throw InvalidOperationException("This " + type_->FullName() + " no longer exists");
}

void* Value::AddressAs(const Type& type) const {
    if (type_ == &type) return Address();
    return HasAddress() ? type_->Cast(Address(), type) : nullptr;
}

Value Value::CastTo(const Type& type) const {
    void* address = AddressAs(type);
    return address ? Value(type, hold_, address, keeper_) : Value();
}

Object* Value::ToObject() const {
    return HasAddress() && type_->GetShape().toObject ? type_->GetShape().toObject(Address()) : nullptr;
}

const std::shared_ptr<const void>& Value::Owner() const {
    if (!IsOwned()) throw InvalidCastException("No Ref owns this " + GetType().FullName());
    return keeper_;
}

Value Value::Get(std::string_view member) const {
    return GetType().GetMember(member).Get(*this);
}

void Value::Set(std::string_view member, const Value& value) const {
    GetType().GetMember(member).Set(*this, value);
}

Value Value::Call(std::string_view method, std::initializer_list<Value> arguments) const {
    const Member& known = GetType().GetMember(method);
    return Member::InvokeBest(type_->FindMembers(known.Name()), *this, Arguments(arguments.begin(), arguments.size()));
}

std::string Value::ToString() const {
    if (!type_) return "";
    switch (type_->Kind()) {
        case TypeKind::Boolean: return BoolText(integer_ != 0);
        case TypeKind::Enumeration:
            if (const Type::Enumerator* enumerator = type_->FindEnumerator(integer_)) return enumerator->name;
            [[fallthrough]];
        case TypeKind::Integer:
            return type_->IsSigned() ? std::to_string(integer_) : std::to_string(static_cast<uint64_t>(integer_));
        case TypeKind::Real:
            return type_->Size() == sizeof(float) ? NumberText(static_cast<float>(real_)) : NumberText(real_);
        case TypeKind::Text: return Text();
        default:
            if (const Object* object = ToObject()) return object->ToString();
            if (const Member* own = Member::Choose(type_->FindMembers("ToString"), {}))
                return own->Invoke(*this, {}).ToString();
            return type_->FullName() + (type_->GetShape().isPlain ? TextOfFields(*this) : "");
    }
}

bool Value::operator==(const Value& other) const {
    if (type_ != other.type_) return false;
    if (hold_ == Hold::Integer) return integer_ == other.integer_;
    if (hold_ == Hold::Real) return real_ == other.real_;
    if (type_->Kind() == TypeKind::Text) return Text() == other.Text();
    // A new object may lie where a dead one did.
    return address_ == other.address_ && HasDied() == other.HasDied();
}

}  // namespace tarvex
