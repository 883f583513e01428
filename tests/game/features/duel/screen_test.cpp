// Both duels on screen, against the local server. It refuses a second "endChallenge", which would fail a test.

#include <set>

#include <gmock/gmock.h>

#include "app/assets/object_pool_mgr.h"
#include "app/lua/tarvex_lua_engine.h"
#include "core/io/file.h"
#include "core/text/strings.h"
#include "game/battle/hud/panel_single_tips.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/features/duel/duel.h"
#include "game/features/duel/full/one_vs_one_local.h"
#include "game/features/duel/full/one_vs_one_ui.h"
#include "game/features/duel/full/one_vs_one_unit.h"
#include "game/features/duel/scene/name_panels.h"
#include "game/features/duel/short/one_vs_one_unit2.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/game_session.h"
#include "game/session/services/trade_sessions.h"
#include "game/toolkit/helpers/interruption.h"
#include "game/toolkit/scene/widget_layer.h"
#include "platform/engine/animation/clip_player.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/services/chance.h"
#include "platform/engine/time.h"
#include "platform/lua/lua_state.h"
#include "platform/widgets/font.h"
#include "support/client/census.h"
#include "support/client/client_duel_test.h"
#include "support/client/shown_texts.h"
#include "support/engine/engine_test.h"
#include "support/sample/sample_file.h"
#include "support/server/relay.h"
#include "ui/render/stage/loading.h"
#include "zone/model/template_manager.h"

namespace tarvex::test {
namespace {

using namespace game;
using engine::Entity;
using engine::Time;

// What a won challenge adds to the player's gold; a lost one changes nothing.
constexpr int kWager = 1000;

Value Lua(const std::string& chunk) {
    return app::TarvexLuaEngine::Lua()->DoString(chunk);
}

// Looks the role up anew at each call, because a reconnection replaces the roleView object.
int64_t Gold() {
    return data::CurrentRole().roleView->jinbi;
}

class DuelOnScreen : public ClientDuelTest {
protected:
    /// Gives the scripts `record`, in which a hero meets Hua Xiong, and the count `back` of returns to their screen.
    static void MakeRecord(int hero) {
        // The globals outlive this chunk, so later chunks and WaitForReturn can use them. The
        // first general has power 100 and the second 200, which makes the player's the weaker;
        // both lack 70 of their 1,000 hit points. Each call also sets the count back to 0.
        Lua(fmt::format(R"(
            local function unit(identity, type, id)
                local view = com.Tarvex.Protocol.DuelUnitView()
                view.identity, view.type, view.templateId, view.name = identity, type, id, "General " .. identity
                view.hp, view.maxHp, view.power = 930, 1000, 100 * identity
                return view
            end
            record, back = com.Tarvex.Protocol.SceneDuelView(), 0
            record.report = com.Tarvex.Protocol.DuelReportView()
            record.report.first, record.report.second = unit(1, 0, {}), unit(2, 1, 2006)
            Util.callbackVisible = function() back = back + 1 end)",
                        hero));
    }

    void WaitForReturn() {
        // Needs MakeRecord before it, which installs the counter and starts it at 0 for the duel
        // awaited.
        WaitFor("the script's screen", [] { return Lua("return back == 1") == Value(true); });
    }

    void WaitForShow() {
        WaitFor("the duel", [] { return Controller().ShownDuel(); });
    }

    /// Until both have struck in the short duel.
    void WaitForBlows() {
        WaitFor("the blows", [] { return Contains(Texts(), "单挑结束"); });
    }

    /// A resource's entry in the object pool, once its load has ended.
    Ref<app::ObjectPoolData> Pooled(const std::string& resName) {
        // The callback writes to this local variable, so the wait below must finish before the
        // function returns. An entry also arrives when the load has failed; IsLoaded tells the
        // difference.
        Ref<app::ObjectPoolData> entry;
        app::ObjectPoolMgr::Instance().LoadObjecPoolData("/res/tarvex/" + resName + ".assetBundles",
                                                         [&](const auto&, const auto& loaded) { entry = loaded; });
        WaitFor(resName, [&] { return entry != nullptr; });
        return entry;
    }

    /// How far both sides have come in what they do.
    static float TimeInActions() {
        // The sum stays the same only while neither side's time moves, so one number serves to
        // check a standstill.
        return ShownDuel().Left().HeroUnit().GetCurTime() + ShownDuel().Right().HeroUnit().GetCurTime();
    }

    /// Until the rules end it. Gives both sides' HP.
    std::pair<int, int> Fight(const std::function<void()>& eachFrame = [] {}) {
        // The comma runs eachFrame at each look, before the test for the end. The hit points are
        // read at once, while the duel is still there.
        WaitFor("the end", [&] { return eachFrame(), !ShownDuel().isInSolo(); });
        return {ShownDuel().Left().Info().Hp(), ShownDuel().Right().Info().Hp()};
    }
};

TEST_F(DuelOnScreen, TheShortDuelWinsTheWagerAndGivesTheTavernBackEvenIfRefused) {
    EnterTavern();
    const int64_t gold = Gold();
    // Kept to check that the main camera shows the same layers again once the duel has gone.
    const int cityLayers = engine::Camera::Main()->LayerMask;
    Challenge("btn_bout");
    WaitForBlows();
    const auto fighters = Entity::Find("OneVsOne")->Children();
    EXPECT_FLOAT_EQ(std::abs(fighters[0]->Position().z - fighters[1]->Position().z), 3.5f)
        << "the shorter of 3.5 and 6";
    WaitFor("word of the wager", [] { return Contains(Texts(), "+1000"); });
    Shot("wager");
    WaitForTavern();
    EXPECT_EQ(Gold(), gold + kWager);
    EXPECT_EQ(engine::Camera::Main()->LayerMask, cityLayers);
    EXPECT_FALSE(Entity::Find("OneVsOne"));

    // The server knows nothing of this one. An arrow always takes 100, and a blow what the record lacks.
    AllowError("NoteException");
    MakeRecord(1003);
    Lua("Util.OneVsOneLocal2:CombatBegin(record.report.first, record.report.second)");
    WaitForReturn();
    // One blow each: the arrow takes its fixed 100, the other blow 1,000 - 930 = 70. The script
    // got its screen back although the server refused the result.
    EXPECT_EQ(std::pair(log.Count("hurt num:100"), log.Count("hurt num:70")), std::pair(1, 1));
}

TEST_F(DuelOnScreen, TheWagerIsAnnouncedAlsoAfterAReconnection) {
    EnterTavern();
    Challenge("btn_bout");
    // Holding the old object keeps its address in use, so a different pointer surely means that
    // new data has come.
    const auto former = data::CurrentRole().roleView;
    rpc::GameSession::Instance().reconnector.reconnect();
    WaitFor("the player's data", [&] { return data::CurrentRole().roleView != former; });
    WaitFor("word of the wager", [] { return Contains(Texts(), "+1000"); });
}

TEST_F(DuelOnScreen, TheTavernDoesNotHailARunawayAsTheVictor) {
    EnterTavern();
    // Forces a flight in which nobody runs the fugitive down, so there is a runaway but no fallen
    // enemy to boast of.
    Controller().switches = {
        .random_type = POS_RIGHT, .mustNotSneak = true, .mustNotSec = true, .mustEsc = true, .mustNotRun = true};
    Challenge("btn_duel");
    WaitForTavern();
    EXPECT_THAT(Texts(), testing::HasSubstr("got away with his life"));
}

TEST_F(DuelOnScreen, EscapeDoesNotLeaveTheTavernWhileADuelLoads) {
    EnterTavern();
    Tap("btn_challenge");
    Tap("btn_replay");  // There is no duel to watch yet, so the window stays.
    Tap("btn_duel");
    // Pressed right after the tap, while the duel is still loading; once it is on screen the test
    // would prove nothing about the loading.
    PressKey(engine::Key::Escape);
    WaitForShow();
    EXPECT_EQ(ScreenViewMgr::Instance().currentState(), "StateTavern");
}

TEST_F(DuelOnScreen, TheGamesFontLettersABlockAndADodge) {
    EnterGame();
    const OneVsOneNamePanel& panel = Require(OneVsOneNamePanel::Show());
    // The characters of "block" and "dodge". A width other than the default font's shows that the
    // panel's font has its own glyphs for them and doesn't fall back.
    for (const char32_t character : std::u32string_view(U"格挡闪避")) {
        EXPECT_NE(panel.uiFont->Advance(character), widgets::Font::Default()->Advance(character));
    }
}

TEST_F(DuelOnScreen, ADoubleTapOnChargeDoesNotSkipTheDuel) {
    EnterTavern();
    Challenge("btn_duel");
    RunFrames(5);
    // Taps go to a point on the screen, not to the widget, because after the first tap another
    // button may take the second.
    const engine::Vec2 charge = ui::WidgetLayer::GetWgtScreen(Hud().btnSkipDefy->GetEntity());
    for (int tap = 0; tap < 2; ++tap) TapAt(charge);
    EXPECT_TRUE(Hud().btnSkip->IsVisible());
    WaitForExchange();
    // The same point again, now that the exchange has begun, leads back to the tavern.
    TapAt(charge);
    WaitForTavern();
}

TEST_F(DuelOnScreen, ATemplateMayHaveEveryPartOfTheHudAndABrokenOneEndsTheDuelAtOnce) {
    EnterTavern();
    std::string hud = File::ReadAllText(SampleFile("app/resources/Wgt/onevsone.prefab"));
    // Each pair is a piece of the sample prefab and what takes its place. Together they give the
    // HUD its optional parts, hide the right side at first and move the buttons' group.
    const std::pair<const char*, const char*> changes[] = {
        {R"("type":"OneVsOneUI")", R"("type":"OneVsOneUI","obj_left":"left","obj_right":"right","talkLeft":"Clock",
            "talkRight":"Clock","talkCenter":"Clock","talkLeft_detail":"Time","talkRight_detail":"Time",
            "talkCenter_detail":"Time","talkCenter_bg":"Clock")"},
        {R"("battle_hud")", R"("Wgt/battle_hud")"},
        {R"("name":"right")", R"("name":"right","active":false)"},
        // What slides in lies below the group, which no anchor holds.
        {R"("btns":"Buttons")", R"("btns":"Orders")"},
        {R"("components":[{"Offset":[0,0],"Side":"BottomLeft","type":"Widgets.Anchor"}],)", ""},
    };
    for (const auto& [from, to] : changes) {
        // If the sample changes and a piece is no longer found, the test fails here instead of
        // quietly trying an unaltered template.
        ASSERT_TRUE(Contains(hud, from)) << from;
        hud = ReplaceAll(hud, from, to);
    }
    const auto provide = [](const std::string& json) {
        // The text is captured by value, since the prefab may be built after this call has
        // returned.
        engine::Resources::Instance().Provide("Wgt/onevsone", [json] { return PrefabOf(json); });
    };
    provide(hud);
    // The scene's cameras may be meant for the layers that it had.
    const auto plain = Pooled("scene/1v1_pingyuan");
    // Takes the scene out of the pool, narrows its cameras to one layer and puts it back, so that
    // the duel receives the altered copy.
    Entity* const field = plain->ApplyGameObject();
    for (auto* camera : field->GetAllInTree<engine::Camera>(engine::Search::All)) camera->LayerMask = 1;
    plain->Release(field);

    Challenge("btn_duel");
    WaitForShow();
    const Entity& meadow = Require(Entity::Find("1v1_mx"));
    // The camera must show the meadow in spite of the mask of 1 set above.
    EXPECT_TRUE(meadow.IsInLayers(meadow.Parent()->GetInTree<engine::Camera>()->LayerMask));
    EXPECT_FALSE(Hud().talkCenter->ActiveSelf() || Hud().obj_right->ActiveSelf());
    WaitForExchange();
    EXPECT_TRUE(Hud().obj_right->ActiveSelf());
    EXPECT_FALSE(Hud().btnsPos->ActiveSelf());
    // A press disables the button pressed, but its neighbour must not slide away under this
    // template.
    const engine::Vec3 place = Hud().btnDef->GetEntity().Position();
    TapWidget(*Hud().btnAtt);
    EXPECT_FALSE(Hud().btnAtt->Enable());
    EXPECT_EQ(Hud().btnDef->GetEntity().Position(), place);
    Controller().CombatOver(/*skip=*/true);
    WaitForTavern();

    for (const char* expected : {"Wgt/onevsone", "The duel cannot", "NoteException"}) AllowError(expected);
    // No valid JSON, so there is no HUD to build. The duel has to end by itself and not wait until
    // the loading screen times out.
    provide("{");
    MakeRecord(1001);
    // Unscaled, so that a change of the game's speed can't distort the measurement.
    const double start = Time::UnscaledNow();
    Lua("Util.OneVsOneLocal:CombatBegin(record, false, true)");
    WaitForReturn();
    EXPECT_LT(Time::UnscaledNow(), start + ui::Loading::kDefaultTimeout);
}

TEST_F(DuelOnScreen, ThePlayersButtonsWinAFightThatIsLostWithoutThemAndItsReplayIsTheSame) {
    EnterTavern();
    const int64_t gold = Gold();
    engine::Chance::Seed(1);
    // The same seed before both fights, so that the buttons alone make the difference between
    // losing and winning.
    Challenge("btn_duel");
    EXPECT_EQ(Fight().first, 0);
    WaitForTavern();
    EXPECT_EQ(Gold(), gold);

    engine::Chance::Seed(1);
    Challenge("btn_duel");
    RunFrames(5);
    TapWidget(*Hud().btnSkipDefy);
    WaitForExchange();
    const PlayerInfo& hero = ShownDuel().Left().Info();
    TapWidget(*Hud().btnAtt);
    // The stance raises power by 15 per cent, in whole numbers: 1,000 becomes 1,150.
    WaitFor("the stance", [&] { return hero.GetPower() == hero.Power() * 115 / 100; });
    EXPECT_FALSE(Hud().btnAtt->Enable());
    const auto live = Fight([&] {
        // Taps as soon as the button is both enabled and shown; one without the other isn't enough
        // for a tap to count.
        if (Hud().btnBigSkill->Enable() && Hud().btns->ActiveSelf()) TapWidget(*Hud().btnBigSkill);
    });
    EXPECT_EQ(live.second, 0);
    WaitForTavern();
    EXPECT_EQ(Gold(), gold + kWager);

    Challenge("btn_replay");
    // Fought without touching a button: the recorded presses must lead to the same hit points.
    EXPECT_EQ(Fight(), live);
    EXPECT_TRUE(ShownDuel().soloReport.AtEnd());
    // Presses leave the list as they are replayed, so an empty one means that none was missed. The
    // replay pays no second wager.
    EXPECT_THAT(ShownDuel().soloReport.controlOrder.Keys(), testing::IsEmpty());
    WaitForTavern();
    EXPECT_EQ(Gold(), gold + kWager);
}

TEST_F(DuelOnScreen, GeneratedDuelsPlayToEachKindOfEndAndAChallengeIsReportedOnce) {
    EnterTavern();
    const struct {
        DuelSwitches switches;
        DuelOutcome::Kind kind;
    } cases[] = {
        {{.mustSneak = true, .mustSec = true}, DuelOutcome::kInstantKill},
        {{.mustNotSec = true, .mustEsc = true, .mustRun = true, .runType = ACTION_SHOT_ESCAPE}, DuelOutcome::kFlight},
        {{.mustNotSec = true, .mustEsc = true, .mustRun = true, .runType = ACTION_RUNKILL_ESCAPE},
         DuelOutcome::kFlight},
        {{.mustNotSec = true, .mustEsc = true, .mustNotRun = true}, DuelOutcome::kFlight},
    };
    for (const auto& [switches, kind] : cases) {
        MakeRecord(1002);
        Controller().switches = switches;
        // Opens a real challenge on the server for this hero, so the duel's report has something
        // to close. A second report would be refused and fail the test, which is why no line
        // counts them.
        rpc::ShopSession::challenge("h1002", [](const auto&) {});
        // The record holds no report although the second argument asks for a playback. With the
        // third argument true one is generated; with false, as in a later test, the duel is
        // refused.
        Lua("Util.OneVsOneLocal:TriggerVisitFamousHero() Util.OneVsOneLocal:CombatBegin(record, true, true)");
        WaitForShow();
        const auto [left, right] = Fight();
        EXPECT_FALSE(ShownDuel().Outcome().resultTalk.empty()) << "it has ended as a skip";
        WaitForReturn();
        EXPECT_EQ(Controller().Outcome().kind, kind);
        // The result is also written back into the script's own record, for both sides.
        EXPECT_EQ(
            Lua("return record.report.first.lastHp .. ' ' .. record.report.soloReport[0].secondLasthp").ToString(),
            fmt::format("{} {}", left, right));
    }
}

TEST_F(DuelOnScreen, TheFallenLiesClearOfTheVictor) {
    // The clips move the horse within the model.
    const auto placeOf = [](const char* side) {
        const auto units = Entity::Find("OneVsOne")->GetAllInTree<OneVsOneUnit>();
        const auto unit =
            std::ranges::find_if(units, [&](const auto* one) { return one->GetEntity().Name().starts_with(side); });
        // Measured on the horse, as the unit's own position would not show how far the clip has
        // carried it.
        return Require((*unit)->GetEntity().FindDescendant("Horse")).Position().z;
    };
    EnterTavern();
    for (const auto& [isInstantKill, distance] : {std::pair(true, 3.5f), {false, 7.0f}}) {
        // Both switches are set in each round, so that the first round's instant kill is not still
        // forced in the second.
        Controller().switches.mustSec = isInstantKill;
        Controller().switches.mustNotSec = !isInstantKill;
        Challenge("btn_duel");
        WaitForShow();
        if (!isInstantKill) {
            WaitForExchange();
            // Takes all but one hit point, so that the next blow that lands on the right side
            // fells him.
            ShownDuel().Right().Info().RecHpChange(ShownDuel().Right().Info().Hp() - 1);
        }
        Fight();
        EXPECT_EQ(ShownDuel().Outcome().kind == DuelOutcome::kInstantKill, isInstantKill);
        // Has to be measured before the return to the tavern, which removes the models.
        EXPECT_GT(std::abs(placeOf("POS_LEFT") - placeOf("POS_RIGHT")), distance) << isInstantKill;
        WaitForTavern();
    }
}

TEST_F(DuelOnScreen, WhatCannotBeLoadedEndsTheDuelAndWhatIsUnknownStartsNone) {
    EnterTavern();
    for (const char* expected : {"The duel cannot", "_mounted", "1003_", "has no name", "NoteException"})
        AllowError(expected);
    // Huang Zhong has neither a horse nor a voice. It counts as skipped, and the weaker loses.
    MakeRecord(1003);
    Lua("Util.OneVsOneLocal:CombatBegin(record, false, false)");
    WaitForReturn();
    // The result 1 goes with 0 hit points for the first general, whose power is 100 against 200.
    EXPECT_EQ(Lua("return Util.OneVsOneLocal.result .. ' ' .. record.report.first.lastHp").ToString(), "1 0");

    MakeRecord(77);
    Lua("Util.OneVsOneLocal2:CombatBegin(record.report.first, record.report.second)");
    // With an unknown hero the short duel still gives the screen back, so the script is not left
    // waiting.
    WaitForReturn();

    Lua("Util.OneVsOneLocal:CombatBegin(record, false, false)");
    // Looked up without running a frame: CombatBegin itself refuses, and no return follows to wait
    // for.
    EXPECT_TRUE(log.Contains("There is no hero 77"));
    MakeRecord(1001);
    Lua("Util.OneVsOneLocal:CombatBegin(record, true, false)");
    EXPECT_TRUE(log.Contains("no report to play"));
    EXPECT_FALSE(Controller().isInSolo());
    WaitForTavern();
}

TEST_F(DuelOnScreen, AScriptThatHidesItsScreenCanSkipTheDuelAtOnce) {
    EnterTavern();
    MakeRecord(1001);
    // The callback is set before CombatBegin in the same chunk, so the order to skip comes while
    // the duel is still being started.
    Lua(R"(Util.callbackInvisilbel = function() Util.OneVsOneLocal:CombatOver(true) end
           Util.OneVsOneLocal:CombatBegin(record, false, false))");
    WaitForReturn();
    EXPECT_EQ(Lua("return Util.OneVsOneLocal.result .. ' ' .. record.report.first.lastHp").ToString(), "1 0");
}

TEST_F(DuelOnScreen, WithoutTheirSceneBothDuelsEndUnseen) {
    EnterTavern();
    for (const char* expected : {"1v1_pingyuan", "NoteException"}) AllowError(expected);
    // Outside the packages there is no scene, and the pool does not try twice.
    auto& source = battle::BattleMgr::Instance().LOADER_SOURCE_TYPE;
    // The reference changes the manager's own setting. It is put back at once, so everything but
    // the scene, whose failed entry stays in the pool, loads as usual.
    const auto packages = std::exchange(source, app::LoaderSourceType::AB_WWW);
    ASSERT_FALSE(Pooled("scene/1v1_pingyuan")->IsLoaded());
    source = packages;

    for (const char* begin : {"Util.OneVsOneLocal2:CombatBegin(record.report.first, record.report.second)",
                              "Util.OneVsOneLocal:CombatBegin(record, false, true)"}) {
        MakeRecord(1001);
        Lua(begin);
        WaitForReturn();
        WaitForTavern();
        EXPECT_FALSE(Entity::Find("OneVsOne")) << begin;
    }
    // One message for each of the two duels. No blow may be logged, since nothing was shown.
    EXPECT_EQ(log.Count("The duel cannot be shown"), 2);
    EXPECT_FALSE(log.Contains("hurt num"));
}

TEST_F(DuelOnScreen, NeitherALostSpinnerNorTheOtherDuelDisturbsADuel) {
    EnterTavern();
    AllowError("NoteException");
    const int cityLayers = engine::Camera::Main()->LayerMask;
    MakeRecord(1001);
    Lua("Util.OneVsOneLocal:CombatBegin(record, false, true)");
    // As any request does that fails.
    ui::Loading::StopLoading(nullptr);
    WaitForShow();
    // Starts the short duel while the full one is still running. Each has its own ending, and only
    // after both may the camera have its layers back.
    Lua("Util.OneVsOneLocal2:CombatBegin(record.report.first, record.report.second)");
    WaitForBlows();
    Controller().CombatOver(/*skip=*/true);
    WaitForReturn();
    WaitFor("both ends", [] { return !Entity::Find("OneVsOne"); });
    EXPECT_EQ(engine::Camera::Main()->LayerMask, cityLayers);
}

TEST_F(DuelOnScreen, ModelsWithoutTheirClipsFightToTheEndAndTheGameCanBeQuitDuringADuel) {
    EnterTavern();
    for (const char* expected : {"Playing a clip", "has no clip", "NoteException"}) AllowError(expected);
    // The pool hands out what was released to it. An arrow can neither run, nor attack, nor be hurt.
    Pooled("unit/hero_guanyu_001")->Release(Pooled("effect/arrow")->ApplyGameObject());
    MakeRecord(1001);
    Lua("Util.OneVsOneLocal2:CombatBegin(record.report.first, record.report.second)");
    WaitForReturn();
    // Both blows of 70 still fall though the models can't show them. The four messages mean that
    // each missing clip is reported once.
    EXPECT_EQ(log.Count("hurt num:70"), 2);
    EXPECT_EQ(log.Count("Playing a clip"), 4) << "run, idle, attack and hurt";

    const auto riders = Pooled("unit/hero_guanyu_001_mounted");
    Entity* const statue = riders->ApplyGameObject();
    // Strips the rider of his clips and releases him, so that the full duel is handed this very
    // model.
    statue->GetInTree<engine::ClipPlayer>(engine::Search::All)->SetClips({});
    riders->Release(statue);
    MakeRecord(1001);
    Lua("Util.OneVsOneLocal:CombatBegin(record, false, true)");
    WaitForShow();
    EXPECT_FALSE(ShownDuel().Left().Ani().HasClip(ACTION_P_ATTACK01));
    const auto [left, right] = Fight();
    // One side has fallen, so the rules ran their course without the clips.
    EXPECT_EQ(std::min(left, right), 0);
    EXPECT_TRUE(log.Contains("has no clip p_attack01"));
    WaitForReturn();

    Challenge("btn_duel");
    WaitForExchange();
    // Ends the client in mid-duel. It stands last because nothing of the game can be used
    // afterwards.
    client.reset();
}

TEST_F(DuelOnScreen, TwentyDuelsLeaveNoMoreThanTwoAndALogoutInSlowMotionLeavesNothing) {
    EnterTavern();
    const float step = Time::FixedDelta() * 2;
    // Both censuses go through the same frames and the same spell of drawing first, so that their
    // numbers can be compared.
    const auto count = [&] {
        RunFrames(60);
        SetDrawing(true);
        RunFrames();
        SetDrawing(false);
        return TakeCensus();
    };
    AllowError("NoteException");
    Census reference;
    std::set<float> groundHeights;
    for (int round = 1; round <= 20; ++round) {
        MakeRecord(1001);
        // Rounds 1, 5, 9, 13 and 17 are short duels, the other fifteen full ones.
        if (round % 4 == 1) {
            Lua("Util.OneVsOneLocal2:CombatBegin(record.report.first, record.report.second)");
            WaitForReturn();
            continue;
        }
        Lua("Util.OneVsOneLocal:CombatBegin(record, false, true)");
        WaitForShow();
        RunFrames(2);
        TapWidget(*Hud().btnSkipDefy);
        WaitForExchange();
        groundHeights.insert(Require(Entity::Find("1v1")).Position().y);
        TapWidget(*Hud().btnSkip);
        WaitForReturn();
        // Taken after one duel of each kind, when what the pools keep has been loaded. The
        // eighteen duels that follow may not raise any number.
        if (round == 2) reference = count();
    }
    for (const auto& [what, number] : count()) EXPECT_LE(number, reference[what]) << what;
    // A set of one height means that the ground did not shift from duel to duel.
    EXPECT_EQ(groundHeights.size(), 1u);

    const int64_t gold = Gold();
    Challenge("btn_duel");
    WaitForBigSkillButton();
    TapWidget(*Hud().btnBigSkill);
    WaitFor("slow motion", [] { return Time::Scale() == 0.5f; });
    // step is twice the original interval. Set during slow motion, it must have come back to step
    // / 2, the original, after the logout, with the scale at 1 again.
    Time::SetFixedDelta(step);
    ScreenViewMgr::Instance().NavTo("StateLogin");
    WaitForScreen("StateLogin");
    EXPECT_EQ(std::pair(Time::Scale(), Time::FixedDelta()), std::pair(1.0f, step / 2));
    EXPECT_FALSE(Entity::Find("OneVsOne") || Entity::Find("camera_1") || OneVsOneUI::IsInstance());
    PlayIntoTheCity();
    // The challenge that was left unfinished has paid nothing.
    EXPECT_EQ(Gold(), gold);
}

TEST_F(DuelOnScreen, ABattleWaitsForADuelWhoseTutorialPressesTheButtonsThatItPointsAt) {
    EnterGame();
    StartStage(102);
    WaitForFight();
    Controller().switches = {.random_type = POS_LEFT, .mustNotSneak = true, .mustNotSec = true, .mustNotEsc = true};
    data::CurrentCampaign().LastStageID = 102;
    // Ties the tutorial's constants to stage 102, the one being fought, and supplies words for any
    // hint that it asks for.
    Lua(R"(GuideConstants.stage_3, GuideConstants.GUIDE_INDEX_ONEVSONE_3, GuideConstants.GUIDE_INDEX_ONEVSONE_4 = 102, 53, 54
           DataManager.role = DataManager.role or {}
           DataManager.role.GetGuideWordById = function(_, id) return "Word " .. id end)");
    MakeRecord(1001);
    // Each call presses the key anew. The dialog must stay away while the duel loads and runs, and
    // open once there is none.
    const auto opensPauseDialog = [&] {
        PressKey(engine::Key::Escape);
        return Find("btn_jixu") != nullptr;
    };
    Lua("Util.OneVsOneLocal:CombatBegin(record, false, true)");
    EXPECT_FALSE(opensPauseDialog()) << "while it loads";
    WaitForShow();
    EXPECT_FALSE(opensPauseDialog());
    EXPECT_TRUE(Battle().IsPause());
    WaitFor("the defiance's bubble", [] { return Find("cav_left_talk") != nullptr; });
    Shot("duel-bubble-in-battle");

    WaitFor("the trick's hint", [] { return Find("tbx_hua") != nullptr; });
    // The duel must not move on while the hint is up, so the time is compared after ten frames.
    const float heldAt = TimeInActions();
    RunFrames(10);
    EXPECT_EQ(TimeInActions(), heldAt);
    TapWidget(*Hud().btnTrick);
    Settle();
    TapWidget(*Hud().btnBigSkill);
    // Both taps have to take effect: the trick shows as a critical rate of 1,500 and in the
    // recorded orders, the big skill as Sp below its maximum.
    WaitFor("the trick", [] { return ShownDuel().Left().Info().getCritRate() == 1500; });
    EXPECT_THAT(ShownDuel().soloReport.controlOrder.Values(), testing::Contains(SoloUtil::trickID));
    EXPECT_LT(ShownDuel().Left().Info().Sp(), SoloUtil::MaxSp);

    // Hua Xiong does not fight in this stage, so the battle finds nobody to give his wounds to.
    AllowError("Returning from a duel");
    Lua("Util.OneVsOneLocal:CombatOver(true)");
    WaitFor("the battle", [] { return !Battle().IsPause(); });

    // The short duel borrows the battle's own figures: a Turban Spearman has no model for duels.
    Lua("record.report.second.templateId = 2001 Util.OneVsOneLocal2:CombatBegin(record.report.first, "
        "record.report.second)");
    WaitForBlows();
    EXPECT_TRUE(Battle().IsPause());
    Shot("short-duel-in-battle");
    EXPECT_FALSE(opensPauseDialog());
    WaitFor("the battle", [] { return !Battle().IsPause(); });
    // After a duel in a battle the battle goes on, and the script's screen is not called back, by
    // either duel.
    EXPECT_EQ(Lua("return back == 0"), Value(true));

    MakeRecord(1001);
    // Cancels the duel in the chunk that begins it. A pause left behind would keep the dialog from
    // opening.
    Lua("Util.OneVsOneLocal:CombatBegin(record, false, true) Util.OneVsOneLocal:CleanRes()");
    EXPECT_TRUE(opensPauseDialog()) << "there will be no duel";
}

TEST_F(DuelOnScreen, AFullDuelStandsStillWhileTheConnectionIsMendedAndThenStillWaitsForALesson) {
    for (const char* error : {"Exception", "connection to the router was lost"}) AllowError(error);
    EnterTavern();
    Controller().switches = {.random_type = POS_LEFT, .mustSneak = true, .mustNotSec = true, .mustNotEsc = true};
    // The connection runs through a relay, which lets the test break it while the server keeps
    // running.
    Relay relay(server.RouterPort());
    ReconnectThrough(relay);
    Challenge("btn_duel");
    WaitForShow();
    const auto waitUntilIn = [&](POS_TYPE pos, ACTION_TYPE type, float seconds) {
        WaitFor("the action", [=] {
            const DuelFighter& fighter = ShownDuel().GetPlayerByPos(pos)->HeroUnit();
            return fighter.IsPerforming() && fighter.Action()->Type == type && fighter.GetCurTime() >= seconds;
        });
    };
    // Of the camera, the riders and what flies between them.
    const auto places = [] {
        std::vector<engine::Vec3> found = {Require(Entity::Find("camera_show")).Position()};
        for (const Entity* each : Require(Entity::Find("OneVsOne")).ChildList()) found.push_back(each->Position());
        // Times and positions together: a flying arrow or a moving camera counts as movement even
        // if the actions stand still.
        return std::pair(TimeInActions(), found);
    };
    const auto standsStill = [&] {
        // Two snapshots ten frames apart must agree exactly.
        const auto before = places();
        RunFrames(10);
        return places() == before;
    };
    // Stops in the middle of the ambusher's shot, so that there is something in flight to be held.
    waitUntilIn(POS_RIGHT, ACTION_SNEAK_SHOT, 0.7f);
    relay.SetTarget(1);  // Nothing listens there.
    // A busy machine would notice a loss too late for this fast duel.
    rpc::GameSession::Instance().reconnector.reconnect();
    EXPECT_TRUE(ui::IsInterrupted());
    RunFrames();
    // Taken one frame after the interruption began and compared once the dialog is up, so the
    // whole wait for it is covered.
    const auto held = places();
    WaitForElement("btn_quxiao");
    EXPECT_EQ(places(), held);
    // The lesson's pause comes while the duel is already held by the interruption. Ending the one
    // must not lift the other: it stands still after the dialog and moves only after the matching
    // event with false.
    DuelCues::ExcBattlePauseEvent(true, true);
    Tap("btn_quxiao");
    WaitFor("the dialog's end", [] { return !Find("btn_quxiao"); });
    EXPECT_TRUE(standsStill());
    DuelCues::ExcBattlePauseEvent(false, false);
    EXPECT_FALSE(standsStill());

    // In another action and with no interruption, the lesson's pause alone must hold the duel too.
    waitUntilIn(POS_LEFT, ACTION_SPRINT, 0.2f);
    DuelCues::ExcBattlePauseEvent(true, true);
    EXPECT_TRUE(standsStill());
}

TEST_F(DuelOnScreen, ADuelIsNotDecidedWhileThePlayerReadsThatTheConnectionIsLost) {
    for (const char* error : {"Exception", "connection to the router was lost"}) AllowError(error);
    EnterTavern();
    Relay relay(server.RouterPort());
    ReconnectThrough(relay);
    // Redirected before the cut, so that the first attempt to reconnect already fails.
    relay.SetTarget(1);  // Nothing listens there.
    relay.Cut();
    // The first duel asks the server for the generals' skills.
    MakeRecord(1001);
    Lua("Util.OneVsOneLocal:CombatBegin(record, false, true)");
    WaitForElement("btn_quxiao");
    // One second more than the longest load. The duel would have been given up by then if its
    // timeout ran on behind the dialog.
    const double end = Time::UnscaledNow() + ui::Loading::kDefaultTimeout + 1;
    WaitFor("the longest load", [&] { return Time::UnscaledNow() >= end; });
    EXPECT_EQ(Lua("return back == 0"), Value(true));
    // With the way to the server open again, confirming the dialog lets the same duel load and
    // show.
    relay.SetTarget(server.RouterPort());
    Tap("btn_queding");
    WaitForShow();
}

TEST_F(DuelOnScreen, AVictorIsNotHailedOnTheWayToTheLoginWhenThePlayerGivesUpTheConnection) {
    for (const char* error : {"Exception", "connection to the router was lost"}) AllowError(error);
    EnterTavern();
    Relay relay(server.RouterPort());
    ReconnectThrough(relay);
    Challenge("btn_bout");
    WaitForBlows();
    relay.SetTarget(1);  // Nothing listens there.
    relay.Cut();
    WaitFor("the duel's end", [] { return !Entity::Find("OneVsOne"); });
    Tap("btn_quxiao");
    bool isHailed = false;
    WaitFor("the login", [&] {
        // Gathered at each look, because the words might stand there for a few frames only and be
        // gone at the login.
        isHailed |= Contains(Texts(), "the better of the bout");
        return ScreenViewMgr::Instance().currentState() == "StateLogin";
    });
    EXPECT_FALSE(isHailed);
}

TEST_F(DuelOnScreen, BetweenPlayersNobodySteersAndTheMovieOfTheBattleHasTheSameDuel) {
    EnterGame();
    // Both duellists come from the player's own army, one for each side. The callback keeps the
    // battle's recording in the global movie for the replay further down.
    Lua(R"(local formations = GameDataManager.Instance.formationData
        local army = formations:GetMyFormationDetail(formations:GetDefaultFormation())
        record = com.Tarvex.Protocol.SceneDuelView()
        record.report = com.Tarvex.Protocol.DuelReportView()
        record.report.first = army:GetOneSoloHeroUnit(1, army:GetSoloHero())
        record.report.second = army:GetOneSoloHeroUnit(2, army:GetSoloHero())
        BattleMgr.Instance:PVPInit(army, army, function(_, _, recorded) movie = recorded end))");
    WaitForFight();
    Controller().switches = {.random_type = POS_LEFT, .mustNotSneak = true, .mustNotSec = true, .mustNotEsc = true};
    Lua("Util.OneVsOneLocal:CombatBegin(record, false, true)");
    WaitForShow();
    WaitForExchange();
    // The tap gives no order: the game answers with a text, and the list of orders stays empty.
    TapWidget(*Hud().btnAtt);
    EXPECT_THAT(Texts(), testing::HasSubstr("duels by himself"));
    int bigSkills = 0;
    // Counts beginnings, not frames: for no, yes, yes, no, yes it adds 2. Fight gets a copy, so
    // wasDoing starts afresh in each duel while the count is shared.
    const auto countBigSkills = [&, wasDoing = false]() mutable {
        const bool isDoing = ShownDuel().Left().HeroUnit().isDoingBigSkill();
        bigSkills += isDoing && !std::exchange(wasDoing, isDoing);
        wasDoing = isDoing;
    };
    const auto fought = Fight(countBigSkills);
    // Reads the count and sets it to 0 for the replay. The big skill was used although nobody
    // pressed a button.
    EXPECT_GT(std::exchange(bigSkills, 0), 0);
    EXPECT_THAT(ShownDuel().soloReport.controlOrder.Keys(), testing::IsEmpty());
    WaitFor("the battle", [] { return !Battle().IsPause(); });
    // Forces the battle's end, upon which the callback receives the recording.
    Battle().ShowResult(true);
    WaitFor("the movie", [] { return !Lua("return movie").IsNull(); });
    Lua("ScreenViewMgr.Instance:NavTo('StateMainMenu')");
    WaitForScreen("StateMainMenu");

    Lua("BattleMgr.Instance:BattleReportReplayInit(movie.fightMovie, movie.soloMovie, true, false, true, true, nil, "
        "{})");
    WaitFor("the duellists", [] { return battle::PanelSingleTips::IsInstance(); });
    RunFrames(2);
    Shot("duellists");
    // The panel has to be gone and the controls free before the duel of the recording is started
    // on top of the replay.
    WaitFor("the replay", [] { return !battle::PanelSingleTips::IsInstance() && Battle().isCanControlUI; });
    Lua("Util.OneVsOneLocal:CombatBegin(movie.soloMovie[0], true, false)");
    WaitForShow();
    // The duel from the recording ends with the same hit points, and the big skill has to appear
    // in it as well.
    EXPECT_EQ(Fight(countBigSkills), fought);
    EXPECT_GT(bigSkills, 0);
}

}  // namespace
}  // namespace tarvex::test
