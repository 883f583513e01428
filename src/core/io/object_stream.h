#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>
#include <cstring>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "core/io/externalizable.h"
#include "core/io/memory_stream.h"
#include "core/reflection/array.h"
#include "core/reflection/convert.h"

// Typed values over a stream. Most classes need only Put and Get, which choose each encoding by the C++ type:
//
//     output.Put(ID, Name, Speed, Kind, Effect, Skills);
//     input.Get(ID, Name, Speed, Kind, Effect, Skills);
//
//     bool, integers, float, double   the primitive of that size and sign
//     enumeration                     one byte; a byte that no member has reads as 0
//     std::string                     UTF
//     Bytes                           byte block
//     std::vector<T>                  list of T
//     Array<T>                        array of T: a list with no limit on its size
//     std::optional of those four     the same, keeping null. Without it, null reads as empty.
//     Ref<T>                          type-tagged object, read as exactly T; as the class its id names if T is abstract
//     a record held by value          its own WriteExternal and ReadExternal, with no type id
//
// external_fields.h has the other encodings as adapters for these lists, and a macro that writes both functions.

namespace tarvex {

static_assert(std::endian::native == std::endian::little, "numbers are copied to and from streams as they are");

/// The tag ahead of an untyped value.
enum class DataType : std::uint8_t { NA, U8, S8, U16, S16, U32, S32, U64, S64, F32, F64, UTF, EXT };

namespace io_detail {

template <class T>
inline constexpr bool kIsOptional = false;
template <class T>
inline constexpr bool kIsOptional<std::optional<T>> = true;
template <class T>
inline constexpr bool kIsVector = false;
template <class T>
inline constexpr bool kIsVector<std::vector<T>> = true;
template <class T>
inline constexpr bool kIsArray = false;
template <class T>
inline constexpr bool kIsArray<Array<T>> = true;
template <class T>
inline constexpr bool kIsRef = false;
template <class T>
inline constexpr bool kIsRef<Ref<T>> = true;

/// A value, or an optional one, as a pointer that is null for none.
template <class T>
const auto* Present(const T& value) {
    if constexpr (kIsOptional<T>)
        return value ? &*value : nullptr;
    else
        return &value;
}

/// Stores what was read. A target that cannot be null takes null as empty.
template <class Target, class T>
void Store(Target& target, std::optional<T>&& read) {
    if constexpr (kIsOptional<Target>)
        target = std::move(read);
    else if (read)
        target = std::move(*read);
    else
        target.clear();
}

template <class T>
using Unwrapped = std::remove_cvref_t<decltype(*Present(std::declval<const T&>()))>;

/// For each field that starts a run of numbers, the size of the whole run; 0 for every other field. A run in memory
/// costs one bounds check.
template <class... T>
inline constexpr auto kRunSizes = [] {
    std::array<std::size_t, sizeof...(T)> sizes{(std::is_arithmetic_v<T> ? sizeof(T) : 0)...};
    for (std::size_t i = sizes.size(); i > 1; --i) {
        if (sizes[i - 2] != 0) sizes[i - 2] += std::exchange(sizes[i - 1], 0);
    }
    return sizes;
}();

}  // namespace io_detail

/// Writes typed values. A subclass encodes the primitives; everything else is built on them.
/// The factory is not owned, and may be null if no type-tagged object is written. Failures are IOExceptions.
class IOutputStream {
public:
    static constexpr std::size_t kMaxListSize = 0xFFFF;

    virtual ~IOutputStream() = default;

    const IExternalizableFactory* Factory() const { return factory_; }
    void SetFactory(const IExternalizableFactory* factory) { factory_ = factory; }

    virtual void PutBytes(std::optional<ByteView> bytes) = 0;
    virtual void PutBool(bool value) = 0;
    virtual void PutU8(std::uint8_t value) = 0;
    virtual void PutS8(std::int8_t value) = 0;
    virtual void PutU16(std::uint16_t value) = 0;
    virtual void PutS16(std::int16_t value) = 0;
    virtual void PutU32(std::uint32_t value) = 0;
    virtual void PutS32(std::int32_t value) = 0;
    virtual void PutU64(std::uint64_t value) = 0;
    virtual void PutS64(std::int64_t value) = 0;
    virtual void PutF32(float value) = 0;
    virtual void PutF64(double value) = 0;
    virtual void PutUTF(std::optional<std::string_view> text) = 0;

    /// Writes the values in order, each in the encoding of its type.
    template <class... T>
    void Put(const T&... values) {
        if (memory_) {
            [[maybe_unused]] const std::size_t* run = io_detail::kRunSizes<T...>.data();
            [[maybe_unused]] std::uint8_t* at = nullptr;
            (PutInMemory(values, *run++, at), ...);
        } else {
            (PutOne(values), ...);
        }
    }

    template <class E>
    void PutEnum8(E value) {
        Put(static_cast<std::uint8_t>(value));
    }

    /// The type id of the object's exact class, then its fields; id 0 for null.
    void PutExt(const IExternalizable* object);
    template <class T>
    void PutExt(const Ref<T>& object) {
        PutExt(object.get());
    }

    /// `items` is a vector or an optional one. `writer` takes an item, or is a member such as &IOutputStream::PutS32.
    template <class Items, class Writer>
    void PutArray(const Items& items, Writer writer) {
        const auto* present = io_detail::Present(items);
        if (!present) return Put(std::int32_t{-1});
        Put(static_cast<std::int32_t>(present->size()));
        for (const auto& item : *present) {
            if constexpr (std::is_member_pointer_v<Writer>)
                (this->*writer)(item);
            else
                writer(item);
        }
    }
    template <class Items>
    void PutArray(const Items& items) {
        PutArray(items, [this](const auto& item) { this->Put(item); });
    }

    /// As PutArray, but refuses more than kMaxListSize items.
    template <class Items, class... Writer>
    void PutList(const Items& items, Writer... writer) {
        if (const auto* present = io_detail::Present(items)) CheckListSize(present->size());
        PutArray(items, writer...);
    }

    /// Records without type ids. Null is written as empty.
    template <class Items>
    void PutStructArray(const Items& items) {
        if (io_detail::Present(items))
            PutArray(items);
        else
            Put(std::int32_t{0});
    }

    /// A DataType tag and the value. Anything but a number, a text or an IExternalizable is written as NA.
    void PutData(const Value& value);

    /// Any described object, as a byte block that holds its XML form.
    void PutObj2Xml(const Value& object);

protected:
    explicit IOutputStream(const IExternalizableFactory* factory) : factory_(factory) {}

    /// A subclass that writes plain little-endian numbers into memory names the memory here, and Put then stores
    /// numbers without a virtual call.
    MemoryStream* memory_ = nullptr;

private:
    template <class T>
    void PutOne(const T& value) {
        using Plain = io_detail::Unwrapped<T>;
        if constexpr (std::is_arithmetic_v<T>)
            PutNumber(value);
        else if constexpr (std::is_enum_v<T>)
            PutEnum8(value);
        else if constexpr (std::is_convertible_v<const Plain&, std::string_view>)
            PutUTF(value);
        else if constexpr (std::is_same_v<Plain, Bytes>)
            PutBytes(value);
        else if constexpr (io_detail::kIsVector<Plain>)
            PutList(value);
        else if constexpr (io_detail::kIsArray<Plain>)
            PutArray(value);
        else if constexpr (io_detail::kIsRef<T>)
            PutExt(value);
        else
            value.WriteExternal(*this);
    }

    template <class T>
    [[gnu::always_inline]] void PutInMemory(const T& value, [[maybe_unused]] std::size_t run,
                                            [[maybe_unused]] std::uint8_t*& at) {
        if constexpr (std::is_arithmetic_v<T>) {
            if (run != 0) at = memory_->Claim(run);
            std::memcpy(at, &value, sizeof value);
            at += sizeof value;
        } else {
            PutOne(value);
        }
    }

    template <class T>
    void PutNumber(T value) {
        if constexpr (std::is_same_v<T, bool>)
            PutBool(value);
        else if constexpr (std::is_same_v<T, float>)
            PutF32(value);
        else if constexpr (std::is_same_v<T, double>)
            PutF64(value);
        else if constexpr (sizeof(T) == 1)
            std::is_signed_v<T> ? PutS8(value) : PutU8(value);
        else if constexpr (sizeof(T) == 2)
            std::is_signed_v<T> ? PutS16(value) : PutU16(value);
        else if constexpr (sizeof(T) == 4)
            std::is_signed_v<T> ? PutS32(value) : PutU32(value);
        else
            std::is_signed_v<T> ? PutS64(value) : PutU64(value);
    }

    static void CheckListSize(std::size_t size);

    const IExternalizableFactory* factory_;
};

/// Reads what an IOutputStream wrote. The data is not trusted: running out of it, a count that it cannot hold and
/// objects nested deeper than kMaxDepth are IOExceptions. The factory is not owned, and only GetExtAny needs it.
class IInputStream {
public:
    static constexpr int kMaxDepth = 64;

    virtual ~IInputStream() = default;

    const IExternalizableFactory* Factory() const { return factory_; }
    void SetFactory(const IExternalizableFactory* factory) { factory_ = factory; }

    virtual std::optional<Bytes> GetBytes() = 0;
    virtual bool GetBool() = 0;
    virtual std::uint8_t GetU8() = 0;
    virtual std::int8_t GetS8() = 0;
    virtual std::uint16_t GetU16() = 0;
    virtual std::int16_t GetS16() = 0;
    virtual std::uint32_t GetU32() = 0;
    virtual std::int32_t GetS32() = 0;
    virtual std::uint64_t GetU64() = 0;
    virtual std::int64_t GetS64() = 0;
    virtual float GetF32() = 0;
    virtual double GetF64() = 0;
    /// Bytes that are not UTF-8 become U+FFFD.
    virtual std::optional<std::string> GetUTF() = 0;

    /// Reads into the fields in order, each in the encoding of its type.
    template <class... T>
    void Get(T&&... fields) {
        if (memory_) {
            [[maybe_unused]] const std::size_t* run = io_detail::kRunSizes<std::remove_cvref_t<T>...>.data();
            [[maybe_unused]] const std::uint8_t* at = nullptr;
            (GetFromMemory(fields, *run++, at), ...);
        } else {
            (GetOne(fields), ...);
        }
    }
    /// Reads one value in the encoding of its type.
    template <class T>
    T Read() {
        T value{};
        Get(value);
        return value;
    }

    /// Throws unless the rest of the data could hold `count` items. Call it before allocating for a count or a grid
    /// size that was read by hand.
    void CheckCount(std::int64_t count) const;

    /// E must be described: a byte that none of its members has reads as 0.
    template <class E>
    E GetEnum8() {
        return static_cast<E>(DefinedOrZero(TypeOf<E>(), Read<std::uint8_t>()));
    }

    /// Null for id 0; otherwise a new T, whatever class the id names.
    template <class T>
    Ref<T> GetExt() {
        if (Read<std::int32_t>() == 0) return nullptr;
        Ref<T> object = MakeRef<T>();
        ReadNested(*object);
        return object;
    }
    /// Null for id 0; otherwise `existing`, filled from the stream.
    template <class T>
    Ref<T> GetExt(Ref<T> existing) {
        if (Read<std::int32_t>() == 0) return nullptr;
        ReadNested(*existing);
        return existing;
    }
    /// An object of the class that the id names, or null for id 0.
    Ref<IExternalizable> GetExtAny();
    /// The same; an object that is not a T is an InvalidCastException.
    template <class T>
    Ref<T> GetExtAny() {
        return Cast<T>(GetExtAny());
    }

    /// A new object of an IExternalizable class, from its fields alone: for codecs that read the id themselves.
    Ref<IExternalizable> GetBody(const Type& type);

    /// None for null. `reader` returns the next item, or is a member such as &IInputStream::GetS32.
    template <class T, class Reader>
    std::optional<std::vector<T>> GetList(Reader reader) {
        const auto count = Read<std::int32_t>();
        if (count < 0) return std::nullopt;
        CheckCount(count);
        std::vector<T> items;
        items.reserve(std::min(count, kMaxReserved));
        for (std::int32_t i = 0; i < count; ++i) {
            if constexpr (std::is_member_pointer_v<Reader>)
                items.push_back((this->*reader)());
            else
                items.push_back(reader());
        }
        return items;
    }
    template <class T>
    std::optional<std::vector<T>> GetList() {
        return GetList<T>([this] { return Read<T>(); });
    }
    template <class T, class... Reader>
    std::optional<std::vector<T>> GetArray(Reader... reader) {
        return GetList<T>(reader...);
    }
    /// Null items read as empty.
    std::optional<std::vector<std::string>> GetUTFList();
    std::optional<std::vector<std::string>> GetUTFArray() { return GetUTFList(); }

    /// Objects of whichever classes their ids name. Null items are dropped.
    template <class T>
    std::optional<std::vector<Ref<T>>> GetListAny() {
        auto items = GetList<Ref<T>>([this] { return GetExtAny<T>(); });
        if (items) std::erase_if(*items, [](const Ref<T>& item) { return !item; });
        return items;
    }

    template <class T>
    std::vector<T> GetStructArray() {
        auto items = GetList<T>();
        if (!items) CheckCount(-1);
        return std::move(*items);
    }

    /// A tagged value. An unknown tag reads as NA, which carries no value.
    Value GetData(DataType& type);
    Value GetData();

    /// Reads a block of PutObj2Xml. Null for a null or empty block, and for a document that names no known class.
    Ref<Object> GetXml2Obj();
    template <class T>
    Ref<T> GetXml2Obj() {
        return Cast<T>(GetXml2Obj());
    }

protected:
    explicit IInputStream(const IExternalizableFactory* factory) : factory_(factory) {}

    /// The size of the unread data, where it is known.
    virtual std::optional<std::size_t> Remaining() const = 0;
    /// GetUTF into a text that cannot be null, which a subclass may do without a new allocation.
    virtual void GetText(std::string& text) { io_detail::Store(text, GetUTF()); }

    /// As in IOutputStream: the memory that Get may take little-endian numbers from directly.
    MemoryStream* memory_ = nullptr;

private:
    /// A longer list grows as its items really arrive, so a false count costs little memory.
    static constexpr std::int32_t kMaxReserved = 1024;

    template <class T>
    void GetOne(T& field) {
        using Plain = io_detail::Unwrapped<T>;
        if constexpr (std::is_arithmetic_v<T>)
            field = GetNumber<T>();
        else if constexpr (std::is_enum_v<T>)
            field = GetEnum8<T>();
        else if constexpr (std::is_same_v<T, std::string>)
            GetText(field);
        else if constexpr (std::is_same_v<Plain, std::string>)
            field = GetUTF();
        else if constexpr (std::is_same_v<Plain, Bytes>)
            io_detail::Store(field, GetBytes());
        else if constexpr (io_detail::kIsVector<Plain> || io_detail::kIsArray<Plain>)
            io_detail::Store(field, GetList<typename Plain::value_type>());
        else if constexpr (io_detail::kIsRef<T>)
            GetObject(field);
        else
            field.ReadExternal(*this);
    }

    template <class T>
    void GetObject(Ref<T>& field) {
        if constexpr (std::is_abstract_v<T>)
            field = GetExtAny<T>();
        else
            field = GetExt<T>();
    }

    template <class T>
    [[gnu::always_inline]] void GetFromMemory(T& field, [[maybe_unused]] std::size_t run,
                                              [[maybe_unused]] const std::uint8_t*& at) {
        if constexpr (std::is_arithmetic_v<T>) {
            if (run != 0) at = memory_->Consume(run);
            if constexpr (std::is_same_v<T, bool>)
                field = *at != 0;
            else
                std::memcpy(&field, at, sizeof field);
            at += sizeof field;
        } else {
            GetOne(field);
        }
    }

    template <class T>
    T GetNumber() {
        if constexpr (std::is_same_v<T, bool>)
            return GetBool();
        else if constexpr (std::is_same_v<T, float>)
            return GetF32();
        else if constexpr (std::is_same_v<T, double>)
            return GetF64();
        else if constexpr (sizeof(T) == 1)
            return std::is_signed_v<T> ? T(GetS8()) : T(GetU8());
        else if constexpr (sizeof(T) == 2)
            return std::is_signed_v<T> ? T(GetS16()) : T(GetU16());
        else if constexpr (sizeof(T) == 4)
            return std::is_signed_v<T> ? T(GetS32()) : T(GetU32());
        else
            return std::is_signed_v<T> ? T(GetS64()) : T(GetU64());
    }

    void ReadNested(IExternalizable& object);
    static std::uint8_t DefinedOrZero(const Type& enumeration, std::uint8_t value);

    const IExternalizableFactory* factory_;
    int depth_ = 0;
};

}  // namespace tarvex
