/*
 * Plays battles from the command line and prints the outcome as a line of JSON. The arguments fill
 * one Options object, which the callback of the chosen subcommand reads. For run, Prepare loads
 * the data and builds a Skirmish, which is played, asked for its records and reported. For replay,
 * a stored record is played into a mirror and the units left in it are printed. Load has to come
 * before either, as it directs the logs and sets the process up for battles.
 */
#include <fmt/format.h>

#include "command_line.h"
#include "core/io/file.h"
#include "core/log/engine_log.h"
#include "core/log/logger.h"
#include "core/text/json_value.h"
#include "core/text/strings.h"
#include "core/util/scope_exit.h"
#include "skirmish/battle_data.h"
#include "skirmish/skirmish.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/tvx_logger.h"

namespace tarvex::skirmish {
namespace {

// Both subcommands share these: record is the file that run writes and that replay reads. An empty
// path means that no such record is written, and an empty data root means the sample.
struct Options {
    std::string data;
    int seed = 1;
    int perSide = 6;
    std::vector<int> heroes;
    std::vector<int> enemies;
    std::string record;
    std::string validate;
};

/// Standard output is for the result alone. Two lines of the battle log belong to every sound battle and are dropped:
/// a script has loaded, and a unit was struck just as it wanted to launch a skill.
class TroubleLogger final : public Logger {
    void Print(std::string_view text) override {
        if (!Contains(text, "Load lua success") && !Contains(text, "尝试对")) fmt::print(stderr, "{}\n", text);
    }
};

class ErrorsOnly final : public LoggerFactory {
    std::unique_ptr<Logger> CreateLogger(std::string name) override {
        auto logger = std::make_unique<TroubleLogger>();
        logger->SetName(std::move(name));
        logger->SetLevel(LoggerLevel::ERROR);
        return logger;
    }
};

Ref<zone::EditorTemplates> Load(const Options& options) {
    LoggerFactory::SetFactory(std::make_shared<ErrorsOnly>());
    battle::TVXLogger::SetLogEnable(false);
    battle::TVXLogger& log = battle::TVXLogger::GetInstance();
    log.BindLog(std::make_shared<TroubleLogger>());
    // Errors of the battle log go on to EngineLog, where the handler in RunBattle counts them.
    log.BindWaringError(nullptr, &EngineLog::Error);
    return LoadBattleData(options.data.empty() ? BattleFolders::Sample() : BattleFolders::OfDataRoot(options.data));
}

std::string ToJson(const std::vector<UnitReport>& units) {
    std::vector<std::string> items;
    for (const auto& [id, force, hp] : units) {
        items.push_back(fmt::format(R"({{"id": {}, "force": {}, "hp": {}}})", id, force, hp));
    }
    return "[" + Join(items, ", ") + "]";
}

std::string ToJson(const std::vector<Deeds>& deeds) {
    std::vector<std::string> items;
    for (const auto& [id, name, damage, healing, kills] : deeds) {
        // The name gets no quotes here because tarvex::ToJson supplies them. The call is qualified
        // since the overloads in this namespace would hide that one.
        items.push_back(fmt::format(R"({{"id": {}, "name": {}, "damage": {}, "healing": {}, "kills": {}}})", id,
                                    tarvex::ToJson(name), damage, healing, kills));
    }
    return "[" + Join(items, ", ") + "]";
}

/// Both sides are dealt, unless the options name the units of one. Then the other side is the same, or that named too.
Skirmish Prepare(const Options& options) {
    const auto data = Load(options);
    // The braces build the battle in the caller's own variable. It must not move afterwards,
    // because the handlers that its constructor adds to the scene hold its address.
    if (options.heroes.empty()) return {data, options.seed, options.perSide};
    std::vector<Fighter> fighters;
    for (const std::uint8_t force : {0, 1}) {
        // With heroes 11 and 12 and no enemies, force 0 gets them in slots 0 and 1, and so does
        // force 1.
        const auto& units = force == 0 || options.enemies.empty() ? options.heroes : options.enemies;
        for (int slot = 0; slot < Count(units); ++slot) fighters.push_back({units[slot], 1, force, slot, nullptr});
    }
    return {data, options.seed, fighters};
}

void RunBattle(const Options& options) {
    // The battle goes on after an error, which the log has shown by then.
    int errors = 0;
    // Added before Prepare, so that errors while loading count too.
    const auto counting = EngineLog::AddHandler(
        [&](LogSeverity severity, std::string_view) { errors += severity == LogSeverity::Error ? 1 : 0; });
    // The handler writes to a local, so it has to go even when something throws. As the battle is
    // declared later, it is destroyed first, and errors from its end still find the counter alive.
    const ScopeExit stopCounting([&] { EngineLog::RemoveHandler(counting); });
    Skirmish battle = Prepare(options);
    battle.Play();
    if (!options.record.empty()) File::WriteAllBytes(options.record, battle.ReplayRecord());
    if (!options.validate.empty()) File::WriteAllBytes(options.validate, battle.ValidateRecord());

    const std::optional<int> winner = battle.Winner();
    fmt::print(R"({{"winner": {}, "time_ms": {}, "ticks": {}, "deeds": {}, "units": {}}})"
               "\n",
               winner ? std::to_string(*winner) : "null", battle.Scene().PassTimeMS(), battle.Scene().Tick(),
               ToJson(battle.AllDeeds()), ToJson(battle.Units()));
    // Comes last, so that the records and the result are out before the command fails.
    if (errors > 0) throw Exception("The battle has had errors");
}

void ReplayRecord(const Options& options) {
    const Bytes record = File::ReadAllBytes(options.record);
    const auto data = Load(options);
    // Loading stays outside, so that the record's name is put only before errors that come from
    // playing it.
    try {
        fmt::print("{{\"units\": {}}}\n", ToJson(Replay(data, record)));
    } catch (const Exception& error) {
        throw FormatException(options.record + ": " + error.what());
    }
}

int Run(int argc, char** argv) {
    Options options;
    CLI::App app("Plays battles without a screen.", "tarvex-battle");
    // Exactly one subcommand is needed. Fallthrough lets --data stand after the subcommand too;
    // subcommands inherit the setting when they are added, so it has to be made before them.
    app.require_subcommand(1)->fallthrough();
    app.add_option("--data", options.data, "A data root, with its script sources in ../../script/Battle");

    CLI::App* run = app.add_subcommand("run", "Plays a battle at full speed and prints its outcome");
    run->add_option("--seed", options.seed, "The same seed gives the same battle on the same kind of processor")
        ->check(CLI::Range(0, std::numeric_limits<int>::max()));
    run->add_option("--per-side", options.perSide, "Heroes on each side")->check(CLI::Range(1, Skirmish::kMaxPerSide));
    CLI::Option* heroes =
        run->add_option("--heroes", options.heroes, "Who fights, as ids of units, in place of heroes dealt by the seed")
            ->expected(1, Skirmish::kMaxPerSide);
    // Prepare looks at the enemies only when heroes are named, hence the tie between the two
    // options.
    run->add_option("--against", options.enemies, "Their enemies; by default the same heroes")
        ->expected(1, Skirmish::kMaxPerSide)
        ->needs(heroes);
    run->add_option("--record", options.record, "Where to write the replay record");
    run->add_option("--validate", options.validate, "Where to write the validation record");
    run->callback([&] { RunBattle(options); });

    CLI::App* replay = app.add_subcommand("replay", "Plays a record into the client's mirror and prints its units");
    replay->add_option("file", options.record, "A replay record")->required();
    replay->callback([&] { ReplayRecord(options); });

    return RunCommandLine(app, argc, argv);
}

}  // namespace
}  // namespace tarvex::skirmish

int main(int argc, char** argv) {
    return tarvex::skirmish::Run(argc, argv);
}
