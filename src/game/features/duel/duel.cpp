#include "game/features/duel/duel.h"

#include "game/data/login_scope.h"
#include "game/features/duel/one_vs_one_local.h"

namespace tarvex::game {

void RegisterDuel() {
    OneVsOneLocal::Describe();
    data::ResetAtLogin([] { OneVsOneLocal::Instance().CleanScene(); });
}

void CleanDuelRes() {
    OneVsOneLocal::Instance().CleanRes();
}

void CleanDuelSceneInCity() {
    OneVsOneLocal::Instance().CleanSceneInMainCity();
}

}  // namespace tarvex::game
