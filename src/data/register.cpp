/*
 * Runs the registrations of the app, the battle rules and the protocol, and then describes the
 * data layer's own types, ending with those of the player.
 */
#include "data/register.h"

#include "app/register.h"
#include "battle/rules/register.h"
#include "data/constants.h"
#include "data/player/register.h"
#include "data/table_literal.h"
#include "data/tables/game_config_manager.h"
#include "net/rpc/protocol/register.h"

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
