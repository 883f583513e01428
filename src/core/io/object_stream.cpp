/*
 * Builds the untyped and object encodings on top of the primitives that subclasses supply. An
 * object travels as its class id and then whatever its WriteExternal puts out; reading looks the
 * id up in the factory, creates the object and lets it read its own fields. Untyped values get a
 * one-byte tag ahead of them, which picks the matching primitive on both sides. Counts and nesting
 * depth are checked here before they can cost memory or stack.
 */
#include "core/io/object_stream.h"

#include <utility>

#include <fmt/format.h>

#include "core/util/scope_exit.h"

namespace tarvex {

namespace {

const IExternalizableFactory& RequireFactory(const IExternalizableFactory* factory) {
    if (!factory) throw IOException("A type-tagged object needs a stream with a factory");
    return *factory;
}

[[noreturn]] void ThrowUnresolved(std::string_view what) {
    throw IOException(fmt::format("Can Not Resolve IExternalizable Message : {}", what));
}

const IExternalizable* AsExternalizable(const Value& value) {
    return dynamic_cast<const IExternalizable*>(value.ToObject());
}

DataType TagOf(const Value& value) {
    if (value.IsNull()) return DataType::NA;
    const Type& type = value.GetType();
    switch (type.Kind()) {
        case TypeKind::Integer: {
            // A char16_t is of integer kind but has no tag, so it must leave before the size is
            // turned into one.
            if (&type == &TypeOf<char16_t>()) return DataType::NA;
            // The integer tags come in pairs of growing width, the unsigned one first.
            const int pair = std::countr_zero(static_cast<unsigned>(type.Size()));
            // A signed 4-byte integer has pair 2, so 1 + 2 * 2 + 1 = 6, which is S32. Reordering
            // DataType breaks this sum as well as data already written.
            return static_cast<DataType>(static_cast<int>(DataType::U8) + 2 * pair + (type.IsSigned() ? 1 : 0));
        }
        case TypeKind::Real: return type.Size() == sizeof(float) ? DataType::F32 : DataType::F64;
        case TypeKind::Text: return DataType::UTF;
        case TypeKind::Class: return AsExternalizable(value) ? DataType::EXT : DataType::NA;
        default: return DataType::NA;
    }
}

}  // namespace

void IOutputStream::PutExt(const IExternalizable* object) {
    // Null needs no factory, so a stream without one can still write it.
    if (!object) return Put(std::int32_t{0});
    const Type& type = object->GetType();
    const std::int32_t id = RequireFactory(factory_).GetTypeID(type);
    // Written before the check, so a class without an id leaves a 0 in the stream when this
    // throws.
    Put(id);
    if (id == 0) ThrowUnresolved(type.FullName());
    object->WriteExternal(*this);
}

void IOutputStream::PutData(const Value& value) {
    const DataType tag = TagOf(value);
    PutEnum8(tag);
    switch (tag) {
        case DataType::NA: return;
        case DataType::U8: return PutU8(static_cast<std::uint8_t>(value.Integer()));
        case DataType::S8: return PutS8(static_cast<std::int8_t>(value.Integer()));
        case DataType::U16: return PutU16(static_cast<std::uint16_t>(value.Integer()));
        case DataType::S16: return PutS16(static_cast<std::int16_t>(value.Integer()));
        case DataType::U32: return PutU32(static_cast<std::uint32_t>(value.Integer()));
        case DataType::S32: return PutS32(static_cast<std::int32_t>(value.Integer()));
        case DataType::U64: return PutU64(static_cast<std::uint64_t>(value.Integer()));
        case DataType::S64: return PutS64(value.Integer());
        case DataType::F32: return PutF32(static_cast<float>(value.Real()));
        case DataType::F64: return PutF64(value.Real());
        case DataType::UTF: return PutUTF(value.Text());
        case DataType::EXT: return PutExt(AsExternalizable(value));
    }
}

// PutList calls this before it writes the count, so a refused list adds nothing to the stream.
void IOutputStream::CheckListSize(std::size_t size) {
    if (size > kMaxListSize) ThrowOverflow("PutList", "items", size);
}

void IInputStream::CheckCount(std::int64_t count) const {
    if (count < 0) throw IOException(fmt::format("Negative count : {}", count));
    // Every item takes at least one byte or character.
    const std::optional<std::size_t> remaining = Remaining();
    // A count of 1000 with 12 bytes left fails here, before anything is reserved for it. Where the
    // remaining size is unknown, only negative counts are refused, and GetList relies on its cap
    // on reserved items.
    if (remaining && std::cmp_greater(count, *remaining)) ThrowEndOfStream();
}

Ref<IExternalizable> IInputStream::GetExtAny() {
    const auto id = Read<std::int32_t>();
    if (id == 0) return nullptr;
    const Type* type = RequireFactory(factory_).GetType(id);
    // The size of an unknown object is not in the data, so reading cannot skip it and go on.
    if (!type) ThrowUnresolved(fmt::format("0x{:X}", static_cast<std::uint32_t>(id)));
    return GetBody(*type);
}

Ref<IExternalizable> IInputStream::GetBody(const Type& type) {
    Ref<IExternalizable> object = Cast<IExternalizable>(RefTo(type.Create().ToObject()));
    ReadNested(*object);
    return object;
}

void IInputStream::ReadNested(IExternalizable& object) {
    // Objects inside objects come back through here on the same stream, so depth_ counts the open
    // ones: 64 may be open, and the next one throws. Records held by value call ReadExternal
    // directly and are not counted.
    if (depth_ == kMaxDepth) throw IOException("Objects are nested too deeply");
    ++depth_;
    // Lowers the depth on an exception too; otherwise each failed read would use up part of the
    // limit for good.
    const ScopeExit leave([this] { --depth_; });
    object.ReadExternal(*this);
}

std::optional<std::vector<std::string>> IInputStream::GetUTFList() {
    return GetList<std::string>();
}

Value IInputStream::GetData(DataType& type) {
    const std::uint8_t tag = GetU8();
    // Checked before the cast: EXT is 12, so a tag of 13 becomes NA. Nothing after such a tag is
    // consumed, as its length is unknown.
    type = tag <= static_cast<std::uint8_t>(DataType::EXT) ? static_cast<DataType>(tag) : DataType::NA;
    switch (type) {
        case DataType::NA: break;
        case DataType::U8: return ToValue(GetU8());
        case DataType::S8: return ToValue(GetS8());
        case DataType::U16: return ToValue(GetU16());
        case DataType::S16: return ToValue(GetS16());
        case DataType::U32: return ToValue(GetU32());
        case DataType::S32: return ToValue(GetS32());
        case DataType::U64: return ToValue(GetU64());
        case DataType::S64: return ToValue(GetS64());
        case DataType::F32: return ToValue(GetF32());
        case DataType::F64: return ToValue(GetF64());
        case DataType::UTF: return ToValue(GetUTF());
        // Goes through ReadNested, so objects held in untyped values count towards the depth limit
        // as well.
        case DataType::EXT: return ToValue(GetExtAny());
    }
    return {};
}

Value IInputStream::GetData() {
    DataType ignored{};
    return GetData(ignored);
}

std::uint8_t IInputStream::DefinedOrZero(const Type& enumeration, std::uint8_t value) {
    if (!enumeration.IsDescribed()) throw InvalidOperationException(enumeration.FullName() + " is not described");
    const bool defined = std::ranges::any_of(enumeration.Enumerators(), [value](const Type::Enumerator& member) {
        // Compares low bytes, because PutEnum8 writes just that: a member of value 258 is matched
        // by byte 2.
        return static_cast<std::uint8_t>(member.value) == value;
    });
    // With members 1 and 2, byte 7 gives 0, although no member has that value. Code that switches
    // on the result must expect 0.
    return defined ? value : 0;
}

}  // namespace tarvex
