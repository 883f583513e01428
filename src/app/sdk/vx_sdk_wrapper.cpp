/*
 * Shows the channel SDK to the scripts and decides whether a payment needs an order number. There
 * is one shared object: its calls go on to sdkInterface, and its fields keep the handlers and what
 * is known of the sign-in.
 */
#include "app/sdk/vx_sdk_wrapper.h"

#include "app/project_system.h"
#include "app/sdk/describe_sdk_calls.h"
#include "core/log/engine_log.h"
#include "core/util/singleton.h"

namespace tarvex::app {
namespace {

constexpr int kLoginTypeWithOrders = 1;
constexpr int kChannelWithOrders = 5017;

}  // namespace

void VxSDKWrapper::Describe() {
    using T = VxSDKWrapper;
    // The records and the interface are described before the wrapper, whose calls and fields use
    // them.
    DescribeSdkRecords();
    SDKInterface::Describe();
    Class<T> type("VxSDKWrapper");
    DescribeSdkCalls(type);
    type.Abstract()
        .StaticProperty("Instance", &T::Instance)
        .StaticMethod("CreateInstance", &T::CreateInstance)
        .StaticMethod("ShowLog", [](const Value& log, int logType) { ProjectSystem::ShowLog(log.ToString(), logType); })
        .Defaults(0)
        .StaticMethod("ShowLogForce", [](const Value& log) { EngineLog::Error(log.ToString()); })
        .Method("IsNeedOrderID", &T::IsNeedOrderID)
        .Property("AppId", &T::AppId)
        .Property("Channel", &T::Channel)
        .Property("MacAddr", &T::MacAddr)
        .Property("IsUseSDKExit", &T::IsUseSDKExit)
        .Field("sdkInterface", &T::sdkInterface)
        .Field("onLoginSuccess", &T::onLoginSuccess)
        .Field("onLoginFailed", &T::onLoginFailed)
        .Field("onInitSuccess", &T::onInitSuccess)
        .Field("onInitFailed", &T::onInitFailed)
        .Field("checkAppUpdateResult", &T::checkAppUpdateResult)
        .Field("channelUsername", &T::channelUsername)
        .Field("LoginType", &T::LoginType)
        .Field("sdkChannelId", &T::sdkChannelId)
        .Field("SDKUserID", &T::SDKUserID);
}

VxSDKWrapper& VxSDKWrapper::Instance() {
    return Singleton<VxSDKWrapper>::Get();
}

// Either condition is enough. With LoginType 1 the SDK is not asked. Otherwise Channel asks it
// anew each time, and a failed call on the device gives 0, which is not 5017, so no order is
// needed.
bool VxSDKWrapper::IsNeedOrderID() const {
    return LoginType == kLoginTypeWithOrders || Channel() == kChannelWithOrders;
}

}  // namespace tarvex::app
