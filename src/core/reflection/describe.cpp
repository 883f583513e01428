/*
 * Collects the description of one class or enumeration and hands it to the registry. The
 * constructor picks the `Type` to fill, the calls that follow append bases, enumerators and
 * members to it, and the destructor publishes the result. Order matters in between, because
 * modifiers such as defaults and marks act on whichever member was added last.
 */
#include "core/reflection/describe.h"

#include "core/reflection/registry.h"

namespace tarvex::detail {

Invoker MakeInvoker(const Invoker& signature, const void* target, size_t size) {
    Invoker invoker = signature;
    // The callable is kept as raw bytes, which `Thunk::Run` copies back into an `F`. `size` is not
    // checked here, so it must fit `Invoker::target`.
    std::memcpy(invoker.target, target, size);
    return invoker;
}

ClassBuilder::ClassBuilder(const Type& type, std::string_view fullName) {
    // A name already present means the type has been described, so this must be tested before the
    // name is set below.
    if (!type.name_.empty()) scratch_.reset(new Type(type.native_, type.shape_));
    type_ = scratch_ ? scratch_.get() : &Registry::Instance().Intern(type.native_, type.shape_);
    type_->name_ = fullName;
}

ClassBuilder::~ClassBuilder() {
    if (!scratch_) Registry::Instance().Publish(*type_, std::move(members_));
}

Member& ClassBuilder::Add(const char* name, MemberKind kind, bool isStatic, const Declared* declared) {
    // Each member has its own allocation, so the pointers kept in the type's lists stay valid
    // while `members_` grows and when it is moved to the registry.
    Member& member = *members_.emplace_back(std::make_unique<Member>());
    member.name_ = name;
    member.kind_ = kind;
    member.isStatic_ = isStatic;
    member.declaringType_ = type_;
    member.declared_ = declared;
    // Brings the member's type into being, so that an array type can be found by its name from now on.
    if (declared) declared->type();
    (kind == MemberKind::Constructor ? type_->constructors_ : type_->ownMembers_).push_back(&member);
    return member;
}

Member& ClassBuilder::Last() {
    if (members_.empty()) throw InvalidOperationException(type_->name_ + " has no member to modify yet");
    return *members_.back();
}

void ClassBuilder::AddBase(const Type& base, void* (*upcast)(void*)) {
    type_->bases_.push_back({&base, upcast});
}

void ClassBuilder::AddEnumerator(const char* name, int64_t value) {
    type_->enumerators_.push_back({name, value});
}

void ClassBuilder::AddField(const char* name, const Storage& storage, ptrdiff_t offset, bool isConst) {
    Member& field = Add(name, MemberKind::Field, false, &storage.declared);
    field.storage_ = &storage;
    field.offset_ = offset;
    field.isReadOnly_ = isConst;
}

void ClassBuilder::AddStaticField(const char* name, const Storage& storage, const void* address, bool isConst) {
    Member& field = Add(name, MemberKind::Field, true, &storage.declared);
    field.storage_ = &storage;
    field.staticAddress_ = const_cast<void*>(address);
    field.isReadOnly_ = isConst;
}

void ClassBuilder::AddConstant(const char* name, const Declared& declared, Value value) {
    // A constant has no storage or address; its value is the single entry in `defaults_`.
    Add(name, MemberKind::Field, true, &declared).defaults_.push_back(std::move(value));
}

void ClassBuilder::AddProperty(const char* name, bool isStatic, const Invoker& getter, const Invoker& setter) {
    if (getter.parameterCount != 0 || (setter.thunk && setter.parameterCount != 1))
        throw ArgumentException(type_->name_ + "." + name + ": a getter takes no parameter and a setter takes one");
    // A write-only property has no getter thunk and takes its type from the setter's one
    // parameter, which the check above has ensured.
    Member& property = Add(name, MemberKind::Property, isStatic, getter.thunk ? getter.result : setter.parameters);
    property.call_ = getter;
    property.setter_ = setter;
}

void ClassBuilder::AddMethod(const char* name, bool isStatic, const Invoker& call) {
    Add(name, MemberKind::Method, isStatic, call.result).call_ = call;
}

void ClassBuilder::AddConstructor(const Invoker& call) {
    Add("new", MemberKind::Constructor, true, call.result).call_ = call;
}

void ClassBuilder::SetDefaultConstructor(Value (*create)()) {
    // The last call wins: `Factory` passes null to clear what the `Class` constructor set.
    type_->shape_.create = create;
}

void ClassBuilder::SetAbstract() {
    type_->shape_.isAbstract = true;
}

void ClassBuilder::SetReadOnly() {
    Last().isReadOnly_ = true;
}

void ClassBuilder::SetDefaults(std::initializer_list<Value> values) {
    Member& method = Last();
    // With two parameters, `Defaults(1, true)` passes as 2 > 2 is false, while three values throw.
    // A property's `call_` is its getter, with no parameters, so even one value is refused.
    if (values.size() > method.call_.parameterCount || method.TakesRest())
        throw ArgumentException(method.QualifiedName() + " cannot have these defaults");
    method.defaults_ = values;
}

void ClassBuilder::SetTypeId(int32_t id) {
    // Goes to the class even after members were added, unlike `AddDesc`.
    type_->marks_.Add(MessageType{id});
}

void ClassBuilder::AddDesc(const char* desc, const char* category, bool editable) {
    CurrentMarks().Add(DescAttribute{desc, category, editable});
}

Marks& ClassBuilder::CurrentMarks() {
    return members_.empty() ? type_->marks_ : members_.back()->marks_;
}

}  // namespace tarvex::detail
