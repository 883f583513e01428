#pragma once

#include <optional>
#include <span>

#include "core/io/binary_stream.h"

namespace tarvex {

/// Exact reads, objects as bytes, copies through the binary form, and gzip.
class IOUtil {
public:
    /// Fills all of `buffer`, or throws "EOF of stream".
    static void ReadToEnd(Stream& stream, std::span<std::uint8_t> buffer);
    /// Exactly `count` bytes, or throws "EOF of stream". A false count does not cause a large allocation.
    static Bytes ReadExpect(Stream& stream, std::size_t count);
    /// Copies the rest of `source`.
    static void ReadToEnd(Stream& source, Stream& destination);
    static void WriteToEnd(Stream& output, ByteView bytes) { output.Write(bytes); }

    /// The object's type id and fields.
    static Bytes ObjectToBin(const IExternalizableFactory* factory, const IExternalizable* object);
    /// Null for no bytes.
    static Ref<IExternalizable> BinToObjectAny(const IExternalizableFactory* factory, ByteView bytes);
    template <class T>
    static Ref<T> BinToObject(const IExternalizableFactory* factory, ByteView bytes) {
        if (bytes.empty()) return nullptr;
        MemoryStream stream(bytes);
        return InputStream(stream, factory).GetExt<T>();
    }

    /// A copy of the object's exact class, as deep as its binary form.
    static Ref<IExternalizable> Clone(const IExternalizableFactory* factory, const IExternalizable* object);
    /// A new T filled from the object's binary form. T needs no type id.
    template <class T>
    static Ref<T> CloneIExternalizable(const IExternalizableFactory* factory, const T* object) {
        if (!object) return nullptr;
        Ref<T> copy = MakeRef<T>();
        CopyFields(factory, *object, *copy);
        return copy;
    }

    static void Zip(Stream& source, Stream& destination);
    /// Throws an IOException for data that is damaged or cut short. Members that follow each other are joined.
    static void Unzip(Stream& source, Stream& destination);
    /// None on failure.
    static std::optional<Bytes> Zip(ByteView bytes);
    static std::optional<Bytes> Unzip(ByteView bytes);

private:
    static void CopyFields(const IExternalizableFactory* factory, const IExternalizable& from, IExternalizable& to);
};

}  // namespace tarvex
