/*
 * Guards the stored forms of the numbered classes, which have to stay readable by files and peers.
 * A table of ids and names is compared with what reflection reports, and then a sample of each
 * suitable class goes through the binary form, the XML form or Clone and must come back equal. The
 * fixture installs the test factory and prepares a SampleMaker; each test sets which fields to
 * skip or fix and hands ExpectCopied a filter and a copying function. Fields that a form cannot
 * carry are listed by name, so a new field is checked unless someone exempts it.
 */
#include <numbers>

#include <gmock/gmock.h>

#include "core/io/io_util.h"
#include "core/io/message_factory.h"
#include "core/reflection/property_util.h"
#include "core/reflection/reflection_util.h"
#include "core/text/strings.h"
#include "core/text/xml_util.h"
#include "support/zone/reflective_sample.h"
#include "support/zone/test_zone_factory.h"
#include "zone/model/messages/message_enums.h"
#include "zone/model/scene/terrain_data.h"
#include "zone/model/template_manager.h"

namespace tarvex::zone {

namespace {

using namespace test;

// One row of the table below. The name is the full reflection name, with "+" before a nested
// class. Rows must stay in ascending order of id, because the id test sorts what it finds but
// compares it with the table as it stands. A class that gains a message number needs a row here,
// unless its name starts with "Test.".
struct StoredClass {
    int id;
    const char* name;
};

/// Files and peers depend on every one of these, so they are spelled out apart from the descriptions.
constexpr StoredClass kClasses[] = {
    {0x4000, "VizireVA.Zone.Config"},
    {0x4001, "VizireVA.Zone.ZoneInfo"},
    {0x4002, "VizireVA.Zone.UnitInfo"},
    {0x4003, "VizireVA.Zone.SkillTemplate"},
    {0x4004, "VizireVA.Zone.UnitActionData"},
    {0x4005, "VizireVA.Zone.SpellTemplate"},
    {0x4006, "VizireVA.Zone.BuffTemplate"},
    {0x4007, "VizireVA.Zone.ItemTemplate"},
    {0x4008, "VizireVA.Zone.AttackProp"},
    {0x4009, "VizireVA.Zone.LaunchEffect"},
    {0x400A, "VizireVA.Zone.LaunchSkill"},
    {0x400B, "VizireVA.Zone.LaunchSpell"},
    {0x400C, "VizireVA.Zone.LaunchBuff"},
    {0x400D, "VizireVA.Zone.SummonUnit"},
    {0x400E, "VizireVA.Zone.StartMove"},
    {0x400F, "VizireVA.Zone.DropItem"},
    {0x4010, "VizireVA.Zone.UnitTriggerTemplate"},
    {0x4011, "VizireVA.Zone.LaunchTrigger"},
    {0x4012, "VizireVA.Zone.UseItem"},
    {0x4013, "VizireVA.Zone.DropItemList"},
    {0x4014, "VizireVA.Zone.InventoryItem"},
    {0x4104, "VizireVA.Zone.UnitActionData+KeyFrame"},
    {0x4105, "VizireVA.Zone.SpellTemplate+KeyFrame"},
    {0x4106, "VizireVA.Zone.BuffTemplate+KeyFrame"},
    {0x4107, "VizireVA.Zone.UnitActionData+StatusChange"},
    {0x4201, "VizireVA.Zone.UnitTriggers.OnDamageHpChanged"},
    {0x4202, "VizireVA.Zone.UnitTriggers.OnDamageHpPctChanged"},
    {0x4203, "VizireVA.Zone.UnitTriggers.OnDamageTrigger"},
    {0x4204, "VizireVA.Zone.UnitTriggers.OnAttackTrigger"},
    {0x4300, "VizireVA.Zone.ZoneEditor.SceneData"},
    {0x4301, "VizireVA.Zone.ZoneEditor.RegionData"},
    {0x4302, "VizireVA.Zone.ZoneEditor.PointData"},
    {0x4303, "VizireVA.Zone.ZoneEditor.DecorationData"},
    {0x4304, "VizireVA.Zone.ZoneEditor.UnitData"},
    {0x4305, "VizireVA.Zone.ZoneEditor.ItemData"},
    {0x4310, "VizireVA.Zone.ZoneEditor.TerrainData"},
    {0x4401, "VizireVA.Zone.ZoneEditor.PlayerStartAbilityData"},
    {0x4402, "VizireVA.Zone.ZoneEditor.SpawnUnitAbilityData"},
    {0x4403, "VizireVA.Zone.ZoneEditor.SpawnUnitAbilityData+SpawnUnit"},
    {0x4404, "VizireVA.Zone.ZoneEditor.UnitTransportAbilityData"},
    {0x4405, "VizireVA.Zone.ZoneEditor.SceneTransportAbilityData"},
    {0x4406, "VizireVA.Zone.ZoneEditor.SpawnItemAbilityData"},
    {0x4407, "VizireVA.Zone.ZoneEditor.SpawnItemAbilityData+SpawnItem"},
    {0x4500, "VizireVA.ZoneEditor.ZoneVar"},
    {0x4501, "VizireVA.Zone.ZoneEditor.ZoneEvent"},
    {0x8000, "VizireVA.Zone.AddUnit"},
    {0x8001, "VizireVA.Zone.AddUnitEvent"},
    {0x8002, "VizireVA.Zone.AddSpellEvent"},
    {0x8003, "VizireVA.Zone.AddEffectEvent"},
    {0x8004, "VizireVA.Zone.AddItemEvent"},
    {0x8005, "VizireVA.Zone.RemoveObjectEvent"},
    {0x8006, "VizireVA.Zone.SyncPosEvent"},
    {0x8007, "VizireVA.Zone.DoScriptEvent"},
    {0x8008, "VizireVA.Zone.ScriptCommandEvent"},
    {0x8009, "VizireVA.Zone.GameOverEvent"},
    {0x800A, "VizireVA.Zone.DecorationChangedEvent"},
    {0x800B, "VizireVA.Zone.SyncEnvironmentVarEvent"},
    {0x8100, "VizireVA.Zone.UnitFieldChangedEvent"},
    {0x8103, "VizireVA.Zone.UnitStartMoveEvent"},
    {0x8104, "VizireVA.Zone.UnitStopMoveEvent"},
    {0x810B, "VizireVA.Zone.UnitLaunchSkillEvent"},
    {0x810C, "VizireVA.Zone.UnitFocuseEvent"},
    {0x810D, "VizireVA.Zone.UnitEffectEvent"},
    {0x810E, "VizireVA.Zone.UnitDoActionEvent"},
    {0x810F, "VizireVA.Zone.UnitHitEvent"},
    {0x8111, "VizireVA.Zone.UnitDeadEvent"},
    {0x8112, "VizireVA.Zone.UnitLaunchBuffEvent"},
    {0x8113, "VizireVA.Zone.UnitStopBuffEvent"},
    {0x8114, "VizireVA.Zone.UnitGotInventoryItemEvent"},
    {0x8115, "VizireVA.Zone.UnitUseItemEvent"},
    {0x8116, "VizireVA.Zone.UnitLostInventoryItemEvent"},
    {0x8117, "VizireVA.Zone.UnitRebirthEvent"},
    {0x8118, "VizireVA.Zone.UnitStunEvent"},
    {0x8119, "VizireVA.Zone.UnitDamageEvent"},
    {0x811A, "VizireVA.Zone.UnitSkillActionChangeEvent"},
    {0x811B, "VizireVA.Zone.UnitStartPickObjectEvent"},
    {0x811C, "VizireVA.Zone.UnitStopPickObjectEvent"},
    {0x811D, "VizireVA.Zone.UnitGotInstanceItemEvent"},
    {0x811E, "VizireVA.Zone.UnitJumpEvent"},
    {0x811F, "VizireVA.Zone.UnitForceSyncPosEvent"},
    {0x8120, "VizireVA.Zone.UnitInvisibleEvent"},
    {0x8130, "VizireVA.Zone.SpellLockTargetEvent"},
    {0x8200, "VizireVA.Zone.UnitGuardAction"},
    {0x8201, "VizireVA.Zone.UnitMoveAction"},
    {0x8202, "VizireVA.Zone.UnitFaceToAction"},
    {0x8203, "VizireVA.Zone.UnitSlipAction"},
    {0x8204, "VizireVA.Zone.UnitFocuseTargetAction"},
    {0x8205, "VizireVA.Zone.UnitLaunchSkillAction"},
    {0x8206, "VizireVA.Zone.UnitLaunchSkillResponse"},
    {0x8207, "VizireVA.Zone.UnitAxisAction"},
    {0x8208, "VizireVA.Zone.UnitStopMoveAction"},
    {0x8209, "VizireVA.Zone.UnitUseItemAction"},
    {0x820A, "VizireVA.Zone.UnitPickObjectAction"},
    {0x820B, "VizireVA.Zone.UnitUpdatePosAction"},
    {0x820C, "VizireVA.Zone.UnitSetSyncModeAction"},
    {0x8300, "VizireVA.Zone.LookAtEvent"},
    {0x8301, "VizireVA.Zone.ChangeTimeScaleEvent"},
    {0x8302, "VizireVA.Zone.GamePauseEvent"},
    {0x8303, "VizireVA.Zone.GameResumeEvent"},
    {0x8304, "VizireVA.Zone.CameraMoveToEvent"},
    {0x8305, "VizireVA.Zone.CameraFocusUnitEvent"},
    {0x8306, "VizireVA.Zone.CameraZoomToEvent"},
    {0x8307, "VizireVA.Zone.CameraRotateToEvent"},
    {0x8308, "VizireVA.Zone.CameraResetEvent"},
    {0x8309, "VizireVA.Zone.ClientEventQueue"},
    {0x830A, "VizireVA.Zone.BubbleTalkEvent"},
    {0x8400, "VizireVA.Zone.PlayerCDEvent"},
    {0x8401, "VizireVA.Zone.PlayerSkillChangedEvent"},
    {0x8402, "VizireVA.Zone.PlayerSyncEnvironmentVarEvent"},
    {0x8403, "VizireVA.Zone.PlayerSkillStopEvent"},
    {0x8500, "VizireVA.Zone.ChatAction"},
    {0x8501, "VizireVA.Zone.ChatEvent"},
    {0x8600, "VizireVA.Zone.Ping"},
    {0x8601, "VizireVA.Zone.Pong"},
    {0x8602, "VizireVA.Zone.PackEvent"},
    {0x9000, "VizireVA.ZoneClient.SyncUnitInfo"},
    {0x9001, "VizireVA.ZoneClient.SyncUnitsEvent"},
    {0x9002, "VizireVA.ZoneClient.LockActorEvent"},
    {0x9003, "VizireVA.ZoneClient.ConnectToProxy"},
    {0x9004, "VizireVA.ZoneClient.DisconnectFromProxy"},
    {0x9010, "VizireVA.ZoneClient.ClientEnterScene"},
    {0x10000, "RoomService.Net.BsClient.CreateRoomRequestR2B"},
    {0x10001, "RoomService.Net.BsClient.CreateRoomResponseB2R"},
    {0x10002, "RoomService.Net.BsClient.PlayerWillConnectRequestR2B"},
    {0x10003, "RoomService.Net.BsClient.PlayerWillConnectResponseB2R"},
    {0x10004, "RoomService.Net.BsClient.PlayerEnterRoomNotifyB2R"},
    {0x10005, "RoomService.Net.BsClient.PlayerLeaveBattleNotifyB2R"},
    {0x10007, "RoomService.Net.BsClient.ServerInfoNotifyB2R"},
    {0x10009, "RoomService.Net.BsClient.RoomInfoNotifyB2R"},
    {0x1000B, "RoomService.Net.BsClient.DestroyRoomNotifyB2R"},
    {0x1000D, "RoomService.Net.BsClient.RoomEventNotifyB2R"},
    {0x1000E, "RoomService.Net.BsClient.RoomEventNotifyR2B"},
    {0x1000F, "RoomService.Net.BsClient.KickPlayerR2B"},
    {0x11000, "RoomService.Net.BsClient.RoomInfo"},
    {0x20000, "RoomService.Net.BsServer.EnterRoomRequestC2B"},
    {0x20001, "RoomService.Net.BsServer.EnterRoomResponseB2C"},
    {0x20002, "RoomService.Net.BsServer.LeaveRoomRequestC2B"},
    {0x20003, "RoomService.Net.BsServer.KickedByServerNotifyB2C"},
    {0x30000, "RoomData.Net.BotRunner.RoomDesc"},
    {0x30001, "RoomData.Net.BotRunner.QueryAllRoomDesc"},
    {0x30002, "RoomData.Net.BotRunner.AllRoomDesc"},
    {0x30003, "RoomData.Net.BotRunner.EchoTextCommand"},
    {0x40000, "VizireVA.ZoneServer.CreateRoomInfoR2B"},
    {0x40001, "VizireVA.ZoneServer.CreateUnitInfoR2B"},
    {0x40002, "VizireVA.ZoneServer.RoomFinishInfoB2R"},
    {0x40003, "VizireVA.ZoneServer.UnitKillMonsterB2R"},
    {0x40004, "VizireVA.ZoneServer.UnitGotItemB2R"},
    {0x40005, "VizireVA.ZoneServer.UnitGotMoneyB2R"},
    {0x40006, "VizireVA.ZoneServer.ClientCostRequestB2R"},
    {0x40007, "VizireVA.ZoneServer.ClientCostResponseR2B"},
    {0x40008, "VizireVA.ZoneServer.UnitUseItemB2R"},
    {0x40009, "VizireVA.ZoneServer.CloseRoomNotifyR2B"},
};

/// Fields that the binary form leaves out on purpose.
const std::set<std::string> kNotInBinary = {
    "ItemTemplate.BuyCostMoney",
    "ItemTemplate.SellGotMoney",
    "UnitTriggerTemplate.Properties",
    "ObjectAction.object_id",
    // These travel as their serial numbers.
    "UnitEffectEvent.effect",
    "AddEffectEvent.effect",
    // Stored only with single actions, which leave out most of the times.
    "UnitLaunchSkillEvent.action_index",
    "UnitLaunchSkillResponse.action_index",
    // No kind of chat stores all three addresses.
    "ChatEvent.Force",
    "SpellLockTargetEvent.x",
    "SpellLockTargetEvent.y",
    // Takes only rule values; has a test of its own.
    "ZoneVar.Value",
};

/// Masks and kinds under which a message stores as many of its fields as it can, unpacked.
HashMap<std::string, Value> FullestForms() {
    // Keys are class and field, and the values replace what the sample maker would pick. With
    // another mask a message could leave fields out of its bytes, and the copy would then differ
    // from the sample without anything being broken. A new field that hangs on a mask bit needs
    // that bit set here.
    return {
        {"UnitFieldChangedEvent.mask", 0xFF},
        {"UnitHitEvent.bitMask", 0x7F},
        {"UnitDamageEvent.mask", 0b111},
        {"UnitLaunchBuffEvent.bitMask", 0b10},
        {"UnitLaunchSkillAction.mask", 0b111},
        {"UnitLaunchSkillEvent.bitMask", 0b100},
        {"UnitLaunchSkillResponse.bitMask", 0b111100},
        {"PlayerCDEvent.mask", 0b1110},
        {"AddSpellEvent.mask", 0b1110},
        {"SyncPosEvent.mask", 0b10},
        {"UnitPos.Direction", 2 * std::numbers::pi},  // Always packed, and a full turn packs exactly.
        {"UnitUpdatePosAction.isHalf", false},
        {"SyncUnitInfo.ObjectType", ToValue(SyncUnitType::Unit)},
        {"ChatEvent.To", ToValue(ChatMessageType::PlayerToPlayer)},
        {"CreateRoomResponseB2R.Result", 1},
        {"PlayerWillConnectResponseB2R.Result", 1},
        {"EnterRoomResponseB2C.Result", 1},
    };
}

// Shared ground for the tests of stored classes. GoogleTest builds a new fixture for each test, so
// the skipped and fixed fields that one test sets do not carry over to the next.
class StoredClasses : public testing::Test {
protected:
    StoredClasses() {
        // Has to come before samples are made or copied: templates take their properties from the
        // installed factory, and the message codec does not know the zone classes until one is
        // installed.
        TestZoneFactory::Install();
        // Makes the counts of a sample grid agree with its cells; filled in on their own, they
        // could describe a different size. The first index of the matrix runs along x, so its rows
        // give mXCount and its columns mYCount: a matrix of 3 rows and 2 columns is a map 3 cells
        // wide and 2 high.
        maker.menders["ZoneInfo"] = [](const Value& value) {
            auto& grid = *value.To<ZoneInfo>();
            grid.mXCount = grid.TerrainMatrix().Rows();
            grid.mYCount = grid.TerrainMatrix().Columns();
        };
        // Terrain text must parse and fit the counts, which arbitrary text would not. So the
        // sample takes its terrain from a sample grid, whose counts the mender above has put
        // right. Capturing this is fine because the maker that holds the lambda belongs to the
        // same fixture.
        maker.menders["TerrainData"] = [this](const Value& value) {
            value.To<TerrainData>()->SetTerrain(*maker.Make(TypeOf<ZoneInfo>()).To<ZoneInfo>());
        };
    }

    /// Checks that `copy` gives an equal object for a sample of every class that `applies` accepts.
    void ExpectCopied(auto applies, auto copy) {
        for (const auto& stored : kClasses) {
            SCOPED_TRACE(stored.name);
            const Type* type = ReflectionUtil::GetType(stored.name);
            // Leaves the whole loop, not just this row, since the steps below dereference the
            // type. The trace names the class that was being looked up.
            ASSERT_NE(type, nullptr);
            if (!applies(*type)) continue;
            const Value sample = maker.Make(*type);
            // Both objects are flattened to lines of text and joined, so a mismatch is reported as
            // a readable difference of lines and not as two opaque objects. An exception from one
            // class counts as a failure for that class, and the loop goes on to the next.
            EXPECT_NO_THROW(EXPECT_EQ(Join(Flatten(copy(sample)), "\n"), Join(Flatten(sample), "\n")));
        }
    }

    // Some numbered classes need not be externalizable. The binary test passes over those, and the
    // id test expects the codec to know nothing of them.
    static bool HasBinaryForm(const Type& type) { return type.IsA(TypeOf<IExternalizable>()); }

    SampleMaker maker;
};

TEST_F(StoredClasses, HaveExactlyTheAgreedIds) {
    std::vector<std::pair<int, std::string>> expected, described;
    for (const auto& stored : kClasses) expected.emplace_back(stored.id, stored.name);
    // Goes through the registered types and not the table, so that a numbered class without a row
    // is noticed too. Classes named "Test." belong to the test support and are left out.
    for (const Type* type : ReflectionUtil::AllTypes()) {
        const auto* mark = type->FindMark<MessageType>();
        if (!mark || type->FullName().starts_with("Test.")) continue;
        described.emplace_back(mark->MessageTypeID, type->FullName());
        // The codec must lead from the number back to this very type, or to nothing if the type
        // has no binary form. If two externalizable classes shared a number, the lookup could
        // return only one of them and would fail for the other.
        EXPECT_EQ(TemplateManager::MessageCodec().GetType(mark->MessageTypeID), HasBinaryForm(*type) ? type : nullptr);
    }
    // Reflection promises no useful order here, so the pairs are sorted by id and then by name
    // before they meet the table.
    std::ranges::sort(described);
    EXPECT_THAT(described, testing::ContainerEq(expected));
}

TEST_F(StoredClasses, SurviveTheBinaryForm) {
    // The bytes do not carry these fields, so a copy has them as its constructor left them. A
    // sample with other values there could never match. Keys may name a class that has no row in
    // the table, such as ObjectAction, whose object_id belongs to the actions built on it.
    maker.skipped = kNotInBinary;
    maker.fixed = FullestForms();
    ExpectCopied(HasBinaryForm, [](const Value& sample) {
        const auto* codec = &TemplateManager::MessageCodec();
        // Writes the object together with its class number, which lets GetExtAny pick the class to
        // create when reading. Writing and reading must use the same codec, or the number would
        // mean something else.
        MemoryStream bytes(IOUtil::ObjectToBin(codec, sample.To<IExternalizable>()));
        const Value copy = InputStream(bytes, codec).GetExtAny();
        // Comparing the objects cannot show that a reader stops short of data its writer added at
        // the end. Bytes left over do show it.
        EXPECT_EQ(bytes.Remaining(), 0u);
        return copy;
    });
}

TEST_F(StoredClasses, SurviveTheXmlForm) {
    // The XML form has no place for small structures, and reads no 64-bit numbers.
    maker.skipped = {"SyncPosEvent.units",
                     "SyncUnitInfo.CurrentBuffStatus",
                     "LockActorEvent.CurrentSkillStatus",
                     "LockActorEvent.CurrentItemStatus",
                     "LockActorEvent.CurrentZoneVars",
                     "LockActorEvent.CurrentPlayerVars",
                     "PlayerResult.SelfDamage",
                     "PlayerResult.MonsterDamage",
                     "PlayerResult.PlayerDamage"};
    ExpectCopied([](const Type&) { return true; },
                 [](const Value& sample) {
                     // Goes all the way to text and back, so that quoting, number formats and
                     // parsing are tested along with the conversion to elements.
                     return XmlUtil::XmlToObject(XmlUtil::FromString(XmlUtil::ObjectToXml(sample).ToString()));
                 });
}

TEST_F(StoredClasses, ShareNothingWithTheirClones) {
    // Left out because the clone of a trigger does not copy its properties; the last test covers
    // that rule.
    maker.skipped = {"UnitTriggerTemplate.Properties"};
    // A null member fails the filter, so only classes that describe a Clone method to reflection
    // take part.
    ExpectCopied([](const Type& type) { return type.FindMember("Clone"); },
                 [](const Value& sample) {
                     const Value clone = sample.Call("Clone");
                     // One set serves both walks. An object reached from the sample and again from
                     // the clone fails the second insertion, which is how a reference copied
                     // without its target is caught. It also means that a sample must not refer to
                     // the same object twice within itself.
                     std::set<const Object*> seen;
                     for (const Value& root : {sample, clone}) {
                         PropertyUtil::Walk(root, [&](const Value& value, const Member*, const Value&) {
                             // Values that hold no object yield null and pass without being
                             // inserted; otherwise the second null would look like sharing.
                             EXPECT_TRUE(!value.ToObject() || seen.insert(value.ToObject()).second)
                                 << value.GetType().Name();
                             return true;
                         });
                     }
                     // Handing back the clone makes ExpectCopied check that it is equal as well as
                     // separate. A clone that was separate but had lost a field would pass the
                     // walk alone.
                     return clone;
                 });
}

TEST_F(StoredClasses, ATriggersCloneStartsWithFreshProperties) {
    // Nothing is skipped here, so the sample's properties are filled in like its other fields. The
    // clone must nevertheless match the properties of a newly constructed trigger, which a plain
    // copy of the sample would not.
    const auto trigger = maker.Make(TypeOf<UnitTriggerTemplate>()).As<Ref<UnitTriggerTemplate>>();
    EXPECT_EQ(Flatten(trigger->Clone()->Properties), Flatten(UnitTriggerTemplate().Properties));
}

}  // namespace

}  // namespace tarvex::zone
