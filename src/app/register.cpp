#include "app/register.h"

#include "app/app_config.h"
#include "app/kiln_singleton.h"
#include "app/lang_manager.h"
#include "app/lua/lua_support.h"
#include "app/scheduler.h"
#include "core/reflection/describe.h"
#include "platform/engine/register.h"
#include "ui/core/register.h"

namespace tarvex::app {

void RegisterAppTypes() {
    engine::RegisterEngine();
    ui::RegisterUICoreTypes();

    DictParam::Describe();
    Class<AppConfig, DictParam>("AppConfig").Abstract().StaticProperty("Instance", &AppConfig::Instance);
    KilnSingleton::Describe();
    LangManager::Describe();
    LuaEvent::Describe();
    LuaSupport::Describe();
    Scheduler::Describe();
}

}  // namespace tarvex::app
