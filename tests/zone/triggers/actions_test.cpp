/*
 * Runs trigger actions written as text against a small scene and checks what they change, say or
 * send to the client. Do parses and runs the text, Eval reads a value back, Said gives the spoken
 * text, and Events picks the logged events of one type. Most tests take one group of actions, with
 * bad input mixed in to show what is dropped and what is reported. The Skirmish tests then play a
 * whole battle from a scene file and compare its encoded events byte for byte.
 */
#include <fstream>

#include "core/io/io_util.h"
#include "core/io/memory_stream.h"
#include "core/io/message_factory.h"
#include "core/text/xml_util.h"
#include "rule_fixture.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/messages/battle_codec.h"
#include "zone/model/messages/client_events.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/messages/unit_events.h"
#include "zone/model/messages/zone_events.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/kinds/instance_manual.h"
#include "zone/sim/kinds/instance_player.h"
#include "zone/sim/quest_adapter.h"

namespace tarvex::zone {

namespace {

using namespace testing;
using RuleActions = test::RuleTest;

TEST_F(RuleActions, LoopOverNumbersAndObjects) {
    // The extra closing bracket in these three texts ends the outer action that each case opens.
    const std::string number = "Action=!StringValue+IntegerToString(Value=IntegerValue+PickingIteratorInt32))";
    const std::string unit = "Action=!StringValue+UnitName(Unit=UnitValue+PickingIteratingUnit))";
    const std::string item = "Action=!StringValue+ItemName(Item=ItemValue+PickingIteratingItem))";
    // A step that would pass the largest int ends the loop instead of wrapping: after 2147483645
    // comes nothing. A missing condition counts as true, and the iterator reads 0 outside a loop.
    // The foe is still in range from x 50 but no longer from 49.5.
    const std::pair<std::string, const char*> cases[] = {
        {"IteratorForInt32Action(Step=4, " + number, "0 4 8"},
        {"IteratorForInt32Action(BeginIndex=2147483640, Step=5, EndIndex=2147483647, " + number,
         "2147483640 2147483645"},
        {"IteratorForInt32Action(Step=0, " + number, ""},
        {"ConditionAction(" + number, "0"},
        {"ConditionAction(Condition=no, " + number, ""},
        {"EveryForceUnitDoAction(SelectForce=2, " + unit, "foe"},
        {"EveryUnitInRegionDoAction(Region=#camp, " + unit, "hero"},
        {"EveryRangedUnitDoAction(Position=<50 20>, " + unit, "foe"},
        {"EveryRangedUnitDoAction(Position=<49.5 20>, " + unit, ""},
        {"EveryItemInRegionDoAction(Region=#camp, " + item, "chest"},
        {"EveryRangedItemDoAction(Position=<20 20>, " + item, "chest"},
        // The loop is long over when the delay ends.
        {"EveryForceUnitDoAction(SelectForce=2, Action=DelayedAction(DelayTimeMS=0, Delay" + unit + ")", ""},
        {"DelayedAction(DelayTimeMS=0, Delay" + number, "0"},
    };
    // The tick gives the delayed actions, even those with a delay of 0, their chance to run. The
    // last case proves that they do run, so the empty text in the case before it comes from the
    // lost iterator. Its field name is made by putting Delay in front of the shared text.
    for (const auto& [action, said] : cases) {
        Do(action);
        Tick();
        EXPECT_EQ(Said(), said) << action;
    }
    // The step of 0 is the one case that reports an error; without that check the loop would never
    // advance.
    EXPECT_THAT(errors.Errors(), ElementsAre(HasSubstr("must be positive")));
}

TEST_F(RuleActions, ChangeAUnit) {
    const std::string hp = "IntegerValue+UnitHP(Unit=@hero)";
    const std::string bag = "IntegerValue+UnitInventoryItemCount(Unit=@hero, Item=$7)";
    // The steps share one hero and build on each other, so their order matters. Health goes from
    // 100 to 50, and the default amount then adds 10. The bag goes 5, 3, 3, 2, 0: dropping -1
    // items must not add one. Money may fall below zero.
    const struct {
        std::string action, value, result;
    } steps[] = {
        {"UnitAddHPPctAction(Unit=@hero, AddHPPct=-50.0)", hp, "50"},
        {"UnitAddHPAction(Unit=@hero)", hp, "60"},
        {"UnitAddMoneyAction(Unit=@hero, Money=-20)", "UnitFieldIntegerValue(Unit=@hero, FieldName:CurrentMoney)",
         "-20"},
        {"UnitAddInventoryItemAction(Unit=@hero, Item=$7, Count=5)", bag, "5"},
        {"UnitDropInventoryItemAction(Unit=@hero, Item=$7, Count=2)", bag, "3"},
        {"UnitDropInventoryItemAction(Unit=@hero, Item=$7, Count=-1)", bag, "3"},
        {"UnitUseInventoryItemAction(Unit=@hero, Item=$7)", bag, "2"},
        {"UnitClearInventoryItemAction(Unit=@hero, Item=$7)", bag, "0"},
        {"UnitTransportAction(Unit=@hero, Pos=<70 80>)", "PositionValue+PositionOfUnit(Unit=@hero)", "70, 80"},
        {"UnitPauseAction(Unit=@hero)", "UnitFieldBoolValue(Unit=@hero, FieldName:IsPaused)", "True"},
        {"RemoveUnitAction(Unit=@hero)", "@hero", "none"},
        {"", "UnitValue+LastKilled", "none"},
    };
    for (const auto& step : steps) {
        Do(step.action);
        EXPECT_EQ(Eval(step.value), step.result) << step.action;
    }
}

TEST_F(RuleActions, AddObjectsToTheScene) {
    content.Scene()->DefaultUnitLevel = 9;
    content.Unit(2, /*baseSkill=*/10);
    // Neither template 404 exists, so those two actions add nothing and LastAdded still means the
    // guard. The health loss therefore hits the guard before it is cloned.
    AddEvent("muster", "SceneInitialized",
             "AddUnitAction(UnitTemplateID:2, UnitName:guard, Force=3, Position=<40 70>, Direction:1.5,"
             "              StartPoint=FlagValue+EditorPoint(EditorName:gate)),"
             "AddUnitAction(UnitTemplateID:404), AddItemAction(ItemTemplateID:404),"
             "UnitAddHPAction(Unit=UnitValue+LastAdded, AddHP=-40),"
             "CloneUnitAction(SrcUnit=UnitValue+LastAdded, NewForce=3, Position=<90 90>),"
             "RemoveItemAction(Item=ItemValue+LastCreated), AddItemAction(ItemTemplateID:7, Name:urn, Position=<9 8>)");
    Run(5000);

    EXPECT_EQ(Unit("guard").Level(), 9);
    // The guard started at y 70 and has walked towards its start point at the gate.
    EXPECT_LT(Unit("guard").Y(), 60);
    EXPECT_EQ(Unit("guard").Info()->UType, UnitInfo::UnitType::TYPE_MONSTER);
    // The clone takes over the direction of 1.5 but not the lost health. The cast to a reference
    // throws if the clone is of another kind.
    auto& clone = dynamic_cast<InstanceManual&>(Unit("Clone"));
    EXPECT_EQ(clone.CurrentHP(), 100);
    EXPECT_EQ(clone.Direction(), 1.5f);
    EXPECT_EQ(Scene().getItemByName("urn")->Pos(), Vector2(9, 8));
    // Five fits the hero, the foe, the guard, the clone and the urn; the chest was the last
    // created item when RemoveItemAction ran.
    EXPECT_EQ(Scene().allObjsCount(), 5);
}

TEST_F(RuleActions, TellTheClientWhatToShow) {
    Do("ClientActionQueue(ActionQueue=[CameraFocusUnit, CameraMoveTo(Position=<3 4>, MoveSpeedSec:2), Unknown,"
       "  BubbleTalk(Talks=[BubbleTalk+TalkInfo(IsNarrator:True, TalkContent:dawn), BubbleTalk+TalkInfo,"
       "                    BubbleTalk+TalkInfo(TalkUnit=@foe, TalkKeepTimeMS:800)])]),"
       "SendChatMessage(SendTo:SystemToForce, ToForce=258), !'', GameOverAction(WinForce=256, Message:draw)");

    const auto& queue = Events<ClientEventQueue>().at(0)->EventQueue;
    // The camera focus without a unit and the unknown entry are left out, so two of the four
    // entries remain.
    ASSERT_EQ(queue.size(), 2u);
    const auto move = Cast<CameraMoveToEvent>(queue[0]);
    EXPECT_EQ(std::tuple(move->x, move->y, move->MoveSpeedSec), std::tuple(3, 4, 2));
    const auto& talks = *Cast<BubbleTalkEvent>(queue[1])->TalkInfos;
    // A talk needs a speaker or the narrator flag. The empty one is dropped, and the narrator's
    // line carries -1 as its unit.
    ASSERT_EQ(talks.size(), 2u);
    EXPECT_EQ(talks[0]->TalkUnit, -1);
    EXPECT_EQ(talks[0]->TalkContent, "dawn");
    EXPECT_EQ(talks[1]->TalkUnit, Unit("foe").ID());
    EXPECT_EQ(talks[1]->TalkKeepTimeMS, 800);
    EXPECT_EQ(Said(), "你好世界!");
    // Forces travel as one byte, so 258 arrives as 2, and 256 below arrives as 0.
    EXPECT_EQ(Events<ChatEvent>().at(0)->Force, 2);
    EXPECT_EQ(Events<GameOverEvent>().at(0)->WinForce, 0);
}

TEST_F(RuleActions, MakeAUnitCastAndShowEffects) {
    content.Spell(3).FileName = "arrow";
    Run(300);
    const std::string launch = "UnitLaunchSkillAction(Unit=@hero), UnitLaunchSpellAction(Unit=@foe)";
    auto& event = AddEvent("unstarted", "", launch);
    // The skill and spell ids sit in nested objects, so they are filled in by reflection, and this
    // must happen before the adapter fires.
    Value(event.Actions->Datas[0]).Get("Skill").To<LaunchSkill>()->SkillID = 10;
    Value(event.Actions->Datas[1]).Get("Spell").To<LaunchSpell>()->SpellID = 3;
    // The event has no trigger of its own, so calling Fire directly is what runs its actions.
    MakeRef<EventTriggerAdapter>(Scene(), RefTo(&event))->Fire();
    Do("AddZoneEffect(Pos=<3 4>), AddUnitEffect(Unit=@foe), UnitAddBuffAction(Unit=@foe, BuffTemplateID:5)");
    // Cleaning the buff that was just added is what produces the stop event with template id 5.
    Do("UnitCleanBuffAction(Unit=@foe)");
    Tick();

    EXPECT_EQ(Events<UnitLaunchSkillEvent>().at(0)->object_id, Unit("hero").ID());
    EXPECT_EQ(Events<AddSpellEvent>().at(0)->launcher_unit_id, Unit("foe").ID());
    EXPECT_EQ(Events<AddEffectEvent>().at(0)->y, 4);
    EXPECT_EQ(Events<UnitEffectEvent>().at(0)->object_id, Unit("foe").ID());
    EXPECT_EQ(Events<UnitStopBuffEvent>().at(0)->buffTemplateID, 5);
}

TEST_F(RuleActions, PassTextsOnToTheHostAndLeaveAbsentOnesAbsent) {
    Do("RunScriptCodeAction(ScriptCode:go), RunClientScriptFileAction(ScriptFile:intro.lua), GameOverAction");
    EXPECT_EQ(Events<ScriptCommandEvent>().at(0)->message, "go");
    EXPECT_EQ(Events<DoScriptEvent>().at(0)->ScriptFileName, "intro.lua");
    // A text that was not given stays absent, which the client can tell apart from an empty one.
    EXPECT_EQ(Events<GameOverEvent>().at(0)->message, std::nullopt);
}

TEST_F(RuleActions, AskForQuestsOnlyOnBehalfOfPlayers) {
    // A local class cannot use the automatic variables of the function around it, so the list is
    // static. It outlives a run of the test, hence the clear further down.
    static std::vector<std::string> asked;
    struct Quests : IQuestAdapter {
        using IQuestAdapter::IQuestAdapter;
        using Text = const std::string&;
        void DoAcceptQuest(Text, Text quest, Text args) override { asked.push_back("accept " + quest + args); }
        void DoCommitQuest(Text, Text quest, Text args) override { asked.push_back("commit " + quest + args); }
        void DoDropQuest(Text, Text quest, Text args) override { asked.push_back("drop " + quest + args); }
        void DoUpdateQuestStatus(Text, Text quest, Text key, Text value) override {
            asked.push_back(quest + " " + key + "=" + value);
        }
    };
    struct Factory : SimpleInstanceZoneFactory {
        std::unique_ptr<IQuestAdapter> CreateQuestAdapter(InstanceZone& zone) override {
            return std::make_unique<Quests>(zone);
        }
    };
    asked.clear();
    // The zone gets its quest adapter from the factory, so the factory must be in place before
    // Spawn needs the scene.
    TemplateManager::setFactory(MakeRef<Factory>());
    content.Unit(2, 10, UnitInfo::UnitType::TYPE_PLAYER);
    Spawn<InstancePlayer>(2, 1, 90, 90, "liu");
    Do("AcceptQuest(Unit=@liu, Quest:a, Args='!'), AcceptQuest(Unit=@hero, Quest:b), CommitQuest(Unit=@liu, Quest:c),"
       "DropQuest(Unit=@liu, Quest:d), UpdateQuestStatus(Unit=@liu, Quest:e)");
    // The hero is no player, so its request for quest b never reaches the adapter. The status
    // update names neither key nor value and falls back to its defaults.
    EXPECT_THAT(asked, ElementsAre("accept a!", "commit c", "drop d", "e key=value"));
}

TEST_F(RuleActions, ShowToolsTheTemplatesAndTextsThatTheyHold) {
    AddEvent(
        "e", "",
        "AddUnitAction(UnitTemplateID:1), DelayedAction(DelayAction=AddItemAction(ItemTemplateID:2)),"
        "UnitAddBuffAction(BuffTemplateID:3), UnitAddTriggerAction(TriggerTemplateID:4), UnitUseItemAction(Item=$5),"
        "BubbleTalk(Talks=[BubbleTalk+TalkInfo(TalkContent:dawn)])");
    std::vector<FieldAttributeValue<int, marks::TemplateID>> fields;
    // The search follows nested objects, so the item inside the delayed action is found between
    // its neighbours. No action has to run for this.
    PropertyUtil::CollectFieldAttributeValues(content.Scene()->Events.back(), fields);
    std::vector<std::string> found;
    for (const auto& field : fields)
        found.push_back(field.Attribute->TemplateType.Name() + std::to_string(field.FieldValue));
    EXPECT_THAT(found,
                ElementsAre("UnitInfo1", "ItemTemplate2", "BuffTemplate3", "UnitTriggerTemplate4", "ItemTemplate5"));

    std::string csv;
    EditorTemplates::GenLocalizationCsv(*content.Scene(), csv);
    // The path counts from 0: the second event, its sixth action, the first talk. Other texts of
    // the scene may come before this row, so just the end is compared.
    EXPECT_THAT(csv, EndsWith(R"("Events;1;Actions;Datas;5;Talks;0;TalkContent;","dawn")"
                              "\n"));
}

TEST_F(RuleActions, SendOnlyAsManyClientEventsAsTheWireCounts) {
    // The queue's length is sent as one byte, so the last of 256 events is cut off and one error
    // is logged.
    Do("ClientActionQueue(ActionQueue=[" + Join(std::vector<std::string>(256, "CameraReset"), ",") + "])");
    EXPECT_EQ(Events<ClientEventQueue>().at(0)->EventQueue.size(), 255u);
    EXPECT_THAT(errors.Errors(), SizeIs(1));
}

TEST_F(RuleActions, GiveAManualUnitItsOrdersOneAfterTheOther) {
    Run(300);
    Do("ManualUnitControlQueue(Unit=@hero, Actions=[ManualUnitIdleAction(TimeSEC=1.0), ManualUnitMoveAction(Pos=<20 "
       "40>),"
       "  ManualUnitWaitCommandAction(WaitTimeSEC=2.0), ManualUnitFaceToAction(Direction=3.0),"
       "  ManualUnitDoClientAction(ActionName:bow, TimeSEC=0.5), ManualUnitLaunchSkillAction, Unknown,"
       "  ManualUnitMoveAction(Pos=<90 90>)])");
    InstanceUnit& hero = Unit("hero");
    Run(800);
    // After 800 ms the first order, one second of idling, still holds the hero in place.
    EXPECT_EQ(hero.Y(), 20);
    ASSERT_TRUE(RunUntil([&] { return hero.Y() >= 35; }));
    // Less than the two seconds of waiting have passed, so neither the turn nor the client action
    // may have started.
    Run(1500);
    EXPECT_NE(hero.Direction(), 3);
    EXPECT_THAT(Events<UnitDoActionEvent>(), IsEmpty());
    // Long enough for the rest of the queue, and for a walk to (90, 90) to show if the last order
    // were carried out after all.
    Run(10'000);
    EXPECT_EQ(hero.Direction(), 3);
    EXPECT_THAT(Events<UnitDoActionEvent>(), SizeIs(1));
    EXPECT_THAT(Events<UnitLaunchSkillEvent>(), SizeIs(1));
    EXPECT_NEAR(hero.X(), 20, 0.1) << "the missing order ends the queue";
}

/// Swordsmen whose blows poison meet archers whose arrows are spells.
class Skirmish : public test::ZoneTest {
protected:
    Skirmish() {
        // Each blow carries buff 5, so a hit by a swordsman also starts the poison.
        content.Strike(10, /*attack=*/15).ActionQueue[0]->KeyFrames[0]->Attack->Buff = MakeRef<LaunchBuff>(5);
        content.Buff(5).LifeTimeMS = 1000;
        test::Fill(content.Action(20).Spell).SpellID = 3;
        content.Skill(20).AttackRange = 8;
        auto& arrow = content.Spell(3);
        arrow.FileName = "arrow";
        arrow.LifeTimeMS = 1500;
        // The arrow does its damage, an attack of 2, through the key frame for its explosion.
        arrow.HitOnExplosion = true;
        test::Fill(test::Fill(arrow.HitOnExplosionKeyFrame).Attack).Attack = 2;
        // The two templates differ in their base skill, 10 or 20, but notice enemies at the same
        // range of 15.
        content.Unit(1, 10).GuardRange = 15;
        content.Unit(2, 20).GuardRange = 15;
    }

    // Parses the file anew on each call, so changes made to the data during one battle cannot
    // reach the next. The terrain is set here in code.
    static Ref<SceneData> LoadScene() {
        std::ifstream file(SKIRMISH_SCENE);
        const std::string xml(std::istreambuf_iterator<char>(file), {});
        const auto data = XmlUtil::XmlToObject<SceneData>(XmlUtil::FromString(xml));
        data->SetTerrain(ZoneInfo(16, 16, 8, 8));
        return data;
    }

    /// Plays to the end, and returns all events as they would travel.
    Bytes Play(const Ref<SceneData>& data) {
        // The log is emptied before the scene is made, so the events of its creation belong to the
        // result and those of an earlier play do not.
        log.events.clear();
        scene = EditorScene::Create(content.Templates(), log, data, nullptr, spaceDiv);
        EXPECT_TRUE(RunUntil([&] { return !Events<GameOverEvent>().empty(); }));
        // The extra second shows whether anything follows the end, such as a second game over.
        Run(1000);

        BattleCodec codec(*content.Templates());
        MemoryStream stream;
        // An event type that the codec cannot encode fails the test here, before the bytes are
        // compared.
        for (const auto& event : log.events) EXPECT_TRUE(codec.doEncode(stream, event));
        return stream.ToArray();
    }
};

TEST_F(Skirmish, ASceneFileSpawnsTwoForcesAndEndsTheGameTheSameWayEveryTime) {
    const Bytes first = Play(LoadScene());

    // These checks read the log of the first play, so they must come before the next Play clears
    // it.
    EXPECT_THAT(Events<AddUnitEvent>(), SizeIs(6));
    EXPECT_THAT(Events<AddSpellEvent>(), Not(IsEmpty()));
    EXPECT_THAT(Events<UnitLaunchBuffEvent>(), Not(IsEmpty()));
    EXPECT_EQ(Scene().GetTotalForceDead(2), 3);
    const auto endings = Events<GameOverEvent>();
    // The whole enemy force of three has died, and the end may be announced just once.
    ASSERT_THAT(endings, SizeIs(1));
    EXPECT_EQ(endings[0]->WinForce, 1);
    EXPECT_EQ(endings[0]->message, "routed");

    // Equal bytes mean the same events with the same content in the same order, random choices
    // included. Comparing inside EXPECT_TRUE keeps a failure from printing both byte arrays.
    EXPECT_TRUE(Play(LoadScene()) == first);
    // The scene goes through the binary format and back, so an equal battle shows that nothing
    // that matters to the play was lost on the way.
    const auto binaryTwin = IOUtil::CloneIExternalizable(&TemplateManager::MessageCodec(), LoadScene().get());
    EXPECT_TRUE(Play(binaryTwin) == first);
}

}  // namespace

}  // namespace tarvex::zone
