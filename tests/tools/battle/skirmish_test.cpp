/*
 * Plays whole battles on the sample data, both in process through `Skirmish` and by running the
 * `tarvex-battle` program. The tests compare a battle's reports with its replay and with the
 * client's mirror, check that a seed fixes the recorded bytes, and break copies of the data or
 * scripts to see what is logged. `Load` supplies the data and leaves the captured log empty, so
 * that `Complaints` afterwards holds what the battle itself added. Changed files live in a
 * temporary folder, so the sample stays as it is.
 */
#include "skirmish/skirmish.h"

#include <set>

#include "core/text/json_value.h"
#include "skirmish/battle_data.h"
#include "support/log_capture.h"
#include "support/program.h"
#include "support/temp_folder.h"
#include "zone/client/mirror/zone_unit.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/messages/unit_actions.h"
#include "zone/model/records/battle_record_data.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/tarvex_player_unit.h"
#include "zone/sim/unit/buff_state.h"

namespace tarvex::skirmish {
namespace {

using namespace zone;
using test::RunProgram;
using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::StartsWith;

class SkirmishTest : public testing::Test {
protected:
    // Clears the log last, so that a test reads what the battle said and not what loading said. A
    // test about loading calls `LoadBattleData` itself.
    Ref<EditorTemplates> Load(const BattleFolders& folders = BattleFolders::Sample()) {
        auto data = LoadBattleData(folders);
        battle::TVXLogger::SetLogEnable(false);
        battle::TVXLogger::Instance().BindLog(LoggerFactory::GetLogger("Battle"));
        log.Clear();
        return data;
    }

    /// All that was logged, apart from scripts loading and launches that a blow forestalled.
    std::vector<std::string> Complaints() const {
        std::vector<std::string> lines = log.Lines();
        std::erase_if(lines, [](auto& line) {
            return Contains(line, "lua success") || Contains(line, "The scale is") || Contains(line, "尝试对");
        });
        return lines;
    }

    /// The skills launched and the buffs begun in a record.
    static void CollectTemplateIDs(const EditorTemplates& data, ByteView record, std::set<int>& ids) {
        const BattleRecordData battle = BattleRecordData::FromBinary(*data.Templates(), record).value();
        for (const auto& entry : battle.Events) {
            if (const auto skill = As<UnitLaunchSkillEvent>(entry.EventData)) ids.insert(skill->skill_id);
            if (const auto buff = As<UnitLaunchBuffEvent>(entry.EventData)) ids.insert(buff->buffTemplateID);
        }
    }

    test::LogCapture log;
    test::TempFolder folder;
};

TEST_F(SkirmishTest, TwentySeedsGiveDifferentBattlesThatReplayAsTheyRanAndUseAllOfTheSample) {
    const auto data = Load();
    std::set<std::string> outcomes;
    std::set<std::optional<int>> winners;
    std::set<int> used;
    for (int seed = 1; seed <= 20; ++seed) {
        Skirmish battle(data, seed, 6);
        battle.Play();
        const std::vector<UnitReport> units = battle.Units();
        EXPECT_THAT(units, testing::Not(IsEmpty()));
        // Three accounts have to agree: the battle's own units, those the client's layer mirrors,
        // and those a replay of the record ends with.
        EXPECT_EQ(UnitsOf(battle.Host().Layer()), units) << seed;
        EXPECT_EQ(Replay(data, battle.ReplayRecord()), units) << seed;

        // The printed reports stand in for the battles, so 20 distinct texts mean that no two
        // seeds ended alike.
        outcomes.insert(testing::PrintToString(units));
        winners.insert(battle.Winner());
        CollectTemplateIDs(*data, battle.ReplayRecord(), used);
    }
    EXPECT_EQ(outcomes.size(), 20u);
    EXPECT_THAT(winners, IsSupersetOf({0, 1}));
    EXPECT_THAT(Complaints(), IsEmpty());
    // A skill's id is its hero's id times 100 plus a number: hero 1001 must have launched 100101,
    // 100102 and 100103 somewhere in the 20 battles.
    for (int hero = 1001; hero <= 1010; ++hero) {
        EXPECT_THAT(used, IsSupersetOf({hero * 100 + 1, hero * 100 + 2, hero * 100 + 3}));
    }
    EXPECT_TRUE(used.contains(110101)) << "the summoned ox fights";
    for (const auto& buff : data->Templates()->getAllBuffs()) EXPECT_TRUE(used.contains(buff->ID)) << buff->Name;
}

TEST_F(SkirmishTest, ASeedGivesTheSameBytesWhateverRanBeforeAndInTheProgram) {
    const auto run = RunProgram("tarvex-battle", {"run", "--seed", "7", "--per-side", "3", "--record", folder.Path("r"),
                                                  "--validate", folder.Path("v")});
    ASSERT_EQ(run.status, 0) << run.err;
    EXPECT_EQ(run.err, "");
    EXPECT_TRUE(ParseJson(run.out));
    EXPECT_THAT(run.out, StartsWith("{\"winner\": "));
    // `substr(1)` drops the opening character of the replay's output, because the run's output
    // begins with more, such as `winner`, and then ends with the same text as the replay.
    EXPECT_THAT(run.out, EndsWith(RunProgram("tarvex-battle", {"replay", folder.Path("r")}).out.substr(1)));

    folder.Write("cut", folder.Read("r").substr(0, folder.Read("r").size() - 3));
    const auto cut = RunProgram("tarvex-battle", {"replay", folder.Path("cut")});
    EXPECT_EQ(cut.status, 1);
    EXPECT_THAT(cut.err, testing::HasSubstr("cut short"));

    const auto data = Load();
    // Another battle on the same `data` comes first, so anything it left behind in the templates
    // or the process could show as a difference in the bytes.
    Skirmish(data, 8, 2).Play();
    Skirmish battle(data, 7, 3);
    battle.Play();
    EXPECT_TRUE(AsText(battle.ReplayRecord()) == folder.Read("r"));
    EXPECT_TRUE(AsText(battle.ValidateRecord()) == folder.Read("v"));
}

TEST_F(SkirmishTest, TheProgramSendsWhomItIsToldAndSaysWhatEachDid) {
    const auto run = RunProgram("tarvex-battle", {"run", "--heroes", "1001", "1004", "--against", "1201"});
    EXPECT_THAT(run.out,
                testing::ContainsRegex("\"name\": \"Guan Yu\", \"damage\": [1-9][0-9]*, \"healing\": 0, \"kills\": 1"));
    EXPECT_THAT(run.out, testing::ContainsRegex("\"name\": \"Hua Tuo\""));
    EXPECT_THAT(run.out, StartsWith("{\"winner\": 0"));
}

TEST_F(SkirmishTest, TheProgramPlaysOnAfterAScriptsErrorAndThenFails) {
    // The program is given the data folder alone and has to find the scripts by their place
    // relative to it, so the copy repeats the layout of `GameEditor/data` beside `script/Battle`.
    for (const char* parent : {"GameEditor", "script"}) std::filesystem::create_directory(folder.Path(parent));
    std::filesystem::copy(BattleFolders::Sample().dataRoot, folder.Path("GameEditor/data"),
                          std::filesystem::copy_options::recursive);
    std::filesystem::copy(BattleFolders::Sample().scripts, folder.Path("script/Battle"));
    const std::string passive = "script/Battle/100104.lua";
    // The new function replaces `PST_100104` but first calls the old one, kept in `begin`. The
    // passive starts as before, and its unit then raises an error on update.
    folder.Write(passive, folder.Read(passive) + R"(
        local begin = PST_100104
        function PST_100104(state, id)
            begin(state, id)
            state.mUnit.OnUpdate:Add(function() error('typo') end)
        end)");
    const auto run = RunProgram("tarvex-battle", {"run", "--heroes", "1001", "--data", folder.Path("GameEditor/data")});
    EXPECT_EQ(run.status, 1);
    EXPECT_THAT(run.out, StartsWith("{\"winner\": "));
    EXPECT_THAT(run.err, testing::HasSubstr("typo"));
    EXPECT_THAT(run.err, EndsWith("tarvex-battle: The battle has had errors\n"));
}

TEST_F(SkirmishTest, LoadingNamesWhatABattleWouldPassOver) {
    std::filesystem::copy(BattleFolders::Sample().dataRoot, folder.Path(), std::filesystem::copy_options::recursive);
    // Changes a copied file. The check that the text differs catches a `from` that the sample does
    // not contain, which would otherwise leave a case testing nothing.
    const auto change = [&](const std::string& file, const std::string& from, const std::string& to) {
        const std::string text = folder.Read(file);
        folder.Write(file, ReplaceAll(text, from, to));
        EXPECT_NE(folder.Read(file), text) << from;
    };
    // With a semicolon, `100201;100202` is read as one entry and matches no skill. In the next
    // change the space before 100302 is not part of the name that the warning quotes.
    change("units/1002.xml", "100201,100202,100201", "100201;100202,100201");
    change("units/1002.xml", "100201,100202,100203,100204", "100201, 100302");
    change("spells/100502.xml", "<FrameMS>100<", "<FrameMS>1000<");
    change("spells/100502.xml", "<UnitTemplateID>1101<", "<UnitTemplateID>1102<");
    change("skills/100202.xml", "<FrameMS>800<", "<FrameMS>8000<");
    LoadBattleData({folder.Path(), BattleFolders::Sample().scripts});
    // `ElementsAre` fixes the order as well, and that order is the loader's, not that of the
    // changes above.
    EXPECT_THAT(log.Warnings(), ElementsAre("SpellTemplate 100502 names UnitInfo 1102, which is not there",
                                            "UnitInfo 1002 lists \"100302\", which is no skill of its own",
                                            "UnitInfo 1002 lists \"100201;100202\", which is no skill of its own",
                                            "SpellTemplate 100502 is over before its key frame at 1000 ms",
                                            "SkillTemplate 100202 is over before its key frame at 8000 ms"));
}

TEST_F(SkirmishTest, ABattleEndsWhateverItsScriptsDo) {
    std::filesystem::copy(BattleFolders::Sample().scripts, folder.Path());
    // Three kinds of failure: 100102 raises an error when launched and returns an empty table on a
    // hit, 100202 does not parse, and 100302 is gone. The battle still has to reach a winner.
    folder.Write("100102.lua", "function OAST_100102() error('cold feet') end function OH_100102() return {} end");
    folder.Write("100202.lua", "this is not a script");
    std::filesystem::remove(folder.Path("100302.lua"));

    const auto data = Load({BattleFolders::Sample().dataRoot, folder.Path()});
    Skirmish battle(data, 1, {{1001, 1, 0, 0, nullptr}, {1002, 1, 1, 0, nullptr}, {1003, 1, 1, 4, nullptr}});
    battle.Play();
    EXPECT_TRUE(battle.Winner());
    for (const char* line :
         {"释放技能出错 id =  100102", "100102 技能OnHit出错: ", "100202.lua", "Load lua Faile : "}) {
        EXPECT_TRUE(log.Contains(line)) << line;
    }
}

TEST_F(SkirmishTest, WhoeverIsTakenOffTheFieldHasFallen) {
    Skirmish battle(Load(), 1, {{1001, 1, 0, 0, nullptr}, {1002, 1, 1, 0, nullptr}});
    EXPECT_EQ(battle.Winner(), std::nullopt);
    // Id 2 is the second unit listed, the sole one on side 1. The winner is read after one more
    // tick.
    battle.Scene().removeObject(2);
    battle.Tick();
    EXPECT_EQ(battle.Winner(), 0);
}

TEST_F(SkirmishTest, ACharmedHeroTurnsHisSkillsOnHisOwnSide) {
    constexpr int kBurning = 310, kCharmed = 314;
    Skirmish battle(Load(), 1, {{1009, 1, 0, 0, nullptr}, {1002, 1, 0, 3, nullptr}, {1002, 1, 1, 0, nullptr}});
    battle::TarvexUnit &archer = *battle.Scene().GetXUnitByID(1), &comrade = *battle.Scene().GetXUnitByID(2);
    for (int tick = 0; tick < 60; ++tick) battle.Tick();
    archer.AddUnitBuff(nullptr, kCharmed, 20'000, 0);
    archer.SetCurrentMP(archer.MaxMP());
    bool hasBurnt = false;
    for (int tick = 0; tick < 500 && !hasBurnt; ++tick) {
        battle.Tick();
        // Looked at after each tick, since a buff can end and a single look after the loop could
        // miss it.
        hasBurnt = comrade.GetBuffByID(kBurning) != nullptr;
    }
    EXPECT_TRUE(hasBurnt);
}

TEST_F(SkirmishTest, ALordsSkillsReachTheZoneAsActionsAndRecordingCanStop) {
    const auto data = Load();
    Skirmish battle(data, 1, 3);
    const int lord = battle.Scene().AddMasterUnit(9001, nullptr, 0)->ID();
    const auto wait = [&] {
        for (int tick = 0; tick < 40; ++tick) battle.Tick();
    };
    const auto forcesWith = [&](int buffID) {
        std::set<int> forces;
        for (const auto& object : battle.Host().Layer().Objects()) {
            if (const auto unit = As<ZoneUnit>(object); unit && unit->GetBuff(buffID)) forces.insert(unit->Force());
        }
        return forces;
    };
    wait();
    battle.Host().StopRecorder();
    // Taken after the recorder stops and before the actions are sent, so any growth would come
    // from recording that went on.
    const std::size_t recorded = battle.ReplayRecord().size();

    for (const int skill : {101, 102, 103}) {
        battle.Host().SendAction(MakeRef<UnitLaunchSkillAction>(lord, skill, false, 0, std::nullopt));
        wait();
    }
    // The lord is on side 0: buff 302 must be on that side alone, 311 on it at least, and 310 on
    // the enemy alone.
    EXPECT_THAT(forcesWith(302), ElementsAre(0));
    EXPECT_THAT(forcesWith(311), testing::Contains(0));
    EXPECT_THAT(forcesWith(310), ElementsAre(1));
    EXPECT_EQ(battle.Host().SendPackages(), 3);
    EXPECT_EQ(battle.ReplayRecord().size(), recorded);
    EXPECT_THAT(Complaints(), IsEmpty());
}

}  // namespace
}  // namespace tarvex::skirmish
