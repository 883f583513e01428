#include "game/features/formation/formation.h"

#include "game/data/login_scope.h"
#include "game/features/formation/scene/formation_cache_manager.h"
#include "game/toolkit/scene/util.h"

namespace tarvex::game {

void RegisterFormation() {
    data::ResetAtLogin([] {
        ui::Util::clearRoot("ConstFormation");
        FormationCacheManager::Instance().DisposeAll();
    });
}

}  // namespace tarvex::game
