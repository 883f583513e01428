#include "net/ice/basic_stream.h"

#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"
#include "net/ice/exceptions.h"
#include "net/ice/ice_dll.h"
#include "net/ice/unmanaged_exception.h"

namespace tarvex::Ice {

namespace {

void Check(IceHandle exception) {
    if (exception) UnmanagedException::throwAndFree(exception);
}

/// Calls an entry point whose last parameter takes the result.
template <class T, class Entry, class... Arguments>
T Checked(Entry& entry, Arguments... arguments) {
    T result{};
    Check(entry(arguments..., &result));
    return result;
}

}  // namespace

std::string BasicStream::typeToClass(std::string_view ice_name) {
    return ReplaceAll(ice_name.substr(ice_name.starts_with("::") ? 2 : 0), "::", ".");
}

int32_t BasicStream::size() const {
    return IceDll::BasicStream_size(_p);
}

int32_t BasicStream::pos() const {
    return IceDll::BasicStream_pos(_p);
}

void BasicStream::startReadEncaps() {
    Check(IceDll::BasicStream_startReadEncaps(_p));
}

void BasicStream::endReadEncaps() {
    Check(IceDll::BasicStream_endReadEncaps(_p));
}

std::string BasicStream::startReadException() {
    char typeId[kMaxTypeIdLength + 1] = {};
    int32_t length = kMaxTypeIdLength;
    Check(IceDll::BasicStream_startReadException(_p, typeId, &length));
    if (length > kMaxTypeIdLength) throw OutOfRangeException("The type id of the exception is too long");
    return std::string(typeId, length);
}

void BasicStream::endReadException() {
    IceDll::Exception_Release(IceDll::BasicStream_endReadException(_p));
}

bool BasicStream::readBool() {
    return Checked<IceFlag>(IceDll::BasicStream_readBool, _p) != 0;
}

uint8_t BasicStream::readByte() {
    return Checked<uint8_t>(IceDll::BasicStream_readByte, _p);
}

int16_t BasicStream::readShort() {
    return Checked<int16_t>(IceDll::BasicStream_readShort, _p);
}

int32_t BasicStream::readInt() {
    return Checked<int32_t>(IceDll::BasicStream_readInt, _p);
}

int64_t BasicStream::readLong() {
    return Checked<int64_t>(IceDll::BasicStream_readLong, _p);
}

float BasicStream::readFloat() {
    return Checked<float>(IceDll::BasicStream_readFloat, _p);
}

double BasicStream::readDouble() {
    return Checked<double>(IceDll::BasicStream_readDouble, _p);
}

int32_t BasicStream::readSize() {
    return Checked<int32_t>(IceDll::BasicStream_readSize, _p);
}

int32_t BasicStream::readEnum(int32_t maxValue) {
    return Checked<int32_t>(IceDll::BasicStream_readEnum, _p, maxValue);
}

ByteView BasicStream::readBlob(int32_t length) {
    return {Checked<const uint8_t*>(IceDll::BasicStream_readBlob, _p, length), static_cast<size_t>(length)};
}

ByteView BasicStream::fetchBlob(int32_t length) {
    return {Checked<const uint8_t*>(IceDll::BasicStream_fetchBlob, _p, length), static_cast<size_t>(length)};
}

IceHandle BasicStream::readProxy() {
    return Checked<IceHandle>(IceDll::BasicStream_readProxy, _p);
}

std::string BasicStream::readString() {
    return RepairUtf8(AsText(readBlob(readSize())));
}

Bytes BasicStream::readByteSeq() {
    return ToBytes(AsText(readBlob(readSize())));
}

int32_t BasicStream::ReadCount() {
    const int32_t count = readSize();
    if (count <= size() - pos()) return count;
    EngineLog::Error(fmt::format("A sequence of {} elements cannot fit in what is left of the stream", count));
    throw UnmarshalOutOfBoundsException();
}

void BasicStream::Describe() {
    using T = BasicStream;
    Class<IReadable>("Ice.IReadable").Method("__read", &IReadable::__read);
    Class<T>("Ice.BasicStream")
        .Constructor<IceHandle>()
        .Field("_p", &T::_p)
        .StaticMethod("typeToClass", &T::typeToClass)
        .Method("size", &T::size)
        .Method("pos", &T::pos)
        .Method("startReadEncaps", &T::startReadEncaps)
        .Method("endReadEncaps", &T::endReadEncaps)
        .Method("startReadException", &T::startReadException)
        .Method("endReadException", &T::endReadException)
        .Method("readBool", &T::readBool)
        .Method("readByte", &T::readByte)
        .Method("readShort", &T::readShort)
        .Method("readInt", &T::readInt)
        .Method("readLong", &T::readLong)
        .Method("readFloat", &T::readFloat)
        .Method("readDouble", &T::readDouble)
        .Method("readSize", &T::readSize)
        .Method("readEnum", &T::readEnum)
        .Method("readProxy", &T::readProxy)
        .Method("readString", &T::readString)
        .Method("readByteSeq", &T::readByteSeq)
        .Method("readIntSeq", &T::readIntSeq)
        .Method("readStringSeq", &T::readStringSeq)
        // Scripts get a copy: they could keep a view for too long.
        .Method("readBlob", [](T& self, int32_t length) { return ToBytes(AsText(self.readBlob(length))); })
        .Method("fetchBlob", [](T& self, int32_t length) { return ToBytes(AsText(self.fetchBlob(length))); });
}

}  // namespace tarvex::Ice
