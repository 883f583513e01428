#pragma once

#include <string>

#include "core/reflection/array.h"
#include "core/reflection/value.h"
#include "core/util/date_time.h"
#include "core/util/hash_map.h"
#include "core/util/multicast.h"

namespace tarvex::app {
struct PayParams;
struct UserExtraData;
}  // namespace tarvex::app
namespace tarvex::protocol {
struct SceneDuelView;
}

namespace tarvex::data {

class EquipData;
class FormationData;
class HeroVoiceLinesConfig;
class ItemData;
class PvEData;
class RoleData;
class StartSceneConfig;

struct FriendData final : Object {
    std::string Name;
    int VipLevel = 0;
    int Level = 0;
};

/// The way to everything that the client knows about the player. The login's loads fill the five stores, and the login
/// screen empties them, so each may be missing. Nothing is saved. Frame thread only.
class GameDataManager final : public Object {
public:
    /// Who is fighting in the guild dungeon.
    struct GuildCopyInfos final : Object {
        GuildCopyInfos(std::string roleName, std::string icon, int vipLevel)
            : roleName(std::move(roleName)), icon(std::move(icon)), vipLevel(vipLevel) {}

        std::string roleName;
        std::string icon;
        int vipLevel;
    };

    static constexpr int xgap = 50;
    static constexpr int ygap = 15;

    static void Describe();
    static GameDataManager& Instance();

    /// Drops the stores and the scripts' values. Flags, story, clock and handlers stay.
    void Dispose();

    // A tree of values that scripts keep during a session, under dotted keys such as "Marks.Announce".
    bool HasUserData(const std::string& key) const { return FindUserData(key) != nullptr; }
    Value GetUserData(const std::string& key) const;
    /// Makes the nodes on the way. Where one would displace a value, that is logged and nothing is stored.
    void SetUserData(const std::string& key, const Value& value);

    /// Follows the device's clock from the moment it is set.
    DateTime serverTime() const;
    void SetServerTime(DateTime now);

    // Records for the channel SDK. Without a role and a server, both log an error and give none.
    Ref<app::PayParams> GeneratePayParams(const std::string& productId, const std::string& productName, int price,
                                          int buyNum, const std::string& ext, const std::string& productFullName) const;
    /// On entering the game.
    Ref<app::UserExtraData> GenerateUserExtraData() const;
    Ref<app::UserExtraData> GenerateUserExtraData(int dataType) const;

    void RefreshGuildCopyInfo(const Ref<GuildCopyInfos>& info) { OnGuildCopyChange(info); }
    Ref<HeroVoiceLinesConfig> getHeroVoiceLinesConfig(int heroId) const;
    /// The screen has a notch, which layouts keep clear of.
    bool isIphoneX() const;

    Ref<RoleData> roleData;
    Ref<ItemData> itemData;
    Ref<EquipData> equipData;
    Ref<PvEData> pveData;
    Ref<FormationData> formationData;

    HashMap<std::string, Value> userData;
    /// With the full key.
    Multicast<const std::string&, const Value&> OnUserDataChanged;
    Multicast<Ref<GuildCopyInfos>> OnGuildCopyChange;

    double timeDiff = 0;  ///< Seconds by which the server's clock is ahead.
    DateTime serverOpenTime;
    float roleLoginedTime = 0;  ///< In real seconds since the start.

    Array<Ref<protocol::SceneDuelView>> storyReports;  ///< Until the opening story has been played.
    Array<Ref<protocol::SceneDuelView>> storyReportsForReplay;
    Ref<StartSceneConfig> storySceneConfig;

    // What pushes, screens and scripts leave for each other.
    bool needShowformationBuffChange = false;
    bool showRename = false;  ///< The player has yet to choose a name.
    bool hasFactionApply = false;
    std::string factionTip;
    bool isFactionBattle = false;
    bool isFactionCopyBack = false;
    int yuanfenScrollY = 0;
    // An activity has something to claim.
    bool canDoUpgradeAward = false;
    bool canDoActivityVIP = false;
    bool canDoActivityRecall = false;
    bool canDoActivityAdmire = false;
    bool canDoActivityCharge = false;
    bool canDoActivityConsume = false;
    bool canDoActivityInvite = false;
    bool canDoActivityBigCharge = false;
    bool canDoActivityBigConsume = false;
    bool canDoActivityBigDayCharge = false;
    bool canDoActivityBigDayConsume = false;
    bool canDoActivityOpen = false;

private:
    const Value* FindUserData(const std::string& key) const;
};

// The stores of `GameDataManager`. Each throws while nobody is logged in. A reconnection replaces all but the role's
// and the campaign's.
RoleData& CurrentRole();
ItemData& CurrentItems();
EquipData& CurrentEquips();
PvEData& CurrentCampaign();
FormationData& CurrentFormations();

}  // namespace tarvex::data
