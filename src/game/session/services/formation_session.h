#pragma once

#include "game/data/constants.h"
#include "game/session/servant.h"
#include "game/session/services/service_types.h"

namespace tarvex::data {
class FormationBuffItem;
}

namespace tarvex::rpc {

/// Changing the player's formations. The changes come back as pushes. `expCallback` is optional, and hears of a failure
/// after the session.
class FormationSession {
public:
    using OnFormationReturn = std::function<void()>;

    /// After `RoleSession`'s, whose servant gets a facet.
    static bool InitSession(GameSession& gameSession);
    /// Makes a new `GameDataManager::formationData` from the role.
    static Routine Load(GameSession& gameSession, InitExceptionCallback expCallback);

    /// Replaces the formations by the server's. The callback is optional.
    static void GetFormationList(OnFormationReturn callback);
    static void UpdateFormationBuff(const std::string& formationId, const std::string& formationBuffID,
                                    protocol::Callback_Formation_setFormationBuff callback);
    /// An empty `heroId` frees the position.
    static void UpdateHeroPos(const std::string& formationId, data::Constants::HeroPositionType postion,
                              const std::string& heroId, protocol::Callback_Formation_setFormationPosition callback,
                              Ice::ExceptionCallback expCallback);
    static void SetMasterSkill(const std::string& formationID, int pos, int skillID,
                               protocol::Callback_Formation_setFormationSkill callback);
    static void ClearFormation(const std::string& formationID, protocol::Callback_Formation_clearFormation callback,
                               Ice::ExceptionCallback expCallback);
    /// Feeds other buffs to one. The result is the raised buff.
    static void LevelUp(const Ref<data::FormationBuffItem>& currItem,
                        const std::vector<Ref<data::FormationBuffItem>>& selectedItems,
                        protocol::Callback_Item_levelUpFormationBuff callback);
};

/// The facet "formationCallback" of the servant "role".
class FormationCallbackI final : public ServantCallback {
public:
    int dispatcher(const std::string& operation, Ice::BasicStream& stream) override;
};

}  // namespace tarvex::rpc
