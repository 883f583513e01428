#pragma once

#include "game/session/services/service_types.h"

namespace tarvex::rpc {

/// What the player does with a hero, and the skill points that all heroes share.
class HeroSession {
public:
    static void Describe();
    static bool InitSession(GameSession& gameSession);
    /// Reads the table of fates.
    static Routine Load(GameSession& gameSession, InitExceptionCallback expCallback);
    /// Scripts call it; there is nothing to do.
    static void OnRoleInited(const Array<Ref<protocol::RoleView>>& /*roleViews*/) {}

    static void SummonHero(int tmpID, protocol::Callback_Hero_summonHero onSuc);
    static void SetHeroEquip(const std::string& heroId, const std::string& equipId,
                             protocol::Callback_Hero_setHeroEquip onSuc);
    static void removeHeroEquip(const std::string& heroId, const std::string& equipId,
                                protocol::Callback_Hero_removeHeroEquip onSuc);
    static void heroStarUp(const std::string& heroId, protocol::Callback_Hero_heroStarUp onSuc);
    /// The result is the items that the advance yields.
    static void heroColorUp(const std::string& heroId, protocol::Callback_Hero_heroColorUp onSuc);
    /// An empty `attendantId` frees the slot.
    static void setHeroAttendant(const std::string& heroId, uint8_t pos, const std::string& attendantId,
                                 protocol::Callback_Hero_setHeroAttendant onSuc);
    static void resetAttendant(const std::string& heroId, uint8_t pos, protocol::Callback_Hero_resetAttendant onSuc);
    static void activeHeroRelation(const std::string& heroId, int orignalRelationId, int level,
                                   protocol::Callback_Hero_heroRelationLevelUp onSuc);

    /// The result is the seconds in which a point grows back.
    static void getSkillPointInterval(protocol::Callback_Hero_getSkillPointInterval onSuc);
    static void getHeroSkillView(protocol::Callback_Hero_getHeroSkillView onSuc);
    /// By `upLevel` levels at once. The optional `onFail` is called after the session has dealt with a failure.
    static void heroSkillLevelUp(const std::string& heroID, int skillID, int upLevel,
                                 protocol::Callback_Hero_heroSkillLevelUp onSuc, std::function<void()> onFail = {});
    static void buyHeroSkillPoint(protocol::Callback_Hero_buyHeroSkillPoint onSuc);

    /// The result pairs each group's number, counted from 1, with the state of its award.
    static void getRecommendFormations(protocol::Callback_Hero_group onSuc);
    static void awardRecommendFormationAward(int zrId, protocol::Callback_Hero_group_getAward onSuc);
};

}  // namespace tarvex::rpc
