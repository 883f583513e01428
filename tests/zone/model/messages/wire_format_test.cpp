/*
 * Pins the exact bytes of the messages. Most checks go through ExpectWire, which encodes a
 * message, compares it with the hex, then decodes that hex and encodes the result again. A field
 * that is never sent cannot show up in this comparison, so such fields are checked on the decoded
 * message it returns. Messages start with a 4-byte type id, numbers are little-endian, and texts
 * carry a 2-byte length; the width of a list's count depends on the message.
 */
#include <gtest/gtest.h>

#include "codec_fixture.h"
#include "zone/model/messages/client_events.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/player_events.h"
#include "zone/model/messages/position_messages.h"
#include "zone/model/messages/room_messages.h"
#include "zone/model/messages/room_reports.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/messages/system_messages.h"
#include "zone/model/messages/unit_actions.h"
#include "zone/model/messages/unit_events.h"
#include "zone/model/messages/zone_events.h"
#include "zone/model/templates/skill_template.h"
#include "zone/model/templates/spell_template.h"

namespace tarvex::zone {
namespace {

// The bytes are worked out by hand, with a space between fields. Floats: 0.5 is 0000003F, 1 is 0000803F, 1.5 is
// 0000C03F, 2 is 00000040, 3 is 00004040 and 4 is 00008040.
using WireFormat = CodecFixture;

TEST_F(WireFormat, ActionsLeaveTheirUnitOut) {
    // Unit 9 is given to these actions but appears nowhere in the bytes, so a decoded action does
    // not know its unit.
    ExpectWire(MakeRef<UnitStopMoveAction>(9), "08820000");
    ExpectWire(MakeRef<UnitMoveAction>(9, 1, 2), "01820000 0000803F 00000040");
    ExpectWire(MakeRef<UnitSetSyncModeAction>(9, SyncMode::MoveByClient_PreSkillByClient), "0C820000 02");
    ExpectWire(With<ChatAction>([](auto& m) { m.To = ChatMessageType::PlayerToAll, m.Message = "a"; }),
               "00850000 03 010061 FFFF");
}

TEST_F(WireFormat, ASkillRequestsFlagsFollowItsTargets) {
    const auto bare = MakeRef<UnitLaunchSkillAction>(9, 5, true, 0, std::nullopt);
    // Raises the bits for a target and a position although there is neither. Encoding drops them
    // again, so the byte sent is 01 and not 07.
    bare->mask |= 0x06;
    // Set by hand, so that the expected bytes do not depend on the number given at construction.
    bare->SetMessageID(7);
    EXPECT_EQ(ExpectWire(bare, "05820000 01 07000000 05000000")->MessageID(), 7);

    const auto aimed = MakeRef<UnitLaunchSkillAction>(9, 5, false, 3, Vector2(1, 2));
    aimed->SetMessageID(8);
    ExpectWire(aimed, "05820000 06 08000000 05000000 03000000 0000803F 00000040");
}

TEST_F(WireFormat, ChangedFieldsPutSpAheadOfSpeed) {
    const auto changed = [](int mask) {
        auto m = MakeRef<UnitFieldChangedEvent>(9, mask);
        m->currentHP = 1, m->currentMP = 2, m->maxHP = 3, m->maxMP = 4, m->currentSP = 5;
        m->currentSpeed = 1, m->currentFCR = 2, m->currentMoney = 6;
        return m;
    };
    // The fields go out in the order HP, MP, max HP, max MP, SP, speed, FCR, money, behind a
    // 2-byte mask.
    ExpectWire(changed(0xFFFF),
               "00810000 09000000 FFFF 01000000 02000000 03000000 04000000 05000000 0000803F 00000040 06000000");
    // 0x55 has bits 0, 2, 4 and 6, which select HP, max HP, speed and FCR.
    ExpectWire(changed(0x55), "00810000 09000000 5500 01000000 03000000 0000803F 00000040");
    // SP has bit 5 and speed bit 4, yet SP is written first. Following the order of the bits would
    // swap the last two values.
    ExpectWire(changed(0x33), "00810000 09000000 3300 01000000 02000000 05000000 0000803F");
    ExpectWire(changed(0x0F), "00810000 09000000 0F00 01000000 02000000 03000000 04000000");
    // No field belongs to bit 8; the mask itself still travels unchanged.
    ExpectWire(changed(0x100), "00810000 09000000 0001");
}

TEST_F(WireFormat, CombatEventsSendOnlyWhatTheirMasksName) {
    // An empty text is left out just like an absent one, and so are zero amounts; only the 5 is
    // sent every time.
    ExpectWire(MakeRef<UnitDamageEvent>(9, 5, 0, 0, ""), "19810000 09000000 00 05000000");
    ExpectWire(MakeRef<UnitDamageEvent>(9, 5, 0, 2, std::nullopt), "19810000 09000000 04 05000000 00000040");
    ExpectWire(MakeRef<UnitDamageEvent>(9, 5, 1, 2, "a"), "19810000 09000000 07 05000000 0000803F 00000040 010061");
    // With the flag set, the 6 is dropped and only the 5 follows the mask. Without it both are
    // sent, and the 3 adds bit 02 and a single byte.
    ExpectWire(MakeRef<UnitLaunchBuffEvent>(9, 5, 6, true, 0), "12810000 09000000 01 05000000");
    ExpectWire(MakeRef<UnitLaunchBuffEvent>(9, 5, 6, false, 3), "12810000 09000000 02 05000000 06000000 03");
    ExpectWire(MakeRef<UnitDeadEvent>(9, 5, true, 6), "11810000 09000000 01 05000000 06000000");
    ExpectWire(MakeRef<UnitStunEvent>(9), "18810000 09000000");
    // The coordinates 1 and 2 are not sent, so the decoded event falls back to 0.
    EXPECT_EQ(ExpectWire(MakeRef<SpellLockTargetEvent>(9, 5, 1, 2), "30810000 09000000 05000000")->X(), 0);

    const auto hit = MakeRef<UnitHitEvent>(9);
    // Both serial numbers are filled in from the start, but they stay out of the bytes until their
    // flags are raised below. That turns the mask from 24 into 6C and appends 6 and 7.
    hit->senderId = 5, hit->hp = -1, hit->biteffect_sn = 6, hit->sourceAttack_sn = 7;
    hit->SetisCritical(true);
    hit->SetHasFly(true);
    ExpectWire(hit, "0F810000 09000000 05000000 FFFFFFFF 24");
    hit->SetHasEffect(true);
    hit->SetHasSourceAttack(true);
    ExpectWire(hit, "0F810000 09000000 05000000 FFFFFFFF 6C 06000000 07000000");
}

TEST_F(WireFormat, SkillLaunchesCarryOneActionTimeOrAll) {
    SkillTemplate skill;
    skill.ID = 5;
    // Leaves exactly the two actions added below, whatever a new template starts with.
    skill.ActionQueue.clear();
    for (const int timeMS : {16, 32}) {
        skill.ActionQueue.push_back(With<UnitActionData>([&](auto& action) { action.TotalTimeMS = timeMS; }));
    }

    // All action times are sent, as a count of 2 followed by 16 and 32. The index 1 passed in
    // leaves no trace, and neither does the factor 1.
    skill.IsSingleAction = false;
    ExpectWire(MakeRef<UnitLaunchSkillEvent>(9, 1, 1, skill),
               "0B810000 09000000 05000000 00 02000000 10000000 20000000");
    ExpectWire(MakeRef<UnitLaunchSkillResponse>(9, skill, 1, 1, true, std::nullopt, 3),
               "06820000 09000000 00000000 28 05000000 02000000 10000000 20000000 03000000");

    skill.IsSingleAction = true;
    // Now the index goes out as one byte, followed by the time of that action alone: index 1 gives
    // 32, or 20000000. The factor 1.5 differs from 1 and is therefore sent too.
    const auto single = MakeRef<UnitLaunchSkillEvent>(9, 1.5f, 1, skill);
    EXPECT_EQ(ExpectWire(single, "0B810000 09000000 05000000 05 01 20000000 0000C03F")->ToString(), "LaunchSkill: 5@1");
    ExpectWire(MakeRef<UnitLaunchSkillResponse>(9, skill, 0, 1.5f, false, Vector2(1, 2), 3),
               "06820000 09000000 00000000 36 05000000 00 10000000 0000C03F 03000000 0000803F 00000040");
    // The queue has two actions, so index 2 is one past the end and construction itself throws.
    EXPECT_THROW(UnitLaunchSkillEvent(9, 1, 2, skill), OutOfRangeException);

    // A response built from the unit alone stands for failure: mask 01, and nothing after it about
    // a skill.
    const auto failed = MakeRef<UnitLaunchSkillResponse>(9);
    failed->SetMessageID(7);
    ExpectWire(failed, "06820000 09000000 07000000 01");
}

TEST_F(WireFormat, ASpellSendsTheTargetThatItsMotionUses) {
    using enum SpellTemplate::MotionType;
    const auto spell = [](SpellTemplate::MotionType motion, int sender, float height) {
        SpellTemplate kind;
        kind.ID = 5;
        kind.MType = motion;
        return MakeRef<AddSpellEvent>(9, kind, sender, 2, 3, Vector2(4, 0.5f), 1, 2, 3, height);
    };
    // The sender equals the unit passed next to it, so bit 01 is set and 2 is written once; the
    // decoder fills in the sender from it. A straight spell sends neither target, although both
    // were passed in.
    const auto own =
        ExpectWire(spell(Straight, 2, 0), "02800000 01 09000000 05000000 02000000 0000803F 00000040 00004040");
    EXPECT_EQ(own->sender_unit_id, 2);
    EXPECT_FALSE(own->target_pos);
    // Here the sender, 1, differs from the 2 and both are written. The cannon sends the target
    // position (4, 0.5), and the height of 1.5 comes last.
    ExpectWire(spell(Cannon, 1, 1.5f),
               "02800000 0A 09000000 05000000 01000000 02000000 00008040 0000003F 0000803F 00000040 00004040 0000C03F");
    // These motions send the target unit 3 in place of the position.
    for (const auto motion : {Missile, BindingTarget, SeekerMissile}) {
        ExpectWire(spell(motion, 2, 0), "02800000 05 09000000 05000000 02000000 03000000 0000803F 00000040 00004040");
    }
}

TEST_F(WireFormat, AChatLineCarriesWhatItsAudienceNeeds) {
    // Each row gives the bytes behind the message text. Force, sender and receiver are filled in
    // for every row, so an empty rest means that they were left out on purpose. Audience 9 is sent
    // as it is and adds nothing.
    const std::pair<int, const char*> cases[] = {
        {0, ""}, {1, "07"}, {2, "010074"}, {3, "010066"}, {4, "010066 07"}, {5, "010066 010074"}, {9, ""}};
    for (const auto& [to, rest] : cases) {
        const auto chat = MakeRef<ChatEvent>(static_cast<ChatMessageType>(to));
        chat->Message = "m", chat->Force = 7, chat->FromPlayerUUID = "f", chat->ToPlayerUUID = "t";
        ExpectWire(chat, "01850000 0" + std::to_string(to) + " 01006D " + rest);
    }
}

TEST_F(WireFormat, ACoolDownChangePutsTheFractionAheadOfTheTime) {
    const auto change = MakeRef<PlayerCDEvent>(9);
    change->skill_template_id = 5, change->decrease_pct = 0.5f, change->decrease_timeMS = 6;
    // Bit 4 brings the fraction and bit 2 the time, so mask 6 sends both, with the fraction first.
    // The skill id is missing from masks 9 and 3, which share bit 1.
    const std::pair<int, const char*> cases[] = {
        {9, "09000000"}, {6, "06000000 05000000 0000003F 06000000"}, {3, "03000000 06000000"}};
    for (const auto& [mask, body] : cases) {
        change->mask = mask;
        ExpectWire(change, std::string("00840000 09000000 ") + body);
    }
}

TEST_F(WireFormat, PositionsPackByTheirMask) {
    const struct {
        bool half, withZ;
        const char* body;
    } cases[] = {{true, false, "01 10000000 0100 09000000 02 7E01 FE01 79"},
                 {true, true, "03 10000000 0100 09000000 02 7E01 FE01 7F00 79"},
                 {false, false, "00 10000000 0100 09000000 02 0000C03F 00000040 79"},
                 {false, true, "02 10000000 0100 09000000 02 0000C03F 00000040 0000003F 79"}};
    // Packed coordinates are multiplied by 255 and truncated: 1.5 gives 382 (7E01), 2 gives 510
    // (FE01) and 0.5 gives 127 (7F00). The direction is one byte in all four cases: 3 / 2π * 255
    // is 121.75, hence 121 or 79.
    for (const auto& c : cases) {
        const auto batch = MakeRef<SyncPosEvent>(c.half, c.withZ, 16);
        batch->units = {{.ID = 9, .ST = 2, .Direction = 3, .X = 1.5f, .Y = 2, .Z = 0.5f}};
        // Unpacking and packing again may lose another step, so the two directions are checked apart.
        const Bytes bytes = test::FromHex(std::string("06800000") + c.body);
        EXPECT_EQ(test::ToHex(Encode(batch)), test::ToHex(bytes));
        const SyncPosEvent::UnitPos unit = Decode<SyncPosEvent>(bytes)->units.at(0);
        EXPECT_FLOAT_EQ(unit.X, c.half ? 382 / 255.0f : 1.5f);
        EXPECT_FLOAT_EQ(unit.Y, 2);
        // Without a Z on the wire the decoded value is 0. Packed, 127 / 255 is about 0.498, which
        // explains the tolerance.
        EXPECT_NEAR(unit.Z, c.withZ ? 0.5 : 0, 0.002);
        // 121 / 255 of a full turn is 2.9814, so up to one step of the direction is lost even when
        // X and Y travel as floats.
        EXPECT_NEAR(unit.Direction, 2.9814, 1e-4);
    }
    // 10 and 2 are multiples of the packing step and survive the round trip. Unlike the batch
    // above, this action sends its direction as a full float when it is not packed.
    ExpectWire(MakeRef<UnitUpdatePosAction>(9, true, 10, 2, 0, UnitActionStatus::Move), "0B820000 01 F609 FE01 00 02");
    ExpectWire(MakeRef<UnitUpdatePosAction>(9, false, 1, 2, 3, UnitActionStatus::Idle),
               "0B820000 00 0000803F 00000040 00004040 01");
}

TEST_F(WireFormat, ZoneAndPresentationEventsKeepTheirOwnFieldOrder) {
    // The 3 is the second argument but is written last, as a single byte; the game over event
    // likewise puts its text ahead of the 3.
    ExpectWire(MakeRef<AddItemEvent>(9, 3, 5, 1, 2), "04800000 09000000 05000000 0000803F 00000040 03");
    ExpectWire(MakeRef<GameOverEvent>(3, "a"), "09800000 010061 03");
    ExpectWire(MakeRef<SyncEnvironmentVarEvent>("k", Value(5)), "0B800000 01006B 06 05000000");
    ExpectWire(MakeRef<CameraMoveToEvent>(3, 4, 2), "04830000 00004040 00008040 00000040");
    // A talk has no type id of its own, so a 1 precedes each one that is present, and a null is
    // written as 0.
    ExpectWire(With<BubbleTalkEvent>(
                   [](auto& m) { *m.TalkInfos = {MakeRef<BubbleTalkEvent::TalkInfo>(-1, "a", 5, 6), nullptr}; }),
               "0A830000 00 02000000 01000000 FFFFFFFF 010061 05000000 06000000 00000000");
    ExpectWire(With<ClientEventQueue>(
                   [](auto& m) { m.EventQueue = {MakeRef<GameResumeEvent>(), MakeRef<GamePauseEvent>(1)}; }),
               "09830000 02 03830000 02830000 0000803F");
    // The pack counts its entries in four bytes, the client queue above in one. A null message
    // takes the place of a type id with 0.
    ExpectWire(With<PackEvent>([](auto& m) { m.events = {MakeRef<RemoveObjectEvent>(9), nullptr}; }),
               "02860000 02000000 05800000 09000000 00000000");
}

TEST_F(WireFormat, AnObjectsStateGrowsFromSpellToItemToUnit) {
    const auto info = MakeRef<SyncUnitInfo>();
    info->ObjectID = 9, info->TemplateID = 5, info->x = 1, info->y = 2, info->direction8 = 255;
    info->Force = 3, info->Level = 4, info->PlayerUUID = "p";
    info->CurrentBuffStatus = {{6, true, 7, 8, 2}};
    const std::string common = " 09000000 05000000 FFFF 0000803F 00000040 FF ";
    // Types 2 and 7 send the common part only. Type 3 adds the force, and type 1 also the level,
    // the player's id and the list of buffs. The same object is used for every row, so what a type
    // does not send is left out despite being set.
    const std::pair<int, const char*> cases[] = {
        {2, ""},
        {7, ""},
        {3, "03"},
        {1, "03 04000000 010070 00000000 01000000 06000000 01 07000000 08000000 02 00000000 0000"}};
    for (const auto& [type, rest] : cases) {
        info->ObjectType = static_cast<SyncUnitType>(type);
        const std::string body = "0" + std::to_string(type) + common + rest;
        // In a batch the states follow the 2-byte count without a type id, while the event for
        // adding a unit writes 00900000 ahead of its state.
        const auto batch = MakeRef<SyncUnitsEvent>(1);
        batch->Units = {info};
        ExpectWire(batch, "01900000 0100 " + body + " 00000000");
        const auto added = ExpectWire(MakeRef<AddUnitEvent>(info), "01800000 00900000 " + body);
        // The id 9 appears once in these bytes, inside the state, and the event's own unit id is
        // taken from there.
        EXPECT_EQ(added->unit_id(), 9);
        // A direction byte of 255 unpacks to a full turn, not to 0.
        EXPECT_FLOAT_EQ(added->Add()->direction, 6.2831855f);
    }
    // Without a size argument the closing list is absent, FFFFFFFF, whereas the batch built with a
    // size above ends in an empty one.
    ExpectWire(MakeRef<SyncUnitsEvent>(), "01900000 0000 FFFFFFFF");
}

TEST_F(WireFormat, AnAbsentListOrTextIsNotAnEmptyOne) {
    const struct {
        const char *head, *absent, *empty;
    } cases[] = {{"0A830000 00", "FFFFFFFF", "00000000"},                          // talks
                 {"01840000 09000000 00000000 00000000", "FFFFFFFF", "00000000"},  // skills
                 {"0B810000 09000000 05000000 00", "FFFFFFFF", "00000000"},        // action times
                 {"02000300 07000000", "FFFFFFFF", "00000000"},                    // rooms
                 {"01900000 0000", "FFFFFFFF", "00000000"},                        // closed decorations
                 {"07800000", "FFFF", "0000"}};                                    // a script's name
    // Starts from bytes, not from objects, so the decoder has to keep the two cases apart for the
    // encoder to reproduce them. Each head is a whole message up to its last field.
    for (const auto& c : cases) {
        for (const char* tail : {c.absent, c.empty}) {
            const Bytes bytes = test::FromHex(std::string(c.head) + tail);
            EXPECT_EQ(test::ToHex(Encode(Decode(bytes))), test::ToHex(bytes));
        }
    }
    // A new event already owns an empty list; absent has to be asked for.
    ExpectWire(MakeRef<BubbleTalkEvent>(), "0A830000 00 00000000");
}

TEST_F(WireFormat, ATemplatesUnsetTextsTravelAsAbsent) {
    const auto change = MakeRef<PlayerSkillChangedEvent>(9);
    change->baseSkill =
        With<SkillTemplate>([](auto& skill) { skill.ID = 5, skill.Name = "a", skill.Properties = nullptr; });
    // Only the beginning is compared, because the rest of the template follows. After the name "a"
    // comes a text that was never set, sent as FFFF and not as the length 0.
    const Bytes start = test::FromHex("01840000 09000000 00000000 03400000 05000000 010061 FFFF 00000000");
    EXPECT_TRUE(test::ToHex(Encode(change)).starts_with(test::ToHex(start)));
}

TEST_F(WireFormat, RoomRepliesCarryTheirDataOnlyOnSuccess) {
    const auto created =
        With<CreateRoomResponseB2R>([](auto& m) { m.SetMessageID(7), m.GameServerID = 5, m.Result = 3; });
    ExpectWire(created, "01000100 07000000 05000000 03");
    // Success is 1 and appends four more bytes, which a failed reply does not have at all.
    created->Result = CreateRoomResponseB2R::RESULT_OK;
    ExpectWire(created, "01000100 07000000 05000000 01 00000000");

    const auto admitted =
        With<PlayerWillConnectResponseB2R>([](auto& m) { m.SetMessageID(7), m.Result = 2, m.Token = "t"; });
    // The token is sent with a failure as well; only the closing part depends on the result.
    ExpectWire(admitted, "03000100 07000000 00000000 02 FFFF 010074");
    admitted->Result = PlayerWillConnectResponseB2R::RESULT_OK;
    ExpectWire(admitted, "03000100 07000000 00000000 01 FFFF 010074 00000000");

    const auto entered = With<EnterRoomResponseB2C>([](auto& m) { m.SetMessageID(7), m.Result = 2; });
    // The data is set before the failed reply is encoded, which shows that the result decides, not
    // the presence of data. The action has no fields, so its type id is all that appears on
    // success.
    entered->PlayerData = MakeRef<UnitStopMoveAction>();
    ExpectWire(entered, "01000200 07000000 02");
    entered->Result = EnterRoomResponseB2C::RESULT_OK;
    ExpectWire(entered, "01000200 07000000 01 00000000 08820000");
}

TEST_F(WireFormat, RoomMessagesKeepTheirIrregularities) {
    // These two carry no message number, unlike the requests and replies around them.
    ExpectWire(MakeRef<LeaveRoomRequestC2B>(), "02000200");
    ExpectWire(With<KickedByServerNotifyB2C>([](auto& m) { m.message = "a"; }), "03000200 010061");

    const auto request = With<CreateRoomRequestR2B>([](auto& m) { m.SetMessageID(7); });
    // A missing object is still a blob of length 4 that holds the type id 0. With data the length
    // is 12: the id and two integers.
    ExpectWire(request, "00000100 07000000 00000000 00000000 04000000 00000000");
    request->Data = With<CreateRoomInfoR2B>([](auto& m) { m.SceneID = 5, m.AverageLevel = 6; });
    ExpectWire(request, "00000100 07000000 00000000 00000000 0C000000 00000400 05000000 06000000");
    // A length of -1 is read as no data too. It is only decoded here, because encoding it again
    // would give the 4-byte form and not these bytes.
    EXPECT_FALSE(Decode<CreateRoomRequestR2B>(test::FromHex("00000100 07000000 00000000 00000000 FFFFFFFF"))->Data);

    const auto finish = MakeRef<RoomFinishInfoB2R>();
    // The numbers run from 1 to 13, so that two swapped fields show up in the bytes. 5, 12 and 13
    // take eight bytes each, and the list left out is written as FFFFFFFF.
    finish->PlayerResults = {{"p", 1, true, 2, 3, 4, 5, {{6}}, 7, 8, 9, 10, 11, std::nullopt, {{"k"}}, 12, 13}};
    const auto report = With<RoomEventNotifyB2R>([&](auto& m) { m.SetMessageID(7), m.ExtData = finish; });
    // 67000000 is 103, the length of everything after it, including the 4-byte type id of the
    // nested object.
    ExpectWire(report,
               "0D000100 07000000 00000000 00000000 67000000"
               "02000400 00000000 00 FFFF 00000000 01000000 010070 01000000 01 02 03000000 04000000 0500000000000000"
               "01000000 06000000 07000000 08000000 09000000 0A000000 0B000000 FFFFFFFF 01000000 01006B"
               "0C00000000000000 0D00000000000000 FFFFFFFF");
}

}  // namespace
}  // namespace tarvex::zone
