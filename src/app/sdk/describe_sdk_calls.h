/*
 * Registers under their script names the methods that two SDK classes have in common, so that one
 * list serves both. Each address is taken from T itself, so a T that lacks one of these methods
 * does not compile. The caller creates the Class object and can go on adding its own members to
 * it.
 */
#pragma once

#include "core/reflection/describe.h"

namespace tarvex::app {

/// Describes the calls that an `SDKInterface` and the `VxSDKWrapper` in front of it both have.
template <class T>
void DescribeSdkCalls(Class<T>& type) {
    // The quoted names are what reflection looks up, so renaming a C++ method need not change
    // them.
    type.Method("getChannel", &T::getChannel)
        .Method("getChannelName", &T::getChannelName)
        .Method("getCPChannelName", &T::getCPChannelName)
        .Method("load", &T::load)
        .Method("init", &T::init)
        .Method("Login", &T::Login)
        .Method("LoginCustom", &T::LoginCustom)
        .Method("TouchPosition", &T::TouchPosition)
        .Method("SwitchAccount", &T::SwitchAccount)
        .Method("HasAccountCenter", &T::HasAccountCenter)
        .Method("ShowAccountCenter", &T::ShowAccountCenter)
        .Method("SubmitExtraData", &T::SubmitExtraData)
        .Method("supportShare", &T::supportShare)
        .Method("shareTo", &T::shareTo)
        .Method("share", &T::share)
        .Method("Logout", &T::Logout)
        .Method("Pay", &T::Pay)
        .Method("Exit", &T::Exit)
        .Method("SessionOpen", &T::SessionOpen)
        .Method("SessionClose", &T::SessionClose)
        .Method("CompleteTransaction", &T::CompleteTransaction)
        .Method("startPush", &T::startPush)
        .Method("OpenURL", &T::OpenURL)
        .Method("NativeLog", &T::NativeLog)
        .Method("Reboot", &T::Reboot);
}

}  // namespace tarvex::app
