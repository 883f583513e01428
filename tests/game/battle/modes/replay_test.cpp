// A recorded fight is shown as it was fought, and no movie can strand the player.

#include <set>

#include "app/project_system.h"
#include "app/util/list_extensions.h"
#include "core/io/file.h"
#include "game/battle/hud/panel_base_battle.h"
#include "game/battle/hud/panel_unit_control.h"
#include "game/battle/modes/battle_stage.h"
#include "game/battle/modes/replay/recording_streams.h"
#include "game/battle/modes/run_time_battle.h"
#include "game/battle/modes/signal_slot.h"
#include "game/battle/view/unit_mono.h"
#include "game/data/battle/k3d_zone_unit.h"
#include "game/data/setting_data.h"
#include "game/data/tables/monster_tables.h"
#include "game/protocol/pvp_records.h"
#include "game/session/services/line_ups.h"
#include "game/session/services/pvp_session.h"
#include "platform/engine/time.h"
#include "platform/lua/lua_state.h"
#include "support/client/opponents_test.h"
#include "support/client/shown_texts.h"
#include "zone/client/mirror/zone_unit.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/messages/zone_events.h"
#include "zone/model/records/battle_record_data.h"
#include "zone/model/templates/unit_info.h"
#include "zone/rules/records/battle_events.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/scripts/tvx_lua_manager.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

using Lines = std::vector<std::string>;
using Record = zone::BattleRecordData;

// The digits 100 begin both 1001 and 1005, so a lookup that compares IDs as parts of a text would
// mistake this one for either hero.
constexpr int kGuanYu = 1001, kZhugeLiang = 1005, kPartOfAnId = 100;
/// Keeps the fight short.
constexpr int kNearlyDead = 400;
// Unlike the IDs above, these are the numbers that Fight() and Choose() take to pick an opponent
// and a kept fight.
constexpr int kCaoCao = 3, kLastFight = 4;

// Turns a battle into lines of text, so that a fight and its replay can be compared as plain
// lists. Events write the deaths and the result into the course, WatchToTheEnd() puts the arrivals
// before them, and Statistics() adds the final figures of each unit.
class Replay : public test::OpponentsTest {
protected:
    void SetUp() override {
        EnterGame();
        SignalSlot& bus = SignalSlot::Instance();
        life.Follow(bus.KillUnitEvent, [this](int, int templateID, uint8_t force, int) {
            course.push_back(fmt::format("{} of side {} falls", templateID, force));
        });
        life.Follow(bus.BattleGameOverEvent, [this](bool won) { course.emplace_back(won ? "won" : "lost"); });
        // The comparison adds 1 for our side and 0 for the enemy's, so only our own reinforcements
        // count.
        life.Follow(bus.AddRescueUnitEvent, [this](int, uint8_t force) { reinforcements += force == kOurs; });
    }

    /// Until the battle is decided. Gives everyone who has come on to the field, and then the deaths and the result.
    Lines WatchToTheEnd() {
        Lines lines;
        std::set<int> seen;
        // The condition does the collecting: each time WaitFor() asks it, it notes the units that
        // have appeared since. Arrivals thus precede all deaths in the result, even that of a
        // reinforcement who came after the first death.
        WaitFor("the end", [&] {
            // There may be no stage yet while the battle loads, and then the loop runs over an
            // empty list.
            const auto& stage = BattleStage::Instance().CurrentRoot;
            for (const UnitMono* unit : stage ? stage->GetAllInTree<UnitMono>() : std::vector<UnitMono*>()) {
                // insert() reports false for an ID already seen, so a unit is noted once however
                // often it is polled.
                if (!seen.insert(unit->UnitID()).second) continue;
                lines.push_back(
                    fmt::format("{} joins side {}", unit->XUnitDimic()->unit->UnitTemlateID(), unit->Force()));
            }
            // IsInBattle() comes first, so that Battle() is asked only while there is a battle.
            return BattleMgr::Instance().IsInBattle() && Battle().IsOver();
        });
        // Takes the course and leaves it empty for the next watch. Events that came before this
        // call are included, so a test that skipped a battle must clear the course first.
        Append(lines, std::exchange(course, {}));
        return lines;
    }

    static Lines Statistics() {
        Lines lines;
        for (const UnitDimic& unit : Battle().getAllUnits()) {
            lines.push_back(fmt::format("{} of side {}: {} HP, dealt {}, took {}, killed {}", unit->templateID,
                                        unit->force, unit->unit->zoneUnit->HP(), unit->enemyDamage, unit->selfDamage,
                                        unit->killUnitCount));
        }
        // Sorted, so that two battles compare equal even if they list their units in different
        // orders.
        std::ranges::sort(lines);
        return lines;
    }

    protocol::FightMovieView FetchLastMovie() {
        // The answer goes into a shared box which the callback holds by value, so the box stays
        // valid however late the answer comes.
        const auto movie = MakeRef<Ref<protocol::FightMovieView>>();
        // The id is taken from the script's last arena fight, so this works only after such a
        // fight has been fought.
        const Value id = Lua("return require('script.State.StateOpponents.Fights').last.arena.movieId");
        rpc::PvPSession::getFightMovie(id.ToString(), [movie](const auto& movies) { *movie = movies.at(0); });
        WaitFor("the movie", [&] { return *movie != nullptr; });
        return **movie;
    }

    Lines course;
    int reinforcements = 0;
    ui::Lifetime life;
};

TEST_F(Replay, ShowsTheFightAsItWasFought) {
    SetHero(kZhugeLiang, 10);
    PlaceHero(kZhugeLiang, 9);
    Visit(kArena);
    Fight(kCaoCao);
    for (const UnitDimic& unit : Battle().getAllUnits()) unit->XUnit->OnSoloOver(kNearlyDead);
    const Lines fought = WatchToTheEnd();
    // Guards the comparisons below: two nearly empty lists would be equal as well and prove
    // nothing.
    ASSERT_GE(fought.size(), 14u);
    WaitForElement("lbl_outcome");
    // Read while the battle still stands, since ReadResult() closes its result.
    const Lines statistics = Statistics();
    ReadResult(kArena);
    // Exactly one reinforcement came. The exchange also sets the counter back to 0, so each replay
    // below is counted by itself.
    ASSERT_EQ(std::exchange(reinforcements, 0), 1);

    Choose(kLastFight);
    // The first button starts the replay from the dialog before it, the second from the result
    // which that replay leaves, so the same recording is shown twice by different ways.
    for (const char* button : {"btn_chakan", "btn_zaikan"}) {
        SCOPED_TRACE(button);
        WaitForElement(button);
        Settle();
        Tap(button);
        WaitForReplay();
        // Lists count from 0 here even in the script, so [4] is the fifth hero: the reinforcement
        // is listed as well.
        EXPECT_EQ(Lua("return BattleMgr.Instance.clientBattleReportReplay:GetOurHeroList()[4].heroConfig.ID == 1005"),
                  true);
        EXPECT_EQ(WatchToTheEnd(), fought);
        EXPECT_EQ(Statistics(), statistics);
        EXPECT_EQ(std::exchange(reinforcements, 0), 1);
    }
    // Two rounds, because the first leaves its replay by a skip during a pause, and only the
    // second can show whether that pause lingers.
    for (int round = 1; round <= 2; ++round) {
        WaitForElement("btn_zaikan");
        Settle();
        Tap("btn_zaikan");
        WaitForReplay();
        EXPECT_FALSE(Find("lbl_box")) << "lords drop no chests";
        for (const char* frame : {"pause_active", "pause_deactive"}) {
            PressKey(engine::Key::Escape);  // opens the pause dialog, then closes it
            EXPECT_EQ(PanelUnitControl::Get()->btnPause->sprFrame->SpriteName, frame);
        }
        // Pauses the battle again after the dialog has closed, so that the skip below meets a
        // paused battle. In the second round a leftover pause would make this fail.
        EXPECT_TRUE(Battle().TryPause()) << "the one before was skipped while it was paused";
        Battle().OnBtnSkipClicked(PanelBaseBattle::Get()->btnEnemyHero.Get());
    }
    WaitForElement("btn_zaikan");
    // The skipped replays have left their events here, and they would spoil the comparison with
    // the validation recording.
    course.clear();
    Settle();
    PressKey(engine::Key::Escape);
    ExpectNoBattleOn(kArena.screen);

    // The server keeps a second recording of the same fight for validation. Played by the
    // developer's replay, with true for this kind, it must give the same lines.
    const Ref<MemoryStream> validation = OpenMovie(FetchLastMovie().validateMovie, true);
    BattleMgr::Instance().sceneID = 1;
    BattleMgr::Instance().BattleRuntimeReplay(validation, true);
    EXPECT_EQ(WatchToTheEnd(), fought);
    ExpectNoBattleOn(kArena.screen);
}

TEST_F(Replay, ABadMovieEndsInItsStoredResultOrAToast) {
    Visit(kArena);
    Fight(1);
    RunFrames(50);
    // Ends the fight as a loss after 50 frames, so the recording holds "lost" and differs from the
    // result passed along below.
    Battle().ShowResult(false);
    ReadResult(kArena);
    const protocol::FightMovieView movie = FetchLastMovie();
    const zone::TemplateManager& templates = *BattleMgr::Instance().TemplatesMgr();
    const Bytes whole = OpenMovie(movie.fightMovie, true)->ToArray();
    // Reads the whole recording anew for each change and packs it again, so the faults don't add
    // up and all else in the record stays valid.
    const auto changed = [&](void (*change)(Record&)) {
        Record record = Record::FromBinary(templates, whole).value();
        change(record);
        return Record::ToBinary(templates, record);
    };

    // The recording says "lost", and the result that comes with it "won".
    const struct {
        // The last line expected of the course; null if no battle may come about at all. As the
        // two results differ, "won" means that the replay fell back on the stored one, and "lost"
        // that it reached the recorded end.
        const char* fault;
        Bytes recording;
        const char* shown;
    } movies[] = {
        {"empty", {}, nullptr},
        {"no recording", {1, 2, 3}, nullptr},
        {"only a head", changed([](Record& record) { record.Events.clear(); }), nullptr},
        {"cut short", Bytes(whole.begin(), whole.begin() + std::ssize(whole) * 3 / 4), "won"},
        {"a damaged time",
         changed([](Record& record) { record.Events[record.Events.size() * 3 / 4].PassTimeMS <<= 20; }), "won"},
        {"thousands of events at one moment", changed([](Record& record) {
             const auto at = record.Events.begin() + std::ssize(record.Events) * 3 / 4;
             // All 5001 entries share one event object and the time of the entry before which they
             // stand, so they fall due together.
             record.Events.insert(at, 5001, {at->PassTimeMS, MakeRef<zone::RemoveObjectEvent>()});
         }),
         "won"},
        {"unknown heroes", changed([](Record& record) {
             for (const auto& entry : record.Events) {
                 // Changes only the formation report. The unit events keep their real IDs, so the
                 // fight can still be played to its recorded loss.
                 if (const auto sides = As<TVXReportFormationEvent>(entry.EventData))
                     sides->ourFormation[0]->templateID = 7;
             }
         }),
         "lost"},
        {"a hero whom the content lacks", changed([](Record& record) {
             for (const auto& entry : record.Events) {
                 const auto added = As<zone::AddUnitEvent>(entry.EventData);
                 // The reverse of the case above: the formation keeps the ID, and the event that
                 // adds Guan Yu to the field names a template that doesn't exist.
                 if (added && added->Sync->TemplateID == kGuanYu) added->Sync->TemplateID = 7;
             }
         }),
         "lost"},
    };
    for (const char* error : {"Entering a battle", "Malformed"}) AllowError(error);
    for (const auto& [fault, recording, shown] : movies) {
        SCOPED_TRACE(fault);
        course.clear();
        // The third argument is the stored result, here a win; the fourth, false, leaves out the
        // start dialog, so that a sound enough recording begins to play at once.
        BattleMgr::Instance().BattleReportReplayInit(recording, {}, true, false, false, false, nullptr, {});
        if (shown) {
            EXPECT_EQ(WatchToTheEnd().back(), shown);
            WaitForElement("btn_zaikan");
            Settle();
            PressKey(engine::Key::Escape);
        }
        ExpectNoBattleOn(kArena.screen);
    }

    // The same in a developer's replay, and a validation recording whose one stage claims a length below 0
    AllowError("ends without a result");
    BattleMgr::Instance().sceneID = 1;
    // Entry 3, counted from 0, is the one cut short. No stored result is handed over here, so the
    // same bytes that gave "won" above now end as "lost".
    BattleMgr::Instance().BattleRuntimeReplay(MakeRef<MemoryStream>(movies[3].recording), false);
    EXPECT_EQ(WatchToTheEnd().back(), "lost");
    ExpectNoBattleOn(kArena.screen);
    // The script turns the decimal escapes into the bytes FF FF FF FC. As a signed 32-bit number
    // they are negative in either byte order, -4 with the high byte first.
    Lua("BattleMgr.Instance:BattleRuntimeReplay(MemoryStream('\\255\\255\\255\\252'), true)");
    ExpectNoBattleOn(kArena.screen);
}

TEST_F(Replay, FindsItsMovieAndARecordForEachUnit) {
    Visit(kLair);
    // Two enemies of one template, and later a summon with a hero's template: telling units apart
    // by template alone would mix up their records.
    Lua(R"(local formations = GameDataManager.Instance.formationData
        BattleMgr.Instance:BattlePVPCommonInit(formations:GetMyFormationDetail(formations:GetDefaultFormation()),
            HeroMonsterConfig.GetUnitDimics('[2007,0];[2007,2]'), function(_, _, recorded) movie = recorded end,
            'Twins', 1, false, true, false, false, false, false, nil))");
    WaitForBattle();
    const TarvexUnit& master = *Battle().GetForceUnit(kOurs).front()->XUnit;
    const Ref<zone::UnitInfo> copy = master.Info()->Clone();
    // One minute of life keeps the summon on the field until the fight ends, and its arrival gets
    // into the recording during the frames below.
    copy->LifeTimeMS = 60'000;
    Battle().Scene()->AddTarvexUnit(*copy, "", kOurs, 1, master.X(), master.Y(), 0);
    RunFrames(20);
    Battle().ShowResult(false);
    // The script's callback stores the movie in a global, which stays nil until the battle has
    // handed it over.
    WaitFor("the movie", [] { return !Lua("return movie").IsNull(); });
    Lua("ScreenViewMgr.Instance:NavTo('StateWorldBoss')");
    ExpectNoBattleOn(kLair.screen);

    // The hero who enters last gets the first position, and an id that is a part of every hero's.
    const zone::TemplateManager& templates = *BattleMgr::Instance().TemplatesMgr();
    const Bytes packed = Lua("return movie").As<Ref<protocol::FightMovieView>>()->fightMovie;
    const Record record = Record::FromBinary(templates, OpenMovie(packed, true)->View()).value();
    // The record is const, but its entries only refer to their events, so a change made through
    // them reaches what ToBinary() writes below.
    for (const auto& entry : record.Events) {
        const auto sides = As<TVXReportFormationEvent>(entry.EventData);
        if (!sides) continue;
        std::ranges::sort(sides->ourFormation, {}, [](const auto& unit) { return unit->index; });
        // After sorting, front and back hold the lowest and the highest position. Swapping only
        // the two numbers makes the order of the list and that of the positions disagree, so a
        // unit matched by its place in the list would get the wrong record.
        std::swap(sides->ourFormation.front()->index, sides->ourFormation.back()->index);
        sides->ourFormation.back()->templateID = kPartOfAnId;
    }
    const Bytes recording = Record::ToBinary(templates, record);
    BattleMgr::Instance().BattleReportReplayInit(recording, {}, true, false, false, false, nullptr, {});
    WaitForReplay();
    std::set<int> shown;
    for (const UnitDimic& unit : Battle().getAllUnits()) {
        shown.insert(unit->unit->ID());
        // The template must agree with that of the unit shown. The one exception is the hero whose
        // ID was changed in the formation only.
        EXPECT_THAT(unit->templateID, testing::AnyOf(unit->unit->UnitTemlateID(), kPartOfAnId));
    }
    // Four heroes and the two twins. A set drops duplicates, so a smaller size would mean that two
    // records share one unit.
    EXPECT_EQ(shown.size(), 6u);
    // The seventh figure is the summon. It must appear on the field and yet not be reported as a
    // reinforcement, which the count of 0 below checks.
    WaitFor("the summon", [] { return BattleStage::Instance().CurrentRoot->GetAllInTree<UnitMono>().size() > 6; });
    RunFrames(2);
    EXPECT_EQ(reinforcements, 0);
    Lua("ScreenViewMgr.Instance:NavBack()");
    ExpectNoBattleOn(kLair.screen);

    // The movie of that id is no recording.
    AllowError("Entering a battle");
    const auto noRecording = MakeRef<protocol::FightMovieView>();
    // Properly packed, so that unpacking succeeds and it is the content which turns out to be no
    // recording.
    noRecording->fightMovie = app::ListExtensions::ExtGetCompressGZip(MemoryStream(Bytes{1, 2, 3}));
    rpc::PvPSession::uploadBattleRecord("bad", noRecording);
    BattleMgr::Instance().BattleReportReplayInit("bad", true, nullptr);
    WaitFor("the toast", [] { return test::Texts().find("cannot be shown") != std::string::npos; });
    ExpectNoBattleOn(kLair.screen);

    // A test battle finds the recording in the storage folder.
    File::WriteAllBytes(app::ProjectSystem::StorageDir() + "/reports/Report_PVP", recording);
    BattleMgr& battles = BattleMgr::Instance();
    battles.sceneID = 1;
    const auto monster = [] { return data::HeroMonsterConfig::QueryHeroMonsterByID(2001)->GetUnitDimic(); };
    const UnitDimic ours = monster();
    // The battle is set up with one monster a side; InitReportPlay() then puts the recording from
    // the folder in its place.
    ours->force = kOurs;
    battles.InitRuntime({ours}, {}, {monster()}, {}, false, false);
    WaitForFight();
    battles.BattleAs<RunTimeBattle>()->InitReportPlay();
    EXPECT_FALSE(Battle().IsBattleLocalPlay());
    battles.BattleExit();
}

TEST_F(Replay, TellsTheScriptHowItWasLeft) {
    Visit(kWarlords);
    Fight(1);
    RunFrames(50);
    Battle().ShowResult(false);
    ReadResult(kWarlords);
    // Defines globals for the steps below. Both callbacks write what they are told into "heard",
    // as the remaining number, the result and the first of the extra values, so that one string
    // shows all three.
    Lua(R"(movie = require('script.State.StateOpponents.Fights').last.ladder.movie
        function onServerReport(_, _, remaining, won, more)
            heard = ('%d %s %d'):format(remaining, tostring(won), more[0].ladderScore)
        end
        function watch(hasStartDialog)
            local plain = ListExtensions.ExtGetDecompressGZip(movie.fightMovie):ToArray()
            BattleMgr.Instance:BattleReportReplayInit(plain, nil, true, hasStartDialog, false, false,
                function(_, _, remaining, won, more) heard = ('%d %s %s'):format(remaining, tostring(won), more[0]) end, {'x'})
        end)");
    // Reads the text and clears it in one go, so a later check can't be satisfied by an earlier
    // callback.
    const auto heard = [] { return Lua("local text = heard heard = nil return text"); };

    Lua("watch(true)");
    WaitForElement("btn_chakan");
    Settle();
    // Leaves at the start dialog, before anything has played. The callback must still come, with
    // the stored result and the caller's own value.
    PressKey(engine::Key::Escape);
    ExpectNoBattleOn(kWarlords.screen);
    EXPECT_EQ(heard(), "0 true x");

    Lua("watch(false)");
    WaitForReplay();
    // Reports the end of a duel by hand, since the recording has none. The replay's speed of 5
    // must hold afterwards without being saved as the player's setting.
    Battle().OnOneVsOneOver({}, KilnBaseBattle::kFoughtOut, true);
    EXPECT_EQ(engine::Time::Scale(), 5) << "after a duel too";
    EXPECT_FALSE(data::SettingData::Instance().IsBattleAddSpeed()) << "the player's own battles keep their speed";
    Lua("watch(false)");
    // Had the second call begun a replay, it would have disturbed the running one. The retreat
    // below still reports to the first one's callback.
    EXPECT_TRUE(BattleMgr::Instance().isEnter) << "a second replay is refused, and the first goes on";
    Battle().OnBtnRetreatClicked(nullptr);
    Settle();
    Tap("btn_tui");
    ExpectNoBattleOn(kWarlords.screen);
    EXPECT_EQ(heard(), "1 true x");

    // A fight of the server's own, which the scripts forbid to leave
    const auto report = MakeRef<protocol::MonthBattleMovieView>();
    report->fightMovie = Lua("return movie.fightMovie").As<Bytes>();
    // Gives the callback a recognisable last number: 12 must come back as the score in "0 false
    // 12".
    report->ladderScore = 12;
    // Claims a win, although the recording ends in a loss. The callback must hear false, so what
    // was fought outweighs the claim.
    rpc::ReplayServerReport(*report, /*isWin=*/true, Lua("return onServerReport").As<Ref<Callable>>(),
                            {ToValue(report)});
    WaitForReplay();
    // Replaces the script's function once the battle has started, so that the retreat is refused
    // and a message appears instead of the dialog with btn_tui.
    TVXLuaManager::GetInstance().Load("ClientBattle")->DoString("function IsServerReportSkip() return false end");
    TapRetreat();
    Settle();
    EXPECT_FALSE(Find("btn_tui"));
    EXPECT_THAT(test::Texts(), testing::HasSubstr("no leaving this fight"));
    // Looks at the global without clearing it, because the check below still has to read it
    // through heard().
    WaitFor("the callback", [] { return !Lua("return heard").IsNull(); });
    EXPECT_EQ(heard(), "0 false 12") << "the result is the recording's";
    EXPECT_FALSE(Find("btn_zaikan"));
    // The script shows no result, as when the server refuses what it needs for that.
    PressKey(engine::Key::Escape);
    ExpectNoBattleOn(kWarlords.screen);

    // The list's own replay, skipped to its result. No other fight of this list is kept.
    EXPECT_THAT(test::Texts(), testing::HasSubstr("Your last even match"));
    Choose(5);
    WaitForReplay();
    TapSkip();
    // Checked right after the tap, without a wait: a skipped replay goes straight to its result.
    EXPECT_TRUE(Battle().IsOver());
}

}  // namespace
}  // namespace tarvex::battle
