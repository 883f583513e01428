#pragma once

#include <concepts>
#include <string>
#include <vector>

#include "core/reflection/array.h"
#include "core/util/bytes.h"
#include "net/ice/serializable.h"
#include "platform/rpc/ice_manager.h"

namespace tarvex::Ice {

/// Writes the arguments of a request. The library frees the bytes when they are sent, or with their session; writing
/// after that does nothing. Frame thread only.
class OutputStream final : public Object {
public:
    static void Describe();

    explicit OutputStream(IceHandle p) : _p(p) {}

    void startEncapsulation();
    void endEncapsulation();
    void startWriteSlice(const std::string& typeId, int32_t compactId, bool last);
    void endWriteSlice();

    void writeProxy(IceHandle p);
    void writeBool(bool v);
    void writeByte(uint8_t v);
    void writeShort(int16_t v);
    void writeInt(int32_t v);
    void writeLong(int64_t v);
    void writeFloat(float v);
    void writeSize(int32_t v);
    void writeEnum(int32_t v, int32_t maxValue);
    void writeByteSeq(const Bytes& v);
    void writeString(const std::string& v);
    void writeStringSeq(const std::vector<std::string>& v) { Put(v); }

    template <std::derived_from<IWriteable> T>
    void writeObject(const Ref<T>& record) {
        record->__write(*this);
    }
    /// A missing record is written as a new one.
    template <std::derived_from<IWriteable> T>
    void writeObjectSafe(const Ref<T>& record) {
        writeObject(record ? record : MakeRef<T>());
    }
    template <std::derived_from<IWriteable> T>
    void writeSeq(const std::vector<Ref<T>>& records) {
        Put(records);
    }

    /// Writes each value in turn, in the form that its type implies.
    template <class... Values>
    void Put(const Values&... values) {
        (Write(values), ...);
    }

    /// Leaves the bytes to the library.
    void Dispose() {}
    /// Frees them now, whatever the argument.
    void Dispose(bool);

    IceHandle _p;

private:
    void Write(bool value) { writeBool(value); }
    void Write(uint8_t value) { writeByte(value); }
    void Write(int16_t value) { writeShort(value); }
    void Write(int32_t value) { writeInt(value); }
    void Write(int64_t value) { writeLong(value); }
    void Write(float value) { writeFloat(value); }
    void Write(const char* value) { writeString(value); }
    void Write(const std::string& value) { writeString(value); }
    void Write(const Bytes& value) { writeByteSeq(value); }

    template <class T>
    void Write(const Ref<T>& record) {
        writeObject(record);
    }
    template <class T>
    void Write(const T& value) {
        if constexpr (std::is_enum_v<T>) {
            writeEnum(static_cast<int32_t>(value), WireLimit(value));
        } else if constexpr (requires { value.WriteTo(*this); }) {
            value.WriteTo(*this);
        } else {
            writeSize(static_cast<int32_t>(value.size()));
            for (const auto& item : value) Write(item);
        }
    }
};

}  // namespace tarvex::Ice
