#include "game/data/register.h"

#include "app/register.h"
#include "game/data/constants.h"
#include "game/data/player/register.h"
#include "game/data/table_literal.h"
#include "game/data/tables/game_config_manager.h"
#include "game/protocol/register.h"
#include "zone/rules/register.h"

namespace tarvex::data {

void RegisterDataTypes() {
    app::RegisterAppTypes();
    battle::RegisterBattleRules();
    protocol::RegisterProtocolTypes();
    Constants::Describe();
    TableLiteral::Describe();
    GameConfigManager::Describe();
    DescribePlayerData();
}

}  // namespace tarvex::data
