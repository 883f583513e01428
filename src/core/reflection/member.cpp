/*
 * Reads, writes and calls described members through erased pointers. `InvokeBest` handles
 * overloads: `Choose` ranks them by `Cost` with the arguments as given, and if none fits, the
 * arguments are coerced for one overload after another. `Invoke` then converts the arguments,
 * fills in defaults, gathers the rest and calls the thunk. `Get`, `View` and `Set` work on storage
 * where there is some, and otherwise on a constant, the getter or the setter. `InstanceOf` checks
 * the owner wherever an instance is needed.
 */
#include "core/reflection/member.h"

#include <algorithm>

#include <fmt/format.h>

#include "core/reflection/coercion.h"
#include "core/reflection/convert.h"
#include "core/reflection/lifetimes.h"
#include "core/reflection/value_buffer.h"
#include "core/util/error.h"

namespace tarvex {

namespace {

/// So that an overload that takes exactly the arguments beats one that needs defaults or gathers them.
constexpr int kCostOfDefault = 1;
constexpr int kCostOfGathering = 128;

/// Passed as the owner of static members.
constinit Value kNobody;

bool IsReadByReference(const Declared& declared) {
    if (declared.holding != Holding::Direct) return false;
    const Type& type = declared.type();
    return type.Kind() != TypeKind::Text && !type.GetShape().isPlain;
}

bool IsOptionalContainer(const Declared& declared) {
    return declared.holding == Holding::Optional && (declared.type().IsSequence() || declared.type().GetShape().map);
}

/// The container in an optional field, where it lies. It is gone for as long as the field is empty.
Value WhilePresent(const Member& field, const Value& owner) {
    const Value container = field.View(owner);
    if (container.IsNull()) return {};
    // The field is viewed again at each check, so the container counts as present once more after
    // the field is refilled. Members live as long as the process, so `field` can be held by
    // reference; `owner` is copied.
    const auto isGone = [&field, owner] { return owner.IsGone() || field.View(owner).IsNull(); };
    return Value::Shared(container.GetType(), container.Address(), detail::Tether(nullptr, isGone));
}

/// Whether there is nothing to convert, fill in or gather.
bool FitExactly(Arguments arguments, std::span<const Declared> parameters) {
    // `equal` also wants equal counts, so a call that leaves out a default does not pass here.
    // Types are compared by address, so an argument of a derived class goes through conversion.
    return std::ranges::equal(arguments, parameters, [](const Value& argument, const Declared& parameter) {
        return !argument.IsNull() && &argument.GetType() == &parameter.type() && !argument.IsGone();
    });
}

bool NeedCoercion(Arguments arguments, std::span<const Declared> parameters) {
    for (size_t i = 0; i < std::min(arguments.size(), parameters.size()); ++i) {
        if (Coerce(arguments[i], parameters[i])) return true;
    }
    return false;
}

/// Whether the first item of a table fits the list that it is passed for. This tells overloads for lists of different
/// classes apart. A later item that does not fit is left to the conversion, whose error names it.
bool FirstItemFits(const Value& argument, const Declared& parameter) {
    const auto* table = argument.IsNull() || !parameter.type().IsSequence() ? nullptr : argument.To<ForeignTable>();
    if (!table) return true;
    const std::vector<Value> items = table->Items();
    const Declared& element = parameter.type().GetShape().sequence->element;
    // An empty table fits any list. Otherwise a cost of 0 still counts as a fit, because the
    // optional is tested and not its number.
    return items.empty() || ConversionCost(Coerced(items.front(), element), element);
}

/// The arguments, with those coerced that would not fit their parameters otherwise.
std::vector<Value> CoercedFor(const Member& method, Arguments arguments, bool isOverloaded) {
    std::vector<Value> coerced(arguments.begin(), arguments.end());
    for (size_t i = 0; i < std::min(coerced.size(), method.Parameters().size()); ++i) {
        const Declared& parameter = method.Parameters()[i];
        // Every value can be coerced to a flag, so an overload with one would accept any wrong argument.
        if (isOverloaded && parameter.type().Kind() == TypeKind::Boolean && !coerced[i].IsNull()) continue;
        coerced[i] = Coerced(coerced[i], parameter);
    }
    return coerced;
}

/// The values of an array, or of a table without named fields, that was given alone for all the rest.
std::optional<std::vector<Value>> GivenInOne(Arguments rest) {
    if (rest.size() != 1 || rest[0].IsNull()) return std::nullopt;
    if (const auto* array = rest[0].To<Array<Value>>()) return *array;
    const auto* table = dynamic_cast<const ForeignTable*>(rest[0].ToObject());
    if (!table) return std::nullopt;
    std::vector<Value> items = table->Items();
    // Equal counts mean that the table holds nothing but list items. Two items and one named field
    // make 3 entries against 2 items, so that table stays a single argument.
    return items.size() == table->Entries().size() ? std::optional(std::move(items)) : std::nullopt;
}

/// Runs a member's own code. Errors of these kinds come from checks that know nothing of the place, so they get its
/// name.
template <class Call>
Value RunNamed(const Member& member, Call call) {
    const auto named = [&](const std::exception& error) {
        return member.DeclaringType().FullName() + "." + member.Name() + ": " + error.what();
    };
    // Thrown again as the same kind, so that callers who catch it by type still do; other
    // exceptions pass through unchanged.
    try {
        return call();
    } catch (const NullReferenceException& error) {
        throw NullReferenceException(named(error));
    } catch (const OutOfRangeException& error) {
        throw OutOfRangeException(named(error));
    }
}

}  // namespace

std::string Member::QualifiedName() const {
    return declaringType_->FullName() + "." + name_;
}

std::span<const Declared> Member::Parameters() const {
    return {call_.parameters, call_.parameterCount};
}

bool Member::CanRead() const {
    if (IsField()) return true;
    // A method whose parameters all have defaults does not count as readable: the number must be
    // 0.
    return kind_ != MemberKind::Constructor && call_.thunk && call_.result && call_.parameterCount == 0;
}

bool Member::CanWrite() const {
    return !isReadOnly_ && (storage_ ? storage_->store != nullptr : setter_.thunk != nullptr);
}

void* Member::InstanceOf(const Value& owner) const {
    if (isStatic_) return nullptr;
    if (owner.IsNull()) throw NullReferenceException(QualifiedName() + " needs an instance");
    // The offset and the thunk expect an instance of the declaring class, so the address is asked
    // for as that class and not as the owner's own, which may be derived.
    void* instance = owner.AddressAs(*declaringType_);
    if (!instance) throw InvalidCastException(QualifiedName() + " does not belong to " + owner.GetType().FullName());
    return instance;
}

void* Member::FieldAddress(const Value& owner) const {
    return isStatic_ ? staticAddress_ : static_cast<char*>(InstanceOf(owner)) + offset_;
}

Value Member::Get(const Value& owner) const {
    // Goes first, because an optional is not held directly and the next line would load a copy of
    // the container.
    if (storage_ && IsOptionalContainer(*declared_)) return WhilePresent(*this, owner);
    if (storage_) return IsReadByReference(*declared_) ? View(owner) : storage_->load(FieldAddress(owner), nullptr);
    if (IsField()) return defaults_.front();
    if (!CanRead()) throw InvalidOperationException(QualifiedName() + " cannot be read");
    return Invoke(owner, {});
}

Value Member::View(const Value& owner) const {
    if (!storage_) return Get(owner);

    // A static member passes `kNobody` rather than null, since null asks `load` for a copy, as in
    // `Get`.
    return storage_->load(FieldAddress(owner), isStatic_ ? &kNobody : &owner);
}

void Member::Set(const Value& owner, const Value& value) const {
    if (!CanWrite()) throw InvalidOperationException(QualifiedName() + " cannot be written");
    // Converted before anything is touched, so a value that does not fit leaves the member as it
    // was. A property goes by its setter's parameter and not by `declared_`.
    const Value converted = ConvertArgument(value, storage_ ? *declared_ : setter_.parameters[0], 0);
    if (storage_) return storage_->store(FieldAddress(owner), converted);
    void* const instance = InstanceOf(owner);
    RunNamed(*this, [&] { return setter_.thunk(setter_, owner, instance, &converted, {}); });
}

bool Member::TakesRest() const {
    return call_.parameterCount > 0 && call_.parameters[call_.parameterCount - 1].holding == Holding::Rest;
}

// With three parameters, the last one gathering, two or more arguments will do, and defaults are
// not counted. With three ordinary ones and one default, it takes two or three.
bool Member::AcceptsCount(size_t count) const {
    if (TakesRest()) return count + 1 >= call_.parameterCount;
    return count <= call_.parameterCount && count + defaults_.size() >= call_.parameterCount;
}

Value Member::ConvertArgument(const Value& argument, const Declared& declared, size_t position) const {
    try {
        return Convert(argument, declared);
    } catch (const InvalidCastException& error) {
        if (IsField() || IsProperty()) throw InvalidCastException(QualifiedName() + ": " + error.what());
        throw InvalidCastException(fmt::format("{}, argument {}: {}", QualifiedName(), position + 1, error.what()));
    }
}

Value Member::Invoke(const Value& owner, Arguments arguments) const {
    if (!call_.thunk) throw InvalidOperationException(QualifiedName() + " cannot be called");
    const auto run = [&](const Value* converted, Arguments rest = {}) {
        void* const instance = InstanceOf(owner);
        return RunNamed(*this,
                        [&] { return call_.thunk(call_, isStatic_ ? kNobody : owner, instance, converted, rest); });
    };
    if (FitExactly(arguments, Parameters())) return run(arguments.data());
    if (!AcceptsCount(arguments.size()))
        throw ArgumentException(fmt::format("{} does not take {} arguments", QualifiedName(), arguments.size()));

    const size_t named = call_.parameterCount - (TakesRest() ? 1 : 0);
    ValueBuffer converted(call_.parameterCount);
    for (size_t i = 0; i < named; ++i) {
        // Defaults belong to the last parameters: with 3 parameters and 1 default, the parameter
        // at index 2 reads default 2 + 1 - 3 = 0. A gathering member needs none here, as
        // `AcceptsCount` asked for all its named arguments.
        const Value& given = i < arguments.size() ? arguments[i] : defaults_[i + defaults_.size() - named];
        converted.Emplace([&] { return ConvertArgument(given, call_.parameters[i], i); });
    }
    if (!TakesRest()) return run(converted.All().data());
    // Fills the slot of the gathering parameter, as the thunk takes one value for each parameter;
    // the gathered ones go in `rest`.
    converted.Emplace([] { return Value(); });
    const Arguments rest = arguments.subspan(named);
    // Has to outlive `run`, which gets a span into it. Given (1, [2, 3]) with one named parameter,
    // the rest becomes 2 and 3.
    const std::optional<std::vector<Value>> inOne = GivenInOne(rest);
    return run(converted.All().data(), inOne ? Arguments(*inOne) : rest);
}

std::optional<int> Member::Cost(Arguments arguments) const {
    if (IsField() || IsProperty() || !AcceptsCount(arguments.size())) return std::nullopt;
    const size_t named = call_.parameterCount - (TakesRest() ? 1 : 0);
    int total = TakesRest() ? kCostOfGathering : 0;
    for (size_t i = 0; i < named; ++i) {
        const auto cost = i < arguments.size() ? ConversionCost(arguments[i], call_.parameters[i]) : kCostOfDefault;
        if (!cost || (i < arguments.size() && !FirstItemFits(arguments[i], call_.parameters[i]))) return std::nullopt;
        total += *cost;
    }
    return total;
}

const Member* Member::Choose(std::span<const Member* const> overloads, Arguments arguments) {
    const Member* best = nullptr;
    int bestCost = 0;
    for (const Member* overload : overloads) {
        const std::optional<int> cost = overload->Cost(arguments);
        if (cost && (!best || *cost < bestCost)) best = overload, bestCost = *cost;
    }
    return best;
}

Value Member::InvokeBest(std::span<const Member* const> overloads, const Value& owner, Arguments arguments) {
    if (overloads.empty()) throw ArgumentException("There is nothing to call");
    const bool isOverloaded = overloads.size() > 1;
    // A lone overload that needs no coercion skips the costing, and `Invoke` itself reports a
    // misfit.
    if (!isOverloaded && !NeedCoercion(arguments, overloads.front()->Parameters()))
        return overloads.front()->Invoke(owner, arguments);
    // Tried before coercion, so an overload that takes the arguments as they are wins over one
    // that needs them changed.
    if (const Member* best = Choose(overloads, arguments)) return best->Invoke(owner, arguments);
    // The first that fits after coercion is taken and costs are not compared, so the order of the
    // overloads matters here.
    for (const Member* overload : overloads) {
        const std::vector<Value> coerced = CoercedFor(*overload, arguments, isOverloaded);
        // Without other overloads `Invoke` reports more exactly what is wrong with the arguments.
        if (!isOverloaded || overload->Cost(coerced)) return overload->Invoke(owner, coerced);
    }
    // Reached with several overloads only, since a single one has returned from the loop.
    std::string types;
    for (const Value& argument : arguments)
        types += (types.empty() ? "" : ", ") + (argument.IsNull() ? "null" : argument.GetType().FullName());
    throw ArgumentException(fmt::format("No overload of {} takes ({})", overloads.front()->QualifiedName(), types));
}

}  // namespace tarvex
