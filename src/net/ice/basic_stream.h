#pragma once

#include <concepts>
#include <functional>
#include <string>

#include "core/reflection/array.h"
#include "core/util/bytes.h"
#include "net/ice/serializable.h"
#include "platform/rpc/ice_manager.h"

namespace tarvex::Ice {

/// Reads a reply, a user exception or a push. The bytes are the library's and last as long as the callback that brought
/// them. A read that cannot be done is logged and throws an `Ice::Exception`. Frame thread only.
class BasicStream final : public Object {
public:
    static void Describe();
    /// "::a::b::C" becomes "a.b.C".
    static std::string typeToClass(std::string_view ice_name);

    explicit BasicStream(IceHandle p) : _p(p) {}

    int32_t size() const;
    int32_t pos() const;

    void startReadEncaps();
    void endReadEncaps();
    /// Gives the exception's type id.
    std::string startReadException();
    void endReadException();

    bool readBool();
    uint8_t readByte();
    int16_t readShort();
    int32_t readInt();
    int64_t readLong();
    float readFloat();
    double readDouble();
    int32_t readSize();
    int32_t readEnum(int32_t maxValue);
    ByteView readBlob(int32_t length);
    ByteView fetchBlob(int32_t length);
    IceHandle readProxy();
    std::string readString();
    Bytes readByteSeq();
    Array<int32_t> readIntSeq() { return Read<Array<int32_t>>(); }
    Array<std::string> readStringSeq() { return Read<Array<std::string>>(); }

    template <std::derived_from<IReadable> T>
    Ref<T> readObject() {
        return Read<Ref<T>>();
    }
    template <std::derived_from<IReadable> T>
    Array<Ref<T>> readSeq() {
        return Read<Array<Ref<T>>>();
    }

    /// Reads each field in turn, in the form that its type implies. Records are always new ones.
    template <class... Fields>
    void Get(Fields&&... fields) {
        (ReadInto(fields), ...);
    }
    template <class T>
    T Read() {
        T value{};
        ReadInto(value);
        return value;
    }
    /// Like `Get`, but a record that is already in its field is filled again.
    template <class... Fields>
    void Refill(Fields&... fields) {
        (ReadInPlace(fields), ...);
    }

    IceHandle _p;

private:
    /// The size of a sequence, which cannot be more than the bytes that are left.
    int32_t ReadCount();

    void ReadInto(bool& value) { value = readBool(); }
    void ReadInto(uint8_t& value) { value = readByte(); }
    void ReadInto(int16_t& value) { value = readShort(); }
    void ReadInto(int32_t& value) { value = readInt(); }
    void ReadInto(int64_t& value) { value = readLong(); }
    void ReadInto(float& value) { value = readFloat(); }
    void ReadInto(std::string& value) { value = readString(); }
    void ReadInto(Bytes& value) { value = readByteSeq(); }

    template <class T>
    void ReadInto(T& value) {
        if constexpr (std::is_enum_v<T>)
            value = static_cast<T>(readEnum(WireLimit(value)));
        else
            value.ReadFrom(*this);
    }
    template <class T>
    void ReadInto(Ref<T>& record) {
        record = MakeRef<T>();
        record->__read(*this);
    }
    template <class T>
    void ReadInto(Array<T>& items) {
        items.clear();
        for (int32_t count = ReadCount(); count > 0; --count) items.push_back(Read<T>());
    }

    template <class T>
    void ReadInPlace(T& value) {
        ReadInto(value);
    }
    template <class T>
    void ReadInPlace(Ref<T>& record) {
        record ? record->__read(*this) : ReadInto(record);
    }
};

/// Takes a reply that stands at its results.
using ResponseCallback = std::function<void(BasicStream& reply)>;

/// The context of a push. It is empty, because no servant needs any.
struct Current {};

}  // namespace tarvex::Ice
