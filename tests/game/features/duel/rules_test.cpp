/*
 * Fights duels by the rules alone: Onlooker stands in for the screen and writes down what starts,
 * while the test drives time in fixed steps. A test alters the duellists or switches, calls
 * NewDuel, and then begins, generates or plays back a duel. The fixture holds one duel at a time,
 * so a report or number to be compared is taken before the next NewDuel. Reports pass through
 * their wire form on the way to the playback, which has to reach the same actions and hit points.
 */
#include <set>

#include <gmock/gmock.h>

#include "platform/engine/services/chance.h"
#include "support/app/app_test.h"
#include "support/duel/duellists.h"
#include "support/memory_reply.h"

namespace tarvex::game {
namespace {

using protocol::AttackResult;
using protocol::SoloReportN;
using testing::ElementsAre;

// Seconds per step. With the limit of 20,000 steps used below, a duel may last 400 seconds before
// its test fails.
constexpr float kStep = 0.02f;
// Chances count in ten-thousandths, so this one leaves nothing to luck.
constexpr int kAlways = 10000;

/// Notes the actions as they start: "L8" is the left side's defiance.
struct Onlooker : DuelStage {
    void StartAction(PlayerStruct& side, ActionStruct& action) override {
        // Whatever is not POS_LEFT is written as R. The number is the raw value of the type and
        // may be negative, as in "L-15".
        seen.push_back(fmt::format("{}{}", side.Pos() == POS_LEFT ? 'L' : 'R', int{action.Type}));
        // Stays set once the first such attack has started, until NewDuel replaces the stage.
        inRidingView = inRidingView || SoloUtil::isPAttAction(action.Type);
        // The killer may reach the middle after his victim has fallen there.
        const bool isLastAct =
            action.Type == ACTION_F_DEAD || action.Type == ACTION_F_WIN || action.Type == ACTION_SPRINT_SECKILL;
        EXPECT_TRUE(isLastAct || !side.GetDuel().IsAnyDead()) << testing::PrintToString(seen);
    }
    bool IsBetweenPlayers() const override { return betweenPlayers; }
    bool IsInRidingView() const override { return inRidingView; }
    void SetSlowMotion(bool on) override { slow = on; }
    // One entry per ending, so a comparison with a single element catches a wrong flag as well as
    // a second ending.
    void OnCombatOver(bool skip) override { endings.push_back(skip); }

    std::vector<std::string> seen;
    std::vector<bool> endings;
    bool betweenPlayers = false, inRidingView = false, slow = false;
};

class DuelRules : public test::AppTest {
protected:
    DuelRules() {
        test::GiveDuelSkills();
        PutResource("/lang/battle_cn.txt", "tips_single_win=Beat {0}\ntips_single_lose=Lost to {0}\n");
        for (const Duellist* duellist : {&left, &right}) {
            // Each side gets a row of its own, which lets DrawFighter give the two different keys
            // later.
            const auto row = duellist->ani->ActionConfig = MakeRef<data::SoloActionConfig>();
            row->attack01_key = row->attack02_key = row->attack03_key = row->attack04_key = row->attack05_key = 700;
            row->attack06_key = 1500;
            row->sound = row->sound_attack = "blade";
        }
    }

    // Clears the stage and destroys the previous duel, so references from Left() or Right() do not
    // outlive this call. Flags of the stage, such as betweenPlayers, have to be set after it, and
    // changes to the duellists' views or to the switches before it.
    Duel& NewDuel(int defier = POS_LEFT) {
        stage = {};
        return duel.emplace(stage, switches, defier, left, right);
    }
    PlayerInfo& Left() { return duel->Left().Info(); }
    PlayerInfo& Right() { return duel->Right().Info(); }

    // Tests the condition before each step and also stops when the duel ends, so the caller can't
    // take the condition as met. It returns nothing because ASSERT_LT needs a void function.
    void RunUntil(const std::function<bool()>& condition) {
        for (int steps = 0; duel->isInSolo() && !condition(); ++steps) {
            ASSERT_LT(steps, 20000) << testing::PrintToString(stage.seen);
            duel->Step(kStep);
        }
    }
    void RunToTheEnd() {
        RunUntil([] { return false; });
    }

    // Writes the report to memory and reads back a separate object. A test can damage the copy
    // without touching the duel, and playback gets just what survives the wire.
    Ref<SoloReportN> SendReport() {
        test::MemoryReply wire;
        wire.out.Put(SoloReport::LConvertToN(duel->soloReport));
        return wire.in.readObject<SoloReportN>();
    }

    /// The share of 4,000 tries, in per cent.
    static double Percent(const std::function<bool()>& roll) {
        // The same seed for each measurement makes the result repeatable and independent of the
        // rolls before it.
        engine::Chance::Seed(1);
        int hits = 0;
        for (int i = 0; i < 4000; ++i) hits += roll();
        // 4,000 tries divided by 40 give per cent: 250 hits are 6.25.
        return hits / 40.0;
    }

    Duellist left = test::MakeDuellist(1, "Guan Yu"), right = test::MakeDuellist(2, "Hua Xiong");
    DuelSwitches switches;
    Onlooker stage;
    std::optional<Duel> duel;
};

TEST_F(DuelRules, AHitIsReducedThenBlockedThenCritical) {
    right.view->damageRes = 8000;  // Counts as 6,600.
    right.view->calm = 50;
    left.view->critRate = 5000;
    // A set keeps each distinct result once, so 100 duels must yield exactly the four expected
    // below: one missing or a fifth fails the test.
    std::set<std::tuple<AttackResult, bool, int, int, int>> hits;
    engine::Chance::Seed(1);
    for (int i = 0; i < 100; ++i) {
        // A new duel for each blow, since hit points and Sp would otherwise carry over from the
        // last one.
        NewDuel();
        const Damage hit = Left().GenDamage(Right());
        EXPECT_EQ(Right().Hp(), 10000 - hit.damage);
        hits.emplace(hit.attackResult, hit.crit, hit.damage, Left().Sp(), Right().Sp());
    }
    // In the set's order: Hit before Block, then plain before critical. Of 1,000 the resistance
    // leaves 340; a critical hit makes it 510, a block halves 340 to 170 and 510 to 255. A
    // critical hit also brings both sides 300 Sp instead of 200.
    EXPECT_THAT(hits, ElementsAre(std::tuple(AttackResult::Hit, false, 340, 200, 200),
                                  std::tuple(AttackResult::Hit, true, 510, 300, 300),
                                  std::tuple(AttackResult::Block, false, 170, 200, 200),
                                  std::tuple(AttackResult::Block, true, 255, 300, 300)));
}

TEST_F(DuelRules, OnlyANormalAttackCanBeDodged) {
    right.view->dodge = left.view->critRate = kAlways;
    left.view->skill = test::MakeDuelSkill(7, "enemy", "", 5000, 999);
    NewDuel();
    // 950 and the 200 for an attack would be 1,150, so this also checks the cap at 1,000.
    Left().setSp(950);
    const Damage dodged = Left().GenDamage(Right());
    EXPECT_EQ(std::tuple(dodged.attackResult, dodged.damage, dodged.crit), std::tuple(AttackResult::Dodge, 0, false));
    EXPECT_EQ(std::pair(Left().Sp(), Right().Sp()), std::pair(1000, 200));

    // Dodge is still certain here, yet the skill's blow lands. It empties the attacker's Sp, and
    // the victim's goes from 200 to 500 because the blow is critical.
    ASSERT_TRUE(Left().UseFullAnger());
    EXPECT_EQ(Left().GenDamage(Right()).damage, 2250);  // 1,000, half again for the skill, and again as it is critical.
    EXPECT_EQ(std::pair(Left().Sp(), Right().Sp()), std::pair(0, 500));
}

TEST_F(DuelRules, RollsSucceedAsOftenAsTheirFormulasSay) {
    left.view->power = 3000;
    left.view->calm = 90;
    right.view->calm = 10;
    right.view->hp = 2500;
    right.view->brave = 70;
    NewDuel();
    EXPECT_NEAR(Percent([&] { return SoloUtil::calculateBlock(Left(), Right(), 0.8f); }), 6.25, 1.5);
    EXPECT_NEAR(Percent([&] { return SoloUtil::calculateBlock(Right(), Left(), 1); }), 25, 2);
    EXPECT_NEAR(Percent([&] { return SoloUtil::TriggerSneak(Right(), Left(), {}); }), 50, 2);
    EXPECT_NEAR(Percent([&] { return Left().TriggerSeckill(Right()); }), 50, 2);
    EXPECT_EQ(Percent([&] { return Right().TriggerSeckill(Left()); }), 0);
    EXPECT_NEAR(Percent([&] { return Right().isEscape(); }), 30, 2);
    EXPECT_NEAR(Percent([&] { return Left().handleEscape(Right()); }), 90, 2);
    EXPECT_EQ(Right().handleKillEscape(Left()), ACTION_RUNKILL_ESCAPE);
    EXPECT_EQ(Left().handleKillEscape(Right()), ACTION_SHOT_ESCAPE);

    // One point above the 2,500 at which the roll gave 30 per cent, and there is no escape at all.
    right.view->hp = 2501;
    NewDuel();
    EXPECT_EQ(Percent([&] { return Right().isEscape(); }), 0);
}

TEST_F(DuelRules, ATimedBuffReplacesItselfAndRunsOutWhileAStanceStays) {
    left.view->skill = test::MakeDuelSkill(7, "self", "武力%", 5000, 2000);
    NewDuel();
    for (int cast = 0; cast < 2; ++cast) {
        // Each cast spends the full Sp, so it has to be filled again before the second.
        Left().setSp(1000);
        Left().UseFullAnger();
        const auto action = ActionStruct::Begin(ACTION_P_ATTACK06, duel->Left());
        EXPECT_TRUE(action->TargetSelf && action->damage->redbg);
    }
    // Two casts of 50 per cent leave 1,500 and not 2,000: the second took the place of the first.
    // Aimed at himself, the skill costs no hit points.
    EXPECT_EQ(std::tuple(Left().GetPower(), Left().Hp(), Left().Sp()), std::tuple(1500, 10000, 0));
    // Pressed twice, the stance still adds its 200 once. The buff's 500 survives the first
    // DoRemoveBuff and goes with the second, so power falls from 1,700 to 1,200.
    duel->DoSoloSkill(SoloUtil::attID);
    duel->DoSoloSkill(SoloUtil::attID);
    duel->Left().DoRemoveBuff();
    EXPECT_EQ(Left().GetPower(), 1700);
    duel->Left().DoRemoveBuff();
    EXPECT_EQ(Left().GetPower(), 1200);
    // A new stance replaces the former: power returns to 1,000 as the dodge comes in.
    duel->DoSoloSkill(SoloUtil::defID);
    EXPECT_EQ(std::pair(Left().GetPower(), Left().getDodge()), std::pair(1000, 3000));
}

TEST_F(DuelRules, AModelPlaysOnlyTheClipsThatItHas) {
    // With no clips known at all, both getters fall back to the first attack.
    PlayerAni ani;
    EXPECT_EQ(ani.GetPActionType(true), ACTION_P_ATTACK01);
    EXPECT_EQ(ani.GetSecActionType(1), ACTION_F_ATTACK01);
    ani.HeroActionDic = {{"p_attack03", 1}, {"f_attack02", 1}};
    EXPECT_EQ(ani.GetPActionType(true), ACTION_P_ATTACK03);
    EXPECT_EQ(ani.GetSecActionType(1), ACTION_F_ATTACK02);
    // An unknown number gives the first attack too, even though this model has no clip for it.
    EXPECT_EQ(ani.GetSecActionType(4205), ACTION_F_ATTACK01);
}

TEST_F(DuelRules, TheWeakerAmbushesAndTheRunawayIsRunDown) {
    switches = {.mustSneak = true, .mustNotSec = true, .mustEsc = true, .mustRun = true};
    left.view->power = 800;
    left.view->damageRes = right.view->damageRes = 1000;
    left.ani->HeroActionDic = right.ani->HeroActionDic = {{"f_run", 1}, {"p_attack01", 1}, {"f_attack01", 1}};
    NewDuel(POS_RIGHT).Begin(/*record=*/true);
    RunUntil([&] { return Right().Hp() < 10000; });
    // 360 is half of the ambusher's 800 after the tenth that the resistance of 1,000 takes: 800,
    // 720, 360.
    EXPECT_EQ(Right().Hp(), 10000 - 360);
    RunToTheEnd();
    // Pins the whole course. The right side defies first because NewDuel was given POS_RIGHT.
    EXPECT_EQ(fmt::to_string(fmt::join(stage.seen, " ")), "R8 L8 L-15 R-6 R-7 R-5 L-5 R14 L14 R-9 L-14 L-13 R22 L21");
    EXPECT_EQ(duel->Outcome().kind, DuelOutcome::kFlight);
    EXPECT_EQ(duel->Outcome().resultTalk, "Beat Hua Xiong");
    EXPECT_THAT(stage.endings, ElementsAre(false));
}

TEST_F(DuelRules, ARecordedDuelPlaysBackWithThePlayersOrders) {
    left.view->skill = test::MakeDuelSkill(7, "enemy", "", 20000);
    // The same orders for the recorded and the played duel: the big skill as soon as Sp is full,
    // then a check that slow motion comes and is gone by the end.
    const auto play = [&] {
        RunUntil([&] { return duel->Left().Info().isSpFull(); });
        duel->DoBigSkill();
        RunUntil([&] { return stage.slow; });
        EXPECT_TRUE(duel->Left().HeroUnit().isDoingBigSkill());
        RunToTheEnd();
        EXPECT_FALSE(stage.slow);
    };
    // Only the recorded duel gets a seed. The playback must follow the report whatever the dice
    // would say.
    engine::Chance::Seed(3);
    NewDuel().Begin(/*record=*/true);
    RunUntil([&] { return duel->Left().HeroUnit().GetCurTime() > 0.3f; });
    // Cuts the talk short before the right side has defied, hence no "R8". The playback gets no
    // such call and must still show the same actions.
    duel->SkipDefyTalk();
    play();
    const std::vector<std::string> live = stage.seen;
    const std::pair hp(Left().Hp(), Right().Hp());
    EXPECT_THAT(live, testing::Not(testing::Contains("R8")));

    const Ref<SoloReportN> report = SendReport();
    NewDuel().BeginPlayback(*report);
    play();
    EXPECT_EQ(stage.seen, live);
    EXPECT_EQ(std::pair(Left().Hp(), Right().Hp()), hp);
}

TEST_F(DuelRules, ASkipFightsTheRestAtOnce) {
    // Without an ambush or an instant kill the course is plain: three blows of 1,000 bring the
    // right side from 10,000 to 7,000.
    switches.mustNotSneak = switches.mustNotSec = true;
    left.view->hp = 3000;
    NewDuel().Begin(/*record=*/true);
    duel->CombatOver(true);
    // The second call must do nothing, as the single entry in the endings shows.
    duel->CombatOver(true);
    // The left side strikes first, and has struck three times when the third answer fells him.
    EXPECT_EQ(std::pair(duel->Outcome().leftHp, duel->Outcome().rightHp), std::pair(0, 7000));
    EXPECT_EQ(duel->Outcome().result, protocol::DuelResult::DuelResultFail);
    EXPECT_THAT(stage.endings, ElementsAre(true));
}

TEST_F(DuelRules, GeneratedReportsPlayBackToTheSameEndWatchedOrSkipped) {
    // Collected over the 200 seeds to prove that the rarer actions did occur. Otherwise the
    // comparisons could pass without having met them.
    std::set<int> typesSeen;
    for (int seed = 0; seed < 200; ++seed) {
        SCOPED_TRACE(seed);
        engine::Chance::Seed(seed);
        for (const Duellist* duellist : {&left, &right}) {
            protocol::DuelUnitView& view = *duellist->view;
            view.power = engine::Chance::Range(900, 1900);
            view.calm = engine::Chance::Range(10, 90);
            view.brave = 50;
            view.dodge = view.critRate = 1500;
        }
        left.view->skill = test::MakeDuelSkill(7, "enemy", "", 5000);
        right.view->skill = test::MakeDuelSkill(8, "self", "免伤%", 2000, 3000);
        NewDuel(seed % 2).genSerReportActions();
        // A copy, because the next NewDuel destroys the duel that it comes from.
        const DuelOutcome generated = duel->Outcome();
        const Ref<SoloReportN> report = SendReport();
        for (const auto& action : report->actions) typesSeen.insert(action->type);

        // First watched to the end, then broken off when three actions have started, with
        // CombatOver settling the rest.
        for (const bool skip : {false, true}) {
            NewDuel().BeginPlayback(*report);
            RunUntil([&] { return skip && stage.seen.size() == 3; });
            if (!skip) {
                EXPECT_EQ(stage.seen.size(), report->actions.size()) << testing::PrintToString(stage.seen);
                EXPECT_EQ(std::pair(Left().Hp(), Right().Hp()), std::pair(generated.leftHp, generated.rightHp));
            }
            // For the watched duel this comes after the end and must not change the outcome.
            duel->CombatOver(true);
            const DuelOutcome& played = duel->Outcome();
            EXPECT_EQ(
                std::tie(played.leftHp, played.rightHp, played.leftWon, played.kind, played.result),
                std::tie(generated.leftHp, generated.rightHp, generated.leftWon, generated.kind, generated.result));
        }
    }
    EXPECT_THAT(typesSeen, testing::IsSupersetOf<int>({ACTION_SNEAK_SHOT, ACTION_SPRINT_SECKILL, ACTION_SHOT_ESCAPE,
                                                       ACTION_RUNKILL_ESCAPE, ACTION_P_ATTACK06, ACTION_P_PARRY}));
}

TEST_F(DuelRules, ADamagedReportEndsAsASkip) {
    using Harm = void (*)(SoloReportN&);
    const Harm harms[] = {
        [](SoloReportN& report) { report.actionIndex = -5; },
        [](SoloReportN& report) { report.defyPos = 9; },
        [](SoloReportN& report) { report.actions.resize(3); },
        [](SoloReportN& report) { report.actions[4]->playerPos = POS_CENTER; },
        [](SoloReportN& report) { report.actions[6]->triggerPos = -2; },
        [](SoloReportN& report) { report.actions[2]->actionTime = std::numeric_limits<float>::quiet_NaN(); },
        [](SoloReportN& report) { report.actions[6]->type = ACTION_SPRINT_BESNEAKED; },
    };
    // By reference, since the failure message finds the case's index from the address within the
    // array.
    for (const Harm& harm : harms) {
        NewDuel().genSerReportActions();
        const int leftHp = Left().Hp();
        const Ref<SoloReportN> report = SendReport();
        harm(*report);
        NewDuel().BeginPlayback(*report);
        RunToTheEnd();
        EXPECT_THAT(stage.endings, ElementsAre(true)) << &harm - harms;
        // However the report is damaged, the left side ends with the hit points of the generated
        // duel.
        EXPECT_EQ(duel->Outcome().leftHp, leftHp);
    }
}

TEST_F(DuelRules, AReportKeepsBothStancesItsFirstPressOfATimeAndOnlyOurResources) {
    NewDuel().genSerReportActions();
    // Empties the generated report, so that what is sent holds only what the next lines put there.
    duel->soloReport = {};
    duel->soloReport.SetPlayerSoloSkillId(-1);
    duel->soloReport.SetAiSoloSkillId(-2);
    duel->soloReport.AddAction(ActionStruct::Begin(ACTION_F_DEFY, duel->Left()));
    const Ref<SoloReportN> sent = SendReport();
    // Two presses at the same 1.5: the first, 4, is kept and the second dropped.
    sent->controlOrder = {MakeRef<protocol::FloatIntPair>(1.5f, 4), MakeRef<protocol::FloatIntPair>(1.5f, -1)};
    // Of the four paths only the last is kept: the others lie outside /res/tarvex/, step upwards
    // or hold a backslash. "Hm!" is spoken text and stays. Joined below, the dropped ones show as
    // empty.
    sent->actions[0]->effect =
        MakeRef<protocol::EffectN>("/etc/passwd", "Hm!", "/res/tarvex/../a", "/res/tarvex/b\\c", "/res/tarvex/d");

    const SoloReport report = SoloReport::NConvertToL(*sent, *duel);
    // The single number -21 carries both stances: 2 for the AI in the tens and 1 for the player in
    // the units.
    EXPECT_EQ(std::tuple(report.ai_skill, report.GetAiSoloSkillId(), report.GetPlayerSoloSkillId()->id),
              std::tuple(-21, -2, -1));
    EXPECT_THAT(report.controlOrder.Values(), ElementsAre(4));
    const auto& [voice, line, sound, effect, cry] = report.actions[0]->effect;
    EXPECT_EQ(voice + line + sound + effect + cry, "Hm!/res/tarvex/d");
}

/// Fights whole duels with random numbers, clips and presses, and watches them again.
class RecordedDuels : public DuelRules {
protected:
    static constexpr int kBigSkillCode = 4;

    // Chance::Range leaves out its upper bound, hence the added 1: Draw(1, 3) gives 1, 2 or 3.
    static int Draw(int least, int most) { return engine::Chance::Range(least, most + 1); }
    static bool OneIn(int tries) { return Draw(1, tries) == 1; }

    // Fills the duellists once per seed. The recorded duel and its playback share these views and
    // clips, so only the course of the duel has to come from the report.
    static void DrawFighter(const Duellist& duellist) {
        protocol::DuelUnitView& view = *duellist.view;
        view.power = Draw(900, 1900);
        view.hp = Draw(300, 10000);
        view.calm = Draw(10, 90);
        view.brave = 50;
        view.dodge = view.critRate = 1500;
        view.skill =
            OneIn(2) ? test::MakeDuelSkill(7, "enemy", "", 5000) : test::MakeDuelSkill(8, "self", "免伤%", 2000, 3000);

        PlayerAni& ani = *duellist.ani;
        const auto seconds = [] { return static_cast<float>(Draw(10, 250)) / 100; };
        for (const std::string& clip : ani.HeroActionDic.Keys()) ani.HeroActionDic.Put(clip, seconds());
        ani.talk_defy_time = seconds();
        ani.talk_win_time = seconds();
        data::SoloActionConfig& row = *ani.ActionConfig;
        for (int* key : {&row.attack01_key, &row.attack02_key, &row.attack03_key, &row.attack04_key, &row.attack05_key})
            *key = Draw(100, 2000);
    }

    /// Calls `beforeStep` with the time on the HUD's clock, by which presses are recorded.
    void Play(const std::function<void(float)>& beforeStep) {
        // Summed step by step in the same way in both runs, so the times agree to the last bit.
        // The playback looks presses up by exact float, and steps * kStep could miss them.
        float time = 0;
        for (int steps = 0; duel->isInSolo(); ++steps, time += kStep) {
            ASSERT_LT(steps, 20000) << testing::PrintToString(stage.seen);
            beforeStep(time);
            duel->Step(kStep);
        }
    }

    void Press(int code) { code == kBigSkillCode ? duel->DoBigSkill() : duel->DoSoloSkill(code); }

    /// What a restless player does, and clips whose sounds make an action last longer.
    void Meddle(float time) {
        for (PlayerStruct* side : {&duel->Left(), &duel->Right()}) {
            const DuelFighter& fighter = side->HeroUnit();
            if (fighter.IsDefying() && OneIn(200)) duel->SkipDefyTalk();
            const bool hasFixedTime = fighter.IsDefying() || fighter.isDoingBigSkill();
            // Lengthens an action that is already under way by a second, so the report has to
            // carry the time that it really took. Actions with a fixed time and the sprint are
            // left alone.
            if (fighter.IsPerforming() && !hasFixedTime && fighter.Action()->Type != ACTION_SPRINT && OneIn(200))
                fighter.Action()->actionTime += 1;
        }
        // No orders between players or before the first riding attack, and otherwise in one step
        // out of twenty on average.
        if (stage.betweenPlayers || !stage.inRidingView || !OneIn(20)) return;
        const int code = Left().isSpFull() ? kBigSkillCode : -Draw(1, 3);
        Press(code);
        // Entered under the time at which the playback will look for it.
        duel->soloReport.controlOrder.Add(time, code);
    }
};

TEST_F(RecordedDuels, EndAndPlayBackActionByAction) {
    DuelSwitches shot{.mustNotSec = true, .mustEsc = true, .mustRun = true, .runType = ACTION_SHOT_ESCAPE};
    DuelSwitches riddenDown = shot;
    riddenDown.runType = ACTION_RUNKILL_ESCAPE;
    // Seeds take these in turn, 120 duels for each kind.
    const DuelSwitches kinds[] = {{}, {.mustSneak = true}, {.mustSec = true}, shot, riddenDown};
    for (int seed = 0; seed < 600; ++seed) {
        SCOPED_TRACE(seed);
        engine::Chance::Seed(seed);
        for (const Duellist* duellist : {&left, &right}) DrawFighter(*duellist);
        switches = kinds[seed % std::size(kinds)];
        NewDuel(Draw(POS_LEFT, POS_RIGHT));
        // Has to follow NewDuel, which resets the stage, and precede Begin.
        stage.betweenPlayers = OneIn(2);
        duel->Begin(/*record=*/true);
        Play([this](float time) { Meddle(time); });
        EXPECT_TRUE(duel->IsAnyDead() || (duel->Outcome().kind == DuelOutcome::kFlight && !duel->runEscape));
        const std::vector<std::string> live = stage.seen;
        const std::vector numbers = {Left().Hp(), Right().Hp(), Left().Sp(), Right().Sp()};

        // The playback's stage has betweenPlayers false again, so the report itself must tell that
        // nobody gave orders.
        if (stage.betweenPlayers) duel->soloReport.addActionIndex = -1;
        const Ref<SoloReportN> report = SendReport();
        NewDuel().BeginPlayback(*report);
        Play([this](float time) {
            auto& presses = duel->soloReport.controlOrder;
            // Pressed before the step of the same time, as in Meddle, and removed so that it
            // counts once.
            if (presses.ContainsKey(time)) Press(presses.RemoveByKey(time));
        });
        EXPECT_EQ(stage.seen, live);
        EXPECT_EQ((std::vector{Left().Hp(), Right().Hp(), Left().Sp(), Right().Sp()}), numbers);
        EXPECT_THAT(stage.endings, ElementsAre(false));
    }
}

}  // namespace
}  // namespace tarvex::game
