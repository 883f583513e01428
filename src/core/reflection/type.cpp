#include "core/reflection/type.h"

#include <algorithm>
#include <cstdlib>

#include <cxxabi.h>

#include "core/reflection/convert.h"
#include "core/reflection/member.h"
#include "core/text/strings.h"

namespace tarvex {

namespace {

/// Lengths come from files and scripts; no real array comes near this many elements.
constexpr int64_t kMaxArrayElements = 1 << 24;

std::string Demangled(const std::type_info& native) {
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(native.name(), nullptr, nullptr, nullptr),
                                                      &std::free);
    return name ? name.get() : native.name();
}

std::string_view NameOf(const Member* member) {
    return member->Name();
}

bool HoldsData(const Member& member) {
    if (!member.IsField() || member.IsStatic()) return false;
    const TypeKind kind = member.ValueType()->Kind();
    return kind != TypeKind::Event && kind != TypeKind::Function;
}

}  // namespace

std::string Type::FullName() const {
    if (!name_.empty()) return name_;
    switch (Kind()) {
        case TypeKind::Array: return ElementType().FullName() + (Rank() == 2 ? "[,]" : "[]");
        case TypeKind::List: return "List`1[" + ElementType().FullName() + "]";
        case TypeKind::Map: return "HashMap`2[" + KeyType().FullName() + "," + ElementType().FullName() + "]";
        case TypeKind::Function: return "Function";
        case TypeKind::Event: return "Event";
        default: return Demangled(native_);
    }
}

std::string Type::Name() const {
    if (Kind() == TypeKind::Array) return ElementType().Name() + (Rank() == 2 ? "[,]" : "[]");
    std::string name = FullName();
    name = name.substr(0, name.find('['));
    return name.substr(name.find_last_of(".+:") + 1);
}

bool Type::IsA(const Type& other) const {
    if (this == &other || other.Kind() == TypeKind::Any) return true;
    return std::ranges::any_of(bases_, [&](const BaseLink& base) { return base.type->IsA(other); });
}

void* Type::Upcast(void* instance, const Type& other) const {
    if (this == &other) return instance;
    for (const BaseLink& base : bases_) {
        if (void* found = base.type->Upcast(base.upcast(instance), other)) return found;
    }
    return nullptr;
}

void* Type::Cast(void* instance, const Type& other) const {
    if (void* found = Upcast(instance, other)) return found;
    // An object also is whatever C++ says it is, whether or not its description lists that.
    Object* object = shape_.toObject && other.shape_.fromObject ? shape_.toObject(instance) : nullptr;
    return object ? other.shape_.fromObject(object) : nullptr;
}

const Type& Type::ElementType() const {
    if (shape_.sequence) return shape_.sequence->element.type();
    if (shape_.map) return shape_.map->element.type();
    throw InvalidOperationException(FullName() + " has no elements");
}

const Type& Type::KeyType() const {
    if (!shape_.map) throw InvalidOperationException(FullName() + " has no keys");
    return shape_.map->key.type();
}

const Type::Enumerator* Type::FindEnumerator(int64_t value) const {
    const auto found = std::ranges::find(enumerators_, value, &Enumerator::value);
    return found == enumerators_.end() ? nullptr : &*found;
}

const Type::Enumerator* Type::FindEnumerator(std::string_view name) const {
    auto found = std::ranges::find(enumerators_, name, &Enumerator::name);
    if (found == enumerators_.end()) {
        found = std::ranges::find_if(enumerators_,
                                     [&](const Enumerator& each) { return EqualsIgnoreCase(each.name, name); });
    }
    return found == enumerators_.end() ? nullptr : &*found;
}

std::span<const Member* const> Type::FindMembers(std::string_view name) const {
    const auto found = std::ranges::equal_range(membersByName_, name, {}, NameOf);
    return {found.begin(), found.end()};
}

const Member* Type::FindMember(std::string_view name) const {
    const auto found = std::ranges::lower_bound(membersByName_, name, {}, NameOf);
    return found != membersByName_.end() && (*found)->Name() == name ? *found : nullptr;
}

const Member& Type::GetMember(std::string_view name) const {
    const Member* member = FindMember(name);
    if (!member) throw ArgumentException(FullName() + " has no member " + std::string(name));
    return *member;
}

const void* Type::FindMark(const std::type_info& kind) const {
    for (const Type* type = this; type; type = type->Base()) {
        if (const void* mark = type->marks_.Find(kind)) return mark;
    }
    return nullptr;
}

Value Type::Create(Arguments arguments) const {
    if (Kind() == TypeKind::Array && !arguments.empty()) return CreateArray(arguments);
    if (IsAbstract()) throw InvalidOperationException("Cannot create the abstract class " + FullName());
    if (!constructors_.empty() && (!arguments.empty() || !shape_.create))
        return Member::InvokeBest(constructors_, {}, arguments);
    if (shape_.create && arguments.empty()) return shape_.create();
    throw InvalidOperationException(FullName() + (Kind() == TypeKind::Class && !described_
                                                      ? " has not been described"
                                                      : " has no such constructor"));
}

Value Type::CreateArray(Arguments lengths) const {
    if (std::ssize(lengths) != Rank() || !shape_.sequence->resize)
        throw ArgumentException("Wrong number of lengths for " + FullName());
    int checked[2] = {1, 1};
    for (size_t i = 0; i < lengths.size(); ++i) checked[i] = lengths[i].As<int>();
    if (checked[0] < 0 || checked[1] < 0 || int64_t{checked[0]} * checked[1] > kMaxArrayElements)
        throw ArgumentException("Impossible length for " + FullName());
    const Value array = shape_.create();
    shape_.sequence->resize(array.Address(), checked);
    return array;
}

// Runs again whenever a base class is described, which is why descriptions may come in any order.
void Type::IndexMembers() {
    members_ = ownMembers_;
    for (const BaseLink& base : bases_) {
        for (const Member* member : base.type->members_) {
            if (std::ranges::find(members_, member) == members_.end()) members_.push_back(member);
        }
    }
    membersByName_ = members_;
    std::ranges::stable_sort(membersByName_, {}, NameOf);
    fields_.clear();
    std::ranges::copy_if(members_, std::back_inserter(fields_),
                         [](const Member* member) { return HoldsData(*member); });
    for (Type* derived : derived_) derived->IndexMembers();
}

}  // namespace tarvex
