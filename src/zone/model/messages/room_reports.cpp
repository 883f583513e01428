/*
 * Sets the wire layout of what a room server sends a zone and of what the zone reports back. The
 * last three bodies begin with messageId_, because they are messages; the others are plain objects
 * and send only their data.
 */
#include "zone/model/messages/room_reports.h"

#include "zone/model/messages/message_body.h"

namespace tarvex::zone {

// Position is what identifies a value in these lists, so moving or inserting a field changes the
// format, and both ends must change together.
TARVEX_EXTERNAL_FIELDS(CreateRoomInfoR2B, SceneID, AverageLevel)
TARVEX_EXTERNAL_FIELDS(CreateUnitInfoR2B, UnitTemplateID, Force, StartFlag, UnitPropData)
TARVEX_EXTERNAL_FIELDS(RoomFinishInfoB2R, SceneID, WinnerForce, Message, TotalTimeSEC, PlayerResults, BinLog)
TARVEX_EXTERNAL_FIELDS(RoomFinishInfoB2R::PlayerResult, PlayerUUID, ZoneObjectID, IsWin, Force, TotalTakeMoney,
                       DeadCount, SelfDamage, ItemTemplates, KillUnitCount, KillEnemyCount, KillNeutralityCount,
                       KillBuildingCount, KillPlayerCount, KilledEllitMonsters, KillPlayers, MonsterDamage,
                       PlayerDamage)
TARVEX_EXTERNAL_FIELDS(UnitKillMonsterB2R, PlayerUUID, MonsterId)
TARVEX_EXTERNAL_FIELDS(UnitGotItemB2R, PlayerUUID, ItemTemplateID, Count)
TARVEX_EXTERNAL_FIELDS(UnitGotMoneyB2R, PlayerUUID, Money)
TARVEX_EXTERNAL_FIELDS(UnitUseItemB2R, PlayerUUID, ItemTemplateID)
TARVEX_EXTERNAL_FIELDS(ClientCostRequestB2R, messageId_, PlayerUUID, CostDiamond, CostGold, ItemTemplateID)
TARVEX_EXTERNAL_FIELDS(ClientCostResponseR2B, messageId_, Result, Reason)
TARVEX_EXTERNAL_FIELDS(CloseRoomNotifyR2B, messageId_, Result, Message, TimeDelayMS)

}  // namespace tarvex::zone
