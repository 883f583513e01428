/*
 * Describes the types of the data layer after those of the layers it includes, and arranges what
 * is forgotten at login. `RegisterDataTypes` only hands `ForgetPlayer` over as a callback, so
 * registering touches no player's data.
 */
#include "game/data/register.h"

#include "app/register.h"
#include "game/data/constants.h"
#include "game/data/db/static_database.h"
#include "game/data/login_scope.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/register.h"
#include "game/data/setting_data.h"
#include "game/data/table_literal.h"
#include "game/data/tables/game_config_manager.h"
#include "game/protocol/register.h"
#include "zone/client/register.h"

namespace tarvex::data {
namespace {

// The flags are named one by one, so a new one is reset only if it is added here.
void resetData(GameDataManager& player) {
    for (bool* flag : {&player.canDoUpgradeAward, &player.canDoActivityVIP, &player.canDoActivityRecall,
                       &player.canDoActivityAdmire, &player.canDoActivityCharge, &player.canDoActivityConsume,
                       &player.hasFactionApply, &player.canDoActivityInvite}) {
        *flag = false;
    }
}

void ForgetPlayer() {
    GameDataManager& player = GameDataManager::Instance();
    resetData(player);
    // Unlike the flags above, this one starts out true.
    player.needShowformationBuffChange = true;
    player.Dispose();
    GameConfigManager::Instance().Dispose();
    StaticDatabase::Instance().ReleaseAllConnections();
    // Must follow the disposal of the tables: it takes the reminder rows from the registry, and
    // done earlier it would hold the old ones.
    SettingData::Instance().LoadSettings();
}

}  // namespace

void RegisterDataTypes() {
    app::RegisterAppTypes();
    zone::RegisterZoneClientTypes();
    protocol::RegisterProtocolTypes();
    Constants::Describe();
    TableLiteral::Describe();
    GameConfigManager::Describe();
    DescribePlayerData();
    ResetAtLogin(&ForgetPlayer);
}

}  // namespace tarvex::data
