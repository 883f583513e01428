#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "core/reflection/marks.h"
#include "core/reflection/value.h"

namespace tarvex {

class Member;

enum class TypeKind : uint8_t {
    Any,  ///< `Value`: "System.Object", to which everything can be assigned.
    Boolean,
    Integer,
    Real,
    Text,
    Enumeration,
    Class,
    Array,  ///< `Array`, `Array2D`, `std::array` and `Bytes`.
    List,   ///< `std::vector`.
    Map,    ///< `HashMap`.
    Function,
    Event,
};

/// How C++ spells a use of a type: `T`, `std::optional<T>`, `Ref<T>` or `Weak<T>`, `T*`, or `Arguments`.
enum class Holding : uint8_t { Direct, Optional, Shared, Pointer, Rest };

/// The declared type of a member, parameter or element.
struct Declared {
    const Type& (*type)();
    Holding holding;
};

/// How to read and write one kind of storage. `store` is null where it cannot be assigned.
struct Storage {
    Declared declared;
    /// Without a holder, texts, records and containers are copied; with one they are referred to where they lie.
    Value (*load)(void* address, const Value* holder);
    /// Takes a value that is already converted.
    void (*store)(void* address, const Value& value);
};

namespace detail {

struct SequenceOps {
    Declared element;
    int rank;
    size_t (*length)(const void* sequence, int dimension);
    Value (*get)(void* sequence, size_t position, const Value* holder);
    void (*set)(void* sequence, size_t position, const Value& item);
    /// Null for a fixed length.
    void (*resize)(void* sequence, const int* lengths);
};

struct MapOps {
    Declared key;
    Declared element;
    size_t (*count)(const void* map);
    void (*keys)(const void* map, std::vector<Value>& keys);
    bool (*get)(void* map, const Value& key, const Value* holder, Value& found);
    void (*set)(void* map, const Value& key, const Value& item);
    /// Removes every entry when given null.
    void (*remove)(void* map, const Value* key);
};

struct FunctionOps {
    std::span<const Declared> parameters;
    Value (*wrap)(const Ref<Callable>& callable);
    Value (*invoke)(const void* function, const Value* arguments);
};

struct EventOps {
    void (*add)(void* event, const Ref<Callable>& handler);
    /// Removes every handler when given null.
    void (*remove)(void* event, const Callable* handler);
};

/// What the compiler knows of a type without any description.
struct Shape {
    TypeKind kind;
    /// Of a number or enumeration, in bytes.
    uint8_t size = 0;
    bool isSigned = false;
    bool isAbstract = false;
    /// Small records, such as vectors and colours, that reading a field copies.
    bool isPlain = false;
    Value (*create)() = nullptr;
    Object* (*toObject)(void* instance) = nullptr;
    void* (*fromObject)(Object* object) = nullptr;
    const SequenceOps* sequence = nullptr;
    const MapOps* map = nullptr;
    const FunctionOps* function = nullptr;
    const EventOps* event = nullptr;
};

class ClassBuilder;
class Registry;

}  // namespace detail

/// One type as data files and scripts see it. `TypeOf<T>()` (convert.h) gives it for a C++ type, `ReflectionUtil`
/// finds it by name, and describe.h says how a class gets its name and members.
///
/// There is one `Type` for each type and it lives as long as the process, so compare addresses. Describe on one
/// thread at start-up; after that any thread may read.
class Type {
public:
    struct Enumerator {
        std::string name;
        int64_t value;
    };

    Type(const Type&) = delete;
    Type& operator=(const Type&) = delete;

    TypeKind Kind() const { return shape_.kind; }
    /// Boolean, integer or real.
    bool IsPrimitive() const { return Kind() >= TypeKind::Boolean && Kind() <= TypeKind::Real; }
    bool IsSequence() const { return shape_.sequence != nullptr; }
    bool IsAbstract() const { return shape_.isAbstract; }
    bool IsDescribed() const { return described_; }
    /// Width in bytes and sign of a number or enumeration.
    int Size() const { return shape_.size; }
    bool IsSigned() const { return shape_.isSigned; }

    /// "Space.Outer+Inner"; "System.Int32[,]". A class without a description has its C++ name.
    std::string FullName() const;
    /// "Inner".
    std::string Name() const;

    /// Null for a root class.
    const Type* Base() const { return bases_.empty() ? nullptr : bases_.front().type; }
    /// Whether this is `other`, derives from it or implements it, by the descriptions.
    bool IsA(const Type& other) const;
    /// An instance of this type seen as `other`; null when it is none.
    void* Cast(void* instance, const Type& other) const;

    /// Of an array or list, or the values of a map.
    const Type& ElementType() const;
    const Type& KeyType() const;
    /// The number of dimensions of an array or list.
    int Rank() const { return shape_.sequence ? shape_.sequence->rank : 0; }

    std::span<const Enumerator> Enumerators() const { return enumerators_; }
    const Enumerator* FindEnumerator(int64_t value) const;
    /// Ignores letter case.
    const Enumerator* FindEnumerator(std::string_view name) const;

    /// Fields, properties and methods in the order described, the class's own before those it inherits.
    std::span<const Member* const> Members() const { return members_; }
    /// The same in ordinal order of their names.
    std::span<const Member* const> MembersByName() const { return membersByName_; }
    /// Only the instance fields that hold data (no events or callbacks), in the order of `Members`.
    std::span<const Member* const> Fields() const { return fields_; }
    /// The overloads of a name, the most derived class's first.
    std::span<const Member* const> FindMembers(std::string_view name) const;
    const Member* FindMember(std::string_view name) const;
    /// Throws where `FindMember` gives null.
    const Member& GetMember(std::string_view name) const;

    /// The class's own marks.
    const Marks& GetMarks() const { return marks_; }
    /// The mark of this class or else of its nearest base class that has one.
    template <class A>
    const A* FindMark() const {
        return static_cast<const A*>(FindMark(typeid(A)));
    }

    /// A new instance from the constructor that fits; for an array the arguments are the lengths. Throws when none
    /// fits or the class is abstract.
    Value Create(Arguments arguments = {}) const;

    const detail::Shape& GetShape() const { return shape_; }

private:
    friend class detail::ClassBuilder;
    friend class detail::Registry;

    struct BaseLink {
        const Type* type;
        void* (*upcast)(void* instance);
    };

    Type(const std::type_info& native, const detail::Shape& shape) : native_(native), shape_(shape) {}
    const void* FindMark(const std::type_info& kind) const;
    void* Upcast(void* instance, const Type& other) const;
    Value CreateArray(Arguments lengths) const;
    void IndexMembers();

    const std::type_info& native_;
    detail::Shape shape_;
    bool described_ = false;
    std::string name_;
    Marks marks_;
    std::vector<BaseLink> bases_;
    std::vector<Type*> derived_;
    std::vector<Enumerator> enumerators_;
    std::vector<const Member*> constructors_;
    std::vector<const Member*> ownMembers_;
    std::vector<const Member*> members_;
    std::vector<const Member*> membersByName_;
    std::vector<const Member*> fields_;
};

/// `value` as exactly the declared type, or an exception that names both types. Numbers convert among themselves
/// (reals are cut toward zero) and to enumerations, null to an empty text, container or callback, an object to its
/// base classes, a `Callable` to a callback, and a `ForeignTable` or another container element by element.
Value Convert(const Value& value, const Declared& declared);

/// How far `Convert` would have to go, for choosing among overloads: 0 for an exact fit, nothing when it cannot.
std::optional<int> ConversionCost(const Value& value, const Declared& declared);

}  // namespace tarvex
