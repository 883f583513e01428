/*
 * Enters the zone's enumerations, messages and nested records into the reflection registry under
 * fixed names and type ids. RegisterZoneMessages is the entry point and works from the parts to
 * the whole: geometry and enumerations, then the abstract bases, then the concrete messages. Field
 * lists name only what a class adds to its base. They are separate from the binary bodies, which
 * have their own order and conditions, so a new field usually concerns both. Mask flags are
 * registered as properties beside the raw mask and share its bits.
 */
#include "zone/model/messages/client_events.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/describe_fields.h"
#include "zone/model/messages/player_events.h"
#include "zone/model/messages/position_messages.h"
#include "zone/model/messages/register.h"
#include "zone/model/messages/room_reports.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/messages/system_messages.h"
#include "zone/model/messages/unit_actions.h"
#include "zone/model/messages/unit_events.h"
#include "zone/model/messages/zone_events.h"
#include "zone/model/plugin/rule_properties.h"
#include "zone/model/templates/launch_records.h"
#include "zone/model/templates/skill_template.h"

// Type ids and names are shared with every peer and stored record, so they never change.
#define ZONE_MESSAGE(...) TARVEX_DESCRIBE_MESSAGE("VizireVA.Zone", __VA_ARGS__)
/// A bit of the message's mask, which scripts read and set by its name.
#define ZONE_MASK_FLAG(Name, flag) Property(#flag, &Name::flag, &Name::Set##flag)

namespace tarvex::zone {

namespace {

void DescribeEnums() {
    // The names are bound to enumerators, so the order of this list does not matter, but the order
    // in the enum does: values count up from Pause = 0, which makes Skill 3. SyncPosEvent::UnitPos
    // carries the value as a bare uint8_t, so an enumerator inserted in the middle would shift the
    // meaning of the later ones.
    Enum<UnitActionStatus>("VizireVA.Zone.UnitActionStatus", {{"Pause", UnitActionStatus::Pause},
                                                              {"Idle", UnitActionStatus::Idle},
                                                              {"Move", UnitActionStatus::Move},
                                                              {"Skill", UnitActionStatus::Skill},
                                                              {"Damage", UnitActionStatus::Damage},
                                                              {"Dead", UnitActionStatus::Dead},
                                                              {"Stun", UnitActionStatus::Stun},
                                                              {"Pick", UnitActionStatus::Pick}});
    Enum<ChatMessageType>("VizireVA.Zone.ChatMessageType", {{"SystemToAll", ChatMessageType::SystemToAll},
                                                            {"SystemToForce", ChatMessageType::SystemToForce},
                                                            {"SystemToPlayer", ChatMessageType::SystemToPlayer},
                                                            {"PlayerToAll", ChatMessageType::PlayerToAll},
                                                            {"PlayerToForce", ChatMessageType::PlayerToForce},
                                                            {"PlayerToPlayer", ChatMessageType::PlayerToPlayer}});
    // The registered name lies in ZoneClient although the C++ type lives in tarvex::zone. The two
    // need not agree, because the full name is written out here.
    Enum<SyncMode>("VizireVA.ZoneClient.SyncMode",
                   {{"ForceByServer", SyncMode::ForceByServer},
                    {"PreMoveByClient_SkillByServer", SyncMode::PreMoveByClient_SkillByServer},
                    {"MoveByClient_PreSkillByClient", SyncMode::MoveByClient_PreSkillByClient}});
    // The values start at 1, so 0 has no name and a zeroed byte is not mistaken for Unit.
    Enum<SyncUnitType>("VizireVA.ZoneClient.SyncUnitType",
                       {{"Unit", SyncUnitType::Unit}, {"Spell", SyncUnitType::Spell}, {"Item", SyncUnitType::Item}});
}

// The bases are marked abstract and get no type id, since only concrete messages are created and
// sent. Each one follows its own base: Action before ObjectAction, ObjectAction before
// ActorRequest. A new intermediate class needs its place in this chain as well.
void DescribeBases() {
    Class<Action, BattleMessage>("VizireVA.Zone.Action").Abstract();
    // Because object_id is described here, the actions below leave it out of their own lists. The
    // id is available to reflection even though it never travels in an action's body.
    Class<ObjectAction, Action>("VizireVA.Zone.ObjectAction").Abstract().Field("object_id", &ObjectAction::object_id);
    Class<ActorRequest, ObjectAction>("VizireVA.Zone.ActorRequest").Abstract();
    Class<Event, BattleMessage>("VizireVA.Zone.Event").Abstract();
    // object_id appears twice: as a field that can be written, and as the property ObjectID, which
    // has a getter only and returns the same value.
    Class<ObjectEvent, Event>("VizireVA.Zone.ObjectEvent")
        .Abstract()
        .Field("object_id", &ObjectEvent::object_id)
        .Property("ObjectID", &ObjectEvent::ObjectID);
    Class<ActorResponse, ObjectEvent>("VizireVA.Zone.ActorResponse").Abstract();
    Class<PlayerEvent, ObjectEvent>("VizireVA.Zone.PlayerEvent").Abstract();
    Class<ZoneEvent, Event>("VizireVA.Zone.ZoneEvent").Abstract();
    Class<ClientEvent, ZoneEvent>("VizireVA.Zone.ClientEvent").Abstract();
}

// Some ids of this block are taken elsewhere: 0x8206 is UnitLaunchSkillResponse, among the unit
// events, and 0x820B is UnitUpdatePosAction, among the positions. Look through all the functions
// before giving a new action an id that seems free here.
void DescribeActions() {
    ZONE_MESSAGE(0x8200, UnitGuardAction, ObjectAction, guard);
    ZONE_MESSAGE(0x8201, UnitMoveAction, ObjectAction, x, y);
    ZONE_MESSAGE(0x8202, UnitFaceToAction, ObjectAction, Direction);
    ZONE_MESSAGE(0x8203, UnitSlipAction, ObjectAction, x, y);
    ZONE_MESSAGE(0x8204, UnitFocuseTargetAction, ObjectAction, targetUnitID);
    // The only ActorRequest in this list. UnitLaunchSkillResponse answers it and carries the same
    // MessageID, which is how the sender matches the two. The constructor is described with its
    // exact parameter types, so a change to its signature in the class has to be repeated here.
    ZONE_MESSAGE(0x8205, UnitLaunchSkillAction, ActorRequest, mask, SkillID, TargetObjID, SpellTargetPos)
        .Constructor<int32_t, int32_t, bool, int32_t, std::optional<Vector2>>()
        .ZONE_MASK_FLAG(UnitLaunchSkillAction, IsAutoFocusNearTarget);
    // IsZero and AxisEquals are registered by member pointer and compute their results from the
    // class, so they hold no state of their own beside dx8 and dy8.
    ZONE_MESSAGE(0x8207, UnitAxisAction, ObjectAction, dx8, dy8)
        .Property("IsZero", &UnitAxisAction::IsZero)
        .Method("AxisEquals", &UnitAxisAction::AxisEquals);
    ZONE_MESSAGE(0x8208, UnitStopMoveAction, ObjectAction);
    ZONE_MESSAGE(0x8209, UnitUseItemAction, ObjectAction, Index, Count);
    ZONE_MESSAGE(0x820A, UnitPickObjectAction, ObjectAction, PickableObjectID);
    ZONE_MESSAGE(0x820C, UnitSetSyncModeAction, ObjectAction, Mode);
    // The id belongs to a block shared with ChatEvent, 0x8501, and not to the 0x82xx block of the
    // other actions.
    ZONE_MESSAGE(0x8500, ChatAction, ObjectAction, Message, To, TargetPlayerUUID);
}

// Grouped by subject and not by id, so the numbers jump back and forth. 0x811F is missing from the
// sequence because UnitForceSyncPosEvent is described with the positions.
void DescribeUnitEvents() {
    ZONE_MESSAGE(0x8100, UnitFieldChangedEvent, ObjectEvent, mask, currentHP, currentMP, maxHP, maxMP, currentSP,
                 currentSpeed, currentFCR, currentMoney);
    ZONE_MESSAGE(0x8103, UnitStartMoveEvent, ObjectEvent, StartX, StartY, Direction, MoveSpeedSEC);
    ZONE_MESSAGE(0x8104, UnitStopMoveEvent, ObjectEvent);
    ZONE_MESSAGE(0x810C, UnitFocuseEvent, ObjectEvent, targetUnitID);
    ZONE_MESSAGE(0x810E, UnitDoActionEvent, ObjectEvent, ActionName);
    ZONE_MESSAGE(0x8114, UnitGotInventoryItemEvent, ObjectEvent, ItemTemplateID, Index, Count);
    ZONE_MESSAGE(0x8115, UnitUseItemEvent, ObjectEvent, ItemTemplateID);
    ZONE_MESSAGE(0x8116, UnitLostInventoryItemEvent, ObjectEvent, Index, Count);
    ZONE_MESSAGE(0x811B, UnitStartPickObjectEvent, ObjectEvent, PickTimeMS, PickObjectID);
    ZONE_MESSAGE(0x811C, UnitStopPickObjectEvent, ObjectEvent);
    ZONE_MESSAGE(0x811D, UnitGotInstanceItemEvent, ObjectEvent, ItemObjectID);
    ZONE_MESSAGE(0x811E, UnitJumpEvent, ObjectEvent, ZSpeed, ZLimit);
    ZONE_MESSAGE(0x8120, UnitInvisibleEvent, ObjectEvent, KeepTimeMS);
    ZONE_MESSAGE(0x810D, UnitEffectEvent, ObjectEvent, effect, effect_sn);
    // A flag expands to a getter and a setter of the same name: isDead becomes Property("isDead",
    // &UnitHitEvent::isDead, &UnitHitEvent::SetisDead). The class must therefore define both, as
    // TARVEX_MASK_FLAG does. effect and SourceAttack have a getter only.
    ZONE_MESSAGE(0x810F, UnitHitEvent, ObjectEvent, senderId, hp, bitMask, biteffect_sn, sourceAttack_sn)
        .ZONE_MASK_FLAG(UnitHitEvent, isDead)
        .ZONE_MASK_FLAG(UnitHitEvent, isDamage)
        .ZONE_MASK_FLAG(UnitHitEvent, isCritical)
        .ZONE_MASK_FLAG(UnitHitEvent, HasEffect)
        .ZONE_MASK_FLAG(UnitHitEvent, HasKnockOut)
        .ZONE_MASK_FLAG(UnitHitEvent, HasFly)
        .ZONE_MASK_FLAG(UnitHitEvent, HasSourceAttack)
        .Property("effect", &UnitHitEvent::effect)
        .Property("SourceAttack", &UnitHitEvent::SourceAttack);
    ZONE_MESSAGE(0x8111, UnitDeadEvent, ObjectEvent, Crushed, attacker_id, RebirthTimeMS);
    ZONE_MESSAGE(0x8112, UnitLaunchBuffEvent, ObjectEvent, bitMask, buffTemplateID, buffTimeMS, overlayLevel)
        .ZONE_MASK_FLAG(UnitLaunchBuffEvent, IsEquip)
        .ZONE_MASK_FLAG(UnitLaunchBuffEvent, IsOverlayLevel);
    ZONE_MESSAGE(0x8113, UnitStopBuffEvent, ObjectEvent, buffTemplateID);
    ZONE_MESSAGE(0x8117, UnitRebirthEvent, ObjectEvent);
    ZONE_MESSAGE(0x8118, UnitStunEvent, ObjectEvent);
    ZONE_MESSAGE(0x8119, UnitDamageEvent, ObjectEvent, mask, DamageTimeMS, DamageActionName, ZSpeedSEC, ZLimit)
        .ZONE_MASK_FLAG(UnitDamageEvent, HasDamageAction)
        .ZONE_MASK_FLAG(UnitDamageEvent, HasFly)
        .ZONE_MASK_FLAG(UnitDamageEvent, HasZLimit);
    ZONE_MESSAGE(0x8130, SpellLockTargetEvent, ObjectEvent, target_obj_id, x, y);
    ZONE_MESSAGE(0x810B, UnitLaunchSkillEvent, ObjectEvent, skill_id, action_index, action_time_array, action_speed,
                 bitMask)
        .ZONE_MASK_FLAG(UnitLaunchSkillEvent, IsSingleAction)
        .ZONE_MASK_FLAG(UnitLaunchSkillEvent, IsActionSpeedUP);
    ZONE_MESSAGE(0x811A, UnitSkillActionChangeEvent, ObjectEvent, ActionIndex);
    // Derived from ActorResponse, which also makes it an ActorMessage: it concerns only the client
    // whose unit it names. Its id sits among the actions, next to its request 0x8205.
    ZONE_MESSAGE(0x8206, UnitLaunchSkillResponse, ActorResponse, skill_id, action_index, action_time_array,
                 action_speed, spell_target_pos, target_object_id, bitMask)
        .ZONE_MASK_FLAG(UnitLaunchSkillResponse, IsLaunchFailed)
        .ZONE_MASK_FLAG(UnitLaunchSkillResponse, IsSingleAction)
        .ZONE_MASK_FLAG(UnitLaunchSkillResponse, IsActionSpeedUP)
        .ZONE_MASK_FLAG(UnitLaunchSkillResponse, IsAutoFocusNearTarget)
        .ZONE_MASK_FLAG(UnitLaunchSkillResponse, IsSpellTargetPos)
        .ZONE_MASK_FLAG(UnitLaunchSkillResponse, IsTargetObject);
    // The values and their flags are independent here, but the body sends a value only if its flag
    // is set. With decrease_timeMS = 500 and is_decrease_time off, the receiver is left with 0.
    // Code that fills the message by name has to set both.
    ZONE_MESSAGE(0x8400, PlayerCDEvent, PlayerEvent, mask, decrease_timeMS, decrease_pct, skill_template_id)
        .ZONE_MASK_FLAG(PlayerCDEvent, is_all)
        .ZONE_MASK_FLAG(PlayerCDEvent, is_decrease_time)
        .ZONE_MASK_FLAG(PlayerCDEvent, is_decrease_pct)
        .ZONE_MASK_FLAG(PlayerCDEvent, is_clear);
    // The order differs from the body, which writes unitFastCastRate before the skills. Reordering
    // this list does not touch the binary encoding.
    ZONE_MESSAGE(0x8401, PlayerSkillChangedEvent, PlayerEvent, baseSkill, skills, unitFastCastRate);
    ZONE_MESSAGE(0x8402, PlayerSyncEnvironmentVarEvent, PlayerEvent, Key, Value);
    ZONE_MESSAGE(0x8403, PlayerSkillStopEvent, PlayerEvent, SkillID);
}

void DescribeZoneEvents() {
    // Its base is IExternalizable, so unlike the events after it, it has no MessageID or sender
    // from BattleMessage.
    ZONE_MESSAGE(0x8000, AddUnit, IExternalizable, UnitTemplateID, Force, Level, name, x, y, direction, player_uuid);
    // unit_id and Add are getters on the event, while Sync is the only field described. They offer
    // a second way to read the event without adding to its fields.
    ZONE_MESSAGE(0x8001, AddUnitEvent, ZoneEvent, Sync)
        .Property("unit_id", &AddUnitEvent::unit_id)
        .Property("Add", &AddUnitEvent::Add);
    ZONE_MESSAGE(0x8002, AddSpellEvent, ZoneEvent, mask, spell_id, spell_template_id, launcher_unit_id, sender_unit_id,
                 target_obj_id, target_pos, x, y, direction, height)
        .ZONE_MASK_FLAG(AddSpellEvent, IsLauncherSender)
        .ZONE_MASK_FLAG(AddSpellEvent, IsTargetPos)
        .ZONE_MASK_FLAG(AddSpellEvent, IsTargetObject)
        .ZONE_MASK_FLAG(AddSpellEvent, IsHeight);
    ZONE_MESSAGE(0x8003, AddEffectEvent, ZoneEvent, x, y, effect_sn, effect);
    ZONE_MESSAGE(0x8004, AddItemEvent, ZoneEvent, objectID, ItemTemplateID, X, Y, Force);
    // object_id is listed because a ZoneEvent does not inherit one. It is a member of this class
    // and unrelated to ObjectEvent::object_id.
    ZONE_MESSAGE(0x8005, RemoveObjectEvent, ZoneEvent, object_id);
    ZONE_MESSAGE(0x8007, DoScriptEvent, ZoneEvent, ScriptFileName);
    ZONE_MESSAGE(0x8008, ScriptCommandEvent, ZoneEvent, message);
    // Derived from another concrete event, which is described just before it. Only WinForce is
    // new, so message is not repeated.
    ZONE_MESSAGE(0x8009, GameOverEvent, ScriptCommandEvent, WinForce);
    ZONE_MESSAGE(0x800A, DecorationChangedEvent, ZoneEvent, Name, Enable);
    ZONE_MESSAGE(0x800B, SyncEnvironmentVarEvent, ZoneEvent, Key, Value);
    ZONE_MESSAGE(0x8501, ChatEvent, ZoneEvent, To, Force, FromPlayerUUID, ToPlayerUUID, Message);
    // Ping derives straight from Action, as it concerns no unit, and still takes its MessageID
    // from the shared counter. Pong starts with MessageID 0 like other events, until the id of the
    // request is set.
    ZONE_MESSAGE(0x8600, Ping, Action, DayOfMS);
    ZONE_MESSAGE(0x8601, Pong, Event, ClientTimeDayOfMS);
    ZONE_MESSAGE(0x8602, PackEvent, Event, events);
}

void DescribePositions() {
    // Needs its name in full: the macros for messages would turn SyncPosEvent::UnitPos into text
    // with colons, not the plus sign used for nested types. It stands before SyncPosEvent, whose
    // units are made of it.
    TARVEX_DESCRIBE_RECORD("VizireVA.Zone.SyncPosEvent+UnitPos", SyncPosEvent::UnitPos, ID, ST, Direction, X, Y, Z);
    // IsHalf and IsSyncZ are the two low bits of mask, so mask 3 means packed coordinates with Z.
    // They choose only the encoding: the units hold plain floats either way.
    ZONE_MESSAGE(0x8006, SyncPosEvent, ZoneEvent, mask, pass_time_ms, units)
        .ZONE_MASK_FLAG(SyncPosEvent, IsHalf)
        .ZONE_MASK_FLAG(SyncPosEvent, IsSyncZ)
        .Property("PassTimeMS", &SyncPosEvent::PassTimeMS)
        .Property("IsEmpty", &SyncPosEvent::IsEmpty);
    ZONE_MESSAGE(0x811F, UnitForceSyncPosEvent, ObjectEvent, X, Y);
    ZONE_MESSAGE(0x820B, UnitUpdatePosAction, ObjectAction, isHalf, x, y, d, st);
}

void DescribeClientEvents() {
    using TalkInfo = BubbleTalkEvent::TalkInfo;
    // TalkInfo has a base but no type id, which fits neither macro. The extra parentheses keep the
    // comma between the template arguments from splitting the macro's own arguments.
    TARVEX_WITH_FIELDS((Class<TalkInfo, IExternalizable>("VizireVA.Zone.BubbleTalkEvent+TalkInfo")), TalkInfo, TalkUnit,
                       TalkContent, TalkDelayTimeMS, TalkKeepTimeMS);
    ZONE_MESSAGE(0x8300, LookAtEvent, ClientEvent, target, x, y);
    ZONE_MESSAGE(0x8301, ChangeTimeScaleEvent, ClientEvent, TimeScalePct);
    ZONE_MESSAGE(0x8302, GamePauseEvent, ClientEvent, Seconds);
    ZONE_MESSAGE(0x8303, GameResumeEvent, ClientEvent);
    ZONE_MESSAGE(0x8304, CameraMoveToEvent, ClientEvent, MoveSpeedSec, x, y);
    ZONE_MESSAGE(0x8305, CameraFocusUnitEvent, ClientEvent, ObjectID);
    ZONE_MESSAGE(0x8306, CameraZoomToEvent, ClientEvent, ZoomDistance, ZoomSpeedSec);
    ZONE_MESSAGE(0x8307, CameraRotateToEvent, ClientEvent, RotateAngle, RotateSpeedSec);
    ZONE_MESSAGE(0x8308, CameraResetEvent, ClientEvent);
    ZONE_MESSAGE(0x8309, ClientEventQueue, ClientEvent, EventQueue);
    ZONE_MESSAGE(0x830A, BubbleTalkEvent, ClientEvent, PauseBattle, TalkInfos);
}

// These names lie in ZoneClient, so the general macro is used in place of ZONE_MESSAGE, which
// always puts "VizireVA.Zone" in front. The records come first, then the messages that carry a
// unit's state.
void DescribeSynchronisation() {
    using namespace ClientStruct;
    // The using directive above shortens only the C++ name. The registered one keeps
    // "ClientStruct+" and has to be written out.
    TARVEX_DESCRIBE_RECORD("VizireVA.ZoneClient.ClientStruct+UnitBuffStatus", UnitBuffStatus, BuffTemplateID, IsEquip,
                           TotalTime, PassTime, OverlayLevel);
    TARVEX_DESCRIBE_RECORD("VizireVA.ZoneClient.ClientStruct+UnitSkillStatus", UnitSkillStatus, SkillTemplateID,
                           PassTime);
    TARVEX_DESCRIBE_RECORD("VizireVA.ZoneClient.ClientStruct+UnitItemStatus", UnitItemStatus, ItemTemplateID, Count);
    TARVEX_DESCRIBE_RECORD("VizireVA.ZoneClient.ClientStruct+ZoneEnvironmentVar", ZoneEnvironmentVar, Key, Value);
    // Not an event itself but a description of one object, with a type id of its own. It precedes
    // the events of this block.
    TARVEX_DESCRIBE_MESSAGE("VizireVA.ZoneClient", 0x9000, SyncUnitInfo, IExternalizable, ObjectID, ObjectType,
                            TemplateID, Name, Force, Level, x, y, direction8, PlayerUUID, fields, CurrentBuffStatus,
                            PlayerInfo);
    TARVEX_DESCRIBE_MESSAGE("VizireVA.ZoneClient", 0x9001, SyncUnitsEvent, ZoneEvent, Units, ClosedDecorations);
    TARVEX_DESCRIBE_MESSAGE("VizireVA.ZoneClient", 0x9002, LockActorEvent, ZoneEvent, UnitData, GameServerProp,
                            ServerUpdateInterval, ClientSyncObjectRange, Skills, CurrentSkillStatus, CurrentItemStatus,
                            CurrentZoneVars, CurrentPlayerVars);
    TARVEX_DESCRIBE_MESSAGE("VizireVA.ZoneClient", 0x9003, ConnectToProxy, ZoneEvent, ConnectString);
    TARVEX_DESCRIBE_MESSAGE("VizireVA.ZoneClient", 0x9004, DisconnectFromProxy, ZoneEvent);
    TARVEX_DESCRIBE_MESSAGE("VizireVA.ZoneClient", 0x9010, ClientEnterScene, ZoneEvent, sceneID, resVersion);
}

}  // namespace

// Vector2 and the enumerations come first because message fields use them, such as SpellTargetPos
// and the st of UnitUpdatePosAction. The bases follow, ahead of the messages that name them as
// Base. A new group of messages belongs after DescribeBases.
void RegisterZoneMessages() {
    Vector2::Describe();
    DescribeEnums();
    DescribeBases();
    DescribeActions();
    DescribeUnitEvents();
    DescribeZoneEvents();
    DescribePositions();
    DescribeClientEvents();
    DescribeSynchronisation();
}

}  // namespace tarvex::zone
