#pragma once

#include "game/session/servant.h"
#include "game/session/services/service_types.h"

namespace tarvex::rpc {

/// The role's own operations: the lord's name, level, looks and tutorial. Changes to the role come as pushes.
class RoleSession {
public:
    static void Describe();
    /// Registers the servant "role", which other stubs give facets.
    static bool InitSession(GameSession& gameSession);
    /// Fills `GameDataManager::roleData`, which must exist, and takes the server's clock and the opening story.
    static Routine Load(GameSession& gameSession, InitExceptionCallback expCallback);
    /// Scripts call it; there is nothing to do.
    static void OnRoleInited(const Array<Ref<protocol::RoleView>>& /*roleViews*/) {}

    /// The first naming. The result is the head image; the role has its sex by then.
    static void SetName(const std::string& newName, int sex, const std::string& inviteCode,
                        protocol::Callback_Role_setSexAndName onSuc, std::function<void()> onRefused = {});
    static void Rename(const std::string& newName, protocol::Callback_Role_rename onSuc);
    /// The result is a name, and what renaming costs.
    static void RandomName(int sex, protocol::Callback_Role_randomName onSuc);
    static void LevelUp(protocol::Callback_Role_levelUp onSuc);
    static void GetSalary(protocol::Callback_Role_salary onSuc);
    static void setHeadImage(const std::string& img, protocol::Callback_Role_setHeadImage onSuc);
    static void setHeadBorder(const std::string& img, protocol::Callback_Role_setHeadImage onSuc);
    static void readActivityAnnounce(int id, protocol::Callback_Role_readActivityAnnounce onSuc);
    static void completeGuide(int guideIndex, protocol::Callback_Role_completeGuide onSuc);
    static void getDuelStrategyConfig(protocol::Callback_Role_getDuelStrategyConfig onSuc);
    static void getActivityAnnounce(protocol::Callback_Role_getActivityAnnounce onSuc);
    static void getRoleHeros(protocol::Callback_Role_getRoleHeros func, const std::string& roleId);
    /// Shows another player's heroes in the scripts' form, at that hero unless it is 0.
    static void getRoleHerosForScan(const std::string& roleId, int heroId);
};

/// The servant "role": applies the server's pushes to the player's data. Those that it does not know are ignored.
class RoleSessionCallBackI final : public ServantCallback {
public:
    int dispatcher(const std::string& operation, Ice::BasicStream& stream) override;
};

}  // namespace tarvex::rpc
