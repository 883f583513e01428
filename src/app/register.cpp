/*
 * Makes the native types known to the reflection layer: first those of the engine, the device and
 * the UI, then the application's services. `TarvexLuaEngine::Init` calls it before it binds
 * classes to a new state, so a service that scripts need must be described by then.
 */
#include "app/register.h"

#include "app/app_config.h"
#include "app/assets/loader_utils.h"
#include "app/assets/object_pool_mgr.h"
#include "app/kiln_singleton.h"
#include "app/lang_manager.h"
#include "app/lua/lua_support.h"
#include "app/scheduler.h"
#include "app/sdk/sdk_callbacks.h"
#include "app/sdk/vx_sdk_wrapper.h"
#include "app/sound/music_mgr.h"
#include "app/util/string_utils.h"
#include "app/util/vx_kiln_debug.h"
#include "core/reflection/describe.h"
#include "platform/device/register.h"
#include "platform/engine/register.h"
#include "ui/core/register.h"

namespace tarvex::app {

void RegisterAppTypes() {
    engine::RegisterEngine();
    device::RegisterDeviceTypes();
    ui::RegisterUICoreTypes();

    DictParam::Describe();
    // `DictParam` is named as the base here and is described just before. Only `Instance` is added
    // to what the base offers.
    Class<AppConfig, DictParam>("AppConfig").Abstract().StaticProperty("Instance", &AppConfig::Instance);
    KilnSingleton::Describe();
    LangManager::Describe();
    LuaEvent::Describe();
    LuaSupport::Describe();
    Scheduler::Describe();
    LoaderUtils::Describe();
    ObjectPoolMgr::Describe();
    MusicMgr::Describe();
    VxSDKWrapper::Describe();
    VxSDKCallBack::Describe();
    VoiceCallBack::Describe();
    StringUtils::Describe();
    VxKilnDebug::Describe();
}

}  // namespace tarvex::app
