#pragma once

#include <cstdint>

// The interface of the shared library "IceManager", which speaks the Ice protocol through a Glacier2 router.
//
// Call it from one thread. It calls back only inside `Session_update`, and what it hands to a callback lives as long as
// that callback. No exception leaves it. Handles are numbers that are never used twice, with 0 for none, so a stale or
// invented one is harmless: a read fails, and anything else does nothing. Texts are UTF-8; flags are non-zero for true.

#pragma GCC visibility push(default)
extern "C" {

using IceHandle = std::intptr_t;
using IceFlag = std::int32_t;

// The last parameter of each callback is the value that was registered with it.
using IceLogger = void (*)(const char* message, std::int32_t level);
using SessionOnConnected = void (*)(IceHandle sessionProxy, std::int64_t sessionTimeoutSeconds, IceHandle user);
using SessionOnConnectFailed = void (*)(IceHandle exception, IceHandle user);
using SessionOnDisconnected = void (*)(IceHandle user);
using SessionOnRefreshFailed = void (*)(IceHandle exception, std::int32_t secondsSinceRefresh, IceHandle user);
/// Returns 0, or 1 when the servant failed.
using ProxyDispatcher = std::int32_t (*)(const char* operation, IceHandle stream, IceHandle user);
/// The stream holds the results or, unless `ok`, a user exception.
using InvokeResponseCallback = void (*)(IceFlag ok, IceHandle stream, IceHandle user);
using InvokeExceptionCallback = void (*)(IceHandle exception, IceHandle user);
using InvokeSendCallback = void (*)(IceFlag sync, IceHandle user);

/// Levels are 0 for information, 1 for warnings and 2 for errors.
void Ice_setLogger(IceLogger logger);

// A session is created, given properties, initialised and connected once. It owns its proxies and request streams.
IceHandle Session_create();
void Session_setCallbacks(IceHandle s, SessionOnConnected cbConnected, SessionOnConnectFailed cbConnectFailed,
                          SessionOnDisconnected cbDisconnected, SessionOnRefreshFailed cbRefreshFailed, IceHandle user);
/// "Ice.Default.Router" is required. Its endpoint's time-out limits the router's silence, not the length of a call.
void Session_setProperty(IceHandle s, const char* key, const char* value);
void Session_loadProperty(IceHandle s, const char* path);
/// A failure here or in the properties is reported as the failure to connect.
void Session_init(IceHandle s);
void Session_update(IceHandle s);
void Session_connect(IceHandle s, const char* account, const char* passwd);
/// Never waits. Forcing frees the session, and its calls get no callback unless the running update already holds it.
void Session_disconnect(IceHandle s, IceFlag force);
/// Both give the proxy by which the server reaches the servant, or 0 before the session is connected.
IceHandle Session_addServant(IceHandle s, ProxyDispatcher dispatcher, const char* name, IceHandle user);
IceHandle Session_addServantFacet(IceHandle s, ProxyDispatcher dispatcher, IceHandle basePrx, const char* facet,
                                  IceHandle user);

/// What is written can also be read back. A stream of session 0 holds no proxies and lives until it is destroyed.
IceHandle OutStream_create(IceHandle session);
void OutStream_destroy(IceHandle s);
void OutStream_startEncapsulation(IceHandle s);
void OutStream_endEncapsulation(IceHandle s);
void OutStream_startWriteSlice(IceHandle s, const char* typeId, std::int32_t compactId, IceFlag last);
void OutStream_endWriteSlice(IceHandle s);
void OutStream_writeProxy(IceHandle s, IceHandle proxy);
void OutStream_writeBool(IceHandle s, IceFlag v);
void OutStream_writeByte(IceHandle s, std::uint8_t v);
void OutStream_writeShort(IceHandle s, std::int16_t v);
void OutStream_writeInt(IceHandle s, std::int32_t v);
void OutStream_writeLong(IceHandle s, std::int64_t v);
void OutStream_writeFloat(IceHandle s, float v);
void OutStream_writeSize(IceHandle s, std::int32_t v);
/// In encoding 1.1 the largest value plays no part.
void OutStream_writeEnum(IceHandle s, std::int32_t v, std::int32_t maxValue);
void OutStream_writeByteSeq(IceHandle s, const std::uint8_t* v, std::int32_t length);
void OutStream_writeString(IceHandle s, const char* v);

std::int32_t BasicStream_size(IceHandle s);
std::int32_t BasicStream_pos(IceHandle s);
// Each of these gives 0, or an exception that the caller must release.
IceHandle BasicStream_startReadEncaps(IceHandle s);
IceHandle BasicStream_endReadEncaps(IceHandle s);
/// `length` comes in as the room for the type id, not counting its terminator, and goes out as its full length.
IceHandle BasicStream_startReadException(IceHandle s, char* buf, std::int32_t* length);
IceHandle BasicStream_endReadException(IceHandle s);
IceHandle BasicStream_readBool(IceHandle s, IceFlag* result);
IceHandle BasicStream_readByte(IceHandle s, std::uint8_t* result);
IceHandle BasicStream_readShort(IceHandle s, std::int16_t* result);
IceHandle BasicStream_readInt(IceHandle s, std::int32_t* result);
IceHandle BasicStream_readLong(IceHandle s, std::int64_t* result);
IceHandle BasicStream_readFloat(IceHandle s, float* result);
IceHandle BasicStream_readDouble(IceHandle s, double* result);
IceHandle BasicStream_readSize(IceHandle s, std::int32_t* result);
IceHandle BasicStream_readEnum(IceHandle s, std::int32_t maxValue, std::int32_t* result);
IceHandle BasicStream_readBlob(IceHandle s, std::int32_t length, const std::uint8_t** result);
/// Looks at the next bytes without passing them.
IceHandle BasicStream_fetchBlob(IceHandle s, std::int32_t length, const std::uint8_t** result);
IceHandle BasicStream_readProxy(IceHandle s, IceHandle* result);

void Proxy_destroy(IceHandle s);
IceHandle Proxy_iceFacet(IceHandle s, const char* facetname);
/// Uses up the stream. 0 when the call was not started; otherwise it ends with one response or exception callback.
/// When the link breaks, all calls under way fail in the same update, in the order they were started.
IceHandle Proxy_beginInvoke(IceHandle s, const char* operation, IceHandle stream, InvokeResponseCallback cb,
                            InvokeExceptionCallback expCb, InvokeSendCallback sendCb, IceHandle user);

void Exception_Release(IceHandle e);
/// Copies at most `length` bytes and a terminator, and gives the full length.
std::int32_t Exception_name(IceHandle e, char* s, std::int32_t length);
IceFlag Exception_isLocal(IceHandle e);
IceFlag Exception_isUser(IceHandle e);
std::int32_t Exception_line(IceHandle e);
const char* Exception_file(IceHandle e);
const char* Exception_stackTrace(IceHandle e);
const char* Exception_what(IceHandle e);
}
#pragma GCC visibility pop
