/*
 * Replaces direct linking to the RPC library with one callable object for each C function. The
 * macro below makes the object from the function's declaration, which gives it the signature, and
 * from the function's name as text. The first call passes that text to `FindEntryPoint`, which
 * opens the library if need be and returns the address; later calls go straight through the stored
 * pointer. A missing library or function therefore shows up as an exception from the call that
 * needs it, not at start-up.
 */
#pragma once

#include "platform/rpc/ice_manager.h"

/// The entry points of the RPC library. It is loaded on first use, so a program that never connects does not need it.
namespace tarvex::IceDll {

// Serves as a file name and in error messages: the loader turns it into `libIceManager.so`.
inline constexpr const char* TvxDllName = "IceManager";

/// Throws `NotSupportedException` when the library or the entry point is missing.
void* FindEntryPoint(const char* name);

// Left undefined, so that only function types, which match the specialisation below, can be used.
template <class Signature>
class EntryPoint;

/// Called like the function that it stands for, which it looks up until it has found it. Frame thread only.
template <class Result, class... Parameters>
class EntryPoint<Result(Parameters...)> {
public:
    // Has to be `constexpr` for the `constinit` objects below. Only the pointer is kept, so the
    // text must outlive the object, as a string literal does.
    constexpr explicit EntryPoint(const char* name) : name_(name) {}

    Result operator()(Parameters... arguments) {
        // A failed lookup throws before the assignment, so `address_` stays null and the next call
        // tries again.
        if (!address_) address_ = reinterpret_cast<Result (*)(Parameters...)>(FindEntryPoint(name_));
        return address_(arguments...);
    }

private:
    const char* name_;
    Result (*address_)(Parameters...) = nullptr;
};

// `TARVEX_ENTRY_POINT(Proxy_destroy)` gives an `EntryPoint` with the type of `::Proxy_destroy`,
// looked up as "Proxy_destroy". `decltype` does not make the program link to the C function, so an
// undeclared name fails to compile, while a symbol that the library lacks fails only when it is
// called. `constinit` makes the objects ready before any start-up code runs.
#define TARVEX_ENTRY_POINT(name) inline constinit EntryPoint<decltype(::name)> name(#name)
TARVEX_ENTRY_POINT(Ice_setLogger);
TARVEX_ENTRY_POINT(Session_create);
TARVEX_ENTRY_POINT(Session_setCallbacks);
TARVEX_ENTRY_POINT(Session_setProperty);
TARVEX_ENTRY_POINT(Session_loadProperty);
TARVEX_ENTRY_POINT(Session_init);
TARVEX_ENTRY_POINT(Session_update);
TARVEX_ENTRY_POINT(Session_connect);
TARVEX_ENTRY_POINT(Session_disconnect);
TARVEX_ENTRY_POINT(Session_addServant);
TARVEX_ENTRY_POINT(Session_addServantFacet);
TARVEX_ENTRY_POINT(OutStream_create);
TARVEX_ENTRY_POINT(OutStream_destroy);
TARVEX_ENTRY_POINT(OutStream_startEncapsulation);
TARVEX_ENTRY_POINT(OutStream_endEncapsulation);
TARVEX_ENTRY_POINT(OutStream_startWriteSlice);
TARVEX_ENTRY_POINT(OutStream_endWriteSlice);
TARVEX_ENTRY_POINT(OutStream_writeProxy);
TARVEX_ENTRY_POINT(OutStream_writeBool);
TARVEX_ENTRY_POINT(OutStream_writeByte);
TARVEX_ENTRY_POINT(OutStream_writeShort);
TARVEX_ENTRY_POINT(OutStream_writeInt);
TARVEX_ENTRY_POINT(OutStream_writeLong);
TARVEX_ENTRY_POINT(OutStream_writeFloat);
TARVEX_ENTRY_POINT(OutStream_writeSize);
TARVEX_ENTRY_POINT(OutStream_writeEnum);
TARVEX_ENTRY_POINT(OutStream_writeByteSeq);
TARVEX_ENTRY_POINT(OutStream_writeString);
TARVEX_ENTRY_POINT(BasicStream_size);
TARVEX_ENTRY_POINT(BasicStream_pos);
TARVEX_ENTRY_POINT(BasicStream_startReadEncaps);
TARVEX_ENTRY_POINT(BasicStream_endReadEncaps);
TARVEX_ENTRY_POINT(BasicStream_startReadException);
TARVEX_ENTRY_POINT(BasicStream_endReadException);
TARVEX_ENTRY_POINT(BasicStream_readBool);
TARVEX_ENTRY_POINT(BasicStream_readByte);
TARVEX_ENTRY_POINT(BasicStream_readShort);
TARVEX_ENTRY_POINT(BasicStream_readInt);
TARVEX_ENTRY_POINT(BasicStream_readLong);
TARVEX_ENTRY_POINT(BasicStream_readFloat);
TARVEX_ENTRY_POINT(BasicStream_readDouble);
TARVEX_ENTRY_POINT(BasicStream_readSize);
TARVEX_ENTRY_POINT(BasicStream_readEnum);
TARVEX_ENTRY_POINT(BasicStream_readBlob);
TARVEX_ENTRY_POINT(BasicStream_fetchBlob);
TARVEX_ENTRY_POINT(BasicStream_readProxy);
TARVEX_ENTRY_POINT(Proxy_destroy);
TARVEX_ENTRY_POINT(Proxy_iceFacet);
TARVEX_ENTRY_POINT(Proxy_beginInvoke);
TARVEX_ENTRY_POINT(Exception_Release);
TARVEX_ENTRY_POINT(Exception_name);
TARVEX_ENTRY_POINT(Exception_isLocal);
TARVEX_ENTRY_POINT(Exception_isUser);
TARVEX_ENTRY_POINT(Exception_line);
TARVEX_ENTRY_POINT(Exception_file);
TARVEX_ENTRY_POINT(Exception_stackTrace);
TARVEX_ENTRY_POINT(Exception_what);
#undef TARVEX_ENTRY_POINT

}  // namespace tarvex::IceDll
