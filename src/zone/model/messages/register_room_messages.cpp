/*
 * Enters the room and battle server messages into the reflection registry, so that they can be
 * handled by name, type id and field. RegisterRoomMessages runs two groups: the reports with ids
 * from 0x40000, then the protocol with ids from 0x10000, 0x20000 and 0x30000. Each description
 * ties a full name to a C++ class, its base and its fields. The binary bodies are not defined
 * here, so a new field has to be added to the body as well as to the list.
 */
#include "core/text/xml_form.h"
#include "zone/model/messages/describe_fields.h"
#include "zone/model/messages/register.h"
#include "zone/model/messages/room_messages.h"
#include "zone/model/messages/room_reports.h"

namespace tarvex::zone {

namespace {

void DescribeReports() {
    using PlayerResult = RoomFinishInfoB2R::PlayerResult;
    // Described by hand because neither macro fits: TARVEX_DESCRIBE_RECORD creates the Class
    // itself and leaves no place for the mark. The name is spelled out with a plus sign, since the
    // type is nested in RoomFinishInfoB2R. It gets no type id, and it comes before the message
    // that lists PlayerResults.
    Class<PlayerResult> result("VizireVA.ZoneServer.RoomFinishInfoB2R+PlayerResult");
    TARVEX_WITH_FIELDS(result.Mark(xml_form::WrittenAsObject{}), PlayerResult, PlayerUUID, ZoneObjectID, IsWin, Force,
                       TotalTakeMoney, DeadCount, SelfDamage, ItemTemplates, KillUnitCount, KillEnemyCount,
                       KillNeutralityCount, KillBuildingCount, KillPlayerCount, KilledEllitMonsters, KillPlayers,
                       MonsterDamage, PlayerDamage);
    // The macro joins the space and the class name, here to
    // "VizireVA.ZoneServer.CreateRoomInfoR2B". Renaming the C++ class therefore changes the
    // registered name too.
    TARVEX_DESCRIBE_MESSAGE("VizireVA.ZoneServer", 0x40000, CreateRoomInfoR2B, IExternalizable, SceneID, AverageLevel);
    TARVEX_DESCRIBE_MESSAGE("VizireVA.ZoneServer", 0x40001, CreateUnitInfoR2B, IExternalizable, UnitTemplateID, Force,
                            StartFlag, UnitPropData);
    TARVEX_DESCRIBE_MESSAGE("VizireVA.ZoneServer", 0x40002, RoomFinishInfoB2R, IExternalizable, SceneID, WinnerForce,
                            Message, TotalTimeSEC, PlayerResults, BinLog);
    TARVEX_DESCRIBE_MESSAGE("VizireVA.ZoneServer", 0x40003, UnitKillMonsterB2R, IExternalizable, PlayerUUID, MonsterId);
    TARVEX_DESCRIBE_MESSAGE("VizireVA.ZoneServer", 0x40004, UnitGotItemB2R, IExternalizable, PlayerUUID, ItemTemplateID,
                            Count);
    TARVEX_DESCRIBE_MESSAGE("VizireVA.ZoneServer", 0x40005, UnitGotMoneyB2R, IExternalizable, PlayerUUID, Money);
    TARVEX_DESCRIBE_MESSAGE("VizireVA.ZoneServer", 0x40006, ClientCostRequestB2R, NetMessage, PlayerUUID, CostDiamond,
                            CostGold, ItemTemplateID);
    TARVEX_DESCRIBE_MESSAGE("VizireVA.ZoneServer", 0x40007, ClientCostResponseR2B, NetMessage, Result, Reason);
    TARVEX_DESCRIBE_MESSAGE("VizireVA.ZoneServer", 0x40008, UnitUseItemB2R, IExternalizable, PlayerUUID,
                            ItemTemplateID);
    TARVEX_DESCRIBE_MESSAGE("VizireVA.ZoneServer", 0x40009, CloseRoomNotifyR2B, NetMessage, Result, Message,
                            TimeDelayMS);
}

// The name space changes with the id block: 0x10000 and 0x11000 belong to BsClient, 0x20000 to
// BsServer, 0x30000 to BotRunner. The ids within a block have gaps, such as 0x10006 and 0x10008,
// so they cannot be derived from the position in the list.
void DescribeProtocol() {
    TARVEX_DESCRIBE_MESSAGE("RoomService.Net.BsClient", 0x10000, CreateRoomRequestR2B, NetMessage, GameServerID, RoomID,
                            Data);
    TARVEX_DESCRIBE_MESSAGE("RoomService.Net.BsClient", 0x10001, CreateRoomResponseB2R, NetMessage, GameServerID,
                            Result, Room);
    TARVEX_DESCRIBE_MESSAGE("RoomService.Net.BsClient", 0x10002, PlayerWillConnectRequestR2B, NetMessage, GameServerID,
                            PlayerUUID, PlayerDisplayName, Token, TokenValidTimeSec, RoomID, Data);
    TARVEX_DESCRIBE_MESSAGE("RoomService.Net.BsClient", 0x10003, PlayerWillConnectResponseB2R, NetMessage, GameServerID,
                            Result, PlayerUUID, Token, Room);
    TARVEX_DESCRIBE_MESSAGE("RoomService.Net.BsClient", 0x10004, PlayerEnterRoomNotifyB2R, NetMessage, GameServerID,
                            PlayerUUID, RoomID);
    TARVEX_DESCRIBE_MESSAGE("RoomService.Net.BsClient", 0x10005, PlayerLeaveBattleNotifyB2R, NetMessage, GameServerID,
                            PlayerUUID, RoomID);
    TARVEX_DESCRIBE_MESSAGE("RoomService.Net.BsClient", 0x10007, ServerInfoNotifyB2R, NetMessage, ClientConnectString,
                            Dummy, CurRoomCount, MaxRoomCount, AllRooms);
    TARVEX_DESCRIBE_MESSAGE("RoomService.Net.BsClient", 0x10009, RoomInfoNotifyB2R, NetMessage, Room);
    TARVEX_DESCRIBE_MESSAGE("RoomService.Net.BsClient", 0x1000B, DestroyRoomNotifyB2R, NetMessage, GameServerID,
                            RoomID);
    TARVEX_DESCRIBE_MESSAGE("RoomService.Net.BsClient", 0x1000D, RoomEventNotifyB2R, NetMessage, GameServerID, RoomID,
                            ExtData);
    TARVEX_DESCRIBE_MESSAGE("RoomService.Net.BsClient", 0x1000E, RoomEventNotifyR2B, NetMessage, GameServerID, RoomID,
                            ExtData);
    TARVEX_DESCRIBE_MESSAGE("RoomService.Net.BsClient", 0x1000F, KickPlayerR2B, NetMessage, GameServerID, PlayerUUID);
    // The one type of this group whose base is IExternalizable and not NetMessage, with an id set
    // apart from the messages around it.
    TARVEX_DESCRIBE_MESSAGE("RoomService.Net.BsClient", 0x11000, RoomInfo, IExternalizable, GameServerID, RoomID,
                            NetDriverString, ClientConnectString, Dummy, Status, PlayerCount, PlayerMax, TotalTimeSEC,
                            Progress);
    TARVEX_DESCRIBE_MESSAGE("RoomService.Net.BsServer", 0x20000, EnterRoomRequestC2B, NetMessage, PlayerUUID, Token,
                            RoomID, TestToken);
    TARVEX_DESCRIBE_MESSAGE("RoomService.Net.BsServer", 0x20001, EnterRoomResponseB2C, NetMessage, Result, RoomData,
                            PlayerData);
    // An empty field list is allowed: the message still gets its name, base and type id.
    TARVEX_DESCRIBE_MESSAGE("RoomService.Net.BsServer", 0x20002, LeaveRoomRequestC2B, NetMessage);
    // The lower-case name is deliberate: a field is registered under the exact name of its C++
    // member, so it has to match the class.
    TARVEX_DESCRIBE_MESSAGE("RoomService.Net.BsServer", 0x20003, KickedByServerNotifyB2C, NetMessage, message);
    TARVEX_DESCRIBE_MESSAGE("RoomData.Net.BotRunner", 0x30000, RoomDesc, NetMessage, Info, Data);
    TARVEX_DESCRIBE_MESSAGE("RoomData.Net.BotRunner", 0x30001, QueryAllRoomDesc, NetMessage);
    TARVEX_DESCRIBE_MESSAGE("RoomData.Net.BotRunner", 0x30002, AllRoomDesc, NetMessage, Rooms);
    TARVEX_DESCRIBE_MESSAGE("RoomData.Net.BotRunner", 0x30003, EchoTextCommand, NetMessage, Command);
}

}  // namespace

void RegisterRoomMessages() {
    DescribeReports();
    DescribeProtocol();
}

}  // namespace tarvex::zone
