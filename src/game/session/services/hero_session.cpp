/*
 * Forwards what the player does with heroes to the role's "hero" facet, one remote call for each
 * method, and describes the class to the reflection system so that scripts can use it by name.
 * InitSession sets the facet that the calls leave through and therefore comes first. Nothing is
 * kept here between calls: results go to the `onSuc` callbacks, and no method writes to a local
 * store. Load is the exception among the methods, as it reads a configuration table and asks the
 * server nothing.
 */
#include "game/session/services/hero_session.h"

#include "app/lua/lua_support.h"
#include "core/reflection/describe.h"
#include "game/data/tables/fate_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/session/services/service_call.h"

namespace tarvex::rpc {

using namespace protocol;

// The facet is derived from the role's proxy, so `gameSession.role` must be set by then.
bool HeroSession::InitSession(GameSession& gameSession) {
    gameSession.hero = gameSession.role->ice_facet("hero");
    return true;
}

Routine HeroSession::Load(GameSession&, InitExceptionCallback) {
    data::GameConfigManager::Instance().yuanfenConfig->LoadAllYuanfen();
    // This co_await is what makes the function a coroutine. Without it there would be no Routine
    // to return, although the table is read in one go.
    co_await NextStep();
}

void HeroSession::SummonHero(int tmpID, Callback_Hero_summonHero onSuc) {
    ServiceCall(&GameSession::hero, "summonHero", tmpID).Send(onSuc);
}

void HeroSession::SetHeroEquip(const std::string& heroId, const std::string& equipId,
                               Callback_Hero_setHeroEquip onSuc) {
    ServiceCall(&GameSession::hero, "setHeroEquip", heroId, equipId).Send(onSuc);
}

void HeroSession::removeHeroEquip(const std::string& heroId, const std::string& equipId,
                                  Callback_Hero_removeHeroEquip onSuc) {
    ServiceCall(&GameSession::hero, "removeHeroEquip", heroId, equipId).Send(onSuc);
}

void HeroSession::heroStarUp(const std::string& heroId, Callback_Hero_heroStarUp onSuc) {
    ServiceCall(&GameSession::hero, "heroStarUp", heroId).Send(onSuc);
}

void HeroSession::heroColorUp(const std::string& heroId, Callback_Hero_heroColorUp onSuc) {
    ServiceCall(&GameSession::hero, "heroColorUp", heroId).Send(onSuc);
}

// `pos` is a byte in the signature already, so a caller with a wider number narrows it before it
// gets here.
void HeroSession::setHeroAttendant(const std::string& heroId, uint8_t pos, const std::string& attendantId,
                                   Callback_Hero_setHeroAttendant onSuc) {
    ServiceCall(&GameSession::hero, "setHeroAttendant", heroId, pos, attendantId).Send(onSuc);
}

void HeroSession::resetAttendant(const std::string& heroId, uint8_t pos, Callback_Hero_resetAttendant onSuc) {
    ServiceCall(&GameSession::hero, "resetAttendant", heroId, pos).Send(onSuc);
}

void HeroSession::activeHeroRelation(const std::string& heroId, int orignalRelationId, int level,
                                     Callback_Hero_heroRelationLevelUp onSuc) {
    ServiceCall(&GameSession::hero, "activeHeroRelation", heroId, orignalRelationId, level).Send(onSuc);
}

// This and the other two queries, getHeroSkillView and getRecommendFormations, are marked
// Repeatable. The calls that spend or change something are not, since carrying them out twice
// could cost the player twice.
void HeroSession::getSkillPointInterval(Callback_Hero_getSkillPointInterval onSuc) {
    ServiceCall(&GameSession::hero, "getSkillPointInterval").Repeatable().Send(onSuc);
}

void HeroSession::getHeroSkillView(Callback_Hero_getHeroSkillView onSuc) {
    ServiceCall(&GameSession::hero, "getHeroSkillView").Repeatable().Send(onSuc);
}

void HeroSession::heroSkillLevelUp(const std::string& heroID, int skillID, int upLevel,
                                   Callback_Hero_heroSkillLevelUp onSuc, std::function<void()> onFail) {
    // The call is a named object because its failure handler is added only on a condition.
    ServiceCall call(&GameSession::hero, "heroSkillLevelUp", heroID, skillID, upLevel);
    // An empty `onFail` must not be wrapped, since calling an empty std::function throws. The
    // exception itself is dropped: `onFail` learns that the call failed, not why.
    if (onFail) call.ReportingAllFailures([onFail](const Ref<Exception>&) { onFail(); });
    call.Send(onSuc);
}

void HeroSession::buyHeroSkillPoint(Callback_Hero_buyHeroSkillPoint onSuc) {
    ServiceCall(&GameSession::hero, "buyHeroSkillPoint").Send(onSuc);
}

void HeroSession::getRecommendFormations(Callback_Hero_group onSuc) {
    ServiceCall(&GameSession::hero, "getRecommendFormations").Repeatable().Send(onSuc);
}

void HeroSession::awardRecommendFormationAward(int zrId, Callback_Hero_group_getAward onSuc) {
    ServiceCall(&GameSession::hero, "awardRecommendFormationAward", zrId).Send(onSuc);
}

// The strings are the names by which scripts find the methods, so changing one breaks its callers
// without a compile error. A new method stays out of their reach until it is added here.
void HeroSession::Describe() {
    using T = HeroSession;
    // The class has nothing but static methods, so it is described as abstract: there is no use
    // for an instance.
    Class<T>("HeroSession")
        .Abstract()
        .StaticMethod("InitSession", &T::InitSession)
        .StaticMethod("Load",
                      [](GameSession& gameSession, InitExceptionCallback expCallback) {
                          // The Routine is wrapped in a NativeRoutine object, so that the caller
                          // gets a reference-counted object instead of the bare C++ coroutine.
                          return MakeRef<app::NativeRoutine>(T::Load(gameSession, std::move(expCallback)));
                      })
        .StaticMethod("OnRoleInited", &T::OnRoleInited)
        .StaticMethod("SummonHero", &T::SummonHero)
        .StaticMethod("SetHeroEquip", &T::SetHeroEquip)
        .StaticMethod("removeHeroEquip", &T::removeHeroEquip)
        .StaticMethod("heroStarUp", &T::heroStarUp)
        .StaticMethod("heroColorUp", &T::heroColorUp)
        .StaticMethod("setHeroAttendant", &T::setHeroAttendant)
        .StaticMethod("resetAttendant", &T::resetAttendant)
        .StaticMethod("activeHeroRelation", &T::activeHeroRelation)
        .StaticMethod("getSkillPointInterval", &T::getSkillPointInterval)
        .StaticMethod("getHeroSkillView", &T::getHeroSkillView)
        .StaticMethod("heroSkillLevelUp",
                      [](const std::string& heroID, int skillID, int upLevel, Callback_Hero_heroSkillLevelUp onSuc) {
                          // Described with four parameters instead of five. A pointer to the
                          // method would not carry the default of `onFail`, so the lambda leaves
                          // it out, and scripts that call this get no word of a failure through
                          // it.
                          T::heroSkillLevelUp(heroID, skillID, upLevel, std::move(onSuc));
                      })
        .StaticMethod("buyHeroSkillPoint", &T::buyHeroSkillPoint)
        .StaticMethod("getRecommendFormations", &T::getRecommendFormations)
        .StaticMethod("awardRecommendFormationAward", &T::awardRecommendFormationAward);
}

}  // namespace tarvex::rpc
