#pragma once

#include "core/io/object_stream.h"

/// Defines Class::WriteExternal and Class::ReadExternal from one list of fields in wire order, so that the two cannot
/// disagree. The list takes what IOutputStream::Put takes, and the adapters below:
///
///     TARVEX_EXTERNAL_FIELDS(UnitInfo, UType, ID, Name, Skills, wire::InPlace(Properties), Attributes)
#define TARVEX_EXTERNAL_FIELDS(Class, ...)                             \
    void Class::WriteExternal(::tarvex::IOutputStream& output) const { \
        output.Put(__VA_ARGS__);                                       \
    }                                                                  \
    void Class::ReadExternal(::tarvex::IInputStream& input) {          \
        input.Get(__VA_ARGS__);                                        \
    }

/// The same for a class whose binary form starts with that of its base.
#define TARVEX_EXTERNAL_FIELDS_AFTER(Class, Base, ...)                 \
    void Class::WriteExternal(::tarvex::IOutputStream& output) const { \
        Base::WriteExternal(output);                                   \
        output.Put(__VA_ARGS__);                                       \
    }                                                                  \
    void Class::ReadExternal(::tarvex::IInputStream& input) {          \
        Base::ReadExternal(input);                                     \
        input.Get(__VA_ARGS__);                                        \
    }

/// Adapters for a field whose encoding is not the one that its C++ type implies. Each refers to the field, so it is
/// made in the argument list of Put or Get and not kept.
namespace tarvex::wire {

/// A vector of records held by value.
template <class T>
struct StructArray {
    explicit StructArray(T& items) : items(items) {}
    void WriteExternal(IOutputStream& output) const { output.PutStructArray(items); }
    void ReadExternal(IInputStream& input) {
        items = input.GetStructArray<typename io_detail::Unwrapped<T>::value_type>();
    }

    T& items;
};

/// An enumeration in four bytes. It is read as stored, whether or not a member has that value.
template <class T>
struct Enum32 {
    explicit Enum32(T& value) : value(value) {}
    void WriteExternal(IOutputStream& output) const { output.Put(static_cast<std::int32_t>(value)); }
    void ReadExternal(IInputStream& input) { value = static_cast<T>(input.Read<std::int32_t>()); }

    T& value;
};

/// A Ref whose object exists before reading and is filled where it is. A stored null empties the Ref.
template <class T>
struct InPlace {
    explicit InPlace(T& object) : object(object) {}
    void WriteExternal(IOutputStream& output) const { output.PutExt(object); }
    void ReadExternal(IInputStream& input) { object = input.GetExt(object); }

    T& object;
};

/// A vector of Refs, each read as the class that its id names. Null items are dropped on reading.
template <class T>
struct ListAny {
    explicit ListAny(T& items) : items(items) {}
    void WriteExternal(IOutputStream& output) const { output.PutList(items); }
    void ReadExternal(IInputStream& input) {
        using Item = typename io_detail::Unwrapped<T>::value_type::element_type;
        io_detail::Store(items, input.GetListAny<Item>());
    }

    T& items;
};

/// A Ref to any described object, carried in its XML form.
template <class T>
struct Xml {
    explicit Xml(T& object) : object(object) {}
    void WriteExternal(IOutputStream& output) const { output.PutObj2Xml(object); }
    void ReadExternal(IInputStream& input) { object = input.GetXml2Obj<typename T::element_type>(); }

    T& object;
};

/// A Value, behind its DataType tag.
template <class T>
struct Data {
    explicit Data(T& value) : value(value) {}
    void WriteExternal(IOutputStream& output) const { output.PutData(value); }
    void ReadExternal(IInputStream& input) { value = input.GetData(); }

    T& value;
};

}  // namespace tarvex::wire
