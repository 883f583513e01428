/*
 * Flat functions over sessions, streams, proxies and failures, which callers know only by handle.
 * Each handle is looked up anew on each call, and With, WithProxy and Reading keep what an action
 * throws from reaching the caller. Most calls answer a failure with zero or with nothing. The
 * reading calls that return a handle work the other way round: zero is success, and anything else
 * names a Failure, which the Exception functions describe until Exception_Release removes it.
 */
#include <algorithm>
#include <functional>

#include "platform/rpc/handles.h"
#include "platform/rpc/session.h"

using namespace tarvex::icemanager;

namespace {

// A std::string must not be built from null, so null counts as empty text.
std::string Text(const char* text) {
    return text ? text : "";
}

/// Applies `action` to the object behind a handle. Gives zero when there is none or the action fails.
template <class T, class Action, class Result = std::invoke_result_t<Action, T&>>
Result With(IceHandle handle, Action action) noexcept {
    try {
        // The shared pointer keeps the object alive until the action ends, even if the action or
        // another call removes the handle. `invoke` lets callers pass a lambda or a plain member
        // function.
        if (const std::shared_ptr<T> object = Handles<T>::Find(handle)) return std::invoke(action, *object);
    } catch (...) {
        // These entry points have no way to report a failure but their result.
    }
    // Zero for numbers and handles, null for pointers, false for flags, and nothing for void.
    return Result();
}

/// The same for a proxy and the session that owns it.
template <class Action>
IceHandle WithProxy(IceHandle handle, Action action) noexcept {
    const std::shared_ptr<Proxy> proxy = Handles<Proxy>::Find(handle);
    // The session comes from the proxy's handle, so callers need not name it. The pointer above
    // holds the proxy for the length of the call.
    return With<Session>(Handles<Proxy>::OwnerOf(handle), [&](Session& session) { return action(session, *proxy); });
}

/// Gives the handle of the failure, if there is one.
template <class Action>
IceHandle Reading(IceHandle handle, Action action) noexcept {
    try {
        const std::shared_ptr<Stream> stream = Handles<Stream>::Find(handle);
        // Unlike With, a missing stream is reported, since zero would tell the caller that the
        // read succeeded.
        if (!stream) throw Failure{"Ice::MarshalException", "the stream no longer exists"};
        std::invoke(action, *stream);
        return 0;
    } catch (...) {
        // Whatever was thrown is kept as a Failure under a new handle, which the caller has to
        // release.
        return Handles<Failure>::Add(std::make_shared<Failure>(Failure::From(std::current_exception())));
    }
}

template <class Number>
void WriteNumber(IceHandle s, Number number) {
    // The type of `number` decides how it is written, so each entry point must pass exactly the
    // type that belongs on the wire.
    With<Stream>(s, [&](Stream& stream) { stream.Write(number); });
}

template <class Number>
IceHandle ReadNumber(IceHandle s, Number* result) {
    // The type behind `result` selects what is read. If the read throws, the assignment never
    // happens and `*result` keeps its old value.
    return Reading(s, [&](Stream& stream) { *result = stream.Read<Number>(); });
}

/// Copies what fits, with a terminator, and gives the full length.
std::int32_t CopyText(std::string_view text, char* buffer, std::int32_t room) {
    // `room` does not count the terminator, so the buffer needs one byte more. With a room of 4,
    // "Hello" is stored as "Hell" plus the terminator and 5 is returned; a result above `room`
    // thus tells the caller that the text was cut. A negative room counts as 0.
    buffer[text.copy(buffer, static_cast<std::size_t>(std::max(room, 0)))] = '\0';
    return static_cast<std::int32_t>(text.size());
}

}  // namespace

void Ice_setLogger(IceLogger newLogger) {
    logger = newLogger;
}

// ---- Sessions ----

IceHandle Session_create() {
    try {
        return Session::Create();
    } catch (...) {
        return 0;
    }
}

void Session_setCallbacks(IceHandle s, SessionOnConnected cbConnected, SessionOnConnectFailed cbConnectFailed,
                          SessionOnDisconnected cbDisconnected, SessionOnRefreshFailed cbRefreshFailed,
                          IceHandle user) {
    With<Session>(s, [&](Session& session) {
        // `user` is stored beside the callbacks, as it is for servants and calls further down.
        session.SetCallbacks({cbConnected, cbConnectFailed, cbDisconnected, cbRefreshFailed, user});
    });
}

void Session_setProperty(IceHandle s, const char* key, const char* value) {
    With<Session>(s, [&](Session& session) { session.SetProperty(Text(key), Text(value)); });
}

void Session_loadProperty(IceHandle s, const char* path) {
    With<Session>(s, [&](Session& session) { session.LoadProperties(Text(path)); });
}

void Session_init(IceHandle s) {
    With<Session>(s, &Session::Init);
}

void Session_update(IceHandle s) {
    With<Session>(s, &Session::Update);
}

void Session_connect(IceHandle s, const char* account, const char* passwd) {
    With<Session>(s, [&](Session& session) { session.Connect(Text(account), Text(passwd)); });
}

void Session_disconnect(IceHandle s, IceFlag force) {
    // One call covers both ways to end a session: any nonzero `force` selects Close, and zero
    // selects Leave.
    With<Session>(s, force ? &Session::Close : &Session::Leave);
}

IceHandle Session_addServant(IceHandle s, ProxyDispatcher dispatcher, const char* name, IceHandle user) {
    return With<Session>(s, [&](Session& session) { return session.AddServant({dispatcher, user}, Text(name)); });
}

IceHandle Session_addServantFacet(IceHandle s, ProxyDispatcher dispatcher, IceHandle basePrx, const char* facet,
                                  IceHandle user) {
    // WithProxy works on the session that owns the base proxy. Without this check, a proxy of
    // another session would get the facet added there instead of in `s`.
    if (Handles<Proxy>::OwnerOf(basePrx) != s) return 0;
    return WithProxy(basePrx, [&](Session& session, Proxy& base) {
        return session.AddServantFacet({dispatcher, user}, base, Text(facet));
    });
}

// ---- Writing ----

IceHandle OutStream_create(IceHandle session) {
    // Zero is allowed and makes a stream without a session. Any other handle must name a living
    // session.
    if (session && !Handles<Session>::Find(session)) return 0;
    // The session is given twice: the stream keeps it for itself, and the handle is registered
    // with it as owner.
    return Handles<Stream>::Add(std::make_shared<Stream>(session), session);
}

void OutStream_destroy(IceHandle s) {
    Handles<Stream>::Remove(s);
}

void OutStream_startEncapsulation(IceHandle s) {
    With<Stream>(s, &Stream::StartEncapsulation);
}

void OutStream_endEncapsulation(IceHandle s) {
    With<Stream>(s, &Stream::EndEncapsulation);
}

// The unnamed size is accepted but has no effect on what is written.
void OutStream_startWriteSlice(IceHandle s, const char* typeId, std::int32_t, IceFlag last) {
    With<Stream>(s, [&](Stream& stream) { stream.StartSlice(Text(typeId), last != 0); });
}

void OutStream_endWriteSlice(IceHandle) {}

void OutStream_writeProxy(IceHandle s, IceHandle proxy) {
    With<Stream>(s, [&](Stream& stream) {
        // The session is the one that owns the proxy, not the one the stream was made for. A proxy
        // handle without a living session takes the path for no proxy below.
        const auto session = Handles<Session>::Find(Handles<Proxy>::OwnerOf(proxy));
        if (session) return session->WriteProxy(stream, Handles<Proxy>::Find(proxy));
        // No proxy is an identity whose name and category are empty.
        stream.WriteString("");
        stream.WriteString("");
    });
}

void OutStream_writeBool(IceHandle s, IceFlag v) {
    // The type is spelled out so that a flag takes one byte, and the comparison makes it 0 or 1: a
    // flag of 2 is written as 1.
    WriteNumber<std::uint8_t>(s, v != 0);
}

void OutStream_writeByte(IceHandle s, std::uint8_t v) {
    WriteNumber(s, v);
}

void OutStream_writeShort(IceHandle s, std::int16_t v) {
    WriteNumber(s, v);
}

void OutStream_writeInt(IceHandle s, std::int32_t v) {
    WriteNumber(s, v);
}

void OutStream_writeLong(IceHandle s, std::int64_t v) {
    WriteNumber(s, v);
}

void OutStream_writeFloat(IceHandle s, float v) {
    WriteNumber(s, v);
}

void OutStream_writeSize(IceHandle s, std::int32_t v) {
    With<Stream>(s, [&](Stream& stream) { stream.WriteSize(v); });
}

void OutStream_writeEnum(IceHandle s, std::int32_t v, std::int32_t) {
    // An enum value is written as a size. The last argument is not used.
    OutStream_writeSize(s, v);
}

void OutStream_writeByteSeq(IceHandle s, const std::uint8_t* v, std::int32_t length) {
    // A negative length is written as an empty sequence; converted directly, it would become a
    // huge one.
    With<Stream>(s, [&](Stream& stream) { stream.WriteSized({v, static_cast<std::size_t>(std::max(length, 0))}); });
}

void OutStream_writeString(IceHandle s, const char* v) {
    With<Stream>(s, [&](Stream& stream) { stream.WriteString(Text(v)); });
}

// ---- Reading ----

std::int32_t BasicStream_size(IceHandle s) {
    // A stream that no longer exists also gives 0, so callers cannot tell it from an empty one.
    return With<Stream>(s, [](Stream& stream) { return static_cast<std::int32_t>(stream.Bytes().size()); });
}

std::int32_t BasicStream_pos(IceHandle s) {
    return static_cast<std::int32_t>(With<Stream>(s, &Stream::Position));
}

IceHandle BasicStream_startReadEncaps(IceHandle s) {
    return Reading(s, &Stream::EnterEncapsulation);
}

IceHandle BasicStream_endReadEncaps(IceHandle s) {
    return Reading(s, &Stream::LeaveEncapsulation);
}

IceHandle BasicStream_startReadException(IceHandle s, char* buf, std::int32_t* length) {
    // `*length` goes both ways: the room in `buf` on entry, the full length of the name on return.
    // It must be set before the call, and a failed read leaves it alone.
    return Reading(s, [&](Stream& stream) { *length = CopyText(stream.EnterException(), buf, *length); });
}

IceHandle BasicStream_endReadException(IceHandle s) {
    return Reading(s, &Stream::LeaveException);
}

IceHandle BasicStream_readBool(IceHandle s, IceFlag* result) {
    // Any byte but 0 counts as true.
    return Reading(s, [&](Stream& stream) { *result = stream.Read<std::uint8_t>() != 0; });
}

IceHandle BasicStream_readByte(IceHandle s, std::uint8_t* result) {
    return ReadNumber(s, result);
}

IceHandle BasicStream_readShort(IceHandle s, std::int16_t* result) {
    return ReadNumber(s, result);
}

IceHandle BasicStream_readInt(IceHandle s, std::int32_t* result) {
    return ReadNumber(s, result);
}

IceHandle BasicStream_readLong(IceHandle s, std::int64_t* result) {
    return ReadNumber(s, result);
}

IceHandle BasicStream_readFloat(IceHandle s, float* result) {
    return ReadNumber(s, result);
}

IceHandle BasicStream_readDouble(IceHandle s, double* result) {
    return ReadNumber(s, result);
}

IceHandle BasicStream_readSize(IceHandle s, std::int32_t* result) {
    return Reading(s, [&](Stream& stream) { *result = stream.ReadSize(); });
}

IceHandle BasicStream_readEnum(IceHandle s, std::int32_t, std::int32_t* result) {
    // Mirrors OutStream_writeEnum: the value is read as a size, and the unnamed argument is not
    // checked against it.
    return BasicStream_readSize(s, result);
}

IceHandle BasicStream_readBlob(IceHandle s, std::int32_t length, const std::uint8_t** result) {
    // Only the pointer is handed out, without a length or a share in the stream, so the caller has
    // to remember how many bytes it asked for.
    return Reading(s, [&](Stream& stream) { *result = stream.ReadBlob(length).data(); });
}

IceHandle BasicStream_fetchBlob(IceHandle s, std::int32_t length, const std::uint8_t** result) {
    return Reading(s, [&](Stream& stream) { *result = stream.PeekBlob(length).data(); });
}

IceHandle BasicStream_readProxy(IceHandle s, IceHandle* result) {
    return Reading(s, [&](Stream& stream) {
        const auto session = Handles<Session>::Find(stream.Session());
        // A stream can outlive its session, or never have had one. Its numbers and texts can still
        // be read then, but a proxy becomes a Failure.
        if (!session) throw Failure{"Ice::CommunicatorDestroyedException", "a proxy needs a session"};
        *result = session->ReadProxy(stream);
    });
}

// ---- Proxies ----

void Proxy_destroy(IceHandle s) {
    Handles<Proxy>::Remove(s);
}

IceHandle Proxy_iceFacet(IceHandle s, const char* facetname) {
    return WithProxy(s, [&](Session& session, Proxy& proxy) { return session.Facet(proxy, Text(facetname)); });
}

IceHandle Proxy_beginInvoke(IceHandle s, const char* operation, IceHandle stream, InvokeResponseCallback cb,
                            InvokeExceptionCallback expCb, InvokeSendCallback sendCb, IceHandle user) {
    const std::shared_ptr<Stream> request = Handles<Stream>::Find(stream);
    // The call uses up the stream: its handle is gone afterwards, even if the proxy turns out not
    // to exist. The lookup has to come first, and `request` keeps the stream alive until the call
    // returns.
    Handles<Stream>::Remove(stream);
    if (!request) return 0;
    return WithProxy(s, [&](Session& session, Proxy& proxy) {
        return session.BeginInvoke(proxy, Text(operation), *request, {cb, expCb, sendCb, user});
    });
}

// ---- Exceptions ----

void Exception_Release(IceHandle e) {
    Handles<Failure>::Remove(e);
}

std::int32_t Exception_name(IceHandle e, char* s, std::int32_t length) {
    // For an unknown handle the result is 0 and the buffer is not touched, not even with a
    // terminator.
    return With<Failure>(e, [&](Failure& failure) { return CopyText(failure.name, s, length); });
}

IceFlag Exception_isLocal(IceHandle e) {
    // An unknown handle gives zero here and in Exception_isUser, so it is neither kind; for a
    // known one exactly one of the two is nonzero.
    return With<Failure>(e, [](Failure& failure) { return !failure.isUser; });
}

IceFlag Exception_isUser(IceHandle e) {
    return With<Failure>(e, [](Failure& failure) { return failure.isUser; });
}

std::int32_t Exception_line(IceHandle e) {
    return With<Failure>(e, [](Failure& failure) { return failure.line; });
}

const char* Exception_file(IceHandle e) {
    // The pointer leads into the Failure's own string, so it must not be used after
    // Exception_Release. An unknown handle gives null rather than empty text. Both hold for the
    // two functions below as well.
    return With<Failure>(e, [](Failure& failure) { return failure.file.c_str(); });
}

const char* Exception_stackTrace(IceHandle e) {
    return With<Failure>(e, [](Failure& failure) { return failure.stackTrace.c_str(); });
}

const char* Exception_what(IceHandle e) {
    return With<Failure>(e, [](Failure& failure) { return failure.what.c_str(); });
}
