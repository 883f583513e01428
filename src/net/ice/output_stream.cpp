/*
 * Passes each write on to the library's stream behind `_p`; nothing is buffered here. The typed
 * `Put` in the header picks among these methods by the type of the value. A request is written
 * between `startEncapsulation` and `endEncapsulation`, and only then given to
 * `ObjectPrx::beginInvoke`. `Describe` offers the same methods by name.
 */
#include "net/ice/output_stream.h"

#include "core/reflection/describe.h"
#include "net/ice/ice_dll.h"

namespace tarvex::Ice {

void OutputStream::startEncapsulation() {
    IceDll::OutStream_startEncapsulation(_p);
}

void OutputStream::endEncapsulation() {
    IceDll::OutStream_endEncapsulation(_p);
}

void OutputStream::startWriteSlice(const std::string& typeId, int32_t compactId, bool last) {
    IceDll::OutStream_startWriteSlice(_p, typeId.c_str(), compactId, last);
}

void OutputStream::endWriteSlice() {
    IceDll::OutStream_endWriteSlice(_p);
}

void OutputStream::writeProxy(IceHandle p) {
    IceDll::OutStream_writeProxy(_p, p);
}

void OutputStream::writeBool(bool v) {
    IceDll::OutStream_writeBool(_p, v);
}

void OutputStream::writeByte(uint8_t v) {
    IceDll::OutStream_writeByte(_p, v);
}

void OutputStream::writeShort(int16_t v) {
    IceDll::OutStream_writeShort(_p, v);
}

void OutputStream::writeInt(int32_t v) {
    IceDll::OutStream_writeInt(_p, v);
}

void OutputStream::writeLong(int64_t v) {
    IceDll::OutStream_writeLong(_p, v);
}

void OutputStream::writeFloat(float v) {
    IceDll::OutStream_writeFloat(_p, v);
}

// Goes ahead of the items of a sequence: `Put` of a vector with three strings calls this with 3
// and then `writeString` three times.
void OutputStream::writeSize(int32_t v) {
    IceDll::OutStream_writeSize(_p, v);
}

// `Put` takes `maxValue` from `WireLimit`. The limit is passed on, not checked here.
void OutputStream::writeEnum(int32_t v, int32_t maxValue) {
    IceDll::OutStream_writeEnum(_p, v, maxValue);
}

// One call for the whole block, unlike the sequences that `Put` writes item by item.
void OutputStream::writeByteSeq(const Bytes& v) {
    IceDll::OutStream_writeByteSeq(_p, v.data(), static_cast<int32_t>(v.size()));
}

// No length goes along, so the text ends at its first NUL.
void OutputStream::writeString(const std::string& v) {
    IceDll::OutStream_writeString(_p, v.c_str());
}

void OutputStream::Dispose(bool) {
    // `_p` becomes 0 before the library is called, so a second `Dispose` does not free the stream
    // again.
    if (_p) IceDll::OutStream_destroy(std::exchange(_p, 0));
}

void OutputStream::Describe() {
    using T = OutputStream;
    // The templates are described in their `IWriteable` form; the virtual `__write` still picks
    // the layout of the actual record.
    Class<IWriteable, IReadable>("Ice.IWriteable").Method("__write", &IWriteable::__write);
    Class<T>("Ice.OutputStream")
        .Constructor<IceHandle>()
        .Field("_p", &T::_p)
        .Method("startEncapsulation", &T::startEncapsulation)
        .Method("endEncapsulation", &T::endEncapsulation)
        .Method("startWriteSlice", &T::startWriteSlice)
        .Method("endWriteSlice", &T::endWriteSlice)
        .Method("writeProxy", &T::writeProxy)
        .Method("writeBool", &T::writeBool)
        .Method("writeByte", &T::writeByte)
        .Method("writeShort", &T::writeShort)
        .Method("writeInt", &T::writeInt)
        .Method("writeLong", &T::writeLong)
        .Method("writeFloat", &T::writeFloat)
        .Method("writeSize", &T::writeSize)
        .Method("writeEnum", &T::writeEnum)
        .Method("writeByteSeq", &T::writeByteSeq)
        .Method("writeString", &T::writeString)
        .Method("writeStringSeq", &T::writeStringSeq)
        .Method("writeObject", &T::writeObject<IWriteable>)
        // A script's nil does not say which record to make in its place.
        .Method("writeObjectSafe", &T::writeObject<IWriteable>)
        .Method("writeSeq", &T::writeSeq<IWriteable>)
        .Method("Dispose", Overload<>(&T::Dispose))
        .Method("Dispose", Overload<bool>(&T::Dispose));
}

}  // namespace tarvex::Ice
