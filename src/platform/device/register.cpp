/*
 * Describes the device classes to the reflection system under names that start with "Device.".
 * Each class has its own function, which pairs name strings with pointers to static members, and
 * RegisterDeviceTypes runs them all. The strings are separate from the C++ names, so renaming a
 * member in C++ leaves the described name as it was.
 */
#include "platform/device/register.h"

#include "core/reflection/describe.h"
#include "platform/device/channel_sdk.h"
#include "platform/device/crash_reporter.h"
#include "platform/device/device.h"
#include "platform/device/notifications.h"
#include "platform/device/voice.h"

namespace tarvex::device {
namespace {

// Configure, ConfigText, Arguments and AssetsFolder are left out, so this description does not
// offer them to scripts. ClipboardText is the one property here with a setter.
void DescribeDevice() {
    using T = Device;
    Class<T>("Device.System")
        .Abstract()
        .StaticProperty("Model", &T::Model)
        .StaticProperty("DataFolder", &T::DataFolder)
        .StaticProperty("ClipboardText", &T::ClipboardText, &T::SetClipboardText)
        .StaticMethod("HasAsset", &T::HasAsset)
        .StaticMethod("AssetBytes", &T::AssetBytes)
        .StaticMethod("CopyAsset", &T::CopyAsset)
        .StaticMethod("LocalPath", &T::LocalPath)
        .StaticMethod("FreeBytes", &T::FreeBytes)
        .StaticMethod("TotalBytes", &T::TotalBytes)
        .StaticMethod("MemoryReport", &T::MemoryReport);
}

// Each pointer has to name exactly one function: an overload added to the class would make its
// line here ambiguous.
void DescribeChannelSdk() {
    using T = ChannelSdk;
    Class<T>("Device.ChannelSdk")
        .Abstract()
        .StaticMethod("init", &T::init)
        .StaticMethod("login", &T::login)
        .StaticMethod("loginCustom", &T::loginCustom)
        .StaticMethod("switchAccount", &T::switchAccount)
        .StaticMethod("logout", &T::logout)
        .StaticMethod("exitSDK", &T::exitSDK)
        .StaticMethod("TouchPosition", &T::TouchPosition)
        .StaticMethod("getAppId", &T::getAppId)
        .StaticMethod("getChannel", &T::getChannel)
        .StaticMethod("getChannelName", &T::getChannelName)
        .StaticMethod("getCPChannelName", &T::getCPChannelName)
        .StaticMethod("getMacAddr", &T::getMacAddr)
        .StaticMethod("isSupportExit", &T::isSupportExit)
        .StaticMethod("isSupportUserCenter", &T::isSupportUserCenter)
        .StaticMethod("supportShare", &T::supportShare)
        .StaticMethod("enterUserCenter", &T::enterUserCenter)
        .StaticMethod("showPayUI", &T::showPayUI)
        .StaticMethod("share", &T::share)
        .StaticMethod("shareTo", &T::shareTo)
        .StaticMethod("submitExtraData", &T::submitExtraData)
        .StaticMethod("startPush", &T::startPush);
}

// Only the two calls that change the schedule are described; the list itself, Scheduled, is not.
void DescribeNotifications() {
    using T = Notifications;
    Class<T>("Device.Notifications")
        .Abstract()
        .StaticMethod("scheduleNotification", &T::scheduleNotification)
        .StaticMethod("cancelNotification", &T::cancelNotification);
}

// Recording takes two calls: startRecording sets the flag that stopRecording checks and clears.
void DescribeVoice() {
    using T = Voice;
    Class<T>("Device.Voice")
        .Abstract()
        .StaticMethod("startRecording", &T::startRecording)
        .StaticMethod("stopRecording", &T::stopRecording)
        .StaticMethod("startPlayVoice", &T::startPlayVoice)
        .StaticMethod("stopPlayVoice", &T::stopPlayVoice);
}

// The two setters fill in what ReportException later writes beside the error. The file's path,
// ReportFile, is not described.
void DescribeCrashReporter() {
    using T = CrashReporter;
    Class<T>("Device.CrashReporter")
        .Abstract()
        .StaticMethod("SetUserId", &T::SetUserId)
        .StaticMethod("SetSceneValue", &T::SetSceneValue)
        .StaticMethod("ReportException", &T::ReportException);
}

}  // namespace

// The functions describe different classes and do not build on each other. A newly described class
// needs its own call here, or its description never runs.
void RegisterDeviceTypes() {
    DescribeDevice();
    DescribeChannelSdk();
    DescribeNotifications();
    DescribeVoice();
    DescribeCrashReporter();
}

}  // namespace tarvex::device
