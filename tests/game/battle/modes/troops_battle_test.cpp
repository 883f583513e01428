// Campaign battles in the whole client, from the first step to the result.

#include <forward_list>

#include "app/lua/tarvex_lua_engine.h"
#include "app/util/list_extensions.h"
#include "core/util/clock.h"
#include "game/battle/hud/panel_base_battle.h"
#include "game/battle/modes/signal_slot.h"
#include "game/battle/modes/troops_pve_battle.h"
#include "game/battle/results/battle_result_ui.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/formation/formation.h"
#include "game/data/formation/formation_data.h"
#include "game/data/lists.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/setting_data.h"
#include "game/data/tables/formation_break_config.h"
#include "game/protocol/campaign_records.h"
#include "game/session/game_session.h"
#include "game/session/services/pvp_session.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/scene/backgrounds.h"
#include "platform/engine/engine.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/picture.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/services/chance.h"
#include "platform/engine/time.h"
#include "platform/lua/lua_state.h"
#include "support/client/client_battle_test.h"
#include "zone/rules/battle_basics.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

using engine::Time;
using testing::ElementsAre;

constexpr int kGuanYu = 1001, kZhangFei = 1002, kHuaTuo = 1004, kZhugeLiang = 1005, kZhaoYun = 1006, kMaChao = 1007;
/// A big stage of two scenes, and the next for the sample player.
constexpr int kGuangzong = 103;
constexpr int kPeachGarden = 101;

class Troops : public test::ClientBattleTest {
protected:
    // All tests here start from a player who has just entered the game. What they change in heroes
    // or formation must come before the battle starts.
    void SetUp() override { EnterGame(); }

    void Fight(int stageID) {
        StartStage(stageID);
        WaitForFight();
    }

    static int Stars(int stageID) {
        return data::CurrentCampaign().GetStar(data::Constants::PvEDifficultyType::SIMPLE, stageID);
    }

    // Counts down, so the time fought between two readings is the earlier less the later.
    static float SecondsLeft() { return Require(PanelBaseBattle::Get()).battleTimeCD; }

    /// What the server holds of the last battle.
    Ref<protocol::FightMovieView> UploadedMovie() {
        // Stays null until the server's answer arrives while WaitFor() runs the client.
        Ref<protocol::FightMovieView> movie;
        rpc::PvPSession::getFightMovie(challenge->movieId, [&](const auto& movies) { movie = movies[0]; });
        WaitFor("the movie", [&] { return movie != nullptr; });
        return movie;
    }

    /// Of the brightest pixel around the middle of a unit's figure.
    static float BrightnessOf(const data::TarvexUnitDimic& unit) {
        constexpr int kReach = 20;
        // The position is at the feet, so the point is raised by 1.2 units before it is projected
        // on to the screen.
        const engine::Vec3 chest = unit.kilnGameObject->Position() + 1.2f * engine::kUp;
        const engine::Vec2 pixel = Require(engine::Camera::Main()).WorldToScreen(chest);
        const engine::Picture picture = engine::Screen::Capture();
        uint32_t brightest = 0;
        // Covers 41 by 41 pixels around that point. Taking the brightest rather than an average
        // keeps dark gaps and background from deciding the result.
        for (int x = -kReach; x <= kReach; ++x) {
            for (int y = -kReach; y <= kReach; ++y) {
                const uint32_t colour = picture.At(static_cast<int>(pixel.x) + x, static_cast<int>(pixel.y) + y);
                // Adds the three upper bytes and leaves out the lowest: 0xFF804000 gives 255 + 128
                // + 64 = 447. The most possible is 765.
                brightest = std::max(brightest, (colour >> 24) + (colour >> 16 & 0xFF) + (colour >> 8 & 0xFF));
            }
        }
        return static_cast<float>(brightest);
    }

    /// Other threads read the clock, so each stays until the client has gone. The latest goes first, and gives back the
    /// one before.
    std::forward_list<ManualClock> clocks;
};

TEST_F(Troops, AStageOfTwoScenesIsWonByTaps) {
    SetHero(kZhugeLiang, 10);
    PlaceHero(kZhugeLiang, 9);
    const int64_t goldBefore = data::CurrentRole().roleView->jinbi;
    int chests = 0;
    SignalSlot::Instance().CollectDropItem.Add(this, [&] { ++chests; });
    Fight(kGuangzong);
    EXPECT_EQ(TextOf("lbl_stage"), "Guangzong 1/2");
    EXPECT_EQ(Time::Scale(), 3);

    // The reinforcement waits for a gap, and then for the player.
    TapHead(kZhugeLiang);
    Kill(Unit(kOurs, kHuaTuo));
    WaitFor("the gap", [] { return Battle().GetRemainUnitCount(kOurs) == 3; });
    EXPECT_EQ(Battle().GetRescueList().size(), 1u);
    TapHead(kZhugeLiang);
    // Heroes in reserve stand at 9 and above, so a smaller index means that he has taken a place
    // on the field.
    EXPECT_LT(Unit(kOurs, kZhugeLiang).index, 9);

    data::TarvexUnitDimic& wounded = Unit(kOurs, kZhangFei);
    FightByTaps([] { return Battle().isStageOver; });
    // Set between the scenes, when nobody fights any more, so the exact value can be checked again
    // at the start of the next: wounds are neither healed nor added to on the way.
    wounded.XUnit->SetCurrentHP(wounded.MaxHP - 100);
    WaitFor("the next scene",
            [] { return Battle().StageIndex() == 1 && !Battle().isStageOver && !Battle().IsPause(); });
    EXPECT_EQ(wounded.RemainHP(), wounded.MaxHP - 100);
    EXPECT_EQ(TextOf("lbl_stage"), "Guangzong 2/2");

    FightByTaps();
    // Four heroes and the reinforcement make five. One was killed above, so at least one has
    // fallen and the stars can be four at most.
    const int fallen = 5 - Battle().GetOurRemainUnitCount();
    WaitForResultForm();
    EXPECT_EQ(Time::Scale(), 1);
    // The server gives stars only before the end of the challenge, and prizes only for stars.
    EXPECT_EQ(Stars(kGuangzong), 5 - fallen);
    // The same 3000 is checked twice, in the player's purse and on the result form.
    EXPECT_EQ(data::CurrentRole().roleView->jinbi, goldBefore + 3000);
    EXPECT_EQ(TextOf("lbl_shengli_gold"), "3000");
    EXPECT_EQ(chests, Count(challenge->items) - 2) << "all but gold and experience";

    const auto movie = UploadedMovie();
    EXPECT_EQ(movie->starCount, 5 - fallen);
    EXPECT_TRUE(movie->fightMovie.empty());
    // The validation movie is a packed array of streams, one for each scene, hence 2 for this
    // stage.
    const MemoryStream scenes = app::ListExtensions::ExtGetDecompressGZip(movie->validateMovie);
    EXPECT_EQ(app::ListExtensions::ExtGetStreamArrayCount(&scenes), 2);
    // The handler refers to a local counter, so it has to go before the test returns.
    SignalSlot::Instance().CollectDropItem.RemoveAll(this);
}

TEST_F(Troops, SlowFramesDoNotCarryTheArmiesThroughEachOther) {
    // Raises the battle speed from 3 to 5, so that each slow frame covers as much battle time as
    // possible.
    data::SettingData::Instance().SetIsBattleAddSpeed(true);
    StartStage(kGuangzong, [](data::PvEStageData& stage) { stage.Scenes[1]->sceneConfig->VSTips.clear(); });
    for (const int scene : {0, 1}) {
        const auto isFighting = [scene] { return Battle().StageIndex() == scene && IsFighting(); };
        // Steps the loop by hand with the longest frame there is. The limit of 600 lets a fight
        // that never starts fail at the check below instead of hanging.
        for (int frame = 0; frame < 600 && !isFighting(); ++frame) client->Loop().Step(Time::kLongestFrame);
        ASSERT_TRUE(isFighting()) << scene;
        EXPECT_EQ(Time::Scale(), 5);
        const auto xs = [](int force) {
            std::vector<float> result;
            for (const auto& unit : Battle().GetForceUnit(force)) result.push_back(unit->XUnit->X());
            return result;
        };
        // Our side comes from the left, so our foremost unit must still be left of the enemy's
        // foremost: with ours at 3 and 5 and theirs at 7 and 9, 5 < 7 holds.
        EXPECT_LT(std::ranges::max(xs(kOurs)), std::ranges::min(xs(kEnemy))) << scene;
        // Clears the scene, which leads the loop on to the second one.
        KillAll(kEnemy);
    }
}

TEST_F(Troops, ALossATimeOutAndARetreatEarnNothing) {
    SetHero(kZhugeLiang, 10);
    PlaceHero(kZhugeLiang, 9);
    const int64_t gold = data::CurrentRole().roleView->jinbi;
    std::vector<bool> results;
    SignalSlot::Instance().BattleGameOverEvent.Add(this, [&](bool won) { results.push_back(won); });

    // With the field empty the reinforcement enters unasked.
    Fight(kGuangzong);
    KillAll(kOurs);
    WaitFor("the reinforcement", [] { return Battle().GetRescueList().empty(); });
    // Gives the reinforcement time to enter the field, so that the second KillAll() meets him too.
    RunFrames(2);
    KillAll(kOurs);
    WaitForResultForm();
    LeaveBattle();

    // Deaths after the end neither bring the reinforcement nor win the scene.
    Fight(kGuangzong);
    // Lets the battle run out of time at once instead of waiting for the whole countdown.
    Require(PanelBaseBattle::Get()).battleTimeCD = 0.1f;
    WaitForResultForm();
    // The result is already shown. If these deaths still counted, the reserve would be used or the
    // next scene would begin, which the two checks below rule out.
    KillAll(kOurs);
    KillAll(kEnemy);
    RunFrames(100);
    EXPECT_EQ(Battle().StageIndex(), 0);
    EXPECT_EQ(Battle().GetRescueList().size(), 1u);
    LeaveBattle();

    // The map to which a retreat leads would claim a chest of gold.
    app::TarvexLuaEngine::Lua()->DoString("function PvESession.ReceiveChapterReward() end");
    Fight(kGuangzong);
    TapRetreat();
    Tap("btn_tui");
    WaitForScreen("StatePvE");
    EXPECT_FALSE(BattleMgr::Instance().IsInBattle());
    EXPECT_EQ(Time::Scale(), 1);

    // Only two results for three fights: the loss and the time-out are reported, the retreat is
    // not.
    EXPECT_THAT(results, ElementsAre(false, false));
    EXPECT_EQ(Stars(kGuangzong), 0);
    EXPECT_EQ(data::CurrentRole().roleView->jinbi, gold);
    SignalSlot::Instance().BattleGameOverEvent.RemoveAll(this);
}

TEST_F(Troops, ABigSkillFreezesAndDimsTheOthersAndAPauseHoldsEverything) {
    Fight(kGuangzong);
    PressKey(engine::Key::Escape);
    // Read after the pause has begun. Any time spent in the dialog would thus show up in the
    // differences below.
    const float seconds = SecondsLeft();
    const int64_t zoneTime = Battle().Scene()->PassTimeMS();
    Tap("btn_jixu");
    EXPECT_LT(seconds - SecondsLeft(), 0.5f) << "only the frames of the tap have passed";
    EXPECT_LT(Battle().Scene()->PassTimeMS() - zoneTime, 500);
    Settle();
    // The counterpart to the check above: once resumed, the countdown really moves on.
    EXPECT_GT(seconds - SecondsLeft(), 1);

    data::TarvexUnitDimic& caster = Unit(kOurs, kGuanYu);
    const data::TarvexUnitDimic& bystander = Unit(kOurs, kHuaTuo);
    caster.AddMaxMP();
    WaitFor("the skill", [&] { return caster.IsCanLaunchBigSkill(); });
    // At half speed less happens in each frame, so the figures change little between the two
    // measurements.
    Time::SetScale(0.5f);
    // BrightnessOf() reads the screen, so frames have to be drawn from here until the last
    // measurement.
    SetDrawing(true);
    RunFrames(2);
    // Each figure is compared with itself, since their colours differ. If both start at 600, the
    // caster must stay above 450 and the bystander fall below 420.
    const float casterBefore = BrightnessOf(caster), bystanderBefore = BrightnessOf(bystander);
    TapHead(kGuanYu);
    // The bystander's pause marks the start of the close-up, and its end the end. The caster must
    // go on moving meanwhile.
    WaitFor("the close-up", [&] { return bystander.XUnit->IsPaused(); });
    RunFrames(3);
    EXPECT_FALSE(caster.XUnit->IsPaused());
    EXPECT_GT(BrightnessOf(caster), 0.75f * casterBefore);
    EXPECT_LT(BrightnessOf(bystander), 0.7f * bystanderBefore);
    SetDrawing(false);
    WaitFor("its end", [&] { return !bystander.XUnit->IsPaused(); });
}

TEST_F(Troops, AFastReinforcementFillsAGapByItselfAndACaptiveIsOfferedBeforeTheResult) {
    // Two in reserve, so that one can fill the gap while the other shows that the offer to enter
    // is withdrawn.
    for (const auto& [hero, position] : {std::pair{kZhugeLiang, 9}, {kMaChao, 10}}) {
        SetHero(hero, 10);
        PlaceHero(hero, position);
    }
    AllowError("疾行");
    const auto fastMarch = MakeRef<data::FormationBreakConfig>();
    fastMarch->Direction = 1;
    fastMarch->Relief3 = "10000,5000";
    // Put into the default formation before the battle starts, which takes its formation from
    // there.
    data::CurrentFormations().GetDefaultFormation()->formationBreak = fastMarch;
    Fight(kPeachGarden);
    Kill(Unit(kOurs, kHuaTuo));
    const UnitDimic other = Battle().GetRescueUnitDimic(1);
    WaitFor("the gap", [&] { return other->IsCanFormate(); });
    WaitFor("the reinforcement", [] { return Battle().GetRescueList().size() == 1; });
    // The time allowed less the time left is the time fought: the gap must be filled between 4.7
    // and 5.3 seconds into the battle, without a tap.
    EXPECT_NEAR(Battle().BattleCD() - SecondsLeft(), 5, 0.3f);
    EXPECT_EQ(Battle().GetRemainUnitCount(kOurs), 4);
    // Either of the two may have entered, so both are asked: with four on the field again nobody
    // can be sent in.
    EXPECT_FALSE(other->IsCanFormate() || Unit(kOurs, kZhugeLiang).IsCanFormate()) << "the gap is filled";

    const auto capture = MakeRef<protocol::CaptureView>();
    capture->catchHeroId = kZhaoYun;
    challenge->capture = {capture};
    lua::LuaState& lua = *app::TarvexLuaEngine::Lua();
    // Stands in for the window and keeps its three arguments as globals. The battle object among
    // them lets the test close the offer as the window would.
    lua.DoString("HeroCardDetailModule = {ShowHeroCaptureUI = function(...) captive, capture, battle = ... end}");
    KillAll(kEnemy);
    WaitFor("the offer", [&] { return lua.DoString("return battle ~= nil") == true; });
    EXPECT_EQ(lua.DoString("return captive.heroConfig.ID == 1006"), true);
    // The result must wait for the player's answer and appear as soon as the offer is closed.
    EXPECT_FALSE(ui::KeyWindows::Newest<BattleResultUI>());
    lua.DoString("battle:OnHeroCaptureClose()");
    EXPECT_TRUE(ui::KeyWindows::Newest<BattleResultUI>());
}

TEST_F(Troops, AFightIsWonWhetherWatchedOrSkippedAndRepeatsItselfToTheByte) {
    // Plays the whole stage from fixed seeds and a new clock and returns the validation recording.
    // All that could vary is set before the battle starts, or the bytes would differ from run to
    // run.
    const auto play = [&](bool skips) {
        clocks.emplace_front();
        engine::Chance::Seed(1);
        SeedBattle(1);
        StartStage(kGuangzong, [](data::PvEStageData& stage) { stage.Scenes[1]->sceneConfig->VSTips.clear(); });
        WaitForFight();
        if (skips) TapSkip();
        EXPECT_EQ(Time::Scale(), skips ? 100 : 3);
        log.Clear();
        bool isDimmed = false;
        // The condition never ends the fight; it serves to look at the dimming throughout the
        // fight.
        FightByTaps([&] {
            isDimmed |= ui::TransparentBlack::Instance().Visible();
            return false;
        });
        WaitForResultForm();
        // Skipping runs at 100 times the speed, so hit sounds and dimming must be left out; in a
        // watched fight both must occur.
        EXPECT_EQ(log.Contains("play effect music /res/tarvex/sound/fight/hit"), !skips) << "all would come at once";
        EXPECT_EQ(isDimmed, !skips) << "the field would flicker";
        EXPECT_GT(Stars(kGuangzong), 0);
        const Bytes movie = UploadedMovie()->validateMovie;
        LeaveBattle();
        return movie;
    };
    const Bytes watched = play(false), skipped = play(true);
    // Shows that the recording depends on how the fight went, without which the two equalities at
    // the end would mean little.
    EXPECT_NE(watched, skipped);
    // The client goes before the clocks, because its threads read them. The restarted server then
    // gives both repeats the same starting point, and they run in the same order as before.
    client.reset();
    clocks.clear();
    server.Restart();
    EnterGame();
    EXPECT_EQ(play(false), watched);
    EXPECT_EQ(play(true), skipped);
}

}  // namespace
}  // namespace tarvex::battle
