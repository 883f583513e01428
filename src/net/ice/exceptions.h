#pragma once

#include <functional>
#include <string>

#include "core/reflection/value.h"
#include "core/util/hash_map.h"

/// The members of an exception class that can be created.
#define TARVEX_ICE_EXCEPTION(Class, name)                            \
    const char* what() const noexcept override {                     \
        return name;                                                 \
    }                                                                \
    ::tarvex::Ref<::tarvex::Ice::Exception> Clone() const override { \
        return ::tarvex::MakeRef<Class>(*this);                      \
    }                                                                \
    [[noreturn]] void Throw() const override {                       \
        throw *this;                                                 \
    }

namespace tarvex::Ice {

class BasicStream;
class UnmanagedException;

/// The longest name of an exception that can be recognised.
inline constexpr int32_t kMaxTypeIdLength = 128;

/// Root of all that can go wrong with the server. Reads throw these; failure steps and scripts get them in a `Ref`.
/// They are created by their described names, and the failure policy sorts them by class.
class Exception : public tarvex::Exception, public Object {
public:
    Exception() : tarvex::Exception("") {}

    std::string ice_name() const { return what(); }
    virtual std::string StackTrace() const { return {}; }
    std::string ToString() const override { return ice_name() + "\n" + StackTrace(); }

    virtual Ref<Exception> Clone() const = 0;
    /// Throws a copy of the most derived class.
    [[noreturn]] virtual void Throw() const = 0;

    template <class T>
    bool Is() const {
        return dynamic_cast<const T*>(this) != nullptr;
    }

    /// A failed call puts itself here, under "action".
    HashMap<std::string, Value> Data;
};

using ExceptionCallback = std::function<void(const Ref<Exception>& exception)>;

class INativeException {
public:
    virtual void copyFromNativeException(const UnmanagedException& origin) = 0;

protected:
    ~INativeException() = default;
};

/// A failure that the library reports.
struct NativeException : Exception, INativeException {
    void copyFromNativeException(const UnmanagedException&) override {}
};

/// The server failed, and does not say how.
struct UnknownException : NativeException {
    TARVEX_ICE_EXCEPTION(UnknownException, "Ice::UnkonwnException")
};

/// Stands in for any of the library's exceptions that has no class here.
struct UnknownNativeException : NativeException {
    TARVEX_ICE_EXCEPTION(UnknownNativeException, _ice_name.c_str())
    void copyFromNativeException(const UnmanagedException& origin) override;
    std::string StackTrace() const override { return _stacktrace; }

    std::string _ice_name;
    std::string _stacktrace;
    std::string _filename;
    int32_t _line = 0;
};

/// No answer will come. Any other exception that ends a call is the server's answer.
struct LocalException : NativeException {};

struct ProtocolException : LocalException {
    TARVEX_ICE_EXCEPTION(ProtocolException, "Ice::ProtocolException")
    std::string _reason;
};

struct MarshalException : ProtocolException {
    TARVEX_ICE_EXCEPTION(MarshalException, "Ice::MarshalException")
};

struct UnmarshalOutOfBoundsException : MarshalException {
    TARVEX_ICE_EXCEPTION(UnmarshalOutOfBoundsException, "Ice::UnmarshalOutOfBoundsException")
};

struct TimeoutException : LocalException {
    TARVEX_ICE_EXCEPTION(TimeoutException, "Ice::TimeoutException")
};

struct ConnectTimeoutException : TimeoutException {
    TARVEX_ICE_EXCEPTION(ConnectTimeoutException, "Ice::TimeoutException")
};

struct ConnectionTimeoutException : TimeoutException {
    TARVEX_ICE_EXCEPTION(ConnectionTimeoutException, "Ice::TimeoutException")
};

struct SyscallException : LocalException {
    TARVEX_ICE_EXCEPTION(SyscallException, "Ice::SyscallException")
};

struct SocketException : SyscallException {
    TARVEX_ICE_EXCEPTION(SocketException, "Ice::SocketException")
};

struct ConnectionLostException : SocketException {
    TARVEX_ICE_EXCEPTION(ConnectionLostException, "Ice::ConnectionLostException")
};

struct ConnectFailedException : SocketException {
    TARVEX_ICE_EXCEPTION(ConnectFailedException, "Ice::ConnectFailedException")
};

struct ConnectionRefusedException : ConnectFailedException {
    TARVEX_ICE_EXCEPTION(ConnectionRefusedException, "Ice::ConnectionRefusedException")
};

struct CommunicatorDestroyedException : LocalException {
    TARVEX_ICE_EXCEPTION(CommunicatorDestroyedException, "Ice::CommunicatorDestroyedException")
};

/// A refusal that the protocol declares.
struct UserException : Exception {
    /// The exception in a reply that is not "ok". Throws only when not even its type id can be read.
    static Ref<UserException> ReadFrom(BasicStream& reply);

    virtual void __read(BasicStream&) {}
};

/// Stands in for a user exception that has no class here or cannot be read.
class UnknownUserException : public UserException {
public:
    TARVEX_ICE_EXCEPTION(UnknownUserException, "Ice::UnknownUserException")
    explicit UnknownUserException(std::string typeName = {}) : typeName_(std::move(typeName)) {}
    std::string ToString() const override;

private:
    std::string typeName_;
};

void DescribeExceptions();

}  // namespace tarvex::Ice

namespace tarvex::Glacier2 {

struct PermissionDeniedException : Ice::UserException {
    TARVEX_ICE_EXCEPTION(PermissionDeniedException, "Glacier2::PermissionDeniedException")
    std::string reason;
};

struct SessionNotExistException : Ice::UserException {
    TARVEX_ICE_EXCEPTION(SessionNotExistException, "Glacier2::SessionNotExistException")
};

}  // namespace tarvex::Glacier2

namespace tarvex::rpc {

/// The end of a call that was given up while it waited in the queue.
struct TaskCanceledException : Ice::LocalException {
    TARVEX_ICE_EXCEPTION(TaskCanceledException, "TaskCanceledException")
};

}  // namespace tarvex::rpc
