#include "game/features/formation/formation.h"

#include "game/features/formation/formation_cache_manager.h"
namespace tarvex::game {

void RegisterFormation() {}

void DisposeFormationModels() {
    FormationCacheManager::Instance().DisposeAll();
}

}  // namespace tarvex::game
