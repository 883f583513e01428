/*
 * Turns failures from the RPC library and from server replies into exception objects of this
 * program. A library handle goes through `UnmanagedException`, which reads its type name and asks
 * the reflection registry for a class of that name. A reply that carries a user exception goes
 * through `UserException::ReadFrom`, which looks up the class in the same way and then reads its
 * fields. Both fall back on a general class when there is no better one. `DescribeExceptions`
 * fills the registry, so it has to run before either path can find a specific class.
 */
#include "net/ice/exceptions.h"

#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/reflection/reflection_util.h"
#include "core/text/format.h"
#include "core/util/scope_exit.h"
#include "net/ice/basic_stream.h"
#include "net/ice/ice_dll.h"
#include "net/ice/unmanaged_exception.h"

namespace tarvex::Ice {

namespace {

/// Empty unless a `T` has exactly that name: the name comes from outside, so nothing else may be created by it.
template <class T>
Ref<T> CreateNamed(const std::string& className) {
    // The type must exist, bear the very name asked for and descend from `T`.
    // "Ice.TimeoutException" passes for `Exception` but not for `UserException`, as it descends
    // from `LocalException`.
    const Type* type = ReflectionUtil::GetType(className);
    if (!type || type->FullName() != className || !type->IsA(TypeOf<T>())) return {};
    return type->Create().As<Ref<T>>();
}

// A `std::string` must not be built from a null pointer. The text is copied, so it stays valid
// after the handle is released.
std::string TextOrEmpty(const char* text) {
    return text ? text : "";
}

}  // namespace

// Copies everything while the handle is still valid, since this object may outlive it. `what()`
// returns `_ice_name`, so the exception has an empty name until this has run.
void UnknownNativeException::copyFromNativeException(const UnmanagedException& origin) {
    _ice_name = origin.ice_name();
    _stacktrace = origin.StackTrace();
    _line = origin.line();
    _filename = origin.filename();
}

Ref<UserException> UserException::ReadFrom(BasicStream& reply) {
    // The type id is read outside the `try`, so a failure here reaches the caller. Once the class
    // name is known, a failure gives an `UnknownUserException` that carries it.
    const std::string className = BasicStream::typeToClass(reply.startReadException());
    try {
        const Ref<UserException> exception = CreateNamed<UserException>(className);
        exception->__read(reply);
        reply.endReadException();
        return exception;
    } catch (const tarvex::Exception&) {
        return MakeRef<UnknownUserException>(className);
    }
}

// `what()` is the same for all exceptions of this class, so the type name that came from the
// server shows up only here.
std::string UnknownUserException::ToString() const {
    return FormatText("[UnknownUserException] {0}", typeName_);
}

Ref<Exception> UnmanagedException::ConvertException(IceHandle p) {
    const UnmanagedException native(p);
    // None of the exception classes stores this text, so the log is the place that keeps it.
    EngineLog::Error(native.ToString());
    return native.Clone();
}

void UnmanagedException::throwAndFree(IceHandle p) {
    // Set up before the conversion, so unwinding releases the handle after the intended throw and
    // also when the conversion itself throws. `Throw` throws a copy, which does not need the `Ref`
    // that is destroyed on the way out.
    const ScopeExit release([p] { IceDll::Exception_Release(p); });
    ConvertException(p)->Throw();
    __builtin_unreachable();  // The compiler does not trust a virtual function to be [[noreturn]].
}

std::string UnmanagedException::ice_name() const {
    // One byte longer than the library is told to fill, and zeroed, so a name of exactly 128
    // characters still ends in a NUL. A reported length of 129 is refused, as a shortened name
    // could be that of another class.
    char name[kMaxTypeIdLength + 1] = {};
    if (IceDll::Exception_name(_p, name, kMaxTypeIdLength) > kMaxTypeIdLength) {
        throw tarvex::Exception("ice name out of range");
    }
    return name;
}

std::string UnmanagedException::StackTrace() const {
    return TextOrEmpty(IceDll::Exception_stackTrace(_p));
}

std::string UnmanagedException::filename() const {
    return TextOrEmpty(IceDll::Exception_file(_p));
}

int32_t UnmanagedException::line() const {
    return IceDll::Exception_line(_p);
}

std::string UnmanagedException::ToString() const {
    return TextOrEmpty(IceDll::Exception_what(_p));
}

Ref<Exception> UnmanagedException::Clone() const {
    // A name that is too long throws here, outside `CatchAndLog`, so `Clone` itself throws then.
    const std::string className = BasicStream::typeToClass(ice_name());
    Ref<Exception> exception;
    if (!CatchAndLog("Converting an exception", [&] { exception = CreateNamed<Exception>(className); })) {
        EngineLog::Error(fmt::format("Cannot create {} for {}", className, ToString()));
    }
    // Covers both a name without a class, which `CreateNamed` answers with an empty `Ref`, and a
    // creation that threw.
    if (!exception) exception = MakeRef<UnknownNativeException>();
    // Only `UnknownNativeException` copies anything. The other library exceptions inherit the
    // empty version from `NativeException`, so they keep no stack trace or line.
    if (const auto native = As<INativeException>(exception)) native->copyFromNativeException(*this);
    return exception;
}

// `CreateNamed` finds classes by these strings, so each must equal what `BasicStream::typeToClass`
// makes of the type id. A class that is left out arrives as `UnknownNativeException` or
// `UnknownUserException`.
void DescribeExceptions() {
    Class<Exception>("Ice.Exception")
        .Field("Data", &Exception::Data)
        .Property("Message", &Exception::ice_name)
        .Property("StackTrace", &Exception::StackTrace)
        .Method("ice_name", &Exception::ice_name)
        .Method("Clone", &Exception::Clone)
        .Method("ToString", &Exception::ToString);
    Class<UnknownNativeException, NativeException>("Ice.UnknownNativeException")
        .Field("_ice_name", &UnknownNativeException::_ice_name)
        .Field("_stacktrace", &UnknownNativeException::_stacktrace)
        .Field("_filename", &UnknownNativeException::_filename)
        .Field("_line", &UnknownNativeException::_line);
    Class<ProtocolException, LocalException>("Ice.ProtocolException").Field("_reason", &ProtocolException::_reason);
    Class<NativeException, Exception>("Ice.NativeException");
    Class<UnknownException, NativeException>("Ice.UnknownException");
    Class<LocalException, NativeException>("Ice.LocalException");
    Class<MarshalException, ProtocolException>("Ice.MarshalException");
    Class<UnmarshalOutOfBoundsException, MarshalException>("Ice.UnmarshalOutOfBoundsException");
    Class<TimeoutException, LocalException>("Ice.TimeoutException");
    Class<ConnectTimeoutException, TimeoutException>("Ice.ConnectTimeoutException");
    Class<ConnectionTimeoutException, TimeoutException>("Ice.ConnectionTimeoutException");
    Class<SyscallException, LocalException>("Ice.SyscallException");
    Class<SocketException, SyscallException>("Ice.SocketException");
    Class<ConnectionLostException, SocketException>("Ice.ConnectionLostException");
    Class<ConnectFailedException, SocketException>("Ice.ConnectFailedException");
    Class<ConnectionRefusedException, ConnectFailedException>("Ice.ConnectionRefusedException");
    Class<CommunicatorDestroyedException, LocalException>("Ice.CommunicatorDestroyedException");
    Class<UserException, Exception>("Ice.UserException");
    Class<UnknownUserException, UserException>("Ice.UnknownUserException");
    Class<rpc::TaskCanceledException, LocalException>("TaskCanceledException");
    Class<Glacier2::SessionNotExistException, UserException>("Glacier2.SessionNotExistException");
    Class<Glacier2::PermissionDeniedException, UserException>("Glacier2.PermissionDeniedException")
        .Field("reason", &Glacier2::PermissionDeniedException::reason);
}

}  // namespace tarvex::Ice
